/*
 * Tries the shared pieces on the page `/piezas`: a dialog above all others, the reading of photos,
 * voice recording and the signature pad. The browser is started with a made-up camera and
 * microphone, so recording needs neither hardware nor a person to allow it. Each test opens the
 * page anew and reads results from what the page shows, mostly through elements with a test id.
 * The signature test goes further and examines the pixels of the resulting picture.
 */
import { Page } from '@playwright/test';
import { expect, test } from './console';

/* What a screen has above everything, and what it takes from camera and microphone, on the page of the shared pieces. */
test.use({
  person: null,
  // Keeps the other launch options but replaces `args`. The first flag supplies an artificial
  // stream, the second answers the permission prompt, which would otherwise hold up the recording.
  launchOptions: async ({ launchOptions }, use) => {
    await use({ ...launchOptions, args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'] });
  },
});

const top = (page: Page) => page.getByRole('dialog', { name: 'Nada lo cubre' });

test('a dialog that nothing covers: Escape is its own, messages and questions come to it, and what waits beneath stays', async ({
  page,
}) => {
  await page.goto('/piezas');
  await page.getByRole('button', { name: 'Encima de un diálogo' }).click();
  const field = page.getByLabel('A medio escribir');
  await field.fill('Todavía no');
  // Nothing was pressed after the field was filled: the upper dialog comes by itself while someone
  // is typing beneath.
  await expect(top(page)).toBeVisible();

  // Whoever was typing presses nothing, and can't close it by mistake.
  await page.keyboard.press('Enter');
  const close = top(page).getByRole('button', { name: 'Cerrar', exact: true });
  await page.getByLabel('No se puede cerrar').check();
  await expect(close).toBeHidden();
  // Pressed repeatedly, because a browser may let a second Escape through where it held back the
  // first.
  for (let times = 0; times < 3; times++) await page.keyboard.press('Escape');
  await expect(top(page)).toBeVisible();

  await page.getByRole('button', { name: 'Mensaje' }).click();
  // Playwright refuses to click what something else covers, so this click also shows that the
  // message lies above the dialog.
  await page.locator('mv-message-card').getByRole('button', { name: 'Cerrar' }).click();
  await page.getByRole('button', { name: 'Pregunta' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sí' }).click();
  await expect(page.getByTestId('respuesta')).toHaveText('Sí');
  await page.getByRole('button', { name: 'Pregunta' }).click();
  // Waits until the question has the focus; an earlier Escape could go to the dialog below
  // instead.
  await expect(page.getByRole('alertdialog').getByRole('button', { name: 'Sí' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(page.getByTestId('respuesta')).toHaveText('No');

  await page.getByLabel('No se puede cerrar').uncheck();
  await expect(close).toBeVisible();
  // Closes only the upper dialog. The lower one keeps its text and gets the focus back, and a
  // further Escape is needed to close it.
  await page.keyboard.press('Escape');
  await expect(top(page)).toHaveCount(0);
  await expect(field).toBeFocused();
  await expect(field).toHaveValue('Todavía no');
  await page.keyboard.press('Escape');
  await expect(field).toBeHidden();
});

test('a photo becomes a small JPEG, upright; what is no picture says so', async ({ page }) => {
  await page.goto('/piezas');
  // Drawn in the browser, since Node has no canvas; the bytes come over as a plain array of
  // numbers.
  const tall = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(1500, 3000);
    canvas.getContext('2d')!.fillRect(0, 0, 700, 700);
    const bytes = new Uint8Array(await (await canvas.convertToBlob({ type: 'image/png' })).arrayBuffer());
    return Array.from(bytes);
  });
  const chooser = page.locator('mv-medios-section input[type=file]');
  // Also one that calls itself something else.
  for (const mimeType of ['image/png', 'image/jpeg']) {
    await chooser.setInputFiles({ name: 'foto', mimeType, buffer: Buffer.from(tall) });
    // 1500 × 3000 is brought down until the longer side is 1280: 3000 becomes 1280 and 1500
    // becomes 640.
    await expect(page.getByTestId('foto')).toHaveText('640 × 1280, image/jpeg');
    // The failure text also clears the way for the next round, whose size check can't pass on a
    // leftover result.
    await chooser.setInputFiles({ name: 'foto', mimeType, buffer: Buffer.from('no') });
    await expect(page.getByTestId('foto')).toHaveText('No es una imagen que se pueda leer.');
  }
});

test('speech is recorded until it is ended, or thrown away', async ({ page }) => {
  await page.goto('/piezas');
  await page.getByRole('button', { name: 'Grabar voz' }).click();
  // The click waits until the count in the button's name begins with a digit from 2 to 9, so that
  // something has been recorded by then.
  await page.getByRole('button', { name: /Terminar \([2-9]/ }).click();
  await expect(page.getByTestId('voz')).toHaveText(/^\d+ s, audio\/webm;codecs=opus, con sonido$/);
  await page.getByRole('button', { name: 'Grabar voz' }).click();
  await page.getByRole('button', { name: 'Descartar' }).click();
  await expect(page.getByTestId('voz')).toHaveText('Descartada');
});

test('a signature is taken stroke by stroke, and a narrower window loses none of it', async ({ page }) => {
  await page.goto('/piezas');
  const pad = page.getByLabel('Firme aquí');
  const signed = page.getByRole('img', { name: 'Firma', exact: true });
  // Takes its ends as parts of the pad's width and measures the pad at each call, as the window
  // changes between strokes. Mouse positions count from the window's corner, hence the scrolling
  // first.
  const stroke = async (from: number, to: number): Promise<void> => {
    await pad.scrollIntoViewIfNeeded();
    const box = (await pad.boundingBox())!;
    await page.mouse.move(box.x + box.width * from, box.y + 40);
    await page.mouse.down();
    // The intermediate steps send several move events, as a hand would, rather than one jump.
    await page.mouse.move(box.x + box.width * to, box.y + 90, { steps: 5 });
    await page.mouse.up();
  };
  /** Where the ink begins and ends, in parts of the picture's width. */
  const ink = () =>
    signed.evaluate((img: HTMLImageElement) => {
      const canvas = new OffscreenCanvas(img.naturalWidth, img.naturalHeight);
      const brush = canvas.getContext('2d')!;
      brush.drawImage(img, 0, 0);
      const { data, width } = brush.getImageData(0, 0, canvas.width, canvas.height);
      const columns: number[] = [];
      // Looks at each pixel's fourth byte, its opacity. In a picture 10 wide, byte 47 belongs to
      // pixel (47 - 3) / 4 = 11, which is column 1.
      for (let at = 3; at < data.length; at += 4) if (data[at]) columns.push(((at - 3) / 4) % width);
      // Rounds to tenths of the width, so that the thickness of the line doesn't matter: column
      // 148 of 500 gives 3.
      const of = (column: number): number => Math.round((10 * column) / width);
      return [of(columns.reduce((a, b) => Math.min(a, b))), of(columns.reduce((a, b) => Math.max(a, b)))];
    });
  await stroke(0.1, 0.3);
  expect(await ink()).toEqual([1, 3]);
  await page.setViewportSize({ width: 700, height: 700 });
  await stroke(0.5, 0.8);
  // The first stroke still begins at a tenth of the width although the pad has shrunk, and the new
  // one ends at eight tenths.
  expect(await ink()).toEqual([1, 8]);
});
