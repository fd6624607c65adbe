import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayInColombia } from '@core/days/colombia';
import { operation } from '@core/forms/operation';
import { recordIn, saveWhole } from '@core/forms/save-whole';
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

const NINGUNO: PlanRondas = { un_id: '', nombre: '', rondas_dia: null, franjas: '', puntos_pct: null, activo: true };

/** How often a site is to be walked. */
@Component({
  selector: 'mv-plan-dialog',
  imports: [CheckField, DecimalField, Field, Fluid, FormDialog, FormsModule, InputText],
  template: `
    @let plan = pl();
    <mv-form-dialog
      width="520px"
      [waits]="true"
      [header]="'Plan de rondas · ' + plan.nombre"
      [(visible)]="visible"
      [busy]="guardando.busy()"
      (save)="guardarPlan()"
    >
      <ng-template>
        <p-fluid class="grid grid-cols-2 gap-4">
          <mv-field label="Rondas por día"><input pInputText [mvDecimal]="0" [(ngModel)]="plan.rondas_dia" /></mv-field>
          <mv-field label="Meta de puntos cubiertos (%)"><input pInputText [mvDecimal]="0" [(ngModel)]="plan.puntos_pct" /></mv-field>
          <mv-field label="Horarios (texto)" class="col-span-2">
            <input pInputText placeholder="22:00, 01:00, 04:00" [(ngModel)]="plan.franjas" />
          </mv-field>
          <mv-check label="Medir este puesto" class="col-span-2" [(ngModel)]="plan.activo" />
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlanDialog {
  readonly visible = model.required<boolean>();
  /** Each opening is an object of its own. */
  readonly puesto = input.required<CoberturaPuesto | null>();
  readonly guardado = output();

  private readonly operacion = inject(OperacionService);
  private readonly tablero = inject(Tablero);

  protected readonly pl = computed(() => {
    const puesto = this.puesto();
    return puesto ? planDe(puesto) : NINGUNO;
  });
  protected readonly guardando = operation();

  protected guardarPlan(): void {
    const puesto = this.puesto();
    if (!puesto) return;
    const today = todayInColombia();
    const read = () =>
      this.operacion.cobertura({ desde: today, hasta: today }).pipe(recordIn<CoberturaPuesto>(puesto.un_id, 'un_id'), map(planDe));
    const save = saveWhole({
      record: puesto.un_id,
      read,
      before: planDe(puesto),
      form: puesto,
      after: { ...this.pl() },
      write: this.operacion.guardarPlan,
    });
    this.guardando.run(save, {
      done: () => {
        this.visible.set(false);
        this.tablero.ok('Plan guardado');
        this.guardado.emit();
      },
      failed: (error) => {
        this.tablero.err(error);
      },
    });
  }
}
