/*
 * Replaces `SocketService` by a hand-driven `Wire` and counts how often `reloadOn` reloads.
 * `screen` registers it in an injection context, `burst` tells events and moves the fake clock,
 * and resetting the testing module stands for leaving the screen, since it runs the `onDestroy`
 * callbacks. Fake timers have to be on before `screen`, because `reloadOn` reads the clock as soon
 * as it is called.
 */
import { TestBed } from '@angular/core/testing';
import { ReloadHow, reloadOn } from './reload-on';
import { SocketService } from './socket-service';

type Handler = () => void;

/** A connection without a server, which tells what the test says. */
class Wire {
  connected = true;
  readonly handlers = new Map<string, Set<Handler>>();
  /**
   * `reloadOn` reads `connected` from what this gives back.
   */
  connect = (): this => this;
  on = (event: string, handler: Handler): void => {
    this.handlers.set(event, (this.handlers.get(event) ?? new Set()).add(handler));
  };
  off = (event: string, handler: Handler): void => void this.handlers.get(event)?.delete(handler);
  tell = (event: string): void => this.handlers.get(event)?.forEach((handler) => handler());
}

function screen(how?: ReloadHow, connected = true) {
  const wire = new Wire();
  wire.connected = connected;
  TestBed.configureTestingModule({ providers: [{ provide: SocketService, useValue: wire }] });
  const reload = vi.fn();
  TestBed.runInInjectionContext(() => reloadOn(['rondas:update'], reload, how));
  /** One event every so many ms. */
  const burst = (events: number, gap: number): void => {
    for (let event = 0; event < events; event++) {
      wire.tell('rondas:update');
      vi.advanceTimersByTime(gap);
    }
  };
  return { wire, reload, burst };
}

describe('reloadOn', () => {
  beforeEach(() => vi.useFakeTimers());

  // 120 events last 12 s: the burst is cut at 5 and 10 s, and the rest reloads 400 ms after the
  // last event, at 12.3 s. With `every` the reloads come at 5, 10 and 15 s.
  it.each<[string, ReloadHow | undefined, number, number, number]>([
    ['at once', undefined, 3, 100, 3],
    ['once after a burst', { after: 400 }, 10, 100, 1],
    ['now and then while a burst has no end', { after: 400 }, 120, 100, 3],
    ['at most once in five seconds', { every: 5000 }, 110, 100, 3],
  ])('reloads %s', (_, how, events, gap, times) => {
    const { reload, burst } = screen(how);
    burst(events, gap);
    vi.advanceTimersByTime(10_000);
    expect(reload).toHaveBeenCalledTimes(times);
  });

  it('reloads once more when the connection comes back, but not for a quick first one', () => {
    const back = screen();
    back.wire.tell('connect');
    expect(back.reload).toHaveBeenCalledTimes(1);

    TestBed.resetTestingModule();
    const first = screen(undefined, false);
    // 300 ms lie within `FRESH_MS`; the 20 s further down don't.
    vi.advanceTimersByTime(300);
    first.wire.tell('connect');
    expect(first.reload).not.toHaveBeenCalled();

    // Opened while the connection was down: what happened since the first load is unknown.
    TestBed.resetTestingModule();
    const down = screen(undefined, false);
    vi.advanceTimersByTime(20_000);
    down.wire.tell('connect');
    expect(down.reload).toHaveBeenCalledTimes(1);
  });

  it('takes only its own handlers away when it is left, and reloads no more', () => {
    const { wire, reload } = screen({ after: 400, whenShown: true });
    const badge = vi.fn();
    wire.on('rondas:update', badge);
    wire.tell('rondas:update');
    TestBed.resetTestingModule();
    vi.advanceTimersByTime(1000);
    wire.tell('rondas:update');
    document.dispatchEvent(new Event('visibilitychange'));
    vi.advanceTimersByTime(1000);
    // The badge hears both events, one before and one after the screen is left; the pending reload
    // was cleared on leaving.
    expect([reload.mock.calls.length, badge.mock.calls.length]).toEqual([0, 2]);
  });
});
