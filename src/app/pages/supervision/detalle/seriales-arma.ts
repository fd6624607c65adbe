import { inject, Injectable, signal } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { errorStatus } from '@core/api/http-errors';
import { textOf } from '@core/names/words';
import { defer } from 'rxjs';

export type EstadoSerial = 'loading' | 'ok' | 'not_found' | 'mismatch';

/** Whether weapons that supervisors saw are in the inventory. Each serial is looked up once for a page. */
@Injectable()
export class SerialesArma {
  private readonly api = inject(ApiService);
  private readonly estados = signal<ReadonlyMap<string, EstadoSerial>>(new Map());

  /** Nothing before it was looked up, and while nobody could be asked. */
  estado(serial: string | null | undefined): EstadoSerial | undefined {
    return this.estados().get(textOf(serial).trim());
  }

  revisar(seriales: readonly (string | null | undefined)[]): void {
    for (const serial of new Set(seriales.map((one) => textOf(one).trim()))) {
      if (!serial || this.estados().has(serial)) continue;
      this.put(serial, 'loading');
      defer(() => this.api.get<{ arma?: unknown } | null>(apiPath`/armas/validar/${serial}`)).subscribe({
        next: (answer) => {
          this.put(serial, answer?.arma ? 'ok' : 'not_found');
        },
        error: (error: unknown) => {
          const status = errorStatus(error);
          // Without a connection nothing is known of the weapon: the next opening asks again.
          this.put(serial, status === 0 ? null : status === 404 ? 'not_found' : 'mismatch');
        },
      });
    }
  }

  private put(serial: string, estado: EstadoSerial | null): void {
    this.estados.update((estados) => {
      const next = new Map(estados);
      if (estado) next.set(serial, estado);
      else next.delete(serial);
      return next;
    });
  }
}
