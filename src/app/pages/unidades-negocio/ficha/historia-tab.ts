/*
 * Shows the activity of a site as one list that can be narrowed by type. An effect asks for the
 * feed when the tab is shown and no events are held; the answer stays in a resource, and a
 * computed list filters it in memory by the active types, so switching a filter sends no request.
 * The active types are a two-way model shared with the parent. Pressing an event that carries a
 * route navigates to it.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { latest } from '@core/lists/latest';
import { FailedPanel } from '@shared/page/failed-panel';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { map } from 'rxjs';
import { ACTIVIDADES_UN, EventoFeedUn, TipoActividadUn } from '../actividad-un';
import { UnService } from '../un-service';

/** One timeline of changes, rounds, visits and cases. Read when it is first looked at, and filtered here. */
@Component({
  selector: 'mv-un-historia',
  imports: [FailedPanel, FechaPipe],
  template: `
    <section class="card p-4 sm:p-5">
      <header class="mb-4 flex flex-wrap items-center gap-3">
        <h2 class="min-w-56 flex-1 text-base font-semibold">Bitácora completa de la UN</h2>
        <div class="flex flex-wrap gap-2" role="group" aria-label="Tipos de actividad">
          @for (type of types; track type) {
            @let active = activeTypes().includes(type);
            <button
              type="button"
              class="inline-flex cursor-pointer items-center gap-1.5 rounded-full border px-3 py-1 text-sm {{
                active
                  ? 'border-primary bg-primary-50 font-medium text-primary-700 dark:bg-primary-400/15 dark:text-primary-300'
                  : 'border-surface-300 text-surface-600 dark:border-surface-600 dark:text-surface-300'
              }}"
              [attr.aria-pressed]="active"
              (click)="toggleFeedFilter(type)"
            >
              <i class="pi {{ feedFilters[type].icon }} text-xs" aria-hidden="true"></i>{{ feedFilters[type].label }}
            </button>
          }
        </div>
      </header>

      @if (feed.state() === 'loading') {
        <div class="animate-pulse space-y-3" role="status" aria-label="Cargando">
          @for (block of [1, 2, 3]; track block) {
            <div class="h-[60px] rounded-xl bg-surface-100 dark:bg-surface-800"></div>
          }
        </div>
      } @else if (feed.state() === 'failed') {
        <mv-failed-panel text="No fue posible cargar la actividad de la unidad." [of]="feed" />
      } @else {
        <ol>
          @for (evento of feedFiltered(); track evento.type + evento._id) {
            <li class="border-b border-surface-200 last:border-0 dark:border-surface-800">
              <button
                type="button"
                class="flex w-full gap-3.5 rounded-lg px-2 py-3 text-left enabled:cursor-pointer enabled:hover:bg-surface-50 dark:enabled:hover:bg-surface-800/50"
                [disabled]="!evento.entity_route"
                (click)="openFeedEntity(evento)"
              >
                <span
                  class="grid size-9 shrink-0 place-items-center rounded-lg bg-linear-to-br text-white {{
                    feedFilters[evento.type].colores
                  }}"
                >
                  <i class="pi {{ feedFilters[evento.type].icon }}" aria-hidden="true"></i>
                </span>
                <span class="min-w-0 wrap-anywhere">
                  <b class="block font-semibold text-surface-900 dark:text-surface-0">{{ evento.titulo }}</b>
                  <span class="block">{{ evento.descripcion }}</span>
                  <span class="mt-0.5 block text-xs text-surface-500 dark:text-surface-400">
                    {{ evento.fecha | mvDate }}
                    @if (evento.actor_nombre) {
                      · por <b>{{ evento.actor_nombre }}</b>
                    }
                    @if (evento.entity_route) {
                      · abrir <i class="pi pi-external-link text-xs" aria-hidden="true"></i>
                    }
                  </span>
                </span>
              </button>
            </li>
          }
        </ol>
        @if (!feedFiltered().length && feed.state() === 'loaded') {
          <div class="py-10 text-center text-surface-500 dark:text-surface-400">
            <i class="pi pi-history mb-2 text-2xl" aria-hidden="true"></i>
            <p>Sin actividad para los filtros seleccionados.</p>
          </div>
        }
      }
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistoriaTab {
  readonly unId = input.required<string>();
  /** Its tab is the one that is looked at. */
  readonly shown = input.required<boolean>();
  /**
   * Held by the parent through the two-way binding. The filter shows nothing for an empty list;
   * toggling here never empties it, but an initial value that is already empty is taken as it is.
   */
  readonly activeTypes = model.required<readonly TipoActividadUn[]>();

  private readonly un = inject(UnService);
  private readonly router = inject(Router);
  /**
   * Looked up by type for the icon, label and colours, both on the filter buttons and on each
   * event, so a type that may be active needs an entry here.
   */
  protected readonly feedFilters = ACTIVIDADES_UN;
  /**
   * Object.keys is typed as string[], hence the cast. The buttons follow the order of the entries
   * in ACTIVIDADES_UN.
   */
  protected readonly types = Object.keys(ACTIVIDADES_UN) as TipoActividadUn[];

  protected readonly feed = latest({
    wait: true,
    // At most 60 events are asked for, and the filters work on those alone: a rare type may look
    // empty although older events of it exist beyond the limit. An answer without items becomes an
    // empty list, so the value is an array once loaded.
    load: (id: string) => this.un.feed(id, { limit: 60 }).pipe(map(({ items }: { items?: EventoFeedUn[] }) => items ?? [])),
  });
  /**
   * Recomputed when either the feed or the active types change. Before the first answer the value
   * is missing and counts as empty; the template holds back its text about no activity until the
   * state is 'loaded'.
   */
  protected readonly feedFiltered = computed(() => {
    const active = this.activeTypes();
    return (this.feed.value() ?? []).filter(({ type }) => active.includes(type));
  });

  constructor() {
    effect(() => {
      // Tracked outside untracked(), so showing the tab is what triggers a read. The site, the
      // value and the busy flag are read inside it and don't run the effect again.
      if (!this.shown()) return;
      untracked(() => {
        // The test is on the length, so a feed that came back empty is asked for again at the next
        // showing, while one with events is kept. The busy test covers leaving and returning
        // before the answer: the spec goes to the tab twice and expects one request.
        if (!this.feed.value()?.length && !this.feed.busy()) this.feed.ask(this.unId());
      });
    });
  }

  /** The last one stays on. */
  protected toggleFeedFilter(type: TipoActividadUn): void {
    const active = this.activeTypes();
    // A new array is set instead of pushing into the old one, because signals compare by reference
    // and would miss a change made in place. The order of the types doesn't matter, as the list is
    // only searched.
    if (!active.includes(type)) this.activeTypes.set([...active, type]);
    else if (active.length > 1) this.activeTypes.set(active.filter((other) => other !== type));
  }

  protected openFeedEntity({ entity_route }: EventoFeedUn): void {
    // The button is disabled for events without a route; the test here also narrows the optional
    // field to a string. The promise of the navigation is dropped on purpose with void.
    if (entity_route) void this.router.navigateByUrl(entity_route);
  }
}
