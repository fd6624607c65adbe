import { expect, liveConnection, test } from './console';

// One of them has a bad day with the backend.
test.use({ tolerated: /status of 500/ });
test.afterEach(({ backend }) => backend.reset());

test('people report on the live map; one of them is followed, also in full screen while an SOS comes over it', async ({
  page,
  backend,
}) => {
  const live = liveConnection(page);
  await page.goto('/tracking-gps');
  const panel = page.getByRole('complementary', { name: 'Tracking en vivo' });
  await expect(panel).toContainText(/\d+ en línea/);

  // A signal is lost, and somebody sees to it.
  await live;
  await backend.act('gps-silencio', { minutos: 17 });
  await expect(page.getByText(/lleva 17 min sin reportar/)).toBeVisible();
  const alerta = panel.locator('.fila').filter({ hasText: 'Sin reportar hace 17 min' });
  await alerta.getByRole('button', { name: 'Marcar como atendida' }).click();
  await expect(alerta).toHaveCount(0);

  // One person alone, with the way of the last hours and the sites on it.
  await panel.getByLabel('Buscar persona en el mapa').fill('supervisor');
  await expect(panel.locator('.persona').first()).toContainText('Supervisor');
  await panel.locator('.persona').first().click();
  await expect(page.getByText('Viendo solo a')).toBeVisible();
  await panel.getByText('Elige el rango de tiempo…').click();
  await page.getByRole('option', { name: 'Últimas 12 horas' }).click();
  await expect(panel).toContainText(/\d+,\d\d km\s*distancia estimada/);
  await panel
    .getByRole('button', { name: /ingresos/ })
    .first()
    .click();
  await expect(page.locator('.ruta-visita').first()).toBeVisible();

  // In full screen messages and lists show, and an SOS lies above it all.
  await page.getByRole('button', { name: 'Pantalla completa' }).click();
  await panel.getByRole('combobox').click();
  await page.getByRole('option', { name: 'Última hora' }).click();
  await backend.act('sos', { tipo: 'asalto' });
  const sos = page.getByRole('dialog', { name: /^Alerta SOS/ });
  await expect(sos).toContainText('Asalto / robo');
  await sos.locator('footer').getByRole('button', { name: 'Atender' }).click();
  await page.getByLabel('Justificación obligatoria').fill('Se llamó al emisor y va una patrulla.');
  await page.getByRole('button', { name: 'Confirmar atención' }).click();
  await expect(sos).toContainText('ATENDIENDO');
  await page.keyboard.press('Escape');
  await expect(sos).toHaveCount(0);
  await panel.getByRole('button', { name: 'Ver todos' }).click();
  await expect(page.getByText('Viendo solo a')).toHaveCount(0);
});

test('nobody is said to be missing or well before an answer says so', async ({ page, backend }) => {
  const paths = ['/gps/live', '/gps/un-pins', '/presencias/activas', '/alertas-operacion'];
  for (const path of paths) await backend.disturb({ path, status: 500 });
  await page.goto('/tracking-gps');
  const panel = page.getByRole('complementary', { name: 'Tracking en vivo' });
  await expect(panel).toContainText('No fue posible saber quién está en línea.');
  await expect(panel).not.toContainText(/Nadie|normalidad|en línea\s*$/);
  const again = panel.getByRole('button', { name: 'Reintentar' });
  await expect(again).toHaveCount(paths.length);
  await backend.mend();
  // One press is for all. The page also reads again by itself, so there may be nothing left to press.
  await expect(async () => {
    if (await again.count()) await again.first().click({ timeout: 2000 });
    await expect(again).toHaveCount(0, { timeout: 5000 });
  }).toPass();
  await expect(panel).toContainText(/\d+ en línea/);
  await expect(panel.getByRole('button', { name: /Unidades \(\d+\)/ })).toBeVisible();
});
