import { toIsoDay } from '@core/days/days';
import { Estado, estadoDe, Opcion } from '@core/names/words';

export type EstadoRetiro = 'en_proceso' | 'cerrado' | 'anulado';
export type EstadoConcepto = 'pendiente' | 'entregado' | 'no_aplica';

/** Something that the worker hands in or settles before leaving. */
export interface ConceptoPazSalvo {
  /** Given by the backend: a line that was just added has none. */
  _id?: string;
  item: string;
  estado: EstadoConcepto;
  obs: string;
}

/** What is edited of a termination. Days are YYYY-MM-DD. */
export interface RetiroForm {
  /** Key of the catalogue of motives. */
  motivo: string;
  /** Last day worked. */
  fecha_retiro: string | null;
  fecha_notificacion: string | null;
  hechos: string;
  /** Body of the letter; empty, the backend prints its own for the motive. */
  carta_texto: string;
  observaciones: string;
  pago_fecha: string | null;
  pago_valor: number | null;
  pago_medio: string;
  paz_y_salvo: ConceptoPazSalvo[];
}

/** A worker's way out of the company. Rows of the list carry just what they show. */
export interface Retiro extends Partial<RetiroForm> {
  _id: string;
  employee_nombre?: string;
  employee_cedula?: string;
  cargo_texto?: string;
  fecha_ingreso?: string | null;
  motivo_nombre?: string;
  /** As a rule the motive gives a right to severance pay. */
  indemniza?: boolean;
  paz_salvo_ok?: number;
  paz_salvo_total?: number;
  renuncia_url?: string | null;
  pago_soporte_url?: string | null;
  estado: EstadoRetiro;
  cerrado_por_nombre?: string;
  cerrado_en?: string;
  anulado_por_nombre?: string;
  anulado_en?: string;
  motivo_anulacion?: string;
}

export interface ConfigDocumentosRetiro {
  empresa?: string;
  nit?: string;
  ciudad?: string;
  representante?: string;
  cargo_firma?: string;
}

export const MOTIVO_HABITUAL = 'renuncia_voluntaria';

export const ESTADOS_RETIRO = {
  en_proceso: { label: 'En proceso', severity: 'warn' },
  cerrado: { label: 'Cerrado', severity: 'success' },
  anulado: { label: 'Anulado', severity: 'contrast' },
} as const satisfies Record<EstadoRetiro, Estado>;

export const estadoRetiro = (estado: string): Estado => estadoDe(ESTADOS_RETIRO, estado);

export const ESTADOS_CONCEPTO = {
  pendiente: 'Pendiente',
  entregado: 'Entregado',
  no_aplica: 'No aplica',
} as const satisfies Record<EstadoConcepto, string>;

/** What is stored, as the form edits it: everything is there. */
export const formDeRetiro = (retiro: Retiro): RetiroForm => ({
  motivo: retiro.motivo ?? '',
  fecha_retiro: toIsoDay(retiro.fecha_retiro) || null,
  fecha_notificacion: toIsoDay(retiro.fecha_notificacion) || null,
  hechos: retiro.hechos ?? '',
  carta_texto: retiro.carta_texto ?? '',
  observaciones: retiro.observaciones ?? '',
  pago_fecha: toIsoDay(retiro.pago_fecha) || null,
  pago_valor: retiro.pago_valor ?? null,
  pago_medio: retiro.pago_medio ?? '',
  paz_y_salvo: (retiro.paz_y_salvo ?? []).map(({ _id, item, estado, obs }) => ({ ...(_id && { _id }), item, estado, obs: obs || '' })),
});

/** As it is sent: cleared days as null, cleared texts as texts, and whole pesos. */
export const cuerpoDeRetiro = (form: RetiroForm): RetiroForm => ({
  ...formDeRetiro({ _id: '', estado: 'en_proceso', ...form }),
  pago_valor: form.pago_valor === null ? null : Math.round(form.pago_valor),
});

type Fields = Readonly<Record<string, unknown>>;
const textIn = (entry: Fields, ...names: string[]): string => {
  const value = names.map((name) => entry[name]).find((one) => typeof one === 'string' && one !== '');
  return typeof value === 'string' ? value : '';
};

/** The catalogue of motives comes as a list of records, or as an object with the keys and their names. */
export function motivosDe(answer: unknown): Opcion[] {
  const { motivos, items } = (answer ?? {}) as { motivos?: unknown; items?: unknown };
  const catalogo = motivos ?? items ?? answer ?? {};
  if (Array.isArray(catalogo)) {
    return (catalogo as Fields[]).map((entry) => ({
      value: textIn(entry, 'clave', 'value', 'key'),
      label: textIn(entry, 'nombre', 'label'),
    }));
  }
  return Object.entries(catalogo as Fields).map(([value, entry]) => ({
    value,
    label: typeof entry === 'object' && entry !== null ? textIn(entry as Fields, 'nombre') || value : String(entry),
  }));
}
