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

  refresh(): void {
    const allowed = this.auth.hasPermission('armamento.read');
    const permits = this.api.getRaw<{ vencidas?: unknown; por_vencer_60d?: unknown }>('/armas/kpis');
    readCounters(allowed, permits, (answer) => {
      this.vencidas.set(figure(answer?.vencidas));
      this.porVencer.set(figure(answer?.por_vencer_60d));
    });
    const maintenance = this.api.getRaw<{ rojo?: unknown; amarillo?: unknown }>('/arma-mantenimientos/kpis');
    readCounters(allowed, maintenance, (answer) => {
      this.mantRojo.set(figure(answer?.rojo));
      this.mantAmarillo.set(figure(answer?.amarillo));
    });
  }
}
