import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { fakeMaps } from '@testing/fake-map';
import { RondasListPage } from './rondas-list-page';

const RONDAS = [
  { _id: 'a', un_id: 'u1', fecha_inicio: '2026-03-10T10:00:00Z', estado: 'en_curso', puntos: [{ nombre_punto: 'Portería' }] },
  {
    _id: 'b',
    un_id: { _id: 'u2', nombre: 'TORRE NORTE' },
    fecha_inicio: '2026-03-10T09:00:00Z',
    fecha_fin: '2026-03-10T09:30:00Z',
    estado: 'cancelada',
  },
];

async function open() {
  vi.useFakeTimers({ now: new Date('2026-03-10T15:00:00Z') });
  TestBed.overrideProvider(AuthService, { useValue: { hasPermission: () => true, user: () => null } });
  TestBed.configureTestingModule({ imports: [RondasListPage], providers: [fakeMaps()] });
  await TestBed.compileComponents();
  const page = TestBed.createComponent(RondasListPage).nativeElement as HTMLElement;
  document.body.append(page);
  const http = TestBed.inject(HttpTestingController);
  const settle = async (ms = 0): Promise<void> => {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(ms);
    TestBed.tick();
  };
  const press = async (label: string, nth = 0): Promise<void> => {
    [...document.querySelectorAll<HTMLElement>('button, [role=menuitem]')]
      .filter((one) => [one.ariaLabel, one.textContent.trim()].includes(label))
      .at(nth)!
      .click();
    await settle(300);
  };
  const waiting = (path: string): TestRequest => http.expectOne(({ url }) => url.endsWith(path));
  const cells = (column: number): string[] =>
    Array.from(page.querySelectorAll(`tbody td:nth-child(${column})`), (cell) => cell.textContent.replace(/\s+/g, ' ').trim());
  await settle();
  await press('Buscar');
  waiting('/rondas').flush({ items: RONDAS, total: 2 });
  await settle();
  return { page, settle, press, waiting, cells };
}

it('marks the rounds during which something happened, and says so when that isn’t known', async () => {
  const { page, press, waiting, cells, settle } = await open();
  expect(cells(6)).toEqual(['…', '…']);
  waiting('/incidencias').flush(null, { status: 500, statusText: 'caído' });
  await settle();
  expect([cells(6), page.textContent]).toEqual([['…', '…'], expect.stringContaining('No fue posible consultar las incidencias')]);
  await press('Reintentar');
  waiting('/incidencias').flush({ items: [{ _id: 'i1', un_id: 'u1', fecha: '2026-03-10T11:00:00Z' }] });
  await settle();
  expect(cells(6)).toEqual(['Incidencia', '—']);
});

it('ends an open round with an observation, and keeps what was written when that fails', async () => {
  const { press, waiting, cells, settle } = await open();
  await press('Acciones', 1);
  expect(document.body.textContent).not.toContain('Cerrar con observación');
  await press('Acciones', 0);
  await press('Cerrar con observación');
  const box = document.querySelector<HTMLTextAreaElement>('textarea')!;
  box.value = ' Batería agotada ';
  box.dispatchEvent(new Event('input'));
  await settle();
  await press('Cerrar ronda');
  const refused = waiting('/rondas/a/cerrar');
  expect(refused.request.body).toEqual({ observacion: 'Batería agotada' });
  refused.flush({ code: 'internal_error', detail: 'Ya la cerró el supervisor.' }, { status: 409, statusText: 'no' });
  await settle();
  expect(TestBed.inject(Messages).shown().at(-1)?.detail).toBe('Ya la cerró el supervisor.');

  await press('Cerrar ronda');
  waiting('/rondas/a/cerrar').flush({ item: { _id: 'a', estado: 'completada', fecha_fin: '2026-03-10T15:00:00Z' } });
  await settle();
  expect([cells(7), cells(5)]).toEqual([
    ['Completada', 'Descartada'],
    ['1', '0'],
  ]);
});
