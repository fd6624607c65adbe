/*
 * Checks how the route store copes with very long routes, failed requests and a connection that
 * comes back. `load` sets the store up against a paged fake of the API and a fake socket, waits
 * until the first load is over, and returns handles for reading the requests and messages and for
 * letting the route grow.
 */
import { TestBed } from '@angular/core/testing';
import { ApiService, Query } from '@core/api/api-service';
import { SocketService } from '@core/live/socket-service';
import { Messages } from '@core/messages/messages';
import { FakeSocket } from '@testing/fake-socket';
import { Observable, of, throwError } from 'rxjs';
import { CUSTOM_RANGE } from './recorrido';
import { RecorridoStore } from './recorrido-store';

const T0 = Date.parse('2026-03-02T12:00:00Z');

/** Somebody's way of the last hour, out of so many points. */
async function load(points: number, fails: readonly string[] = []) {
  const socket = new FakeSocket();
  const asked: Query[] = [];
  const list = (path: string, query: Query): Observable<object> => {
    const { page = 1, limit = 0 } = query;
    if (fails.includes(path)) return throwError(() => new Error());
    if (path !== '/gps/historic') return of({ items: [] });
    asked.push(query);
    // Index of the page's first point: page 2 of 5,000 starts at 5,000. Ten points make a first
    // page shorter than its limit, and that ends the paging.
    const first = (Number(page) - 1) * Number(limit);
    const items = Array.from({ length: Math.min(Number(limit), points - first) }, (_, index) => ({
      employee_id: 'a',
      lat: 3.4 + (first + index) / 1e6,
      lng: -76.5,
      ts: new Date(T0 + (first + index) * 1000).toISOString(),
    }));
    return of({ items });
  };
  TestBed.configureTestingModule({
    providers: [RecorridoStore, { provide: ApiService, useValue: { list } }, { provide: SocketService, useValue: socket }],
  });
  const store = TestBed.inject(RecorridoStore);
  store.rangeMin.set(60);
  store.loadRoute('a');
  await vi.waitFor(() => {
    expect(store.state()).not.toBe('loading');
  });
  await Promise.resolve();
  return {
    store,
    asked,
    /** The connection was gone for a while, in which the person went on. */
    comesBack: (more: number) => {
      // Raised before the event, so that the read which follows it already finds the longer route.
      points += more;
      socket.tell('connect');
    },
    told: () =>
      TestBed.inject(Messages)
        .shown()
        .map(({ detail }) => detail),
  };
}

it.each([
  [10, 11],
  [30_000, 25_000],
])('of %i points a live report leaves %i: it doesn’t follow on a way whose end is missing', async (points, shown) => {
  const { store } = await load(points);
  // Ten points load completely, so the report becomes the eleventh. Of 30,000 the store reads five
  // pages of 5,000 and then counts the route as cut, so the report is left out.
  store.extend({ employee_id: 'a', lat: 4.6, lng: -74, ts: new Date(T0).toISOString() });
  expect(store.routeCoords()).toHaveLength(shown);
});

it.each([
  [['/presencias/historial'], ['No fue posible cargar las unidades por donde pasó. El recorrido sí se muestra.']],
  [
    ['/presencias/historial', '/gps/historic'],
    ['No fue posible cargar el recorrido. Intenta de nuevo.', 'No fue posible cargar las unidades por donde pasó.'],
  ],
])('says what failed of %j', async (fails, said) => {
  // When both requests fail, the route's message comes first, because the handler for the sites
  // waits for the route to finish.
  const { told } = await load(10, fails);
  await vi.waitFor(() => {
    expect(told()).toEqual(said);
  });
});

it('after a gap in the connection the way is read again from its start, and the view stays', async () => {
  const { store, asked, comesBack } = await load(10);
  store.extend({ employee_id: 'a', lat: 4.6, lng: -74 });
  comesBack(5);
  await vi.waitFor(() => {
    expect(store.routeCoords()).toHaveLength(15);
  });
  // `shown` is still 1, since a route read again while it is loaded doesn't count as a new one.
  expect([store.state(), store.shown(), asked[1]?.['from']]).toEqual(['loaded', 1, asked[0]?.['from']]);

  // What was over when it was asked for lacks nothing.
  store.rangeMin.set(CUSTOM_RANGE);
  comesBack(5);
  expect(asked).toHaveLength(2);
});
