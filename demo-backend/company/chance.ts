/* The same company at every start: everything random comes from a fixed seed. */

/** Random numbers that repeat. Each part of the company has a source of its own, so that one's growth doesn't shift the other's. */
export class Chance {
  private state: number;
  private ids = 0;

  constructor(private readonly name: string) {
    this.state = Buffer.from(name).reduce((hash, byte) => Math.imul(hash ^ byte, 0x01000193), 0x811c9dc5) >>> 0;
  }

  /** From 0 up to, but never, 1. */
  next(): number {
    this.state = (this.state + 0x6d2b79f5) >>> 0;
    let mixed = this.state;
    mixed = Math.imul(mixed ^ (mixed >>> 15), mixed | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296;
  }

  /** A whole number from low to high, both included. */
  whole(low: number, high: number): number {
    return low + Math.floor(this.next() * (high - low + 1));
  }

  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.next() * list.length)] as T;
  }

  /** True in so many of a hundred cases. */
  percent(cases: number): boolean {
    return this.next() * 100 < cases;
  }

  /** 24 hexadecimal digits, the same at every start. */
  id(): string {
    const count = (++this.ids).toString(16).padStart(8, '0');
    return Buffer.from(this.name).toString('hex').padEnd(16, '0').slice(0, 16) + count;
  }
}
