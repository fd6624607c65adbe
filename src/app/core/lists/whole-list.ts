import { computed, Signal } from '@angular/core';
import { Observable } from 'rxjs';
import { latest, LatestOptions } from './latest';
import { Face, faceOf } from './list-face';

export interface WholeList<Row, Question> {
  readonly rows: Signal<Row[]>;
  readonly face: Signal<Face>;
  readonly busy: Signal<boolean>;
  /** The list is long enough for pages. */
  readonly paged: Signal<boolean>;
  readonly ask: (question: Question) => void;
  readonly reload: () => void;
  readonly retry: () => void;
  readonly clear: () => void;
}

export interface WholeListOptions<Row, Question> extends LatestOptions<Question, { items?: Row[] }> {
  /** Pages only above so many rows. */
  pageAbove?: number;
}

/** A list that comes in one answer and is paged, sorted and searched on the screen. Nothing is asked before `ask`. */
export function wholeList<Row, Question = void>(
  load: (question: Question) => Observable<{ items?: Row[] }>,
  options: WholeListOptions<Row, Question> = {},
): WholeList<Row, Question> {
  const loader = latest(load, options);
  const rows = computed(() => loader.value()?.items ?? []);
  return {
    rows,
    face: computed(() => faceOf(loader.state(), loader.value() && rows().length)),
    busy: loader.busy,
    paged: computed(() => rows().length > (options.pageAbove ?? 10)),
    ask: loader.ask,
    reload: loader.reload,
    retry: loader.retry,
    clear: loader.clear,
  };
}
