import { execFileSync } from 'node:child_process';
import { SUPERADMIN } from '../scripts/demo-backend';
import type { Screen } from '../scripts/route-table';
import { hindrances } from './accessibility';
import { expect, test } from './console';

/*
 * Opens every screen of the route table as somebody who may see it. Nothing may go wrong in the browser's console,
 * and nobody may be kept out. Those of an area alone: `npx playwright test e2e/pantallas.spec.ts -g /empleados`.
 *
 * An address with parameters names examples in its route's data, either a value or the list whose first record is
 * opened; what isn't part of the path comes behind the question mark:
 *
 *   { path: ':id', data: { example: { id: '/employees' } }, loadComponent: … }
 */

// Read once: the runner's workers inherit it.
process.env['SCREENS'] ??= execFileSync(process.execPath, ['--import', 'tsx', 'scripts/route-table.ts'], { encoding: 'utf8' });
const SCREENS = JSON.parse(process.env['SCREENS']) as Screen[];

const VISITORS: Record<string, string> = { authGuard: SUPERADMIN, forcePasswordGuard: '1107093412' };

for (const { path, guards, example } of SCREENS) {
  test.describe(() => {
    test.use({ person: guards.map((guard) => VISITORS[guard]).find(Boolean) ?? null });

    test(path, async ({ page, backend }) => {
      let address = path;
      const query = new URLSearchParams();
      for (const [name, from] of Object.entries(example)) {
        const value = from.startsWith('/') ? await backend.firstOf(from) : from;
        if (path.includes(`:${name}`)) address = address.replace(`:${name}`, encodeURIComponent(value));
        else query.set(name, value);
      }
      expect(address, 'parameters without an example in the data of the route').not.toContain(':');

      await page.goto(query.size ? `${address}?${query}` : address);
      await expect(page.getByRole('heading', { level: 1 }).first()).toBeVisible();
      await page.waitForLoadState('networkidle');
      await expect(page).toHaveURL((url) => url.pathname === address);
      expect(await hindrances(page)).toEqual([]);
    });
  });
}
