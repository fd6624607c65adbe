/*
 * Lists the recorded positions of a sender with the newest on top, each with its time,
 * coordinates, precision, altitude and a link to the map. The input arrives oldest first and is
 * turned round once for the template, which marks the first entry as the current one. The numbers
 * still follow the order of recording: with 5 points the top entry is number 5 and the last is
 * number 1. An empty history shows a count of 0 and no entries.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { TopDialog } from '@shared/page/top-dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { PosicionSos } from '../alerta-sos';
import { DatoSos } from './dato';
import { coordenadas, mapSearchUrl, metros } from './ubicacion';

/** Where the sender has been since the alert was raised. */
@Component({
  selector: 'mv-historico-dialog',
  imports: [DatoSos, FechaPipe, TopDialog],
  template: `
    <mv-top-dialog header="Histórico de ubicaciones" width="min(92vw, 720px)" [dismissable]="true" (closed)="closed.emit()">
      <div class="overflow-y-auto px-6 pb-6">
        @let count = posiciones().length;
        <div class="mb-4 flex items-center gap-4">
          <div class="text-center">
            <b class="block text-3xl font-semibold">{{ count }}</b>
            <span class="text-xs">{{ count === 1 ? 'punto registrado' : 'puntos registrados' }}</span>
          </div>
          <div class="text-sm text-surface-600 dark:text-surface-300">
            <div>Trayectoria del emisor durante la alerta</div>
            <div>Actualización cada minuto · más reciente arriba</div>
          </div>
        </div>
        <ol>
          @for (gps of recientes(); track $index) {
            <li class="tile mb-2 items-start!" [class.border-red-500!]="$first">
              <span class="chip tabular">{{ count - $index }}</span>
              <div class="min-w-0 flex-1">
                <div class="flex flex-wrap items-center gap-2 font-semibold">
                  {{ gps.ts | mvDate }}
                  @if ($first) {
                    <span class="rounded bg-red-600 px-2 text-xs text-white">Actual</span>
                  }
                </div>
                <dl class="tabular text-sm">
                  <div mv-dato-sos label="Coordenadas" [value]="coordenadas(gps)"></div>
                  <div mv-dato-sos label="Precisión" [value]="metros(gps.accuracy)"></div>
                  <div mv-dato-sos label="Altitud" [value]="metros(gps.altitude)"></div>
                </dl>
                @if (gps.address) {
                  <p class="text-sm break-words">{{ gps.address }}</p>
                }
                <a
                  class="text-sm text-primary hover:underline"
                  target="_blank"
                  rel="noopener noreferrer"
                  title="Abrir en Google Maps (pestaña nueva)"
                  [href]="mapSearchUrl(gps)"
                  >Ver en mapa</a
                >
              </div>
            </li>
          }
        </ol>
      </div>
    </mv-top-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistoricoDialog {
  /** Oldest first. */
  readonly posiciones = input.required<readonly PosicionSos[]>();
  /**
   * Passes on the closing of the inner dialog. Nothing is hidden here, so whoever shows this
   * component has to remove it when the event comes.
   */
  readonly closed = output();

  /**
   * A reversed copy: reversing in place would turn round the array that the caller owns, and the
   * order would flip again with each new computation.
   */
  protected readonly recientes = computed(() => this.posiciones().toReversed());
  /**
   * A template reaches only members of its class, so the imported functions are made available as
   * fields.
   */
  protected readonly coordenadas = coordenadas;
  protected readonly metros = metros;
  protected readonly mapSearchUrl = mapSearchUrl;
}
