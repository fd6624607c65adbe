import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** The frame of pages that outsiders open from a link: the company's mark, a title, a card. */
@Component({
  selector: 'mv-public-frame',
  template: `
    <div class="px-4 py-8 sm:py-14">
      <main class="mx-auto max-w-2xl">
        <div class="mb-6 flex items-center gap-3">
          <img src="/assets/brand/logo.svg" alt="Marovia" width="40" height="40" />
          <div>
            <h1 class="text-xl font-semibold tracking-tight text-surface-900 dark:text-surface-0">{{ title() }}</h1>
            @if (help()) {
              <p class="text-sm text-surface-500 dark:text-surface-400">{{ help() }}</p>
            }
          </div>
        </div>
        <div class="card p-5 sm:p-8"><ng-content /></div>
      </main>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PublicFrame {
  readonly title = input.required<string>();
  readonly help = input('');
}
