/*
 * Asks for the written reason behind taking an SOS alert in charge or closing it, and posts it to
 * the backend. The action picks the texts, the look of the confirm button and the end of the path.
 * A successful answer closes the dialog and then tells the queue; a failed one shows an error,
 * unless the queue's current alert already proves that the action went through. The ways out share
 * the flag `gone`, so that `closed` is emitted at most once.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, effect, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { backendReason, errorStatus } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { idOf } from '@core/names/references';
import { AuthService } from '@core/session/auth-service';
import { TopDialog } from '@shared/page/top-dialog';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { SosQueue } from '../sos-queue';

export type Accion = 'atender' | 'cerrar';

/**
 * Counted without surrounding blanks. The template spells out 10 and 500 in its own text, so a
 * change of either limit has to be made there too.
 */
const SHORTEST = 10;
const LONGEST = 500;

const TEXTOS = {
  atender: {
    header: 'Gestionar alerta SOS',
    before: 'Suministre la información de la acción que realiza. Al confirmar se cerrará esta ventana, pero',
    bold: 'la alerta seguirá activa',
    after: 'y podrá reabrirla cuando lo necesite desde el listado de Alertas SOS.',
    hint: 'Acción realizada: contactaste al emisor, despachaste recurso, verificaste estado, etc.',
    confirm: 'Confirmar atención',
  },
  cerrar: {
    header: 'Cerrar alerta SOS',
    before: 'Indique el resultado del cierre de esta alerta. Una vez confirmada, la alerta quedará marcada como',
    bold: 'cerrada',
    after: 'y dejará de aparecer entre las pendientes.',
    hint: 'Resultado del cierre: atendida correctamente, falsa alarma, reasignada, etc.',
    confirm: 'Confirmar cierre',
  },
} as const satisfies Record<Accion, Record<string, string>>;

/** Why an alert is taken in charge, or how it ended. Only its own buttons close it. */
@Component({
  selector: 'mv-justificacion-dialog',
  imports: [Button, FormsModule, Textarea, TopDialog],
  template: `
    <mv-top-dialog width="min(92vw, 860px)" focus="textarea" [header]="textos().header" [closable]="false">
      <div class="overflow-y-auto px-6">
        <label for="justificacion" class="field-label">Justificación obligatoria</label>
        <p class="mb-3 text-sm text-surface-600 dark:text-surface-300">
          {{ textos().before }} <b>{{ textos().bold }}</b> {{ textos().after }}
        </p>
        <textarea
          pTextarea
          id="justificacion"
          rows="6"
          class="w-full"
          aria-describedby="justificacion-largo"
          [placeholder]="textos().hint"
          [(ngModel)]="justText"
        ></textarea>
        <p id="justificacion-largo" class="tabular {{ justText().length > LONGEST ? 'field-error' : 'field-help' }}">
          Mínimo 10 caracteres · {{ justText().length }}/500
        </p>
      </div>
      <footer class="flex flex-wrap justify-end gap-2 px-6 py-4">
        <p-button label="Cancelar" severity="secondary" [text]="true" (onClick)="cancelJustification()" />
        <p-button
          icon="pi pi-check"
          [label]="textos().confirm"
          [severity]="accion() === 'cerrar' ? 'danger' : 'primary'"
          [loading]="saving()"
          [disabled]="!ready()"
          (onClick)="submitJustification()"
        />
      </footer>
    </mv-top-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JustificacionDialog {
  /** The alert for which it was opened. */
  readonly id = input.required<string>();
  readonly accion = input.required<Accion>();
  readonly closed = output();

  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);
  private readonly messages = inject(Messages);
  private readonly queue = inject(SosQueue);
  private readonly sending = operation();

  protected readonly LONGEST = LONGEST;
  protected readonly justText = signal('');
  protected readonly textos = computed(() => TEXTOS[this.accion()]);
  /**
   * The minimum counts the trimmed text, the maximum counts what is in the box. Nine letters and
   * three spaces give 9 and aren't enough; 495 letters and ten spaces give 505 and are too many,
   * though only 495 would be sent.
   */
  protected readonly ready = computed(() => this.justText().trim().length >= SHORTEST && this.justText().length <= LONGEST);
  protected readonly saving = this.sending.busy;
  private gone = false;

  /** The answer to "Atender" may get lost, but the alert says that it worked. */
  private readonly unanswered = signal(false);
  /**
   * True when the queue's current alert is this one, is being attended, and names the signed-in
   * user as who attends it. For 'cerrar' it stays false, so a failed closing is reported as an
   * error.
   */
  private readonly attended = computed(() => {
    const alerta = this.queue.current();
    const own = alerta?._id === this.id() && alerta.estado === 'atendiendo' && this.accion() === 'atender';
    return own && idOf(alerta.atendida_por_employee_id) === this.auth.user()?.id;
  });

  constructor() {
    const auth = this.auth;
    effect(() => {
      if (this.unanswered() && this.attended()) this.cancelJustification();
    });
    // A removal that the dialog didn't ask for is taken as the alert having ended elsewhere. There
    // is no warning while a request is running or once the session is over.
    inject(DestroyRef).onDestroy(() => {
      // The event of one's own action may be here before its answer.
      const overtaken = !this.gone && !this.saving() && auth.isAuthenticated();
      // An answer that comes after this finds `cancelJustification` doing nothing; Angular throws
      // when an output of a destroyed component emits.
      this.gone = true;
      if (overtaken) this.messages.warn('La alerta ya se cerró', 'Terminó mientras escribías: tu justificación no se envió.');
    });
  }

  protected cancelJustification(): void {
    if (this.gone) return;
    this.gone = true;
    this.closed.emit();
  }

  protected submitJustification(): void {
    if (!this.ready()) return;
    // Read once, so that the answer is handled for the alert and action that were sent, even if
    // the inputs change meanwhile.
    const [id, accion] = [this.id(), this.accion()];
    // The alert itself changes by the event that every console gets.
    this.sending.run(this.api.post(apiPath`/sos/${id}/${accion}`, { notas: this.justText().trim() }), {
      done: () => {
        this.cancelJustification();
        this.queue.acted(id);
      },
      failed: (error) => {
        // Set before the check. If the event came first, the effect closes the dialog and no error
        // is shown; if it comes later, the error is already there and the effect still closes.
        this.unanswered.set(true);
        if (this.attended()) return;
        this.messages.error('Error', backendReason(error) || `No fue posible ${accion} la alerta.`);
        // Somebody else was faster, and the event that would say so may have been missed.
        if (errorStatus(error) === 409) this.queue.readAnew(id);
      },
    });
  }
}
