/*
 * Exercises the live store with a fake clock, a fake socket and an API whose answers the tests
 * release by hand. That lets them place reports and events between a request and its answer, where
 * the order decides the result.
 */
import { TestBed } from '@angular/core/testing';
import { ApiService } from '@core/api/api-service';
import { SocketService } from '@core/live/socket-service';
import { FakeSocket } from '@testing/fake-socket';
import { Subject } from 'rxjs';
import { placeOf } from './persona-en-vivo';
import { TrackingStore } from './tracking-store';

const START = Date.parse('2026-03-02T12:00:00Z');
const at = (seconds: number): string => new Date(START + seconds * 1000).toISOString();

/** The page's memory, with a backend that answers when the test says so. */
function setup() {
  // The clock starts at `START`, so `at(30)` is the present once 30 seconds have been advanced.
  vi.useFakeTimers({ now: START });
  const socket = new FakeSocket();
  const asked: { path: string; answer: Subject<unknown> }[] = [];
  const list = (path: string) => {
    const answer = new Subject<unknown>();
    asked.push({ path, answer });
    return answer;
  };
  TestBed.configureTestingModule({
    providers: [TrackingStore, { provide: SocketService, useValue: socket }, { provide: ApiService, useValue: { list } }],
  });
  const store = TestBed.inject(TrackingStore);
  TestBed.tick();
  // Answers the oldest open request for a path and takes it off the list, so `asked` holds only
  // what is still unanswered. Such a request has to be open.
  const answer = (path: string, items: object[]) => {
    const index = asked.findIndex((one) => one.path === path);
    const [one] = asked.splice(index, 1);
    one!.answer.next({ items });
    one!.answer.complete();
  };
  const places = () => Object.fromEntries(store.people().map((person) => [person.employee_id, placeOf(person)?.[1]]));
  return { store, asked, answer, places, tell: socket.tell.bind(socket) };
}

it('no poll undoes a report that came after it had left, and newcomers cost one question', () => {
  const { store, asked, answer, places, tell } = setup();
  answer('/gps/live', [
    { employee_id: 'a', lat: 1, lng: 1, ts: at(0), role: 'Rondero' },
    { employee_id: 'b', lat: 1, lng: 1, ts: at(0) },
  ]);
  vi.advanceTimersByTime(30_000);
  // The poll left at 30 s; the reports below arrive half a second later, before its answer.
  vi.advanceTimersByTime(500);
  tell('gps:update', { employee_id: 'a', lat: 2, lng: 1, ts: at(30) });
  tell('gps:update', { employee_id: 'new', lat: 2, lng: 1, ts: at(30) });
  tell('gps:update', { lat: 9 });
  answer('/gps/live', [{ employee_id: 'a', lat: 1, lng: 1, ts: at(20), role: 'Rondero' }]);
  // `a` keeps the newer latitude, and `new` stays although the answer lacks it. `b` had no report
  // since the request left, so it goes.
  expect(places()).toEqual({ a: 2, new: 2 });
  expect([store.roleCounts().rondero, store.activeTotal()]).toEqual([1, 2]);

  tell('gps:update', { employee_id: 'other', lat: 3, lng: 1, ts: at(31) });
  vi.advanceTimersByTime(1200);
  // Two newcomers, yet one request: the second restarted the wait of 1,200 ms.
  expect(asked.filter(({ path }) => path === '/gps/live')).toHaveLength(1);
});

it('the isolated person stays when they fall silent; one from a link doesn’t count as online', () => {
  const { store, answer, places } = setup();
  answer('/gps/live', [{ employee_id: 'a', lat: 1, lng: 1, ts: at(0) }]);
  store.isolate(store.person('a')!);
  vi.advanceTimersByTime(30_000);
  answer('/gps/live', []);
  expect([places(), store.isolatedPerson()?.lat]).toEqual([{ a: 1 }, 1]);
  store.isolate({ employee_id: 'x', ts: at(30) });
  vi.advanceTimersByTime(30_000);
  answer('/gps/live', []);
  // `a` is no longer isolated and falls out with the empty answer. `x` is held only as the
  // isolated person, so it is neither in the list nor in the count.
  expect([places(), store.activeTotal(), store.isolatedPerson()?.employee_id]).toEqual([{}, 0, 'x']);
});

it('presences follow their events, also while their list is being read', () => {
  const { store, answer, tell } = setup();
  const ids = () => store.presencias.items().map(({ employee_id }) => employee_id);
  tell('presencia:abierta', { _id: '1', employee_id: { _id: 'a' } });
  tell('presencia:cerrada', { employee_id: 'b' });
  answer('/presencias/activas', [{ _id: '2', employee_id: 'b' }, { _id: '3', employee_id: 'c' }, { _id: '4' }]);
  // The presence opened before the answer is kept, the one closed before it is left out, and the
  // record without a person is dropped.
  expect(ids()).toEqual(['a', 'c']);
  // The id of the presence alone is enough to close it.
  tell('presencia:cerrada', { presencia_id: '3' });
  expect(ids()).toEqual(['a']);
});
