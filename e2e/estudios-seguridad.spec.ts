/*
 * Covers security studies and the orders for a post, both reached from the same page. A study goes
 * from draft to finished and back to draft, with a file, a rated weak point and a printed report
 * on the way. The second test publishes a set of orders and then edits one, which must bring back
 * the notice of unpublished changes. Both call hindrances, which has to return an empty list for
 * the screen as it stands at that moment.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';

test('a study is begun, filled in, finished, printed and opened again', async ({ page }) => {
  await page.goto('/estudios-seguridad');
  await page.getByRole('button', { name: 'Nuevo estudio' }).click();
  await page.getByLabel('…o nombre del sitio (cliente potencial)').fill('Bodega El Faro');
  await page.getByRole('button', { name: 'Crear' }).click();

  const study = page.getByRole('dialog', { name: 'Estudio de seguridad — Bodega El Faro' });
  await study.getByLabel('Recomendaciones').fill('Cambiar la cerradura');
  expect(await hindrances(page)).toEqual([]);
  // A file attached in mid-sentence takes nothing of it away.
  await study
    .locator('input[type=file]')
    .setInputFiles({ name: 'Estudio firmado.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  // The link shows that the upload is done; only then does it mean something that the text typed
  // before is still there.
  await expect(study.getByRole('link', { name: 'Estudio firmado.pdf' })).toBeVisible();
  await expect(study.getByLabel('Recomendaciones')).toHaveValue('Cambiar la cerradura');

  await study.getByRole('button', { name: 'Agregar a 6. Puntos vulnerables' }).click();
  const point = page.getByRole('dialog', { name: 'Agregar' });
  await point.getByLabel('Nombre').fill('Puerta trasera');
  // Probability 3 and impact 5 are the answers that have to lead to the 60 / 100 read below.
  await point.getByRole('group', { name: 'Probabilidad' }).getByText('3').click();
  await point.getByRole('group', { name: 'Impacto' }).getByText('5').click();
  await point.getByRole('button', { name: 'Guardar' }).click();
  // The study's own text is looked at once the smaller dialog has gone, which also shows that the
  // point was accepted.
  await expect(point).toBeHidden();
  await expect(study.getByText('Riesgo Alto · 60 / 100')).toBeVisible();

  await study.getByRole('button', { name: 'Guardar y terminar' }).click();
  // Finishing locks the fields; the same field serves again below to show that reopening unlocks
  // them.
  await expect(study.getByLabel('Recomendaciones')).toBeDisabled();
  // Listening begins before the click so that the new window can't open unnoticed. Its blob
  // address shows that the report was made in the browser's memory rather than opened from a
  // server path.
  const report = page.waitForEvent('popup');
  await study.getByRole('button', { name: 'PDF' }).click();
  await (await report).waitForURL(/^blob:/);
  await study.getByRole('button', { name: 'Reabrir para editar' }).click();
  await expect(study.getByLabel('Recomendaciones')).toBeEditable();
  // More than one button may answer to "Cerrar"; the last one is pressed.
  await study.getByRole('button', { name: 'Cerrar' }).last().click();
  await expect(page.getByRole('row').filter({ hasText: 'Bodega El Faro' })).toContainText('Borrador');
});

test('orders are published, and a general one that changes is told at the post', async ({ page }) => {
  await page.goto('/estudios-seguridad');
  await page.getByRole('tab', { name: 'Consignas' }).click();
  // The parenthesis in the pattern ties the name to its end, so a post whose name merely begins
  // the same way is not taken.
  await page.getByRole('button', { name: /^CR Los Cámbulos \(/ }).click();
  await page.getByRole('button', { name: 'Publicar versión' }).click();
  await page.getByRole('button', { name: 'Sí, publicar' }).click();
  await expect(page.getByText(/^Publicada la versión \d/)).toBeVisible();
  // First gone, then back after the edit below: the pair shows that the notice follows the
  // difference from the published version.
  await expect(page.getByText('Hay cambios sin publicar')).toBeHidden();
  expect(await hindrances(page)).toEqual([]);

  await page.getByRole('button', { name: /^Editar: Reporte cada hora/ }).click();
  await page.getByRole('textbox', { name: 'Consigna' }).fill('Reporte cada media hora.');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(page.getByText('Hay cambios sin publicar')).toBeVisible();
});
