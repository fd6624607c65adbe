/*
 * Shows one visit with its posts and starts the lookup of their weapons. Whatever is shown is
 * computed from the supervision input and falls back to empty values while that is null. The
 * dialog provides its own SerialesArma, which the cards inside it share, so the answers outlast
 * closing and reopening and go away with the dialog itself.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, untracked } from '@angular/core';
import { groupedNumber } from '@core/names/words';
import { unName } from '@pages/rondas/ronda';
import { mapaDe } from '@shared/casos/caso';
import { GeofenceEditor } from '@shared/maps/geofence-editor';
import { SHEET_DIALOG } from '@shared/page/sheet-dialog';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Fotos } from '@shared/viewers/fotos';
import { NotaDeVoz } from '@shared/viewers/nota-de-voz';
import { VideoThumb } from '@shared/viewers/video-thumb';
import { Visor } from '@shared/viewers/visor';
import { Supervision, supervisorName } from '../supervision';
import { videosDe } from './puesto';
import { PuestoCard } from './puesto-card';
import { SerialesArma } from './seriales-arma';

/** A supervisor's visit in full: what was said and seen at the site, and every post that was inspected. */
@Component({
  selector: 'mv-supervision-dialog',
  imports: [
    ...[SHEET_DIALOG, CapitalizePipe, FechaPipe, Fotos, GeofenceEditor, NotaDeVoz],
    ...[PuestoCard, UnNombrePipe, VideoThumb, Visor],
  ],
  templateUrl: './supervision-dialog.html',
  providers: [SerialesArma],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SupervisionDialog {
  readonly visible = model(false);
  readonly supervision = input<Supervision | null>(null);

  protected readonly puestos = computed(() => this.supervision()?.puestos_inspeccionados ?? []);
  /**
   * Without a visit, a blank record stands in, from which videosDe gives two empty lists.
   */
  protected readonly videos = computed(() => videosDe(this.supervision() ?? { _id: '', fecha: '' }));
  protected readonly mapa = computed(() => mapaDe({ un_id: this.supervision()?.un_id }));
  /**
   * Checks the type and not the truth of the coordinates, because 0 is a valid latitude or
   * longitude. An accuracy of 12.6 is rounded to 13 before grouping; a missing one gives an empty
   * text.
   */
  protected readonly currentGps = computed(() => {
    const { lat, lng, accuracy } = this.supervision()?.gps ?? {};
    if (typeof lat !== 'number' || typeof lng !== 'number') return null;
    return { pin: { lat, lng, color: '#E63946', label: 'Supervisión' }, precision: accuracy ? groupedNumber(Math.round(accuracy)) : '' };
  });

  protected readonly unName = unName;
  protected readonly supervisorName = supervisorName;

  constructor() {
    const seriales = inject(SerialesArma);
    // Runs when the dialog opens or its posts change. While it is closed the list is empty and
    // nothing is asked; opening it again asks for serials that were dropped for want of a
    // connection.
    effect(() => {
      const puestos = this.visible() ? this.puestos() : [];
      // revisar reads the map of states and also writes to it. Tracked, each answer would run the
      // effect again, and a lost connection, which removes the serial, would be retried without
      // end.
      untracked(() => {
        seriales.revisar(puestos.map(({ arma_serial }) => arma_serial));
      });
    });
  }

  /**
   * The first text that is not empty wins, from the description down to the bare answer.
   */
  protected observacionDe({ superv_novedades_descripcion, observaciones, superv_novedades }: Supervision): string {
    return superv_novedades_descripcion || observaciones || superv_novedades || '';
  }
}
