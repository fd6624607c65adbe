/*
 * Follows three matters of personnel in separate tests: a missing background check and the terms
 * of a contract, an employment letter and its validations, and a request to talk. The first works
 * through the page alone. The other two use backend.act for what somebody outside the console
 * does, and then look for the result in the console. They differ in how it arrives: the letters
 * are read after a reload, while the request must appear over the live connection.
 */
import { Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, liveConnection, test } from './console';

/**
 * Looked up at each call, so after one dialog closes or another opens it means whichever is last
 * by then.
 */
const dialog = (page: Page) => page.getByRole('dialog').last();

test('what a file lacks is registered with its support, and the contract warns in time', async ({ page }) => {
  test.slow();
  await page.goto('/expediente');
  // Whose check has expired has it in another column.
  const lacking = page.getByRole('row').filter({ has: page.locator('td:nth-child(4)', { hasText: 'Antecedentes: Policía' }) });
  await expect(lacking.first()).toBeVisible();
  // From here on the work is done in the dialog. The row may drop out of the filter once the check
  // is registered, so it is not used again.
  await lacking.first().getByRole('button').click();
  await expect(dialog(page)).toContainText('Sin consulta registrada: Policía');
  expect(await hindrances(page)).toEqual([]);
  // The chooser is awaited before the button is pressed, because it opens as a result of that
  // press.
  const chooser = page.waitForEvent('filechooser');
  await dialog(page).getByRole('button', { name: 'Adjuntar soporte' }).click();
  await (await chooser).setFiles({ name: 'policia.txt', mimeType: 'text/plain', buffer: Buffer.from('Sin antecedentes') });
  // It waits for the file.
  await dialog(page).getByRole('button', { name: 'Registrar consulta' }).click();
  // Without exact this would also match "Sin consulta registrada: Policía", as text is otherwise
  // compared by parts and regardless of case.
  await expect(page.getByText('Consulta registrada', { exact: true })).toBeVisible();
  await expect(dialog(page)).not.toContainText('Sin consulta registrada: Policía');
  await expect(dialog(page).getByRole('link', { name: 'Ver soporte' }).first()).toBeVisible();

  // 61 is the first value beyond the limit of 60 and must be refused; 15 lies within it and is
  // saved by the same button.
  await dialog(page).getByLabel('Período de prueba (días)').fill('61');
  await dialog(page).getByRole('button', { name: 'Guardar plazos' }).click();
  await expect(page.getByText('El período de prueba va de 0 a 60 días.')).toBeVisible();
  await dialog(page).getByLabel('Período de prueba (días)').fill('15');
  await dialog(page).getByRole('button', { name: 'Guardar plazos' }).click();
  await expect(page.getByText('Plazos guardados')).toBeVisible();
  await dialog(page).getByRole('button', { name: 'Cerrar' }).click();

  await page.getByRole('button', { name: 'Plazos de contrato' }).click();
  await expect(page.getByRole('table', { name: 'Vencimientos' })).toContainText('Contrato');
});

test('a letter is issued, and counts who validated it', async ({ page, backend }) => {
  await page.goto('/certificacion-laboral');
  await page.getByRole('combobox', { name: 'Empleado' }).fill('31874520');
  await page.getByRole('option', { name: /31874520/ }).click();
  await page.getByRole('button', { name: 'Generar PDF' }).click();
  const code = page.locator('output');
  // The output is read only once it holds a code, since reading the text doesn't wait for it to be
  // filled.
  await expect(code).toHaveText(/^ZC-/);
  const codigo = (await code.textContent()) ?? '';
  // Stands for one outsider checking the letter; this single call is the 1 expected in the
  // history.
  await backend.act('validar-carta', { codigo });
  await page.reload();
  await page.getByRole('tab', { name: 'Historial' }).click();
  await expect(page.getByRole('row', { name: codigo })).toContainText('Claudia Patricia Ospina Salazar');
  // Cells are counted from 0, so this is the fifth column.
  await expect(page.getByRole('row', { name: codigo }).getByRole('cell').nth(4)).toHaveText('1');
});

test('somebody asks to talk, is called and accompanied to the end', async ({ page, backend }) => {
  test.slow();
  // Set up before the page is opened, so that a connection made while loading is not missed.
  const live = liveConnection(page);
  await page.goto('/bienestar');
  await expect(page.locator('tbody tr').first()).toBeVisible();
  // The request may be sent only when the connection stands. Otherwise it could go by before the
  // page is listening, and the list would not follow.
  await live;
  await backend.act('pedir-hablar', { cedula: '1130245678', mensaje: 'Quisiera hablar con alguien' });
  // The list follows by itself.
  await page.getByRole('button', { name: 'Luis Fernando Patiño Gil' }).click();
  // The page puts the quotation marks around the message; the text sent above has none.
  await expect(dialog(page)).toContainText('«Quisiera hablar con alguien»');
  await dialog(page).getByRole('button', { name: 'Hablé con la persona' }).click();
  await dialog(page).getByRole('button', { name: 'Guardar contacto' }).click();
  await expect(dialog(page)).toContainText('se habló con la persona');
  expect(await hindrances(page)).toEqual([]);
  await dialog(page).getByRole('combobox', { name: '¿Cómo se cierra?' }).click();
  await page.getByRole('option', { name: 'Se resolvió' }).click();
  await dialog(page).getByRole('button', { name: 'Cerrar caso' }).click();
  // Closing a case asks for confirmation, and the closed state is expected only after this second
  // press.
  await page.getByRole('button', { name: 'Sí, cerrar' }).click();
  await expect(page.getByText('Cerrado: Se resolvió')).toBeVisible();
});
