import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  Directive,
  ElementRef,
  inject,
  input,
  signal,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { firstRows } from '@core/lists/first-rows';
import { ListView } from '@core/lists/list-view';
import { FOCUSABLE } from '@core/lost-focus';
import { Paginator } from 'primeng/paginator';
import { AfterPaint } from './after-paint';
import { ListEmpty, ListFaces } from './list-faces';
import { NearEnd } from './near-end';

export interface RowContext<Row> {
  $implicit: Row;
  index: number;
}

/** The row of titles: `<tr *mvHead>`. */
@Directive({ selector: '[mvHead]' })
export class ListHead {
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}

/** A row, and the list from which it comes: `<tr *mvRow="let empleado of lista">`. */
@Directive({ selector: '[mvRow]' })
export class ListRow<Row> {
  readonly mvRowOf = input.required<ListView<Row>>();
  readonly template = inject<TemplateRef<RowContext<Row>>>(TemplateRef);

  static ngTemplateContextGuard<Row>(_row: ListRow<Row>, _context: unknown): _context is RowContext<Row> {
    return true;
  }
}

/**
 * The table of a list, with its four faces and its paginator. Rows are plain cells: light enough for a
 * hundred of them. Where there are more on one page, the others come as somebody scrolls on.
 *
 *   <mv-list-table empty="No hay empleados" minWidth="56rem" [sizes]="[20, 50, 100]">
 *     <tr *mvHead><th mvSort="apellidos">Empleado</th><th>Cargo</th></tr>
 *     <tr *mvRow="let empleado of lista"><td>{{ empleado.nombres }}</td><td>{{ empleado.cargo }}</td></tr>
 *     <p-button *mvEmpty label="Nuevo empleado" (onClick)="crear()" />
 *   </mv-list-table>
 */
@Component({
  selector: 'mv-list-table',
  imports: [AfterPaint, ListFaces, NearEnd, NgTemplateOutlet, Paginator],
  template: `
    <mv-list-faces
      [of]="list()"
      [face]="list().face()"
      [idle]="idle()"
      [empty]="empty()"
      [emptyHelp]="emptyHelp()"
      [noMatch]="noMatch()"
      [wayOn]="wayOn()?.template"
      [icon]="icon()"
      [failed]="failed()"
    >
      <ng-template>
        <div
          #scroller
          class="relative overflow-x-auto rounded-t-xl last:rounded-b-xl"
          [attr.tabindex]="plain() ? 0 : null"
          [attr.role]="plain() ? 'region' : null"
          [attr.aria-label]="plain() ? label() || 'Tabla' : null"
        >
          <table class="list-table" [style.min-width]="minWidth()" [attr.aria-label]="label() || null" [attr.aria-busy]="waiting()">
            <thead>
              <ng-container [ngTemplateOutlet]="head()?.template ?? null" />
            </thead>
            <tbody [class.list-busy]="waiting()">
              @for (row of drawn.rows(); track keyOf(row, $index); let index = $index) {
                <ng-container [ngTemplateOutlet]="rowTemplate().template" [ngTemplateOutletContext]="{ $implicit: row, index }" />
              }
            </tbody>
          </table>
        </div>
        @if (drawn.more()) {
          <div (mvNearEnd)="drawn.drawOn()"></div>
        }
        @if (paged()) {
          <div class="min-h-14">
            <p-paginator
              *mvAfterPaint
              [first]="list().first()"
              [rows]="list().size()"
              [totalRecords]="list().total()"
              [rowsPerPageOptions]="choices()"
              [showCurrentPageReport]="report() !== ''"
              [currentPageReportTemplate]="report()"
              (onPageChange)="list().table($event)"
            />
          </div>
        }
      </ng-template>
    </mv-list-faces>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListTable {
  /** Below this width the table scrolls inside its card. */
  readonly minWidth = input('');
  readonly label = input('');
  /** The choice of rows per page, if there is one. */
  readonly sizes = input<readonly number[]>([]);
  /** What the paginator says, such as "Mostrando {first} – {last} de {totalRecords}". */
  readonly report = input('');
  readonly idle = input('');
  readonly empty = input('Sin resultados');
  readonly emptyHelp = input('');
  /** Said where only search and filters leave nothing; without it, the same as for an empty list. */
  readonly noMatch = input('');
  readonly icon = input('pi-inbox');
  readonly failed = input('No fue posible cargar la lista.');
  /** One of its rows is being read or changed. */
  readonly busy = input(false);

  protected readonly head = contentChild(ListHead);
  protected readonly wayOn = contentChild(ListEmpty);
  protected readonly rowTemplate = contentChild.required<ListRow<unknown>>(ListRow);

  readonly list = computed(() => this.rowTemplate().mvRowOf());
  protected readonly drawn = firstRows(
    () => this.list().rows(),
    100,
    () => this.list().sort(),
  );
  protected readonly waiting = computed(() => this.busy() || this.list().busy());
  protected readonly choices = computed(() => (this.sizes().length ? [...this.sizes()] : undefined));
  /** One page needs no paginator. */
  protected readonly paged = computed(() => this.list().total() > Math.min(this.list().size(), ...this.sizes()));

  private readonly scroller = viewChild<ElementRef<HTMLElement>>('scroller');
  /** Nothing in it can be pressed, not even a title: by keyboard it is scrolled as a whole. */
  protected readonly plain = signal(false);

  constructor() {
    afterRenderEffect({
      read: () => {
        this.drawn.rows();
        const scroller = this.scroller()?.nativeElement;
        this.plain.set(!!scroller && !scroller.querySelector(`table :is(${FOCUSABLE})`));
      },
    });
  }

  /** A record keeps its row through reloads, and with it an open menu or the focus. */
  protected keyOf(row: unknown, index: number): unknown {
    return (row as Readonly<Record<string, unknown>> | null)?.[this.list().key] ?? index;
  }
}

/** A title that sorts the list: `<th mvSort="apellidos">`. */
@Directive({
  selector: 'th[mvSort]',
  host: {
    class: 'list-sort',
    tabindex: '0',
    '[attr.aria-sort]': 'order()',
    '(click)': 'sort()',
    '(keydown.enter)': 'sort()',
    '(keydown.space)': 'sort(); $event.preventDefault()',
  },
})
export class SortTitle {
  /** The field by which it sorts. */
  readonly mvSort = input.required<string>();

  private readonly table = inject(ListTable);
  protected readonly order = computed(() => {
    const sort = this.table.list().sort();
    return sort?.field === this.mvSort() ? (`${sort.order}ending` as const) : null;
  });

  protected sort(): void {
    const list = this.table.list();
    list.table({ first: 0, rows: list.size(), sortField: this.mvSort(), sortOrder: this.order() === 'ascending' ? -1 : 1 });
  }
}
