/*
 * Lets someone who forgot the password send their document number, then swaps the form for a
 * confirmation in the same dialog. Visibility drives the state: opening resets the number and the
 * confirmation, closing leaves both as they were. Hiding the dialog moves openings on, and the
 * handlers of the request consult their second argument before they touch what the dialog shows.
 * Messages appear outside the dialog and don't depend on that.
 */
import { ChangeDetectionStrategy, Component, inject, input, linkedSignal, model, untracked } from '@angular/core';
import { errorCode } from '@core/api/http-errors';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { TopLayer } from '@core/messages/top-layer';
import { AuthService } from '@core/session/auth-service';
import { Kit } from '@core/theme/kit';
import { SubmitButton } from '@shared/controls/submit-button';
import { TextField } from '@shared/controls/text-field';
import { DIALOG } from '@shared/page/dialog';

/** Asks for a temporary password. What it answers never tells whether a document number is known. */
@Component({
  selector: 'mv-forgot-dialog',
  imports: [DIALOG, SubmitButton, TextField],
  template: `
    <p-dialog
      header="Restablecer contraseña"
      [(visible)]="visible"
      [modal]="true"
      [dismissableMask]="true"
      [draggable]="false"
      [resizable]="false"
      [appendTo]="top() ? 'self' : undefined"
      [style]="{ width: '420px', 'max-width': '92vw' }"
      (onHide)="openings.next()"
    >
      <ng-template #content>
        @if (forgotSent()) {
          <p class="mb-6">
            Si el documento está registrado en nuestro sistema, recibirás un correo con instrucciones para restablecer tu contraseña.
          </p>
          <button mv-submit type="button" (click)="visible.set(false)">Entendido</button>
        } @else {
          <form (submit)="$event.preventDefault(); submitForgot()">
            <p class="mb-5">
              Ingresa tu cédula. Si está registrada, te enviaremos un correo con una contraseña temporal de 6 caracteres válida por
              <strong>5 minutos</strong>. Úsala de inmediato.
            </p>
            <label for="olvido" class="mb-1.5 block text-sm font-medium">Cédula</label>
            <input
              mvField
              id="olvido"
              name="cedula"
              autocomplete="username"
              placeholder="Tu número de documento"
              [value]="forgotCedula()"
              (input)="forgotCedula.set($any($event.target).value)"
            />
            <button mv-submit class="mt-6" [busy]="request.busy()">Enviar instrucciones</button>
          </form>
        }
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ForgotDialog {
  /**
   * Two-way: the parent opens the dialog by setting it, and the dialog writes false back when it
   * is closed.
   */
  readonly visible = model(false);
  /** What was typed in the sign-in. */
  readonly cedula = input('');

  private readonly auth = inject(AuthService);
  private readonly messages = inject(Messages);
  /** The sign-in may lie over a page: at its end the dialog would be out of reach. */
  protected readonly top = inject(TopLayer).place;

  protected readonly openings = new Openings();
  /**
   * Tied to the openings, so that an answer can be told apart from one that belongs to an earlier
   * opening.
   */
  protected readonly request = operation(this.openings);

  /* Both begin anew at each opening, and keep still while the dialog fades. */
  protected readonly forgotCedula = linkedSignal<boolean, string>({
    source: this.visible,
    // Untracked, because otherwise a change to the sign-in's number would overwrite what was typed
    // here. Opening with ' 1144 ' starts with '1144'; closing keeps the last text, and the very
    // first run, which has no earlier value, gives ''.
    computation: (open, before) => (open ? untracked(this.cedula).trim() : (before?.value ?? '')),
  });
  protected readonly forgotSent = linkedSignal<boolean, boolean>({
    source: this.visible,
    // False at each opening. On closing, the earlier value stays, or the form would flash up in
    // place of the confirmation while the dialog fades.
    computation: (open, before) => !open && !!before?.value,
  });

  constructor() {
    // Asked for only so that it gets created; the instance isn't used here.
    inject(Kit);
  }

  protected submitForgot(): void {
    // Trimmed again since the user may have edited it; blanks alone count as empty and send
    // nothing.
    const cedula = this.forgotCedula().trim();
    if (!cedula) {
      this.messages.warn('Cédula requerida', 'Ingresa tu número de documento.');
      return;
    }
    this.request.run(this.auth.forgotPassword(cedula), {
      done: (_, here) => {
        // Without this check, a late answer could show the confirmation in a dialog that has been
        // opened afresh.
        if (here) this.forgotSent.set(true);
      },
      failed: (error, here) => {
        // Worth telling even after the dialog was closed, so it doesn't ask for here.
        if (errorCode(error) === 'forgot_rate_limit') {
          this.messages.warn(
            'Demasiadas solicitudes',
            'Has solicitado restablecer tu contraseña varias veces. Intenta de nuevo en unos minutos.',
          );
        } else if (here) {
          // Other failures end in the same confirmation as a success, so the screen gives no hint
          // about the number.
          this.forgotSent.set(true);
        }
      },
    });
  }
}
