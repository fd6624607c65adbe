/*
 * Follows pieces of equipment through the pages of `/medios-tecnologicos` against a demo backend.
 * The first test takes one camera from registration through a field report and a numbered job to
 * its closing document, then checks that inventory and history tell the same story. The second
 * loads 300 rows from a CSV file, and plans a visit for one of the pieces created. Both run
 * `hindrances` on the open dialogs and expect an empty list. The steps build on one another, so
 * their order can't be changed.
 */
import { Locator, Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, test } from './console';
import { choose, chooseFrom } from './fields';

/**
 * Takes the last dialog in the document, which is the newest when one lies over another.
 * Confirmations have the role `alertdialog` and aren't found here.
 */
const dialog = (page: Page): Locator => page.getByRole('dialog').last();
/**
 * A name given as text also matches longer names that contain it; of several such buttons the last
 * in the dialog is pressed.
 */
const press = (page: Page, name: string | RegExp): Promise<void> => dialog(page).getByRole('button', { name }).last().click();
const tab = (page: Page, name: string): Promise<void> => page.getByRole('tab', { name }).click();
const PHOTO = {
  name: 'foto.png',
  mimeType: 'image/png',
  buffer: Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64'),
};

test('a camera is registered, reported, repaired and closed with its acta; every list agrees', async ({ page, context, backend }) => {
  await page.goto('/medios-tecnologicos');
  await page.getByRole('button', { name: 'Nuevo equipo' }).click();
  await choose(page, 'Sede', 'Zona Franca');
  await choose(page, 'Sistema', 'CCTV');
  await choose(page, 'Elemento', 'Cámara domo');
  await dialog(page).getByLabel('Código interno').fill('E2E-1');
  await choose(page, 'Estado actual', 'Con falla');
  // Selects what the field holds, so that the typed 90 replaces it instead of being added to it.
  await dialog(page).getByLabel('Cada cuántos días').press('Control+a');
  await page.keyboard.type('90');
  await expect(dialog(page)).toContainText('Próximo: ');
  await dialog(page).locator('input[type=file]').setInputFiles(PHOTO);
  await press(page, 'Crear equipo');
  await expect(page.getByText('E2E-1 quedó guardado.')).toBeVisible();
  const camera = page.getByRole('row', { name: /E2E-1/ });
  // The state and the countdown are matched in one expression, so both must stand in the same row
  // in this order.
  await expect(camera).toContainText(/Con falla.*Faltan 90 días/);

  // The report comes in through the backend, as if sent from elsewhere, before the tab that lists
  // it is opened.
  await backend.act('reporte-medios', { codigo: 'E2E-1', descripcion: 'No graba de noche' });
  await tab(page, 'Reportes de campo');
  // Row 0 is the header, so `nth(1)` is the first report.
  await page.getByRole('row').nth(1).getByRole('button', { name: 'Abrir' }).click();
  await expect(dialog(page)).toContainText('No graba de noche');
  expect(await hindrances(page)).toEqual([]);
  await dialog(page).getByLabel('Técnico o empresa').fill('Redes del Valle');
  await press(page, 'Abrir requerimiento (1)');
  // The number is given out by the server, so it is read from the message and used from here on to
  // find the job's row, whatever its state.
  const numero = /MT-\d+/.exec((await page.getByText(/Quedó como MT-\d+/).textContent()) ?? '')?.[0] ?? '';

  await tab(page, 'Requerimientos');
  const trabajo = page.getByRole('row', { name: new RegExp(numero) });
  // The menu opens from the job's row, but its entries are looked for in the whole page, not
  // inside the row.
  const act = async (action: string): Promise<void> => {
    await trabajo.getByRole('button', { name: /Acciones/ }).click();
    await page.getByRole('menuitem', { name: action }).click();
  };
  await act('Mover a programado');
  await dialog(page).getByLabel('Fecha programada').fill('05/01/2030');
  await press(page, 'Confirmar');
  // 05/01/2030 has to come back as 5 January, which shows that the day is read before the month.
  await expect(trabajo).toContainText(/05 ene 2030.*Programado/);
  await act('Mover a en proceso');
  await press(page, 'Confirmar');
  await expect(trabajo).toContainText('En proceso');

  // A colleague has it open, too, and writes down something else.
  const other = await context.newPage();
  await other.goto('/medios-tecnologicos');
  await tab(other, 'Requerimientos');
  await other
    .getByRole('row', { name: new RegExp(numero) })
    .getByRole('button', { name: /Acciones/ })
    .click();
  await other.getByRole('menuitem', { name: 'Abrir' }).click();
  await act('Abrir');
  await dialog(page).getByLabel('Diagnóstico').fill('Lente con humedad');
  // The region's name picks out one file field among those of the form.
  await dialog(page).getByRole('region', { name: 'Después' }).locator('input[type=file]').setInputFiles(PHOTO);
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Guardar cambios');
  await expect(page.getByText('Requerimiento actualizado')).toBeVisible();
  // The colleague changes only the result. Saving it must not write the stale empty diagnosis over
  // the one just stored; that is checked once the job is closed.
  await choose(other, 'Resultado', 'Quedó operativo');
  await press(other, 'Guardar cambios');
  await expect(other.getByText('Requerimiento actualizado')).toBeVisible();

  await act('Mover a finalizado');
  await press(page, 'Confirmar');
  await expect(trabajo).toContainText('Finalizado');
  await act('Cerrar y generar acta');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cerrar y generar acta' }).click();
  await expect(page.getByText('El acta quedó generada.')).toBeVisible();
  // The link appears in the row only with a finished document behind it, so its address is tested
  // for the ending `.pdf`.
  await expect(trabajo.getByRole('link', { name: 'Ver acta' })).toHaveAttribute('href', /\.pdf$/);
  await act('Abrir');
  // Diagnosis and photo came from the first page, and both outlived the second page's later save.
  await expect(dialog(page).getByLabel('Diagnóstico')).toHaveValue('Lente con humedad');
  await expect(dialog(page).getByRole('region', { name: 'Después' }).getByRole('img')).toHaveCount(1);
  await press(page, 'Cerrar');

  await tab(page, 'Inventario');
  // The camera was registered as `Con falla`; its state has followed the job without anyone
  // editing it.
  await expect(camera).toContainText('Operativo');
  await camera.getByRole('button', { name: 'Hoja de vida' }).click();
  // One entry of the history joins what the two pages wrote separately.
  await expect(dialog(page)).toContainText(/Lente con humedad — Resultado: Quedó operativo/);
  await expect(dialog(page)).toContainText('No graba de noche');
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Cerrar');

  await page.getByLabel('Código, serial, marca, ubicación…').fill('E2E-1');
  await page.keyboard.press('Enter');
  // The header and the one camera that matches.
  await expect(page.getByRole('row')).toHaveCount(2);
  await camera.getByRole('button', { name: /Acciones/ }).click();
  await page.getByRole('menuitem', { name: 'Editar' }).click();
  await expect(dialog(page).getByRole('img', { name: 'Evidencia' })).toHaveCount(1);
  expect(await hindrances(page)).toEqual([]);
});

test('a site is loaded from the filled template', async ({ page }) => {
  await page.goto('/medios-tecnologicos');
  await page.getByRole('button', { name: 'Cargar Excel' }).click();
  await chooseFrom(dialog(page).locator('.p-select'), 'Samanes');
  // The codes start over after 295: indexes 295 to 299 repeat `Ñ-0` to `Ñ-4`, which makes 295
  // pieces created and 5 with a problem. The serials all differ, so only the code clashes.
  const rows = Array.from({ length: 300 }, (_, index) => `cctv;camara_domo;Ñ-${index % 295};Óptima;;358240000000${index}`);
  // An empty row goes in after the first ten. It isn't counted among the 300 read, but it pushes
  // the later rows down by one.
  const text = ['sistema;tipo_elemento;codigo;marca;modelo;serial', ...rows.slice(0, 10), ';;;;;', ...rows.slice(10)].join('\n');
  await dialog(page)
    .locator('input[type=file]')
    .setInputFiles({ name: 'sede.csv', mimeType: 'text/csv', buffer: Buffer.from(text) });
  await expect(dialog(page)).toContainText('sede.csv — 300 filas leídas');
  await press(page, 'Cargar al sistema');
  await expect(page.getByText('295 equipos creados, 5 con problema.')).toBeVisible();
  // With the blank row counted, as in the sheet.
  await expect(dialog(page).getByRole('row').nth(1)).toContainText(/298.*Ñ-0/);
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Cerrar');
  // Index 294 is the last code that isn't a repetition.
  await expect(page.getByRole('row', { name: /Ñ-294/ })).toBeVisible();

  // Its first visit is planned from its row, which leads to a list that nobody has opened yet.
  await page
    .getByRole('row', { name: /Ñ-294/ })
    .getByRole('button', { name: /Acciones/ })
    .click();
  await page.getByRole('menuitem', { name: 'Registrar mantenimiento' }).click();
  await press(page, 'Crear requerimiento');
  await expect(page.getByRole('row', { name: /Cámara domo \(Ñ-294\)/ })).toContainText('Pendiente');

  await page.getByRole('button', { name: 'Catálogo' }).click();
  // The catalogue is keyed by the same `camara_domo` that the file's second column uses.
  await expect(dialog(page).getByLabel('Nombre de camara_domo')).toHaveValue('Cámara domo');
  expect(await hindrances(page)).toEqual([]);
});
