/*
 * Tests what happens to an uncaught error: a file that failed to load leads to a reload, but not
 * twice within 20 s and not while the server is silent; other errors are just logged. Clock,
 * `fetch`, console and the reload itself are faked, and `setup` hands out what the tests drive and
 * look at.
 */
import { TestBed } from '@angular/core/testing';
import { ChunkLoadErrorHandler } from './chunk-load-error-handler';
import { Messages } from './messages/messages';
import { PageLoad } from './page-load';

const MISSING = new TypeError('Failed to fetch dynamically imported module: /chunk-AB12.js');

function setup(answers = true) {
  // The clock needs a plausible date: a mark of 1e12 ms or less is taken for no reload.
  vi.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  const reload = vi.fn();
  const said: string[] = [];
  vi.spyOn(console, 'error').mockImplementation((...words) => void said.push(words.join(' ')));
  vi.spyOn(console, 'warn').mockImplementation((...words) => void said.push(words.join(' ')));
  vi.stubGlobal('fetch', () => (answers ? Promise.resolve({ ok: true }) : Promise.reject(new TypeError('offline'))));
  TestBed.configureTestingModule({ providers: [ChunkLoadErrorHandler, { provide: PageLoad, useValue: { reload } }] });
  const handler = TestBed.inject(ChunkLoadErrorHandler);
  const fail = async (error: unknown = MISSING): Promise<void> => {
    handler.handleError(error);
    // `handleError` doesn't wait for the recovery it starts, so this lets its pending promises
    // settle before a test looks.
    await vi.advanceTimersByTimeAsync(0);
  };
  return { handler, fail, reload, said };
}

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

describe('ChunkLoadErrorHandler', () => {
  it.each([false, true])('loads the page anew once in 20 s, also where the tab may store nothing: %s', async (locked) => {
    const { fail, reload, said, handler } = setup();
    if (locked) {
      vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
        throw new Error('denied');
      });
    }
    await fail();
    expect(reload).toHaveBeenCalledTimes(1);
    if (locked) {
      // With storage denied the time goes to `history.state`. The handler's module reads that only
      // once, on loading, so a second failure here couldn't see it and the case ends.
      expect(history.state).toMatchObject({ mv_chunk_reload_attempted: Date.now() });
      history.replaceState(null, '');
      return;
    }
    vi.advanceTimersByTime(5000);
    await fail();
    expect(reload).toHaveBeenCalledTimes(1);
    expect(said.at(-1)).toMatch(/^\[ChunkLoadError\] Se acaba de recargar y sigue fallando; no se recarga otra vez:/);
    // The refused attempt at 5 s leaves the mark alone. Now 25 s have passed since the first
    // reload, more than the gap of 20 s.
    vi.advanceTimersByTime(20_000);
    await fail();
    expect(reload).toHaveBeenCalledTimes(2);
    expect(handler.lastAttempt()).toBe(Date.now());
  });

  it('leaves the page as it is while no server answers, and says so', async () => {
    const { fail, reload } = setup(false);
    await fail();
    expect(reload).not.toHaveBeenCalled();
    expect(TestBed.inject(Messages).shown()[0]?.detail).toContain('No hay conexión con el servidor');
  });

  it.each([
    ['Loading chunk 12 failed', true],
    ['Importing a module script failed.', true],
    ['NG0750', true],
    ["Cannot read properties of undefined (reading 'x')", false],
  ])('%s: a missing file? %s', async (message, missing) => {
    const { fail, reload, said } = setup();
    await fail(new Error(message));
    // Each case writes one line to the console: the warning before a reload, or the error itself.
    expect([reload.mock.calls.length, said.length]).toEqual([Number(missing), 1]);
  });

  // 'abc' is no number, '17' is too small for a time in ms, 'Infinity' isn't finite, and null
  // stands for no mark at all.
  it.each(['abc', '17', 'Infinity', null])('takes %s for no earlier reload', (mark) => {
    const { handler } = setup();
    if (mark) sessionStorage.setItem(ChunkLoadErrorHandler.RELOAD_FLAG, mark);
    expect(handler.lastAttempt()).toBe(0);
  });
});
