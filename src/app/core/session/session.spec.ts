/*
 * Plays one tab of the console against a faked backend and watches when its session is renewed,
 * kept, ended or left to another person. `tab` builds the services over localStorage, its `get`
 * and `post` note in `outcomes` how calls end, and the tests answer open requests by hand, in the
 * order that a race would bring. Another tab is just a write to the same storage key, with or
 * without the browser's event. Most races turn on what was stored between a request and its
 * answer, so the order of the steps in a test matters.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { errorStatus } from '@core/api/http-errors';
import { PageLoad } from '@core/page-load';
import { PushService } from '@core/push/push-service';
import { settings } from '@settings';
import { AuthService } from './auth-service';
import { authInterceptor, refreshInterceptor } from './interceptors';
import { AuthState, EMPTY_STATE } from './session';

/**
 * Has to be the key that `AuthService` uses, since the tests read and write the session behind its
 * back.
 */
const KEY = 'mv_auth_state_v1';
/**
 * Three parts like a JWT: a name the tests can recognise, a payload with `exp` in seconds, and a
 * filler. With 600 the token ends ten minutes from now.
 */
const token = (name: string, seconds: number): string => `${name}.${btoa(JSON.stringify({ exp: Date.now() / 1000 + seconds }))}.x`;

/**
 * Unless told otherwise this is person '1', so 'old', 'new' and 'other' are sessions of the same
 * person. Tests about somebody else pass the id '2'.
 */
const signedIn = (name: string, seconds = 600, id = '1'): AuthState => ({
  accessToken: token(name, seconds),
  refreshToken: `refresh-${name}`,
  user: { id, role: 'rrhh' },
  permissions: ['employees.read'],
});

/** A tab of the console, with the session that was stored before it opened. */
function tab(stored: AuthState | null = signedIn('old')) {
  // Stored before `AuthService` is injected below, so that it starts from this session. Null
  // writes nothing and clears nothing: the test of unreadable text relies on that.
  if (stored) localStorage.setItem(KEY, JSON.stringify(stored));
  const unregister = vi.fn(() => Promise.resolve());
  const reload = vi.fn();
  const replace = vi.fn();
  // The order counts: a request passes `authInterceptor` first, so what `refreshInterceptor` sends
  // again doesn't come by it a second time and has to get its new token there.
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([authInterceptor, refreshInterceptor])),
      provideHttpClientTesting(),
      { provide: PushService, useValue: { unregister } },
      { provide: PageLoad, useValue: { replace, reload } },
    ],
  });
  const backend = TestBed.inject(HttpTestingController);
  // The router goes nowhere in these tests; the calls are counted to tell a sign-out made here
  // from one learnt of from another tab.
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  const outcomes: unknown[] = [];
  return {
    auth: TestBed.inject(AuthService),
    outcomes,
    navigate,
    unregister,
    reload,
    replace,
    /** The outcome is the answer, or the status of the failure. */
    get: (path: string, base = settings.apiBase): void => {
      TestBed.inject(HttpClient)
        .get(base + path)
        .subscribe({ next: (answer) => outcomes.push(answer), error: (error: unknown) => outcomes.push(errorStatus(error)) });
    },
    post: (path: string): void => {
      TestBed.inject(HttpClient)
        .post(settings.apiBase + path, {})
        .subscribe({ next: (answer) => outcomes.push(answer), error: (error: unknown) => outcomes.push(errorStatus(error)) });
    },
    // `at` accepts any number of requests, also none, while `one` fails unless there is exactly
    // one. Both take what they find off the open list, so `nothingMore` complains just of requests
    // that no test step has picked up.
    at: (path: string): TestRequest[] => backend.match(({ url }) => url.endsWith(path)),
    one: (path: string): TestRequest => backend.expectOne(({ url }) => url.endsWith(path)),
    nothingMore: () => {
      backend.verify();
    },
  };
}

const refuse = (request: TestRequest, status = 401, code = ''): void => {
  request.flush({ code }, { status, statusText: 'refused' });
};
/**
 * Cuts the header at the first dot, so the token named 'old' reads 'Bearer old'. A request without
 * the header gives undefined.
 */
const bearer = (request: TestRequest): string | undefined => request.request.headers.get('Authorization')?.split('.')[0];

/** Another tab writes; the browser tells this one, sooner or later. */
function otherTab(state: AuthState | null, tells = true): void {
  // With `tells` false the storage changes but no event follows, so this tab can learn of it just
  // by looking there itself.
  if (state) localStorage.setItem(KEY, JSON.stringify(state));
  else localStorage.removeItem(KEY);
  // A browser sends this event to the other windows, not to the one that wrote, so here it is
  // dispatched by hand. A null `newValue` is a sign-out.
  if (tells) window.dispatchEvent(new StorageEvent('storage', { key: KEY, newValue: state && JSON.stringify(state) }));
}

describe('an expired token', () => {
  it('is renewed once for all requests that it refuses, early or late', () => {
    const { get, at, one, outcomes } = tab();
    for (let n = 0; n < 5; n++) get(`/lista/${n}`);
    const first = [0, 1, 2, 3, 4].map((n) => one(`/lista/${n}`));
    // Four refusals meet one renewal under way: `one` below would fail if each had started its
    // own.
    first.slice(0, 4).forEach((request) => refuse(request));
    const refresh = one('/auth/refresh');
    expect(refresh.request.body).toEqual({ refreshToken: 'refresh-old' });
    refresh.flush({ ok: true, accessToken: token('new', 600), refreshToken: 'refresh-new' });
    // The fifth was sent with 'old' but is refused when 'new' is already held. The interceptor
    // sees that the two differ and sends it again without a renewal.
    refuse(first[4]!);
    expect(at('/auth/refresh')).toEqual([]);
    for (let n = 0; n < 5; n++) {
      const again = one(`/lista/${n}`);
      expect(bearer(again)).toBe('Bearer new');
      again.flush(n);
    }
    expect(outcomes).toEqual([0, 1, 2, 3, 4]);
    // The answer to the renewal named no permissions, so those of the stored session have to
    // survive it.
    expect(JSON.parse(localStorage.getItem(KEY)!)).toMatchObject({ refreshToken: 'refresh-new', permissions: ['employees.read'] });
  });

  // Where the renewal is refused, the caller gets the 401 of its own request: the 404 row also
  // ends in 401. Otherwise it gets the failure of the renewal, such as 503, and may try again
  // later.
  it.each([
    { answer: 'refused', status: 401, over: true, outcome: 401 },
    { answer: 'unknown', status: 404, over: true, outcome: 401 },
    { answer: 'too many', status: 429, over: false, outcome: 429 },
    { answer: 'too slow', status: 408, over: false, outcome: 408 },
    { answer: 'broken server', status: 503, over: false, outcome: 503 },
    { answer: 'no answer', status: 0, over: false, outcome: 0 },
  ])('ends the session only where its renewal is refused: $answer', ({ status, over, outcome }) => {
    const { get, one, outcomes, auth, navigate } = tab();
    get('/lista');
    refuse(one('/lista'));
    const refresh = one('/auth/refresh');
    if (status) refuse(refresh, status);
    else refresh.error(new ProgressEvent('error'));
    expect(outcomes).toEqual([outcome]);
    // `Number(over)` asks for one navigation when the session ends and none when it stays.
    expect([auth.isAuthenticated(), localStorage.getItem(KEY) === null, navigate.mock.calls.length]).toEqual([!over, over, Number(over)]);
  });

  // The request is sent again once at most. A second 401, now with a fresh token, signs the person
  // out; a 404 is an ordinary answer and leaves the session alone.
  it.each([
    { status: 404, over: false },
    { status: 401, over: true },
  ])('gives the caller the outcome of the second try: $status', ({ status, over }) => {
    const { get, one, outcomes, auth } = tab();
    get('/lista');
    refuse(one('/lista'));
    one('/auth/refresh').flush({ ok: true, accessToken: token('new', 600), refreshToken: 'refresh-new' });
    refuse(one('/lista'), status);
    expect(outcomes).toEqual([status]);
    expect(auth.isAuthenticated()).toBe(!over);
  });

  it('blocks nothing for good when its renewal gets no answer, and the session stays', async () => {
    vi.useFakeTimers();
    const { get, one, outcomes, auth } = tab();
    get('/lista');
    refuse(one('/lista'));
    const lost = one('/auth/refresh');
    // After 21 s the renewal has been given up and its request cancelled, which the caller sees as
    // status 0. The second `/lista` then has to start a renewal of its own instead of joining the
    // lost one.
    await vi.advanceTimersByTimeAsync(21_000);
    expect([outcomes, lost.cancelled, auth.isAuthenticated()]).toEqual([[0], true, true]);
    get('/lista');
    refuse(one('/lista'));
    one('/auth/refresh').flush({ ok: true, accessToken: token('new', 600), refreshToken: 'refresh-new' });
    expect(bearer(one('/lista'))).toBe('Bearer new');
  });

  it('is renewed before a change of password, whose own 401 speaks of the typed one', () => {
    // Five seconds lie within the spare time, so the change of password is held back until the
    // renewal is answered. Sent with an expired token, its 401 couldn't be told from a wrong
    // password.
    const { auth, one, at, nothingMore } = tab(signedIn('old', 5));
    auth.changePassword('a', 'b').subscribe({ error: () => undefined });
    expect(at('/auth/change-password')).toEqual([]);
    one('/auth/refresh').flush({ ok: true, accessToken: token('new', 600), refreshToken: 'refresh-new' });
    const change = one('/auth/change-password');
    expect(bearer(change)).toBe('Bearer new');
    // This 401 goes straight to the caller: no renewal, no second try and no sign-out, as
    // `nothingMore` and the last line check.
    refuse(change, 401, 'invalid_current_password');
    nothingMore();
    expect(auth.isAuthenticated()).toBe(true);
  });

  it('that says nothing of its end is renewed only once it was refused, and once for all', () => {
    // Nothing readable follows the dot of 'old.', so `tokenEnd` gives null and `endsWithin` false.
    // The change of password therefore goes out at once, without a renewal before it.
    const { auth, get, one, at, nothingMore } = tab({ ...signedIn('old'), accessToken: 'old.' });
    auth.changePassword('a', 'b').subscribe({ error: () => undefined });
    refuse(one('/auth/change-password'), 401, 'invalid_current_password');
    get('/lista/1');
    get('/lista/2');
    // Picked up now but refused after the renewal, to show that a new token without a readable end
    // also counts as renewed.
    const late = one('/lista/2');
    refuse(one('/lista/1'));
    // Nor is a refresh token that still counts given out anew.
    one('/auth/refresh').flush({ ok: true, accessToken: 'new.' });
    refuse(late);
    expect([...at('/lista/1'), ...at('/lista/2')].map(bearer)).toEqual(['Bearer new', 'Bearer new']);
    expect(auth.refreshTokenValue).toBe('refresh-old');
    nothingMore();
  });

  // `ownPath` gives null for both addresses, so neither interceptor touches them: no token goes
  // out, and their 401 starts no renewal.
  it('is no matter of the public pages, nor of other servers', () => {
    const { get, one, auth, outcomes } = tab();
    get('/public/pqrs/1');
    get('/mapas', 'https://mapas.example.com');
    for (const request of [one('/public/pqrs/1'), one('/mapas')]) {
      expect(bearer(request)).toBeUndefined();
      refuse(request);
    }
    expect(outcomes).toEqual([401, 401]);
    expect(auth.isAuthenticated()).toBe(true);
  });
});

describe('two tabs', () => {
  it('a renewal that another tab has made is taken over without a request', () => {
    const { get, one, nothingMore } = tab();
    get('/lista');
    // Untold, the tab still holds 'old' when the refusal comes. The renewal has to find 'other' in
    // storage, and `nothingMore` shows that it asked the backend for nothing.
    otherTab(signedIn('other'), false);
    refuse(one('/lista'));
    expect(bearer(one('/lista'))).toBe('Bearer other');
    nothingMore();
  });

  it.each([
    { when: 'the tokens arrive while waiting', stored: signedIn('other'), outcome: 'filas' },
    { when: 'nothing newer arrives', stored: null, outcome: 401 },
  ])('the slower renewal waits for the faster one: $when', async ({ stored, outcome }) => {
    vi.useFakeTimers();
    const { get, one, at, outcomes, auth } = tab();
    get('/lista');
    refuse(one('/lista'));
    // The backend says that another renewal was faster. At 300 ms the caller must still be
    // waiting; by 600 ms it has either been sent again with the other tab's token or got its own
    // 401, with the session over.
    refuse(one('/auth/refresh'), 409, 'refresh_superseded');
    await vi.advanceTimersByTimeAsync(300);
    if (stored) otherTab(stored);
    expect(outcomes).toEqual([]);
    await vi.advanceTimersByTimeAsync(300);
    at('/lista').forEach((request) => {
      expect(bearer(request)).toBe('Bearer other');
      request.flush('filas');
    });
    expect(outcomes).toEqual([outcome]);
    expect(auth.isAuthenticated()).toBe(!!stored);
  });

  it('a logout in one ends the session of the other, also during a renewal', () => {
    const { post, one, outcomes, auth, navigate } = tab();
    // A write, because a read would wait in `later` for the person to come back. A write fails at
    // once with the refusal it had.
    post('/lista');
    refuse(one('/lista'));
    const refresh = one('/auth/refresh');
    otherTab(null);
    expect(auth.isAuthenticated()).toBe(false);
    // Tokens that arrive after the sign-out must not bring the session back, neither in memory nor
    // in storage.
    refresh.flush({ ok: true, accessToken: token('new', 600), refreshToken: 'refresh-new' });
    expect([outcomes, auth.isAuthenticated(), localStorage.getItem(KEY)]).toEqual([[401], false, null]);
    expect(navigate).not.toHaveBeenCalled();
  });

  it('after a logout in one the other asks for nothing, and reads on when the same person is back', () => {
    const { get, post, one, nothingMore, outcomes, navigate, auth } = tab();
    get('/ficha');
    otherTab(null);
    refuse(one('/ficha'));
    // Three equal reads share one entry in `HeldReads`, so later a single `/lista` goes out and
    // its answer reaches all three callers. The write isn't held: it is the one 401 in `outcomes`.
    for (let turn = 0; turn < 3; turn++) get('/lista');
    post('/guardar');
    nothingMore();
    expect([auth.away(), outcomes]).toEqual([true, [401]]);

    otherTab(signedIn('back'));
    for (const path of ['/ficha', '/lista']) {
      const request = one(path);
      expect(bearer(request)).toBe('Bearer back');
      request.flush(path);
    }
    nothingMore();
    expect([auth.away(), outcomes]).toEqual([false, [401, '/ficha', '/lista', '/lista', '/lista']]);
    expect(navigate).not.toHaveBeenCalled();
  });

  // Person '1' goes on in the page that was left open. For person '2' the session is stored but
  // not taken over here: the page is replaced by '/', which starts from storage.
  it.each([
    ['1', true, []],
    ['2', false, ['/']],
  ])('whoever signs in over such a page finds their own, or a new one: person %s', (id, same, loaded) => {
    const { auth, one, replace } = tab();
    otherTab(null);
    auth.verify2fa('p', '123456').subscribe();
    one('/auth/2fa/verify').flush({ ok: true, ...signedIn('new', 600, id) });
    expect([auth.isAuthenticated(), replace.mock.calls.flat()]).toEqual([same, loaded]);
    expect(JSON.parse(localStorage.getItem(KEY)!)).toMatchObject({ user: { id } });
  });

  it('a renewal refused for an earlier session leaves the one that was opened meanwhile', () => {
    const { get, one, auth } = tab();
    get('/lista');
    refuse(one('/lista'));
    const refresh = one('/auth/refresh');
    // The session ends and a new one of the same person begins while the renewal is open. Its
    // refusal belongs to the earlier session, so the read goes on with 'other' instead of signing
    // out.
    otherTab(null);
    otherTab(signedIn('other'));
    refuse(refresh);
    expect(bearer(one('/lista'))).toBe('Bearer other');
    expect(auth.isAuthenticated()).toBe(true);
  });
});

describe('another person', () => {
  it.each([
    ['at once', []],
    ['after a sign-out', [null]],
  ])('who signs in in another tab gets this one loaded anew, never its requests: %s', (_, before) => {
    const { get, one, auth, reload } = tab();
    get('/salud');
    // Each state is written and announced in turn. The second row passes through a sign-out first,
    // and even then the page must not treat person '2' as the one who is back.
    for (const state of [...before, signedIn('other', 600, '2')]) otherTab(state);
    expect(reload).toHaveBeenCalled();
    expect(auth.user()?.id).not.toBe('2');
    refuse(one('/salud'));
    expect(JSON.parse(localStorage.getItem(KEY)!)).toMatchObject({ refreshToken: 'refresh-other' });
  });

  it.each([
    ['over the page of the one before, reached by "Back"', false],
    ['after a sign-out', true],
  ])('who signs in here gets the console loaded anew, and nothing goes on in this one: %s', (_, signedOut) => {
    const { auth, one, replace } = tab();
    if (signedOut) auth.logout();
    const goOn = vi.fn();
    // `goOn` listens to both value and completion: neither may come, or the sign-in page would
    // carry on in a document that is about to be replaced.
    auth.verify2fa('p', '123456').subscribe({ next: goOn, complete: goOn });
    one('/auth/2fa/verify').flush({ ok: true, ...signedIn('other', 600, '2') });
    expect([replace.mock.calls, goOn.mock.calls, auth.user()?.id]).toEqual([[['/']], [], signedOut ? undefined : '1']);
    expect(JSON.parse(localStorage.getItem(KEY)!)).toMatchObject({ user: { id: '2' } });
  });

  // The late answer carries tokens of person '1'. Storing it would overwrite the session that
  // person '2' has meanwhile opened in the other tab.
  it.each(['/auth/refresh', '/auth/change-password'])('keeps the session when this tab gets a late answer from %s', (path) => {
    const { auth, one } = tab();
    const asked = path === '/auth/refresh' ? auth.refresh() : auth.changePassword('a', 'b');
    asked.subscribe({ error: () => undefined });
    const request = one(path);
    otherTab(signedIn('other', 600, '2'));
    request.flush({ ok: true, ...signedIn('new') });
    expect(JSON.parse(localStorage.getItem(KEY)!)).toMatchObject({ refreshToken: 'refresh-other' });
  });

  it('is not signed out by a tab that learns of it only when it renews', () => {
    const { get, one, nothingMore, outcomes, reload } = tab();
    get('/salud');
    // No event comes, so the tab first meets person '2' in storage when it wants to renew. It must
    // then fail the request and reload, without using or removing that session.
    otherTab(signedIn('other', 600, '2'), false);
    refuse(one('/salud'));
    nothingMore();
    expect([outcomes.length, reload.mock.calls.length > 0]).toEqual([1, true]);
    expect(JSON.parse(localStorage.getItem(KEY)!)).toMatchObject({ refreshToken: 'refresh-other' });
  });

  it.each([
    ['refused late', false],
    ['refused before, renewed late', true],
  ])('does not send what the one before wanted to save: %s', (_, renewing) => {
    const { auth, get, one, at, outcomes } = tab();
    get('/guardar');
    const save = one('/guardar');
    if (renewing) refuse(save);
    // `at` and not `one`, as a renewal is under way just in the row whose request was refused
    // before the sign-out.
    const refresh = at('/auth/refresh');
    auth.logout();
    auth.verify2fa('p', '123456').subscribe();
    one('/auth/2fa/verify').flush({ ok: true, ...signedIn('other', 600, '2') });
    if (renewing) refuse(refresh[0]!);
    else refuse(save);
    // `/guardar` isn't sent again under person '2': its caller gets the first 401, whichever
    // refusal came last.
    expect([at('/guardar'), outcomes]).toEqual([[], [401]]);
    expect(JSON.parse(localStorage.getItem(KEY)!)).toMatchObject({ refreshToken: 'refresh-other' });
  });
});

describe('where the browser has locks', () => {
  // Takes the stub off again, so that it doesn't reach later tests. This works because the
  // property is defined as configurable.
  afterEach(() => {
    Reflect.deleteProperty(navigator, 'locks');
  });

  it.each([true, false])('the tabs renew one after another, and the second takes over what the first got: told %s', async (tells) => {
    let free: () => void = () => undefined;
    const first = new Promise<void>((done) => (free = done));
    // Stands in for a lock that another tab holds: the work starts once `free` is called. The
    // promise returned settles when the work's own does, which `oneTabAtATime` lets happen 100 ms
    // after the renewal is over.
    const request = vi.fn((_name: string, _how: object, work: () => Promise<void>) => first.then(work));
    Object.defineProperty(navigator, 'locks', { configurable: true, value: { request } });
    const { get, one, nothingMore } = tab();
    get('/lista');
    refuse(one('/lista'));
    // The refusal is in but the lock isn't free, so no renewal may have gone out yet.
    nothingMore();
    otherTab(signedIn('other'), tells);
    free();
    // The lock is handed over through promises, so the second try appears a little later. `one`
    // throws until then, and `waitFor` keeps asking.
    await vi.waitFor(() => expect(bearer(one('/lista'))).toBe('Bearer other'));
    nothingMore();
    // And it doesn't keep the lock.
    await request.mock.results[0]?.value;
  });
});

describe('AuthService', () => {
  it('signs out here, at the backend and at the push service; an empty session only leads to the sign-in', () => {
    const { auth, one, nothingMore, navigate, unregister } = tab();
    auth.logout();
    const told = one('/auth/logout');
    expect([told.request.body, bearer(told)]).toEqual([{ refreshToken: 'refresh-old', app: 'master' }, 'Bearer old']);
    // A 401 for the sign-out itself has no effect: addresses under `/auth/`, other than
    // `/auth/me`, aren't renewed after a refusal.
    refuse(told);
    // Nothing is left to end, so this adds a second navigation but no request and no second
    // `unregister`.
    auth.logout();
    nothingMore();
    expect([auth.isAuthenticated(), localStorage.getItem(KEY)]).toEqual([false, null]);
    expect([unregister.mock.calls.length, navigate.mock.calls]).toEqual([1, [['/auth/login'], ['/auth/login']]]);
  });

  it('stores the session only after the second factor', () => {
    const { auth, one } = tab(null);
    auth.loginStep1('1', 'x').subscribe();
    one('/auth/login').flush({ requires_2fa: true, pre_auth_token: 'p' });
    expect(auth.isAuthenticated()).toBe(false);
    auth.verify2fa('p', '123456').subscribe();
    // An answer without permissions is stored with an empty list, so readers needn't expect
    // undefined.
    one('/auth/2fa/verify').flush({ ok: true, ...signedIn('new'), permissions: undefined });
    expect(auth.isAuthenticated()).toBe(true);
    expect(JSON.parse(localStorage.getItem(KEY)!)).toMatchObject({ refreshToken: 'refresh-new', permissions: [] });
  });

  it.each([
    ['with new tokens', signedIn('new'), 'refresh-new'],
    ['without tokens', {}, 'refresh-old'],
  ])('a change of password lifts the duty to change it: %s', (_, answer, refreshToken) => {
    const state = signedIn('old');
    const { auth, one } = tab({ ...state, user: { id: '1', force_password_reset: true } });
    auth.changePassword('', 'Clave2026').subscribe();
    one('/auth/change-password').flush({ ok: true, ...answer });
    // Neither answer mentions the flag, so false has to be set here. Without new tokens the old
    // refresh token stays in use.
    expect([auth.user()?.force_password_reset, auth.refreshTokenValue]).toEqual([false, refreshToken]);
  });

  it('stays signed out when a change of password is answered late', () => {
    const { auth, one } = tab();
    auth.changePassword('a', 'b').subscribe();
    const change = one('/auth/change-password');
    auth.logout();
    change.flush({ ok: true, ...signedIn('new') });
    expect([auth.isAuthenticated(), localStorage.getItem(KEY)]).toEqual([false, null]);
  });

  // The limit lies between 19 and 21 s. What can't be read counts as expired here, while
  // `endsWithin` says false for it. The last row has `_` for `/` and lacks its `=` fill;
  // `tokenEnd` must still read its far-off `exp`.
  it.each([
    ['19 s ahead', 19, true],
    ['21 s ahead', 21, false],
    ['without an end', `a.${btoa('{}')}.x`, true],
    ['no token at all', 'abc', true],
    ['missing', null, true],
    [
      'in url signs, without its fill',
      `a.${btoa(JSON.stringify({ exp: 9e9, n: 'ÿ?>' }))
        .replace(/\+/g, '-')
        .replace(/\//g, '_')
        .replace(/=/g, '')}.x`,
      false,
    ],
  ])('a token counts as expired: %s', (_, value, expired) => {
    expect(tab(null).auth.vencido(typeof value === 'number' ? token('a', value) : value)).toBe(expired);
  });

  // The two powerful roles pass with an empty list. For others the name has to match whole:
  // 'employees.read.all' doesn't include 'employees.read'.
  it.each([
    ['admin_master', [], true],
    ['superadmin', [], true],
    ['rrhh', ['employees.read'], true],
    ['rrhh', ['employees.read.all'], false],
  ])('%s with %j may read employees: %s', (role, permissions, may) => {
    expect(tab({ ...signedIn('a'), user: { id: '1', role }, permissions }).auth.hasPermission('employees.read')).toBe(may);
  });

  // Broken JSON, JSON that is no object, and an object whose list is null all have to end in the
  // empty state instead of an error at the start.
  it.each(['{', '5', 'null', '{"permissions":null}'])('starts signed out from what it cannot read: %s', (text) => {
    localStorage.setItem(KEY, text);
    const { auth } = tab(null);
    expect([auth.isAuthenticated(), auth.permissions(), auth.user()]).toEqual([false, EMPTY_STATE.permissions, null]);
  });
});
