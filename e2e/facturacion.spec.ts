/*
 * Takes a new client from its monthly rate to a paid invoice, and then visits the tabs of the same
 * page for accessibility. The rate and one extra charge are entered first, because generating the
 * month gathers both into the draft. Issuing the draft opens the way to payments, which are made
 * in two parts. The client is created by the test itself, so the amounts follow from what is typed
 * here.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';
import { dialog, press } from './fields';

const GERENTE = '38562917';

// Applies to both tests: the pages are opened as this person instead of the fixture's default.
test.use({ person: GERENTE });

test('a charge is noted, billed with its month, issued and paid', async ({ page }) => {
  await page.goto('/facturacion');
  await page.getByRole('tab', { name: 'Clientes y tarifas' }).click();
  await page.getByRole('button', { name: 'Nuevo cliente' }).click();
  await dialog(page).getByLabel('Razón social').fill('Alfarería Ñuñoa');
  await dialog(page).getByLabel('Concepto').fill('Portería');
  await dialog(page).getByLabel('Valor mensual c/u').fill('1.000.000');
  await press(page, 'Guardar');
  await expect(page.getByRole('row', { name: /Alfarería Ñuñoa/ })).toContainText('$ 1.000.000');

  await page.getByRole('tab', { name: 'Adicionales' }).click();
  await page.getByRole('button', { name: 'Nuevo cobro adicional' }).click();
  await dialog(page).getByLabel('Cliente').click();
  await page.getByRole('option', { name: 'Alfarería Ñuñoa' }).click();
  await dialog(page).getByLabel('Valor unitario (antes de IVA)').fill('200.000');
  await press(page, 'Guardar');
  // The charge has to be pending before the month is generated, for that is what puts it on the
  // draft.
  await expect(page.getByRole('row', { name: /Alfarería Ñuñoa/ })).toContainText('Pendiente');

  await page.getByRole('button', { name: 'Generar el mes' }).click();
  await page.getByRole('button', { name: 'Sí, generar' }).click();
  await page.getByRole('button', { name: 'Abrir borrador de Alfarería Ñuñoa' }).click();
  // 1.000.000 a month and 200.000 extra make 1.200.000 before tax.
  await expect(dialog(page)).toContainText('Subtotal $ 1.200.000');
  expect(await hindrances(page)).toEqual([]);
  // A hand that slips throws away nothing.
  await page.keyboard.press('Escape');
  // Works only if the draft is still open after Escape, so this press is also the check of the
  // step before.
  await press(page, 'Guardar y emitir');
  await page.getByRole('button', { name: 'Sí, emitir' }).click();
  await expect(dialog(page)).toContainText('Sin pagos registrados.');
  // What is left stands in the field at once: the second half of a double click doesn't pay it.
  const pagos = dialog(page).getByRole('button', { name: /^Quitar pago de/ });
  await dialog(page).getByLabel('Valor', { exact: true }).fill('200.000');
  // The first click pays 200.000 and the field then offers 1.022.800, so the whole invoice comes
  // to 1.222.800. If the second click counted as well, there would be two payments and nothing
  // left.
  await dialog(page).getByRole('button', { name: 'Registrar pago' }).dblclick();
  await expect(dialog(page).getByLabel('Valor', { exact: true })).toHaveValue('1.022.800');
  await expect(pagos).toHaveCount(1);
  // Nothing is typed this time: the amount offered is exactly the rest, which turns the state to
  // paid.
  await press(page, 'Registrar pago');
  await expect(dialog(page).locator('mv-state-tag')).toHaveText('pagada');
  await expect(pagos).toHaveCount(2);
});

test('every tab can be used by everybody', async ({ page }) => {
  await page.goto('/facturacion');
  for (const tab of ['Documentos', 'Adicionales', 'Clientes y tarifas', 'Configuración']) {
    await page.getByRole('tab', { name: tab }).click();
    // The contents of a tab are fetched after the click; looked at sooner, a half-empty tab could
    // pass.
    await page.waitForLoadState('networkidle');
    // The tab's name goes along as the message, so a failure in the loop tells where it happened.
    expect(await hindrances(page), tab).toEqual([]);
  }
});
