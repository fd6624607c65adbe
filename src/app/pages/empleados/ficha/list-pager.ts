import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { ListView } from '@core/lists/list-view';
import { Paginator } from 'primeng/paginator';

/** Pages below rows that are no table, once there are more than one holds. */
@Component({
  selector: 'mv-list-pager',
  imports: [Paginator],
  template: `
    @if (list().total() > list().size()) {
      <p-paginator [first]="list().first()" [rows]="list().size()" [totalRecords]="list().total()" (onPageChange)="list().table($event)" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListPager {
  readonly list = input.required<ListView>();
}
