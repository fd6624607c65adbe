import { Observable } from 'rxjs';

/** What one tab stores, the others read a moment later. */
const STORED_EVERYWHERE_MS = 100;

/** Does the work when no other tab of the console is at it. A browser without locks does it at once. */
export function oneTabAtATime<T>(name: string, work: Observable<T>): Observable<T> {
  const { locks } = navigator as Partial<Navigator>;
  if (!locks) return work;
  return new Observable<T>((subscriber) => {
    const left = new AbortController();
    const run = (): Promise<void> =>
      new Promise((done) => {
        subscriber.add(() => setTimeout(done, STORED_EVERYWHERE_MS));
        work.subscribe(subscriber);
      });
    locks.request(name, { signal: left.signal }, run).catch(() => {
      // Given up while waiting, or locks are forbidden here.
      if (!subscriber.closed) work.subscribe(subscriber);
    });
    return () => {
      left.abort();
    };
  });
}
