/*
 * Tries out four browser features side by side: a dialog above all others, photo reduction, voice
 * recording and a signature canvas. They work apart from one another, and each writes its outcome
 * to a signal that the template shows. The asynchronous methods turn failures of the photo and the
 * recorder into short texts. The state of the top dialog is kept here and not in the dialog, so
 * the lock and the last answer survive closing and opening it.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { reducePhoto } from '@core/files/reduce-photo';
import { NoMicrophone, voiceRecorder } from '@core/files/voice-recorder';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { FileZone } from '@shared/fields/file-zone';
import { SignaturePad } from '@shared/fields/signature-pad';
import { DIALOG } from '@shared/page/dialog';
import { TopDialog } from '@shared/page/top-dialog';
import { Button } from 'primeng/button';

/** The dialog that nothing covers, photos made small, recorded speech, and signatures. */
@Component({
  selector: 'mv-medios-section',
  imports: [Button, DIALOG, FileZone, SignaturePad, TopDialog],
  template: `
    <div class="card grid gap-5 p-5 sm:grid-cols-3">
      <div class="space-y-3">
        <p-button label="Diálogo que nada cubre" (onClick)="dentro.set(true)" />
        <p-button label="Encima de un diálogo" severity="secondary" (onClick)="debajo.set(true); later()" />
        <p class="field-help">Los mensajes y las preguntas pasan a él mientras está abierto.</p>
      </div>
      <div>
        <mv-file-zone title="Foto que se reduce" accept="image/*" (chosen)="reduce($event[0])" />
        <p class="field-help" data-testid="foto">{{ foto() }}</p>
      </div>
      <div class="space-y-3">
        @if (voz.recording()) {
          <p-button label="Terminar ({{ voz.seconds() }} s)" icon="pi pi-stop" severity="danger" (onClick)="voz.stop()" />
          <p-button label="Descartar" [text]="true" (onClick)="voz.cancel()" />
        } @else {
          <p-button label="Grabar voz" icon="pi pi-microphone" (onClick)="record()" />
        }
        <p class="field-help" data-testid="voz">{{ nota() }}</p>
      </div>
      <div class="sm:col-span-2">
        <canvas
          mvSignature
          #pad="mvSignature"
          class="block h-40 w-full rounded-lg border border-surface-300 bg-white"
          aria-label="Firme aquí"
          (signed)="firma.set($event)"
        ></canvas>
        <p-button label="Borrar la firma" size="small" [text]="true" (onClick)="pad.clear(); firma.set('')" />
      </div>
      @if (firma(); as url) {
        <img class="h-20 bg-white" alt="Firma" [src]="url" />
      }
    </div>

    <p-dialog header="Un formulario" [modal]="true" [(visible)]="debajo">
      <ng-template #content><input aria-label="A medio escribir" class="rounded border p-2" value="A medias" /></ng-template>
    </p-dialog>
    @if (dentro()) {
      <mv-top-dialog header="Nada lo cubre" [closable]="!fijo()" [dismissable]="true" (closed)="dentro.set(false)">
        <div class="space-y-4 px-6 pb-6">
          <label class="flex items-center gap-2">
            <input type="checkbox" [checked]="fijo()" (change)="fijo.set(!fijo())" /> No se puede cerrar
          </label>
          <div class="flex gap-3">
            <p-button label="Mensaje" severity="secondary" (onClick)="messages.success('Guardado', 'Se puede cerrar.', { sticky: true })" />
            <p-button label="Pregunta" severity="secondary" (onClick)="ask()" />
          </div>
          <p data-testid="respuesta">{{ respuesta() }}</p>
        </div>
      </mv-top-dialog>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediosSection {
  protected readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  protected readonly dentro = signal(false);
  /**
   * Bound both ways, so the form dialog clears it itself on closing.
   */
  protected readonly debajo = signal(false);
  /**
   * Inverted in the template: true makes the dialog not closable. The checkbox sits inside that
   * dialog, so it can be unlocked from there.
   */
  protected readonly fijo = signal(false);
  protected readonly respuesta = signal('');
  protected readonly foto = signal('');
  protected readonly nota = signal('');
  /**
   * Holds the address used as the image source; empty hides the image. The erase button clears
   * both the canvas and this signal, as the image depends on the signal alone.
   */
  protected readonly firma = signal('');
  /**
   * While recording() is true the template offers stop and cancel, and the record button
   * otherwise.
   */
  protected readonly voz = voiceRecorder({ longest: 20 });

  /**
   * Called right after debajo is set, so the form dialog opens first and the top dialog lands over
   * it 1.5 seconds later, leaving time to put the focus in the form.
   */
  protected later(): void {
    setTimeout(() => {
      this.dentro.set(true);
    }, 1500);
  }

  /**
   * The previous answer stays on screen until the question is settled. Any falsy result counts as
   * No.
   */
  protected async ask(): Promise<void> {
    this.respuesta.set(
      (await this.questions.ask({ header: '¿Seguro?', message: ['Se pregunta ', { bold: 'aquí mismo' }, '.'] })) ? 'Sí' : 'No',
    );
  }

  protected async reduce(photo: File | undefined): Promise<void> {
    // The template passes the first chosen file, which is undefined for an empty list; the earlier
    // text then stays.
    if (!photo) return;
    try {
      const small = await reducePhoto(photo, { side: 1280 });
      // Decodes the reduced file again, so the text gives its real size and type, not the ones
      // asked for. It also shows that the result can be read.
      const { width, height } = await createImageBitmap(small);
      this.foto.set(`${width} × ${height}, ${small.type}`);
    } catch {
      // Reached when either the reduction or the decoding fails.
      this.foto.set('No es una imagen que se pueda leer.');
    }
  }

  /**
   * Clears the old note first, so an earlier result is not taken for the new one.
   */
  protected async record(): Promise<void> {
    this.nota.set('');
    try {
      // Waits for the whole recording, so the method is still pending while the stop and cancel
      // buttons are shown.
      const note = await this.voz.record();
      // No note means that it was discarded. A sound with a size of exactly 1024 still counts as
      // too short.
      this.nota.set(note ? `${note.seconds} s, ${note.format}, ${note.sound.size > 1024 ? 'con sonido' : 'muy corta'}` : 'Descartada');
    } catch (error) {
      // NoMicrophone gets its own text; any other error falls under the general one.
      this.nota.set(error instanceof NoMicrophone ? 'Sin micrófono' : 'No se pudo grabar');
    }
  }
}
