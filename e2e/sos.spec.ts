/*
 * Plays SOS alerts through the backend and checks what an operator sees and can do with the panel
 * that opens over the page. The helpers find the panel and carry out the two steps that need a
 * written reason, so the tests can attend or close an alert in one call. The cases cover an alert
 * over a half-filled form, a narrow screen, an answer lost on its way and two operators at once.
 * The alerts live in the backend that the tests use, which is why it is reset after each of them.
 */
import { Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, test } from './console';

// The other launch options are passed on as they came, while args is set anew here. The two media
// flags give the browser a made-up microphone and grant it without asking, which the voice note
// needs.
test.use({
  launchOptions: async ({ launchOptions }, use) => {
    // Whether the alarm may sound on a page that nobody has touched is otherwise up to the browser, each time anew.
    const sound = '--autoplay-policy=no-user-gesture-required';
    await use({ ...launchOptions, args: [sound, '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'] });
  },
});

// An open alert lies over every page of the tests that follow.
test.afterEach(({ backend }) => backend.reset());

/**
 * A locator is looked up again at each use, so the same call finds whichever alert the panel shows
 * at that moment. The name is matched by its beginning alone.
 */
const panel = (page: Page) => page.getByRole('dialog', { name: /^Alerta SOS/ });
/** The × of the dialog has the same name as the button that ends the alert. */
const actionButton = (page: Page, action: 'Atender' | 'Cerrar') =>
  panel(page).locator('footer').getByRole('button', { name: action }).first();
/**
 * Takes an alert through its whole step: open it, write the reason, confirm. The confirming button
 * is called differently for each action, so its name is passed in. The page is a parameter because
 * the test with two operators calls this for the second one.
 */
const justify = async (page: Page, action: 'Atender' | 'Cerrar', confirm: string): Promise<void> => {
  await actionButton(page, action).click();
  await page.getByLabel('Justificación obligatoria').fill('Se llamó al emisor y va una patrulla.');
  await page.getByRole('button', { name: confirm }).click();
};

test('an SOS comes over a form: it rings, is attended, answered, reported and closed, and the form is as it was', async ({
  page,
  backend,
}) => {
  await page.goto('/empleados');
  await page.getByRole('button', { name: 'Nuevo empleado' }).click();
  const field = page.getByLabel('Nombres');
  await field.fill('Ana Lucía');
  // The alert arrives while the cursor is still in the form, so the keys pressed next show whether
  // typing can reach the panel by accident.
  await backend.act('sos', { tipo: 'medica', foto: true });

  // Whoever is typing neither answers nor silences it by mistake.
  await expect(panel(page)).toContainText('Emergencia médica');
  await page.keyboard.press('Enter');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await expect(panel(page)).toContainText('Alarma sonando');

  await justify(page, 'Atender', 'Confirmar atención');
  await expect(panel(page)).toContainText('ATENDIENDO');
  await expect(panel(page)).not.toContainText('Alarma sonando');

  await page.getByLabel('Mensaje', { exact: true }).fill('Ya vamos');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('log')).toContainText('Ya vamos');
  await backend.act('sos-mensaje', { texto: 'Gracias' });
  await expect(page.getByRole('log')).toContainText('Emisor');
  await page.getByRole('button', { name: 'Grabar nota de voz' }).click();
  // Waits for the counter to pass the first second: 0:01 does not match, 0:02 does. The recording
  // therefore has some length before it is stopped and sent.
  await expect(panel(page)).toContainText(/Grabando\s*0:0[2-9]/);
  await page.getByRole('button', { name: 'Detener y enviar audio' }).click();
  await expect(page.getByRole('log').locator('audio')).toHaveCount(1);

  // Put away, it comes back when its sender writes.
  await page.keyboard.press('Escape');
  await expect(panel(page)).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Alertas SOS pendientes: 1' })).toBeVisible();
  await backend.act('sos-mensaje', { texto: 'Están armados' });
  await expect(page.getByRole('log')).toContainText('Están armados');

  // The wait begins before the click, since a download that started earlier than the listener
  // would be missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Descargar imagen' }).click();
  expect((await download).suggestedFilename()).toMatch(/^SOS_\w+\.png$/);

  await justify(page, 'Cerrar', 'Confirmar cierre');
  await expect(panel(page)).toHaveCount(0);
  // The alert has come and gone over the open form. Both the typed name and the cursor must be
  // where they were.
  await expect(field).toHaveValue('Ana Lucía');
  await expect(field).toBeFocused();
});
test('the panel hinders nobody, and on a phone all of it can be reached', async ({ page, backend }) => {
  await page.goto('/sos');
  await backend.act('sos', { foto: true });
  await backend.act('sos-mensaje', { texto: 'Ayuda' });
  await expect(panel(page)).toContainText('Ayuda');
  expect(await hindrances(page)).toEqual([]);
  // The second half repeats the check at the width of a phone, with the field for the reason open
  // and focused, so that this state of the panel is examined too.
  await page.setViewportSize({ width: 390, height: 700 });
  await actionButton(page, 'Atender').click();
  await expect(page.getByLabel('Justificación obligatoria')).toBeFocused();
  expect(await hindrances(page)).toEqual([]);
});

test.describe('with a lost answer', () => {
  test.use({ tolerated: /ERR_FAILED/ });

  test('behind an alert that is attended, a new one shows, and a lost answer leaves nothing to do twice', async ({ page, backend }) => {
    await page.goto('/sos');
    await backend.act('sos', { tipo: 'asalto' });
    await panel(page).getByRole('button', { name: 'Silenciar' }).click();
    // The request is let through to the backend and its answer thrown away. The alert is thus
    // attended there while the page sees a failed call, and it must still end up showing the alert
    // as attended, with no field left asking for the reason again.
    await page.route('**/sos/*/atender', async (route) => {
      await route.fetch();
      await route.abort();
    });
    await justify(page, 'Atender', 'Confirmar atención');
    await expect(panel(page)).toContainText('ATENDIENDO');
    await expect(page.getByLabel('Justificación obligatoria')).toHaveCount(0);

    // The first alert is attended by now, so the count of one stands for the new alert alone. The
    // panel stays with the first until the operator asks to see the other.
    await backend.act('sos', { tipo: 'medica' });
    await expect(panel(page)).toContainText('1 alerta más sin atender');
    await panel(page).getByRole('button', { name: 'Ver ahora' }).click();
    await expect(panel(page)).toContainText('Emergencia médica');
  });
});

test.describe('without a connection', () => {
  test.use({ tolerated: /ERR_INTERNET_DISCONNECTED/ });

  test('two operators and three alerts: what one does shows at the other, and nothing closed stays after a gap', async ({
    page,
    browser,
    backend,
    storageState,
  }) => {
    await page.goto('/sos');
    // The second operator gets a browser context of their own with the same sign-in. Cutting the
    // connection of the first context later leaves this one online.
    const other = await (await browser.newContext({ storageState, baseURL: backend.url })).newPage();
    await other.goto('/');
    // Sent one after the other, so the order is fixed: robbery, medical, fire. The steps below
    // count on the robbery showing first and the medical emergency after it.
    for (const tipo of ['asalto', 'medica', 'incendio']) await backend.act('sos', { tipo });
    await expect(panel(page)).toContainText('Asalto / robo');
    await expect(panel(other)).toContainText('Asalto / robo');

    // One writes why it is over while the other closes it: that reason must not end the next emergency.
    await actionButton(page, 'Cerrar').click();
    await page.getByLabel('Justificación obligatoria').fill('Falsa alarma, se confirmó por radio.');
    await justify(other, 'Cerrar', 'Confirmar cierre');
    await expect(panel(page)).toContainText('Emergencia médica');
    await expect(page.getByLabel('Justificación obligatoria')).toHaveCount(0);
    await expect(page.getByText('tu justificación no se envió')).toBeVisible();

    // The last one is taken back by its sender, the other is closed while this console hears nothing.
    await backend.act('sos-cancelar');
    await page.context().setOffline(true);
    // With the robbery closed and one alert cancelled, this closes the last one. The first console
    // is offline and must still show its panel, which proves that it missed the news. Once it is
    // back online, the panel has to go without a reload.
    await justify(other, 'Cerrar', 'Confirmar cierre');
    await expect(panel(other)).toHaveCount(0);
    await expect(panel(page)).toBeVisible();
    await page.context().setOffline(false);
    await expect(panel(page)).toHaveCount(0);
    await expect(page.getByText('Todo en calma').or(page.getByRole('table', { name: 'Alertas SOS' }))).toBeVisible();
    // This context was opened by hand in the test, so it is closed here as well.
    await other.context().close();
  });
});
