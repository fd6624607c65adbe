import { inject, Injectable } from '@angular/core';
import { friendlyHttpError } from '@core/api/http-errors';
import { MessageService } from 'primeng/api';

export interface MessageHow {
  /** How long it stays (ms). */
  life?: number;
  /** Stays until it is closed. */
  sticky?: boolean;
}

/** Tells the outcome of what a person did, in the console's one place for messages. */
@Injectable({ providedIn: 'root' })
export class Messages {
  private readonly toasts = inject(MessageService);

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

  private add(severity: string, summary: string, detail: string, { life = 4000, sticky = false }: MessageHow): void {
    this.toasts.add({ severity, summary, detail, life, sticky });
  }
}
