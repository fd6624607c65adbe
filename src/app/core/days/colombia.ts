/* For the screens that ask for Colombian time (UTC−5) whatever the browser's zone. */

import { instantOf } from './days';

const OFFSET_MS = 5 * 3_600_000;

/** The clock in Colombia as YYYY-MM-DDTHH:MM. */
export const nowInColombia = (now = Date.now()): string => new Date(now - OFFSET_MS).toISOString().slice(0, 16);

/** The clock that `nowInColombia` writes, as the instant that it names. */
export const instantInColombia = (clock: string): Date | null => instantOf(clock && `${clock}-05:00`);

export const todayInColombia = (now = Date.now()): string => nowInColombia(now).slice(0, 10);

export const monthInColombia = (now = Date.now()): string => nowInColombia(now).slice(0, 7);
