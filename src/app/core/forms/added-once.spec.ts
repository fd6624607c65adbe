/*
 * Presses "add" repeatedly against a list in memory, with a line that fails at first, to check
 * when `addedOnce` looks for a row instead of adding it again.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { of, throwError } from 'rxjs';
import { addedOnce } from './added-once';

interface Nota {
  _id: string;
  texto: string;
}

it.each([
  ['stored, though its answer got lost, isn’t added again', 0, true, ['vieja', 'llamé']],
  ['never stored, is added at the next press', 0, false, ['vieja', 'llamé']],
  ['refused, is added at the next press', 422, false, ['vieja', 'llamé']],
])('what was %s', (_, status, isStored, texts) => {
  // The same words stood there before.
  const stored: Nota[] = [{ _id: '0', texto: 'vieja' }];
  const unaVez = addedOnce<Nota>();
  let isLine = false;
  const press = (texto: string): void => {
    const put = (): number => stored.push({ _id: String(stored.length), texto });
    const add = () => {
      // While the line is down the row may be stored all the same, but the press fails either way:
      // that is a lost answer.
      if (isLine || isStored) put();
      return isLine ? of(true) : throwError(() => new HttpErrorResponse({ status }));
    };
    const isIt = (nota: Nota): boolean => nota.texto === texto;
    unaVez({ record: 'caso', shown: stored, read: () => of(stored), isIt, add }).subscribe({ error: () => undefined });
  };
  press('llamé');
  isLine = true;
  press('llamé');
  expect(stored.map(({ texto }) => texto)).toEqual(texts);
  // The next one may say the same on purpose.
  press('llamé');
  expect(stored).toHaveLength(3);
});

it('takes no row of another record for the one whose answer got lost', () => {
  const unaVez = addedOnce<Nota>();
  const isIt = (nota: Nota): boolean => nota.texto === 'no contestó';
  const add = vi.fn(() => throwError(() => new HttpErrorResponse({ status: 0 })));
  // Were the record ignored, the row "de otro" would be new compared with "de uno" and count as
  // found, and `add` would run only once.
  for (const record of ['uno', 'otro']) {
    const shown = [{ _id: `de ${record}`, texto: 'no contestó' }];
    unaVez({ record, shown, read: () => of(shown), isIt, add }).subscribe({ error: () => undefined });
  }
  expect(add).toHaveBeenCalledTimes(2);
});
