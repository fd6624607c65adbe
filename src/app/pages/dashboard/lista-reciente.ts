/*
 * Frames a few rows as a card: a header with a link to the whole list, and below it either the
 * rows that the parent projects or a panel that says there are none. The parent chooses between
 * the two through `empty`, as the component doesn't look at what it is given. The rows land inside
 * a ul and so have to be li elements.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { EmptyPanel } from '@shared/page/empty-panel';

/** A short list with the way to the whole one. Its rows are content. */
@Component({
  selector: 'mv-lista-reciente',
  imports: [EmptyPanel, RouterLink],
  template: `
    <section class="card flex h-full flex-col">
      <header class="flex items-start gap-3 border-b border-surface-200 px-5 py-4 dark:border-surface-800">
        <div class="min-w-0 flex-1">
          <h2 class="font-semibold tracking-tight text-surface-900 dark:text-surface-0">{{ title() }}</h2>
          <p class="text-xs text-surface-500 dark:text-surface-400">{{ help() }}</p>
        </div>
        <a
          [routerLink]="link()"
          [attr.aria-label]="'Ver todas: ' + title()"
          class="-mr-2 flex shrink-0 items-center gap-1.5 rounded-md px-2 py-1 text-sm font-medium {{
            danger()
              ? 'text-red-600 hover:bg-red-50 dark:text-red-400 dark:hover:bg-red-400/10'
              : 'text-primary hover:bg-primary-50 dark:hover:bg-primary-400/10'
          }}"
          >Ver todas<i class="pi pi-arrow-right text-xs" aria-hidden="true"></i
        ></a>
      </header>
      @if (empty()) {
        <mv-empty-panel class="my-auto" [icon]="emptyIcon()" [text]="emptyText()" [help]="emptyHelp()" />
      } @else {
        <ul class="divide-y divide-surface-100 dark:divide-surface-800">
          <ng-content />
        </ul>
      }
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListaReciente {
  /**
   * Also part of the link's aria-label, because "Ver todas" alone would sound the same for several
   * lists on one screen.
   */
  readonly title = input.required<string>();
  readonly help = input.required<string>();
  readonly link = input.required<string>();
  readonly danger = input(false);
  /**
   * Has to agree with the projected rows. With true they are not placed, though the parent has
   * still created them; with false and no rows, a bare ul is left.
   */
  readonly empty = input.required<boolean>();
  readonly emptyIcon = input('pi-info-circle');
  readonly emptyText = input.required<string>();
  readonly emptyHelp = input.required<string>();
}
