/*
 * Checks how `operation` guards a button, with subjects as requests whose answers come when the
 * test wants them. It covers when a press is ignored, when `busy` ends, and what `done` and
 * `failed` learn about the dialog and the page that sent the request. The last test does the same
 * for `operations`, which keeps one operation per row.
 */
import { TestBed } from '@angular/core/testing';
import { Messages, ownSentence } from '@core/messages/messages';
import { Subject, throwError } from 'rxjs';
import { Openings } from './openings';
import { operation, operations } from './operation';

/**
 * An operation asks for the `DestroyRef` of its page while it is being made, which needs an
 * injection context.
 */
const make = <Kind>(kind: () => Kind): Kind => TestBed.runInInjectionContext(kind);

describe('operation', () => {
  it('sends one request however often the button is pressed, and can be pressed again after a failure', () => {
    const guardar = make(operation);
    const answers: Subject<string>[] = [];
    const told: string[] = [];
    const press = (): void => {
      const answer = new Subject<string>();
      guardar.run(answer, { done: (text) => told.push(text), failed: () => told.push('falló') });
      // A press that was ignored never subscribes to its request, so only requests really sent are
      // collected.
      if (answer.observed) answers.push(answer);
    };
    press();
    press();
    expect([answers.length, guardar.busy()]).toEqual([1, true]);
    answers[0]!.error('caída');
    press();
    // The answer itself ends the operation; the subject doesn't have to complete.
    answers[1]!.next('guardado');
    expect([told, guardar.busy()]).toEqual([['falló', 'guardado'], false]);
  });

  it.each([
    [403, 'No se pudo.', 'No tiene permiso para hacer esta acción.'],
    [409, 'No se pudo.', 'No se pudo.'],
    [403, ownSentence, 'Pídelo a Sistemas.'],
  ])('says who lacks the permission, unless the screen has a sentence for it: %s', (status, detail, told) => {
    const messages = TestBed.inject(Messages);
    make(() => operation()).run(
      throwError(() => ({ status })),
      {
        failed: () => {
          messages.error('Error', typeof detail === 'string' ? detail : detail('Pídelo a Sistemas.'));
        },
      },
    );
    // A message after the failure keeps its own words: the sentence about the permission replaces
    // only what `failed` shows.
    messages.info('Después', 'Otra cosa.');
    expect(messages.shown().map((one) => one.detail)).toEqual([told, 'Otra cosa.']);
  });

  it('tells the outcome, but not to the next opening of the dialog', () => {
    const openings = new Openings();
    const guardar = make(() => operation(openings));
    const closed: [string, boolean][] = [];
    const ana = new Subject<string>();
    const luis = new Subject<string>();
    guardar.run(ana, { done: (name, here) => closed.push([name, here]) });
    openings.next();
    // The other record can be saved although the first answer is still missing.
    expect(guardar.busy()).toBe(false);
    guardar.run(luis, { done: (name, here) => closed.push([name, here]) });
    // Ana's answer belongs to the former opening: it is told with `here` false and ends only its
    // own request, so Luis's still counts as busy.
    ana.next('ana');
    expect(guardar.busy()).toBe(true);
    luis.next('luis');
    expect(closed).toEqual([
      ['ana', false],
      ['luis', true],
    ]);
  });

  it('says whether the page that sent the request is still there', () => {
    const guardar = make(operation);
    const answer = new Subject<void>();
    const failed = vi.fn();
    guardar.run(answer, { failed });
    // Destroys the injector in which the operation was made, as leaving the page would. The
    // request goes on, and its failure is still told, with `here` false.
    TestBed.resetTestingModule();
    answer.error('caída');
    expect(failed).toHaveBeenCalledWith('caída', false);
  });

  it('stays busy when the answer starts the next step', () => {
    const guardar = make(operation);
    const [first, second] = [new Subject<void>(), new Subject<void>()];
    guardar.run(first, { done: () => guardar.run(second) });
    first.next();
    // The first request ends twice, at its answer and at its completion. By then the second runs
    // in the same opening, so the entry is removed by identity; removing by opening would free the
    // button too early.
    first.complete();
    expect(guardar.busy()).toBe(true);
  });

  it('runs several steps as one', async () => {
    const guardar = make(operation);
    const failed = vi.fn();
    const steps = vi.fn(() => Promise.reject(new Error('El archivo no se pudo procesar.')));
    guardar.run(steps, { failed });
    // Ignored before `steps` is called, so the steps themselves don't run twice either.
    guardar.run(steps, { failed });
    await vi.waitFor(() => expect(guardar.busy()).toBe(false));
    expect([steps.mock.calls.length, failed.mock.calls.length]).toEqual([1, 1]);
  });

  it('runs for each row of a list by itself', () => {
    const marcando = make(operations);
    const [norte, sur, otra] = [new Subject<void>(), new Subject<void>(), vi.fn()];
    marcando.of('norte').run(norte);
    // The same key gives the same operation, still busy, so this work never starts.
    marcando.of('norte').run(() => Promise.resolve(otra()));
    marcando.of('sur').run(sur);
    norte.complete();
    expect([marcando.of('norte').busy(), marcando.of('sur').busy(), otra.mock.calls.length]).toEqual([false, true, 0]);
    expect(marcando.busy()).toBe(true);
    // A failure also lowers the shared count, or the list would stay busy for good.
    sur.error('caída');
    expect(marcando.busy()).toBe(false);
  });
});
