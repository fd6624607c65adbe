import { expect, test } from './console';

// Without this, the runner turns off the browser's memory of pages left behind.
test.use({
  person: null,
  launchOptions: async ({ launchOptions }, use) => use({ ...launchOptions, ignoreDefaultArgs: ['--disable-back-forward-cache'] }),
});

test('on a shared computer "Back" shows nobody’s code and key', async ({ page }) => {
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
