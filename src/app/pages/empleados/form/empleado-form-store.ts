import { computed, inject, Injectable, signal } from '@angular/core';
import { errorCode } from '@core/api/http-errors';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { map, Observable } from 'rxjs';
import type { ItemAnswer } from '@core/api/api-service';
import type { Empleado } from '../empleado';
import { EmployeeService } from '../employee-service';
import { buildPayload, conContratoDe, EmpleadoForm, empty, hydrateFrom } from './empleado-body';
import { EmpleadoCatalogos } from './empleado-catalogos';
import type { EmpleadoFormTab } from './tabs';
import { explicarValidacion } from './validacion';

/** The tab whose button was pressed; the role's calls itself so. */
export type SavedTab = Exclude<EmpleadoFormTab, 'accesos'> | 'rol';

/** What the tabs of the employee form edit together, and its saves. */
@Injectable()
export class EmpleadoFormStore {
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  readonly catalogos = inject(EmpleadoCatalogos);

  readonly openings = new Openings();
  readonly saving = operation(this.openings);

  /** Its fields are changed in place by the tabs; a new object means another filling. */
  readonly form = signal<EmpleadoForm>(hydrateFrom(empty()));
  readonly activeTab = signal<EmpleadoFormTab>('personal');
  readonly storedId = signal<string | null>(null);
  readonly empLocked = computed(() => !this.storedId());

  /** The body as the form was filled or last saved: what differs from it was changed here. */
  private before: Partial<Empleado> = {};

  saved: (empleado: Empleado) => void = () => undefined;
  openExisting: (empleado: Empleado) => void = () => undefined;

  fill(empleado: Empleado | null, tab: EmpleadoFormTab | null): void {
    this.openings.next();
    this.catalogos.load();
    this.form.set(hydrateFrom(empleado ?? empty()));
    this.before = buildPayload(this.form());
    this.storedId.set(empleado?._id ?? null);
    this.activeTab.set((empleado && tab) || 'personal');
  }

  /** A contract has changed: the record follows it, in its contract fields alone. */
  followContract(empleado: Empleado): void {
    if (empleado._id === this.storedId()) {
      this.form.set(conContratoDe(this.form(), empleado));
      this.before = { ...this.before, ...pickWork(buildPayload(this.form())) };
    }
    this.saved(empleado);
  }

  saveTab(tab: SavedTab): void {
    const { model, dias } = this.form();
    if (tab === 'personal' && (!model.cedula || !model.nombres || !model.apellidos)) {
      this.messages.warn('Faltan datos', 'Cédula, nombres y apellidos son obligatorios.');
      return;
    }
    if (tab === 'laboral' && dias.fecha_terminacion && !model.fecha_terminacion_motivo?.trim()) {
      this.messages.warn('Motivo obligatorio', 'Si el empleado tiene fecha de terminación debes registrar el motivo.');
      return;
    }
    if (dias.fecha_terminacion) model.estado = 'inactivo';
    const body = buildPayload(this.form());
    if (this.storedId()) this.persist(tab, body);
    else this.checkDuplicateThenPersist(tab, body);
  }

  private checkDuplicateThenPersist(tab: SavedTab, body: Partial<Empleado>): void {
    const cedula = (body.cedula ?? '').trim();
    if (!cedula) {
      this.persist(tab, body);
      return;
    }
    this.saving.run(this.employees.list({ search: cedula, limit: 5 }), {
      done: ({ items = [] }: { items?: Empleado[] }, here) => {
        if (!here) return;
        const existing = items.find((item) => item.cedula.trim() === cedula);
        if (existing) void this.promptOpenExisting(existing);
        else this.persist(tab, body);
      },
      // The backend has the last word on duplicates anyway.
      failed: (_, here) => {
        if (here) this.persist(tab, body);
      },
    });
  }

  private async promptOpenExisting(empleado: Empleado): Promise<void> {
    const { current } = this.openings;
    const opening = current();
    const nombre = `${empleado.nombres} ${empleado.apellidos}`.trim() || 'un empleado';
    const open = await this.questions.ask({
      header: 'Cédula ya registrada',
      message: `Ya existe ${nombre} con el documento ${empleado.cedula} (estado: ${(empleado.estado as string) || 'sin estado'}). ¿Deseas abrir su ficha para editarla?`,
      icon: 'pi-info-circle',
      accept: 'Abrir empleado',
      reject: 'Corregir cédula',
    });
    if (open && opening === current()) this.openExisting(empleado);
  }

  private persist(tab: SavedTab, body: Partial<Empleado>): void {
    const id = this.storedId();
    this.saving.run(id ? this.update(id, body) : this.employees.create(body), {
      done: ({ item }, here) => {
        if (here) {
          this.storedId.set(item._id);
          this.form().model._id = item._id;
          this.before = { ...body, _id: item._id, contratos: undefined };
        }
        this.saved(item);
        this.messages.success(!id && tab === 'personal' ? 'Creado' : 'Guardado', 'Cambios guardados.');
      },
      failed: (error, here) => {
        this.explain(error, body, here);
      },
    });
  }

  /** Somebody else may have saved meanwhile: only what was changed here goes over the stored record. */
  private update(id: string, after: Partial<Empleado>): Observable<ItemAnswer<Empleado>> {
    return saveWhole<Partial<Empleado>, ItemAnswer<Empleado>>({
      read: () => this.employees.get(id).pipe(map(({ item }) => buildPayload(hydrateFrom(item)))),
      before: this.before,
      after,
      write: (body) => this.employees.update(id, body),
    });
  }

  private explain(error: unknown, body: Partial<Empleado>, here: boolean): void {
    const code = errorCode(error);
    const detail = (error as { error?: { detail?: unknown } } | null)?.error?.detail;
    if (code === 'duplicate_key' || code === 'duplicate') {
      const cedula = (detail as { cedula?: string } | null)?.cedula ?? body.cedula ?? '';
      void this.questions.ask({
        header: 'Cédula ya registrada',
        message: `Ya existe un empleado con el documento ${cedula}. Búscalo en la lista para editarlo (puede estar inactivo).`,
        icon: 'pi-info-circle',
        accept: 'Entendido',
        reject: null,
      });
    } else if (code === 'validation_error') {
      const { text, tab } = explicarValidacion(detail);
      this.messages.error('No se pudo guardar', text, { life: 9000 });
      if (tab && here) this.activeTab.set(tab);
    } else {
      this.messages.error('Error', 'No fue posible guardar.');
    }
  }
}

const WORK = [
  'cargo_id',
  'cargo_texto',
  'area_oficina',
  'centro_costo_ciudad',
  'contrato_tipo',
  'salario',
  'fecha_ingreso',
  'fecha_terminacion',
  'fecha_terminacion_motivo',
  'estado',
] as const;

const pickWork = (body: Partial<Empleado>): Partial<Empleado> => Object.fromEntries(WORK.map((field) => [field, body[field]]));
