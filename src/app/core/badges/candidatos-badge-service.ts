/*
 * Keeps the number of candidates with the state 'enviado' as a signal, which `refresh` reads anew
 * through the shared reader.
 */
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
  private readonly read = readCounters<{ total?: unknown }>((answer) => {
    this.count.set(figure(answer?.total));
  });

  refresh(): void {
    // One row is enough to ask for, as the figure comes from `total` and the rows aren't used.
    this.read(this.auth.hasPermission('candidatos.read'), this.api.list('/candidatos', { estado: 'enviado', limit: 1 }));
  }
}
