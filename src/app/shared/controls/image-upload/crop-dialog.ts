/*
 * Shows a picture in a cropper inside a modal dialog and hands back the part that was framed. The
 * picture goes to the cropper, which enables the confirm button once it is ready; confirming asks
 * it for a blob, and that blob leaves as a named `File` through `cropped`. Closing or cancelling
 * emits `leave`, a picture that can't be loaded emits `unreadable`. The dialog's visibility is
 * fixed to true, so it doesn't close itself: whoever shows it has to remove it after these events.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal, viewChild } from '@angular/core';
import { Messages } from '@core/messages/messages';
import { DIALOG } from '@shared/page/dialog';
import { ImageCropperComponent, LoadedImage } from 'ngx-image-cropper';
import { Button } from 'primeng/button';

/** Cuts a picture to a fixed shape. */
@Component({
  selector: 'mv-crop-dialog',
  imports: [Button, DIALOG, ImageCropperComponent],
  template: `
    <p-dialog
      header="Recortar imagen"
      [visible]="true"
      (visibleChange)="leave.emit()"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [style]="{ width: '560px', 'max-width': '94vw' }"
    >
      <ng-template #content>
        <p class="mb-3 text-sm text-surface-500 dark:text-surface-400">Arrastra los bordes para encuadrar la imagen y confirma.</p>
        <div class="mv-checkerboard flex min-h-40 justify-center overflow-hidden rounded-lg">
          <image-cropper
            class="mv-cropper"
            cropperFrameAriaLabel="Encuadre"
            output="blob"
            [autoCrop]="false"
            [style.width.px]="380 * aspect()"
            [imageFile]="source()"
            [maintainAspectRatio]="true"
            [aspectRatio]="aspect()"
            [resizeToWidth]="cropResizeWidth()"
            [format]="outputFormat()"
            [imageQuality]="92"
            [backgroundColor]="hasAlpha() ? undefined : '#ffffff'"
            (imageLoaded)="release($event)"
            (cropperReady)="ready.set(true)"
            (loadImageFailed)="unreadable.emit()"
          />
        </div>
      </ng-template>
      <ng-template #footer>
        <p-button label="Cancelar" severity="secondary" [text]="true" (onClick)="leave.emit()" />
        <p-button label="Usar esta imagen" icon="pi pi-check" [disabled]="!ready()" [loading]="cutting()" (onClick)="confirmCrop()" />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CropDialog {
  /** Already as wide and high as the frame can get. */
  readonly source = input.required<File>();
  /**
   * Decides format, background, file name and type together: PNG with transparency kept, or JPEG
   * on white.
   */
  readonly hasAlpha = input.required<boolean>();
  readonly aspect = input.required<number>();
  readonly cropped = output<File>();
  readonly unreadable = output();
  readonly leave = output();

  private readonly messages = inject(Messages);
  private readonly cropper = viewChild(ImageCropperComponent);

  protected readonly ready = signal(false);
  protected readonly cutting = signal(false);
  /**
   * Width of the result in pixels; the height follows from the aspect. Aspect 1 gives 512 × 512,
   * aspect 2 gives 1024 × 512.
   */
  protected readonly cropResizeWidth = computed(() => (this.aspect() === 1 ? 512 : 1024));
  protected readonly outputFormat = computed(() => (this.hasAlpha() ? 'png' : 'jpeg'));

  protected async confirmCrop(): Promise<void> {
    this.cutting.set(true);
    // A cropper that isn't there and a crop that is rejected both end without a result, so
    // `cutting` is reset and the warning below covers either case.
    const result = await Promise.resolve(this.cropper()?.crop('blob')).catch(() => null);
    this.cutting.set(false);
    if (!result?.blob) {
      this.messages.warn('Sin recorte', 'Ajusta el encuadre y reintenta.');
      return;
    }
    // The blob stays usable after its address is revoked, and it is all that is passed on.
    if (result.objectUrl) URL.revokeObjectURL(result.objectUrl);
    // Has to agree with `outputFormat`, or the file would claim a type that its bytes don't have.
    const [name, type] = this.hasAlpha() ? ['photo.png', 'image/png'] : ['photo.jpg', 'image/jpeg'];
    this.cropped.emit(new File([result.blob], name, { type }));
  }

  /** The cropper keeps its picture, but never gives the address back. */
  protected release({ original }: LoadedImage): void {
    URL.revokeObjectURL(original.objectUrl);
  }
}
