/*
 * Drives `wholeList` through its public methods and reads the result from its signals, with a
 * `load` that answers synchronously through `of`. The helper `visitas` builds a list with pages of
 * two rows over four fixed visits and lets a test swap the rows before a reload; tests with other
 * options build their own. The tick after the list is made brings the first answer, so it has to
 * come before the first expectation.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { byCharacter, wholeList } from './whole-list';
import { matchesAllWords, matchesPlainly } from './word-filter';

interface Visita {
  sede: string;
  fecha?: string;
  tipo: 'dia' | 'noche';
}

/**
 * The rows differ in capitals, accents and digits, and one has no `fecha`, so that the orders
 * expected below tell the ways of sorting apart.
 */
const VISITAS: Visita[] = [
  { sede: 'Torre 10', fecha: '2026-03-02', tipo: 'dia' },
  { sede: 'torre 9', tipo: 'noche' },
  { sede: 'Álamos', fecha: '2026-01-15', tipo: 'noche' },
  { sede: 'Bochica', fecha: '2026-02-01', tipo: 'dia' },
];

function visitas() {
  let loaded = VISITAS;
  const lista = TestBed.runInInjectionContext(() =>
    wholeList({
      // Reads the variable at the time of the call, so a reload gets the rows that `load` below
      // put there.
      load: () => of({ items: loaded }),
      size: 2,
      filters: { tipo: null as Visita['tipo'] | null },
      matches: (visita, { tipo }) => !tipo || visita.tipo === tipo,
      search: (visita) => [visita.sede, visita.fecha],
      sortBy: { sede: (visita) => visita.sede, fecha: (visita) => visita.fecha },
    }),
  );
  TestBed.tick();
  const load = (rows: Visita[]): void => {
    loaded = rows;
    lista.reload();
  };
  const sedes = (): string[] => lista.rows().map(({ sede }) => sede);
  return { lista, sedes, load };
}

describe('wholeList', () => {
  it('sorts as people do, with missing values last in both directions', () => {
    const { lista, sedes } = visitas();
    const sorted = (sortField: string, sortOrder: number): string[] => {
      lista.table({ first: 0, rows: 9, sortField, sortOrder });
      return sedes();
    };
    // Character by character "Torre 10" would come before "torre 9"; here numbers count as numbers
    // and capitals don't matter.
    expect(sorted('sede', 1)).toEqual(['Álamos', 'Bochica', 'torre 9', 'Torre 10']);
    expect(sorted('sede', -1)).toEqual(['Torre 10', 'torre 9', 'Bochica', 'Álamos']);
    expect(sorted('fecha', 1)).toEqual(['Álamos', 'Bochica', 'Torre 10', 'torre 9']);
    expect(sorted('fecha', -1)).toEqual(['Torre 10', 'Bochica', 'Álamos', 'torre 9']);
    // Sorting works on a copy, so `found` keeps the order of arrival.
    expect(lista.found()).toEqual(VISITAS);
  });

  it('searches and filters on all pages, and shows page 1 of what it found', () => {
    const { lista, sedes } = visitas();
    lista.table({ first: 2, rows: 2 });
    expect(sedes()).toEqual(['Álamos', 'Bochica']);
    lista.type('TORRE');
    expect([sedes(), lista.total(), lista.filtered()]).toEqual([['Torre 10', 'torre 9'], 2, true]);
    lista.filter({ tipo: 'noche' });
    expect(sedes()).toEqual(['torre 9']);
    lista.type('nada');
    expect(lista.face()).toBe('hidden');
    lista.clearFilters();
    expect([lista.total(), lista.filtered()]).toEqual([4, false]);
  });

  // The texts of a row are joined to "Álamos 2026-01-15", so words from two fields can match
  // together. `matchesPlainly` evens out capitals and the blanks around the query, but not
  // accents.
  it.each([
    ['without regard to accents', undefined, '2026 alamos', 1],
    ['as it is written', matchesPlainly, 'alamos', 0],
    ['as it is written', matchesPlainly, ' ÁLAMOS ', 1],
    ['word by word', matchesAllWords, '2026 alamos', 1],
  ])('searches %s: "%s"', (_, searchBy, text, found) => {
    const lista = TestBed.runInInjectionContext(() =>
      wholeList({ load: () => of({ items: VISITAS }), search: ({ sede, fecha }) => [sede, fecha], searchBy }),
    );
    TestBed.tick();
    lista.type(text);
    expect(lista.total()).toBe(found);
  });

  it('looks through many rows once the typing pauses, and sorts them by character where asked to', () => {
    vi.useFakeTimers();
    const lista = TestBed.runInInjectionContext(() =>
      wholeList({
        load: () => of({ items: VISITAS }),
        search: ({ sede }) => [sede],
        searchDelay: 250,
        sortBy: { sede: ({ sede }) => sede, fecha: ({ fecha }) => fecha },
        compare: byCharacter,
        sort: { field: 'sede', order: 'asc' },
      }),
    );
    TestBed.tick();
    const sedes = (): string[] => lista.rows().map(({ sede }) => sede);
    // Character codes decide: B and T come before the small t, and Á after z.
    expect(sedes()).toEqual(['Bochica', 'Torre 10', 'torre 9', 'Álamos']);
    lista.table({ first: 0, rows: 9, sortField: 'fecha', sortOrder: 1 });
    // For `byCharacter` a missing date counts as an empty text and comes first.
    expect(sedes()[0]).toBe('torre 9');
    for (const text of ['t', 'to', 'tor']) {
      lista.type(text);
      vi.advanceTimersByTime(200);
    }
    // Each key restarts the 250 ms, and 200 of them have passed since the last one: the box says
    // "tor", but no row is left out yet.
    expect([lista.search(), lista.total()]).toEqual(['tor', 4]);
    vi.advanceTimersByTime(50);
    expect(lista.total()).toBe(2);
    lista.searchNow('10');
    expect(lista.total()).toBe(1);
  });

  it('leaves the looking to the backend, at Enter and at each filter, with the text as it stands', () => {
    const asked: string[] = [];
    const lista = TestBed.runInInjectionContext(() =>
      wholeList({
        search: 'backend',
        filters: { solo: '' },
        load: (_, { search, filters }) => {
          asked.push(`${search}/${filters.solo}`);
          return of({ items: search === 'nada' ? [] : VISITAS, vencidas: 7 });
        },
      }),
    );
    TestBed.tick();
    lista.type('nor');
    expect([asked, lista.total(), lista.filtered(), lista.answer()?.vencidas]).toEqual([['/'], 4, false, 7]);
    lista.searchNow();
    lista.type('norte');
    lista.filter({ solo: 'fijos' });
    lista.type('nada');
    lista.reload();
    // Enter sends "nor", the filter takes "norte" along, and the reload finds a text in the box
    // that wasn't sent yet, so it asks with "nada".
    expect([asked.slice(1), lista.face()]).toEqual([['nor/', 'norte/fijos', 'nada/fijos'], 'hidden']);
    lista.clearFilters();
    expect([asked.at(-1), lista.total()]).toEqual(['/', 4]);
  });

  it('lets the backend look after a pause in the typing, where a screen asks for that', () => {
    vi.useFakeTimers();
    const load = vi.fn(() => of({ items: VISITAS }));
    const lista = TestBed.runInInjectionContext(() => wholeList({ search: 'backend', searchDelay: 350, load }));
    TestBed.tick();
    for (const text of ['n', 'no', 'nor']) lista.type(text);
    vi.advanceTimersByTime(349);
    expect(load).toHaveBeenCalledTimes(1);
    vi.advanceTimersByTime(1);
    // The first load is cut off; three keys within the pause make one call.
    expect(load.mock.calls.slice(1)).toEqual([[undefined, { search: 'nor', typed: 'nor', filters: {} }]]);
  });

  it('shows the last page when its own has gone', () => {
    const { lista, sedes, load } = visitas();
    lista.table({ first: 2, rows: 2 });
    load(VISITAS.slice(0, 1));
    // ceil(1 / 2) - 1 = 0, so the page 1 chosen before is shown as page 0.
    expect([sedes(), lista.first()]).toEqual([['Torre 10'], 0]);
    load([]);
    // Nothing came and nothing is looked for, hence `none` and not `hidden`.
    expect([lista.first(), lista.face()]).toEqual([0, 'none']);
  });
});
