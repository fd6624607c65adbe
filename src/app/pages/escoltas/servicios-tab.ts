/*
 * Lists the escort orders with a text search, a state filter and a range of departure days. The
 * filter fields write into one list object, which passes search and filters to the service and
 * gives the table its rows. The visit number from the parent is the list's source, so a new number
 * leads to a new reading. Opening an order and reporting a failed load are both left to the shared
 * central object.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { wholeList } from '@core/lists/whole-list';
import { estadoDe, opcionesDe, pesos } from '@core/names/words';
import { DaysBetween } from '@shared/fields/days-between';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { CentralEscoltas } from './central-escoltas';
import { EscoltasService } from './escoltas-service';
import { ESTADOS_SERVICIO, nombresEsc } from './servicio-escolta';

/** Every order, by text, state and day of departure. */
@Component({
  selector: 'mv-escoltas-servicios',
  imports: [DaysBetween, FechaPipe, LIST_PAGE],
  template: `
    <section class="card">
      <mv-filter-bar [list]="lista" search="Número, cliente, placa, escolta">
        <mv-filter-select [list]="lista" by="estado" label="Estado" [options]="estados" />
        <mv-days-between
          showClear
          [from]="lista.filters().desde"
          [to]="lista.filters().hasta"
          (fromChange)="lista.filter({ desde: $event })"
          (toChange)="lista.filter({ hasta: $event })"
        />
      </mv-filter-bar>
      <mv-results-bar [list]="lista" one="servicio" many="servicios" />

      <mv-list-table
        label="Servicios"
        minWidth="60rem"
        icon="pi-truck"
        empty="No hay servicios con ese filtro."
        failed="No fue posible cargar los servicios."
      >
        <tr *mvHead>
          <th>Servicio</th>
          <th>Cliente y ruta</th>
          <th>Salida</th>
          <th>Escoltas</th>
          <th class="text-right">Valor</th>
          <th>Estado</th>
        </tr>
        <tr *mvRow="let servicio of lista">
          <td>
            <button type="button" class="row-link tabular whitespace-nowrap" (click)="central.abrirDetalle(servicio._id)">
              {{ servicio.numero }}
            </button>
            <div class="text-xs text-surface-500 dark:text-surface-400">{{ servicio.tipo }}</div>
          </td>
          <td class="person-cell">
            <div>{{ servicio.cliente_nombre }}</div>
            <div class="text-xs text-surface-500 dark:text-surface-400">
              {{ servicio.origen }} → {{ servicio.destino }} · {{ servicio.vehiculo?.placa }}
            </div>
          </td>
          <td class="tabular whitespace-nowrap">{{ servicio.salida_programada | mvDate: 'dmy' }}</td>
          <td class="person-cell">{{ nombresEsc(servicio) }}</td>
          <td class="tabular text-right whitespace-nowrap">{{ pesos(servicio.valor_cliente || null) }}</td>
          <td class="whitespace-nowrap">
            <mv-state-tag [estado]="estado(servicio.estado)" />
            @if (servicio.calificacion?.estrellas; as estrellas) {
              <span class="text-xs text-surface-500 dark:text-surface-400"> ★ {{ estrellas }}</span>
            }
          </td>
        </tr>
      </mv-list-table>
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServiciosTab {
  /** Each visit reads the list anew. */
  readonly visita = input.required<number>();

  private readonly escoltas = inject(EscoltasService);
  /**
   * Opens the detail when an order's number is clicked, and receives the errors of the list.
   */
  protected readonly central = inject(CentralEscoltas);

  /**
   * Built from the same table as the tags in the rows, so a state has one wording in both places.
   */
  protected readonly estados = opcionesDe(ESTADOS_SERVICIO);
  /**
   * Takes the visita signal itself, not its value: a required input can't be read yet while the
   * fields are initialized, and Angular would throw. The filters' nulls are widened by hand, as
   * TypeScript would otherwise infer plain null and refuse the strings that the fields send.
   */
  protected readonly lista = wholeList({
    of: this.visita,
    filters: { estado: null as string | null, desde: null as string | null, hasta: null as string | null },
    search: 'backend',
    // Rows of another filter would be worked on by mistake.
    keep: false,
    // The visit number is ignored, since it serves only to start a reading. The typed text travels
    // as q; estado, desde and hasta keep their names, and those not chosen are handed over as
    // null.
    load: (_, { search, filters }) => this.escoltas.servicios({ q: search, ...filters }),
    onError: (error) => {
      this.central.err(error);
    },
    size: 30,
  });

  /**
   * Joins the names with commas, as in "Ana, Luis"; an order without escorts gives an empty cell.
   */
  protected readonly nombresEsc = nombresEsc;
  /**
   * The template hands over null in place of 0, so an order worth nothing is treated like one
   * without a value.
   */
  protected readonly pesos = pesos;
  /**
   * Accepts any string, not just the known states, and leaves the lookup to estadoDe.
   */
  protected readonly estado = (estado: string) => estadoDe(ESTADOS_SERVICIO, estado);
}
