/*
 * Takes an unconfigured post through the whole of planning: contract, crew, open shifts, and the
 * month in which both appear. The number on the tab for open shifts is the measure throughout: it
 * is read before the post is set up, has to rise afterwards, and has to fall by exactly one when a
 * shift is covered.
 */
import { expect, test } from './console';

test('a new post gets contract and crew, and what these leave open is covered once', async ({ page }) => {
  await page.goto('/programacion');
  const cubrir = page.getByRole('tab', { name: 'Cubrir' });
  // Takes the first digits of the tab's label, and 0 if there are none.
  const abiertos = async (): Promise<number> => Number(/\d+/.exec((await cubrir.textContent()) ?? '')?.[0] ?? 0);
  // Until the label has a digit, abiertos would return 0, and any later count would look like a
  // rise.
  await expect(cubrir).toHaveText(/\d/);
  const antes = await abiertos();

  await page.getByRole('tab', { name: 'Puestos' }).click();
  await page.getByRole('combobox', { name: 'Puestos que se muestran' }).click();
  await page.getByRole('option', { name: 'Sin configurar' }).click();
  const primero = page.getByRole('row').filter({ hasText: 'Sin configurar' }).first().getByRole('button');
  // Read before the click, because dialog, cards and month are all found by this name.
  const puesto = ((await primero.textContent()) ?? '').trim();
  await primero.click();

  const dialog = page.getByRole('dialog', { name: puesto });
  await dialog.getByRole('combobox', { name: 'Rotación del personal' }).click();
  await page.getByRole('option', { name: /^2x2x2/ }).click();
  await dialog.getByRole('button', { name: 'Guardar lo contratado' }).click();
  await expect(dialog).toContainText('pide 3 persona(s)');

  // Nobody of the crews: whoever works in the office has no other post.
  await dialog.getByRole('combobox', { name: 'Agregar titular…' }).fill('patiño gil');
  await page.getByRole('option', { name: /1130245678/ }).click();
  await dialog.getByRole('button', { name: 'Agregar titular' }).click();
  // Pressed at once: the look-up of the name may still be on its way.
  await dialog.getByRole('button', { name: 'Guardar cuadrilla y programar' }).click();
  await expect(page.getByText(/^Programado: \d+ de \d+ turnos cubiertos/)).toBeVisible();
  await expect(dialog.getByRole('list', { name: 'Titulares' })).toContainText('1130245678');
  await dialog.getByRole('button', { name: 'Cerrar' }).last().click();

  await cubrir.click();
  // Counted once more, the list might just be on its way again.
  let conHuecos = 0;
  // The poll keeps its latest reading, so conHuecos is the very count that passed. With 12 before
  // and 15 now, the check below expects 14.
  await expect.poll(async () => (conHuecos = await abiertos())).toBeGreaterThan(antes);
  const tarjetas = page.getByRole('listitem').filter({ has: page.getByRole('heading', { name: puesto }) });
  // The lookahead leaves out buttons that begin with "Asignar a la persona".
  const asignar = tarjetas.getByRole('button', { name: /^Asignar a (?!la persona)/ }).first();
  await asignar.scrollIntoViewIfNeeded();
  // A double click must not assign twice: one notice, and one open shift less.
  await asignar.dblclick();
  await expect(page.getByText('Turno cubierto')).toHaveCount(1);
  await expect.poll(abiertos).toBe(conHuecos - 1);

  await page.getByRole('tab', { name: 'Mes', exact: true }).click();
  await page.getByRole('cell').getByRole('button', { name: puesto, exact: true }).click();
  await expect(page.getByRole('rowheader', { name: /Patiño Gil/ })).toBeVisible();
  await page.getByRole('button', { name: /Patiño Gil/ }).click();
  await expect(page.getByRole('dialog', { name: /Patiño Gil/ })).toContainText(`Titular en ${puesto}`);
});
