/*
 * Shows the inbox of reports with its figures, and leads to registering, reading and exporting
 * them. All filters live in `lista`: the cards, the search and the chosen school change it, and
 * each load turns them into one query that goes both to the list and to `kpis`. The cards exclude
 * one another, while the school survives them all. Export works on the rows the list has found and
 * sends no query of its own.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { operation } from '@core/forms/operation';
import { catalogue } from '@core/lists/catalogue';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { recordOf } from '@core/names/references';
import { estadoDe, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { cifras } from '../cifras';
import { EducativaService } from '../educativa-service';
import { institucionesActivas } from '../instituciones-activas';
import { NoLeido } from '@shared/page/no-leido';
import { PrioridadMarca } from '../prioridad-marca';
import { ESTADOS_REPORTE, EstadoReporte, Prioridad, PRIORIDADES, recortar, ReporteEducativo } from '../reporte-educativo';
import type { TipoHecho } from '../tipo-hecho';
import { exportarReportes } from './exportar-reportes';
import { NuevoReporteDialog } from './nuevo-reporte-dialog';
import { ReporteDialog } from './reporte-dialog';

/** What hangs on a report, in the order in which it is shown; the red ones first catch the eye. */
const MARCAS = [
  ['en_curso', 'En curso', true],
  ['hay_arma', 'Arma', true],
  ['hay_lesionados', 'Lesionados', true],
  ['involucra_menores', 'Menores', false],
  ['anonimo', 'Anónimo', false],
] as const;

/**
 * The school is missing on purpose: filtering with these values resets the three card filters and
 * leaves `institucion_id` as it was.
 */
const SIN_FILTROS = { estado: null as EstadoReporte | null, prioridad: null as Prioridad | null, sin_caso: false };

/** The inbox of what the schools' communities report, the most urgent first. */
@Component({
  selector: 'mv-educativa-reportes',
  imports: [LIST_PAGE, Button, FechaPipe, NoLeido, NuevoReporteDialog, PrioridadMarca, ReporteDialog, RouterLink, RowAction, UnNombrePipe],
  templateUrl: './educativa-reportes-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EducativaReportesPage {
  private readonly educativa = inject(EducativaService);
  private readonly messages = inject(Messages);
  protected readonly puedeCrear = inject(AuthService).hasPermission('educativa.create');

  protected readonly estados = opcionesDe(ESTADOS_REPORTE);
  protected readonly prioridades = opcionesDe(PRIORIDADES);
  protected readonly instituciones = institucionesActivas();
  protected readonly tipos = catalogue<TipoHecho>('/educativa/tipos-hecho', {});

  protected readonly kpis = cifras(this.educativa.kpisReportes);
  /**
   * Filters and search are the server's work. Rows of a former filter leave the screen as soon as
   * another is chosen, before the answer is there.
   */
  protected readonly lista = wholeList({
    filters: { institucion_id: null as string | null, ...SIN_FILTROS },
    search: 'backend',
    keep: false,
    size: 25,
    // `sin_caso` is taken out of the other filters because the query wants '1' or nothing: true
    // becomes '1', false becomes null and drops out of the address.
    load: (_, { typed, filters: { sin_caso, ...filters } }) => {
      const query = { q: typed, ...filters, sin_caso: sin_caso ? '1' : null };
      // The figures follow the very query of the rows. Without this call they would go on counting
      // for the former filters.
      this.kpis.follow(query);
      return this.educativa.reportes(query);
    },
    onError: () => {
      this.messages.error('No se pudo cargar la bandeja');
    },
  });

  protected readonly registrando = signal(false);
  protected readonly exportacion = operation();
  protected readonly recortar = recortar;

  constructor() {
    this.instituciones.load();
    this.tipos.load();
  }

  /** The chosen school stays. */
  protected limpiarFiltros(): void {
    this.lista.type('');
    this.lista.filter(SIN_FILTROS);
  }

  /**
   * Spreading SIN_FILTROS first lets go of a priority or `sin_caso` chosen before. With `nuevo` in
   * force, pressing `nuevo` gives null and pressing `en_revision` gives `en_revision`.
   */
  protected filtrarEstado(estado: EstadoReporte): void {
    this.lista.filter({ ...SIN_FILTROS, estado: this.lista.filters().estado === estado ? null : estado });
  }

  protected filtrarPrioridad(prioridad: Prioridad): void {
    this.lista.filter({ ...SIN_FILTROS, prioridad: this.lista.filters().prioridad === prioridad ? null : prioridad });
  }

  /**
   * Turns its own filter over and clears state and priority, so it never narrows what another card
   * chose.
   */
  protected filtrarSinCaso(): void {
    this.lista.filter({ ...SIN_FILTROS, sin_caso: !this.lista.filters().sin_caso });
  }

  protected exportar(): void {
    // Taken once, before the export starts: the number in the message is then that of the rows
    // written, even if the list changes meanwhile.
    const rows = this.lista.found();
    this.exportacion.run(() => exportarReportes(rows), {
      done: () => {
        this.messages.success('Exportado', `${rows.length} reporte(s), sin datos del reportante.`);
      },
      failed: () => {
        this.messages.error('No se pudo exportar');
      },
    });
  }

  protected readonly estado = ({ estado }: ReporteEducativo) => estadoDe(ESTADOS_REPORTE, estado);
  /**
   * A reference without a record behind it gives an empty text, so the template needs no check of
   * its own.
   */
  protected readonly nombre = (ref: ReporteEducativo['un_id'] | ReporteEducativo['institucion_id']): string => recordOf(ref)?.nombre ?? '';
  protected readonly casoDe = ({ caso_id }: ReporteEducativo): string => recordOf(caso_id)?.codigo ?? '';
  /**
   * Keeps the order of MARCAS; a mark that is false or absent is left out.
   */
  protected readonly marcasDe = (reporte: ReporteEducativo) => MARCAS.filter(([marca]) => reporte[marca]);
}
