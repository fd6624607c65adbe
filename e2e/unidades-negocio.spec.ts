/*
 * Tests the management of sites: creating one with its fence and equipment, editing one while a
 * colleague writes to it, and making a QR code that can be read back. The two helpers find a
 * site's row and open an action from its menu, which is how the tests reach an existing site. The
 * second test speaks to the API directly as another person, so that the backend changes behind an
 * open form. The third feeds the downloaded picture to the page's own reader.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './console';

const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });

/**
 * Types the name first and then opens the menu in the row that contains it. The click waits for
 * such a row, so it needs no pause of its own, but the name must fit a single row.
 */
async function choose(page: Page, name: string, action: string): Promise<void> {
  await page.getByRole('searchbox').first().fill(name);
  await row(page, name)
    .getByRole('button', { name: /Acciones/ })
    .click();
  await page.getByRole('menuitem', { name: action }).click();
}

test('a new site is found by its address, and gets its fence, code and plates', async ({ page }) => {
  await page.goto('/unidades-negocio');
  await page.getByRole('button', { name: 'Nueva UN' }).click();
  const form = page.getByRole('dialog');
  await form.getByLabel('Nombre').fill('Torre del Reloj');
  await form.getByRole('tab', { name: 'Ubicación' }).click();
  await form.getByRole('combobox', { name: 'Buscar dirección' }).fill('plaza de caycedo');
  await page.getByRole('option', { name: /Plaza de Caycedo/ }).click();
  // The picked address must have moved the position of the site, which the form shows with six
  // decimals.
  await expect(form.getByText('3.451700 , -76.531900')).toBeVisible();

  await form.getByRole('tab', { name: 'Intendencia' }).click();
  await form.getByRole('button', { name: 'Agregar elemento' }).click();
  await form.getByRole('combobox', { name: 'Elemento' }).click();
  await page.getByRole('option', { name: 'Linterna' }).click();
  await form.getByRole('combobox', { name: 'Quién lo entregó' }).fill('maría');
  await page.getByRole('option').first().click();
  await form.getByLabel('Fecha de entrega').fill('01/02/2026');

  // Nobody forgets the fence: it is drawn, or taken away on purpose.
  await form.getByRole('button', { name: 'Crear UN' }).click();
  await expect(page.getByText('Geocerca incompleta')).toBeVisible();
  await form.getByRole('button', { name: 'Dibujar geocerca' }).click();
  // The box is measured once the drawing has begun, because the clicks below need positions on the
  // screen. It would be null for an editor that is not visible, and the test would then fail here.
  const { x, y, width, height } = (await form.locator('mv-geofence-editor').boundingBox())!;
  // The corners are shares of the editor's size, so they fit any layout. In an editor 500 wide
  // that begins at x 100, a share of 0.4 is clicked at 300. Three corners make the fence of three
  // vertices that the site's file must report.
  for (const [right, down] of [
    [0.4, 0.4],
    [0.6, 0.4],
    [0.6, 0.7],
  ] as const) {
    // Too early, it takes nothing of the drawing away.
    if (down === 0.7) await form.getByRole('button', { name: 'Crear UN' }).click();
    await page.mouse.click(x + width * right, y + height * down, { delay: 50 });
    await page.waitForTimeout(300);
  }
  // The polygon was never ended by its last click: saving ends it.
  await form.getByRole('button', { name: 'Crear UN' }).click();
  await expect(form).toBeHidden();

  await choose(page, 'Torre del Reloj', 'Hoja de vida UN');
  const file = page.getByRole('dialog');
  await expect(file.getByText('Geocerca con 3 vértices.')).toBeVisible();
  await file.getByRole('tab', { name: 'Intendencia' }).click();
  // The one piece of equipment has received a code: the site's number, then 01.
  await expect(file.getByText(/^UN-\d+-01$/)).toBeVisible();
});

test('two people who have the same site open both keep what they wrote', async ({ page, backend, playwright }) => {
  // A second person signs in and gets an API client with their own token. Answers with an error
  // status make its calls throw, so a colleague's change that did not arrive cannot go unnoticed.
  const { accessToken } = await backend.signIn('29743186');
  const colleague = await playwright.request.newContext({
    baseURL: `${backend.url}/api/v1/`,
    extraHTTPHeaders: { Authorization: `Bearer ${accessToken ?? ''}` },
    failOnStatusCode: true,
  });
  await page.goto('/unidades-negocio');
  await choose(page, 'Hospital San Rafael', 'Editar');
  const form = page.getByRole('dialog');
  await form.getByRole('tab', { name: 'Cuadrante policía' }).click();
  // Edited but not yet saved when the colleague writes below, so from then on the form holds an
  // older state than the backend.
  await form.getByLabel('Teléfono').first().fill('+57 300 000 1111');

  const { items } = await (await colleague.get('un', { params: { search: 'Hospital San Rafael' } })).json();
  const [{ _id, cuadrante_policia, intendencia }] = items;
  // The colleague adds an entry at the end of the same list in which the form has changed the
  // first phone. This is the case where saving one version over the other would lose something.
  await colleague.put(`un/${_id}`, { data: { cuadrante_policia: [...cuadrante_policia, { descripcion: 'Bomberos', telefono: '119' }] } });
  await colleague.post(`un/${_id}/intendencia/${intendencia[0]._id}/observaciones`, { data: { texto: 'Se le cambió la pila.' } });

  const sent = page.waitForRequest((request) => request.method() === 'PUT');
  await form.getByRole('button', { name: 'Guardar cambios' }).click();
  // Just the edited field may be sent. A copy of the equipment from the open form would be older
  // than the colleague's remark on it.
  expect(Object.keys((await sent).postDataJSON() as object)).toEqual(['cuadrante_policia']);
  await expect(page.getByText('Cambios guardados.')).toBeVisible();

  const { item } = await (await colleague.get(`un/${_id}`)).json();
  const phones = item.cuadrante_policia.map(({ telefono }: { telefono: string }) => telefono);
  // Read back from the backend: the first phone comes from the form, the last phone and the remark
  // from the colleague.
  expect([phones[0], phones.at(-1), item.intendencia[0].observaciones.at(-1).texto]).toEqual([
    '+57 300 000 1111',
    '119',
    'Se le cambió la pila.',
  ]);
  await colleague.dispose();
});

test('a checkpoint’s code is printed, downloaded, and recognised from that picture', async ({ page }) => {
  await page.goto('/unidades-negocio');
  await choose(page, 'Palacio de Justicia', 'Hoja de vida UN');
  await page.getByRole('tab', { name: 'QR' }).click();
  await page.getByRole('button', { name: 'Generar QR' }).click();
  const maker = page.getByRole('dialog', { name: 'Generar nuevo código QR' });
  await maker.getByRole('combobox', { name: 'Tipo' }).click();
  await page.getByRole('option', { name: 'Punto de ronda' }).click();
  await maker.getByLabel('Nombre del punto de ronda').fill('Acceso norte 2');
  await maker.getByText('Generar', { exact: true }).click();

  const download = page.waitForEvent('download');
  await maker.getByRole('button', { name: 'Descargar PNG' }).click();
  const picture = await download;
  // The name is built from the label in lower case with underscores, so "Acceso norte 2" gives
  // acceso_norte_2, followed by six hexadecimal digits.
  expect(picture.suggestedFilename()).toMatch(/^qr_acceso_norte_2_[0-9a-f]{6}\.png$/);
  // As with the download, the listener for the print window is set up before the click that opens
  // it.
  const sheet = page.waitForEvent('popup');
  await maker.getByRole('button', { name: 'Imprimir' }).click();
  await expect((await sheet).getByRole('heading')).toHaveText('Acceso norte 2');
  await maker.getByRole('button', { name: 'Cerrar' }).last().click();

  await page.getByRole('button', { name: 'Decodificar' }).click();
  const reader = page.getByRole('dialog', { name: 'Decodificar QR' });
  // The download is read into memory and handed over as an upload, so the reader gets the very
  // bytes that the page has produced.
  await reader.locator('input[type=file]').setInputFiles({
    name: 'foto.png',
    mimeType: 'image/png',
    buffer: await (await picture.createReadStream()).toArray().then((parts) => Buffer.concat(parts as Buffer[])),
  });
  await expect(reader.getByText('Sí — está en el inventario')).toBeVisible();
  await expect(reader.getByText('Acceso norte 2')).toBeVisible();
});
