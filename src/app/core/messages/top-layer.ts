import { computed, Injectable, signal } from '@angular/core';

/**
 * The dialogs that lie above everything, the newest last. While one is open the browser lets nobody reach what lies
 * outside it, so messages and questions move in.
 */
@Injectable({ providedIn: 'root' })
export class TopLayer {
  private readonly open = signal<readonly HTMLElement[]>([]);
  /** The one in which people work. */
  readonly front = computed(() => this.open().at(-1) ?? null);
  /** A map in full screen hides the rest of the page as well. */
  private readonly fullscreen = signal<Element | null>(null);
  /** Where messages and questions can be seen; null: anywhere. */
  readonly place = computed(() => this.front() ?? this.fullscreen());

  constructor() {
    document.addEventListener('fullscreenchange', () => {
      this.fullscreen.set(document.fullscreenElement);
    });
  }

  enter(dialog: HTMLElement): void {
    this.open.update((open) => [...open, dialog]);
  }

  leave(dialog: HTMLElement): void {
    this.open.update((open) => open.filter((other) => other !== dialog));
  }
}
