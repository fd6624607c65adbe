/*
 * Counts the pending fields over all requests in the answer and keeps the sum as a signal.
 * `refresh` starts the reading, and the reader hands on null when there is nothing to count.
 */
import { inject, Injectable, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { AuthService } from '@core/session/auth-service';
import { readCounters } from './read-counters';

interface UpdateRequests {
  items?: readonly { fields?: readonly { status?: string }[] | null }[] | null;
}

/** Changes that employees asked for in their own data: each field still to be decided counts. */
@Injectable({ providedIn: 'root' })
export class UpdateRequestsBadgeService {
  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);

  readonly count = signal(0);
  private readonly read = readCounters<UpdateRequests>((answer) => {
    // Missing `items` or `fields` count as empty. Requests with 3, 2 and 0 pending fields give 5.
    const fields = (answer?.items ?? []).flatMap((item) => item.fields ?? []);
    this.count.set(fields.filter((field) => field.status === 'pending').length);
  });

  refresh(): void {
    this.read(this.auth.hasPermission('employees.update'), this.api.list('/employee-update-requests', { limit: 200 }));
  }
}
