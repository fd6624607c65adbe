import { completedBy } from '@core/api/completed-by';
import { itemsDe, Lista } from '../agente-bot-api';
import type { AcuseEntrega, MensajeConversacion, MensajeEntrante } from '../mensaje';

/*
 * The messages of the open conversation, as plain functions. Several requests are under way at once, and their
 * answers come in any order: `visto` says how fresh what is known of a message is, so that an older answer never
 * takes back a newer one, an event or a reply.
 */

export interface EnHilo extends MensajeConversacion {
  /** The clock of the page when this was said: for an answer, when its request left. */
  readonly visto: number;
}
export type Hilo = readonly EnHilo[];

const PROVISIONAL = 'live-';
/** Shown before the backend has returned it. */
const esProvisional = ({ id }: MensajeConversacion): boolean => id.startsWith(PROVISIONAL);
const instante = ({ createdAt }: MensajeConversacion): number => Date.parse(createdAt ?? '') || 0;

/** What a contact has written just now; the stored message takes its place later. */
export function provisional(hilo: Hilo, { message = {} }: MensajeEntrante, ahora = Date.now()): MensajeConversacion {
  let id = ahora;
  while (hilo.some((otro) => otro.id === PROVISIONAL + String(id))) id++;
  const { contentType, texto, mediaRef, autorNombre, at } = message;
  return {
    id: PROVISIONAL + String(id),
    direccion: 'in',
    contentType: contentType || 'texto',
    texto: texto ?? '',
    mediaRef: mediaRef ?? '',
    autorNombre: autorNombre ?? '',
    createdAt: at || new Date(ahora).toISOString(),
  };
}

/** At the end, unless it is there already: its receipt may have been quicker. */
export const agregar = (hilo: Hilo, mensaje: MensajeConversacion, visto: number): Hilo =>
  hilo.some(({ id }) => id === mensaje.id) ? hilo : [...hilo, { ...mensaje, visto }];

/** The thread with the receipt in it, or nothing when no message has that identifier. */
export function conAcuse(hilo: Hilo, { messageId, status, motivo }: AcuseEntrega, visto: number): Hilo | null {
  if (!hilo.some(({ id }) => id === messageId)) return null;
  return hilo.map((mensaje) =>
    mensaje.id === messageId
      ? { ...mensaje, visto, status, ...(motivo ? { payload: { ...mensaje.payload, motivoFallo: motivo } } : {}) }
      : mensaje,
  );
}

/** The same words at nearly the same time: the stored one is the provisional one. */
function sonUno(provisional: MensajeConversacion, guardado: MensajeConversacion): boolean {
  return (
    guardado.direccion === 'in' &&
    (guardado.contentType || 'texto') === provisional.contentType &&
    (guardado.texto ?? '') === provisional.texto &&
    Math.abs(instante(guardado) - instante(provisional)) < 5_000
  );
}

/**
 * Merges an answer into the thread, oldest first. Provisional messages give way to the stored ones, but for those
 * that came after the request had left (`salida`) and aren't in the answer yet.
 */
export function fundir(hilo: Hilo, recibidos: readonly MensajeConversacion[], salida: number): Hilo {
  if (!recibidos.length) return hilo;
  const sinPareja = recibidos.filter((recibido) => !hilo.some(({ id }) => id === recibido.id));
  const quedan = hilo.filter((mensaje) => {
    if (!esProvisional(mensaje)) return mensaje.visto > salida || !recibidos.some(({ id }) => id === mensaje.id);
    if (mensaje.visto <= salida) return false;
    const pareja = sinPareja.findIndex((guardado) => sonUno(mensaje, guardado));
    if (pareja >= 0) sinPareja.splice(pareja, 1);
    return pareja < 0;
  });
  const nuevos = recibidos
    .filter((recibido) => !quedan.some(({ id }) => id === recibido.id))
    .map((recibido): EnHilo => ({ ...recibido, visto: salida }));
  return [...quedan, ...nuevos].sort((a, b) => instante(a) - instante(b));
}

/** Whoever has seen a provisional message has seen the stored one that took its place. */
export function vistosTras(vistos: ReadonlySet<string>, antes: Hilo, hilo: readonly MensajeConversacion[]): ReadonlySet<string> {
  const pasajeros = antes.filter((mensaje) => esProvisional(mensaje) && vistos.has(mensaje.id));
  const guardados = hilo.filter((mensaje) => pasajeros.some((pasajero) => sonUno(pasajero, mensaje)));
  return guardados.length ? new Set([...vistos, ...guardados.map(({ id }) => id)]) : vistos;
}

/** The messages of an answer. One that has no identifier is shown like any other. */
export const mensajesDe = (lista: Lista<MensajeConversacion> | undefined): MensajeConversacion[] =>
  completedBy<MensajeConversacion[]>([{ id: '' }])(itemsDe(lista));

/** The contact's own messages. */
export const entrantes = (mensajes: readonly MensajeConversacion[]): readonly MensajeConversacion[] =>
  mensajes.filter(({ direccion }) => direccion === 'in');

/** Tells what has come since `antes` was read. That may be the last part alone: what is older than all of it isn't new. */
export function nuevosDesde(antes: readonly MensajeConversacion[]): (mensaje: MensajeConversacion) => boolean {
  const ids = new Set(antes.map(({ id }) => id));
  const desde = antes.length ? Math.min(...antes.map(instante)) : 0;
  return ({ id, createdAt }) => !ids.has(id) && !(Date.parse(createdAt ?? '') < desde);
}

/** At the edge of a word alone: inside of one they belong to an address or a link. */
const MARCAS = [
  [/(^|[^\p{L}\d])\*([^*\n]+)\*(?![\p{L}\d])/gu, '$1<strong>$2</strong>'],
  [/(^|[^\p{L}\d])_([^_\n]+)_(?![\p{L}\d])/gu, '$1<em>$2</em>'],
  [/(^|[^\p{L}\d])~([^~\n]+)~(?![\p{L}\d])/gu, '$1<s>$2</s>'],
] as const;

/** WhatsApp's marks as markup; whatever else the text holds stays text. */
export function conFormato(texto: string | null | undefined): string {
  const plano = (texto ?? '').replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;');
  return MARCAS.reduce((html, [marca, etiqueta]) => html.replace(marca, etiqueta), plano);
}
