/*
 * Sends a candidate a test through the interface of the backend, takes it on a phone, and asks the
 * backend for the result. In between the page is reloaded and the network cut, so answers and
 * submission have to survive both.
 */
import { hindrances } from './accessibility';
import { expect, test } from './console';

test('a candidate takes a test on a phone that loses its page and its network, and the result is there', async ({
  browser,
  backend,
  colleague,
}) => {
  const { items } = (await (await colleague.get('talento/pruebas')).json()) as {
    items: { _id: string; nombre: string; activo: boolean }[];
  };
  // At least one active test has to exist in the demo data; without one the next lines fail on
  // undefined.
  const prueba = items.find(({ activo }) => activo)!;
  const email = 'candidata@correo.example';
  const sent = await colleague.post(`talento/pruebas/${prueba._id}/enviar`, { data: { nombre: 'Eva Gil', email } });
  const { pathname, search } = new URL(((await sent.json()) as { enlace: string }).enlace);

  const phone = await browser.newContext({ baseURL: backend.url, viewport: { width: 390, height: 844 }, locale: 'es-CO' });
  const page = await phone.newPage();
  // Path and query are resolved against the phone's baseURL, whatever host the link names.
  await page.goto(pathname + search);
  await expect(page.getByRole('heading', { name: prueba.nombre })).toBeVisible();
  await page.getByRole('button', { name: 'Comenzar' }).click();
  const questions = page.getByRole('group');
  await expect(page.getByText('Respondidas 0 de')).toBeVisible();
  await questions.first().getByRole('radio').last().check();
  await expect(page.getByText('Respondidas 1 de')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);

  await page.reload();
  // The answer given before the reload has to be there again, on the same option.
  await expect(questions.first().getByRole('radio').last()).toBeChecked();
  await expect(page.getByRole('timer')).toHaveText(/\d+:\d\d/);

  // The question about open answers has to come without a network, too.
  await page.waitForLoadState('networkidle');
  await phone.setOffline(true);
  await page.getByRole('button', { name: 'Enviar la prueba' }).click();
  await page.getByRole('button', { name: 'Sí, enviar' }).click();
  await expect(page.getByText('Sin conexión. Intente de nuevo.')).toBeVisible();
  await phone.setOffline(false);
  // After the failed attempt the page must still offer both steps, with nothing to fill in again.
  await page.getByRole('button', { name: 'Enviar la prueba' }).click();
  await page.getByRole('button', { name: 'Sí, enviar' }).click();
  await expect(page.getByText('Prueba enviada. Gracias')).toBeVisible();
  await page.reload();
  await expect(page.getByText('Prueba enviada. Gracias')).toBeVisible();
  await phone.close();

  const found = (await (await colleague.get(`talento/envios?q=${email}`)).json()) as { items: { puntaje_pct: number | null }[] };
  // Asks for exactly one submission with a score. A second one would give two entries, and a null
  // score the type "object".
  expect(found.items.map(({ puntaje_pct }) => typeof puntaje_pct)).toEqual(['number']);
});
