import { createHash } from 'node:crypto';

/** So many keys are kept at most: whoever makes up new ones makes the oldest be forgotten, and no memory run out. */
const MOST_KEYS = 20_000;

/** What people type can be of any length. */
const short = (key: string): string => (key.length > 64 ? createHash('sha256').update(key).digest('base64') : key);

/** Counts what somebody does too often: so many times in so many minutes. */
export class Attempts {
  /** The longest untouched first. */
  private readonly times = new Map<string, readonly number[]>();

  constructor(
    private readonly most: number,
    private readonly minutes: number,
  ) {}

  /** How many keys are remembered. */
  get size(): number {
    return this.times.size;
  }

  tooMany(key: string): boolean {
    return this.recent(short(key)).length >= this.most;
  }

  count(key: string): void {
    const known = short(key);
    const times = [...this.recent(known), Date.now()].slice(-this.most);
    this.times.delete(known);
    this.times.set(known, times);
    for (const [old] of this.times) {
      if (this.times.size <= MOST_KEYS && this.recent(old).length) break;
      this.times.delete(old);
    }
  }

  /**
   * Counts a try before its outcome is known, and says whether it may be made. Where the outcome takes its time, a
   * thousand tries at once would otherwise all find the count as it was. Who succeeds calls `forget`.
   */
  take(key: string): boolean {
    if (this.tooMany(key)) return false;
    this.count(key);
    return true;
  }

  /** What was taken counts no longer: it went well. What went wrong before stays counted. */
  giveBack(key: string): void {
    this.times.set(short(key), this.recent(short(key)).slice(0, -1));
  }

  forget(key: string): void {
    this.times.delete(short(key));
  }

  private recent(key: string): readonly number[] {
    return (this.times.get(key) ?? []).filter((time) => time > Date.now() - this.minutes * 60_000);
  }
}
