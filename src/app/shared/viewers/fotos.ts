import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

/** Square thumbnails, each of which opens its picture. What stands in its content comes first, such as videos. */
@Component({
  selector: 'mv-fotos',
  template: `
    <ng-content />
    @for (url of urls(); track $index) {
      <button
        type="button"
        class="aspect-square cursor-zoom-in overflow-hidden rounded-[10px] bg-surface-100 transition-transform hover:scale-[1.03] dark:bg-surface-800"
        [attr.aria-label]="'Ver foto ' + ($index + 1)"
        (click)="abrir.emit($index)"
      >
        <img class="size-full object-cover" loading="lazy" [src]="url" [alt]="alt()" />
      </button>
    }
  `,
  host: { class: 'grid grid-cols-[repeat(auto-fill,minmax(5.5rem,1fr))] gap-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Fotos {
  readonly urls = input<readonly string[] | null | undefined>([]);
  readonly alt = input('evidencia');
  /** Place of the picture in the list. */
  readonly abrir = output<number>();
}
