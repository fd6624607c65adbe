/*
 * Follows requests and surveys through both of their sides: the person outside who fills in a
 * form, and the desk that works on what comes in. The first test keeps two browser contexts open
 * at once and passes the request number from phone to desk and the survey link back, so its steps
 * can't be reordered. The second stays in the console, from scheduling a survey to exporting the
 * answers.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';

test('a complaint filed on a phone is answered at the desk, followed, and rated once', async ({ page, browser, backend }) => {
  // A context of its own shares neither cookies nor storage with that of the desk's page, so the
  // phone is a visitor apart.
  const phone = await browser.newContext({
    baseURL: backend.url,
    viewport: { width: 390, height: 844 },
    locale: 'es-CO',
    timezoneId: 'America/Bogota',
  });
  const outside = await phone.newPage();
  await outside.goto('/pqrs/radicar');
  await outside.getByLabel('Tipo de solicitud').selectOption('Queja');
  await outside.getByLabel('Usted es').selectOption('Cliente');
  await outside.getByLabel('Describa su solicitud').fill('Nadie abrió la puerta en toda la noche.');
  await outside.getByLabel('Nombre completo').fill('María D’Angelo');
  await outside.getByLabel('Número de documento').fill('1.234.567');
  await outside.getByLabel('Teléfono o celular').fill('315 555 0101');
  await outside.getByLabel('¿Cómo prefiere').selectOption('Por teléfono');
  await outside.getByLabel('Autorizo').check();

  await page.goto('/pqrs');
  // The list has to be loaded before the complaint is filed. Otherwise its first load might
  // already contain the new entry, and nothing would show that it arrives by itself.
  await expect(page.getByRole('row')).not.toHaveCount(0);
  await outside.getByRole('button', { name: 'Radicar solicitud' }).click();
  // The number shown on the phone is the key for the rest: the desk finds button, sheet and row by
  // it.
  const number = (await outside.getByText(/^PQRS-\d{4}-\d{5}$/).textContent()) ?? '';

  // It arrives by itself.
  await page.getByRole('button', { name: number }).click();
  const sheet = page.getByRole('dialog', { name: number });
  await sheet.getByLabel('Respuesta').fill('Cambiamos al guarda de ese turno.');
  expect(await hindrances(page)).toEqual([]);
  await sheet.getByRole('button', { name: 'Guardar' }).click();
  await expect(sheet.getByText('Respondida por')).toBeVisible();
  await sheet.getByRole('button', { name: 'Enlace de encuesta' }).click();
  const link = await sheet.getByRole('link').getAttribute('href');

  await outside.getByRole('link', { name: 'Consultar mi solicitud' }).click();
  // Filed as 1.234.567 and asked for as 1234567: both spellings have to lead to the same request.
  await outside.getByLabel('Número de documento').fill('1234567');
  await outside.getByRole('button', { name: 'Consultar' }).click();
  await expect(outside.getByText('Cambiamos al guarda de ese turno.')).toBeVisible();

  // Just the path is taken, so the phone's baseURL decides the host. A missing link makes new URL
  // throw, which ends the test here.
  await outside.goto(new URL(link ?? '').pathname);
  await outside.getByRole('radio', { name: '4 de 5: Buena' }).click();
  await outside.getByRole('button', { name: 'Enviar calificación' }).click();
  await expect(outside.getByText('Gracias por su calificación')).toBeVisible();
  // Only a fresh load shows that the rating was stored, not merely remembered by the open page.
  await outside.reload();
  await expect(outside.getByText('Esta encuesta ya fue respondida')).toBeVisible();
  await phone.close();

  await sheet.getByRole('button', { name: 'Cerrar' }).click();
  // The desk's page was never reloaded, so the rating has to reach the row while it is open.
  await expect(page.getByRole('row', { name: number })).toContainText('★ 4');
});

test('a client survey is scheduled, its link handed out, and the answers are read', async ({ page }) => {
  await page.goto('/encuestas');
  await page.getByRole('button', { name: 'Programar encuesta' }).click();
  const dialog = page.getByRole('dialog', { name: 'Nueva programación' });
  await dialog.getByRole('combobox', { name: 'Unidad de Negocio' }).click();
  await page.getByRole('option').first().click();
  await dialog.getByLabel('Email').fill('nueva@cliente.example');
  expect(await hindrances(page)).toEqual([]);
  await dialog.getByRole('button', { name: 'Programar' }).click();
  await expect(page.getByText('Programación guardada.')).toBeVisible();

  await page.getByPlaceholder('Buscar UN…').fill('nueva@cliente');
  const row = page.getByRole('row', { name: 'nueva@cliente.example' });
  // The header and the one match. Waiting for this makes sure that the filter has been applied
  // before the row's menu is opened.
  await expect(page.getByRole('row')).toHaveCount(2);
  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByText('Generar URL pública').click();
  await expect(page.getByText(/\/responder\/[\w-]{32}/)).toBeVisible();

  await page.getByRole('tab', { name: 'Respuestas' }).click();
  await page.getByRole('tabpanel', { name: 'Respuestas' }).getByRole('button', { name: 'Acciones' }).first().click();
  await page.getByText('Ver respuestas').click();
  await expect(page.getByRole('dialog', { name: 'Detalle de respuesta' }).getByText('/ 100')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);
  await page.keyboard.press('Escape');
  // The wait begins before the click, since a download that starts at once would otherwise go
  // unnoticed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Exportar Excel' }).click();
  expect((await download).suggestedFilename()).toMatch(/^encuestas-\d{4}-\d\d-\d\d\.xlsx$/);
});
