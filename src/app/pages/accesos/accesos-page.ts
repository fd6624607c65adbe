/*
 * Lists employees with one switch for each application, and saves each flip at once. A flip is
 * first laid over the list in the saving map, then merged with what the server holds and sent. The
 * answer goes into the list and the overlay is removed, so a failed save falls back to the listed
 * value. The counts come from requests of their own and are loaded again after each successful
 * save.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import type { Cargo } from '@company/catalogos';
import {
  AccesosApps,
  AppEmpleado,
  APPS_EMPLEADO,
  cargoLabel,
  Empleado,
  EstadoEmpleado,
  estadoEmpleado,
  nombreEmpleado,
} from '@company/empleado';
import { refusalText } from '@core/api/refusals';
import { mayBeStored } from '@core/forms/lost-answers';
import { saveWhole } from '@core/forms/save-whole';
import { catalogue } from '@core/lists/catalogue';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { Messages } from '@core/messages/messages';
import { alphabetically } from '@core/names/alphabet';
import { initialsOf } from '@core/names/initials';
import { Opcion, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { EmployeeService } from '@pages/empleados/employee-service';
import { resetClave } from '@pages/empleados/reset-clave';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { forkJoin, map } from 'rxjs';

interface App {
  key: AppEmpleado;
  /** Title of its column, and its whole name. */
  label: string;
  nombre: string;
  icon: string;
}

/** The columns, in their order; the cards have another one. */
const APPS: readonly App[] = [
  { key: 'portal_empleados', label: 'P. Empleados', nombre: 'Portal Empleados', icon: 'pi-id-card' },
  { key: 'vl_rondero', label: 'Rondero', nombre: 'VL Rondero', icon: 'pi-map-marker' },
  { key: 'vl_supervisor', label: 'Supervisor', nombre: 'VL Supervisor', icon: 'pi-eye' },
  { key: 'porterias', label: 'Portería', nombre: 'Porterías', icon: 'pi-building' },
  { key: 'master', label: 'Zoduva', nombre: 'Zoduva', icon: 'pi-desktop' },
];
/**
 * Taken from APPS_EMPLEADO and not from APPS, whose order is that of the columns.
 */
const KEYS = Object.keys(APPS_EMPLEADO) as AppEmpleado[];

/**
 * Unlike the stored record, in which a key may be absent, this one has a plain true or false for
 * each application.
 */
type Accesos = Record<AppEmpleado, boolean>;
/** All five, as they are sent. */
const accesosDe = (accesos: AccesosApps | null | undefined): Accesos =>
  Object.fromEntries(KEYS.map((key) => [key, accesos?.[key] === true])) as Accesos;

interface Filtros {
  estado: EstadoEmpleado | null;
  cargo_id: string | null;
  acceso: AppEmpleado | null;
}

/** Who may sign in to which application: a switch for each. */
@Component({
  selector: 'mv-accesos-page',
  imports: [LIST_PAGE],
  templateUrl: './accesos-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccesosPage {
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);
  private readonly reset = resetClave();
  protected readonly canUpdate = computed(() => this.auth.hasPermission('employees.update'));

  protected readonly apps = APPS;
  protected readonly tarjetas = opcionesDe(APPS_EMPLEADO);
  protected readonly estados: readonly Opcion[] = [
    { label: 'Activos', value: 'activo' },
    { label: 'Inactivos', value: 'inactivo' },
    { label: 'Pensionados', value: 'pensionado' },
  ];
  /** Also those that are switched off: people go on holding them. */
  protected readonly cargos = catalogue('/cargos', { limit: 500 }, (items: readonly Cargo[]) =>
    items.map(({ _id, nombre }) => ({ label: nombre, value: _id })).sort((a, b) => alphabetically(a.label, b.label)),
  );

  protected readonly lista = pagedList({
    filters: { estado: 'activo', cargo_id: null, acceso: null },
    // The access is sent as a dotted field: "porterias" becomes { 'accesos_apps.porterias': true
    // }. With null the field is left out, so people with and without access are both listed.
    query: ({ acceso, ...filtros }: Filtros) => ({ ...filtros, ...(acceso ? { [`accesos_apps.${acceso}`]: true } : {}) }),
    load: this.employees.list,
    size: 50,
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar los empleados.');
    },
  });

  /** Of everybody, whatever the list is filtered by. */
  protected readonly kpis = latest({
    // One request per application, each with a page of a single employee, since only the total is
    // used. forkJoin waits for all of them, so if one fails there is no new result for the others
    // either.
    load: () =>
      forkJoin(
        Object.fromEntries(
          KEYS.map((key) => [key, this.employees.list({ limit: 1, [`accesos_apps.${key}`]: true }).pipe(map(({ total }) => total))]),
        ),
      ),
    keep: true,
  });

  /** What the switches of a person show while they are being saved. */
  private readonly saving = signal<ReadonlyMap<string, Accesos>>(new Map());

  protected readonly nombre = nombreEmpleado;
  protected readonly estado = estadoEmpleado;
  protected readonly cargoLabel = cargoLabel;
  /**
   * A missing or empty name is replaced by a letter: without both, the initials are made from "E"
   * and "M".
   */
  protected readonly initials = ({ nombres, apellidos }: Empleado): string => initialsOf([nombres || 'E', apellidos || 'M']);

  constructor() {
    this.cargos.load();
  }

  /**
   * True from the flip until its answer or failure. It covers the person as a whole, not a single
   * switch.
   */
  protected isSaving({ _id }: Empleado): boolean {
    return this.saving().has(_id);
  }

  /**
   * The overlay wins even when it says false, because ?? passes over only null and undefined.
   * Without an overlay the listed value counts, and an absent key means no access.
   */
  protected getAcceso({ _id, accesos_apps }: Empleado, key: AppEmpleado): boolean {
    return this.saving().get(_id)?.[key] ?? accesos_apps?.[key] === true;
  }

  /** Flips one switch over what is stored now: another one that a colleague has just flipped stays so. */
  protected toggle(empleado: Empleado, { key, nombre }: App): void {
    const { _id } = empleado;
    // One save per person at a time: while it runs, flips of the same person's other switches are
    // ignored. Other people can still be changed.
    if (!this.canUpdate() || this.isSaving(empleado)) return;
    const before = accesosDe(empleado.accesos_apps);
    const after = { ...before, [key]: !before[key] };
    // Shown before any request is sent, so the switch moves at once. It also marks the person as
    // being saved.
    this.show(_id, after);
    // The difference between before and after is carried over to the record just read. If the list
    // knows only "portal_empleados", "vl_rondero" is flipped on and the stored record has gained
    // "porterias", all three are sent as true.
    const save = saveWhole({
      record: _id,
      read: () => this.employees.get(_id).pipe(map(({ item }) => accesosDe(item.accesos_apps))),
      before,
      after,
      // What was sent travels along with the answer, so that next() still has the accesses when
      // the answer brings no item.
      write: (accesos) => this.employees.updateAccesos(_id, accesos).pipe(map((answer) => ({ accesos, ...answer }))),
    });
    save.subscribe({
      next: ({ accesos, item, user_provisioned }) => {
        // The list takes the new value before the overlay goes, so getAcceso has it to fall back
        // on.
        this.lista.put({ _id, accesos_apps: item?.accesos_apps ?? accesos });
        this.show(_id, null);
        this.kpis.reload();
        // The message about the initial password is shown only when this save also provisioned a
        // user. Otherwise the switch itself is the confirmation.
        if (!user_provisioned) return;
        const detail = 'Clave inicial reseteada. El usuario deberá cambiarla en su primer ingreso.';
        this.messages.success('Usuario creado', detail, { life: 8000 });
      },
      error: (error: unknown) => {
        // Without the overlay, the switch returns to what the list holds, and the person can be
        // changed again.
        this.show(_id, null);
        this.messages.error('Error', refusalText({ reason: true, other: `No se guardó el acceso ${nombre}.` }, error));
        // The switch shows what is stored: only the answer may have been lost.
        if (mayBeStored(error)) this.lista.reload();
      },
    });
  }

  protected actionsFor(empleado: Empleado): ActionMenuItem[] {
    return [
      {
        label: 'Resetear clave',
        icon: 'pi pi-refresh',
        severity: 'danger',
        permission: 'employees.update',
        command: () => void this.reset.confirmar(empleado),
      },
    ];
  }

  /**
   * Drops the person's former entry and adds the new one, or none for null, so there is at most
   * one for each person and the saves of others stay. A new Map is built because a signal compares
   * by identity: changing the old one in place would notify nobody.
   */
  private show(id: string, accesos: Accesos | null): void {
    this.saving.update((saving) => new Map([...saving].filter(([other]) => other !== id).concat(accesos ? [[id, accesos]] : [])));
  }
}
