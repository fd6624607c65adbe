/*
 * Registers one shift beyond the contract: post, day and kind of shift, with a person and a reason
 * if given. Each opening builds a new form object, which the fields of the template write into.
 * Saving copies that object, stops if post or day is missing, and hands the copy to `unaVez`
 * together with the create call and a way to look the shift up among the gaps. After success the
 * dialog closes and PlanTurnos is told to read its lists again; after a failure it stays open with
 * what was typed.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayInColombia } from '@core/days/colombia';
import { asSent, createdOnce } from '@core/forms/created-once';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { of } from 'rxjs';
import { PlanTurnos } from '../plan-turnos';
import { TurnoAdicional, TURNOS_ADICIONALES } from '../programacion';
import { ProgramacionService } from '../programacion-service';

/** One more shift at a post than its contract asks for. */
@Component({
  selector: 'mv-turno-adicional-dialog',
  imports: [DayField, EmployeeSelect, Field, Fluid, FormDialog, FormsModule, NUMBER_FIELD, InputText, Select, SelectField],
  template: `
    <mv-form-dialog header="Turno adicional" width="520px" [(visible)]="visible" [busy]="guardar.busy()" (save)="guardarAdicional()">
      <ng-template>
        @let form = ad();
        <p-fluid class="form-pairs">
          <mv-field label="Puesto" class="sm:col-span-2">
            <mv-select-field
              optionLabel="nombre"
              optionValue="un_id"
              [options]="puestos()"
              [failed]="plan.opcPuestos.state() === 'failed'"
              (opened)="plan.leerLoQueFalta()"
              [(ngModel)]="form.un_id"
              name="un_id"
            />
          </mv-field>
          <mv-field label="Fecha"><mv-day-field as="day" [(ngModel)]="form.fecha" name="fecha" /></mv-field>
          <mv-field label="Turno">
            <p-select optionLabel="label" optionValue="value" [options]="turnos" [(ngModel)]="form.turno" name="turno" />
          </mv-field>
          @if (form.turno === 'F') {
            <fieldset class="grid grid-cols-2 gap-3 sm:col-span-2">
              <legend class="field-label">Desde (hora) y horas</legend>
              <p-inputnumber ariaLabel="Desde (hora)" [min]="0" [max]="23" [(ngModel)]="form.hora_inicio" name="hora_inicio" />
              <p-inputnumber ariaLabel="Horas" [min]="1" [max]="24" [(ngModel)]="form.horas" name="horas" />
            </fieldset>
          }
          <mv-field label="Quién lo hace" class="sm:col-span-2"
            ><mv-employee-select [(ngModel)]="form.employee_id" name="employee_id"
          /></mv-field>
          <mv-field label="Motivo" class="sm:col-span-2">
            <input pInputText placeholder="Apoyo, evento, refuerzo…" [(ngModel)]="form.motivo" name="motivo" />
          </mv-field>
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TurnoAdicionalDialog {
  /**
   * Bound both ways: whoever opens the dialog sets it, and a successful save sets it back to
   * false. It also drives the reset of `ad`.
   */
  readonly visible = model(false);

  protected readonly plan = inject(PlanTurnos);
  private readonly programacion = inject(ProgramacionService);
  private readonly messages = inject(Messages);

  /**
   * Empty until the posts have been read. If reading them failed, the select shows that, and
   * opening it asks again through `plan.leerLoQueFalta()`.
   */
  protected readonly puestos = computed(() => this.plan.opcPuestos.value()?.items ?? []);
  protected readonly turnos = opcionesDe(TURNOS_ADICIONALES);
  /** Fresh at each opening. */
  protected readonly ad = linkedSignal({
    source: this.visible,
    // Depends on `visible` alone, so what was typed lasts until the dialog closes or opens.
    // `un_id` is left out on purpose of the check in `guardarAdicional`, which turns away an
    // untouched form. Hour 6 and 8 hours are only offered for shift 'F', yet they are in the
    // object for 'D' as well.
    computation: (): TurnoAdicional => ({ fecha: todayInColombia(), turno: 'D', hora_inicio: 6, horas: 8 }),
  });
  protected readonly guardar = operation();
  /**
   * Held in a field, so that a second press of save meets the same guard as the first.
   */
  private readonly unaVez = createdOnce<TurnoAdicional>();

  protected guardarAdicional(): void {
    // The fields change the object inside the signal directly. The copy keeps what is sent, and
    // what is searched for afterwards, as it was when save was pressed.
    const turno = { ...this.ad() };
    if (!turno.un_id || !turno.fecha) {
      this.messages.warn('Escoja el puesto y la fecha');
      return;
    }
    const { fecha, un_id } = turno;
    // The search among the gaps goes by the post's name, while the form only knows its `un_id`.
    const puesto = this.puestos().find((uno) => uno.un_id === un_id)?.nombre;
    const registro = this.unaVez<unknown>(turno, {
      create: this.programacion.adicional,
      // One with somebody in it is refused the second time; the others wait for somebody.
      shown: this.plan.cub.value()?.items ?? [],
      // Asks for the day of the shift alone, whatever range the list of gaps has: a shift on
      // 2026-12-24 is looked for from 2026-12-24 to 2026-12-24.
      find: (sent, shown) =>
        this.programacion.cubrir({ desde: fecha, hasta: fecha }).pipe(asSent({ fecha, puesto, turno: sent.turno }, shown)),
      stands: of,
    });
    this.guardar.run(registro, {
      done: () => {
        this.visible.set(false);
        this.plan.ok('Turno adicional registrado');
        // Posts, warnings and gaps are read again, and so is what the tabs got through `delPlan`.
        // Without this a new shift with nobody in it would be missing from the gaps on the page.
        this.plan.cambio();
      },
      // `visible` doesn't change here, so `ad` isn't rebuilt and the same data can be sent again.
      failed: (error) => {
        this.plan.err(error);
      },
    });
  }
}
