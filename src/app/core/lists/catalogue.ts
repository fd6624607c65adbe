import { computed, inject, Signal, signal, untracked } from '@angular/core';
import { ApiService, Query } from '@core/api/api-service';
import { same } from '@core/forms/same';
import { map } from 'rxjs';
import { listToEnd } from './every-page';
import { FailedReads, Reading } from './failed-reads';

export interface Catalogue<Choice> extends Reading {
  readonly items: Signal<Choice[]>;
  /** The last reading failed. */
  readonly failed: Signal<boolean>;
  /**
   * Each time its form opens: colleagues change lists all day, and a window may stay open as long. What it held is offered
   * meanwhile. With `again` it is read once more where the reading under way may miss a change.
   */
  readonly load: (again?: boolean) => void;
}

/**
 * What a picker offers. One that can't be read keeps what it held, says so in `failed`, and is asked for again the
 * next time:
 *
 *   parentescos = catalogue<Parentesco>('/parentescos', { limit: 200 });
 *
 * Its form calls `load` at each opening. For a filter once is enough, and `(opened)="parentescos.retry()"`, which reads
 * only what is missing.
 */
export function catalogue<Item, Choice = Item>(
  path: string,
  query: Query,
  choices: (items: Item[]) => Choice[] = (items) => items as unknown as Choice[],
): Catalogue<Choice> {
  const api = inject(ApiService);
  // Read anew and found the same, a list that is open stays as it is.
  const items = signal<Choice[]>([], { equal: same });
  const error = signal<unknown>(null);
  const failed = computed(() => error() !== null);
  const retry = (): void => {
    if (untracked(() => !items().length || failed())) load();
  };
  const hasFailed = inject(FailedReads).follow(retry);
  let reading = false;
  let stale = false;
  const load = (again = false): void => {
    stale ||= reading && again;
    if (reading) return;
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
    const offered = listToEnd<Item>(api, path, query).pipe(map(({ items }) => choices(items)));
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
  return { items: items.asReadonly(), error, failed, load, retry };
}
