/** Counts what somebody does too often: so many times in so many minutes. */
export class Attempts {
  private readonly times = new Map<string, number[]>();

  constructor(
    private readonly most: number,
    private readonly minutes: number,
  ) {}

  tooMany(key: string): boolean {
    return this.recent(key).length >= this.most;
  }

  count(key: string): void {
    this.times.set(key, [...this.recent(key), Date.now()]);
  }

  forget(key: string): void {
    this.times.delete(key);
  }

  private recent(key: string): number[] {
    return (this.times.get(key) ?? []).filter((time) => time > Date.now() - this.minutes * 60_000);
  }
}
