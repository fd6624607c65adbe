import { inject, Injectable, InjectionToken, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { Turns } from '@core/lists/turns';
import { settings } from '@settings';
import { MessageService } from 'primeng/api';
import { firstValueFrom } from 'rxjs';
import type { PushedMessage, PushLibrary } from './push-library';

const SHOWN_FOR_MS = 9_000;

/** Fetches the library when push is set up; tests put their own in its place. */
export const PUSH_LIBRARY = new InjectionToken('push library', {
  providedIn: 'root',
  factory: () => (): Promise<PushLibrary | null> => import('./push-library').then(({ openPushLibrary }) => openPushLibrary()),
});

/**
 * Registers this browser for pushed messages and shows those that arrive while the console is in front.
 * Whatever fails here leaves the console without push, and says nothing.
 */
@Injectable({ providedIn: 'root' })
export class PushService {
  private readonly api = inject(ApiService);
  private readonly toasts = inject(MessageService);
  private readonly open = inject(PUSH_LIBRARY);

  /** Under which the backend knows this browser. */
  readonly token = signal<string | null>(null);

  private library: PushLibrary | null = null;
  private listening = false;
  private starting = false;
  private readonly starts = new Turns();

  async init(): Promise<void> {
    const { firebase, fcmVapidKey, fcmApp } = settings;
    if (this.starting || !firebase.apiKey || !fcmVapidKey) return;
    if (!('serviceWorker' in navigator && 'Notification' in window)) return;
    this.starting = true;
    const current = this.starts.next();
    try {
      this.library ??= await this.open();
      if (!this.library) return;
      // The worker cannot read the settings: they travel in its address.
      const worker = await navigator.serviceWorker.register(`/firebase-messaging-sw.js?${new URLSearchParams(firebase).toString()}`);
      if ((await Notification.requestPermission()) !== 'granted') return;
      const token = await this.library.token(worker);
      // Signed out meanwhile: nobody is to be told of this browser any more.
      if (!token || !current()) return;
      this.token.set(token);
      await this.tell('/push/register', { token, app: fcmApp, platform: 'web' });
      if (this.listening) return;
      this.listening = true;
      this.library.onMessage((message) => {
        this.onForeground(message);
      });
    } catch {
      // No push.
    } finally {
      if (current()) this.starting = false;
    }
  }

  onForeground({ notification, data }: PushedMessage): void {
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
    await this.library?.forgetToken().catch(() => null);
  }

  private async tell(path: string, body: object): Promise<void> {
    await firstValueFrom(this.api.post(path, body), { defaultValue: null }).catch(() => null);
  }
}
