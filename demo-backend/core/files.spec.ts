/*
 * Checks how files are recognised, cut into ranges, stored and served. The two tables call
 * mediaTypeOf and byteRange directly; the tests under them share one running demo and reach its
 * file store over HTTP or straight through demo.world. A file goes in by the upload route, a body,
 * a call or an announced PUT, and is then looked up by the address in the answer, so files left by
 * one test don't disturb another.
 */
import { get } from 'node:http';
import { Caller, callerFor } from './caller';
import { RunningDemo, startDemo } from './demo';
import { byteRange, StoredFile } from './files';
import { mediaTypeOf } from './media-type';

/**
 * Latin-1 turns each character up to \xff into one byte, so '\xff\xd8' becomes the two bytes FF
 * D8; UTF-8 would make four of them and spoil the signatures and sizes.
 */
const latin = (text: string): Buffer<ArrayBuffer> => Buffer.from(text, 'latin1');

// The leading bytes decide, not the name: a JPEG called foto.pdf stays a JPEG. The name only
// refines a ZIP, so PK\x03\x04 is a spreadsheet as hoja.XLSX but a plain archive as truco.html.
// The last column tells whether a browser may show the file or must download it.
it.each([
  ['\xff\xd8\xff\xe0', 'foto.pdf', 'image/jpeg', '.jpg', true],
  ['%PDF-1.7', 'foto.jpg', 'application/pdf', '.pdf', true],
  ['RIFF\0\0\0\0WEBPVP8', '', 'image/webp', '.webp', true],
  ['\0\0\0\x18ftypM4A ', 'nota', 'audio/mp4', '.m4a', true],
  ['\x1aE\xdf\xa3..webm..A_OPUS', 'nota.webm', 'audio/webm', '.weba', true],
  ['\x1aE\xdf\xa3..webm..V_VP9..A_OPUS', 'x', 'video/webm', '.webm', true],
  ['PK\x03\x04', 'hoja.XLSX', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', '.xlsx', false],
  ['PK\x03\x04', 'truco.html', 'application/zip', '.zip', false],
  ['<svg onload="alert(1)">', 'logo.svg', 'text/plain', '.txt', false],
  ['<script>', 'foto.png', 'text/plain', '.txt', false],
  ['MZ\0\0', 'programa.exe', 'application/octet-stream', '.bin', false],
  ['', 'vacio.png', 'application/octet-stream', '.bin', false],
])('%j named %s is %s', (head, name, type, ending, shown) => {
  expect(mediaTypeOf(latin(head), name)).toEqual({ type, ending, shown });
});

// Positions count from 0 and include the end, so ten bytes end at 9. `-3` means the last three, 10
// - 3 = 7 to 9, and ends beyond the file are cut back. Null is a part that doesn't exist;
// undefined means that the whole file is sent.
it.each([
  [undefined, undefined],
  ['bytes=0-1', { start: 0, end: 1 }],
  ['bytes=4-', { start: 4, end: 9 }],
  ['bytes=-3', { start: 7, end: 9 }],
  ['bytes=-99', { start: 0, end: 9 }],
  ['bytes=8-99', { start: 8, end: 9 }],
  ['bytes=10-', null],
  ['bytes=5-2', null],
  ['bytes=-', undefined],
  ['lines=1-2', undefined],
])('range %s of ten bytes', (header, range) => {
  expect(byteRange(header, 10)).toEqual(range);
});

describe('uploads', () => {
  let demo: RunningDemo;
  beforeAll(async () => {
    // The small limit lets the size test sit exactly on the border with a thousand characters.
    demo = await startDemo({ areas: [], fileLimit: 1000 });
  });
  afterAll(() => demo.close());

  // The default caller is made at each call, when the demo already runs. The form sets its own
  // content type, because only it knows the boundary between its parts.
  async function upload(content: string, name: string, scope = 'employees/photos', { token }: Caller = callerFor(demo)) {
    const form = new FormData();
    form.append('file', new Blob([latin(content)]), name);
    const response = await fetch(`${demo.url}/api/v1/uploads/${scope}`, {
      method: 'POST',
      body: form,
      headers: token ? { authorization: `Bearer ${token}` } : {},
    });
    return { status: response.status, body: (await response.json()) as StoredFile & { code?: string } };
  }

  it('keeps a picture under a name that nobody guesses and serves it safely, whole or in parts', async () => {
    const { body } = await upload('\x89PNG\r\n012345', 'mi foto.exe');
    expect(body).toMatchObject({ size: 12, mimetype: 'image/png', name: 'mi foto.exe' });
    // The ending comes from the bytes, so .exe becomes .png, and the space turns into a hyphen.
    // The 36 characters between are a random UUID.
    expect(body.key).toMatch(/^employees\/photos\/[\da-f-]{36}\/mi-foto\.png$/);
    // Another port is another origin, which keeps a stored page away from the console's session
    // and data.
    expect(new URL(body.url).origin).not.toBe(demo.url);
    const whole = await fetch(body.url);
    expect((await whole.arrayBuffer()).byteLength).toBe(12);
    expect(Object.fromEntries(whole.headers)).toMatchObject({
      'content-type': 'image/png',
      'x-content-type-options': 'nosniff',
      'access-control-allow-origin': '*',
      'content-security-policy': expect.stringContaining('sandbox') as string,
      'content-disposition': expect.stringMatching(/^inline/) as string,
    });
    // The last five of twelve bytes: 12 - 5 = 7 up to 11.
    const part = await fetch(body.url, { headers: { range: 'bytes=-5' } });
    expect([part.status, part.headers.get('content-range'), await part.text()]).toEqual([206, 'bytes 7-11/12', '12345']);
    // Byte 12 would be the thirteenth, so the range starts after the end.
    expect((await fetch(body.url, { headers: { range: 'bytes=12-' } })).status).toBe(416);
    // The right name with a wrong UUID finds nothing.
    expect((await fetch(body.url.replace(/.{8}\/mi-foto/, '00000000/mi-foto'))).status).toBe(404);
  });

  it('only lets download what a browser might run', async () => {
    const { body } = await upload('<script>parent.alert(1)</script>', 'página.html');
    const { headers } = await fetch(body.url);
    expect(headers.get('content-type')).toBe('text/plain');
    // The original name with its .html survives, percent-encoded as UTF-8; `attachment` and the
    // plain text type are what stop it from opening as a page.
    expect(headers.get('content-disposition')).toBe("attachment; filename*=UTF-8''p%C3%A1gina.html");
  });

  it('refuses what is too large, has no folder or comes from nobody', async () => {
    // The limit itself still passes; one byte more is cut off while it is received and answered
    // with 413.
    expect((await upload('x'.repeat(1000), 'justo.txt')).status).toBe(200);
    expect(await upload('x'.repeat(1001), 'grande.txt')).toMatchObject({ status: 413, body: { code: 'too_large' } });
    // The encoded slashes keep fetch from resolving the dots before sending, so the scope check
    // itself has to refuse them.
    expect((await upload('x', 'x', '..%2F..%2Fetc')).status).toBe(400);
    expect((await upload('x', 'x', 'misc', new Caller(demo.url))).status).toBe(401);
  });

  it('takes the files of the systems pages only from their staff, also from who may do everything else', async () => {
    const admin = callerFor(demo, ({ cedula }) => cedula === '29743186');
    const refused = await upload('x', 'x', 'sistemas/backups', admin);
    expect(refused).toMatchObject({ status: 403, body: { message: 'forbidden' } });
    // The counterpart of the refusal: the default caller may use this folder and the admin may use
    // another, so the 403 hangs on the pair of person and folder.
    expect([(await upload('x', 'x', 'sistemas/backups')).status, (await upload('x', 'x', 'misc', admin)).status]).toEqual([200, 200]);
  });

  it('keeps the pictures inside a body, and refuses what only says that it is one', async () => {
    const { files } = demo.world;
    const png = `data:image/png;base64,${latin('\x89PNG\r\nfirma').toString('base64')}`;
    // Covers each way through the recursion: a text that merely begins with `data:`, a picture at
    // the top, one inside an object in a list, a plain address and a null. Only the two pictures
    // may change.
    const body = { nota: 'data: ninguna', firma: png, fotos: [{ url: png }, 'https://a.co/1.jpg'], vacia: null };
    const stored = files.keepPictures('casos', body);
    expect(stored).toEqual({
      ...body,
      firma: expect.stringMatching(/^http.+casos.+foto\.png$/) as string,
      fotos: [{ url: expect.stringMatching(/png$/) as string }, 'https://a.co/1.jpg'],
    });
    expect(await (await fetch(stored.firma)).text()).toContain('firma');
    // The label says PNG, but the decoded bytes are markup, and the bytes count.
    expect(() => files.keepPictures('casos', `data:image/png;base64,${latin('<svg>').toString('base64')}`)).toThrow('no se puede leer');
  });

  it('has a sample of everything that the company takes pictures of or records', async () => {
    const kinds = Object.values(demo.world.fotos).map(async ([first]) => (await fetch(first!)).headers.get('content-type')?.split('/')[0]);
    // Comparing sets demands all three kinds and allows no other, whatever the number of lists.
    expect(new Set(await Promise.all(kinds))).toEqual(new Set(['image', 'video', 'audio']));
  });

  it('gives a stored file back, and forgets a removed one', async () => {
    const { files } = demo.world;
    const { url } = files.keep('misc', latin('contrato'), 'contrato.txt');
    expect(files.read(url).toString()).toBe('contrato');
    files.remove(url);
    expect((await fetch(url)).status).toBe(404);
    // Covers a removed file and an address outside the store; both end in the same refusal.
    for (const gone of [url, 'https://otro.example/misc/a.txt', '']) expect(() => files.read(gone)).toThrow('ya no está');
  });

  it('takes a large file once, where it was announced and as large as it was', async () => {
    const { uploadUrl, publicUrl } = demo.world.files.expect('versiones', 'Guardas 2.1.APK', 2000);
    // The padding is plain ASCII, so the length of the text is the content-length that the store
    // compares.
    const put = async (size: number, address = uploadUrl) =>
      (await fetch(address, { method: 'PUT', body: 'PK\x03\x04'.padEnd(size) })).status;
    // The order matters: a wrong size gets 400 and leaves the announcement open, nothing lies at
    // the public address yet, the right size is taken, and by then the address is used up and
    // gives 403.
    expect([await put(1999), (await fetch(publicUrl)).status, await put(2000), await put(2000)]).toEqual([400, 404, 200, 403]);
    const stored = await fetch(publicUrl);
    expect(stored.headers.get('content-type')).toBe('application/vnd.android.package-archive');
    expect((await stored.arrayBuffer()).byteLength).toBe(2000);
    // An unknown token is refused before its size matters.
    expect(await put(5, uploadUrl.replace(/.{9}$/, 'inventado'))).toBe(403);
  });

  it('survives an address that is none', async () => {
    const { url } = demo.world.files.keep('misc', latin('hola'), 'hola.txt');
    const { hostname, port } = new URL(url);
    // The path ends in a broken percent sequence, on which decodeURIComponent would throw. The
    // store looks paths up undecoded, so it is simply an unknown file.
    const status = await new Promise((resolve) => get({ hostname, port, path: '/%E0%A4%A' }, ({ statusCode }) => resolve(statusCode)));
    expect(status).toBe(404);
    expect(await (await fetch(url)).text()).toBe('hola');
  });
});
