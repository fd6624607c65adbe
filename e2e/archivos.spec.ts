/*
 * Checks that a long PDF is generated while the page still takes input, and that a CSV file keeps
 * its cells as text.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from './console';

/* What workers make and read beside the page, in the optimised console. */
test.use({ person: null, tolerated: /no-existe/ });

test('a long PDF is made while the page goes on answering', async ({ page }) => {
  await page.goto('/piezas');
  const button = page.getByRole('button', { name: 'PDF largo' });
  // Awaited only after the field has been filled, so the typing happens while the file may still
  // be in the making.
  const download = page.waitForEvent('download');
  await button.click();
  await page.getByLabel('Salario').fill('2000000');
  await expect(page.getByText('Valor: 2000000')).toBeVisible();
  const file = readFileSync(await (await download).path());
  expect(file.subarray(0, 5).toString()).toBe('%PDF-');
  // The \b leaves out /Pages, the tree node, and counts single pages; latin1 turns each byte into
  // one character.
  expect(file.toString('latin1').match(/\/Type \/Page\b/g)?.length).toBeGreaterThan(50);
});

test('a spreadsheet is read as it is displayed and as it is', async ({ page }) => {
  await page.goto('/piezas');
  await page
    .getByLabel('Leer una hoja de cálculo')
    .or(page.getByLabel('Hoja de cálculo'))
    .first()
    .setInputFiles({ name: 'unidades.csv', mimeType: 'text/csv', buffer: Buffer.from('Código;Nombre\n0101;"Norte, sede"') });
  await expect(page.getByText('2 filas; la última: 0101 (string) · Norte, sede (string)')).toBeVisible();
});
