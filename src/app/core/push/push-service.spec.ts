/*
 * Drives PushService through its whole life against a fake push library, a fake browser and a
 * mocked backend. Each test calls setup first, which puts the fakes and the settings in place
 * before the service is injected; the hook after each test takes them away again. The requests
 * that reach the backend, and those that must not, tell whether a start went through, was dropped
 * or was undone.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { settings } from '@settings';
import { MessageService } from 'primeng/api';
import type { PushedMessage } from './push-library';
import { PUSH_LIBRARY, PushService } from './push-service';

const { firebase, fcmVapidKey } = settings;
/**
 * Shared by all tests of the file, so its calls are cleared after each one.
 */
const register = vi.fn((_script: string) => Promise.resolve({}));

function setup(permission = 'granted') {
  const library = { token: vi.fn(() => Promise.resolve('t1')), forgetToken: vi.fn(() => Promise.resolve(true)), onMessage: vi.fn() };
  const open = vi.fn(() => Promise.resolve(library));
  TestBed.configureTestingModule({ providers: [{ provide: PUSH_LIBRARY, useValue: open }] });
  Object.assign(navigator, { serviceWorker: { register } });
  Object.assign(window, { Notification: { requestPermission: () => Promise.resolve(permission) } });
  // A new firebase object is assigned and the original left as it was, so that afterEach can put
  // it back. Without a key in both places init would return at once.
  Object.assign(settings, { firebase: { ...firebase, apiKey: 'clave' }, fcmVapidKey: 'v' });
  const http = TestBed.inject(HttpTestingController);
  // init awaits several promises before it posts, so expectOne throws at first and is tried again
  // until the request is there.
  const told = (path: string) => vi.waitFor(() => http.expectOne(settings.apiBase + path));
  return { push: TestBed.inject(PushService), library, open, http, told };
}

afterEach(() => {
  Object.assign(settings, { firebase, fcmVapidKey });
  // Deleted, not set to undefined: init asks with "in", which still finds a key that holds
  // undefined.
  Reflect.deleteProperty(navigator, 'serviceWorker');
  Reflect.deleteProperty(window, 'Notification');
  register.mockClear();
});

describe('PushService', () => {
  it('registers this browser once, however often the frame opens, and forgets it at the end', async () => {
    const { push, library, told, http } = setup();
    // The second call finds the first one still starting and returns without doing anything.
    const both = [push.init(), push.init()];
    const registered = await told('/push/register');
    expect(registered.request.body).toEqual({ token: 't1', app: 'master', platform: 'web' });
    // A refused registration is swallowed: init goes on to listen for messages, and both promises
    // resolve.
    registered.flush(null, { status: 500, statusText: 'broken' });
    await Promise.all(both);
    expect(register.mock.calls[0]?.[0]).toMatch(/^\/firebase-messaging-sw\.js\?apiKey=clave&/);

    // The first start is over, so this one registers with the backend again, but the handler isn't
    // added twice; otherwise each message would show two toasts.
    const again = push.init();
    (await told('/push/register')).flush(null);
    await again;
    expect(library.onMessage).toHaveBeenCalledTimes(1);

    const end = push.unregister();
    // Already null before the request is answered, because unregister empties the signal before
    // its first await.
    expect(push.token()).toBeNull();
    const unregistered = await told('/push/unregister');
    expect(unregistered.request.body).toEqual({ token: 't1' });
    unregistered.flush(null, { status: 401, statusText: 'over' });
    await end;
    expect(library.forgetToken).toHaveBeenCalled();
    http.verify();
  });

  it('tells nobody of a browser whose person signed out meanwhile', async () => {
    const { push, library, http } = setup();
    let known = (_token: string): void => undefined;
    // Holds init at the wait for its token until known is called.
    library.token.mockReturnValue(new Promise((resolve) => (known = resolve)));
    const start = push.init();
    await vi.waitFor(() => {
      expect(library.token).toHaveBeenCalled();
    });
    // No token has been set yet, so nothing is posted here; the call only makes the running start
    // outdated, and init drops 't1' when it arrives.
    await push.unregister();
    known('t1');
    await start;
    http.verify();
    expect(push.token()).toBeNull();
  });

  it.each(['without settings', 'without permission'])('stays silent %s', async (why) => {
    const { push, open, http } = setup('denied');
    if (why === 'without settings') Object.assign(settings, { fcmVapidKey: '' });
    await push.init();
    http.verify();
    // Missing settings stop init before the library is fetched; a denied permission stops it only
    // afterwards, hence 0 and 1.
    expect(open).toHaveBeenCalledTimes(why === 'without settings' ? 0 : 1);
  });

  // Either "sos" or "grave" makes an error. The notification's title wins over the one in data,
  // and a missing body becomes an empty text.
  it.each<[PushedMessage, object]>([
    [{ data: { tipo: 'sos', body: 'Puesto 4' } }, { severity: 'error', summary: 'Notificación', detail: 'Puesto 4' }],
    [
      { notification: { title: 'Novedad' }, data: { severidad: 'grave', title: 'x' } },
      { severity: 'error', summary: 'Novedad', detail: '' },
    ],
    [{ data: { severidad: 'leve', title: 'Turno' } }, { severity: 'info', summary: 'Turno', detail: '' }],
  ])('shows %j', (message, shown) => {
    const { push } = setup();
    const add = vi.spyOn(TestBed.inject(MessageService), 'add');
    push.onForeground(message);
    expect(add).toHaveBeenCalledWith({ key: 'push', life: 9000, data: message.data, ...shown });
  });
});
