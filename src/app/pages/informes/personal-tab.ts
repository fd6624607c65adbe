/*
 * Shows two reports on the staff, the ages and the children, each backed by a list of its own that
 * is loaded whole and filtered here by cost centre. One signal says which report is current, and
 * title, loading and export follow it. The chosen centre is applied to both lists, so it holds
 * when the other report is generated next. Changing the report empties both lists but leaves the
 * centre alone.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { dayOrInstant } from '@core/days/days';
import { operation } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { alphabetically } from '@core/names/alphabet';
import { documentoAgrupado } from '@core/names/documents';
import { Field } from '@shared/fields/field';
import { ExcelButton } from '@shared/page/excel-button';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { ListHead, ListRow, ListTable } from '@shared/page/list-table';
import { Placeholder } from '@shared/page/placeholder';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { exportEdadExcel, exportHijosExcel } from './exportar-personal';
import { EmpleadoEdad, familias, genLabel, genPillClass, HijoEmpleado } from './informe-personal';

type InformePersonal = 'edad' | 'hijos';

/**
 * The check against the record forces a title for each report, while the literal texts stay as
 * types. The order of the keys is also the order of the choices in the selector.
 */
const TITULOS = { edad: 'Edad de empleados activos', hijos: 'Hijos de empleados activos' } as const satisfies Record<
  InformePersonal,
  string
>;

interface Filtro {
  centro: string | null;
}

/** How old the employees in service are, and their children. */
@Component({
  selector: 'mv-informe-personal',
  imports: [
    ExcelButton,
    ...[Button, CapitalizePipe, EmptyPanel, FailedPanel, FechaPipe, Field, FormsModule],
    ...[ListHead, ListRow, ListTable, Placeholder, Select, SelectField],
  ],
  templateUrl: './personal-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonalTab {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  protected readonly personalReports = Object.entries(TITULOS).map(([value, label]) => ({ value, label }));
  protected readonly personalReport = signal<InformePersonal>('edad');
  protected readonly titulo = computed(() => TITULOS[this.personalReport()]);
  /** It outlives a change of report. */
  protected readonly filterCc = signal<string | null>(null);

  /**
   * Declared above the two lists because fields are initialised in order and both take it as a
   * value.
   */
  private readonly onError = (): void => {
    this.messages.error('Error', 'No fue posible generar el informe.');
  };
  protected readonly edad = wholeList<EmpleadoEdad, Filtro>({
    wait: true,
    load: () => this.api.getRaw<{ items?: EmpleadoEdad[] }>('/informes/empleados-edad'),
    onError: this.onError,
    size: 25,
    filters: { centro: null },
    // No centre lets everybody through. Otherwise the names must be equal to the letter: with Cali
    // chosen, an employee of Buga or one without a centre drops out.
    matches: ({ centro_costo }, { centro }) => !centro || centro_costo === centro,
    key: 'cedula',
  });
  protected readonly hijos = wholeList<HijoEmpleado, Filtro>({
    wait: true,
    load: () => this.api.getRaw<{ items?: HijoEmpleado[] }>('/informes/hijos'),
    onError: this.onError,
    filters: { centro: null },
    // The same rule as for the ages, on the field that the children's rows use for the centre.
    matches: ({ empleado_cc }, { centro }) => !centro || empleado_cc === centro,
  });
  /**
   * Yields the list object itself, so whoever calls it acts on the report that is current at that
   * moment.
   */
  protected readonly lista = computed(() => (this.personalReport() === 'edad' ? this.edad : this.hijos));
  /**
   * Grouped after filtering, so families outside the chosen centre are neither shown nor counted.
   */
  protected readonly hijosGroups = computed(() => familias(this.hijos.found()));

  /** Those of the loaded people, and the chosen one in any case. */
  protected readonly ccOptions = computed(() => {
    // The chosen centre goes in by hand because a change of report empties both lists. With Cali
    // chosen and nothing loaded the options are just Cali; without that entry the selector would
    // have no option for its own value.
    const centros = [
      this.filterCc(),
      ...this.edad.all().map(({ centro_costo }) => centro_costo),
      ...this.hijos.all().map(({ empleado_cc }) => empleado_cc),
    ].filter((centro): centro is string => !!centro);
    // The set drops repeated names, such as the chosen one that the loaded rows bring again. The
    // sort works on a fresh array and leaves the lists as they are.
    return [...new Set(centros)].sort(alphabetically).map((centro) => ({ label: centro, value: centro }));
  });

  protected readonly excel = operation();
  protected readonly docFmt = documentoAgrupado;
  protected readonly genLabel = genLabel;
  protected readonly genPillClass = genPillClass;
  protected readonly dia = dayOrInstant;

  /**
   * Both lists are emptied, so coming back to a report means generating it again. The centre is
   * not reset here.
   */
  protected onPersonalTypeChange(informe: InformePersonal): void {
    this.personalReport.set(informe);
    this.edad.clear();
    this.hijos.clear();
  }

  /**
   * The list not on the screen is filtered too; otherwise its next load would show all centres
   * beside a selector that names one.
   */
  protected filtrar(centro: string | null): void {
    this.filterCc.set(centro);
    this.edad.filter({ centro });
    this.hijos.filter({ centro });
  }

  protected generatePersonal(): void {
    this.lista().ask();
  }

  protected descargar(): void {
    // The rows are taken at the press, so a filter changed while the file is being written does
    // not alter them.
    const [edad, hijos] = [this.edad.found(), this.hijos.found()];
    // The ages' file is also given the centre, whereas the children's gets only its rows, already
    // filtered.
    const write = this.personalReport() === 'edad' ? () => exportEdadExcel(edad, this.filterCc()) : () => exportHijosExcel(hijos);
    this.excel.run(write, {
      failed: () => {
        this.messages.error('Error', 'No fue posible generar el Excel.');
      },
    });
  }
}
