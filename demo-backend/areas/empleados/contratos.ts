import { ContratoEmpleado, contratoPrincipal, fichaLaboral, terminaAntesDeEmpezar, unidadesDe } from '@company/contrato-empleado';
import { todayInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import type { Company } from '../../company/company';
import type { DeEmpleado } from '../../company/employees';
import { sumaDias } from '../../company/turnos';
import type { Demo } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { refuse } from '../../core/refusal';
import { cuidarUltimo } from './alcance';

/** One main site, in both of its fields; no end before the start, and no reason without an end. */
export function comprobarContrato<T extends ContratoEmpleado>(contrato: T): T {
  const { fecha_ingreso, fecha_retiro, motivo_retiro } = contrato;
  const invalid = (field: string, text: string): Error => refuse(422, text, { code: 'validation_error', detail: { [field]: text } });
  if (!fecha_ingreso) throw invalid('fecha_ingreso', 'Falta la fecha de ingreso.');
  if (terminaAntesDeEmpezar(contrato)) throw invalid('fecha_retiro', 'El retiro no puede ser anterior al ingreso.');
  const un_ids = unidadesDe(contrato).map(idOf);
  return { ...contrato, un_ids, un_id: un_ids[0] ?? null, motivo_retiro: fecha_retiro ? motivo_retiro : null };
}

type Propio = DeEmpleado<ContratoEmpleado>;

const deEmpleado = ({ contratos }: Company, employee_id: string): Propio[] =>
  contratos.filter((contrato) => contrato.employee_id === employee_id);

/** The last person who may do everything stays. @param own The contracts as they would be stored. */
function cuidarUltimoContrato(company: Company, employee_id: string, own: readonly Propio[]): void {
  const stored = company.empleados.get(employee_id);
  if (stored) cuidarUltimo(company, stored, { ...stored, ...fichaLaboral(own) });
}

/** The person's file shows what the contracts say. */
function recompute(company: Company, employee_id: string): void {
  const own = deEmpleado(company, employee_id);
  company.empleados.update(employee_id, { ...fichaLaboral(own), contratos: own, un_id: contratoPrincipal(own)?.un_id ?? null });
}

/** The contract that comes with a new employee, already checked. */
export function abrirContrato(company: Company, employee_id: string, contrato: ContratoEmpleado): void {
  company.contratos.add({ ...contrato, employee_id });
  recompute(company, employee_id);
}

/**
 * The person leaves: every open contract ends, or he or she would stay active. Only the next one, which begins after
 * that day, goes on. @param fecha_retiro YYYY-MM-DD
 */
export function terminarContratos(
  company: Company,
  employee_id: string,
  { fecha_retiro, motivo_retiro }: { fecha_retiro: string; motivo_retiro: string },
): void {
  const fin = { fecha_retiro: `${fecha_retiro}T05:00:00.000Z`, motivo_retiro };
  const own = deEmpleado(company, employee_id);
  const open = own.filter((contrato) => !contrato.fecha_retiro);
  const hadBegun = (contrato: ContratoEmpleado): boolean => !terminaAntesDeEmpezar({ ...contrato, ...fin });
  // Where none had begun by then, it is the day that is wrong. All of them can end on it, or none does.
  const ended = (own.some(hadBegun) ? open.filter(hadBegun) : open).map((contrato) => comprobarContrato({ ...contrato, ...fin }));
  const left = own.map((contrato) => ended.find(({ _id }) => _id === contrato._id) ?? contrato);
  if (open.length) cuidarUltimoContrato(company, employee_id, left);
  else cuidarUltimo(company, company.empleados.need(employee_id));
  for (const contrato of ended) company.contratos.put(contrato);
  if (open.length) recompute(company, employee_id);
  else {
    anotarInactividad(company, employee_id, sumaDias(fecha_retiro, 1));
    company.empleados.update(employee_id, { estado: 'inactivo' });
  }
}

/** Inactive without an end of the contract: shifts and pay go as far as the day before. */
export function anotarInactividad({ inactividades }: Company, _id: string, desde = todayInColombia()): void {
  inactividades.put({ _id, desde });
}

export function contratosRoutes(demo: Demo): void {
  const { company } = demo;
  const { cargos, unidades, centrosCosto } = company;
  collectionRoutes<DeEmpleado<ContratoEmpleado>>(demo, {
    path: '/employees/:employee_id/contratos',
    records: company.contratos,
    references: { cargo_id: cargos, un_id: unidades, un_ids: unidades, centro_costo_ciudad: centrosCosto },
    sort: '-fecha_ingreso',
    read: 'employees.read',
    write: 'employees.update',
    check: (next) => {
      const contrato = comprobarContrato(next);
      const others = deEmpleado(company, next.employee_id).filter(({ _id }) => _id !== next._id);
      cuidarUltimoContrato(company, next.employee_id, [...others, contrato]);
      return contrato;
    },
    checkRemoval: ({ _id, employee_id }) => {
      const left = deEmpleado(company, employee_id).filter((contrato) => contrato._id !== _id);
      cuidarUltimoContrato(company, employee_id, left);
    },
    written: ({ employee_id }) => {
      recompute(company, employee_id);
      demo.auth.endLost(employee_id);
    },
  });
}
