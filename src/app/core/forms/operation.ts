import { computed, signal, Signal } from '@angular/core';
import { defer, Observable } from 'rxjs';
import { Openings } from './openings';

/** `here`: the dialog is still in the opening that sent the request, so it may be closed or filled. */
export interface Outcome<Answer> {
  done?: (answer: Answer, here: boolean) => void;
  failed?: (error: unknown, here: boolean) => void;
}

export interface Operation {
  /** A request of this operation is under way: its button shows it. */
  readonly busy: Signal<boolean>;
  /** Sends a request, or runs several steps, unless something is under way already. The outcome is always told. */
  readonly run: <Answer>(work: Observable<Answer> | (() => Promise<Answer>), outcome?: Outcome<Answer>) => void;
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
export function operation(openings = new Openings()): Operation {
  const running = signal<readonly { opening: number }[]>([]);
  const busy = computed(() => running().some(({ opening }) => opening === openings.current()));
  return {
    busy,
    run: (work, { done, failed } = {}) => {
      if (busy()) return;
      const mine = { opening: openings.current() };
      const here = (): boolean => mine.opening === openings.current();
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
          failed?.(error, here());
        },
        complete: end,
      });
    },
  };
}

/**
 * An operation for each row of a list: a press on one isn't lost while the request of another runs.
 *
 *   this.marcando.of(fila._id).run(this.api.marcar(fila._id), …);
 */
export function operations(): { of: (key: string) => Operation } {
  const known = new Map<string, Operation>();
  return {
    of: (key) => {
      const one = known.get(key) ?? operation();
      known.set(key, one);
      return one;
    },
  };
}
