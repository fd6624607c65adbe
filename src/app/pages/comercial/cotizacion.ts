import { same } from '@core/forms/same';
import { readAmount } from '@core/names/typed-numbers';
import { Estado } from '@core/names/words';
import type { Importe, Mapa } from './mapa';

export type EstadoCotizacion = 'borrador' | 'enviada' | 'aceptada' | 'rechazada';
export type Modalidad = 'decreto' | 'costeo';

export const ESTADOS_COTIZACION = {
  borrador: { label: 'borrador', severity: 'secondary' },
  enviada: { label: 'enviada', severity: 'info' },
  aceptada: { label: 'aceptada', severity: 'success' },
  rechazada: { label: 'rechazada', severity: 'danger' },
} as const satisfies Record<EstadoCotizacion, Estado>;

export const MODALIDADES = {
  decreto: 'Tarifa de la Supervigilancia',
  costeo: 'Costeo (precio libre)',
} as const satisfies Record<Modalidad, string>;

/** Residential complexes of the strata that no regulated rate protects: always priced by their costs. */
export const SIN_TARIFA = 'residencial_13';

/** One service of a quotation. Numbers are what was stored, or what somebody typed. */
export interface ItemCotizacion {
  _id?: string;
  descripcion: string;
  tipo: string;
  medio: string;
  dias: string;
  horas: Importe;
  hora_inicio: Importe;
  /** Rotation of a 24-hour post; without one, the template's. */
  esquema?: string | null;
  cantidad: Importe;
  /** Without one, the regulated or the suggested price. */
  valor_unitario: Importe;
  /** Monthly pay of a person; without one, the template's. */
  devengado: Importe;
}

export const itemNuevo = (): ItemCotizacion => ({
  descripcion: '',
  tipo: 'vigilancia',
  medio: 'con_arma',
  dias: 'LD',
  horas: 24,
  hora_inicio: 6,
  cantidad: 1,
  valor_unitario: '',
  devengado: '',
});

/** What the dialog edits, simulates and saves. */
export interface CotizacionForm {
  sector: string;
  modalidad: Modalidad;
  aiu_pct?: Importe;
  iva_pct?: Importe;
  vigencia_dias?: Importe;
  condiciones?: string | null;
  valor_agregado?: string | null;
  /** Which rates it was priced with: the backend's own mark, sent back as it came. */
  costeo?: unknown;
  items: ItemCotizacion[];
}

export interface Cotizacion extends CotizacionForm {
  _id: string;
  created_at?: string;
  oportunidad_id: string;
  numero: string;
  empresa: string;
  fecha: string;
  estado: EstadoCotizacion;
  enviada_a?: string | null;
  enviada_at?: string | null;
  /** Monthly, before IVA. */
  subtotal: number;
}

export function formDe(cotizacion: CotizacionForm): CotizacionForm {
  const { sector, modalidad, aiu_pct, iva_pct, vigencia_dias, condiciones, valor_agregado, costeo, items } = cotizacion;
  return {
    sector,
    modalidad,
    aiu_pct,
    iva_pct,
    vigencia_dias,
    costeo,
    condiciones: condiciones ?? '',
    valor_agregado: valor_agregado ?? '',
    items: items.map((item) => ({ ...item, devengado: item.devengado ?? '' })),
  };
}

/** A 24-hour post of every day needs people who take turns. */
export const tieneRotacion = ({ horas, dias }: ItemCotizacion): boolean => !esTurnoCorto({ horas }) && dias === 'LD';

export const esTurnoCorto = ({ horas }: Pick<ItemCotizacion, 'horas'>): boolean => (readAmount(horas) ?? 0) < 24;

/** Whether the client reads the same in both, and neither has got further on its way to him. */
export function diceLoMismo(una: Cotizacion, otra: Cotizacion): boolean {
  const leida = (cotizacion: Cotizacion): object => {
    const { estado, enviada_a, enviada_at } = cotizacion;
    return { ...formDe(cotizacion), estado, enviada_a, enviada_at };
  };
  return same(leida(una), leida(otra));
}

export interface OpcionesCotizacion {
  sectores?: Mapa;
  tipos?: Mapa;
  medios?: Mapa;
  dias?: Mapa;
  rotaciones?: string[];
}

export interface CostoItem {
  personas: number;
  costo: number;
  /** Percent. */
  margen: number;
  nomina: number;
  dotacion: number;
  gastos: number;
  variables: number;
  utilidad: number;
}

export interface ResultadoItem {
  descripcion?: string;
  detalle?: string;
  /** Regulated minimum for each service and month, where there is one. */
  decreto?: number;
  valor_unitario: number;
  cantidad: number;
  valor_total: number;
  costo: CostoItem;
}

export interface ResumenCosteo {
  valor: number;
  base_aiu: number;
  iva: number;
  total: number;
  nomina: number;
  seguridad_social: number;
  prestaciones: number;
  operacionales: number;
  variables: number;
  variables_pct: number;
  total_costos: number;
  utilidad_bruta: number;
  margen_bruto: number;
  renta_pct: number;
  renta: number;
  utilidad_neta: number;
  margen_neto: number;
  margen_objetivo: number;
}

export interface SimulacionCotizacion {
  items: ResultadoItem[];
  subtotal: number;
  aiu_pct: number;
  base_iva: number;
  iva_pct: number;
  iva: number;
  total: number;
  resultado: {
    personas: number;
    resumen: ResumenCosteo;
    operacionales: { concepto: string; base: string; factor: number; cantidad: number; valor_anual: number; mensual: number }[];
    variables: { concepto: string; base: string; pct: number; valor_base: number; monto: number }[];
    supervisores?: { cargo?: string; concepto?: string; cantidad: number; salario: number; total: number }[];
  };
}

/** Whether the client pays the same, service by service. What it costs us is no matter of his. */
export function cuestaLoMismo(una: SimulacionCotizacion, otra: SimulacionCotizacion | undefined): boolean {
  const precios = ({ items, subtotal, iva, total }: SimulacionCotizacion): object => ({
    items: items.map(({ cantidad, valor_unitario, valor_total }) => [cantidad, valor_unitario, valor_total]),
    subtotal,
    iva,
    total,
  });
  return !!otra && same(precios(una), precios(otra));
}

export const porDebajo = ({ decreto, valor_unitario }: ResultadoItem): boolean => !!decreto && valor_unitario < decreto;

/** Red below 5 %, green from 10 % on. */
export const colorDeMargen = (margen: number): string =>
  margen < 5 ? 'text-red-600 dark:text-red-400' : margen >= 10 ? 'text-green-700 dark:text-green-400' : '';
