/*
 * Makes one test per section from the application's own menu table, so a new entry is covered
 * without touching this code. Every link must lead to its path and show a heading with no loading
 * sign left.
 */
import { MENU } from '../src/app/layout/menu/menu-table';
import { expect, test } from './console';

for (const section of MENU) {
  test(`${section.label}: every entry of the menu opens its page`, async ({ page }) => {
    await page.goto('/mi-perfil');
    const place = page.locator('.layout-root-menuitem').filter({ has: page.getByRole('button', { name: section.label }) });
    await place.getByRole('button').first().click();
    for (const { label, path } of section.items) {
      await place
        .getByRole('link')
        .filter({ has: page.getByText(label, { exact: true }) })
        .click();
      await expect(page, label).toHaveURL((url) => url.pathname === path);
      const content = page.getByRole('main');
      await expect(content.getByRole('heading', { level: 1 }).first(), label).toBeVisible();
      await expect(content.getByLabel('Cargando'), label).toHaveCount(0);
    }
  });
}
