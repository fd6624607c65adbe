/*
 * Follows the sales work of one signed-in manager, from an imported list of companies to a won
 * contract, and then checks the dialogs, the rate adjustment and the phone layout. In the first
 * test each screen uses what the one before it stored: the import yields the prospect to call, the
 * call yields the opportunity, and the quotation yields the amount expected in the closing
 * message. The other tests rely on the records of the demo company.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';
import { dialog, press } from './fields';

const GERENTE = '38562917';

test.use({ person: GERENTE });

test('a base is imported, dealt and called; who is interested is quoted, sent the proposal and won', async ({ page }) => {
  await page.goto('/comercial/bases');
  await page.getByRole('button', { name: 'Subir base' }).click();
  // In latin1 "Ñ" is the single byte 0xD1, which is not valid UTF-8 here. Finding "Ladrillera
  // Ñuñoa" in the dialog therefore proves that the import copes with this encoding as well as with
  // semicolons.
  const buffer = Buffer.from('Razón social;Teléfono;Ciudad\nLadrillera Ñuñoa;3105550001;Cali\nTorres & Cía;3105550002;Cali', 'latin1');
  await dialog(page).locator('input[type=file]').setInputFiles({ name: 'Ladrilleras.csv', mimeType: 'text/csv', buffer });
  await expect(dialog(page)).toContainText('Ladrillera Ñuñoa');
  await dialog(page).locator('.p-multiselect').click();
  await page.getByRole('option', { name: 'Marcela Victoria Plaza' }).click();
  // Choosing an option leaves a multiple selection open; Escape closes the list before the import
  // is pressed.
  await page.keyboard.press('Escape');
  await press(page, 'Importar');
  await expect(page.getByText('2 prospectos nuevos, 0 repetidos')).toBeVisible();

  await page.goto('/comercial/llamadas');
  await page.getByLabel('Empresa, contacto, teléfono o NIT…').fill('Ladrillera');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Registrar llamada a Ladrillera Ñuñoa' }).click();
  await press(page, 'Interesado');
  await dialog(page).getByLabel('Qué necesita el cliente').fill('Dos porterías');
  await press(page, 'Guardar');
  await expect(page.getByText('Oportunidad creada en el embudo')).toBeVisible();

  await page.goto('/comercial/embudo');
  await page.getByRole('button', { name: /Ladrillera Ñuñoa/ }).click();
  await expect(dialog(page).getByLabel('Necesidad del cliente')).toHaveValue('Dos porterías');
  await press(page, 'Nueva cotización');
  await dialog(page).getByLabel('Cantidad de servicios').fill('2');
  // Leaving the field makes the typed quantity final before the price is read.
  await dialog(page).getByLabel('Cantidad de servicios').blur();
  const precio = dialog(page).locator('mv-servicio-cotizado');
  await expect(precio).toContainText(/× 2 = \$\s[\d.]+/);
  // Takes the amount after "× 2 =" and drops its white space, non-breaking included: "$ 9.800.000"
  // becomes "$9.800.000", the form used in the closing message. The text is read once, so the
  // expectation above has to wait for the price first.
  const total = /× 2 = (\$\s[\d.]+)/.exec(await precio.innerText())?.[1]?.replace(/\s/g, '') ?? '';
  await press(page, 'Guardar cotización');
  await press(page, 'Enviar por correo');
  await dialog(page).getByLabel('Correo del cliente').fill('compras@ladrillera.example');
  await press(page, 'Enviar propuesta con el PDF adjunto');
  await expect(dialog(page)).toContainText('enviada a compras@ladrillera.example');
  await press(page, 'Aceptada');
  // An accepted quotation can no longer be saved. Waiting for the button to go makes sure that the
  // acceptance has arrived before the dialog is closed.
  await expect(dialog(page).getByRole('button', { name: 'Guardar cambios' })).toBeHidden();
  await dialog(page).locator('.p-dialog-footer').getByRole('button', { name: 'Cerrar' }).click();

  await press(page, 'Marcar como ganada');
  await dialog(page).getByLabel('Inicio del servicio').fill('01/02/2027');
  await press(page, 'Confirmar: ganada');
  await expect(page.getByText(`Ladrillera Ñuñoa: ${total} al mes`)).toBeVisible();
  await expect(dialog(page)).toContainText('Ganada el');
});

test('the dialogs can be used by everybody', async ({ page }) => {
  const opened: Record<string, () => Promise<void>> = {
    '/comercial/bases': () => page.getByRole('button', { name: 'Subir base' }).click(),
    '/comercial/llamadas': () =>
      page
        .getByRole('button', { name: /^Registrar llamada/ })
        .first()
        .click(),
    '/comercial/embudo': () =>
      page
        .getByRole('button', { name: /^Colegio Bilingüe/ })
        .first()
        .click(),
    '/comercial/agenda': async () => {
      await page.getByRole('button', { name: 'Clínica San Rafael del Valle' }).first().click();
      await press(page, 'Nueva cotización');
      await expect(dialog(page)).toContainText('Total mensual');
    },
  };
  for (const [path, open] of Object.entries(opened)) {
    await page.goto(path);
    await open();
    // The dialogs may still be loading data when they open; the check should see their final
    // content. Passing the path to the expectation tells which screen failed.
    await page.waitForLoadState('networkidle');
    expect(await hindrances(page), path).toEqual([]);
  }
});

test('rates are raised once, and taken back', async ({ page }) => {
  await page.goto('/comercial/estrategia');
  // The order counts: "Reajuste de tarifas" comes last because the steps after the loop work on
  // that tab.
  for (const tab of ['Campañas', 'Margen', 'Parámetros y costeo', 'Reajuste de tarifas']) {
    await page.getByRole('tab', { name: tab }).click();
    await page.waitForLoadState('networkidle');
    expect(await hindrances(page), tab).toEqual([]);
  }
  await page.getByLabel('Porcentaje').fill('9,54');
  await page.getByRole('button', { name: 'Ver cómo queda' }).click();
  await page.getByRole('button', { name: 'Aplicar a los marcados' }).click();
  await page.getByRole('button', { name: 'Sí, aplicar' }).click();
  await expect(page.getByText('Reajuste aplicado')).toBeVisible();
  await page.getByRole('button', { name: 'Deshacer' }).click();
  await page.getByRole('button', { name: 'Sí, deshacer' }).click();
  // Zero untouched means that no raised rate was left behind, so later tests on the same backend
  // find the old ones.
  await expect(page.getByText(/devueltos, 0 sin tocar/)).toBeVisible();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, isMobile: true });

  test('nothing pushes the list of calls wider than the screen', async ({ page }) => {
    await page.goto('/comercial/llamadas');
    await page
      .getByRole('button', { name: /^Registrar llamada/ })
      .first()
      .click();
    await expect(dialog(page)).toBeVisible();
    // On an emulated phone, content that is too wide makes the browser zoom out and innerWidth
    // grow past 390, so this one number reveals any overflow.
    expect(await page.evaluate(() => innerWidth)).toBe(390);
  });
});
