import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Small pictures, each of which opens in a tab of its own: the dialog stays as it is. */
@Component({
  selector: 'mv-miniaturas',
  template: `
    @for (url of urls(); track $index) {
      <a
        target="_blank"
        rel="noopener"
        class="block size-16 overflow-hidden rounded-lg border border-surface-200 dark:border-surface-700"
        [href]="url"
        [attr.aria-label]="'Abrir la foto ' + ($index + 1)"
      >
        <img class="size-full object-cover" loading="lazy" alt="" [src]="url" />
      </a>
    }
  `,
  host: { class: 'mt-2 flex flex-wrap gap-2 empty:hidden' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Miniaturas {
  readonly urls = input<readonly string[] | null | undefined>([]);
}
