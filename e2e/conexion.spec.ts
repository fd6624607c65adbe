/*
 * Puts the console through expired tokens, a stopped backend, a missing network and files that do
 * not arrive, and checks that it recovers without losing work. Nobody is signed in beforehand: the
 * tests store a session themselves with startWith, which lets them spoil its token or point it at
 * another backend. Faults come from disturb, from stopping a backend, from setOffline or from
 * aborted routes, and are lifted again where the test goes on to retry.
 */
import { Request } from '@playwright/test';
import { DEMO_PASSWORD } from '../demo-backend/company/people';
import { DemoBackend, SUPERADMIN } from '../scripts/demo-backend';
import { expect, fetchedAhead, startWith, test } from './console';

// The complaints fixture fails a test on browser errors. The errors provoked here are let through;
// others still count.
test.use({ person: null, tolerated: /status of 401|Failed to load resource|WebSocket connection|ChunkLoadError/ });

test('an expired token is renewed once for all requests that needed it', async ({ page, backend }) => {
  // Only the access token is replaced. The rest of the session stays as issued, so the console can
  // still renew it.
  await startWith(page, { ...(await backend.signIn()), accessToken: 'expired' });
  let refused = 0;
  let renewed = 0;
  page.on('response', (response) => {
    refused += Number(response.status() === 401);
    renewed += Number(response.url().endsWith('/auth/refresh'));
  });
  await page.goto('/');
  await expect(page.getByText('Actividad de los últimos 14 días')).toBeVisible();
  // At least five refusals prove that several requests went out with the stale token; with fewer,
  // a single renewal would show little.
  expect(refused).toBeGreaterThanOrEqual(5);
  expect(renewed).toBe(1);
});

test('two tabs whose token expired renew it once each and go on', async ({ page, context, backend }) => {
  await startWith(page, { ...(await backend.signIn()), accessToken: 'expired' });
  // Long enough that both ask with the same token.
  await backend.disturb({ path: '/auth/refresh', delay: 3000, times: 2 });
  // Pages of one context share localStorage, so both tabs start from the same expired session.
  const tabs = [page, await context.newPage()];
  const renewed = tabs.map((tab) => {
    const requests: string[] = [];
    tab.on('request', (request) => {
      if (request.url().endsWith('/auth/refresh')) requests.push(request.url());
    });
    return requests;
  });
  await Promise.all(tabs.map((tab) => tab.goto('/')));
  for (const tab of tabs) await expect(tab.getByText('Actividad de los últimos 14 días')).toBeVisible();
  // None is allowed too: a tab may find the session that the other has already renewed.
  for (const requests of renewed) expect(requests.length).toBeLessThanOrEqual(1);
});

test('while the backend is away, what was typed stays; when it is back, everything goes on', async ({ page }) => {
  // A backend of its own, because stopping the shared one would break the other tests of this
  // worker. The password changed below also stays out of their way. The base URL belongs to the
  // shared backend, hence the full addresses.
  const backend = await DemoBackend.start();
  await startWith(page, await backend.signIn(), backend.url);
  await page.goto(`${backend.url}/mi-perfil`);
  await page.getByLabel('Contraseña actual').fill(DEMO_PASSWORD);
  await page.getByLabel('Nueva contraseña', { exact: true }).fill('Zoduva2027');
  await page.getByLabel('Confirmar nueva contraseña').fill('Zoduva2027');

  await backend.stop();
  const save = page.getByRole('button', { name: 'Actualizar contraseña' });
  await save.click();
  await expect(page.getByText('No fue posible actualizar la contraseña. No hay conexión con el servidor.')).toBeVisible();
  await expect(page.getByLabel('Nueva contraseña', { exact: true })).toHaveValue('Zoduva2027');

  // Waiting begins before the restart so that the new connection cannot be missed. The second save
  // follows only once the page is connected again, and sends the values still in the fields.
  const live = page.waitForEvent('websocket', (socket) => !socket.isClosed());
  await backend.start();
  await live;
  await save.click();
  await expect(page.getByText('Contraseña actualizada')).toBeVisible();
  await backend.stop();
});

test('a screen that cannot be fetched leaves the page and what was typed', async ({ page, context, backend }) => {
  await startWith(page, await backend.signIn());
  await page.goto('/mi-perfil');
  await page.getByLabel('Contraseña actual').fill('a medias');
  // Opened while there is still a network, so that only the screen behind the link is missing
  // later.
  await page.getByRole('button', { name: 'Core Negocio' }).click();
  const link = page.getByRole('link', { name: 'Rondas' });

  await context.setOffline(true);
  await link.click();
  await expect(page.getByText('No hay conexión con el servidor.')).toBeVisible();
  await expect(page.getByLabel('Contraseña actual')).toHaveValue('a medias');
  await context.setOffline(false);
  await link.click();
  await expect(page).toHaveURL('/rondas');
});

test('a question can be asked without a network', async ({ page, context, backend }) => {
  await startWith(page, await backend.signIn());
  await page.goto('/piezas/oficinas');
  const actions = page.getByRole('button', { name: 'Acciones' }).first();
  await expect(actions).toBeVisible();
  // The question's code has to be in the browser before the network goes; going offline sooner
  // would test a failed fetch instead.
  await fetchedAhead(page);
  await context.setOffline(true);
  await actions.click();
  await page.getByRole('menuitem', { name: 'Eliminar' }).click();
  await expect(page.getByRole('alertdialog')).toBeVisible();
  await context.setOffline(false);
});

test('a question that could not be fetched is asked at the next press', async ({ page, backend }) => {
  // A busy browser has fetched nothing ahead.
  await page.addInitScript(() => {
    // The callback is accepted and never run, so work put off until the browser is idle does not
    // start. It has to be in place before the first page loads.
    window.requestIdleCallback = () => 0;
  });
  await startWith(page, await backend.signIn());
  await page.goto('/empleados');
  await page.getByRole('button', { name: 'Nuevo empleado' }).click();
  const form = page.getByRole('dialog');
  // The number of somebody who already exists, which is what makes the console ask its question on
  // saving.
  await form.getByLabel('Cédula *').fill(SUPERADMIN);
  await form.getByLabel('Nombres *').fill('Ana');
  await form.getByLabel('Apellidos *').fill('Riascos');

  // Fits scripts and the bare root of the server, such as ":4200/", but not the API calls.
  // Blocking starts after the form is open, so only what the question needs is missing.
  const files = /\.js$|:\d+\/$/;
  await page.route(files, (route) => route.abort());
  const save = form.getByRole('button', { name: 'Crear y continuar' });
  await save.click();
  await expect(page.getByText('No hay conexión con el servidor.')).toBeVisible();
  await page.unroute(files);
  await save.click();
  await expect(page.getByRole('alertdialog', { name: 'Cédula ya registrada' })).toBeVisible();
});

test('a first screen that does not arrive says so and keeps its address', async ({ page, backend }) => {
  await startWith(page, await backend.signIn());
  const files = /chunk-\w+\.js$/;
  // The first files are there; what the screen itself needs isn't.
  const first = new Set<string>();
  const note = (request: Request): unknown => first.add(request.url());
  page.on('request', note);
  await page.reload();
  await expect(page.getByLabel('Cédula')).toBeVisible();
  page.off('request', note);
  // Files seen during the reload pass and new ones are aborted: the console starts, but the screen
  // for employees cannot load.
  await page.route(files, (route) => (first.has(route.request().url()) ? route.continue() : route.abort()));
  // Also where the tab's storage is full, the console loads itself anew just once.
  await page.addInitScript(() => {
    const setItem = (): never => {
      throw new Error('full');
    };
    // Plain assignment has no effect on window.sessionStorage, so the property is redefined. Reads
    // find nothing and writes throw, so the console cannot note there that it has already
    // reloaded.
    Object.defineProperty(window, 'sessionStorage', { value: { getItem: () => null, setItem } });
  });
  const gaveUp = page.waitForEvent('console', (message) => message.text().includes('no se recarga otra vez'));
  // The console reloads itself while it starts, which could interrupt a wait for the load event;
  // "commit" returns as soon as the navigation is under way.
  await page.goto('/empleados?estado=activo', { waitUntil: 'commit' });
  await gaveUp;
  await expect(page.getByRole('heading', { name: 'No se pudo abrir la pantalla' })).toBeVisible();
  await expect(page).toHaveURL('/empleados?estado=activo');
  await page.unroute(files);
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByRole('button', { name: 'Nuevo empleado' })).toBeVisible();
});

test('an address that nothing can open leads to the not-found page', async ({ page, backend }) => {
  await startWith(page, await backend.signIn());
  // Parentheses are how Angular's router writes a named outlet; here they ask for one called
  // "aux", alone and behind a valid path.
  for (const address of ['/(aux:x)', '/empleados(aux:x)', '/educativa', '/agente-bot']) {
    await page.goto(address);
    await expect(page.getByRole('heading', { name: 'Oops!' })).toBeVisible();
  }
});
