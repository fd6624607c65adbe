/*
 * Runs `SocketService` against a `FakeClient` and a fake clock, and reads the outcome mostly from
 * the times and tokens of the attempts. `setup` provides a session whose access token is a signal:
 * `refresh` replaces it, a test can empty it, and the client asks for a token through its `auth`
 * callback at each attempt. `pass` ticks first, so that effects see a changed session, and then
 * moves the time. A test sets `server` before the attempt it is meant for, because the fake looks
 * at it when the answer comes.
 */
import { computed, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FailedReads } from '@core/lists/failed-reads';
import { AuthService } from '@core/session/auth-service';
import { defer } from 'rxjs';
import { SOCKET_CLIENT, SocketService } from './socket-service';

const SECOND = 1000;

/** The protocol client, towards a server that refuses, accepts or is away. */
class FakeClient {
  server: 'accepts' | 'refuses' | 'away' = 'accepts';
  connected = false;
  active = false;
  /** When it asked to come in, and with which token. */
  readonly attempts: { at: number; token: unknown }[] = [];
  readonly emitted: unknown[][] = [];
  private handlers: { event: string; handler: () => void }[] = [];
  private auth!: (send: (data: { token: unknown }) => void) => void;
  private readonly started = Date.now();

  readonly open = (_url: string, options: { auth: FakeClient['auth'] }): this => {
    this.auth = options.auth;
    return this.connect();
  };

  connect(): this {
    this.active = true;
    // The answer takes its time, so that handlers can be attached before.
    setTimeout(() => {
      this.auth(({ token }) => this.attempts.push({ at: (Date.now() - this.started) / SECOND, token }));
      // `active` being false after `connect_error` tells a refusal, after which the client doesn't
      // come back by itself, from a server that is away.
      this.active = this.server !== 'refuses';
      this.connected = this.server === 'accepts';
      this.tell(this.connected ? 'connect' : 'connect_error');
    });
    return this;
  }

  disconnect(): void {
    this.connected = this.active = false;
    this.tell('disconnect');
  }

  on = (event: string, handler: () => void): void => void this.handlers.push({ event, handler });
  off = (event: string, handler?: () => void): void => {
    // Without a handler, those of the event all go. A new array is made, so taking one away during
    // `tell` doesn't disturb its loop.
    this.handlers = this.handlers.filter((other) => other.event !== event || (handler && other.handler !== handler));
  };
  emit = (...values: unknown[]): void => void this.emitted.push(values);
  tell(event: string): void {
    for (const other of this.handlers) if (other.event === event) other.handler();
  }
}

function setup() {
  vi.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  const client = new FakeClient();
  // Shaped like a JWT; the middle part carries `exp` in seconds, counted from the fake clock,
  // which therefore has to be set before.
  const token = (name: string, seconds: number): string => `${name}.${btoa(JSON.stringify({ exp: Date.now() / SECOND + seconds }))}.x`;
  const access = signal<string | null>(token('first', 3600));
  const refresh = { count: 0, failing: null as number | null, seconds: 3600 };
  const auth = {
    isAuthenticated: computed(() => !!access()),
    get accessToken() {
      return access();
    },
    get refreshTokenValue() {
      return access() && 'r';
    },
    refresh: () =>
      defer(() => {
        // Inside `defer`, so a renewal counts when it is subscribed to, and `failing` is read at
        // that moment.
        refresh.count++;
        // eslint-disable-next-line @typescript-eslint/only-throw-error -- like the HTTP client
        if (refresh.failing !== null) throw { status: refresh.failing };
        // The new token is in place before the answer is emitted, so an attempt made on that
        // answer can send it.
        access.set(token(`renewed${refresh.count}`, refresh.seconds));
        return [{ ok: true }];
      }),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: AuthService, useValue: auth },
      { provide: SOCKET_CLIENT, useValue: client.open },
    ],
  });
  const live = TestBed.inject(SocketService);
  const pass = async (seconds: number): Promise<void> => {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(seconds * SECOND);
  };
  return { client, live, access, token, refresh, pass, times: () => client.attempts.map(({ at }) => Math.round(at)) };
}

describe('SocketService', () => {
  it('reads again what failed once the connection is back, not when it opens with the page', async () => {
    const { client, live, pass } = setup();
    const again = vi.fn();
    TestBed.runInInjectionContext(() => TestBed.inject(FailedReads).follow(again))(true);
    live.connect();
    await pass(1);
    expect(again).not.toHaveBeenCalled();
    client.disconnect();
    await pass(1);
    expect(again).toHaveBeenCalledOnce();
  });

  it('connects at the first need and hands events over; off without a handler ends them all', async () => {
    const { client, live, pass, times } = setup();
    const heard: string[] = [];
    live.on('sos:new', () => heard.push('a'));
    live.on('sos:new', () => heard.push('b'));
    live.emit('hola', 1);
    await pass(1);
    client.tell('sos:new');
    live.off('sos:new');
    client.tell('sos:new');
    // Two `on` and an `emit` share one connection, and the second `tell` reaches nobody.
    expect([times(), heard, client.emitted]).toEqual([[0], ['a', 'b'], [['hola', 1]]]);
  });

  it('comes back to a server that refuses after 0, 5, 10, 20, 40 and then every 60 s, each time with a new token', async () => {
    const { client, live, pass, times, refresh } = setup();
    client.server = 'refuses';
    live.connect();
    await pass(200);
    // The waits add up: 0, then 5, + 10 = 15, + 20 = 35, + 40 = 75, and 60 more each time after
    // that. Seven renewals, one for each attempt but the first.
    expect(times()).toEqual([0, 0, 5, 15, 35, 75, 135, 195]);
    expect(refresh.count).toBe(7);
    client.server = 'accepts';
    // The next attempt is due at 255 s, within these 60.
    await pass(60);
    expect(client.connected).toBe(true);

    // A success begins the series anew.
    client.server = 'refuses';
    client.disconnect();
    await pass(16);
    expect(
      times()
        .slice(-3)
        .map((at) => at - times().at(-3)!),
    ).toEqual([0, 5, 15]);
  });

  it('leaves an ordinary drop to the client', async () => {
    const { client, live, pass, times } = setup();
    client.server = 'away';
    live.connect();
    await pass(100);
    // The fake doesn't come back on its own, so a second time here would be the service's doing.
    expect(times()).toEqual([0]);
  });

  it.each([
    { seconds: 8, refreshed: 1 },
    { seconds: 15, refreshed: 0 },
  ])('renews a token that ends in $seconds s before it comes back: $refreshed', async ({ seconds, refreshed }) => {
    const { client, live, pass, access, token, refresh } = setup();
    live.connect();
    await pass(1);
    // Set once the connection stands, so it is the return that meets the ending token; the limit
    // lies between 8 and 15 s.
    access.set(token('ending', seconds));
    client.disconnect();
    await pass(0.1);
    expect([refresh.count, client.connected]).toEqual([refreshed, true]);
  });

  it.each([
    { failing: 401, attempts: 1 },
    { failing: 503, attempts: 3 },
    { failing: 0, attempts: 3 },
  ])('gives up only where the renewal is refused: $failing', async ({ failing, attempts }) => {
    const { client, live, pass, refresh } = setup();
    client.server = 'refuses';
    refresh.failing = failing;
    live.connect();
    // Renewals are due at 0, 5 and 15 s, and the next one at 35. Status 0 is how Angular's HTTP
    // client reports a request that got no answer.
    await pass(34);
    expect(refresh.count).toBe(attempts);
  });

  it('waits no longer when the network or the person is back; a screen that opens does not hurry it', async () => {
    const { client, live, pass, times } = setup();
    client.server = 'refuses';
    live.connect();
    await pass(40);
    const before = times().length;
    live.on('x', () => undefined);
    live.emit('y');
    await pass(1);
    // After the attempt at 35 s the next is due at 75, so none falls into this second unless
    // something hurries it.
    expect(times().length).toBe(before);
    window.dispatchEvent(new Event('online'));
    await pass(1);
    expect(times().length).toBe(before + 1);
    client.server = 'accepts';
    document.dispatchEvent(new Event('visibilitychange'));
    await pass(1);
    expect(client.connected).toBe(true);
  });

  it('closes with the session and opens again for the next one', async () => {
    const { client, live, pass, access, token } = setup();
    live.connect();
    await pass(1);
    access.set(null);
    await pass(100);
    // The session's end closes the connection, and in 100 s there is no further attempt.
    expect([client.connected, client.attempts.length]).toEqual([false, 1]);
    access.set(token('next', 3600));
    await pass(1);
    // Nobody called `connect()` a second time: the new session alone opened it.
    expect([client.connected, String(client.attempts.at(-1)?.token).split('.')[0]]).toEqual([true, 'next']);
  });

  it('stays closed on purpose until somebody connects', async () => {
    const { client, live, pass } = setup();
    live.connect();
    await pass(1);
    live.disconnect();
    window.dispatchEvent(new Event('online'));
    await pass(100);
    // `online` cuts short the wait after a refusal, but doesn't undo a closing on purpose.
    expect(client.connected).toBe(false);
    live.connect();
    await pass(1);
    expect(client.connected).toBe(true);
  });
});
