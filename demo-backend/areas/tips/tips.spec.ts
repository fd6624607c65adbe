/*
 * Checks that scripts and event handlers are gone from stored HTML, for four kinds of record that
 * are saved through their own routes.
 */
import { callerFor } from '../../core/caller';
import { startDemo } from '../../core/demo';

it('what runs is stored nowhere: the apps show tips, rules, manuals and notes as they stand', async () => {
  const demo = await startDemo({ employees: 30 });
  const admin = callerFor(demo);
  const html = '<p>Hola</p><script>alert(1)</script><img src="x" onerror="alert(1)">';
  const { item } = (await admin.post('/tips', { titulo: 'Uno', contenido_html: html })).body;
  expect(item.contenido_html).toBe('<p>Hola</p><img>');
  // Content that is nothing but a script is empty once cleaned, so it is refused like missing
  // content.
  expect((await admin.put(`/tips/${item._id}`, { contenido_html: '<script>alert(1)</script>' })).status).toBe(422);
  await admin.post('/reglamento', { titulo: 'Reglamento', html });
  await admin.post('/manuales', { titulo: 'Manual', contenido_html: html });
  await admin.post('/versiones', { app: 'master', plataforma: 'web', version: '9.9.9', build_number: 999, notas_html: html });
  const { reglamentos, manuales, versionesApp } = demo.world.company;
  const stored = [
    reglamentos.all().at(-1)?.html,
    manuales.find(({ titulo }) => titulo === 'Manual')?.contenido_html,
    versionesApp.find(({ version }) => version === '9.9.9')?.notas_html,
  ];
  // The expected list has one entry per value, so a record that wasn't found gives undefined and
  // fails here.
  expect(stored).toEqual(stored.map(() => '<p>Hola</p><img>'));
  await demo.close();
});
