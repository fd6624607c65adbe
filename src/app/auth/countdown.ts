import { signal } from '@angular/core';

/** Whole seconds until a moment. The clock tells, not the ticks: a tab in the background gets few of them. */
export class Countdown {
  private readonly left = signal(0);
  readonly seconds = this.left.asReadonly();
  private timer: ReturnType<typeof setInterval> | undefined;

  start(seconds: number): void {
    this.stop();
    const end = Date.now() + seconds * 1000;
    this.left.set(seconds);
    this.timer = setInterval(() => {
      this.left.set(Math.max(0, Math.ceil((end - Date.now()) / 1000)));
      if (!this.left()) this.stop();
    }, 1000);
  }

  stop(): void {
    clearInterval(this.timer);
  }
}

/** 545 seconds are 9:05. */
export function formatTime(seconds: number): string {
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}
