/*
 * Draws the matrix of employees by courses as a table that scrolls within its own box. vista gives
 * the people and the columns, matriz the cells, and rowWindow picks the slice of people to draw
 * from the scroll position. Two hidden rows above and below take up the height of those left out,
 * so the scrollbar behaves as if all were there. When the number of people changes, the box goes
 * back to its top.
 */
import { afterRenderEffect, ChangeDetectionStrategy, Component, computed, ElementRef, inject, input } from '@angular/core';
import { rowWindow } from '@core/lists/row-window';
import { capitalizePersonName } from '@core/names/capitalize';
import { Celda, cellTooltip, ESTADOS_CELDA, EstadoCelda, Matriz, employeeName, SIN_CURSO, cellLabel, Vista } from './matriz';

/** Pixels; every row has them. */
const ALTO = 52;
/** More than fit on the highest screen. */
const FILAS = 56;

/** Thousands of people by dozens of courses: only the rows in view are drawn. Titles and names stay while it scrolls. */
@Component({
  selector: 'mv-matriz-tabla',
  template: `
    <table class="border-separate border-spacing-0 text-left text-sm" [attr.aria-rowcount]="vista().empleadosVisibles.length + 1">
      <thead>
        <tr aria-rowindex="1">
          <th class="matriz-nombre sticky top-0 left-0 z-20 border-b px-3 py-2.5 text-xs font-semibold">Empleado</th>
          @for (curso of vista().cursosVisibles; track curso._id) {
            <th
              class="sticky top-0 z-10 w-28 min-w-28 border-b px-2 py-2.5 text-center print:w-auto print:min-w-0 print:px-1 text-xs font-semibold capitalize"
              [attr.title]="curso.nombre"
            >
              <span class="line-clamp-2">{{ curso.nombre.toLowerCase() }}</span>
            </th>
          }
        </tr>
      </thead>
      <tbody>
        <tr aria-hidden="true" [style.height.px]="ventana.above()"></tr>
        @for (fila of filas(); track fila.id; let index = $index) {
          <tr [attr.aria-rowindex]="ventana.first() + index + 2" [style.height.px]="alto">
            <th scope="row" class="matriz-nombre sticky left-0 z-[5] border-b px-3 font-normal">
              <span class="block truncate font-medium" [attr.title]="fila.nombre">{{ fila.nombre }}</span>
              @if (fila.cedula) {
                <span class="tabular block truncate text-xs text-surface-500 dark:text-surface-400">CC {{ fila.cedula }}</span>
              }
            </th>
            @for (celda of fila.celdas; track $index) {
              <td class="border-b px-1">
                @if (celda) {
                  <span
                    data-fixed-colours
                    class="tabular grid h-8 place-items-center rounded-md text-xs font-semibold whitespace-nowrap {{ celda.colours }}"
                    [attr.title]="celda.title"
                    >{{ celda.text }}</span
                  >
                }
              </td>
            }
          </tr>
        }
        <tr aria-hidden="true" [style.height.px]="ventana.below()"></tr>
      </tbody>
    </table>
  `,
  styles: `
    th,
    td {
      border-color: var(--p-content-border-color);
    }
    th {
      background: var(--p-surface-0);
    }
    .matriz-nombre {
      width: 16rem;
      min-width: 16rem;
      max-width: 16rem;
      border-right-width: 1px;
    }
    :host-context(.app-dark) th {
      background: var(--p-surface-900);
    }
    @media print, (width < 640px) {
      .matriz-nombre {
        width: 9.5rem;
        min-width: 9.5rem;
        max-width: 9.5rem;
      }
    }
  `,
  host: {
    class: 'block max-h-[max(20rem,calc(100vh-360px))] overflow-auto rounded-b-xl',
    tabindex: '0',
    role: 'region',
    'aria-label': 'Matriz de capacitación',
    '(scroll)': 'ventana.follow($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MatrizTabla {
  readonly vista = input.required<Vista>();
  /**
   * Looked up first by employee id and then by course id.
   */
  readonly matriz = input.required<Matriz>();
  /** Cells in another state stay blank. */
  readonly semaforo = input<EstadoCelda | null>(null);

  /**
   * The template sets this as the height of each row, and the window reckons with the same
   * constant. If the two differed, the spacer rows would no longer fit the rows they stand for.
   */
  protected readonly alto = ALTO;
  /**
   * first() is the zero-based place of the first drawn row. The template adds 2 to it for
   * aria-rowindex, as counting starts at 1 and the heading is row 1: with first() at 10, the top
   * drawn row announces 12.
   */
  protected readonly ventana = rowWindow(() => this.vista().empleadosVisibles, { height: ALTO, drawn: FILAS });

  /**
   * Builds cells for the drawn rows only, and again when the window, the vista, the matrix or the
   * chosen state changes.
   */
  protected readonly filas = computed(() => {
    const { cursosVisibles } = this.vista();
    return this.ventana.rows().map((empleado) => {
      // Undefined for someone without any entry in the matrix; the optional call below then treats
      // each course as missing.
      const suyos = this.matriz().get(empleado._id);
      // Walks the columns in the order of the heading and yields one item for each, null included,
      // so cells stay under their course.
      const celdas = cursosVisibles.map(({ _id }) => this.shown(suyos?.get(_id)));
      return { id: empleado._id, nombre: capitalizePersonName(employeeName(empleado)), cedula: empleado.cedula, celdas };
    });
  });

  constructor() {
    // The host element itself is the box that scrolls, not the table inside it.
    const { nativeElement: zona } = inject<ElementRef<HTMLElement>>(ElementRef);
    // Narrowed to a number so that the effect wakes only when the count changes: going from 200
    // people to 35 resets the scroll, while picking another state that leaves the count as it was
    // does not.
    const cuantos = computed(() => this.vista().empleadosVisibles.length);
    // Other people than before begin at the top.
    afterRenderEffect(() => {
      // Called for the subscription alone. Without this read the effect would depend on nothing
      // and run just once.
      cuantos();
      // Done after rendering, when the table already has its new height.
      zona.scrollTop = 0;
    });
  }

  /**
   * Decides what one cell shows; null makes the template leave the cell empty.
   */
  private shown(celda: Celda | undefined): { text: string; title: string; colours: string } | null {
    // Has to come before the other cases. With a state chosen, a missing course also differs from
    // it, as undefined equals no state, so the cell stays blank instead of showing a dash.
    if (this.semaforo() && celda?.estado !== this.semaforo()) return null;
    if (celda) return { text: cellLabel(celda), title: cellTooltip(celda), colours: ESTADOS_CELDA[celda.estado].colours };
    // Reached only with no state chosen: the dash and its title say that the person lacks this
    // course.
    return { text: '—', title: SIN_CURSO, colours: 'bg-surface-100 text-surface-400 dark:bg-surface-800 dark:text-surface-500' };
  }
}
