/*
 * Feeds the staff's list of PQRS and the counts that go with it. A change of filter goes to
 * `lista`, which turns the filters into an API query, asks the service for a page and, in the same
 * step, asks `resumen` for new counts. A `pqrs:changed` event reloads the list, so rows and counts
 * are renewed along one path. Codes become words through the tables in `./pqrs`.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dayOrInstant } from '@core/days/days';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { estadoDe, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { CentrosPqrs } from './centros-pqrs';
import { DetallePqrsDialog } from './detalle-pqrs-dialog';
import { NuevaPqrsDialog } from './nueva-pqrs-dialog';
import { AREAS_PQRS, ESTADOS_PQRS, ORIGENES, Pqrs, PqrsResumen, TIPOS_PQRS } from './pqrs';
import { PqrsService } from './pqrs-service';

interface Filtros {
  tipo: string | null;
  area: string | null;
  /** A state and "only overdue" rule each other out. */
  estado: string | null;
  soloVencidas: boolean;
}

const FILTROS: Filtros = { tipo: null, area: null, estado: null, soloVencidas: false };

/** The desk where staff follow petitions, complaints and claims until they are answered. */
@Component({
  selector: 'mv-pqrs',
  imports: [LIST_PAGE, Button, DetallePqrsDialog, FechaPipe, FormsModule, NuevaPqrsDialog, Select, UnNombrePipe],
  templateUrl: './pqrs-page.html',
  providers: [CentrosPqrs],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PqrsPage {
  /**
   * Has to stay above `resumen`, whose initializer reads `this.pqrs` while the fields are being
   * set, from top to bottom.
   */
  private readonly pqrs = inject(PqrsService);
  private readonly messages = inject(Messages);

  protected readonly puedeEditar = inject(AuthService).hasPermission('pqrs.update');
  protected readonly tipos = opcionesDe(TIPOS_PQRS);
  protected readonly dia = dayOrInstant;
  protected readonly areas = opcionesDe(AREAS_PQRS);
  protected readonly estados = opcionesDe(ESTADOS_PQRS);
  protected readonly estado = (estado: string) => estadoDe(ESTADOS_PQRS, estado);
  /**
   * `cuenta` is a key of the counts and `estado` a value for the filter, hence the plural
   * `recibidas` beside `recibida`. Overdue is a flag and not a state, so its entry has `null`.
   */
  protected readonly contadores = [
    { label: 'Recibidas', cuenta: 'recibidas', estado: 'recibida', tone: 'oro' },
    { label: 'En trámite', cuenta: 'en_tramite', estado: 'en_tramite', tone: 'marca' },
    { label: 'Vencidas', cuenta: 'vencidas', estado: null, tone: 'rojo' },
    { label: 'Respondidas', cuenta: 'respondidas', estado: 'respondida', tone: 'verde' },
    { label: 'Cerradas', cuenta: 'cerradas', estado: 'cerrada', tone: 'marca' },
  ] as const;

  /** Counted anew with every page of the list. */
  private readonly resumen = latest<PqrsResumen>({ wait: true, keep: true, load: this.pqrs.resumen });
  /**
   * An empty object stands in until the first counts arrive, so a lookup gives `undefined` instead
   * of failing.
   */
  protected readonly cuentas = computed(() => this.resumen.value() ?? {});

  protected readonly lista = pagedList({
    size: 25,
    searchOn: 'enter',
    filters: FILTROS,
    // Turns the flag into the API's own parameter. With `soloVencidas` on and `tipo` 'queja', the
    // query is `tipo`, `area` and `vencidas: 'true'`, with no `estado` at all; with it off,
    // `estado` goes along and `vencidas` is left out.
    query: ({ soloVencidas, estado, ...rest }) => ({ ...rest, ...(soloVencidas ? { vencidas: 'true' } : { estado }) }),
    load: (query) => {
      // The list doesn't wait for the counts: both requests go their own way.
      this.resumen.ask();
      return this.pqrs.list(query);
    },
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudieron cargar las PQRS');
    },
  });

  constructor() {
    reloadOn(['pqrs:changed'], this.lista.reload, { after: 400 });
  }

  protected filtrar(estado: string | null): void {
    this.lista.filter({ estado, soloVencidas: false });
  }

  protected filtrarVencidas(): void {
    this.lista.filter({ estado: null, soloVencidas: true });
  }

  protected origen({ origen }: Pqrs): string {
    // An origin that the table lacks is shown as its bare code: 'web' gives 'Página web', while
    // 'otro' stays 'otro'.
    return (ORIGENES as Readonly<Record<string, string>>)[origen] ?? origen;
  }
}
