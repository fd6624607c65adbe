/*
 * Lists the sites with their coverage for a range of days, and gives the template the colours for
 * good and bad results. The list is tied to the visit input, and its load reads both dates at the
 * moment it runs, so they aren't fixed when the list is set up. Rows are told apart by the id of
 * their site. Failures go to the board.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { todayInColombia } from '@core/days/colombia';
import { wholeList } from '@core/lists/whole-list';
import { DaysBetween } from '@shared/fields/days-between';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { CoberturaPuesto, puntosBajos } from '../analisis-operacion';
import { OperacionService } from '../operacion-service';
import { diaHace, Tablero } from '../tablero';
import { PlanDialog } from './plan-dialog';

const MALO = 'text-red-600 dark:text-red-400';
const BUENO = 'text-green-700 dark:text-green-400';

/** Rounds made and checkpoints scanned, site by site, against what was planned. */
@Component({
  selector: 'mv-cobertura-tab',
  imports: [LIST_PAGE, Button, DaysBetween, FechaPipe, PlanDialog, RowAction],
  templateUrl: './cobertura-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CoberturaTab {
  readonly visita = input.required<number>();

  private readonly operacion = inject(OperacionService);
  protected readonly tablero = inject(Tablero);

  protected readonly cDesde = signal<string | null>(diaHace(6));
  protected readonly cHasta = signal<string | null>(todayInColombia());
  /**
   * The callback wraps the request so that each load takes the current dates; an object built here
   * would keep the first ones.
   */
  protected readonly cob = wholeList({
    of: this.visita,
    load: () => this.operacion.cobertura({ desde: this.cDesde(), hasta: this.cHasta() }),
    onError: (error) => {
      this.tablero.err(error);
    },
    key: 'un_id',
    size: 30,
  });

  protected readonly CHIPS = 6;
  protected readonly MALO = MALO;
  /**
   * From 90 on it is green, below it red: 89.9 is red, 90 is green, and 0 is red as well. Without
   * a number there is no colour, as nothing can be judged.
   */
  protected readonly colorRondas = (pct: number | null | undefined): string => {
    if (typeof pct !== 'number') return '';
    return pct < 90 ? MALO : BUENO;
  };
  /**
   * Only bad results are marked here; the others keep the normal text colour instead of green.
   */
  protected readonly colorPuntos = (fila: CoberturaPuesto): string => (puntosBajos(fila) ? MALO : '');
  /**
   * Lets the template tell 0 from a lacking value, and narrows the type for what follows.
   */
  protected readonly hay = (value: number | null | undefined): value is number => typeof value === 'number';
}
