/*
 * Changes settings in the console and checks that the effect reaches other places: the employee
 * form, a role edited at the same time by somebody else, and the backend's outbox. The small
 * helpers open a section, wait for a message or read the offered insurers. What the tests store
 * goes into a backend shared by the worker, so names are chosen that the demo data should not hold
 * yet, and the role is deleted at the end.
 */
import { Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, test } from './console';

const dialog = (page: Page) => page.getByRole('dialog').last();
const list = (page: Page, name: string) =>
  page.getByRole('navigation', { name: 'Secciones de configuración' }).getByRole('button', { name }).click();
/**
 * Earlier messages with the same text may still be on screen, so the last one is awaited.
 */
const told = (page: Page, text: string) => expect(page.getByText(text).last()).toBeVisible();

/** The insurers that the form of the first employee offers. */
async function insurers(page: Page): Promise<string[]> {
  await page.getByRole('button', { name: 'Acciones' }).first().click();
  await page.getByRole('menuitem', { name: 'Editar' }).click();
  await page.getByRole('tab', { name: 'Seg. social' }).click();
  await dialog(page).getByLabel('EPS', { exact: true }).click();
  // allTextContents does not wait; without this line it could return an empty list while the
  // options are still loading.
  await expect(page.getByRole('option').first()).toBeVisible();
  const names = await page.getByRole('option').allTextContents();
  // Escape closes the options, and "Cancelar" then leaves the employee unchanged. Waiting until no
  // dialog is left frees the page for the caller's next click.
  await page.keyboard.press('Escape');
  await dialog(page).getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  return names.map((name) => name.trim());
}

test('a new city gets its cost centre, and employees are offered an insurer as soon as it is there', async ({ page }) => {
  await page.goto('/empleados');
  // Besides proving that the name is new, this makes the form load its insurers once. The same
  // call at the end thus shows that a list already loaded is brought up to date.
  expect(await insurers(page)).not.toContain('EPS Farallones');

  await page.getByRole('button', { name: 'Configuración' }).first().click();
  await page.getByRole('link', { name: 'Catálogos' }).click();
  await list(page, 'Centros de costos');
  // Waits until the cost centres have loaded without the new city, so that offering it later needs
  // fresh data.
  await expect(page.getByText('Cali - Valle del Cauca')).toBeVisible();
  await list(page, 'Ciudades');
  await page.getByRole('button', { name: 'Nueva' }).click();
  await dialog(page).getByLabel('Municipio').fill('Guapi');
  await dialog(page).getByLabel('Departamento').fill('Cauca');
  expect(await hindrances(page)).toEqual([]);
  await page.keyboard.press('Enter');
  await told(page, 'Creado.');
  await list(page, 'Centros de costos');
  // Typed key by key, since the search reacts to typing; lower case shows that capitals make no
  // difference.
  await page.getByRole('combobox', { name: 'Ciudad' }).pressSequentially('guapi');
  await page.getByRole('option', { name: 'Guapi - Cauca' }).click();
  await page.getByRole('button', { name: 'Agregar' }).click();
  await expect(page.getByRole('cell', { name: 'Guapi - Cauca', exact: true })).toBeVisible();

  await list(page, 'Seguridad Social');
  await page.getByRole('button', { name: 'Nueva' }).click();
  await dialog(page).getByLabel('Nombre').fill('EPS Farallones');
  await dialog(page).getByRole('button', { name: 'Crear' }).click();
  await expect(page.getByRole('cell', { name: 'EPS Farallones', exact: true })).toBeVisible();

  // Without loading the console anew.
  await page.goBack();
  expect(await insurers(page)).toContain('EPS Farallones');
});

test('whoever deletes a tip by keyboard goes on at the next one', async ({ page }) => {
  await page.goto('/tips');
  const buttons = page.getByRole('button', { name: /^Eliminar/ });
  await expect(buttons.first()).toBeVisible();
  const count = await buttons.count();
  await buttons.first().press('Enter');
  const yes = page.getByRole('alertdialog').getByRole('button', { name: 'Sí' });
  await expect(yes).toBeVisible();
  // At first a question is only read.
  await expect(async () => {
    if (await yes.isVisible()) await yes.press('Enter', { timeout: 1000 });
    await expect(yes).toBeHidden({ timeout: 500 });
  }).toPass();
  // One fewer, although Enter may have been pressed several times. The next tip has moved up to
  // first place, where the focus must be.
  await expect(buttons).toHaveCount(count - 1);
  await expect(buttons.first()).toBeFocused();
});

test('a role keeps what one administrator takes from it while another gives it something', async ({ page, backend, playwright }) => {
  const { accessToken } = await backend.signIn();
  const other = await playwright.request.newContext({
    baseURL: `${backend.url}/api/v1/`,
    extraHTTPHeaders: { Authorization: `Bearer ${accessToken ?? ''}` },
  });
  const body = { name: 'Aprendiz', slug: 'aprendiz', scope: 'master', permissions: ['sos.read', 'tips.read'] };
  const { item } = await (await other.post('roles', { data: body })).json();

  await page.goto('/roles-permisos');
  await page.getByRole('button', { name: /Aprendiz/ }).click();
  await page.getByTitle('tips.create', { exact: true }).click();
  // Takes away "sos.read" behind the open page, which still shows it as granted. Saving must send
  // only the change made there: storing the page's whole set would bring "sos.read" back. The
  // result is what is left here plus "tips.create".
  await other.put(`roles/${item._id}`, { data: { permissions: ['tips.read'] } });
  await page.getByRole('button', { name: 'Guardar permisos' }).click();
  await told(page, 'Permisos actualizados.');
  await expect(page.getByTitle('sos.read', { exact: true }).getByRole('checkbox')).not.toBeChecked();
  const stored = await (await other.get(`roles/${item._id}`)).json();
  expect(stored.item.permissions).toEqual(['tips.read', 'tips.create']);

  await other.delete(`roles/${item._id}`);
  await other.dispose();
});

test('a tip reaches the phones once, and a notification whose answer got lost is still there', async ({ page, backend }) => {
  await page.goto('/tips');
  await page.getByRole('button', { name: 'Nuevo tip' }).click();
  await dialog(page).getByLabel('Título').fill('Chaleco reflectivo');
  await dialog(page).locator('.ql-editor').pressSequentially('Úselo de noche.');
  expect(await hindrances(page)).toEqual([]);
  await dialog(page).getByRole('button', { name: 'Crear tip' }).click();
  await expect(page.getByRole('heading', { name: 'Chaleco reflectivo' })).toBeVisible();
  // Asks the outbox anew at each call and counts pushes by subject, so a tip sent twice would show
  // up as two entries.
  const pushed = async (subject: string) => (await backend.outbox()).filter((sent) => sent.channel === 'push' && sent.subject === subject);
  expect(await pushed('Chaleco reflectivo')).toHaveLength(1);

  await page.getByRole('button', { name: 'Configuración' }).first().click();
  await page.getByRole('link', { name: 'Enviar notificación' }).click();
  await page.getByLabel('Audiencia').click();
  await page.getByRole('option', { name: 'Supervisores', exact: true }).click();
  await page.getByLabel('Título').fill('Vía a Buga cerrada');
  await page.getByLabel('Mensaje').fill('Tomen la ruta por Palmira.');
  // One sending is answered with a refusal although the status is 200, so the console has to look
  // at the body. The form must keep its text, because the second press sends it without filling
  // anything in.
  await backend.disturb({ path: '/push/send', status: 200, body: { ok: false }, times: 1 });
  await page.getByRole('button', { name: 'Enviar notificación' }).last().click();
  await told(page, 'El servicio de push rechazó el envío. Revisa la configuración.');
  await page.getByRole('button', { name: 'Enviar notificación' }).last().click();
  await told(page, 'La notificación se envió a la audiencia seleccionada.');
  await expect(page.getByLabel('Mensaje')).toHaveValue('');
  // Comparing with a list of one also checks the length: the failed attempt must not have left a
  // second push.
  expect(await pushed('Vía a Buga cerrada')).toMatchObject([{ to: 'Supervisores', text: 'Tomen la ruta por Palmira.' }]);
});
