/*
 * Runs the talent routes against a whole demo over HTTP, with `hr` as the usual caller. Before
 * each test a new demo is started, so a test may change or replace records without touching the
 * next one. Where a route can't set up a case, the test writes to `demo.world` directly and then
 * checks the outcome through the routes.
 */
import { strFromU8, unzipSync } from 'fflate';
import { idOf } from '@core/names/references';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let hr: Caller;

// The caller is made from the new demo each time, since it belongs to the one it was made for.
beforeEach(async () => {
  demo = await startDemo({ employees: 40 });
  hr = callerFor(demo, ({ cedula }) => cedula === '31874520');
});
afterEach(() => demo.close());

it('reviews a person once in a period, by the criteria of then, and a closed review only reopens', async () => {
  // Somebody from `pendientes` has no review in this period yet, so the first post can't meet the
  // duplicate rule.
  const [persona] = (await hr.get('/talento/evaluaciones/resumen?periodo=2030-S1')).body.pendientes;
  const [plantilla] = (await hr.get('/talento/plantillas')).body.items;
  const body = { employee_id: persona._id, plantilla_id: plantilla._id, periodo: '2030-S1' };
  const path = `/talento/evaluaciones/${(await hr.post('/talento/evaluaciones', body)).body.id}`;
  expect((await hr.post('/talento/evaluaciones', body)).status).toBe(409);
  // No criterion has a mark yet, so there is no score to close with.
  expect((await hr.put(path, { estado: 'cerrada' })).status).toBe(422);

  // Replaces the criteria after the review was made. If the review read them from the template,
  // the count below would differ.
  await hr.put(`/talento/plantillas/${plantilla._id}`, {
    ...plantilla,
    cargos: 'Guarda, Escolta',
    criterios: [{ nombre: 'Otro', peso: 1 }],
  });
  const { item } = (await hr.get(path)).body;
  expect(item.notas).toHaveLength(plantilla.criterios.length);
  // "Otro" is now in the template but not in this review. Its mark of 1 has to be ignored, or the
  // total below would not be 100.
  const notas = [...item.notas.map((nota: object) => ({ ...nota, nota: 5 })), { criterio: 'Otro', nota: 1 }];
  await hr.put(path, { notas, estado: 'cerrada' });
  expect((await hr.get(path)).body.item).toMatchObject({ total: 100, resultado: 'Sobresaliente', estado: 'cerrada' });
  // Reopening along with a change is refused whole; the next line sends the state alone and is let
  // through.
  expect((await hr.put(path, { estado: 'borrador', notas: [] })).status).toBe(409);
  expect((await hr.put(path, { estado: 'borrador' })).status).toBe(200);
  // The cargos were sent as one text with a comma and come back as a trimmed list.
  expect((await hr.get('/talento/plantillas')).body.items[0].cargos).toEqual(['Guarda', 'Escolta']);
  expect((await hr.get(`${path}/pdf`)).headers.get('content-type')).toBe('application/pdf');
});

it('keeps no template whose reviews could not be scored', async () => {
  const plantilla = (...nombres: string[]) => ({
    nombre: 'Nueva',
    activo: true,
    criterios: nombres.map((nombre) => ({ nombre, peso: 1 })),
  });
  expect((await hr.post('/talento/plantillas', plantilla(''))).status).toBe(422);
  // The two names differ only by a space at the end, so they must be trimmed before they are
  // compared.
  expect((await hr.post('/talento/plantillas', plantilla('Porte', 'Porte '))).status).toBe(422);
  expect((await hr.post('/talento/plantillas', plantilla('Porte', 'Minuta'))).status).toBe(200);
});

it('sends a test by a link of its own; a later correction changes no result', async () => {
  const [prueba] = (await hr.get('/talento/pruebas')).body.items;
  const path = `/talento/pruebas/${prueba._id}`;
  // An empty body names nobody, so there is no address to send to.
  expect((await hr.post(`${path}/enviar`, {})).status).toBe(422);
  const { enlace } = (await hr.post(`${path}/enviar`, { nombre: 'Ana', email: 'ana@correo.example' })).body;
  expect(enlace).toMatch(/\/prueba\?t=[\w-]{32}$/);
  expect(demo.world.outbox.all().at(-1)).toMatchObject({ to: 'ana@correo.example', link: enlace });

  // No answers are given, so the action fills in the right ones and the score is 100.
  demo.world.control.act('presentar-prueba', { email: 'ana@correo.example' });
  // Moves every right answer to another option: 0 becomes 1, anything else becomes 0. Scored
  // against this version, the answers already given would all be wrong.
  const corregida = prueba.preguntas.map((pregunta: { correcta: number }) => ({ ...pregunta, correcta: pregunta.correcta ? 0 : 1 }));
  expect((await hr.put(path, { ...prueba, preguntas: corregida })).status).toBe(200);
  const [envio] = (await hr.get('/talento/envios?q=ana@correo')).body.items;
  expect(envio).toMatchObject({ puntaje_pct: 100, aprobado: true });
  // The detail must still show the right answer as it was when the test was sent.
  expect((await hr.get(`/talento/envios/${envio._id}`)).body.detalle[0]).toMatchObject({ correcta: prueba.preguntas[0].correcta });

  // An employee's result is for those who see the employee.
  const { empleados } = demo.world.company;
  // Exactly one cost centre, so that there are employees whom this person doesn't see.
  const coordinador = empleados.find(({ master_centros_costo }) => master_centros_costo?.length === 1);
  // An email is needed because sending to somebody without one ends in 422, which would hide the
  // 404 that is tested.
  const ajeno = empleados.find(
    ({ _id, centro_costo_ciudad, email }) =>
      !!email && _id !== coordinador?._id && idOf(centro_costo_ciudad) !== idOf(coordinador?.master_centros_costo?.[0]),
  );
  // The role lets the coordinator call the routes, so what is refused below comes from the cost
  // centre and not from a missing permission.
  empleados.update(coordinador?._id ?? '', { role_id: demo.world.company.roles.find(({ slug }) => slug === 'rrhh')?._id });
  const suyo = callerFor(demo, ({ _id }) => _id === coordinador?._id);
  expect((await suyo.post(`${path}/enviar`, { employee_id: ajeno?._id })).status).toBe(404);
  // Sent by `hr`, so that a result exists for the coordinator to miss.
  expect((await hr.post(`${path}/enviar`, { employee_id: ajeno?._id })).status).toBe(200);
  const buscar = `/talento/envios?q=${String(ajeno?.cedula)}`;
  const [{ _id }] = (await hr.get(buscar)).body.items;
  // Out of reach looks the same as absent: the list counts 0 and the direct address answers 404.
  expect([(await suyo.get(buscar)).body.total, (await suyo.get(`/talento/envios/${_id}`)).status]).toEqual([0, 404]);
});

it('what the map found is no address, and never takes the place of what was corrected by hand', async () => {
  // Reads the list anew at each call, so every check sees the latest save. It takes the same
  // position each time and relies on the order staying put.
  const vivienda = async () => (await hr.get('/talento/ubicaciones')).body.items[3];
  const { employee_id, direccion } = await vivienda();
  const path = `/talento/ubicaciones/${employee_id}`;
  // Begins with a record that holds only its id, so no earlier location gets in the way.
  demo.world.company.viviendas.put({ _id: employee_id });
  await hr.put(path, { lat: 3.4, lng: -76.5, direccion: 'Calle 5, Cali', precision: 'address' });
  // The address that the map found is kept apart in `ubicada`; the employee's own `direccion`
  // stays as it was.
  expect(await vivienda()).toMatchObject({ direccion, ubicada: 'Calle 5, Cali', lat: 3.4 });
  await hr.put(path, { lat: 3.5, lng: -76.6, direccion, fuente: 'manual' });
  // Comes without `fuente: 'manual'`, so it counts as a find of the map and may not replace the
  // point set by hand.
  expect((await hr.put(path, { lat: 1, lng: 1, direccion: 'Otra' })).status).toBe(409);
  expect(await vivienda()).toMatchObject({ lat: 3.5, fuente: 'manual' });
  // Who moves house lives there no more.
  demo.world.company.empleados.update(employee_id, { direccion: 'Carrera 80 # 1-10' });
  expect((await vivienda()).lat).toBeUndefined();
  // After the move the point set by hand no longer holds, so a find of the map is accepted again.
  expect((await hr.put(path, { lat: 3.3, lng: -76.5, direccion: 'Carrera 80, Cali' })).status).toBe(200);
});

it('a folder is lent once, and its state follows its loans whatever comes back with a save', async () => {
  const { empleados, carpetas } = demo.world.company;
  const { _id = '', cedula } = empleados.find(({ estado }) => estado === 'activo') ?? {};
  const path = `/talento/archivo/${_id}`;
  const fila = async () => (await hr.get(`/talento/archivo?q=${String(cedula)}`)).body.items[0];
  // Starts from a folder with no box, state or loans.
  carpetas.put({ _id });
  // The state that was sent is not taken over: the answer below is "en_archivo", because nothing
  // is lent or destroyed.
  await hr.put(path, { caja: '7', estado: 'destruida', destruida: false });
  expect((await fila()).archivo).toMatchObject({ caja: '7', estado: 'en_archivo' });
  expect((await hr.post(`${path}/prestamo`, { a: 'Luis', motivo: '' })).status).toBe(200);
  expect((await hr.post(`${path}/prestamo`, { a: 'Eva', motivo: '' })).status).toBe(409);
  // An old form may send back an empty list of loans and a former state. The box changes, but the
  // loan to Luis has to survive.
  await hr.put(path, { caja: '8', estado: 'en_archivo', prestamos: [] });
  expect((await fila()).archivo).toMatchObject({ caja: '8', estado: 'prestada', prestamos: [{ a: 'Luis' }] });
  // A folder that is out on loan can't be marked as destroyed; it has to be returned first.
  expect((await hr.put(path, { destruida: true })).status).toBe(409);
  expect((await hr.post(`${path}/prestamo`, { devolver: true })).status).toBe(200);
  expect((await fila()).archivo.estado).toBe('en_archivo');
});

it('packs a folder for each person, whatever they are called', async () => {
  const { empleados } = demo.world.company;
  const [uno, otro] = empleados.all().slice(10, 12);
  // Two people with the same name, written as a path that climbs out of the folder. The cedula
  // must keep them apart, and the dots and slashes must go: what is left is "etc-gil".
  for (const one of [uno, otro]) empleados.update(one?._id ?? '', { nombres: '../../etc', apellidos: 'Gil' });
  const [formula] = empleados.all().slice(12, 13);
  // A name that a spreadsheet would run as a formula, with the separator of the CSV inside it.
  empleados.update(formula?._id ?? '', { nombres: '=1+1;', apellidos: '' });
  // The answer is a zip, so it is fetched directly and read as bytes, with the caller's token set
  // by hand.
  const response = await fetch(`${demo.url}/api/v1/talento/hv-zip`, {
    method: 'POST',
    headers: { authorization: `Bearer ${String(hr.token)}`, 'content-type': 'application/json' },
    body: JSON.stringify({ employee_ids: [uno?._id, otro?._id, formula?._id], tipos: [], documentos: true, incluir_estudios: true }),
  });
  const packed = unzipSync(new Uint8Array(await response.arrayBuffer()));
  const names = Object.keys(packed);
  expect(names.filter((name) => name.includes('..'))).toEqual([]);
  expect(names).toContain(`${String(uno?.cedula)}-etc-gil/hoja-de-vida.pdf`);
  expect(names).toContain(`${String(otro?.cedula)}-etc-gil/hoja-de-vida.pdf`);
  // The first semicolon separates the columns. The quotes keep the one in the name inside its
  // cell, and the apostrophe makes a spreadsheet take the cell as text.
  expect(strFromU8(packed['indice.csv'] ?? new Uint8Array())).toContain(`;"'=1+1;"`);
});

it('asks for settings a permission of its own, and names clothing that is owed', async () => {
  // This caller has the one permission given here, so the 403 shows that reading talent data
  // doesn't open its settings.
  const lector = callerFor(demo, ['talento.read']);
  expect((await lector.get('/talento/config')).status).toBe(403);
  const { body } = await hr.get('/talento/dotacion');
  // The year is left open because the deadline depends on the day the test runs.
  expect(body.ventana.limite).toMatch(/^(30 de abril|31 de agosto|20 de diciembre) de \d{4}$/);
  expect(body.tope).toBeGreaterThan(1_000_000);
});
