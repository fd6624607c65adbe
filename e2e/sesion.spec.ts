/*
 * Covers who is signed in: the way in, the session that several tabs share, and the limits of a
 * person with few permissions. Groups that set person to null begin without a session and either
 * use the form or put one into the page with startWith. Tabs of one context share their storage,
 * which is how a renewal, a sign-out or a change of person in one of them concerns the others.
 */
import { DEMO_PASSWORD } from '../demo-backend/company/people';
import { SUPERADMIN } from '../scripts/demo-backend';
import { expect, startWith, test } from './console';

test.describe('signing in', () => {
  // The browser logs a refused request as an error, so the 401 answers that belong to these tests
  // have to be let through.
  test.use({ person: null, tolerated: /status of 401/ });

  test('asks for number, password and code, and tells what was wrong', async ({ page, backend }) => {
    await page.goto('/empleados');
    await expect(page).toHaveURL('/auth/login');
    await page.getByLabel('Cédula').fill(SUPERADMIN);
    await page.getByLabel('Contraseña', { exact: true }).fill('equivocada');
    await page.getByRole('button', { name: 'Continuar' }).click();
    await expect(page.getByText('Cédula o contraseña incorrectas.')).toBeVisible();

    await page.getByLabel('Contraseña', { exact: true }).fill(DEMO_PASSWORD);
    await page.keyboard.press('Enter');
    await page.getByRole('button', { name: 'Enviar código' }).click();
    await expect(page.getByRole('heading', { name: 'Verificación' })).toBeVisible();

    const code = await backend.lastCode();
    // A wrong code that can't be the right one by chance: if the real code is 000000, 111111 is
    // typed.
    await page.keyboard.type(code === '000000' ? '111111' : '000000');
    await expect(page.getByText('Código inválido o expirado. Intenta de nuevo.')).toBeVisible();
    // The sixth digit is enough.
    await page.keyboard.type(code);
    await expect(page).toHaveURL('/');
    await expect(page.getByRole('navigation', { name: 'Ruta' })).toHaveText('Dashboard');
  });

  test('leads a person with a temporary password to a new one first', async ({ page, backend }) => {
    await startWith(page, await backend.signIn('1107093412'));
    await page.goto('/empleados');
    await expect(page).toHaveURL('/auth/cambiar-clave');
  });
});

test.describe('a session in several tabs', () => {
  // ERR_FAILED is what the browser logs for the renewal that is aborted below.
  test.use({ person: null, tolerated: /status of 401|ERR_FAILED/ });

  test('survives a renewal whose answer is lost, and is renewed by one tab for all', async ({ page, context, backend }) => {
    let renewals = 0;
    let lost = true;
    // Set on the context rather than the page, so that renewals of both tabs are counted.
    await context.route('**/auth/refresh', async (route) => {
      renewals++;
      // The request does reach the backend. Aborting only afterwards means that the session is
      // renewed there while the browser still holds the old one.
      const response = await route.fetch();
      if (lost) return route.abort();
      // Later than the other tab would wait.
      await new Promise((done) => setTimeout(done, 1500));
      return route.fulfill({ response });
    });
    const session = await backend.signIn(SUPERADMIN);
    // An access token that is not valid forces a renewal as soon as the page asks for data.
    await startWith(page, { ...session, accessToken: 'vencido' });
    await page.goto('/empleados');
    await expect.poll(() => renewals).toBeGreaterThan(0);
    // Leaves the console before the counter is reset, so no late attempt of this page is counted
    // in the second half.
    await page.goto('about:blank');
    lost = false;
    renewals = 0;
    const other = await context.newPage();
    await Promise.all([page.goto('/empleados'), other.goto('/empleados')]);
    for (const tab of [page, other]) await expect(tab.getByRole('row').nth(5)).toBeVisible();
    // Both tabs start with the outdated token at the same time, yet one renewal has to serve them
    // both.
    expect(renewals).toBe(1);
  });

  test('hides a page after a sign-out elsewhere, and the same person finds it as it was', async ({ page, context, backend }) => {
    const session = await backend.signIn(SUPERADMIN);
    await startWith(page, session);
    await page.goto('/empleados');
    await page.getByRole('button', { name: 'Nuevo empleado' }).click();
    await page.getByLabel('Nombres *').fill('Yeison');
    const other = await context.newPage();
    await other.goto('/');
    await other.locator('.topbar-profile').click();
    await other.getByRole('button', { name: 'Cerrar sesión' }).click();

    const signIn = page.getByRole('dialog', { name: 'Iniciar sesión' });
    await expect(signIn.getByLabel('Cédula')).toBeFocused();
    // Escape must neither close the sign-in nor take the focus away, as the number is then typed
    // without a click.
    await page.keyboard.press('Escape');
    await page.keyboard.press('Escape');
    await page.keyboard.type(SUPERADMIN);
    await signIn.getByLabel('Contraseña', { exact: true }).fill(DEMO_PASSWORD);
    await page.keyboard.press('Enter');
    await signIn.getByRole('button', { name: 'Enviar código' }).click();
    await expect(signIn.getByRole('heading', { name: 'Verificación' })).toBeVisible();
    await page.keyboard.type(await backend.lastCode());
    await expect(signIn).toBeHidden();
    // The draft survives because the page stayed loaded behind the dialog, and the focus returns
    // to the field last used.
    await expect(page.getByLabel('Nombres *')).toHaveValue('Yeison');
    await expect(page.getByLabel('Nombres *')).toBeFocused();
  });

  test('ends for all of them when another person signs in', async ({ page, context, backend }) => {
    await startWith(page, await backend.signIn(SUPERADMIN));
    await page.goto('/empleados');
    await page.getByRole('button', { name: 'Nuevo empleado' }).click();
    await page.getByLabel('Nombres *').fill('Yeison');
    // The second session goes into the same context and replaces the first. The draft has to
    // disappear with its owner, and the menu has to shrink to what the new person may open.
    await startWith(await context.newPage(), await backend.signIn('94512873'));
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(page.getByRole('button', { name: 'Comercial' })).toBeHidden();
  });
});

test.describe('with few permissions', () => {
  test.use({ person: '94512873' });

  test('the menu shows what one may open, and an address beyond it leads home', async ({ page }) => {
    await page.goto('/');
    await expect(page.getByRole('button', { name: 'Recursos Humanos' })).toBeVisible();
    await expect(page.getByRole('button', { name: 'Comercial' })).toBeHidden();
    // Typing the address goes around the menu, so the route itself has to turn the person away.
    await page.goto('/comercial/embudo');
    await expect(page).toHaveURL('/');
  });
});
