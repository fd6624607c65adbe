/*
 * Shows the questionnaires in a table, with version, number of questions and state, and offers to
 * edit or delete each row. It holds no data of its own: rows come from the list in the shared
 * store, and both buttons hand their row to the questionnaire form of that same store. The store
 * is provided by the page and not by the application, so the table has to be rendered beneath a
 * component that provides it. Whether the buttons work is decided by the parent.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Estado } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { EncuestasStore } from './encuestas-store';

/** Whether a questionnaire or a schedule is in use. */
export const estadoActiva = (activa: boolean): Estado =>
  activa ? { label: 'Activa', severity: 'success' } : { label: 'Inactiva', severity: 'secondary' };

@Component({
  selector: 'mv-definiciones-tab',
  imports: [LIST_PAGE, FechaPipe, RowAction],
  template: `
    <section class="card">
      <mv-list-table
        label="Encuestas"
        minWidth="44rem"
        icon="pi-file-edit"
        empty="Sin encuestas"
        emptyHelp="Creá la primera encuesta para empezar."
        failed="No fue posible cargar definiciones."
      >
        <tr *mvHead>
          <th>Nombre</th>
          <th>Versión</th>
          <th>Preguntas</th>
          <th>Activa</th>
          <th>Creada</th>
          <th class="w-24 text-right">Acciones</th>
        </tr>
        <tr *mvRow="let definicion of store.definiciones">
          <td class="font-semibold">{{ definicion.nombre }}</td>
          <td>v{{ definicion.version }}</td>
          <td class="whitespace-nowrap">{{ definicion.preguntas?.length ?? 0 }} preguntas</td>
          <td><mv-state-tag [estado]="estado(definicion.activa)" /></td>
          <td class="whitespace-nowrap">{{ definicion.created_at | mvDate: 'date' }}</td>
          <td>
            <div class="flex justify-end">
              <button mvRowAction="pi-pencil" title="Editar" [disabled]="!canUpdate()" (click)="store.definicion.edit(definicion)"></button>
              <button
                mvRowAction="pi-trash"
                title="Eliminar"
                danger
                [disabled]="!canUpdate()"
                (click)="store.definicion.remove(definicion)"
              ></button>
            </div>
          </td>
        </tr>
      </mv-list-table>
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DefinicionesTab {
  /**
   * Required, so a parent that forgets it fails to compile. Without the right the buttons stay in
   * place but are disabled.
   */
  readonly canUpdate = input.required<boolean>();
  protected readonly store = inject(EncuestasStore);
  /**
   * A template reaches members of its class and not the functions of the module, hence this field.
   */
  protected readonly estado = estadoActiva;
}
