/*
 * Asks several lists for one report, merges them into rows and offers the result on the screen, as
 * Excel, CSV or PDF. A press builds a question from the filters, the list helper passes it to the
 * reader, and the finished report lands in one signal that the exports read. That signal is
 * emptied before each new question and at a change of type, so a file cannot come from an earlier
 * report. A source that fails leaves the report incomplete; it fails as a whole only when no
 * source answers.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { ApiService } from '@core/api/api-service';
import { noonDate, todayIsoDay } from '@core/days/days';
import { operation } from '@core/forms/operation';
import { catalogue } from '@core/lists/catalogue';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { capitalizeUnitName } from '@core/names/capitalize';
import { groupedNumber } from '@core/names/words';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { ExcelButton } from '@shared/page/excel-button';
import { FailedPanel } from '@shared/page/failed-panel';
import { ListHead, ListRow, ListTable } from '@shared/page/list-table';
import { Placeholder } from '@shared/page/placeholder';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { catchError, forkJoin, map, Observable, of, tap } from 'rxjs';
import { exportCsv, exportExcel, exportPdf } from './exportar-informe';
import {
  ClaveInforme,
  ColumnaInforme,
  filasDe,
  formatCell,
  InformeGenerado,
  loQueFalta,
  periodoDe,
  PreguntaInforme,
  REPORT_TYPES,
  Respuesta,
} from './informe-operativo';

/** The reports that authorities and clients ask for, each over a period, on the screen and as files. */
@Component({
  selector: 'mv-informe-operativo',
  imports: [
    ExcelButton,
    ...[Button, DayField, EmployeeSelect, FailedPanel, FechaPipe, Field, FormsModule],
    ...[ListHead, ListRow, ListTable, Placeholder, Select, SelectField],
  ],
  templateUrl: './operativo-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OperativoTab {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  protected readonly reportTypes = [...REPORT_TYPES];
  protected readonly selectedType = signal<ClaveInforme>('operacion_un');
  /**
   * Falls back to the first type if the key matches none.
   */
  protected readonly selectedTypeMeta = computed(() => REPORT_TYPES.find(({ value }) => value === this.selectedType()) ?? REPORT_TYPES[0]);
  protected readonly filterUn = signal<string | null>(null);
  protected readonly filterUser = signal<string | null>(null);
  /**
   * The period starts on the first of the current month: on 2026-03-10 the slice gives 2026-03,
   * and the suffix makes it 2026-03-01.
   */
  protected readonly filterFrom = signal<string | null>(`${todayIsoDay().slice(0, 7)}-01`);
  protected readonly filterTo = signal<string | null>(todayIsoDay());

  protected readonly uns = catalogue('/un', { limit: 1000 }, (unidades: UnidadNegocio[]) =>
    unidades.map(({ _id, nombre }) => ({ _id, nombre: capitalizeUnitName(nombre) })),
  );

  /** What is shown, with what was asked for it: the filters may have moved on. */
  protected readonly generado = signal<InformeGenerado | null>(null);
  protected readonly lista = wholeList<object, object, PreguntaInforme>({
    wait: true,
    size: 20,
    // The report is stored as a side effect before its rows go on to the list, so period, gaps and
    // rows stem from the same answers. The rows are copied, which gives the list an array of its
    // own.
    load: (pregunta) =>
      this.leer(pregunta).pipe(
        tap((informe) => {
          this.generado.set(informe);
        }),
        map(({ filas }) => ({ items: [...filas] })),
      ),
    onError: () => {
      this.messages.error('Error');
    },
  });

  protected readonly excel = operation();
  protected readonly pdf = operation();
  protected readonly formatCell = (fila: object, columna: ColumnaInforme): string => formatCell(fila, columna);
  protected readonly dia = noonDate;

  constructor() {
    this.uns.load();
  }

  /**
   * Rows of one type do not fit the columns of another, so the report and the list are emptied
   * together. Nothing is asked until the next press.
   */
  protected onTypeChange(tipo: ClaveInforme): void {
    this.selectedType.set(tipo);
    this.generado.set(null);
    this.lista.clear();
  }

  protected generate(): void {
    const tipo = this.selectedTypeMeta();
    // A second press while the lists are on their way is ignored.
    if (!tipo || this.lista.face() === 'loading') return;
    // A type filtered by un_id takes the chosen unit, one with another filter takes the chosen
    // person, and one without a filter takes null, even if a unit is still selected from before.
    const de = tipo.filtro === 'un_id' ? this.filterUn() : tipo.filtro ? this.filterUser() : null;
    // Emptied before asking: if the new question fails, neither the old period nor an export of
    // the old rows remains.
    this.generado.set(null);
    this.lista.ask({ tipo, de, desde: this.filterFrom(), hasta: this.filterTo() });
  }

  /**
   * Reads the sources in parallel and waits for the last one. The question is spread into the
   * result, which thus carries its own period and filter whatever the fields say by then.
   */
  private leer(pregunta: PreguntaInforme): Observable<InformeGenerado> {
    const { tipo, de } = pregunta;
    let failure: unknown;
    const lists = tipo.fuentes.map((fuente) =>
      this.api
        .list<Respuesta>(fuente.path, { limit: 5000, ...periodoDe(fuente, pregunta), ...(tipo.filtro ? { [tipo.filtro]: de } : {}) })
        .pipe(
          catchError((error: unknown) => {
            // Without this catch a single error would end forkJoin and lose the other lists. The
            // null keeps the place of the failed source, so each answer still lines up with its
            // entry in fuentes.
            failure = error;
            return of(null);
          }),
        ),
    );
    return forkJoin(lists).pipe(
      map((respuestas) => {
        // An answer with no items is still an object and counts as read. With one null among four
        // the report goes on and names the gap; with four nulls the last error caught is thrown,
        // which leads to onError.
        if (!respuestas.some(Boolean)) throw failure;
        return { ...pregunta, filas: filasDe(tipo, respuestas), falta: loQueFalta(tipo, respuestas) };
      }),
    );
  }

  /**
   * Works from the stored report and not from the filters, and does nothing before there is one.
   * An incomplete report is still exported, but with a warning each time, since the file may
   * travel without the screen.
   */
  protected exportar(como: 'excel' | 'csv' | 'pdf'): void {
    const informe = this.generado();
    if (!informe) return;
    if (informe.falta) this.messages.warn('Informe incompleto', informe.falta, { life: 10_000 });
    // The CSV is written on the spot. PDF and Excel are handed over as functions, so their work
    // starts only when the operation runs them, and each has its own operation to report a
    // failure.
    if (como === 'csv') exportCsv(informe);
    else if (como === 'pdf') {
      this.pdf.run(() => exportPdf(informe), {
        failed: () => {
          this.messages.error('Error PDF', 'No fue posible generar el PDF.');
        },
      });
    } else {
      this.excel.run(() => exportExcel(informe), {
        done: (rows) => {
          this.messages.success('Excel listo', `${groupedNumber(rows)} registros exportados.`);
        },
        failed: () => {
          this.messages.error('Error', 'No fue posible generar el Excel.');
        },
      });
    }
  }
}
