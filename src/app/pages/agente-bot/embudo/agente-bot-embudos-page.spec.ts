/*
 * Runs the funnel page against scripted backend answers, from the loading of the board to moves
 * and the editing of stages. `cargar` answers the requests of a load in the order the page makes
 * them, and `arrastrar` plays a drag from one column to another. The tests then compare the cards
 * in the columns, the request bodies and the messages told. Moves show on the board before their
 * answers come, so the order in which the answers are given is part of what is tested.
 */
import { OpenPage } from '@testing/open-page';
import { AgenteBotEmbudosPage } from './agente-bot-embudos-page';

const ESTADOS = [
  { _id: 'n', nombre: 'Nuevo', tipo: 'entrada', color: '#3B82F6', orden: 0, reglas: { arrancaIA: true } },
  { _id: 'h', nombre: 'Humano', tipo: 'intermedio', color: '#10B981', orden: 1, reglas: { disparaAsignacion: true } },
  { _id: 'x', nombre: 'Cerrado', tipo: 'cerrado', color: '#64748B', orden: 2, reglas: {} },
];
const EMBUDO = { id: 'e', nombre: 'Atención', esDefault: true, estados: ESTADOS };
const chat = (id: string, nombre: string) => ({
  id,
  contacto: { id: `c${id}`, nombre },
  modo: 'ia',
  status: 'abierta',
  ultimoMensaje: { texto: ' ' },
});
/**
 * One list for each stage, in the order of `ESTADOS`.
 */
const CHATS = [[chat('1', 'Ana'), chat('2', 'Luis')], [chat('3', 'Marta')], []];

let page: OpenPage<AgenteBotEmbudosPage>;
beforeEach(async () => {
  page = new OpenPage(AgenteBotEmbudosPage);
  await cargar();
});

/**
 * A number in place of a list makes that column's request fail with this status.
 */
async function cargar(columnas: (object[] | number)[] = CHATS): Promise<void> {
  page.answer('GET', '/agente-bot/embudos', { items: [EMBUDO] });
  const conteos = [23, 1, 4].map((conversaciones, index) => ({ estadoId: ESTADOS[index]?._id, conversaciones }));
  // The count for a stage outside this funnel must not enter the totals: 23 + 1 + 4 = 28, without
  // the 99.
  page.answer('GET', '/agente-bot/embudos/stats', { items: [...conteos, { estadoId: 'otro', conversaciones: 99 }] });
  // The columns are requested only after funnel and counts have arrived, so the page has to settle
  // in between.
  await page.settle();
  page.answerAll('GET', '/agente-bot/conversaciones', (index) => {
    const items = columnas[index];
    return typeof items === 'number' ? items : { items };
  });
  await page.settle();
}

const columna = (nombre: string): HTMLElement => document.querySelector(`section[aria-label="${nombre}"]`)!;
const nombres = (columnaDe: string): string[] => [...columna(columnaDe).querySelectorAll('b')].map(({ textContent }) => textContent);
const cuenta = (columnaDe: string): string => columna(columnaDe).querySelector('header .pill')?.textContent ?? '';
async function arrastrar(nombre: string, a: string): Promise<void> {
  const tarjeta = [...document.querySelectorAll('[draggable]')].find(({ textContent }) => textContent.includes(nombre));
  // These are plain events without `dataTransfer`, which the page's handlers have to put up with.
  // They bubble because the listeners may sit on an element around the target.
  tarjeta?.dispatchEvent(new Event('dragstart', { bubbles: true }));
  page.fixture.detectChanges();
  columna(a).dispatchEvent(new Event('drop', { bubbles: true }));
  await page.settle();
}

it('counts the stages shown, and a failed move takes back itself alone', async () => {
  expect(page.texts('mv-figure-card')).toEqual(['Conversaciones en el embudo 28', 'Etapas 3', 'Esperando una persona 1']);
  // Only two cards were loaded for this stage, yet the link speaks of the full count.
  expect(columna('Nuevo').textContent).toContain('Ver las 23 en el Chat');
  await arrastrar('Ana', 'Humano');
  await arrastrar('Luis', 'Humano');
  // A second move of one conversation waits for the first.
  await arrastrar('Ana', 'Cerrado');
  expect([nombres('Nuevo'), nombres('Humano'), nombres('Cerrado')]).toEqual([[], ['Luis', 'Marta'], ['Ana']]);
  // `answer` hands back the body that was sent. This refusal concerns Ana's first move, but her
  // second is still to come, so the card stays in Cerrado.
  expect(page.answer('PUT', '/agente-bot/conversaciones/1/etapa', 409)).toEqual({ stateId: 'h' });
  await page.settle();
  expect([nombres('Nuevo'), nombres('Humano'), nombres('Cerrado')]).toEqual([[], ['Luis', 'Marta'], ['Ana']]);
  page.answer('PUT', '/agente-bot/conversaciones/2/etapa', {});
  // With the second move refused as well, Ana returns to Nuevo, the last stage the backend had her
  // in. Luis's move was accepted in between and is left as it is.
  expect(page.answer('PUT', '/agente-bot/conversaciones/1/etapa', 409)).toEqual({ stateId: 'x' });
  await page.settle();
  expect([nombres('Nuevo'), nombres('Humano'), nombres('Cerrado')]).toEqual([['Ana'], ['Luis', 'Marta'], []]);
  // Only Luis has moved in the end: 23 - 1 = 22, 1 + 1 = 2, and Cerrado keeps its 4.
  expect([cuenta('Nuevo'), cuenta('Humano'), cuenta('Cerrado')]).toEqual(['22', '2', '4']);
  expect(page.told.map((dicho) => dicho.split(':')[0])).toEqual(['No se pudo mover', 'Movida a Humano', 'No se pudo mover']);
});

it('a move whose answer got lost stands where the conversation is', async () => {
  for (const [estadoId, dicho] of [
    ['h', 'Movida a Humano'],
    ['n', 'No se pudo mover'],
  ] as const) {
    await arrastrar(estadoId === 'h' ? 'Ana' : 'Luis', 'Humano');
    const id = estadoId === 'h' ? 1 : 2;
    // A 504 does not tell whether the move was made, so the page asks for the conversation and
    // goes by its `estadoId`: 'h' confirms the move, 'n' takes the card back.
    page.answer('PUT', `/agente-bot/conversaciones/${id}/etapa`, 504);
    await page.settle();
    page.answer('GET', `/agente-bot/conversaciones/${id}`, { conversation: { ...chat(String(id), 'x'), estadoId } });
    await page.settle();
    expect(page.told.at(-1)).toMatch(dicho);
  }
  expect([nombres('Nuevo'), nombres('Humano')]).toEqual([['Luis'], ['Ana', 'Marta']]);
});

it('saves stages over what a colleague has changed, numbered anew, and keeps one in use', async () => {
  await page.press('Editar etapas');
  await page.press('Quitar etapa');
  await page.press('Guardar etapas');
  expect(page.told).toEqual(['Esa etapa tiene conversaciones: «Nuevo» tiene 23. Muévelas antes de quitarla.']);
  // Cancelling and opening again brings back the stage that was just removed from the form.
  await page.press('Cancelar');
  await page.press('Editar etapas');
  await page.write('Nombre de la etapa 2', ' Con una persona ');
  await page.press('Agregar etapa');
  await page.write('Nombre de la etapa 4', 'Ganado');
  await page.press('Guardar etapas');
  // The colleague's stage arrives only with the read that precedes the write, and it has shifted
  // the numbers of the stages after it.
  const nueva = { _id: 'v', nombre: 'Visita', tipo: 'intermedio', color: '#EF4444', orden: 1, reglas: {} };
  page.answer('GET', '/agente-bot/embudos', {
    items: [{ ...EMBUDO, estados: [ESTADOS[0], nueva, { ...ESTADOS[1], orden: 2 }, { ...ESTADOS[2], orden: 3 }] }],
  });
  await page.settle();
  const { estados } = page.answer('PATCH', '/agente-bot/embudos/e', {}) as typeof EMBUDO;
  // The merged list is numbered from 0 without gaps. The new name is trimmed, and the stage added
  // here goes without an `_id`.
  expect(estados.map(({ _id, nombre, orden }) => [_id, nombre, orden])).toEqual([
    ['n', 'Nuevo', 0],
    ['v', 'Visita', 1],
    ['h', 'Con una persona', 2],
    [undefined, 'Ganado', 3],
    ['x', 'Cerrado', 4],
  ]);
  await page.settle();
  // A save loads the board again. One failed column shows its own error and leaves the rest of the
  // board in place.
  await cargar([CHATS[0] ?? [], 500, []]);
  expect(columna('Humano').textContent).toContain('No fue posible cargar esta etapa.');
});
