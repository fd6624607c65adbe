/*
 * Checks the employee list from two sides. The first test narrows it by state, page and search,
 * compares the exported workbook with the count on screen, and then clears the filters to get the
 * first count back. The second retires somebody through the API while the list still shows the old
 * state, then edits the name there and expects both changes to stand. Counts and names are read
 * from the page, so neither test relies on a fixed number of employees.
 */
import { read, utils } from '@e965/xlsx';
import { readFileSync } from 'node:fs';
import { expect, test } from './console';

test('finds people by name, filter and page, and exports just those', async ({ page }) => {
  await page.goto('/empleados');
  // The header row has column headers and no cells, so this leaves it out of the counts.
  const rows = page.getByRole('row').filter({ has: page.getByRole('cell') });
  const found = page.getByRole('status');
  await expect(found).toHaveText(/^\d+ empleados$/);
  const everybody = (await found.textContent()) ?? '';

  await page.getByRole('combobox', { name: 'Estado' }).click();
  await page.getByRole('option', { name: 'Inactivos' }).click();
  await expect(rows.getByText('Activo', { exact: true })).toHaveCount(0);
  const first = await rows.first().textContent();
  await page.getByRole('button', { name: 'Siguiente Página' }).click();
  // The comparison is repeated until the second page has replaced the first, so no separate wait
  // is needed.
  await expect(rows.first()).not.toHaveText(first ?? '');

  // A search leads back to the first page.
  await page.getByRole('searchbox').fill('maria');
  await expect(rows.filter({ hasNotText: /mar[ií]a/i })).toHaveCount(0);
  // parseInt stops at the first character that is no digit: "12 empleados" gives 12. The check
  // that follows matters because an empty list would also satisfy the count of 0 above.
  const total = parseInt((await found.textContent()) ?? '');
  expect(total).toBeGreaterThan(0);

  // Waiting starts before the click; a download that began earlier would be missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Exportar Excel' }).click();
  const { Sheets } = read(readFileSync(await (await download).path()));
  const people = utils.sheet_to_json<Record<string, string>>(Sheets['Empleados']!);
  // One comparison covers both the number of rows and the distinct states: 7 people, all retired,
  // give [7, 'inactivo'], and a second state would add an element.
  expect([people.length, ...new Set(people.map(({ Estado }) => Estado))]).toEqual([total, 'inactivo']);
  expect(people.filter(({ Nombres = '' }) => !/mar[ií]a/i.test(Nombres))).toEqual([]);

  await page.getByRole('button', { name: 'Limpiar filtros' }).click();
  await expect(found).toHaveText(everybody);
});

test('edits the person as stored now: whoever was retired meanwhile stays so', async ({ page, colleague }) => {
  await page.goto('/empleados');
  const row = page.getByRole('row').filter({ hasText: 'Activo' }).first();
  const cedula = /\d{6,}/.exec((await row.textContent()) ?? '')?.[0] ?? '';
  // Found by number, since the name and the state in the row both change below.
  const person = page.getByRole('row').filter({ hasText: cedula });

  const { items } = await (await colleague.get('employees', { params: { search: cedula } })).json();
  const [contrato] = items[0].contratos;
  const data = { ...contrato, fecha_retiro: new Date().toISOString(), motivo_retiro: 'RENUNCIA' };
  await colleague.put(`employees/${items[0]._id}/contratos/${contrato._id}`, { data });

  await person.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Editar' }).click();
  const form = page.getByRole('dialog');
  await form.getByLabel('Nombres').fill('Ana Sofía');
  await form.getByRole('button', { name: 'Guardar Personal' }).click();
  await expect(person).toContainText('Ana Sofía');
  // The page was loaded before the retirement; saving a name from it must not bring the old state
  // back.
  await expect(person).toContainText('Inactivo');
});
