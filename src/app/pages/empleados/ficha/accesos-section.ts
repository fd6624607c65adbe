/*
 * Lets a user change which applications an employee may open and which cost centres the employee
 * sees, shows the role and resets the password. Stored values come from the shared `Ficha`; edits
 * are kept apart as partial changes and laid over them, so a record that arrives anew updates
 * whatever wasn't touched. The accesses and the cost centres each have their own changes, save
 * operation and request. Both saves read the record again before writing, hand the answer to
 * `Ficha` and drop the changes only when a record came back.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { CentroCosto } from '@company/catalogos';
import { APPS_EMPLEADO } from '@company/empleado';
import type { AppEmpleado, Empleado } from '@company/empleado';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { same, saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { idOf, recordOf, Ref } from '@core/names/references';
import { Field } from '@shared/fields/field';
import { SectionCard } from '@shared/page/section-card';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { map } from 'rxjs';
import { EmployeeService } from '../employee-service';
import { PRIMER_INGRESO, resetClave } from '../reset-clave';
import { Ficha } from './ficha';
import { FichaCatalogos } from './ficha-catalogos';
import { vistaDelRol } from './rol-del-empleado';

/**
 * Also drives `accesosDe` and the check for changes: an application without an entry here would be
 * neither shown, compared nor sent, and the type doesn't demand one for each key.
 */
const APPS: readonly { key: AppEmpleado; icon: string; descripcion: string }[] = [
  { key: 'portal_empleados', icon: 'pi-globe', descripcion: 'Web app para consultar hoja de vida, descargar cartas laborales, ver tips.' },
  { key: 'master', icon: 'pi-th-large', descripcion: 'Panel administrativo. Solo para usuarios con rol superadmin / admin master.' },
  { key: 'vl_rondero', icon: 'pi-mobile', descripcion: 'App móvil para ejecutar rondas, reportar novedades e incidencias.' },
  { key: 'vl_supervisor', icon: 'pi-shield', descripcion: 'App móvil con tracking GPS continuo + módulo de supervisión.' },
  { key: 'porterias', icon: 'pi-key', descripcion: 'App móvil para entrega de puesto, incidencias y SOS desde portería.' },
];

type Accesos = Record<AppEmpleado, boolean>;

/**
 * Gives a value for each listed application: `{ portal_empleados: true }` becomes one true and
 * four false, so a missing key and a false one compare as equal.
 */
const accesosDe = (empleado: Empleado | null): Accesos =>
  Object.fromEntries(APPS.map(({ key }) => [key, !!empleado?.accesos_apps?.[key]])) as Accesos;

/** The cost centres whose people and sites the employee sees in the console. */
interface Alcance {
  /**
   * Identifiers only, whatever form the record holds them in.
   */
  master_centros_costo: readonly string[];
  master_cc_todos: boolean;
}

function centrosDe(empleado: Empleado | null): Ref<CentroCosto>[] {
  const centros = empleado?.master_centros_costo;
  return Array.isArray(centros) ? centros : [];
}

/**
 * Brings cost centres that came as records or as identifiers to one form, so stored and edited
 * scopes can be compared; entries without an identifier drop out.
 */
const alcanceDe = (empleado: Empleado | null): Alcance => ({
  master_centros_costo: centrosDe(empleado).flatMap((centro) => idOf(centro) ?? []),
  master_cc_todos: !!empleado?.master_cc_todos,
});

/** What the employee may use and see: role, cost centres, applications, and a new password. */
@Component({
  selector: 'mv-accesos-section',
  imports: [Button, Field, FormsModule, MultiSelectField, SectionCard, ToggleSwitch],
  templateUrl: './accesos-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccesosSection {
  private readonly api = inject(ApiService);
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  protected readonly ficha = inject(Ficha);
  private readonly centrosCosto = inject(FichaCatalogos).centrosCosto;

  protected readonly apps = APPS.map((app) => ({ ...app, label: APPS_EMPLEADO[app.key] }));
  protected readonly rol = computed(() => vistaDelRol(recordOf(this.ficha.empleado()?.role_id)));

  /* As stored, with what was changed here laid over it: another save of the record keeps it. */
  private readonly accesosOriginal = computed(() => accesosDe(this.ficha.empleado()));
  /**
   * Holds only the switches touched here; a full copy would hide what a newer record says about
   * the others.
   */
  private readonly accesosChanges = signal<Partial<Accesos>>({});
  protected readonly accesos = computed<Accesos>(() => ({ ...this.accesosOriginal(), ...this.accesosChanges() }));
  /**
   * Compares values rather than looking for entries in the changes, so a switch turned on and off
   * again leaves nothing to save.
   */
  protected readonly accesosDirty = computed(() => APPS.some(({ key }) => this.accesos()[key] !== this.accesosOriginal()[key]));

  private readonly alcanceOriginal = computed(() => alcanceDe(this.ficha.empleado()));
  private readonly alcanceChanges = signal<Partial<Alcance>>({});
  protected readonly alcance = computed<Alcance>(() => ({ ...this.alcanceOriginal(), ...this.alcanceChanges() }));

  /** Assigned ones that the catalogue lacks keep their names. */
  protected readonly centros = computed(() => {
    // The catalogue comes first, and an assigned centre is added only if its `_id` isn't there, so
    // none appears twice. Until the catalogue has loaded, the assigned ones that came as records
    // can already be named.
    const offered = this.centrosCosto.items();
    const own = centrosDe(this.ficha.empleado()).flatMap((centro) => recordOf(centro) ?? []);
    return [...offered, ...own.filter((centro) => !offered.some(({ _id }) => _id === centro._id))];
  });

  protected readonly savingCc = operation();
  protected readonly savingAccesos = operation();
  protected readonly reset = resetClave(() => {
    this.ficha.refresh();
  });

  constructor() {
    this.centrosCosto.load();
    // Each half is registered with its own test for changes and its own save. The scope needs
    // `same` because it is an object with a list, rebuilt whenever a source changes, so `!==`
    // would report a difference between equal contents.
    this.ficha.keepUnsaved(this.accesosDirty, this.savingAccesos);
    this.ficha.keepUnsaved(() => !same(this.alcance(), this.alcanceOriginal()), this.savingCc);
  }

  protected onAccesosChange(key: AppEmpleado, tiene: boolean): void {
    this.accesosChanges.update((changes) => ({ ...changes, [key]: tiene }));
  }

  protected resetAccesos(): void {
    // Without changes the stored values show through again; nothing is sent.
    this.accesosChanges.set({});
  }

  protected onAlcanceChange(change: Partial<Alcance>): void {
    this.alcanceChanges.update((changes) => ({ ...changes, ...change }));
  }

  protected saveCcScope(): void {
    const id = this.ficha.empleado()?._id;
    if (!id || !this.ficha.canUpdate()) return;
    // `before` and `after` mark what was changed here, and only that is carried over to the record
    // just read, so what a colleague saved meanwhile stays.
    const save = saveWhole({
      record: id,
      // The reading goes through the same `alcanceDe` as the other two, or equal scopes would look
      // different.
      read: () => this.employees.get(id).pipe(map(({ item }) => alcanceDe(item))),
      before: this.alcanceOriginal(),
      after: this.alcance(),
      write: (alcance) => this.api.put<Partial<ItemAnswer<Empleado>>>(apiPath`/employees/${id}/master-scope`, alcance),
    });
    this.savingCc.run(save, {
      done: (answer) => {
        // The new record goes in before the changes are dropped; the other way round, the old
        // values would be the current ones in between.
        this.ficha.take(answer.item);
        // An answer without a record keeps the changes, so the choice stays visible over the old
        // values.
        if (answer.item) this.alcanceChanges.set({});
        this.messages.success('Centros de costo actualizados');
      },
      failed: () => {
        this.messages.error('No se pudo guardar', 'Reintenta en un momento.');
      },
    });
  }

  protected saveAccesos(): void {
    const id = this.ficha.empleado()?._id;
    if (!id) return;
    const save = saveWhole({
      record: id,
      read: () => this.employees.get(id).pipe(map(({ item }) => accesosDe(item))),
      before: this.accesosOriginal(),
      after: this.accesos(),
      // Sends the complete set of switches, not just the changed ones.
      write: (accesos) => this.employees.updateAccesos(id, accesos),
    });
    this.savingAccesos.run(save, {
      done: (answer) => {
        this.ficha.take(answer.item);
        if (answer.item) {
          this.accesosChanges.set({});
          // Reached only with a record in the answer; a bare confirmation still gets its message
          // below.
          this.ficha.saved(answer.item);
        }
        // A first access can create the login. That message explains the first sign-in and stays
        // for 8 seconds.
        if (answer.user_provisioned) this.messages.success('Usuario creado', PRIMER_INGRESO, { life: 8000 });
        else this.messages.success('Guardado', 'Accesos actualizados.');
      },
      failed: (error) => {
        this.messages.error('Error', refusalText({ reason: true, other: 'No fue posible guardar los accesos.' }, error));
      },
    });
  }
}
