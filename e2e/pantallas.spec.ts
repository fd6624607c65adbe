import { addressOf, readScreens, visitorOf } from '../scripts/screens';
import { hindrances } from './accessibility';
import { expect, test } from './console';

/*
 * Opens every screen of the route table as somebody who may see it. Nothing may go wrong in the browser's console,
 * and nobody may be kept out. Those of an area alone: `npx playwright test e2e/pantallas.spec.ts -g /empleados`.
 */
for (const screen of readScreens()) {
  test.describe(() => {
    test.use({ person: visitorOf(screen) });

    test(screen.path, async ({ page, backend }) => {
      const address = await addressOf(screen, backend);
      await page.goto(address);
      await expect(page.getByRole('heading', { level: 1 }).first()).toBeVisible();
      await page.waitForLoadState('networkidle');
      await expect(page).toHaveURL((url) => url.pathname === address.split('?')[0]);
      expect(await hindrances(page)).toEqual([]);
    });
  });
}
