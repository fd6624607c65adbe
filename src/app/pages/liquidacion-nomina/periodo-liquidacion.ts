import type { Estado } from '@core/names/words';

export type EstadoPeriodo = 'abierto' | 'liquidado' | 'cerrado';

export const ESTADOS_PERIODO = {
  abierto: { label: 'Sin liquidar', severity: 'secondary' },
  liquidado: { label: 'Liquidado', severity: 'info' },
  cerrado: { label: 'Cerrado y publicado', severity: 'success' },
} as const satisfies Record<EstadoPeriodo, Estado>;

/** The settlement of one month. Amounts are whole pesos. */
export interface PeriodoLiquidacion {
  /** YYYY-MM */
  periodo: string;
  nombre: string;
  estado: EstadoPeriodo;
  /** Only those who match, when a search was sent. */
  items?: LiquidacionEmpleado[];
  totales?: TotalesLiquidacion;
  /** How many people's settlements carry warnings. */
  con_avisos?: number;
  historial?: { at: string; por: string; texto: string }[];
}

export interface TotalesLiquidacion {
  personas: number;
  devengado: number;
  deducciones: number;
  neto: number;
  empresa: number;
  provisiones: number;
  costo: number;
}

export interface DiasLiquidados {
  vigentes: number;
  trabajados: number;
  incapacidad: number;
  vacaciones: number;
  no_remunerados: number;
}

export interface ConceptoLiquidado {
  concepto: string;
  /** Hours, shifts or days. */
  cantidad?: number;
  valor: number;
}

export interface AportesEmpresa {
  salud: number;
  pension: number;
  arl: number;
  /** Class of risk that was applied. */
  arl_clase: number;
  caja: number;
  icbf: number;
  sena: number;
  total: number;
  /** Exempt from health, SENA and ICBF for this person. */
  exonerado: boolean;
}

export interface Provisiones {
  prima: number;
  cesantias: number;
  intereses: number;
  vacaciones: number;
  total: number;
}

/** One person's settlement of a month. A row of the month may lack the parts of the detail. */
export interface LiquidacionEmpleado {
  employee_id: string;
  nombre: string;
  cedula: string;
  cargo: string;
  modo: 'fijo' | 'turnos';
  numero_cuenta?: string | null;
  dias: DiasLiquidados;
  total_devengado: number;
  total_deducciones: number;
  neto: number;
  costo_total: number;
  empresa?: AportesEmpresa;
  provisiones?: Provisiones;
  avisos?: string[];
}

export interface DetalleLiquidacion extends LiquidacionEmpleado {
  /** What contributions are worked out from. */
  ibc: number;
  devengados?: ConceptoLiquidado[];
  deducciones?: ConceptoLiquidado[];
  empresa: AportesEmpresa;
  provisiones: Provisiones;
}

/** What the detail of a person may leave out. */
export const SIN_CUENTAS = {
  dias: { vigentes: 0, trabajados: 0 },
  devengados: [],
  deducciones: [],
  empresa: { icbf: 0, sena: 0 },
  provisiones: {},
} as const;

/** Whom the bank can't pay: its file leaves them out. */
export const sinCuenta = ({ items = [] }: PeriodoLiquidacion): LiquidacionEmpleado[] =>
  items.filter(({ numero_cuenta, neto }) => !numero_cuenta && neto > 0);

export const modoLabel = (modo: string): string => (modo === 'turnos' ? 'por turnos' : 'salario fijo');
