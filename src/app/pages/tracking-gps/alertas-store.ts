/*
 * Keeps the open operation alerts current from three sides: the list read from the server, socket
 * events that raise or end an alert, and the user marking one as attended. All of them change the
 * same list, in which _id tells alerts apart. The store has to be provided by whoever uses it, and
 * its socket handlers go when that provider's scope is destroyed.
 */
import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { SocketService } from '@core/live/socket-service';
import { Messages, tellFailure } from '@core/messages/messages';
import { capitalizePersonName } from '@core/names/capitalize';
import { AlertaOperacion, normAlerta } from './alerta-operacion';
import { liveList } from './live-list';

/**
 * Both kinds of alert message get these twelve seconds.
 */
const LIFE_MS = 12_000;

/** Whose signal was lost, and who sends made-up places. */
@Injectable()
export class AlertasStore {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  private readonly list = liveList('/alertas-operacion', { estado: 'abierta', limit: 200 }, normAlerta);
  readonly alertas = this.list.items;
  readonly state = this.list.state;
  readonly error = this.list.error;
  readonly retry = this.list.retry;
  /** Those that are just being marked as attended. */
  readonly sending = signal<ReadonlySet<string>>(new Set());

  constructor() {
    const socket = inject(SocketService);
    const raised = (record: Readonly<Record<string, unknown>>): void => {
      this.onAlertaNueva(normAlerta(record));
    };
    // An event without an _id is ignored, since nothing in the list could be matched to it.
    const over = ({ _id }: { _id?: string }): void => {
      if (_id) this.remove(_id);
    };
    // One table serves both on and off, so exactly the functions that were registered are removed
    // again.
    const handlers = { 'alerta:desconexion': raised, 'alerta:gps_simulado': raised, 'alerta:resuelta': over, 'alerta:atendida': over };
    for (const [event, handler] of Object.entries(handlers)) socket.on(event, handler);
    inject(DestroyRef).onDestroy(() => {
      for (const [event, handler] of Object.entries(handlers)) socket.off(event, handler);
    });
  }

  atenderAlerta({ _id }: AlertaOperacion): void {
    // A second click while the request is under way sends nothing.
    if (this.sending().has(_id)) return;
    const busy = (on: boolean): void => {
      // A signal compares by identity: changing the old set in place would notify nobody, so a new
      // one is built.
      this.sending.update((ids) => new Set(on ? [...ids, _id] : [...ids].filter((id) => id !== _id)));
    };
    busy(true);
    this.api.put(apiPath`/alertas-operacion/${_id}/atender`, { nota: 'Atendida desde el mapa de monitoreo' }).subscribe({
      next: () => {
        busy(false);
        this.remove(_id);
        this.messages.success('Alerta atendida');
      },
      error: (error: unknown) => {
        // The alert stays in the list after a failure, and with its id released it can be tried
        // again.
        busy(false);
        tellFailure(error, () => {
          this.messages.error('No fue posible marcarla');
        });
      },
    });
  }

  private onAlertaNueva(alerta: AlertaOperacion | null): void {
    // normAlerta gives null for an alert about nobody: no entry and no message.
    if (!alerta) return;
    // Newest first. If employee 7 raises "7-desconexion" again, the old entry goes and the new one
    // stands on top, and the message is shown again.
    this.list.change((all) => [alerta, ...all.filter(({ _id }) => _id !== alerta._id)]);
    const name = capitalizePersonName(alerta.nombre ?? 'Un empleado');
    if (alerta.tipo === 'gps_simulado') {
      this.messages.error('Ubicación simulada', `${name} envió una ubicación falsa.`, { life: LIFE_MS });
    } else {
      // Zero minutes is printed as 0; only a missing number becomes a dash.
      this.messages.warn('Señal perdida', `${name} lleva ${alerta.minutos_sin_reportar ?? '—'} min sin reportar.`, { life: LIFE_MS });
    }
  }

  /**
   * May come twice for one alert, from the answer to the request and from the socket event; the
   * second time the filter finds nothing to drop.
   */
  private remove(id: string): void {
    this.list.change((all) => all.filter(({ _id }) => _id !== id));
  }
}
