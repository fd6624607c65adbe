/*
 * Edits the plan of rounds of one site in a dialog. The parent calls abrir with a coverage row,
 * which is turned into a plan and becomes the form; the fields write into that form until it is
 * saved. Saving hands over a way to read the plan as it is now besides the write, and only a
 * success emits the output, so that the parent can refresh.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayInColombia } from '@core/days/colombia';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { map } from 'rxjs';
import { CoberturaPuesto, planDe, PlanRondas } from '../analisis-operacion';
import { OperacionService } from '../operacion-service';
import { Tablero } from '../tablero';

/**
 * The form holds this until a site is opened, so the header and the fields have a record to read
 * from the start.
 */
const NINGUNO: PlanRondas = { un_id: '', nombre: '', rondas_dia: null, franjas: '', puntos_pct: null, activo: true };

/** How often a site is to be walked. */
@Component({
  selector: 'mv-plan-dialog',
  imports: [CheckField, DecimalField, Field, Fluid, FormDialog, FormsModule, InputText],
  template: `
    <mv-form-dialog width="520px" [header]="'Plan de rondas · ' + plan.form().nombre" [of]="plan" (save)="guardarPlan()">
      <ng-template>
        @let form = plan.form();
        <p-fluid class="grid grid-cols-2 gap-4">
          <mv-field label="Rondas por día"><input pInputText [mvDecimal]="0" [(ngModel)]="form.rondas_dia" /></mv-field>
          <mv-field label="Meta de puntos cubiertos (%)"><input pInputText [mvDecimal]="0" [(ngModel)]="form.puntos_pct" /></mv-field>
          <mv-field label="Horarios (texto)" class="col-span-2">
            <input pInputText placeholder="22:00, 01:00, 04:00" [(ngModel)]="form.franjas" />
          </mv-field>
          <mv-check label="Medir este puesto" class="col-span-2" [(ngModel)]="form.activo" />
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlanDialog {
  /**
   * Fires after a successful save, not when the dialog is merely closed.
   */
  readonly guardado = output();

  private readonly operacion = inject(OperacionService);
  private readonly tablero = inject(Tablero);

  protected readonly plan = dialogForm(() => NINGUNO);

  /**
   * The row of the list is the source of the form; nothing is requested on opening.
   */
  abrir(puesto: CoberturaPuesto): void {
    this.plan.open(planDe(puesto));
  }

  protected guardarPlan(): void {
    // Taken when the save starts, so the plan is read for the very site that is in the form.
    const { un_id } = this.plan.form();
    const today = todayInColombia();
    // The current plan is taken from the coverage list: a range of just today is requested, the
    // row of this site picked from it and reduced to its plan, the same way as on opening. Both
    // sides thus have the same shape and can be compared.
    const read = () =>
      this.operacion.cobertura({ desde: today, hasta: today }).pipe(recordIn<CoberturaPuesto>(un_id, 'un_id'), map(planDe));
    // The write function is passed without its object and must work that way.
    this.plan.save(this.plan.merged({ read, write: this.operacion.guardarPlan }), {
      done: () => {
        this.tablero.ok('Plan guardado');
        this.guardado.emit();
      },
      failed: (error) => {
        this.tablero.err(error);
      },
    });
  }
}
