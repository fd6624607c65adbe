/*
 * Describes what the service and the tabs exchange, and holds two small helpers that turn figures
 * into a percentage. INDICADORES and the two BASES maps are the source of both labels and types:
 * their keys become the unions that goals and template lines are built on, so an entry added there
 * spreads by itself. Amounts that someone edits are Importe and not plain numbers, because a form
 * keeps and sends them as they were typed.
 */
import { groupedNumber, numberIn } from '@core/names/words';
import type { Modalidad } from './cotizacion';
import type { Importe, Mapa } from './mapa';

/* What the commercial managers keep: goals, campaigns, margins, rates. */

export const INDICADORES = {
  llamadas: { label: 'Llamadas', dinero: false },
  visitas: { label: 'Visitas y reuniones', dinero: false },
  cotizaciones: { label: 'Cotizaciones enviadas', dinero: false },
  contratos: { label: 'Contratos ganados', dinero: false },
  valor: { label: 'Valor mensual ganado', dinero: true },
} as const;

/**
 * A key added to INDICADORES widens this union, and with it Metas and logro; MetasTab builds its
 * list from the same object.
 */
export type Indicador = keyof typeof INDICADORES;

/** The goals of a month, as they are edited. */
export type Metas = Partial<Record<Indicador, Importe>>;

/**
 * The service makes sure that meta is there. The results and the funnel stay optional and are
 * passed on as they came.
 */
export interface MetasMes {
  meta: Metas;
  logro?: Partial<Record<Indicador, number>>;
  embudo?: { etapa: string; nombre: string; n: number; valor: number }[];
}

/** Percent of a goal that has been reached, 100 at most. */
export function avance(logro: Importe | undefined, meta: Importe | undefined): number {
  // A missing goal, or text that Number cannot read, counts as 0 and so leads to 0 percent instead
  // of a division by zero.
  const goal = Number(meta) || 0;
  // With 1 of 8 reached, 12.5 rounds to 13; with 12 of 8, 150 is cut to 100.
  return goal ? Math.min(100, Math.round(((Number(logro) || 0) * 100) / goal)) : 0;
}

/**
 * What numberIn cannot turn into a number shows as a dash, which keeps an unknown percentage apart
 * from a real 0%.
 */
export function pct(valor: number | null | undefined): string {
  const number = numberIn(valor);
  return number === null ? '—' : `${groupedNumber(number)}%`;
}

/** An effort to which opportunities are attributed. */
export interface Campana {
  /**
   * CampanasTab takes the presence of this id as the sign that a campaign exists already, and
   * creates one when it is absent.
   */
  _id: string;
  nombre: string;
  segmento?: string | null;
  objetivo?: string | null;
  desde?: string | null;
  hasta?: string | null;
  activa: boolean;
  oportunidades?: number;
  ganadas?: number;
  perdidas?: number;
  valor?: number;
}

export interface MargenCotizacion {
  /**
   * MargenTab uses it as the key of a row, so two items of one answer must not share it.
   */
  numero: string;
  fecha: string;
  modalidad: Modalidad;
  empresa: string;
  responsable?: string | null;
  personas: number;
  valor: number;
  costos: number;
  utilidad_bruta: number;
  /**
   * May be null, in which case MargenTab shows a dash; a negative one is marked as a loss.
   */
  margen_bruto?: number | null;
  margen_neto?: number | null;
}

export interface MargenCotizaciones {
  /** Percent. */
  objetivo: number;
  totales: {
    cotizaciones: number;
    valor: number;
    costos: number;
    utilidad_bruta: number;
    margen_bruto: number;
    utilidad_neta: number;
    margen_neto: number;
    en_perdida: number;
  };
  items: MargenCotizacion[];
}

export interface ConceptoReajustado {
  id: string;
  cliente: string;
  concepto: string;
  cantidad: number;
  antes: number;
  despues: number;
}

/**
 * Only items is filled in by the service when it is absent; the totals are whatever the answer
 * brings.
 */
export interface PreviaReajuste {
  porcentaje: number;
  redondeo: number;
  items: ConceptoReajustado[];
  total_antes: number;
  total_despues: number;
}

export interface Reajuste {
  _id: string;
  porcentaje: number;
  created_at: string;
  creado_por?: string;
  total_antes: number;
  total_despues: number;
  nota?: string | null;
  deshecho_at?: string | null;
}

/** Legal values, the regulated rate, and what proposals begin with. */
export interface ParametrosComerciales {
  anio: Importe;
  smmlv: Importe;
  aux_transporte: Importe;
  tarifa_decreto_factor: Importe;
  tarifa_ays_sin_arma: Importe;
  tarifa_ays_con_arma: Importe;
  tarifa_ays_canino: Importe;
  tarifa_ays_residencial: Importe;
  seguro_vida_mensual: Importe;
  cotizacion_aiu: Importe;
  cotizacion_iva: Importe;
  cotizacion_vigencia: Importe;
  costeo_margen_objetivo: Importe;
  empresa?: string | null;
  nit?: string | null;
  representante?: string | null;
  ciudad?: string | null;
  cotizacion_condiciones?: string | null;
  cotizacion_nota_decreto?: string | null;
  aporte_pension_empresa: Importe;
  aporte_salud_empresa: Importe;
  aporte_caja: Importe;
  costeo_arl_nivel: Importe;
  costeo_renta_pct: Importe;
  /**
   * The one yes-or-no value among the parameters, which is why the field lists of ParametrosTab
   * leave it out by type.
   */
  exonerado_aportes?: boolean;
}

export interface LineaDotacion {
  _id?: string;
  prenda?: string;
  valor?: Importe;
  cantidad?: Importe;
}

export interface LineaGasto {
  _id?: string;
  concepto?: string;
  /**
   * Required, unlike the rest of the line: it says what the cost is multiplied by, so a new row
   * must start with one, such as 'fijo'.
   */
  base: BaseGasto;
  factor?: Importe;
  valor_anual?: Importe;
}

export interface LineaVariable {
  _id?: string;
  concepto?: string;
  pct?: Importe;
  /**
   * The amount to which pct applies, one of the keys of BASES_VARIABLE.
   */
  base: BaseVariable;
}

export interface LineaSupervisor {
  _id?: string;
  cargo?: string;
  cantidad?: Importe;
  salario?: Importe;
}

export const BASES_GASTO = { personas: 'Personas', servicios: 'Servicios', armas: 'Armas', fijo: 'Valor fijo' } as const;
export type BaseGasto = keyof typeof BASES_GASTO;

export const BASES_VARIABLE = { valor: 'Valor antes de IVA', aiu: 'AIU', total: 'Total con IVA' } as const;
export type BaseVariable = keyof typeof BASES_VARIABLE;

/** What a quotation costs, apart from what is typed in it. */
export interface PlantillaCosteo {
  /** Monthly pay of a person, with its surcharges. */
  devengado?: Importe;
  esquema?: string | null;
  dotacion: LineaDotacion[];
  gastos: LineaGasto[];
  variables: LineaVariable[];
  supervisores: LineaSupervisor[];
}

export interface RespuestaParametros {
  parametros: ParametrosComerciales;
  /**
   * Can be missing, and can also arrive as null before a template has been made; the service
   * completes it before the tab sees it.
   */
  plantilla?: PlantillaCosteo;
  rotaciones?: string[];
  desactualizado?: boolean;
  sectores?: Mapa;
  tipos?: Mapa;
  medios?: Mapa;
  dias?: Mapa;
}
