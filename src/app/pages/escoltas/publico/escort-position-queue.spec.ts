/*
 * Checks the queue of positions with a `send` whose answers are Subjects, so a batch stays on its
 * way until `arrives` or `fails` ends it. All queues here use the same token and so share one
 * storage entry.
 */
import { Subject } from 'rxjs';
import { EscortPositionQueue, PosicionEscolta } from './escort-position-queue';

/**
 * One position a minute. The queue recognises what was sent by `at`, so each index needs a time of
 * its own.
 */
const fix = (index: number): PosicionEscolta => ({ lat: 3, lng: -76, precision: 5, vel: null, at: new Date(index * 60_000).toISOString() });

function queue() {
  const sent: { first: string; count: number; answer: Subject<void> }[] = [];
  const cola = new EscortPositionQueue('t', (puntos) => {
    const answer = new Subject<void>();
    sent.push({ first: puntos[0]?.at ?? '', count: puntos.length, answer });
    return answer;
  });
  const settle = async (end: (answer: Subject<void>) => void): Promise<void> => {
    end(sent.at(-1)!.answer);
    // The queue goes on after its await only in later turns; without this pause the checks would
    // run before it has removed the batch.
    await Promise.resolve();
    await new Promise((resolve) => setTimeout(resolve));
  };
  return {
    cola,
    sent,
    arrives: () => settle((answer) => answer.next()),
    fails: () => settle((answer) => answer.error(new Error('caída'))),
  };
}

describe('EscortPositionQueue', () => {
  afterEach(() => {
    vi.restoreAllMocks();
  });

  it('keeps the last 500 of ten hours without signal, and then sends each of them once', async () => {
    const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
    const { cola, sent, arrives, fails } = queue();
    for (let index = 0; index < 600; index++) cola.encolar(fix(index));
    expect([cola.pendientes(), sent.length]).toEqual([500, 0]);

    onLine.mockReturnValue(true);
    void cola.vaciarCola();
    // The first call is still sending, so this one must not start a second batch.
    void cola.vaciarCola();
    expect(sent.map(({ first, count }) => [first, count])).toEqual([[fix(100).at, 120]]);
    // While they are on their way, a new one pushes the oldest out of the full queue.
    cola.encolar(fix(600));
    await arrives();
    // The queue held 100 to 599 and sent 100 to 219. Adding 600 pushed out 100, so only 119 of the
    // sent ones are left to remove: 500 - 119 = 381. Removing the first 120 would lose 220 unsent.
    expect(cola.pendientes()).toBe(381);
    void cola.vaciarCola();
    expect(sent.at(-1)?.first).toBe(fix(220).at);
    await fails();
    expect(cola.pendientes()).toBe(381);
  });

  it('outlives the page, and waits in memory where the browser refuses storage', async () => {
    queue().cola.encolar(fix(1));
    expect(queue().cola.pendientes()).toBe(1);
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new Error('refused');
    });
    const { cola, sent, arrives } = queue();
    cola.encolar(fix(2));
    cola.encolar(fix(3));
    // The first position came from storage before writing failed. It left together with the
    // second, while the third had to wait.
    expect([cola.pendientes(), sent[0]?.count]).toEqual([3, 2]);
    await arrives();
    expect(cola.pendientes()).toBe(1);
  });

  it('counts what it cannot read as nothing', () => {
    localStorage.setItem('mv_escolta_cola_t', '{roto');
    expect(queue().cola.pendientes()).toBe(0);
  });
});
