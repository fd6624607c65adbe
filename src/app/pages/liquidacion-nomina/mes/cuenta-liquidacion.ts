/*
 * Draws one account as a titled list of lines with a total and, where given, a net amount; it
 * shows the sums it receives and adds nothing up.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { pesos } from '@core/names/words';

/** Lines that add up. */
export interface Cuenta {
  titulo: string;
  /**
   * Concepts may repeat, so the template tracks lines by position.
   */
  lineas: readonly { concepto: string; nota?: string; valor: number }[];
  /**
   * Supplied by the caller and not checked against the lines, so the two have to agree beforehand.
   */
  total: number;
  /** What is left for the person. */
  neto?: number;
}

@Component({
  selector: 'mv-cuenta-liquidacion',
  template: `
    <h3 class="mb-2 font-semibold">{{ cuenta().titulo }}</h3>
    <dl class="tabular space-y-1 *:flex *:justify-between *:gap-4">
      @for (linea of cuenta().lineas; track $index) {
        <div>
          <dt>
            {{ linea.concepto }}
            <span class="text-surface-500 dark:text-surface-400">{{ linea.nota }}</span>
          </dt>
          <dd class="whitespace-nowrap">{{ pesos(linea.valor) }}</dd>
        </div>
      }
      <div class="border-t border-surface-200 pt-1 font-bold dark:border-surface-700">
        <dt>Total</dt>
        <dd class="whitespace-nowrap">{{ pesos(cuenta().total) }}</dd>
      </div>
      @if (cuenta().neto !== undefined) {
        <div class="text-lg font-bold">
          <dt>Neto</dt>
          <dd class="whitespace-nowrap">{{ pesos(cuenta().neto) }}</dd>
        </div>
      }
    </dl>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CuentaLiquidacion {
  /**
   * The net row is left out only when neto is undefined; a net of 0 is still shown.
   */
  readonly cuenta = input.required<Cuenta>();
  protected readonly pesos = pesos;
}
