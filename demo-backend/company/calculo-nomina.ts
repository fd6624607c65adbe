/*
 * Works out the payslips of a month from contracts, pay agreements, absences, shifts, one-off
 * entries and loans. liquidarMes groups those records by employee and cuts each contract month
 * into stretches of equal salary; liquidarPersona turns them into earnings, contributions,
 * deductions and the employer's cost. The order there matters: contributions need the full
 * earnings, and other deductions only get what the contributions leave. Nothing here writes to the
 * company: cobrosDe lists what was taken from loans, and conOtrosDias compares finished payslips
 * with the records as they stand.
 */
import { isDeepStrictEqual } from 'node:util';
import type { Empleado } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, idOf } from '@core/names/references';
import { pesos } from '@core/names/words';
import type {
  AportesEmpresa,
  ConceptoLiquidado,
  DetalleLiquidacion,
  DiasLiquidados,
  Provisiones,
} from '@pages/liquidacion-nomina/periodo-liquidacion';
import { FACTORES } from '@pages/programacion/programacion';
import { remuneradaPor } from '@shared/ausencias/ausencia';
import { sum } from '../core/sum';
import { AusenciaGuardada, ausenciasEntre, DiasFuera } from './ausencias';
import { VIGENTES } from './comercial';
import type { Company } from './company';
import { conSuPrimeraSemana, horasPagadas } from './horas-turnos';
import { AJUSTES_NOMINA, AjustesNomina, CompensacionGuardada, DescuentoGuardado, NovedadGuardada, saldoDe } from './liquidacion';
import { novedades } from './programacion';
import { delAnio } from './salario-minimo';
import { agrupar, diasDelMes, TurnoProgramado } from './turnos';
import { vinculoEn, vinculosDe } from './vinculos';

/*
 * How a month's pay comes about. It is simpler than the law, but it adds up: each line is in whole pesos, and every
 * total is the sum of its lines.
 */

interface Devengo extends ConceptoLiquidado {
  /** Counts for contributions and provisions. */
  salarial: boolean;
}

interface Deduccion extends ConceptoLiquidado {
  /** The loan from which closing the month takes it. */
  descuento_id?: string;
}

export interface PersonaLiquidada extends DetalleLiquidacion {
  /**
   * Narrowed so that a line can keep its descuento_id, which cobrosDe needs to tell loans from
   * other deductions.
   */
  deducciones: Deduccion[];
  /** Hours at each post, by which the person's cost is shared out. */
  horas: Readonly<Record<string, number>>;
}

/** What is taken from a loan. */
export interface Cobro {
  descuento_id: string;
  /**
   * What was really deducted, which can be less than the instalment when the balance or the pay
   * was too small.
   */
  valor: number;
}

type Numero = number | null | undefined;

/** The rates and amounts of the month's year: an empty one is that of the commercial area. */
export function reglas(
  { ajustesNomina, tarifas }: Pick<Company, 'ajustesNomina' | 'tarifas'>,
  periodo: string,
): { ajustes: AjustesNomina; smmlv: number; auxilio: number } {
  const anio = Number(periodo.slice(0, 4));
  const ajustes = delAnio(ajustesNomina, AJUSTES_NOMINA, (uno) => uno.anio, anio);
  const { smmlv, aux_transporte } = delAnio(tarifas, VIGENTES, ({ parametros }) => parametros.anio, anio).parametros;
  // The two fallbacks differ: a minimum wage of 0 counts as empty and gives way to the commercial
  // one, while a transport allowance of 0 is kept as a real zero.
  return { ajustes, smmlv: ajustes.smmlv || smmlv, auxilio: ajustes.aux_transporte ?? aux_transporte };
}

/**
 * A percentage in whole pesos, where an empty rate counts as 0: 4 % of 1,000,010 is 40,000.4 and
 * gives 40,000. Rounding each line here is what lets totals be plain sums.
 */
const parte = (valor: number, pct: Numero): number => Math.round((valor * (pct ?? 0)) / 100);

interface Contexto extends ReturnType<typeof reglas> {
  company: Company;
  periodo: string;
  /**
   * Length of the calendar month, the divisor for whatever is paid by the day. Functions that also
   * have a count of a person's days rename it delMes.
   */
  dias: number;
  hayTurnos: boolean;
}

/** Days of the month with the same salary: a contract that brings another one begins the next. */
interface Tramo {
  /**
   * Null when neither the pay agreement nor the contract names one; the pay is then worked out
   * with the minimum wage.
   */
  salario: number | null;
  fechas: Set<string>;
}

/** What the records say of one person's month. */
interface Mes {
  empleado: Empleado;
  comp: CompensacionGuardada | undefined;
  tramos: readonly Tramo[];
  ausencias: readonly DiasFuera[];
  /** Also those before the month, in the week in which it begins. */
  turnos: readonly TurnoProgramado[];
  novedades: readonly NovedadGuardada[];
  descuentos: readonly DescuentoGuardado[];
}

/** Everybody who had a contract in the month. */
export function liquidarMes(
  company: Company,
  periodo: string,
  descuentos: readonly DescuentoGuardado[] = company.descuentosNomina.all(),
): PersonaLiquidada[] {
  const dias = diasDelMes(periodo);
  const [desde = '', hasta = ''] = [dias[0], dias.at(-1)];
  // Shifts on days when the person is absent are dropped before grouping, so they bring neither
  // pay nor hours at a post.
  const ausente = novedades(company);
  const turnos = agrupar(
    conSuPrimeraSemana(company.turnos.all(), periodo).filter(({ fecha, employee_id }) => !!employee_id && !ausente(employee_id, fecha)),
    ({ employee_id }) => employee_id,
  );
  const ausencias = agrupar(ausenciasEntre(company, desde, hasta), ({ ausencia }) => ausencia.employee_id);
  const delMes = agrupar(
    company.novedadesNomina.filter((novedad) => novedad.periodo === periodo),
    ({ employee_id }) => employee_id,
  );
  const activos = agrupar(
    descuentos.filter(({ activo }) => activo),
    ({ employee_id }) => employee_id,
  );
  const contexto = { ...reglas(company, periodo), company, periodo, dias: dias.length, hayTurnos: !!company.mesesTurnos.get(periodo) };

  // Somebody without a single contract day in the month gets no payslip at all, not an empty one.
  return company.empleados.all().flatMap((empleado) => {
    const { _id } = empleado;
    const comp = company.compensaciones.get(_id);
    const tramos = tramosDe(company, empleado, comp, dias);
    if (!tramos.length) return [];
    const mes: Mes = {
      empleado,
      comp,
      tramos,
      ausencias: ausencias.get(_id) ?? [],
      turnos: turnos.get(_id) ?? [],
      novedades: delMes.get(_id) ?? [],
      descuentos: activos.get(_id) ?? [],
    };
    return [liquidarPersona(mes, contexto)];
  });
}

function tramosDe(company: Company, empleado: Empleado, comp: CompensacionGuardada | undefined, dias: readonly string[]): Tramo[] {
  const vinculos = vinculosDe(company, empleado);
  const tramos: Tramo[] = [];
  // Relies on the days coming in order, since only the latest stretch is compared. With 1,500,000
  // until the 10th and 1,800,000 from the 11th, a 30-day month gives stretches of 10 and 20 days.
  // Days without a contract are skipped, and a gap between equal salaries doesn't split the
  // stretch.
  for (const fecha of dias) {
    const vinculo = vinculoEn(vinculos, fecha);
    if (!vinculo) continue;
    // The salary of the pay agreement goes before that of every contract, so where it is set the
    // month is a single stretch.
    const salario = comp?.salario || vinculo.salario;
    const tramo = tramos.at(-1);
    if (tramo?.salario === salario) tramo.fechas.add(fecha);
    else tramos.push({ salario, fechas: new Set([fecha]) });
  }
  return tramos;
}

interface DiasPagados extends DiasLiquidados {
  /** Of the sick leave: paid whole, because the work caused it. */
  laborales: number;
  /** Leaves that are paid like work. */
  remunerados: number;
}

/** Where nobody said it, the kind of absence does. */
function sePaga({ tipo, subtipo, remunerada }: AusenciaGuardada): boolean {
  // An explicit answer on the absence wins, true or false; null and undefined fall through to the
  // rules by kind.
  if (typeof remunerada === 'boolean') return remunerada;
  const esCastigo = tipo === 'suspension' || (tipo === 'sancion' && subtipo !== 'amonestacion');
  // Only a clear false from remuneradaPor means unpaid; a subtype for which it gives anything else
  // is paid, unless it is a punishment.
  return !esCastigo && remuneradaPor(subtipo) !== false;
}

/** A day counts once, whatever lies on it: first the sick leave, then vacations, then what isn't paid. */
function contarDias({ fechas }: Pick<Tramo, 'fechas'>, { ausencias }: Pick<Mes, 'ausencias'>): DiasPagados {
  // The order is the priority: a day's class is kept as an index into this list and the lowest
  // wins. A day with both vacations (2) and sick leave (0) ends as 0. Moving an entry changes who
  // wins and breaks the numbers used below.
  const clases = ['incapacidad', 'laborales', 'vacaciones', 'no_remunerados', 'remunerados'] as const;
  const porDia = new Map<string, number>();
  for (const { ausencia, desde, hasta } of ausencias) {
    const { tipo, subtipo } = ausencia;
    const laboral = subtipo === 'accidente_laboral' || subtipo === 'enfermedad_laboral';
    const sinPago = !sePaga(ausencia);
    const clase = tipo === 'incapacidad' ? (laboral ? 1 : 0) : tipo === 'vacaciones' ? 2 : sinPago ? 3 : 4;
    // Both ends of the absence count, and the dates are compared as text. Days outside the given
    // set are ignored, so an absence that runs over two stretches is split between them.
    for (const dia of fechas) if (desde <= dia && dia <= hasta) porDia.set(dia, Math.min(clase, porDia.get(dia) ?? clase));
  }
  const cuantos = (clase: (typeof clases)[number]): number => [...porDia.values()].filter((one) => clases[one] === clase).length;
  const [laborales, vacaciones, no_remunerados] = [cuantos('laborales'), cuantos('vacaciones'), cuantos('no_remunerados')];
  const incapacidad = cuantos('incapacidad') + laborales;
  const vigentes = fechas.size;
  // Paid leave stays inside trabajados, and laborales inside incapacidad, so neither may be added
  // again. With 30 days under contract, 3 sick, 5 of vacations and 2 unpaid, 20 count as worked,
  // whatever paid leave is among them.
  return {
    vigentes,
    incapacidad,
    laborales,
    vacaciones,
    no_remunerados,
    remunerados: cuantos('remunerados'),
    trabajados: vigentes - incapacidad - vacaciones - no_remunerados,
  };
}

/** The hours of the shifts: the ordinary ones up to the salary, and what goes beyond them by its kind. */
function porTurnos({ turnos }: Mes, { fechas }: Tramo, remunerados: number, salario: number, { company, dias }: Contexto): Devengo[] {
  const ajustes = company.ajustesTurnos.need('turnos');
  // Says which shifts belong to this stretch. The others are still handed to horasPagadas together
  // with this test, while additional shifts are filtered here directly.
  const sePaga = ({ fecha }: TurnoProgramado): boolean => fechas.has(fecha);
  const adicionales = turnos.filter((turno) => turno.adicional && sePaga(turno)).length;
  const { horas, extra, detalle } = horasPagadas(
    turnos.filter(({ adicional }) => !adicional),
    ajustes,
    sePaga,
  );
  const ordinarias = horas - extra;
  const delMes = (ajustes.jornada_semanal * dias) / 7;
  // An hour's worth for surcharges: with a week of 44 hours, 1,760,000 / 220 is 8,000. delMes
  // above is another measure, the ordinary hours that earn the full salary: 44 × 30 / 7, about
  // 188.6 in a month of 30 days.
  const hora = salario / (ajustes.jornada_semanal * 5);
  const linea = (concepto: string, cantidad: number, valor: number): Devengo => ({
    concepto,
    cantidad,
    salarial: true,
    valor: Math.round(valor),
  });
  // Ordinary hours beyond delMes add nothing to the salary line, and fewer reduce it in
  // proportion. Paid leave needs its own line because shifts on absent days were removed.
  return [
    linea('Sueldo por turnos', ordinarias, salario * Math.min(1, ordinarias / delMes)),
    linea('Licencias remuneradas', remunerados, (salario * remunerados) / dias),
    ...Object.entries(detalle).map(([clave, cantidad]) =>
      linea(FACTORES[clave as keyof typeof FACTORES], cantidad, cantidad * ajustes.factores[clave as keyof typeof FACTORES] * hora),
    ),
    linea('Turnos adicionales', adicionales, adicionales * ajustes.valor_turno_adicional),
  ];
}

/** What contributions are worked out from: the salary, and of the rest what exceeds its share. */
function ibcDe(devengados: readonly Devengo[], dias: DiasPagados, { ajustes, smmlv, dias: delMes }: Contexto): number {
  // The transport allowance is recognised by its concept text, so the line must be made with the
  // same constant.
  const contables = devengados.filter(({ concepto }) => concepto !== AUXILIO);
  const [todo, salarial] = [sum(contables, ({ valor }) => valor), sum(contables, (uno) => (uno.salarial ? uno.valor : 0))];
  // Has to come before the minimum below, which would otherwise charge contributions to somebody
  // who earned nothing.
  if (!todo) return 0;
  // Non-salary pay only counts above its share of the whole. With 1,000,000 of salary, 1,000,000
  // of other pay and a share of 40 %, 800,000 is left out and 200,000 is added, for a base of
  // 1,200,000.
  const exceso = Math.max(0, todo - salarial - parte(todo, ajustes.tope_no_salarial_pct));
  const minimo = (smmlv * (dias.vigentes - dias.no_remunerados)) / delMes;
  // The floor shrinks with the days under contract that aren't unpaid; the ceiling of 25 minimum
  // wages is applied last.
  return Math.round(Math.min(25 * smmlv, Math.max(minimo, salarial + exceso)));
}

function aportesTrabajador(ibc: number, { ajustes, smmlv }: Contexto): Deduccion[] {
  // An empty threshold becomes Infinity, so nobody pays the solidarity fund until one is set.
  const solidaridad = ibc >= (ajustes.fsp_desde_smmlv ?? Infinity) * smmlv;
  return [
    { concepto: `Salud ${ajustes.salud_empleado ?? 0} %`, valor: parte(ibc, ajustes.salud_empleado) },
    { concepto: `Pensión ${ajustes.pension_empleado ?? 0} %`, valor: parte(ibc, ajustes.pension_empleado) },
    ...(solidaridad ? [{ concepto: 'Fondo de solidaridad', valor: parte(ibc, ajustes.fsp_pct) }] : []),
  ];
}

const AUXILIO = 'Auxilio de transporte';
const COMPLEMENTO = 'Complemento al neto acordado';

/** Until the net is what was agreed: a large complement raises the contributions, too. */
function complemento(devengados: readonly Devengo[], acordado: number, dias: DiasPagados, contexto: Contexto): Devengo[] {
  // Each round adds what is still lacking after contributions. With 1,000,000 earned, 1,200,000
  // agreed and contributions of 80,000, the first round adds 280,000; if that stays within the
  // non-salary share, contributions don't move and the second round finds nothing lacking.
  let valor = 0;
  for (let ronda = 0; ronda < 30; ronda++) {
    const conEl = [...devengados, { concepto: COMPLEMENTO, valor, salarial: false }];
    const aportes = aportesTrabajador(ibcDe(conEl, dias, contexto), contexto);
    const falta = acordado - sum(conEl, (uno) => uno.valor) + sum(aportes, (uno) => uno.valor);
    // The complement only tops up: a net already above the agreement is left alone and gives no
    // line. The limit on rounds ends the loop even if rounding keeps a gap open.
    if (falta <= 0) break;
    valor += falta;
  }
  return valor ? [{ concepto: COMPLEMENTO, valor, salarial: false }] : [];
}

/** "4 - Riesgo alto" → 4 */
const claseDe = (nivel: string | null | undefined): number | null => Number(/^\s*([1-5])\b/.exec(nivel ?? '')?.[1]) || null;

/** What the salary of a part of the month brings, and whether it is low enough for the transport allowance. */
function pagoDelTramo(tramo: Tramo, mes: Mes, modo: 'fijo' | 'turnos', contexto: Contexto): { devengados: Devengo[]; conAuxilio: number } {
  const { ajustes, smmlv, dias: delMes } = contexto;
  const { auxilio } = mes.comp ?? {};
  const dias = contarDias(tramo, mes);
  // Without a salary the minimum wage stands in; liquidarPersona adds the notice about it.
  const salario = tramo.salario || smmlv;
  // Sick pay never falls below the minimum wage, or below the salary itself if that is lower. With
  // a salary of 1,800,000, a rate of 50 % and a minimum of 1,400,000, the month is worth 1,400,000
  // and not 900,000. An empty rate means 100 % here, unlike in parte.
  const enfermo = (cuantos: number, pct: Numero): number => Math.max((salario * (pct ?? 100)) / 100, Math.min(salario, smmlv)) * cuantos;
  // Takes the monthly amount already multiplied by the days and divides once, at the end, so that
  // a line is rounded a single time.
  const linea = (concepto: string, cantidad: number, valor: number): Devengo => ({
    concepto,
    cantidad,
    salarial: true,
    valor: Math.round(valor / delMes),
  });
  // conAuxilio is a number of days, not a yes or no. The agreement's si or no decides first;
  // otherwise the salary of this stretch is held against the limit, so a raise in mid-month can
  // end the allowance for the later days only.
  return {
    devengados: [
      ...(modo === 'turnos'
        ? porTurnos(mes, tramo, dias.remunerados, salario, contexto)
        : [linea('Sueldo', dias.trabajados, salario * dias.trabajados)]),
      linea(
        'Incapacidad',
        dias.incapacidad,
        enfermo(dias.incapacidad - dias.laborales, ajustes.incapacidad_pct) + enfermo(dias.laborales, 100),
      ),
      linea('Vacaciones', dias.vacaciones, salario * dias.vacaciones),
    ],
    conAuxilio: auxilio === 'si' || (auxilio !== 'no' && salario <= (ajustes.aux_tope_smmlv ?? 2) * smmlv) ? dias.trabajados : 0,
  };
}

function liquidarPersona(mes: Mes, contexto: Contexto): PersonaLiquidada {
  const { empleado, comp, tramos } = mes;
  // The grouped shifts also hold days before the month, which must not count towards the notices
  // or the hours at each post.
  const turnos = mes.turnos.filter(({ fecha }) => fecha.startsWith(contexto.periodo));
  const { smmlv, ajustes, company, dias: delMes } = contexto;
  // The stretches share no day, so their union gives the person's whole month, counted by the same
  // rules as each part.
  const dias = contarDias({ fechas: new Set(tramos.flatMap(({ fechas }) => [...fechas])) }, mes);
  const avisos: string[] = [];
  if (tramos.some(({ salario }) => !salario)) avisos.push('No tiene salario en la ficha ni en la compensación: se liquidó con el mínimo.');
  if (tramos.some(({ salario }) => salario && salario < smmlv)) avisos.push(`El salario es menor que el mínimo (${pesos(smmlv)}).`);
  const pideTurnos = comp?.modo === 'turnos';
  if (pideTurnos && !contexto.hayTurnos) avisos.push('El mes no tiene programación de turnos: se liquidó por días.');
  else if (pideTurnos && !turnos.length && dias.trabajados) avisos.push('Se paga por turnos y no tiene turnos en el mes.');
  if (!pideTurnos && turnos.length)
    avisos.push(
      'Tiene turnos y se liquida por salario fijo, sin noches, domingos, horas extra ni turnos adicionales. Revise su compensación.',
    );
  // Pay by shifts falls back to fixed salary when the month has no schedule; otherwise the person
  // would earn nothing for the days worked.
  const modo = pideTurnos && contexto.hayTurnos ? 'turnos' : 'fijo';

  // A monthly amount for some of the days: 300,000 for 20 days of 30 gives 200,000.
  const proporcion = (valor: Numero, cuantos: number): number => Math.round(((valor ?? 0) * cuantos) / delMes);
  const pagos = tramos.map((tramo) => pagoDelTramo(tramo, mes, modo, contexto));
  const fijos: Devengo[] = [
    ...pagos.flatMap(({ devengados }) => devengados),
    {
      concepto: AUXILIO,
      valor: proporcion(
        contexto.auxilio,
        sum(pagos, ({ conAuxilio }) => conAuxilio),
      ),
      salarial: false,
    },
    { concepto: 'Bonificación por puesto', valor: proporcion(comp?.bonificacion, dias.trabajados), salarial: false },
    { concepto: 'Rodamiento', valor: proporcion(comp?.rodamiento, dias.trabajados), salarial: false },
  ].filter(({ valor }) => valor);
  // Only pay by shifts has an agreed net, reduced for unpaid days and for days without a contract.
  const acordado = modo === 'turnos' ? proporcion(comp?.neto_acordado, dias.vigentes - dias.no_remunerados) : 0;
  // One-off earnings join after the complement and so come on top of the agreed net; placed before
  // it, they would be swallowed by a smaller complement. Those not marked as salary count as
  // non-salary.
  const devengados: Devengo[] = [
    ...fijos,
    ...complemento(fijos, acordado, dias, contexto),
    ...mes.novedades
      .filter(({ clase }) => clase === 'devengo')
      .map(({ concepto, valor, salarial }) => ({ concepto, valor, salarial: salarial === true })),
  ];

  // Worked out again over the final list, because the complement and the one-off earnings can
  // raise the base.
  const ibc = ibcDe(devengados, dias, contexto);
  const total_devengado = sum(devengados, ({ valor }) => valor);
  const deducciones = aportesTrabajador(ibc, contexto).filter(({ valor }) => valor);
  /** Nobody's pay goes below nothing. */
  const descontar = (concepto: string, valor: number, descuento_id?: string): void => {
    // What is left is worked out anew on each call, so the order of the calls is the order of
    // priority: contributions, then one-off deductions, then loans. With 50,000 left, a deduction
    // of 80,000 takes 50,000 and leaves a notice; with nothing left there is a notice but no line.
    const queda = Math.max(0, total_devengado - sum(deducciones, (uno) => uno.valor));
    if (valor > queda) avisos.push(`${concepto}: el devengado no alcanza, se descuentan ${pesos(queda)} de ${pesos(valor)}.`);
    const posible = Math.min(valor, queda);
    if (posible) deducciones.push({ concepto, valor: posible, ...(descuento_id && { descuento_id }) });
  };
  for (const { clase, concepto, valor } of mes.novedades) if (clase === 'deduccion') descontar(concepto, valor);
  for (const descuento of mes.descuentos) {
    const { _id, descripcion, cuota, porcentaje } = descuento;
    // A fixed instalment goes before a percentage of the gross pay, and neither exceeds the
    // balance: an instalment of 100,000 with 30,000 owing takes 30,000. Without a balance there is
    // no such limit.
    descontar(descripcion || 'Descuento', Math.min(cuota || parte(total_devengado, porcentaje), saldoDe(descuento) ?? Infinity), _id);
  }

  const total_deducciones = sum(deducciones, ({ valor }) => valor);
  // The risk class comes from the pay agreement, then from the text on the employee's record, then
  // from the settings, and is 1 if none has it.
  const empresa = aportesEmpresa(ibc, comp?.arl_clase || claseDe(empleado.arl_nivel) || ajustes.arl_clase_defecto || 1, contexto);
  const provisiones = provisionesDe(devengados);
  // The cost starts from gross pay, since what is deducted from the employee is already part of
  // it. The salarial mark is only for the calculation and is taken off the lines here.
  return {
    employee_id: empleado._id,
    nombre: capitalizePersonName(fullNameOf(empleado)),
    cedula: empleado.cedula,
    cargo: company.cargos.get(idOf(empleado.cargo_id) ?? '')?.nombre ?? empleado.cargo_texto ?? '',
    modo,
    dias,
    ibc,
    devengados: devengados.map(({ salarial: _, ...linea }) => linea),
    deducciones,
    total_devengado,
    total_deducciones,
    neto: total_devengado - total_deducciones,
    empresa,
    provisiones,
    costo_total: total_devengado + empresa.total + provisiones.total,
    avisos,
    horas: Object.fromEntries([...agrupar(turnos, ({ un_id }) => un_id)].map(([un, suyos]) => [un, sum(suyos, ({ horas }) => horas)])),
  };
}

function aportesEmpresa(ibc: number, arl_clase: number, { ajustes, smmlv }: Contexto): AportesEmpresa {
  // The exemption needs both the setting and a base below ten minimum wages; it cancels health,
  // icbf and sena, while the other contributions stay.
  const exonerado = ajustes.exonerado === true && ibc < 10 * smmlv;
  const partes = {
    salud: exonerado ? 0 : parte(ibc, ajustes.salud_empresa),
    pension: parte(ibc, ajustes.pension_empresa),
    arl: parte(ibc, ajustes.arl[arl_clase]),
    caja: parte(ibc, ajustes.caja),
    icbf: exonerado ? 0 : parte(ibc, ajustes.icbf),
    sena: exonerado ? 0 : parte(ibc, ajustes.sena),
  };
  // The total adds up partes alone; were the risk class inside that object, its number would be
  // summed as pesos.
  return { ...partes, arl_clase, exonerado, total: sum(Object.values(partes), (valor) => valor) };
}

function provisionesDe(devengados: readonly Devengo[]): Provisiones {
  const salarial = sum(devengados, (uno) => (uno.salarial ? uno.valor : 0));
  const base = salarial + sum(devengados, ({ concepto, valor }) => (concepto === AUXILIO ? valor : 0));
  // Vacations leave out the transport allowance, the others include it. With 1,200,000 of salary
  // and 200,000 of allowance, prima is 8.33 % of 1,400,000, or 116,620, and vacations are 4.17 %
  // of 1,200,000, or 50,040.
  const partes = { prima: parte(base, 8.33), cesantias: parte(base, 8.33), intereses: parte(base, 1), vacaciones: parte(salarial, 4.17) };
  return { ...partes, total: sum(Object.values(partes), (valor) => valor) };
}

/** What the payslips take from loans and other standing deductions. */
export const cobrosDe = (items: readonly PersonaLiquidada[]): Cobro[] =>
  items.flatMap(({ deducciones }) => deducciones).flatMap(({ descuento_id, valor }) => (descuento_id ? [{ descuento_id, valor }] : []));

/** Who has other days in a month by now than those that were paid: a sick leave came in late, a contract was corrected. */
export function conOtrosDias(company: Company, periodo: string, items: readonly PersonaLiquidada[]): Set<string> {
  const dias = diasDelMes(periodo);
  const ausencias = agrupar(ausenciasEntre(company, dias[0] ?? '', dias.at(-1) ?? ''), ({ ausencia }) => ausencia.employee_id);
  const cambio = ({ employee_id, dias: pagados }: PersonaLiquidada): boolean => {
    const empleado = company.empleados.get(employee_id);
    // Without an employee record there is nothing to compare with, so the payslip counts as
    // unchanged.
    if (!empleado) return false;
    const fechas = tramosDe(company, empleado, company.compensaciones.get(employee_id), dias).flatMap((tramo) => [...tramo.fechas]);
    // Only days are compared: a new salary for the same days goes unnoticed. The comparison covers
    // each field of the count, so payslips made before a field was added to contarDias would show
    // up as changed.
    return !isDeepStrictEqual(contarDias({ fechas: new Set(fechas) }, { ausencias: ausencias.get(employee_id) ?? [] }), pagados);
  };
  return new Set(items.filter(cambio).map(({ employee_id }) => employee_id));
}
