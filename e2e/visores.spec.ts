/*
 * Tests the viewers for images and videos and the dialog that closes a case, each on the page that
 * shows the pieces by themselves. The keyboard does much of the work, since the tests ask which
 * keys a viewer takes and when it stops taking them. Several checks look at what is left after
 * closing: the page title, the focus or the next opening.
 */
import { expect, test } from './console';

/* Viewers on the living page; one picture and one video there are missing on purpose. */
test.use({ person: null, tolerated: /no-existe/ });

test('image viewer: begins where asked, moves, zooms and pulls, and keeps its keys to itself', async ({ page }) => {
  await page.goto('/piezas');
  await page.locator('#visores').getByRole('button', { name: 'Ver imagen 2' }).click();
  const viewer = page.getByRole('dialog', { name: 'Imágenes' });
  const zoom = viewer.getByTitle('Tamaño original');
  await expect(viewer.getByText('2 / 4')).toBeVisible();

  // Pressed often enough to reach the upper end, where the zoom stays at 400%. One turn of the
  // wheel below then brings it to 375%.
  for (let step = 0; step < 14; step++) await page.keyboard.press('+');
  await expect(zoom).toHaveText('400%');
  const picture = viewer.getByRole('img', { name: 'Imagen 2' });
  // Gives the top edge of the picture in the window. Without a box it gives 0, which passes
  // neither of the two checks below, so a missing picture cannot look like a moved one.
  const corner = async (): Promise<number> => Math.round((await picture.boundingBox())?.y ?? 0);
  await expect.poll(corner).toBeLessThan(-500);
  await page.mouse.move(683, 300);
  await page.mouse.down();
  // The pointer is pulled 2700 pixels down, in steps so that the viewer receives moves on the way.
  // The top edge was far above the window and must come into view.
  await page.mouse.move(683, 3000, { steps: 3 });
  await page.mouse.up();
  await expect.poll(corner).toBeGreaterThan(50);

  // Remembered so that the wheel can be shown to zoom the picture without scrolling the page
  // behind it.
  const scrolled = await page.evaluate(() => scrollY);
  await page.mouse.move(683, 300);
  await page.mouse.wheel(0, 100);
  await expect(zoom).toHaveText('375%');
  expect(await page.evaluate(() => scrollY)).toBe(scrolled);

  // Moving on starts the next picture at its original size. One more press reaches the fourth and
  // last, which cannot be loaded, and there is no next one.
  await page.keyboard.press('ArrowRight');
  await expect(zoom).toHaveText('100%');
  await page.keyboard.press('ArrowRight');
  await expect(viewer.getByText('No fue posible cargar la imagen.')).toBeVisible();
  await expect(viewer.getByRole('button', { name: 'Imagen siguiente' })).toBeDisabled();
  await page.keyboard.press('Escape');
  await expect(viewer).toHaveCount(0);
  // Pressed with the viewer closed. If the key were still heard, the next opening could begin at
  // another picture than the second.
  await page.keyboard.press('ArrowLeft');
  await page.locator('#visores').getByRole('button', { name: 'Ver imagen 2' }).click();
  await expect(viewer.getByText('2 / 4')).toBeVisible();
});

test('video viewer: pauses what plays before it moves on or closes', async ({ page }) => {
  await page.goto('/piezas');
  const thumbs = page.locator('#visores mv-video-thumb');
  await expect(thumbs.first()).toContainText('0:08');
  await expect(thumbs.nth(2)).toContainText('VER VIDEO');
  await thumbs.first().getByRole('button').click();
  const viewer = page.getByRole('dialog', { name: 'Videos' });
  const player = viewer.locator('video');
  // Muted, because browsers may refuse to play sound that nobody asked for. Awaiting play makes
  // sure the video is running before the next key should pause it.
  const play = (): Promise<void> =>
    player.evaluate(async (video: HTMLVideoElement) => {
      video.muted = true;
      await video.play();
    });
  await play();
  await page.keyboard.press('ArrowRight');
  await expect(viewer.getByText('2 / 3')).toBeVisible();
  await expect(player).toHaveJSProperty('paused', true);
  await play();
  await player.evaluate((video: HTMLVideoElement) => {
    // Closing removes the player, so afterwards it cannot be asked whether it was paused. Its
    // pause is replaced by one that leaves a trace in the page title, and the trace tells whether
    // the element was still in the document at that moment.
    video.pause = () => (document.title = video.isConnected ? 'en pausa' : 'demasiado tarde');
  });
  await page.keyboard.press('Escape');
  await expect(page).toHaveTitle('en pausa');
});

test('closing a case: the comment survives a failure, and the next case begins without one', async ({ page }) => {
  await page.goto('/piezas');
  const ask = page.getByRole('button', { name: 'Cerrar una incidencia' });
  await ask.click();
  const comment = page.getByLabel('Comentario de cierre (obligatorio)');
  const close = page.getByRole('button', { name: 'Cerrar incidencia' });
  await expect(comment).toBeFocused();
  // Spaces alone do not count as a comment.
  await comment.fill('   ');
  await expect(close).toBeDisabled();
  await comment.fill('  Se reforzó la puerta ');
  await close.click();
  await expect(page.getByText('No se pudo cerrar')).toBeVisible();
  // After the failure the text is still there as typed, with its outer spaces, and the same button
  // can simply be pressed again.
  await expect(comment).toHaveValue('  Se reforzó la puerta ');
  await close.click();
  await expect(page.getByText('Se reforzó la puerta', { exact: true })).toBeVisible();
  await expect(comment).toHaveCount(0);
  await ask.click();
  await expect(comment).toHaveValue('');
  await comment.fill('Otro');
  await page.keyboard.press('Escape');
  // Escape does not drop a comment that was begun; a question comes first. Once leaving is
  // confirmed, the focus returns to the button that opened the dialog.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Salir sin guardar' }).click();
  await expect(comment).toHaveCount(0);
  await expect(ask).toBeFocused();
});
