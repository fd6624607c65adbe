import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { ListView, TableEvent } from './list-view';

const places = new Map<string, TableEvent>();

/**
 * For a list whose records open on a page of their own: whoever comes back from one finds the page of the list that
 * was left. From elsewhere it begins on the first one.
 *
 *   backToList(this.lista, '/nomina/');
 */
export function backToList(list: Pick<ListView, 'first' | 'size' | 'table'>, records: string): void {
  const before = inject(Router).currentNavigation()?.previousNavigation?.finalUrl?.toString() ?? '';
  const place = places.get(records);
  if (place && before.startsWith(records)) list.table(place);
  inject(DestroyRef).onDestroy(() => {
    places.set(records, { first: list.first(), rows: list.size() });
  });
}
