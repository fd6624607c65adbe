/*
 * Uploads chosen pictures and keeps their addresses in a two-way bound list. A choice is cut to
 * the free places, checked for format and size, and sent as one batch; each stored photo then adds
 * its address to the list. A counter of failures tells the method that sent the batch whether to
 * mention the limit afterwards.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, inject, input, model, signal } from '@angular/core';
import { chosenFiles } from '@core/files/chosen-files';
import { IMAGENES, uploadBatch } from '@core/files/upload-batch';
import { Messages } from '@core/messages/messages';
import { ImageViewer } from '@shared/viewers/image-viewer';

/**
 * The photos of a record: small ones that open large, and a tile that uploads more. It holds just their addresses,
 * which the form stores with its record; a save waits for what is on its way:
 *
 *   <mv-photo-gallery scope="medios-tecnologicos/fotos" [max]="8" [(urls)]="fotos" />
 *   await this.galeria()?.settled();
 */
@Component({
  selector: 'mv-photo-gallery',
  imports: [ImageViewer],
  templateUrl: './photo-gallery.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoGallery {
  readonly urls = model<readonly string[]>([]);
  readonly scope = input.required<string>();
  readonly max = input(10);
  readonly maxMB = input(5);
  readonly readonly = input(false, { transform: booleanAttribute });
  readonly addLabel = input('Agregar foto');
  readonly hint = input('');

  private readonly messages = inject(Messages);
  /**
   * Only compared before and after a batch; it is never reset.
   */
  private failures = 0;
  protected readonly subida = uploadBatch({
    scope: () => this.scope(),
    stopAtFailure: true,
    add: ({ url }) => {
      // A new array each time, because a signal given the same array again tells nobody of a
      // change.
      this.urls.update((urls) => [...urls, url]);
    },
    texts: {
      failed: () => {
        this.failures++;
        return ['No se pudo subir', 'Revisa la conexión e inténtalo de nuevo.'];
      },
    },
  });
  /** Once nothing is on its way; fails when a photo wasn't stored. */
  readonly settled = this.subida.settled;

  protected readonly visorAbierto = signal(false);
  protected readonly visorIndice = signal(0);

  protected alSeleccionar(event: Event): void {
    void this.subir(chosenFiles(event));
  }

  private async subir(files: readonly File[]): Promise<void> {
    // A choice made while a batch is on its way is dropped: the room below is worked out from
    // stored photos only.
    if (!files.length || this.subida.busy()) return;
    const room = this.max() - this.urls().length;
    if (room <= 0) {
      this.messages.warn('Tope alcanzado', `Máximo ${this.max()} fotos.`);
      return;
    }
    const failuresBefore = this.failures;
    // The cut comes before the check, so a rejected file still takes a place: with room for 2 and
    // three files, the third isn't looked at even if the first is refused.
    const valid = files.slice(0, room).filter((file) => this.esValida(file));
    if (!valid.length) return;
    await this.subida.send(valid);
    // The limit is mentioned only when files were left over and no failure was told during this
    // batch.
    if (files.length <= room || this.failures > failuresBefore) return;
    this.messages.info('Tope alcanzado', `Solo caben ${room} ${room === 1 ? 'foto más' : 'fotos más'}.`);
  }

  private esValida({ name, type, size }: File): boolean {
    if (!IMAGENES.some((known) => known === type)) {
      this.messages.warn('Formato no válido', `${name}: solo PNG, JPG o WEBP.`);
      return false;
    }
    // With the default of 5 the limit is 5,242,880 bytes; a file of exactly that size passes.
    if (size > this.maxMB() * 1024 * 1024) {
      this.messages.warn('Archivo muy grande', `${name}: máximo ${this.maxMB()}MB.`);
      return false;
    }
    return true;
  }

  protected quitar(index: number): void {
    // Goes by position, so of two equal addresses only the chosen one leaves the list.
    this.urls.update((urls) => urls.filter((_, other) => other !== index));
  }

  protected abrirVisor(index: number): void {
    this.visorIndice.set(index);
    this.visorAbierto.set(true);
  }
}
