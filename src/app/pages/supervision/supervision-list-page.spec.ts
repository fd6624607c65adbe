/*
 * Drives the real list page through its buttons and answers its requests by hand. Each test begins
 * with open, which fixes the clock, makes the first search, answers it with VISITAS and hands back
 * the helpers. The tests then cover the way from a visit to its report, the dropping of that
 * request when the user moves on, and how long the answer about a weapon is kept.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { AuthService } from '@core/session/auth-service';
import { fakeMaps } from '@testing/fake-map';
import { SupervisionListPage } from './supervision-list-page';

/**
 * The first visit has a reported problem, which gives the "Sí" button. Its two serials are equal
 * once trimmed, so a single request is expected for them.
 */
const VISITAS = [
  {
    _id: 'a',
    fecha: '2026-03-10T10:00:00Z',
    puestos_inspeccionados: [{ novedades: 'si', novedades_descripcion: 'Puerta dañada', arma_serial: ' S1 ' }, { arma_serial: 'S1' }],
  },
  { _id: 'b', fecha: '2026-03-09T10:00:00Z' },
];

async function open() {
  // The clock is fixed before the page is created, so that any date it takes at the start is the
  // same on each run.
  vi.useFakeTimers({ now: new Date('2026-03-10T15:00:00Z') });
  TestBed.overrideProvider(AuthService, { useValue: { hasPermission: () => true, user: () => null } });
  TestBed.configureTestingModule({ imports: [SupervisionListPage], providers: [fakeMaps()] });
  await TestBed.compileComponents();
  const page = TestBed.createComponent(SupervisionListPage).nativeElement as HTMLElement;
  // The page has to be in the document for focus to work and for the searches through document to
  // find it.
  document.body.append(page);
  // Replaced so that the test stays on the page and can check where it would have gone.
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  const http = TestBed.inject(HttpTestingController);
  // Several rounds, because a timer that fires may change signals or start another timer: three
  // times 200 ms, with a last tick to draw the outcome.
  const settle = async (): Promise<void> => {
    for (let turn = 0; turn < 3; turn++) {
      TestBed.tick();
      await vi.advanceTimersByTimeAsync(200);
    }
    TestBed.tick();
  };
  // Searches the whole document, since menus and dialogs may be drawn outside the page. The label
  // has to equal the full name or text of the button; with no match, click throws and the test
  // fails.
  const press = async (label: string, nth = 0): Promise<void> => {
    [...document.querySelectorAll<HTMLElement>('button, [role=menuitem]')]
      .filter((one) => [one.ariaLabel, one.textContent.trim()].includes(label))
      .at(nth)!
      .click();
    await settle();
  };
  // expectOne fails unless exactly one open request matches, and takes it off the list, so the
  // same path can be awaited again later.
  const waiting = (path: string): TestRequest => http.expectOne(({ url }) => url.endsWith(path));
  await settle();
  await press('Buscar');
  waiting('/supervisiones').flush({ items: VISITAS });
  await settle();
  return { http, settle, press, waiting, navigate };
}

it('leads to the shift report of a visit, or else to their list', async () => {
  const { press, waiting, navigate, settle } = await open();
  await press('Sí');
  const request = waiting('/novedades');
  expect(request.request.params.toString()).toBe('supervision_id=a&limit=1');
  request.flush({ items: [{ _id: 'n1', descripcion: 'La puerta no cierra' }] });
  // Settles and looks again until the text is there, as one round may not be enough for the report
  // to open.
  await vi.waitFor(async () => {
    await settle();
    expect(document.body.textContent).toContain('La puerta no cierra');
  });
  await press('Volver');
  await press('Sí');
  // With no report for the visit, the page goes to the list of reports instead.
  waiting('/novedades').flush({ items: [] });
  expect(navigate).toHaveBeenCalledWith(['/novedades']);
});

it.each([
  ['another tab', async (press: (label: string) => Promise<void>) => press('Supervisores')],
  ['another field', () => document.querySelector<HTMLElement>('input[type=search]')?.focus()],
])('leaves alone who has gone on to %s before the report was found', async (_, goOn) => {
  const { press, waiting, navigate } = await open();
  await press('Sí');
  // Taken before the user moves on, so that its cancelling can be seen afterwards.
  const late = waiting('/novedades');
  await goOn(press);
  expect(late.cancelled).toBe(true);
  expect(navigate).not.toHaveBeenCalled();
});

it('looks a weapon up once, and again only after there was no connection', async () => {
  const { http, press, settle, waiting } = await open();
  const show = async (): Promise<void> => {
    await press('Acciones');
    await press('Ver detalle');
    await vi.waitFor(async () => {
      await settle();
      expect(document.body.textContent).toContain('Arma asignada');
    });
  };
  await show();
  // A ProgressEvent gives status 0, meaning no connection: the serial is forgotten and the card
  // goes back to "Sin validar".
  waiting('/armas/validar/S1').error(new ProgressEvent('error'));
  await settle();
  expect(document.body.textContent).toContain('Sin validar');
  await press('Cerrar detalle');
  await show();
  // A 404 is a real answer about the weapon and is kept.
  waiting('/armas/validar/S1').flush(null, { status: 404, statusText: 'no está' });
  await settle();
  expect(document.body.textContent).toContain('Serial no existe en inventario');
  await press('Cerrar detalle');
  await show();
  // The third opening finds that answer and sends nothing.
  http.expectNone(({ url }) => url.includes('/armas/'));
});
