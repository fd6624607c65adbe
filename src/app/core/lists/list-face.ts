import { LoadState } from './latest';

/**
 * What a list shows: nothing before the first question, a placeholder, rows, "nothing there" (only after
 * an answer said so), nothing that passes search and filters, or the failure.
 */
export type Face = 'idle' | 'loading' | 'rows' | 'none' | 'hidden' | 'failed';

/** Rows stay while their successors are on the way. */
export function faceOf(state: LoadState, rows: number, filtered = false): Face {
  if (state === 'idle' || state === 'failed') return state;
  if (rows > 0) return 'rows';
  if (state !== 'loaded') return 'loading';
  return filtered ? 'hidden' : 'none';
}

/** An answer said how many rows there are. */
export const isCounted = (face: Face): boolean => face === 'rows' || face === 'none' || face === 'hidden';

/** " (12)" behind a title, once an answer said how many. */
export const countBehind = (list: { face: () => Face; total: () => number }): string =>
  isCounted(list.face()) ? ` (${list.total()})` : '';
