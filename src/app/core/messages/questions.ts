import { inject, Injectable, signal } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';

export interface Question {
  header: string;
  /** Plain text; line breaks are kept. In parts, what it is about stands out: `['¿Desea borrar ', { bold: nombre }, '?']` */
  message: string | readonly (string | { readonly bold: string })[];
  accept?: string;
  /** Null: there is nothing to decide, just something to read. */
  reject?: string | null;
  /** The answer "yes" destroys something. */
  danger?: boolean;
  icon?: string;
}

export interface TextQuestion extends Question {
  /** Name of the field. */
  label: string;
  value?: string;
  placeholder?: string;
  /** Accepts an empty answer. */
  optional?: boolean;
  /** The answer counts as it was typed: a blank is one, too. */
  asTyped?: boolean;
  multiline?: boolean;
  maxLength?: number;
}

export interface PendingQuestion {
  question: Question | TextQuestion;
  answer: (text: string | null) => void;
}

/**
 * Asks before something happens: `if (await questions.ask({ … })) …`. It stands in for the browser's own
 * boxes, which freeze the page and would hide an alarm. Questions asked together come one after another.
 */
@Injectable({ providedIn: 'root' })
export class Questions {
  private readonly queue = signal<readonly PendingQuestion[]>([]);
  /** The question on the screen, for the outlet. */
  readonly pending = this.queue.asReadonly();

  constructor() {
    // Whoever leaves the page has thought better of it. What a guard asks on the way out comes after this.
    inject(Router)
      .events.pipe(filter((event) => event instanceof NavigationStart))
      .subscribe(() => {
        for (const { answer } of this.queue()) answer(null);
      });
  }

  async ask(question: Question): Promise<boolean> {
    return (await this.put(question)) !== null;
  }

  /** The typed line, or null when the person thought better of it. */
  askText(question: TextQuestion): Promise<string | null> {
    return this.put(question);
  }

  private put(question: Question | TextQuestion): Promise<string | null> {
    // Whoever presses twice asks once.
    if (this.queue().some((other) => JSON.stringify(other.question) === JSON.stringify(question))) return Promise.resolve(null);
    return new Promise((resolve) => {
      const pending: PendingQuestion = {
        question,
        answer: (text) => {
          this.queue.update((queue) => queue.filter((other) => other !== pending));
          resolve(text);
        },
      };
      this.queue.update((queue) => [...queue, pending]);
    });
  }
}
