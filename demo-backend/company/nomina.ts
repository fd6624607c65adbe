/*
 * Makes up payroll runs for the seven months before the current one, for the first two cost
 * centres, and the payslips that belong to them. Months are worked out first, then a run for each
 * month and seat, and runs dated later than now are dropped. Payslips are derived from the runs
 * that remain and from the active employees of a seat, and point back to their run through
 * lote_id. Ids and amounts are drawn from one Chance, so the order of the draws matters to the
 * values that come out.
 */
import { monthInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import { ConceptoNomina, LoteNomina, periodoLabel, RegistroNomina, totalesDe } from '@pages/nomina/desprendible';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { NIT } from './nit';
import { AUXILIO_TRANSPORTE, SMMLV } from './salario-minimo';
import { diasDelMes, sumaDias } from './turnos';

/** Whose a payslip is, and how many a run has, is told by the records of the moment. */
export type LoteGuardado = Omit<LoteNomina, 'total_registros' | 'vinculados'>;
export type RegistroGuardado = Omit<RegistroNomina, 'employee_id'> & { lote_id: string };

/** The payslips that came from K42. */
export interface Nomina {
  lotesNomina: Collection<LoteGuardado>;
  registrosNomina: Collection<RegistroGuardado>;
}

const MESES = 7;

/** The last months' runs, two seats each: the newest first. */
export function seedNomina({ now, empleados, centrosCosto, cargos }: Around): Nomina {
  const chance = new Chance('nomina');
  const sedes = centrosCosto.all().slice(0, 2);
  // Each step goes to the day before the first of the last month found. In March 2025 that is
  // 2025-02-28, cut to "2025-02", then "2025-01", then "2024-12"; the current month itself is not
  // in the list.
  const meses = Array.from({ length: MESES }).reduce<string[]>(
    (list) => [...list, sumaDias(`${list.at(-1) ?? monthInColombia(now.getTime())}-01`, -1).slice(0, 7)],
    [],
  );
  // With two seats the newest month gets numbers 212 and 213, the one before it 210 and 211, so
  // numbers rise with time although the list runs backwards.
  const hechos = meses.flatMap((periodo, mes) =>
    sedes.map((sede, lugar): LoteGuardado => {
      const dias = diasDelMes(periodo);
      return {
        _id: chance.id(),
        empresa_nombre: 'MAROVIA LTDA',
        empresa_nit: NIT,
        numero: String(212 - mes * sedes.length + lugar),
        periodo_inicio: dias[0] ?? null,
        periodo_fin: dias.at(-1) ?? null,
        periodo_label: periodoLabel(periodo.slice(0, 4), periodo.slice(5)),
        // Before there was a choice of seats, none was stored.
        ...(mes < MESES - 1 && { sede_centro_costo_id: sede._id, sede_label: sede.label }),
        created_at: `${sumaDias(dias.at(-1) ?? '', 2)}T14:${20 + lugar * 17}:00.000Z`,
      };
    }),
  );
  // A month's runs come on the second day of the next one.
  const lotes = hechos.filter(({ created_at }) => (created_at ?? '') <= now.toISOString());

  // Rounding happens line by line, and totalesDe is given the rounded lines, so the totals rest on
  // the amounts that the payslip shows.
  const linea = (etiqueta: string, valor: number): ConceptoNomina => ({ etiqueta, valor: Math.round(valor) });
  const registrosDe = ({ _id: lote_id }: LoteGuardado, index: number): RegistroGuardado[] => {
    const sede = sedes[index % sedes.length]?._id;
    const gente = empleados.filter(({ estado, centro_costo_ciudad }) => estado === 'activo' && idOf(centro_costo_ciudad) === sede);
    return gente.slice(0, 90).map((empleado, place) => {
      const sueldo = empleado.salario ?? SMMLV;
      const dias = chance.percent(88) ? 30 : chance.whole(12, 29);
      // A month counts as 30 days whatever its length: a salary of 1,500,000 with 20 days worked
      // gives 1,000,000.
      const basico = (sueldo * dias) / 30;
      const recargos = chance.percent(60) ? chance.whole(40, 420) * 1000 : 0;
      // The transport allowance depends on the full monthly salary, not on the days worked, and a
      // salary of exactly twice SMMLV still gets it.
      const devengados = [
        linea('SUELDO BASICO', basico),
        ...(sueldo <= 2 * SMMLV ? [linea('AUXILIO DE TRANSPORTE', (AUXILIO_TRANSPORTE * dias) / 30)] : []),
        ...(recargos ? [linea('RECARGOS NOCTURNOS', recargos * 0.6), linea('HORAS EXTRA', recargos * 0.4)] : []),
      ];
      // Health and pension are taken from basic pay plus surcharges, without the transport
      // allowance: 1,000,000 and 100,000 give 44,000 for each.
      const deducciones = [
        linea('SALUD 4%', (basico + recargos) * 0.04),
        linea('PENSION 4%', (basico + recargos) * 0.04),
        ...(chance.percent(12) ? [linea('LIBRANZA COOPERATIVA', chance.whole(8, 30) * 10_000)] : []),
      ];
      return {
        _id: chance.id(),
        lote_id,
        // Some numbers were typed wrong in K42: they are nobody's here.
        cedula: place % 41 === 17 && index % 3 === 0 ? `${empleado.cedula}0` : empleado.cedula,
        nombre: `${empleado.apellidos} ${empleado.nombres}`,
        cargo: cargos.get(idOf(empleado.cargo_id) ?? '')?.nombre ?? (empleado.cargo_texto ?? '').toUpperCase(),
        dias_trabajados: String(dias),
        sueldo_basico: Math.round(basico),
        devengados,
        deducciones,
        ...totalesDe({ devengados, deducciones }),
      };
    });
  };
  return { lotesNomina: new Collection(lotes), registrosNomina: new Collection(() => lotes.flatMap(registrosDe)) };
}
