import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { ListView } from '@core/lists/list-view';
import { groupedNumber } from '@core/names/words';
import { Button } from 'primeng/button';

/**
 * Page by page through a list whose page size is the backend's own. It stands below the table, which gets the list
 * without further pages:
 *
 *   protected readonly tabla = onePage(this.lista);
 *
 *   <mv-page-steps many="procesos" [list]="lista" />
 */
@Component({
  selector: 'mv-page-steps',
  imports: [Button],
  template: `
    <p-button
      icon="pi pi-chevron-left"
      ariaLabel="Página anterior"
      severity="secondary"
      [text]="true"
      [disabled]="page() === 0"
      (onClick)="go(page() - 1)"
    />
    <span class="tabular text-sm" role="status">Página {{ page() + 1 }} · {{ total() }} {{ many() }}</span>
    <p-button
      icon="pi pi-chevron-right"
      ariaLabel="Página siguiente"
      severity="secondary"
      [text]="true"
      [disabled]="(page() + 1) * list().size() >= list().total()"
      (onClick)="go(page() + 1)"
    />
  `,
  host: { class: 'flex items-center justify-center gap-3 p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageSteps {
  readonly list = input.required<Pick<ListView, 'first' | 'size' | 'total' | 'table'>>();
  /** What is counted: "prospectos". */
  readonly many = input.required<string>();

  protected readonly page = computed(() => Math.floor(this.list().first() / this.list().size()));
  protected readonly total = computed(() => groupedNumber(this.list().total()));

  protected go(page: number): void {
    const size = this.list().size();
    this.list().table({ first: page * size, rows: size });
  }
}

/** The list as a table shows it that has no paginator of its own. */
export const onePage = <Row>(list: ListView<Row>): ListView<Row> => ({ ...list, total: list.size });
