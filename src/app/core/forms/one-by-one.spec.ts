/*
 * Asks four things of two records through one `oneByOne` and reads from each subject's `observed`
 * whether its request has been started.
 */
import { Subject } from 'rxjs';
import { oneByOne } from './one-by-one';

it('does what is asked of a record one after the other, the same thing once, and keeps no other record waiting', () => {
  const inTurn = oneByOne();
  const told: string[] = [];
  const ask = (record: string, what: string): Subject<string> => {
    const answer = new Subject<string>();
    inTurn(record, what, answer).subscribe({ next: (text) => told.push(text), error: () => told.push(`${what} falló`) });
    return answer;
  };
  const [correo, otro, borrar, ajeno] = [ask('ana', 'correo'), ask('ana', 'correo'), ask('ana', 'borrar'), ask('luis', 'borrar')];
  // The second "correo" ended at once without being sent, "borrar" waits behind the first, and
  // Luis has a line of his own.
  expect([correo, otro, borrar, ajeno].map(({ observed }) => observed)).toEqual([true, false, false, true]);
  // A failure also frees the line, so "borrar" starts now.
  correo.error('caída');
  expect([told, borrar.observed]).toEqual([['correo falló'], true]);
  borrar.next('borrada');
  borrar.complete();
  // Once ended, the same thing can be asked again.
  expect([told.at(-1), ask('ana', 'correo').observed]).toEqual(['borrada', true]);
});
