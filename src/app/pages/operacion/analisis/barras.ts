/*
 * Draws a titled list of counts, each row with its name, a bar and its number. A bar has two parts
 * laid end to end: the count without the serious ones, then the serious ones, so with n 10 and
 * graves 3 it is 7 in blue and 3 in red. The whole list goes into each width, because a bar is
 * measured against its neighbours.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { ConteoPuesto, pct } from '../analisis-operacion';

/**
 * Only the name and the count are required, so counts by type or weekday fit as well as those by
 * site; without graves the bar is all blue.
 */
type Barra = Pick<ConteoPuesto, 'nombre' | 'n'> & Partial<ConteoPuesto>;

/** Counts as bars, the largest of which fills its line; serious ones stand in red at its end. */
@Component({
  selector: 'mv-barras',
  template: `
    <h2 class="mb-3 font-semibold">{{ titulo() }}</h2>
    <ul class="space-y-1.5">
      @for (fila of filas(); track $index) {
        <li class="grid grid-cols-[150px_minmax(0,1fr)_46px] items-center gap-2 text-sm">
          <span class="truncate" [attr.title]="fila.nombre">{{ fila.nombre }}</span>
          <span class="flex h-3.5 overflow-hidden rounded bg-surface-100 dark:bg-surface-800" aria-hidden="true">
            <span class="bg-blue-500" [style.width.%]="pct(fila.n - (fila.graves ?? 0), filas())"></span>
            <span class="bg-red-500" [style.width.%]="pct(fila.graves ?? 0, filas())"></span>
          </span>
          <b class="tabular text-right">{{ fila.n }}</b>
        </li>
      } @empty {
        <li class="text-surface-500 dark:text-surface-400">Sin datos</li>
      }
    </ul>
  `,
  host: { class: 'card block p-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Barras {
  readonly titulo = input.required<string>();
  readonly filas = input.required<readonly Barra[]>();
  /**
   * A template reaches only members of its class, hence the field for an imported function.
   */
  protected readonly pct = pct;
}
