/*
 * Plays two people at once: a pupil on a phone without a session, and a colleague at the console
 * who handles the report. The code and key shown to the pupil after sending link the halves, as
 * the console finds the report by its code and the pupil later asks with both. Requests are
 * dropped on purpose at two points to show that the pupil can go on. The last part depends on the
 * notes and the closing done at the console before it.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';

test('a pupil reports a weapon on a bad line; it becomes a case, is closed, and the pupil reads the public notes only', async ({
  page,
  browser,
  backend,
}) => {
  const escuela = await backend.firstOf('/instituciones-educativas?convenio.estado=vigente');
  // A context of its own with empty storage keeps the console's session out of the pupil's pages.
  const phone = await browser.newContext({
    baseURL: backend.url,
    viewport: { width: 390, height: 844 },
    storageState: { cookies: [], origins: [] },
  });
  const pupil = await phone.newPage();

  // Set before the page is opened, so that its first request fails. It applies once, and the retry
  // gets through.
  await pupil.route('**/public/educativa/canal/*', (route) => route.abort(), { times: 1 });
  await pupil.goto(`/canal/${escuela}`);
  await pupil.getByRole('button', { name: 'Reintentar' }).click();
  await pupil.getByRole('button', { name: 'Porte de arma' }).click();
  await pupil.getByRole('button', { name: 'Continuar' }).click();
  await pupil.getByLabel('¿Qué pasó?').fill('Un compañero tiene una navaja en el morral');
  await pupil.getByLabel('Hay un arma de por medio').check();
  await pupil.getByLabel('Está pasando ahora mismo').check();
  await pupil.getByRole('button', { name: 'Continuar' }).click();
  await pupil.getByLabel('Soy menor de edad').check();
  await pupil.getByLabel('Acepto la política').check();
  expect(await hindrances(pupil)).toEqual([]);
  // The first sending is lost. The second press comes without filling in anything again, so the
  // form must have kept its answers.
  await pupil.route('**/public/educativa/reporte', (route) => route.abort(), { times: 1 });
  await pupil.getByRole('button', { name: 'Enviar reporte' }).click();
  await expect(pupil.getByText('No hay conexión.')).toBeVisible();
  await pupil.getByRole('button', { name: 'Enviar reporte' }).click();
  await expect(pupil.getByText('Recibimos tu reporte')).toBeVisible();
  const [codigo = '', clave = ''] = await pupil.getByRole('definition').allTextContents();

  await page.goto('/educativa/reportes');
  await expect(page.locator('tbody tr').first()).toContainText(codigo);
  await page.locator('tbody tr').first().click();
  const reporte = page.getByRole('dialog', { name: codigo });
  for (const [nota, publica] of [
    ['Ya va un guarda en camino.', true],
    ['Revisar el morral azul.', false],
  ] as const) {
    await reporte.getByPlaceholder('Escribe una nota de atención').fill(nota);
    await reporte.getByLabel('Visible para quien reportó').setChecked(publica);
    await reporte.getByRole('button', { name: 'Agregar' }).click();
    // The field empties when the note is saved. Filling in the next one sooner could see it wiped
    // by that.
    await expect(reporte.getByPlaceholder('Escribe una nota de atención')).toHaveValue('');
  }
  expect(await hindrances(page)).toEqual([]);
  await reporte.getByRole('button', { name: 'Abrir caso con este reporte' }).click();
  await expect(reporte).toBeHidden();

  await page.locator('tbody tr').first().click();
  await reporte.getByRole('button', { name: 'Abrir el caso' }).click();
  const caso = page.getByRole('dialog', { name: /^CE-/ });
  await expect(caso).toContainText('Quedan 2 h');
  expect(await hindrances(page)).toEqual([]);
  await caso.getByRole('button', { name: 'Escalar el caso' }).click();
  await page.getByLabel('¿A quién se escaló?').click();
  await page.getByRole('option', { name: 'Policía' }).click();
  await page.getByRole('button', { name: 'Registrar escalamiento' }).click();
  await expect(caso).toContainText('Se escaló a Policía.');
  await caso.getByRole('button', { name: 'Cerrar el caso' }).click();
  const cierre = page.getByRole('dialog', { name: 'Cerrar el caso' });
  await cierre.getByLabel('Motivo del cierre').click();
  await page.getByRole('option', { name: 'Atendido' }).click();
  await cierre.getByLabel('¿Qué se hizo?').fill('Se entregó la navaja a la policía.');
  // The case and its closing dialog each have a button of this name, so each is sought within its
  // own dialog.
  await cierre.getByRole('button', { name: 'Cerrar el caso' }).click();
  await expect(caso).toBeHidden();

  await pupil.getByRole('link', { name: 'Consulta en qué va tu reporte' }).click();
  // The code is entered in lower case and must still be found.
  await pupil.getByLabel('Código').fill(codigo.toLowerCase());
  await pupil.getByLabel('Clave').fill(clave);
  await pupil.getByRole('button', { name: 'Consultar' }).click();
  await expect(pupil.getByText('Atendido')).toBeVisible();
  await expect(pupil.getByText('Ya va un guarda en camino.')).toBeVisible();
  // Absent text counts as hidden at once, so this check means something only after the public note
  // has appeared.
  await expect(pupil.getByText('Revisar el morral azul.')).toBeHidden();
  await phone.close();
});
