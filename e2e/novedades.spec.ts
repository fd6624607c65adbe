/*
 * Follows reports from the field into what the office does with them. A serious one is opened from
 * a link, answered and closed, while the count of open ones is watched. The monthly report is then
 * produced once with a source failing and once whole, and exported in three formats. The last test
 * enters client addresses and checks the mail that the backend's outbox holds. Data is prepared or
 * disturbed through `backend`, and the rest is done on the screen.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';

test('a serious report is found from a link, answered, and closed from its row; the figures follow', async ({ page, backend }) => {
  // The report is created first, because its id goes into the address that opens it.
  const { item } = (await backend.act('novedad-grave', { descripcion: 'Vidrio roto en el lobby' })) as { item: { _id: string } };
  await page.goto(`/novedades?open=${item._id}`);
  const dialog = page.getByRole('dialog', { name: 'Detalle de la novedad' });
  await expect(dialog).toContainText('Vidrio roto en el lobby');
  const abiertas = page.getByRole('region', { name: 'Cifras' }).locator('mv-figure-card').first();
  // Keeps only the digits of the card, so a label or a thousands dot does no harm: 1.204 becomes
  // 1204.
  const before = parseInt((await abiertas.textContent())?.replace(/\D/g, '') ?? '');
  await dialog.getByLabel('Nueva respuesta').fill('Va el supervisor.');
  await dialog.getByRole('button', { name: 'Publicar' }).click();
  // An answer takes the report from open to `En seguimiento`, so the count falls by one before the
  // case is closed.
  await expect(abiertas).toContainText(String(before - 1));
  await dialog.getByRole('button', { name: 'Volver' }).click();

  await page.getByRole('button', { name: 'Buscar' }).click();
  // The two words aren't next to each other in the description, so the search has to match them
  // separately.
  await page.getByPlaceholder('Buscar por descripción o respuesta…').fill('vidrio lobby');
  const row = page.getByRole('row').filter({ hasText: 'Vidrio roto en el lobby' });
  await expect(row).toContainText('En seguimiento');
  expect(await hindrances(page)).toEqual([]);
  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Cerrar caso' }).click();
  await page.getByLabel('Comentario de cierre').fill('Vidrio cambiado.');
  await page.getByRole('button', { name: 'Cerrar novedad' }).click();
  await expect(row).toContainText('Cerrada');
  await row.click();
  await expect(dialog).toContainText('Vidrio cambiado.');
});

test.describe('the month’s report', () => {
  // The failure caused below also shows up in the browser's console, which this setting lets pass.
  test.use({ tolerated: /status of 500/ });

  test('says what it lacks, and then comes whole, on the screen and as three files', async ({ page, backend }) => {
    // Only one request fails. The first report therefore comes with a gap it must own up to, and
    // the second is complete.
    await backend.disturb({ path: '/supervisiones', status: 500, times: 1 });
    await page.goto('/informes');
    await page.getByRole('button', { name: 'Generar' }).click();
    const lack = page.getByText('No fue posible leer las supervisiones.');
    await expect(lack).toBeVisible();
    await page.getByRole('button', { name: 'Generar' }).click();
    await expect(lack).toBeHidden();
    await expect(page.getByRole('cell', { name: 'Supervisión', exact: true }).first()).toBeVisible();
    expect(await hindrances(page)).toEqual([]);
    // The Excel name carries a date with hyphens, the other two an unbroken run of digits.
    for (const [name, file] of [
      ['Exportar Excel', /^informe_operacion_un_\d{4}-\d\d-\d\d\.xlsx$/],
      ['Exportar CSV', /^informe_operacion_un_\d+\.csv$/],
      ['Exportar PDF', /^informe_operacion_un_\d+\.pdf$/],
    ] as const) {
      const download = page.waitForEvent('download');
      await page.getByRole('button', { name }).click();
      expect((await download).suggestedFilename()).toMatch(file);
    }
  });
});

test('client addresses typed in haste are kept once, and the report goes to them', async ({ page, backend }) => {
  await page.goto('/clientes-servicio');
  const box = page.getByRole('textbox', { name: /^Correos del cliente de/ }).first();
  // Two different separators and a last piece that is no address; two addresses must remain.
  await box.fill('uno@cliente.co; dos@cliente.co, mal');
  // Pressed at once: leaving the field saves, and so does the button.
  await page
    .getByRole('button', { name: /^Enviar el informe del mes de/ })
    .first()
    .click();
  const question = page.getByRole('alertdialog');
  // The question mark right after the second address shows that `mal` was left out and nothing is
  // listed twice.
  await expect(question).toContainText('uno@cliente.co, dos@cliente.co?');
  await question.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('Informe enviado')).toBeVisible();
  // Picks this report's mails by subject and leaves out those whose service begins with `escolta`.
  const sent = (await backend.outbox()).filter(({ subject }) => /^Informe del servicio de (?!escolta)/.test(subject ?? ''));
  // One mail per address, in the order typed. A send repeated by the double save would make the
  // list longer.
  expect(sent.map(({ to }) => to)).toEqual(['uno@cliente.co', 'dos@cliente.co']);
  await page.getByRole('tab', { name: 'Enviados' }).click();
  await expect(page.getByRole('row').filter({ hasText: 'Informe mensual' }).first()).toContainText('uno@cliente.co, dos@cliente.co');
  expect(await hindrances(page)).toEqual([]);
});
