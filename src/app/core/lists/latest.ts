import { computed, DestroyRef, effect, inject, signal, Signal, untracked } from '@angular/core';
import { defer, Observable, Subscription } from 'rxjs';
import { tellFailure } from '@core/messages/messages';
import { GoneOn } from './gone-on';
import { FailedReads, Reading } from './failed-reads';

/** idle: nothing asked · loading: no answer yet · loaded · failed: no answer came. */
export type LoadState = 'idle' | 'loading' | 'loaded' | 'failed';

export interface Latest<Question, Answer> extends Reading {
  /** The newest answer to the question that stands, or nothing yet. */
  readonly value: Signal<Answer | undefined>;
  readonly state: Signal<LoadState>;
  /** A request is under way, also while an earlier answer is shown. */
  readonly busy: Signal<boolean>;
  /** Asks something else: whatever was asked before changes nothing any more. */
  readonly ask: (question: Question) => void;
  /** Asks the same again, quietly: what is shown stays until a newer answer replaces it. */
  readonly reload: () => void;
  /** Asks the same again after a failure, with the loading face, and so for all else that failed. */
  readonly retry: () => void;
  /** Changes what is shown, such as by what a save answered. An answer that was on its way then is asked for anew. */
  change(how: (answer: Answer) => Answer): void;
  /** Forgets question and answer: the record is no longer the one shown. */
  readonly clear: () => void;
}

export interface Asking<Question> {
  /** What the answer belongs to, such as the record shown. Each change asks anew, and null or nothing clears. */
  of?: () => Question | null | undefined;
  /** Nothing is asked before `ask`. Without this and without `of` it loads when it is created. */
  wait?: boolean;
}

export interface LatestOptions<Question, Answer> extends Asking<Question> {
  load: (question: Question) => Observable<Answer>;
  /** Keep showing the old answer until the one to the new question is here. */
  keep?: boolean;
  onAnswer?: (answer: Answer, question: Question) => void;
  /**
   * Opens what was asked for: it takes the first answer to each `ask`, and `onAnswer` what is read anew. Whoever has
   * opened another dialog meanwhile, or writes somewhere, is left alone; and after a failure nothing opens by itself later.
   */
  opens?: (answer: Answer, question: Question) => void;
  /** Called for failures of the standing question only. */
  onError?: (error: unknown, question: Question) => void;
}

/** A question that isn't nothing has to come from somewhere. */
export type Told<Question> = undefined extends Question ? unknown : { of: () => Question | null | undefined } | { wait: true };

/**
 * Loads what a screen shows, for figures, details and searches alike:
 *
 *   empleado = latest({ of: this.empleadoId, load: (id) => this.employees.get(id) });
 *
 * A new question supersedes the older ones. A reload of the same question supersedes nothing: its
 * answers are shown as they come, and only one older than what is shown is dropped. Otherwise a slow
 * backend under many events would never show a figure.
 *
 * What a press opens once it is read has `opens`:
 *
 *   editado = latest({ wait: true, load: this.employees.get, opens: () => this.visible.set(true) });
 */
export function latest<Answer, Question = void>(options: LatestOptions<Question, Answer> & Told<Question>): Latest<Question, Answer> {
  const value = signal<Answer | undefined>(undefined);
  const state = signal<LoadState>('idle');
  const error = signal<unknown>(null);
  const waiting = signal(0);

  const failures = inject(FailedReads);
  const hasFailed = failures.follow(() => {
    if (state() === 'failed') askAgain();
    else request();
  });

  const goneOn = inject(GoneOn);
  /** How far the person had gone at the press, until what it asked for has opened. */
  let pressedAt: number | null = null;

  let standing: { question: Question } | null = null;
  let requests = new Subscription();
  let sent = 0;
  let shown = 0;

  const request = (): void => {
    if (!standing) return;
    const { question } = standing;
    const turn = ++sent;
    let open = true;
    const end = (): void => {
      if (open) waiting.update((count) => count - 1);
      open = false;
    };
    waiting.update((count) => count + 1);
    hasFailed(false);
    const answers = defer(() => options.load(question)).subscribe({
      next: (answer) => {
        end();
        if (turn < shown) return;
        if (pressedAt !== null && pressedAt !== goneOn.steps) {
          clear();
          return;
        }
        shown = turn;
        value.set(answer);
        error.set(null);
        hasFailed(false);
        state.set('loaded');
        const take = pressedAt === null ? options.onAnswer : options.opens;
        pressedAt = null;
        take?.(answer, question);
      },
      error: (failure: unknown) => {
        end();
        // Another request for the same may still answer.
        if (turn < shown || (state() === 'loading' && waiting() > 0)) return;
        if (pressedAt !== null) {
          clear();
        } else {
          if (state() === 'loading') {
            value.set(undefined);
            state.set('failed');
          }
          error.set(failure);
          hasFailed(true);
        }
        tellFailure(failure, () => options.onError?.(failure, question));
      },
      complete: end,
    });
    requests.add(answers);
  };

  const forget = (): void => {
    requests.unsubscribe();
    requests = new Subscription();
    waiting.set(0);
    error.set(null);
    hasFailed(false);
  };

  const ask = (question: Question): void => {
    forget();
    standing = { question };
    if (!options.keep) value.set(undefined);
    state.set('loading');
    untracked(request);
  };

  const askAgain = (): void => {
    if (standing) ask(standing.question);
  };

  const askFor = (question: Question): void => {
    pressedAt = options.opens ? goneOn.steps : null;
    ask(question);
  };

  const clear = (): void => {
    forget();
    pressedAt = null;
    standing = null;
    value.set(undefined);
    state.set('idle');
  };

  askAsTold(options, askFor, clear);
  inject(DestroyRef).onDestroy(() => {
    requests.unsubscribe();
    standing = null;
  });

  return {
    value: value.asReadonly(),
    state: state.asReadonly(),
    error: error.asReadonly(),
    busy: computed(() => waiting() > 0),
    ask: askFor,
    reload: request,
    retry: () => {
      askAgain();
      failures.readAgain();
    },
    change: (how) => {
      const answer = value();
      if (answer === undefined) return;
      value.set(how(answer));
      shown = ++sent;
      if (waiting()) request();
    },
    clear,
  };
}

/** Asks at the start, or whenever what the answer belongs to changes: once the inputs of the screen are there. */
export function askAsTold<Question>({ of, wait }: Asking<Question>, ask: (question: Question) => void, clear: () => void): void {
  if (wait) return;
  // What it is worked out from may change without it: a form that is written in keeps its site.
  const told = of && computed(of);
  effect(() => {
    const question = told ? told() : (undefined as Question);
    untracked(() => {
      if (told && (question === null || question === undefined)) clear();
      else ask(question as Question);
    });
  });
}
