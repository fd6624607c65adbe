/*
 * Runs the notifications page against a backend whose answers each test gives by hand. A test
 * opens the page, answers its request for audiences, types and presses as a user would, and then
 * compares the posted message, the fields and the messages told.
 */
import { OpenPage } from '../../../testing/open-page';
import { NotificacionesPage } from './notificaciones-page';

async function open() {
  const page = new OpenPage(NotificacionesPage);
  page.answer('GET', '/push/topics', { items: [{ topic: 'todos', label: 'Todos los dispositivos' }] });
  await page.settle();
  return page;
}
/**
 * Were the button missing, reading `disabled` of undefined would throw, so its absence can't pass
 * for a disabled one.
 */
const canSend = (): boolean =>
  ![...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === 'Enviar notificación')!.disabled;

it('sends what is complete, once, and keeps it until it has gone out', async () => {
  const page = await open();
  await page.press('Audiencia');
  await page.press('Todos los dispositivos');
  // A title of one space has a length but counts as empty.
  await page.write('Título', ' ');
  await page.write('Mensaje', ' Vía cerrada ');
  expect(canSend()).toBe(false);
  await page.write('Título', 'Cierre');
  await page.write('Enlace al abrir (opcional)', 'marovia.example');
  expect(canSend()).toBe(false);
  await page.write('Enlace al abrir (opcional)', '  ');
  const message = { topic: 'todos', title: 'Cierre', body: 'Vía cerrada' };
  // Refused, failed, and answered without success: after each the form must still be full, as the
  // next round posts the same message with nothing typed again.
  for (const answer of [403, 500, { ok: false }]) {
    await page.press('Enviar notificación');
    expect(page.answer('POST', '/push/send', answer)).toEqual(message);
    await page.settle();
  }
  await page.press('Enviar notificación');
  // One press may leave only one request waiting, so `more` has to be empty.
  const [sent, ...more] = page.waiting('POST', '/push/send');
  await page.write('Mensaje', 'La siguiente');
  sent!.flush({ ok: true });
  await page.settle();
  // The title is unchanged since sending and goes; the message was retyped meanwhile and stays.
  const fields = [...document.querySelectorAll<HTMLInputElement>('input[name], textarea')].map(({ value }) => value);
  expect([more, fields]).toEqual([[], ['', 'La siguiente', '']]);
  expect(page.text()).toContain('Todos los dispositivos');
  expect(page.told).toEqual([
    'Error: No tienes permiso para enviar notificaciones.',
    'Error: Ocurrió un error al enviar. Intenta de nuevo.',
    'No se pudo enviar: El servicio de push rechazó el envío. Revisa la configuración.',
    'Enviada: La notificación se envió a la audiencia seleccionada.',
  ]);
});

// `true` means that the hint is shown. Two slashes lead to another host, so they don't pass as a
// place in the console.
it.each([
  ['marovia.example', true],
  ['//otra.example', true],
  ['javascript:alert(1)', true],
  [' /sos ', false],
  ['HTTPS://marovia.example', false],
  [' ', false],
])('tells how links begin, beside "%s": %s', async (link, help) => {
  const page = await open();
  await page.write('Enlace al abrir (opcional)', link);
  expect(page.text().includes('Empieza por «/»')).toBe(help);
});

it('without audiences nothing can be sent, and they can be asked for again', async () => {
  const page = new OpenPage(NotificacionesPage);
  page.answer('GET', '/push/topics', 500);
  expect([page.told, canSend()]).toEqual([['Aviso: No se pudieron cargar las audiencias.'], false]);
  await page.press('Reintentar');
  // There is a second request to answer because the button asked again.
  page.answer('GET', '/push/topics', { items: [] });
});
