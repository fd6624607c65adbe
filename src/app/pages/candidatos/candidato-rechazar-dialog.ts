import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { refusalText } from '@core/api/refusals';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Textarea } from 'primeng/textarea';
import { CandidatosService } from './candidatos-service';

/** Turns a candidate down, with the reason that stays in the record. */
@Component({
  selector: 'mv-candidato-rechazar-dialog',
  imports: [Field, FormDialog, FormsModule, Textarea],
  template: `
    <mv-form-dialog
      header="Rechazar candidato"
      saveLabel="Rechazar candidato"
      quietEnter
      [danger]="true"
      [waits]="true"
      [busy]="saving.busy()"
      [ready]="canSubmit()"
      [(visible)]="visible"
      (save)="submit()"
    >
      <ng-template>
        <p class="mb-4 text-sm text-red-700 dark:text-red-300">Esta acción es definitiva — el candidato no podrá volver a ingresar.</p>
        @if (candidatoNombre()) {
          <p class="mb-4 font-medium"><i class="pi pi-user mr-2 text-sm" aria-hidden="true"></i>{{ candidatoNombre() }}</p>
        }
        <mv-field
          label="Motivo del rechazo"
          required
          help="El motivo queda registrado en el historial del candidato. Mínimo 10 caracteres."
        >
          <textarea
            pTextarea
            rows="5"
            class="w-full"
            maxlength="2000"
            placeholder="Describe brevemente la razón del rechazo (mínimo 10 caracteres)"
            [(ngModel)]="motivo"
          ></textarea>
        </mv-field>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CandidatoRechazarDialog {
  readonly visible = model(false);
  readonly candidatoId = input<string | null>(null);
  readonly candidatoNombre = input('');
  readonly saved = output();

  private readonly candidatos = inject(CandidatosService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);
  protected readonly motivo = signal('');
  protected readonly canSubmit = computed(() => this.motivo().trim().length >= 10);

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.openings.next();
        this.motivo.set('');
      });
    });
  }

  protected submit(): void {
    const id = this.candidatoId();
    if (!id || !this.canSubmit()) return;
    this.saving.run(this.candidatos.rechazar(id, this.motivo().trim()), {
      done: (_, here) => {
        this.messages.success('Candidato rechazado', 'Se registró el motivo en su historial.', { life: 3500 });
        this.saved.emit();
        if (here) this.visible.set(false);
      },
      failed: (error) => {
        this.messages.error('No se pudo rechazar', refusalText({ other: 'Inténtalo nuevamente.' }, error));
      },
    });
  }
}
