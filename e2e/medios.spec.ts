import { Page } from '@playwright/test';
import { expect, test } from './console';

/* What a screen has above everything, and what it takes from camera and microphone, on the page of the shared pieces. */
test.use({
  person: null,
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
  await expect(top(page)).toBeVisible();

  // Whoever was typing presses nothing, and can't close it by mistake.
  await page.keyboard.press('Enter');
  await page.getByLabel('No se puede cerrar').check();
  for (let times = 0; times < 3; times++) await page.keyboard.press('Escape');
  await expect(top(page)).toBeVisible();

  await page.getByRole('button', { name: 'Mensaje' }).click();
  await page.locator('mv-message-card').getByRole('button', { name: 'Cerrar' }).click();
  await page.getByRole('button', { name: 'Pregunta' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sí' }).click();
  await expect(page.getByTestId('respuesta')).toHaveText('Sí');
  await page.getByRole('button', { name: 'Pregunta' }).click();
  await expect(page.getByRole('alertdialog').getByRole('button', { name: 'Sí' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(page.getByTestId('respuesta')).toHaveText('No');

  await page.getByLabel('No se puede cerrar').uncheck();
  await page.keyboard.press('Escape');
  await expect(top(page)).toHaveCount(0);
  await expect(field).toBeFocused();
  await expect(field).toHaveValue('Todavía no');
  await page.keyboard.press('Escape');
  await expect(field).toBeHidden();
});

test('a photo becomes a small JPEG, upright; what is no picture says so', async ({ page }) => {
  await page.goto('/piezas');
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
    await expect(page.getByTestId('foto')).toHaveText('640 × 1280, image/jpeg');
    await chooser.setInputFiles({ name: 'foto', mimeType, buffer: Buffer.from('no') });
    await expect(page.getByTestId('foto')).toHaveText('No es una imagen que se pueda leer.');
  }
});

test('speech is recorded until it is ended, or thrown away', async ({ page }) => {
  await page.goto('/piezas');
  await page.getByRole('button', { name: 'Grabar voz' }).click();
  await page.getByRole('button', { name: /Terminar \([2-9]/ }).click();
  await expect(page.getByTestId('voz')).toHaveText(/^\d+ s, audio\/webm;codecs=opus, con sonido$/);
  await page.getByRole('button', { name: 'Grabar voz' }).click();
  await page.getByRole('button', { name: 'Descartar' }).click();
  await expect(page.getByTestId('voz')).toHaveText('Descartada');
});
