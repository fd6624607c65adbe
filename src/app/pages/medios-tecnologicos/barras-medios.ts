/*
 * Turns counts by code into labelled bars and draws them as a list. `barrasDe` joins the catalogue
 * with the counts and `porcentaje` gives the width; the component only maps each bar's class to a
 * colour. A separate function grades a number of days into the classes of the board.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Codigo } from './catalogo-medios';
import type { Semaforo } from './medio-tecnologico';

export interface Barra {
  /**
   * Also the key by which the template tracks its rows, so labels should be unique within a list.
   */
  label: string;
  n: number;
  pct: number;
  clase: string;
}

/**
 * The base is raised to at least 1, which avoids dividing by zero. 3 of 8 gives 38; a count above
 * its base gives more than 100.
 */
export const porcentaje = (n: number, base: number): number => Math.round((n / Math.max(1, base)) * 100);

/** A bar for each code that occurs, in the order of the catalogue. */
export function barrasDe(
  lista: readonly Codigo[] | undefined,
  counts: Partial<Record<string, number>> = {},
  total = 0,
  clase: (code: string) => string = () => '',
): Barra[] {
  // Codes in `counts` that the catalogue lacks get no bar. The filter looks at the count, not the
  // percentage: 1 of 300 rounds to 0 % and still keeps its row.
  return (lista ?? [])
    .map(({ code, label }) => ({ label, n: counts[code] ?? 0, pct: porcentaje(counts[code] ?? 0, total), clase: clase(code) }))
    .filter(({ n }) => n > 0);
}

/** The board colours by the days themselves. */
export function claseSemaforoDias(dias: number | null | undefined): Semaforo {
  // Unknown days must be caught first, since null would pass as 0 in the comparison below.
  // Negative days and up to 7 are "crit", 8 to 15 "warn", 16 and more "ok".
  if (dias === null || dias === undefined) return 'na';
  if (dias <= 7) return 'crit';
  return dias <= 15 ? 'warn' : 'ok';
}

const COLORES: Readonly<Partial<Record<string, string>>> = { ok: 'bg-emerald-500', warn: 'bg-amber-500' };

@Component({
  selector: 'mv-barras-medios',
  template: `
    <ul class="grid gap-2.5">
      @for (barra of barras(); track barra.label) {
        <li class="grid grid-cols-[minmax(6rem,45%)_1fr_2.5rem] items-center gap-3 text-sm">
          <span class="wrap-anywhere">{{ barra.label }}</span>
          <span class="h-2 overflow-hidden rounded-full bg-surface-100 dark:bg-surface-800">
            <span class="block h-full rounded-full {{ color(barra) }}" [style.width.%]="barra.pct"></span>
          </span>
          <span class="tabular text-right font-medium">{{ barra.n }}</span>
        </li>
      }
    </ul>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BarrasMedios {
  readonly barras = input.required<readonly Barra[]>();
  /**
   * Any class without an entry above, the empty default included, is drawn in blue.
   */
  protected readonly color = ({ clase }: Barra): string => COLORES[clase] ?? 'bg-blue-500';
}
