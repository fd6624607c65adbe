import { signal, Signal } from '@angular/core';
import { Observable } from 'rxjs';

export interface Outcome<Answer> {
  done?: (answer: Answer) => void;
  failed?: (error: unknown) => void;
}

export interface Operation {
  /** A request of this operation is under way: its button shows it. */
  readonly busy: Signal<boolean>;
  /** Sends the request, unless one is under way already. The outcome is always told, also after the dialog has gone. */
  readonly run: <Answer>(request: Observable<Answer>, outcome?: Outcome<Answer>) => void;
}

/** One press, one request. Each button that writes has an operation of its own. */
export function operation(): Operation {
  const busy = signal(false);
  return {
    busy: busy.asReadonly(),
    run: (request, { done, failed } = {}) => {
      if (busy()) return;
      busy.set(true);
      request.subscribe({
        next: (answer) => {
          busy.set(false);
          done?.(answer);
        },
        error: (error: unknown) => {
          busy.set(false);
          failed?.(error);
        },
        complete: () => {
          busy.set(false);
        },
      });
    },
  };
}
