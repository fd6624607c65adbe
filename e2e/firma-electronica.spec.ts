/*
 * Sends a PDF from the desk to a worker's phone, has it read and signed there, and verifies the
 * result. The desk's dialog yields two things that the rest depends on: the link the phone opens
 * and the code by which the signature is looked up later. On the phone the order is reading,
 * drawing, asking for the one-time code and signing. The answer to the signing is dropped
 * deliberately, and the page must still reach the signed state. At the end the row on the desk is
 * expected to change without a reload.
 */
import { createHash } from 'node:crypto';
import { samplePdf } from '../demo-backend/core/sample-pdf';
import { hindrances } from './accessibility';
import { expect, test } from './console';

// The phone's answer gets lost on purpose.
test.use({ tolerated: /ERR_FAILED/ });

test('a document goes from the desk to the phone and comes back signed', async ({ page, browser, backend }) => {
  test.slow();
  await page.goto('/firma-electronica');
  await expect(page.getByRole('row')).not.toHaveCount(0);
  await page.getByRole('button', { name: 'Enviar a firma' }).click();
  const form = page.getByRole('dialog', { name: 'Enviar documentos a firma' });
  await form.getByRole('combobox', { name: 'Trabajador' }).fill('31874520');
  await page.getByRole('option', { name: 'Claudia' }).click();
  // The ending is in capitals on purpose: it must be accepted as a PDF and still be cut off the
  // suggested name, "Otrosí".
  await form.locator('input[type=file]').setInputFiles({
    name: 'Otrosí.PDF',
    mimeType: 'application/pdf',
    buffer: Buffer.from(samplePdf('Otrosi')),
  });
  await expect(form.getByPlaceholder('Nombre del documento')).toHaveValue('Otrosí');
  expect(await hindrances(page)).toEqual([]);
  await form.getByRole('button', { name: 'Enviar' }).click();
  const sent = page.getByRole('dialog', { name: 'Envío creado' });
  await expect(sent.getByText('Se envió el enlace a')).toBeVisible();
  const link = (await sent.getByText('/firmar?t=').textContent())?.trim() ?? '';
  // Two groups of four, without the digits 0 and 1. The code is used twice: to verify the
  // signature and to find the row on the desk.
  const code = (await sent.getByText(/^[2-9A-Z]{4}-[2-9A-Z]{4}$/).textContent()) ?? '';
  await sent.getByRole('button', { name: 'Cerrar' }).last().click();

  // A context of its own shares no cookies or storage with the desk, so the link alone has to be
  // enough for the worker.
  const phone = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'es-CO', timezoneId: 'America/Bogota' });
  const worker = await phone.newPage();
  await worker.goto(link);
  const opened = worker.waitForEvent('popup');
  await worker.getByRole('link', { name: 'Abrir y leer' }).click();
  await (await opened).close();
  // The mark appears after the document was opened in its own window; closing that window must not
  // take it back.
  await expect(worker.getByText('✓ leído')).toBeVisible();

  const sheet = worker.getByLabel('Recuadro para su firma');
  await sheet.scrollIntoViewIfNeeded();
  const { x, y } = (await sheet.boundingBox())!;
  await worker.mouse.move(x + 40, y + 90);
  await worker.mouse.down();
  // Twenty points 12 pixels apart, swinging 40 above and below the middle, make a zigzag from x +
  // 40 to x + 268, which fits the width of 390.
  for (let step = 0; step < 20; step++) await worker.mouse.move(x + 40 + step * 12, y + 90 + (step % 2 ? 40 : -40));
  await worker.mouse.up();
  // The turned phone keeps the signature.
  await worker.setViewportSize({ width: 844, height: 390 });

  // The answer is awaited before the code is fetched, or lastCode could find none or an older one.
  const asked = worker.waitForResponse('**/public/firma/codigo');
  await worker.getByRole('button', { name: 'Enviarme el código' }).click();
  await asked;
  await worker.getByLabel('Código de 6 dígitos').fill(await backend.lastCode());
  await worker.getByRole('checkbox').check();
  // The request is first carried out on the server and then cut off towards the page. The document
  // is therefore signed while the worker's page sees a failed connection.
  await worker.route('**/public/firma/firmar', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await worker.getByRole('button', { name: 'Firmar', exact: true }).click();
  await expect(worker.getByText('Documentos firmados.')).toBeVisible();
  const signed = (await worker.getByRole('link', { name: 'Documento firmado' }).getAttribute('href')) ?? '';
  // Computed here from the bytes of the signed file, so the hash shown on the verification page is
  // compared with an independent one.
  const hash = createHash('sha256')
    .update(await (await phone.request.get(signed)).body())
    .digest('hex');
  // Typed in small letters the code has to work too. The address is built from the worker's link
  // to stay on the same host.
  await worker.goto(new URL(`/verificar-firma?c=${code.toLowerCase()}`, link).href);
  await expect(worker.getByText('✓ Firma válida')).toBeVisible();
  await expect(worker.getByText(hash)).toBeVisible();
  await phone.close();

  // The desk learns of it by itself.
  await expect(page.getByRole('row', { name: code })).toContainText('constancia');
});
