/*
 * Takes a new password, checks it in the browser and sends it, then loads the start page anew. The
 * typed texts are signals from which the rules, the errors and the state of the button are
 * derived, so typing is enough to bring them up to date. A user who must change a temporary
 * password isn't asked for the current one, and that choice is frozen once the change succeeds.
 * Refusals come back as codes, which become a message and, for two of them, also an error beside a
 * field.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { errorCode } from '@core/api/http-errors';
import { refusalText } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { PageLoad } from '@core/page-load';
import { AuthService } from '@core/session/auth-service';
import { PASSWORD_REFUSALS } from '@core/session/password-refusals';
import { PasswordField } from '@shared/controls/password-field';
import { SubmitButton } from '@shared/controls/submit-button';
import { QuietLink } from './quiet-link';

/**
 * Time to read the success message before the page is replaced.
 */
const RELOAD_AFTER_MS = 800;

/** A password of their own, for whoever came in with a temporary one. */
@Component({
  selector: 'mv-master-cambiar-clave',
  imports: [PasswordField, QuietLink, SubmitButton],
  templateUrl: './cambiar-clave-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CambiarClavePage {
  private readonly auth = inject(AuthService);
  private readonly messages = inject(Messages);
  private readonly page = inject(PageLoad);

  protected readonly current = signal('');
  protected readonly next = signal('');
  protected readonly confirm = signal('');
  /** What was wrong counts until it is typed anew. */
  protected readonly currentError = linkedSignal<string, string | null>({ source: this.current, computation: () => null });
  /**
   * The source builds a new array whenever one of the three texts changes. It never equals the one
   * before, so the error falls back to null.
   */
  protected readonly confirmError = linkedSignal<string[], string | null>({
    source: () => [this.current(), this.next(), this.confirm()],
    computation: () => null,
  });

  protected readonly cedula = computed(() => this.auth.user()?.cedula ?? '');
  private readonly required = computed(() => !!this.auth.user()?.force_password_reset);
  /** Once changed, nothing more is required; the form keeps its shape until the page is loaded anew. */
  private readonly changed = signal<{ forced: boolean } | null>(null);
  /**
   * The user's flag may fall as soon as the change succeeds. The remembered value wins then, or
   * the field for the current password would appear during the wait.
   */
  protected readonly forced = computed(() => this.changed()?.forced ?? this.required());

  protected readonly rules = computed(() => {
    const next = this.next();
    return [
      { label: 'Mínimo 8 caracteres', holds: next.length >= 8 },
      { label: 'Una mayúscula', holds: /[A-Z]/.test(next) },
      { label: 'Una minúscula', holds: /[a-z]/.test(next) },
      { label: 'Un número', holds: /[0-9]/.test(next) },
    ];
  });
  protected readonly canSubmit = computed(
    () => this.rules().every(({ holds }) => holds) && this.next() === this.confirm() && (this.forced() || !!this.current()),
  );

  private readonly request = operation();
  /**
   * Stays true after success too, which keeps the form locked until the page is loaded anew.
   */
  protected readonly loading = computed(() => this.request.busy() || !!this.changed());

  protected submit(): void {
    // Enter gets here without the button, so its disabled state alone would not prevent a second
    // request.
    if (this.loading()) return;
    this.currentError.set(null);
    this.confirmError.set(null);
    // Taken once, so that the checks, the request and what is remembered afterwards agree.
    const forced = this.forced();
    if (!forced && !this.current()) {
      this.currentError.set('Ingresa tu contraseña actual');
      return;
    }
    if (!this.canSubmit()) {
      if (this.next() !== this.confirm()) this.confirmError.set('Las contraseñas no coinciden');
      this.messages.warn('Revisa los requisitos', 'La nueva contraseña no cumple las reglas.');
      return;
    }
    // Compared only where a current password was asked for: with a temporary one there is nothing
    // typed to compare against.
    if (!forced && this.next() === this.current()) {
      this.confirmError.set('La nueva contraseña debe ser diferente de la actual');
      return;
    }
    this.request.run(this.auth.changePassword(forced ? '' : this.current(), this.next()), {
      // An answer can arrive without an error and still say no; then the form stays open for
      // another try.
      done: ({ ok }) => {
        if (!ok) {
          this.messages.error('Error', PASSWORD_REFUSALS.other);
          return;
        }
        this.changed.set({ forced });
        this.messages.success('Contraseña actualizada', 'Te llevamos al dashboard…');
        setTimeout(() => {
          this.page.open('/');
        }, RELOAD_AFTER_MS);
      },
      failed: (error) => {
        const text = refusalText(PASSWORD_REFUSALS, error);
        // These two codes concern a field that can be corrected, so the text also stands there;
        // other refusals, such as 'weak_password', appear only as a message.
        if (errorCode(error) === 'invalid_current_password') this.currentError.set(text);
        if (errorCode(error) === 'same_password') this.confirmError.set(text);
        this.messages.error('Error', text);
      },
    });
  }

  /** A disabled button would swallow Enter, and with it the reason. */
  protected onEnter(event: Event): void {
    // Enter on a button or link keeps its own effect; in a field the browser's default is stopped,
    // so that the form isn't submitted a second time.
    if (!(event.target instanceof HTMLInputElement)) return;
    event.preventDefault();
    this.submit();
  }

  protected cerrarSesion(): void {
    this.auth.logout();
  }
}
