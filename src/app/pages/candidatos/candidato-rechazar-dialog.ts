/*
 * Asks for the reason of a rejection and sends it for the one candidate whose id and name the
 * parent passes in. The text lives in `rechazo`, which shares `visible` with the parent, and the
 * template offers saving only once the trimmed reason has ten characters. The save event leads to
 * `submit`, which wraps the request so that a repeated press can recognise a rejection that
 * already went through. Success shows a message and emits `saved`; failure shows a message only.
 */
import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { refusalText } from '@core/api/refusals';
import { addedOnce } from '@core/forms/added-once';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import type { Candidato } from './candidato';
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
      [of]="rechazo"
      [ready]="rechazo.form().motivo.trim().length >= 10"
      (save)="submit()"
    >
      <ng-template>
        @let form = rechazo.form();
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
            [(ngModel)]="form.motivo"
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
  protected readonly rechazo = dialogForm(() => ({ motivo: '' }), { visible: this.visible });
  /** Once the first answer got lost, the second press would be refused. */
  private readonly unaVez = addedOnce<Candidato>();

  /**
   * Does nothing without an id. The reason is trimmed here as it is for `ready`, so the text sent
   * is the text that was counted: "  no vino  " counts as 7 and leaves `ready` false.
   */
  protected submit(): void {
    const id = this.candidatoId();
    if (!id) return;
    const motivo = this.rechazo.form().motivo.trim();
    const work = this.unaVez({
      record: id,
      shown: [],
      // The service answers with a single `item`, while the check goes through a list of records,
      // hence the array of one.
      read: () => this.candidatos.get(id).pipe(map(({ item }) => [item])),
      // The state alone tells that the rejection arrived. After a 504, the next press reads the
      // record, finds 'rechazado' and ends in `done` without a second PATCH.
      isIt: ({ estado }) => estado === 'rechazado',
      add: () => this.candidatos.rechazar(id, motivo),
    });
    this.rechazo.save(work, {
      done: () => {
        this.messages.success('Candidato rechazado', 'Se registró el motivo en su historial.', { life: 3500 });
        this.saved.emit();
      },
      failed: (error) => {
        this.messages.error('No se pudo rechazar', refusalText({ other: 'Inténtalo nuevamente.' }, error));
      },
    });
  }
}
