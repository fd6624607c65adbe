/*
 * Checks how requests read as text, and drives the whole page against a faked HTTP backend.
 * Messages and questions are replaced: each summary lands in an array, and each question is
 * answered with yes. A test answers the listing, presses buttons by their caption, answers the
 * PATCH and then the listing that follows. That order counts, because the page stays busy until
 * the list has been read again.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { settings } from '@settings';
import { CampoSolicitud, SolicitudActualizacion, solicitante, valorTexto } from '../solicitud-actualizacion';
import { UpdateRequestsPage } from './update-requests-page';

const ANA = { _id: 'e1', nombres: 'Ana María', apellidos: 'Ruiz', cedula: '1234567' };
/**
 * One field for each case: celular is known and pending, so it can be approved or rejected; the
 * key with a path in it is unknown, so it can only be rejected; barrio is decided already.
 * Unencoded, that path would turn the address of one field into that of approve-all.
 */
const SOLICITUD = {
  _id: 's1',
  employee_id: ANA,
  status: 'partial',
  created_at: '2026-03-04T15:30:00.000Z',
  fields: [
    { field: 'celular', old_value: '300', new_value: '301', status: 'pending' },
    { field: '../approve-all', old_value: null, new_value: 'x', status: 'pending' },
    { field: 'barrio', old_value: '', new_value: 'Bochica', status: 'rejected', reason: 'Falta el recibo' },
  ],
} as SolicitudActualizacion;

describe('a request as people read it', () => {
  // 05:00 UTC is midnight at five hours behind, so the day stays the 3rd. '9999-99-99Tx' has the
  // shape of an instant but isn't one, so it comes back as it was. An object that is no city and
  // has no label ends as JSON.
  it.each([
    [null, '—'],
    ['', '—'],
    ['1990-05-10', '1990-05-10'],
    ['2024-05-03T05:00:00.000Z', '03 de may de 2024'],
    // Summer time of that year: four hours behind, not five.
    ['1992-06-10T04:00:00.000Z', '10 de jun de 1992'],
    ['9999-99-99Tx', '9999-99-99Tx'],
    [{ municipio: 'Cali', departamento: 'Valle del Cauca' }, 'Cali, Valle del Cauca'],
    [{ a: 1 }, '{"a":1}'],
    [false, 'false'],
  ])('value %j: %s', (value, text) => {
    expect(valorTexto(value)).toBe(text);
  });

  // Initials come from the first two words of the full name, so 'ana lucía Ruiz' gives AL without
  // the surname. A bare identifier carries neither name nor cedula: dashes stand in, and as a dash
  // holds no letter, the initials become '?'.
  it.each([
    [
      { nombres: 'ana lucía', apellidos: 'Ruiz', cedula: '12' },
      { nombre: 'ana lucía Ruiz', cedula: '12', iniciales: 'AL' },
    ],
    [
      { nombres: '', apellidos: '', cedula: '' },
      { nombre: '—', cedula: '—', iniciales: '?' },
    ],
    ['e1', { nombre: '—', cedula: '—', iniciales: '?' }],
  ])('asked by %j', (employee_id, shown) => {
    expect(solicitante({ employee_id } as SolicitudActualizacion)).toEqual(shown);
  });
});

describe('UpdateRequestsPage', () => {
  let fixture: ComponentFixture<UpdateRequestsPage>;
  let http: HttpTestingController;
  let told: string[];

  beforeEach(() => {
    told = [];
    const tell = (summary: string): number => told.push(summary);
    TestBed.configureTestingModule({
      providers: [
        { provide: Messages, useValue: { success: tell, error: tell, failure: tell } },
        { provide: Questions, useValue: { ask: () => Promise.resolve(true) } },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    fixture = TestBed.createComponent(UpdateRequestsPage);
    // After this the first listing is open; each test of the page begins by answering it.
    TestBed.tick();
  });
  afterEach(() => {
    // Fails a test that leaves a request unmatched, so each listing or PATCH that a step sets off
    // has to be expected.
    http.verify();
  });

  const text = (): string => (fixture.nativeElement as HTMLElement).textContent;
  // An aria-label counts before the visible text, and only up to its first colon. The search
  // covers the whole document, not just the fixture's element.
  const button = (label: string): HTMLButtonElement | undefined =>
    [...document.querySelectorAll('button')].find(
      (one) => (one.getAttribute('aria-label')?.split(':')[0] ?? one.textContent.trim()) === label,
    );
  const listed = (): TestRequest => http.expectOne(({ url, method }) => method === 'GET' && url.endsWith('/employee-update-requests'));
  async function answer(...items: SolicitudActualizacion[]): Promise<void> {
    listed().flush({ items, total: items.length });
    await fixture.whenStable();
  }
  async function press(label: string): Promise<void> {
    button(label)!.click();
    // The question is answered in between.
    await Promise.resolve();
    await Promise.resolve();
    TestBed.tick();
  }
  const decided = (path: string): TestRequest =>
    http.expectOne({ method: 'PATCH', url: `${settings.apiBase}/employee-update-requests/s1/${path}` });

  it('says that there is none, by the filter that stands, and only after an answer', async () => {
    listed().flush(null, { status: 500, statusText: 'x' });
    await fixture.whenStable();
    expect(told).toEqual(['No se pudieron cargar las solicitudes']);
    expect(text()).not.toContain('No hay solicitudes');
    await press('Reintentar');
    await answer();
    expect(text()).toMatch(/No hay solicitudes\s+Las solicitudes enviadas/);

    fixture.nativeElement.querySelector('p-select').click();
    await fixture.whenStable();
    [...document.querySelectorAll<HTMLElement>('[role=option]')].find((option) => option.textContent.includes('Rechazadas'))!.click();
    TestBed.tick();
    const request = listed();
    expect(request.request.params.toString()).toBe('page=1&limit=10&status=rejected');
    request.flush({ items: [], total: 0 });
    await fixture.whenStable();
    expect(text()).toContain('No hay solicitudes (rechazadas)');
  });

  it('decides a field at the address of its key, whatever the key', async () => {
    await answer(SOLICITUD);
    expect(text()).toContain('Motivo del rechazo: Falta el recibo');
    await press('Aprobar Celular');
    const approved = decided('fields/celular');
    expect(approved.request.body).toEqual({ action: 'approve' });
    // The PATCH has no answer yet, so the page is busy and the other decisions are locked.
    expect(button('Aprobar todas')!.disabled).toBe(true);
    approved.flush({});
    await answer(SOLICITUD);
    expect(told).toEqual(['Campo aprobado']);

    // Nobody knows this field, so there is nothing to write.
    expect(button('Aprobar ../approve-all')).toBeUndefined();
    await press('Rechazar ../approve-all');
    await fixture.whenStable();
    const motivo = document.querySelector<HTMLTextAreaElement>('#motivo')!;
    // Matches the dialog's button alone, because those of the fields carry the field's label as
    // well. The reason is still empty, so the body leaves it out.
    await press('Rechazar');
    const refused = decided('fields/..%2Fapprove-all');
    expect(refused.request.body).toEqual({ action: 'reject' });
    // Typed while the request is open. Its body was built at the press, so only the second try
    // carries the reason; a single space isn't an empty string, so it is sent.
    motivo.value = ' ';
    motivo.dispatchEvent(new Event('input'));
    refused.flush(null, { status: 500, statusText: 'x' });
    // A failed decision reads the list again too, so this listing has to be answered before the
    // next press.
    await answer(SOLICITUD);
    expect(told.at(-1)).toBe('No se pudo rechazar');

    await press('Rechazar');
    const again = decided('fields/..%2Fapprove-all');
    expect(again.request.body).toEqual({ action: 'reject', reason: ' ' });
    again.flush({});
    await answer(SOLICITUD);
    expect(told.at(-1)).toBe('Campo rechazado');
  });

  it('offers only what can still be decided', async () => {
    // The request's own status stays 'partial' in each variant, so it is the fields that decide
    // which buttons appear.
    const withFields = (...fields: CampoSolicitud[]): SolicitudActualizacion => ({ ...SOLICITUD, fields });
    const [celular, unknown, barrio] = SOLICITUD.fields as [CampoSolicitud, CampoSolicitud, CampoSolicitud];
    await answer(withFields(barrio));
    expect([button('Aprobar todas'), button('Rechazar todas'), button('Rechazar Barrio')]).toEqual([undefined, undefined, undefined]);
    await press('Recargar');
    await answer(withFields(barrio, unknown));
    expect([button('Aprobar todas'), !!button('Rechazar todas')]).toEqual([undefined, true]);
    await press('Recargar');
    await answer(withFields(barrio, celular, unknown));
    await press('Aprobar todas');
    decided('approve-all').flush({});
    await answer(SOLICITUD);
    expect(told).toEqual(['Solicitud aprobada']);

    // What was decided can't be read: nothing of it is offered again.
    await press('Rechazar todas');
    decided('reject-all').flush({});
    listed().flush(null, { status: 500, statusText: 'x' });
    await fixture.whenStable();
    expect([text().includes('No fue posible cargar las solicitudes.'), button('Rechazar todas')]).toEqual([true, undefined]);
  });

  it('reads a city by its name, also beside a request that came without its fields', async () => {
    listed().flush({
      items: [
        { _id: 's0', employee_id: 'e1', status: 'pending' },
        { ...SOLICITUD, fields: [{ field: 'ciudad_id', old_value: null, new_value: 'c1', status: 'pending' }] },
      ],
      total: 2,
    });
    http
      .expectOne(({ url }) => url.endsWith('/ciudades'))
      .flush({ items: [{ _id: 'c1', municipio: 'Buga', departamento: 'Valle del Cauca' }], total: 1 });
    await fixture.whenStable();
    expect(text()).toContain('Buga, Valle del Cauca');

    // Created since.
    await press('Recargar');
    // c1 is known from the first round but c2 isn't, and one unknown value is enough to read the
    // cities again. That answer replaces the known cities instead of adding to them.
    const fields = [{ field: 'ciudad_id', old_value: 'c1', new_value: 'c2', status: 'pending' as const }];
    listed().flush({ items: [{ ...SOLICITUD, fields }], total: 1 });
    http.expectOne(({ url }) => url.endsWith('/ciudades')).flush({ items: [{ _id: 'c2', municipio: 'Ginebra' }], total: 1 });
    await fixture.whenStable();
    expect(text()).toContain('Ginebra');
  });
});
