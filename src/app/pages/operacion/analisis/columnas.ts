/*
 * Draws groups of one or two values as columns over a line of labels. The largest value of all
 * groups sets the scale, so heights can be compared across the whole chart and between the two
 * colours. Each height is computed from the value, that maximum and the full height in pixels.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { alto } from '../analisis-operacion';

export interface Columna {
  /** Under it; some stay without. */
  pie: string;
  /**
   * Serves as the tooltip and as the text for screen readers, which get neither the columns nor
   * the label below; it has to make sense alone.
   */
  ayuda: string;
  /** One value, or two side by side. */
  valores: readonly number[];
}

/**
 * Together with the 20 pixels of the label line this fills the 130 pixels of the list; change them
 * together.
 */
const ALTURA = 110;
/**
 * Chosen by position within a group; a third value would need a third colour.
 */
const COLORES = ['bg-blue-500', 'bg-orange-500'];

/** Counts over time as columns, all on one scale. */
@Component({
  selector: 'mv-columnas',
  template: `
    <h2 class="mb-3 font-semibold">{{ titulo() }}</h2>
    <ol class="flex h-[130px] items-end gap-0.5">
      @for (columna of columnas(); track $index) {
        <li class="flex min-w-0 flex-1 flex-col items-center" [title]="columna.ayuda">
          <span class="sr-only">{{ columna.ayuda }}</span>
          <span class="flex w-full items-end justify-center gap-px" aria-hidden="true">
            @for (valor of columna.valores; track $index) {
              <span class="max-w-5 flex-1 rounded-t {{ COLORES[$index] }}" [style.height.px]="alto(valor, mayor(), ALTURA)"></span>
            }
          </span>
          <span class="tabular h-5 text-xs leading-5 text-surface-500 dark:text-surface-400" aria-hidden="true">{{ columna.pie }}</span>
        </li>
      }
    </ol>
  `,
  host: { class: 'card block p-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Columnas {
  readonly titulo = input.required<string>();
  readonly columnas = input.required<readonly Columna[]>();

  protected readonly COLORES = COLORES;
  protected readonly ALTURA = ALTURA;
  protected readonly alto = alto;
  /**
   * The leading 0 covers an empty chart, where Math.max without arguments would give -Infinity.
   * With [3, 1] and [0, 5] the result is 5.
   */
  protected readonly mayor = computed(() => Math.max(0, ...this.columnas().flatMap(({ valores }) => valores)));
}
