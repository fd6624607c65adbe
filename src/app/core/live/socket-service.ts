import { effect, inject, Injectable, InjectionToken, untracked } from '@angular/core';
import { errorStatus } from '@core/api/http-errors';
import { FailedReads } from '@core/lists/failed-reads';
import { AuthService } from '@core/session/auth-service';
import { endsWithin } from '@core/session/session';
import { settings } from '@settings';
import { firstValueFrom } from 'rxjs';
import { io, Socket } from 'socket.io-client';

/** Each caller names the data of its own event. */
type Handler = (...values: never[]) => void;
type AnyHandler = (...values: unknown[]) => void;

const FIRST_DELAY_MS = 5_000;
const LONGEST_DELAY_MS = 60_000;
const SPARE_MS = 10_000;

/** Opens the connection; tests put their own in its place. */
export const SOCKET_CLIENT = new InjectionToken<typeof io>('socket client', { providedIn: 'root', factory: () => io });

/**
 * The console's one live connection. Ordinary drops the client mends by itself; where it gives up (the
 * server refused the token, or a side closed the connection) this service revives it.
 */
@Injectable({ providedIn: 'root' })
export class SocketService {
  private readonly auth = inject(AuthService);
  private readonly open = inject(SOCKET_CLIENT);
  private readonly failures = inject(FailedReads);

  private socket: Socket | null = null;
  private reviveTimer: ReturnType<typeof setTimeout> | undefined;
  private reviveAttempts = 0;
  private reviving = false;
  private lastSentToken: string | null = null;
  private rejectedToken: string | null = null;
  private closedOnPurpose = false;

  constructor() {
    effect(() => {
      const signedIn = this.auth.isAuthenticated();
      untracked(() => {
        // Signed in again, perhaps in another tab: what is on the screen goes on listening.
        if (signedIn) {
          this.wake();
          return;
        }
        this.cancelRevival();
        this.socket?.disconnect();
      });
    });
    window.addEventListener('online', () => {
      this.wake();
    });
    document.addEventListener('visibilitychange', () => {
      if (document.visibilityState === 'visible') this.wake();
    });
  }

  connect(): Socket {
    this.closedOnPurpose = false;
    if (this.socket) {
      this.ensureAlive();
      return this.socket;
    }
    const socket = this.open(settings.socketUrl, {
      transports: ['websocket'],
      auth: (send) => {
        this.lastSentToken = this.auth.accessToken;
        send({ token: this.lastSentToken });
      },
    });
    this.socket = socket;
    let gone = false;
    socket.on('connect', () => {
      this.reviveAttempts = 0;
      this.cancelRevival();
      // It opens right after the page: what fails there for another reason would be told twice.
      if (gone) this.failures.readAgain();
      gone = false;
    });
    socket.on('connect_error', () => {
      gone = true;
      if (socket.active) return;
      this.rejectedToken = this.lastSentToken;
      this.scheduleRevive();
    });
    socket.on('disconnect', () => {
      gone = true;
      if (!socket.active) this.scheduleRevive();
    });
    return socket;
  }

  disconnect(): void {
    this.closedOnPurpose = true;
    this.cancelRevival();
    this.socket?.disconnect();
  }

  on(event: string, handler: Handler): void {
    this.connect().on(event, handler as AnyHandler);
  }

  /** Without a handler, every handler of the event goes. */
  off(event: string, handler?: Handler): void {
    this.socket?.off(event, handler as AnyHandler | undefined);
  }

  emit(event: string, ...values: unknown[]): void {
    this.connect().emit(event, ...values);
  }

  /** Revives at once when a revival is due and none is pending. */
  ensureAlive(): void {
    if (!this.reviveTimer) this.reviveNow();
  }

  /** The access token is missing or about to end. */
  tokenExpired(): boolean {
    const token = this.auth.accessToken;
    return !token || endsWithin(SPARE_MS, token);
  }

  /** The network or the person is back: no reason to wait any longer. */
  private wake(): void {
    this.cancelRevival();
    this.reviveNow();
  }

  private reviveNow(): void {
    if (this.stopped() && !this.closedOnPurpose && !this.reviving && this.auth.accessToken) void this.revive();
  }

  private stopped(): boolean {
    return !!this.socket && !this.socket.connected && !this.socket.active;
  }

  private cancelRevival(): void {
    clearTimeout(this.reviveTimer);
    this.reviveTimer = undefined;
  }

  private scheduleRevive(): void {
    if (this.reviveTimer || this.reviving || this.closedOnPurpose || !this.auth.accessToken) return;
    const delay = this.reviveAttempts ? Math.min(LONGEST_DELAY_MS, FIRST_DELAY_MS * 2 ** (this.reviveAttempts - 1)) : 0;
    this.reviveAttempts++;
    this.reviveTimer = setTimeout(() => {
      this.reviveTimer = undefined;
      void this.revive();
    }, delay);
  }

  private async revive(): Promise<void> {
    if (!this.stopped() || this.reviving) return;
    this.reviving = true;
    let again = false;
    try {
      if (this.tokenExpired() || this.auth.accessToken === this.rejectedToken) {
        if (!this.auth.refreshTokenValue) return;
        await firstValueFrom(this.auth.refresh());
      }
      if (this.auth.accessToken && this.stopped()) this.socket?.connect();
    } catch (error) {
      // Refused: the next request decides about the session. Anything else may pass.
      again = ![400, 401].includes(errorStatus(error));
    } finally {
      this.reviving = false;
    }
    if (again) this.scheduleRevive();
  }
}
