/*
 * Lists the open presences that TrackingStore holds, inside the shared box, and a press on a row
 * passes the presence to Seguimiento. Rows are drawn in portions while the header counts them all:
 * with 250 presences it says 250 though only the first 100 are drawn. As long as more remain, an
 * element after the last row calls drawOn() when the end comes near.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { firstRows } from '@core/lists/first-rows';
import { NearEnd } from '@shared/page/near-end';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Cara, RolChip } from '../cara';
import { personName } from '../persona-en-vivo';
import { causaLabel } from '../presencia';
import { Seguimiento } from '../seguimiento';
import { TrackingStore } from '../tracking-store';
import { CajaTracking } from './caja';

/** Who is inside a site at this moment. */
@Component({
  selector: 'mv-presencias-abiertas',
  imports: [CajaTracking, Cara, FechaPipe, NearEnd, RolChip, UnNombrePipe],
  template: `
    <mv-caja-tracking
      titulo="Presencias abiertas"
      icono="pi-map-marker"
      vacio="Nadie con presencia abierta por ahora."
      fallo="No fue posible cargar las presencias."
      [count]="presencias.items().length"
      [state]="presencias.state()"
      [alto]="240"
      [(abierta)]="presPanelOpen"
      [of]="presencias"
    >
      @for (presencia of dibujadas.rows(); track presencia.presencia_id) {
        <button type="button" class="fila fila-boton" (click)="seguimiento.isolateFromPresencia(presencia)">
          <mv-cara [persona]="presencia" />
          <span class="min-w-0 flex-1">
            <b class="block truncate font-medium">{{ personName(presencia) }}</b>
            <span class="flex flex-wrap items-center gap-1.5 text-xs">
              <mv-rol-chip [role]="presencia.role" />
              @if (presencia.abierta_en) {
                <span class="tabular">{{ presencia.abierta_en | mvDate: 'time' }}</span>
              }
              @if (causa(presencia.causa_apertura); as causa) {
                <span class="chip">{{ causa }}</span>
              }
            </span>
            <span class="block truncate text-xs text-surface-500 dark:text-surface-400">{{ (presencia.un_nombre | mvUn) || '—' }}</span>
          </span>
        </button>
      }
      @if (dibujadas.more()) {
        <div (mvNearEnd)="dibujadas.drawOn()"></div>
      }
    </mv-caja-tracking>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PresenciasAbiertas {
  protected readonly seguimiento = inject(Seguimiento);
  protected readonly presencias = inject(TrackingStore).presencias;
  /**
   * Has to stand below `presencias`, since class fields are set in the order they are written.
   */
  protected readonly dibujadas = firstRows(this.presencias.items, 100);
  protected readonly presPanelOpen = signal(true);
  protected readonly personName = personName;
  /**
   * Gives an empty string for a missing cause, which keeps the chip away. 'gps_auto' reads "GPS",
   * and a cause without a label shows as it came.
   */
  protected readonly causa = causaLabel;
}
