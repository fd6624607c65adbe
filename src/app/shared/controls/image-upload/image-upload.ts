import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, input, model, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ApiService, ArchivoSubido, UploadScope } from '@core/api/api-service';
import { Messages } from '@core/messages/messages';
import { Button } from 'primeng/button';
import { CropDialog } from './crop-dialog';
import { detectAlpha, extended, readPicture } from './picture';

type Address = Partial<Record<'url' | 'publicUrl' | 'location' | 'publicURL', string | null>>;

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
    '(drop)': 'onDrop($event)',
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

  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly destroyRef = inject(DestroyRef);

  /** In steps, not by the transfer: 0 while nothing is under way. */
  protected readonly progress = signal(0);
  readonly uploading = computed(() => this.progress() > 0);
  protected readonly reading = signal(false);
  protected readonly dragOver = signal(false);
  protected readonly toCrop = signal<{ source: File; hasAlpha: boolean } | null>(null);

  protected onDragOver(event: DragEvent): void {
    event.preventDefault();
    this.dragOver.set(true);
  }

  protected onDrop(event: DragEvent): void {
    event.preventDefault();
    this.dragOver.set(false);
    void this.handleFile(event.dataTransfer?.files[0]);
  }

  protected onFileSelected(chooser: HTMLInputElement): void {
    const file = chooser.files?.[0];
    void this.handleFile(file);
    // The same file may be chosen again.
    chooser.value = '';
  }

  protected async handleFile(file: File | undefined): Promise<void> {
    if (!file || this.uploading() || this.reading()) return;
    if (!file.type.startsWith('image/')) {
      this.refuse();
      return;
    }
    if (file.size > this.maxSizeMB() * 1024 * 1024) {
      this.messages.error('Archivo muy grande', `Máximo ${this.maxSizeMB()} MB`);
      return;
    }
    // A crop uploads nothing yet, but a large photograph takes a moment to open.
    if (this.crop()) this.reading.set(true);
    else this.progress.set(10);
    const image = await readPicture(file);
    const hasAlpha = !!image && detectAlpha(image, file.type);
    const source = image && this.crop() ? await extended(image, this.aspect(), hasAlpha) : image && file;
    if (this.destroyRef.destroyed) return;
    this.reading.set(false);
    this.progress.set(0);
    if (!source) this.refuse();
    else if (this.crop()) this.toCrop.set({ source, hasAlpha });
    else this.upload(file);
  }

  protected refuse(): void {
    this.toCrop.set(null);
    this.messages.error('Archivo inválido', 'Selecciona una imagen');
  }

  protected upload(file: File): void {
    this.toCrop.set(null);
    this.progress.set(40);
    this.api
      .upload(this.scope(), file)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (answer: ArchivoSubido & Address) => {
          const address = answer.url || answer.publicUrl || answer.location || answer.publicURL;
          this.progress.set(0);
          if (address) this.keep(address);
          else this.fail();
        },
        error: () => {
          this.progress.set(0);
          this.fail();
        },
      });
  }

  protected clear(): void {
    this.keep('');
  }

  private keep(address: string): void {
    this.value.set(address);
    this.uploaded.emit(address);
  }

  private fail(): void {
    this.messages.error('No se pudo subir la imagen', 'Verifica el tamaño y formato e intenta nuevamente.');
  }
}
