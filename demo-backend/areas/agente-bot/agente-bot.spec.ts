/*
 * Runs one demo backend for all tests and talks to it as an operator, while control actions under
 * '/demo/actions' play the contact who writes, reads or lets time pass. Each conversation test
 * uses a contact name of its own, so it gets its own conversation and does not disturb the others.
 * Settings are not put back: manual assignment and the switched-off assistant, both set near the
 * end, stay for whatever runs after them. A test that needs the assistant's answer therefore has
 * to come earlier. The last table calls the opening hours directly, without the backend.
 */
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { atiende } from './horario';

let demo: RunningDemo;
let operador: Caller;
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
  operador = callerFor(demo, ['agente_bot.read']);
});
afterAll(() => demo.close());

const LISTA = '/agente-bot/conversaciones';
/**
 * Gives back the conversation's identifier. Writing again under the same name lands in the same
 * conversation, because the control action looks for the contact by name before it creates one.
 */
const escribe = async (nombre: string, texto = 'Hola'): Promise<string> =>
  (await operador.post('/demo/actions/whatsapp', { nombre, texto })).body.conversacion;
const leer = async (id: string) => (await operador.get(`${LISTA}/${id}`)).body;

it('a contact writes: it is unread, the window opens, the room hears of it and the assistant answers', async () => {
  // The spy has to be in place before the contact writes, as the inbound event goes out during
  // that very call.
  const emit = vi.spyOn(demo.world.events, 'emit');
  const id = await escribe('Ana Nueva', '¿A qué hora abren?');
  const { conversation } = await leer(id);
  expect(conversation).toMatchObject({
    unreadCount: 1,
    status: 'abierta',
    modo: 'ia',
    currentStateId: 'et-nuevo',
    ventana: { aplica: true, abierta: true },
  });
  expect(emit).toHaveBeenCalledWith('agente_bot:message.inbound', expect.objectContaining({ conversationId: id }), 'agente_bot');
  // The answer comes from a timer 2.5 seconds after the message, so the test polls for up to 8
  // seconds instead of reading once.
  await vi.waitFor(async () => expect((await leer(id)).messages.at(-1).senderType).toBe('ia'), 8000);
  // The stage moves in the same step that writes the answer, so no second wait is needed.
  expect((await leer(id)).conversation.currentStateId).toBe('et-ia');
  // Without a status the action reports 'leido' for the last outgoing message, here the
  // assistant's answer. Going straight from 'pendiente' to 'leido' is a step forward and is
  // therefore announced.
  await operador.post('/demo/actions/whatsapp-acuse', { nombre: 'Ana Nueva' });
  expect(emit).toHaveBeenLastCalledWith(
    'agente_bot:message.status',
    expect.objectContaining({ conversationId: id, status: 'leido' }),
    'agente_bot',
  );
  expect((await callerFor(demo, ['un.read']).get(LISTA)).status).toBe(403);
  emit.mockRestore();
});

it('rules lead on and people lead anywhere; closing and the closing stage are one', async () => {
  const id = await escribe('Luis Nuevo');
  const etapa = async (): Promise<string> => (await leer(id)).conversation.currentStateId;
  const mover = (stateId: string) => operador.put(`${LISTA}/${id}/etapa`, { stateId });
  await operador.put(`${LISTA}/${id}/modo`, { modo: 'humano' });
  expect(await etapa()).toBe('et-humano');
  await mover('et-resuelto');
  // A second takeover would lead back from 'et-resuelto' to 'et-humano', and rules do not go back.
  await operador.put(`${LISTA}/${id}/modo`, { modo: 'humano' });
  expect(await etapa()).toBe('et-resuelto');
  await mover('et-nuevo');
  await operador.post(`${LISTA}/${id}/cerrar`);
  expect((await leer(id)).conversation).toMatchObject({ status: 'cerrada', currentStateId: 'et-cerrado' });
  await operador.post(`${LISTA}/${id}/reabrir`);
  expect((await leer(id)).conversation).toMatchObject({ status: 'abierta', currentStateId: 'et-nuevo' });
  // Moving by hand into a stage of the closing kind closes the conversation just as the closing
  // route does.
  await mover('et-cerrado');
  expect((await leer(id)).conversation.status).toBe('cerrada');
  // Whoever writes again is heard.
  await escribe('Luis Nuevo');
  expect((await leer(id)).conversation.status).toBe('abierta');
});

it('a closed window takes the paid template only, as often as is allowed', async () => {
  const id = await escribe('Rosa Nueva');
  // 25 hours since the last inbound message is one more than the window lasts.
  await operador.post('/demo/actions/whatsapp-espera', { nombre: 'Rosa Nueva', horas: 25 });
  expect((await operador.post(`${LISTA}/${id}/mensajes`, { texto: 'Hola' })).status).toBe(409);
  // Functions rather than started requests, so that each one sees the count its predecessor has
  // stored.
  const envios = [1, 2, 3].map(() => () => operador.post(`/agente-bot/recuperacion/${id}`));
  const respuestas = [];
  for (const envia of envios) respuestas.push(await envia());
  // A granted attempt shows what is left and a refused one its status: 1 after the first, 0 after
  // the second, then 409.
  expect(respuestas.map(({ status, body }) => body.restantes ?? status)).toEqual([1, 0, 409]);
});

it('keeps stages in use, funnels with open conversations, and whom to answer after a contact was deleted', async () => {
  const id = await escribe('Marta Nueva');
  const { contacto } = (await leer(id)).conversation;
  expect((await operador.delete(`/agente-bot/contactos/${contacto.id}`)).status).toBe(200);
  // The conversation now answers from the copy of the contact that was stored on it at deletion.
  expect((await leer(id)).conversation.contacto).toMatchObject({ nombre: 'Marta Nueva', telefono: contacto.telefono });
  expect((await operador.post(`${LISTA}/${id}/mensajes`, { texto: 'Hola' })).status).toBe(200);

  const { items } = (await operador.get('/agente-bot/embudos')).body;
  const [principal, ventas] = items;
  // Marta's conversation still stands in 'et-nuevo', so a list without that stage has to be
  // refused.
  const sinNuevo = principal.estados.filter(({ _id }: { _id: string }) => _id !== 'et-nuevo');
  expect((await operador.send('PATCH', `/agente-bot/embudos/${principal.id}`, { estados: sinNuevo })).status).toBe(409);
  expect((await operador.delete(`/agente-bot/embudos/${ventas.id}`)).status).toBe(409);
});

it('an emptied list of data stays empty, and a test calls nobody', async () => {
  const en = '/agente-bot/endpoints-datos/consulta-contrato';
  const [antes] = (await operador.get('/agente-bot/endpoints-datos')).body.items;
  expect((await operador.post(`${en}/probar`)).body).toMatchObject({ ok: false, error: 'Falta nit' });
  const { titulo, url, metodo } = antes;
  // The list of fields to send is left out on purpose: afterwards it must read as empty, and the
  // trial no longer asks for 'nit'.
  await operador.send('PATCH', en, { titulo, url, metodo });
  const [despues] = (await operador.get('/agente-bot/endpoints-datos')).body.items;
  expect(despues.camposEnviar).toEqual([]);
  expect((await operador.post(`${en}/probar`)).body).toMatchObject({ ok: true, status: 200 });
  expect((await operador.send('PATCH', en, { titulo, url: 'http://192.168.1.4/x', metodo })).status).toBe(422);
});

it('whoever writes to an agent who has left, or to a line without the assistant, waits for a person', async () => {
  const { agentesBot, empleados } = demo.world.company;
  // The agent needs an employee record, since leaving the company is read from there.
  const agente = agentesBot.find(({ _id }) => !!empleados.get(_id))!;
  const id = await escribe('Eva Nueva');
  await operador.post(`${LISTA}/${id}/asignar`, { agentUserId: agente._id });
  // With manual assignment nobody else is picked, so the conversation loses its agent and shows up
  // in the queue.
  await operador.send('PATCH', '/agente-bot/empresa', { modoAsignacion: 'manual' });
  empleados.update(agente._id, { estado: 'inactivo' });
  await escribe('Eva Nueva');
  const { items } = (await operador.get('/agente-bot/conversaciones/cola')).body;
  expect(items.map((una: { id: string }) => una.id)).toContain(id);

  await operador.send('PATCH', '/agente-bot/lineas/linea-oficial', { iaActiva: false });
  const otra = await escribe('Sol Nueva');
  await vi.waitFor(
    async () => expect((await leer(otra)).conversation).toMatchObject({ modo: 'humano', currentStateId: 'et-escalado' }),
    8000,
  );
  // The contact's own message is the only one: the assistant handed over without a word.
  expect((await leer(otra)).messages).toHaveLength(1);
});

// 25 December 2026 is a Friday. 12:30 falls into the break, and 18:00 is already outside because
// the end of a range does not belong to it.
it.each([
  ['2026-12-25T08:00:00-05:00', true],
  ['2026-12-25T12:30:00-05:00', false],
  ['2026-12-25T18:00:00-05:00', false],
  // In Greenwich it is Saturday by now.
  ['2026-12-25T23:30:00-05:00', false],
  ['2026-12-26T10:00:00-05:00', true],
  ['2026-12-27T10:00:00-05:00', false],
])('hands out conversations on Fridays by the hour and on Saturdays all day: %s', (cuando, abierto) => {
  const franjas = [{ desde: '08:00', hasta: '18:00' }];
  const viernes = { dia: 5, activo: true, franjas, pausas: [{ desde: '12:00', hasta: '13:00' }] };
  // Days count from Sunday as 0. Saturday is active without ranges, which means the whole day;
  // Sunday has ranges but is inactive, which means closed.
  const dias = [viernes, { dia: 6, activo: true, franjas: [], pausas: [] }, { dia: 0, activo: false, franjas, pausas: [] }];
  expect(atiende({ dias }, new Date(cuando))).toBe(abierto);
  // Only the inactive Sunday is left, and a week without an active day restricts nothing.
  expect(atiende({ dias: dias.slice(2) }, new Date(cuando))).toBe(true);
});
