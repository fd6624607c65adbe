/*
 * Checks with fake timers that SosPendingService polls every 15 s only while the socket is
 * disconnected.
 */
import { TestBed } from '@angular/core/testing';
import { ApiService } from '@core/api/api-service';
import { SocketService } from '@core/live/socket-service';
import { AuthService } from '@core/session/auth-service';
import { FakeSocket } from '@testing/fake-socket';
import { of } from 'rxjs';
import { SosPendingService } from './sos-pending-service';

it('alerts in one’s charge are asked for now and then where no live connection gets through, and only there', () => {
  vi.useFakeTimers();
  const socket = new FakeSocket();
  let items: object[] = [];
  TestBed.configureTestingModule({
    providers: [
      { provide: SocketService, useValue: socket },
      { provide: ApiService, useValue: { list: () => of({ items }) } },
      { provide: AuthService, useValue: { user: () => ({ id: 'yo' }), hasPermission: () => true } },
    ],
  });
  const pending = TestBed.inject(SosPendingService);
  TestBed.tick();
  // The stub reads this variable at each call, so only a new request can bring the alert in. The
  // first 15 s pass connected and leave the count at 0; the next, disconnected, raise it to 1.
  items = [{ _id: 'a' }];
  vi.advanceTimersByTime(15_000);
  expect(pending.count()).toBe(0);
  socket.connected = false;
  vi.advanceTimersByTime(15_000);
  expect(pending.count()).toBe(1);
});
