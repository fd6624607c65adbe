import { MESES_COMPLETOS } from '@core/days/days';

/** A payroll run of the outside payroll application, loaded as one spreadsheet. */
export interface LoteNomina {
  _id: string;
  empresa_nombre: string;
  empresa_nit: string;
  numero: string;
  /** Calendar days. */
  periodo_inicio: string | null;
  periodo_fin: string | null;
  periodo_label: string;
  sede_centro_costo_id?: string | null;
  sede_label?: string | null;
  /** How many payslips it has, and how many of them belong to somebody registered here. */
  total_registros: number;
  vinculados: number;
  created_at?: string;
}

/** A line of a payslip. */
export interface ConceptoNomina {
  etiqueta: string;
  valor: number | null;
}

/** One person's payslip. Its totals are those of the run, until somebody corrects it here. */
export interface RegistroNomina {
  _id: string;
  /** None: nobody registered here has this document number. */
  employee_id?: string | null;
  cedula: string;
  nombre: string;
  cargo: string;
  dias_trabajados: string;
  sueldo_basico: number;
  devengados: ConceptoNomina[];
  deducciones: ConceptoNomina[];
  total_devengado: number;
  total_descuentos: number;
  neto_a_pagar: number;
}

const numberOf = (value: unknown): number => {
  const number = typeof value === 'string' && /^\s*-?\d+(\.\d+)?\s*$/.test(value) ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : 0;
};

/** "$ 1.234.567", as payslips write money: what is no number is nothing. */
export function formatPesos(value: unknown): string {
  const digits = String(Math.round(numberOf(value)) || 0);
  return `$ ${digits.replace(/\B(?=(\d{3})+$)/g, '.')}`;
}

/** Days as K42 writes them, "15,50" as "15.5": what is no number stays as it is. */
export function parseCantidad(value: string): string {
  const text = value.trim();
  const number = text ? Number(text.replace(/,/g, '.')) : NaN;
  return Number.isFinite(number) ? String(Math.round(number * 100) / 100) : text;
}

export function formatCantidad(value: string | number | null | undefined): string {
  return parseCantidad(String(value ?? '')) || '—';
}

export const sum = (conceptos: readonly ConceptoNomina[]): number => conceptos.reduce((total, { valor }) => total + numberOf(valor), 0);

/** What a corrected payslip comes to: the sums of its lines, whatever the run said. */
export function totalesDe({
  devengados,
  deducciones,
}: Pick<RegistroNomina, 'devengados' | 'deducciones'>): Pick<RegistroNomina, 'total_devengado' | 'total_descuentos' | 'neto_a_pagar'> {
  const [total_devengado, total_descuentos] = [sum(devengados), sum(deducciones)];
  return { total_devengado, total_descuentos, neto_a_pagar: total_devengado - total_descuentos };
}

/** "Febrero 2024"; of a month that doesn't exist, just the year. */
export function periodoLabel(anio: string, mes: string): string {
  const nombre = MESES_COMPLETOS[Number(mes) - 1];
  return nombre ? `${nombre.charAt(0).toUpperCase()}${nombre.slice(1)} ${anio}` : anio;
}

/** 16/02/2024, or nothing: the same day in every time zone. */
const diaDeNomina = (day: string | null | undefined): string => day?.slice(0, 10).split('-').reverse().join('/') ?? '';

/** Both days of the period with a word between them, once both are known. */
export const periodoDeNomina = (
  { periodo_inicio, periodo_fin }: Pick<LoteNomina, 'periodo_inicio' | 'periodo_fin'>,
  entre: string,
): string => (periodo_inicio && periodo_fin ? diaDeNomina(periodo_inicio) + entre + diaDeNomina(periodo_fin) : '');
