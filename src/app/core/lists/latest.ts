import { computed, DestroyRef, inject, signal, Signal } from '@angular/core';
import { Observable, Subscription } from 'rxjs';

export type LoadState = 'idle' | 'loading' | 'loaded' | 'failed';

export interface Latest<Question, Answer> {
  /** The newest answer to the question that stands, or nothing yet. */
  readonly value: Signal<Answer | undefined>;
  /** idle: nothing asked · loading: no answer yet · loaded · failed: no answer came. */
  readonly state: Signal<LoadState>;
  /** A request is under way, also while an earlier answer is shown. */
  readonly busy: Signal<boolean>;
  /** What the last request failed with, until the next answer. */
  readonly error: Signal<unknown>;
  /** Asks something else: whatever was asked before changes nothing any more. */
  readonly ask: (question: Question) => void;
  /** Asks the same again, quietly: what is shown stays until a newer answer replaces it. */
  readonly reload: () => void;
  /** Asks the same again after a failure, with the loading face. */
  readonly retry: () => void;
  /** Forgets question and answer: the record is no longer the one shown. */
  readonly clear: () => void;
}

export interface LatestOptions<Question, Answer> {
  /** Keep showing the old answer until the one to the new question is here. */
  keep?: boolean;
  onAnswer?: (answer: Answer, question: Question) => void;
  /** Called for failures of the standing question only. */
  onError?: (error: unknown, question: Question) => void;
}

/**
 * Loads what a screen shows, for lists, details and searches alike.
 *
 * A new question supersedes the older ones. A reload of the same question supersedes nothing: its
 * answers are shown as they come, and only one older than what is shown is dropped. Otherwise a slow
 * backend under many events would never show a figure.
 */
export function latest<Question, Answer>(
  load: (question: Question) => Observable<Answer>,
  options: LatestOptions<Question, Answer> = {},
): Latest<Question, Answer> {
  const value = signal<Answer | undefined>(undefined);
  const state = signal<LoadState>('idle');
  const error = signal<unknown>(null);
  const waiting = signal(0);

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
    const subscription = load(question).subscribe({
      next: (answer) => {
        end();
        if (turn < shown) return;
        shown = turn;
        value.set(answer);
        error.set(null);
        state.set('loaded');
        options.onAnswer?.(answer, question);
      },
      error: (failure: unknown) => {
        end();
        if (turn < shown) return;
        error.set(failure);
        if (state() === 'loading' && waiting() === 0) state.set('failed');
        options.onError?.(failure, question);
      },
      complete: end,
    });
    requests.add(subscription);
  };

  const forget = (): void => {
    requests.unsubscribe();
    requests = new Subscription();
    waiting.set(0);
    error.set(null);
  };

  const ask = (question: Question): void => {
    forget();
    standing = { question };
    if (!options.keep) value.set(undefined);
    state.set('loading');
    request();
  };

  inject(DestroyRef).onDestroy(() => requests.unsubscribe());

  return {
    value: value.asReadonly(),
    state: state.asReadonly(),
    error: error.asReadonly(),
    busy: computed(() => waiting() > 0),
    ask,
    reload: request,
    retry: () => {
      if (standing) ask(standing.question);
    },
    clear: () => {
      forget();
      standing = null;
      value.set(undefined);
      state.set('idle');
    },
  };
}
