import { ChangeDetectionStrategy, Component, effect, inject, input, untracked } from '@angular/core';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';
import { duplicado, enDiseno, formularioActivo, frecuencia } from '../formulario-operacion';
import { FormularioDialog } from './formulario-dialog';
import { Formularios } from './formularios';

/** Every checklist, to be designed, changed and copied. */
@Component({
  selector: 'mv-disenar-tab',
  imports: [Button, FailedPanel, FormularioDialog, Placeholder, RowAction, StateTag],
  template: `
    <section class="card">
      <div class="flex justify-end p-3">
        <p-button label="Nuevo formulario" icon="pi pi-plus" size="small" (onClick)="designer.abrir(enDiseno())" />
      </div>
      @if (formularios.todos.value(); as todos) {
        <div class="overflow-x-auto border-t border-surface-200 dark:border-surface-800">
          <table class="list-table min-w-[48rem]" aria-label="Formularios">
            <thead>
              <tr>
                <th>Formulario</th>
                <th>Preguntas</th>
                <th>Aplica a</th>
                <th>Periodicidad</th>
                <th>Estado</th>
                <th class="w-24"><span class="sr-only">Acciones</span></th>
              </tr>
            </thead>
            <tbody>
              @for (formulario of todos.items; track formulario._id) {
                <tr>
                  <td>
                    <div class="font-bold">{{ formulario.nombre }}</div>
                    <div class="text-xs text-surface-500 dark:text-surface-400">{{ formulario.categoria }}</div>
                  </td>
                  <td class="tabular">{{ formulario.campos.length }}</td>
                  <td>{{ formulario.aplica === 'todos' ? 'Todos los puestos' : (formulario.un_ids?.length ?? 0) + ' puesto(s)' }}</td>
                  <td>{{ frecuencia(formulario, 'Libre') }}</td>
                  <td><mv-state-tag [estado]="estado(formulario.activo)" /></td>
                  <td>
                    <div class="flex justify-end">
                      <button
                        mvRowAction="pi-pencil"
                        [title]="'Editar ' + formulario.nombre"
                        (click)="designer.abrir(enDiseno(formulario))"
                      ></button>
                      <button mvRowAction="pi-copy" title="Duplicar" (click)="designer.abrir(duplicado(formulario))"></button>
                    </div>
                  </td>
                </tr>
              } @empty {
                <tr>
                  <td colspan="6" class="py-8 text-center text-surface-500 dark:text-surface-400">
                    Cree formularios para supervisiones, revisiones de puesto, inspecciones de medios tecnológicos, encuestas, etc.
                  </td>
                </tr>
              }
            </tbody>
          </table>
        </div>
      } @else if (formularios.todos.state() === 'failed') {
        <mv-failed-panel text="No fue posible cargar los formularios." (retry)="formularios.cargar()" />
      } @else {
        <mv-placeholder [rows]="5" />
      }
    </section>
    <mv-formulario-dialog #designer />
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DisenarTab {
  /**
   * Only a different number starts another load, since setting a signal input to an equal value
   * notifies nobody.
   */
  readonly visita = input.required<number>();

  protected readonly formularios = inject(Formularios);

  /**
   * A template reaches only the members of its class, so the imported functions are made available
   * as fields.
   */
  protected readonly frecuencia = frecuencia;
  protected readonly estado = formularioActivo;
  /**
   * Without an argument it begins a new form. With one it copies the questions too, so that typing
   * in the dialog doesn't alter the row in the table before anything is saved.
   */
  protected readonly enDiseno = enDiseno;
  /**
   * Clears `_id` and adds "(copia)" to the name, while the questions keep their keys.
   */
  protected readonly duplicado = duplicado;

  constructor() {
    // Runs once at the start as well, after the required input has been set; reading `visita`
    // directly in the constructor would throw.
    effect(() => {
      // Read for the dependency alone; without this line the list would load just once.
      this.visita();
      // Signals that `cargar` may read stay out of the dependencies; otherwise a load that changes
      // one of them could set off the next load.
      untracked(() => {
        this.formularios.cargar();
      });
    });
  }
}
