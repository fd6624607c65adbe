/*
 * Lists the alerts page by page, filtered by kind, with a summary line above and a link from each
 * row to the worker's file. The kind and the visit count together decide what the list is about,
 * so a change in either starts it again from the first page. The rows, the total and the summary
 * come from the same answer, and the summary therefore follows the filter without a request of its
 * own.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { pagedList } from '@core/lists/paged-list';
import { groupedNumber, opcionesDe } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Select } from 'primeng/select';
import { nombreAlerta, plazoDeAlerta, TipoAlerta, TIPOS_ALERTA } from './expediente';
import { ExpedienteAbierto } from './empleado/expediente-abierto';
import { ExpedienteComun } from './expediente-comun';
import { ExpedienteService } from './expediente-service';

/** What has expired, was never registered, or expires soon. */
@Component({
  selector: 'mv-vencimientos-tab',
  imports: [LIST_PAGE, DiaPipe, FormsModule, Select],
  template: `
    <section class="card">
      <div class="flex flex-wrap items-center gap-x-4 gap-y-2 p-3">
        <p-select
          class="w-52"
          ariaLabel="Tipo"
          placeholder="Todo"
          optionLabel="label"
          optionValue="value"
          [options]="alertaOpts"
          [showClear]="true"
          [(ngModel)]="tipo"
        />
        <p class="tabular text-sm text-surface-500 dark:text-surface-400">{{ resumen() }}</p>
      </div>
      <mv-list-table
        label="Vencimientos"
        minWidth="58rem"
        icon="pi-check-circle"
        empty="Nada vencido ni por vencer."
        failed="No se pudieron cargar los vencimientos."
        [sizes]="[50, 100, 200]"
      >
        <tr *mvHead>
          <th class="w-[28%]">Trabajador</th>
          <th class="w-32">Tipo</th>
          <th>Detalle</th>
          <th class="w-32">Fecha</th>
          <th class="w-28">Días</th>
        </tr>
        <tr *mvRow="let alerta of lista">
          <td class="person-cell">
            <button type="button" class="row-link" (click)="abierto.abrir(alerta.employee_id)">
              {{ alerta.empleado }}
            </button>
            <div class="tabular text-xs text-surface-500 dark:text-surface-400">{{ alerta.cedula }} · {{ alerta.cargo }}</div>
          </td>
          <td>{{ nombre(alerta.tipo) }}</td>
          <td>{{ alerta.detalle }}</td>
          <td class="tabular whitespace-nowrap">{{ alerta.fecha | mvDia }}</td>
          <td><mv-state-tag [estado]="plazo(alerta)" /></td>
        </tr>
      </mv-list-table>
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VencimientosTab {
  /**
   * Raised by the page each time the tab is opened. It isn't sent to the backend: it merely makes
   * the list read again.
   */
  readonly visita = input.required<number>();
  /**
   * Can be set from outside, as the card for contracts does, and from the select here. Clearing
   * the select gives null, which asks for all kinds.
   */
  readonly tipo = model.required<TipoAlerta | null>();

  private readonly service = inject(ExpedienteService);
  private readonly comun = inject(ExpedienteComun);
  /**
   * Shared with the page's dialog: a click on a name passes the worker's id to it.
   */
  protected readonly abierto = inject(ExpedienteAbierto);

  /**
   * The first page is 0 because the backend counts from there, and the size of 50 matches the
   * first of the sizes offered by the table. Opened for contracts, it asks for pagina=0, limite=50
   * and tipo=contrato.
   */
  protected readonly lista = pagedList({
    // Each visit and each kind begin on the first page.
    of: () => ({ tipo: this.tipo(), visita: this.visita() }),
    keep: true,
    firstPage: 0,
    size: 50,
    load: this.service.alertas,
    // The message comes in addition to the text that the table itself shows on failure.
    onError: (error) => {
      this.comun.err(error, 'No se pudieron cargar los vencimientos');
    },
  });

  protected readonly alertaOpts = opcionesDe(TIPOS_ALERTA);
  /**
   * Built from the counts in the answer, which cover more than the rows of the current page.
   */
  protected readonly resumen = computed(() => {
    const answer = this.lista.answer();
    // Without an answer the line stays empty, since zeros would claim that nothing is due.
    if (!answer) return '';
    // A missing summary, or a missing count in it, is taken as 0: with vencidos 1 alone the line
    // reads "1 vencidos o sin registrar · 0 por vencer".
    const { vencidos = 0, proximos = 0 } = answer.resumen ?? {};
    return `${groupedNumber(vencidos)} vencidos o sin registrar · ${groupedNumber(proximos)} por vencer`;
  });
  /**
   * A template reaches the members of its class and not the imports of the module, so the two
   * functions are held here.
   */
  protected readonly nombre = nombreAlerta;
  protected readonly plazo = plazoDeAlerta;
}
