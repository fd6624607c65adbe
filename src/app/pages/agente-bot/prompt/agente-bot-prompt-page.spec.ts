/*
 * Tests the prompt page through its fields, buttons and requests, then a few of its helper
 * functions directly. Before each test the page is opened and its three first reads are answered,
 * so every test starts with instructions, one failed document and one query. The order of the
 * answers matters: several saves read the stored state before they write, and the tests answer
 * that read first.
 */
import { TestBed } from '@angular/core/testing';
import { FailedReads } from '@core/lists/failed-reads';
import { OpenPage } from '@testing/open-page';
import { AgenteBotPromptPage } from './agente-bot-prompt-page';
import { muestraDe } from './consulta-datos';
import { avance } from './fuente-conocimiento';
import { opcionDeVoz, periodoLegible } from './uso-media';

const PROMPT = '/agente-bot/prompt';
const FUENTES = '/agente-bot/conocimiento';
const CONSULTAS = '/agente-bot/endpoints-datos';
/**
 * It has no `metodo`, and both a description and a field to send, which the query test relies on.
 */
const SALDO = {
  id: 'q1',
  titulo: 'Saldo',
  url: 'https://datos.co/saldo',
  descripcion: 'Cuánto deben',
  estado: 'inactivo',
  camposEnviar: [{ nombre: 'documento', tipo: 'string', descripcion: 'Cédula', requerido: true }],
};

let page: OpenPage<AgenteBotPromptPage>;
beforeEach(async () => {
  page = new OpenPage(AgenteBotPromptPage);
  page.answer('GET', PROMPT, { systemPrompt: 'Eres el asistente' });
  page.answer('GET', FUENTES, [{ id: 'f1', tipo: 'documento', estadoIndexacion: 'error', codigoError: 'OTRO' }]);
  page.answer('GET', CONSULTAS, { items: [SALDO] });
  await page.settle();
});

describe('the instructions', () => {
  const campo = 'Instrucciones del asistente';
  // Compares the whole trimmed label, so a button that merely contains the words isn't taken.
  const boton = (nombre: string): HTMLButtonElement =>
    [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === nombre)!;

  it('take up to 30.000 characters, as they were typed', async () => {
    // Nothing has been changed yet, so there is nothing to save.
    expect(boton('Guardar instrucciones').disabled).toBe(true);
    // One character over the limit: the counter shows it, and saving warns.
    await page.write(campo, 'x'.repeat(30_001));
    expect(page.text()).toContain('30.001 / 30.000');
    await page.press('Guardar instrucciones');
    expect(page.told).toEqual(['Demasiado largo: El tope son 30.000 caracteres.']);
    // Two blanks count as no instructions for the warning, yet they are sent untrimmed below.
    await page.write(campo, '  ');
    expect(page.text()).toContain('Sin instrucciones el asistente responde con lo genérico');
    await page.press('Guardar instrucciones');
    // Saving reads the stored instructions first; the PUT goes out after this answer.
    page.answer('GET', PROMPT, { systemPrompt: 'Eres el asistente' });
    await page.settle();
    expect(page.answer('PUT', PROMPT, {})).toEqual({ systemPrompt: '  ' });
  });

  it('come back as they are stored, and as they were typed where that fails', async () => {
    // Undefined as long as the text area isn't on the page, which is how the test sees that a read
    // is under way.
    const texto = (): string | undefined => document.querySelector<HTMLTextAreaElement>(`textarea[aria-label="${campo}"]`)?.value;
    await page.write(campo, 'Otra cosa');
    await page.press('Deshacer');
    expect(texto()).toBeUndefined();
    // Undoing reads again. When that fails, the typed text has to come back instead of being lost.
    page.answer('GET', PROMPT, 500);
    await page.settle();
    expect(texto()).toBe('Otra cosa');
    // When all that failed is read again, this isn't: it would replace what is being written.
    TestBed.inject(FailedReads).readAgain();
    // No request may be waiting here, although the last read failed.
    expect(page.waiting('GET', PROMPT)).toEqual([]);
    await page.press('Deshacer');
    // Pressed again, undo does read, and what is stored now replaces the typed text.
    page.answer('GET', PROMPT, { systemPrompt: 'Eres otro' });
    await page.settle();
    expect(texto()).toBe('Eres otro');
  });
});

it('a text needs its contents, and goes without a title that is blank', async () => {
  expect(page.text()).toContain('No se pudo indexar.');
  await page.write('Contenido', '  ');
  await page.press('Agregar');
  expect(page.told).toEqual(['Falta el contenido: Escribe o pega lo que el asistente debe saber.']);
  await page.write('Contenido', ' Abrimos a las 8 ');
  await page.press('Agregar');
  // The contents are trimmed, and `titulo` is absent rather than empty. The 504 leaves open
  // whether the text was stored.
  expect(page.answer('POST', FUENTES, 504)).toEqual({ tipo: 'texto', contenido: 'Abrimos a las 8' });
  await page.settle();
  // Only the answer got lost.
  await page.press('Agregar');
  // The second press reads the sources first. The text is found there, so it counts as added.
  page.answer('GET', FUENTES, [{ id: 'f2', tipo: 'texto', contenido: 'Abrimos a las 8' }]);
  await page.settle();
  // No second POST is waiting, and the last message reports success.
  expect([page.waiting('POST', FUENTES).length, page.told.at(-1)]).toEqual([0, expect.stringMatching(/^Agregado/)]);
  // The one read still waiting is the reload of the list after the success.
  expect(page.waiting('GET', FUENTES)).toHaveLength(1);
});

it('a data query keeps its address right, and leaves out what was emptied', async () => {
  const editar = [...document.querySelectorAll<HTMLElement>('mv-consultas-tab button')].find(({ title }) => title === 'Editar');
  editar!.click();
  await page.settle();
  await page.write('Dirección (URL)', ' https://datos.co');
  await page.press('Guardar');
  expect(page.told).toEqual(['Dirección inválida: Tiene que empezar por http:// o https://']);
  // The scheme may be in capitals, and the blank at the end is cut off; the address is otherwise
  // sent as typed.
  await page.write('Dirección (URL)', 'HTTPS://datos.co ');
  await page.write('Cuándo usarla', ' ');
  await page.write('Nombre del dato', '');
  await page.press('Guardar');
  page.answer('GET', CONSULTAS, [SALDO]);
  await page.settle();
  // The blank description and the field without a name are both left out, and the method is sent
  // as GET although the stored query had none.
  expect(page.answer('PATCH', `${CONSULTAS}/q1`, {})).toEqual({
    titulo: 'Saldo',
    url: 'HTTPS://datos.co',
    metodo: 'GET',
    estado: 'inactivo',
  });
});

it('names what it shows', () => {
  // The limit is inclusive: 220 characters stay whole, and the 221st is replaced by an ellipsis.
  expect(avance({ id: '', contenido: 'x'.repeat(220) })).toHaveLength(220);
  expect(avance({ id: '', contenido: 'x'.repeat(221) })).toBe(`${'x'.repeat(220)}…`);
  expect(avance({ id: '', tipo: 'documento', contenido: ' ' })).toBe('Documento indexado');
  // Just the form without a hyphen is read as a period; the other gives an empty string.
  expect([periodoLegible('202603'), periodoLegible('2026-03')]).toEqual(['marzo 2026', '']);
  expect(opcionDeVoz({ id: 'v1', desc: 'formal', estado: 'beta' })).toEqual({ label: 'v1 — formal (beta)', value: 'v1' });
  const campos = [...SALDO.camposEnviar, { ...SALDO.camposEnviar[0]!, nombre: 'cuotas', tipo: 'number' }];
  // The sample value follows the type of each field: a word for a string, 1 for a number.
  expect(muestraDe({ ...SALDO, estado: 'activo', camposEnviar: campos })).toEqual({ documento: 'prueba', cuotas: 1 });
});
