/*
 * Lists the SOS alerts page by page with a filter by estado, and above them three counters. Rows
 * and counters are separate requests, tied together by lista, whose reload and retry renew both.
 * Socket events start a reload, and a poll does so while the socket isn't connected. A row is
 * opened by passing its id to SosOpenerService, so this page changes no alert itself.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { reloadOn } from '@core/live/reload-on';
import { SocketService } from '@core/live/socket-service';
import { opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { forkJoin, map, Observable } from 'rxjs';
import { AlertaSos, ESTADOS_SOS, EstadoSos } from './alerta-sos';
import { atendidaPorName, cerradaPorName, estadoSos, origenName, tipoLabel, unName } from './fila-sos';
import { SosOpenerService } from './sos-opener-service';

/**
 * A day in milliseconds: 24 × 60 × 60 × 1000.
 */
const DAY_MS = 86_400_000;

/** Every emergency, the open ones marked. What is done for them happens in the panel above all screens. */
@Component({
  selector: 'mv-alertas-sos-list',
  imports: [Button, FechaPipe, LIST_PAGE, RowAction],
  templateUrl: './sos-list-page.html',
  styles: `
    .time {
      display: inline-block;
      min-width: 4.2rem;
      padding: 0 0.5rem;
      border-radius: 0.375rem;
      font-size: 0.7rem;
      font-weight: 600;
      line-height: 1.2rem;
      text-align: center;
    }
    .urgente {
      background: color-mix(in srgb, var(--color-rojo), transparent 94%);
      box-shadow: inset 4px 0 var(--color-rojo);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SosListPage {
  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);
  private readonly opener = inject(SosOpenerService);

  protected readonly canManage = computed(() => this.auth.hasPermission('sos.update'));
  protected readonly estados = opcionesDe(ESTADOS_SOS);

  /**
   * An estado of null stands for no choice, so the list starts with alerts of every estado.
   */
  private readonly alertas = pagedList({
    filters: { estado: null as EstadoSos | null },
    load: (query) => this.api.list<ListAnswer<AlertaSos>>('/sos', query),
  });
  /**
   * forkJoin answers once all three counts are there, and one failure fails them all, so the
   * counters never mix an old number with new ones. The day for the closed ones is reckoned back
   * from the moment of each load and goes by when an alert was created, not when it was closed.
   */
  protected readonly kpis = latest({
    load: () =>
      forkJoin({
        abiertas: this.count({ estado: 'abierta' }),
        atendiendo: this.count({ estado: 'atendiendo' }),
        cerradas: this.count({ estado: 'cerrada', created_at_from: new Date(Date.now() - DAY_MS).toISOString() }),
      }),
  });
  /** The counters are read together with the rows. */
  protected readonly lista = {
    ...this.alertas,
    // These two must come after the spread, or the members of alertas would replace them. As arrow
    // functions they keep their this when handed on as bare callbacks, as the constructor does.
    reload: () => {
      this.alertas.reload();
      this.kpis.reload();
    },
    retry: () => {
      this.alertas.retry();
      this.kpis.reload();
    },
  };
  /** Only an answer says so, whatever the filter hides. */
  protected readonly enCalma = computed(() => {
    // Before the first answer abiertas counts as 1, so the page doesn't claim calm too early. With
    // an answer of 0 and 0 and no error the result is true; with an error it is false, even if
    // earlier numbers were 0.
    const { abiertas, atendiendo } = this.kpis.value() ?? { abiertas: 1, atendiendo: 0 };
    return this.kpis.error() === null && !abiertas && !atendiendo;
  });

  protected readonly origen = origenName;
  protected readonly unidad = unName;
  protected readonly tipo = tipoLabel;
  protected readonly estado = estadoSos;
  protected readonly atendio = atendidaPorName;
  protected readonly cerro = cerradaPorName;

  constructor() {
    const socket = inject(SocketService);
    // Messages count as well as new and closed alerts, since they too may change what a row shows.
    reloadOn(['sos:new', 'sos:closed', 'sos:message'], this.lista.reload);
    // Nobody tells of a new alert then: what is said here has to come from a fresh answer, or fail.
    pollWhileShown(15, this.lista.reload, () => !socket.connect().connected);
  }

  protected openInBroadcast({ _id }: AlertaSos): void {
    this.opener.open(_id);
  }

  /**
   * Only total is read, so one row is enough to ask for. Whatever the limit, an answer without a
   * total counts as 0.
   */
  private count(query: Query): Observable<number> {
    return this.api.list<Partial<ListAnswer<AlertaSos>>>('/sos', { ...query, limit: 1 }).pipe(map(({ total }) => total ?? 0));
  }
}
