/*
 * Describes PQRS data as the API delivers it and holds the tables that turn its codes into Spanish
 * words. The keys of those tables are the codes themselves, so they double as filter values and as
 * lookup keys. Two small functions keep rules that the pages would otherwise repeat: which states
 * still await an answer, and how a centre gets its id and name.
 */
import { Estado } from '@core/names/words';

/** A petition, complaint, claim, suggestion or compliment, as the desk sees it. */
export interface Pqrs {
  _id: string;
  radicado: string;
  /**
   * Typed as plain text, like `origen`, `area` and `estado`, so a code that the tables lack still
   * fits the type and lookups have to reckon with it.
   */
  tipo: string;
  tipo_label?: string | null;
  relacion: string;
  origen: string;
  area: string;
  area_label?: string | null;
  tema?: string | null;
  nombre: string;
  documento?: string | null;
  correo?: string | null;
  telefono?: string | null;
  empresa?: string | null;
  lugar?: string | null;
  /** The day on which it happened. */
  fecha_hecho?: string | null;
  descripcion: string;
  responder_por?: string | null;
  /** The people involved aren't told the name. */
  reserva?: boolean;
  autoriza_datos?: boolean;
  /** Decides who sees it. */
  centro_costo_id?: unknown;
  centro_costo?: string | null;
  un?: string | null;
  estado: string;
  estado_label?: string | null;
  created_at: string;
  /** Until when it has to be answered. */
  vence?: string | null;
  vencida?: boolean;
  respuesta?: string | null;
  respondida_por?: string | null;
  respondida_en?: string | null;
  satisfaccion?: number | null;
  encuesta_enviada_en?: string | null;
  encuesta_vence?: string | null;
  encuesta_vencida?: boolean;
  encuesta_respondida_en?: string | null;
  encuesta_calificacion?: number | null;
  encuesta_comentario?: string | null;
}

export const TIPOS_PQRS = {
  peticion: 'Petición',
  queja: 'Queja',
  reclamo: 'Reclamo',
  sugerencia: 'Sugerencia',
  felicitacion: 'Felicitación',
  datos: 'Solicitud sobre datos personales',
} as const;

export const RELACIONES = {
  cliente: 'Cliente',
  usuario: 'Usuario / residente',
  visitante: 'Visitante',
  empleado: 'Colaborador',
  exempleado: 'Excolaborador',
  aspirante: 'Aspirante',
  proveedor: 'Proveedor',
  ciudadano: 'Ciudadano',
} as const;

/**
 * Keys are what `origen` holds; the desk shows the raw code when one isn't listed.
 */
export const ORIGENES = {
  web: 'Página web',
  telefono: 'Teléfono',
  presencial: 'Presencial',
  correo: 'Correo',
  whatsapp: 'WhatsApp',
} as const;

export const AREAS_PQRS = {
  talento_humano: 'Talento Humano',
  operaciones: 'Operaciones',
  comercial: 'Comercial',
  administrativa: 'Administrativa',
  gerencia: 'Gerencia',
} as const;

/**
 * `satisfies` checks the entries against `Estado` at compile time yet keeps the exact keys, which
 * a plain type annotation would widen to `string`.
 */
export const ESTADOS_PQRS = {
  recibida: { label: 'Recibida', severity: 'warn' },
  en_tramite: { label: 'En trámite', severity: 'info' },
  respondida: { label: 'Respondida', severity: 'success' },
  cerrada: { label: 'Cerrada', severity: 'secondary' },
} as const satisfies Record<string, Estado>;

export const MEDIOS_RESPUESTA = { correo: 'Correo', telefono: 'Teléfono' } as const;

/** It still waits for an answer, and its deadline runs. */
export const esperaRespuesta = (estado: string): boolean => estado === 'recibida' || estado === 'en_tramite';

/**
 * The names match `cuenta` in the desk's counters and have to change together with them.
 */
export interface PqrsResumen {
  recibidas?: number;
  en_tramite?: number;
  vencidas?: number;
  respondidas?: number;
  cerradas?: number;
}

interface Clave {
  clave: string;
  nombre: string;
}

/** What the forms offer to choose from. Anyone may ask for it. */
export interface PqrsOpciones {
  tipos?: Clave[];
  relaciones?: Clave[];
  /**
   * Centres may carry `id` or `_id`, and `nombre` or `label`; `centrosDe` evens this out.
   */
  centros?: { id?: unknown; _id?: unknown; nombre?: string; label?: string }[];
  limites?: Readonly<Record<string, unknown>>;
}

export interface Centro {
  id: string;
  nombre: string;
}

/**
 * `{ _id: 'c1', label: 'Cali' }` becomes `{ id: 'c1', nombre: 'Cali' }`. `id` and `nombre` win
 * when both spellings are present, and ids become text whatever their type. Options without
 * `centros` give an empty list.
 */
export const centrosDe = ({ centros = [] }: PqrsOpciones): Centro[] =>
  centros.map(({ id, _id, nombre, label }) => ({ id: String(id ?? _id), nombre: nombre ?? label ?? '' }));
