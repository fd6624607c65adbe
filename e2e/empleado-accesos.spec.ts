/*
 * Turns a guard into a console user and then signs in as him. Role, sites and access are saved
 * separately on one screen, and a choice waiting in one card must outlast the saving of the
 * others. The colleague's request confirms what was stored, and the mail in the outbox supplies
 * the temporary password for the sign-in.
 */
import { expect, startWith, test } from './console';

test.use({ tolerated: /status of 500/ });

test('a guard becomes a colleague at the console: role, sites, access, and a password that only he gets', async ({
  page,
  browser,
  backend,
  colleague,
}) => {
  // Searching by mail address finds people who can receive the password.
  const { items } = await (await colleague.get('employees', { params: { estado: 'activo', search: '@correo' } })).json();
  const { _id, cedula, email } = items.find(({ role_id }: { role_id: { slug: string } }) => role_id.slug === 'guarda');
  await page.goto('/empleados');
  await page.getByRole('searchbox').fill(cedula);
  const person = page.getByRole('row').filter({ hasText: cedula });
  await person.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Hoja de vida' }).click();
  await page.getByRole('button', { name: 'Accesos' }).click();

  // What was chosen in one card waits while the others are saved.
  await page.getByText('Selecciona una o varias sedes…').click();
  await page.getByRole('option', { name: 'Cali' }).click();
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: 'Cambiar' }).click();
  await page.getByRole('combobox', { name: 'Rol asignado' }).click();
  await page.getByRole('option', { name: 'Recursos Humanos' }).click();
  await page.getByRole('button', { name: 'Guardar rol' }).click();
  await expect(page.getByText('Hojas de vida, nómina y ausencias.')).toBeVisible();
  await page.getByRole('button', { name: 'Cancelar' }).last().click();

  const consola = page.getByRole('switch', { name: 'Zoduva' });
  const guardar = page.getByRole('button', { name: 'Guardar accesos' });
  await consola.click();
  // The next save is answered with 500, once. The switch must keep its new position, so that the
  // second press sends the same choice.
  await backend.disturb({ path: '/employees/*', method: 'PUT', status: 500, times: 1 });
  await guardar.click();
  await expect(page.getByText('No fue posible guardar los accesos.')).toBeVisible();
  await expect(consola).toBeChecked();
  await guardar.click();
  await expect(page.getByText('Usuario creado')).toBeVisible();
  await expect(guardar).toBeDisabled();

  // The sites chosen at the start are saved last, after a role change, a failed save and a
  // successful one.
  await page.getByRole('button', { name: /Guardar$/ }).click();
  await expect(page.getByText('Centros de costo actualizados')).toBeVisible();
  const { item } = await (await colleague.get(`employees/${_id}`)).json();
  expect(item).toMatchObject({ master_centros_costo: [{ label: 'Cali - Valle del Cauca' }], accesos_apps: { master: true } });

  // The latest mail with this subject counts. Without one, to is undefined and the comparison with
  // the address fails.
  const { to, code } = (await backend.outbox()).findLast(({ subject }) => subject === 'Su clave temporal') ?? {};
  expect(to).toBe(email);
  const session = await backend.signIn(cedula, code);
  const visitor = await browser.newPage({ baseURL: backend.url });
  await startWith(visitor, session, backend.url);
  await visitor.goto('/empleados');
  // Signing in with the temporary password leads to the change of password, whatever page was
  // asked for.
  await expect(visitor).toHaveURL('/auth/cambiar-clave');
  await visitor.close();
});
