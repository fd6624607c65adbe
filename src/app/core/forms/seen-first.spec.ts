/*
 * Runs `seenFirst` where the screen shows "Ana", once with the same stored and once with "Luis",
 * and notes in their order what was shown, signed or failed.
 */
import { of } from 'rxjs';
import { ChangedMeanwhile, seenFirst } from './seen-first';

it.each([
  ['signs what stands on the screen', 'Ana', ['firmar']],
  ['shows what a colleague has changed, and signs nothing', 'Luis', ['Luis', 'changed']],
])('%s', (_, stored, expected) => {
  const happened: string[] = [];
  const seen = {
    read: () => of(stored),
    isSeen: (now: string) => now === 'Ana',
    show: (now: string) => {
      happened.push(now);
    },
  };
  // `of` answers at once, so everything has happened before the lists are compared.
  seenFirst(seen, () => of(happened.push('firmar'))).subscribe({
    error: (error: unknown) => happened.push(error instanceof ChangedMeanwhile ? 'changed' : 'failed'),
  });
  expect(happened).toEqual(expected);
});
