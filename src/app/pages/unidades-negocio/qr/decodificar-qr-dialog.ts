/*
 * Turns a chosen picture into the text of its code in the browser and then asks the backend what
 * that text stands for. A new photo first clears the dialog, then is read, and a text found in it
 * goes straight on to the backend; the footer button sends the same text again. The template
 * follows the signals, and a result hides an error there, so a failure has to clear the result.
 * One counter of openings is shared by the reading and the request, which lets a slow step notice
 * that it has been overtaken.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, model, signal, untracked } from '@angular/core';
import { Refusals, refusalText } from '@core/api/refusals';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { FileZone } from '@shared/fields/file-zone';
import { DIALOG } from '@shared/page/dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { DatoUn, ListaDatos } from '../lista-datos';
import type { ResultadoDecodificacionQr } from './codigo-qr';
import { readQr } from './imagen-qr';
import { QrService } from './qr-service';

const NOT_DECODED: Refusals = {
  codes: { invalid_cipher: 'El cipher no es válido o está corrupto.' },
  other: 'No fue posible decodificar el QR.',
};
const NO_CODE = 'No se pudo detectar un QR en la imagen. Intentá con una foto más nítida.';
const SHOWN = 80;

/** Tells from a photo of a code where it belongs. The photo is read here; only its text travels. */
@Component({
  selector: 'mv-decodificar-qr-dialog',
  imports: [Button, DIALOG, FileZone, ListaDatos],
  template: `
    <p-dialog
      header="Decodificar QR"
      [(visible)]="visible"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [style]="{ width: '560px', 'max-width': '94vw' }"
    >
      <ng-template #content>
        <p class="mb-3 text-surface-600 dark:text-surface-300">
          Subí una imagen de QR (PNG/JPG) para identificar la UN o el punto de ronda asociado. Funciona con v1 (legacy) y v2 (seguro).
        </p>
        @if (preview(); as address) {
          <img class="mx-auto mb-3 max-h-[220px] rounded-lg" alt="Imagen elegida" [src]="address" />
        }
        <mv-file-zone title="Seleccioná o arrastrá la imagen del QR" accept="image/*" (chosen)="onFile($event[0])" />
        @if (detected()) {
          <p class="mt-3 font-mono text-xs break-all">Detectado: {{ detectedShown() }}</p>
        }
        @if (result()) {
          <mv-lista-datos class="mt-4 block rounded-xl border border-surface-200 px-4 py-2 dark:border-surface-700" [datos]="rows()" />
        } @else if (error()) {
          <p role="alert" class="mt-4 text-red-700 dark:text-red-300">
            <i class="pi pi-times-circle mr-2" aria-hidden="true"></i>{{ error() }}
          </p>
        }
      </ng-template>
      <ng-template #footer>
        <p-button label="Cerrar" severity="secondary" [text]="true" (onClick)="visible.set(false)" />
        <p-button label="Decodificar" icon="pi pi-search" iconPos="right" [loading]="decodificando.busy()" (onClick)="decodificar()" />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DecodificarQrDialog {
  readonly visible = model(false);

  private readonly qr = inject(QrService);
  private readonly messages = inject(Messages);
  /** Another photo, as another opening, makes what was asked before worthless. */
  private readonly photos = new Openings();
  protected readonly decodificando = operation(this.photos);

  protected readonly preview = signal('');
  protected readonly detected = signal('');
  /**
   * For the eye alone: a text of 81 characters shows its first 80 and an ellipsis, while
   * decodificar sends the full one.
   */
  protected readonly detectedShown = computed(() => {
    const text = this.detected();
    return text.length > SHOWN ? `${text.slice(0, SHOWN)}…` : text;
  });
  protected readonly result = signal<ResultadoDecodificacionQr | null>(null);
  protected readonly error = signal('');

  /**
   * The empty object keeps the destructuring from throwing while there is no result; the template
   * shows the rows once there is one.
   */
  protected readonly rows = computed(() => {
    const { version, registered, payload = {} } = this.result() ?? {};
    const found: DatoUn[] = [
      ['Versión', `v${version}${version === 2 ? ' (seguro)' : ' (legacy)'}`],
      ['Registrado', registered ? 'Sí — está en el inventario' : 'No (decodificado pero no encontrado en BD)'],
      ['UN ID', payload.un_id],
      ['Tipo', payload.tipo],
      ['Ronda', payload.nombre_ronda],
      ['Timestamp', payload.ts && new FechaPipe().transform(payload.ts)],
    ];
    // Rows without a text drop out, so a site's code that carries no nombre_ronda gets no "Ronda"
    // row.
    return found.filter(([, text]) => text);
  });

  constructor() {
    // Runs on opening and on closing, but clears on opening alone. The untracked call keeps
    // signals read while clearing from setting the effect off again.
    effect(() => {
      if (this.visible()) untracked(() => this.empty());
    });
  }

  /**
   * Takes undefined too, which is what the template passes when the list of chosen files is empty;
   * the dialog then stays as it was.
   */
  protected async onFile(file: File | undefined): Promise<void> {
    if (!file) return;
    this.empty();
    // Taken after empty(), which has just moved the counter on. Taken before it, the number would
    // be outdated at once and the photo would be dropped below.
    const mine = this.photos.current();
    const address = await dataUrl(file);
    const photo = new Image();
    photo.src = address;
    // A file that is no picture makes decode() reject. Turned into false, it ends in the same
    // message as a picture without a code.
    const readable = await photo.decode().then(
      () => true,
      () => false,
    );
    const text = readable ? await readQr(photo) : null;
    // Reading takes several awaits. If another photo was chosen or the dialog opened again
    // meanwhile, nothing of this one may reach the signals.
    if (mine !== this.photos.current()) return;
    // A picture that opens but holds no code is still shown, beside the message, so that the
    // person sees which one failed.
    if (readable) this.preview.set(address);
    if (text) {
      this.detected.set(text);
      this.decodificar();
    } else {
      this.error.set(NO_CODE);
    }
  }

  protected decodificar(): void {
    const text = this.detected().trim();
    if (!text) {
      this.messages.warn('Falta la imagen', 'Elegí primero una imagen con un código QR.');
      return;
    }
    // The last result stays on screen while the same text is asked again; the answer replaces it
    // or the failure removes it.
    this.error.set('');
    this.decodificando.run(this.qr.decode(text), {
      done: (result, here) => {
        if (here) this.result.set(result);
      },
      failed: (error, here) => {
        if (!here) return;
        this.result.set(null);
        this.error.set(refusalText(NOT_DECODED, error));
      },
    });
  }

  /**
   * The counter moves first, so a reading still under way finds its number outdated and leaves the
   * emptied signals alone.
   */
  private empty(): void {
    this.photos.next();
    this.preview.set('');
    this.detected.set('');
    this.result.set(null);
    this.error.set('');
  }
}

function dataUrl(file: File): Promise<string> {
  return new Promise((resolve) => {
    const reader = new FileReader();
    // Loadend comes after a success and after a failure. A failed read has no string as its result
    // and resolves to an empty address, so onFile isn't left waiting.
    reader.onloadend = () => {
      resolve(typeof reader.result === 'string' ? reader.result : '');
    };
    reader.readAsDataURL(file);
  });
}
