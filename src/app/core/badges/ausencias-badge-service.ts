/*
 * Keeps the number of requested absences as a signal. `refresh` passes permission and request to
 * the reader, which writes the figure once the answer is here.
 */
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
  private readonly read = readCounters<{ count?: unknown }>((answer) => {
    // A null answer, after a failure or without the permission, ends as 0 through `figure`.
    this.count.set(figure(answer?.count));
  });

  refresh(): void {
    this.read(this.auth.hasPermission('ausencias.read'), this.api.getRaw('/ausencias/solicitudes-count'));
  }
}
