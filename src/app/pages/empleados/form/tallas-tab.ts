import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Capitals } from '@shared/fields/capitals';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { EmpleadoFormStore } from './empleado-form-store';

/** Sizes, from which the equipment of the file takes its own. */
@Component({
  selector: 'mv-tallas-tab',
  imports: [Capitals, Fluid, FormsModule, InputText],
  template: `
    @let empleado = form();
    <h3 class="form-heading">Dotación — Tallas</h3>
    <p-fluid class="form-grid">
      <div>
        <label for="talla-camisa" class="field-label">Camisa</label>
        <input pInputText mvCapitals id="talla-camisa" placeholder="Ej. M, L, XL" [(ngModel)]="empleado.talla_camisa" />
      </div>
      <div>
        <label for="talla-pantalon" class="field-label">Pantalón</label>
        <input pInputText id="talla-pantalon" [(ngModel)]="empleado.talla_pantalon" />
      </div>
      <div>
        <label for="talla-calzado" class="field-label">Calzado</label>
        <input pInputText id="talla-calzado" [(ngModel)]="empleado.talla_calzado" />
      </div>
    </p-fluid>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TallasTab {
  protected readonly form = inject(EmpleadoFormStore).form;
}
