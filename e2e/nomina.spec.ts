/*
 * Covers payroll in two tests. One loads a payroll file, tries it a second time, corrects one
 * person's extra hours and downloads the receipt. The other settles a month, closes it, opens it
 * again and settles it anew, comparing a loan's balance and the net total with the values noted
 * earlier.
 */
import { expect, test } from './console';
import { choose } from './fields';

const K42 = 'demo-backend/areas/nomina/k42-quincena-1.xls';

// The group exists to confine the tolerated 409 to this test; the one below it gets no such
// allowance.
test.describe(() => {
  // The second time is refused.
  test.use({ tolerated: /409/ });

  test('a K42 run is loaded, refused the second time, corrected, and its receipt downloaded', async ({ page }) => {
    await page.goto('/nomina');
    // Goes as far as the confirmation and checks no outcome, because the first call succeeds and
    // the second is refused.
    const cargar = async (): Promise<void> => {
      await page.getByRole('button', { name: 'Cargar nómina' }).click();
      await page.getByRole('dialog').locator('input[type=file]').setInputFiles(K42);
      // Waits until the file has been read; the remaining fields are filled in after that.
      await expect(page.getByRole('dialog')).toContainText('6 empleados');
      await choose(page, 'Sede administrativa', 'Cali');
      await page.getByRole('button', { name: 'Confirmar y guardar' }).click();
    };
    await cargar();
    await expect(page.getByText('6 registros guardados (5 vinculados a empleados).')).toBeVisible();
    const lote = page.getByRole('row', { name: /Diciembre 2026.*231/ });
    // Six people were in the file and five were matched to employees, the same numbers as in the
    // message.
    await expect(lote).toContainText('5 / 6');
    await cargar();
    await expect(page.getByText('Nómina ya cargada')).toBeVisible();
    // The refusal leaves the dialog open, and it would cover the row used next.
    await page.getByRole('dialog').getByRole('button', { name: 'Cancelar' }).click();

    await lote.getByRole('link').click();
    await expect(page.getByText('1 sin registrar')).toBeVisible();
    await page.getByPlaceholder('Buscar por documento o nombre…').fill('patiño');
    const fila = page.getByRole('row', { name: /PATIÑO GIL/ });
    await fila.getByRole('button', { name: 'Editar' }).click();
    await page.getByLabel('Valor de HORAS EXTRA Y RECARGOS').fill('100000');
    const neto = page.getByText(/^Neto a pagar: /);
    // The net amount is worked out anew while typing, before anything is saved; the row must show
    // the same sum afterwards.
    await expect(neto).toHaveText('Neto a pagar: $ 1.954.768');
    await page.getByRole('button', { name: 'Guardar cambios' }).click();
    await expect(fila).toContainText('$ 1.954.768');
    // Starts listening before the click and is awaited after it, as the download could otherwise
    // begin unnoticed.
    const download = page.waitForEvent('download');
    await fila.getByRole('button', { name: 'Descargar recibo' }).click();
    expect((await download).suggestedFilename()).toBe('desprendible_1130245678_Diciembre_2026.pdf');
  });
});

test('a month is settled, closed and opened again: the loans are as they were', async ({ page }) => {
  await page.goto('/liquidacion-nomina');
  const abrir = (tab: string): Promise<void> => page.getByRole('tab', { name: tab, exact: true }).click();
  const saldo = page
    .getByRole('row', { name: /Calamidad doméstica/ })
    .getByRole('cell')
    .nth(4);
  // The balance is noted before settling, as the value to return to at the end.
  await abrir('Préstamos y descuentos');
  const antes = (await saldo.textContent()) ?? '';
  await abrir('Mes');
  await page.getByRole('button', { name: /Liquidar \S+ \d{4}/ }).click();
  await expect(page.getByText('Mes liquidado')).toBeVisible();
  const neto = page.locator('mv-figure-card', { hasText: 'Neto a pagar' });
  const total = await neto.textContent();
  await page.getByRole('button', { name: 'Cerrar y publicar desprendibles' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cerrar el mes' }).click();
  await expect(page.getByRole('button', { name: 'Volver a abrir' })).toBeVisible();
  await abrir('Préstamos y descuentos');
  // Closing the month is what takes the instalment off the loan, so the balance must have moved.
  await expect(saldo).not.toHaveText(antes);
  await abrir('Mes');
  await page.getByRole('button', { name: 'Volver a abrir' }).click();
  // The button on the page and the one that confirms have the same name; the role of the question
  // tells them apart.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Volver a abrir' }).click();
  await page.getByRole('button', { name: 'Volver a liquidar' }).click();
  await expect(page.getByText('Volvió a liquidar el mes')).toBeVisible();
  // Settling again from the same data must give the same net total.
  await expect(neto).toHaveText(total ?? '');
  await abrir('Préstamos y descuentos');
  // The month is settled again but not closed, so the balance must be back where it began.
  await expect(saldo).toHaveText(antes);
});
