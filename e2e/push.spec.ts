/*
 * Delivers push messages straight to the service worker through the browser's debugging protocol
 * and reads back which notifications it shows. The worker is registered from a page of the same
 * origin, which is then left, so that the messages arrive with no page in front.
 */
import { expect, test } from './console';

/** As the settings of a push project look; nobody is asked for it here. */
const PROJECT = new URLSearchParams({
  apiKey: 'example',
  projectId: 'example',
  appId: '1:123456789012:web:abc',
  messagingSenderId: '123456789012',
});

test('while no page is in front, the worker shows each message once, and one of a kind', async ({
  page,
  context,
  baseURL: origin = '',
}) => {
  await context.grantPermissions(['notifications'], { origin });
  // An image has the origin that registering needs, but runs none of the console's code.
  await page.goto('/assets/brand/logo.png');
  const browser = await context.newCDPSession(page);
  // Listening starts before the domain is enabled and the worker registered, so the update can't
  // be missed. Updates without a registration are passed over.
  const registered = new Promise<string>((resolve) => {
    browser.on('ServiceWorker.workerRegistrationUpdated', ({ registrations: [one] }) => {
      if (one) resolve(one.registrationId);
    });
  });
  await browser.send('ServiceWorker.enable');
  await page.evaluate(async (project) => {
    await navigator.serviceWorker.register(`/firebase-messaging-sw.js?${project}`);
    await navigator.serviceWorker.ready;
  }, PROJECT.toString());
  const registrationId = await registered;
  const [worker] = context.serviceWorkers();
  // No page of the console is there any more.
  await page.goto('about:blank');

  for (const message of [
    { notification: { title: 'Alerta SOS', body: 'Puesto 4' }, data: { tipo: 'sos', link: '/sos' } },
    { notification: { title: 'Alerta SOS', body: 'Puesto 5' }, data: { tipo: 'sos', link: '/sos' } },
    { data: { title: 'Turno', body: 'Mañana a las 6' } },
  ]) {
    // Both alerts lack data.title and get the id '1'; the third gets 'Turno'.
    const data = JSON.stringify({ from: PROJECT.get('messagingSenderId'), fcmMessageId: message.data.title ?? '1', ...message });
    await browser.send('ServiceWorker.deliverPushMessage', { origin, registrationId, data });
  }
  const shown = () =>
    worker?.evaluate(async () => {
      const { registration } = globalThis as unknown as { registration: ServiceWorkerRegistration };
      // Sorted, because the order of the notifications is not what is tested.
      return (await registration.getNotifications()).map(({ body }) => body).sort();
    });
  // Three messages leave two notifications: the second alert has taken the place of the first.
  await expect.poll(shown).toEqual(['Mañana a las 6', 'Puesto 5']);
});
