/*
 * Shows the answers held by the shared EncuestasStore as a searchable, sortable table, opens one
 * in a dialog and exports them to a workbook. The tab keeps no rows of its own: the filter bar,
 * the table and the export button read the same list in the store, so they agree about what is
 * loaded. Choosing the action of a row puts that answer into a signal that is bound both ways to
 * the dialog. The export also needs the survey definitions, which the store holds as a second
 * list.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { recordOf } from '@core/names/references';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { EncuestasStore, incompleta } from './encuestas-store';
import { exportarEncuestas } from './exportar-encuestas';
import { RespuestaDialog } from './respuesta-dialog';
import { bandaDe, RespuestaEncuesta } from './respuesta-encuesta';

/** What clients answered, with the score of each, and all of it as a workbook. */
@Component({
  selector: 'mv-respuestas-tab',
  imports: [LIST_PAGE, CapitalizePipe, FechaPipe, RespuestaDialog, UnNombrePipe],
  template: `
    <section class="card">
      <mv-filter-bar search="Buscar respondedor / UN…" [list]="store.respuestas">
        <mv-export-button
          help="Descarga un Excel con preguntas + respuestas pivoteadas y resultados por encuesta."
          none="No hay respuestas para exportar."
          done="respuestas exportadas."
          [disabled]="!store.respuestas.all().length || store.respuestas.busy()"
          [write]="exportarRespuestasExcel"
        />
      </mv-filter-bar>
      @if (faltan(); as cuantas) {
        <mv-results-bar clear="" [list]="store.respuestas" [text]="cuantas" />
      }
      <mv-list-table
        label="Respuestas"
        minWidth="52rem"
        empty="Sin respuestas"
        emptyHelp="Las respuestas a encuestas aparecerán aquí."
        noMatch="Ninguna respuesta coincide con la búsqueda"
        failed="No fue posible cargar respuestas."
        [sizes]="[10, 20, 50]"
      >
        <tr *mvHead>
          <th mvSort="un">UN</th>
          <th mvSort="respondedor">Quien respondió</th>
          <th mvSort="fecha">Fecha</th>
          <th mvSort="score">Puntuación</th>
          <th class="w-12 text-right">Acc.</th>
        </tr>
        <tr *mvRow="let respuesta of store.respuestas">
          <td class="min-w-44 font-medium">{{ (unidad(respuesta)?.nombre | mvUn) || '—' }}</td>
          <td class="person-cell">
            {{ (respuesta.respondedor?.nombre | mvCapitalize) || '—' }}
            <div class="text-xs text-surface-500 dark:text-surface-400">{{ respuesta.respondedor?.email }}</div>
          </td>
          <td class="whitespace-nowrap">
            {{ respuesta.fecha | mvDate: 'date' }}
            <div class="text-xs text-surface-500 dark:text-surface-400">{{ respuesta.fecha | mvDate: 'time' }}</div>
          </td>
          <td>
            <div class="flex items-center gap-3">
              <div class="h-2 w-[140px] overflow-hidden rounded-full bg-surface-200 dark:bg-surface-700">
                <div class="h-full {{ banda(respuesta.score).barra }}" [style.width.%]="respuesta.score ?? 0"></div>
              </div>
              <span class="tabular">{{ respuesta.score ?? 0 }}/100</span>
            </div>
          </td>
          <td class="text-right"><mv-action-menu [items]="respuestaActions(respuesta)" /></td>
        </tr>
      </mv-list-table>
    </section>
    <mv-respuesta-dialog [(respuesta)]="selectedResp" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RespuestasTab {
  protected readonly store = inject(EncuestasStore);
  /**
   * Null while no answer is chosen. The binding is two-way, so the dialog can write here as well
   * as read.
   */
  protected readonly selectedResp = signal<RespuestaEncuesta | null>(null);
  /**
   * The template tests this text for truth, so an empty one leaves the results bar out altogether.
   */
  protected readonly faltan = computed(() => incompleta(this.store.respuestas, 'respuestas'));
  /**
   * Held as a field because a template reaches members of its class, not imports; the bar takes
   * its colour class from `barra` of the result.
   */
  protected readonly banda = bandaDe;
  /**
   * May give nothing, so the template reads the name with `?.` and shows a dash when no name
   * results.
   */
  protected readonly unidad = ({ un_id }: RespuestaEncuesta) => recordOf(un_id);

  /**
   * An arrow function, because the button receives it as a plain value and calls it without this
   * component as receiver; a method would lose `this`.
   */
  protected readonly exportarRespuestasExcel = (): Promise<number> => {
    const definiciones = this.store.definiciones.all();
    // Not awaited: this export goes on with the empty list read just above, and definitions that
    // arrive afterwards serve a later one.
    if (!definiciones.length) this.store.definiciones.retry();
    // Takes the whole list, not the rows that the search leaves in view. The number it resolves to
    // goes back to the export button.
    return exportarEncuestas(this.store.respuestas.all(), definiciones);
  };

  /**
   * The command closes over its own row, so the menu needs no index or id to find the answer
   * again, whatever the sorting.
   */
  protected respuestaActions(respuesta: RespuestaEncuesta): ActionMenuItem[] {
    return [{ label: 'Ver respuestas', icon: 'pi pi-eye', command: () => this.openRespuestaDetail(respuesta) }];
  }

  private openRespuestaDetail(respuesta: RespuestaEncuesta): void {
    this.selectedResp.set(respuesta);
  }
}
