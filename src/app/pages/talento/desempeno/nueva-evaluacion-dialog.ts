import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { InputText } from 'primeng/inputtext';
import { Pendiente } from '../evaluacion';
import { TalentoComun } from '../talento-comun';
import { EvaluacionNueva, TalentoService } from '../talento-service';

/** Begins the review of somebody for a period. */
@Component({
  selector: 'mv-nueva-evaluacion-dialog',
  imports: [EmployeeSelect, Field, FormDialog, FormsModule, InputText, SelectField],
  template: `
    <mv-form-dialog
      header="Nueva evaluación"
      width="560px"
      saveLabel="Comenzar"
      [busy]="saving.busy()"
      [(visible)]="visible"
      (save)="crearEv()"
    >
      <ng-template>
        @let ne = form();
        <div class="grid gap-4">
          <mv-field label="Trabajador">
            <mv-employee-select [ngModel]="ne.employee_id" (ngModelChange)="elegir($event)" />
            @if (ne.nombre) {
              <p class="field-help">{{ ne.nombre }}</p>
            }
          </mv-field>
          <mv-field label="Plantilla">
            <mv-select-field optionLabel="nombre" optionValue="_id" [options]="comun.plantillasActivas()" [(ngModel)]="ne.plantilla_id" />
          </mv-field>
          <mv-field label="Período"><input pInputText class="w-full" [(ngModel)]="ne.periodo" /></mv-field>
        </div>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NuevaEvaluacionDialog {
  readonly visible = model(false);
  /** Who is to be reviewed, if that was chosen already. */
  readonly pendiente = input<Pendiente | null>(null);
  readonly periodo = input.required<string>();
  readonly creada = output<string | undefined>();

  private readonly talento = inject(TalentoService);
  protected readonly comun = inject(TalentoComun);
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);
  protected readonly form = signal<EvaluacionNueva>({ employee_id: null, nombre: '', periodo: '' });

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.openings.next();
        const pendiente = this.pendiente();
        this.form.set({
          employee_id: pendiente?._id ?? null,
          nombre: pendiente?.nombre ?? '',
          plantilla_id: this.comun.plantillasActivas()[0]?._id,
          periodo: this.periodo(),
        });
      });
    });
  }

  /** The name belongs to whom it came with. */
  protected elegir(employee_id: string | null): void {
    this.form.update((form) => (employee_id === form.employee_id ? form : { ...form, employee_id, nombre: '' }));
  }

  protected crearEv(): void {
    this.saving.run(this.talento.crearEvaluacion(this.form()), {
      done: (id, here) => {
        if (here) this.visible.set(false);
        this.creada.emit(id);
      },
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }
}
