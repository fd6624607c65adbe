/*
 * Lets the logged-in person replace their password and log out. Three signals hold what is typed;
 * the strength, its label, the bars and the condition for sending are all computed from them, so
 * nothing has to be kept in step by hand. changePassword checks the same signals again, sends the
 * current and the new password through one operation, and empties the fields only once the backend
 * has accepted.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { PASSWORD_REFUSALS } from '@core/session/password-refusals';
import { PasswordField } from '@shared/controls/password-field';
import { Button } from 'primeng/button';
import { STRENGTH_LABELS, strength } from './perfil';

const BARS = [1, 2, 3, 4] as const;
const FILLED = { 0: '', 1: 'bg-rojo', 2: 'bg-oro', 3: 'bg-verde', 4: 'bg-verde' } as const;

/** Change of the own password, and the way out. */
@Component({
  selector: 'mv-clave-card',
  imports: [Button, PasswordField],
  templateUrl: './clave-card.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ClaveCard {
  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);
  private readonly messages = inject(Messages);

  protected readonly current = signal('');
  protected readonly next = signal('');
  protected readonly confirm = signal('');
  protected readonly saving = operation();

  protected readonly strength = computed(() => strength(this.next()));
  protected readonly strengthLabel = computed(() => STRENGTH_LABELS[this.strength()]);
  /**
   * Bars up to the score all take the colour of the whole score: with 2, the first two are bg-oro
   * and the last two stay empty.
   */
  protected readonly bars = computed(() => BARS.map((bar) => (bar <= this.strength() ? FILLED[this.strength()] : '')));
  protected readonly canChangePassword = computed(() => this.current() !== '' && this.next().length >= 8 && this.next() === this.confirm());

  protected changePassword(): void {
    // Read once, so that the checks and the request body work on the same values.
    const [current, next] = [this.current(), this.next()];
    if (!current || !next) {
      this.messages.warn('Faltan datos', 'Ingresa la actual y la nueva contraseña.');
    } else if (next !== this.confirm()) {
      this.messages.warn('No coincide', 'La confirmación no coincide con la nueva contraseña.');
    } else if (next.length < 8) {
      // Reached only when both entries agree: 'abcdefg' typed twice has seven characters and ends
      // here.
      this.messages.warn('Demasiado corta', 'Mínimo 8 caracteres.');
    } else {
      this.saving.run(this.api.post('/auth/change-password', { current_password: current, new_password: next }), {
        done: () => {
          // A refusal leaves all three as typed, so that a single mistake can be corrected and
          // sent again.
          for (const field of [this.current, this.next, this.confirm]) field.set('');
          this.messages.success('Listo', 'Contraseña actualizada.');
        },
        failed: (error) => {
          this.messages.error('Error', refusalText(PASSWORD_REFUSALS, error));
        },
      });
    }
  }

  protected logout(): void {
    this.auth.logout();
  }
}
