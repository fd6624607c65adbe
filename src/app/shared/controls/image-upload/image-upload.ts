import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
  signal,
} from '@angular/core';
import { UploadScope } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { fetchedPart } from '@core/fetched-part';
import { chosenFiles } from '@core/files/chosen-files';
import { Uploads } from '@core/files/uploads';
import { Messages } from '@core/messages/messages';
import { Button } from 'primeng/button';
import { CropDialog } from './crop-dialog';
import { detectAlpha, extended, readPicture } from './picture';

const NOT_STORED = { other: 'Verifica el tamaño y formato e intenta nuevamente.' };

interface Picture {
  source: File;
  hasAlpha: boolean;
}

/**
 * A form's single picture: chosen or dropped, cut to shape where the form wants it, uploaded, and held as the
 * address of the stored file. `uploading` tells a save to wait.
 */
@Component({
  selector: 'mv-image-upload',
  imports: [Button, CropDialog],
  templateUrl: './image-upload.html',
  host: {
    class: 'block',
    // A file that misses the field would otherwise take the place of the page, and of what was typed there.
    '(dragover)': 'onDragOver($event)',
    '(dragleave)': 'dragOver.set(false)',
    '(drop)': 'onFileSelected($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageUpload {
  /** Address of the stored picture; empty without one. */
  readonly value = model<string | null | undefined>('');
  readonly scope = input<UploadScope>('misc');
  readonly maxSizeMB = input(5);
  readonly label = input('');
  readonly crop = input(false);
  /** Width of the crop divided by its height. */
  readonly aspect = input(1);
  readonly uploaded = output<string>();

  private readonly uploads = inject(Uploads);
  private readonly messages = inject(Messages);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private startedHere = false;

  /** In steps, not by the transfer: 0 while nothing is under way. */
  protected readonly progress = signal(0);
  readonly uploading = computed(() => this.progress() > 0);
  protected readonly reading = signal(false);
  protected readonly dragOver = signal(false);
  protected readonly toCrop = signal<Picture | null>(null);
  protected readonly cropper = fetchedPart({
    load: () => import('./crop-dialog'),
    when: this.toCrop,
    failed: () => {
      this.cancelCrop();
    },
  });

  protected onDragOver(event: DragEvent): void {
    event.preventDefault();
    this.dragOver.set(true);
  }

  protected onFileSelected(event: Event): void {
    this.dragOver.set(false);
    void this.handleFile(chosenFiles(event)[0]);
  }

  protected async handleFile(file: File | undefined): Promise<void> {
    if (!file || this.uploading() || this.reading()) return;
    this.startedHere = this.host.contains(document.activeElement);
    if (!file.type.startsWith('image/')) {
      this.refuse();
      return;
    }
    if (!file.size) {
      this.messages.error('Archivo vacío', `${file.name} no tiene contenido.`);
      return;
    }
    if (file.size > this.maxSizeMB() * 1024 * 1024) {
      this.messages.error('Archivo muy grande', `Máximo ${this.maxSizeMB()} MB`);
      return;
    }
    // A crop uploads nothing yet, but a large photograph takes a moment to open.
    if (this.crop()) this.reading.set(true);
    else this.progress.set(10);
    const picture = await this.open(file).catch(() => null);
    if (this.destroyRef.destroyed) return;
    this.reading.set(false);
    this.progress.set(0);
    if (!picture) this.refuse();
    else if (this.crop()) this.toCrop.set(picture);
    else await this.upload(file);
  }

  protected cancelCrop(): void {
    this.toCrop.set(null);
    this.giveFocusBack();
  }

  protected refuse(): void {
    this.cancelCrop();
    this.messages.error('Archivo inválido', 'Selecciona una imagen');
  }

  protected async upload(file: File): Promise<void> {
    this.toCrop.set(null);
    this.progress.set(40);
    const [address, failure] = await this.uploads.send(this.scope(), file).then(
      ({ url }) => [url, null] as const,
      (error: unknown) => ['', error] as const,
    );
    if (this.destroyRef.destroyed) return;
    this.progress.set(0);
    this.giveFocusBack();
    if (address) this.keep(address);
    else this.messages.error('No se pudo subir la imagen', refusalText(NOT_STORED, failure));
  }

  protected clear(): void {
    this.startedHere = true;
    this.giveFocusBack();
    this.keep('');
  }

  /** What the cropper needs of the file, or nothing when it holds no picture, whatever it calls itself. */
  private async open(file: File): Promise<Picture | null> {
    const image = await readPicture(file);
    if (!image || !this.crop()) return image && { source: file, hasAlpha: false };
    const hasAlpha = detectAlpha(image, file.type);
    const source = await extended(image, this.aspect(), hasAlpha);
    return source && { source, hasAlpha };
  }

  /** The pressed button is gone, or was locked meanwhile: whoever works with the keyboard goes on from here. */
  private giveFocusBack(): void {
    const focus = (): void => {
      if (this.startedHere && document.activeElement === document.body) this.host.querySelector('button')?.focus({ preventScroll: true });
    };
    afterNextRender(focus, { injector: this.injector });
  }

  private keep(address: string): void {
    this.value.set(address);
    this.uploaded.emit(address);
  }
}
