import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { avisarVencidos, casoPorReporte } from './casos';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
afterAll(() => demo.close());

const UNA_FOTO = 'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

it('a case runs from its number to its end, and what came too late is refused', async () => {
  const central = callerFor(demo, ['operacion.read', 'operacion.update']);
  const before = Date.now();
  expect((await central.post('/operacion/casos', { severidad: 'alta' })).status).toBe(400);
  const { item, numero } = (await central.post('/operacion/casos', { titulo: 'Portón trabado', severidad: 'critica', plazo: null })).body;
  expect(numero).toMatch(/^OP-\d{4}-\d{4}$/);
  expect([item.estado, item.vencido]).toEqual(['abierto', false]);
  // 24 hours for the gravest.
  expect(Math.round((Date.parse(item.plazo) - before) / 3_600_000)).toBe(24);

  const path = `/operacion/casos/${item._id}`;
  const { url } = (await central.post(`${path}/adjunto`, { data: UNA_FOTO })).body;
  expect((await central.post(`${path}/accion`, { severidad: 'critica', texto: ' ' })).status).toBe(400);
  await central.post(`${path}/accion`, { severidad: 'alta', texto: 'Va el técnico', adjuntos: [url] });
  const closing = { causa: 'Solucionado en sitio', texto: 'Se engrasó el riel', cliente_informado: true };
  const statuses = [];
  for (const step of ['cerrar', 'cerrar', 'accion', 'adjunto'])
    statuses.push((await central.post(`${path}/${step}`, { ...closing, data: UNA_FOTO })).status);
  expect(statuses).toEqual([200, 409, 409, 409]);
  await central.post(`${path}/accion`, { estado: 'en_gestion' });

  const { body } = await central.get(path);
  expect([body.item.estado, body.item.cierre]).toEqual(['en_gestion', null]);
  expect(body.item.acciones.map(({ tipo, texto }: { tipo: string; texto: string }) => `${tipo}: ${texto}`)).toEqual([
    'creado: Caso abierto.',
    'gestion: Va el técnico\nSeveridad: alta',
    'cierre: Se engrasó el riel',
    'reapertura: Caso reabierto.',
  ]);
});

it('serious reports open one case each, as far as the settings say so, and tell who reported', async () => {
  const { company } = demo.world;
  const office = callerFor(demo, ['operacion.read', 'operacion.config']);
  const grave = company.novedades.add({ tipo: 'Observación', severidad: 'grave', reportante_employee_id: company.empleados.all()[0]?._id });
  const first = casoPorReporte(demo.world, 'novedad', grave);
  expect([first?.estado, casoPorReporte(demo.world, 'novedad', grave)?._id]).toEqual(['abierto', first?._id]);
  expect((await office.get(`/operacion/casos/${first?._id}`)).body.origen.reportante_legacy_hint.nombre).toMatch(/^\p{Lu}\p{Ll}+ /u);

  const { config } = (await office.get('/operacion/config')).body;
  expect((await office.put('/operacion/config', { ...config, plazo_horas: { alta: -1 } })).status).toBe(400);
  await office.put('/operacion/config', { ...config, auto_graves: false });
  expect(casoPorReporte(demo.world, 'novedad', company.novedades.add({ severidad: 'grave' }))).toBeNull();
});

it('lists are chosen by state, person and deadline; a mail tells once that a case is late', async () => {
  const { company, outbox } = demo.world;
  const central = callerFor(demo, ['operacion.read', 'operacion.update']);
  const list = async (query: string): Promise<{ estado: string; vencido: boolean }[]> =>
    (await central.get(`/operacion/casos?${query}`)).body.items;
  const late = await list('vencidos=1');
  expect(late.length).toBeGreaterThan(0);
  expect(late.every(({ estado, vencido }) => vencido && estado !== 'cerrado')).toBe(true);
  expect(new Set((await list('estado=activos')).map(({ estado }) => estado))).toEqual(new Set(['abierto', 'en_gestion']));
  expect(await list('responsable=yo')).toEqual([]);
  avisarVencidos(demo.world);
  avisarVencidos(demo.world);
  expect(outbox.all().filter(({ subject }) => subject?.startsWith('Caso vencido'))).toHaveLength(late.length);
  // Everybody may name a site, but only some see the cases.
  const guest = callerFor(demo, []);
  expect([(await guest.get('/operacion/puestos')).status, (await guest.get('/operacion/casos')).status]).toEqual([200, 403]);
  expect(company.casosOperacion.size).toBeGreaterThan(100);
});
