import type { Empleado } from '@company/empleado';
import { diaDe } from './ausencias';
import type { Company } from './company';
import type { Employees } from './employees';
import { sumaDias } from './turnos';

/** Days on which somebody works here under one contract (YYYY-MM-DD, both included). */
export interface Vinculo {
  desde: string;
  hasta: string;
  salario: number | null;
}

const NUNCA = '0000-00-00';
const SIEMPRE = '9999-12-31';

/**
 * When somebody works here, by the contracts and not by what the file says today: whoever changed contract, or left and
 * came back, has several periods. An open one ends on the day before the person was made inactive, or retired on a pension.
 */
export function vinculosDe({ inactividades }: Pick<Employees, 'inactividades'>, empleado: Empleado): Vinculo[] {
  const { _id, estado, contratos, fecha_ingreso, fecha_terminacion, salario } = empleado;
  const inactivo = inactividades.get(_id)?.desde;
  const abierto = estado === 'activo' ? SIEMPRE : inactivo ? sumaDias(inactivo, -1) : NUNCA;
  const periodos = contratos?.length ? contratos : [{ fecha_ingreso, fecha_retiro: fecha_terminacion, salario }];
  return periodos.map((uno) => ({
    desde: uno.fecha_ingreso ? diaDe(uno.fecha_ingreso) : NUNCA,
    hasta: uno.fecha_retiro ? diaDe(uno.fecha_retiro) : abierto,
    salario: uno.salario ?? null,
  }));
}

/** The contract of a day; where two overlap, the one that began later. */
export const vinculoEn = (vinculos: readonly Vinculo[], fecha: string): Vinculo | undefined =>
  vinculos.filter(({ desde, hasta }) => desde <= fecha && fecha <= hasta).sort((a, b) => b.desde.localeCompare(a.desde))[0];

/** Whether somebody has a contract on any day of the month (YYYY-MM). */
export const trabajaEn = (company: Pick<Employees, 'inactividades'>, empleado: Empleado, periodo: string): boolean =>
  vinculosDe(company, empleado).some(({ desde, hasta }) => desde <= hasta && desde.slice(0, 7) <= periodo && periodo <= hasta.slice(0, 7));

/**
 * Since when somebody has worked here without a pause: a contract that follows the one before on the next day brings no
 * new beginning, unless that one was settled by an exit.
 */
export function antiguedadDesde(company: Pick<Company, 'inactividades' | 'retiros'>, empleado: Empleado): string | null {
  const vinculos = vinculosDe(company, empleado).sort((a, b) => b.desde.localeCompare(a.desde));
  const salidas = company.retiros
    .filter(({ employee_id, estado }) => employee_id === empleado._id && estado === 'cerrado')
    .map(({ fecha_retiro }) => fecha_retiro);
  let desde = vinculos[0]?.desde ?? NUNCA;
  // Created already, and the first contract is still to come.
  if (desde === NUNCA) return null;
  for (const { desde: antes, hasta } of vinculos) if (sumaDias(desde, -1) <= hasta && !salidas.includes(hasta)) desde = antes;
  return desde;
}
