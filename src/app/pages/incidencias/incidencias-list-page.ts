/*
 * Shows the incidents of the period that the person applies. The range goes to `lista`, which
 * loads the rows and, with the functions given here, narrows, searches and sorts them; the export
 * takes the rows found, not all those loaded. The cells, the filter and the order share the same
 * helpers, so a row is graded, named and dated alike in all three.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { opcionesDe } from '@core/names/words';
import { estadoCaso, fechaDe, reportanteName, seguimientoCount, sitioDe } from '@shared/casos/caso';
import { CasosCentro } from '@shared/casos/casos-centro';
import { CasosCifras } from '@shared/casos/casos-cifras';
import { CasosDialogos } from '@shared/casos/casos-dialogos';
import { Criticidad, CRITICIDADES, critKey, Incidencia } from '@shared/casos/incidencia';
import type { DateRangeValue } from '@shared/controls/date-range-filter';
import { LIST_PAGE } from '@shared/page/list-page';
import { PeriodList, periodRows } from '@shared/page/period-list';
import { CentroTag, SiteLines } from '@shared/page/site-lines';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { exportarIncidencias } from './exportar-incidencias';

/** The incidents of a period, all at once: searched, graded, sorted and followed up. */
@Component({
  selector: 'mv-incidencias-list',
  imports: [LIST_PAGE, CapitalizePipe, CasosCentro, CasosCifras, CasosDialogos, CentroTag, FechaPipe, PeriodList, SiteLines],
  templateUrl: './incidencias-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IncidenciasListPage {
  protected readonly criticidades = opcionesDe(CRITICIDADES);
  /**
   * Null until a period is first applied.
   */
  protected readonly currentRange = signal<DateRangeValue | null>(null);
  protected readonly lista = periodRows<Incidencia, { criticidad: Criticidad | null }>({
    path: '/incidencias',
    filters: { criticidad: null },
    // No chosen grade lets every row through. It compares by `critKey`, so an incident graded
    // "rara", or not at all, is found under "baja", just as its cell says.
    matches: (incidencia, { criticidad }) => !criticidad || critKey(incidencia) === criticidad,
    search: (incidencia) =>
      [sitioDe(incidencia).nombre, reportanteName(incidencia), incidencia.descripcion, incidencia.titulo].filter(Boolean),
    sort: { field: 'fecha', order: 'desc' },
    sortBy: {
      // In lower case, so that names in capitals don't sort apart from the others.
      un_nombre: (incidencia) => sitioDe(incidencia).nombre.toLowerCase(),
      reportante_nombre: (incidencia) => reportanteName(incidencia).toLowerCase(),
      descripcion: ({ descripcion }) => descripcion?.toLowerCase(),
      // A missing or unreadable date parses to NaN, which can't be ordered; as 0 it goes last when
      // the newest come first.
      fecha: (incidencia) => Date.parse(fechaDe(incidencia) ?? '') || 0,
      // By rank and not by word, since "alta" would come before "baja" in the alphabet.
      criticidad_orden: (incidencia) => CRITICIDADES[critKey(incidencia)].orden,
      estado: ({ estado }) => estado,
      seguimiento: seguimientoCount,
    },
  });
  /** Every row that came, also those that a search hides. */
  protected readonly cargadas = { rows: this.lista.all, put: this.lista.put };

  /* What the cells of a row say. */
  protected readonly sitio = sitioDe;
  protected readonly reportanteName = reportanteName;
  protected readonly fechaDe = fechaDe;
  protected readonly estadoCaso = estadoCaso;
  protected readonly criticidad = (incidencia: Incidencia) => CRITICIDADES[critKey(incidencia)];

  protected readonly exportarExcel = (): Promise<number> => exportarIncidencias(this.lista.found());

  protected onApplyFilter(range: DateRangeValue): void {
    this.currentRange.set(range);
    this.lista.ask(range);
  }
}
