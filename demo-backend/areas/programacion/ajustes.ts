/*
 * Serves the rotations to choose from, the warnings and the cost of a month, and the settings
 * behind them. Warnings and cost are worked out from the current plan on each request and stored
 * nowhere, so a changed setting shows in the next answer. The settings are a single record with
 * the id 'turnos'; a form is checked as a whole before it is written, and one bad field leaves the
 * record as it was.
 */
import { readAmount } from '@core/names/typed-numbers';
import { counted } from '@core/names/words';
import type { Advertencia, AdvertenciasMes, CostoMes } from '@pages/programacion/ajustes';
import { CatalogoProgramacion, ClaveFactor, FACTORES } from '@pages/programacion/programacion';
import type { Company } from '../../company/company';
import { conSuPrimeraSemana, horasPagadas } from '../../company/horas-turnos';
import type { AjustesTurnos } from '../../company/programacion';
import { SMMLV } from '../../company/salario-minimo';
import { agrupar, diasSeguidos, esValido, necesita, patronDe, SEMANAS, TurnoProgramado } from '../../company/turnos';
import type { Demo } from '../../core/area';
import { Fields, isRecord, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { enServicio, nombreMes, nombrePersona, nombrePuesto, periodoDe, planActual } from './plan';

/**
 * Accepts both separators because the form may send lines while the record keeps them joined with
 * a bar. Blank entries disappear: "a", an empty line and "b|" give a and b.
 */
const lineas = (patrones: string): string[] =>
  patrones
    .split(/[\n|]/)
    .map((linea) => linea.trim())
    .filter(Boolean);

/**
 * A stored line that patronDe can't read drops out of the list instead of failing the request.
 */
function catalogo({ ajustesTurnos }: Company): CatalogoProgramacion {
  return {
    patrones: lineas(ajustesTurnos.need('turnos').patrones).flatMap((linea) => patronDe(linea) ?? []),
    semanas: Object.entries(SEMANAS).map(([clave, { nombre }]) => ({ clave, nombre })),
  };
}

/** What is questionable in a month's plan. None of it blocks anything. */
function advertencias(company: Company, periodo: string): AdvertenciasMes {
  const { puestosProgramados, personasTurnos, mesesTurnos, empleados, ajustesTurnos } = company;
  const maximo = ajustesTurnos.need('turnos').dias_seguidos_max;
  const { turnos, agenda } = planActual(company);
  // The period is the start of the date, so 2026-12 picks 2026-12-01 to 2026-12-31.
  const delMes = turnos.filter(({ fecha }) => fecha.startsWith(periodo));
  const mes = mesesTurnos.get(periodo);
  const items: Advertencia[] = [];
  const add = (nivel: 'rojo' | 'amarillo', texto: string, de: Pick<Advertencia, 'un_id' | 'employee_id'>): void => {
    items.push({ nivel, texto, ...de });
  };

  for (const puesto of puestosProgramados.all()) {
    const nombre = nombrePuesto(company, puesto._id);
    const titulares = personasTurnos.filter(({ tipo, ruta }) => tipo === 'titular' && ruta[0] === puesto._id).length;
    const abiertos = delMes.filter(({ un_id, employee_id }) => un_id === puesto._id && !employee_id).length;
    const de = { un_id: puesto._id };
    // A closed post gets at most the warning about people still on it; the checks on rotation and
    // staffing below would make no sense for it.
    if (!enServicio(company, puesto._id)) {
      if (titulares) add('amarillo', `${nombre} está cerrado y todavía tiene ${counted(titulares, 'titular', 'titulares')}.`, de);
      continue;
    }
    // At most one of these three applies, and the order matters: necesita is asked only once the
    // rotation is valid. With three needed, two titulares give a yellow warning and none a red
    // one.
    if (!esValido(puesto)) add('rojo', `${nombre}: falta escoger la rotación.`, de);
    else if (!titulares) add('rojo', `${nombre} no tiene titulares.`, de);
    else if (titulares < necesita(puesto))
      add('amarillo', `${nombre} tiene ${counted(titulares, 'titular', 'titulares')} y pide ${necesita(puesto)}.`, de);
    // Without a stored month there is nothing to compare with, and each valid post would be
    // reported.
    if (mes && esValido(puesto) && !mes.puestos.includes(puesto._id)) add('rojo', `${nombre} no está programado este mes.`, de);
    if (abiertos > 9) add('amarillo', `${nombre} tiene ${abiertos} turnos sin cubrir en el mes.`, de);
  }
  for (const { _id, tipo, ruta } of personasTurnos.all()) {
    const nombre = nombrePersona(company, _id);
    // Somebody without an employee record counts as active and gets no warning here.
    if ((empleados.get(_id)?.estado ?? 'activo') !== 'activo')
      add('rojo', `${nombre} está retirado y sigue como ${tipo}.`, { un_id: ruta[0], employee_id: _id });
  }
  for (const [employee_id, suyos] of agrupar(
    delMes.filter((turno) => turno.employee_id),
    (turno) => turno.employee_id ?? '',
  )) {
    // The longest run that any of the month's shifts belongs to. The date itself is passed apart,
    // so shifts of that day are taken out of the agenda first. The agenda isn't cut to the month
    // here, so days before the first can count too. A group has at least one shift, so the maximum
    // is a real number.
    const seguidos = Math.max(
      ...suyos.map(({ fecha }) =>
        diasSeguidos(
          fecha,
          agenda.de(employee_id).filter((otro) => otro.fecha !== fecha),
        ),
      ),
    );
    const nombre = nombrePersona(company, employee_id);
    if (seguidos > maximo) add('amarillo', `${nombre} trabaja ${seguidos} días seguidos.`, { employee_id });
    for (const { reves, fecha, motivo, un_id } of suyos) {
      if (reves)
        add('amarillo', `${nombre} dobló de noche a día el ${fecha.slice(8)}/${fecha.slice(5, 7)}: ${motivo ?? ''}`, {
          un_id,
          employee_id,
        });
    }
  }
  // Red before yellow. The sort is stable, so within a colour the order stays: posts, then retired
  // people, then the shifts of each person.
  items.sort((a, b) => Number(b.nivel === 'rojo') - Number(a.nivel === 'rojo'));
  const rojas = items.filter(({ nivel }) => nivel === 'rojo').length;
  return { rojas, amarillas: items.length - rojas, items };
}

function costo(company: Company, periodo: string): CostoMes {
  const ajustes = company.ajustesTurnos.need('turnos');
  const { jornada_semanal, nocturno_inicio, nocturno_fin, valor_turno_adicional } = ajustes;
  const delMes = ({ fecha }: TurnoProgramado): boolean => fecha.startsWith(periodo);
  // This list may hold shifts from outside the month, needed to count the hours of its first week.
  // That is why delMes is applied again for each person.
  const hechos = conSuPrimeraSemana(planActual(company).turnos, periodo).filter(({ employee_id }) => employee_id);
  const porPuesto = new Map<string, { horas: number; valor: number }>();
  // Adds up unrounded values; a post is rounded once, at the end.
  const sumar = ({ un_id, horas }: TurnoProgramado, valor: number): void => {
    const antes = porPuesto.get(un_id) ?? { horas: 0, valor: 0 };
    porPuesto.set(un_id, { horas: antes.horas + horas, valor: antes.valor + valor });
  };
  const personas = [...agrupar(hechos, (turno) => turno.employee_id ?? '')].flatMap(([employee_id, suyos]) => {
    const turnos = suyos.filter(delMes);
    // Somebody whose shifts all lie outside the month doesn't appear in its cost.
    if (!turnos.length) return [];
    const adicionales = turnos.filter(({ adicional }) => adicional);
    // Additional shifts stay out of the hours because they are paid at a flat value, whatever
    // their length.
    const { horas, extra, detalle, factor } = horasPagadas(
      suyos.filter(({ adicional }) => !adicional),
      ajustes,
      delMes,
    );
    // A month counts as five weekly journeys: with 44 hours that is 220, so a salary of 2,200,000
    // gives 10,000 an hour. A missing or zero salary falls back to the minimum wage. The range in
    // RANGOS keeps the divisor above zero.
    const hora = (company.empleados.get(employee_id)?.salario || SMMLV) / (jornada_semanal * 5);
    // The factor is a number of hourly wages for that shift: 2.5 at 10,000 adds 25,000 to its
    // post.
    for (const [turno, veces] of factor) sumar(turno, veces * hora);
    for (const turno of adicionales) sumar(turno, valor_turno_adicional);
    return {
      employee_id,
      nombre: nombrePersona(company, employee_id),
      turnos: turnos.length - adicionales.length,
      horas,
      extra,
      detalle,
      recargos_y_extras: Math.round([...factor.values()].reduce((sum, veces) => sum + veces, 0) * hora),
      turnos_adicionales: adicionales.length,
      valor_adicionales: adicionales.length * valor_turno_adicional,
    };
  });
  // The totals add the amounts already rounded per person, so they match the list of people. Posts
  // are rounded on their own sums and may differ by a few pesos.
  const recargos = personas.reduce((sum, { recargos_y_extras }) => sum + recargos_y_extras, 0);
  const adicionales = personas.reduce((sum, { valor_adicionales }) => sum + valor_adicionales, 0);
  return {
    nombre_mes: nombreMes(periodo),
    jornada_semanal,
    nocturno: `${nocturno_inicio}:00 a ${nocturno_fin}:00`,
    totales: { recargos_y_extras: recargos, adicionales, total: recargos + adicionales },
    personas: personas.sort((a, b) => b.recargos_y_extras + b.valor_adicionales - a.recargos_y_extras - a.valor_adicionales),
    puestos: [...porPuesto]
      .map(([un_id, { horas, valor }]) => ({ puesto: nombrePuesto(company, un_id), horas, valor: Math.round(valor) }))
      .sort((a, b) => b.valor - a.valor),
  };
}

/**
 * Both ends are allowed. The day stops at 28 because every month has one, and cubrir_dias starts
 * at 1 because the window includes its first day. The night begins at noon or later and ends by
 * noon, so its end belongs to the next morning.
 */
const RANGOS = {
  dia_generar: [1, 28],
  cubrir_dias: [1, 60],
  dias_seguidos_max: [1, 31],
  valor_turno_adicional: [0, 10_000_000],
  tolerancia_min: [0, 120],
  jornada_semanal: [1, 60],
  nocturno_inicio: [12, 23],
  nocturno_fin: [0, 12],
} as const satisfies Partial<Record<keyof AjustesTurnos, readonly [number, number]>>;

/**
 * The type asks for a name for each range, so a new entry in RANGOS doesn't compile without one
 * here.
 */
const NOMBRES: Readonly<Record<keyof typeof RANGOS, string>> = {
  dia_generar: 'El día para generar',
  cubrir_dias: 'Los días que muestra «Cubrir»',
  dias_seguidos_max: 'Los días seguidos',
  valor_turno_adicional: 'El valor de un turno adicional',
  tolerancia_min: 'La tolerancia',
  jornada_semanal: 'La jornada semanal',
  nocturno_inicio: 'El comienzo del nocturno',
  nocturno_fin: 'El fin del nocturno',
};

/**
 * Builds the whole record or throws at the first field that fails; a dia_generar of 29 is refused
 * with «El día para generar va de 1 a 28.»
 */
function leerAjustes(body: Fields): AjustesTurnos {
  const numeros = (Object.keys(RANGOS) as (keyof typeof RANGOS)[]).map((campo) => {
    const value = readAmount(body[campo]);
    const [from, to] = RANGOS[campo];
    if (value === null || value < from || value > to) throw refuse(400, `${NOMBRES[campo]} va de ${from} a ${to}.`, { code: 'validation' });
    return [campo, value] as const;
  });
  // Anything but a record counts as empty, so the lookups below don't fail on it.
  const sent = isRecord(body['factores']) ? body['factores'] : {};
  const factores = (Object.keys(FACTORES) as ClaveFactor[]).map((clave) => {
    const value = readAmount(sent[clave]);
    if (value === null || value < 0 || value > 5) throw refuse(400, `El factor «${FACTORES[clave]}» va de 0 a 5.`, { code: 'validation' });
    return [clave, value] as const;
  });
  const patrones = lineas(textOf(body['patrones']));
  // The refusal quotes the first line that can't be read, so that it can be found among the
  // others.
  const mala = patrones.find((linea) => !patronDe(linea));
  if (mala !== undefined) throw refuse(400, `No se entiende la rotación «${mala}». Escríbala como «3x3x2=3-3-2».`, { code: 'validation' });
  // The id is fixed and never read from the form. The bar that joins the rotations is one of the
  // separators lineas splits on.
  return {
    _id: 'turnos',
    ...(Object.fromEntries(numeros) as Omit<AjustesTurnos, '_id' | 'patrones' | 'factores'>),
    patrones: patrones.join('|'),
    factores: Object.fromEntries(factores) as AjustesTurnos['factores'],
  };
}

export function ajustesRoutes({ api, company }: Demo): void {
  api.get('/programacion/catalogos', 'programacion.read', () => catalogo(company));
  api.get('/programacion/advertencias', 'programacion.read', ({ query }) => advertencias(company, periodoDe(query['periodo'])));
  api.get('/programacion/costo', 'programacion.costo', ({ query }) => costo(company, periodoDe(query['periodo'])));
  api.get('/programacion/config', 'programacion.config', () => ({ config: company.ajustesTurnos.need('turnos') }));
  api.put('/programacion/config', 'programacion.config', ({ body }) => {
    company.ajustesTurnos.put(leerAjustes(body));
  });
}
