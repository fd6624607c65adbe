/*
 * Lists the shift reports of a chosen period. The range becomes query parameters; with them the
 * paged list asks the backend for one page, whose rows are then sorted here for the table and
 * counted for the notice of serious ones. The export goes through the same `load`, so table and
 * workbook ask the same endpoint with the same period.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { pagedList } from '@core/lists/paged-list';
import { exportList } from '@core/spreadsheets/export-list';
import { datedName } from '@core/spreadsheets/export-workbook';
import { estadoCaso, fechaDe, reportanteName, sitioDe } from '@shared/casos/caso';
import { CasosCentro } from '@shared/casos/casos-centro';
import { CasosCifras } from '@shared/casos/casos-cifras';
import { CasosDialogos } from '@shared/casos/casos-dialogos';
import { esGrave, graveSinAtender, gravesPrimero, Novedad } from '@shared/casos/novedad';
import type { DateRangeValue } from '@shared/controls/date-range-filter';
import { LIST_PAGE } from '@shared/page/list-page';
import { PeriodList, periodQuery } from '@shared/page/period-list';
import { CentroTag, SiteLines } from '@shared/page/site-lines';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { COLUMNAS_NOVEDAD } from './exportar-novedades';

/** The shift reports of a period, page by page: on each the serious ones that nobody has answered come first. */
@Component({
  selector: 'mv-novedades-list',
  imports: [LIST_PAGE, CapitalizePipe, CasosCentro, CasosCifras, CasosDialogos, CentroTag, FechaPipe, PeriodList, SiteLines],
  templateUrl: './novedades-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NovedadesListPage {
  private readonly api = inject(ApiService);

  /**
   * Null until a period is chosen; there are no criteria to load by before that.
   */
  protected readonly currentRange = signal<DateRangeValue | null>(null);
  /**
   * The period is spread last and so wins over parameters of the same name in the query; a null
   * range adds nothing.
   */
  private readonly load = (query: Query) => {
    const range = this.currentRange();
    return this.api.list<ListAnswer<Novedad>>('/novedades', { ...query, ...(range && periodQuery(range)) });
  };
  private readonly pagina = pagedList({
    of: () => {
      const range = this.currentRange();
      return range && periodQuery(range);
    },
    keep: true,
    load: this.load,
  });
  /**
   * Everything of the paged list but its rows, which are sorted within the loaded page: a serious
   * report on page 3 does not move up to page 1.
   */
  protected readonly lista = { ...this.pagina, rows: computed(() => gravesPrimero(this.pagina.rows())) };
  /**
   * Covers the page on show, not the whole period.
   */
  protected readonly gravesAbiertasCount = computed(() => this.lista.rows().filter(graveSinAtender).length);

  /* What the cells of a row say. */
  protected readonly sitio = sitioDe;
  protected readonly reportanteName = reportanteName;
  protected readonly fechaDe = fechaDe;
  protected readonly esGrave = esGrave;
  protected readonly estadoCaso = estadoCaso;

  protected readonly exportarExcel = (): Promise<number> =>
    exportList({
      file: datedName('novedades'),
      sheet: 'Novedades',
      columns: COLUMNAS_NOVEDAD,
      size: 500,
      // Takes the list's current criteria, with the export's own paging spread over them. These
      // rows come from `load` and skip the sorting done for the table.
      rows: (page) => this.load({ ...this.lista.criteria(), ...page }),
    });
}
