/*
 * Lists the items handed over to a site, each with a panel for its log of notes. The parent owns
 * the site record and which item is open; this component owns the texts that are typed but not
 * stored, keyed by item. A panel stays mounted, though hidden, while its item has such a text, so
 * switching items loses nothing. A stored note is passed on to the parent, which has to supply the
 * updated record, and two public members tell it whether a save is running or text is waiting.
 */
import { ChangeDetectionStrategy, Component, computed, input, model, output, signal, viewChildren } from '@angular/core';
import { CONDICIONES, ElementoIntendencia, placaIntendencia, UnidadNegocio } from '@company/unidad-negocio';
import { dayOrInstant } from '@core/days/days';
import { EmptyPanel } from '@shared/page/empty-panel';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnIntendenciaAnotaciones } from '../un-intendencia-anotaciones';

/** The items that were handed over to a site; each opens its log. */
@Component({
  selector: 'mv-un-intendencia',
  imports: [EmptyPanel, FechaPipe, StateTag, UnIntendenciaAnotaciones],
  template: `
    <section class="card p-4 sm:p-5">
      <header class="mb-4 flex flex-wrap items-start gap-3">
        <div class="min-w-56 flex-1">
          <h2 class="text-base font-semibold">Intendencia de la unidad</h2>
          <p class="text-sm text-surface-500 dark:text-surface-400">
            Cada elemento lleva su bitácora: qué le pasó, quién lo anotó y cuándo. Las anotaciones no se editan ni se borran.
          </p>
        </div>
        @if (un().intendencia_actualizado_en; as fecha) {
          <span class="text-xs text-surface-500 dark:text-surface-400">
            <i class="pi pi-clock mr-1 text-xs" aria-hidden="true"></i>Inventario actualizado {{ fecha | mvDate }}
          </span>
        }
      </header>

      @for (item of un().intendencia; track item._id) {
        @let open = item._id === itemAbierto();
        @let notas = item.observaciones?.length ?? 0;
        <div class="mb-2 rounded-xl border border-surface-200 dark:border-surface-800">
          <button
            type="button"
            class="flex w-full cursor-pointer flex-wrap items-center gap-3 rounded-xl p-3 text-left hover:bg-surface-50 dark:hover:bg-surface-800/50"
            [attr.aria-expanded]="open"
            (click)="alternarItem(item)"
          >
            <i class="pi pi-box text-lg text-primary" aria-hidden="true"></i>
            <span class="flex-1 basis-[calc(100%-3rem)] sm:basis-48">
              <span class="flex flex-wrap items-center gap-2 font-medium">
                @if (placa(item); as text) {
                  <span class="rounded bg-surface-800 px-1.5 py-0.5 font-mono text-xs text-white dark:bg-surface-700">{{ text }}</span>
                }
                {{ item.nombre || '—' }}
              </span>
              <span class="block text-xs text-surface-500 dark:text-surface-400">
                @if (item.activo_fijo) {
                  Activo fijo: <b>{{ item.activo_fijo }}</b>
                } @else {
                  <i>Sin activo fijo</i>
                }
                @if (item.entregado_por_nombre || item.fecha_entrega) {
                  · Entregó <b>{{ item.entregado_por_nombre || '—' }}</b>
                  @if (item.fecha_entrega) {
                    el {{ dia(item.fecha_entrega) | mvDate: 'date' }}
                  }
                }
              </span>
            </span>
            <mv-state-tag [estado]="estado(item)" />
            <span
              class="rounded-full px-2.5 py-0.5 text-xs whitespace-nowrap {{
                notas
                  ? 'bg-primary-50 font-medium text-primary-700 dark:bg-primary-400/15 dark:text-primary-300'
                  : 'bg-surface-100 text-surface-600 dark:bg-surface-800 dark:text-surface-300'
              }}"
            >
              <i class="pi pi-comment mr-1 text-xs" aria-hidden="true"></i
              >{{ notas ? notas + (notas === 1 ? ' anotación' : ' anotaciones') : 'Anotar' }}
            </span>
            <i class="pi {{ open ? 'pi-chevron-up' : 'pi-chevron-down' }} ml-auto text-sm" aria-hidden="true"></i>
          </button>
          @let nota = escritas()[item._id ?? ''];
          @if (open || nota) {
            <div class="border-t border-dashed border-surface-200 p-4 dark:border-surface-800" [hidden]="!open">
              <mv-un-intendencia-anotaciones
                [texto]="nota ?? ''"
                (textoChange)="escribir(item, $event)"
                [unId]="un()._id"
                [item]="item"
                [puedeEscribir]="puedeEscribir()"
                (guardada)="guardada.emit($event)"
              />
            </div>
          }
        </div>
      } @empty {
        <mv-empty-panel
          boxed
          icon="pi-box"
          text="Esta unidad no tiene intendencia registrada."
          help='Abre "Editar hoja de vida" y agrega los elementos en la sección Intendencia.'
        />
      }
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IntendenciaUn {
  readonly un = input.required<UnidadNegocio>();
  /**
   * False unless the parent says otherwise, so a missing binding leaves the notes without
   * permission to write.
   */
  readonly puedeEscribir = input(false);
  /** At most one item is open. */
  readonly itemAbierto = model.required<string | null>();
  /**
   * Passes on the item that a log panel emits. The list here is drawn from un(), so the new count
   * appears once the parent feeds the item back through that input.
   */
  readonly guardada = output<ElementoIntendencia>();

  protected readonly dia = dayOrInstant;
  /**
   * Built from the code of the site and the number of the item: 'UN-9' and 1 give 'UN-9-01' in the
   * spec. An empty result leaves the plate out of the row.
   */
  protected readonly placa = ({ consecutivo }: ElementoIntendencia): string => placaIntendencia(this.un().codigo, consecutivo);
  /** Whatever isn't known to be worse is good. */
  protected readonly estado = ({ estado }: ElementoIntendencia): (typeof CONDICIONES)[keyof typeof CONDICIONES] =>
    estado === 'malo' || estado === 'regular' ? CONDICIONES[estado] : CONDICIONES.bueno;

  /** Notes that are written and not stored yet: another item may be opened meanwhile. */
  protected readonly escritas = signal<Readonly<Record<string, string>>>({});

  /**
   * Includes the hidden panels, since these are mounted as well; unopened items without text have
   * none.
   */
  private readonly bitacoras = viewChildren(UnIntendenciaAnotaciones);
  /**
   * True while any mounted panel is saving, even one that was closed meanwhile with its text still
   * in place.
   */
  readonly guardando = computed(() => this.bitacoras().some(({ guardando }) => guardando.busy()));
  /**
   * Blank text doesn't count: '  ' keeps its panel mounted but gives false here, whereas 'Se
   * dañó.' gives true. It reads the signal at each call, so it may also be used inside a computed
   * or a template.
   */
  readonly hayNotas = (): boolean => Object.values(this.escritas()).some((nota) => nota.trim());

  protected escribir({ _id }: ElementoIntendencia, texto: string): void {
    // Without an _id there is no key of its own to store under; the computed key would become the
    // text 'undefined' and be shared by all such items. The map is copied, not changed in place,
    // so that the signal notices.
    if (_id) this.escritas.update((notas) => ({ ...notas, [_id]: texto }));
  }

  protected alternarItem({ _id }: ElementoIntendencia): void {
    // With 'i1' open, pressing 'i1' gives null and pressing 'i2' gives 'i2', which closes the
    // first. An item without an _id gives null, so it closes whatever was open and stays closed
    // itself.
    this.itemAbierto.update((open) => (open === _id ? null : (_id ?? null)));
  }
}
