import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { RowAction } from '@shared/page/row-action';
import { ToggleSwitch } from 'primeng/toggleswitch';

interface Elemento {
  _id: string;
  sistema: string;
  code: string;
  label: string;
  orden: number;
  activo: boolean;
  is_system?: boolean;
}

/** The kinds of device of the catalogue, changed in place: each row is to be saved as soon as one of its fields is left. */
@Component({
  selector: 'mv-tabla-elementos',
  imports: [FormsModule, NUMBER_FIELD, RowAction, ToggleSwitch],
  templateUrl: './tabla-elementos.html',
  host: { class: 'block overflow-auto', tabindex: '0', role: 'region', 'aria-label': 'Elementos' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TablaElementos<Fila extends Elemento> {
  readonly elementos = input.required<readonly Fila[]>();
  readonly sistemaLabel = input.required<(code: string) => string>();
  readonly titulos = input({ codigo: 'Código', activo: 'Activo', acciones: '' });
  /** Why an element that came with the system has no bin. */
  readonly deFabrica = input('');
  readonly guardar = output<Fila>();
  readonly eliminar = output<Fila>();
}
