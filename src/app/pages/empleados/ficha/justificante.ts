/*
 * Shows a link to a stored file, working out everything but the label from the address. Images
 * appear as a lazily loaded thumbnail of themselves; whatever isImageUrl does not recognise gets
 * the PDF icon and the word PDF. Projected content lands after the anchor, not inside it, so a
 * click on it does not open the file.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { fileExtFromUrl, fileNameFromUrl, isImageUrl } from '@core/files/file-url';

/** A stored proof on a line of its own, opened in another tab; what can be done with it is the content. */
@Component({
  selector: 'mv-justificante',
  template: `
    <a target="_blank" rel="noopener" class="group flex min-w-0 flex-1 items-center gap-3" [href]="url()" [title]="name() || label()">
      @if (image()) {
        <img [src]="url()" alt="" loading="lazy" class="size-9 shrink-0 rounded-md object-cover" />
      } @else {
        <span class="grid size-9 shrink-0 place-items-center rounded-md bg-red-50 text-red-600 dark:bg-red-400/10 dark:text-red-300"
          ><i class="pi pi-file-pdf" aria-hidden="true"></i
        ></span>
      }
      <span class="min-w-0">
        <span class="block truncate font-medium text-primary group-hover:underline">{{ label() }}{{ ending() }}</span>
        <span class="block text-xs text-surface-500 dark:text-surface-400">{{ image() ? 'Imagen' : 'PDF' }} · click para abrir</span>
      </span>
    </a>
    <ng-content />
  `,
  host: { class: 'flex items-center gap-3 py-1.5 text-sm' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Justificante {
  readonly url = input.required<string>();
  readonly label = input.required<string>();

  protected readonly image = computed(() => isImageUrl(this.url()));
  /**
   * Serves as the tooltip; an empty name falls back to the label.
   */
  protected readonly name = computed(() => fileNameFromUrl(this.url()));
  /**
   * Joined to the label without a space, so any separator has to come with the ending itself.
   */
  protected readonly ending = computed(() => fileExtFromUrl(this.url()));
}
