/*
 * Edits three clothing sizes as free text, bound directly to the form object of the shared store.
 * Nothing is checked here; a size that the backend refuses is explained through validacion.ts,
 * which leads back to this tab.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Capitals } from '@shared/fields/capitals';
import { Field } from '@shared/fields/field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { EmpleadoFormStore } from './empleado-form-store';

/** Sizes, from which the equipment of the file takes its own. */
@Component({
  selector: 'mv-tallas-tab',
  imports: [Capitals, Field, Fluid, FormsModule, InputText],
  template: `
    @let empleado = form();
    <h3 class="form-heading">Dotación — Tallas</h3>
    <p-fluid class="form-grid">
      <mv-field label="Camisa">
        <input pInputText mvCapitals placeholder="Ej. M, L, XL" [(ngModel)]="empleado.talla_camisa" />
      </mv-field>
      <mv-field label="Pantalón">
        <input pInputText [(ngModel)]="empleado.talla_pantalon" />
      </mv-field>
      <mv-field label="Calzado">
        <input pInputText [(ngModel)]="empleado.talla_calzado" />
      </mv-field>
    </p-fluid>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TallasTab {
  /**
   * The store's form itself and no copy, so what is typed here is there for the other tabs and for
   * the save. A new employee starts without these properties, as empty() doesn't set them.
   */
  protected readonly form = inject(EmpleadoFormStore).form;
}
