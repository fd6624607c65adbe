/*
 * Drives the chat, the funnel, the contacts and the settings of the WhatsApp assistant in a real
 * browser. Customers are played through backend.act, which sends their messages from outside the
 * page, while the page objects act as the staff. The small locator helpers take a page as argument
 * because one test works with two at once. Most of the checks concern what counts as read, and
 * whether the thread keeps its place when something arrives.
 */
import { Page } from '@playwright/test';
import { hindrances } from './accessibility';
import { expect, test } from './console';

// The flags give Chromium a made-up microphone and grant access to it without a prompt, which the
// voice note needs. The other launch options are kept, but `args` is replaced as a whole.
test.use({
  launchOptions: async ({ launchOptions }, use) => {
    await use({ ...launchOptions, args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'] });
  },
});

/**
 * hasText matches part of the row's text, so the name alone finds it, whatever message stands
 * beside it.
 */
const fila = (page: Page, nombre: string) => page.locator('.fila', { hasText: nombre });
const hilo = (page: Page) => page.getByRole('log', { name: 'Mensajes' });
const caja = (page: Page) => page.getByLabel('Mensaje', { exact: true });
/**
 * An exact name keeps "Enviar" from also matching a longer label that contains it.
 */
const boton = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/** One of the kit's: its icon is part of its name. */
const conIcono = (page: Page, name: string) => page.getByRole('button', { name });

/** A customer whom no other test knows: the company lives on from one to the next. */
const nadieMas = (nombre: string): string => `${nombre} ${crypto.randomUUID().slice(0, 8)}`;

test('a customer writes, the assistant answers, a person takes over with text, files and a voice note, and closes', async ({
  page,
  backend,
}) => {
  await page.goto('/agente-bot/chat');
  // Waiting for the live channel first means that the customer's message has to arrive through it,
  // not with the first load.
  await expect(page.getByText('En vivo')).toBeVisible();
  await backend.act('whatsapp', { nombre: 'Ana Lucía Gil', texto: '¿A qué hora abren?' });
  await fila(page, 'Ana Lucía Gil').click();
  await expect(hilo(page)).toContainText('Atendemos de lunes a viernes');

  await boton(page, 'Humano').last().click();
  await caja(page).fill('Hola *Ana*, le envío los papeles');
  await boton(page, 'Adjuntar').click();
  // The wait begins before the click that opens the chooser; begun afterwards, it could miss the
  // event.
  const elegidos = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: /^Documento PDF/ }).click();
  await (
    await elegidos
  ).setFiles(['uno', 'dos', 'tres'].map((nombre) => ({ name: `${nombre}.txt`, mimeType: 'text/plain', buffer: Buffer.from(nombre) })));
  await expect(page.getByText('3 archivos listos para enviar')).toBeVisible();
  expect(await hindrances(page)).toEqual([]);
  await boton(page, 'Enviar').click();
  await expect(hilo(page).getByRole('link', { name: 'Abrir archivo' })).toHaveCount(3);
  await expect(caja(page)).toHaveValue('');

  await boton(page, 'Grabar nota de voz').click();
  // The pattern accepts 0:01 to 0:09 but not 0:00, so at least a second is recorded before the
  // test moves on.
  await expect(page.getByText(/Grabando nota de voz…\s*0:0[1-9]/)).toBeVisible();
  // Somebody else needs an answer: the note waits where it was begun.
  await page.locator('.fila').last().click();
  // The other conversation must not offer the note for sending, or it could go to the wrong
  // customer.
  await expect(page.getByText('listo para enviar')).toHaveCount(0);
  await fila(page, 'Ana Lucía Gil').click();
  await expect(page.getByText('1 archivo listo para enviar')).toBeVisible();
  await boton(page, 'Enviar').click();
  await expect(hilo(page).locator('audio')).toHaveCount(1);

  // A message that still stands there can be closed, too.
  await page.getByRole('region', { name: 'Conversación', exact: true }).getByRole('button', { name: 'Cerrar' }).click();
  await conIcono(page, 'Sí, cerrar').click();
  await conIcono(page, 'Reabrir').click();
  await expect(page.getByText('Conversación reabierta')).toBeVisible();
});

test('a message counts as read once it was on the screen', async ({ page, backend }) => {
  const rosa = nadieMas('Rosa Mina');
  const escribe = (texto: string) => backend.act('whatsapp', { nombre: rosa, texto });
  // A locator is looked up afresh at each check, so this one follows the badge as its number
  // changes and finds nothing once the badge is gone.
  const sinLeer = fila(page, rosa).getByRole('img', { name: 'sin leer' });
  // Sent one after another, so that the numbering is also the order in the thread. Fourteen are
  // more than one window holds, which the checks on "Pregunta 1" depend on.
  for (let turno = 1; turno <= 14; turno++) await escribe(`Pregunta ${turno}`);
  await page.goto('/agente-bot/chat');
  await fila(page, rosa).click();
  // More than one window shows is read from its beginning, window by window.
  await expect(hilo(page).getByText('Pregunta 1', { exact: true })).toBeInViewport();
  // Opening the conversation puts the first question in view, yet the badge still says 14: the
  // click alone doesn't mark the thread as read.
  await expect(sinLeer).toHaveText('14');
  await boton(page, '14 mensajes nuevos').click();
  await expect(hilo(page).getByText('Pregunta 1', { exact: true })).not.toBeInViewport();
  await hilo(page).press('End');
  // On a busy machine the assistant's answers come after all of the questions.
  await expect(hilo(page).locator('mv-mensaje-chat').last()).toBeInViewport();
  // Once a person has taken over, no answer from the assistant can slip in behind the picture and
  // the messages that follow.
  await boton(page, 'Humano').last().click();
  await expect(page.getByText('el asistente sigue contestando')).toHaveCount(0);
  await expect(sinLeer).toHaveCount(0);

  // Pictures and a long answer push nothing out of sight.
  await backend.act('whatsapp', { nombre: rosa, texto: '', tipo: 'imagen' });
  await boton(page, 'Imagen').last().click();
  await expect(hilo(page).getByAltText('Imagen recibida')).toBeInViewport({ ratio: 0.9 });
  // Four lines make the box taller and leave the thread less height; nine tenths of the picture
  // must still be in view.
  await caja(page).fill('Uno\ndos\ntres\ncuatro');
  await expect(hilo(page).getByAltText('Imagen recibida')).toBeInViewport({ ratio: 0.9 });
  await caja(page).fill('');

  // Whoever reads further up stays there, and is told.
  await hilo(page).evaluate(async (zona) => {
    // Nobody scrolls before the emptied box is drawn.
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
    zona.scrollTo({ top: 0 });
  });
  await expect(hilo(page).getByText('Pregunta 1', { exact: true })).toBeInViewport();
  await escribe('¿Siguen ahí?');
  // Everything earlier was read, so the badge counts just the new message. The reader's place is
  // checked again afterwards, since the arrival must not move it.
  await expect(sinLeer).toHaveText('1');
  await expect(hilo(page).getByText('Pregunta 1', { exact: true })).toBeInViewport();
  await boton(page, '1 mensaje nuevo').click();
  await expect(hilo(page).getByText('¿Siguen ahí?')).toBeInViewport();
  await expect(sinLeer).toHaveCount(0);

  // In one column the conversation lies below the list.
  await page.setViewportSize({ width: 1024, height: 768 });
  // With the window at its top the open conversation is out of view, so the next message has to
  // stay unread although its thread is the chosen one.
  await page.evaluate(() => {
    window.scrollTo({ top: 0 });
  });
  await escribe('Es urgente');
  await expect(fila(page, rosa)).toContainText('Es urgente');
  await expect(sinLeer).toHaveText('1');
  // Clicking the row that is already chosen must still bring the thread into view, and only then
  // does the badge go.
  await fila(page, rosa).click();
  await expect(hilo(page).getByText('Es urgente')).toBeInViewport();
  await expect(sinLeer).toHaveCount(0);
});

test('whoever has gone to the end stays there when more comes, also before it counts as read', async ({ page, backend }) => {
  const rosa = nadieMas('Rosa Mina');
  const escribe = (texto: string) => backend.act('whatsapp', { nombre: rosa, texto });
  for (let turno = 1; turno <= 14; turno++) await escribe(`Pregunta ${turno}`);
  await page.goto('/agente-bot/chat');
  await fila(page, rosa).click();
  const nuevos = boton(page, '14 mensajes nuevos');
  await expect(nuevos).toBeVisible();
  // Nothing counts as read while the window is behind another one.
  await page.evaluate(() => {
    // An own property on the document hides the browser's getter, so `hidden` reads true for the
    // rest of this page's life. The event is sent by hand because nothing really changed.
    Object.defineProperty(document, 'hidden', { value: true });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  // Late answers can lengthen the thread after a key press, so End is pressed again until the
  // button is gone. The short timeout makes a failed attempt give way to the next one quickly.
  await expect(async () => {
    await hilo(page).press('End');
    await expect(nuevos).toHaveCount(0, { timeout: 1000 });
  }).toPass();
  await escribe('¿Siguen ahí?');
  // No key is pressed after this message: the thread has to follow by itself, though the page
  // counts as hidden.
  await expect(hilo(page).getByText('¿Siguen ahí?')).toBeInViewport();
});

test('what one has not seen yet stays announced when a colleague has read and answered it', async ({ page, backend, context }) => {
  const rosa = nadieMas('Rosa Mina');
  const escribe = (texto: string) => backend.act('whatsapp', { nombre: rosa, texto });
  for (let turno = 1; turno <= 14; turno++) await escribe(`Pregunta ${turno}`);
  await page.goto('/agente-bot/chat');
  await fila(page, rosa).click();
  const nuevos = boton(page, '14 mensajes nuevos');
  await expect(nuevos).toBeVisible();
  // A second page of the same context shares the first one's cookies; it plays the colleague.
  const colega = await context.newPage();
  await colega.goto('/agente-bot/chat');
  await fila(colega, rosa).click();
  await expect(boton(colega, '14 mensajes nuevos')).toBeVisible();
  await hilo(colega).press('End');
  await expect(fila(colega, rosa).getByRole('img', { name: 'sin leer' })).toHaveCount(0);
  await caja(colega).fill('Ya le cuento');
  await caja(colega).press('Enter');
  await expect(hilo(page)).toContainText('Ya le cuento');
  // The badge falls on both pages, because what is read is shared. The button stays, because it
  // tells what this page has not shown yet: the first page never left the beginning of the thread.
  await expect(fila(page, rosa).getByRole('img', { name: 'sin leer' })).toHaveCount(0);
  await expect(nuevos).toBeVisible();
});

test.describe('without a connection', () => {
  // Cutting the connection makes the browser report this error, which here belongs to the test.
  test.use({ tolerated: /ERR_INTERNET_DISCONNECTED/ });

  test('what customers write meanwhile is there afterwards; on a phone the conversation comes into view', async ({ page, backend }) => {
    await page.setViewportSize({ width: 390, height: 800 });
    await backend.act('whatsapp', { nombre: 'Luis Ocoró', texto: 'Buenas' });
    await page.goto('/agente-bot/chat');
    await fila(page, 'Luis Ocoró').click();
    await expect(hilo(page)).toBeInViewport();
    await expect(hilo(page)).toContainText('Buenas');
    await page.context().setOffline(true);
    // The page must have noticed the loss before the next messages are sent, or they could still
    // arrive live. Being attached is enough, since on a narrow screen the notice need not be
    // visible.
    await expect(page.getByText('Sin canal en vivo')).toBeAttached();
    await backend.act('whatsapp', { nombre: 'Luis Ocoró', texto: '¿Siguen ahí?' });
    // A customer new to the conversation list: after the reconnection a whole row has to appear,
    // not just a message in an open thread.
    await backend.act('whatsapp', { nombre: 'Marta Tello', texto: 'Primera vez que escribo' });
    await page.context().setOffline(false);
    // There is no reload here, so the page itself has to fetch what it missed.
    await expect(hilo(page)).toContainText('¿Siguen ahí?');
    await expect(fila(page, 'Marta Tello')).toBeAttached();
  });
});

test('a card is dragged to another stage, a contact and the settings are changed', async ({ page }) => {
  await page.goto('/agente-bot/embudo');
  const columna = (nombre: string) => page.getByRole('region', { name: nombre, exact: true });
  const tarjeta = columna('Escalado a humano').getByRole('link').first();
  // Read before the drag: `tarjeta` means the first card of its column, and afterwards that is
  // another card.
  const nombre = (await tarjeta.locator('b').textContent()) ?? '';
  // The position is counted in pixels from the column's top left corner, and the card is then
  // expected first there. The steps send intermediate mouse moves, so that the page sees a
  // movement and not a jump.
  await tarjeta.dragTo(columna('En atención IA'), { targetPosition: { x: 120, y: 30 }, steps: 8 });
  await expect(columna('En atención IA').getByRole('link').first()).toContainText(nombre);
  await expect(page.getByText('Movida a En atención IA')).toBeVisible();
  await conIcono(page, 'Editar etapas').click();
  // Waits until the dialog holds the stored name; the stages are then saved as they were loaded.
  await expect(page.getByLabel('Nombre del embudo')).toHaveValue('Atención al cliente');
  expect(await hindrances(page)).toEqual([]);
  await conIcono(page, 'Guardar etapas').click();
  await expect(page.getByText('Etapas guardadas')).toBeVisible();

  await page.goto('/agente-bot/contactos');
  await page.getByRole('button', { name: 'Editar' }).first().click();
  await page.getByLabel('Etiquetas').fill('cliente, mayorista');
  expect(await hindrances(page)).toEqual([]);
  await conIcono(page, 'Guardar').click();
  await expect(page.getByText('Contacto actualizado')).toBeVisible();
  // The comma typed above separates two labels, so the cell reads them without it.
  await expect(page.getByRole('cell', { name: 'cliente mayorista' })).toBeVisible();

  await page.goto('/agente-bot/configuracion?tab=horario');
  await boton(page, 'Copiar a L-V').first().click();
  await conIcono(page, 'Guardar horario').click();
  await expect(page.getByText('Horario guardado')).toBeVisible();
});
