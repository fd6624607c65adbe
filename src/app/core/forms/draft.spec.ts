/*
 * Follows one record through reading, typing and saving, and checks whose values are in the form
 * and in the body sent at each point. `take` stands for a reload and `start` or `clear` for a
 * change of record. Where a write answers through a subject, the test can type or open another
 * record before the answer comes.
 */
import { of, Subject, throwError } from 'rxjs';
import { draft } from './draft';

interface Cotizacion {
  iva: number | string;
  notas?: string | null;
  items: { _id?: string; cantidad: number | string }[];
}

/**
 * Shared by the tests, which type into nested rows too. That works because a draft clones what it
 * is given.
 */
const stored: Cotizacion = { iva: 19, notas: '', items: [{ _id: 'a', cantidad: 1 }] };

describe('draft', () => {
  it('keeps what is being typed when the record is read again, and takes what others changed', () => {
    const cotizacion = draft<Cotizacion>();
    cotizacion.take(stored);
    expect(cotizacion.isChanged()).toBe(false);
    Object.assign(cotizacion.form()!, { notas: 'Portería' });
    cotizacion.form()!.items[0]!.cantidad = '2';
    // The items are matched by `_id`: "a" keeps the typed 2, while "b", added by somebody else,
    // comes in beside it.
    cotizacion.take({ iva: 5, notas: '', items: [...stored.items, { _id: 'b', cantidad: 3 }] });
    expect(cotizacion.form()).toEqual({
      iva: 5,
      notas: 'Portería',
      items: [
        { _id: 'a', cantidad: '2' },
        { _id: 'b', cantidad: 3 },
      ],
    });
    expect([stored.items[0]!.cantidad, cotizacion.isChanged()]).toEqual([1, true]);
    cotizacion.start(stored);
    expect(cotizacion.form()).toEqual(stored);
  });

  it('counts as stored what a save has sent, and not what was typed meanwhile', () => {
    const cotizacion = draft<Cotizacion>();
    cotizacion.take(stored);
    cotizacion.form()!.iva = '5,5';
    const answer = new Subject<void>();
    const written: Cotizacion[] = [];
    const write = (body: Cotizacion) => {
      written.push(body);
      return answer;
    };
    cotizacion.save({ read: () => of({ ...stored, notas: 'suyas' }), write }).subscribe();
    // Typed between the request and its answer, so it is missing from the body, which carries
    // "suyas". After the answer it still counts as an edit on top of that.
    cotizacion.form()!.notas = 'mías';
    answer.next();
    expect(written).toEqual([{ ...stored, iva: '5,5', notas: 'suyas' }]);
    // The backend has read the number.
    cotizacion.take({ ...stored, iva: 5.5, notas: 'suyas' });
    // "5,5" counts as stored by now, so the 5.5 read back replaces it. Had it still been an edit,
    // the typed text would have stayed.
    expect(cotizacion.form()).toEqual({ ...stored, iva: 5.5, notas: 'mías' });
  });

  it('shows what was stored where others had written, too, and adds nothing twice', () => {
    const cotizacion = draft<Cotizacion>({ written: ['notas'] });
    cotizacion.take(stored);
    cotizacion.form()!.notas = 'Portería';
    let there: Cotizacion = { ...stored, iva: 5, notas: 'Ronda' };
    const save = (): void => {
      cotizacion.save({ read: () => of(structuredClone(there)), write: (body) => of((there = body)) }).subscribe();
    };
    save();
    // Both people wrote in `notas`, which `written` lets stand one after the other. The form must
    // show the joined text and take it as its new starting point, or the next save would add
    // "Ronda" again.
    expect([cotizacion.form()?.notas, cotizacion.form()?.iva, cotizacion.isChanged()]).toEqual(['Ronda \nPortería', 5, false]);
    cotizacion.form()!.notas = 'Ronda \nPortería 24 h';
    save();
    expect(there.notas).toBe('Ronda \nPortería 24 h');
  });

  it('still has everything to save after a save that failed', () => {
    const cotizacion = draft<Cotizacion>();
    cotizacion.take(stored);
    cotizacion.form()!.iva = 5;
    const answer = new Subject<void>();
    cotizacion.save({ read: () => of(stored), write: () => answer }).subscribe({ error: () => undefined });
    // An error passes by the step that moves the starting point on. That stays at 19, so the 5 is
    // still an edit when the record is read again.
    answer.error(new Error('sin conexión'));
    cotizacion.take(stored);
    expect([cotizacion.isChanged(), cotizacion.form()?.iva]).toEqual([true, 5]);
  });

  it('takes nothing of the next record for its own save of the one before, whose answer got lost', () => {
    const cotizacion = draft<Cotizacion>();
    const blank = { ...stored, iva: 8 };
    const write = vi.fn(() => throwError(() => new Error('sin conexión')));
    // Both rounds begin with equal content and without an `_id`, so `clear` is what tells the
    // records apart. In the second, the notes read are the very ones the first had sent, yet they
    // belong to somebody else and must go along with the 9.
    for (const kept of [blank, { ...blank, notas: 'de otra persona' }]) {
      cotizacion.clear();
      cotizacion.take(blank);
      Object.assign(cotizacion.form()!, kept === blank ? { notas: 'de otra persona' } : { iva: 9 });
      cotizacion.save({ read: () => of(kept), write }).subscribe({ error: () => undefined });
    }
    expect(write).toHaveBeenLastCalledWith({ ...blank, notas: 'de otra persona', iva: 9 });
  });

  it('saves the record that stood there at the press, and leaves the next one alone', () => {
    const cotizacion = draft<Cotizacion>();
    cotizacion.start(stored);
    cotizacion.form()!.iva = 5;
    const answer = new Subject<void>();
    const written: Cotizacion[] = [];
    const save = cotizacion.save({
      read: () => of(stored),
      write: (body) => {
        written.push(body);
        return answer;
      },
    });
    // `save` has copied the form with 5, but sends nothing before it is subscribed. Opening
    // another record in between must neither change that body nor let the answer touch the 16.
    cotizacion.start({ ...stored, iva: 16 });
    save.subscribe();
    answer.next();
    expect([written, cotizacion.isChanged()]).toEqual([[{ ...stored, iva: 5 }], false]);
  });
});
