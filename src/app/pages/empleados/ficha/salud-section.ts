/*
 * Manages the medical exams of an employee and shows their latest health screenings beside them.
 * The exams run through subRegistros, which gets the service calls, defaults and checks from here;
 * the concept in force is derived from that same list. The screenings are a separate reading, made
 * only once their panel is opened. The remaining methods turn a record into one line of text.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { dayOrInstant } from '@core/days/days';
import { latest } from '@core/lists/latest';
import { faceOf } from '@core/lists/list-face';
import { groupedNumber, opcionesDe } from '@core/names/words';
import type { RegistroMonitoreoSalud } from '@pages/monitoreo-salud/registro-monitoreo-salud';
import { DecimalField } from '@shared/fields/decimal-field';
import { DayField } from '@shared/fields/day-field';
import { ListFaces } from '@shared/page/list-faces';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Field } from '@shared/fields/field';
import { Fluid } from 'primeng/fluid';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { EmployeeService } from '../employee-service';
import {
  conEstaturaEnCm,
  medidasPosibles,
  RESULTADOS_EXAMEN,
  saludResultado,
  saludTipoLabel,
  saludVencido,
  saludVigente,
  TIPOS_EXAMEN,
} from '../examen-medico';
import type { ExamenMedico } from '../examen-medico';
import { Adjunto } from './adjunto';
import { ArchivoRegistro } from './archivo-registro';
import { Dato } from '@shared/page/dato';
import { Ficha } from './ficha';
import { RowButtons } from './row-buttons';
import { SectionCard } from '@shared/page/section-card';
import { SubRegistroDialog } from './sub-registro-dialog';
import { subRegistros } from './sub-registros';

/** Occupational medical exams, the concept in force, and on demand the latest screenings. */
@Component({
  selector: 'mv-salud-section',
  imports: [
    Adjunto,
    ArchivoRegistro,
    Button,
    Dato,
    DayField,
    DecimalField,
    FechaPipe,
    Field,
    Fluid,
    FormsModule,
    InputText,
    ListFaces,
    RowButtons,
    SectionCard,
    Select,
    StateTag,
    SubRegistroDialog,
    Textarea,
  ],
  templateUrl: './salud-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaludSection {
  private readonly api = inject(ApiService);
  private readonly employees = inject(EmployeeService);
  protected readonly ficha = inject(Ficha);
  protected readonly dia = dayOrInstant;
  /**
   * Read once on creation; the screenings are asked for with this id.
   */
  private readonly empleado = this.ficha.empleado()?._id ?? '';

  protected readonly salud = subRegistros<ExamenMedico>({
    kind: 'salud',
    section: 'salud',
    noun: 'examen médico',
    list: this.employees.health,
    // Adding and updating both pass through conEstaturaEnCm, so a height is sent in the same form
    // whichever way it is saved.
    add: (id, examen) => this.employees.addHealth(id, conEstaturaEnCm(examen)),
    update: (id, sid, examen) => this.employees.updateHealth(id, sid, conEstaturaEnCm(examen)),
    remove: this.employees.removeHealth,
    // A function and not a fixed object, so the date is the moment of the call and not that of the
    // section's creation.
    blank: () => ({ tipo: 'periodico', resultado: 'apto', fecha_examen: new Date().toISOString() }),
    // The date is checked before the measures, so an exam that fails on both is told only of the
    // date. Null lets it through.
    check: (examen) => {
      if (!examen.fecha_examen) return ['Falta la fecha', 'La fecha del examen es obligatoria.'];
      return medidasPosibles(examen) ? null : ['Revisa las medidas', 'El peso va de 0 a 300 kg y la estatura de 0 a 250 cm.'];
    },
    files: [{ field: 'doc_url', scope: 'employees/health' }],
  });
  /**
   * Follows the list, so a change in the exams also updates the concept without a request of its
   * own.
   */
  protected readonly vigente = computed(() => saludVigente(this.salud.list.all()));

  /**
   * Waits to be asked: toggleTamizajes starts it with the employee's id. It brings the 20 latest
   * by date, newest first.
   */
  protected readonly tamizajes = latest({
    wait: true,
    load: (employee_id: string) =>
      this.api.list<Partial<ListAnswer<RegistroMonitoreoSalud>>>('/monitoreo-salud', {
        employee_id,
        limit: 20,
        sort: 'fecha',
        order: 'desc',
      }),
  });
  protected readonly tamizajesAbierto = signal(false);
  protected readonly tamizajesRows = computed(() => this.tamizajes.value()?.items ?? []);
  /**
   * A missing total, or one of zero, gives way to the number of rows. With 35 stored and 20 read
   * it says 35; without a total it says 20.
   */
  protected readonly tamizajesTotal = computed(() => this.tamizajes.value()?.total || this.tamizajesRows().length);
  protected readonly tamizajesFace = computed(() => faceOf(this.tamizajes.state(), this.tamizajesRows().length));

  protected readonly tipoOpts = opcionesDe(TIPOS_EXAMEN);
  protected readonly resultadoOpts = opcionesDe(RESULTADOS_EXAMEN);
  protected readonly tipoLabel = saludTipoLabel;
  protected readonly resultado = saludResultado;
  protected readonly vencido = saludVencido;
  /**
   * The const assertion keeps "danger" a literal type instead of widening it to string.
   */
  protected readonly proximoVencido = { label: 'Próximo vencido', severity: 'danger' } as const;

  protected datosClinicos({ rh, peso_kg, estatura_cm }: ExamenMedico): string {
    // A measure that is missing or zero is left out along with its unit: RH O+ with 70 kg and no
    // height reads "RH O+ · 70 kg".
    return [rh && `RH ${rh}`, peso_kg && `${groupedNumber(peso_kg)} kg`, estatura_cm && `${groupedNumber(estatura_cm)} cm`]
      .filter(Boolean)
      .join(' · ');
  }

  protected tamizaje({ estado, temperatura, info_tomada_un }: RegistroMonitoreoSalud): string {
    // A screening without a state reads "ok", so the line is never empty; a temperature of 37 adds
    // "37°C".
    return [`Estado ${estado || 'ok'}`, temperatura && `${groupedNumber(temperatura)}°C`, info_tomada_un].filter(Boolean).join(' · ');
  }

  protected toggleTamizajes(): void {
    this.tamizajesAbierto.update((abierto) => !abierto);
    // Looks at the signal after the update, so it asks on opening and not on closing. Rows already
    // read are kept; after an empty or failed reading the next opening asks again.
    if (this.tamizajesAbierto() && !this.tamizajesRows().length) this.tamizajes.ask(this.empleado);
  }
}
