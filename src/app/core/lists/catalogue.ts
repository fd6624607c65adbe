import { computed, inject, Signal, signal, untracked } from '@angular/core';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { map } from 'rxjs';
import { FailedReads, Reading } from './failed-reads';

export interface Catalogue<Choice> extends Reading {
  readonly items: Signal<Choice[]>;
  /** The last reading failed. */
  readonly failed: Signal<boolean>;
  /** At each opening: reads it while it is empty or failed; with `again` in any case, also where the reading under way may miss what has changed. */
  readonly load: (again?: boolean) => void;
}

/**
 * What a picker offers. It outlives the openings of its dialog; one that can't be read keeps what it held,
 * says so in `failed`, and is asked for again the next time:
 *
 *   parentescos = catalogue<Parentesco>('/parentescos', { limit: 200 });
 */
export function catalogue<Item, Choice = Item>(
  path: string,
  query: Query,
  choices: (items: Item[]) => Choice[] = (items) => items as unknown as Choice[],
): Catalogue<Choice> {
  const api = inject(ApiService);
  const items = signal<Choice[]>([]);
  const error = signal<unknown>(null);
  const failed = computed(() => error() !== null);
  const hasFailed = inject(FailedReads).follow(() => {
    load();
  });
  let reading = false;
  let stale = false;
  const load = (again = false): void => {
    const held = untracked(() => items().length > 0 && !failed());
    stale ||= reading && again;
    if (reading || (held && !again)) return;
    reading = true;
    hasFailed(false);
    const end = (failure: unknown): void => {
      reading = false;
      error.set(failure);
      hasFailed(failed());
      if (!stale) return;
      stale = false;
      load(true);
    };
    // An answer of which no choices can be made is a failure, too.
    const offered = api.list<Partial<ListAnswer<Item>>>(path, query).pipe(map((answer) => choices(answer.items ?? [])));
    offered.subscribe({
      next: (choices) => {
        items.set(choices);
        end(null);
      },
      error: (failure: unknown) => {
        end(failure ?? true);
      },
    });
  };
  return { items: items.asReadonly(), error, failed, load, retry: load };
}
