/*
 * Tests the `/operacion` page. The first test fills in a checklist with one bad answer, which
 * opens a case, and works on that case with a note, a photo, a closing from outside and a
 * reopening. The second changes a round plan and the list of categories and checks that both take
 * effect. The main concern is unsaved text, which must survive both a closed dialog and a refused
 * save.
 */
import { Page } from '@playwright/test';
import { expect, test } from './console';

/**
 * The field is looked for inside the dialog but its options in the whole page, where an open list
 * may be attached. Text matches part of an option's name, and the first match is taken.
 */
const choose = async (page: Page, field: string, option: string | RegExp, nth = 0): Promise<void> => {
  await page.getByRole('dialog').getByRole('combobox', { name: field }).nth(nth).click();
  await page.getByRole('option', { name: option }).first().click();
};

// A 409 is expected when a note meets a case that is closed already. The position is granted and
// fixed, so no prompt appears.
test.use({ tolerated: /409 \(Conflict\)/, permissions: ['geolocation'], geolocation: { latitude: 3.45, longitude: -76.53 } });

test('a finding in a checklist opens a case, which is worked on with a photo, closed and opened again', async ({ page, backend }) => {
  await page.goto('/operacion');
  await page.getByRole('tab', { name: 'Formularios', exact: true }).click();
  await page.getByRole('button', { name: 'Llenar Revisión de puesto' }).click();
  await choose(page, 'Puesto', /Popayán/);
  // This one `No` is the finding; the two answers after it are good, which is why the message
  // counts 1.
  await choose(page, '¿El guarda porta el uniforme completo?', 'No');
  await choose(page, '¿Conoce las consignas del puesto?', 'Sí');
  await choose(page, '¿La minuta está al día?', 'Sí');
  const pad = page.getByLabel('Firma del guarda');
  // The mouse works in window coordinates, so the pad has to be in sight before it is measured.
  await pad.scrollIntoViewIfNeeded();
  const box = (await pad.boundingBox())!;
  await page.mouse.move(box.x + 40, box.y + 40);
  await page.mouse.down();
  await page.mouse.move(box.x + 160, box.y + 90, { steps: 4 });
  await page.mouse.up();
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('1 hallazgo(s), se abrió un caso.')).toBeVisible();

  const respuesta = page.getByRole('table', { name: 'Respuestas' }).getByRole('button', { name: 'Revisión de puesto' }).first();
  await respuesta.click();
  await expect(page.getByRole('dialog').getByRole('img', { name: 'Firma' })).toBeVisible();
  // Set up before the click so that the answer isn't missed. The pattern ends right after the id,
  // which keeps out addresses that go on, such as `/cerrar`.
  const answer = page.waitForResponse(/\/operacion\/casos\/\w+$/);
  await page.getByRole('button', { name: 'Ver el caso' }).click();
  const { item } = (await (await answer).json()) as { item: { _id: string } };
  const caso = page.getByRole('dialog', { name: /^OP-/ });
  await expect(caso).toContainText('¿El guarda porta el uniforme completo?: No');

  await caso.getByLabel('Acción realizada o nota').fill('Se entrega uniforme nuevo');
  await caso.locator('input[type=file]').setInputFiles('demo-backend/samples/novedad-1.jpg');
  await caso.getByRole('button', { name: 'Guardar gestión' }).click();
  await expect(caso.getByRole('listitem').first()).toContainText('Se entrega uniforme nuevo');
  await expect(caso.getByRole('link', { name: 'Abrir la foto 1' })).toBeVisible();
  // A saved note leaves the field empty, so the text looked for later can only be the unsaved one.
  await expect(caso.getByLabel('Acción realizada o nota')).toHaveValue('');

  // A note that isn't saved yet outlives Escape, and a colleague who closes the case meanwhile.
  await caso.getByLabel('Acción realizada o nota').fill('Pendiente de la talla');
  await page.keyboard.press('Escape');
  await expect(caso).toBeHidden();
  await respuesta.click();
  await page.getByRole('button', { name: 'Ver el caso' }).click();
  await expect(caso.getByLabel('Acción realizada o nota')).toHaveValue('Pendiente de la talla');
  const { accessToken } = await backend.signIn();
  // Closes the case by a direct request, so the open dialog knows nothing of it and still offers
  // to save.
  const closed = await page.request.post(`/api/v1/operacion/casos/${item._id}/cerrar`, {
    headers: { Authorization: `Bearer ${accessToken ?? ''}` },
    data: { causa: 'Falsa alarma', texto: 'No era aquí' },
  });
  expect(closed.ok()).toBe(true);
  // The server refuses this save, and the dialog must say so without losing the text.
  await caso.getByRole('button', { name: 'Guardar gestión' }).click();
  await expect(caso).toContainText('Tu nota no se guardó');
  await caso.getByRole('button', { name: 'Reabrir' }).click();
  // Third test of the same note: it was typed before Escape, the foreign closing and the
  // reopening, and is still there.
  await expect(caso.getByLabel('Acción realizada o nota')).toHaveValue('Pendiente de la talla');

  await choose(page, 'Causa', 'Solucionado en sitio');
  await caso.getByLabel('Cómo se resolvió').fill('El guarda quedó con uniforme completo');
  await caso.getByLabel('Se informó al cliente').check();
  await caso.getByRole('button', { name: 'Cerrar caso' }).click();
  // Cause and notice to the client are shown together once the case is closed; reopening it must
  // bring the form back.
  await expect(caso).toContainText('Causa: Solucionado en sitio · Cliente informado: Sí');
  await caso.getByRole('button', { name: 'Reabrir' }).click();
  await expect(caso.getByRole('button', { name: 'Guardar gestión' })).toBeVisible();
});

test('figures, coverage and the rules of the cases are there, and a new category is offered at once', async ({ page }) => {
  await page.goto('/operacion');
  await page.getByRole('tab', { name: 'Análisis' }).click();
  await expect(page.getByRole('heading', { name: 'Novedades por tipo' })).toBeVisible();

  await page.getByRole('tab', { name: 'Cobertura de rondas' }).click();
  await page
    .getByRole('button', { name: /^Plan de rondas de/ })
    .first()
    .click();
  await page.getByLabel('Horarios (texto)').fill('23:00, 03:00');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(page.getByRole('table', { name: 'Cobertura de rondas' })).toContainText('23:00, 03:00');

  await page.getByRole('tab', { name: 'Configuración' }).click();
  const categorias = page.getByLabel('Categorías de los casos (una por línea)');
  // Keeps the existing categories and adds one after an empty line, with spaces around it.
  await categorias.fill(`${await categorias.inputValue()}\n\n  Mascotas `);
  await page.getByRole('button', { name: 'Guardar' }).click();
  // Waits for the saving to finish before the new case is opened, as its list depends on it.
  await expect(page.getByText('Configuración guardada')).toBeVisible();
  await page.getByRole('tab', { name: 'Casos' }).click();
  await page.getByRole('button', { name: 'Nuevo caso' }).click();
  // Choosing is the check: without the new category this would time out. The page wasn't reloaded
  // in between.
  await choose(page, 'Categoría', 'Mascotas');
});
