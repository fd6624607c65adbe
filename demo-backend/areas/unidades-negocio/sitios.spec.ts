/*
 * Tests the site routes against a demo that is started afresh with 60 employees before each test
 * and closed after it. Requests go out through a caller with a fixed set of permissions, and
 * expectations are often worked out from the stored records themselves. Sites are picked by what
 * they contain and not by a fixed identifier, so the tests need the starting data to hold a site
 * of each wanted sort.
 */
import type { UnidadNegocio } from '@company/unidad-negocio';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let staff: Caller;

beforeEach(async () => {
  demo = await startDemo({ employees: 60 });
  // There is no permission for incidents here, and the test of the feed counts on that.
  staff = callerFor(demo, ['un.read', 'un.create', 'un.update', 'un.delete', 'qr.create', 'novedades.read']);
});
afterEach(() => demo.close());

/**
 * The type promises a site, but if none fits the result is undefined and the test breaks where it
 * takes the fields out.
 */
const some = (fits: (unidad: UnidadNegocio) => unknown): UnidadNegocio => demo.world.company.unidades.find((unidad) => !!fits(unidad))!;
/**
 * Two items at least, so that one is left to carry a note after the last has been taken off.
 */
const withItems = (): UnidadNegocio => some(({ intendencia }) => (intendencia?.length ?? 0) > 1);
/**
 * Three corners, longitude first, and left open: the answer is expected to repeat the first corner
 * at the end.
 */
const RING = [
  [-76.5, 3.4],
  [-76.4, 3.4],
  [-76.4, 3.5],
];

it('takes places as plain numbers and gives them back as geometry', async () => {
  const { body } = await staff.post('/un', {
    nombre: 'CR Nuevo',
    codigo: '',
    tipo: 'educativo',
    gps_punto: { lat: 3.4, lng: -76.5 },
    gps_coordenadas: RING,
  });
  // With a blank code the new site gets the number after the 60 that exist. The type goes in as a
  // word and comes back as a record, and the point changes its order: lat 3.4, lng -76.5 becomes
  // [-76.5, 3.4].
  expect(body.item).toMatchObject({
    codigo: 'UN-061',
    tipo_id: { nombre: 'Educativo' },
    gps_punto: { type: 'Point', coordinates: [-76.5, 3.4] },
    gps_coordenadas: { type: 'Polygon', coordinates: [[...RING, RING[0]]] },
    estado: 'activa',
  });
  const path = `/un/${body.item._id}`;
  // Null takes the area away, while the name, which wasn't sent, stays.
  expect((await staff.put(path, { gps_coordenadas: null })).body.item).toMatchObject({ nombre: 'CR Nuevo', gps_coordenadas: null });
  // One reason for refusal in each: a name of one letter once trimmed, a ring of two corners, a
  // latitude that is no number, and the code UN-001 for a site that is UN-061.
  for (const wrong of [{ nombre: ' a ' }, { gps_coordenadas: RING.slice(1) }, { gps_punto: { lat: 'x', lng: 1 } }, { codigo: 'UN-001' }]) {
    expect(await staff.put(path, wrong)).toMatchObject({ status: 422, body: { code: 'validation_error' } });
  }
});

it('gives the numbers of items once, and keeps every note', async () => {
  const { _id, intendencia = [] } = withItems();
  const path = `/un/${_id}`;
  const [first] = intendencia;
  const last = intendencia.at(-1)!;
  const noted = await staff.post(`${path}/intendencia/${first!._id}/observaciones`, { texto: ' Se dañó. ' });
  expect(noted.body.item.observaciones.at(-1)).toMatchObject({ texto: 'Se dañó.', estado_en_ese_momento: first!.estado });

  // Somebody saves the list as it was before the note, without the last item, and adds one.
  const nuevo = { tipo_id: first!.tipo_id, nombre: 'Linterna', consecutivo: 1 };
  // The last item goes in one save and the new one comes in the next. If the last was number 3,
  // the new one must get 4: neither the freed 3 nor the 1 that was sent.
  await staff.put(path, { intendencia: intendencia.slice(0, -1) });
  const { item } = (await staff.put(path, { intendencia: [...intendencia.slice(0, -1), nuevo] })).body;
  expect(item.intendencia.at(-1).consecutivo).toBe(last.consecutivo! + 1);
  // The saved lists were read before the note was written, yet the first item must still have its
  // old notes and the new one.
  expect(item.intendencia[0].observaciones).toHaveLength((first!.observaciones?.length ?? 0) + 1);
  // Two characters are left after trimming, one too few.
  expect(await staff.post(`${path}/intendencia/${first!._id}/observaciones`, { texto: 'ab ' })).toMatchObject({ status: 422 });
});

it('moves its update times only when something changed, and files each change by kind', async () => {
  const { _id, cuadrante_policia, cuadrante_actualizado_en } = some(({ cuadrante_policia: list }) => list?.length);
  const path = `/un/${_id}`;
  // The list is sent unchanged beside a new address, so the site changes but the date of the list
  // must not.
  const same = (await staff.put(path, { cuadrante_policia, direccion: 'Cl 1 # 2-3' })).body.item;
  expect(same.cuadrante_actualizado_en).toBe(cuadrante_actualizado_en);
  const changed = (await staff.put(path, { cuadrante_policia: [], administrador_externo: { nombre: 'Ana', email: null } })).body.item;
  // ISO times in UTC sort as text in the order of time, so comparing the strings is enough.
  expect(changed.cuadrante_actualizado_en > cuadrante_actualizado_en!).toBe(true);
  // Deleting only puts the site out of service, which is why its history can still be read below.
  await staff.delete(path);
  const history = async (query: string): Promise<string[]> =>
    (await staff.get(`${path}/history?${query}`)).body.items.map(({ descripcion }: { descripcion: string }) => descripcion);
  expect(await history('limit=2')).toContain('Se deshabilitó la unidad.');
  expect((await history('tipo=admin_externo_actualizado'))[0]).toMatch(/ahora Ana\.$/);
});

it('shows people by name, document and photo in the file, and by identifier in lists', async () => {
  const { _id, nombre } = some(({ ronderos }) => ronderos?.length);
  const { item } = (await staff.get(`/un/${_id}`)).body;
  // The exact set of keys is compared, so a further field of the employee in the answer makes this
  // fail.
  expect(Object.keys(item.ronderos[0]).sort()).toEqual(['_id', 'apellidos', 'cedula', 'foto_url', 'nombres']);
  const { items } = (await staff.get(`/un?search=${encodeURIComponent(nombre)}`)).body;
  expect(items[0].ronderos[0]).toBe(item.ronderos[0]._id);
});

it('lets everybody signed in pick a site, and see no more of it', async () => {
  const guard = callerFor(demo, []);
  for (const path of ['/un', '/unidades-negocio']) {
    const { items, total } = (await guard.get(`${path}?limit=1000&sort=nombre&order=asc`)).body;
    // A limit of 1000 is above the 60 sites, so the total and the number of items have to agree.
    expect([total, items.length, Object.keys(items[0]).sort()]).toEqual([
      60,
      60,
      ['_id', 'ciudad_centro_trabajo', 'ciudad_id', 'codigo', 'estado', 'nombre'],
    ]);
  }
  expect((await guard.put(`/un/${withItems()._id}`, {})).status).toBe(403);
});

it('counts the events of the company, and leads only to screens that the person may open', async () => {
  const { novedades } = demo.world.company;
  const un_id = novedades.all()[0]!.un_id as string;
  const { kpis } = (await staff.get(`/un/${un_id}/dashboard?periodo=90d`)).body;
  // The same 90 days as in the query, counted back in milliseconds.
  const since = Date.now() - 90 * 86_400_000;
  expect(kpis.novedades_total).toBe(novedades.filter((one) => one.un_id === un_id && Date.parse(one.fecha!) >= since).length);
  const { items } = (await staff.get(`/un/${un_id}/feed?tipos=novedad,incidencia`)).body;
  // Keeps the kind and the part of the route before "=", so the identifiers don't matter. An item
  // without a route becomes its kind and a space.
  const routes = new Set(
    items.map(({ type, entity_route }: { type: string; entity_route: string | null }) => `${type} ${entity_route?.split('=')[0] ?? ''}`),
  );
  expect(routes).toContain('novedad /novedades?open');
  // Incidents may appear in the feed, but without a route, as this caller has no permission for
  // them.
  expect([...routes].filter((route) => String(route).startsWith('incidencia /'))).toEqual([]);
});

it('reads back the codes that it made, of both formats', async () => {
  const un_id = withItems()._id;
  const { item } = (await staff.post('/qr/generate', { un_id, tipo: 'punto', nombre_ronda: 'Portería' })).body;
  expect((await staff.post('/qr/decode', { cipher_text: item.cipher_text })).body).toMatchObject({
    version: 2,
    registered: true,
    payload: { un_id, tipo: 'punto', nombre_ronda: 'Portería' },
  });
  // Codes of the first format aren't made by the route above, so one is taken from the starting
  // data.
  const old = demo.world.company.codigosQr.find(({ version }) => version === 1)!;
  expect((await staff.post('/qr/decode', { cipher_text: old.cipher_text })).body).toMatchObject({ version: 1, registered: true });
  expect((await staff.post('/qr/decode', { cipher_text: 'https://example.com' })).body.code).toBe('invalid_cipher');
});

it('keeps documents, but no programs', async () => {
  const send = async (name: string): Promise<Response> => {
    const form = new FormData();
    // The content is the same for both names, so only the name can make the difference.
    form.append('file', new File(['MZ'], name));
    return fetch(`${demo.url}/api/v1/uploads/unidades-negocio/repositorio`, {
      method: 'POST',
      headers: { authorization: `Bearer ${staff.token}` },
      body: form,
    });
  };
  expect([(await send('plano.dwg')).status, (await send('plano.dwg.EXE')).status]).toEqual([200, 422]);
});
