import { idOf, Ref, recordOf } from '@core/names/references';
import { sumOf } from '@core/names/words';
import type { DefinicionEncuesta, PreguntaEncuesta, TipoPregunta } from './definicion-encuesta';
import type { EncuestaProgramada } from './encuesta-programada';

/** What a client answered on the surveys' own site. Nobody changes it here. */
export interface RespuestaEncuesta {
  _id: string;
  un_id?: Ref<{ _id: string; nombre?: string | null }>;
  respondedor?: { nombre?: string | null; email?: string | null } | null;
  fecha: string;
  /** Of 100. */
  score?: number | null;
  respuestas?: RespuestaPregunta[];
  programada_id?: Ref<EncuestaProgramada>;
}

export interface RespuestaPregunta {
  pregunta_id: string;
  valor?: unknown;
}

interface Banda {
  label: string;
  /** Of the bar in a row, and of the card in the sheet. */
  barra: string;
  tarjeta: string;
}

const EXCELENTE: Banda = { label: 'Excelente', barra: 'bg-green-500', tarjeta: 'bg-green-700 text-white' };
const ACEPTABLE: Banda = { label: 'Aceptable', barra: 'bg-amber-500', tarjeta: 'bg-amber-400 text-amber-950' };
const CRITICO: Banda = { label: 'Crítico', barra: 'bg-red-500', tarjeta: 'bg-red-700 text-white' };

export function bandaDe(score: number | null | undefined): Banda {
  if ((score ?? 0) >= 80) return EXCELENTE;
  return (score ?? 0) >= 56 ? ACEPTABLE : CRITICO;
}

/** Questions of earlier surveys, which no questionnaire holds any more. */
const LEGACY_PREGUNTAS: Readonly<Record<string, readonly [texto: string, tipo: TipoPregunta]>> = {
  admin_nom: ['Nombre del administrador o representante', 'texto'],
  admin_cargo: ['Cargo del administrador o representante', 'texto'],
  admin_email: ['Correo electrónico del administrador', 'texto'],
  admin_telefono: ['Teléfono del administrador', 'texto'],
  un_nom: ['Nombre de la Unidad de Negocio', 'texto'],
  un_id: ['Identificador de la Unidad de Negocio', 'texto'],
  fecha: ['Fecha de la encuesta', 'texto'],
  fecha_x: ['Fecha de respuesta', 'texto'],
  fecha_corta: ['Fecha (formato corto)', 'texto'],
  fecha_larga: ['Fecha (formato largo)', 'texto'],
  id: ['Identificador de respuesta', 'texto'],
  ip: ['Dirección IP del respondedor', 'texto'],
  score: ['Puntuación total obtenida', 'rating'],
  observaciones: ['Observaciones / comentarios libres', 'texto'],
  sugerencia: ['Sugerencias de mejora', 'texto'],
  comentarios: ['Comentarios adicionales', 'texto'],
};

/** nivel_de-servicio: Nivel de servicio */
function humanizeId(id: string): string {
  const text = id.replace(/[_\-\s]+/g, ' ').trim();
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** The questionnaire that was answered, as far as the answer tells. */
export function definicionDe({ programada_id }: RespuestaEncuesta): Ref<DefinicionEncuesta> {
  return recordOf(programada_id)?.definicion_id;
}

/**
 * Where the questions of an answer are looked for. Every questionnaire begins at "q1", so only its own one names them,
 * as it was asked; if that came without questions, as it is by now. Where nobody knows which it was, any may do.
 */
export function cuestionariosDe(respuesta: RespuestaEncuesta, definiciones: readonly DefinicionEncuesta[]): readonly DefinicionEncuesta[] {
  const own = definicionDe(respuesta);
  const [asked, id] = [recordOf(own), idOf(own)];
  if (asked?.preguntas?.length) return [asked];
  return id ? definiciones.filter(({ _id }) => _id === id) : definiciones;
}

/** Text and type of an answered question: the first questionnaire that has it tells, and then those of earlier surveys. */
export function preguntaDe(id: string, cuestionarios: readonly DefinicionEncuesta[]): { texto: string; tipo: TipoPregunta | null } {
  const found = cuestionarios.flatMap(({ preguntas }): PreguntaEncuesta[] => preguntas?.filter((one) => one.id === id) ?? []);
  const legacy = Object.hasOwn(LEGACY_PREGUNTAS, id) ? LEGACY_PREGUNTAS[id] : undefined;
  return {
    texto: found.find(({ texto }) => texto)?.texto ?? legacy?.[0] ?? humanizeId(id),
    tipo: found[0]?.tipo ?? legacy?.[1] ?? null,
  };
}

/** Stars, from none to five. */
export function ratingValue(value: unknown): number {
  const number = Number(value);
  return Number.isNaN(number) ? 0 : Math.min(5, Math.max(0, Math.round(number)));
}

const textOf = (value: unknown): string => (typeof value === 'string' ? value : JSON.stringify(value));
const isNothing = (value: unknown): boolean => value === null || value === undefined || value === '';

export function isYesValue(value: unknown): boolean {
  if (typeof value === 'boolean') return value;
  return !isNothing(value) && ['si', 'sí', 'true', '1', 'yes'].includes(textOf(value).toLowerCase().trim());
}

export function valorAsArray(value: unknown): string[] {
  if (isNothing(value)) return [];
  return (Array.isArray(value) ? value.filter((item) => !isNothing(item)) : [value]).map(textOf);
}

export function formatValor(value: unknown): string {
  if (value === null || value === undefined) return '—';
  if (typeof value === 'boolean') return value ? 'Sí' : 'No';
  return Array.isArray(value) ? value.map(textOf).join(', ') : textOf(value);
}

const MES_MS = 2_592_000_000;

/** How many answers of the last 30 days there are, and their mean score. */
export function ultimos30Dias(respuestas: readonly RespuestaEncuesta[], now = Date.now()): { total: number; score: number } {
  const recent = respuestas.filter(({ fecha }) => Date.parse(fecha) >= now - MES_MS);
  const scores = recent.flatMap(({ score }) => (isNothing(score) || Number.isNaN(Number(score)) ? [] : [Number(score)]));
  return { total: recent.length, score: Math.round(sumOf(scores) / (scores.length || 1)) };
}
