/*
 * Tests the store of the form without any component: what it sends, what it refuses to send and
 * how it recovers. The backend is played by HttpTestingController, and the messages are collected
 * as texts. Saving a stored site first reads it again, so most tests hand in what the server holds
 * by then, which may differ from what the form was opened with. Those answers, the edits and the
 * opened site are the three sides of each merge. Where an answer gets lost, the steps are played
 * one by one instead of through the `save` helper.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { Messages } from '@core/messages/messages';
import { settings } from '@settings';
import { UnFormStore } from './un-form-store';

/**
 * Closed as in GeoJSON, the last point repeating the first. The form holds it without that
 * repetition, so the request further down has three points.
 */
const RING: [number, number][] = [
  [1, 1],
  [2, 1],
  [2, 2],
  [1, 1],
];
/**
 * The common starting point. The tests spread it into variants and do not edit it, since they
 * share it.
 */
const UN: UnidadNegocio = {
  _id: 'u1',
  nombre: 'CR SAMANES',
  estado: 'activa',
  gps_coordenadas: { type: 'Polygon', coordinates: [RING] },
  cuadrante_policia: [
    { _id: 'p1', descripcion: 'CAI', telefono: '1' },
    { _id: 'p2', descripcion: 'Central', telefono: '2' },
  ],
  intendencia: [{ _id: 'i1', tipo_id: 't1', nombre: 'Radio', estado: 'bueno', observaciones: [] }],
};

/**
 * Sets up a fresh store for one test, filled with a stored site or, with null, as a new one.
 */
function open(un: UnidadNegocio | null) {
  const told: string[] = [];
  // All four kinds of message end up in one list, so their order can be checked too; `push`
  // returns a number, which serves as the result.
  const tell = (summary: string, detail: string): number => told.push(`${summary}: ${detail}`);
  TestBed.configureTestingModule({
    providers: [UnFormStore, { provide: Messages, useValue: { success: tell, info: tell, warn: tell, error: tell } }],
  });
  const store = TestBed.inject(UnFormStore);
  const http = TestBed.inject(HttpTestingController);
  store.open(un);
  // Lets pending promises go on for a few turns, enough for the store to get from one request to
  // the next without timers.
  const settle = async (): Promise<void> => {
    for (let turn = 0; turn < 5; turn++) await Promise.resolve();
  };
  /** Presses the button; a stored site is read again first. */
  const save = async (stored?: UnidadNegocio) => {
    store.submit();
    await settle();
    // Fails unless exactly one such request is waiting, which also proves that the site was read
    // again before writing.
    if (stored) http.expectOne({ method: 'GET', url: `${settings.apiBase}/un/u1` }).flush({ item: stored });
    await settle();
    // Gives the request that writes, or undefined if none was sent. It is left unanswered, so
    // whatever follows a successful save does not happen here.
    return http.match(({ method }) => method !== 'GET')[0]?.request;
  };
  return { store, http, told, save };
}

it('sends the one field that was changed, and nothing when nothing was', async () => {
  const { store, told, save } = open(UN);
  expect(await save()).toBeUndefined();
  expect(told).toEqual(['Sin cambios: No hay nada nuevo para guardar.']);
  // Edits the form in place, as ngModel does; the store has to notice it by comparing, not by
  // being told.
  store.form().cuadrante_policia[0]!.telefono = '300';
  expect(Object.keys((await save(UN))!.body as object)).toEqual(['cuadrante_policia']);
});

// Merges three versions: what was opened, what was typed and what is stored now.
it('keeps what somebody else saved meanwhile: rows, notes, and a fence as one piece', async () => {
  const { store, save } = open(UN);
  store.form().cuadrante_policia[0]!.telefono = '300';
  store.form().intendencia[0]!.estado = 'malo';
  // Moves one corner, while the stored fence below has all its longitudes raised by 5. Mixing the
  // two point by point would give a shape that nobody drew.
  store.form().gps_coordenadas![0] = [0, 0];
  const nota = { _id: 'n1', texto: 'Se dañó.', fecha: '2026-01-01' };
  const request = await save({
    ...UN,
    direccion: 'Cl 1',
    gps_coordenadas: { type: 'Polygon', coordinates: [RING.map(([lng, lat]) => [lng + 5, lat])] },
    cuadrante_policia: [...UN.cuadrante_policia!, { _id: 'p3', telefono: '3' }],
    intendencia: [{ ...UN.intendencia![0]!, observaciones: [nota] }],
  });
  // Row p1 takes the typed phone, p2 is unchanged and p3, added by somebody else, survives. The
  // item combines the typed state with the foreign note, and the fence is wholly the typed one.
  expect(request!.body).toMatchObject({
    cuadrante_policia: [{ telefono: '300' }, { telefono: '2' }, { telefono: '3' }],
    intendencia: [{ estado: 'malo', observaciones: [nota] }],
    gps_coordenadas: [
      [0, 0],
      [2, 1],
      [2, 2],
    ],
  });
  // Changed by the other side alone, so it is not sent.
  expect(request!.body).not.toHaveProperty('direccion');
});

it('knows the one contract of an older record again, once somebody else has saved it', async () => {
  // This record has a start date but no list of contracts; the form makes one entry out of it,
  // which the next lines edit.
  const older: UnidadNegocio = { ...UN, fecha_inicio_contrato: '2020-01-01T05:00:00.000Z' };
  const { store, save } = open(older);
  store.form().contratos_periodos[0]!.motivo_cierre = 'Fin de servicio';
  const fecha_inicio = older.fecha_inicio_contrato;
  // By now the same contract is stored with an id. The equal start date is what the two have in
  // common.
  const request = await save({ ...older, contratos_periodos: [{ _id: 'k1', fecha_inicio, observaciones: 'Póliza al día.' }] });
  // One entry, not two, with the text of both sides and the id of the stored one.
  expect(request!.body).toMatchObject({
    contratos_periodos: [{ _id: 'k1', motivo_cierre: 'Fin de servicio', observaciones: 'Póliza al día.' }],
  });
});

it('takes two first contracts for two', async () => {
  const { store, save } = open(UN);
  store.form().contratos_periodos.push({ motivo_cierre: '', observaciones: 'Mío' });
  // Neither an id nor a start date links this contract to the one typed above, so merging them
  // would lose a text.
  const request = await save({ ...UN, contratos_periodos: [{ _id: 'k1', observaciones: 'Suyo' }] });
  // Sorted, because the order of the two does not matter here.
  expect((request!.body as UnidadNegocio).contratos_periodos!.map(({ observaciones }) => observaciones).sort()).toEqual(['Mío', 'Suyo']);
});

it('stores a new row once, also when only the answer of the first try got lost', async () => {
  const { store, http, told, save } = open(UN);
  const nuevo = { descripcion: 'Bomberos', nombre_oficial: '', telefono: '119' };
  // Two equal rows as separate copies: both are meant, so recognising rows by content must not
  // fold them into one.
  store.form().cuadrante_policia.push({ ...nuevo }, { ...nuevo });
  store.submit();
  // Retries until the request is there, since `expectOne` throws as long as it is not.
  await vi.waitFor(() => {
    http.expectOne({ method: 'GET' }).flush({ item: UN });
  });
  await vi.waitFor(() => {
    // A failure of the connection, without a status: the store cannot know whether the server had
    // saved.
    http.expectOne({ method: 'PUT' }).error(new ProgressEvent('error'));
  });
  await vi.waitFor(() => {
    expect(told).toHaveLength(1);
  });
  // It had: both new rows are stored and have got ids.
  const stored = { ...UN, cuadrante_policia: [...UN.cuadrante_policia!, { ...nuevo, _id: 'p3' }, { ...nuevo, _id: 'p4' }] };
  // The second try finds its rows in what it reads, so it sends nothing and still reports success.
  expect(await save(stored)).toBeUndefined();
  expect(told.at(-1)).toBe('Listo: Cambios guardados.');
  // The form takes over the ids, so that later saves recognise these rows by them.
  expect(store.form().cuadrante_policia.map(({ _id }) => _id)).toEqual(['p1', 'p2', 'p3', 'p4']);
});

// Neither answer contains a site, yet the request succeeded.
it.each([null, {}])('counts a new site as created when the answer is %j', async (answer) => {
  const { store, http, told } = open(null);
  const seen: unknown[] = [];
  store.saved = (un) => seen.push(un);
  store.close = () => seen.push('closed');
  store.form().nombre = 'Samanes';
  // Set to null on purpose; an untouched fence would stop a new site from being saved.
  store.form().gps_coordenadas = null;
  store.submit();
  await vi.waitFor(() => {
    http.expectOne({ method: 'POST' }).flush(answer);
  });
  await vi.waitFor(() => {
    // The listener hears null, for "a new one is there", and does so before the dialog closes.
    expect([told, seen]).toEqual([['Listo: UN creada.'], [null, 'closed']]);
  });
});

// After a lost answer the store searches for the site before it would create it again.
it('a new site whose answer got lost is not there twice', async () => {
  const { store, http, told } = open(null);
  store.form().nombre = 'Samanes';
  store.form().gps_coordenadas = null;
  const press = (nombre: string): void => {
    store.form().nombre = nombre;
    store.submit();
  };
  press('Samanes');
  await vi.waitFor(() => {
    http.expectOne({ method: 'POST' }).error(new ProgressEvent('error'));
  });
  await vi.waitFor(() => {
    expect(told).toHaveLength(1);
  });
  // The name is changed between the tries, so the search has to use the name that was sent first.
  press('Samanes II');
  const now = new Date().toISOString();
  // Both carry that name, in capitals. The one from 2020 existed before the first try, so u9 is
  // the one it created.
  const items = [
    { _id: 'u8', nombre: 'SAMANES', created_at: '2020-01-01T05:00:00.000Z' },
    { _id: 'u9', nombre: 'SAMANES', created_at: now },
  ];
  await vi.waitFor(() => {
    http.expectOne(({ url, params }) => url.endsWith('/un') && params.get('search') === 'Samanes').flush({ items, total: 2 });
  });
  await vi.waitFor(() => {
    // The new name goes to the site that was found, as an update and not as a second creation.
    const { request } = http.expectOne({ method: 'PUT', url: `${settings.apiBase}/un/u9` });
    expect(request.body).toMatchObject({ nombre: 'Samanes II' });
  });
});

it.each([null, {}])('keeps what is on the screen when a save answers %j', async (answer) => {
  const { store, http, told, save } = open(UN);
  const saved: unknown[] = [];
  store.saved = (un) => saved.push(un?._id);
  store.form().nombre = 'CR Samanes II';
  store.submit();
  await vi.waitFor(() => {
    http.expectOne({ method: 'GET' }).flush({ item: UN });
  });
  await vi.waitFor(() => {
    http.expectOne({ method: 'PUT' }).flush(answer);
  });
  await vi.waitFor(() => {
    expect(told).toEqual(['Listo: Cambios guardados.']);
  });
  // With no site in the answer, the listener still gets one with its id, and the form keeps the
  // typed name.
  expect([store.form().nombre, saved]).toEqual(['CR Samanes II', ['u1']]);
  await save();
  // What was sent now counts as stored; otherwise the same name would go out again.
  expect(told.at(-1)).toContain('Sin cambios');
});

it('counts a note as stored already, and tells whoever opens the form next', async () => {
  const { store, told, save } = open(UN);
  const seen: unknown[] = [];
  store.saved = (un) => seen.push(un?.intendencia?.[0]?.observaciones?.length);
  // The note has been stored by its own request, so it enters the form without counting as a
  // change.
  store.noted({ ...UN.intendencia![0]!, observaciones: [{ texto: 'Se dañó.', fecha: '2026-01-01' }] });
  await save();
  // One note in the form, one message, and one call of the listener with the site that includes
  // the note.
  expect([store.form().intendencia[0]!.observaciones?.length, told.length, seen]).toEqual([1, 1, [1]]);
});

it('stops at a note that was written and not stored, and at a geofence that is half drawn', async () => {
  const { store, told, save } = open(UN);
  store.form().nombre = 'CR Samanes II';
  // A draft that was not stored blocks the save, although the new name alone would be worth
  // sending.
  store.escribirNota(UN.intendencia![0]!, 'Se dañó.');
  expect(await save()).toBeUndefined();
  // The user is taken to the tab and the item where the draft is.
  expect([told, store.activeTab(), store.itemAbierto()]).toEqual([
    ['Falta guardar una anotación: Guarda con su botón lo que escribiste sobre "Radio", o bórralo.'],
    'intendencia',
    'i1',
  ]);
  // An emptied draft no longer blocks, which lets the next check, the fence, have its turn.
  store.escribirNota(UN.intendencia![0]!, '');
  store.geocercaAMedias.set(true);
  expect(await save()).toBeUndefined();
  expect([told.at(-1), store.activeTab()]).toMatchObject([expect.stringContaining('Geocerca incompleta'), 'geocerca']);
  store.geocercaAMedias.set(false);
  // With both obstacles gone, just the name is sent: neither the draft nor the drawing left a
  // trace.
  expect((await save(UN))!.body).toEqual({ nombre: 'CR Samanes II' });
});

// The dates of the contract in force are kept on the site as well as in the list, and the two can
// drift apart.
it('sends the contract in force along with the contracts: what is stored of it may have ended since', async () => {
  const contratos_periodos = [
    { _id: 'k2', fecha_inicio: '2026-01-01T05:00:00.000Z', observaciones: '', motivo_cierre: '', archivos: [] },
    { _id: 'k1', fecha_inicio: '2019-01-01T05:00:00.000Z', fecha_fin: '2020-01-01T05:00:00.000Z' },
  ];
  // The end date on the site belongs to the older contract k1, while k2 has no end.
  const renewed: UnidadNegocio = { ...UN, contratos_periodos, fecha_fin_contrato: '2020-01-01T05:00:00.000Z' };
  const { store, save } = open(renewed);
  store.form().contratos_periodos[0]!.observaciones = 'Póliza al día.';
  // Editing a remark of k2 is enough to send its dates as well: start in 2026, and null to clear
  // the outdated end.
  expect((await save(renewed))!.body).toMatchObject({
    contratos_periodos: [{ observaciones: 'Póliza al día.' }, {}],
    fecha_inicio_contrato: '2026-01-01T05:00:00.000Z',
    fecha_fin_contrato: null,
    contratos: [],
  });
});

it('takes the address of the newest search, unless somebody has written one', () => {
  const { store } = open(null);
  const busca = (direccion?: string): string => {
    store.ubicar({ lat: 3, lng: -76, direccion });
    return store.form().direccion;
  };
  // A search without an address keeps the earlier one, and the next with an address replaces it,
  // as nobody has written over it.
  expect([busca('Cl 1, Cali'), busca(), busca('Cl 26, Bogotá')]).toEqual(['Cl 1, Cali', 'Cl 1, Cali', 'Cl 26, Bogotá']);
  store.form().direccion = 'Cl 26 # 13-19, torre B';
  // The written address stays, while the point still moves; the found address does not end up in
  // the point.
  expect([busca('Cl 5, Cali'), store.form().gps_punto]).toEqual(['Cl 26 # 13-19, torre B', { lat: 3, lng: -76 }]);
});

it('asks for the name of a stored site that has none', async () => {
  // The cast gets a null past the type, as a stored record may contain one.
  const { told, save } = open({ _id: 'u1', nombre: null, estado: 'activa' } as unknown as UnidadNegocio);
  await save();
  // The missing name is reported even though nothing was changed.
  expect(told).toEqual(['Falta el nombre: El nombre de la UN es obligatorio.']);
});

it('shows what a new site still lacks, tab by tab', async () => {
  const { store, told, save } = open(null);
  await save();
  store.form().nombre = 'Samanes';
  // An item without the person who handed it over, which stops the save before the fence is looked
  // at.
  store.form().intendencia.push({ tipo_id: 't1', nombre: 'Radio' });
  await save();
  const tabs = [store.activeTab()];
  store.form().intendencia.pop();
  await save();
  tabs.push(store.activeTab());
  // The first save stops at the name, the second opens the tab of the item, the third that of the
  // fence: one message for each try.
  expect([tabs, told.map((text) => text.split(':')[0])]).toEqual([
    ['intendencia', 'geocerca'],
    ['Falta el nombre', 'Falta quién entregó', 'Geocerca incompleta'],
  ]);
  // Deleted on purpose: it has none.
  store.form().gps_coordenadas = null;
  // An explicit null passes where the untouched fence did not, and it is sent as null.
  expect((await save())!.body).toMatchObject({ nombre: 'Samanes', gps_coordenadas: null });
});
