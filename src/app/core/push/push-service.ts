import { inject, Injectable, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { Turns } from '@core/lists/turns';
import { settings } from '@settings';
import type { MessagePayload, Messaging } from 'firebase/messaging';
import { MessageService } from 'primeng/api';
import { firstValueFrom } from 'rxjs';

const SHOWN_FOR_MS = 9_000;

/**
 * Registers this browser for pushed messages and shows those that arrive while the console is in front.
 * Whatever fails here leaves the console without push, and says nothing.
 */
@Injectable({ providedIn: 'root' })
export class PushService {
  private readonly api = inject(ApiService);
  private readonly toasts = inject(MessageService);

  /** Under which the push service knows this browser. */
  readonly token = signal<string | null>(null);

  private readonly starts = new Turns();
  private starting = false;
  private library: typeof import('firebase/messaging') | null = null;
  private messaging: Messaging | null = null;
  private listening = false;

  async init(): Promise<void> {
    const { firebase, fcmVapidKey, fcmApp } = settings;
    if (this.starting || !firebase.apiKey || !fcmVapidKey) return;
    if (!('serviceWorker' in navigator && 'Notification' in window)) return;
    this.starting = true;
    const current = this.starts.next();
    try {
      const [{ initializeApp }, library] = await Promise.all([import('firebase/app'), import('firebase/messaging')]);
      if (!(await library.isSupported())) return;
      this.library = library;
      this.messaging ??= library.getMessaging(initializeApp(firebase));

      // The worker cannot read the settings: they travel in its address.
      const script = `/firebase-messaging-sw.js?${new URLSearchParams(firebase).toString()}`;
      const serviceWorkerRegistration = await navigator.serviceWorker.register(script);
      if ((await Notification.requestPermission()) !== 'granted') return;

      // eslint-disable-next-line @typescript-eslint/no-deprecated -- the backend knows browsers by this token
      const token = await library.getToken(this.messaging, { vapidKey: fcmVapidKey, serviceWorkerRegistration });
      // Signed out meanwhile: nobody is to be told of this browser any more.
      if (!token || !current()) return;
      this.token.set(token);
      await this.tell('/push/register', { token, app: fcmApp, platform: 'web' });
      if (!this.listening) {
        this.listening = true;
        library.onMessage(this.messaging, (message) => {
          this.onForeground(message);
        });
      }
    } catch {
      // No push.
    } finally {
      if (current()) this.starting = false;
    }
  }

  onForeground({ notification, data }: Pick<MessagePayload, 'notification' | 'data'>): void {
    this.toasts.add({
      key: 'push',
      severity: data?.['severidad'] === 'grave' || data?.['tipo'] === 'sos' ? 'error' : 'info',
      summary: notification?.title || data?.['title'] || 'Notificación',
      detail: notification?.body || data?.['body'] || '',
      life: SHOWN_FOR_MS,
      data,
    });
  }

  async unregister(): Promise<void> {
    this.starts.next();
    this.starting = false;
    const token = this.token();
    // Forgotten first: a refused request ends the session, which would come back here with it.
    this.token.set(null);
    if (token) await this.tell('/push/unregister', { token });
    // eslint-disable-next-line @typescript-eslint/no-deprecated -- ends what getToken began
    if (this.messaging) await this.library?.deleteToken(this.messaging).catch(() => false);
  }

  private async tell(path: string, body: object): Promise<void> {
    await firstValueFrom(this.api.post(path, body), { defaultValue: null }).catch(() => null);
  }
}
