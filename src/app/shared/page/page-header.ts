import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Title, one line of help, and the page's actions at the right. Help that isn't plain text is an element with `help`. */
@Component({
  selector: 'mv-page-header',
  template: `
    <header class="mb-5 flex flex-wrap items-end gap-4">
      <div class="min-w-64 flex-1 max-sm:basis-full">
        <h1 class="text-2xl font-semibold tracking-tight text-surface-900 dark:text-surface-0">
          @if (icon()) {
            <i class="pi {{ icon() }} mr-1 text-xl text-surface-400 dark:text-surface-500" aria-hidden="true"></i>
          }
          {{ title() }}
        </h1>
        <p class="mt-0.5 text-surface-500 empty:hidden dark:text-surface-400">{{ help() }}<ng-content select="[help]" /></p>
      </div>
      <div class="flex flex-wrap items-center gap-2 empty:hidden"><ng-content /></div>
    </header>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageHeader {
  readonly title = input.required<string>();
  readonly help = input('');
  /** Before the title, where a page has one. */
  readonly icon = input('');
}
