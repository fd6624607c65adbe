/*
 * Lists the health checks of employees and visitors, counts the figures above them and records new
 * checks. The list is loaded in full for the current search and filters, and the figures are
 * computed from what was loaded. The form starts from chequeoNuevo, is checked by faltaEnChequeo
 * and goes out as cuerpoDe makes it; once something has changed, the list is loaded again. The
 * remaining methods turn stored values into labels and colours for the template.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { recordForm } from '@core/forms/record-form';
import { listToEnd } from '@core/lists/every-page';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Estado, numberIn, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { MomentField } from '@shared/fields/moment-field';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import {
  chequeoNuevo,
  ChequeoNuevo,
  autoEstado,
  cuerpoDe,
  DOCS_VISITANTE,
  esElevada,
  ESTADOS_CHEQUEO,
  EstadoChequeo,
  faltaEnChequeo,
  kpisDe,
  employeeName,
  RegistroMonitoreoSalud,
  SINTOMAS,
  tipoDe,
} from './registro-monitoreo-salud';

const PATH = '/monitoreo-salud';

/** The daily health checks of employees and visitors. */
@Component({
  selector: 'mv-monitoreo-salud',
  imports: [
    ...[LIST_PAGE, Button, CheckField, DecimalField, DocumentField, EmployeeSelect, FechaPipe, Field, Fluid, FormDialog, FormsModule],
    ...[InputText, MomentField, MultiSelectField, RowAction, Select, Textarea],
  ],
  templateUrl: './monitoreo-salud-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MonitoreoSaludPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  /**
   * Reading the list doesn't depend on it: with the read permission alone the checks are shown,
   * but the button for a new one is disabled.
   */
  protected readonly canUpdate = computed(() => this.auth.hasPermission('monitoreo_salud.update'));
  protected readonly estados = opcionesDe(ESTADOS_CHEQUEO);
  /**
   * Wider than personas: checks from the earlier system can be filtered for, but not created.
   */
  protected readonly tipos = [
    { label: 'SG-SST (empleado)', value: 'sg_sst' },
    { label: 'Visitante', value: 'visitante' },
    { label: 'Salud 2020 (legacy)', value: 'salud_2020' },
  ];
  protected readonly personas = [
    { label: 'Empleado', value: 'sg_sst' },
    { label: 'Visitante', value: 'visitante' },
  ];
  protected readonly documentos = opcionesDe(DOCS_VISITANTE);
  protected readonly sintomas = [...SINTOMAS];

  protected readonly lista = wholeList({
    // The backend does the searching and filtering, so a change of either loads the list anew;
    // listToEnd asks for up to 1000 checks at a time.
    load: (_, { search, filters }) => listToEnd<RegistroMonitoreoSalud>(this.api, PATH, { limit: 1000, search, ...filters }),
    search: 'backend',
    searchDelay: 350,
    filters: { estado: null as string | null, tipo: null as string | null },
    size: 20,
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar los chequeos.');
    },
  });
  /**
   * null while there is no list to count, since zeros would look like a real result after a failed
   * read. As the loaded list is already narrowed by search and filters, so are the figures.
   */
  protected readonly figuras = computed(() => (['loading', 'failed'].includes(this.lista.face()) ? null : kpisDe(this.lista.all())));

  protected readonly selected = signal<RegistroMonitoreoSalud | null>(null);

  /**
   * cuerpoDe leaves the visitor out of an employee's check, while the form always holds one. That
   * is why rows fills in the typed visitor where a stored check has none: both then have the same
   * shape. A visitor that is stored is kept.
   */
  protected readonly chequeo = recordForm<RegistroMonitoreoSalud, ChequeoNuevo>({
    blank: chequeoNuevo,
    check: faltaEnChequeo,
    // The body is built at the moment of sending, so its state follows from the values as they are
    // then.
    create: (chequeo) => this.api.post(PATH, cuerpoDe(chequeo)),
    // An employee's check stands there without a visitor.
    rows: ({ visitante }) =>
      this.api
        .list<Partial<ListAnswer<RegistroMonitoreoSalud>>>(PATH, { limit: 200 })
        .pipe(map(({ items }) => ({ items: items?.map((row) => ({ ...row, visitante: row.visitante ?? visitante })) }))),
    created: ['Chequeo registrado'],
    notSaved: { other: 'No fue posible registrar el chequeo.' },
    changed: () => {
      this.lista.reload();
    },
  });

  protected readonly employeeName = employeeName;
  protected readonly tipo = tipoDe;
  protected readonly esElevada = esElevada;

  /**
   * No state gives '—'; a state missing from the table is shown by its own text. Both get the
   * 'success' colour.
   */
  protected estado(estado: EstadoChequeo | null | undefined): Estado {
    return (estado && ESTADOS_CHEQUEO[estado]) ?? { label: estado ?? '—', severity: 'success' };
  }

  /** As the form stands. */
  protected auto(form: ChequeoNuevo): Estado {
    // The label is made from the key and only the colour comes from the table: 'alerta' gives
    // 'Alerta' in 'danger'.
    const estado = autoEstado(form);
    return { label: estado.charAt(0).toUpperCase() + estado.slice(1), severity: ESTADOS_CHEQUEO[estado].severity };
  }

  /**
   * One decimal with a comma, so 37 becomes '37,0'; where numberIn finds no number, a dash stands.
   */
  protected grados(temperatura: number | null | undefined): string {
    return numberIn(temperatura)?.toFixed(1).replace('.', ',') ?? '—';
  }
}
