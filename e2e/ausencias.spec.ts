/*
 * Takes one employee's leave through the console, against the demo backend that the tests of a
 * worker share. The vacation test starts from a request made by the backend, then dates, approves
 * and annuls it, comparing the balance with the figure read at the start. The sick-leave test
 * registers a leave, moves its end date and uploads its support on another screen. Both find their
 * record again by its start date.
 */
import { Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, test } from './console';
import { choose } from './fields';

/**
 * The last dialog in the document counts as the topmost. The locator is resolved at each use, so
 * the same call follows along when one dialog closes or another opens over it.
 */
const dialog = (page: Page) => page.getByRole('dialog').last();

/** Héctor, coordinator of one cost centre. */
const HECTOR = '94512873';

test('vacations asked for in the portal are approved in the planner, listed, and annulled: the balance is what it was', async ({
  page,
  backend,
}) => {
  await backend.act('ausencia', { cedula: HECTOR });
  await page.goto('/fechas');
  await page.getByLabel('Buscar por nombre o cédula…').first().fill(HECTOR);
  const row = page.getByRole('table', { name: 'Vacaciones' }).getByRole('row', { name: /Arboleda/ });
  const saldo = row.locator('button.cursor-help');
  // Read once, without retrying, and before the approval changes it. The text has to be a bare
  // number: "12,5" would give NaN and spoil both later comparisons.
  const before = Number(await saldo.textContent());

  const pedida = page.getByRole('listitem').filter({ hasText: 'Héctor Fabio Arboleda Mina' });
  await expect(pedida).toContainText('Sin fechas: hay que ponérselas');
  await pedida.getByRole('button', { name: 'Revisar' }).click();
  await dialog(page).getByLabel('Desde').fill('03/02/2031');
  await dialog(page).getByLabel('Hasta (último día)').fill('08/02/2031');
  expect(await hindrances(page)).toEqual([]);
  await dialog(page).getByRole('button', { name: 'Aprobar' }).click();
  await expect(page.getByText('El periodo quedó registrado en el Planificador y ya le descontó los días.')).toBeVisible();
  await expect(dialog(page).getByRole('button', { name: 'Anular' })).toBeVisible();
  await dialog(page).getByRole('button', { name: 'Cerrar' }).click();
  await expect(pedida).toHaveCount(0);
  // 3 to 8 February, both included, are six days. Rounding to cents removes binary residue: 8.45 -
  // 6 gives 2.4499999999999993, which becomes 2.45 as on the screen.
  await expect(saldo).toHaveText(String(Math.round((before - 6) * 100) / 100));

  await row.getByRole('button', { name: 'Historial' }).click();
  const periodo = dialog(page).getByRole('listitem').filter({ hasText: '03 feb 2031 → 08 feb 2031' });
  await periodo.getByRole('button', { name: 'Anular' }).click();
  await page.getByRole('button', { name: 'Sí, anular' }).click();
  // Annulling keeps the period in the history under another label, so the same locator still finds
  // it.
  await expect(periodo).toContainText('Anulada');
  await dialog(page).getByRole('button', { name: 'Cerrar' }).click();
  await expect(saldo).toHaveText(String(before));

  await page.goto('/ausencias');
  await page.getByLabel('Buscar empleado').fill(HECTOR);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('row').filter({ hasText: '03 feb 2031' })).toContainText('Anulada');
});

test('a sick leave is registered, corrected, and gets the support that it lacks', async ({ page }) => {
  await page.goto('/ausencias');
  await page.getByRole('button', { name: 'Nueva ausencia' }).click();
  await dialog(page).getByLabel('Empleado').fill(HECTOR);
  await page.getByRole('option', { name: HECTOR }).click();
  await choose(page, 'Tipo', 'Incapacidad');
  await choose(page, 'Subtipo', 'Accidente laboral');
  await dialog(page).getByLabel('Fecha inicio').fill('03/03/2031');
  await dialog(page).getByLabel('Fecha fin').fill('04/03/2031');
  await expect(dialog(page)).toContainText('2 días calendario');
  expect(await hindrances(page)).toEqual([]);
  await dialog(page).getByRole('button', { name: 'Registrar' }).click();
  await expect(page.getByText('Ausencia registrada.')).toBeVisible();

  // Keyed on the start date, which the correction leaves alone; a locator on the end date would
  // lose the row after saving.
  const fila = page.getByRole('row').filter({ hasText: '03 mar 2031' });
  await fila.getByRole('button', { name: 'Ver detalle' }).click();
  await dialog(page).getByRole('button', { name: 'Editar' }).click();
  await dialog(page).getByLabel('Fecha fin').fill('05/03/2031');
  await dialog(page).getByRole('button', { name: 'Guardar' }).click();
  await expect(fila).toContainText('05 mar 2031');

  await page.goto('/incapacidades');
  await page.getByLabel('Nombre o cédula').fill(HECTOR);
  await page.keyboard.press('Enter');
  const incapacidad = page.getByRole('row').filter({ hasText: '03 mar 2031' });
  await expect(incapacidad).toContainText('Pendiente');
  const file = { name: 'certificado.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') };
  await incapacidad.locator('input[type=file]').setInputFiles(file);
  await expect(page.getByText('Soporte guardado')).toBeVisible();
  // A leave that has its support drops out of the filtered list, so the filter must go before the
  // row can be read again.
  await page.getByLabel('Solo las que no tienen soporte').uncheck();
  await expect(incapacidad).toContainText('Con soporte');
});
