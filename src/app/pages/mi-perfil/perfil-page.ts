/*
 * Loads the logged-in person's profile, shows it and saves a changed photo. The photo is held
 * twice: avatarUrl as edited and settled as last read or saved, and their being equal means that
 * nobody has touched it. A read fills both unless an edit is pending; a save fetches the record
 * again, writes the photo, moves settled and then reloads.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { withItem } from '@core/api/with-item';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { ImageUpload } from '@shared/controls/image-upload/image-upload';
import { FailedPanel } from '@shared/page/failed-panel';
import { PageHeader } from '@shared/page/page-header';
import { Placeholder } from '@shared/page/placeholder';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { map } from 'rxjs';
import { ClaveCard } from './clave-card';
import { Firma } from './firma';
import { fullName, initials, Perfil, roleLabel } from './perfil';

/** Who the logged-in person is. Of all this they change their photo and their password; the rest is up to Human Resources. */
@Component({
  selector: 'mv-perfil',
  imports: [Button, CapitalizePipe, ClaveCard, FailedPanel, Firma, ImageUpload, InputText, PageHeader, Placeholder],
  templateUrl: './perfil-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PerfilPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  /**
   * Stays null until an answer names a user; a later failure leaves the last profile in place.
   */
  protected readonly me = signal<Perfil | null>(null);
  /** The photo being edited; empty for none. */
  protected readonly avatarUrl = signal('');
  protected readonly saving = operation();
  /** The photo as it was read or saved last. */
  private settled = '';

  protected readonly request = latest({
    load: () => this.api.get<{ user?: Perfil | null } | null>('/auth/me'),
    onAnswer: (answer) => {
      if (!answer?.user) return;
      this.me.set(answer.user);
      // A photo chosen meanwhile stays.
      if (this.avatarUrl() !== this.settled) return;
      // Both take the same value, so the photo counts as untouched until someone picks or removes
      // one.
      this.settled = answer.user.avatar_url ?? '';
      this.avatarUrl.set(this.settled);
    },
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar el perfil.');
    },
  });

  protected readonly fullName = fullName;
  protected readonly initials = initials;
  protected readonly roleLabel = roleLabel;

  protected saveProfile(): void {
    // Kept for done, since avatarUrl may change again while the save is running.
    const photo = this.avatarUrl();
    // Human Resources may have set another one since: untouched here, that one stays.
    const save = saveWhole({
      record: 'foto',
      // Read afresh before writing. If the page opened without a photo and one was set since,
      // before and after are both null, so the one just read is what goes out.
      read: () =>
        this.api.get('/auth/me').pipe(
          withItem<{ user: Perfil }>('user', 'cedula'),
          map(({ user }) => ({ avatar_url: user.avatar_url || null })),
        ),
      before: { avatar_url: this.settled || null },
      after: { avatar_url: photo || null },
      write: (body) => this.api.put<{ pendientes?: unknown[] }>('/auth/me', body),
    });
    this.saving.run(save, {
      done: (answer) => {
        // Has to come before the reload: onAnswer then finds avatarUrl equal to settled and takes
        // the photo that the backend holds. While approval is pending that is still the old one,
        // and without this line the unapproved photo would stay on show.
        this.settled = photo;
        if (answer.pendientes?.length) {
          this.messages.success(
            'Tu foto quedó enviada',
            'Recursos Humanos la revisa y la aplica si está correcta. Mientras tanto sigues con la que tienes.',
            { life: 7000 },
          );
        } else {
          this.messages.success('Listo', 'Perfil actualizado.');
        }
        this.request.reload();
      },
      failed: (error) => {
        // With only a general text given, no code of the backend reaches the person.
        this.messages.error('Error', refusalText({ other: 'No fue posible actualizar.' }, error));
      },
    });
  }
}
