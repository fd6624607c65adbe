/*
 * Shared rules for months written as year and month, such as "2026-09": reading one from a
 * request, naming it, and refusing those that are closed or still to come. The checks return
 * nothing when all is well and throw otherwise.
 */
import { monthInColombia } from '@core/days/colombia';
import { MESES_COMPLETOS } from '@core/days/days';
import type { Company } from '../../company/company';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

/** diciembre 2026 */
export const nombreMes = (periodo: string): string => `${MESES_COMPLETOS[Number(periodo.slice(5)) - 1] ?? ''} ${periodo.slice(0, 4)}`;

export function periodoDe(value: unknown): string {
  const periodo = textOf(value);
  if (!/^20\d\d-(0[1-9]|1[0-2])$/.test(periodo)) throw refuse(400, 'Escoja un mes.', { code: 'validation' });
  return periodo;
}

/** A month that has been paid takes no more entries. */
export function abierto({ mesesLiquidados }: Company, periodo: string): void {
  // A month without a record passes too, as does one settled but not closed.
  if (mesesLiquidados.get(periodo)?.estado !== 'cerrado') return;
  throw refuse(409, `${capital(nombreMes(periodo))} ya está cerrado. Ábralo de nuevo para cambiar sus novedades.`, { code: 'cerrado' });
}

export function yaEmpezo(periodo: string): void {
  // Comparing text works because the year comes first and months have two digits: "2026-09" sorts
  // before "2026-10".
  if (periodo <= monthInColombia()) return;
  throw refuse(409, `${capital(nombreMes(periodo))} todavía no empieza.`, { code: 'futuro' });
}

export const capital = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);
