/*
 * Renders a short list of reported cases inside the shared list frame, with the unit, reporter,
 * date and follow-up state of each. The parent supplies the cases and all wording, icon and
 * colours, so one component serves different kinds of report. It does not navigate itself: a press
 * emits the identifier and the parent decides where to go.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { ListaReciente } from './lista-reciente';
import { CasoReciente, unidadDe } from './tablero';

/** The latest incidents or shift reports; a press opens the case on its own page. */
@Component({
  selector: 'mv-casos-recientes',
  imports: [CapitalizePipe, FechaPipe, ListaReciente, UnNombrePipe],
  template: `
    <mv-lista-reciente
      [title]="title()"
      [help]="'Últimas ' + casos().length + ' reportadas — click para abrir detalle'"
      [link]="link()"
      [empty]="!casos().length"
      [emptyText]="emptyText()"
      emptyHelp="Aún no hay reportes."
    >
      @for (caso of casos(); track caso._id) {
        <li>
          <button
            type="button"
            class="flex w-full flex-wrap items-center gap-x-3 gap-y-1.5 px-5 py-3 text-left hover:bg-surface-50 sm:flex-nowrap dark:hover:bg-surface-800/60"
            (click)="abrir.emit(caso._id)"
          >
            <span class="grid size-9 shrink-0 place-items-center rounded-full {{ badge() }}"
              ><i class="pi {{ icon() }}" aria-hidden="true"></i
            ></span>
            <span class="min-w-0 flex-1 basis-40">
              <span class="line-clamp-2 text-surface-900 dark:text-surface-0">{{ caso.descripcion }}</span>
              <span class="dotted tabular mt-0.5 text-xs text-surface-500 dark:text-surface-400">
                <b class="font-semibold">{{ unidadDe(caso) | mvUn }}</b>
                @if (caso.reportante_nombre) {
                  <span>{{ caso.reportante_nombre | mvCapitalize }}</span>
                }
                <span>{{ caso.fecha || caso.created_at | mvDate }}</span>
              </span>
            </span>
            @if (caso.seguimiento_count) {
              <span
                class="ml-12 rounded-full bg-green-100 px-2 py-0.5 text-xs font-medium whitespace-nowrap text-green-800 sm:ml-0 dark:bg-green-400/15 dark:text-green-300"
                ><i class="pi pi-check-circle text-xs" aria-hidden="true"></i> Con seguimiento</span
              >
            } @else {
              <span
                class="ml-12 rounded-full bg-surface-100 px-2 py-0.5 text-xs font-medium whitespace-nowrap text-surface-600 sm:ml-0 dark:bg-surface-800 dark:text-surface-300"
                ><i class="pi pi-circle text-xs" aria-hidden="true"></i> Sin seguimiento</span
              >
            }
          </button>
        </li>
      }
    </mv-lista-reciente>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasosRecientes {
  /**
   * Title, link and emptyText go unchanged to the list frame; only the help text is composed here,
   * from the number of cases, so three cases read "Últimas 3 reportadas".
   */
  readonly title = input.required<string>();
  readonly link = input.required<string>();
  /**
   * A PrimeIcons class such as pi-circle, without the pi base class, which the template adds.
   */
  readonly icon = input.required<string>();
  /** Colours of the badge. */
  readonly badge = input.required<string>();
  readonly emptyText = input.required<string>();
  /**
   * Rows are tracked by _id, so identifiers must be unique within the list. An empty fecha falls
   * back to created_at, a missing reporter leaves out its span, and a seguimiento_count of 0 or
   * none at all reads "Sin seguimiento".
   */
  readonly casos = input.required<readonly CasoReciente[]>();
  /** With the identifier of the pressed case. */
  readonly abrir = output<string>();

  /**
   * Templates reach only members of their class, so the imported function needs this field to be
   * callable from there.
   */
  protected readonly unidadDe = unidadDe;
}
