/*
 * Plays a backend in memory and presses save against it again and again, with answers that get
 * lost on the way, to check how many records remain and with what content. What one press leaves
 * behind is kept inside the function that `createdOnce` returns, so the presses of a test must go
 * through the same one. The tests for replacement bring their own lists, as they also need rows to
 * be taken out. The last group runs `asSent` alone, over lists written by hand.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { defer, firstValueFrom, Observable, of, throwError } from 'rxjs';
import { asSent, createdOnce } from './created-once';
import { Openings } from './openings';

interface Nota {
  texto: string;
}

const failure = (status: number) => throwError(() => new HttpErrorResponse({ status }));

function open() {
  const stored: Nota[] = [];
  const sent: string[] = [];
  const openings = new Openings();
  const crear = createdOnce<Nota>(openings);
  /** Presses the button; `lost` is what becomes of the answer. */
  const press = (texto: string, lost?: { status: number; isStored: boolean }): void => {
    // Built anew for each request: the record may already have been pushed when this fails, which
    // is how an answer gets lost after the work was done.
    const answer = (): Observable<unknown> => (lost ? failure(lost.status) : of({}));
    crear(
      { texto },
      {
        create: (nota) =>
          defer(() => {
            sent.push(`crear ${nota.texto}`);
            // Without `lost` this compares undefined with false, so an ordinary press stores too.
            // What keeps the record out is an explicit `isStored: false`.
            if (lost?.isStored !== false) stored.push({ ...nota });
            return answer();
          }),
        find: (before) => {
          // Looks for the text of the try before, not for what is typed by now. The place in the
          // array serves as identifier: the first record is `n0`, and -1 becomes null, which leads
          // to a new creation.
          const place = stored.findIndex((nota) => nota.texto === before.texto);
          return of(place < 0 ? null : `n${place}`);
        },
        update: (id, nota) =>
          defer(() => {
            sent.push(`cambiar ${id} ${nota.texto}`);
            stored[Number(id.slice(1))] = { ...nota };
            return answer();
          }),
      },
    ).subscribe({ error: () => undefined });
  };
  return { press, stored, sent, openings };
}

// The first press stores "Llamar" and the second finds it as `n0` and corrects it, but that answer
// is lost as well. By then no record says "Llamar" any more, so the third press must go by the
// identifier remembered from the second. A search by the first text would find nothing and add a
// second record.
it('corrects what was stored by a try whose answer got lost, however often that happens', () => {
  const { press, stored } = open();
  press('Llamar', { status: 0, isStored: true });
  press('Llamar a Ana', { status: 0, isStored: true });
  press('Llamar a Ana hoy');
  expect(stored).toEqual([{ texto: 'Llamar a Ana hoy' }]);
});

it('puts what can’t be corrected in the place of what was stored, unless that is as it is wanted', () => {
  const stored = [{ _id: 'n0', texto: 'Uno' }];
  const crear = createdOnce<Nota>();
  let isLost = true;
  const press = (texto: string): string => {
    let answer = '';
    // A copy, taken before `create` pushes its row. With the array itself, the new row would count
    // as one that stood there before, and the next press would not find it.
    const shown = [...stored];
    crear(
      { texto },
      {
        shown,
        create: (nota) => {
          stored.push({ _id: `n${stored.length}`, ...nota });
          return isLost ? failure(504) : of('creada');
        },
        // `antes` holds the rows seen at the first try, not those of this press. So `n0`, which
        // says "Uno" as well, is passed over and `n1` is found.
        find: (sent, antes) => of({ items: stored }).pipe(asSent(sent, antes)),
        stands: (id) => of(`está en ${id}`),
        remove: (id) => {
          stored.splice(
            stored.findIndex(({ _id }) => _id === id),
            1,
          );
          return of(null);
        },
      },
    ).subscribe({ next: (text) => (answer = text), error: () => undefined });
    return answer;
  };
  press('Uno');
  isLost = false;
  // Wanted as it was sent, the record is left alone and `stands` answers in place of a creation.
  // That success ends the try, so the next equal press creates a third one.
  expect([press('Uno'), stored.length]).toEqual(['está en n1', 2]);
  // The same once more, on purpose.
  expect([press('Uno'), stored.length]).toEqual(['creada', 3]);

  isLost = true;
  press('Dos');
  isLost = false;
  // "Dos" was stored as `n3` and its answer lost. "Tres" differs from it and there is no `update`,
  // so `n3` is removed before "Tres" is created.
  expect([press('Tres'), stored.map(({ texto }) => texto)]).toEqual(['creada', ['Uno', 'Uno', 'Uno', 'Tres']]);
});

it('replaces what was stored for somebody else by mistake, as no update moves it', () => {
  interface Prestamo {
    de: string;
    cuota: number;
  }
  let stored: (Prestamo & { _id: string })[] = [];
  let isLost = true;
  const crear = createdOnce<Prestamo>();
  const press = (prestamo: Prestamo): void => {
    crear(prestamo, {
      create: (uno) => {
        stored.push({ _id: `p${stored.length}`, ...uno });
        return isLost ? failure(0) : of(null);
      },
      find: (sent) => of({ items: stored }).pipe(asSent(sent)),
      update: (id, { cuota }) => {
        // Takes over the amount alone and leaves `de` as it was, which is what `fixed` tells
        // `createdOnce`.
        stored = stored.map((uno) => (uno._id === id ? { ...uno, cuota } : uno));
        return isLost ? failure(0) : of(null);
      },
      fixed: ['de'],
      remove: (id) => {
        stored = stored.filter(({ _id }) => _id !== id);
        return of(null);
      },
    }).subscribe({ error: () => undefined });
  };
  press({ de: 'Ana', cuota: 100 });
  press({ de: 'Ana', cuota: 200 });
  isLost = false;
  // The second press could correct `p0` from 100 to 200, as `de` was still Ana. Now `de` differs
  // from what was first sent, so `p0` is removed and Luis gets a record of his own.
  press({ de: 'Luis', cuota: 200 });
  expect(stored.map(({ de, cuota }) => [de, cuota])).toEqual([['Luis', 200]]);
});

it('sends again what never arrived, looks for nothing after a refusal, and forgets with the next opening', () => {
  const { press, sent, openings } = open();
  press('Llamar', { status: 0, isStored: false });
  press('Llamar', { status: 422, isStored: false });
  press('Llamar');
  openings.next();
  press('Llamar');
  // `find` writes nothing here, so the list shows creations and corrections. The third press
  // stores the note; the fourth, in a new opening, stores an equal one beside it.
  expect(sent).toEqual(['crear Llamar', 'crear Llamar', 'crear Llamar', 'crear Llamar']);
});

describe('the record that says what was sent', () => {
  // Four fields count in the search: `nombre`, `un_id`, `valor` and `fecha`. The identifier is
  // left out by name, `notas` and `contacto` because they are blank. The row below says the same
  // four in the backend's way, with a trimmed name, a reference as an object and a number for a
  // text.
  const sent = { _id: '', nombre: 'Ana ', un_id: 'u1', valor: '20000', fecha: '2026-05-10', notas: '', contacto: { correo: '' } };
  const row = { _id: 'n1', nombre: 'Ana', un_id: { _id: 'u1', nombre: 'Norte' }, valor: 20000, fecha: '2026-05-10T05:00:00.000Z' };
  // Counted from now, as `asSent` compares with the present clock: 3 hours lie within its 12, and
  // 30 do not.
  const hoursAgo = (hours: number): string => new Date(Date.now() - hours * 3_600_000).toISOString();

  // A list that tells of fewer than half of the four fields gives null: with `fecha` alone, 1 × 2
  // is less than 4. Beside a fuller row the four are known, and then the row with `fecha` alone
  // fails for the other three. Rows without a time of creation are not ruled out by age.
  it.each([
    ['as the backend makes it of what was typed', [{ ...row, contacto: null, estado: 'pendiente' }], 'n1'],
    ['but none that says something else', [{ ...row, valor: 30000 }], null],
    ['but none of another day', [{ ...row, created_at: hoursAgo(30) }], null],
    [
      'the newest of several',
      [
        { ...row, created_at: hoursAgo(3) },
        { ...row, _id: 'n2', created_at: hoursAgo(0) },
      ],
      'n2',
    ],
    ['but none that tells nothing of it', [{ _id: 'n1', estado: 'pendiente' }], null],
    [
      'but none that only agrees where it says something',
      [
        { _id: 'n1', fecha: row.fecha },
        { ...row, _id: 'n2', valor: 30000 },
      ],
      null,
    ],
    ['but none in a list that tells little', [{ _id: 'n1', fecha: row.fecha }], null],
    ['where there is no list', undefined, null],
  ])('is found, %s', async (_, items, id) => {
    expect(await firstValueFrom(of({ items }).pipe(asSent(sent)))).toBe(id);
  });
});
