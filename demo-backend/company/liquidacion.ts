import { monthInColombia } from '@core/days/colombia';
import type { ConfigLiquidacion } from '@pages/liquidacion-nomina/config-liquidacion';
import type { Compensacion, DescuentoNomina, NovedadNomina } from '@pages/liquidacion-nomina/entradas';
import { Collection } from '../core/collection';
import { Cobro, cobrosDe, liquidarMes, PersonaLiquidada } from './calculo-nomina';
import { Chance } from './chance';
import type { Around, Company } from './company';
import { NIT } from './nit';
import { sumaDias } from './turnos';

/** What each answer takes from the person's file. */
type DelEmpleado = 'nombre' | 'cedula';
export type NovedadGuardada = Omit<NovedadNomina, DelEmpleado>;
/** What was taken so far stays known when the total is corrected, or emptied and typed again: the balance comes of both. */
export type DescuentoGuardado = Omit<DescuentoNomina, DelEmpleado | 'saldo'> & { pagado: number };

/** What is left; nothing without a total. */
export const saldoDe = ({ valor_total, pagado }: Pick<DescuentoGuardado, 'valor_total' | 'pagado'>): number | null =>
  typeof valor_total === 'number' ? Math.max(0, valor_total - pagado) : null;

/** With the employee's identifier. */
export type CompensacionGuardada = Partial<Compensacion> & { _id: string };
/** The newest under `AJUSTES_NOMINA`, those of earlier years under the year. */
export type AjustesNomina = Omit<ConfigLiquidacion, 'smmlv_efectivo' | 'aux_efectivo'> & { _id: string; anio: number };

/** A month from its first settlement on. */
export interface MesLiquidado {
  /** YYYY-MM */
  _id: string;
  estado: 'liquidado' | 'cerrado';
  items: readonly PersonaLiquidada[];
  /** What its closing took from the loans, to be given back when it is opened again. */
  cobros: readonly Cobro[];
  historial: readonly { at: string; por: string; texto: string }[];
}

/** The company's own payroll: what goes into it, and the months that came of it. */
export interface LiquidacionNomina {
  mesesLiquidados: Collection<MesLiquidado>;
  novedadesNomina: Collection<NovedadGuardada>;
  descuentosNomina: Collection<DescuentoGuardado>;
  compensaciones: Collection<CompensacionGuardada>;
  ajustesNomina: Collection<AjustesNomina>;
}

export const AJUSTES_NOMINA = 'nomina';

const AJUSTES: Omit<AjustesNomina, 'anio'> = {
  _id: AJUSTES_NOMINA,
  smmlv: null,
  aux_transporte: null,
  aux_tope_smmlv: 2,
  salud_empleado: 4,
  pension_empleado: 4,
  fsp_desde_smmlv: 4,
  fsp_pct: 1,
  salud_empresa: 8.5,
  pension_empresa: 12,
  caja: 4,
  icbf: 3,
  sena: 2,
  tope_no_salarial_pct: 40,
  incapacidad_pct: 66.67,
  arl_clase_defecto: 4,
  arl: { 1: 0.522, 2: 1.044, 3: 2.436, 4: 4.35, 5: 6.96 },
  exonerado: true,
  empresa_nombre: 'Marovia Ltda',
  empresa_nit: NIT,
};

/** Whose it is, what it is, each month, and what is left of how much. */
const DESCUENTOS = [
  ['prestamo', 'Calamidad doméstica', 150_000, 1_200_000, 750_000],
  ['libranza', 'Cooperativa Progresemos, libranza 20418', 230_000, 5_520_000, 3_220_000],
  ['prestamo', 'Anticipo para útiles escolares', 100_000, 400_000, 100_000],
  ['embargo', 'Juzgado 3 de Familia, oficio 1187', null, null, null],
  ['otro', 'Póliza exequial', 18_000, null, null],
  ['prestamo', 'Compra de motocicleta', 250_000, 3_000_000, 1_500_000],
  ['prestamo', 'Anticipo de vacaciones', 200_000, 600_000, 0],
] as const;

const NOVEDADES = [
  ['Bono por referido', 'devengo', 120_000, false],
  ['Comisión por recaudo', 'devengo', 260_000, true],
  ['Radio dañado', 'deduccion', 90_000, undefined],
] as const;

const BANCOS = ['Banco del Valle', 'Banco Andino', 'Caja Cooperativa'];
const RRHH = 'Claudia Patricia Ospina Salazar';

export function seedLiquidacion({ now, empleados, company }: Around): LiquidacionNomina {
  const chance = new Chance('liquidacion');
  const activos = empleados.filter(({ estado }) => estado === 'activo');
  const actual = monthInColombia(now.getTime());
  const anterior = sumaDias(`${actual}-01`, -1).slice(0, 7);
  const cerrado = sumaDias(`${anterior}-01`, -1).slice(0, 7);

  const descuentos = DESCUENTOS.flatMap(([tipo, descripcion, cuota, valor_total, saldo], index): DescuentoGuardado[] => {
    const empleado = activos[12 + index * 7];
    if (!empleado) return [];
    const porcentaje = tipo === 'embargo' ? 15 : null;
    const pagado = (valor_total ?? 0) - (saldo ?? 0);
    const base = { _id: chance.id(), employee_id: empleado._id, tipo, descripcion, cuota, porcentaje, valor_total, pagado };
    return [{ ...base, activo: saldo !== 0 }];
  });
  const novedades = [actual, anterior].flatMap((periodo) =>
    NOVEDADES.flatMap(([concepto, clase, valor, salarial], index): NovedadGuardada[] => {
      const empleado = activos[9 + index * 11];
      return empleado ? [{ _id: chance.id(), employee_id: empleado._id, periodo, concepto, clase, valor, salarial }] : [];
    }),
  );
  /** Whoever stands in the plan of shifts is paid by them; some have no account yet. */
  const compensaciones = ({ personasTurnos }: Company): CompensacionGuardada[] =>
    activos
      .filter((_, index) => index % 9 !== 8)
      .map(({ _id }, index) => ({
        _id,
        modo: personasTurnos.get(_id) ? 'turnos' : 'fijo',
        auxilio: 'auto',
        neto_acordado: personasTurnos.get(_id) && index % 6 === 0 ? 2_400_000 : null,
        bonificacion: index % 14 === 3 ? 120_000 : null,
        rodamiento: index % 21 === 4 ? 300_000 : null,
        ...(index % 11 !== 10 && {
          banco: BANCOS[index % BANCOS.length],
          tipo_cuenta: index % 5 ? 'ahorros' : 'corriente',
          numero_cuenta: String(40_117_000_000 + index * 7_919),
        }),
      }));

  const meses = (): MesLiquidado[] => {
    const entrada = (periodo: string, dia: number, texto: string) => ({
      at: `${sumaDias(`${periodo}-28`, dia)}T20:10:00.000Z`,
      por: RRHH,
      texto,
    });
    /** The balances of today are those after that month was closed. */
    const antes = company.descuentosNomina
      .all()
      .map((descuento) =>
        saldoDe(descuento) === null ? descuento : { ...descuento, pagado: descuento.pagado - (descuento.cuota ?? 0), activo: true },
      );
    /** Both were settled before today, whenever somebody first looks at them. */
    const hasta = now.toISOString();
    const sabidas = company.ausencias.filter(({ fecha_solicitud, revisada_en }) => (revisada_en ?? fecha_solicitud ?? '') < hasta);
    const entonces = { ...company, ausencias: new Collection(sabidas) };
    const [viejas, nuevas] = [liquidarMes(entonces, cerrado, antes), liquidarMes(entonces, anterior)];
    return [
      {
        _id: cerrado,
        estado: 'cerrado',
        items: viejas,
        cobros: cobrosDe(viejas),
        historial: [entrada(cerrado, 3, 'Cerró el mes y publicó los desprendibles.'), entrada(cerrado, 2, 'Liquidó el mes.')],
      },
      { _id: anterior, estado: 'liquidado', items: nuevas, cobros: [], historial: [entrada(anterior, 3, 'Liquidó el mes.')] },
    ];
  };
  return {
    mesesLiquidados: new Collection(meses),
    novedadesNomina: new Collection(novedades),
    descuentosNomina: new Collection(descuentos),
    compensaciones: new Collection(() => compensaciones(company)),
    ajustesNomina: new Collection([{ ...AJUSTES, anio: Number(actual.slice(0, 4)) }]),
  };
}
