/*
 * Draws a month as 42 day cells, each with its earliest meetings and a count of the rest.
 * `monthCells` joins the days from `diasDe` with the meetings that the parent has grouped by day.
 * In a cell, a button over the whole area creates a meeting, while those of the meetings lie above
 * it and open theirs; the layers between let clicks through. The component stores nothing and
 * reports each click through an output.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { Cita, diasDe, weekdayNames, fechaLarga, hmc, sameDay } from './calendario';
import { colorDe, Reunion } from './reunion';

/** Meetings that a day shows before it leads to its own view. */
const VISIBLES = 3;

/** Six weeks, with the first meetings of each day. */
@Component({
  selector: 'mv-mes-reuniones',
  template: `
    <div class="grid min-w-[44rem] grid-cols-7">
      @for (dia of nombres; track dia) {
        <div
          class="border-b border-surface-200 px-2 py-2 text-center text-xs font-semibold text-surface-500 uppercase dark:border-surface-800 dark:text-surface-400"
        >
          {{ dia }}
        </div>
      }
      @for (celda of monthCells(); track celda.dia.getTime()) {
        <div
          class="group relative min-h-28 min-w-0 border-b border-surface-200 p-1.5 not-nth-[7n]:border-r dark:border-surface-800"
          [class]="celda.delMes ? '' : 'bg-surface-50 dark:bg-surface-950/40'"
        >
          @if (puedeCrear()) {
            <!-- The free area of the day, for a mouse; the button with the plus is there for everybody. -->
            <button
              type="button"
              class="absolute inset-0 cursor-pointer"
              tabindex="-1"
              aria-hidden="true"
              (click)="crear.emit(celda.dia)"
            ></button>
            <button
              type="button"
              class="absolute top-1 right-1 z-10 grid size-6 cursor-pointer place-items-center rounded-full bg-primary text-primary-contrast opacity-0 group-hover:opacity-100 focus-visible:opacity-100"
              [attr.aria-label]="'Nueva reunión, ' + celda.fecha"
              (click)="crear.emit(celda.dia)"
            >
              <i class="pi pi-plus text-xs" aria-hidden="true"></i>
            </button>
          }
          <span
            class="tabular pointer-events-none relative inline-grid size-6 place-items-center rounded-full text-xs font-semibold"
            [class]="celda.esHoy ? 'bg-marca text-white dark:bg-primary-700' : celda.delMes ? '' : 'text-surface-500 dark:text-surface-400'"
            >{{ celda.dia.getDate() }}</span
          >
          <div class="pointer-events-none relative mt-1 grid grid-cols-[minmax(0,1fr)] gap-1">
            @for (cita of celda.citas; track cita.reunion._id) {
              <button
                type="button"
                data-fixed-colours
                class="cita pointer-events-auto min-h-6 cursor-pointer truncate rounded-sm border-l-3 px-1.5 text-left text-xs"
                [class.opacity-55]="cita.reunion.estado === 'cancelada'"
                [style.--cita]="colorDe(cita.reunion)"
                [attr.title]="cita.reunion.titulo"
                (click)="abrir.emit(cita.reunion)"
              >
                <b class="tabular mr-1">{{ hmc(cita.inicio) }}</b><span [class.line-through]="cita.reunion.estado === 'cancelada'">{{
                  cita.reunion.titulo
                }}</span>
              </button>
            }
            @if (celda.mas > 0) {
              <button
                type="button"
                class="pointer-events-auto min-h-6 cursor-pointer rounded-sm px-1.5 text-left text-xs font-medium text-surface-600 hover:underline dark:text-surface-300"
                [attr.aria-label]="'+' + celda.mas + ' más, ' + celda.fecha"
                (click)="verDia.emit(celda.dia)"
              >
                +{{ celda.mas }} más
              </button>
            }
          </div>
        </div>
      }
    </div>
  `,
  styles: `
    .cita {
      border-color: var(--cita);
      background: color-mix(in srgb, var(--cita), transparent 92%);
    }
    .cita b {
      color: var(--cita);
    }
    :host-context(.app-dark) .cita {
      background: color-mix(in srgb, var(--cita), transparent 65%);
    }
    :host-context(.app-dark) .cita b {
      color: color-mix(in srgb, var(--cita), white 70%);
    }
  `,
  host: { class: 'block overflow-x-auto' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MesReuniones {
  /**
   * Only its month and year matter here; any day of the month gives the same cells.
   */
  readonly ref = input.required<Date>();
  /**
   * Keyed by `toDateString`, with each day's meetings already sorted by start, as `citasPorDia`
   * delivers them. Nothing is sorted again here, so another order would change which three are
   * shown.
   */
  readonly citas = input.required<ReadonlyMap<string, Cita[]>>();
  readonly puedeCrear = input(false);
  /**
   * Gives the day at local midnight, with no hour chosen; the listener has to propose one.
   */
  readonly crear = output<Date>();
  readonly abrir = output<Reunion>();
  /**
   * Sent by the "+n más" button, to lead to the meetings that did not fit.
   */
  readonly verDia = output<Date>();

  /**
   * The names begin on Monday, and so do the weeks of `diasDe`. The headings stand over the right
   * cells only while both keep to that.
   */
  protected readonly nombres = weekdayNames;
  protected readonly colorDe = colorDe;
  protected readonly hmc = hmc;
  protected readonly monthCells = computed(() => {
    // One reading of the clock for all 42 cells, so at most one of them is marked as today.
    const today = new Date();
    // The number of cells is fixed, so the grid has six rows whatever the month. March 2026 begins
    // on a Sunday: its first cell is Monday 23 February and its last Sunday 5 April.
    return diasDe('month', this.ref()).map((dia) => {
      // The map has entries only for days with meetings, so a free day falls back to an empty
      // list.
      const citas = this.citas().get(dia.toDateString()) ?? [];
      // Comparing the month alone is enough for `delMes`, as 42 days never reach the same month of
      // another year. `mas` may be negative: five meetings give 2 and the button "+2 más", two
      // give −1, and the template shows the button only above 0.
      return {
        dia,
        fecha: fechaLarga(dia),
        delMes: dia.getMonth() === this.ref().getMonth(),
        esHoy: sameDay(dia, today),
        citas: citas.slice(0, VISIBLES),
        mas: citas.length - VISIBLES,
      };
    });
  });
}
