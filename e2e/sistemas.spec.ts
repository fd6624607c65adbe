/*
 * Goes through the pages for running the systems: app versions, keys, vulnerability reports,
 * backups and the figures on information security. The tests share two helpers that aim at the
 * dialog opened last, and a tiny PDF that serves as report, support and evidence. Each one
 * registers something under a name of its own and finds its row by that name, so the records of
 * the demo don't get in the way.
 */
import { Locator, Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, test } from './console';

/**
 * The last dialog in the page is taken to be the topmost. The locator is evaluated at each use, so
 * it moves on when a dialog opens or closes.
 */
const dialog = (page: Page): Locator => page.getByRole('dialog').last();
/**
 * Names match in part, and a dialog may have several buttons that fit. Taking the last avoids the
 * error that Playwright raises for more than one match.
 */
const press = (page: Page, name: string): Promise<void> => dialog(page).getByRole('button', { name }).last().click();
/**
 * Little more than the first and last marks of a PDF, enough for an upload but with no page to
 * look at.
 */
const PDF = { name: 'informe.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4\n%%EOF') };

test('a package goes up, is registered and can be downloaded; a new console version is shown at once', async ({ page }) => {
  await page.goto('/versiones');
  await page.getByRole('button', { name: 'Publicar versión' }).click();
  // Rests on the newest version in the demo data: build 47 there makes 48 the proposal. Whoever
  // changes that data has to change both lines.
  await expect(dialog(page)).toContainText('Anterior: 2.4.1 (build 47).');
  await expect(dialog(page).getByLabel('Build number')).toHaveValue('48');
  await dialog(page).getByRole('textbox', { name: 'Versión', exact: true }).fill('2.5.0');
  // Padded to 300,000 bytes, which divided by 1024 is 292.97 and is shown as 293 KB. The empty
  // type is what a browser reports for a file it doesn't know, so the page can't rely on it.
  const apk = { name: 'velaris.apk', mimeType: '', buffer: Buffer.from('PK\x03\x04'.padEnd(300_000)) };
  await dialog(page).locator('input[type=file]').setInputFiles(apk);
  await expect(dialog(page)).toContainText('293 KB listo para subir');
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Publicar versión');
  await expect(page.getByText('La versión se publicó correctamente.')).toBeVisible();
  const row = page.getByRole('row', { name: /2\.5\.0/ });
  // Waited for before the click, or a window that opens at once would be missed.
  const opened = page.waitForEvent('popup');
  await row.getByRole('button', { name: 'Descargar APK' }).click();
  await (await opened).close();

  await page.getByRole('tab', { name: 'Zoduva (Web)' }).click();
  await page.getByRole('button', { name: 'Nueva versión' }).click();
  await dialog(page).getByRole('textbox', { name: 'Versión', exact: true }).fill('0.2.0');
  await press(page, 'Publicar versión');
  await expect(page.getByText('La versión de Zoduva se publicó correctamente.')).toBeVisible();
  await page.locator('.topbar-profile').click();
  // There was no reload since publishing, so the profile menu has to pick up the new number by
  // itself.
  await expect(page.getByText('v0.2.0')).toBeVisible();
});

test('a key is issued, copied and revoked', async ({ page, context }) => {
  // Reading the clipboard back further down needs this permission.
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.goto('/integraciones');
  await page.getByRole('button', { name: 'Emitir credencial' }).click();
  await dialog(page).getByLabel('Nombre de la credencial').fill('Prueba de campo');
  await dialog(page).getByText('Sedes con su ubicación').click();
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Emitir la credencial');
  // Read while the dialog is open, as the key is compared with the clipboard before the dialog is
  // dismissed.
  const key = (await dialog(page).locator('code').first().textContent()) ?? '';
  await press(page, 'Copiar la llave');
  await expect(page.getByText('Llave copiada')).toBeVisible();
  // Compared as a pair, so that a failure shows both the prefix and the copied text.
  expect([key.startsWith('zdv_'), await page.evaluate(() => navigator.clipboard.readText())]).toEqual([true, key]);
  await press(page, 'Ya la guardé');
  const row = page.getByRole('row', { name: /Prueba de campo/ });
  await expect(row).toContainText(/Vigente.*Nunca se ha usado/);
  await row.getByRole('button', { name: 'Revocar' }).click();
  await dialog(page).getByLabel('Motivo').fill('Era una prueba');
  await press(page, 'Revocar');
  await expect(row).toContainText('Revocada');
});

test('an analysis gets its report and its supports, and the report is read in the console', async ({ page }) => {
  await page.goto('/vulnerabilidades');
  await page.getByRole('button', { name: 'Registrar análisis' }).click();
  await dialog(page).getByLabel('Ejecutado por').fill('Equipo de pruebas');
  await dialog(page).locator('input[type=file]').setInputFiles(PDF);
  await expect(dialog(page)).toContainText('informe.pdf');
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Guardar');
  const row = page.getByRole('row', { name: /Equipo de pruebas/ });
  await row.getByRole('button', { name: 'Archivos de soporte' }).click();
  // Two files in one go, alike but for their names, so that removing one by name shows whether the
  // right one stays.
  await dialog(page)
    .locator('input[type=file]')
    .setInputFiles([PDF, { ...PDF, name: 'acta.pdf' }]);
  await expect(page.getByText('Soportes adjuntados')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Eliminar: informe.pdf');
  // The question has the role alertdialog, which a search for dialog doesn't find; the press
  // helper would aim at the window beneath it.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Eliminar' }).click();
  // A list of one pattern also demands exactly one item, so the removed file has to be gone.
  await expect(dialog(page).getByRole('listitem')).toHaveText([/acta\.pdf/]);
  await press(page, 'Cerrar');
  await row.getByRole('button', { name: 'Ver informe en pantalla aparte' }).click();
  await expect(page.getByTitle('Informe de vulnerabilidades')).toBeVisible();
  await page.getByRole('button', { name: 'Volver a la bitácora' }).click();
  await expect(row).toBeVisible();
});

test('a validation done by hand is registered with its evidence, and figures stand on both pages', async ({ page }) => {
  await page.goto('/backups');
  await page.getByRole('button', { name: 'Ver detalle' }).first().click();
  await expect(dialog(page)).toContainText('db_velaris');
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Cerrar');
  await page.getByRole('button', { name: 'Registrar validación' }).click();
  await dialog(page).getByLabel('Alcance').fill('db_prueba');
  await dialog(page).locator('input[type=file]').setInputFiles(PDF);
  await expect(dialog(page)).toContainText('informe.pdf');
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Guardar');
  await expect(page.getByText('Validación registrada')).toBeVisible();
  await page.getByRole('tab', { name: 'Validaciones' }).click();
  // No result was chosen in the form, so "Exitosa" has to come from what it has preset.
  await expect(page.getByRole('row', { name: /db_prueba/ })).toContainText('Exitosa');

  await page.goto('/seguridad-informacion');
  await expect(page.getByText('Última prueba de restauración')).toBeVisible();
  await page.getByRole('tab', { name: 'Copia y restauración' }).click();
  expect(await hindrances(page)).toEqual([]);
});
