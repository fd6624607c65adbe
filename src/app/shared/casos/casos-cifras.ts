/*
 * Shows three total figures for a list of cases and, beneath them, a card for each cost centre.
 * `ruta` feeds two separate requests, one for the totals and one for the split, so each part of
 * the template depends on its own answer. Nothing here watches the cases themselves: whoever
 * changes one has to call `loadKpis`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { groupedNumber } from '@core/names/words';
import { FigureCard } from '@shared/page/figure-card';

interface Cuenta {
  abiertas?: number;
  atendidas?: number;
  total?: number;
}

interface CuentaCentro extends Cuenta {
  /**
   * Tracks the cards in the template, so it has to be unique within one answer.
   */
  centro_costo_id: string;
  label: string;
}

/** How many cases wait and how many are being followed up, in all and in each cost centre, whatever period is listed. */
@Component({
  selector: 'mv-casos-cifras',
  imports: [FigureCard],
  template: `
    <section aria-label="Cifras" class="figures">
      @let cifras = kpis.value();
      <mv-figure-card label="Abiertas" help="sin atender" tone="rojo" loud [value]="cifras && (cifras.abiertas ?? 0)" />
      <mv-figure-card tone="oro" [label]="seguimiento()" [help]="ayuda()" [value]="cifras && (cifras.atendidas ?? 0)" />
      <mv-figure-card label="Total" help="acumulado histórico" [value]="cifras && (cifras.total ?? 0)" />
    </section>
    @if (centros().length) {
      <ul aria-label="Por centro de costo" class="mb-5 grid grid-cols-2 gap-2 sm:grid-cols-[repeat(auto-fill,minmax(15rem,1fr))]">
        @for (centro of centros(); track centro.centro_costo_id) {
          <li class="card px-3.5 py-2 text-xs text-surface-500 dark:text-surface-400">
            <div class="truncate font-medium text-surface-800 dark:text-surface-100" [attr.title]="centro.label">{{ centro.label }}</div>
            <span class="mr-3 inline-block"
              >Abiertas <b class="tabular text-sm text-red-700 dark:text-red-400">{{ groupedNumber(centro.abiertas ?? 0) }}</b></span
            >
            <span class="inline-block"
              >{{ seguimiento() }}
              <b class="tabular text-sm text-amber-700 dark:text-amber-400">{{ groupedNumber(centro.atendidas ?? 0) }}</b></span
            >
          </li>
        }
      </ul>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasosCifras {
  /** Such as "/novedades". */
  readonly ruta = input.required<string>();
  /** What this list calls those that are being followed up, and the line beneath. */
  readonly seguimiento = input.required<string>();
  readonly ayuda = input.required<string>();

  private readonly api = inject(ApiService);
  /**
   * While there is no value, the cards receive that missing value itself and not 0. Once an answer
   * is there, a count it leaves out reads as 0.
   */
  protected readonly kpis = latest({ of: this.ruta, load: (ruta: string) => this.api.getRaw<Cuenta>(`${ruta}/kpis`) });
  private readonly kpisByCC = latest({
    of: this.ruta,
    load: (ruta: string) => this.api.getRaw<{ items?: CuentaCentro[] }>(`${ruta}/kpis_by_centro_costo`),
  });
  /**
   * An answer without `items`, or none yet, becomes an empty list, and the template then leaves
   * out the whole section by cost centre.
   */
  protected readonly centros = computed(() => this.kpisByCC.value()?.items ?? []);
  /**
   * Templates reach only members of the class, so the imported function needs a field.
   */
  protected readonly groupedNumber = groupedNumber;

  /** A case has changed. */
  loadKpis(): void {
    // What failed before is asked for again, too.
    this.kpis.reload();
    // Reloaded together with the totals, since one changed case can alter both.
    this.kpisByCC.reload();
  }
}
