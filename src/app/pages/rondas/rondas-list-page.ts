import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { cleanErrorText, errorCode, extractErrorDetail } from '@core/api/http-errors';
import { refusalText } from '@core/api/refusals';
import { fetchedPart } from '@core/fetched-part';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { sitioDe } from '@shared/casos/caso';
import { IncidenciaDetailDialog } from '@shared/casos/caso-detalle';
import type { Incidencia } from '@shared/casos/incidencia';
import { ActionMenuItem } from '@shared/controls/action-menu';
import type { DateRangeValue } from '@shared/controls/date-range-filter';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { PeriodList, periodQuery, periodRows } from '@shared/page/period-list';
import { CentroTag, SiteLines } from '@shared/page/site-lines';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { RondaDialog } from './detalle/ronda-dialog';
import { exportarRondas } from './exportar-rondas';
import {
  duration,
  esCerrableRonda,
  ESTADOS_RONDA,
  EstadoRonda,
  estadoRonda,
  incidenciasDeRondas,
  Ronda,
  ronderoName,
  ronderoRol,
  unName,
} from './ronda';

/** The patrols of a period, the incidents that happened during them, and the end of those that were left open. */
@Component({
  selector: 'mv-rondas-list',
  imports: [
    ...[LIST_PAGE, Button, CapitalizePipe, CentroTag, FechaPipe, FormDialog, FormsModule, IncidenciaDetailDialog],
    ...[PeriodList, RondaDialog, SiteLines, Textarea, UnNombrePipe],
  ],
  templateUrl: './rondas-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RondasListPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  protected readonly estados = opcionesDe(ESTADOS_RONDA);
  protected readonly lista = periodRows<Ronda, { estado: EstadoRonda | null }>({
    path: '/rondas',
    query: (range) => ({ page: 1, limit: 10_000, ...periodQuery(range, 'fecha_inicio') }),
    filters: { estado: null },
    matches: (ronda, { estado }) => !estado || ronda.estado === estado,
    search: (ronda) => {
      const { direccion, centro } = sitioDe(ronda);
      const puntos = ronda.puntos?.map(({ nombre_punto }) => nombre_punto ?? '') ?? [];
      return [unName(ronda), direccion, centro, ronderoName(ronda), ronda.estado, estadoRonda(ronda.estado).label, ...puntos];
    },
    sort: { field: 'fecha_inicio', order: 'desc' },
    sortBy: {
      un_nombre: (ronda) => unName(ronda).toLowerCase(),
      rondero_nombre: (ronda) => ronderoName(ronda).toLowerCase(),
      fecha_inicio: ({ fecha_inicio }) => Date.parse(fecha_inicio) || 0,
      puntos: ({ puntos }) => puntos?.length ?? 0,
      estado: ({ estado }) => estado,
    },
    onLoaded: (range) => {
      this.incidencias.ask(range);
    },
  });

  protected readonly incidencias = latest({
    wait: true,
    load: (range: DateRangeValue) =>
      this.api.list<{ items?: Incidencia[] }>('/incidencias', { page: 1, limit: 10_000, ...periodQuery(range) }),
  });
  private readonly incidenciasMap = computed(() => incidenciasDeRondas(this.lista.all(), this.incidencias.value()?.items ?? []));
  protected readonly incidenciaFor = ({ _id }: Ronda): Incidencia | undefined => this.incidenciasMap().get(_id);

  protected readonly incidenciaOpen = signal(false);
  protected readonly incidencia = signal<Incidencia | null>(null);
  protected readonly detalleOpen = signal(false);
  protected readonly ronda = signal<Ronda | null>(null);

  protected readonly cierreOpen = signal(false);
  protected readonly porCerrar = signal<Ronda | null>(null);
  protected readonly observacion = signal('');
  protected readonly cerrar = operation();

  protected readonly detalle = fetchedPart({
    load: () => import('./detalle/ronda-dialog'),
    when: this.detalleOpen,
    failed: () => {
      this.detalleOpen.set(false);
    },
    ahead: true,
  });
  protected readonly caso = fetchedPart({
    load: () => import('@shared/casos/caso-detalle'),
    when: this.incidenciaOpen,
    failed: () => {
      this.incidenciaOpen.set(false);
    },
    ahead: true,
  });

  /* What the cells of a row say. */
  protected readonly unName = unName;
  protected readonly sitio = sitioDe;
  protected readonly ronderoName = ronderoName;
  protected readonly ronderoRol = ronderoRol;
  protected readonly duration = duration;
  protected readonly estado = estadoRonda;

  protected readonly exportarExcel = (): Promise<number> => exportarRondas(this.lista.found());

  protected actionsFor(ronda: Ronda): ActionMenuItem[] {
    const cierre: ActionMenuItem = {
      label: 'Cerrar con observación',
      icon: 'pi pi-check-circle',
      permission: 'rondas.update',
      command: () => this.openCierre(ronda),
    };
    return [{ label: 'Ver detalle', icon: 'pi pi-eye', command: () => this.open(ronda) }, ...(esCerrableRonda(ronda) ? [cierre] : [])];
  }

  protected open(ronda: Ronda): void {
    this.ronda.set(ronda);
    this.detalleOpen.set(true);
  }

  protected abrirIncidencia(incidencia: Incidencia): void {
    this.incidencia.set(incidencia);
    this.incidenciaOpen.set(true);
  }

  private openCierre(ronda: Ronda): void {
    this.porCerrar.set(ronda);
    this.observacion.set('');
    this.cierreOpen.set(true);
  }

  protected submitCierre(): void {
    const observacion = this.observacion().trim();
    const ronda = this.porCerrar();
    if (!ronda || !observacion) return;
    this.cerrar.run(this.api.post<{ item?: Partial<Ronda> }>(apiPath`/rondas/${ronda._id}/cerrar`, { observacion }), {
      done: (answer) => {
        this.cierreOpen.set(false);
        if (answer.item) this.lista.put({ ...answer.item, _id: ronda._id });
        this.messages.success('Cerrada', 'La ronda quedó marcada como completada con tu observación.');
      },
      failed: (error) => {
        const said = cleanErrorText(extractErrorDetail(error)) || cleanErrorText(errorCode(error));
        this.messages.error('Error', said || refusalText({ other: 'No fue posible cerrar la ronda.' }, error));
        // Closed by a colleague, perhaps.
        this.lista.reload();
      },
    });
  }
}
