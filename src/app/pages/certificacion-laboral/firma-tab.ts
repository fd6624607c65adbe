/*
 * Shows and saves the signer whose data the letters carry. The stored signer is read when the tab
 * is created and handed to a draft, whose form the inputs edit directly. On saving, the draft
 * reads the signer again and merges, so a colleague's change to another field survives, and the
 * stored answer then becomes the new draft. The form takes precedence in the template; the failure
 * panel and the placeholder appear only while there is no form.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { refusalText } from '@core/api/refusals';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { ImageUpload } from '@shared/controls/image-upload/image-upload';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { CartasService } from './cartas-service';
import { firmaEditable, FormFirma } from './firma-carta';

/** In whose name the letters are signed. */
@Component({
  selector: 'mv-firma-tab',
  imports: [Button, FailedPanel, Field, FormsModule, ImageUpload, InputText, Placeholder],
  template: `
    <section class="card max-w-3xl p-5" aria-labelledby="firma-cartas">
      <h2 id="firma-cartas" class="mb-4 text-base font-semibold">Firma activa de cartas laborales</h2>
      @if (firma.form(); as form) {
        <div class="grid gap-4 sm:grid-cols-2">
          <mv-field label="Nombre del firmante" required>
            <input pInputText class="w-full" [(ngModel)]="form.nombre" />
          </mv-field>
          <mv-field label="Cargo" required><input pInputText class="w-full" [(ngModel)]="form.cargo" /></mv-field>
          <mv-field label="Teléfono"><input pInputText type="tel" class="w-full" [(ngModel)]="form.telefono" /></mv-field>
          <mv-field label="Celular"><input pInputText type="tel" class="w-full" [(ngModel)]="form.celular" /></mv-field>
        </div>
        <p class="field-label mt-4">Imagen de firma (PNG/JPG, ratio horizontal 4:1 recomendado)</p>
        <mv-image-upload #imagen class="h-44 max-w-lg" scope="firmas" [maxSizeMB]="2" [(value)]="form.firma_url" />
        <p-button
          class="mt-5 block"
          label="Guardar firma"
          icon="pi pi-check"
          iconPos="right"
          [loading]="saving.busy()"
          [disabled]="!canUpdate() || imagen.uploading()"
          (onClick)="saveFirma(form)"
        />
      } @else if (leida.state() === 'failed') {
        <mv-failed-panel text="No fue posible cargar la firma." [of]="leida" />
      } @else {
        <mv-placeholder [rows]="3" />
      }
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FirmaTab {
  private readonly service = inject(CartasService);
  private readonly messages = inject(Messages);

  private readonly auth = inject(AuthService);

  /**
   * Without this permission the form can still be read and typed in, but the button to save is
   * disabled. It is a different permission from the one for issuing letters.
   */
  protected readonly canUpdate = computed(() => this.auth.hasPermission('cartas_laborales.update'));
  /**
   * Holds no form until the first answer is taken. That matters when the read fails: with no form
   * there is no button, so an unread signer can't be overwritten with blanks.
   */
  protected readonly firma = draft<FormFirma>();
  /**
   * An empty list also counts as an answer: it gives a blank form without `_id`, ready for the
   * first signer.
   */
  protected readonly leida = latest({ load: this.service.firma, onAnswer: this.firma.take });
  protected readonly saving = operation();

  protected saveFirma({ nombre, cargo }: FormFirma): void {
    // Spaces alone count as empty here, because both texts are trimmed before they are sent. The
    // other fields may be blank. The passed form serves only for this check; what is saved comes
    // from the draft.
    if (!nombre.trim() || !cargo.trim()) {
      this.messages.warn('Faltan datos', 'Nombre y cargo son obligatorios.');
      return;
    }
    // Read again before: a colleague may have named the first signer meanwhile.
    this.saving.run(this.firma.save({ read: this.service.firma, write: (firma) => this.service.guardarFirma(firma) }), {
      done: (guardada) => {
        // Taking the answer gives a newly created signer its `_id`, so the next save changes that
        // one and doesn't create another. If the answer has no item, the form stays as it is.
        if (guardada) this.firma.take(firmaEditable(guardada));
        this.messages.success('Firma guardada', 'La firma activa fue actualizada.');
      },
      // The draft is not replaced on failure, so what was typed can be sent again.
      failed: (error) => {
        this.messages.error('Error', refusalText({ other: 'No fue posible guardar la firma.' }, error));
      },
    });
  }
}
