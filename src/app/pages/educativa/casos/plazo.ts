/*
 * Shows the time left for a case and keeps it up to date. `Reloj` holds one signal for the whole
 * application, set anew by a timer, and the computed text and colour of each `Plazo` read it, so
 * they follow the clock without any request.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, Injectable, input, signal } from '@angular/core';
import { CasoEducativo, clasePlazo, textoPlazo } from '../caso-educativo';

/** The time, to the minute: deadlines run on while the page stays open. */
@Injectable({ providedIn: 'root' })
export class Reloj {
  private readonly minute = signal(Date.now());
  readonly ahora = this.minute.asReadonly();

  constructor() {
    const timer = setInterval(() => {
      this.minute.set(Date.now());
    }, 30_000);
    // Without this the interval would outlive the injector, for instance from one test to the
    // next.
    inject(DestroyRef).onDestroy(() => {
      clearInterval(timer);
    });
  }
}

/**
 * Keyed by what `clasePlazo` gives; the empty key, as for a closed case, adds no colour.
 */
const COLOURS = {
  '': '',
  ok: 'text-green-700 dark:text-green-400',
  pronto: 'font-medium text-orange-700 dark:text-orange-300',
  tarde: 'font-semibold text-red-700 dark:text-red-400',
} as const;

/** How long there is left for a case: `<mv-plazo [caso]="caso" />` */
@Component({
  selector: 'mv-plazo',
  template: `<span [class]="colour()">{{ texto() }}</span>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Plazo {
  readonly caso = input.required<Pick<CasoEducativo, 'estado' | 'vence_at'>>();
  private readonly reloj = inject(Reloj);

  protected readonly texto = computed(() => textoPlazo(this.caso(), this.reloj.ahora()));
  protected readonly colour = computed(() => COLOURS[clasePlazo(this.caso(), this.reloj.ahora())]);
}
