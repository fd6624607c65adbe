import { DestroyRef, inject } from '@angular/core';
import { SocketService } from './socket-service';

export interface ReloadHow {
  /** Wait so long after the last event of a burst (ms); one that never ends is cut after 5 s. */
  after?: number;
  /** At most one reload in so many ms, counted from the start of the last one; the screen's first load counts. */
  every?: number;
  /** Also when the browser tab is shown again. */
  whenShown?: boolean;
  /** Only a connection that was lost and came back reloads, never the first one, however late it comes. */
  onlyWhenBack?: boolean;
}

export interface Reloads {
  /** The screen has just started a load of its own, such as "Reintentar": the time until the next one counts from here. */
  readonly started: () => void;
}

const LONGEST_BURST_MS = 5_000;
/** A first connection that comes this soon after the first load has missed nothing. */
const FRESH_MS = 1_000;

/**
 * Reloads a screen when something of its area changed, and once more when the connection comes back,
 * because the events of the gap are lost. Ends with the screen. Call it where the first load starts:
 *
 *   reloadOn(written('rondas'), this.lista.reload, { after: 400 });
 */
export function reloadOn(events: readonly string[], reload: () => void, how: ReloadHow = {}): Reloads {
  const socket = inject(SocketService);
  let timer: ReturnType<typeof setTimeout> | undefined;
  let lastStart = Date.now();
  let burstStart = 0;

  const run = (): void => {
    timer = undefined;
    lastStart = Date.now();
    reload();
  };
  const changed = (): void => {
    const now = Date.now();
    if (how.every !== undefined) {
      timer ??= setTimeout(run, Math.max(0, how.every - (now - lastStart)));
    } else if (how.after !== undefined) {
      if (timer === undefined) burstStart = now;
      clearTimeout(timer);
      timer = setTimeout(run, Math.min(how.after, burstStart + LONGEST_BURST_MS - now));
    } else {
      run();
    }
  };

  let wasConnected = socket.connect().connected;
  const connected = (): void => {
    if (wasConnected || (!how.onlyWhenBack && Date.now() - lastStart > FRESH_MS)) changed();
    wasConnected = true;
  };
  const shown = (): void => {
    if (document.visibilityState === 'visible') changed();
  };

  for (const event of events) socket.on(event, changed);
  socket.on('connect', connected);
  if (how.whenShown) document.addEventListener('visibilitychange', shown);

  inject(DestroyRef).onDestroy(() => {
    clearTimeout(timer);
    for (const event of events) socket.off(event, changed);
    socket.off('connect', connected);
    document.removeEventListener('visibilitychange', shown);
  });
  return {
    started: () => {
      lastStart = Date.now();
      if (!timer) return;
      clearTimeout(timer);
      timer = undefined;
      changed();
    },
  };
}

/** The events of every change to a collection. */
export const written = (collection: string): string[] => ['insert', 'update', 'replace', 'delete'].map((what) => `${collection}:${what}`);
