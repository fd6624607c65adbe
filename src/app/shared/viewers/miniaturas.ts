import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/**
 * Small pictures, each of which opens in a tab of its own: the page stays as it is.
 *
 *   <mv-miniaturas [urls]="reporte.fotos" [width]="84" />
 */
@Component({
  selector: 'mv-miniaturas',
  template: `
    @for (url of urls(); track $index) {
      <a
        target="_blank"
        rel="noopener"
        class="block overflow-hidden rounded-lg border border-surface-200 dark:border-surface-700"
        [style.width.px]="width()"
        [style.height.px]="height()"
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
  /** Pixels. */
  readonly width = input(64);
  readonly height = input(64);
}
