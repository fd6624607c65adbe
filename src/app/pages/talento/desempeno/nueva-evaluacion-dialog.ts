/*
 * Asks for worker, template and period, and creates a review from them. The starting values come
 * from the inputs and from the shared list of active templates; an effect supplies the template if
 * that list arrives after the opening. The outcome goes to the parent: `creada` with the id, or
 * `rechazada` after the error was shown.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dialogForm } from '@core/forms/dialog-form';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { NoLeido } from '@shared/page/no-leido';
import { SelectField } from '@shared/fields/select-field';
import { InputText } from 'primeng/inputtext';
import { Pendiente } from '../evaluacion';
import { TalentoComun } from '../talento-comun';
import { EvaluacionNueva, TalentoService } from '../talento-service';

/** Begins the review of somebody for a period. */
@Component({
  selector: 'mv-nueva-evaluacion-dialog',
  imports: [EmployeeSelect, Field, FormDialog, FormsModule, InputText, NoLeido, SelectField],
  template: `
    <mv-form-dialog header="Nueva evaluación" width="560px" saveLabel="Comenzar" [of]="nueva" (save)="crearEv()">
      <ng-template>
        @let ne = nueva.form();
        <div class="grid gap-4">
          <mv-field label="Trabajador">
            <mv-employee-select [ngModel]="ne.employee_id" (ngModelChange)="elegir($event)" />
            @if (ne.nombre) {
              <p class="field-help">{{ ne.nombre }}</p>
            }
          </mv-field>
          <mv-field label="Plantilla">
            <mv-select-field
              optionLabel="nombre"
              optionValue="_id"
              [options]="comun.plantillasActivas()"
              [loading]="comun.plantillas.state() === 'loading'"
              [(ngModel)]="ne.plantilla_id"
            />
            @if (comun.plantillas.state() === 'failed') {
              <mv-no-leido class="mt-2" text="No se pudieron leer las plantillas." [of]="comun.plantillas" />
            }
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
  /**
   * The id may be undefined, so a listener has to cope with a review it can't open directly.
   */
  readonly creada = output<string | undefined>();
  /** It may exist all the same, by a colleague or by a press whose answer got lost. */
  readonly rechazada = output();

  private readonly talento = inject(TalentoService);
  protected readonly comun = inject(TalentoComun);
  /**
   * A function rather than fixed values, so that the inputs are read when the form is made.
   * `plantilla_id` stays undefined as long as there is no active template.
   */
  protected readonly nueva = dialogForm(
    (): EvaluacionNueva => ({
      employee_id: this.pendiente()?._id ?? null,
      nombre: this.pendiente()?.nombre ?? '',
      plantilla_id: this.comun.plantillasActivas()[0]?._id,
      periodo: this.periodo(),
    }),
    { visible: this.visible },
  );

  constructor() {
    // Pressed before they were read.
    effect(() => {
      const [primera] = this.comun.plantillasActivas();
      // Both the templates and `visible` are followed, so it doesn't matter which comes first: the
      // list arriving in an open dialog or the opening after the list.
      if (primera && this.visible()) {
        untracked(() => {
          // Fills only an empty choice, so a template already picked survives a reload of the
          // list. Reading the form inside `untracked` keeps edits of it from running the effect
          // again.
          if (!this.nueva.form().plantilla_id) this.nueva.patch({ plantilla_id: primera._id });
        });
      }
    });
  }

  /** The name belongs to whom it came with. */
  protected elegir(employee_id: string | null): void {
    // With 'a1' chosen from the pending people, picking 'b2' gives 'b2' with an empty name, while
    // 'a1' reported once more changes nothing and keeps its name.
    if (employee_id !== this.nueva.form().employee_id) this.nueva.patch({ employee_id, nombre: '' });
  }

  protected crearEv(): void {
    // Nothing here sets `visible`; it was given to `dialogForm`, which looks after the form's
    // opening and saving.
    this.nueva.save(this.talento.crearEvaluacion(this.nueva.form()), {
      done: (id) => {
        this.creada.emit(id);
      },
      failed: (error) => {
        this.comun.err(error);
        // Lets the parent read its lists again, where the review may turn up.
        this.rechazada.emit();
      },
    });
  }
}
