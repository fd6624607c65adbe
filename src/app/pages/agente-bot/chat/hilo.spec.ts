/*
 * Pins down how a thread takes in live messages, receipts and answers that come in any order, and
 * how marks in a text become markup. The helpers build messages by the minute and pass small whole
 * numbers as the page's clock, so each test decides what came before a request left and what after
 * it.
 */
import { MensajeConversacion } from '../mensaje';
import { agregar, conAcuse, conFormato, fundir, Hilo, provisional } from './hilo';

/**
 * Whole minutes keep different messages well outside the five seconds within which equal words
 * count as one message.
 */
const at = (minuto: number): string => new Date(Date.UTC(2026, 0, 1, 12, minuto)).toISOString();
const entra = (id: string, texto: string, minuto: number): MensajeConversacion => ({
  id,
  direccion: 'in',
  contentType: 'texto',
  texto,
  createdAt: at(minuto),
});
const sale = (id: string, status: string, minuto = 1): MensajeConversacion => ({
  id,
  direccion: 'out',
  status,
  texto: id,
  createdAt: at(minuto),
});
/**
 * The time for the identifier is fixed at 1000, so a second message finds live-1000 taken and
 * becomes live-1001.
 */
const escribe = (hilo: Hilo, texto: string, minuto: number, visto: number): Hilo =>
  agregar(hilo, provisional(hilo, { message: { texto, contentType: 'texto', at: at(minuto) } }, 1000), visto);
const textos = (hilo: Hilo): unknown[] => hilo.map(({ texto }) => texto);

it('puts the stored messages in place of the provisional ones, in order', () => {
  const hilo = escribe(escribe([], 'Hola', 1, 1), 'Sigo aquí', 2, 2);
  expect(hilo.map(({ id }) => id)).toEqual(['live-1000', 'live-1001']);
  const fundido = fundir(hilo, [entra('m2', 'Sigo aquí', 2), entra('m1', 'Hola', 1)], 3);
  expect(fundido.map(({ id }) => id)).toEqual(['m1', 'm2']);
  // An empty answer returns the very same array, hence toBe.
  expect(fundir(hilo, [], 3)).toBe(hilo);
});

it('keeps what came after the request had left, and shows nothing twice', () => {
  const hilo = escribe(escribe([], 'Antes', 1, 1), 'Después', 5, 9);
  expect(textos(fundir(hilo, [entra('m1', 'Antes', 1)], 4))).toEqual(['Antes', 'Después']);
  // The answer knew of it already.
  expect(textos(fundir(hilo, [entra('m1', 'Antes', 1), entra('m2', 'Después', 5)], 4))).toEqual(['Antes', 'Después']);
  // Two equal messages are two messages.
  const dos = escribe(escribe([], 'Ok', 1, 8), 'Ok', 1, 9);
  // Both are newer than 4 and look for a partner: the first uses up m1, so the second stays.
  expect(textos(fundir(dos, [entra('m1', 'Ok', 1)], 4))).toEqual(['Ok', 'Ok']);
});

it('lets no older answer take back a receipt, nor a reply that its receipt has overtaken', () => {
  const enviado = agregar([], sale('s1', 'pendiente'), 1);
  const leido = conAcuse(enviado, { messageId: 's1', status: 'leido' }, 5) ?? [];
  // The receipt raised the message to 5: an answer that left at 3 loses to it, one that left at 7
  // wins.
  expect(fundir(leido, [sale('s1', 'pendiente')], 3)[0]?.status).toBe('leido');
  expect(fundir(leido, [sale('s1', 'fallido')], 7)[0]?.status).toBe('fallido');
  expect(agregar(leido, sale('s1', 'pendiente'), 9)).toHaveLength(1);
  expect(conAcuse(leido, { messageId: 'otro', status: 'leido' }, 9)).toBeNull();
  const fallido = conAcuse([{ ...sale('s1', ''), payload: {}, visto: 1 }], { messageId: 's1', status: 'fallido', motivo: 'Sin cuenta' }, 2);
  expect(fallido?.[0]?.payload).toEqual({ motivoFallo: 'Sin cuenta' });
});

// Escaping runs before the marks, so only the tags they add are real.
it.each([
  ['ana_maria_gil@empresa.co, https://x.co/a_b_c', 'ana_maria_gil@empresa.co, https://x.co/a_b_c'],
  ['Hola *Ana* <b>', 'Hola <strong>Ana</strong> &lt;b&gt;'],
  ['_uno_ ~dos~ & tres', '<em>uno</em> <s>dos</s> &amp; tres'],
  ['*sin\ncierre*', '*sin\ncierre*'],
])('formats %s', (texto, html) => {
  expect(conFormato(texto)).toBe(html);
});
