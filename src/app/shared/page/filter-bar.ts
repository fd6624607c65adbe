import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FailedReads } from '@core/lists/failed-reads';
import { FilteredList } from '@core/lists/list-view';
import { IconField } from 'primeng/iconfield';
import { InputIcon } from 'primeng/inputicon';
import { InputText } from 'primeng/inputtext';

/**
 * The search box of a list and, in its content, the list's filters. On a phone they share lines.
 * Enter asks at once; the browser's own `search` event, which would follow it, is left to the box's cross.
 *
 *   <mv-filter-bar [list]="lista" search="Buscar por nombre o NIT…" reload="Recargar">
 *     <p-select placeholder="Estado" … [ngModel]="lista.filters().estado" (ngModelChange)="lista.filter({ estado: $event })" />
 *   </mv-filter-bar>
 */
@Component({
  selector: 'mv-filter-bar',
  imports: [IconField, InputIcon, InputText],
  template: `
    @if (search(); as hint) {
      <p-iconfield class="min-w-60 flex-1">
        <p-inputicon class="pi pi-search" />
        <input
          #box
          pInputText
          type="search"
          class="w-full"
          autocomplete="off"
          enterkeyhint="search"
          [attr.aria-label]="hint"
          [placeholder]="hint"
          [value]="list().search()"
          (input)="list().type(box.value)"
          (keydown.enter)="$event.preventDefault(); list().searchNow()"
          (search)="box.value || list().searchNow()"
        />
      </p-iconfield>
    }
    <ng-content />
    @if (reload(); as label) {
      <button
        type="button"
        class="grid size-9 shrink-0 place-items-center rounded-lg text-surface-500 hover:bg-surface-100 dark:text-surface-400 dark:hover:bg-surface-800"
        [attr.aria-label]="label"
        [title]="label"
        (click)="readAgain()"
      >
        <i class="pi pi-refresh" [class.pi-spin]="list().busy()" aria-hidden="true"></i>
      </button>
    }
  `,
  host: {
    class:
      'flex flex-wrap items-center gap-2 p-3 [:where(&>p-select)]:min-w-36 [:where(&>p-select)]:flex-1 sm:[:where(&>p-select)]:max-w-52',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FilterBar {
  readonly list = input.required<FilteredList>();
  /** The hint in the search box; without one there is no box. */
  readonly search = input('');
  /** Name of the button that reads the list again; without one there is no button. */
  readonly reload = input('');

  private readonly failures = inject(FailedReads);

  protected readAgain(): void {
    this.list().reload();
    this.failures.readAgain();
  }
}
