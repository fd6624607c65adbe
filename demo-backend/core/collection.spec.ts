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
    check: (next, stored) => {
      if (cargos.find(({ _id, nombre }) => _id !== next._id && nombre === next.nombre)) {
        throw refuse(409, 'Ya existe un cargo con ese nombre.', { code: 'duplicate' });
      }
      return stored ? next : { ...next, usos: 0 };
    },
  });
  collectionRoutes(demo, { path: '/prueba/cargos/:cargo_id/documentos', records: documents, read: 'cargos.read', write: 'cargos.update' });
};

const documents = new Collection([
  { _id: 'd1', cargo_id: 'c1', titulo: 'Manual' },
  { _id: 'd2', cargo_id: 'c2', titulo: 'Otro' },
]);

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ areas: [area] });
});
afterAll(() => demo.close());

it('creates, changes and deletes a record', async () => {
  const admin = callerFor(demo);
  const created = await admin.post('/prueba/cargos', { nombre: 'Supervisor', area_id: { _id: 'a1' }, usos: 99 });
  expect(created.body.item).toMatchObject({ nombre: 'Supervisor', area_id: { nombre: 'Operaciones' }, usos: 0, largo: 10 });
  const { _id } = created.body.item;
  const changed = await admin.put(`/prueba/cargos/${_id}`, { ...created.body.item, nombre: 'Jefe' });
  expect(changed.body.item).toMatchObject({ _id, nombre: 'Jefe', area_id: { _id: 'a1' }, largo: 4 });
  expect(cargos.get(_id)).toMatchObject({ area_id: 'a1' });
  expect(cargos.get(_id)).not.toHaveProperty('largo');
  expect((await admin.delete(`/prueba/cargos/${_id}`)).body).toEqual({ ok: true });
  expect((await admin.get(`/prueba/cargos/${_id}`)).status).toBe(404);
});

it('refuses with a sentence and a code, and stores nothing', async () => {
  const { status, body } = await callerFor(demo).put('/prueba/cargos/c2', { nombre: 'Guarda' });
  expect([status, body.code, body.detail]).toEqual([409, 'duplicate', 'Ya existe un cargo con ese nombre.']);
  expect(cargos.get('c2')?.nombre).toBe('Escolta');
});

it('lets everyone signed in pick, and only the permitted read and write', async () => {
  const anyone = callerFor(demo, ['otra.read']);
  expect((await anyone.get('/prueba/cargos?nombre=Guarda')).body.items).toEqual([{ _id: 'c1', nombre: 'Guarda' }]);
  expect((await anyone.get('/prueba/cargos/c1')).body.item).toEqual({ _id: 'c1', nombre: 'Guarda' });
  const refused = await anyone.put('/prueba/cargos/c1', { nombre: 'X' });
  expect([refused.status, refused.body.detail]).toEqual([403, 'No tiene permiso para hacer esta acción.']);
  expect((await callerFor(demo, ['cargos.read']).get('/prueba/cargos/c1')).body.item.salario).toBe(1);
});

it('keeps records that hang under another with their own one', async () => {
  const admin = callerFor(demo);
  const { body } = await admin.post('/prueba/cargos/c1/documentos', { titulo: 'Nuevo', cargo_id: 'c2' });
  expect(body.item).toMatchObject({ titulo: 'Nuevo', cargo_id: 'c1' });
  expect((await admin.get('/prueba/cargos/c1/documentos?sort=titulo')).body.items.map((one: { titulo: string }) => one.titulo)).toEqual([
    'Manual',
    'Nuevo',
  ]);
  expect((await admin.put('/prueba/cargos/c1/documentos/d2', { titulo: 'X' })).status).toBe(404);
  expect((await admin.put('/prueba/cargos/c1/documentos/d1', { cargo_id: 'c2' })).body.item.cargo_id).toBe('c1');
});
