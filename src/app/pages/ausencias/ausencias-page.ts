/*
 * Shows the absences in one list with two views, and opens the dialogs that read, register and
 * edit them. Tab, search and most filters become a query in queryOf and go to the backend, while
 * the cost centre narrows the loaded rows on the spot. A row leads to the detail dialog, from
 * there to the form, and whatever was saved comes back through onSaved, which refreshes the list
 * and both counts. The tab has to be set before the list is asked, because the query is built from
 * it at that moment.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Query } from '@core/api/api-service';
import { AusenciasBadgeService } from '@core/badges/ausencias-badge-service';
import { dayOrInstant } from '@core/days/days';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { alphabetically } from '@core/names/alphabet';
import { documentoAgrupado } from '@core/names/documents';
import { Opcion, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import {
  Ausencia,
  estadoAusencia,
  ESTADOS_AUSENCIA,
  origenAusencia,
  subtipoAusenciaLabel,
  TIPOS_AUSENCIA,
  tipoAusenciaLabel,
} from '@shared/ausencias/ausencia';
import { AusenciaDetailDialog } from '@shared/ausencias/ausencia-detalle';
import { AusenciasService } from '@shared/ausencias/ausencias-service';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { AusenciaFormDialog } from './ausencia-form-dialog';
import { exportarAusencias } from './exportar-ausencias';

type Pestana = 'todas' | 'solicitudes';

interface Filtros {
  tipo: string | null;
  estado: string | null;
  /** Noon of the day. */
  desde: string | null;
  hasta: string | null;
}

/**
 * Start values of the list. Null means no restriction; with all four null the query stays empty.
 */
const SIN_FILTROS: Filtros = { tipo: null, estado: null, desde: null, hasta: null };

/** Who is away, was or wants to be, with the requests that employees sent from their portal in a view of their own. */
@Component({
  selector: 'mv-ausencias',
  imports: [
    ...[LIST_PAGE, Button, CapitalizePipe, DayField, FechaPipe, Field, FormsModule, InputText, RowAction, Select, SelectField, ViewTabs],
    ...[AusenciaDetailDialog, AusenciaFormDialog],
  ],
  templateUrl: './ausencias-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AusenciasPage {
  private readonly ausencias = inject(AusenciasService);
  private readonly badge = inject(AusenciasBadgeService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  /**
   * Governs writing on its own right, so a user who may read absences can still lack the button to
   * register one.
   */
  protected readonly canWrite = computed(() => this.auth.hasPermission('ausencias.create'));

  protected readonly activeTab = signal<Pestana>('todas');
  protected readonly solicitudes = latest({ load: () => this.ausencias.solicitudesCount() });
  /**
   * The count is undefined until it has been read, and computed adds it to the tab when it
   * arrives.
   */
  protected readonly tabs = computed((): ViewTab<Pestana>[] => [
    { key: 'todas', label: 'Ausencias', icon: 'pi-list' },
    { key: 'solicitudes', label: 'Solicitudes', icon: 'pi-inbox', count: this.solicitudes.value()?.count },
  ]);

  /** Narrows what is shown; the backend isn't asked. */
  protected readonly ccFilter = signal<string | null>(null);
  protected readonly lista = wholeList({
    filters: SIN_FILTROS,
    search: 'backend',
    size: 20,
    load: (_, { search, filters }) => this.ausencias.list({ ...this.queryOf(filters), search }),
    // Without a chosen centre each row passes. With one, a row that has no centre drops out, as
    // null equals no name.
    matches: ({ centro_costo }) => !this.ccFilter() || centro_costo === this.ccFilter(),
    onError: () => this.messages.error('Error', 'No fue posible cargar las ausencias.'),
  });
  /**
   * Built from the loaded rows, without repeats. Rows from Pasto, Cali, Cali and one without a
   * centre give Cali and Pasto: the missing one goes in as an empty string and is taken out again
   * before sorting.
   */
  protected readonly ccOptions = computed((): Opcion[] => {
    const centros = new Set(this.lista.all().map(({ centro_costo }) => centro_costo ?? ''));
    // What is in force stays to be seen, also where the new rows lack it.
    centros.add(this.ccFilter() ?? '');
    centros.delete('');
    return [...centros].sort(alphabetically).map((label) => ({ label, value: label }));
  });

  /**
   * Vacations are appended by hand, after the options made from the catalogue.
   */
  protected readonly tipos = [...opcionesDe(TIPOS_AUSENCIA), { label: 'Vacaciones', value: 'vacaciones' }];
  protected readonly estados = opcionesDe(ESTADOS_AUSENCIA);
  protected readonly dia = dayOrInstant;

  protected readonly formOpen = signal(false);
  /** What the form edits; none when it registers an absence. */
  protected readonly formRow = signal<Ausencia | null>(null);
  protected readonly detailOpen = signal(false);
  protected readonly detailTarget = signal<Ausencia | null>(null);

  protected readonly tipoLbl = tipoAusenciaLabel;
  protected readonly subtipoLbl = subtipoAusenciaLabel;
  protected readonly estado = estadoAusencia;
  protected readonly origenLbl = (origen: Ausencia['origen']): string => origenAusencia(origen).corto;
  protected readonly docFmt = (cedula: Ausencia['empleado_cedula']): string => documentoAgrupado(cedula) || '—';

  constructor() {
    this.badge.refresh();
  }

  /**
   * An arrow function, so it keeps its this when the template passes it on as a value. It exports
   * what the list has found, and resolves to the number that the export reports.
   */
  protected readonly exportExcel = (): Promise<number> => exportarAusencias(this.lista.found());

  /**
   * Runs after activeTab has changed. The order counts: first the old rows go, then the table
   * returns to its first page, then the new query is sent. Until the answer comes the list is
   * empty, not wrong.
   */
  protected onTab(): void {
    // The rows of the other view are no answer here.
    this.lista.clear();
    this.lista.table({ first: 0 });
    this.lista.ask();
  }

  /**
   * Back to the first page, because fewer rows may be left than the current offset: at row 40 of
   * 60, a centre with 5 rows would show an empty page.
   */
  protected filtrarCentro(centro: string | null): void {
    this.ccFilter.set(centro);
    this.lista.table({ first: 0 });
  }

  /**
   * The cost centre lives outside the filters of the list, so clearing those alone would leave it
   * in force.
   */
  protected clearFilters(): void {
    this.ccFilter.set(null);
    this.lista.clearFilters();
  }

  /**
   * A saved absence can change the rows, the number on the tab and the badge, and each has its own
   * source to read again.
   */
  protected onSaved(): void {
    this.lista.reload();
    this.solicitudes.reload();
    this.badge.refresh();
  }

  /**
   * The row is emptied first; otherwise the form would open on the absence edited last.
   */
  protected openCreate(): void {
    this.formRow.set(null);
    this.formOpen.set(true);
  }

  /**
   * The detail closes before the form opens, so the two dialogs don't lie on top of each other.
   */
  protected openEdit(ausencia: Ausencia): void {
    this.detailOpen.set(false);
    this.formRow.set(ausencia);
    this.formOpen.set(true);
  }

  protected openDetail(ausencia: Ausencia): void {
    this.detailTarget.set(ausencia);
    this.detailOpen.set(true);
  }

  /**
   * For the requests, origin and state are fixed: a chosen aprobada is set aside and pendiente
   * sent in its place, while type and dates still apply. The other view passes the state as
   * chosen.
   */
  private queryOf({ estado, ...filtros }: Filtros): Query {
    return this.activeTab() === 'solicitudes' ? { ...filtros, origen: 'portal', estado: 'pendiente' } : { ...filtros, estado };
  }
}
