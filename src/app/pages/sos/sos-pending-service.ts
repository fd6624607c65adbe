import { computed, inject, Injectable } from '@angular/core';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { reloadOn } from '@core/live/reload-on';
import { SocketService } from '@core/live/socket-service';
import { AuthService } from '@core/session/auth-service';
import { AlertaSos } from './alerta-sos';

/** The alerts that the person in session has taken in charge and not closed yet. */
@Injectable({ providedIn: 'root' })
export class SosPendingService {
  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);

  /** Who may attend alerts; nobody else has any in charge. */
  readonly shouldTrack = computed(() => this.auth.hasPermission('sos.update'));
  private readonly operator = computed(() => (this.shouldTrack() ? this.auth.user()?.id : undefined));
  private readonly loaded = latest({
    of: () => this.operator(),
    load: (id) => this.api.list<Partial<ListAnswer<AlertaSos>>>('/sos', { estado: 'atendiendo', atendida_por_employee_id: id, limit: 50 }),
  });

  readonly list = computed(() => this.loaded.value()?.items ?? []);
  readonly count = computed(() => this.list().length);
  /** After a failure the list stays as it was. */
  readonly refresh = this.loaded.reload;

  constructor() {
    const socket = inject(SocketService);
    reloadOn(['sos:new', 'sos:closed'], this.refresh, { after: 250 });
    // Where no live connection gets through, nobody tells what was taken in charge.
    pollWhileShown(15, this.refresh, () => !!this.operator() && !socket.connect().connected);
  }
}
