/*
 * Checks `latest` with requests that stay open until the test settles them, so answers can come
 * late, in the wrong order or not at all. `backend` records the questions asked and the failures
 * told, and numbers the requests from 0 in the order they were sent, whether by `ask`, `reload` or
 * `retry`. The tests settle them by that number and then compare value, state and number of
 * requests. Counting the calls before an index is the way to read them.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { GoneOn } from './gone-on';
import { FailedReads } from './failed-reads';
import { latest, LatestOptions } from './latest';

/** A backend that answers when the test says so: `sent[2].next('…')` answers the third request. */
function backend(options: Partial<LatestOptions<string, string>> = {}) {
  const sent: Subject<string>[] = [];
  const asked: string[] = [];
  const failures: unknown[] = [];
  const shown = TestBed.runInInjectionContext(() =>
    latest<string, string>({
      // Nothing is answered here: the subject is kept, and the test decides when it speaks. A test
      // may replace this, as the options are spread after it.
      load: (question) => {
        asked.push(question);
        const answer = new Subject<string>();
        sent.push(answer);
        return answer;
      },
      onError: (error) => failures.push(error),
      ...options,
      ...(options.of ? { of: options.of } : { wait: true }),
    }),
  );
  const answer = (index: number, text: string): void => {
    sent[index]!.next(text);
    sent[index]!.complete();
  };
  return { shown, asked, answer, failures, fail: (index: number) => sent[index]!.error('caída') };
}

describe('latest', () => {
  it('shows nothing of a question that was superseded', () => {
    const { shown, answer, fail, failures } = backend();
    shown.ask('enero');
    shown.ask('febrero');
    answer(0, 'cifras de enero');
    expect(shown.value()).toBeUndefined();
    answer(1, 'cifras de febrero');
    expect(shown.value()).toBe('cifras de febrero');

    // This is request 2. After `clear` nobody waits for it, so its failure is neither shown nor
    // told.
    shown.ask('marzo');
    shown.clear();
    fail(2);
    expect([shown.value(), shown.state(), shown.busy(), failures.length]).toEqual([undefined, 'idle', false, 0]);
  });

  it('shows the answers of a burst of reloads as they come, never an older one after a newer', () => {
    const { shown, answer } = backend();
    shown.ask('cifras');
    for (let event = 0; event < 4; event++) shown.reload();
    expect(shown.state()).toBe('loading');
    // Five requests are open, 0 from `ask` and four from `reload`. Answer 2 is shown at once, 0
    // and 1 are older and change nothing, 4 replaces it, and 3 comes too late.
    const seen = [2, 0, 1, 4, 3].map((index) => {
      answer(index, String(index));
      return shown.value();
    });
    expect(seen).toEqual(['2', '2', '2', '4', '4']);
    expect(shown.busy()).toBe(false);
  });

  it('has failed only when no request for the question is left that could answer', () => {
    const { shown, answer, fail, failures } = backend({ keep: true });
    shown.ask('a');
    shown.reload();
    // The newer request fails first, but 0 is still open and could answer, so nothing is told yet.
    // When that fails too, both together count as one failure.
    fail(1);
    expect([shown.state(), failures.length]).toEqual(['loading', 0]);
    fail(0);
    expect([shown.state(), failures.length]).toEqual(['failed', 1]);

    shown.retry();
    expect(shown.state()).toBe('loading');
    answer(2, 'a');
    // Now there is an answer to stand on: the failed reload leaves the state "loaded" and "a" in
    // place, and shows in `error` and in a second call of `onError`.
    shown.reload();
    fail(3);
    expect([shown.state(), shown.value(), shown.error(), failures.length]).toEqual(['loaded', 'a', 'caída', 2]);

    // The old answer doesn't stand under a question that failed.
    shown.ask('b');
    expect(shown.value()).toBe('a');
    fail(4);
    expect([shown.state(), shown.value()]).toEqual(['failed', undefined]);
  });

  it('follows the record it belongs to', () => {
    const id = signal<string | null>('ana');
    const { shown, asked, answer } = backend({ of: id });
    // The question is taken from the signal in an effect, which doesn't run before the first
    // `tick`. The same holds for each later change of `id`.
    expect(asked).toEqual([]);
    TestBed.tick();
    answer(0, 'hoja de Ana');
    id.set('luis');
    TestBed.tick();
    expect([shown.value(), shown.state(), asked]).toEqual([undefined, 'loading', ['ana', 'luis']]);
    // Null means that there is no record: the state is "idle", and the answer for Luis, still
    // under way, is dropped.
    id.set(null);
    TestBed.tick();
    answer(1, 'hoja de Luis');
    expect([shown.value(), shown.state()]).toEqual([undefined, 'idle']);
  });

  it('asks once for a question that stays the same, whatever it is taken from', () => {
    const form = signal({ sede: 'torre', nota: '' });
    const { asked } = backend({ of: () => form().sede });
    // The first round leaves the text as it is, the second changes only the note. Both make a new
    // object, but `sede` is still "torre", so three rounds lead to two questions.
    for (const change of [{}, { nota: 'Humedad' }, { sede: 'puerto' }]) {
      form.update((now) => ({ ...now, ...change }));
      TestBed.tick();
    }
    expect(asked).toEqual(['torre', 'puerto']);
  });

  it('keeps a change of what is shown from an answer that was older', () => {
    const { shown, answer, asked } = backend();
    shown.ask('turno');
    answer(0, 'abierto');
    // No request is under way here, so the change stands without asking again.
    shown.change((turno) => `${turno}, con relevo`);
    expect([shown.value(), asked.length]).toEqual(['abierto, con relevo', 1]);
    shown.reload();
    // Request 1 was sent before this change and may not know of it. So its "abierto" isn't shown,
    // and a third request brings what the backend holds after the change.
    shown.change(() => 'cerrado');
    answer(1, 'abierto');
    expect([shown.value(), shown.busy(), asked.length]).toEqual(['cerrado', true, 3]);
    answer(2, 'cerrado por Ana');
    expect([shown.value(), shown.busy()]).toEqual(['cerrado por Ana', false]);
  });

  it('opens what was pressed once, and neither after a failure nor over what was begun meanwhile', () => {
    const opened: string[] = [];
    const readAnew: string[] = [];
    const { shown, asked, answer, fail, failures } = backend({
      opens: (text) => opened.push(text),
      onAnswer: (text) => readAnew.push(text),
    });
    const again = (): void => TestBed.inject(FailedReads).readAgain();

    shown.ask('ana');
    fail(0);
    expect([shown.state(), failures.length]).toEqual(['idle', 1]);
    // A failed opening isn't kept for later: a dialog that springs up long after the press would
    // surprise people. So neither this nor `reload` sends a request.
    again();
    shown.reload();
    expect(asked).toEqual(['ana']);

    shown.ask('ana');
    shown.reload();
    // Request 1 comes first and opens the record. Answer 2 belongs to the same press, so it goes
    // to `onAnswer` and opens nothing.
    answer(1, 'hoja de Ana');
    answer(2, 'hoja de Ana, corregida');
    expect([opened, readAnew, shown.value()]).toEqual([['hoja de Ana'], ['hoja de Ana, corregida'], 'hoja de Ana, corregida']);
    // What is open is still wanted.
    shown.reload();
    fail(3);
    again();
    answer(4, 'hoja de Ana, otra vez');
    shown.retry();
    answer(5, 'hoja de Ana, de nuevo');
    expect([opened.length, shown.value()]).toEqual([1, 'hoja de Ana, de nuevo']);

    shown.ask('luis');
    // A step between question and answer stands for a dialog opened meanwhile. The answer is
    // dropped altogether, not kept as a value.
    TestBed.inject(GoneOn).steps++;
    answer(6, 'hoja de Luis');
    expect([opened.length, shown.state(), shown.value(), shown.busy()]).toEqual([1, 'idle', undefined, false]);
    shown.ask('luis');
    // The same by way of the document: `GoneOn` listens there for `input` and counts the step
    // itself.
    document.dispatchEvent(new Event('input'));
    answer(7, 'hoja de Luis');
    expect(opened).toHaveLength(1);
  });

  it('takes a path that cannot be built as a failure', () => {
    const { shown } = backend({
      load: () => {
        throw new Error('Not an identifier');
      },
    });
    shown.ask('..');
    expect(shown.state()).toBe('failed');
  });
});

it('reads all that failed at one "Reintentar", each once, and nothing of a screen that was left', () => {
  const clients = backend({ keep: true });
  const figures = backend();
  const settled = backend();
  for (const { shown } of [clients, figures, settled]) shown.ask('hoy');
  clients.answer(0, 'clientes');
  clients.shown.reload();
  clients.fail(1);
  figures.fail(0);
  settled.answer(0, 'listo');
  figures.shown.retry();
  figures.shown.retry();
  // The first `retry` also sends the failed reload of `clients`, its third request. The second
  // sends `figures` once more but not `clients`, which is already being read. `settled` never
  // failed and stays at one.
  expect([clients, figures, settled].map(({ asked }) => asked.length)).toEqual([3, 3, 1]);
  // What is shown stays until it is replaced.
  expect([clients.shown.value(), clients.shown.state()]).toEqual(['clientes', 'loaded']);

  figures.fail(2);
  // This destroys the injector in which the three were made, as leaving a screen would. The
  // failure of `figures` is forgotten with it, so the `retry` below doesn't ask for it a fourth
  // time.
  TestBed.resetTestingModule();
  clients.shown.retry();
  expect(figures.asked).toHaveLength(3);
});
