/*
 * Takes one new employee through the whole form: a number already in use is corrected, a contract
 * is opened, closed and followed by a second one. A value typed in the contact tab waits unsaved
 * all the while and is checked at the end. The helpers look in the last open dialog, so the same
 * calls work in whichever form lies on top. Requests sent by colleague change the contract while
 * its form is open, which makes the order of the steps matter.
 */
import { Locator, Page } from '@playwright/test';
import { expect, test } from './console';

/** Everything happens in the dialog on top. */
const dialog = (page: Page): Locator => page.getByRole('dialog').last();
/**
 * Without exact, a label would also match longer ones that contain it; the price is that the
 * asterisk of a required field belongs to the name.
 */
const field = (page: Page, name: string): Locator => dialog(page).getByLabel(name, { exact: true });
const press = (page: Page, name: string): Promise<void> => dialog(page).getByRole('button', { name }).click();
const tab = (page: Page, name: string): Promise<void> => page.getByRole('tab', { name }).click();

test('a guard is taken on, leaves and comes back, and nothing typed is lost on the way', async ({ page, colleague }) => {
  await page.goto('/empleados');
  await page.getByRole('button', { name: 'Nuevo empleado' }).click();

  // Somebody has this number already.
  await field(page, 'Cédula *').fill('31874520');
  await field(page, 'Nombres *').fill('Yeison');
  await field(page, 'Apellidos *').fill('Riascos');
  await field(page, 'Lugar nacimiento').pressSequentially('buenav');
  await page.getByRole('option', { name: 'Buenaventura — Valle del Cauca' }).click();
  await press(page, 'Crear y continuar');
  await page.getByRole('button', { name: 'Corregir cédula' }).click();
  await field(page, 'Cédula *').fill('1113654789');
  await press(page, 'Crear y continuar');
  await expect(page.getByText('Editar — Yeison Riascos')).toBeVisible();

  await tab(page, 'Contacto');
  await field(page, 'Barrio').fill('Aguablanca');
  await tab(page, 'Laboral');
  const estado = field(page, 'Estado');
  const contrato = async (fecha: string, valor: string, guardar: string): Promise<void> => {
    await field(page, fecha).fill(valor);
    await press(page, guardar);
  };
  await press(page, 'Nueva vinculación');
  await contrato('Fecha de ingreso *', '01/03/2026', 'Crear vinculación');
  // The form has to be open before the colleague's change is stored. Opened afterwards, it would
  // already show the new salary and the test would prove nothing.
  await press(page, 'Editar');
  // The contract that is being closed gets another salary meanwhile.
  const { items } = await (await colleague.get('employees', { params: { search: '1113654789' } })).json();
  const [{ _id, contratos }] = items;
  // The contract goes back as it was read with one field replaced, so the salary is the only
  // difference.
  await colleague.put(`employees/${_id}/contratos/${contratos[0]._id}`, { data: { ...contratos[0], salario: 1_750_000 } });
  await contrato('Fecha de retiro', '30/06/2026', 'Guardar');
  await expect(estado).toHaveText('Inactivo');
  // The date was saved from a form opened before this salary existed; a save that wrote back the
  // form's older values would have undone it.
  await expect(page.getByText('$ 1.750.000')).toBeVisible();
  await press(page, 'Nueva vinculación');
  await contrato('Fecha de ingreso *', '15/08/2026', 'Crear vinculación');
  await expect(page.getByText('Contratos (2)')).toBeVisible();
  await expect(estado).toHaveText('Activo');

  await tab(page, 'Contacto');
  // Filled before either contract was saved, and not saved itself until the next line.
  await expect(field(page, 'Barrio')).toHaveValue('Aguablanca');
  await press(page, 'Guardar Contacto');
  await expect(page.getByText('Cambios guardados.').last()).toBeVisible();
});
