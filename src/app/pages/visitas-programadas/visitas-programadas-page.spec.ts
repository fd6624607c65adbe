/*
 * Drives the rendered page through its DOM, with faked timers, a fake socket and mocked HTTP. Each
 * test begins with open(), which builds the page and returns helpers that share its controller and
 * clock. A request has to be answered through load or flush before the page can show its outcome,
 * and settle must follow each answer, because timers move only when told to.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { SocketService } from '@core/live/socket-service';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { FakeSocket } from '@testing/fake-socket';
import { VisitasProgramadasPage } from './visitas-programadas-page';

/**
 * Its state is pendiente, one of the two that can be called off. Tests spread it and change just
 * the field that they are about.
 */
const VISITA = {
  _id: 'v1',
  un_id: 'u1',
  titulo: 'Comité',
  frecuencia: 'mensual',
  estado: 'pendiente',
  proxima_fecha: '2026-03-20T05:00:00Z',
};

async function open() {
  // The clock is set before the page is created: the date checks below count from 10 March 2026.
  vi.useFakeTimers({ now: new Date('2026-03-10T15:00:00Z') });
  const socket = new FakeSocket();
  const ask = vi.fn(() => Promise.resolve(true));
  TestBed.configureTestingModule({
    providers: [
      { provide: SocketService, useValue: socket },
      { provide: Questions, useValue: { ask } },
    ],
  });
  const page = TestBed.createComponent(VisitasProgramadasPage).nativeElement as HTMLElement;
  // The page hangs in the document because press and type search the whole document, not the page
  // element alone.
  document.body.append(page);
  const http = TestBed.inject(HttpTestingController);
  // The first tick lets pending changes start their work, the 300 ms let timers and promises
  // finish, and the second tick draws what came of them.
  const settle = async (): Promise<void> => {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(300);
    TestBed.tick();
  };
  // The label must equal the aria-label or the trimmed text in full. A label that is not found
  // throws at click, so a missing button fails the test.
  const press = async (label: string, nth = 0): Promise<void> => {
    [...document.querySelectorAll<HTMLElement>('button, [role=menuitem], [role=option], [role=combobox]')]
      .filter((one) => [one.ariaLabel, one.textContent.trim()].includes(label))
      .at(nth)!
      .click();
    await settle();
  };
  // expectOne fails on no match and on two, and takes the request off the pending ones, so the
  // same path can be awaited again later.
  const waiting = (path: string): TestRequest => http.expectOne(({ url }) => url.endsWith(path));
  const load = async (...items: object[]): Promise<void> => {
    waiting('/visitas-programadas').flush({ items });
    await settle();
  };
  const told = (): string[] =>
    TestBed.inject(Messages)
      .shown()
      .map(({ summary }) => summary);
  await settle();
  return { page, http, socket, ask, settle, press, waiting, load, told };
}

it('plans a meeting once all of it is there, and keeps what was typed when that fails', async () => {
  const { press, waiting, load, told, settle } = await open();
  await load();
  await press('Nueva reunión');
  waiting('/un').flush({ items: [{ _id: 'u1', nombre: 'TORRE NORTE' }] });
  await press('Programar');
  expect(told()).toEqual(['Completar']);

  const type = async (selector: string, text: string): Promise<void> => {
    const field = document.querySelector<HTMLInputElement>(selector)!;
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await settle();
  };
  // The list draws only what is in view, and here nothing is.
  for (const code of ['ArrowDown', 'ArrowDown', 'Enter']) {
    document
      .querySelector('mv-select-field[name=un] [role=combobox]')!
      .dispatchEvent(new KeyboardEvent('keydown', { code, bubbles: true }));
    await settle();
  }
  // Day first: this is 9 March, one day before the faked today.
  await type('mv-day-field input', '9/3/2026');
  await type('input[name=titulo]', ' Comité ');
  await press('Programar');
  expect(told(), 'yesterday is no day to meet').toEqual(['Completar', 'No puede ser antes del 10/03/2026.']);
  await type('mv-day-field input', '10/3/2026');
  await press('Programar');
  const request = waiting('/visitas-programadas');
  // Midnight of 10 March at UTC-5. Both dates of a new meeting start out the same.
  const fecha = '2026-03-10T05:00:00.000Z';
  expect(request.request.body).toEqual({
    un_id: 'u1',
    frecuencia: 'mensual',
    primera_fecha: fecha,
    proxima_fecha: fecha,
    titulo: 'Comité',
  });
  request.flush(null, { status: 500, statusText: 'caído' });
  await settle();
  // The spaces are still there: trimming is for the body that is sent, not for the field.
  expect(document.querySelector<HTMLInputElement>('input[name=titulo]')?.value).toBe(' Comité ');
});

it('follows what others change, and calls a meeting off after asking', async () => {
  const { page, socket, ask, press, waiting, load, told, settle } = await open();
  // No table knows 'rara', yet its row is drawn and counted, which makes the total 2.
  await load(VISITA, { ...VISITA, _id: 'v2', estado: 'rara' });
  expect(page.textContent).toMatch(/Total\s*2/);
  // The event alone causes the second list request; without it the next load would find nothing to
  // answer.
  socket.tell('visitas_programadas:update');
  await load(VISITA);
  await press('Acciones');
  await press('Cancelar visita');
  expect(ask).toHaveBeenCalledWith(expect.objectContaining({ message: '¿Cancelar la visita "Comité"? Esta acción no se puede deshacer.' }));
  const request = waiting('/visitas-programadas/v1/cancelar');
  expect(request.request.body).toEqual({ motivo: 'cancelada desde master' });
  request.flush({});
  await settle();
  // This answers the reload that follows a successful cancellation. The new state is what takes
  // the action out of the menu.
  await load({ ...VISITA, estado: 'cancelada' });
  expect(told()).toEqual(['Cancelada']);
  await press('Acciones');
  expect(document.querySelector('[role=menu]')?.textContent ?? '').not.toContain('Cancelar visita');
});
