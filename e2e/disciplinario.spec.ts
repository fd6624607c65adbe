/*
 * Follows one dismissal through the console, from opening the process to the closed contract. The
 * colleague's requests pick a suitable worker beforehand and confirm the result at the end, while
 * everything between goes through the page. The order is fixed: the firm decision opens the
 * retiro, and closing that makes the worker inactive. Accessibility is checked on the way, with
 * the dialogs open.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';

// The backend asks back about the open clearance.
test.use({ tolerated: /422/ });

test('a dismissal: charges, decision, the end of the process and of the contract', async ({ page, colleague }) => {
  // Triples the time allowed, as the whole course runs in a single test.
  test.slow();
  const { items } = (await (await colleague.get('employees?estado=activo&limit=60&sort=apellidos')).json()) as {
    items: { _id: string; cedula: string; nombres: string; accesos_apps?: { master?: boolean } }[];
  };
  const retiros = (await (await colleague.get('retiros')).json()) as { items: { employee_cedula: string }[] };
  // Someone without master access and without a retiro, so that the one opened here is the sole
  // row found by this cedula later. If nobody fits, the test stops at the first use of worker.
  const worker = items.find(
    ({ cedula, accesos_apps }) => !accesos_apps?.master && !retiros.items.some((one) => one.employee_cedula === cedula),
  )!;

  await page.goto('/disciplinario');
  await page.getByRole('button', { name: 'Nuevo proceso' }).click();
  const form = page.getByRole('dialog', { name: 'Abrir proceso disciplinario' });
  await form.getByRole('combobox', { name: 'Trabajador' }).fill(worker.cedula);
  await page.getByRole('option', { name: worker.cedula }).click();
  await form.getByPlaceholder('Qué pasó').fill('Abandonó el puesto a las 5:20 a. m.');
  await form.getByRole('button', { name: 'Abrir proceso' }).click();

  const proceso = page.getByRole('dialog', { name: /^Proceso PD-/ });
  await proceso.getByRole('button', { name: 'Agregar falta' }).click();
  await proceso.getByRole('combobox', { name: 'Norma' }).click();
  await page.getByRole('option', { name: /^69\.4/ }).click();
  await expect(proceso.getByPlaceholder('Descripción de la falta')).toHaveValue(/Abandonar el puesto/);

  // What is being typed stays while evidence arrives.
  await proceso.getByLabel('Lo que manifestó el trabajador (acta)').fill('Dice que tenía una emergencia.');
  await proceso.locator('input[type=file]').setInputFiles({ name: 'minuta.txt', mimeType: 'text/plain', buffer: Buffer.from('5:20') });
  await expect(proceso.getByRole('link', { name: 'minuta.txt' })).toBeVisible();
  await expect(proceso.getByLabel('Lo que manifestó el trabajador (acta)')).toHaveValue('Dice que tenía una emergencia.');
  expect(await hindrances(page)).toEqual([]);

  await proceso.getByRole('combobox', { name: 'Decisión', exact: true }).click();
  await page.getByRole('option', { name: 'Terminación con justa causa' }).click();
  await proceso.getByRole('button', { name: 'Cerrar proceso (decisión en firme)' }).click();
  await page.getByRole('button', { name: 'Sí, cerrar' }).click();
  await expect(page.getByText('Quedó abierto el retiro del trabajador')).toBeVisible();
  // Once the process is closed the decision can no longer be saved, so its button must be gone.
  await expect(proceso.getByRole('button', { name: 'Guardar decisión' })).toHaveCount(0);

  await page.goto('/retiros');
  await page.getByRole('row', { name: worker.cedula }).getByRole('button').click();
  const retiro = page.getByRole('dialog');
  // The facts typed when the process was opened have to arrive here without being entered again.
  await expect(retiro.getByLabel('Hechos y causal')).toHaveValue(/Abandonó el puesto/);
  expect(await hindrances(page)).toEqual([]);
  // The first attempt does not close it: the page names the uniforms still open and asks, and the
  // second button closes it regardless.
  await retiro.getByRole('button', { name: 'Cerrar retiro' }).click();
  await expect(page.getByText('Uniformes y dotación').last()).toBeVisible();
  await page.getByRole('button', { name: 'Cerrar de todas formas' }).click();
  await expect(retiro.getByText('Cerrado por')).toBeVisible();

  const { item } = (await (await colleague.get(`employees/${worker._id}`)).json()) as { item: { estado: string } };
  expect(item.estado).toBe('inactivo');
});
