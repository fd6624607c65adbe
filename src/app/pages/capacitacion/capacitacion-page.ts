/*
 * Shows which employees hold which courses and how many of those are valid, about to expire or
 * expired. Two readings run side by side, the approved courses and the employees; matrizDe indexes
 * the first, and vistaDe joins it with the filtered people and the course catalogue. Rows, figures
 * and the Excel export all come from that one vista, so they agree with each other. face decides
 * what the page may show while either reading is missing or has failed.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { CentroCosto, Curso, opcionesActivas } from '@company/catalogos';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { operation } from '@core/forms/operation';
import { catalogue } from '@core/lists/catalogue';
import { listToEnd } from '@core/lists/every-page';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { matchesPlainly } from '@core/lists/word-filter';
import { Messages } from '@core/messages/messages';
import { idOf } from '@core/names/references';
import { groupedNumber } from '@core/names/words';
import { datedName } from '@core/spreadsheets/export-workbook';
import { writeWorkbook } from '@core/spreadsheets/workbook';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { FigureCard } from '@shared/page/figure-card';
import { FilterBar } from '@shared/page/filter-bar';
import { PageHeader } from '@shared/page/page-header';
import { Placeholder } from '@shared/page/placeholder';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { CursoAprobado, EmpleadoMatriz, ESTADOS_CELDA, EstadoCelda, filasDe, matrizDe, vistaDe } from './matriz';
import { MatrizTabla } from './matriz-tabla';

/** Whose course runs out, at a glance. */
@Component({
  selector: 'mv-capacitacion',
  imports: [Button, EmptyPanel, FailedPanel, FigureCard, FilterBar, FormsModule, MatrizTabla, PageHeader, Placeholder, Select, SelectField],
  templateUrl: './capacitacion-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CapacitacionPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  protected readonly cursos = latest({
    // Asks for active employees only, as the reading of the people below does, so that the two
    // match.
    load: () => this.api.list<Partial<ListAnswer<CursoAprobado>>>('/cursos/matriz', { estado: 'activo' }),
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar la matriz.');
    },
  });
  protected readonly empleados = wholeList({
    // Read to the end in pages of up to 5000, since search and filters work on the list held in
    // the browser.
    load: () => listToEnd<EmpleadoMatriz>(this.api, '/employees', { limit: 5000, estado: 'activo' }),
    search: ({ nombres, apellidos, cedula }: EmpleadoMatriz) => [nombres, apellidos, cedula],
    // An accent counts as it is typed.
    searchBy: matchesPlainly,
    filters: { centro: null as string | null, semaforo: null as EstadoCelda | null },
    // Looks at the cost centre only. semaforo is kept among the same filters but depends on the
    // matrix, so vistaDe applies it later.
    matches: ({ centro_costo_ciudad }, { centro }) => !centro || idOf(centro_costo_ciudad) === centro,
  });
  /** "Recargar" reads both. */
  protected readonly lista = {
    ...this.empleados,
    // Comes after the spread so that it replaces the list's own reload, which would read the
    // people but leave the matrix old.
    reload: () => {
      this.reloadAll();
    },
  };

  private readonly catalogo = catalogue<Curso>('/cursos', { limit: 1000, activo: true });
  private readonly ccCatalog = catalogue<CentroCosto>('/centros-costo', { limit: 500, activo: true });
  /**
   * null stands for no filter and matches the starting value of centro, so the first entry is the
   * one selected at the beginning.
   */
  protected readonly ccOptions = computed(() => [
    { label: 'Todos los centros de costo', value: null },
    ...opcionesActivas(this.ccCatalog.items(), ({ label }) => label),
  ]);
  /**
   * Built from ESTADOS_CELDA, as is the legend below, so a state added there turns up in both.
   */
  protected readonly opcionesEstado = [
    { label: 'Todos los estados', value: null },
    ...Object.entries(ESTADOS_CELDA).map(([value, { choice }]) => ({ label: choice, value })),
  ];
  /** Marks a select that leaves rows out. */
  protected readonly activo = 'mv-flt-active ring-2 ring-marca ring-inset dark:ring-primary-400';
  protected readonly leyenda = [
    ...Object.values(ESTADOS_CELDA),
    { legend: 'No tiene ese curso', colours: 'bg-surface-200 dark:bg-surface-700' },
  ];

  /**
   * Before the first answer there is no value, and the fallback yields a matrix without entries
   * instead of an error.
   */
  protected readonly matriz = computed(() => matrizDe(this.cursos.value()?.items ?? []));
  /**
   * Indexed by id, so that vistaDe need not search the catalogue for each course.
   */
  private readonly cursoMap = computed(() => new Map(this.catalogo.items().map((curso) => [curso._id, curso])));
  protected readonly vista = computed(() =>
    vistaDe(this.empleados.found(), this.matriz(), this.cursoMap(), this.empleados.filters().semaforo),
  );

  /** Nothing is said of rows and figures before both answers are here. */
  protected readonly face = computed(() => {
    // Failure is tested first: if one reading failed while the other still runs, the page says so
    // at once instead of waiting.
    if (this.cursos.state() === 'failed' || this.empleados.face() === 'failed') return 'failed';
    // busy also counts, so a repeated reading of the people shows as loading rather than leaving
    // the old figures up.
    if (this.cursos.state() !== 'loaded' || this.empleados.busy() || this.empleados.face() === 'loading') return 'loading';
    return this.vista().empleadosVisibles.length ? 'rows' : 'none';
  });
  protected readonly figuras = computed(() => {
    // Figures are given for an empty result as well, where they are a true statement; while
    // loading or failed they would not be.
    if (this.face() !== 'rows' && this.face() !== 'none') return null;
    const { kpiVigentes, celdas } = this.vista();
    // Only cells that hold a course count. With 7 ok, 2 wn and 1 dn the sum is 10 and the share
    // 70%. With no cells at all the test below avoids dividing by zero and gives 0%.
    const todas = celdas.ok + celdas.wn + celdas.dn;
    return {
      kpiVigentes,
      kpiPorVencer: celdas.wn,
      kpiVencidos: celdas.dn,
      kpiPctCumplimiento: `${todas ? Math.round((celdas.ok / todas) * 100) : 0}%`,
    };
  });

  protected readonly exportando = operation();

  constructor() {
    this.catalogo.load();
    this.ccCatalog.load();
  }

  protected reloadAll(): void {
    // Each reading is judged by itself: the one that failed is tried again and the one that worked
    // is refreshed, so a single press brings both up to date.
    if (this.cursos.state() === 'failed') this.cursos.retry();
    else this.cursos.reload();
    if (this.empleados.face() === 'failed') this.empleados.retry();
    else this.empleados.reload();
  }

  protected exportExcel(): void {
    // Read once and kept, so the file and the counts in the success message describe the same rows
    // even if a filter changes during the writing.
    const vista = this.vista();
    // Stops here with a warning, so no workbook holding just headings is written.
    if (!vista.empleadosVisibles.length) {
      this.messages.warn('Sin datos', 'No hay nada para exportar con los filtros actuales.');
      return;
    }
    // "POR VENCER 27/12/2026" is read whole.
    const widths = [14, 36, 28, ...vista.cursosVisibles.map(() => 24)];
    // The widths go by position, three fixed columns and then one for each visible course: two
    // courses give 14, 36, 28, 24, 24. A column added to filasDe needs its width at the same
    // place.
    const sheet = { name: 'Matriz PEIS', rows: filasDe(vista, this.matriz()), headings: 1, widths };
    this.exportando.run(() => writeWorkbook(datedName('matriz-capacitacion'), [sheet]), {
      done: () => {
        this.messages.success(
          'Exportado',
          `${groupedNumber(vista.empleadosVisibles.length)} empleados × ${vista.cursosVisibles.length} cursos.`,
        );
      },
      failed: () => {
        this.messages.error('Error', 'No fue posible generar el Excel.');
      },
    });
  }
}
