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
      if (isLine || isStored) put();
      return isLine ? of(true) : throwError(() => new HttpErrorResponse({ status }));
    };
    unaVez({ shown: stored, read: () => of(stored), isIt: (nota) => nota.texto === texto, add }).subscribe({ error: () => undefined });
  };
  press('llamé');
  isLine = true;
  press('llamé');
  expect(stored.map(({ texto }) => texto)).toEqual(texts);
  // The next one may say the same on purpose.
  press('llamé');
  expect(stored).toHaveLength(3);
});
