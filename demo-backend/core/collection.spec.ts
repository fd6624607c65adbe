/*
 * Starts one demo backend with two small areas and calls it over HTTP to check how
 * `collectionRoutes` reads, writes, refuses and hides records. `cargos` covers references,
 * computed and fixed fields and the picker; `notas` covers visibility per person; `documents`
 * covers records nested under another. The collections live at module level and aren't reset
 * between tests, so what one test stores or deletes is so for the next.
 */
import type { Area } from './area';
import { Collection, collectionRoutes } from './collection';
import { callerFor } from './caller';
import { RunningDemo, startDemo } from './demo';
import { refuse } from './refusal';

interface Cargo {
  _id: string;
  nombre: string;
  area_id?: string;
  usos?: number;
  salario?: number;
}

const areas = new Collection([{ _id: 'a1', nombre: 'Operaciones' }]);
const cargos = new Collection<Cargo>([
  { _id: 'c1', nombre: 'Guarda', area_id: 'a1', usos: 3, salario: 1 },
  { _id: 'c2', nombre: 'Escolta' },
]);

const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/prueba/cargos',
    records: cargos,
    name: 'cargos',
    read: 'cargos.read',
    write: 'cargos.update',
    references: { area_id: areas },
    computed: { largo: ({ nombre }) => nombre.length },
    fixed: ['usos'],
    pickerFields: ['nombre'],
    // Comparing `_id` lets a record keep its own name on an update. `stored` is undefined only on
    // creation, where `usos` starts at 0 whatever was sent.
    check: (next, stored) => {
      if (cargos.find(({ _id, nombre }) => _id !== next._id && nombre === next.nombre)) {
        throw refuse(409, 'Ya existe un cargo con ese nombre.', { code: 'duplicate' });
      }
      return stored ? next : { ...next, usos: 0 };
    },
  });
  // `:cargo_id` names the field that ties a document to its cargo. `documents` is declared further
  // down, which works because this function runs only in `beforeAll`.
  collectionRoutes(demo, { path: '/prueba/cargos/:cargo_id/documentos', records: documents, read: 'cargos.read', write: 'cargos.update' });
};

interface Nota {
  _id: string;
  autor_id: string;
  texto?: string;
}

const notas = new Collection<Nota>([
  { _id: 'n1', autor_id: 'otra', texto: 'Ajena' },
  { _id: 'n2', autor_id: 'otra' },
]);

/** Everybody finds only their own. */
const notasArea: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/prueba/notas',
    records: notas,
    read: 'notas.read',
    write: 'notas.update',
    create: 'notas.create',
    ignored: ['vista'],
    // Also applied to the record about to be stored, so a person can't write a note in another's
    // name.
    visible: ({ autor_id }, { employee, role }) => role === 'superadmin' || autor_id === employee._id,
    // Without this author a new note would fail `visible` for anyone but a superadmin, and
    // creating it would end in 403.
    defaults: ({ employee }) => ({ autor_id: employee._id }),
    // An empty or absent text lets the note go.
    checkRemoval: ({ texto }) => {
      if (texto) throw refuse(409, 'La nota tiene texto.', { error: 'con_texto', texto });
    },
  });
};

const documents = new Collection([
  { _id: 'd1', cargo_id: 'c1', titulo: 'Manual' },
  { _id: 'd2', cargo_id: 'c2', titulo: 'Otro' },
]);

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ areas: [area, notasArea] });
});
afterAll(() => demo.close());

it('creates, changes and deletes a record', async () => {
  const admin = callerFor(demo);
  // The area goes in as an object, is stored as the bare 'a1' and comes back embedded. `largo` is
  // 10, the length of 'Supervisor'.
  const created = await admin.post('/prueba/cargos', { nombre: 'Supervisor', area_id: { _id: 'a1' }, usos: 99 });
  expect(created.body.item).toMatchObject({ nombre: 'Supervisor', area_id: { nombre: 'Operaciones' }, usos: 0, largo: 10 });
  const { _id } = created.body.item;
  // Sends the whole answer back, embedded area and computed `largo` included; neither may reach
  // the store in that form.
  const changed = await admin.put(`/prueba/cargos/${_id}`, { ...created.body.item, nombre: 'Jefe' });
  expect(changed.body.item).toMatchObject({ _id, nombre: 'Jefe', area_id: { _id: 'a1' }, largo: 4 });
  expect(cargos.get(_id)).toMatchObject({ area_id: 'a1' });
  expect(cargos.get(_id)).not.toHaveProperty('largo');
  expect((await admin.delete(`/prueba/cargos/${_id}`)).body).toEqual({ ok: true });
  expect((await admin.get(`/prueba/cargos/${_id}`)).status).toBe(404);
});

it('refuses with a sentence and a code, and stores nothing', async () => {
  // 'Guarda' belongs to c1, so `check` throws before `records.put` is reached.
  const { status, body } = await callerFor(demo).put('/prueba/cargos/c2', { nombre: 'Guarda' });
  expect([status, body.code, body.detail]).toEqual([409, 'duplicate', 'Ya existe un cargo con ese nombre.']);
  expect(cargos.get('c2')?.nombre).toBe('Escolta');
});

it('lets everyone signed in pick, and only the permitted read and write', async () => {
  // Without `cargos.read` this person gets the picker's answers, cut down to `_id` and `nombre`.
  const anyone = callerFor(demo, ['otra.read']);
  expect((await anyone.get('/prueba/cargos?nombre=Guarda')).body.items).toEqual([{ _id: 'c1', nombre: 'Guarda' }]);
  expect((await anyone.get('/prueba/cargos/c1')).body.item).toEqual({ _id: 'c1', nombre: 'Guarda' });
  // Nor do they learn the rest by asking for it.
  for (const question of ['salario=1', 'area_id=a1', 'largo=6']) {
    // A filter on a hidden field is ignored and the total stays complete. If it worked,
    // `salario=1` would give 1 and betray the salary of c1.
    expect((await anyone.get(`/prueba/cargos?${question}`)).body.total).toBe(cargos.size);
  }
  const refused = await anyone.put('/prueba/cargos/c1', { nombre: 'X' });
  expect([refused.status, refused.body.detail]).toEqual([403, 'No tiene permiso para hacer esta acción.']);
  expect((await callerFor(demo, ['cargos.read']).get('/prueba/cargos/c1')).body.item.salario).toBe(1);
});

it('keeps records that hang under another with their own one', async () => {
  const admin = callerFor(demo);
  // The path wins over the body: its `cargo_id` is laid over what was sent.
  const { body } = await admin.post('/prueba/cargos/c1/documentos', { titulo: 'Nuevo', cargo_id: 'c2' });
  expect(body.item).toMatchObject({ titulo: 'Nuevo', cargo_id: 'c1' });
  expect((await admin.get('/prueba/cargos/c1/documentos?sort=titulo')).body.items.map((one: { titulo: string }) => one.titulo)).toEqual([
    'Manual',
    'Nuevo',
  ]);
  // d2 exists but hangs under c2, so beneath c1 it is not found.
  expect((await admin.put('/prueba/cargos/c1/documentos/d2', { titulo: 'X' })).status).toBe(404);
  expect((await admin.put('/prueba/cargos/c1/documentos/d1', { cargo_id: 'c2' })).body.item.cargo_id).toBe('c1');
});

it('limits a collection to whom it belongs, also when it is written', async () => {
  const me = callerFor(demo, ['notas.read', 'notas.update', 'notas.create']);
  const { body } = await me.post('/prueba/notas', { texto: 'Mía' });
  expect((await me.get('/prueba/notas?vista=tabla')).body).toMatchObject({ total: 1, items: [{ texto: 'Mía' }] });
  // Another's note answers 404 rather than 403, which doesn't reveal that it exists.
  expect([(await me.get('/prueba/notas/n1')).status, (await me.put('/prueba/notas/n1', { texto: '' })).status]).toEqual([404, 404]);
  expect((await me.delete('/prueba/notas/n2')).status).toBe(404);
  // Here the note is the person's own, so it is found; the changed version would be out of sight,
  // and `store` refuses it with 403.
  expect((await me.put(`/prueba/notas/${body.item._id}`, { autor_id: 'otra' })).status).toBe(403);
  // `create` replaces `write` for new records, so `notas.update` alone isn't enough.
  expect((await callerFor(demo, ['notas.read', 'notas.update']).post('/prueba/notas', {})).status).toBe(403);
});

it('keeps a record whose deletion is refused, and says everything that the screen asks for', async () => {
  const { status, body } = await callerFor(demo).delete('/prueba/notas/n1');
  expect([status, body]).toEqual([
    409,
    { detail: 'La nota tiene texto.', message: 'La nota tiene texto.', error: 'con_texto', texto: 'Ajena' },
  ]);
  // n2 has no text and can go. It is still there because the attempt in the test before ended in
  // 404.
  expect((await callerFor(demo).delete('/prueba/notas/n2')).status).toBe(200);
  expect(notas.all().map(({ _id }) => _id)).toContain('n1');
});
