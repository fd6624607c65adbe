import { Signal } from '@angular/core';
import type { Query } from '@core/api/api-service';
import { Reading } from '@core/lists/failed-reads';
import { latest, LoadState } from '@core/lists/latest';
import { Observable } from 'rxjs';

export interface Cifras<Kpis> extends Reading {
  /** None while those of the question that stands aren't there yet. */
  readonly value: Signal<Kpis | undefined>;
  readonly state: Signal<LoadState>;
  /** Asks for the figures of what a list is asking for. */
  readonly follow: (query: Query) => void;
}

/** The figures above a list, which belong to the same filters as its rows. */
export function cifras<Kpis>(load: (query: Query) => Observable<Kpis | undefined>): Cifras<Kpis> {
  const { value, state, error, retry, ask, reload } = latest<Kpis | undefined, Query>({ wait: true, load });
  let asked = '';
  return {
    value,
    state,
    error,
    retry,
    follow: (query) => {
      const question = JSON.stringify(query);
      if (question === asked && state() === 'loaded') reload();
      else ask(query);
      asked = question;
    },
  };
}
