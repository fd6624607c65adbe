/*
 * Works through the records of the field as the office does: rounds, supervision visits, handovers
 * and meetings. Each test searches a list, acts on a row through its menu, and then checks the
 * notice and what has become of the list or the dialog. The row locators are evaluated anew at
 * every use, so the same constant can stand for another record once the list has changed.
 * Accessibility is checked while dialogs and results are on the screen.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';

test('a round left open is ended from the list, and then shown in full', async ({ page }) => {
  await page.goto('/rondas');
  await expect(page.getByText('Selecciona un rango de fechas', { exact: true })).toBeVisible();
  await page.getByRole('combobox', { name: 'Período' }).click();
  await page.getByRole('option', { name: 'Últimos 7 días' }).click();
  await page.getByRole('button', { name: 'Buscar' }).click();
  await page.getByRole('combobox', { name: 'Estado' }).click();
  await page.getByRole('option', { name: 'Incompleta' }).click();
  const found = page.getByRole('status').filter({ hasText: 'de' });
  // Waits for the complete sentence, so that the count below isn't read from a list that is still
  // loading.
  await expect(found).toHaveText(/^\d+ resultados? de \d+ cargadas$/);
  // parseInt stops at the first character that is no digit: "12 resultados de 80 cargadas" gives
  // 12.
  const count = parseInt((await found.textContent()) ?? '');

  // Header rows hold no cells in the sense of the role, so this filter leaves the first row with
  // data.
  const row = page
    .getByRole('row')
    .filter({ has: page.getByRole('cell') })
    .first();
  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Cerrar con observación' }).click();
  await page.getByRole('textbox', { name: 'Observación' }).fill('El celular se quedó sin batería.');
  await page.getByRole('button', { name: 'Cerrar ronda' }).click();
  await expect(page.getByText('La ronda quedó marcada como completada con tu observación.')).toBeVisible();
  // The list still shows open rounds alone, so the one just ended drops out: 12 becomes 11. The
  // start of the text is anchored, or 1 would also match 11, and the plural is left open for a
  // single result.
  await expect(found).toHaveText(new RegExp(`^${count - 1} resultado`));
  await page.getByRole('button', { name: 'Limpiar', exact: true }).click();
  expect(await hindrances(page)).toEqual([]);

  // With the filters cleared, this is the first round of the longer list, not necessarily the one
  // ended above.
  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Ver detalle' }).click();
  const dialog = page.getByRole('dialog', { name: 'Recorrido de la ronda' });
  await expect(dialog.getByText('Puntos escaneados')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);
  await page.keyboard.press('Escape');
  await expect(dialog).toBeHidden();
});

test('what a supervisor reported is answered and closed, and the shift leads to its route', async ({ page, backend }) => {
  // Makes a fresh report before the page is opened. It is expected in the first row of the search,
  // and its text is checked in the dialog before anything is answered.
  await backend.act('supervision', { novedad: 'La cámara del lobby no graba' });
  await page.goto('/supervision');
  await page.getByRole('button', { name: 'Buscar' }).click();
  const row = page
    .getByRole('row')
    .filter({ has: page.getByRole('cell') })
    .first();
  await row.getByRole('button', { name: 'Sí' }).click();
  const report = page.getByRole('dialog', { name: 'Detalle de la novedad' });
  await expect(report).toContainText('La cámara del lobby no graba');
  // A report can't be closed before it has an answer; the button is used only after one has been
  // published.
  await expect(report.getByRole('button', { name: 'Cerrar novedad' })).toBeHidden();
  await report.getByLabel('Nueva respuesta').fill('Va el técnico.');
  await report.getByRole('button', { name: 'Publicar' }).click();
  await expect(page.getByText('Respuesta agregada al seguimiento.')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);
  await report.getByRole('button', { name: 'Cerrar novedad' }).click();
  await page.getByLabel('Comentario de cierre').fill('Cámara cambiada.');
  // The button that opens this dialog has the same name as the one that confirms in it, hence the
  // search within the dialog.
  await page.getByRole('dialog', { name: 'Cerrar novedad' }).getByRole('button', { name: 'Cerrar novedad' }).click();
  await expect(report).toBeHidden();

  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Ver detalle' }).click();
  const visit = page.getByRole('dialog', { name: 'Detalle de supervisión' });
  await expect(visit).toContainText('Checklist del puesto');
  expect(await hindrances(page)).toEqual([]);
  await page.keyboard.press('Escape');
  await expect(visit).toBeHidden();
  // Has to be read before the tab is changed, since the row is looked up again at each use. The
  // third cell holds the name typed below.
  const supervisor = (await row.getByRole('cell').nth(2).textContent()) ?? '';

  await page.getByRole('tab', { name: 'Supervisores' }).click();
  // Typed key by key, so the field gets the events of real typing from which it makes its
  // suggestions; fill would set the text in one go.
  await page.getByLabel('Supervisor', { exact: true }).pressSequentially(supervisor.trim());
  await page.getByRole('option').first().click();
  await page.getByRole('button', { name: 'Últimas 24 horas' }).click();
  await expect(page.getByRole('heading', { name: /^Turno de / })).toBeVisible();
  await expect(
    page
      .getByRole('row')
      .filter({ has: page.getByRole('cell') })
      .first(),
  ).toContainText('Ver');
  expect(await hindrances(page)).toEqual([]);
  await page.getByRole('button', { name: 'Ver recorrido GPS' }).click();
  // Person and period of the shift have to travel in the address, with both times in UTC, as the Z
  // at their end tells.
  await expect(page).toHaveURL(/\/tracking-gps\?employee_id=\w+&from=.+Z&to=.+Z$/);
});

test('a handover is evaluated, and a meeting planned and called off', async ({ page }) => {
  await page.goto('/entrega-puesto');
  await page.getByRole('button', { name: 'Buscar' }).click();
  const row = page.getByRole('row').filter({ hasText: 'sin evaluar' }).first();
  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Evaluar' }).click();
  await page.getByLabel('Comentario de la evaluación').fill('Entrega completa.');
  await page.getByRole('button', { name: 'Guardar evaluación' }).click();
  await expect(page.getByText('Evaluación guardada.')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);

  await page.goto('/visitas-programadas');
  await page.getByRole('button', { name: 'Nueva reunión' }).click();
  const form = page.getByRole('dialog');
  await form.getByLabel('Unidad de Negocio').click();
  await page.getByRole('option').first().click();
  // So far ahead that the meeting stands at the end of the list, where the last page is opened to
  // find it.
  await form.getByLabel('Primera reunión').fill('31/12/2099');
  await form.getByLabel('Título').fill('Comité de prueba');
  expect(await hindrances(page)).toEqual([]);
  await form.getByRole('button', { name: 'Programar' }).click();
  await expect(page.getByText('La reunión quedó programada.')).toBeVisible();
  await page.getByRole('combobox', { name: 'Estado' }).click();
  await page.getByRole('option', { name: 'Pendientes' }).click();
  await page.getByRole('button', { name: 'Última Página' }).click();
  const meeting = page.getByRole('row').filter({ hasText: 'Comité de prueba' });
  await meeting.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Cancelar visita' }).click();
  await page.getByRole('button', { name: 'Sí', exact: true }).click();
  await expect(page.getByText('La visita quedó cancelada.')).toBeVisible();
  // The filter for pending visits is still set, so a cancelled one has to leave the list.
  await expect(meeting).toBeHidden();
});
