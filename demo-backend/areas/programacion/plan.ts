import { monthInColombia, todayInColombia } from '@core/days/colombia';
import { MESES_COMPLETOS } from '@core/days/days';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { fullNameOf } from '@core/names/references';
import type { ResultadoGeneracion } from '@pages/programacion/programacion';
import type { Company } from '../../company/company';
import { cuadrillas, NovedadesDe, NovedadPersona, novedades, SISTEMA } from '../../company/programacion';
import {
  Agenda,
  choque,
  diasDelMes,
  esValido,
  horaActual,
  inicioDe,
  lugarDe,
  mesSiguiente,
  programar,
  TurnoProgramado,
  turnosContratados,
} from '../../company/turnos';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { refuse } from '../../core/refusal';

/** A shift as it stands: whoever is absent or retired by now doesn't do it. */
export interface TurnoVigente extends TurnoProgramado {
  /** Why nobody does it, where it is somebody's absence, and whose. */
  falta?: NovedadPersona & { employee_id: string };
}

export interface PlanActual {
  turnos: readonly TurnoVigente[];
  agenda: Agenda;
  novedad: NovedadesDe;
}

export const nombrePersona = ({ empleados }: Company, id: string): string => capitalizePersonName(fullNameOf(empleados.get(id)));
export const nombrePuesto = ({ unidades }: Company, id: string): string => capitalizeUnitName(unidades.get(id)?.nombre ?? '—');
export const quien = ({ employee }: SignedIn): string => capitalizePersonName(fullNameOf(employee));

/** diciembre de 2026 */
export const nombreMes = (periodo: string): string => `${MESES_COMPLETOS[Number(periodo.slice(5)) - 1] ?? ''} de ${periodo.slice(0, 4)}`;

/** The month that was asked for, or this one. */
export function periodoDe(value: unknown): string {
  const periodo = value === undefined || value === '' ? monthInColombia() : value;
  if (typeof periodo !== 'string' || !/^20\d\d-(0[1-9]|1[0-2])$/.test(periodo)) throw refuse(400, 'Escoja un mes.', { code: 'validation' });
  return periodo;
}

/** Everything is counted from this, so that no two screens differ. */
export function planActual(company: Company): PlanActual {
  adelantarMes(company);
  const novedad = novedades(company);
  const turnos = company.turnos.all().map((turno): TurnoVigente => {
    const suyo = turno.employee_id ?? turno.titular_id;
    const nov = suyo ? novedad(suyo, turno.fecha) : undefined;
    return suyo && nov ? { ...turno, employee_id: null, falta: { ...nov, employee_id: suyo } } : turno;
  });
  return { turnos, agenda: new Agenda(turnos), novedad };
}

/** From its day on, next month is there as a draft: gaps don't end with the month. */
function adelantarMes(company: Company): void {
  const hoy = todayInColombia();
  const siguiente = mesSiguiente(hoy.slice(0, 7));
  const dia = company.ajustesTurnos.get('turnos')?.dia_generar ?? 20;
  if (Number(hoy.slice(8)) < dia || company.mesesTurnos.get(siguiente)?.completo) return;
  generarMes(company, siguiente);
  anotar(company, siguiente, SISTEMA, 'Generó el mes.');
}

/** At a closed site nobody stands any more, whatever was contracted. */
export const enServicio = ({ unidades }: Company, un_id: string): boolean => unidades.get(un_id)?.estado === 'activa';

/** What was arranged by hand waits while its site is closed, and comes back with it where its person is still free. */
function reanudar({ turnos, turnosEnPausa }: Company, periodo: string, un_id: string): void {
  for (const turno of turnosEnPausa.filter((one) => one.un_id === un_id && one.fecha.startsWith(periodo))) {
    turnosEnPausa.remove(turno._id);
    const suyos = turnos.filter(({ employee_id }) => !!employee_id && employee_id === turno.employee_id);
    if (inicioDe(turno) > horaActual()) turnos.put(choque(turno, suyos) === 'ocupado' ? { ...turno, employee_id: null } : turno);
  }
}

/**
 * Makes the month of all posts, or of one, out of contracts and crews. What has begun, was added or was assigned by
 * hand stays as it is, as long as the client has the service.
 */
export function generarMes(company: Company, periodo: string, un_id?: string): void {
  const { puestosProgramados, personasTurnos, mesesTurnos, turnos, turnosEnPausa } = company;
  const ahora = horaActual();
  const elegidos = puestosProgramados.filter((puesto) => esValido(puesto) && (!un_id || puesto._id === un_id));
  const puestos = elegidos.filter(({ _id }) => enServicio(company, _id));
  const ids = new Set([...elegidos.map(({ _id }) => _id), un_id]);
  for (const { _id } of puestos) reanudar(company, periodo, _id);
  const contratado = ({ un_id: id, ...turno }: TurnoProgramado): boolean => {
    const config = puestosProgramados.get(id);
    return (
      !!config &&
      esValido(config) &&
      turnosContratados(config, turno.fecha).some((one) => lugarDe({ un_id: id, ...one }) === lugarDe({ un_id: id, ...turno }))
    );
  };
  /** Whoever has such a shift on the screen finds it again: it keeps its identifier. */
  const conocidos = new Map<string, string>();
  for (const turno of turnos.all()) {
    if (!turno.fecha.startsWith(periodo) || !ids.has(turno.un_id) || inicioDe(turno) <= ahora) continue;
    const deMano = !!turno.adicional || (!!turno.a_mano && contratado(turno));
    if (deMano && enServicio(company, turno.un_id)) continue;
    turnos.remove(turno._id);
    if (deMano) turnosEnPausa.put(turno);
    else conocidos.set(lugarDe(turno), turno._id);
  }
  const novedad = novedades(company);
  const nuevos = programar({
    ...cuadrillas(puestos, personasTurnos.all()),
    dias: diasDelMes(periodo),
    quedan: turnos.all(),
    ahora,
    trabaja: (employee_id, fecha) => !novedad(employee_id, fecha),
    id: (turno) => conocidos.get(lugarDe(turno)) ?? newId(),
  });
  for (const turno of nuevos) turnos.put(turno);
  const mes = mesesTurnos.get(periodo) ?? { _id: periodo, estado: 'borrador', puestos: [], completo: false, historial: [] };
  mesesTurnos.put({ ...mes, completo: mes.completo || !un_id, puestos: [...new Set([...mes.puestos, ...puestos.map(({ _id }) => _id)])] });
}

/** A post's months from this one on, so that the plan doesn't break off at the end of the month. */
export function generarPuesto(company: Company, un_id: string, periodo: string): void {
  const despues = company.mesesTurnos.filter(({ _id }) => _id > periodo).map(({ _id }) => _id);
  for (const mes of [periodo, ...despues.sort()]) if (mes >= monthInColombia()) generarMes(company, mes, un_id);
}

export function anotar({ mesesTurnos }: Company, periodo: string, por: string, texto: string): void {
  const mes = mesesTurnos.get(periodo);
  if (mes) mesesTurnos.update(periodo, { historial: [{ at: new Date().toISOString(), por, texto }, ...mes.historial] });
}

export interface Cuenta extends Omit<ResultadoGeneracion, 'puestos'> {
  novedades: number;
}

export function contar(turnos: readonly TurnoVigente[]): Cuenta {
  const cubiertos = turnos.filter(({ employee_id }) => employee_id).length;
  const porNovedad = turnos.filter(({ employee_id, falta }) => !employee_id && falta).length;
  return { turnos: turnos.length, cubiertos, sin_cubrir: turnos.length - cubiertos, novedades: porNovedad };
}
