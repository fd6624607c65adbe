import type { Empleado } from '@company/empleado';
import { todayInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import type { SaldoVacaciones } from '@pages/fechas/vacaciones/saldo-vacaciones';
import { AusenciaGuardada, diaDe, diasDe, diasHabiles, mediodia, periodoDe } from '../../company/ausencias';
import type { Company } from '../../company/company';
import { agrupar, sumaDias } from '../../company/turnos';
import { antiguedadDesde } from '../../company/vinculos';
import { personaDe } from '../ausencias/persona';

const centesimas = (value: number): number => Math.round(value * 100) / 100;

/** Between two days by the commercial year, in which every month has 30: a year of service is 360 of them. */
export function diasServicio(desde: string, hasta: string): number {
  const [from, to] = [desde, hasta].map((dia) => {
    const [year = 0, month = 0, day = 0] = dia.split('-').map(Number);
    return year * 360 + month * 30 + Math.min(day, 30);
  });
  return Math.max(0, (to ?? 0) - (from ?? 0));
}

/** Fifteen days for each year. */
const causados = (servicio: number): number => centesimas(servicio / 24);

/** What a period takes from a balance that counts from this day on: of one that began before, the rest of it. */
function tomados(vacacion: AusenciaGuardada, desde: string): number {
  const periodo = periodoDe(vacacion);
  if (!periodo || periodo.hasta < desde) return 0;
  const dias = diasDe(vacacion);
  return periodo.desde >= desde ? dias : Math.min(dias, diasHabiles({ desde, hasta: periodo.hasta }));
}

/** The balances of these people. */
export function saldosDe(company: Company, empleados: readonly Empleado[]): SaldoVacaciones[] {
  const hoy = todayInColombia();
  const aprobadas = <T extends { estado: string }>(list: readonly T[]): T[] => list.filter(({ estado }) => estado === 'aprobada');
  const deQuien = ({ employee_id }: { employee_id: string }): string => employee_id;
  const disfrutadas = agrupar(aprobadas(company.ausencias.filter(({ tipo }) => tipo === 'vacaciones')), deQuien);
  const pagadas = agrupar(aprobadas(company.vacacionesPagadas.all()), deQuien);
  const sum = (dias: readonly number[]): number => centesimas(dias.reduce((total, uno) => total + uno, 0));

  return empleados.map((empleado) => {
    const { _id, estado } = empleado;
    const ingreso = antiguedadDesde(company, empleado);
    const ultimo = company.cortesVacaciones.get(_id);
    // One from before an exit was settled with it.
    const corte = ultimo && ultimo.fecha >= (ingreso ?? '') ? ultimo : undefined;
    // What was taken up to the cut-off is in its balance already.
    const base = corte?.fecha ?? ingreso ?? hoy;
    const desde = corte ? sumaDias(corte.fecha, 1) : base;
    const [suyas, pagos] = [disfrutadas.get(_id) ?? [], pagadas.get(_id) ?? []];

    const dias_servicio = diasServicio(base, hoy);
    const dias_acumulados = causados(dias_servicio);
    const compensados_desde_base = sum(pagos.filter((pago) => diaDe(pago.fecha_inicio) >= desde).map(({ dias }) => dias));
    const tomados_desde_base = sum([...suyas.map((vacacion) => tomados(vacacion, desde)), compensados_desde_base]);
    const inicios = suyas.flatMap((vacacion) => periodoDe(vacacion)?.desde ?? []).filter((dia) => dia <= hoy);
    return {
      _id,
      ...personaDe(company, _id),
      estado,
      // A renewed contract is no new beginning.
      fecha_ingreso: ingreso && mediodia(ingreso),
      dias_disponibles: centesimas((corte?.saldo ?? 0) + dias_acumulados - tomados_desde_base),
      ultima_vacacion: inicios.length ? `${inicios.sort().at(-1) ?? ''}T17:00:00.000Z` : null,
      corte_fecha: corte?.fecha ?? null,
      corte_saldo: corte?.saldo ?? null,
      corte_nota: corte?.nota ?? null,
      corte_por_nombre: corte?.por_nombre ?? null,
      corte_en: corte?.en ?? null,
      causacion_desde: corte?.fecha ?? ingreso,
      dias_servicio,
      dias_acumulados,
      tomados_desde_base,
      compensados_desde_base,
      dias_tomados: sum([...suyas.map(diasDe), ...pagos.map(({ dias }) => dias)]),
    };
  });
}

/** The contract under which somebody works at the moment. */
export const contratoVigente = ({ contratos }: Company, employee_id: string) =>
  contratos.find((contrato) => idOf(contrato.employee_id) === employee_id && !contrato.fecha_retiro);
