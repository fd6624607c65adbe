import { inject, Signal, signal } from '@angular/core';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';

export interface Catalogue<Choice> {
  readonly items: Signal<Choice[]>;
  /** Reads it while it is empty; with `again` in any case. */
  readonly load: (again?: boolean) => void;
}

/**
 * What a picker offers. It outlives the openings of its dialog; one that can't be read keeps what it held,
 * without a word, and is asked for again the next time:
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
  let reading = false;
  return {
    items: items.asReadonly(),
    load: (again = false) => {
      if (reading || (items().length && !again)) return;
      reading = true;
      api.list<Partial<ListAnswer<Item>>>(path, query).subscribe({
        next: (answer) => {
          reading = false;
          items.set(choices(answer.items ?? []));
        },
        error: () => {
          reading = false;
        },
      });
    },
  };
}
