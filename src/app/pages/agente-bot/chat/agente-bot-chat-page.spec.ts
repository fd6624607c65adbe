/*
 * Drives the whole chat page through OpenChat, where a request stays open until the test answers
 * it and socket events are played by hand. That lets each test choose the order in which answers,
 * events and clicks meet, which is what most of them are about: unread counts, reconnecting,
 * retries and late answers. What is expected is read from the rows, the message bubbles and the
 * requests still waiting. Timers are advanced by hand too, so the steps of 5 and 20 seconds take
 * no real time.
 */
import { chat, CHATS, hilo, OpenChat } from '@testing/open-chat';
import { HiloChat } from './hilo-chat';

const ANA = chat('a', 'Ana');
/**
 * Starts with two unread messages, so that a test can tell a count that was added to from one that
 * began anew.
 */
const LUIS = chat('b', 'Luis', { noLeidos: 2 });

it('counts as read what was on the screen, and shows the rest in the row', async () => {
  const page = new OpenChat();
  await page.list(ANA, LUIS);
  await page.pick('Luis');
  // Set before the conversation's answer arrives: it is opened, yet no request to mark it as read
  // may go out and the row keeps its 2.
  await page.mira(false);
  page.answer('GET', `${CHATS}/b`, hilo(LUIS));
  await page.settle();
  expect([page.rows()[1], page.waiting('POST', `${CHATS}/b/leida`).length]).toEqual([expect.stringMatching(/De Luis ?2/), 0]);
  page.escribe('b', '¿Siguen ahí?');
  await page.settle();
  // One message on top of the two unread makes 3, and Luis has moved from the second row to the
  // first.
  expect([page.rows()[0], page.waiting('POST', `${CHATS}/b/leida`).length]).toEqual([expect.stringMatching(/Luis.*¿Siguen ahí\? ?3/), 0]);
  await page.mira(true);
  page.answer('POST', `${CHATS}/b/leida`, {});
  // The mode follows the text directly, so there is no count left between them.
  expect(page.rows()[0]).toMatch(/¿Siguen ahí\? ?Humano/);
  // A tab behind another one shows nothing.
  const detras = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  // The spy only changes what the getter returns; the browser's event has to be sent by hand for
  // the page to notice.
  document.dispatchEvent(new Event('visibilitychange'));
  page.escribe('b', '¿Hola?');
  await page.settle();
  // The count begins again at 1, not at 4, because the three before were read.
  expect([page.rows()[0], page.waiting('POST', `${CHATS}/b/leida`).length]).toEqual([expect.stringMatching(/¿Hola\? ?1/), 0]);
  // Without this the document would stay hidden for the tests that follow.
  detras.mockRestore();
});

it('a closed conversation in which the contact writes is open again', async () => {
  const page = new OpenChat();
  await page.list({ ...ANA, status: 'cerrada' });
  expect(page.rows()[0]).toContain('Cerrada');
  page.escribe('a', 'Otra pregunta');
  // Nobody opened this conversation: the incoming message alone makes the page ask for it, and the
  // answer no longer carries the closed status.
  page.answer('GET', `${CHATS}/a`, hilo(ANA, { id: 'm1', direccion: 'in', texto: 'Otra pregunta' }));
  await page.settle();
  expect(page.rows()[0]).not.toContain('Cerrada');
});

it('shows who answers by now, in the conversation and in its row', async () => {
  const conIa = { ...ANA, modo: 'ia' };
  const page = new OpenChat();
  await page.list(conIa);
  await page.pick('Ana');
  page.answer('GET', `${CHATS}/a`, hilo(conIa));
  await page.settle();
  expect(page.text()).toContain('el asistente sigue contestando');
  // The assistant has passed it on, with a message that nobody here knows.
  page.socket.tell('agente_bot:message.status', { conversationId: 'a', messageId: 'm7', status: 'entregado' });
  // No loaded message has the id m7, so its status event leads to two reads: the messages, and the
  // conversation itself, which now says modo humano.
  page.answer('GET', `${CHATS}/a/mensajes`, [{ id: 'm7', direccion: 'out', texto: 'Te paso con alguien' }]);
  page.answer('GET', `${CHATS}/a`, hilo({ ...ANA, modo: 'humano' }, { id: 'm7', direccion: 'out', texto: 'Te paso con alguien' }));
  await page.settle();
  expect(page.text()).not.toContain('el asistente sigue contestando');
  expect(page.rows()[0]).toContain('Humano');
});

it('no late answer takes back what a contact has written since', async () => {
  const page = new OpenChat();
  await page.list(ANA, LUIS);
  await page.pick('Luis');
  page.answer('GET', `${CHATS}/b`, hilo(LUIS));
  await page.settle();
  await page.pick('Ana');
  // Arrives while the request that marks Luis as read is still unanswered.
  page.escribe('b', 'Otra cosa');
  await page.settle();
  expect(page.rows()[0]).toMatch(/Luis.*Otra cosa ?1/);
  // This answer belongs to the messages before "Otra cosa", so the count of 1 must survive it.
  page.answer('POST', `${CHATS}/b/leida`, {});
  await page.settle();
  expect(page.rows()[0]).toMatch(/Otra cosa ?1 ?Humano/);

  // Nor does a list that was asked for before.
  await page.press('Todas');
  page.escribe('a', 'Hola, soy Ana');
  page.escribe('b', 'Y otra');
  // "Todas" asked for this list before both messages came. Its noLeidos of 1 is out of date by
  // one, and the row has to show 2 with the newer text.
  await page.list(ANA, { ...LUIS, noLeidos: 1 });
  expect(page.rows()[0]).toMatch(/Luis.*Y otra ?2/);
});

it('joins again after a gap, then reads the list and the open conversation', async () => {
  const page = new OpenChat();
  await page.list(ANA);
  await page.pick('Ana');
  page.answer('GET', `${CHATS}/a`, hilo(ANA, { id: 'm1', direccion: 'in', texto: 'Hola', createdAt: '2026-01-01T10:00:00Z' }));
  page.socket.tell('disconnect');
  await page.settle();
  expect(page.text()).toContain('Sin canal en vivo');
  page.socket.tell('connect');
  await page.settle();
  // One join from the start and one from the reconnection: the room has to be entered anew on each
  // connection.
  expect(page.socket.emit.mock.calls).toEqual([['join:agente_bot'], ['join:agente_bot']]);
  await page.list({ ...ANA, noLeidos: 1 }, LUIS);
  const perdido = { id: 'm2', direccion: 'in', texto: '¿Hay alguien?', createdAt: '2026-01-01T10:05:00Z' };
  // Holds only the message that was missed. "Hola" must still be there afterwards, so the answer
  // is merged into the thread and does not replace it.
  page.answer('GET', `${CHATS}/a`, hilo({ ...ANA, noLeidos: 1 }, perdido));
  await page.settle();
  // Each bubble's text is cut at its date, which leaves what was written.
  expect(page.texts('.burbuja').map((texto) => texto.split('01/01')[0]?.trim())).toEqual(['Hola', '¿Hay alguien?']);
  expect(page.rows()).toHaveLength(2);
  // The recovered message came in unread while its conversation was open, so it is reported as
  // read.
  page.answer('POST', `${CHATS}/a/leida`, {});
});

it('reads again until it is answered what was written while the connection was gone', async () => {
  const page = new OpenChat();
  await page.list(ANA);
  await page.pick('Ana');
  page.answer('GET', `${CHATS}/a`, hilo(ANA));
  await page.settle();
  page.socket.tell('disconnect');
  await page.settle();
  page.socket.tell('connect');
  await page.settle();
  // The first reading after the reconnection fails for both the list and the thread; each is asked
  // for again five seconds later.
  page.answer('GET', CHATS, 503);
  page.answer('GET', `${CHATS}/a`, 503);
  const dichos = page.told.length;
  await vi.advanceTimersByTimeAsync(5_000);
  page.answer('GET', CHATS, 503);
  page.answer('GET', `${CHATS}/a`, 503);
  // The repeated failure adds nothing to what the page has already told the operator.
  expect(page.told).toHaveLength(dichos);
  await vi.advanceTimersByTimeAsync(5_000);
  // The third attempt succeeds, and brings both the new row and the lost message.
  await page.list(ANA, LUIS);
  page.answer('GET', `${CHATS}/a`, hilo(ANA, { id: 'm2', direccion: 'in', texto: '¿Hay alguien?' }));
  await page.settle();
  expect([page.rows().length, page.texts('.burbuja')[0]]).toEqual([2, expect.stringContaining('¿Hay alguien?')]);
});

it('looks for new messages by itself while there is no live channel', async () => {
  const page = new OpenChat();
  await page.list(ANA);
  await page.pick('Ana');
  page.answer('GET', `${CHATS}/a`, hilo(ANA));
  page.socket.tell('disconnect');
  // Equals SIN_CANAL_S in the page, the interval of its polling without a channel.
  await vi.advanceTimersByTimeAsync(20_000);
  await page.list(ANA, LUIS);
  page.answer('GET', `${CHATS}/a`, hilo(ANA, { id: 'm2', direccion: 'in', texto: '¿Hay alguien?' }));
  await page.settle();
  expect([page.rows().length, page.texts('.burbuja')[0]]).toEqual([2, expect.stringContaining('¿Hay alguien?')]);
  page.socket.tell('connect');
});

it('names the stage by which it filters, also one of another funnel', async () => {
  const page = new OpenChat({ query: { etapa: 'v1' } });
  expect(await page.list()).toMatch(/estadoId=v1/);
  const estados = (_id: string, nombre: string) => [{ _id, nombre, tipo: 'entrada' }];
  const items = [
    { id: 'f', nombre: 'Atención', esDefault: true, estados: estados('e1', 'Nuevo') },
    { id: 'v', nombre: 'Ventas', estados: estados('v1', 'Interesado') },
  ];
  page.answer('GET', '/agente-bot/embudos', { items });
  await page.settle();
  // The chat works with "Atención", the default funnel, which has no v1. The name can only come
  // from looking through the other funnels, as CatalogosChat.opcionesFiltro does.
  expect(page.texts('mv-lista-panel p-select')).toEqual(['Interesado']);
});

it('says that the list could not be read, and shows a stored stage until another one is', async () => {
  const page = new OpenChat({ query: { cola: '1' } });
  // The queue alone keeps the filter for open conversations; a contact, a stage or a conversation
  // in the address would lift it.
  expect(page.answer('GET', CHATS, 500)).toMatch(/status=abierta&scope=sin_asignar/);
  await page.settle();
  expect(page.text()).toContain('No fue posible cargar las conversaciones.');
  await page.press('Reintentar');
  await page.list({ ...ANA, estadoId: 'e1' });
  const estados = [
    { _id: 'e1', nombre: 'Nuevo', tipo: 'entrada' },
    { _id: 'e2', nombre: 'Resuelto', tipo: 'ganado' },
  ];
  page.answer('GET', '/agente-bot/embudos', { items: [{ id: 'f', nombre: 'F', estados }] });
  await page.pick('Ana');
  page.answer('GET', `${CHATS}/a`, hilo({ ...ANA, estadoId: 'e1' }));
  await page.settle();
  const etapa = (): string | undefined => page.texts('mv-hilo-panel p-select')[0];
  await page.press('Etapa');
  await page.press('Resuelto');
  // The choice is not shown ahead of the answer: "Nuevo" stays while the request is open and after
  // the 409, and gives way only once the second one succeeds.
  expect(etapa()).toBe('Nuevo');
  page.answer('PUT', `${CHATS}/a/etapa`, 409);
  await page.settle();
  expect(etapa()).toBe('Nuevo');
  await page.press('Etapa');
  await page.press('Resuelto');
  expect(page.answer('PUT', `${CHATS}/a/etapa`, {})).toEqual({ stateId: 'e2' });
  await page.settle();
  expect(etapa()).toBe('Resuelto');
});

it('a row shows no count any more once one has opened what a colleague had read', async () => {
  const page = new OpenChat();
  await page.list(ANA, LUIS);
  await page.pick('Luis');
  await page.mira(false);
  // The list said 2 unread, the conversation's own answer says 0, and the row follows the latter
  // even though nothing is marked as read from here.
  page.answer('GET', `${CHATS}/b`, hilo({ ...LUIS, noLeidos: 0 }, { id: 'm1', direccion: 'in', texto: 'Hola' }));
  await page.settle();
  expect(page.rows()[1]).toMatch(/De Luis ?Humano/);
});

it('counts a message that was read before its event came only once, so that the next one is announced', async () => {
  const dice = (id: string, createdAt: string, texto = id) => ({ id, direccion: 'in', texto, createdAt });
  const page = new OpenChat();
  await page.list(ANA);
  await page.pick('Ana');
  const uno = dice('uno', new Date().toISOString());
  page.answer('GET', `${CHATS}/a`, hilo({ ...ANA, noLeidos: 1 }, uno));
  await page.settle();
  // The event for the message that the thread's answer already contained.
  page.escribe('a', 'uno');
  await page.settle();
  page.answerAll('POST', `${CHATS}/a/leida`, () => ({}));
  page.answer('GET', `${CHATS}/a/mensajes`, [uno]);
  page.answer('GET', `${CHATS}/a`, hilo(ANA, uno));
  await page.settle();
  await page.mira(false);
  page.escribe('a', 'dos');
  await page.settle();
  // Only "dos" is unseen. Had the event for "uno" been counted as a second message, the number
  // would be off.
  expect(page.fixture.debugElement.injector.get(HiloChat).sinVer()).toBe(1);
});

it("opens a contact's only conversation, also when the first answer is overtaken or fails", async () => {
  const page = new OpenChat({ query: { contacto: 'c-a' } });
  // The live connection comes up before the answer, and the list is read again.
  page.socket.tell('disconnect');
  await page.settle();
  page.socket.tell('connect');
  await page.settle();
  // Answers both the first request and the one caused by the reconnection. Neither failure may use
  // up the wish to open the contact's conversation.
  page.answerAll('GET', CHATS, () => 503);
  await page.settle();
  await page.press('Reintentar');
  await page.list(ANA);
  // This request shows that Ana was opened without anyone picking her row.
  page.answer('GET', `${CHATS}/a`, hilo(ANA));
});

it('keeps the further pages while it looks for new messages by itself', async () => {
  const todas = Array.from({ length: 45 }, (_, uno) => chat(`n${uno}`, `Cliente ${uno}`));
  // Pages of 20 out of 45 hold 20, 20 and 5 conversations.
  const pagina = (una: number) => ({ items: todas.slice(20 * una, 20 * una + 20), total: 45 });
  const page = new OpenChat();
  page.answer('GET', CHATS, pagina(0));
  await page.settle();
  await page.press('Ver más conversaciones');
  page.answer('GET', CHATS, pagina(1));
  await page.settle();
  page.socket.tell('disconnect');
  // One page more is on its way when the time has come.
  await page.press('Ver más conversaciones');
  await vi.advanceTimersByTimeAsync(20_000);
  // The first of the four requests is the page that was already on its way, number 2. The other
  // three read pages 0, 1 and 2 again, hence una - 1.
  const preguntas = page.answerAll('GET', CHATS, (una) => pagina(una ? una - 1 : 2));
  await page.settle();
  // All 45 rows, so overlapping answers neither drop a page nor double one.
  expect([preguntas.length, page.rows().length]).toEqual([4, 45]);
  page.socket.tell('connect');
});

it('asks for nothing any more once it was left', async () => {
  const page = new OpenChat();
  page.socket.tell('disconnect');
  await page.settle();
  page.socket.tell('connect');
  await page.settle();
  page.fixture.destroy();
  page.answerAll('GET', CHATS, () => 503);
  // Long enough for several retries of 5 seconds and three polls of 20, had either outlived the
  // page.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(page.waiting('GET', CHATS)).toEqual([]);
});
