/*
 * Draws one column per day, with rows of 54 pixels per hour and the meetings laid over them.
 * `columnas` derives it all from the view, the reference day and the meetings: `diasDe` gives the
 * days, `positioned` the place of each block. `fondo` then stretches the columns to the lowest
 * block. Clicks leave as outputs, on a free hour with its day and on a block with its meeting.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import {
  Bloque,
  positioned,
  Cita,
  diasDe,
  weekdayNames,
  fechaLarga,
  hm,
  HORAS,
  hourLabel,
  PX_POR_HORA,
  sameDay,
  topOf,
  Vista,
} from './calendario';
import { colorDe, Reunion } from './reunion';

/** A week or a day by the hour. Heads and hours stay in view while it scrolls. */
@Component({
  selector: 'mv-horario-reuniones',
  template: `
    <div class="grid" [style.grid-template-columns]="'62px repeat(' + columnas().length + ', minmax(120px, 1fr))'">
      <div class="sticky top-0 left-0 z-30 border-b border-surface-200 bg-surface-0 dark:border-surface-800 dark:bg-surface-900"></div>
      @for (columna of columnas(); track columna.dia.getTime()) {
        <div
          class="sticky top-0 z-20 border-b border-l border-surface-200 bg-surface-0 py-2 text-center dark:border-surface-800 dark:bg-surface-900"
          [class]="columna.esHoy ? 'font-semibold text-primary-700 dark:text-primary-300' : ''"
        >
          <span class="mr-1.5 text-xs uppercase">{{ columna.nombre }}</span><span class="tabular">{{ columna.dia.getDate() }}</span>
        </div>
      }

      <div class="sticky left-0 z-10 bg-surface-0 dark:bg-surface-900">
        @for (hora of horas; track hora) {
          <div class="tabular px-2 text-right text-xs text-surface-500 dark:text-surface-400" [style.height.px]="alto">
            {{ hourLabel(hora) }}
          </div>
        }
      </div>
      @for (columna of columnas(); track columna.dia.getTime()) {
        <div class="relative border-l border-surface-200 dark:border-surface-800" [style.min-height.px]="fondo()">
          @for (hora of horas; track hora) {
            @if (puedeCrear()) {
              <button
                type="button"
                tabindex="-1"
                class="block w-full cursor-pointer border-b border-surface-200/70 hover:bg-surface-50 dark:border-surface-800 dark:hover:bg-surface-800/40"
                [style.height.px]="alto"
                [attr.aria-label]="'Nueva reunión, ' + columna.fecha + ', ' + hourLabel(hora)"
                (click)="crear.emit({ dia: columna.dia, hora })"
              ></button>
            } @else {
              <div class="border-b border-surface-200/70 dark:border-surface-800" [style.height.px]="alto"></div>
            }
          }
          @for (bloque of columna.bloques; track bloque.reunion._id) {
            @let cancelada = bloque.reunion.estado === 'cancelada';
            <button
              type="button"
              data-fixed-colours
              class="absolute flex cursor-pointer justify-start overflow-hidden rounded-md px-1.5 py-0.5 text-left text-xs leading-4 text-white ring-1 ring-surface-0 dark:ring-surface-900 {{
                bloque.height < dosLineas ? 'items-start gap-1.5' : 'flex-col items-stretch'
              }}"
              [class.opacity-55]="cancelada"
              [style.top.px]="bloque.top"
              [style.height.px]="bloque.height"
              [style.left]="'calc(' + bloque.left + '% + 3px)'"
              [style.width]="'calc(' + bloque.width + '% - 6px)'"
              [style.background]="colorDe(bloque.reunion)"
              [attr.title]="bloque.reunion.titulo"
              (click)="abrir.emit(bloque.reunion)"
            >
              <b class="block truncate" [class.line-through]="cancelada">{{ bloque.reunion.titulo }}</b>
              <span class="tabular block truncate">{{ detalle(bloque) }}</span>
            </button>
          }
          @if (columna.esHoy) {
            <div class="pointer-events-none absolute inset-x-0 z-[5] h-0.5 bg-rojo" [style.top.px]="columna.nowTop">
              <span class="absolute -top-1 -left-1 size-2.5 rounded-full bg-rojo"></span>
            </div>
          }
        </div>
      }
    </div>
  `,
  host: { class: 'block max-h-[70vh] overflow-auto', tabindex: '0', role: 'region', 'aria-label': 'Reuniones por hora' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HorarioReuniones {
  readonly vista = input.required<Vista>();
  /**
   * Any day of the period will do: for a week, `diasDe` goes back to its Monday.
   */
  readonly ref = input.required<Date>();
  /**
   * Keyed by `toDateString` of the local start, as `citasPorDia` builds it. With keys of another
   * form the lookup in `columnas` finds nothing and the days stay empty.
   */
  readonly citas = input.required<ReadonlyMap<string, Cita[]>>();
  /**
   * When false, plain boxes of the same height replace the hour buttons, so the blocks still match
   * the hours.
   */
  readonly puedeCrear = input(false);
  /**
   * `dia` is the column's local midnight and `hora` the whole hour of the row, from 6 to 21; the
   * listener has to join them.
   */
  readonly crear = output<{ dia: Date; hora: number }>();
  readonly abrir = output<Reunion>();

  /** What is lower has its title and its time side by side. */
  protected readonly dosLineas = 36;
  /**
   * Sixteen rows, 6 to 21, make 864 pixels and end at 22:00. A block that begins at 23:00 has its
   * top at (1380 − 360) × 54 / 60 = 918, below the last row, which is why `fondo` has to reach
   * further.
   */
  protected readonly horas = HORAS;
  /**
   * Must be the scale that `topOf` and `positioned` use, or the blocks drift from the hour lines.
   * At 9:30 a block starts at 210 × 54 / 60 = 189: three rows of 54 and half of the fourth.
   */
  protected readonly alto = PX_POR_HORA;
  protected readonly hourLabel = hourLabel;
  protected readonly colorDe = colorDe;

  /**
   * Recomputed when the view, the reference day or the meetings change. The clock is no signal, so
   * the passing of time alone does not start it.
   */
  protected readonly columnas = computed(() => {
    // Read once, so that all columns agree on which day is today.
    const now = new Date();
    // `getDay` counts from Sunday as 0 while `weekdayNames` starts on Monday, so the index is
    // shifted: Sunday gives (0 + 6) % 7 = 6, "Dom". Each column carries `nowTop`, but the template
    // draws the line only where `esHoy` holds. Two meetings at 8:00–9:00 and 8:30–9:30 come out of
    // `positioned` with half the width each, at 0 and 50 percent.
    return diasDe(this.vista(), this.ref()).map((dia) => ({
      dia,
      fecha: fechaLarga(dia),
      nombre: weekdayNames[(dia.getDay() + 6) % 7],
      esHoy: sameDay(dia, now),
      nowTop: topOf(now.getHours() * 60 + now.getMinutes()),
      bloques: positioned(this.citas().get(dia.toDateString()) ?? []),
    }));
  });
  /** What begins at night lies below the last hour. */
  protected readonly fondo = computed(() =>
    Math.max(0, ...this.columnas().flatMap(({ bloques }) => bloques.map(({ top, height }) => top + height + 8))),
  );

  /**
   * The place is added only in the day view, where a single column has the room. An empty or
   * absent place leaves the time alone, without a dangling dot.
   */
  protected detalle({ inicio, reunion }: Bloque): string {
    return this.vista() === 'day' && reunion.ubicacion ? `${hm(inicio)} · ${reunion.ubicacion}` : hm(inicio);
  }
}
