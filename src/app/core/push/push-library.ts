import { settings } from '@settings';
import { initializeApp } from 'firebase/app';
import { deleteToken, getMessaging, getToken, isSupported, MessagePayload, onMessage } from 'firebase/messaging';

export type PushedMessage = Pick<MessagePayload, 'notification' | 'data'>;

/** What the console needs of the push service. */
export interface PushLibrary {
  /** Under which the push service knows this browser. */
  token: (worker: ServiceWorkerRegistration) => Promise<string>;
  forgetToken: () => Promise<unknown>;
  onMessage: (handler: (message: PushedMessage) => void) => void;
}

/** Nothing, where the browser can't do it. */
export async function openPushLibrary(): Promise<PushLibrary | null> {
  if (!(await isSupported())) return null;
  const messaging = getMessaging(initializeApp(settings.firebase));
  return {
    // eslint-disable-next-line @typescript-eslint/no-deprecated -- the backend knows browsers by this token
    token: (serviceWorkerRegistration) => getToken(messaging, { vapidKey: settings.fcmVapidKey, serviceWorkerRegistration }),
    // eslint-disable-next-line @typescript-eslint/no-deprecated -- the same
    forgetToken: () => deleteToken(messaging),
    onMessage: (handler) => void onMessage(messaging, handler),
  };
}
