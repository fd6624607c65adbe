/*
 * Checks that content which scrolls or is cut off on the screen comes out whole on paper. Both
 * tests load their page at the usual size first and then call print, which narrows the window,
 * switches the media and sends the event. What still overflows is measured inside the page.
 */
import { Page } from '@playwright/test';
import { expect, test } from './console';

/** As the browser lays the page out for a letter that stands upright. */
async function print(page: Page): Promise<void> {
  await page.setViewportSize({ width: 725, height: 960 });
  await page.emulateMedia({ media: 'print' });
  // Emulating the media doesn't send beforeprint, so a page that draws its remaining rows on that
  // event would stay short.
  await page.evaluate(() => window.dispatchEvent(new Event('beforeprint')));
}

test('a list that is drawn as far as one scrolls is printed to its end', async ({ page }) => {
  await page.goto('/capacitacion');
  const matriz = page.getByRole('region', { name: 'Matriz de capacitación' });
  await expect(matriz.getByRole('rowheader').first()).toBeVisible();
  // The header row is counted too: 41 rows stand for 40 row headers.
  const all = Number(await matriz.locator('table').getAttribute('aria-rowcount')) - 1;
  // Without this a list drawn in full from the start would pass as well.
  expect(await matriz.getByRole('rowheader').count()).toBeLessThan(all);
  await print(page);
  await expect(matriz.getByRole('rowheader')).toHaveCount(all);
  // Both heights are rounded to whole pixels, so one pixel of difference is no overflow.
  expect(await matriz.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)).toBeLessThan(2);
});

test('a board is printed with all its columns, and a record with all that was written in it', async ({ page }) => {
  await page.goto('/comercial/embudo');
  const columns = page.locator('mv-tarjetas-embudo');
  await expect(columns.first()).toBeVisible();
  await print(page);
  const ends = await columns.evaluateAll((all) => all.map((one) => one.getBoundingClientRect().right));
  expect(ends.length).toBeGreaterThan(4);
  expect(Math.max(...ends)).toBeLessThanOrEqual(725);
  await page.emulateMedia({ media: null });

  await columns.first().getByRole('button').first().click();
  const need = page.getByRole('dialog').getByLabel('Necesidad del cliente');
  await need.fill('Una portería con dos personas, de día y de noche.\n'.repeat(12));
  await page.emulateMedia({ media: 'print' });
  expect(await need.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)).toBeLessThan(2);
});
