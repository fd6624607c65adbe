/*
 * Drives the form's store through whole saves, with each HTTP answer given by hand, so that a test
 * can type or open another employee while a request is still waiting. Saving a stored employee
 * means a GET of the current record and then a PUT of the merged one; a new employee means a
 * search by document number and then a POST. The order of the flushes is therefore part of each
 * test: the second request exists only after the first was answered. Results are read from the
 * form, the requests, the messages, the pending questions and the saved callback.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Empleado } from '@company/empleado';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { EmpleadoFormStore } from './empleado-form-store';

const rosa: Empleado = {
  _id: 'e1',
  cedula: '66921045',
  nombres: 'ROSA',
  apellidos: 'DUARTE',
  estado: 'activo',
  celular: '3104528871',
  barrio: 'San Fernando',
};

/**
 * With null the store opens a new employee. The saved callback is replaced by a spy, since outside
 * the dialog it does nothing.
 */
function start(empleado: Empleado | null) {
  const store = TestBed.configureTestingModule({ providers: [EmpleadoFormStore] }).inject(EmpleadoFormStore);
  const http = TestBed.inject(HttpTestingController);
  const saved = vi.fn();
  store.saved = saved;
  store.fill(empleado, null);
  // expectOne fails unless exactly one request matches, so each call also proves that the request
  // was sent. The path is compared without the query.
  const request = (method: string, path: string): TestRequest =>
    http.expectOne((sent) => sent.method === method && sent.url.endsWith(path));
  const told = (): string[] =>
    TestBed.inject(Messages)
      .shown()
      .map(({ summary, detail }) => `${summary}: ${detail}`);
  // A function, because the question only appears after later answers.
  return { store, http, request, saved, told, question: () => TestBed.inject(Questions).pending()[0]?.question.message };
}

/**
 * Body and options in the order that flush takes them, ready to be spread.
 */
const refusal = (code: string, detail: object): [object, { status: number; statusText: string }] => [
  { code, detail },
  { status: 422, statusText: 'Refused' },
];

describe('saving', () => {
  it('keeps what somebody else has saved meanwhile', () => {
    const { store, request, told } = start(rosa);
    // Fields write into the object that the signal holds, and the tests do the same.
    store.form().barrio = 'Granada';
    store.saveTab('contacto');
    request('GET', '/employees/e1').flush({ item: { ...rosa, celular: '3001112233' } });
    const put = request('PUT', '/employees/e1');
    // The barrio was changed here and wins; the celular was not, so the colleague's number is
    // kept.
    expect(put.request.body).toMatchObject({ barrio: 'Granada', celular: '3001112233' });
    // Typed before the answer.
    store.form().direccion = 'Calle 2';
    put.flush({ item: { ...rosa, barrio: 'Granada', celular: '3001112233' } });
    // The answer knows no direccion, but it was typed after the press and lies over what was
    // stored.
    expect(store.form()).toMatchObject({ barrio: 'Granada', celular: '3001112233', direccion: 'Calle 2' });

    store.form().barrio = 'Centro';
    store.saveTab('contacto');
    request('GET', '/employees/e1').flush({ item: { ...rosa, barrio: 'Granada', celular: '3001112233' } });
    const { body } = request('PUT', '/employees/e1').request;
    // The first save has become the new base: the address typed during it now counts as a change,
    // and the colleague's celular doesn't.
    expect(body).toMatchObject({ barrio: 'Centro', celular: '3001112233', direccion: 'Calle 2' });
    // The second PUT is never answered, hence a single message.
    expect(told()).toEqual(['Guardado: Cambios guardados.']);
  });

  it('sends an answer with what belongs to it, though a colleague answered otherwise', () => {
    const { store, request } = start({ ...rosa, discapacidad: { tiene: 'si', cual: 'Hipoacusia' } });
    store.form().discapacidad.cual = 'Hipoacusia leve';
    store.saveTab('personal');
    request('GET', '/employees/e1').flush({ item: { ...rosa, discapacidad: { tiene: 'no', cual: null } } });
    // Only cual was changed, but tiene travels with it. Merged field by field, the result would be
    // a "no" with a description.
    expect(request('PUT', '/employees/e1').request.body).toMatchObject({ discapacidad: { tiene: 'si', cual: 'Hipoacusia leve' } });
  });

  it('takes a photo away by leaving it out', () => {
    const { store, request } = start({ ...rosa, foto_url: 'rosa.jpg' });
    store.form().foto_url = '';
    store.saveTab('personal');
    request('GET', '/employees/e1').flush({ item: { ...rosa, foto_url: 'rosa.jpg' } });
    // The record just read still has the photo, so its absence must count as a change made here.
    expect(request('PUT', '/employees/e1').request.body).not.toHaveProperty('foto_url');
  });

  it('asks for what the tab needs', () => {
    const { store, told } = start(rosa);
    // A reason made of blanks counts as missing.
    Object.assign(store.form(), { cedula: '', fecha_terminacion: '2026-03-01T05:00:00.000Z', fecha_terminacion_motivo: '  ' });
    store.saveTab('personal');
    store.saveTab('laboral');
    // The number is still empty at the second save, yet only the reason is asked for: each tab
    // checks its own needs.
    expect(told()).toEqual([
      'Faltan datos: Cédula, nombres y apellidos son obligatorios.',
      'Motivo obligatorio: Si el empleado tiene fecha de terminación debes registrar el motivo.',
    ]);
    // Both checks return before any request starts.
    expect(store.saving.busy()).toBe(false);
  });

  it('makes inactive whoever has left, from any tab', () => {
    const { store, request } = start({ ...rosa, fecha_terminacion: '2026-03-01T05:00:00.000Z' });
    store.saveTab('tallas');
    request('GET', '/employees/e1').flush({ item: rosa });
    // The day of leaving sets the state before the body is built, whichever tab saves.
    expect(request('PUT', '/employees/e1').request.body).toMatchObject({ estado: 'inactivo' });
  });

  it('leads to the first rejected field and keeps what was typed', () => {
    const { store, request, told } = start(rosa);
    store.form().talla_camisa = 'XXXXXXL';
    store.saveTab('personal');
    request('GET', '/employees/e1').flush({ item: rosa });
    request('PUT', '/employees/e1').flush(...refusal('validation_error', { talla_camisa: 'No existe' }));
    // The save came from 'personal'; the rejected field belongs to 'tallas', so that tab opens.
    expect([store.activeTab(), store.form().talla_camisa]).toEqual(['tallas', 'XXXXXXL']);
    expect(told()[0]).toContain('Talla de camisa');
  });

  it('tells the outcome also when another employee is open by then, and changes nothing there', () => {
    const { store, request, saved, told } = start(rosa);
    store.saveTab('personal');
    request('GET', '/employees/e1').flush({ item: rosa });
    const put = request('PUT', '/employees/e1');
    // Filling the form starts a new opening. The pending save no longer counts as busy here, and
    // its answer may not write into the form of 'e2'.
    store.fill({ ...rosa, _id: 'e2', nombres: 'LUIS' }, 'tallas');
    expect(store.saving.busy()).toBe(false);
    put.flush({ item: rosa });
    expect([store.storedId(), store.form().nombres, saved.mock.calls.length]).toEqual(['e2', 'LUIS', 1]);
    expect(told()).toEqual(['Guardado: Cambios guardados.']);
  });
});

describe('a new employee', () => {
  const nuevo = { cedula: ' 1130 ', nombres: '   ', apellidos: 'GIL' };
  const create = () => {
    const started = start(null);
    Object.assign(started.store.form(), nuevo);
    started.store.saveTab('personal');
    return { ...started, lookUp: started.request('GET', '/employees') };
  };

  it('is created once nobody has that very number, and then edited', () => {
    const { store, request, lookUp, saved, told } = create();
    // The blanks around the typed number are trimmed for the search.
    expect(lookUp.request.params.get('search')).toBe('1130');
    // The search also finds numbers that merely contain the one typed. 11301 is not 1130, so the
    // employee is created.
    lookUp.flush({ items: [{ ...rosa, cedula: '11301' }], total: 1 });
    request('POST', '/employees').flush({ item: { ...rosa, _id: 'e9' } });
    // A creation takes over just the identifier: the surname stays GIL although the answer says
    // DUARTE.
    expect([store.storedId(), store.form().apellidos, saved.mock.calls.length]).toEqual(['e9', 'GIL', 1]);

    store.saveTab('contacto');
    request('GET', '/employees/e9').flush({ item: { ...rosa, _id: 'e9' } });
    const put = request('PUT', '/employees/e9');
    expect(put.request.body).not.toHaveProperty('contratos');
    put.flush({ item: rosa });
    expect(told()).toEqual(['Creado: Cambios guardados.', 'Guardado: Cambios guardados.']);
  });

  // Blanks, a numeric type or dots don't make it another number.
  it.each(['1130 ', 1130, '1.130'])('gives way to the one who has the number already, stored as %j', async (cedula) => {
    const { store, http, lookUp, question } = create();
    const openExisting = vi.fn();
    store.openExisting = openExisting;
    const luis = { ...rosa, cedula, nombres: 'LUIS', apellidos: 'GIL' };
    lookUp.flush({ items: [luis], total: 1 });
    expect(question()).toBe(`Ya existe LUIS GIL con el documento ${cedula} (estado: activo). ¿Deseas abrir su ficha para editarla?`);
    http.expectNone(({ method }) => method === 'POST');
    TestBed.inject(Questions).pending()[0]?.answer('');
    // The answer to the question arrives through a promise, so the callback has to be awaited.
    await vi.waitFor(() => expect(openExisting).toHaveBeenCalledWith(luis));
    expect(store.form()).toMatchObject(nuevo);
  });

  // A 500 takes the failed path; a 200 without items is read as an empty list. Both go on to the
  // POST.
  it.each([
    ['failed', { status: 500, statusText: 'x' }],
    ['named nobody', { status: 200, statusText: 'OK' }],
  ])('is sent although the look-up %s; the backend knows duplicates, too', (_, status) => {
    const { request, lookUp, question } = create();
    lookUp.flush({}, status);
    request('POST', '/employees').flush(...refusal('duplicate_key', { cedula: '1130' }));
    // Here the duplicate is reported by the refusal of the POST, whose detail supplies the number
    // shown.
    expect(question()).toContain('Ya existe un empleado con el documento 1130.');
  });
});

it('counts a save as done whose answer has no record', () => {
  const { store, request, saved, told } = start(rosa);
  store.form().barrio = 'Granada';
  store.saveTab('contacto');
  request('GET', '/employees/e1').flush({ item: rosa });
  request('PUT', '/employees/e1').flush(null);
  expect([store.storedId(), told()]).toEqual(['e1', ['Guardado: Cambios guardados.']]);
  // Without a record in the answer, the one handed on is made of the body sent and the known
  // identifier.
  expect(saved).toHaveBeenCalledWith(expect.objectContaining({ _id: 'e1', barrio: 'Granada' }));
});

it('follows its contracts without touching what is being typed', () => {
  const { store, request, saved } = start(rosa);
  store.form().celular = '3009998877';
  store.followContracts('e1');
  request('GET', '/employees/e1').flush({
    item: { ...rosa, celular: 'otro', estado: 'inactivo', cargo_id: { _id: 'c1', nombre: 'GUARDA' }, salario: 1_500_000 },
  });
  // The stored celular is ignored, and the populated position is reduced to its identifier.
  expect(store.form()).toMatchObject({ celular: '3009998877', estado: 'inactivo', cargo_id: 'c1', salario: 1_500_000 });
  expect(saved).toHaveBeenCalledTimes(1);

  store.followContracts('e1');
  request('GET', '/employees/e1').flush({ item: { ...rosa, estado: undefined } });
  // A missing state leaves the one shown, whereas a missing position and salary are cleared to
  // null.
  expect(store.form()).toMatchObject({ estado: 'inactivo', cargo_id: null, salario: null });
});
