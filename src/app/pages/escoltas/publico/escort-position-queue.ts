import { computed, signal } from '@angular/core';
import { firstValueFrom, Observable } from 'rxjs';

/** One place of the phone. */
export interface PosicionEscolta {
  lat: number;
  lng: number;
  /** Metres. */
  precision: number;
  /** Metres a second, where the phone knows it. */
  vel: number | null;
  at: string;
}

const LARGEST = 500;
const AT_ONCE = 120;

/**
 * Positions that wait for a signal. They outlive the page in the browser's storage, each link in an entry of its own;
 * where the browser refuses storage, they wait in memory.
 */
export class EscortPositionQueue {
  private readonly key: string;
  private readonly memory = signal<readonly PosicionEscolta[]>([]);
  private stored = true;
  private sending = false;

  readonly pendientes = computed(() => this.memory().length);

  /** @param send Has to end some day: a connection that hangs would hold up the queue for good. */
  constructor(
    token: string,
    private readonly send: (puntos: readonly PosicionEscolta[]) => Observable<unknown>,
  ) {
    this.key = `mv_escolta_cola_${token}`;
    this.memory.set(this.cola());
  }

  /** What waits, the oldest first. Another tab with the same link may have added some. */
  private cola(): readonly PosicionEscolta[] {
    if (!this.stored) return this.memory();
    try {
      const list: unknown = JSON.parse(localStorage.getItem(this.key) ?? '[]');
      return Array.isArray(list) ? (list as PosicionEscolta[]) : [];
    } catch {
      return [];
    }
  }

  private guardarCola(list: readonly PosicionEscolta[]): void {
    const kept = list.slice(-LARGEST);
    this.memory.set(kept);
    try {
      localStorage.setItem(this.key, JSON.stringify(kept));
      this.stored = true;
    } catch {
      this.stored = false;
    }
  }

  encolar(posicion: PosicionEscolta): void {
    this.guardarCola([...this.cola(), posicion]);
    void this.vaciarCola();
  }

  /** Sends the oldest ones, one request at a time; what was sent leaves the queue, whatever was added meanwhile. */
  async vaciarCola(): Promise<void> {
    const sent = this.cola().slice(0, AT_ONCE);
    if (this.sending || !sent.length || !navigator.onLine) return;
    this.sending = true;
    try {
      await firstValueFrom(this.send(sent), { defaultValue: null });
      const times = new Set(sent.map(({ at }) => at));
      this.guardarCola(this.cola().filter(({ at }) => !times.has(at)));
    } catch {
      // They wait for the next time.
    } finally {
      this.sending = false;
    }
  }
}
