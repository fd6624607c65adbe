/*
 * Checks which requests a paged list sends and what it shows meanwhile, with the spec playing both
 * the person and the backend. Most specs build their list through `list`, which records each
 * request as parameter text beside a Subject that stays open until the spec answers or fails it. A
 * spec acts on `lista`, compares `asked()` with the parameters expected, and feeds answers in
 * between. `asked()` moves a mark forward, so where it is called decides what later expectations
 * see. Typing pauses pass on fake timers, and a changed `of` reaches the list at `TestBed.tick()`.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ListAnswer, Query, queryParams } from '@core/api/api-service';
import { of, Subject } from 'rxjs';
import { pagedList, PagedListOptions } from './paged-list';

type Answer = ListAnswer<string>;
interface Filters {
  estado: string | null;
}

function list(options: Partial<PagedListOptions<Answer, Filters>> = {}) {
  const sent: { query: string; answer: Subject<Answer> }[] = [];
  const lista = TestBed.runInInjectionContext(() =>
    pagedList<Answer, Filters>({
      filters: { estado: null },
      load: (query) => {
        const answer = new Subject<Answer>();
        // Kept as text in sending order, so the expected strings also fix the order: page, limit,
        // what `of` gives, filters, search, sort. Parameters without a value don't appear in it.
        sent.push({ query: new URLSearchParams(queryParams(query)).toString(), answer });
        return answer;
      },
      ...options,
    }),
  );
  // The first question is asked in an effect, which runs here; with an `of` that gives null,
  // nothing is sent.
  TestBed.tick();
  /** Answers the newest request. */
  const answer = (items: string[], total = items.length): void => {
    // Taken before `next`, because an answer can make the list send another request at once.
    // `complete` must reach the request just answered, not that newer one.
    const { answer: newest } = sent.at(-1)!;
    newest.next({ items, total });
    newest.complete();
  };
  /** What was asked since the last look. */
  let looked = 0;
  const asked = (): string[] => {
    const news = sent.slice(looked).map(({ query }) => query);
    looked = sent.length;
    return news;
  };
  return { lista, sent, answer, asked };
}

/**
 * Pages count from 1 here, while the table tells the index of a row: page(3) gives first 40, and
 * page(2, 50) gives first 50.
 */
const page = (number: number, rows = 20) => ({ first: (number - 1) * rows, rows });

describe('pagedList', () => {
  beforeEach(() => vi.useFakeTimers());

  it('asks once for the same parameters, and again when told to', () => {
    const { lista, answer, asked } = list();
    expect(asked()).toEqual(['page=1&limit=20']);
    // The table tells its place when it is created.
    lista.table({ first: 0, rows: 20, sortField: undefined, sortOrder: 1 });
    answer(['ana'], 50);
    // The filter already is null, so the parameters match those last sent and `ask` stops there.
    lista.filter({ estado: null });
    expect(asked()).toEqual([]);
    lista.filter({ estado: 'activo' });
    lista.filter({ estado: 'activo' });
    expect(asked()).toEqual(['page=1&limit=20&estado=activo']);
    // Nothing differs from the last request, so both calls fall through to the loader, which asks
    // regardless: two requests.
    lista.reload();
    lista.retry();
    expect(asked()).toHaveLength(2);
  });

  it('goes back to page 1 for a new search or filter, unless the page is to be kept', () => {
    const { lista, answer, asked } = list();
    answer(['ana'], 200);
    lista.table(page(3));
    lista.filter({ estado: 'activo' }, { keepPage: true });
    lista.filter({ estado: 'inactivo' });
    // The new size has to be in place before the page is worked out: 50 / 50 is index 1, page 2.
    // With the old 20 it would be index 2.
    lista.table(page(2, 50));
    lista.searchNow('  gil ');
    expect(lista.first()).toBe(0);
    lista.table({ ...page(1, 50), sortField: 'apellidos', sortOrder: -1 });
    expect(asked().slice(1)).toEqual([
      'page=3&limit=20',
      'page=3&limit=20&estado=activo',
      'page=1&limit=20&estado=inactivo',
      'page=2&limit=50&estado=inactivo',
      'page=1&limit=50&estado=inactivo&search=gil',
      'page=1&limit=50&estado=inactivo&search=gil&sort=apellidos&order=desc',
    ]);
  });

  it('waits for the end of typing, and sends a filter chosen meanwhile along', () => {
    const { lista, answer, asked } = list();
    answer(['ana'], 200);
    lista.table(page(4));
    asked();
    // Each key restarts the 350 ms wait. With 300 ms after every key, 50 ms are still to go when
    // the loop ends.
    for (const text of ['g', 'gi', 'gil']) {
      lista.type(text);
      vi.advanceTimersByTime(300);
    }
    expect([asked(), lista.filtered()]).toEqual([[], false]);
    // The waiting text is applied along with the filter and ends the pause, so one request carries
    // both. A new text goes to page 1 even though `keepPage` was asked for.
    lista.filter({ estado: 'activo' }, { keepPage: true });
    vi.advanceTimersByTime(1000);
    expect(asked()).toEqual(['page=1&limit=20&estado=activo&search=gil']);
    expect(lista.filtered()).toBe(true);
    // Trimmed, this is the text already in force, and the page is the first already, so the end of
    // the pause sends nothing.
    lista.type('gil ');
    vi.advanceTimersByTime(1000);
    expect(asked()).toEqual([]);
    // Whoever types wants the first hits, also when it comes to the same text.
    answer(['gil'], 200);
    lista.table(page(3));
    lista.type('gil');
    vi.advanceTimersByTime(1000);
    expect(asked()).toEqual(['page=3&limit=20&estado=activo&search=gil', 'page=1&limit=20&estado=activo&search=gil']);
    lista.clearFilters();
    expect([asked(), lista.search(), lista.filtered()]).toEqual([['page=1&limit=20'], '', false]);
  });

  it('steps back to the last page that has rows', () => {
    const { lista, answer, asked } = list();
    answer(['ana'], 65);
    lista.table(page(4));
    // 41 rows at 20 a page make 3 pages, so page 4 is empty now and the list asks for page 3 by
    // itself.
    answer([], 41);
    expect(asked().at(-1)).toBe('page=3&limit=20');
    answer(['zoe'], 41);
    expect([lista.first(), lista.rows(), lista.face()]).toEqual([40, ['zoe'], 'rows']);
    lista.reload();
    // With a total of 0 the page goes back to the first without another request; the one counted
    // below is the reload.
    answer([], 0);
    expect([lista.first(), lista.face(), asked().length]).toEqual([0, 'none', 1]);
  });

  // A total may come as text or be missing, when the rows are counted instead; an answer of null
  // counts as an empty list, not as a failure.
  it.each([
    [{ items: ['ana', 'zoe'] }, 2],
    [{ items: ['ana'], total: '60' }, 60],
    [{}, 0],
    [{ items: null, total: null }, 0],
    [null, 0],
  ])('counts %j as %i', (sent, total) => {
    const { lista, sent: requests } = list();
    requests[0]!.answer.next(sent as Answer);
    expect([lista.total(), lista.face()]).toEqual([total, total ? 'rows' : 'none']);
  });

  it('keeps the rows until the next ones are here, and says when they failed', () => {
    const { lista, sent, answer } = list();
    expect(lista.face()).toBe('loading');
    answer(['ana'], 21);
    lista.table(page(2));
    expect([lista.face(), lista.rows(), lista.busy()]).toEqual(['rows', ['ana'], true]);
    // The old rows stay only while an answer may still come. Once the request fails they go, so
    // they can't pass for page 2.
    sent.at(-1)!.answer.error('caída');
    expect([lista.face(), lista.rows()]).toEqual(['failed', []]);
    lista.retry();
    expect(lista.face()).toBe('loading');
  });

  it('starts anew for another record, whatever was looked for in the one before', () => {
    const sede = signal<string | null>('a');
    const { lista, answer, asked } = list({ of: () => (sede() ? { un_id: sede() } : null) });
    answer(['foto'], 90);
    lista.table(page(3));
    lista.searchNow('plano');
    sede.set('b');
    TestBed.tick();
    expect([lista.rows(), lista.search(), asked().at(-1)]).toEqual([[], '', 'page=1&limit=20&un_id=b']);
    sede.set(null);
    TestBed.tick();
    expect([lista.face(), asked()]).toEqual(['idle', []]);
  });

  it('waits for Enter where it is told to; whatever else asks takes the text as it stands', () => {
    const { lista, answer, asked } = list({ searchOn: 'enter' });
    answer(['ana'], 200);
    asked();
    const typed = (text: string, then: () => void): string[] => {
      lista.type(text);
      vi.advanceTimersByTime(1000);
      // `filtered` goes by the text last applied, not by what stands in the box: false while the
      // first text waits, true afterwards because the earlier one is in force.
      expect([asked(), lista.filtered()]).toEqual([[], text !== 'g']);
      then();
      const news = asked();
      answer(['ana'], 200);
      return news;
    };
    expect(typed('g', lista.searchNow)).toEqual(['page=1&limit=20&search=g']);
    // The text differs from the one applied, so `reload` sends it as a new question and doesn't
    // ask a second time.
    expect(typed('gi', lista.reload)).toEqual(['page=1&limit=20&search=gi']);
    expect(typed('gil', () => lista.filter({ estado: 'activo' }))).toEqual(['page=1&limit=20&estado=activo&search=gil']);
    // Pressed again, it asks again, from page 1; pressed twice, once.
    lista.table(page(3));
    answer(['zoe'], 200);
    asked();
    lista.searchNow();
    // The first press went from page 3 to page 1. This one finds the same parameters still under
    // way and leaves them alone.
    lista.searchNow();
    expect(asked()).toEqual(['page=1&limit=20&estado=activo&search=gil']);
    // Whoever searches wants the first hits, also when the text is the same.
    lista.table(page(3));
    lista.searchNow();
    expect(asked()).toEqual(['page=3&limit=20&estado=activo&search=gil', 'page=1&limit=20&estado=activo&search=gil']);
  });

  it('asks nothing before the first period, and keeps search, filters and rows for the next one', () => {
    const periodo = signal<Query | null>(null);
    const { lista, answer, asked } = list({ of: periodo, keep: true });
    lista.filter({ estado: 'abierta' });
    // Without a period this sends nothing, but the text is kept and travels with the first
    // request.
    lista.searchNow('norte');
    expect([lista.face(), asked()]).toEqual(['idle', []]);
    periodo.set({ desde: 'lunes' });
    TestBed.tick();
    answer(['ronda'], 90);
    lista.table(page(3));
    answer(['otra ronda'], 90);
    // Equal in content but a new object, which a signal takes as a change: the list returns to
    // page 1 and, with `keep`, holds its rows.
    periodo.set({ desde: 'lunes' });
    TestBed.tick();
    expect([lista.rows(), lista.first()]).toEqual([['otra ronda'], 0]);
    const first = 'page=1&limit=20&desde=lunes&estado=abierta&search=norte';
    expect(asked()).toEqual([first, first.replace('page=1', 'page=3'), first]);
  });

  it('starts with what the page set before its first question', () => {
    const load = vi.fn((_: Query) => new Subject<Answer>());
    // The filter asks before the effect has run. When the tick then asks for the same parameters,
    // nothing more is sent, hence a single call.
    TestBed.runInInjectionContext(() => pagedList({ filters: { estado: '' }, load })).filter({ estado: 'vencida' });
    TestBed.tick();
    expect(load.mock.calls).toEqual([[expect.objectContaining({ page: 1, estado: 'vencida' })]]);
  });

  it('changes one row in place', () => {
    interface Arma {
      serial: string;
      estado: string;
      sede: string;
    }
    const items = ['a1', 'a2'].map((serial) => ({ serial, estado: 'disponible', sede: 'Norte' }));
    const lista = TestBed.runInInjectionContext(() => pagedList({ key: 'serial', load: () => of<ListAnswer<Arma>>({ items, total: 40 }) }));
    TestBed.tick();
    lista.put({ serial: 'a2', estado: 'asignada' });
    // No row has this serial, so nothing is added and the total stays at 40.
    lista.put({ serial: 'a9', estado: 'asignada' });
    expect([lista.rows(), lista.total()]).toEqual([[items[0], { serial: 'a2', estado: 'asignada', sede: 'Norte' }], 40]);
  });

  it('gives what is in force to an export, by the names under which it travels', () => {
    const query = ({ estado }: Filters): Query => (estado === 'pensionado' ? { pensionado: 'si' } : { estado });
    const { lista } = list({ query, searchAs: 'q', sort: { field: 'fecha', order: 'desc' } });
    lista.searchNow('gil');
    lista.filter({ estado: 'pensionado' });
    expect(queryParams(lista.criteria())).toEqual({ pensionado: 'si', q: 'gil', sort: 'fecha', order: 'desc' });
  });
});
