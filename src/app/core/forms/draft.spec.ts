import { of, Subject } from 'rxjs';
import { draft } from './draft';

interface Cotizacion {
  iva: number | string;
  notas?: string | null;
  items: { _id?: string; cantidad: number | string }[];
}

const stored: Cotizacion = { iva: 19, notas: '', items: [{ _id: 'a', cantidad: 1 }] };

describe('draft', () => {
  it('keeps what is being typed when the record is read again, and takes what others changed', () => {
    const cotizacion = draft<Cotizacion>();
    cotizacion.take(stored);
    expect(cotizacion.isChanged()).toBe(false);
    Object.assign(cotizacion.form()!, { notas: 'Portería' });
    cotizacion.form()!.items[0]!.cantidad = '2';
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
    cotizacion.form()!.notas = 'mías';
    answer.next();
    expect(written).toEqual([{ ...stored, iva: '5,5', notas: 'suyas' }]);
    // The backend has read the number.
    cotizacion.take({ ...stored, iva: 5.5, notas: 'suyas' });
    expect(cotizacion.form()).toEqual({ ...stored, iva: 5.5, notas: 'mías' });
  });

  it('still has everything to save after a save that failed', () => {
    const cotizacion = draft<Cotizacion>();
    cotizacion.take(stored);
    cotizacion.form()!.iva = 5;
    const answer = new Subject<void>();
    cotizacion.save({ read: () => of(stored), write: () => answer }).subscribe({ error: () => undefined });
    answer.error(new Error('sin conexión'));
    cotizacion.take(stored);
    expect([cotizacion.isChanged(), cotizacion.form()?.iva]).toEqual([true, 5]);
  });

  it('tells what two people have changed from one’s own save, whose answer got lost', () => {
    const cotizacion = draft<Cotizacion>();
    const leida = { ...stored, iva: 8 };
    cotizacion.take(leida);
    const suyas = { ...leida, notas: 'suyas' };
    const isContested = (one: Cotizacion) => cotizacion.isContested(one, ['iva', 'notas']);
    expect(isContested(suyas)).toBe(false);
    cotizacion.form()!.notas = 'mías';
    expect([isContested(leida), isContested(suyas), isContested({ ...leida, iva: 5 })]).toEqual([false, true, true]);

    const answer = new Subject<void>();
    cotizacion.save({ read: () => of(leida), write: () => answer }).subscribe({ error: () => undefined });
    answer.error(new Error('sin conexión'));
    cotizacion.form()!.notas = 'mías, corregidas';
    expect([isContested({ ...leida, notas: 'mías' }), isContested(suyas)]).toEqual([false, true]);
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
    cotizacion.start({ ...stored, iva: 16 });
    save.subscribe();
    answer.next();
    expect([written, cotizacion.isChanged()]).toEqual([[{ ...stored, iva: 5 }], false]);
  });
});
