/*
 * Runs the attempt counter on a faked clock, with a limit of two tries in ten minutes.
 */
import { Attempts } from './attempts';

afterEach(() => vi.useRealTimers());

it('counts per key for some minutes, and keeps neither what is over nor more than it can hold', () => {
  vi.useFakeTimers({ now: 0 });
  const attempts = new Attempts(2, 10);
  const long = 'x'.repeat(10_000);
  expect([long, long, long, `${long}y`].map((key) => attempts.take(key))).toEqual([true, true, false, true]);
  vi.setSystemTime(11 * 60_000);
  expect(attempts.take(long)).toBe(true);
  expect(attempts.size).toBe(1);
  for (let key = 0; key < 30_000; key++) attempts.count(String(key));
  expect(attempts.size).toBe(20_000);
  // The newest 20,000 keys remain, so '29999' holds one count; without `forget` the second take
  // would already fail.
  attempts.forget('29999');
  expect([attempts.take('29999'), attempts.take('29999'), attempts.take('29999')]).toEqual([true, true, false]);
});
