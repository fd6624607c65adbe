/*
 * Shows one round in a dialog, with its reports, its scans and a map of the way. Opening it sets
 * `abierta`, on which two separate requests depend: one for the reports, one for the track. The
 * map's data is put together from the round and the track answer, and falls back to the round's
 * own fixes if that answer brings none. The other members mostly hand helper functions to the
 * template.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { Estado, estadoDe } from '@core/names/words';
import type { Novedad } from '@shared/casos/novedad';
import { DIALOG } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { StateTag } from '@shared/page/state-tag';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Fotos } from '@shared/viewers/fotos';
import { Visor } from '@shared/viewers/visor';
import { duration, estadoRonda, PuntoRonda, PuntoTrack, Ronda, ronderoName, unName } from '../ronda';
import { coordenadas, hasGpsData, impreciseAcc, recorridoDe } from './recorrido';
import { RondaMapa } from './ronda-mapa';

/** Here a report counts as seen to, not as being followed up. */
const ESTADOS_NOVEDAD: Readonly<Record<string, Estado>> = {
  abierta: { label: 'Abierta', severity: 'warn' },
  atendida: { label: 'Atendida', severity: 'info' },
  cerrada: { label: 'Cerrada', severity: 'success' },
};

/**
 * Both fields are optional, so `recorrido` checks them before it uses the fixes.
 */
interface TrackRonda {
  source?: string;
  items?: PuntoTrack[];
}

/** A round as the guard walked it: what was reported, what was scanned, and the way on a map. */
@Component({
  selector: 'mv-ronda-dialog',
  imports: [CapitalizePipe, DIALOG, FailedPanel, FechaPipe, Fotos, RondaMapa, StateTag, UnNombrePipe, Visor],
  templateUrl: './ronda-dialog.html',
  styles: `
    @reference '../../../../styles.css';
    .panel {
      @apply rounded-xl border border-surface-200 dark:border-surface-800;
      summary {
        @apply flex cursor-pointer items-center gap-2 px-4 py-3 font-medium text-surface-900 select-none dark:text-surface-0;
      }
    }
    .cuenta {
      @apply tabular ml-auto rounded-full bg-surface-100 px-2.5 py-0.5 text-xs font-semibold text-surface-700 dark:bg-surface-800 dark:text-surface-200;
      &.is-aviso {
        @apply bg-amber-100 text-amber-900 dark:bg-amber-400/20 dark:text-amber-200;
      }
    }
    .entrada {
      @apply border-t border-surface-200 px-4 py-3 dark:border-surface-800;
    }
    .leyenda li {
      @apply flex items-center gap-2;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RondaDialog {
  readonly visible = model(false);
  readonly ronda = input<Ronda | null>(null);

  private readonly api = inject(ApiService);
  /**
   * Holds an id only while the dialog is visible and has a round. Closing it or changing the round
   * changes this value, and with it what both requests are for.
   */
  private readonly abierta = computed(() => (this.visible() ? this.ronda()?._id : null));

  protected readonly novedades = latest({
    of: this.abierta,
    load: (id) => this.api.getRaw<{ items?: Novedad[] }>(apiPath`/rondas/${id}/novedades`),
  });
  protected readonly track = latest({
    of: this.abierta,
    // The accuracy limit goes to the backend as a query parameter; nothing here filters the fixes
    // by accuracy again.
    load: (id) => this.api.getRaw<TrackRonda>(apiPath`/rondas/${id}/track`, { max_accuracy: 50 }),
  });

  /** Nothing before the backend has said what it knows of the way, or that it knows nothing. */
  protected readonly recorrido = computed(() => {
    const ronda = this.ronda();
    // The map draws when its own events fire and doesn't redraw when its input changes, so a track
    // that arrived later would be missing from it. A failed request counts as an answer too, so
    // the scans and the geofence still appear.
    if (!ronda || !['loaded', 'failed'].includes(this.track.state())) return null;
    const { source, items } = this.track.value() ?? {};
    // Fixes are taken only from an answer whose source is 'tracks'. Otherwise the empty list makes
    // `recorridoDe` use the round's `track_gps`.
    return recorridoDe(ronda, source === 'tracks' && Array.isArray(items) ? items : []);
  });

  /**
   * A template reaches only members of its class, so the imported functions are repeated as
   * fields.
   */
  protected readonly hasGpsData = hasGpsData;
  protected readonly impreciseAcc = impreciseAcc;
  protected readonly coordenadas = coordenadas;
  protected readonly unName = unName;
  protected readonly ronderoName = ronderoName;
  protected readonly duration = duration;
  protected readonly estado = estadoRonda;
  /**
   * `hasOwn` keeps inherited names such as 'constructor' from passing as a state. A missing or
   * unknown state shows a dash.
   */
  protected readonly estadoNovedad = ({ estado }: Novedad): Estado =>
    estado && Object.hasOwn(ESTADOS_NOVEDAD, estado) ? estadoDe(ESTADOS_NOVEDAD, estado) : { label: '—', severity: 'secondary' };

  /**
   * An empty or missing address becomes an empty array, which `flatMap` drops: 'a', '' and
   * undefined leave just 'a'.
   */
  protected readonly fotosDePuntos = computed(() => (this.ronda()?.puntos ?? []).flatMap(({ foto_url }) => foto_url || []));
  protected readonly fotosDe = ({ fotos }: Novedad): string[] => (fotos ?? []).filter(Boolean);
  /**
   * True as soon as one scan is less exact than the line on the map allows, which is more than 75
   * m.
   */
  protected readonly hayVagos = (puntos: readonly { punto: PuntoRonda }[]): boolean =>
    puntos.some(({ punto }) => impreciseAcc(punto) !== null);
}
