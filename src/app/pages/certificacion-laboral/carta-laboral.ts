import { sumOf } from '@core/names/words';
import type { Empleado } from '@company/empleado';
import { instantOf } from '@core/days/days';
import { fullNameOf, idOf, Ref } from '@core/names/references';

/** An employment letter that was issued, and can be verified by its code. */
export interface CartaLaboral {
  _id: string;
  employee_id?: Ref<Pick<Empleado, '_id' | 'nombres' | 'apellidos'>>;
  /** The person's data as the letter states them. */
  snapshot_datos?: { nombre_completo?: string | null } | null;
  dirigida_a?: string | null;
  fecha?: string | null;
  created_at?: string;
  codigo_validacion?: string | null;
  /** How often outsiders have looked its code up. */
  validaciones_count?: number;
  pdf_url?: string | null;
}

/** What a letter is made from. */
export interface SolicitudCarta {
  employee_id: string | null;
  dirigida_a: string;
  salario_visible: boolean;
  valor_horas_extras: number;
  incluye_auxilio_transporte: boolean;
  valor_auxilio_transporte: number;
}

export const empleadoDeCarta = ({ employee_id, snapshot_datos }: CartaLaboral): string =>
  fullNameOf(employee_id, '') || snapshot_datos?.nombre_completo || '';

/** The figures of the page: this month's letters with their validations, and all of them. */
export function cifrasDeCartas(cartas: readonly CartaLaboral[], now = new Date()) {
  const monthStart = new Date(now.getFullYear(), now.getMonth(), 1);
  const delMes = cartas.filter(({ created_at }) => (instantOf(created_at)?.getTime() ?? 0) >= monthStart.getTime());
  return {
    mes: delMes.length,
    validaciones: sumOf(delMes.map(({ validaciones_count }) => validaciones_count)),
    empleados: new Set(cartas.flatMap(({ employee_id }) => idOf(employee_id) ?? [])).size,
    total: cartas.length,
  };
}
