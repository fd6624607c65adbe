/*
 * Shows one alert and carries out what an operator does around it: silencing the alarm, looking at
 * the map and the history, justifying a change of state, downloading the report. Nearly everything
 * shown is computed from the alert input, so a newer version of the alert refreshes the texts, the
 * map and the note without further calls. The address is the exception: it is looked up from the
 * coordinates and arrives later. One signal says which dialog is open over the panel, so two can't
 * be open at once.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal, ViewEncapsulation } from '@angular/core';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { positionOf } from '@core/maps/coordinates';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { Kit } from '@core/theme/kit';
import { TopDialog } from '@shared/page/top-dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { from } from 'rxjs';
import { actorName, AlertaSos, canalDe, datosDe } from '../alerta-sos';
import { ReverseGeocodingService } from '../reverse-geocoding-service';
import { Siren } from '../siren';
import { SosQueue } from '../sos-queue';
import { ChatCard } from './chat-card';
import { EmisorCard } from './emisor-card';
import { HistoricoDialog } from './historico-dialog';
import { Accion, JustificacionDialog } from './justificacion-dialog';
import { ReporteSosService } from './reporte-sos-service';
import { mapStaticUrl } from './ubicacion';
import { UbicacionCard } from './ubicacion-card';

/** One alert with all that an operator does for it. The next alert gets a panel of its own. */
@Component({
  selector: 'mv-alerta-panel',
  imports: [Button, ChatCard, EmisorCard, FechaPipe, HistoricoDialog, JustificacionDialog, TopDialog, UbicacionCard],
  templateUrl: './alerta-panel.html',
  styleUrl: './alerta-panel.css',
  // As high as its content, and no higher than the dialog: Safari takes a basis of 0 % (flex-1) as no height at all.
  host: { class: 'flex min-h-0 flex-auto flex-col' },
  // Its cards share their looks.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlertaPanel {
  readonly alerta = input.required<AlertaSos>();

  protected readonly queue = inject(SosQueue);
  protected readonly siren = inject(Siren);
  private readonly auth = inject(AuthService);
  private readonly geocoding = inject(ReverseGeocodingService);
  private readonly messages = inject(Messages);
  private readonly reports = inject(ReporteSosService);

  protected readonly canManage = computed(() => this.auth.hasPermission('sos.update'));
  protected readonly canal = computed(() => canalDe(this.alerta()));
  protected readonly datos = computed(() => datosDe(this.alerta()));
  protected readonly mapa = computed(() => mapStaticUrl(this.alerta().gps, 'full'));
  /** The dialog over the panel. */
  protected readonly shown = signal<'mapa' | 'historico' | Accion | null>(null);

  /** Belongs to the position that is shown, never to an earlier one. */
  private readonly position = computed(() => positionOf(this.alerta().gps)?.join());
  /**
   * The key is text such as "-76.5,3.4", so an update of the alert with unchanged coordinates
   * leaves it equal and asks for no new address. Longitude comes first in the key, whereas the
   * geocoding service takes latitude first.
   */
  protected readonly direccion = latest({
    of: () => this.position(),
    load: (position) => {
      const [lng, lat] = position.split(',').map(Number);
      return from(this.geocoding.reverse(lat, lng));
    },
  });

  /**
   * The note that explains the current state, with its author and time. It is null for an open
   * alert, and also when the state has no note of its own: a closed alert without notas doesn't
   * fall back on the note from when it was taken in charge.
   */
  protected readonly cierre = computed(() => {
    const alerta = this.alerta();
    if (alerta.estado === 'cerrada' && alerta.notas) {
      // When the closer came without a usable name or cédula, an alert that the sender took back
      // is signed with the sender's name.
      const por = actorName(alerta.cerrada_por_employee_id) || (alerta.closed_by_self ? this.datos().emisor.nombre : '');
      return { closed: true, por, cuando: alerta.fecha_cierre, texto: alerta.notas };
    }
    if (alerta.estado === 'atendiendo' && alerta.notas_atencion) {
      const por = actorName(alerta.atendida_por_employee_id);
      return { closed: false, por, cuando: alerta.fecha_atencion, texto: alerta.notas_atencion };
    }
    return null;
  });

  protected readonly downloading = operation();

  constructor() {
    // Asked for only so that it gets created; the panel keeps no reference to it.
    inject(Kit);
  }

  /**
   * Only opens the dialog for that action; nothing changes on the alert yet.
   */
  protected askJustification(accion: Accion): void {
    this.shown.set(accion);
  }

  /** "Silenciar" holds for later alerts, too, until "Reactivar". */
  protected toggleAlarmMute(): void {
    // The siren is told whether an open alert is still in the queue, since this panel's own alert
    // may not be the one that needs the sound.
    if (this.siren.alarmPlaying()) this.siren.silence();
    else this.siren.unsilence(this.queue.hasAbiertaInQueue());
  }

  protected descargarImagen(): void {
    // Both are read at the click, so an update that arrives while the report is being made can't
    // mix two versions of the alert.
    const [alerta, direccion] = [this.alerta(), this.direccion.value()];
    this.downloading.run(() => this.reports.download(alerta, direccion), {
      done: () => {
        this.messages.success('Reporte descargado');
      },
      failed: () => {
        this.messages.error('No se pudo generar el reporte');
      },
    });
  }
}
