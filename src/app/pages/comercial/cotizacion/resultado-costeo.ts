/*
 * Shows the totals of a simulated quotation in one line and, below it, a grid of cards with
 * estimated costs and profit. It holds no state of its own: the parent hands in a simulation, the
 * line reads its top-level totals, and the cards are derived from its nested result. Nothing is
 * recalculated here, apart from the test for a loss.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { groupedNumber, pesos } from '@core/names/words';
import { SimulacionCotizacion } from '../cotizacion';

/** What the whole quotation comes to: for the client, and for us. */
@Component({
  selector: 'mv-resultado-costeo',
  template: `
    @let una = simulacion();
    <p class="tabular mt-6 text-surface-600 dark:text-surface-300">
      Subtotal&nbsp;<strong>{{ pesos(una.subtotal) }}</strong> · AIU&nbsp;{{ una.aiu_pct }}%&nbsp;<strong>{{ pesos(una.base_iva) }}</strong>
      · IVA&nbsp;{{ una.iva_pct }}%&nbsp;<strong>{{ pesos(una.iva) }}</strong> · Total&nbsp;mensual&nbsp;<strong
        class="text-base text-surface-900 dark:text-surface-0"
        >{{ pesos(una.total) }}</strong
      >
    </p>
    <h3 class="form-heading mt-6">Costos y utilidad (estimado, uso interno)</h3>
    <p class="notice mt-0 mb-3">
      El costeo parte del devengado mensual por persona de la plantilla (o el que escriba en cada servicio). Si ese valor no incluye
      recargos nocturnos y dominicales, el margen sale más alto de lo real.
    </p>
    <ul class="grid grid-cols-2 gap-2 md:grid-cols-4">
      @for (tarjeta of tarjetas(); track $index) {
        <li class="rounded-lg border border-surface-200 px-3 py-2 dark:border-surface-700">
          <span class="tabular block text-base font-semibold {{ tarjeta.alerta ? 'text-red-600 dark:text-red-400' : '' }}">{{
            pesos(tarjeta.valor)
          }}</span>
          <span class="text-xs text-surface-500 dark:text-surface-400">{{ tarjeta.label }}</span>
        </li>
      }
    </ul>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResultadoCosteo {
  /**
   * Has to be replaced by a new object to refresh the view; changing fields inside the old one
   * notifies neither the template nor the computed cards.
   */
  readonly simulacion = input.required<SimulacionCotizacion>();

  /**
   * A template reaches only members of its class, so the imported function is exposed as one.
   */
  protected readonly pesos = pesos;
  protected readonly tarjetas = computed(() => {
    const { personas, resumen } = this.simulacion().resultado;
    // The order here is the order on screen. Only gross profit sets the alert: -1 turns its figure
    // red, while 0 does not. Cards without the property read as undefined in the template and get
    // no extra class.
    return [
      { valor: resumen.nomina, label: `Nómina (${groupedNumber(personas)} personas)` },
      { valor: resumen.seguridad_social, label: 'Seguridad social' },
      { valor: resumen.prestaciones, label: 'Prestaciones' },
      { valor: resumen.operacionales, label: 'Dotación y gastos' },
      { valor: resumen.variables, label: `Costos variables (${groupedNumber(resumen.variables_pct)}%)` },
      { valor: resumen.total_costos, label: 'Total costos' },
      {
        valor: resumen.utilidad_bruta,
        label: `Utilidad bruta (${groupedNumber(resumen.margen_bruto)}%)`,
        alerta: resumen.utilidad_bruta < 0,
      },
      { valor: resumen.utilidad_neta, label: `Utilidad neta (${groupedNumber(resumen.margen_neto)}%)` },
    ];
  });
}
