/*
 * Drives the training matrix and the meeting calendar through the browser. The matrix test narrows
 * the table by state and then by a name taken from the filtered rows, and exports the result. The
 * meeting test carries one meeting from planning to deletion, finding it by its title in the day
 * view after each change.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';

test('the matrix shows whose course runs out, by state and name, and goes into a workbook', async ({ page }) => {
  await page.goto('/capacitacion');
  const matrix = page.getByRole('region', { name: 'Matriz de capacitación' });
  const names = matrix.getByRole('rowheader');
  await expect(names.first()).toBeVisible();
  await page.getByRole('combobox', { name: 'Estado' }).click();
  await page.getByRole('option', { name: 'Solo vencidos' }).click();
  // Waiting for an expired course first matters: the absence of valid ones on the next line would
  // also hold for an empty table.
  await expect(matrix.getByTitle(/^Vencido/).first()).toBeVisible();
  await expect(matrix.getByTitle(/^Vigente/)).toHaveCount(0);
  const person = (await names.first().locator('span').first().textContent()) ?? '';
  await page.getByPlaceholder('Buscar empleado por nombre').fill(person);
  await expect(names).toHaveCount(1);
  // Listening starts before the click and is awaited after it; a quick download could otherwise be
  // over before anybody waited for it.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Exportar Excel' }).click();
  expect((await download).suggestedFilename()).toMatch(/^matriz-capacitacion-\d{4}-\d\d-\d\d\.xlsx$/);
});

test('a meeting is planned, corrected, cancelled and deleted', async ({ page }) => {
  await page.goto('/reuniones');
  await page.locator('mv-page-header').getByRole('button', { name: 'Nueva reunión' }).click();
  const form = page.getByRole('dialog', { name: 'Nueva reunión interna' });
  await form.getByRole('combobox', { name: 'Tipo de evento' }).click();
  await page.getByRole('option', { name: 'Simulacro' }).click();
  await form.getByLabel('Título').fill('Simulacro de sismo');
  await form.getByRole('combobox', { name: 'Centro de costo' }).click();
  await page.getByRole('option', { name: 'Todos (toda la empresa)' }).click();
  await form.getByRole('radio', { name: 'Selección' }).click();
  await form.getByRole('checkbox').first().check();
  await expect(form.getByText('1 empleado convocado')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);
  await form.getByRole('button', { name: 'Agendar reunión' }).click();
  await expect(form).toHaveCount(0);

  // Names match by substring unless exact, so "Día" could also fit longer button names. No date
  // was filled in, so the meeting is expected on the day that this view opens.
  await page.getByRole('button', { name: 'Día', exact: true }).click();
  const meeting = page.getByRole('region', { name: 'Reuniones por hora' }).getByRole('button', { name: 'Simulacro de sismo' });
  await meeting.click();
  const sheet = page.getByRole('dialog', { name: 'Simulacro de sismo' });
  expect(await hindrances(page)).toEqual([]);
  await sheet.getByRole('button', { name: 'Editar' }).click();
  const edit = page.getByRole('dialog', { name: 'Editar reunión' });
  await edit.getByLabel('Lugar').fill('Parqueadero');
  await edit.getByRole('button', { name: 'Guardar cambios' }).click();
  await expect(meeting).toContainText('Parqueadero');
  await meeting.click();
  await sheet.getByRole('button', { name: 'Cancelar reunión' }).click();
  await expect(sheet).toHaveCount(0);
  // A cancelled meeting stays in the calendar and can still be opened; only deleting it takes it
  // away.
  await meeting.click();
  await sheet.getByRole('button', { name: 'Eliminar' }).click();
  await page.getByRole('button', { name: 'Sí, eliminar' }).click();
  await expect(meeting).toHaveCount(0);
});
