/*
 * Shows the margin of a month as four figures and a table with a row for each post. The
 * constructor hands the reading and the list to the shared MesaLiquidacion, and this class never
 * asks for a month itself. One answer feeds everything: the totals go to the cards and the items
 * to the table. Until there is a value the tab shows a placeholder, or a panel if the reading
 * failed.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { pesos } from '@core/names/words';
import { FailedPanel } from '@shared/page/failed-panel';
import { FigureCard } from '@shared/page/figure-card';
import { LIST_PAGE } from '@shared/page/list-page';
import { Placeholder } from '@shared/page/placeholder';
import { of } from 'rxjs';
import { LiquidacionService } from './liquidacion-service';
import { margenPct, margenTag } from './margen';
import { MesaLiquidacion } from './mesa-liquidacion';

/** What each post brought in this month, against what its people cost. */
@Component({
  selector: 'mv-liquidacion-margen',
  imports: [LIST_PAGE, FailedPanel, FigureCard, Placeholder],
  template: `
    @if (lectura.value(); as mar) {
      @if (!mar.liquidado) {
        <p class="notice mt-0! mb-4">El mes no está liquidado: el costo de personal sale de la liquidación de nómina.</p>
      }
      @let totales = mar.totales;
      <div class="figures">
        <mv-figure-card label="Ingreso del mes" [value]="pesos(totales.ingreso)" />
        <mv-figure-card label="Costo de personal" [value]="pesos(totales.costo)" />
        <mv-figure-card
          [label]="'Margen · ' + pct(totales.margen_pct) + ' %'"
          [value]="pesos(totales.margen)"
          [tone]="totales.margen < 0 ? 'rojo' : 'verde'"
        />
        <mv-figure-card label="Costo sin puesto (administrativo)" tone="oro" [value]="pesos(totales.sin_puesto)" />
      </div>
      <p class="mb-4 text-sm text-surface-500 dark:text-surface-400">
        Ingreso: lo facturado en el mes al cliente del puesto (o, si aún no hay documento, la tarifa mensual en Facturación). Costo:
        devengado, aportes y provisiones de cada persona, repartido por las horas que hizo en cada puesto. No incluye dotación, armamento ni
        gastos de administración.
      </p>
      <section class="card">
        <mv-list-table label="Margen por puesto" minWidth="56rem" empty="" [busy]="lectura.busy()">
          <tr *mvHead>
            <th>Puesto</th>
            <th class="text-right">Ingreso</th>
            <th class="text-right">Costo de personal</th>
            <th class="text-right">Personas</th>
            <th class="text-right">Margen</th>
            <th class="text-right">%</th>
          </tr>
          <tr *mvRow="let fila of lista">
            <td>
              {{ fila.puesto }}
              <div class="text-sm text-surface-500 dark:text-surface-400">
                {{ fila.cliente }}
                @if (fila.fuente === 'tarifa') {
                  · según tarifa
                } @else if (!fila.fuente) {
                  {{ fila.cliente ? '·' : '' }} <span class="text-red-700 dark:text-red-400">sin cliente en Facturación</span>
                }
              </div>
            </td>
            <td class="tabular text-right whitespace-nowrap">{{ pesos(fila.ingreso) }}</td>
            <td class="tabular text-right whitespace-nowrap">{{ pesos(fila.costo_personal) }}</td>
            <td class="tabular text-right">{{ fila.personas }}</td>
            <td class="tabular text-right whitespace-nowrap" [class]="fila.margen < 0 ? 'font-bold text-red-700 dark:text-red-400' : ''">
              {{ pesos(fila.margen) }}
            </td>
            <td class="text-right"><mv-state-tag [estado]="tag(fila.margen_pct)" /></td>
          </tr>
        </mv-list-table>
      </section>
    } @else if (lectura.state() === 'failed') {
      <mv-failed-panel text="No fue posible cargar el margen." [of]="lectura" />
    } @else {
      <mv-placeholder />
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MargenTab {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly mesa = inject(MesaLiquidacion);

  /**
   * The template tests the value before the failed state, so the figures stay on screen for as
   * long as a value is held, whatever the state says.
   */
  protected readonly lectura = latest({
    wait: true,
    // The month comes in as an argument instead of being read from mesa, so the one who asks
    // decides which month is loaded.
    load: (periodo: string) => this.liquidacion.margen(periodo),
    // Passes the error on to the page's shared object, in addition to the failed panel that the
    // template can show.
    onError: (error) => {
      this.mesa.err(error);
    },
  });
  /**
   * Makes no second request: the rows are already in the margin answer, so load just wraps them in
   * of(). It has to follow lectura, whose value it takes while the fields are being initialised.
   */
  protected readonly lista = wholeList({ of: this.lectura.value, keep: true, size: 30, load: ({ items }) => of({ items }) });

  /**
   * Colours the percentage: -3 is danger, 0 and 9.9 are warn, 10 and above are success, and a
   * missing one gives a grey dash. The red of the amount beside it depends on fila.margen instead,
   * so the two follow separate fields.
   */
  protected readonly tag = margenTag;
  /**
   * Gives the number without its sign; the card label adds the ' %' itself, whereas margenTag
   * includes it.
   */
  protected readonly pct = margenPct;
  /**
   * A template can only reach members of its class, so the imported function is held in a field.
   */
  protected readonly pesos = pesos;

  /**
   * Fields are initialised before this body runs, so both are ready to be handed over. The key is
   * the same one the page uses for this tab. As the page creates the tab on its first opening,
   * this happens then and not when the page loads.
   */
  constructor() {
    this.mesa.leer('margen', this.lectura, this.lista);
  }
}
