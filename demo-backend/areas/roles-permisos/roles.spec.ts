/*
 * Checks that the permission catalogue covers the codes used in the sources, and that roles cannot
 * be used to gain or take away more than the user holds. The first tests share one demo company,
 * so what they change stays: the role consulta is deleted in one of them, and the last test
 * therefore starts a company of its own. Callers are made with chosen permissions or for a chosen
 * employee, and the answers' status codes show what the routes let through.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { HeardRoute, hearing } from '../../core/heard-routes';
import { findAreas } from '../../core/world';
import { CATALOGO_PERMISOS } from '../../company/permisos';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
afterAll(() => demo.close());

/**
 * Looks the role up on each call, so a test sees its state after the latest request.
 */
const role = (slug: string) => demo.world.company.roles.find((one) => one.slug === slug)!;

/** Codes that stand in the sources: in the console where it asks for one, in the backend with its routes. */
function codesAskedFor(): string[] {
  // In the backend a quoted text counts as a code when it ends in an action from the catalogue. A
  // code with an action the catalogue lacks altogether is therefore not found there.
  const actions = [...new Set(CATALOGO_PERMISOS.map(({ action }) => action))].join('|');
  const asks = {
    '../../../src/app/': /(?:hasPermission\(|permissionGuard\(|\bperm(?:ission)?: )'([^'.]+\.[^']+)'/g,
    '../../areas/': new RegExp(`'([a-z][a-z_-]*\\.(?:${actions}))'`, 'g'),
  };
  return Object.entries(asks).flatMap(([folder, asked]) => {
    const root = new URL(folder, import.meta.url);
    // Specs are left out, as the codes in them are test data and need not exist.
    const files = readdirSync(root, { recursive: true, encoding: 'utf8' }).filter((name) => /(?<!\.spec)\.ts$/.test(name));
    return files.flatMap((name) => Array.from(readFileSync(new URL(name, root), 'utf8').matchAll(asked), ([, code = '']) => code));
  });
}

it('everything that is asked for can be given: add what is missing to company/permisos.ts', () => {
  const known = CATALOGO_PERMISOS.map(({ code }) => code);
  const asked = new Set(codesAskedFor());
  // Guards the search itself: if the patterns or folders stopped matching, the list would be empty
  // and the next check would pass for nothing.
  expect(asked.size).toBeGreaterThan(80);
  expect([...asked].filter((code) => !known.includes(code))).toEqual([]);
});

it('a system role stays what sessions know it by, and nobody else gets its slug', async () => {
  const admin = callerFor(demo);
  const { _id, slug } = role('admin_master');
  // The slug in the third request differs by capitals and blanks alone and still counts as taken,
  // because slugs are compared trimmed and in lower case.
  const answers = [
    await admin.delete(`/roles/${_id}`),
    await admin.put(`/roles/${_id}`, { slug: 'jefes' }),
    await admin.post('/roles', { name: 'Otro', slug: ' Admin_Master ', scope: 'master' }),
    // The form sends all fields: the name counts, the scope stays, or nobody could sign in any more.
    await admin.put(`/roles/${_id}`, { slug, name: 'Administradores', scope: 'portal' }),
  ];
  expect(role('admin_master')).toMatchObject({ name: 'Administradores', scope: 'master' });
  expect(answers.map(({ status, body }) => [status, body.code])).toEqual([
    [409, 'system_role'],
    [409, 'system_role'],
    [409, 'duplicate'],
    [200, undefined],
  ]);
});

it('nobody gives permissions that he or she lacks, whichever role gets them', async () => {
  // This user holds three permissions, so nomina.gestionar is beyond reach while tips.read may be
  // passed on.
  const editor = callerFor(demo, ['roles.read', 'roles.update', 'tips.read']);
  const { _id } = role('de-prueba');
  const statuses = [];
  for (const permissions of [
    ['roles.update', 'nomina.gestionar'],
    ['roles.update', 'tips.read'],
  ])
    statuses.push((await editor.put(`/roles/${_id}`, { permissions })).status);
  const otro = { name: 'Otro', slug: 'otro', scope: 'master' };
  for (const permissions of [['nomina.gestionar'], ['tips.read']])
    statuses.push((await editor.post('/roles', { ...otro, permissions })).status);
  // What a role had before stays in it.
  statuses.push(
    (await editor.put(`/roles/${role('rrhh')._id}`, { permissions: [...(role('rrhh').permissions ?? []), 'tips.read'] })).status,
  );
  // In order: a lacking permission is refused and an own one accepted, first for an existing role,
  // then for a new one. The last 200 shows that permissions a role already had are not held
  // against the editor.
  expect(statuses).toEqual([403, 200, 403, 200, 200]);
  // Nor does anybody lock out people who may do more.
  const path = `/roles/${role('gerente_comercial')._id}`;
  expect([(await editor.delete(path)).status, (await editor.put(path, { scope: 'portal' })).status]).toEqual([403, 403]);
  // A change that touches neither scope nor permissions is allowed even on a stronger role.
  expect((await editor.put(path, { description: 'Metas' })).status).toBe(200);
  // Emptied first, such a role could be deleted.
  expect((await editor.put(path, { permissions: [] })).status).toBe(403);
});

it('what is taken from a role is refused at once, and who loses the role is out', async () => {
  const { empleados } = demo.world.company;
  const admin = callerFor(demo);
  const consulta = role('consulta');
  const luis = empleados.find(({ role_id }) => role_id === consulta._id)!;
  const his = callerFor(demo, ({ _id }) => _id === luis._id);
  expect((await his.get('/tips')).status).toBe(200);
  await admin.put(`/roles/${consulta._id}`, { permissions: ['roles.read'] });
  // Two different outcomes of one session: the permission taken away gives 403, while the one just
  // granted works without signing in again.
  expect([(await his.get('/tips')).status, (await his.get('/permissions')).status]).toEqual([403, 200]);
  await admin.delete(`/roles/${consulta._id}`);
  // Deleting the role empties role_id and ends the session, hence 401 and no longer 403.
  expect([(await his.get('/permissions')).status, empleados.need(luis._id).role_id]).toEqual([401, null]);
});

it('who only reads changes nothing, whatever a permission to read opens besides', async () => {
  const writes: HeardRoute[] = [];
  // Wraps the areas so that each route is reported as it is registered, which happens when the
  // demo below starts. `writes` is empty until then.
  const areas = hearing(await findAreas(), (route) => {
    if (route.method !== 'get' && !route.path.startsWith('/public/')) writes.push(route);
  });
  const other = await startDemo({ employees: 60, areas });
  const { auth, company } = other.world;
  const luis = company.empleados.find(({ role_id }) => role_id === company.roles.find(({ slug }) => slug === 'consulta')?._id)!;
  const user = auth.signedIn(luis._id, '')!;
  // Routes open to anyone or to whoever is signed in depend on no permission and are left out.
  // What remains are the writing routes that the permissions of consulta open.
  const open = writes.filter(({ who }) => who !== 'anyone' && who !== 'signed in' && auth.allows(user, who));
  // These work something out, and one ticks off news as read.
  expect(open.map(({ method, path }) => `${method} ${path}`).sort()).toEqual([
    'post /comercial/cotizaciones/simular',
    'post /educativa/priorizacion/simular',
    'post /licitaciones/leer-todas',
    'post /qr/decode',
    'post /talento/hv-zip',
  ]);
  await other.close();
});
