/*
 * Tests the version routes in a demo started with this area for each test. They follow a package
 * from its announcement to its withdrawal, publish a web version, and try the writes as a person
 * outside the systems staff. What is offered is asked each time through the public check.
 */
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { area } from './area';

const ANDROID = { app: 'vl', plataforma: 'android' };

let demo: RunningDemo;
let diana: Caller;
beforeEach(async () => {
  demo = await startDemo({ employees: 30, areas: [area] });
  diana = callerFor(demo);
});
afterEach(() => demo.close());

/**
 * A new caller without a sign-in asks, as the sign-in page does; where nothing is offered the
 * result is undefined.
 */
const latest = async (app: string, plataforma: string): Promise<string | undefined> =>
  (await new Caller(demo.url).get(`/versiones/check?app=${app}&plataforma=${plataforma}`)).body.latest?.version;

it('a package goes up by an address of its own, is published, and is what the phones are offered', async () => {
  // The announced size and the body sent below are both 5000 bytes.
  const version = { app: 'vl', version: '2.5.0', build_number: 48, size_bytes: 5000 };
  const { uploadUrl, publicUrl } = (await diana.post('/versiones/presigned-upload-url', version)).body;
  // The package goes to an address outside the origin of the demo's own API.
  expect(new URL(uploadUrl).origin).not.toBe(demo.url);
  const headers = { 'content-type': 'application/vnd.android.package-archive', 'x-amz-acl': 'public-read' };
  expect((await fetch(uploadUrl, { method: 'PUT', headers, body: 'PK\x03\x04'.padEnd(5000) })).status).toBe(200);
  const published = { ...ANDROID, version: '2.5.0', build_number: 48, obligatoria: true, retirada: false, url_descarga: publicUrl };
  const { item } = (await diana.post('/versiones', published)).body;
  expect(item.subida_por_employee_id).toMatchObject({ cedula: '1144038217' });
  expect((await fetch(item.url_descarga)).status).toBe(200);
  expect(await latest('vl', 'android')).toBe('2.5.0');

  // Withdrawn, they go back to the one before that is offered, and its number stays taken.
  await diana.put(`/versiones/${item._id}`, { retirada: true });
  expect(await latest('vl', 'android')).toBe('2.4.1');
  // The first version is withdrawn by now, but announcing its build again must still fail and name
  // it.
  const again = await diana.post('/versiones/presigned-upload-url', version);
  expect([again.status, again.body.detail]).toEqual([409, 'El build 48 ya es el de la versión 2.5.0.']);
});

it('the console is newest by the second of its publication; an app without versions has none', async () => {
  expect(await latest('master', 'web')).toBe('0.1.0');
  // Seconds since 1970 grow with time, so a version published later has the higher build number.
  const build_number = Math.floor(Date.now() / 1000);
  await diana.post('/versiones', { app: 'master', plataforma: 'web', version: '0.2.0', build_number });
  expect([await latest('master', 'web'), await latest('porteria', 'web')]).toEqual(['0.2.0', undefined]);
});

it('who may do everything, but is not of the systems staff, only reads', async () => {
  const beatriz = callerFor(demo, ({ cedula }) => cedula === '29743186');
  const { items } = (await beatriz.get('/versiones?limit=200&app=vl&plataforma=android')).body;
  expect(items.length).toBeGreaterThan(3);
  // The change and the removal name a version that exists, so the refusal can't come from a wrong
  // identifier.
  const refused = [
    await beatriz.post('/versiones/presigned-upload-url', { app: 'vl', version: '9', build_number: 99, size_bytes: 1 }),
    await beatriz.post('/versiones', { ...ANDROID, version: '9', build_number: 99 }),
    await beatriz.put(`/versiones/${items[0]._id}`, { retirada: true }),
    await beatriz.delete(`/versiones/${items[0]._id}`),
  ];
  // The expected list is made as long as the answers, so all four must be the same 403.
  expect(refused.map(({ status, body }) => [status, body.message])).toEqual(refused.map(() => [403, 'forbidden']));
});
