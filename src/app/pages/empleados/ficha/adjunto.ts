import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { fileExtFromUrl, fileNameFromUrl, isImageUrl } from '@core/files/file-url';
import { Ficha } from './ficha';

/** A stored file of a record: a picture opens in the file's viewer, anything else in a tab of its own. */
@Component({
  selector: 'mv-adjunto',
  template: `
    @if (image()) {
      <button type="button" class="adjunto" [title]="title()" (click)="ficha.openAttachment(url())">
        <img [src]="url()" alt="" loading="lazy" class="size-8 rounded object-cover" /><i class="pi pi-eye text-xs" aria-hidden="true"></i
        >{{ imageLabel() }}
      </button>
    } @else {
      <a class="adjunto" target="_blank" rel="noopener" [href]="url()" [title]="name()"
        ><i class="pi pi-file text-xs" aria-hidden="true"></i>{{ byName() ? name() : label() + ending() }}</a
      >
    }
  `,
  styles: `
    @reference '../../../../styles.css';
    .adjunto {
      @apply inline-flex max-w-full cursor-pointer items-center gap-2 rounded-lg border border-surface-200 px-2.5 py-1.5 text-sm text-primary hover:bg-surface-50 dark:border-surface-700 dark:hover:bg-surface-800;
    }
  `,
  host: { class: 'inline-block max-w-full' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Adjunto {
  readonly url = input.required<string>();
  /** "Adjunto": shown with the file's ending. */
  readonly label = input('Adjunto');
  readonly imageLabel = input('Ver imagen');
  readonly title = input('Ver imagen');
  /** Shows what the file is called instead. */
  readonly byName = input(false);

  protected readonly ficha = inject(Ficha);
  protected readonly image = computed(() => isImageUrl(this.url()));
  protected readonly name = computed(() => fileNameFromUrl(this.url()));
  protected readonly ending = computed(() => fileExtFromUrl(this.url()));
}
