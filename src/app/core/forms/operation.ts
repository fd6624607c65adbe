import { computed, DestroyRef, inject, signal, Signal } from '@angular/core';
import { tellFailure } from '@core/messages/messages';
import { defer, finalize, Observable } from 'rxjs';
import { Openings } from './openings';
import { isSecondHalf } from './second-half';

/** The person thought better of it: there is nothing to tell. */
export class CalledOff extends Error {}

/**
 * `here`: the page is still there, and its dialog in the opening that sent the request, so it may be closed or filled.
 * Otherwise the outcome is told by a message.
 */
export interface Outcome<Answer> {
  done?: (answer: Answer, here: boolean) => void;
  failed?: (error: unknown, here: boolean) => void;
}

export interface Operation {
  /** A request of this operation is under way: its button shows it. */
  readonly busy: Signal<boolean>;
  /**
   * Sends a request, or runs several steps, unless something is under way already or it is the second half of a double
   * click. The outcome is always told.
   */
  readonly run: <Answer>(work: Observable<Answer> | (() => Promise<Answer>), outcome?: Outcome<Answer>) => void;
}

/** Whether the screen that makes it has been left. What is made by no screen, a record say, never is. */
function leaving(): () => boolean {
  try {
    const page = inject(DestroyRef);
    return () => page.destroyed;
  } catch {
    return () => false;
  }
}

/**
 * One press, one request. Each button that writes has an operation of its own:
 *
 *   this.guardar.run(this.api.post('/armas', body), {
 *     done: (_, here) => {
 *       this.messages.success('Arma creada');
 *       if (here) this.visible.set(false);
 *     },
 *     failed: (error) => this.messages.failure('No se pudo guardar', error),
 *   });
 */
export function operation(openings = new Openings(), isLeft = leaving()): Operation {
  const running = signal<readonly { opening: number }[]>([]);
  const busy = computed(() => running().some(({ opening }) => opening === openings.current()));
  return {
    busy,
    run: (work, { done, failed } = {}) => {
      if (busy() || isSecondHalf()) return;
      const mine = { opening: openings.current() };
      const here = (): boolean => mine.opening === openings.current() && !isLeft();
      const end = (): void => {
        running.update((list) => list.filter((other) => other !== mine));
      };
      running.update((list) => [...list, mine]);
      (typeof work === 'function' ? defer(work) : work).subscribe({
        next: (answer) => {
          end();
          done?.(answer, here());
        },
        error: (error: unknown) => {
          end();
          if (!(error instanceof CalledOff)) tellFailure(error, () => failed?.(error, here()));
        },
        complete: end,
      });
    },
  };
}

export interface Operations {
  /** That of one row. */
  readonly of: (key: string) => Operation;
  /** One of them is under way, for the list that shows them. */
  readonly busy: Signal<boolean>;
}

/**
 * An operation for each row of a list: a press on one isn't lost while the request of another runs.
 *
 *   this.marcando.of(fila._id).run(this.api.marcar(fila._id), …);
 */
export function operations(): Operations {
  const known = new Map<string, Operation>();
  const isLeft = leaving();
  const running = signal(0);
  const forOne = (): Operation => {
    const { busy, run } = operation(new Openings(), isLeft);
    return {
      busy,
      run: (work, outcome) => {
        const counted = defer(() => {
          running.update((count) => count + 1);
          return typeof work === 'function' ? work() : work;
        });
        run(counted.pipe(finalize(() => running.update((count) => count - 1))), outcome);
      },
    };
  };
  return {
    busy: computed(() => running() > 0),
    of: (key) => {
      const one = known.get(key) ?? forOne();
      known.set(key, one);
      return one;
    },
  };
}
