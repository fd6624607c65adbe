import { LoadState } from './latest';

/** What a list shows: placeholder, rows, "nothing there" (only after an answer said so) or the failure. */
export type Face = 'loading' | 'rows' | 'none' | 'failed';

/** Rows stay while their successors are on the way. */
export function faceOf(state: LoadState, rows: number | undefined): Face {
  if (state === 'failed') return 'failed';
  if (rows === undefined) return 'loading';
  return rows > 0 ? 'rows' : state === 'loaded' ? 'none' : 'loading';
}
