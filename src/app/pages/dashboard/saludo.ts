/*
 * Draws the heading of the home screen from two sources: the user of the session, for the name,
 * and the board that the parent hands in, for the figures and their time. A tile pairs a fixed
 * label with the key of its figure, which the template looks up in `kpis`. A figure that did not
 * arrive shows as a dash, while a real 0 stays 0.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { AuthService } from '@core/session/auth-service';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { firstName, greeting, TableroLeido } from './tablero';

/**
 * With `as const`, `count` keeps its literal type, so that the lookup in `kpis` can be checked
 * against the keys of TableroKpis. Labels must differ from one another, as the template tracks the
 * tiles by them.
 */
const TILES = [
  { label: 'Rondas (24H)', count: 'rondas_24h', icon: 'pi-shield', colour: 'text-emerald-300' },
  { label: 'Supervisiones (24H)', count: 'supervisiones_24h', icon: 'pi-eye', colour: 'text-oro' },
  { label: 'Incidencias (24H)', count: 'incidencias_24h', icon: 'pi-exclamation-triangle', colour: 'text-amber-400' },
  { label: 'Novedades (24H)', count: 'novedades_24h', icon: 'pi-flag', colour: 'text-red-400' },
] as const;

/** The opening of the day: who reads, how fresh the figures are, and the last 24 hours. */
@Component({
  selector: 'mv-saludo',
  imports: [FechaPipe],
  template: `
    <section class="relative overflow-hidden rounded-xl bg-marca px-5 py-5 text-white sm:px-7 sm:py-6">
      <svg
        class="pointer-events-none absolute -top-56 -right-52 size-[34rem] sm:-right-24"
        viewBox="0 0 544 544"
        fill="none"
        aria-hidden="true"
      >
        @for (radius of [60, 110, 165, 225, 270]; track radius) {
          <circle cx="272" cy="272" [attr.r]="radius" stroke="#fff" stroke-opacity="0.08" />
        }
        <circle cx="272" cy="272" r="4" fill="#F4C430" />
      </svg>
      <div class="relative">
        <h1 class="text-2xl font-semibold tracking-tight">{{ greeting() }}, {{ name() }} <span aria-hidden="true">👋</span></h1>
        <p class="tabular mt-1 text-white/75">Resumen de operación en tiempo real · {{ tablero().generated_at | mvDate }}</p>
        <dl class="mt-5 grid grid-cols-2 gap-3 min-[900px]:grid-cols-4">
          @for (tile of tiles; track tile.label) {
            <div class="relative flex flex-col-reverse rounded-lg bg-white/10 py-2.5 pr-3 pl-11 sm:py-3 sm:pl-12">
              <dt class="text-xs text-white/75">
                <i
                  class="pi {{ tile.icon }} {{ tile.colour }} absolute top-1/2 left-3 -translate-y-1/2 text-lg sm:left-4"
                  aria-hidden="true"
                ></i>
                {{ tile.label }}
              </dt>
              <dd class="tabular text-xl leading-7 font-semibold">{{ tablero().kpis[tile.count] ?? '—' }}</dd>
            </div>
          }
        </dl>
      </div>
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Saludo {
  readonly tablero = input.required<TableroLeido>();

  private readonly user = inject(AuthService).user;
  protected readonly tiles = TILES;
  /**
   * Without a user, or without `nombres`, this is an empty string and not "undefined".
   */
  protected readonly name = computed(() => firstName(this.user()?.nombres));

  /**
   * No computed, because the hour is no signal and the first greeting would stick. This runs
   * whenever the view is checked, with the local hour of the device. The bare name inside is the
   * imported function, so the method doesn't call itself.
   */
  protected greeting(): string {
    return greeting(new Date().getHours());
  }
}
