import { inject, Injectable, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { AuthService } from '@core/session/auth-service';
import { figure, readCounters } from './read-counters';

/** Candidates that were sent in and await an answer. */
@Injectable({ providedIn: 'root' })
export class CandidatosBadgeService {
  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);

  readonly count = signal(0);

  refresh(): void {
    const request = this.api.list<{ total?: unknown }>('/candidatos', { estado: 'enviado', limit: 1 });
    readCounters(this.auth.hasPermission('candidatos.read'), request, (answer) => {
      this.count.set(figure(answer?.total));
    });
  }
}
