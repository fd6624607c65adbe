const DAY_MS = 86_400_000;

/** Midnight in Colombia of the day so many days from now, as forms store their dates. */
export function dayFrom(now: Date, days: number): string {
  const there = new Date(now.getTime() + days * DAY_MS - 5 * 3_600_000);
  return `${there.toISOString().slice(0, 10)}T05:00:00.000Z`;
}

/** The instant so many hours from now. */
export const hoursFrom = (now: Date, hours: number): string => new Date(now.getTime() + hours * 3_600_000).toISOString();
