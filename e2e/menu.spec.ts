import { MENU } from '../src/app/layout/menu/menu-table';
import { expect, test } from './console';

for (const section of MENU) {
  test(`${section.label}: every entry of the menu opens its page`, async ({ page }) => {
    let waiting = 0;
    page.on('request', () => waiting++);
    page.on('requestfinished', () => waiting--);
    page.on('requestfailed', () => waiting--);

    await page.goto('/mi-perfil');
    const place = page.locator('.layout-root-menuitem').filter({ has: page.getByRole('button', { name: section.label }) });
    await place.getByRole('button').first().click();
    for (const { label, path } of section.items) {
      await place
        .getByRole('link')
        .filter({ has: page.getByText(label, { exact: true }) })
        .click();
      await expect(page, label).toHaveURL((url) => url.pathname === path);
      await expect.poll(() => waiting, label).toBe(0);
    }
  });
}
