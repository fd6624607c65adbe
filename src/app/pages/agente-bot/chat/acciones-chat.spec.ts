/*
 * Drives the chat page through `OpenChat`, where the test itself plays the server and answers
 * requests one by one. It checks that assigning and closing read the conversation afresh before
 * they act, and that a reply brings in a colleague's changes. The order of answers matters: first
 * the GET of the fresh read, then `settle`, and only then is the action's POST there to be
 * answered.
 */
import { chat, CHATS, hilo, OpenChat } from '@testing/open-chat';

const ANA = chat('a', 'Ana');
const AGENTES = [
  { userId: 'u1', nombre: 'Carlos' },
  { userId: 'u2', nombre: 'Marta' },
];
const HOLA = { id: 'm1', direccion: 'in', texto: 'Hola', createdAt: '2026-01-01T10:00:00Z' };

/**
 * Leaves Ana's conversation open with one incoming message and the agents loaded. Without `ask`,
 * questions count as accepted, which the closing test relies on.
 */
async function abierta(ask?: () => boolean): Promise<OpenChat> {
  const page = new OpenChat(ask ? { ask } : {});
  await page.list(ANA);
  page.answer('GET', '/agente-bot/agentes', { items: AGENTES });
  await page.pick('Ana');
  page.answer('GET', `${CHATS}/a`, hilo(ANA, HOLA));
  await page.settle();
  return page;
}
async function asigna(page: OpenChat, nombre: string): Promise<void> {
  await page.press('Asignar a…');
  await page.press(nombre);
}

it('takes a conversation from nobody unasked', async () => {
  // `si` is read when the question comes up, so the test can change its answer midway.
  let [preguntas, si] = [0, false];
  const page = await abierta(() => {
    preguntas++;
    return si;
  });
  // Ana was shown as free, but the fresh read finds Carlos. The question is declined, so no POST
  // goes out, yet the select now names him.
  await asigna(page, 'Marta');
  const deCarlos = { ...ANA, asignadoA: 'u1' };
  page.answer('GET', `${CHATS}/a`, hilo(deCarlos, HOLA));
  await page.settle();
  expect([preguntas, page.waiting('POST', `${CHATS}/a/asignar`), page.texts('mv-hilo-panel p-select')]).toEqual([1, [], ['Carlos']]);
  // By now one sees who has it.
  await asigna(page, 'Marta');
  // Carlos is both on screen and in the read, so the count of questions stays at 1.
  page.answer('GET', `${CHATS}/a`, hilo(deCarlos, HOLA));
  await page.settle();
  expect(page.answer('POST', `${CHATS}/a/asignar`, {})).toEqual({ agentUserId: 'u2' });
  await page.settle();
  expect([preguntas, page.told.at(-1)]).toEqual([1, 'Asignada: Ahora la atiende Marta.']);
  si = true;
  await asigna(page, 'Carlos');
  // Marta (u2) is on screen and Carlos (u1) is wanted, but the read says u3: a second question.
  page.answer('GET', `${CHATS}/a`, hilo({ ...ANA, asignadoA: 'u3' }, HOLA));
  await page.settle();
  page.answer('POST', `${CHATS}/a/asignar`, {});
  expect(preguntas).toBe(2);
});

it('closes nothing that the contact has written behind the question', async () => {
  const page = await abierta();
  await page.press('Cerrar');
  const otra = { ...HOLA, id: 'm2', texto: '¿Y el sábado?', createdAt: '2026-01-01T10:05:00Z' };
  page.answer('GET', `${CHATS}/a`, hilo(ANA, HOLA, otra));
  await page.settle();
  expect([page.waiting('POST', `${CHATS}/a/cerrar`), page.told]).toEqual([[], [expect.stringMatching(/^No se cerró: Ana acaba/)]]);
  await page.press('Cerrar');
  // The same answer passes this time, because the first read has already brought m2 into the
  // thread.
  page.answer('GET', `${CHATS}/a`, hilo(ANA, HOLA, otra));
  await page.settle();
  page.answer('POST', `${CHATS}/a/cerrar`, {});
  expect(page.told.at(-1)).toMatch(/^Conversación cerrada/);
});

it('shows after a reply what a colleague has done with the conversation', async () => {
  const page = await abierta();
  await page.write('Mensaje', 'Buenos días');
  await page.press('Enviar');
  const enviado = { id: 'm2', direccion: 'out', texto: 'Buenos días', createdAt: '2026-01-01T10:05:00Z' };
  page.answer('POST', `${CHATS}/a/mensajes`, enviado);
  await page.settle();
  page.answer('GET', `${CHATS}/a/mensajes`, [HOLA, enviado]);
  page.answer('GET', `${CHATS}/a`, hilo({ ...ANA, status: 'cerrada', asignadoA: 'u1' }, HOLA, enviado));
  await page.settle();
  expect([page.rows()[0], page.texts('mv-hilo-panel p-select')]).toEqual([expect.stringContaining('Cerrada'), ['Carlos']]);
});
