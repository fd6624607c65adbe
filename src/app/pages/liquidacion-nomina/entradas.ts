import { opcionesDe } from '@core/names/words';

/* What people put into the settlement: amounts of one month, standing deductions, and how each one is paid. */

export type ClaseNovedad = 'devengo' | 'deduccion';

export const CLASES_NOVEDAD = { devengo: 'Devengo', deduccion: 'Deducción' } as const satisfies Record<ClaseNovedad, string>;

/** An amount that one month pays to a person, or deducts. */
export interface NovedadNomina {
  _id: string;
  employee_id: string;
  nombre: string;
  cedula: string;
  /** YYYY-MM */
  periodo: string;
  /** What the payslip calls it. */
  concepto: string;
  clase: ClaseNovedad;
  valor: number;
  /** Whether an earning counts as salary. */
  salarial?: boolean;
}

export function claseLabel({ clase, salarial }: Pick<NovedadNomina, 'clase' | 'salarial'>): string {
  if (clase === 'deduccion') return CLASES_NOVEDAD.deduccion;
  return salarial ? 'Devengo salarial' : 'Devengo no salarial';
}

export type TipoDescuento = 'prestamo' | 'libranza' | 'embargo' | 'otro';

export const TIPOS_DESCUENTO = {
  prestamo: 'Préstamo de la empresa',
  libranza: 'Libranza',
  embargo: 'Embargo judicial',
  otro: 'Otro descuento',
} as const satisfies Record<TipoDescuento, string>;

/** Taken from the pay of every month while it is active. */
export interface DescuentoNomina {
  _id: string;
  employee_id: string;
  nombre: string;
  cedula: string;
  tipo: TipoDescuento;
  descripcion?: string | null;
  /** Each month, in pesos. */
  cuota?: number | null;
  /** Of the month's earnings, in place of an instalment. */
  porcentaje?: number | null;
  /** Null: without end. */
  valor_total?: number | null;
  saldo?: number | null;
  activo: boolean;
}

/** What can be changed of one; whose it is can't. */
export type FormaDescuento = Partial<
  Pick<DescuentoNomina, '_id' | 'employee_id' | 'tipo' | 'descripcion' | 'cuota' | 'porcentaje' | 'valor_total' | 'activo'>
>;

export const editableDescuento = ({ _id, tipo, descripcion, cuota, porcentaje, valor_total, activo }: DescuentoNomina): FormaDescuento => ({
  _id,
  tipo,
  descripcion,
  cuota,
  porcentaje,
  valor_total,
  activo,
});

/** How one person is settled. An empty amount means that of the person's file, or none. */
export interface Compensacion {
  modo: 'fijo' | 'turnos';
  salario: number | null;
  neto_acordado: number | null;
  bonificacion: number | null;
  rodamiento: number | null;
  auxilio: 'auto' | 'si' | 'no';
  arl_clase: number | null;
  banco: string;
  tipo_cuenta: 'ahorros' | 'corriente' | 'deposito' | null;
  numero_cuenta: string;
}

export const MODOS = { fijo: 'Salario fijo', turnos: 'Por turnos (horas extra y recargos)' } as const satisfies Record<
  Compensacion['modo'],
  string
>;
export const AUXILIOS = { auto: 'Según el salario', si: 'Siempre', no: 'Nunca' } as const satisfies Record<Compensacion['auxilio'], string>;
export const TIPOS_CUENTA = { ahorros: 'Ahorros', corriente: 'Corriente', deposito: 'Depósito electrónico' } as const satisfies Record<
  NonNullable<Compensacion['tipo_cuenta']>,
  string
>;
export const CLASES_ARL = opcionesDe({ 1: '1', 2: '2', 3: '3', 4: '4', 5: '5' }).map(({ label, value }) => ({
  label,
  value: Number(value),
}));

/** What the person's file says, for comparison. */
export interface EmpleadoEnFicha {
  nombre: string;
  cargo_texto?: string | null;
  salario?: number | null;
  arl_nivel?: string | null;
}

export interface CompensacionEmpleado {
  empleado: EmpleadoEnFicha;
  /** None was ever saved. */
  comp?: Partial<Compensacion> | null;
}

/** A record as its form shows it. A stored 0 stays 0. */
export function formaCompensacion({ comp }: Pick<CompensacionEmpleado, 'comp'>): Compensacion {
  return {
    modo: comp?.modo || 'fijo',
    salario: comp?.salario ?? null,
    neto_acordado: comp?.neto_acordado ?? null,
    bonificacion: comp?.bonificacion ?? null,
    rodamiento: comp?.rodamiento ?? null,
    auxilio: comp?.auxilio || 'auto',
    arl_clase: comp?.arl_clase ?? null,
    banco: comp?.banco || '',
    tipo_cuenta: comp?.tipo_cuenta || null,
    numero_cuenta: comp?.numero_cuenta || '',
  };
}
