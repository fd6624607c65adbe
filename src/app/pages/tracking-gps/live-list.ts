import { inject, Signal, signal } from '@angular/core';
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { Reading } from '@core/lists/failed-reads';
import { latest, LoadState } from '@core/lists/latest';
import { reloadOn } from '@core/live/reload-on';
import { map } from 'rxjs';

type Fields = Readonly<Record<string, unknown>>;
type Change<Item> = (items: readonly Item[]) => readonly Item[];

export interface LiveList<Item> extends Reading {
  readonly items: Signal<readonly Item[]>;
  /** Only "loaded" says that there is nothing where nothing is shown. */
  readonly state: Signal<LoadState>;
  /** What an event changes. It also holds for an answer whose request had left before. */
  readonly change: (change: Change<Item>) => void;
}

/** A list that is read once and then follows its events; after a gap in the connection it is read anew. */
export function liveList<Item>(path: string, query: Query, read: (record: Fields) => Item | null): LiveList<Item> {
  const api = inject(ApiService);
  const items = signal<readonly Item[]>([]);
  let changes: Change<Item>[] = [];
  const loader = latest({
    load: () => {
      const before = changes.length;
      return api
        .list<Partial<ListAnswer<Fields>>>(path, query)
        .pipe(map(({ items }) => ({ before, found: (items ?? []).map(read).filter((item) => item !== null) })));
    },
    onAnswer: ({ before, found }) => {
      items.set(changes.slice(before).reduce<readonly Item[]>((rows, change) => change(rows), found));
      if (!loader.busy()) changes = [];
    },
  });
  reloadOn([], loader.reload);
  return {
    items: items.asReadonly(),
    state: loader.state,
    error: loader.error,
    retry: loader.retry,
    change: (change) => {
      if (loader.busy()) changes.push(change);
      items.update(change);
    },
  };
}
