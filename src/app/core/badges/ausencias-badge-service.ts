import { inject, Injectable, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { AuthService } from '@core/session/auth-service';
import { figure, readCounters } from './read-counters';

/** Absences that employees asked for. */
@Injectable({ providedIn: 'root' })
export class AusenciasBadgeService {
  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);

  readonly count = signal(0);

  refresh(): void {
    const request = this.api.getRaw<{ count?: unknown }>('/ausencias/solicitudes-count');
    readCounters(this.auth.hasPermission('ausencias.read'), request, (answer) => {
      this.count.set(figure(answer?.count));
    });
  }
}
