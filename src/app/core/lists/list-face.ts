import { LoadState } from './latest';

/**
 * What a list shows: nothing before the first question, a placeholder, rows, "nothing there" (only after
 * an answer said so) or the failure.
 */
export type Face = 'idle' | 'loading' | 'rows' | 'none' | 'failed';

/** Rows stay while their successors are on the way. */
export function faceOf(state: LoadState, rows: number): Face {
  if (state === 'idle' || state === 'failed') return state;
  if (rows > 0) return 'rows';
  return state === 'loaded' ? 'none' : 'loading';
}
