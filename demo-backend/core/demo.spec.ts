/*
 * Runs one backend on a free local port and drives it from outside, over HTTP, sockets and the
 * control path, while reading or changing its records directly through `demo.world`. A small
 * made-up area supplies the routes, so the checks don't hang on a real one. The console folder is
 * written first, then the server starts, and a reset after each test replaces the world behind the
 * same address. Records fetched from `demo.world` before a reset therefore belong to a world that
 * no longer answers. Tests that need other options start a second backend and close it themselves.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { io } from 'socket.io-client';
import type { Area } from './area';
import { Caller, callerFor } from './caller';
import { RunningDemo, startDemo } from './demo';
import { newToken } from './new-token';
import { pdf } from './pdf';
import { textOf } from './records';

const area: Area = ({ api, control, company }) => {
  api.get('/cuenta', 'prueba.read', () => ({ empleados: company.empleados.size }));
  api.get('/carta', 'prueba.read', () => pdf('Carta ñ.pdf', { content: ['Certificamos que …'] }));
  api.get('/public/encuesta/:token', 'anyone', ({ params }) => ({ token: params.token }));
  api.post('/public/reporte', 'anyone', ({ body }) => ({ texto: textOf(body['texto']).length }));
  // The sender is named by `t` in the body, so requests here are counted per link;
  // `/public/reporte` has no such function and falls back to the address.
  api.post('/public/posicion', { token: ({ body }) => body['t'] }, () => ({ ok: true }));
  api.get('/fallo', 'anyone', () => {
    throw new Error('secreto');
  });
  control.action('saludar', ({ nombre }) => ({ dijo: `Hola ${textOf(nombre)}` }));
};

const folder = mkdtempSync(join(tmpdir(), 'consola-'));
let demo: RunningDemo;
let outside: Caller;
beforeAll(async () => {
  writeFileSync(join(folder, 'index.html'), '<app-root></app-root>');
  // The first two names end in a dash, eight word characters or dashes, and an extension, as in
  // `x7_Bd-9Q`. In the third, the eight characters before `.js` are `aging-sw` with an `s` before
  // them, so it doesn't count as hashed.
  for (const script of ['main-ABCD1234.js', 'kit-x7_Bd-9Q.js', 'firebase-messaging-sw.js'])
    writeFileSync(join(folder, script), 'console.log(1);');
  demo = await startDemo({ areas: [area], consoleFolder: folder });
  outside = new Caller(demo.url);
});
afterEach(() => demo.reset());
// The server is closed before its folder goes, so no request finds the files half removed.
afterAll(async () => {
  await demo.close();
  rmSync(folder, { recursive: true });
});

describe('routes', () => {
  it('ask for their permission, except public ones, which ignore what a browser has left of a session', async () => {
    expect((await outside.get('/cuenta')).body.code).toBe('unauthorized');
    // A token that can't be read gives `token_expired`, unlike no token at all; the same caller
    // still gets through to a public route below.
    expect((await new Caller(demo.url, 'x.y.z').get('/cuenta')).body.code).toBe('token_expired');
    expect((await callerFor(demo, ['otra.read']).get('/cuenta')).body.detail).toBe('No tiene permiso para hacer esta acción.');
    expect((await callerFor(demo, ['prueba.read']).get('/cuenta')).status).toBe(200);
    expect((await new Caller(demo.url, 'x.y.z').get('/public/encuesta/abc')).body).toEqual({ token: 'abc' });
  });

  it('answer PDFs as files, and failures without what went wrong inside', async () => {
    const letter = await callerFor(demo).get('/carta');
    expect(letter.headers.get('content-type')).toBe('application/pdf');
    expect(letter.body).toMatch(/^%PDF-/);
    // The spy keeps the expected error out of the test output and also proves that the cause,
    // hidden from the caller, is logged once.
    const logged = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    expect(await outside.get('/fallo')).toMatchObject({ status: 500, body: { detail: 'internal_error' } });
    expect(logged).toHaveBeenCalledOnce();
    logged.mockRestore();
  });

  it('take bodies with pictures, up to a limit', async () => {
    const post = (megabytes: number): Promise<number> =>
      outside.post('/nada', { foto: 'x'.repeat(megabytes * 2 ** 20) }).then(({ status }) => status);
    // No route `/nada` exists, so 404 means that the body of 29 MB was taken in and only the
    // address failed; 31 MB is refused for its size with 413.
    expect([await post(29), await post(31)]).toEqual([404, 413]);
  });
});

describe('what people without a session send', () => {
  it('is as long as somebody types, but for its pictures', async () => {
    const send = async (body: object): Promise<number> => (await outside.post('/public/reporte', body)).status;
    // Each text stays under the limit of 5000 for a single one, so only the sum can fail: 20 make
    // 80,000 characters and pass, 30 make 120,000 and don't.
    const texts = (count: number): object => Object.fromEntries(Array.from({ length: count }, (_, index) => [index, 'x'.repeat(4000)]));
    // `deep(2)` gives `{"a":{"a":1}}`: very few characters, but a thousand levels for whatever
    // walks through the body.
    const deep = (depth: number): string => '{"a":'.repeat(depth) + '1' + '}'.repeat(depth);
    const picture = `data:image/png;base64,${'A'.repeat(1_000_000)}`;
    expect([
      await send({ texto: 'x'.repeat(5000), fotos: [picture], firma: picture }),
      await send({ texto: 'x'.repeat(5001) }),
      await send({ texto: picture }),
      await send({ quien: { ['x'.repeat(5001)]: 1 } }),
      await send({ otros: texts(20) }),
      await send({ otros: texts(30) }),
      await send({ otros: Array.from({ length: 200_000 }, () => 1) }),
      // In pieces it would be put together again.
      await send({ texto: ['x'.repeat(3000), 'x'.repeat(3000)] }),
      await send(JSON.parse(deep(1000)) as object),
      await send(['x']),
    ]).toEqual([200, 422, 422, 422, 200, 422, 422, 422, 422, 200]);
  });

  it('is counted by link or else by address, so that a school gets through and no flood does', async () => {
    // Counts the answers that got through. The requests go out together, so which of them are
    // refused is open, but not how many.
    const send = async (path: string, body: object, times: number): Promise<number> => {
      const answers = await Promise.all(Array.from({ length: times }, () => outside.post(path, body)));
      return answers.filter(({ status }) => status === 200).length;
    };
    // What somebody makes up in the body of a form without a link doesn't make another sender.
    expect([await send('/public/reporte', { t: 'a' }, 150), await send('/public/reporte', { t: 'b' }, 150)]).toEqual([150, 50]);
    // One link gets 200 of its 250 through. The next link starts its own count although it comes
    // from the same address, so all 10 pass.
    expect([await send('/public/posicion', { t: 'a' }, 250), await send('/public/posicion', { t: 'b' }, 10)]).toEqual([200, 10]);
  });
});

describe('the control path', () => {
  it('answers in place of the real answer, so many times', async () => {
    const me = callerFor(demo, ['prueba.read']);
    await outside.post('/demo/answers', { path: '/cuenta', status: 503, body: { detail: 'Cerrado.' }, times: 1 });
    // Both entries match `/cuenta`, and the one added first wins. Its single use removes it, so
    // the second request meets this one and the third gets the real answer.
    await outside.post('/demo/answers', { path: '/cu*', broken: true, times: 1 });
    expect(await me.get('/cuenta')).toMatchObject({ status: 503, body: { detail: 'Cerrado.' } });
    // The connection is destroyed without any answer, so the call itself fails instead of
    // returning a status.
    await expect(me.get('/cuenta')).rejects.toThrow();
    expect((await me.get('/cuenta')).status).toBe(200);
    // This one is for POST and is passed over by the GET below, which goes on to the delay. The
    // delay has no status, so the real answer follows it.
    await outside.post('/demo/answers', { path: '/cuenta', method: 'POST', status: 500 });
    await outside.post('/demo/answers', { path: '/cuenta', delay: 60 });
    const asked = performance.now();
    // The delay has no `times` and would slow every later request to this path until the reset.
    expect((await me.get('/cuenta')).status).toBe(200);
    expect(performance.now() - asked).toBeGreaterThan(50);
  });

  it('lets areas act for people who have no console', async () => {
    expect((await outside.post('/demo/actions/saludar', { nombre: 'Ana' })).body).toEqual({ dijo: 'Hola Ana' });
    expect((await outside.post('/demo/actions/nada')).status).toBe(404);
  });

  it('resets records, answers and settings; sessions go on', async () => {
    const me = callerFor(demo);
    const { empleados } = demo.world.company;
    // Taken before the removal, because the new world must come back to this number.
    const { size } = empleados;
    empleados.remove(empleados.all()[1]?._id ?? '');
    demo.world.outbox.send({ channel: 'email', to: 'a@b.co', text: 'x' });
    await outside.post('/demo/settings', { tokenSeconds: 30 });
    // Without its star the path is empty, which every path starts with, so all API routes are
    // disturbed. The control path isn't, or the reset below could not be reached.
    await outside.post('/demo/answers', { path: '*', status: 500 });
    expect((await outside.get('/demo/outbox?to=a@b.co')).body.total).toBe(1);
    await outside.post('/demo/reset');
    // The signing key is made once at the start and handed to each new world, so a token from
    // before the reset still holds.
    expect((await me.get('/cuenta')).body).toEqual({ empleados: size });
    expect((await outside.get('/demo/outbox')).body.total).toBe(0);
    // Without a value the route changes nothing and returns the present one, which is 900 again
    // after the reset.
    expect((await outside.post('/demo/settings')).body.tokenSeconds).toBeGreaterThan(30);
  });
});

/** On a busy machine a connection takes its time. */
const PACIENCIA = 20_000;

describe('live events', () => {
  it('reach the consoles in a room, and only who may read its module joins', async () => {
    const heard: string[] = [];
    const consoles = [['prueba.read'], ['otra.read']].map((permissions) => {
      const socket = io(demo.url, { transports: ['websocket'], auth: { token: callerFor(demo, permissions).token } });
      // The client holds this back until it is connected. Both ask for the room, but only the
      // holder of `prueba.read` is let in.
      socket.emit('join:prueba');
      socket.on('prueba:dicho', (text: string) => heard.push(`${String(permissions)} ${text}`));
      return socket;
    });
    // An event isn't kept for consoles that join later, so it is sent again on each try until the
    // first console is in the room. It may be heard more than once.
    await vi.waitFor(() => {
      demo.world.events.emit('prueba:dicho', 'hola', 'prueba');
      expect(heard).toContain('prueba.read hola');
    }, PACIENCIA);
    // The second console may still be connecting, and an event to all reaches only those connected
    // at that moment.
    await vi.waitFor(() => expect(consoles.every(({ connected }) => connected)).toBe(true), PACIENCIA);
    demo.world.events.emit('prueba:dicho', 'a todos');
    await vi.waitFor(() => expect(heard.filter((one) => one.endsWith('a todos'))).toHaveLength(2), PACIENCIA);
    expect(heard).not.toContain('otra.read hola');

    // Whoever has lost the right hears nothing more, though the console is still open.
    const { roles, empleados } = demo.world.company;
    const [first, second] = roles.filter(({ slug }) => slug === 'de-prueba').map(({ _id }) => _id);
    roles.update(first ?? '', { permissions: [] });
    // The first console is still in the room, but rights are looked up again at each event, so
    // nobody hears this.
    demo.world.events.emit('prueba:dicho', 'en la sala', 'prueba');
    // The dot makes this a permission and not a room, so the second console hears it without
    // having joined anything.
    demo.world.events.emit('prueba:dicho', 'con permiso', 'otra.read');
    // An event to all asks for no permission, so losing the role's rights isn't enough to silence
    // the first console; its person must no longer count as signed in.
    empleados.update(empleados.find(({ role_id }) => role_id === first)?._id ?? '', { estado: 'inactivo' });
    roles.update(second ?? '', { permissions: [] });
    demo.world.events.emit('prueba:dicho', 'al final');
    await vi.waitFor(() => expect(heard).toContain('otra.read al final'));
    // The last event is the marker: once it has arrived, anything wrongly sent before it to that
    // console would show up in these two places.
    expect(heard.slice(-2)).toEqual(['otra.read con permiso', 'otra.read al final']);
    for (const socket of consoles) socket.disconnect();
  });
});

describe('what happens by itself', () => {
  it('goes on only where the company lives, and ends with a reset', async () => {
    const happened: string[] = [];
    const life: Area = ({ timers }) => {
      timers.every(0.01, () => happened.push('vida'));
      timers.after(0.02, () => happened.push('fin'));
      timers.after(0.2, () => happened.push('tarde'));
    };
    const still = await startDemo({ areas: [life] });
    // `fin` alone shows that a one-time timer runs without `alive` while the repeating one
    // doesn't. Closing at once ends `tarde` before it can reach the list that the next backend
    // shares.
    await vi.waitFor(() => expect(happened).toEqual(['fin']));
    await still.close();
    const alive = await startDemo({ areas: [life], alive: true });
    await vi.waitFor(() => expect(happened.filter((one) => one === 'vida').length).toBeGreaterThan(2));
    alive.world.timers.end();
    // Read right after the end with nothing awaited between, so whatever lies beyond this length
    // came from a timer that outlived it.
    const { length } = happened;
    await new Promise((resolve) => setTimeout(resolve, 250));
    expect(happened.slice(length)).toEqual([]);
    await alive.close();
  });

  it('leads outsiders to the console, wherever it is', async () => {
    const token = newToken();
    expect(token).toMatch(/^[\w-]{32,}$/);
    // Without `consoleUrl` a link leads to this backend itself, and a path without an extension
    // gets the shell.
    expect(await (await fetch(demo.world.link(`/encuesta?t=${token}`))).text()).toBe('<app-root></app-root>');
    const elsewhere = await startDemo({ areas: [], consoleUrl: 'https://consola.example' });
    expect(elsewhere.world.link('/encuesta')).toBe('https://consola.example/encuesta');
    await elsewhere.close();
  });
});

describe('the console', () => {
  const ask = (path: string, headers = {}): Promise<Response> => fetch(demo.url + path, { headers });

  it('is served compressed: files with a hash in their name for good, the shell for every screen and never kept', async () => {
    const script = await ask('/main-ABCD1234.js', { 'accept-encoding': 'gzip, br' });
    // Brotli wins although the request names gzip first, since the server goes by its own order.
    // `fetch` unpacks the body, so the text is the original.
    expect([script.headers.get('content-encoding'), await script.text()]).toEqual(['br', 'console.log(1);']);
    for (const [path, kept] of [
      ['/main-ABCD1234.js', true],
      ['/kit-x7_Bd-9Q.js', true],
      ['/firebase-messaging-sw.js', false],
    ] as const) {
      expect((await ask(path)).headers.get('cache-control')?.includes('immutable')).toBe(kept);
    }
    // The query is cut off before the file is looked for. `/verificar/1.2` seems to have the
    // extension `.2`, but no such file exists and it isn't one of the script or data types, so it
    // is a screen.
    for (const path of ['/', '/empleados?q=1', '/verificar/1.2']) {
      const shell = await ask(path);
      expect([shell.headers.get('cache-control'), await shell.text()]).toEqual(['no-cache', '<app-root></app-root>']);
      // The separators on both sides prove that no further source stands beside `'self'`.
      expect(shell.headers.get('content-security-policy')).toContain("; script-src 'self'; ");
    }
  });

  // A missing script gets no shell in its place. In the last path the slashes are encoded, so
  // `fetch` leaves it as it is; decoded by the server it leads out of the folder and is turned
  // down.
  it.each(['/main-OLD11111.js', '/api/v1/nada', '/..%2f..%2f..%2f..%2fetc%2fpasswd'])('has nothing at %s', async (path) => {
    expect((await ask(path)).status).toBe(404);
  });
});

describe('maps', () => {
  it('find addresses by a city in them, the same place each time, and streets by coordinates', async () => {
    const find = async (text: string) =>
      (await (await fetch(`${demo.url}/mapas/geocode/${encodeURIComponent(text)}.json?limit=1`)).json()) as {
        features: { center: number[]; place_name: string }[];
      };
    const { features } = await find('Cra 5 # 12-34, Cali, Colombia');
    expect(features[0]?.place_name).toBe('Cra 5 # 12-34, Cali, Valle del Cauca, Colombia');
    expect((await find('Cra 5 # 12-34, Cali, Colombia')).features).toEqual(features);
    expect((await find('Finca La Esperanza 3')).features).toEqual([]);
    // The centre lists longitude before latitude; swapped, the reverse lookup would ask about
    // another place.
    const [lon, lat] = features[0]?.center ?? [];
    const street = (await (await fetch(`${demo.url}/mapas/reverse?lat=${lat}&lon=${lon}&format=json`)).json()) as { address: object };
    expect(street.address).toMatchObject({ city: 'Cali', country_code: 'co' });
  });

  it('draw a picture with its marker in the middle', async () => {
    const at = '/mapas/styles/v1/mapbox/streets-v12/static';
    const picture = await (await fetch(`${demo.url}${at}/pin-l+e63946(-76.53,3.45)/-76.53,3.45,16,0/700x420@2x`)).text();
    expect(picture).toContain('translate(350 210)');
    expect((await fetch(`${demo.url}${at}/-76.53,x,16/700x420`)).status).toBe(400);
  });
});
