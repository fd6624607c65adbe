/*
 * Lists the contracts of the stored employee, and adds, corrects and deletes them.
 * `saveContratoForm` checks the dialog's form, completes it and sends it through `create` or
 * `update`, depending on whether it has an `_id`. A save or deletion that succeeds ends in
 * `changed`, which reads the list again and lets the store follow. After a failure the list is
 * reloaded where it may no longer match what is stored.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { contratoEditable, nombresDeUnidades, terminaAntesDeEmpezar, unidadesDe } from '@company/contrato-empleado';
import type { ContratoEmpleado } from '@company/contrato-empleado';
import { cargoLabel, centroCostoLabel } from '@company/empleado';
import { errorStatus } from '@core/api/http-errors';
import { Refusals, refusalText } from '@core/api/refusals';
import { dayOrInstant } from '@core/days/days';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { mayBeStored } from '@core/forms/lost-answers';
import { operations } from '@core/forms/operation';
import { recordIn } from '@core/forms/save-whole';
import { countBehind } from '@core/lists/list-face';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { capitalizeUnitName } from '@core/names/capitalize';
import { pesos } from '@core/names/words';
import { unidadesElegibles } from '@pages/unidades-negocio/unidades-elegibles';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map, Observable } from 'rxjs';
import { ContratoCampos } from '../contrato-campos';
import { EmployeeService } from '../employee-service';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';

const CONTRATO_RECHAZADO: Refusals = {
  forbidden: 'No tienes permisos para gestionar vinculaciones.',
  other: 'No fue posible guardar la vinculación.',
};

/** The contracts of a stored employee: a re-entry is a new one, and nothing of the past is overwritten. */
@Component({
  selector: 'mv-contratos-form',
  imports: [
    Button,
    ContratoCampos,
    FechaPipe,
    Field,
    Fluid,
    FormDialog,
    FormsModule,
    InputText,
    ListFaces,
    MultiSelectField,
    RowAction,
    SelectField,
    StateTag,
    Textarea,
  ],
  templateUrl: './contratos-form.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContratosForm {
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly store = inject(EmpleadoFormStore);
  protected readonly catalogos = inject(EmpleadoCatalogos);
  protected readonly dia = dayOrInstant;

  /**
   * Bound to the signal of the stored id, since an employee who isn't saved yet has no contracts
   * to load.
   */
  protected readonly contratos = wholeList({ of: this.store.storedId, load: this.employees.contratos });

  /**
   * A new contract starts with an empty list of sites, so its main site is null until one is
   * chosen.
   */
  protected readonly vinculacion = dialogForm<Partial<ContratoEmpleado>>(() => ({ un_ids: [] }), { written: ['observaciones'] });
  /**
   * Uses the openings of the dialog itself, so that tries to save are tied to the opening in which
   * they were made.
   */
  private readonly crear = createdOnce<Partial<ContratoEmpleado>>(this.vinculacion.openings);
  /**
   * Keeps one operation for each contract id, so deletions of different contracts can run side by
   * side.
   */
  private readonly deleting = operations();

  protected readonly unidades = computed(() => {
    // Looks the contract up in the list, not in the form, so the sites it is stored with are
    // passed on even after they were taken out in the dialog. A new contract has no match and
    // passes none.
    const contrato = this.contratos.all().find(({ _id }) => _id === this.vinculacion.form()._id);
    return unidadesElegibles(this.catalogos.unidades.items(), contrato ? unidadesDe(contrato) : []);
  });

  protected readonly editable = contratoEditable;
  protected readonly cuantos = countBehind;
  protected readonly contratoCargoLabel = cargoLabel;
  protected readonly vigente = { label: 'Vigente', severity: 'success' } as const;
  protected readonly cerrado = { label: 'Cerrado', severity: 'secondary' } as const;

  /** Type, salary and cost centre, as far as they are known. */
  protected condiciones(contrato: ContratoEmpleado): string {
    // Tests the type and not the truth of the value, so a salary of 0 is still written as an
    // amount.
    const salario = typeof contrato.salario === 'number' ? pesos(contrato.salario) : '';
    // Empty parts are dropped before the join, so no separator is left without a neighbour.
    return [contrato.contrato_tipo, salario, centroCostoLabel(contrato)].filter(Boolean).join(' · ');
  }

  protected contratoUnLabel(contrato: ContratoEmpleado): string {
    return nombresDeUnidades(contrato).map(capitalizeUnitName).join(', ');
  }

  /** What kept the contracts away kept the choices of their form away, too. */
  protected retry(): void {
    this.contratos.retry();
    this.catalogos.load();
  }

  protected saveContratoForm(): void {
    const form = this.vinculacion.form();
    // Read once for the whole save: the request and the steps after its answer stay with the same
    // employee, even if the store has moved on by then.
    const empleadoId = this.store.storedId();
    if (!empleadoId) {
      this.messages.warn('Primero crea el empleado', 'Guarda el tab Personal antes de registrar vinculaciones.');
      return;
    }
    if (!form.fecha_ingreso) {
      this.messages.warn('Falta fecha de ingreso', 'La fecha de ingreso es obligatoria.');
      return;
    }
    // Comes after the check for an entry date, because the comparison needs one.
    if (terminaAntesDeEmpezar(form)) {
      this.messages.warn('Fechas inválidas', 'La fecha de retiro no puede ser anterior a la de ingreso.');
      return;
    }
    // Has to come before the save, because `create` reads the form anew and sends what is patched
    // here. With sites ['u1', 'u2'] the main one becomes 'u1'; without a leaving date any reason
    // is dropped.
    this.vinculacion.patch({
      fecha_retiro: form.fecha_retiro ?? null,
      motivo_retiro: form.fecha_retiro ? form.motivo_retiro : null,
      // The single field of older records always names the main site.
      un_id: form.un_ids?.[0] ?? null,
    });
    // Decides between correcting and adding, and is kept so that the message after the answer
    // matches the request that was sent.
    const { _id } = form;
    this.vinculacion.save(_id ? this.update(empleadoId, _id) : this.create(empleadoId), {
      done: () => {
        this.messages.success('Listo', _id ? 'Vinculación actualizada.' : 'Vinculación creada.');
        this.changed(empleadoId);
      },
      failed: (error) => {
        this.messages.error('Error', refusalText(CONTRATO_RECHAZADO, error));
        // Stored all the same, or deleted by a colleague.
        if (mayBeStored(error) || errorStatus(error) === 404) this.contratos.reload();
      },
    });
  }

  private create(empleadoId: string): Observable<unknown> {
    // When an earlier answer was lost, `find` looks among the stored contracts for the one that
    // was sent, and `update` then corrects it in place of a second creation. The stored rows pass
    // through `contratoEditable` first, because they carry references as objects while the form
    // sends identifiers.
    return this.crear(this.vinculacion.form(), {
      create: (contrato) => this.employees.addContrato(empleadoId, contrato),
      find: (sent) =>
        this.employees.contratos(empleadoId).pipe(
          map(({ items }) => ({ items: items.map(contratoEditable) })),
          asSent(sent),
        ),
      update: (id, contrato) => this.employees.updateContrato(empleadoId, id, contrato),
    });
  }

  /** Somebody else may have closed the contract meanwhile: only what was changed here goes over the stored one. */
  private update(empleadoId: string, id: string): Observable<unknown> {
    // The stored contract is picked out of a fresh read of the list and brought into the shape
    // that the form edits, so the two can be compared field by field.
    return this.vinculacion.merged({
      read: () => this.employees.contratos(empleadoId).pipe(recordIn(id), map(contratoEditable)),
      write: (contrato) => this.employees.updateContrato(empleadoId, id, contrato),
    });
  }

  protected async confirmDeleteContrato({ _id }: ContratoEmpleado): Promise<void> {
    // Taken before the question, so the deletion belongs to the employee who was shown when it was
    // asked.
    const empleadoId = this.store.storedId();
    const sure = await this.questions.ask({
      header: 'Eliminar vinculación',
      message:
        '¿Seguro que quieres eliminar esta vinculación? Si es la vigente, los datos del empleado se recalcularán al contrato anterior.',
      accept: 'Eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure || !empleadoId) return;
    this.deleting.of(_id).run(this.employees.removeContrato(empleadoId, _id), {
      done: () => {
        this.messages.success('Eliminada', 'Vinculación borrada.');
        this.changed(empleadoId);
      },
      failed: (error) => {
        this.messages.error('Error', refusalText({ other: 'No fue posible eliminar la vinculación.' }, error));
        // Only the answer may have been lost.
        this.contratos.reload();
      },
    });
  }

  private changed(empleadoId: string): void {
    // What can't be read now must not look as it was before.
    this.contratos.retry();
    // The employee's own data depend on the contract in force, so the store has to catch up after
    // a save as well as after a deletion. The id is passed along because the answer may come after
    // the form has turned to somebody else.
    this.store.followContracts(empleadoId);
  }
}
