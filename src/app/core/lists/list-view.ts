import { signal, Signal } from '@angular/core';
import { Reading } from './failed-reads';
import { Face } from './list-face';

export interface Sorting {
  field: string;
  order: 'asc' | 'desc';
}

/** What the kit's table and paginator tell when they are created, paged or sorted. */
export interface TableEvent {
  first?: number | null;
  rows?: number | null;
  sortField?: string | string[] | null;
  sortOrder?: number | null;
}

/** What a table and its bars need of a list, whether the backend pages it or the screen. */
export interface ListView<Row = unknown> extends Reading {
  /** The rows of the page shown. */
  readonly rows: Signal<Row[]>;
  /** How many rows were found in all. */
  readonly total: Signal<number>;
  readonly face: Signal<Face>;
  readonly busy: Signal<boolean>;
  /** For the paginator: index of the first row and rows of a page. */
  readonly first: Signal<number>;
  readonly size: Signal<number>;
  readonly sort: Signal<Sorting | null>;
  /** The field by which a row is known. */
  readonly key: string;
  /** Lays what a save answered over its row, without asking for the list again: `lista.put(item)`. */
  readonly put: (row: Partial<Row>) => void;
  /** A page or a sorting was chosen. */
  readonly table: (event: TableEvent) => void;
  /** The same question again, quietly, with the text that stands in the search box: live events, after a save, "Recargar". */
  readonly reload: () => void;
}

/** A list that people search and filter. */
export interface FilteredList<Row = unknown, Filters extends object = object> extends ListView<Row> {
  /** The text in the search box. */
  readonly search: Signal<string>;
  readonly filters: Signal<Filters>;
  /** A search or filter is in force that wasn't at the start. */
  readonly filtered: Signal<boolean>;
  /** Each key of the search box. */
  readonly type: (text: string) => void;
  /** Enter in the search box, or "Buscar". */
  readonly searchNow: (text?: string) => void;
  /** Shows page 1 of the new result, unless the page is to be kept. */
  readonly filter: (changes: Partial<Filters>, how?: { keepPage?: boolean }) => void;
  readonly clearFilters: () => void;
}

/** The rows of a list, one of them changed. */
export function withRow<Row>(rows: readonly Row[], row: Partial<Row>, key: string): Row[] {
  const keyOf = (one: unknown): unknown => (one as Readonly<Record<string, unknown>>)[key];
  return rows.map((old) => (keyOf(old) === keyOf(row) ? { ...old, ...row } : old));
}

/** Page, size and sorting of a list, as a table tells them. */
export function tablePlace(size: number, sort: Sorting | null) {
  const place = { page: signal(0), size: signal(size), sort: signal(sort) };
  return {
    ...place,
    follow: (event: TableEvent): void => {
      const field = Array.isArray(event.sortField) ? event.sortField[0] : event.sortField;
      if (event.rows) place.size.set(event.rows);
      place.page.set(Math.floor((event.first ?? 0) / place.size()));
      if (field) place.sort.set({ field, order: event.sortOrder === -1 ? 'desc' : 'asc' });
    },
  };
}
