/*
 * Shows the stored picture with buttons to replace or remove it, and a file zone while there is
 * none or an upload is running. It uploads and stores nothing itself: files leave through
 * `chosen`, a removal through `removed`, and the parent answers by changing `url` and `busy`. The
 * file input and a drop on the host go through `take`, while the file zone's choice is passed on
 * directly.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { chosenFiles } from '@core/files/chosen-files';
import { FileZone } from '@shared/fields/file-zone';
import { Button } from 'primeng/button';

/**
 * Fills `accept` for the file dialog. `take` doesn't compare a file with it, so whoever listens to
 * `chosen` has to check kind and size.
 */
export const TIPOS_IMAGEN = ['image/jpeg', 'image/png', 'image/webp', 'image/gif'] as const;

/** The picture of a tip, or the place for one. */
@Component({
  selector: 'mv-imagen-tip',
  imports: [Button, FileZone],
  template: `
    @if (url() && !busy()) {
      <div class="flex flex-wrap items-center gap-3 rounded-xl border border-surface-200 p-3 dark:border-surface-700">
        <img alt="Imagen del tip" class="h-24 w-36 rounded-lg object-cover" [src]="url()" />
        <input #otra type="file" class="hidden" aria-hidden="true" tabindex="-1" [accept]="accept" (change)="take($event)" />
        <p-button type="button" label="Reemplazar" icon="pi pi-refresh" size="small" [outlined]="true" (onClick)="otra.click()" />
        <p-button type="button" label="Quitar" icon="pi pi-trash" size="small" severity="danger" [text]="true" (onClick)="removed.emit()" />
      </div>
    } @else {
      <mv-file-zone
        title="Arrastra o haz click para subir una imagen"
        hint="JPG, PNG, WEBP o GIF — hasta 5MB"
        icon="pi-image"
        busyTitle="Subiendo imagen…"
        [accept]="accept"
        [busy]="busy()"
        [disabled]="busy()"
        (chosen)="chosen.emit($event)"
      />
    }
  `,
  // A picture dropped on the old one takes its place.
  host: { class: 'block', '(dragover)': '$event.preventDefault()', '(drop)': '$event.defaultPrevented || take($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImagenTip {
  /** Address of the stored picture; empty without one. */
  readonly url = input<string | null | undefined>('');
  /** One is on its way. */
  readonly busy = input(false);
  readonly chosen = output<File[]>();
  readonly removed = output();

  protected readonly accept = TIPOS_IMAGEN.join();

  /**
   * Passes on one file at most, and none during an upload. The host skips a drop that is already
   * `defaultPrevented`, so one that the zone has handled isn't emitted twice.
   */
  protected take(event: Event): void {
    const files = chosenFiles(event).slice(0, 1);
    if (files.length && !this.busy()) this.chosen.emit(files);
  }
}
