/*
 * Checks what the public reporting pages keep when somebody goes back or reloads. Nobody is signed
 * in, and the browser runs with its back-forward cache on, which the first test depends on.
 */
import { expect, test } from './console';

// Without this, the runner turns off the browser's memory of pages left behind.
test.use({
  person: null,
  launchOptions: async ({ launchOptions }, use) => use({ ...launchOptions, ignoreDefaultArgs: ['--disable-back-forward-cache'] }),
});

test('on a shared computer "Back" shows nobody’s code and key', async ({ page }) => {
  // The mark is set only when the page returns from the cache. Without it, empty fields would
  // prove nothing, since a fresh load empties them too.
  await page.addInitScript(() => {
    addEventListener('pageshow', ({ persisted }) => {
      if (persisted) sessionStorage.setItem('recordada', 'sí');
    });
  });
  await page.goto('/canal/seguimiento');
  const fields = page.locator('main input');
  await fields.first().fill('REP-2026-0001');
  await page.goto('about:blank');
  await page.goBack();
  await expect(fields.first()).toHaveValue('');
  // It had come back as it was left.
  expect(await page.evaluate(() => sessionStorage.getItem('recordada'))).toBe('sí');
});

test('loaded again in the middle, a report begins anew and still goes back a step at a time', async ({ page, backend }) => {
  const describir = async (): Promise<void> => {
    await page.getByRole('button', { name: 'Hurto' }).click();
    await page.getByRole('button', { name: 'Continuar' }).click();
    await page.getByLabel('¿Qué pasó?').fill('Se llevaron tres computadores');
  };
  await page.goto(`/canal/${await backend.firstOf('/instituciones-educativas?convenio.estado=vigente')}`);
  await describir();
  await page.getByRole('button', { name: 'Continuar' }).click();
  await page.getByLabel('Acepto la política').waitFor();
  await page.reload();
  // Works only from the first step, so it also proves that the reload discarded the progress. It
  // stops before "Continuar", which leaves one step to go back.
  await describir();
  await page.getByRole('button', { name: 'Atrás' }).click();
  await expect(page.getByText('¿Qué quieres reportar?')).toBeVisible();
});
