/*
 * Lists the employees page by page with filters, shows four head counts and opens the form and the
 * file of a person. The rows and the figures load apart from each other: the rows follow every
 * filter, the figures just the cost centre. Editing first fetches the person and opens the form
 * when the answer is there, while the file opens at once with an identifier. After a save both the
 * rows and the figures are read again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Cargo, CentroCosto, opcionesActivas } from '@company/catalogos';
import { cargoLabel, centroCostoLabel, docTipoLabel, Empleado, EstadoEmpleado, estadoEmpleado, nombreEmpleado } from '@company/empleado';
import { ListAnswer, Query } from '@core/api/api-service';
import { dayOrInstant } from '@core/days/days';
import { fetchedPart } from '@core/fetched-part';
import { catalogue } from '@core/lists/catalogue';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { Messages } from '@core/messages/messages';
import { capitalizePersonName } from '@core/names/capitalize';
import { initialsOf } from '@core/names/initials';
import { Opcion } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { forkJoin, map, Observable } from 'rxjs';
import { EmployeeService } from './employee-service';
import { exportarEmpleados } from './exportar-empleados';
import { EmpleadoDetailDialog } from './ficha/empleado-detail-dialog';
import { EmpleadoFormDialog } from './form/empleado-form-dialog';
import { MarcasEmpleado } from './marcas-empleado';

/**
 * Null means no filter. The state "pensionado" is never sent as `estado`: queryOf turns it into
 * `pensionado=si`, while "activo" goes out as `estado=activo`.
 */
interface Filtros {
  estado: EstadoEmpleado | null;
  cargo_id: string | null;
  centro_costo_ciudad: string | null;
}

/** Who lives on a pension is known by the pension, not by the state. */
const queryOf = ({ estado, ...filtros }: Filtros): Query =>
  estado === 'pensionado' ? { ...filtros, pensionado: 'si' } : { ...filtros, estado };

/** Everybody who works or worked here. From this page their form and their file open. */
@Component({
  selector: 'mv-empleados-list',
  imports: [LIST_PAGE, Button, EmpleadoDetailDialog, EmpleadoFormDialog, FechaPipe, MarcasEmpleado],
  templateUrl: './empleados-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmpleadosListPage {
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  protected readonly canCreate = computed(() => this.auth.hasPermission('employees.create'));

  protected readonly estados: readonly Opcion[] = [
    { label: 'Activos', value: 'activo' },
    { label: 'Inactivos', value: 'inactivo' },
    { label: 'Pensionados', value: 'pensionado' },
  ];
  /**
   * Only the label is capitalized for reading.
   */
  protected readonly cargos = catalogue('/cargos', { limit: 500 }, (items: readonly Cargo[]) =>
    opcionesActivas(items, ({ nombre }) => capitalizePersonName(nombre)),
  );
  protected readonly centrosCosto = catalogue('/centros-costo', { limit: 500, activo: 'true' }, (items: readonly CentroCosto[]) =>
    opcionesActivas(items, ({ label }) => label),
  );

  private readonly empleados = pagedList<ListAnswer<Empleado>, Filtros>({
    filters: { estado: null, cargo_id: null, centro_costo_ciudad: null },
    query: queryOf,
    load: this.employees.list,
    onError: () => this.messages.error('Error', 'No fue posible cargar los empleados.'),
  });
  /**
   * The paged list with its own clearFilters replaced, so the template needs to know one object
   * only.
   */
  protected readonly lista = {
    ...this.empleados,
    // centroCosto and kpiCounts are declared further down; that works because they are read when
    // the button is pressed, not while the fields are set up.
    clearFilters: (): void => {
      // The figures, too, are read anew; with another cost centre they are in any case.
      if (!this.centroCosto()) this.kpiCounts.reload();
      // Comes last, because the check above must still see the cost centre that was chosen.
      this.empleados.clearFilters();
    },
  };

  /** The figures follow the cost centre alone. */
  private readonly centroCosto = computed(() => this.empleados.filters().centro_costo_ciudad);
  protected readonly kpiCounts = latest({
    // Reads the computed cost centre rather than all filters, so choosing a state or a job doesn't
    // ask for the figures again.
    of: () => ({ centro_costo_ciudad: this.centroCosto() }),
    // forkJoin answers once all four counts are there, and a single failure fails the whole set,
    // so the figures never mix two cost centres.
    load: (centro) =>
      forkJoin({
        total: this.count(centro),
        activos: this.count({ ...centro, estado: 'activo' }),
        inactivos: this.count({ ...centro, estado: 'inactivo' }),
        pensionados: this.count({ ...centro, pensionado: 'si' }),
      }),
    keep: true,
  });

  /**
   * Declared before the parts below, which take the signal itself while the fields are set up.
   */
  protected readonly dialogOpen = signal(false);
  protected readonly dia = dayOrInstant;
  /** Whom the form edits, read anew: a row may be older than the last save of somebody else. */
  protected readonly dialogEmp = latest({
    wait: true,
    load: (id: string) => this.employees.get(id).pipe(map(({ item }) => item)),
    // The form opens from here and not on the click, so a failed request leaves it closed.
    opens: () => this.dialogOpen.set(true),
    onError: () => this.messages.error('Error', 'No fue posible cargar el empleado.'),
  });

  protected readonly detailOpen = signal(false);
  protected readonly detailId = signal<string | null>(null);

  /**
   * The form's code is imported apart from the page.
   */
  protected readonly formulario = fetchedPart({
    load: () => import('./form/empleado-form-dialog'),
    when: this.dialogOpen,
    // Closing again lets a later click turn the signal from false to true and so try once more.
    failed: () => {
      this.dialogOpen.set(false);
    },
    ahead: true,
  });
  protected readonly ficha = fetchedPart({
    load: () => import('./ficha/empleado-detail-dialog'),
    when: this.detailOpen,
    failed: () => {
      this.detailOpen.set(false);
    },
    ahead: true,
  });

  /* What the cells of a row say. */
  protected readonly nombre = nombreEmpleado;
  protected readonly estado = estadoEmpleado;
  protected readonly cargoLabel = cargoLabel;
  /**
   * A missing part leaves no stray space: type and number give "C.C. 1144038217", a number alone
   * just "7".
   */
  protected readonly documento = ({ doc_tipo, cedula }: Empleado): string => [docTipoLabel(doc_tipo), cedula].filter(Boolean).join(' ');
  /**
   * Each missing name has its own letter, so a person without either gets EM.
   */
  protected readonly initials = ({ nombres, apellidos }: Empleado): string => initialsOf([nombres || 'E', apellidos || 'M']);
  protected readonly centro = centroCostoLabel;

  constructor() {
    this.cargos.load();
    this.centrosCosto.load();
  }

  /**
   * Takes the criteria of the list at the moment of the click, so the export follows the filters
   * on the screen.
   */
  protected readonly exportarExcel = (): Promise<number> => exportarEmpleados(this.employees.list, this.lista.criteria());

  /**
   * The person edited last must be gone before the dialog opens, or the form for a new one would
   * start with that record.
   */
  protected openCreate(): void {
    this.dialogEmp.clear();
    this.dialogOpen.set(true);
  }

  /**
   * Only asks; opening is left to `dialogEmp`.
   */
  protected openEdit({ _id }: Empleado): void {
    this.dialogEmp.ask(_id);
  }

  /**
   * The identifier is set before the dialog opens, so that it never opens on the person shown
   * before.
   */
  protected openDetail({ _id }: Empleado): void {
    this.dialogEmp.clear();
    this.detailId.set(_id);
    this.detailOpen.set(true);
  }

  /**
   * A save can move somebody between states, which changes the counts as well as the row.
   */
  protected onSaved(): void {
    this.lista.reload();
    this.kpiCounts.reload();
  }

  /**
   * The entry with a `permission` is left out for those who lack it; the file is open to everybody
   * who sees the list.
   */
  protected actionsFor(empleado: Empleado): ActionMenuItem[] {
    return [
      { label: 'Hoja de vida', icon: 'pi pi-eye', command: () => this.openDetail(empleado) },
      { label: 'Editar', icon: 'pi pi-pencil', permission: 'employees.update', command: () => this.openEdit(empleado) },
    ];
  }

  /**
   * Just the total matters, so one record is requested at most. `limit` stands after the spread
   * and wins over one in the query; a missing total counts as 0.
   */
  private count(query: Query): Observable<number> {
    return this.employees.list({ ...query, limit: 1 }).pipe(map(({ total }: Partial<ListAnswer<Empleado>>) => total ?? 0));
  }
}
