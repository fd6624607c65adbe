import { computed, inject, Injectable, signal } from '@angular/core';
import { terminaAntesDeEmpezar } from '@company/contrato-empleado';
import type { Empleado } from '@company/empleado';
import { mismoDocumento } from '@core/names/documents';
import type { ListAnswer } from '@core/api/api-service';
import { errorCode } from '@core/api/http-errors';
import { refusalText } from '@core/api/refusals';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Merging, same, saveWhole, withChanges } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { fullNameOf } from '@core/names/references';
import { map } from 'rxjs';
import { EmployeeService } from '../employee-service';
import {
  buildPayload,
  conPrimerContrato,
  conTextosBorrados,
  EmpleadoForm,
  empty,
  fichaLaboralDe,
  hydrateFrom,
  sinReferenciasVacias,
} from './empleado-form';
import type { EmpleadoFormTab } from './tabs';
import { explicarValidacion } from './validacion';

/** An answer and what belongs to it: "no" with a colleague's description would say both. */
const JUNTOS: Merging = { together: [['contacto_emergencia'], ['discapacidad'], ['pensionado']] };

/** What the tabs of the employee form edit together, and its saves. */
@Injectable()
export class EmpleadoFormStore {
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  readonly openings = new Openings();
  readonly saving = operation(this.openings);

  /** Fields write straight into it; whatever else changes it puts a new one in its place. */
  readonly form = signal<EmpleadoForm>(empty());
  readonly activeTab = signal<EmpleadoFormTab>('personal');
  readonly storedId = computed(() => this.form()._id ?? null);
  /** Nothing but the first tab can be filled in before the employee exists. */
  readonly empLocked = computed(() => !this.storedId());

  /** The body as the form was filled or last saved: what differs from it was changed here. */
  private before: Partial<Empleado> = {};

  readonly isChanged = (): boolean => !same(this.before, buildPayload(this.form()));

  /** After a contract has changed, the backend has worked out the person's work fields anew. */
  private readonly reread = latest({
    wait: true,
    load: (id: string) => this.employees.get(id),
    onAnswer: ({ item }) => {
      this._syncCabeceraFrom(item);
      this.saved(item);
    },
  });

  /* Set by the dialog, which tells the page. */
  saved: (empleado: Empleado) => void = () => undefined;
  openExisting: (empleado: Empleado) => void = () => undefined;

  fill(empleado: Empleado | null, tab: EmpleadoFormTab | null): void {
    this.openings.next();
    this.form.set(empleado ? hydrateFrom(empleado) : empty());
    this.before = buildPayload(this.form());
    this.activeTab.set((empleado && tab) || 'personal');
  }

  followContracts(empleadoId: string): void {
    this.reread.ask(empleadoId);
  }

  /** Only the work fields: whatever else is being typed stays. */
  private _syncCabeceraFrom(empleado: Empleado): void {
    if (empleado._id !== this.storedId()) return;
    const fields = fichaLaboralDe(empleado);
    this.form.update((form) => ({ ...form, ...fields }));
    this.before = { ...this.before, ...fields };
  }

  /** Every tab's button saves the whole record; the tab only says what has to be there first. */
  saveTab(tab: EmpleadoFormTab): void {
    const { cedula, nombres, apellidos, fecha_ingreso, fecha_terminacion, fecha_terminacion_motivo } = this.form();
    if (tab === 'personal' && (!cedula || !nombres || !apellidos)) {
      this.messages.warn('Faltan datos', 'Cédula, nombres y apellidos son obligatorios.');
      return;
    }
    if (tab === 'laboral' && fecha_terminacion && !fecha_terminacion_motivo?.trim()) {
      this.messages.warn('Motivo obligatorio', 'Si el empleado tiene fecha de terminación debes registrar el motivo.');
      return;
    }
    if (this.empLocked() && terminaAntesDeEmpezar({ fecha_ingreso: fecha_ingreso ?? '', fecha_retiro: fecha_terminacion })) {
      this.messages.warn('Fechas inválidas', 'La fecha de retiro no puede ser anterior a la de ingreso.');
      return;
    }
    this.form.update((form) => ({
      ...conTextosBorrados(form, this.before),
      ...(fecha_terminacion && { estado: 'inactivo' }),
    }));
    const body = buildPayload(this.form());
    if (this.storedId()) this.persist(tab, body);
    else this.checkDuplicateThenPersist(tab, body);
  }

  private checkDuplicateThenPersist(tab: EmpleadoFormTab, body: Partial<Empleado>): void {
    const cedula = body.cedula?.trim();
    if (!cedula) {
      this.persist(tab, body);
      return;
    }
    this.saving.run(this.employees.list({ search: cedula, limit: 5 }), {
      done: ({ items = [] }: Partial<ListAnswer<Empleado>>, here) => {
        const existing = items.find((other) => mismoDocumento(other.cedula, cedula));
        if (!existing) this.persist(tab, body, null);
        else if (here) void this.promptOpenExisting(existing);
        else this.messages.warn('No se guardó', `Ya existe ${fullNameOf(existing, 'un empleado')} con el documento ${existing.cedula}.`);
      },
      // The backend has the last word on duplicates anyway.
      failed: () => {
        this.persist(tab, body, null);
      },
    });
  }

  private async promptOpenExisting(empleado: Empleado): Promise<void> {
    const nombre = fullNameOf(empleado, 'un empleado');
    const estado = (empleado.estado as string) || 'sin estado';
    const open = await this.questions.ask({
      header: 'Cédula ya registrada',
      message: `Ya existe ${nombre} con el documento ${empleado.cedula} (estado: ${estado}). ¿Deseas abrir su ficha para editarla?`,
      icon: 'pi-info-circle',
      accept: 'Abrir empleado',
      reject: 'Corregir cédula',
    });
    if (open) this.openExisting(empleado);
  }

  private persist(tab: EmpleadoFormTab, body: Partial<Empleado>, id = this.storedId()): void {
    const sent = structuredClone(this.form());
    this.saving.run(id ? this.update(id, body) : this.employees.create(conPrimerContrato(body)), {
      done: (answer, here) => {
        const item = answer.item ?? ({ ...body, _id: id } as Empleado);
        if (here) {
          this.form.update((form) => ({ ...form, _id: item._id }));
          this.before = { ...body, _id: item._id };
          if (id && answer.item) this.showStored(answer.item, sent);
        }
        this.messages.success(!id && tab === 'personal' ? 'Creado' : 'Guardado', 'Cambios guardados.');
        this.saved(item);
      },
      failed: (error, here) => {
        this.explain(error, body, here);
      },
    });
  }

  /** With what colleagues have written; what was typed since the press lies over it. */
  private showStored(item: Empleado, sent: EmpleadoForm): void {
    const read = hydrateFrom(item);
    const stored = { ...sent, ...Object.fromEntries(Object.entries(read).filter(([field]) => field in item)) };
    this.form.update((form) => withChanges(stored, sent, form, JUNTOS));
    this.before = buildPayload(stored);
  }

  /** Somebody else may have saved meanwhile: only what was changed here goes over the stored record. */
  private update(id: string, after: Partial<Empleado>): ReturnType<EmployeeService['update']> {
    return saveWhole({
      record: id,
      read: () => this.employees.get(id).pipe(map(({ item }) => buildPayload(hydrateFrom(item)))),
      before: this.before,
      after,
      ...JUNTOS,
      write: (body) => this.employees.update(id, sinReferenciasVacias(body)),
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
      this.messages.error('Error', refusalText({ other: 'No fue posible guardar.' }, error));
    }
  }
}
