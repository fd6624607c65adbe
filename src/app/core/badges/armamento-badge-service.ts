/*
 * Keeps four figures about weapons as signals, filled by two separate requests. `refresh` asks for
 * the permission once and hands each request to its own reader, so a failure of one sets just its
 * own two figures to 0.
 */
import { inject, Injectable, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { AuthService } from '@core/session/auth-service';
import { figure, readCounters } from './read-counters';

/** Weapons whose permit or maintenance needs attention. */
@Injectable({ providedIn: 'root' })
export class ArmamentoBadgeService {
  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);

  /** Expired permits, and those that expire within 60 days. */
  readonly vencidas = signal(0);
  readonly porVencer = signal(0);
  /** Maintenance due within 7 days, and in 8 to 15. */
  readonly mantRojo = signal(0);
  readonly mantAmarillo = signal(0);

  /**
   * `readCounters` calls `inject`, so it has to run while the service is being built, as here, and
   * not later.
   */
  private readonly readPermits = readCounters<{ vencidas?: unknown; por_vencer_60d?: unknown }>((answer) => {
    this.vencidas.set(figure(answer?.vencidas));
    this.porVencer.set(figure(answer?.por_vencer_60d));
  });
  private readonly readMaintenance = readCounters<{ rojo?: unknown; amarillo?: unknown }>((answer) => {
    this.mantRojo.set(figure(answer?.rojo));
    this.mantAmarillo.set(figure(answer?.amarillo));
  });

  refresh(): void {
    const allowed = this.auth.hasPermission('armamento.read');
    // The request is passed even without the permission; the reader then doesn't subscribe to it
    // and sets the figures to 0.
    this.readPermits(allowed, this.api.getRaw('/armas/kpis'));
    this.readMaintenance(allowed, this.api.getRaw('/arma-mantenimientos/kpis'));
  }
}
