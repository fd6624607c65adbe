/*
 * Shows the figures and the latest cases of one site for a chosen period. An effect asks for them
 * when the tab is shown and nothing is held yet, and pressing a period asks again; both go through
 * one private method that takes site and period from the inputs at that moment. The answer lives
 * in a single resource, whose value and state choose between the figures, the loading block and
 * the failure panel. Dropping that value from outside makes the next showing read afresh.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, model, untracked } from '@angular/core';
import { latest } from '@core/lists/latest';
import { FailedPanel } from '@shared/page/failed-panel';
import { FigureCard } from '@shared/page/figure-card';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { PERIODOS_UN, PeriodoUn } from '../actividad-un';
import { UnService } from '../un-service';

/** What happened at a site in a period, and the latest cases. Read when it is first looked at. */
@Component({
  selector: 'mv-un-dashboard',
  imports: [FailedPanel, FechaPipe, FigureCard],
  template: `
    <div class="mb-4 inline-flex rounded-lg border border-surface-200 p-1 dark:border-surface-700" role="group" aria-label="Periodo">
      @for (opcion of periodos; track opcion[0]) {
        @let active = opcion[0] === periodo();
        <button
          type="button"
          class="cursor-pointer rounded-md px-3.5 py-1.5 text-sm font-medium {{
            active
              ? 'bg-primary text-primary-contrast'
              : 'text-surface-600 hover:bg-surface-100 dark:text-surface-300 dark:hover:bg-surface-800'
          }}"
          [attr.aria-pressed]="active"
          (click)="setPeriodo(opcion[0])"
        >
          {{ opcion[1] }}
        </button>
      }
    </div>

    @if (dashboard.value(); as tablero) {
      <section aria-label="Cifras de la unidad" class="figures">
        @let kpis = tablero.kpis;
        <mv-figure-card label="Rondas" help="en el periodo" [value]="kpis.rondas" />
        <mv-figure-card label="Supervisiones" help="externas" tone="oro" [value]="kpis.supervisiones" />
        <mv-figure-card label="Incidencias" tone="rojo" [help]="kpis.incidencias_abiertas + ' abiertas'" [value]="kpis.incidencias_total" />
        <mv-figure-card label="Novedades" tone="verde" [help]="kpis.novedades_abiertas + ' abiertas'" [value]="kpis.novedades_total" />
      </section>
      <div class="grid gap-4 min-[1101px]:grid-cols-[1.4fr_1fr]">
        @for (
          lista of [
            { titulo: 'Últimas incidencias', casos: tablero.ultimas.incidencias, vacia: 'Sin incidencias registradas.' },
            { titulo: 'Últimas novedades', casos: tablero.ultimas.novedades, vacia: 'Sin novedades.' },
          ];
          track lista.titulo
        ) {
          <section class="card p-4 sm:p-5">
            <h2 class="mb-2 text-base font-semibold">{{ lista.titulo }}</h2>
            @for (caso of lista.casos; track caso._id) {
              <div class="border-b border-surface-200 py-2.5 last:border-0 dark:border-surface-800">
                <p>{{ caso.descripcion }}</p>
                <p class="mt-0.5 text-xs text-surface-500 dark:text-surface-400">{{ caso.created_at | mvDate }} · {{ caso.estado }}</p>
              </div>
            } @empty {
              <p class="text-surface-500 italic dark:text-surface-400">{{ lista.vacia }}</p>
            }
          </section>
        }
      </div>
    } @else if (dashboard.state() === 'loading') {
      <div class="h-[300px] animate-pulse rounded-xl bg-surface-100 dark:bg-surface-800" role="status" aria-label="Cargando"></div>
    } @else if (dashboard.state() === 'failed') {
      <mv-failed-panel text="No fue posible cargar las cifras de la unidad." [of]="dashboard" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardTab {
  readonly unId = input.required<string>();
  /** Its tab is the one that is looked at. */
  readonly shown = input.required<boolean>();
  /**
   * Two-way, so the choice is held by the parent and can outlast a change of site: in the spec,
   * site b is asked for 90d after that was chosen at site a.
   */
  readonly periodo = model.required<PeriodoUn>();

  private readonly un = inject(UnService);
  /**
   * Object.entries types its keys as plain strings, hence the cast. Each pair is the period that
   * goes to the service and the label on its button.
   */
  protected readonly periodos = Object.entries(PERIODOS_UN) as [PeriodoUn, string][];
  /**
   * One resource serves all periods, so a newer question replaces an older one: if 30d is still
   * under way when 7d is pressed, its request is cancelled and can't overwrite the newer figures.
   */
  protected readonly dashboard = latest({
    wait: true,
    load: ({ id, periodo }: { id: string; periodo: PeriodoUn }) => this.un.dashboard(id, periodo),
  });

  constructor() {
    effect(() => {
      // The only signal tracked here, so a new period or site doesn't run the effect by itself.
      if (!this.shown()) return;
      untracked(() => {
        // Coming back to a tab that is loaded or still loading asks nothing. After a failure there
        // is no value, so showing the tab again tries again.
        if (!this.dashboard.value() && !this.dashboard.busy()) this.read();
      });
    });
  }

  /** The same period pressed again asks again. */
  protected setPeriodo(periodo: PeriodoUn): void {
    // Set before reading: read() takes the period from this signal and would otherwise ask for the
    // previous one.
    this.periodo.set(periodo);
    this.read();
  }

  /** The site was edited: the figures are read anew the next time that somebody asks for them. */
  forget(): void {
    // This starts no request, since the effect reads the value untracked; the next showing or a
    // pressed period does.
    this.dashboard.clear();
  }

  private read(): void {
    // Required inputs throw if they are read before they are bound, so this may run from the
    // effect or a press, but not directly in the constructor.
    this.dashboard.ask({ id: this.unId(), periodo: this.periodo() });
  }
}
