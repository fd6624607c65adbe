/*
 * Follows one pistol through its whole life: creation, delivery, a rejected selfie, signing again,
 * validation and return. One page does the work while a second stays open on the weapon list and
 * is never reloaded, so each change of its row has to reach it by itself. The signatures come from
 * backend.act, addressed by the number that the page shows after each record is created. The steps
 * build on one another and can't be reordered.
 */
import { Locator, Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, test } from './console';
import { choose } from './fields';

/**
 * Dialogs can lie on top of each other; the last in the document is taken as the one in front.
 */
const dialog = (page: Page): Locator => page.getByRole('dialog').last();
const press = (page: Page, name: string): Promise<void> => dialog(page).getByRole('button', { name }).last().click();
const tab = (page: Page, name: string): Promise<void> => page.getByRole('tab', { name }).click();

test('a pistol is created, delivered, signed, taken again and returned, and every list says where it is', async ({
  page,
  context,
  backend,
}) => {
  await page.goto('/armamento');
  await page.getByRole('button', { name: 'Nueva arma', exact: true }).click();
  await choose(page, 'Clase', 'Pistola');
  await dialog(page).getByLabel('Marca').fill('Córdova');
  await dialog(page).getByLabel('Serie').fill('E2E-1');
  // Nobody typed this 15: it comes with the choices made so far, and it returns below as the total
  // ammunition of one weapon.
  await expect(dialog(page).getByLabel('Capacidad de carga')).toHaveValue('15');
  await choose(page, 'Centro de costo', 'Cali - Valle del Cauca');
  await press(page, 'Crear arma');
  await expect(page.getByText('Arma creada.')).toBeVisible();

  // Somebody else looks on.
  const other = await context.newPage();
  await other.goto('/armamento');
  await other.getByLabel('Buscar por serie, marca…').fill('E2E-1');
  const row = other.getByRole('row', { name: /E2E-1/ });
  await expect(row).toContainText('Disponible');

  await page.reload();
  await tab(page, 'Asignaciones');
  await page.getByRole('button', { name: 'Nueva asignación' }).click();
  await choose(page, 'Unidad de negocio', 'Ingenio San Carlos');
  await press(page, 'Siguiente');
  await dialog(page).locator('mv-persona-field .p-select').click();
  await page.getByRole('option').first().click();
  await dialog(page).locator('mv-personas-field .p-multiselect').click();
  // The first option was taken for the single person above, so the second and third are chosen
  // here. Together they make the three signatures counted later.
  await page.getByRole('option').nth(1).click();
  await page.getByRole('option').nth(2).click();
  await page.keyboard.press('Escape');
  await choose(page, 'Armas a entregar', 'E2E-1');
  await press(page, 'Siguiente');
  await expect(dialog(page)).toContainText('1 arma · munición total 15');
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Crear y solicitar firmas');
  const created = page.getByText(/Consecutivo ENT-\d+/);
  // The number is made by the backend, so it is read from the message; the signing and the search
  // for the row both need it.
  const numero = /ENT-\d+/.exec((await created.textContent()) ?? '')?.[0] ?? '';
  await expect(row).toContainText(/INGENIO SAN CARLOS.*Asignada/);

  // Everybody signs in the portal; one selfie is no good.
  await backend.act('firmar-armamento', { acta: numero });
  const acta = page.getByRole('row', { name: new RegExp(numero) });
  await expect(acta).toContainText('Aprobación pendiente');
  await acta.getByRole('button').click();
  await dialog(page).getByRole('button', { name: 'Rechazar' }).last().click();
  await dialog(page).getByRole('radio', { name: 'La selfie' }).click();
  await press(page, 'Rechazar y notificar');
  // All three had signed; rejecting one selfie takes away that person's signature and leaves the
  // other two.
  await expect(dialog(page)).toContainText('2 / 3 firmas');
  // Signs for the same record again, which brings it back to waiting for approval.
  await backend.act('firmar-armamento', { acta: numero });
  await press(page, 'Cerrar');
  await expect(acta).toContainText('Aprobación pendiente');
  await acta.getByRole('button').click();
  await dialog(page).locator('mv-firmantes-section').getByRole('button', { name: 'Validar y generar acta' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sí, generar acta' }).click();
  await expect(page.getByText('Los firmantes fueron validados')).toBeVisible();
  await press(page, 'Armamento');
  expect(await hindrances(page)).toEqual([]);
  await press(page, 'Resumen');

  await press(page, 'Registrar devolución');
  await dialog(page).locator('mv-persona-field .p-select').click();
  await page.getByRole('option').first().click();
  // The same label serves twice: the first press opened the form, this one sends it.
  await press(page, 'Registrar devolución');
  const vuelta = /DEV-\d+/.exec((await page.getByText(/Consecutivo DEV-\d+/).textContent()) ?? '')?.[0] ?? '';
  await expect(dialog(page).getByRole('button', { name: 'Registrar devolución' })).toHaveCount(0);
  await press(page, 'Cerrar');
  // Registering the return is not enough: the weapon stays assigned until the return is signed and
  // its signatures are validated.
  await expect(row).toContainText('Asignada');
  await backend.act('firmar-armamento', { acta: vuelta });
  await page
    .getByRole('row', { name: new RegExp(vuelta) })
    .getByRole('button')
    .click();
  await dialog(page).locator('mv-firmantes-section').getByRole('button', { name: 'Validar y generar acta' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sí, generar acta' }).click();
  // Only now does the row show the armoury and a weapon that can be handed out again.
  await expect(row).toContainText(/Armerillo.*Disponible/);
});
