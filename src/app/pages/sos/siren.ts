import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';

const SOUND = '/assets/sounds/sos-alarm.mp3';

/** The sound of an open alert. It is fetched when the panel begins, so that it also rings without a network. */
@Injectable()
export class Siren {
  private readonly state = signal<'quiet' | 'rings' | 'refused'>('quiet');
  /** By the operator, and for the alerts to come. */
  private readonly silenced = signal(false);

  readonly alarmPlaying = computed(() => this.state() === 'rings');
  /** An alert waits without a sound. */
  readonly alarmMuted = computed(() => this.silenced() || this.state() === 'refused');

  private readonly player = Object.assign(new Audio(SOUND), { loop: true, preload: 'auto', volume: 0.85 });
  /** The play that stands. */
  private turn: object | null = null;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.stop();
    });
  }

  /** Unless the operator wants none. A browser that refused the last time may allow it now. */
  ring(): void {
    if (this.silenced() || this.turn) return;
    const mine = (this.turn = {});
    // Loading failed: it begins anew.
    if (this.player.error) this.player.load();
    this.player.play().then(
      () => {
        if (this.turn === mine) this.state.set('rings');
      },
      () => {
        // A sound that was cut off by a stop is no refusal.
        if (this.turn !== mine) return;
        this.turn = null;
        this.state.set('refused');
      },
    );
  }

  stop(): void {
    this.turn = null;
    this.player.pause();
    this.player.currentTime = 0;
    this.state.set('quiet');
  }

  silence(): void {
    this.silenced.set(true);
    this.stop();
  }

  /** Sounds are wanted again, at once if an alert waits. */
  unsilence(waiting: boolean): void {
    this.silenced.set(false);
    this.state.set('quiet');
    if (waiting) this.ring();
  }
}
