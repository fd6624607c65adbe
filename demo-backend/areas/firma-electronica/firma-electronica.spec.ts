/*
 * Starts the demo server and follows documents from the sending by staff to the worker's signature
 * and the public check. Staff act through the staff caller, while the worker's requests go through
 * conEnlace, with nothing but the token of the link. A new demo for each test keeps sendings,
 * codes and wrong guesses from carrying over. What is awkward to see through a route, such as
 * mails and stored files, is read from demo.world.
 */
import { PDFDocument } from '@cantoo/pdf-lib';
import { createHash } from 'node:crypto';
import { CODIGO_MUESTRA, ENLACES_FIRMA } from '../../company/firmas';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { samplePdf } from '../../core/sample-pdf';

/** A dot, as a PNG. */
const TRAZO = 'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

let demo: RunningDemo;
let staff: Caller;
beforeEach(async () => {
  demo = await startDemo({ employees: 40 });
  staff = callerFor(demo);
});
afterEach(() => demo.close());

/**
 * Worked out apart from huellaDe, so that the tests don't measure that function by itself.
 */
const sha = (bytes: Uint8Array): string => createHash('sha256').update(bytes).digest('hex');
/**
 * The first test hashes a second sample made from the same text, so samplePdf has to give the same
 * bytes each time.
 */
const keep = (text: string): string => demo.world.files.keep('misc', samplePdf(text), `${text}.pdf`).url;

/**
 * Picks an active worker with an address, so that a mail can go out. The change comes last and can
 * replace any field; after a refusal there is no link, and t is empty.
 */
async function enviar(change: object = {}) {
  const { _id: employee_id } = demo.world.company.empleados.find(({ estado, email }) => estado === 'activo' && !!email)!;
  const documentos = ['Contrato', 'Anexo'].map((nombre) => ({ tipo: 'contrato', nombre, url: keep(nombre) }));
  const { status, body } = await staff.post('/firma', { employee_id, documentos, enviar_correo: true, ...change });
  return { status, body, t: String(body.enlace).split('t=')[1] ?? '' };
}
/** What the worker does with a link. */
async function conEnlace(t: string, path: string, body?: object) {
  // A body makes it a POST, which is why steps with nothing to say still pass an empty object.
  const response = await fetch(`${demo.url}/api/v1/public/firma/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { 'x-firma-token': t, 'content-type': 'application/json' },
    ...(body && { body: JSON.stringify(body) }),
  });
  return { status: response.status, body: await response.json(), cache: response.headers.get('cache-control') };
}
const enLista = async (codigo: string) => (await staff.get(`/firma?q=${codigo}`)).body.items[0];

it('signs what was read, once, and anybody can tell the signed file by its hash', async () => {
  const { body, t } = await enviar();
  expect(body).toMatchObject({ correo_enviado: true, avisos: [], codigo: expect.stringMatching(/^[2-9A-Z]{4}-[2-9A-Z]{4}$/) });
  const { documentos } = (await conEnlace(t, 'sesion')).body;

  await conEnlace(t, 'codigo', {});
  // The mail with the code went out after the one with the link, so it is the last.
  const codigo = demo.world.outbox.all().at(-1)?.code ?? '';
  const firmar = (change: object = {}) => conEnlace(t, 'firmar', { firma: TRAZO, codigo, acepta: true, ...change });
  // Unread documents are refused before the code is compared, so this try doesn't count as a wrong
  // guess.
  expect((await firmar()).body.detail).toBe('Primero abra y lea todos los documentos.');
  for (const { id } of documentos) await conEnlace(t, `leido/${id}`, {});
  expect((await firmar({ codigo: '000' })).status).toBe(422);
  // This picture has the right beginning and fails only when it is drawn. The code survives that,
  // since codes are cleared only once the signature is saved.
  expect((await firmar({ firma: 'data:image/png;base64,AAAA' })).status).toBe(422);

  // However the two presses overlap, one is saved first and the other finds the sending signed, at
  // the latest in the check that follows the drawing.
  const presses = await Promise.all([firmar(), firmar()]);
  expect(presses.map(({ status }) => status).sort()).toEqual([200, 409]);
  const { files } = demo.world;
  const { estado, documentos: firmados } = await enLista(body.codigo);
  expect(estado).toBe('firmado');
  const firmado = files.read(firmados[0].firmado_url);
  // One page of the sample and the signature page behind it.
  expect((await PDFDocument.load(firmado)).getPageCount()).toBe(2);

  const validada = (await new Caller(demo.url).get(`/public/firma/validar/${body.codigo.toLowerCase().replace('-', '')}`)).body;
  expect(validada).toMatchObject({ valido: true, estado: 'firmado', empresa: 'Marovia Ltda' });
  expect(validada.documentos[0]).toEqual({
    nombre: 'Contrato',
    huella_firmado: sha(firmado),
    huella_original: sha(samplePdf('Contrato')),
  });
});

it('begins with a sample that was signed: its signer stands in it, and each file has its own hash', async () => {
  const { documentos } = (await conEnlace(ENLACES_FIRMA.firmado, 'sesion')).body;
  const { documentos: huellas, firmante } = (await new Caller(demo.url).get(`/public/firma/validar/${CODIGO_MUESTRA}`)).body;
  // Latin-1 turns each byte into one character, so the raw file can be searched for the words.
  expect(demo.world.files.read(documentos[0].firmado_url).toString('latin1')).toContain(`Firmado electrónicamente por ${firmante}`);
  for (const { huella_original, huella_firmado } of huellas) expect(huella_firmado).not.toBe(huella_original);
});

it('says why a link no longer serves', async () => {
  const { body, t } = await enviar();
  const { _id } = await enLista(body.codigo);
  const nuevo = (await staff.post(`/firma/${_id}/reenviar`)).body;
  const t2 = String(nuevo.enlace).split('t=')[1] ?? '';
  // Kept by the browser, this answer would also be the new link's: both have the same address.
  expect(await conEnlace(t, 'sesion')).toMatchObject({ body: { detail: expect.stringContaining('reemplazó') }, cache: 'no-store' });
  expect(nuevo.codigo).toBe(body.codigo);

  // Moving the date is enough, because expiry is worked out on reading. The token still fits, so
  // the session answers, but without documents.
  demo.world.company.firmas.update(_id, { expira: new Date(Date.now() - 1000).toISOString() });
  expect((await conEnlace(t2, 'sesion')).body).toMatchObject({ estado: 'vencido', documentos: [] });
  expect([(await enLista(body.codigo)).estado, (await staff.post(`/firma/${_id}/codigo-presencial`)).status]).toEqual(['vencido', 409]);

  // An expired sending can still be annulled, and from then on its link gives that reason instead.
  await staff.post(`/firma/${_id}/anular`);
  expect((await conEnlace(t2, 'sesion')).body.detail).toContain('anuló');
  expect((await staff.post(`/firma/${_id}/reenviar`)).status).toBe(409);
  expect((await conEnlace('otro', 'sesion')).status).toBe(404);
});

/**
 * An owner password alone is enough for abrirPdf to refuse the file.
 */
const protegido = async (): Promise<Uint8Array> => {
  const pdf = await PDFDocument.create();
  pdf.addPage();
  pdf.encrypt({ ownerPassword: 'clave' });
  return pdf.save({ useObjectStreams: false });
};
// Both are stored under a name that ends in .pdf: it is the content that gets tested, before any
// sending is saved.
it.each([
  ['no PDF behind its first words', () => Buffer.from('%PDF-1.4 cortado')],
  ['a protected one', protegido],
])('refuses at the sending what nobody could sign: %s', async (_, make) => {
  const { url } = demo.world.files.keep('misc', await make(), 'roto.pdf');
  const { status, body } = await enviar({ documentos: [{ tipo: 'otro', nombre: 'Roto', url }] });
  expect([status, body.detail]).toEqual([422, expect.stringContaining('«Roto» no se puede firmar')]);
});

it('takes the code that staff dictate, and not many others', async () => {
  // An empty address falls back to the one in the worker's file, so it is enviar_correo that keeps
  // the mail from going out.
  const { body, t } = await enviar({ correo: '', enviar_correo: false });
  expect(body).toMatchObject({ correo_enviado: false });
  const { _id, documentos } = await enLista(body.codigo);
  for (const documento of documentos) await conEnlace(t, `leido/${documento._id}`, {});
  const { codigo, minutos } = (await staff.post(`/firma/${_id}/codigo-presencial`)).body;
  expect([codigo, minutos]).toEqual([expect.stringMatching(/^\d{6}$/), 15]);
  const firmar = (codigo: string) => conEnlace(t, 'firmar', { firma: TRAZO, codigo, acepta: true });
  // Five wrong codes use up the tries. The sixth is the right one and is refused too, because the
  // limit is checked before the code.
  for (let guess = 0; guess < 5; guess++) expect((await firmar('x')).status).toBe(422);
  expect((await firmar(codigo)).status).toBe(429);
});

// With no address typed, darEnlace reads the worker's file again for each link; a typed one is
// kept with the sending and wins over the file.
it.each([
  ['the address that the file has by now', {}, 'corregido@correo.example'],
  ['the address that was typed for it', { correo: 'hija@correo.example' }, 'hija@correo.example'],
])('sends a new link to %s', async (_, change, to) => {
  const { _id } = await enLista((await enviar(change)).body.codigo);
  const { company, outbox } = demo.world;
  company.empleados.update(company.firmas.need(_id).employee_id, { email: 'corregido@correo.example' });
  const { correo } = (await staff.post(`/firma/${_id}/reenviar`)).body;
  expect([correo, outbox.all().at(-1)?.to, company.firmas.need(_id).correo]).toEqual([to, to, to]);
});

it('sends no link to what is no address', async () => {
  const { status, body } = await enviar({ correo: '31874520' });
  expect([status, body.detail]).toEqual([422, '«31874520» no es un correo.']);
});
