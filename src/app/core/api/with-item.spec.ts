/*
 * Runs answers of different shapes through `withItem` and checks where the record ends up, or that
 * the stream fails with a 404 when there is none.
 */
import { firstValueFrom, of } from 'rxjs';
import { withItem } from './with-item';

describe('withItem', () => {
  const arma = { _id: 'a', serie: '123' };

  // What came beside the record is kept, so a record under `data` appears twice: there and under
  // `item`.
  it.each<[string, unknown, string | undefined, unknown]>([
    ['bare', arma, undefined, { item: arma }],
    ['as item, with what came beside it', { item: arma, acta: 'x' }, undefined, { item: arma, acta: 'x' }],
    ['as data', { data: arma }, undefined, { item: arma, data: arma }],
    ['under its own name', { estudio: arma, un: null }, 'estudio', { estudio: arma, un: null }],
    ['bare, where it has a name elsewhere', arma, 'estudio', { estudio: arma }],
  ])('reads a record that came %s', async (_, answer, name, result) => {
    expect(await firstValueFrom(of(answer).pipe(withItem(name)))).toEqual(result);
  });

  // `{ item: {} }` fails too, since an object without `_id` doesn't count as a record.
  it.each([null, {}, { item: null }, { item: {} }, []])('fails without one: %j', async (answer) => {
    await expect(firstValueFrom(of(answer).pipe(withItem()))).rejects.toMatchObject({ status: 404 });
  });
});
