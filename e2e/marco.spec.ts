/*
 * Playwright tests of the frame around the pages: the menu in its several modes, keyboard use, and
 * the phone layout. The first test works through the `MODES` table, checking for each mode where
 * the main content begins and that sections can be reached, then tries long lists and closing by
 * keyboard. The rest start on `/links`, one in a low window and one at phone width. Locators are
 * looked up afresh at each use, so the same constant serves before and after a navigation.
 */
import { Locator, Page } from '@playwright/test';
import { expect, test } from './console';

/** The menu's modes, how much of the window's left edge each takes, and how one gets at its sections. */
const MODES: [string, number, ((page: Page) => Promise<void>)?][] = [
  ['Static', 252],
  ['Overlay', 0, (page) => page.getByRole('button', { name: 'Menú', exact: true }).click()],
  ['Slim', 70],
  ['Slim+', 98],
  ['Reveal', 45.5, (page) => page.mouse.move(20, 300)],
  ['Drawer', 73.5, (page) => page.mouse.move(20, 300)],
  ['Horizontal', 0],
];

/**
 * `boundingBox` gives null while the element isn't visible; the poll that calls this then sees
 * undefined and tries again.
 */
const left = (place: Locator): Promise<number | undefined> => place.boundingBox().then((box) => box?.x);

test('each menu mode leaves the page its place and leads to every section', async ({ page }) => {
  // The theme panel has a button only where there is no frame; opened there, it stays open.
  await page.goto('/no-existe');
  // The panel opened here has to stay open through the whole test, since the mode radios are in
  // it.
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('link', { name: 'Go to Dashboard' }).click();

  const menu = page.getByRole('navigation', { name: 'Menú principal' });
  // The mode is passed along as the message of the checks, so a failure in this loop tells which
  // mode it was.
  for (const [mode, room, reach] of MODES) {
    await page.getByRole('radio', { name: mode, exact: true }).check();
    // Polled, because the content may still be sliding when the radio has just been checked.
    await expect.poll(() => left(page.getByRole('main')), mode).toBe(room);
    // The dashboard comes last on purpose of the URL check: every mode starts at `/`, so going to
    // `/visitas-programadas` and back changes the address both times.
    for (const [section, entry, path] of [
      ['Core Negocio', 'Reuniones Programadas', '/visitas-programadas'],
      ['Inicio', 'Dashboard', '/'],
    ] as const) {
      await reach?.(page);
      const title = menu.getByRole('button', { name: section });
      // A section may be open already, and a click would then shut it and hide the entry wanted
      // next.
      if ((await title.getAttribute('aria-expanded')) === 'false') await title.click();
      await menu.getByRole('link', { name: entry, exact: true }).click();
      await expect(page, mode).toHaveURL(path);
      // Takes the pointer off the menu, so that a strip opened by hovering can close and the next
      // `reach` enters it anew.
      await page.mouse.move(700, 700);
    }
  }

  // A list longer than the window scrolls inside it.
  await page.setViewportSize({ width: 1366, height: 420 });
  for (const mode of ['Slim', 'Horizontal']) {
    await page.getByRole('radio', { name: mode, exact: true }).check();
    await menu.getByRole('button', { name: 'Recursos Humanos' }).click();
    const last = menu.getByRole('link', { name: 'Monitoreo de Salud' });
    // Scrolling alone proves little; the check after it asks for the whole link within the 420
    // pixels of height.
    await last.scrollIntoViewIfNeeded();
    await expect(last, mode).toBeInViewport({ ratio: 1 });
    // A click on the page beside the list has to close it before the next mode is tried.
    await page.mouse.click(400, 400);
    await expect(last).toBeHidden();
  }

  // Whoever chooses by keyboard, or thinks better of it, gets the page back from under a strip that widened.
  await page.getByRole('radio', { name: 'Reveal', exact: true }).check();
  // Enter follows the link and Escape gives up, yet both must end alike: focus on the main content
  // and less than half of the menu in sight.
  for (const key of ['Enter', 'Escape']) {
    await page.keyboard.press('Tab');
    await menu.getByRole('link', { name: 'Reuniones Programadas' }).press(key);
    await expect(page.getByRole('main')).toBeFocused();
    await expect(menu).not.toBeInViewport({ ratio: 0.5 });
  }
});

test('a section that opens below the edge of the window comes into sight', async ({ page }) => {
  await page.setViewportSize({ width: 1366, height: 620 });
  await page.goto('/links');
  await page.getByRole('button', { name: 'Sistemas' }).click();
  // `toBeInViewport` doesn't scroll, so the page itself must have brought the section's last link
  // up.
  await expect(page.getByRole('navigation', { name: 'Menú principal' }).getByRole('link').last()).toBeInViewport({ ratio: 0.9 });
});

test('the frame can be worked by keyboard', async ({ page }) => {
  const press = async (...keys: string[]): Promise<void> => {
    for (const key of keys) await page.keyboard.press(key);
  };
  await page.goto('/links');
  // Waits until the frame is drawn; a Tab sent earlier would find nothing to land on.
  await expect(page.getByRole('button', { name: 'Inicio' })).toBeVisible();
  await press('Tab');
  await expect(page.getByRole('button', { name: 'Ir al contenido' })).toBeFocused();
  await press('Enter');
  await expect(page.getByRole('main')).toBeFocused();

  await page.getByRole('button', { name: 'Inicio' }).focus();
  await press('Enter');
  await expect(page.getByRole('link', { name: 'Dashboard' })).toBeVisible();
  // Tab has to go from the opened section's button straight to its first link, which Enter then
  // follows.
  await press('Tab', 'Enter');
  await expect(page).toHaveURL('/');

  const person = page.getByRole('banner').getByRole('button').last();
  await person.focus();
  await press('Enter');
  await expect(page.getByRole('button', { name: 'Cerrar', exact: true })).toBeFocused();
  // While it comes in, its button takes the focus more than once.
  await expect(page.locator('.p-drawer')).toBeInViewport({ ratio: 1 });
  await press('Tab');
  await expect(page.getByRole('link', { name: 'Mi perfil' })).toBeFocused();
  // Closing the drawer must hand the focus back to the button that opened it, not drop it at the
  // top of the page.
  await press('Escape');
  await expect(person).toBeFocused();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 800 } });

  test('the menu lies over the page, and nothing of it stays behind', async ({ page }) => {
    await page.goto('/links');
    const button = page.getByRole('button', { name: 'Menú', exact: true });
    const section = page.getByRole('button', { name: 'Documentación' });
    await button.click();
    await section.click();
    await page.getByRole('link', { name: 'Fichas técnicas' }).click();
    await expect(page).toHaveURL('/documentacion/fichas-tecnicas');
    // Following a link has to close the menu by itself; nothing here closes it.
    await expect(page.getByRole('link', { name: 'Fichas técnicas' })).toBeHidden();

    await button.click();
    await expect(section).toBeInViewport({ ratio: 1 });
    // At 390 pixels wide, x = 370 is a strip near the right edge that the menu leaves free.
    await page.mouse.click(370, 700);
    await expect(section).toBeHidden();
  });
});
