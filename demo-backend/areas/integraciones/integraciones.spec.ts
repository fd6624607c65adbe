/*
 * Follows keys through their life over HTTP: issued, listed, revoked and refused, and then reads
 * the public description. The tests share one demo and add to its keys as they go.
 */
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { area } from './area';

let demo: RunningDemo;
beforeAll(async () => {
  // Starts the demo with this area alone.
  demo = await startDemo({ employees: 30, areas: [area] });
});
afterAll(() => demo.close());

/**
 * The second scope does not exist, which lets the first test see that it is dropped while the key
 * is still issued.
 */
const NUEVA = { nombre: 'Tablero', scopes: ['sedes', 'inventado'], ips_permitidas: ['10.0.0.1'] };
/**
 * Issuing answers with the key and no id, so a record has to be looked up by its name.
 */
const named = async (name: string) =>
  (await callerFor(demo).get('/api-keys')).body.items.find(({ nombre }: { nombre: string }) => nombre === name);

it('a key leaves once, is kept as a hash that nobody sees, and is in force to the end of its last day', async () => {
  const diana = callerFor(demo);
  // Taking five hours off gives the date in Colombia: at 02:00Z on 8 May it is still the 7th
  // there.
  const midnight = new Date(Date.now() - 5 * 3_600_000).toISOString().slice(0, 10);
  // 05:00Z is midnight in Colombia, so this expiry lies at the start of today and has already
  // passed, yet the key must be in force until the day ends.
  const { clave } = (await diana.post('/api-keys', { ...NUEVA, expira_at: `${midnight}T05:00:00.000Z` })).body;
  const shown = await named('Tablero');
  expect(shown).toMatchObject({ vigente: true, scopes: ['sedes'], prefijo: clave.slice(0, 12), usos: 0 });
  // Neither the key itself nor the name of the hash field may appear anywhere in the list.
  expect(JSON.stringify((await diana.get('/api-keys')).body)).not.toMatch(new RegExp(`${clave}|huella`));
  expect((await diana.post('/api-keys', { ...NUEVA, expira_at: '2020-01-01T05:00:00.000Z' })).status).toBe(422);
  expect((await diana.post('/api-keys', { ...NUEVA, nombre: '  ' })).status).toBe(422);
});

it('a second revocation leaves the first reason', async () => {
  const diana = callerFor(demo);
  const { _id } = await named('Pruebas del proveedor');
  expect((await diana.post(`/api-keys/${_id}/revocar`, { motivo: ' ' })).status).toBe(422);
  expect((await diana.post(`/api-keys/${_id}/revocar`, { motivo: 'Terminó el piloto' })).status).toBe(200);
  expect((await diana.post(`/api-keys/${_id}/revocar`, { motivo: 'Otro' })).status).toBe(409);
  // The refused third attempt must not have replaced the reason.
  expect(await named('Pruebas del proveedor')).toMatchObject({ vigente: false, revocada_motivo: 'Terminó el piloto' });
});

it('issuing takes the list and the permission, revoking only the permission', async () => {
  const beatriz = callerFor(demo, ({ cedula }) => cedula === '29743186');
  const [create, update] = [callerFor(demo, ['integraciones.create']), callerFor(demo, ['integraciones.update'])];
  const issued = [beatriz, update, create].map((who) => who.post('/api-keys', NUEVA));
  // The first caller fails for not being systems staff, the second for lacking the permission to
  // create. The requests run together, but Promise.all keeps the order of the callers.
  expect((await Promise.all(issued)).map(({ status }) => status)).toEqual([403, 403, 200]);
  const { _id } = await named('Rutas de atención escolar');
  expect((await create.post(`/api-keys/${_id}/revocar`, { motivo: 'x' })).status).toBe(403);
  // The caller who could not issue a key may still revoke one.
  expect((await beatriz.post(`/api-keys/${_id}/revocar`, { motivo: 'x' })).status).toBe(200);
});

it('the interface is described to whoever asks', async () => {
  // A caller built from the address alone, without signing in.
  const anybody = new Caller(demo.url);
  expect((await anybody.get('/docs')).body).toContain('X-API-Key');
  expect((await anybody.get('/openapi.json')).body).toMatchObject({ openapi: '3.0.3', paths: { '/sedes': {} } });
});
