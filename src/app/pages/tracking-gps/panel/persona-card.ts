/*
 * Derives what the card of one person shows from three sources: the `persona` input, the clock of
 * TrackingStore and the route held by RecorridoStore. The computed values follow those signals, so
 * a new report or another route updates the card without any call from outside.
 */
import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { sumOf } from '@core/names/words';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { DatePicker } from 'primeng/datepicker';
import { Select } from 'primeng/select';
import { Cara, RolChip } from '../cara';
import { isStale, personName, PosicionEnVivo } from '../persona-en-vivo';
import { CUSTOM_RANGE, distanciaLabel, duracionLabel, estadiaLabel, RANGE_OPTIONS, UnidadVisitada } from '../recorrido';
import { RecorridoStore } from '../recorrido-store';
import { Seguimiento } from '../seguimiento';
import { TrackingStore } from '../tracking-store';

/** The one person who shows, and their way over some time. */
@Component({
  selector: 'mv-persona-card',
  imports: [Button, Cara, DatePicker, DecimalPipe, FechaPipe, FormsModule, RolChip, Select],
  templateUrl: './persona-card.html',
  host: { class: 'caja block p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonaCard {
  readonly persona = input.required<PosicionEnVivo>();
  /** Where lists open: in full screen only what lies in the page's own box shows. */
  readonly lugar = input.required<HTMLElement | 'body'>();
  /** A visited site was chosen. */
  readonly visita = output<UnidadVisitada>();

  protected readonly store = inject(TrackingStore);
  protected readonly recorrido = inject(RecorridoStore);
  protected readonly seguimiento = inject(Seguimiento);

  protected readonly CUSTOM_RANGE = CUSTOM_RANGE;
  /**
   * A copy, so that changing this array leaves the shared RANGE_OPTIONS as it is.
   */
  protected readonly rangos = [...RANGE_OPTIONS];
  protected readonly estadia = estadiaLabel;
  protected readonly nombre = computed(() => personName(this.persona()));
  /**
   * Reads the ticking clock because silence brings no new report: without `nowTick` nothing would
   * make this turn true after 3 minutes.
   */
  protected readonly muda = computed(() => isStale(this.persona(), this.store.nowTick()));
  protected readonly distancia = computed(() => distanciaLabel(this.recorrido.kilometros()));
  /**
   * Adds up the seconds of all visited sites: stays of 600 and 300 give the label for 900. A sum
   * of 0, as with no visits, reads as a dash.
   */
  protected readonly tiempoEnUnidades = computed(() => {
    const seconds = sumOf(this.recorrido.rutaUnidades().map(({ segundos }) => segundos));
    return seconds ? duracionLabel(seconds) : '—';
  });
}
