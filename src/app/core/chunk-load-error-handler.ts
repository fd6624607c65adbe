import { ErrorHandler, inject, Injectable } from '@angular/core';
import { friendlyHttpError } from '@core/api/http-errors';
import { Messages } from '@core/messages/messages';
import { PageLoad } from '@core/page-load';

const FAILED_LOAD: readonly RegExp[] = [
  /Failed to fetch dynamically imported module/i,
  /error loading dynamically imported module/i,
  /Importing a module script failed/i,
  /ChunkLoadError/i,
  /Loading chunk \S+ failed/i,
  // A part of a screen that was to come later (@defer).
  /\bNG0?750\b/,
];

/** A reload that the tab's storage could not note down. Read before the router starts, which writes over it. */
const historyMark: unknown = (history.state as Record<string, unknown> | null)?.['mv_chunk_reload_attempted'];

/** Anything but a plausible time counts as none. */
function timeOf(mark: unknown): number {
  const time = Number(mark);
  return Number.isFinite(time) && time > 1e12 ? time : 0;
}

/**
 * Every uncaught error ends here. After a release, a tab that was open before asks for files that are gone: it is
 * loaded anew, once.
 */
@Injectable()
export class ChunkLoadErrorHandler implements ErrorHandler {
  static readonly RELOAD_FLAG = 'mv_chunk_reload_attempted';
  static readonly MIN_GAP_MS = 20_000;

  private readonly messages = inject(Messages);
  private readonly page = inject(PageLoad);

  handleError(error: unknown): void {
    const message = (error as { message?: unknown } | null | undefined)?.message;
    const text = typeof message === 'string' && message ? message : String(error);
    if (FAILED_LOAD.some((pattern) => pattern.test(text))) void this.recover(text);
    else console.error(error);
  }

  /** When the last automatic reload was (ms), or 0. */
  lastAttempt(): number {
    return Math.max(timeOf(this.readMark()), timeOf(historyMark));
  }

  markAttempt(time: number): void {
    try {
      sessionStorage.setItem(ChunkLoadErrorHandler.RELOAD_FLAG, String(time));
    } catch {
      history.replaceState({ ...(history.state as object | null), [ChunkLoadErrorHandler.RELOAD_FLAG]: time }, '');
    }
  }

  private async recover(text: string): Promise<void> {
    // Without a server a reload would put the browser's error page in place of typed text and alarms.
    if (!(await this.serverAnswers())) {
      this.messages.error('No se pudo abrir la pantalla', friendlyHttpError({ status: 0 }));
      return;
    }
    const now = Date.now();
    if (now - this.lastAttempt() < ChunkLoadErrorHandler.MIN_GAP_MS) {
      console.error('[ChunkLoadError] Se acaba de recargar y sigue fallando; no se recarga otra vez:', text);
      return;
    }
    this.markAttempt(now);
    console.warn('[ChunkLoadError] Hay una versión nueva publicada — recargando…');
    this.page.reload();
  }

  private async serverAnswers(): Promise<boolean> {
    try {
      return (await fetch('/', { cache: 'no-store' })).ok;
    } catch {
      return false;
    }
  }

  private readMark(): unknown {
    try {
      return sessionStorage.getItem(ChunkLoadErrorHandler.RELOAD_FLAG);
    } catch {
      return null;
    }
  }
}
