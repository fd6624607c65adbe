/*
 * Drives a small list page through its DOM: filter bar, results bar and table share one
 * `wholeList`, and a `latest` reading stands beside it. Both readings get their answer from one
 * method, which a signal turns into a refusal. Each test builds the page with `sedes()`, acts
 * through dispatched events, waits until the fixture is stable and then compares what is drawn.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { defer, Observable, of, throwError } from 'rxjs';
import { FilterBar } from './filter-bar';
import { ListEmpty } from './list-faces';
import { ListHead, ListRow, ListTable, SortTitle } from './list-table';
import { ResultsBar } from './results-bar';

/**
 * The order is not alphabetical and the accents matter: by plain character codes "Álamos" would
 * come last, not first. "Bochica" contains "chica" but not "chico", so that search finds one name
 * alone.
 */
const SEDES = ['Bochica', 'Álamos', 'Danubio', 'Chicó', 'Engativá'].map((nombre, index) => ({ _id: String(index), nombre }));

@Component({
  selector: 'mv-sedes',
  imports: [FilterBar, ListEmpty, ListHead, ListRow, ListTable, ResultsBar, SortTitle],
  template: `
    <output>{{ cifras.value()?.total }}</output>
    <mv-filter-bar [list]="lista" search="Buscar sede…" reload="Recargar" />
    <mv-results-bar [list]="lista" one="sede" many="sedes" />
    <mv-list-table empty="No hay sedes" noMatch="Ninguna coincide">
      <tr *mvHead>
        <th mvSort="nombre">Sede</th>
      </tr>
      <tr *mvRow="let sede of lista; let index = index">
        <td>{{ index }} {{ sede.nombre }}</td>
      </tr>
      <button *mvEmpty type="button">Nueva sede</button>
    </mv-list-table>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Sedes {
  private readonly messages = inject(Messages);
  /** The status with which everything is refused. */
  readonly falla = signal<number | null>(null);
  readonly items = signal(SEDES);
  readonly cifras = latest({ load: () => this.answer({ total: 5 }) });
  /**
   * Five names at three per page make two pages, the second with two rows.
   */
  readonly lista = wholeList({
    load: () => this.answer({ items: this.items() }),
    search: ({ nombre }) => [nombre],
    sortBy: { nombre: ({ nombre }) => nombre },
    size: 3,
    onError: () => {
      this.messages.error('Error', 'No se pudieron cargar las sedes. Revise su conexión.');
    },
  });

  private answer<Answer>(answer: Answer): Observable<Answer> {
    // `defer` looks at `falla` at each subscription, so a later try can succeed once the signal is
    // null. Only null lets the answer through; a status of 0 is a failure, too.
    return defer(() => (this.falla() === null ? of(answer) : throwError(() => ({ status: this.falla() }))));
  }
}

/**
 * The status is set before the first wait, so that the first readings can already be refused.
 */
async function sedes(falla: number | null = null) {
  const fixture = TestBed.createComponent(Sedes);
  fixture.componentInstance.falla.set(falla);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  return {
    fixture,
    page,
    // Each row has a single cell, so the number of cells is the number of rows.
    rows: () => Array.from(page.querySelectorAll('tbody td'), (cell) => cell.textContent),
    /** Does something on the page and waits until it shows. */
    act: async (selector: string, event: Event) => {
      page.querySelector(selector)!.dispatchEvent(event);
      await fixture.whenStable();
    },
  };
}

describe('a list page', () => {
  it('turns pages and sorts, by mouse and by keyboard', async () => {
    const { page, rows, act } = await sedes();
    expect(rows()).toEqual(['0 Bochica', '1 Álamos', '2 Danubio']);
    await act('.p-paginator-next', new MouseEvent('click'));
    // The index counts from 0 again on each page.
    expect(rows()).toEqual(['0 Chicó', '1 Engativá']);
    await act('th', new MouseEvent('click'));
    // Sorting from the second page goes back to the first, since `SortTitle` asks for `first: 0`.
    expect([rows()[0], page.querySelector('th')!.ariaSort]).toEqual(['0 Álamos', 'ascending']);
    await act('th', new KeyboardEvent('keydown', { key: 'Enter' }));
    // The column is ascending by now, so the same title asks for the order -1.
    expect([rows()[0], page.querySelector('th')!.ariaSort]).toEqual(['0 Engativá', 'descending']);
  });

  it('draws a hundred rows of a long page at first', async () => {
    const { fixture, page, rows } = await sedes();
    const { lista, items } = fixture.componentInstance;
    items.set(Array.from({ length: 250 }, (_, index) => ({ _id: String(index), nombre: 'Sede' })));
    // A page size above 250 puts all records on one page, so only the limit of 100 in `ListTable`
    // holds rows back. The results bar still counts all of them.
    lista.table({ rows: 500 });
    lista.reload();
    await fixture.whenStable();
    expect([rows().length, page.querySelector('mv-results-bar [role=status]')!.textContent]).toEqual([100, '250 sedes']);
  });

  it('says what it found, and leads back from it', async () => {
    const { page, rows, act } = await sedes();
    const status = (): string => page.querySelector('[role=status]')!.textContent;
    expect([status(), page.textContent.includes('con filtros aplicados')]).toEqual(['5 sedes', false]);
    const box = page.querySelector('input')!;
    box.value = 'chico';
    await act('input', new Event('input'));
    // A total of 1 is not more than the page size of 3, so the paginator goes.
    expect([status(), rows(), page.querySelector('.p-paginator')]).toEqual(['1 sede', ['0 Chicó'], null]);
    box.value = 'nada';
    await act('input', new Event('input'));
    expect([page.querySelector('table'), page.textContent.includes('Ninguna coincide')]).toEqual([null, true]);
    await act('mv-results-bar button', new MouseEvent('click'));
    expect([status(), box.value]).toEqual(['5 sedes', '']);
  });

  it('asks once for an Enter in the search box', async () => {
    const { act } = await sedes();
    const enter = new KeyboardEvent('keydown', { key: 'Enter', cancelable: true });
    await act('input', enter);
    // The browser's `search` event would ask again.
    expect(enter.defaultPrevented).toBe(true);
  });

  it('says that there is nothing at all, with the way on', async () => {
    const { fixture, page, act } = await sedes();
    fixture.componentInstance.items.set([]);
    await act('button[aria-label=Recargar]', new MouseEvent('click'));
    // The button given with `*mvEmpty` follows the text directly, hence no space between the two.
    expect(page.querySelector('mv-empty-panel')!.textContent).toContain('No hay sedesNueva sede');
  });

  it('offers another try after a failure, without claiming that there is nothing, and reads also what failed beside it', async () => {
    const { fixture, page, rows, act } = await sedes(0);
    expect([page.querySelector('[role=alert]') !== null, page.querySelector('[role=status]')]).toEqual([true, null]);
    fixture.componentInstance.falla.set(null);
    await act('[role=alert] button', new MouseEvent('click'));
    // One press fills the figure in `output` as well, though it belongs to the other reading.
    expect([rows().length, page.querySelector('output')!.textContent]).toEqual([3, '5']);
  });

  it('tells whoever may not see it, and offers no other try', async () => {
    const { page } = await sedes(403);
    // Both readings are refused, yet the array has to match in length: one message is shown, and
    // it isn't the one from `onError`.
    expect(TestBed.inject(Messages).shown()).toMatchObject([{ detail: 'No tiene permiso para hacer esta acción.' }]);
    expect(page.querySelector('[role=alert]')!.textContent.trim()).toBe('No tiene permiso para hacer esta acción.');
    expect(page.querySelector('[role=alert] button')).toBeNull();
  });
});
