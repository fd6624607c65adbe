import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorCode } from '@core/api/http-errors';
import { instantOf, localMidnightIso } from '@core/days/days';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf, recordOf } from '@core/names/references';
import { groupedNumber } from '@core/names/words';
import { MoneyField } from '@shared/fields/money-field';
import { FormDialog } from '@shared/page/form-dialog';
import { ListFaces } from '@shared/page/list-faces';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { DatePicker } from 'primeng/datepicker';
import { InputText } from 'primeng/inputtext';
import { MultiSelect } from 'primeng/multiselect';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { MOTIVOS_RETIRO, TIPOS_CONTRATO, unidadesDe } from '../contrato-empleado';
import type { ContratoEmpleado } from '../contrato-empleado';
import { cargoLabel } from '../empleado';
import { EmployeeService } from '../employee-service';
import { EmpleadoFormStore } from './empleado-form-store';

type ContratoForm = Partial<Omit<ContratoEmpleado, 'fecha_ingreso' | 'fecha_retiro' | 'un_ids'>> & {
  fecha_ingreso: Date | null;
  fecha_retiro: Date | null;
  un_ids: string[];
};

/** A stored contract as the dialog edits it: references as identifiers, days as dates. */
export function contratoForm(contrato?: ContratoEmpleado): ContratoForm {
  if (!contrato) return { fecha_ingreso: null, fecha_retiro: null, un_ids: [] };
  return {
    ...contrato,
    cargo_id: idOf(contrato.cargo_id),
    centro_costo_ciudad: idOf(contrato.centro_costo_ciudad),
    un_ids: unidadesDe(contrato).flatMap((unidad) => idOf(unidad) ?? []),
    fecha_ingreso: instantOf(contrato.fecha_ingreso),
    fecha_retiro: instantOf(contrato.fecha_retiro),
  };
}

/** Names of the sites that came embedded. */
export const contratoUnLabel = (contrato: ContratoEmpleado): string => {
  const names = [...(contrato.un_ids ?? []), null].flatMap((unidad) => capitalizeUnitName(recordOf(unidad)?.nombre) || []);
  return names.join(', ') || capitalizeUnitName(recordOf(contrato.un_id)?.nombre);
};

/** The contracts of a stored employee: a re-entry is a new one, and nothing of the past is overwritten. */
@Component({
  selector: 'mv-contratos-form',
  imports: [
    Button,
    DatePicker,
    FechaPipe,
    FormDialog,
    FormsModule,
    InputText,
    ListFaces,
    MoneyField,
    MultiSelect,
    Select,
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
  protected readonly catalogos = this.store.catalogos;

  protected readonly contratos = wholeList({ of: this.store.storedId, load: this.employees.contratos });

  protected readonly contratoFormOpen = signal(false);
  protected readonly contratoFormId = signal<string | null>(null);
  protected readonly contratoForm = signal(contratoForm());
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);

  protected readonly tipos = [...TIPOS_CONTRATO];
  protected readonly motivos = [...MOTIVOS_RETIRO];
  protected readonly cargo = cargoLabel;
  protected readonly unidades = contratoUnLabel;
  protected readonly vigente = { label: 'Vigente', severity: 'success' } as const;
  protected readonly cerrado = { label: 'Cerrado', severity: 'secondary' } as const;

  protected contratoCcLabel({ contrato_tipo, salario, centro_costo_ciudad }: ContratoEmpleado): string {
    const pesos = typeof salario === 'number' ? `$ ${groupedNumber(Math.round(salario))}` : '';
    return [contrato_tipo, pesos, recordOf(centro_costo_ciudad)?.label].filter(Boolean).join(' · ');
  }

  protected openContratoForm(contrato?: ContratoEmpleado): void {
    this.openings.next();
    this.contratoFormId.set(contrato?._id ?? null);
    this.contratoForm.set(contratoForm(contrato));
    this.contratoFormOpen.set(true);
  }

  protected saveContratoForm(): void {
    const form = this.contratoForm();
    const empleado = this.store.storedId();
    if (!empleado) {
      this.messages.warn('Primero crea el empleado', 'Guarda el tab Personal antes de registrar vinculaciones.');
      return;
    }
    if (!form.fecha_ingreso) {
      this.messages.warn('Falta fecha de ingreso', 'La fecha de ingreso es obligatoria.');
      return;
    }
    const fecha_ingreso = localMidnightIso(form.fecha_ingreso) ?? '';
    const fecha_retiro = localMidnightIso(form.fecha_retiro);
    if (fecha_retiro && fecha_retiro < fecha_ingreso) {
      this.messages.warn('Fechas inválidas', 'La fecha de retiro no puede ser anterior a la de ingreso.');
      return;
    }
    const body = {
      ...form,
      fecha_ingreso,
      fecha_retiro,
      motivo_retiro: fecha_retiro ? form.motivo_retiro : null,
      // The single field of older records always names the main site.
      un_id: form.un_ids[0] ?? null,
    };
    const id = this.contratoFormId();
    this.saving.run(id ? this.employees.updateContrato(empleado, id, body) : this.employees.addContrato(empleado, body), {
      done: (_, here) => {
        if (here) this.contratoFormOpen.set(false);
        this.messages.success('Listo', id ? 'Vinculación actualizada.' : 'Vinculación creada.');
        this.follow(empleado);
      },
      failed: (error) => {
        const forbidden = errorCode(error) === 'forbidden';
        this.messages.error(
          'Error',
          forbidden ? 'No tienes permisos para gestionar vinculaciones.' : 'No fue posible guardar la vinculación.',
        );
      },
    });
  }

  protected async confirmDeleteContrato(contrato: ContratoEmpleado): Promise<void> {
    const empleado = this.store.storedId();
    const sure = await this.questions.ask({
      header: 'Eliminar vinculación',
      message:
        '¿Seguro que quieres eliminar esta vinculación? Si es la vigente, los datos del empleado se recalcularán al contrato anterior.',
      accept: 'Eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure || !empleado) return;
    this.employees.removeContrato(empleado, contrato._id).subscribe({
      next: () => {
        this.messages.success('Eliminada', 'Vinculación borrada.');
        this.follow(empleado);
      },
      error: () => {
        this.messages.error('Error', 'No fue posible eliminar la vinculación.');
      },
    });
  }

  /** The backend has worked out the person's work fields anew. */
  private follow(empleado: string): void {
    this.contratos.reload();
    this.employees.get(empleado).subscribe({
      next: ({ item }) => {
        this.store.followContract(item);
      },
      error: () => undefined,
    });
  }
}
