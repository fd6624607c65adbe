/*
 * Asks which part of a signer's signature is wrong, with an optional reason, and sends the
 * rejection. The signer comes in as an input, the acta from the sheet's ActaAbierta, and the
 * answers live in a dialogForm tied to `visible`. After a successful save the sheet loads its acta
 * again and the lists outside are told through `refreshed`.
 */
import { ChangeDetectionStrategy, Component, inject, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { FormDialog } from '@shared/page/form-dialog';
import { Textarea } from 'primeng/textarea';
import { ArmamentoService } from '../armamento-service';
import { ParteFirma } from '../asignacion';
import { detalleDe } from '../detalle-de-rechazo';
import { ActaAbierta } from './acta-abierta';
import { Firmante } from './firmante';

interface Rechazo {
  parte: ParteFirma;
  motivo: string;
}

/** What is wrong with somebody's signature: the person has to sign again. */
@Component({
  selector: 'mv-rechazar-firma-dialog',
  imports: [FormDialog, FormsModule, Textarea],
  template: `
    <mv-form-dialog
      header="Rechazar firma"
      width="460px"
      saveLabel="Rechazar y notificar"
      saveIcon="pi pi-eraser"
      [danger]="true"
      quietEnter
      [of]="rechazo"
      (save)="confirmarRechazo()"
    >
      <ng-template>
        @let campos = rechazo.form();
        <p class="text-sm text-surface-500 dark:text-surface-400">{{ firmante()?.nombre }}</p>
        <p class="mt-4">¿Qué está mal? La persona quedará pendiente y deberá volver a firmar (firma + selfie).</p>
        <div class="mt-3 grid grid-cols-3 gap-2" role="radiogroup" aria-label="¿Qué está mal?">
          @for (opcion of partes; track opcion.value) {
            @let chosen = opcion.value === campos.parte;
            <button
              type="button"
              role="radio"
              class="flex cursor-pointer flex-col items-center gap-1.5 rounded-xl border px-2 py-3 text-sm {{
                chosen
                  ? 'border-red-500 bg-red-50 font-semibold text-red-700 dark:bg-red-400/15 dark:text-red-300'
                  : 'border-surface-200 dark:border-surface-700'
              }}"
              [attr.aria-checked]="chosen"
              (click)="rechazo.patch({ parte: opcion.value })"
            >
              <i class="pi {{ opcion.icon }}" aria-hidden="true"></i>{{ opcion.label }}
            </button>
          }
        </div>
        <textarea
          pTextarea
          rows="2"
          class="mt-4 w-full"
          aria-label="Motivo (opcional)"
          placeholder="Motivo (opcional): p. ej. selfie borrosa, firma incompleta…"
          [(ngModel)]="campos.motivo"
        ></textarea>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RechazarFirmaDialog {
  readonly visible = model(false);
  readonly firmante = input<Firmante | null>(null);

  private readonly armamento = inject(ArmamentoService);
  private readonly messages = inject(Messages);
  private readonly hoja = inject(ActaAbierta);
  protected readonly partes: readonly { value: ParteFirma; label: string; icon: string }[] = [
    { value: 'firma', label: 'La firma', icon: 'pi-pencil' },
    { value: 'selfie', label: 'La selfie', icon: 'pi-camera' },
    { value: 'ambas', label: 'Ambas', icon: 'pi-clone' },
  ];
  /**
   * A function that builds a new object, because the textarea writes directly into the form's
   * `motivo`; a shared constant would carry one reason over into the next form. 'ambas' is chosen
   * from the start, so there is no state without a part.
   */
  protected readonly rechazo = dialogForm<Rechazo>(() => ({ parte: 'ambas', motivo: '' }), { visible: this.visible });

  protected confirmarRechazo(): void {
    // Both are held in constants before the request: the message afterwards names the person who
    // was rejected, even if the input has changed by then. Without an acta or a signer nothing is
    // sent.
    const [acta, firmante] = [this.hoja.acta(), this.firmante()];
    if (!acta || !firmante) return;
    const { parte, motivo } = this.rechazo.form();
    // A reason made of blanks alone goes out as an empty string, the same as none.
    this.rechazo.save(this.armamento.anularFirma(acta._id, firmante.id, parte, motivo.trim()), {
      done: (_, here) => {
        this.messages.success('Firma rechazada', `${firmante.nombre} debe volver a firmar (firma + selfie).`);
        // Reloads only if this opening is still the current one. The reload goes through open(),
        // so the sheet returns to its summary, unless the acta still waits for approval and
        // onAnswer brings the signers back.
        if (here) this.hoja.reload();
        // Outside the condition on purpose: the signature is rejected on the server whatever the
        // sheet shows now, and the lists have to learn of it.
        this.hoja.refreshed.next();
      },
      failed: (error) => {
        // The server's own explanation comes first; the general sentence stands in when detalleDe
        // finds none.
        this.messages.error('Error', detalleDe(error, 'hint') || 'No fue posible rechazar la firma.');
      },
    });
  }
}
