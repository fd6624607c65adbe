/*
 * Covers the work on tenders: keeping one by hand until it is lost, searching for new ones, and
 * reading the market and the annual plan. The first test creates its own tender and finds it again
 * by search. The second starts a search that goes on in the background and reads its progress from
 * the dialog. The third looks up a competitor through a table and then imports a one-line plan on
 * another page.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';
import { dialog } from './fields';

const GERENTE = '38562917';

// A state that asks for its reason is refused without one.
test.use({ person: GERENTE, tolerated: /422/ });

test('a tender is written down, followed, prepared, and lost with its reason', async ({ page }) => {
  await page.goto('/licitaciones');
  await page.getByRole('button', { name: 'Nueva licitación' }).click();
  await dialog(page).getByLabel('Nombre / objeto').fill('Vigilancia del muelle ocho');
  await dialog(page).getByRole('button', { name: 'Crear' }).click();
  // The search is for part of the name, "muelle ocho", and needs Enter to start.
  await page.getByLabel('Buscar…').fill('muelle ocho');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Ver Vigilancia del muelle ocho' }).click();
  await dialog(page).getByRole('button', { name: 'Hacer seguimiento' }).click();
  const poliza = dialog(page).getByRole('checkbox', { name: /póliza/ });
  // A plain click followed by a repeated check leaves time for a box that is ticked with a delay;
  // check() would demand the new state at once.
  await poliza.click();
  await expect(poliza).toBeChecked();
  expect(await hindrances(page)).toEqual([]);
  await dialog(page).getByRole('combobox', { name: 'Estado:' }).click();
  await page.getByRole('option', { name: 'Perdida' }).click();
  // Pressed without a reason first. The server's refusal is what the tolerated 422 is for, and the
  // dialog must keep the chosen state for the second attempt.
  await dialog(page).getByRole('button', { name: 'Cambiar' }).click();
  await expect(page.getByText('Escriba el motivo')).toBeVisible();
  await dialog(page).getByLabel('Motivo').fill('Precio');
  await dialog(page).getByRole('button', { name: 'Cambiar' }).click();
  // State and reason are read together, which shows that the second attempt stored both.
  await expect(dialog(page)).toContainText('Estado: Perdida · Precio');
});

test('a search brings new tenders, and says so when it ends', async ({ page }) => {
  await page.goto('/licitaciones');
  await page.getByRole('button', { name: 'Perfiles de búsqueda' }).click();
  await expect(dialog(page)).toContainText('Vigilancia suroccidente');
  expect(await hindrances(page)).toEqual([]);
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'SECOP II' }).click();
  await dialog(page).getByRole('button', { name: 'Buscar procesos ahora' }).click();
  // The running state must be seen first. Otherwise the wait for its disappearance below would be
  // satisfied before the search had begun.
  await expect(dialog(page)).toContainText('Buscando en SECOP II…');
  expect(await hindrances(page)).toEqual([]);
  // The search may take longer than an assertion normally waits, so this one gets 30 seconds.
  await expect(dialog(page)).not.toContainText('Buscando en SECOP II…', { timeout: 30_000 });
  // The comma and the space before the digit keep a number like 12 from passing as 2; no new
  // tender, or only one, fails as well.
  await expect(dialog(page)).toContainText(/Procesos: .* leídos, [2-5] nuevos/);
});

test('the market leads from a contract to who holds it, and a plan is imported', async ({ page }) => {
  await page.goto('/licitaciones/mercado');
  await page.getByRole('tab', { name: 'Competidores' }).click();
  // The name is pressed inside the table, as it may also stand elsewhere on the page.
  await page.getByRole('table', { name: 'Competidores' }).getByRole('button', { name: 'Vigilancia Cordillera Ltda' }).click();
  await expect(dialog(page)).toContainText('Entidades que más le contratan');
  expect(await hindrances(page)).toEqual([]);

  await page.goto('/plan-anual');
  // One header line and one record, separated by semicolons. The points in 1.500.000 separate
  // thousands and must be read that way to give $ 1.500.000 in the table.
  const buffer = Buffer.from('Entidad;Descripción;Mes;Valor\nPuerto de Prueba;Vigilancia del muelle;Marzo;1.500.000', 'utf8');
  await page.locator('input[type=file]').setInputFiles({ name: 'plan.csv', mimeType: 'text/csv', buffer });
  await expect(page.getByText('1 registros nuevos')).toBeVisible();
  await expect(page.getByRole('row', { name: /Puerto de Prueba/ })).toContainText('$ 1.500.000');
});
