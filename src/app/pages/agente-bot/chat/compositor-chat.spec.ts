/*
 * Plays the server by hand behind a chat page that is worked through its buttons and its text box,
 * and checks what leaves the box, what stays there and what is posted. A send reads the
 * conversation first unless it is already on the screen and nothing is in doubt, so the tests
 * answer a GET before they expect the POST. The order in which the answers are given is therefore
 * part of each scenario, and settle() stands between an answer and what is expected of it. Lost
 * answers are played as connection errors, after which the message may or may not have arrived.
 */
import { TestBed } from '@angular/core/testing';
import { chat, CHATS, hilo, OpenChat } from '@testing/open-chat';
import { Borradores } from './borrador';

const ANA = chat('a', 'Ana');
const LUIS = chat('b', 'Luis', { noLeidos: 2 });

it('keeps what is written with its conversation: a note stays a note, and answers find theirs', async () => {
  const page = new OpenChat();
  await page.list(ANA, LUIS);
  await page.pick('Ana');
  // The note is begun while the thread still loads.
  await page.press('Nota interna');
  await page.write('Mensaje', 'Debe dos meses');
  await page.pick('Luis');
  // Luis has a draft of his own: empty and in reply mode, although Ana's note is still unsaved.
  expect([page.caja.value, page.caja.placeholder]).toEqual(['', 'Escribe tu respuesta…']);
  await page.write('Mensaje', 'Buenos días');
  await page.press('Enviar');
  // Luis's thread was never loaded, so enviar() asks for his newest messages, and the POST waits
  // for this answer.
  page.answer('GET', `${CHATS}/b/mensajes`, []);
  await page.pick('Ana');
  expect([page.caja.value, page.caja.placeholder]).toEqual(['Debe dos meses', 'Una nota para el equipo. El contacto NO la ve.']);

  expect(page.answer('POST', `${CHATS}/b/mensajes`, { id: 'm9', direccion: 'out', texto: 'Buenos días' })).toEqual({
    texto: 'Buenos días',
  });
  page.answer('GET', `${CHATS}/a`, hilo(ANA, { id: 'm1', direccion: 'in', texto: 'Hola' }));
  await page.settle();
  expect(page.texts('.burbuja').join()).toContain('Hola');
  // Luis's reply was answered with Ana on the screen; agregar() passes over a message whose
  // conversation isn't the open one.
  expect(page.texts('.burbuja').join()).not.toContain('Buenos días');
  expect(page.caja.value).toBe('Debe dos meses');
  await page.press('Guardar la nota');
  expect(
    page.answer('POST', `${CHATS}/a/notas`, { id: 'n1', direccion: 'out', senderType: 'internal_note', texto: 'Debe dos meses' }),
  ).toEqual({
    texto: 'Debe dos meses',
  });
  await page.settle();
  expect([page.caja.value, page.waiting('POST', `${CHATS}/a/mensajes`).length]).toEqual(['', 0]);
});

it('takes out of the box only what was sent, and nothing when that fails', async () => {
  const page = new OpenChat();
  await page.list(ANA);
  await page.pick('Ana');
  page.answer('GET', `${CHATS}/a`, hilo(ANA));
  await page.write('Mensaje', 'Uno');
  await page.press('Enviar');
  // Written while 'Uno' is under way. Only the text that was sent is taken off the front, so 'Uno
  // y dos' leaves 'y dos'.
  await page.write('Mensaje', 'Uno y dos');
  page.answer('POST', `${CHATS}/a/mensajes`, { id: 'm1', direccion: 'out', texto: 'Uno' });
  await page.settle();
  expect(page.caja.value).toBe('y dos');
  await page.press('Enviar');
  // The text is removed only after a successful answer, so a failure leaves the box as it is.
  page.answer('POST', `${CHATS}/a/mensajes`, 500);
  await page.settle();
  expect(page.caja.value).toBe('y dos');
  expect(page.told.at(-1)).toMatch(/^No se pudo completar/);
});

// With an id, comoSalio() completes the message from what was sent and the bubble shows at once.
// Without one, agregar() adds no bubble, and the reply appears only through the reading that
// follows.
it.each([
  ['nothing', null],
  ['its identifier alone', { id: 'm2' }],
])('a reply that is answered with %s has gone out', async (_, respuesta) => {
  const texto = 'Buenos días';
  const page = new OpenChat();
  await page.list(ANA);
  await page.pick('Ana');
  page.answer('GET', `${CHATS}/a`, hilo(ANA));
  await page.write('Mensaje', texto);
  await page.press('Enviar');
  page.waiting('POST', `${CHATS}/a/mensajes`)[0]!.flush(respuesta);
  await page.settle();
  if (!respuesta) {
    // reconciliar() asks for the newest messages first and for the whole conversation only once
    // those have come, so these two answers can't change places.
    page.answer('GET', `${CHATS}/a/mensajes`, [{ id: 'm2', direccion: 'out', texto, createdAt: '2026-01-01T10:01:00Z' }]);
    page.answer('GET', `${CHATS}/a`, hilo(ANA, { id: 'm2', direccion: 'out', texto }));
    await page.settle();
  }
  expect([page.caja.value, page.told, page.texts('.burbuja.sale').length]).toEqual(['', [], 1]);
  expect(page.texts('.burbuja.sale')[0]).toContain(texto);
});

it('what arrived although its answer got lost leaves the box, and nobody gets it twice', async () => {
  const page = new OpenChat();
  await page.list(ANA);
  await page.pick('Ana');
  const hola = { id: 'm1', direccion: 'in', texto: 'Hola', createdAt: '2026-01-01T10:00:00Z' };
  page.answer('GET', `${CHATS}/a`, hilo(ANA, hola));
  await page.write('Mensaje', 'Buenos días');
  const pierde = async (): Promise<void> => {
    await page.press('Enviar');
    const [perdido] = page.waiting('POST', `${CHATS}/a/mensajes`);
    // A connection error doesn't tell whether the server took the message, so the draft remembers
    // this send as doubtful.
    perdido!.error(new ProgressEvent('error'));
    await page.settle();
  };
  await pierde();
  expect(page.caja.value).toBe('Buenos días');
  // Pressed again before the conversation could be read: it is looked for first.
  await page.press('Enviar');
  const buenos = { id: 'm2', direccion: 'out', texto: 'Buenos días', createdAt: '2026-01-01T10:01:00Z' };
  // The doubt forces a fresh reading although the thread is on the screen. m2 wasn't there before
  // the first press, so it counts as the lost reply and no second POST leaves.
  page.answer('GET', `${CHATS}/a/mensajes`, [hola, buenos]);
  await page.settle();
  expect([page.caja.value, page.waiting('POST', `${CHATS}/a/mensajes`).length]).toEqual(['', 0]);

  page.answer('GET', `${CHATS}/a`, hilo(ANA, hola, buenos));
  await page.write('Mensaje', 'Buenos días');
  await pierde();
  // Here the reading that follows the loss settles it, without another press. m2 has the same
  // words but was known before the send, so m3 is the one that arrived.
  page.answer('GET', `${CHATS}/a`, hilo(ANA, hola, buenos, { ...buenos, id: 'm3' }));
  await page.settle();
  expect([page.caja.value, page.told.at(-1)]).toEqual(['', 'Lo anterior sí había llegado: ']);
});

it('what was sent while another conversation is on the screen is looked for there, too, before it goes out again', async () => {
  const page = new OpenChat();
  await page.list(ANA, LUIS);
  await page.pick('Luis');
  // The thread still loads.
  await page.write('Mensaje', 'Buenos días');
  await page.press('Enviar');
  const antes = { id: 'm1', direccion: 'out', texto: 'Buenos días', createdAt: '2026-01-01T10:00:00Z' };
  // The same words already stand in the thread, yet nothing is in doubt, so the reply goes out.
  // This reading is kept to tell m1 from a later arrival.
  page.answer('GET', `${CHATS}/b/mensajes`, [antes]);
  await page.settle();
  await page.pick('Ana');
  // With Ana open, the failure starts no new reading of Luis's thread; his draft stays in doubt
  // until the next press there.
  page.waiting('POST', `${CHATS}/b/mensajes`)[0]!.error(new ProgressEvent('error'));
  await page.settle();
  expect(page.told.at(-1)).toBe('No se pudo completar: No hay conexión con el servidor. Revise su internet e intente de nuevo.');

  await page.pick('Luis');
  await page.write('Mensaje', 'Buenos días, don Luis');
  await page.press('Enviar');
  // Only m2 is new. Its words come off the front, ', don Luis' remains, and nothing is posted
  // until the person has looked at it and pressed again.
  page.answer('GET', `${CHATS}/b/mensajes`, [antes, { ...antes, id: 'm2' }]);
  await page.settle();
  expect([page.caja.value, page.waiting('POST', `${CHATS}/b/mensajes`).length]).toEqual([', don Luis', 0]);
  expect(page.told.at(-1)).toMatch(/^Lo anterior sí había llegado/);
});

/** Sends it, and the answer gets lost. */
async function pierde(page: OpenChat, path: string): Promise<void> {
  // The POST has to be waiting already: unlike the helper inside the test above, this one doesn't
  // press the button.
  page.waiting('POST', path)[0]!.error(new ProgressEvent('error'));
  await page.settle();
}
/**
 * The name comes from the id, so 'f2' is removed with the button 'Quitar f2.pdf'.
 */
const adjunto = (id: string) => ({ id, tipo: 'documento', nombre: `${id}.pdf`, urlLocal: `blob:${id}` });

it('sends what was there at the press, whatever is written or chosen while the conversation is read', async () => {
  const page = new OpenChat();
  await page.list(ANA, LUIS);
  await page.pick('Ana');
  await page.press('Nota interna');
  await page.write('Mensaje', 'Debe dos meses');
  await page.press('Guardar la nota');
  // The mode is switched while the press still waits for its reading. Text, files and mode were
  // taken at the press, so it goes out as a note all the same.
  await page.press('Responder');
  await page.write('Mensaje', 'Debe dos meses, no le fi');
  page.answer('GET', `${CHATS}/a/mensajes`, []);
  await page.settle();
  expect(page.waiting('POST', `${CHATS}/a/mensajes`)).toEqual([]);
  expect(page.answer('POST', `${CHATS}/a/notas`, { id: 'n1', senderType: 'internal_note' })).toEqual({ texto: 'Debe dos meses' });
  await page.settle();
  expect(page.caja.value).toBe(', no le fi');

  await page.pick('Luis');
  await page.write('Mensaje', 'Sí');
  await page.press('Enviar');
  await page.write('Mensaje', 'Sí, pero no antes de');
  page.answer('GET', `${CHATS}/b/mensajes`, []);
  await page.settle();
  expect(page.answer('POST', `${CHATS}/b/mensajes`, { id: 'm1' })).toEqual({ texto: 'Sí' });
  await page.settle();
  expect(page.caja.value).toBe(', pero no antes de');
});

it('sends no file that was taken out before its turn, nor a text that was', async () => {
  const page = new OpenChat();
  await page.list(ANA);
  await page.pick('Ana');
  page.answer('GET', `${CHATS}/a`, hilo(ANA));
  // The files are put straight into Ana's draft, without the file chooser.
  const { adjuntos } = TestBed.inject(Borradores).de('a');
  adjuntos.set(['f1', 'f2', 'f3'].map(adjunto));
  await page.write('Mensaje', 'Los papeles');
  await page.press('Enviar');
  // f1 is under way. Each file is looked up in the draft again when its turn comes, so f3 follows
  // f1.
  await page.press('Quitar f2.pdf');
  expect(page.answer('POST', `${CHATS}/a/mensajes`, { id: 'm1' })).toMatchObject({ mediaRef: 'f1', texto: 'Los papeles' });
  await page.settle();
  // The first file carried the text, so this body has none.
  expect(page.answer('POST', `${CHATS}/a/mensajes`, { id: 'm3' })).toEqual({ contentType: 'documento', mediaRef: 'f3' });
  await page.settle();
  expect([adjuntos(), page.waiting('POST', `${CHATS}/a/mensajes`)]).toEqual([[], []]);

  await page.write('Mensaje', 'Hola');
  await page.press('Enviar');
  await pierde(page, `${CHATS}/a/mensajes`);
  // It is looked for first; meanwhile the person thinks better of it.
  await page.press('Enviar');
  await page.write('Mensaje', '');
  // The reading begun after f1 went out is still waiting beside the one of this press, so both are
  // answered. Since the box is empty by then, there is no text left to post.
  page.answerAll('GET', `${CHATS}/a/mensajes`, () => []);
  await page.settle();
  expect(page.waiting('POST', `${CHATS}/a/mensajes`)).toEqual([]);
});

it('a reply that never left stays in the box, though the same words stand further back', async () => {
  const page = new OpenChat();
  // hora ends up as the day of the month, so a higher number means a later message.
  const dicho = (id: string, hora: number) => ({
    id,
    direccion: 'out',
    texto: 'Buenos días',
    createdAt: `2026-01-0${hora}T10:00:00Z`,
  });
  await page.list(ANA);
  await page.pick('Ana');
  await page.write('Mensaje', 'Buenos días');
  await page.press('Enviar');
  // The last ones alone are read.
  page.answer('GET', `${CHATS}/a/mensajes`, [{ ...dicho('m5', 5), texto: 'Claro' }]);
  await page.settle();
  await pierde(page, `${CHATS}/a/mensajes`);
  // m1 wasn't in the first reading, which held m5 alone, but it is older than m5 and so can't be
  // the lost reply.
  page.answerAll('GET', `${CHATS}/a`, () => hilo(ANA, dicho('m1', 1), { ...dicho('m5', 5), texto: 'Claro' }));
  await page.settle();
  expect(page.caja.value).toBe('Buenos días');
  page.caja.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  await page.settle();
  // m6 is later than m5, so this one is the lost reply: the box empties and nothing is posted
  // again.
  page.answer('GET', `${CHATS}/a/mensajes`, [dicho('m1', 1), dicho('m6', 6)]);
  await page.settle();
  expect([page.caja.value, page.waiting('POST', `${CHATS}/a/mensajes`)]).toEqual(['', []]);
});
