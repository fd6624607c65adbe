import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { SocketService } from '@core/live/socket-service';
import { FakeSocket } from '@testing/fake-socket';
import { OpenPage } from '@testing/open-page';
import { AgenteBotChatPage } from './agente-bot-chat-page';

const LISTA = '/agente-bot/conversaciones';
const fila = (id: string, nombre: string, mas: object = {}) => ({
  id,
  contacto: { id: `c-${id}`, nombre, telefono: { celularCompleto: '573100000001' } },
  modo: 'humano',
  status: 'abierta',
  noLeidos: 0,
  ultimoMensajeEn: '2026-01-01T10:00:00Z',
  ultimoMensaje: { texto: `De ${nombre}`, contentType: 'texto' },
  ...mas,
});
const ANA = fila('a', 'Ana');
const LUIS = fila('b', 'Luis', { noLeidos: 2 });

class Sala extends FakeSocket {
  readonly emit = vi.fn();
}

let socket: Sala;
let page: OpenPage<AgenteBotChatPage>;

/** Whether the end of the thread is on the screen, as the browser tells it. */
let enPantalla: boolean;
const miradas = new Set<() => void>();
class Mirada implements Partial<IntersectionObserver> {
  private readonly di: () => void;
  constructor(tell: IntersectionObserverCallback) {
    this.di = () => {
      tell([{ isIntersecting: enPantalla } as IntersectionObserverEntry], this as never);
    };
  }
  observe(): void {
    miradas.add(this.di);
    this.di();
  }
  disconnect(): void {
    miradas.delete(this.di);
  }
}
beforeEach(() => {
  enPantalla = true;
  vi.stubGlobal('IntersectionObserver', Mirada);
});
afterEach(() => {
  vi.unstubAllGlobals();
});
async function mira(si: boolean): Promise<void> {
  enPantalla = si;
  for (const di of miradas) di();
  await page.settle();
}

function open(query: Record<string, string> = {}): void {
  socket = new Sala();
  page = new OpenPage(AgenteBotChatPage, {
    providers: [
      { provide: SocketService, useValue: socket },
      { provide: ActivatedRoute, useValue: { snapshot: { queryParamMap: convertToParamMap(query) } } },
    ],
  });
}
async function list(...items: object[]): Promise<unknown> {
  const asked = page.answer('GET', LISTA, { items, total: items.length });
  await page.settle();
  return asked;
}
const rows = (): string[] => page.texts('.fila');
/** Presses the row of somebody. */
async function pick(nombre: string): Promise<void> {
  [...document.querySelectorAll<HTMLElement>('.fila')].find(({ textContent }) => textContent.includes(nombre))?.click();
  await page.settle();
}
const hilo = (uno: { id: string }, ...messages: object[]) => ({ conversation: uno, messages });
const escribe = (conversationId: string, texto: string): void => {
  socket.tell('agente_bot:message.inbound', { conversationId, message: { texto, contentType: 'texto', at: new Date().toISOString() } });
};
const caja = (): HTMLTextAreaElement => document.querySelector('textarea')!;

it('keeps what is written with its conversation: a note stays a note, and answers find theirs', async () => {
  open();
  await list(ANA, LUIS);
  await pick('Ana');
  // The note is begun while the thread still loads.
  await page.press('Nota interna');
  await page.write('Mensaje', 'Debe dos meses');
  await pick('Luis');
  expect([caja().value, caja().placeholder]).toEqual(['', 'Escribe tu respuesta…']);
  await page.write('Mensaje', 'Buenos días');
  await page.press('Enviar');
  page.answer('GET', `${LISTA}/b/mensajes`, []);
  await pick('Ana');
  expect([caja().value, caja().placeholder]).toEqual(['Debe dos meses', 'Una nota para el equipo. El contacto NO la ve.']);

  expect(page.answer('POST', `${LISTA}/b/mensajes`, { id: 'm9', direccion: 'out', texto: 'Buenos días' })).toEqual({
    texto: 'Buenos días',
  });
  page.answer('GET', `${LISTA}/a`, hilo(ANA, { id: 'm1', direccion: 'in', texto: 'Hola' }));
  await page.settle();
  expect(page.texts('.burbuja').join()).toContain('Hola');
  expect(page.texts('.burbuja').join()).not.toContain('Buenos días');
  expect(caja().value).toBe('Debe dos meses');
  await page.press('Guardar la nota');
  expect(
    page.answer('POST', `${LISTA}/a/notas`, { id: 'n1', direccion: 'out', senderType: 'internal_note', texto: 'Debe dos meses' }),
  ).toEqual({
    texto: 'Debe dos meses',
  });
  await page.settle();
  expect([caja().value, page.waiting('POST', `${LISTA}/a/mensajes`).length]).toEqual(['', 0]);
});

it('takes out of the box only what was sent, and nothing when that fails', async () => {
  open();
  await list(ANA);
  await pick('Ana');
  page.answer('GET', `${LISTA}/a`, hilo(ANA));
  await page.write('Mensaje', 'Uno');
  await page.press('Enviar');
  await page.write('Mensaje', 'Uno y dos');
  page.answer('POST', `${LISTA}/a/mensajes`, { id: 'm1', direccion: 'out', texto: 'Uno' });
  await page.settle();
  expect(caja().value).toBe('y dos');
  await page.press('Enviar');
  page.answer('POST', `${LISTA}/a/mensajes`, 500);
  await page.settle();
  expect(caja().value).toBe('y dos');
  expect(page.told.at(-1)).toMatch(/^No se pudo completar/);
});

it.each([
  ['nothing', null],
  ['its identifier alone', { id: 'm2' }],
])('a reply that is answered with %s has gone out', async (_, respuesta) => {
  const texto = 'Buenos días';
  open();
  await list(ANA);
  await pick('Ana');
  page.answer('GET', `${LISTA}/a`, hilo(ANA));
  await page.write('Mensaje', texto);
  await page.press('Enviar');
  page.waiting('POST', `${LISTA}/a/mensajes`)[0]!.flush(respuesta);
  await page.settle();
  if (!respuesta) {
    page.answer('GET', `${LISTA}/a/mensajes`, [{ id: 'm2', direccion: 'out', texto, createdAt: '2026-01-01T10:01:00Z' }]);
    page.answer('GET', `${LISTA}/a`, hilo(ANA, { id: 'm2', direccion: 'out', texto }));
    await page.settle();
  }
  expect([caja().value, page.told, page.texts('.burbuja.sale').length]).toEqual(['', [], 1]);
  expect(page.texts('.burbuja.sale')[0]).toContain(texto);
});

it('what arrived although its answer got lost leaves the box, and nobody gets it twice', async () => {
  open();
  await list(ANA);
  await pick('Ana');
  const hola = { id: 'm1', direccion: 'in', texto: 'Hola', createdAt: '2026-01-01T10:00:00Z' };
  page.answer('GET', `${LISTA}/a`, hilo(ANA, hola));
  await page.write('Mensaje', 'Buenos días');
  const pierde = async (): Promise<void> => {
    await page.press('Enviar');
    const [perdido] = page.waiting('POST', `${LISTA}/a/mensajes`);
    perdido!.error(new ProgressEvent('error'));
    await page.settle();
  };
  await pierde();
  expect(caja().value).toBe('Buenos días');
  // Pressed again before the conversation could be read: it is looked for first.
  await page.press('Enviar');
  const buenos = { id: 'm2', direccion: 'out', texto: 'Buenos días', createdAt: '2026-01-01T10:01:00Z' };
  page.answer('GET', `${LISTA}/a/mensajes`, [hola, buenos]);
  await page.settle();
  expect([caja().value, page.waiting('POST', `${LISTA}/a/mensajes`).length]).toEqual(['', 0]);

  page.answer('GET', `${LISTA}/a`, hilo(ANA, hola, buenos));
  await page.write('Mensaje', 'Buenos días');
  await pierde();
  page.answer('GET', `${LISTA}/a`, hilo(ANA, hola, buenos, { ...buenos, id: 'm3' }));
  await page.settle();
  expect(caja().value).toBe('');
});

it('what was sent while another conversation is on the screen is looked for there, too, before it goes out again', async () => {
  open();
  await list(ANA, LUIS);
  await pick('Luis');
  // The thread still loads.
  await page.write('Mensaje', 'Buenos días');
  await page.press('Enviar');
  const antes = { id: 'm1', direccion: 'out', texto: 'Buenos días', createdAt: '2026-01-01T10:00:00Z' };
  page.answer('GET', `${LISTA}/b/mensajes`, [antes]);
  await page.settle();
  await pick('Ana');
  page.waiting('POST', `${LISTA}/b/mensajes`)[0]!.error(new ProgressEvent('error'));
  await page.settle();
  expect(page.told.at(-1)).toBe('No se pudo completar: No hay conexión con el servidor. Revise su internet e intente de nuevo.');

  await pick('Luis');
  await page.write('Mensaje', 'Buenos días, don Luis');
  await page.press('Enviar');
  page.answer('GET', `${LISTA}/b/mensajes`, [antes, { ...antes, id: 'm2' }]);
  await page.settle();
  expect([caja().value, page.waiting('POST', `${LISTA}/b/mensajes`).length]).toEqual([', don Luis', 0]);
  expect(page.told.at(-1)).toMatch(/^Lo anterior sí había llegado/);
});

it('counts as read what was on the screen, and shows the rest in the row', async () => {
  open();
  await list(ANA, LUIS);
  await pick('Luis');
  await mira(false);
  page.answer('GET', `${LISTA}/b`, hilo(LUIS));
  await page.settle();
  expect([rows()[1], page.waiting('POST', `${LISTA}/b/leida`).length]).toEqual([expect.stringMatching(/De Luis ?2/), 0]);
  escribe('b', '¿Siguen ahí?');
  await page.settle();
  expect([rows()[0], page.waiting('POST', `${LISTA}/b/leida`).length]).toEqual([expect.stringMatching(/Luis.*¿Siguen ahí\? ?3/), 0]);
  await mira(true);
  page.answer('POST', `${LISTA}/b/leida`, {});
  expect(rows()[0]).toMatch(/¿Siguen ahí\? ?Humano/);
  // A tab behind another one shows nothing.
  const detras = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  escribe('b', '¿Hola?');
  await page.settle();
  expect([rows()[0], page.waiting('POST', `${LISTA}/b/leida`).length]).toEqual([expect.stringMatching(/¿Hola\? ?1/), 0]);
  detras.mockRestore();
});

it('a closed conversation in which the contact writes is open again', async () => {
  open();
  await list({ ...ANA, status: 'cerrada' });
  expect(rows()[0]).toContain('Cerrada');
  escribe('a', 'Otra pregunta');
  page.answer('GET', `${LISTA}/a`, hilo(ANA, { id: 'm1', direccion: 'in', texto: 'Otra pregunta' }));
  await page.settle();
  expect(rows()[0]).not.toContain('Cerrada');
});

it('shows who answers by now, in the conversation and in its row', async () => {
  const conIa = { ...ANA, modo: 'ia' };
  open();
  await list(conIa);
  await pick('Ana');
  page.answer('GET', `${LISTA}/a`, hilo(conIa));
  await page.settle();
  expect(page.text()).toContain('el asistente sigue contestando');
  // The assistant has passed it on, with a message that nobody here knows.
  socket.tell('agente_bot:message.status', { conversationId: 'a', messageId: 'm7', status: 'entregado' });
  page.answer('GET', `${LISTA}/a/mensajes`, [{ id: 'm7', direccion: 'out', texto: 'Te paso con alguien' }]);
  page.answer('GET', `${LISTA}/a`, hilo({ ...ANA, modo: 'humano' } as never, { id: 'm7', direccion: 'out', texto: 'Te paso con alguien' }));
  await page.settle();
  expect(page.text()).not.toContain('el asistente sigue contestando');
  expect(rows()[0]).toContain('Humano');
});

it('no late answer takes back what a contact has written since', async () => {
  open();
  await list(ANA, LUIS);
  await pick('Luis');
  page.answer('GET', `${LISTA}/b`, hilo(LUIS));
  await page.settle();
  await pick('Ana');
  escribe('b', 'Otra cosa');
  await page.settle();
  expect(rows()[0]).toMatch(/Luis.*Otra cosa ?1/);
  page.answer('POST', `${LISTA}/b/leida`, {});
  await page.settle();
  expect(rows()[0]).toMatch(/Otra cosa ?1 ?Humano/);

  // Nor does a list that was asked for before.
  await page.press('Todas');
  escribe('a', 'Hola, soy Ana');
  escribe('b', 'Y otra');
  await list(ANA, { ...LUIS, noLeidos: 1 });
  expect(rows()[0]).toMatch(/Luis.*Y otra ?2/);
});

it('joins again after a gap, then reads the list and the open conversation', async () => {
  open();
  await list(ANA);
  await pick('Ana');
  page.answer('GET', `${LISTA}/a`, hilo(ANA, { id: 'm1', direccion: 'in', texto: 'Hola', createdAt: '2026-01-01T10:00:00Z' }));
  socket.tell('disconnect');
  await page.settle();
  expect(page.text()).toContain('Sin canal en vivo');
  socket.tell('connect');
  await page.settle();
  expect(socket.emit.mock.calls).toEqual([['join:agente_bot'], ['join:agente_bot']]);
  await list({ ...ANA, noLeidos: 1 }, LUIS);
  const perdido = { id: 'm2', direccion: 'in', texto: '¿Hay alguien?', createdAt: '2026-01-01T10:05:00Z' };
  page.answer('GET', `${LISTA}/a`, hilo({ ...ANA, noLeidos: 1 } as never, perdido));
  await page.settle();
  expect(page.texts('.burbuja').map((texto) => texto.split('01/01')[0]?.trim())).toEqual(['Hola', '¿Hay alguien?']);
  expect(rows()).toHaveLength(2);
  page.answer('POST', `${LISTA}/a/leida`, {});
});

it('reads again until it is answered what was written while the connection was gone', async () => {
  open();
  await list(ANA);
  await pick('Ana');
  page.answer('GET', `${LISTA}/a`, hilo(ANA));
  await page.settle();
  socket.tell('disconnect');
  await page.settle();
  socket.tell('connect');
  await page.settle();
  page.answer('GET', LISTA, 503);
  page.answer('GET', `${LISTA}/a`, 503);
  const dichos = page.told.length;
  await vi.advanceTimersByTimeAsync(5_000);
  page.answer('GET', LISTA, 503);
  page.answer('GET', `${LISTA}/a`, 503);
  expect(page.told).toHaveLength(dichos);
  await vi.advanceTimersByTimeAsync(5_000);
  await list(ANA, LUIS);
  page.answer('GET', `${LISTA}/a`, hilo(ANA, { id: 'm2', direccion: 'in', texto: '¿Hay alguien?' }));
  await page.settle();
  expect([rows().length, page.texts('.burbuja')[0]]).toEqual([2, expect.stringContaining('¿Hay alguien?')]);
});

it('looks for new messages by itself while there is no live channel', async () => {
  open();
  await list(ANA);
  await pick('Ana');
  page.answer('GET', `${LISTA}/a`, hilo(ANA));
  socket.tell('disconnect');
  await vi.advanceTimersByTimeAsync(20_000);
  await list(ANA, LUIS);
  page.answer('GET', `${LISTA}/a`, hilo(ANA, { id: 'm2', direccion: 'in', texto: '¿Hay alguien?' }));
  await page.settle();
  expect([rows().length, page.texts('.burbuja')[0]]).toEqual([2, expect.stringContaining('¿Hay alguien?')]);
  socket.tell('connect');
});

it('sends the paid template once, and is free as soon as the contact answers', async () => {
  const cerrada = { ...ANA, ventana: { aplica: true, abierta: false, expiraEn: '2026-01-01T10:00:00Z' } };
  open({ conversacion: 'a' });
  expect(await list(cerrada)).not.toContain('status');
  page.answer('GET', `${LISTA}/a`, hilo(cerrada));
  await page.settle();
  expect(caja().disabled).toBe(true);
  page.answer('GET', '/agente-bot/recuperacion', { activa: true, tope: 2, precio: 350, plantilla: { texto: 'Hola' } });
  await page.settle();
  await page.press('Enviar y reabrir el chat');
  document.querySelectorAll<HTMLElement>('mv-ventana-cerrada p-button button').forEach((boton) => boton.click());
  page.answer('POST', '/agente-bot/recuperacion/a', { restantes: 1 });
  page.answer('GET', `${LISTA}/a`, hilo(cerrada));
  await page.settle();
  expect(page.told).toEqual(['Mensaje enviado: Queda 1 intento más con esta persona.']);
  escribe('a', 'Sí, sigamos');
  await page.settle();
  expect(caja().disabled).toBe(false);
});

it('names the stage by which it filters, also one of another funnel', async () => {
  open({ etapa: 'v1' });
  expect(await list()).toMatch(/estadoId=v1/);
  const estados = (_id: string, nombre: string) => [{ _id, nombre, tipo: 'entrada' }];
  const items = [
    { id: 'f', nombre: 'Atención', esDefault: true, estados: estados('e1', 'Nuevo') },
    { id: 'v', nombre: 'Ventas', estados: estados('v1', 'Interesado') },
  ];
  page.answer('GET', '/agente-bot/embudos', { items });
  await page.settle();
  expect(page.texts('mv-lista-panel p-select')).toEqual(['Interesado']);
});

it('says that the list could not be read, and shows a stored stage until another one is', async () => {
  open({ cola: '1' });
  expect(page.answer('GET', LISTA, 500)).toMatch(/status=abierta&scope=sin_asignar/);
  await page.settle();
  expect(page.text()).toContain('No fue posible cargar las conversaciones.');
  await page.press('Reintentar');
  await list({ ...ANA, estadoId: 'e1' });
  const estados = [
    { _id: 'e1', nombre: 'Nuevo', tipo: 'entrada' },
    { _id: 'e2', nombre: 'Resuelto', tipo: 'ganado' },
  ];
  page.answer('GET', '/agente-bot/embudos', { items: [{ id: 'f', nombre: 'F', estados }] });
  await pick('Ana');
  page.answer('GET', `${LISTA}/a`, hilo({ ...ANA, estadoId: 'e1' } as never));
  await page.settle();
  const etapa = (): string | undefined => page.texts('mv-hilo-panel p-select')[0];
  await page.press('Etapa');
  await page.press('Resuelto');
  expect(etapa()).toBe('Nuevo');
  page.answer('PUT', `${LISTA}/a/etapa`, 409);
  await page.settle();
  expect(etapa()).toBe('Nuevo');
  await page.press('Etapa');
  await page.press('Resuelto');
  expect(page.answer('PUT', `${LISTA}/a/etapa`, {})).toEqual({ stateId: 'e2' });
  await page.settle();
  expect(etapa()).toBe('Resuelto');
});
