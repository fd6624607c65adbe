import { instantOf, twoDigits } from '@core/days/days';
import { numberIn } from '@core/names/words';
import type { Contacto } from './contacto';

export type ModoConversacion = 'ia' | 'humano';
export type EstadoConversacion = 'abierta' | 'cerrada';

/** While it is open, WhatsApp delivers free messages. Each message of the contact opens it for 24 hours. */
export interface VentanaServicio {
  aplica?: boolean;
  abierta?: boolean;
  expiraEn?: string | null;
}

export interface UltimoMensaje {
  texto?: string | null;
  contentType?: string | null;
}

/** A conversation between a contact and the company's line, by one name for each field: see `normalizar`. */
export interface Conversacion {
  id: string;
  contacto?: Contacto | null;
  esGrupo?: boolean;
  /** Who answers. */
  modo?: ModoConversacion;
  status?: EstadoConversacion;
  /** `_id` of its stage in the funnel. */
  estadoId: string | null;
  /** `userId` of the agent; none while it waits in the queue. */
  asignadoA: string | null;
  noLeidos: number;
  ultimoMensajeEn?: string | null;
  updatedAt?: string;
  ultimoMensaje?: UltimoMensaje | null;
  ventana?: VentanaServicio | null;
  /** Who put it in its stage: a rule of the funnel or a person. */
  etapaMovidaPor?: 'sistema' | 'humano';
}

/** As the backend sends it: some fields come under either of two names. */
export type ConversacionRecibida = Partial<Conversacion> & {
  id: string;
  currentStateId?: string | null;
  agenteUserId?: string | null;
  unreadCount?: number | null;
  lastMessageAt?: string | null;
};

export function normalizar(recibida: ConversacionRecibida): Conversacion {
  return {
    ...recibida,
    estadoId: recibida.currentStateId ?? recibida.estadoId ?? null,
    asignadoA: recibida.agenteUserId ?? recibida.asignadoA ?? null,
    noLeidos: numberIn(recibida.unreadCount) ?? numberIn(recibida.noLeidos) ?? 0,
    ultimoMensajeEn: recibida.lastMessageAt ?? recibida.ultimoMensajeEn ?? recibida.updatedAt,
  };
}

/** Who answers it and how far it is: what others may change while one looks on. */
export const estadoDe = ({ modo, status, estadoId, asignadoA, etapaMovidaPor }: Conversacion): Partial<Conversacion> =>
  Object.fromEntries(Object.entries({ modo, status, estadoId, asignadoA, etapaMovidaPor }).filter(([, valor]) => valor !== undefined));

type Persona = Pick<Contacto, 'nombre' | 'telefono' | 'bsuid'>;
type ConContacto = Pick<Conversacion, 'contacto'>;

/** "+573105550123", or that WhatsApp keeps the number to itself. */
export function identidadDe(contacto: Persona | null | undefined): string {
  const numero = contacto?.telefono?.celularCompleto;
  return numero ? `+${numero}` : contacto?.bsuid ? 'Usuario de WhatsApp' : '';
}

export const nombreDe = ({ contacto }: ConContacto): string => contacto?.nombre?.trim() || identidadDe(contacto) || 'Sin nombre';

/** Two letters, also of a name that is one word; of a number its first two digits. */
export function iniciales(nombre: string): string {
  const [primera = '', segunda] = nombre.replace(/^\+/, '').trim().split(/\s+/);
  const letras = segunda ? (Array.from(primera)[0] ?? '') + (Array.from(segunda)[0] ?? '') : Array.from(primera).slice(0, 2).join('');
  return letras.toLocaleUpperCase('es-CO') || '?';
}

const COLORES = ['#0F2A5C', '#0EA5E9', '#10B981', '#F59E0B', '#EF4444', '#EC4899', '#1B4A9C'] as const;

/** Always the same one for the same record. */
export function colorDe(id: string | null | undefined): string {
  let suma = 0;
  for (let place = 0; place < (id ?? '').length; place++) suma += (id ?? '').charCodeAt(place);
  return COLORES[suma % COLORES.length] ?? COLORES[0];
}

const diaMes = (fecha: Date): string => `${twoDigits(fecha.getDate())}/${twoDigits(fecha.getMonth() + 1)}`;
const horaMinuto = (fecha: Date): string => fecha.toLocaleTimeString('es-CO', { hour: '2-digit', minute: '2-digit' });

/** The time of day, or for any other day than today its day and month. */
export function horaCorta(valor: string | null | undefined, ahora = new Date()): string {
  const fecha = instantOf(valor);
  if (!fecha) return '';
  return fecha.toDateString() === ahora.toDateString() ? horaMinuto(fecha) : diaMes(fecha);
}

export function horaLarga(valor: string | null | undefined): string {
  const fecha = instantOf(valor);
  return fecha ? `${diaMes(fecha)}, ${horaMinuto(fecha)}` : '';
}

/** There is nowhere to send an answer to. */
export const sinNumero = ({ contacto, esGrupo }: Pick<Conversacion, 'contacto' | 'esGrupo'>): boolean =>
  !esGrupo && !contacto?.telefono?.celularCompleto && !contacto?.bsuid;

/** Can be answered through the line, but neither called nor written to by number. */
export const soloIdentificador = ({ contacto, esGrupo }: Pick<Conversacion, 'contacto' | 'esGrupo'>): boolean =>
  !esGrupo && !contacto?.telefono?.celularCompleto && !!contacto?.bsuid;

/** The text on one line, or what is said in place of none. */
export const enUnaLinea = (texto: string | null | undefined): string => texto?.replace(/\s+/g, ' ').trim() || 'Sin texto';
