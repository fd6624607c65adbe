/*
 * Drives the whole dashboard page against a fake socket and a slow fake backend under fake timers,
 * so that the moment of each load can be checked to the second. The backend numbers its answers
 * and puts the number into the first figure on the page; reading that figure tells which load is
 * on screen. Tests open the page, let time pass, emit events and compare the start times, which
 * show that loads keep at least 5 s between them.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ApiService } from '@core/api/api-service';
import { SocketService } from '@core/live/socket-service';
import { defer, map, mergeMap, Observable, of, throwError, timer } from 'rxjs';
import { DashboardPage } from './dashboard-page';
import { Tablero, TableroKpis } from './tablero';

const SECOND = 1000;

/** The live connection, as far as a page sees it. */
class FakeSocket {
  connected = true;
  /**
   * Entries are pairs of event and handler, so off has to compare their contents; a new pair would
   * never equal a stored one. The set must be empty once the page is destroyed.
   */
  readonly handlers = new Set<readonly [string, () => void]>();
  connect = () => this;
  on = (event: string, handler: () => void) => this.handlers.add([event, handler]);
  off = (event: string, handler: () => void) => {
    for (const entry of this.handlers) if (entry[0] === event && entry[1] === handler) this.handlers.delete(entry);
  };
  emit(event: string): void {
    for (const [name, handler] of this.handlers) if (name === event) handler();
  }
}

/** A backend that needs its time; each answer counts one round more. */
class SlowBackend {
  delay = 0;
  failing = false;
  readonly starts: number[] = [];
  open = 0;
  /**
   * The highest number of requests under way at once. A request that is unsubscribed before its
   * timer fires is never counted down, so a page that cancelled slow loads would push this up.
   */
  mostOpen = 0;

  get(): Observable<Tablero> {
    // defer makes a load count when it is subscribed to, not when get is called.
    return defer(() => {
      // push returns the new length, so the first load is round 1, the second round 2, failed ones
      // included.
      const answer = this.answer(this.starts.push(Date.now()));
      this.mostOpen = Math.max(this.mostOpen, ++this.open);
      return timer(this.delay).pipe(
        map(() => this.open--),
        mergeMap(() => (this.failing ? throwError(() => ({ status: 500 })) : [answer])),
      );
    });
  }

  private answer(round: number): Tablero {
    // Answers any figure the page asks for: 0 for each name except rondas_24h, which carries the
    // round.
    const kpis = new Proxy({}, { get: (_, name) => (name === 'rondas_24h' ? round : 0) }) as TableroKpis;
    const caso = { _id: 'caso/1', descripcion: 'Vidrio roto', un_id: 'u1', created_at: '2026-03-02T13:00:00Z' };
    return {
      kpis,
      chart_14d: [],
      top_un_rondas: [],
      sos_recientes: [],
      incidencias_recientes: [caso],
      novedades_recientes: [],
      generated_at: '2026-03-02T13:00:00Z',
    };
  }
}

describe('DashboardPage', () => {
  let socket: FakeSocket;
  let backend: SlowBackend;

  beforeEach(async () => {
    // Must come before the page is created, so that its timers and Date run on the fake clock.
    // Eight in the morning is what the greeting "Buenos días" relies on.
    vi.useFakeTimers({ now: new Date('2026-03-02T08:00:00-05:00') });
    socket = new FakeSocket();
    backend = new SlowBackend();
    await TestBed.configureTestingModule({
      imports: [DashboardPage],
      providers: [
        { provide: SocketService, useValue: socket },
        { provide: ApiService, useValue: backend },
      ],
    }).compileComponents();
  });

  async function open() {
    const fixture = TestBed.createComponent(DashboardPage);
    TestBed.tick();
    // Even a delay of 0 goes through a timer, so time has to be advanced before the first answer
    // can show.
    await pass(0);
    return fixture;
  }
  async function pass(ms: number): Promise<void> {
    // The async variant also lets promises settle between timers; the tick after it renders the
    // result.
    await vi.advanceTimersByTimeAsync(ms);
    TestBed.tick();
  }
  const text = (fixture: { nativeElement: HTMLElement }) => fixture.nativeElement.textContent;
  const rondas = (fixture: { nativeElement: HTMLElement }) => Number(fixture.nativeElement.querySelector('mv-saludo dd')?.textContent);
  /** When the loads started, in seconds since the page opened. */
  const starts = () => backend.starts.map((time) => (time - backend.starts[0]!) / SECOND);

  it('merges a burst of events into one reload at once and one 5 s later', async () => {
    const fixture = await open();
    expect(text(fixture)).toContain('Buenos días');
    await pass(20 * SECOND);
    for (let event = 0; event < 10; event++) {
      socket.emit('sos:new');
      await pass(100);
    }
    await pass(20 * SECOND);
    // The first event at 20 s loads at once, as the last load is long past; the other nine, up to
    // 20.9 s, share one load at 25 s.
    expect(starts()).toEqual([0, 20, 25]);

    socket.emit('actividad:cambio');
    await pass(2 * SECOND);
    socket.emit('sos:closed');
    await pass(2 * SECOND);
    socket.emit('actividad:cambio');
    await pass(20 * SECOND);
    // The clock stands at 41 s: that event loads at once, and those at 43 s and 45 s merge into
    // the load at 46 s.
    expect(starts().slice(3)).toEqual([41, 46]);
  });

  it('reloads when the connection comes back, not when it comes up for the first time', async () => {
    socket.connected = false;
    await open();
    await pass(10 * SECOND);
    socket.emit('connect');
    await pass(10 * SECOND);
    expect(starts()).toEqual([0]);
    socket.emit('connect');
    document.dispatchEvent(new Event('visibilitychange'));
    await pass(10 * SECOND);
    // The connect at 10 s is the first one and loads nothing. The one at 20 s is a return, and the
    // visibility change in the same moment must not add a load at 25 s.
    expect(starts()).toEqual([0, 20]);
  });

  it('moves on through an hour of events with a backend that needs 7 s', async () => {
    backend.delay = 7 * SECOND;
    const fixture = await open();
    expect(fixture.nativeElement.querySelector('[aria-label="Cargando"]')).not.toBeNull();
    await pass(7 * SECOND);
    for (let minute = 1; minute <= 60; minute++) {
      const before = rondas(fixture);
      for (let event = 0; event < 60; event++) {
        socket.emit('actividad:cambio');
        await pass(SECOND);
      }
      // One load every 5 s makes twelve rounds a minute, so more than ten must reach the screen. A
      // page that dropped a running load for each newer one would stand still, since 7 s is longer
      // than 5 s.
      expect(rondas(fixture)).toBeGreaterThan(before + 10);
    }
    // With starts 5 s apart and answers after 7 s, two requests overlap for 2 s, never three.
    expect(backend.mostOpen).toBe(2);
    // 7 s of opening plus 3600 s of events, one load per 5 s, and the first load itself.
    expect(backend.starts.length).toBeLessThanOrEqual(3607 / 5 + 1);

    fixture.destroy();
    expect(socket.handlers.size).toBe(0);
    const sent = backend.starts.length;
    // A reload still waiting for its 5 s must die with the page too.
    await pass(20 * SECOND);
    expect(backend.starts.length).toBe(sent);
  });

  it('says that nothing could be read, tries again, and later keeps its figures through a failure', async () => {
    backend.failing = true;
    const fixture = await open();
    expect(text(fixture)).toContain('No fue posible cargar la información.');

    await pass(20 * SECOND);
    backend.failing = false;
    fixture.nativeElement.querySelector('mv-failed-panel button').click();
    await pass(0);
    // Round 1 failed, so the press at 20 s shows round 2.
    expect(rondas(fixture)).toBe(2);

    // The press was a load too: the next one keeps its distance from it.
    backend.failing = true;
    await pass(SECOND);
    socket.emit('sos:new');
    await pass(20 * SECOND);
    // The event at 21 s waits until 25 s, 5 s after the press; that load fails and round 2 stays
    // on screen.
    expect(starts()).toEqual([0, 20, 25]);
    expect(rondas(fixture)).toBe(2);
  });

  it('shows lists that the answer leaves out as empty, and no figure where it has none', async () => {
    vi.spyOn(backend, 'get').mockReturnValue(of({ kpis: { sos_24h: null }, sos_recientes: null } as unknown as Tablero));
    const fixture = await open();
    for (const empty of ['Sin actividad reciente', 'Sin alertas SOS', 'Sin novedades registradas']) expect(text(fixture)).toContain(empty);
    expect(fixture.nativeElement.querySelector('mv-saludo dd')?.textContent).toBe('—');
    // An unknown SOS count must not be read as zero, which would announce that there are no active
    // alerts.
    expect(text(fixture)).not.toContain('Sin alertas activas');
  });

  it('opens a case on its own page', async () => {
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
    const fixture = await open();
    expect(text(fixture)).toContain('Últimas 1 reportadas — click para abrir detalle');
    fixture.nativeElement.querySelector('mv-casos-recientes li button').click();
    // The identifier contains a slash on purpose: as a query parameter it stays whole and can't be
    // taken for a path segment.
    expect(navigate).toHaveBeenCalledWith(['/incidencias'], { queryParams: { open: 'caso/1' } });
  });
});
