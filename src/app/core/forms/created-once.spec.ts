import { HttpErrorResponse } from '@angular/common/http';
import { defer, Observable, of, throwError } from 'rxjs';
import { createdOnce } from './created-once';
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
    const answer = (): Observable<unknown> => (lost ? failure(lost.status) : of({}));
    crear(
      { texto },
      {
        create: (nota) =>
          defer(() => {
            sent.push(`crear ${nota.texto}`);
            if (lost?.isStored !== false) stored.push({ ...nota });
            return answer();
          }),
        find: (before) => {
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

it('corrects what was stored by a try whose answer got lost, however often that happens', () => {
  const { press, stored } = open();
  press('Llamar', { status: 0, isStored: true });
  press('Llamar a Ana', { status: 0, isStored: true });
  press('Llamar a Ana hoy');
  expect(stored).toEqual([{ texto: 'Llamar a Ana hoy' }]);
});

it('sends again what never arrived, looks for nothing after a refusal, and forgets with the next opening', () => {
  const { press, sent, openings } = open();
  press('Llamar', { status: 0, isStored: false });
  press('Llamar', { status: 422, isStored: false });
  press('Llamar');
  openings.next();
  press('Llamar');
  expect(sent).toEqual(['crear Llamar', 'crear Llamar', 'crear Llamar', 'crear Llamar']);
});
