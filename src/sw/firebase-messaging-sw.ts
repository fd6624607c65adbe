import { initializeApp } from 'firebase/app';
import { getMessaging, onBackgroundMessage } from 'firebase/messaging/sw';
import { notificationOf, plainMessage, PushedMessage, targetOf } from './pushed-message';

declare const self: ServiceWorkerGlobalScope;

/* Shows what is pushed while no page of the console is in front, and opens the console at a click. */

self.addEventListener('install', () => void self.skipWaiting());
self.addEventListener('activate', (event) => {
  // Only a page that this worker controls can be led elsewhere.
  event.waitUntil(self.clients.claim());
});

// Before the library's own listener: it would show messages with a `notification` part by itself, in its own way.
self.addEventListener('push', (event) => {
  try {
    const message = plainMessage(event.data?.json() as PushedMessage);
    Object.defineProperty(event, 'data', { value: { json: () => message } });
  } catch {
    // Not one of ours.
  }
});

self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(open(targetOf(event.notification.data, self.location.origin)));
});

async function open(target: string): Promise<void> {
  const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  for (const page of windows) {
    const shown = await page.focus().catch(() => null);
    if (!shown) continue;
    await shown.navigate(target).catch(() => null);
    return;
  }
  await self.clients.openWindow(target);
}

// The page hands the settings over in this script's address: a worker cannot read them.
const settings = Object.fromEntries(new URL(self.location.href).searchParams);
/** The library waits for what this answers, though its types don't say so. */
function show(message: PushedMessage): unknown {
  const { title, ...options } = notificationOf(message);
  return self.registration.showNotification(title, options);
}
onBackgroundMessage(getMessaging(initializeApp(settings)), show);
