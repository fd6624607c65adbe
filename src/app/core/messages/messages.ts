import { Injectable, signal } from '@angular/core';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';

export type Severity = 'success' | 'info' | 'warn' | 'error';

export interface MessageHow {
  /** How long it stays (ms). */
  life?: number;
  /** Stays until it is closed. */
  sticky?: boolean;
  /** What it says can be read nowhere else: the next message leaves it its time. */
  kept?: boolean;
}

export interface Message extends MessageHow {
  id: number;
  severity: Severity;
  summary: string;
  detail: string;
  life: number;
  since: number;
}

const LIFE_MS = 4000;
/** So long a message stands beside the next one. */
const READ_MS = 2000;

/** What whoever lacks the permission is told, whatever the screen would say of a failure. */
let refusal = '';

/** Lets a screen tell that something failed. All readings and operations do so by themselves. */
export function tellFailure(failure: unknown, tell: () => void): void {
  refusal = errorStatus(failure) === 403 ? friendlyHttpError(failure) : '';
  try {
    tell();
  } finally {
    refusal = '';
  }
}

/** The screen has a sentence of its own for whoever lacks the permission. */
export function ownSentence(sentence: string): string {
  refusal = '';
  return sentence;
}

/** Tells the outcome of what a person did, in the console's one place for messages. */
@Injectable({ providedIn: 'root' })
export class Messages {
  private readonly list = signal<readonly Message[]>([]);
  private lastId = 0;

  /** What is on the screen, for the outlet. */
  readonly shown = this.list.asReadonly();

  success(summary: string, detail = '', how: MessageHow = {}): void {
    this.add('success', summary, detail, how);
  }

  info(summary: string, detail = '', how: MessageHow = {}): void {
    this.add('info', summary, detail, how);
  }

  warn(summary: string, detail = '', how: MessageHow = {}): void {
    this.add('warn', summary, detail, how);
  }

  error(summary: string, detail = '', how: MessageHow = {}): void {
    this.add('error', summary, detail, how);
  }

  /** A failed request, in the words of the backend where they are fit to show. */
  failure(summary: string, error: unknown, fallback?: string): void {
    this.add('error', summary, friendlyHttpError(error, fallback), {});
  }

  /**
   * Tells that something takes its time. It stays until it is closed, or taken back by what this returns:
   *
   *   const ready = messages.waiting('Generando el enlace…');
   */
  waiting(summary: string, detail = ''): () => void {
    const message = this.add('info', summary, detail, { sticky: true });
    return () => {
      this.close(message);
    };
  }

  close(message: Message): void {
    this.list.update((list) => list.filter((other) => other !== message));
  }

  /** Takes all from the screen, until what this returns brings it back. */
  setAside(): () => void {
    const aside = this.list();
    this.list.set([]);
    return () => {
      this.list.update((list) => [...aside, ...list]);
    };
  }

  /** Another try: what the one before said no longer counts. */
  clear(): void {
    this.list.set([]);
  }

  private add(severity: Severity, summary: string, detail: string, how: MessageHow): Message {
    const message = { life: LIFE_MS, ...how, id: ++this.lastId, severity, summary, detail: refusal || detail, since: Date.now() };
    // What has been read, or is said again, makes room: several would lie over the tabs of a dialog.
    const stays = (other: Message): boolean =>
      !!(other.sticky || other.kept) || (message.since - other.since < READ_MS && (other.summary !== summary || other.detail !== detail));
    this.list.update((list) => [...list.filter(stays), message]);
    return message;
  }
}
