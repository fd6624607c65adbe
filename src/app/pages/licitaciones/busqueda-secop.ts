import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { reloadOn } from '@core/live/reload-on';
import { SocketService } from '@core/live/socket-service';
import { Messages } from '@core/messages/messages';
import { Subject } from 'rxjs';
import { LicitacionesService } from './licitaciones-service';
import type { TipoBusqueda } from './perfil-busqueda';

/** Whether a search is running. The page knows it from its opening on: a colleague's run is told here, too. */
@Injectable()
export class BusquedaSecop {
  private readonly api = inject(LicitacionesService);
  private readonly messages = inject(Messages);

  readonly corriendo = signal(false);
  /** A run that was known here has ended. */
  readonly fin = new Subject<void>();
  readonly iniciando = operation();
  /** What was told of a search whose start has no answer yet: it counts after that answer. */
  private readonly adelantado: boolean[] = [];

  readonly estado = latest({
    wait: true,
    keep: true,
    load: this.api.busqueda,
    onAnswer: ({ corriendo }) => {
      this.poner(!!corriendo);
    },
    onError: (error) => {
      this.messages.error('Error', friendlyHttpError(error, 'No se pudo leer la configuración de SECOP II'));
    },
  });

  constructor() {
    const socket = inject(SocketService);
    const onSync = (data?: { corriendo?: boolean }): void => {
      this.adelantado.push(!!data?.corriendo);
      if (!this.iniciando.busy()) this.ponerAlDia();
    };
    socket.on('licitaciones:sync', onSync);
    inject(DestroyRef).onDestroy(() => {
      socket.off('licitaciones:sync', onSync);
    });
    // The end may have come while the connection was lost.
    reloadOn(
      [],
      () => {
        if (this.corriendo()) this.estado.ask();
      },
      { onlyWhenBack: true },
    );
  }

  private ponerAlDia(): void {
    if (!this.adelantado.length) return;
    for (const corriendo of this.adelantado.splice(0)) this.poner(corriendo);
    // What is on its way may be older than this.
    if (this.estado.state() !== 'idle') this.estado.ask();
  }

  private poner(corriendo: boolean): void {
    const termino = this.corriendo() && !corriendo;
    this.corriendo.set(corriendo);
    if (!termino) return;
    this.messages.info('Terminó la búsqueda en SECOP II');
    this.fin.next();
  }

  sincronizar(tipo: TipoBusqueda): void {
    this.iniciando.run(this.api.sincronizar(tipo), {
      done: () => {
        this.corriendo.set(true);
        this.messages.info('Búsqueda iniciada', 'Puede tardar unos minutos. Le avisaremos aquí cuando termine.');
        this.ponerAlDia();
      },
      failed: (error) => {
        if (errorStatus(error) === 409) {
          this.corriendo.set(true);
          this.messages.info('Ya hay una búsqueda en curso', friendlyHttpError(error, 'Espere a que termine.'));
        } else {
          this.messages.error('Error', friendlyHttpError(error, 'No se pudo iniciar la búsqueda en SECOP II'));
        }
        this.ponerAlDia();
      },
    });
  }
}
