/*
 * Plays the recovery of a closed window through the whole chat page, with each request answered by
 * hand. The order of the answers is the point: the thread must be read before the template may go
 * out, and a refusal is followed by another read of the messages. The three tests cover a double
 * press, a refused send and a contact who asked not to be written to.
 */
import { Question } from '@core/messages/questions';
import { chat, CHATS, hilo, OpenChat } from '@testing/open-chat';

const ANA = chat('a', 'Ana');
/**
 * Both the flag and the expiry say closed; the expiry is what decides where there is one.
 */
const CERRADA = { ...ANA, ventana: { aplica: true, abierta: false, expiraEn: '2026-01-01T10:00:00Z' } };
const REGLAS = { activa: true, tope: 2, precio: 350, plantilla: { texto: 'Hola' } };

it('sends the paid template once, and is free as soon as the contact answers', async () => {
  const page = new OpenChat({ query: { conversacion: 'a' } });
  expect(await page.list(CERRADA)).not.toContain('status');
  page.answer('GET', `${CHATS}/a`, hilo(CERRADA));
  await page.settle();
  expect(page.caja.disabled).toBe(true);
  page.answer('GET', '/agente-bot/recuperacion', REGLAS);
  await page.settle();
  await page.press('Enviar y reabrir el chat');
  // Pressed again while the first send is unanswered. The lock in the draft must keep this from
  // becoming a second paid message.
  document.querySelectorAll<HTMLElement>('mv-ventana-cerrada p-button button').forEach((boton) => boton.click());
  page.answer('POST', '/agente-bot/recuperacion/a', { restantes: 1 });
  // A successful send makes the open thread be read again.
  page.answer('GET', `${CHATS}/a`, hilo(CERRADA));
  await page.settle();
  expect(page.told).toEqual(['Mensaje enviado: Queda 1 intento más con esta persona.']);
  // A message from the contact opens the window anew, so the box can be written in without another
  // read of the conversation.
  page.escribe('a', 'Sí, sigamos');
  await page.settle();
  expect(page.caja.disabled).toBe(false);
});

it('a refused template is not told as sent, though there is an older one', async () => {
  const plantilla = { id: 'm1', direccion: 'out', contentType: 'plantilla', texto: 'Hola', createdAt: '2026-01-01T10:00:00Z' };
  const page = new OpenChat({ query: { conversacion: 'a' } });
  await page.list(CERRADA);
  page.answer('GET', '/agente-bot/recuperacion', REGLAS);
  await page.settle();
  // What is there before it goes out tells whether it did.
  await page.press('Enviar y reabrir el chat');
  // The thread is still unanswered, so leida() is false and the press sends nothing.
  expect(page.waiting('POST', '/agente-bot/recuperacion/a')).toEqual([]);
  page.answer('GET', `${CHATS}/a`, hilo(CERRADA, plantilla));
  await page.settle();
  await page.press('Enviar y reabrir el chat');
  page.answer('POST', '/agente-bot/recuperacion/a', 409);
  await page.settle();
  // After the 409 the latest messages are searched for a new template. m1 was there before the
  // press and m0 is older still, so neither counts, and only the failure is told.
  page.answer('GET', `${CHATS}/a/mensajes`, [{ ...plantilla, id: 'm0', createdAt: '2025-12-01T10:00:00Z' }, plantilla]);
  await page.settle();
  expect(page.told).toEqual([expect.stringMatching(/^No se pudo completar/)]);
  // It has no file that could be loaded.
  expect([page.texts('.burbuja')[0], page.texts('.burbuja button')]).toEqual([expect.stringContaining('Plantilla'), []]);
});

it('whoever asked not to be written to is sent the paid template only after a question', async () => {
  const asked: Question[] = [];
  // push() returns the new length: the first question gives 1 > 1, a refusal, and the second 2 >
  // 1, a consent.
  const ask = (question: Question): boolean => asked.push(question) > 1;
  const marcada = { ...CERRADA, contacto: { ...ANA.contacto, noInteresado: true } };
  const page = new OpenChat({ query: { conversacion: 'a' }, ask });
  await page.list(marcada);
  page.answer('GET', `${CHATS}/a`, hilo(marcada));
  page.answer('GET', '/agente-bot/recuperacion', REGLAS);
  await page.settle();
  await page.press('Enviar y reabrir el chat');
  // The question was asked once and refused, so no request is waiting.
  expect([asked.length, page.waiting('POST', '/agente-bot/recuperacion/a')]).toEqual([1, []]);
  await page.press('Enviar y reabrir el chat');
  page.answer('POST', '/agente-bot/recuperacion/a', {});
});
