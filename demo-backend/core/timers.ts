type Work = () => unknown;

/** What happens by itself, until the next reset. */
export class Timers {
  private readonly timers = new Set<NodeJS.Timeout>();

  /** @param alive Whether the company lives on its own: only with `npm start`, so that tests and pictures find it still. */
  constructor(private readonly alive: boolean) {}

  /** The company's own life: guards move, alerts grow old. Tests call the same function themselves. */
  every(seconds: number, work: Work): void {
    if (this.alive) this.timers.add(setInterval(() => void attempt(work), seconds * 1000));
  }

  /** The end of something that takes its time, in tests too: a synchronisation, somebody's answer. */
  after(seconds: number, work: Work): void {
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      void attempt(work);
    }, seconds * 1000);
    this.timers.add(timer);
  }

  end(): void {
    for (const timer of this.timers) clearTimeout(timer);
    this.timers.clear();
  }
}

/** Nobody waits for an answer, so the log is where a failure is read. */
async function attempt(work: Work): Promise<void> {
  try {
    await work();
  } catch (error) {
    console.error(error);
  }
}
