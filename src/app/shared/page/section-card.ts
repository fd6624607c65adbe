import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { countBehind } from '@core/lists/list-face';
import type { ListView } from '@core/lists/list-view';

/** A section of a sheet: its title, its actions (buttons in the content) and what it holds. */
@Component({
  selector: 'mv-section-card',
  template: `
    <section>
      <header class="mb-3 flex flex-wrap items-center gap-3">
        <h3 class="min-w-0 flex-1 basis-40 text-base font-semibold tracking-tight text-surface-900 dark:text-surface-0">
          @if (icon()) {
            <i class="pi {{ icon() }} mr-1.5 text-sm text-primary" aria-hidden="true"></i>
          }
          {{ title() + count() }}
        </h3>
        <ng-content select="p-button" />
      </header>
      <ng-content />
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SectionCard {
  readonly title = input.required<string>();
  readonly icon = input('');
  /** The list whose rows the title counts, once they are known. */
  readonly counts = input<Pick<ListView, 'total' | 'face'>>();

  protected readonly count = computed(() => {
    const list = this.counts();
    return list ? countBehind(list) : '';
  });
}
