/*
 * Counts how often the action behind `once` really runs, under a clock that the test moves by
 * hand.
 */
import { Repeats } from './repeats';

it('the same sent again counts once, for some minutes, unless it was refused', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const repeats = new Repeats(10);
  let number = 0;
  const file = (sent: object): number => repeats.once(sent, () => ++number);
  expect([file({ t: 'a', valor: 1 }), file({ t: 'a', valor: 1 }), file({ t: 'b', valor: 1 })]).toEqual([1, 1, 2]);
  // Eleven minutes outlast the ten that an answer is kept.
  vi.setSystemTime(Date.now() + 11 * 60_000);
  expect(file({ t: 'a', valor: 1 })).toBe(3);

  const fails = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('cerrado')).mockResolvedValue('listo');
  await expect(repeats.once('x', fails)).rejects.toThrow('cerrado');
  // The rejection dropped its entry, so the action runs again; both calls share that second
  // promise.
  expect(await Promise.all([repeats.once('x', fails), repeats.once('x', fails)])).toEqual(['listo', 'listo']);
  expect(fails).toHaveBeenCalledTimes(2);
});
