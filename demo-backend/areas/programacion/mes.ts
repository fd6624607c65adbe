/*
 * Shows a month of shifts, for all posts together or for one post by person and day, and lets it
 * be generated, published or taken back to draft. Both views read planActual and filter by month,
 * so absences are already taken out of the shifts they count. The writing routes change the
 * month's record and then note in its history who did it. That note needs an existing record,
 * which is why generating comes before noting.
 */
import { monthInColombia } from '@core/days/colombia';
import type { CeldaTurno, DiaMes, FilaMatriz, MatrizMes, ProgramacionMes, ResultadoGeneracion } from '@pages/programacion/programacion';
import type { Company } from '../../company/company';
import { agrupar, diasDelMes, diaSemana, festivo, horarioTexto, necesita } from '../../company/turnos';
import type { Demo } from '../../core/area';
import { refuse } from '../../core/refusal';
import { anotar, contar, generarMes, nombreMes, nombrePersona, nombrePuesto, periodoDe, planActual, quien, TurnoVigente } from './plan';
import { textoDe } from './puestos';

/**
 * The days of a month as the calendars need them: '2026-12-05' gives d = 5. The calendar of a
 * person uses it too.
 */
export const diasDe = (periodo: string): DiaMes[] =>
  diasDelMes(periodo).map((f) => ({ f, d: Number(f.slice(8)), dow: diaSemana(f), festivo: festivo(f) }));

function general(company: Company, periodo: string): ProgramacionMes {
  const { puestosProgramados, personasTurnos, mesesTurnos } = company;
  // A date begins with its month, so '2026-12' finds all days from '2026-12-01' on.
  const turnos = planActual(company).turnos.filter(({ fecha }) => fecha.startsWith(periodo));
  const mes = mesesTurnos.get(periodo);
  const porPuesto = agrupar(turnos, ({ un_id }) => un_id);
  const { turnos: total, cubiertos, sin_cubrir, novedades } = contar(turnos);
  // A reliever whose route has three posts counts at all three, so the sum over posts can exceed
  // the number of people.
  const cuantos = (un_id: string, wanted: string): number =>
    personasTurnos.filter(({ tipo, ruta }) => tipo === wanted && ruta.includes(un_id)).length;
  // A month without a record is still answered, as 'sin_generar' and with an empty history. A post
  // without shifts stays in the list with zeros, because contar gets an empty list for it.
  return {
    nombre_mes: nombreMes(periodo),
    estado: mes?.estado ?? 'sin_generar',
    totales: { turnos: total, cubiertos, sin_cubrir, novedades },
    items: puestosProgramados
      .all()
      .map(({ _id, ...config }) => ({
        un_id: _id,
        puesto: nombrePuesto(company, _id),
        generado: !!mes?.puestos.includes(_id),
        texto: textoDe(config),
        titulares: cuantos(_id, 'titular'),
        relevantes: cuantos(_id, 'relevante'),
        necesita: necesita(config),
        ...contar(porPuesto.get(_id) ?? []),
      }))
      .sort((a, b) => a.puesto.localeCompare(b.puesto, 'es')),
    historial: [...(mes?.historial ?? [])],
  };
}

/**
 * An added shift stays 'adicional' even when its person was assigned by hand. Without a reason,
 * the hint is the hours alone, with no separator left over.
 */
const celda = (turno: TurnoVigente): CeldaTurno => ({
  t: turno.turno,
  o: turno.adicional ? 'adicional' : turno.a_mano ? 'cubierto' : 'plan',
  ...(turno.reves && { m: 'reves' }),
  h: [horarioTexto(turno), turno.motivo].filter(Boolean).join(' · '),
});

/** The people of a post, and whoever else stands there this month, by days. */
function matriz(company: Company, un_id: string, periodo: string): MatrizMes {
  const { puestosProgramados, personasTurnos, empleados } = company;
  const plan = planActual(company);
  const turnos = plan.turnos.filter((turno) => turno.un_id === un_id && turno.fecha.startsWith(periodo));
  const dias = diasDe(periodo);
  // Rows are ordered by this list. People without a record of their own become 'otro' and come
  // last; within one type the order of personas remains.
  const orden = ['titular', 'relevante', 'disponible', 'otro'];
  // Available people may have this post in their route without belonging to its crew. They get a
  // row if they have a shift here.
  const cuadrilla = personasTurnos.filter(({ tipo, ruta }) => tipo !== 'disponible' && ruta.includes(un_id)).map(({ _id }) => _id);
  // The crew comes first, with or without shifts, then whoever else does one. Open shifts add
  // nobody, and the set keeps a person to one row.
  const personas = [...new Set([...cuadrilla, ...turnos.flatMap(({ employee_id }) => employee_id ?? [])])];
  const filas = personas.map((employee_id): FilaMatriz => {
    const suyos = turnos.filter((turno) => turno.employee_id === employee_id);
    const celdas = dias.map(({ f }): [string, CeldaTurno[]] => {
      const novedad = plan.novedad(employee_id, f);
      const deHoy = suyos.filter(({ fecha }) => fecha === f).sort((a, b) => a.hora_inicio - b.hora_inicio);
      // An absence takes the whole cell. The shift itself isn't lost: planActual has already left
      // it without a person, so it appears among the open ones below.
      return [f, novedad ? [{ t: 'X', nov: novedad.codigo, nombre: novedad.nombre }] : deHoy.map(celda)];
    });
    return {
      employee_id,
      nombre: nombrePersona(company, employee_id),
      cedula: empleados.get(employee_id)?.cedula ?? '',
      tipo: personasTurnos.get(employee_id)?.tipo ?? 'otro',
      celdas: Object.fromEntries(celdas.filter(([, entries]) => entries.length)),
      turnos: suyos.length,
    };
  });
  // What nobody does, by day, with the identifier of the shift, so that it can be assigned from
  // the matrix.
  const abiertos = agrupar(
    turnos.filter(({ employee_id }) => !employee_id),
    ({ fecha }) => fecha,
  );
  return {
    puesto: { id: un_id, nombre: nombrePuesto(company, un_id), texto: textoDe(puestosProgramados.need(un_id)) },
    periodo,
    nombre_mes: nombreMes(periodo),
    totales: {
      turnos: turnos.length,
      sin_cubrir: contar(turnos).sin_cubrir,
      adicionales: turnos.filter(({ adicional }) => adicional).length,
    },
    dias,
    filas: filas.sort((a, b) => orden.indexOf(a.tipo) - orden.indexOf(b.tipo)),
    sin_cubrir: Object.fromEntries([...abiertos].map(([fecha, suyos]) => [fecha, suyos.map(({ _id, turno }) => ({ id: _id, t: turno }))])),
  };
}

export function mesRoutes({ api, company }: Demo): void {
  const { mesesTurnos } = company;

  api.post('/programacion/generar', 'programacion.config', ({ body, user }): ResultadoGeneracion => {
    const periodo = periodoDe(body['periodo']);
    // Months compare as text in order of time. The current one is allowed, since generarMes leaves
    // alone what has begun.
    if (periodo < monthInColombia()) throw refuse(400, 'Ese mes ya terminó: no se puede programar.', { code: 'validation' });
    // Read before generating, which creates the record: afterwards a first time couldn't be told
    // from a repetition. A month that exists needs confirmar to be exactly true.
    const antes = mesesTurnos.get(periodo);
    if (antes && body['confirmar'] !== true) {
      const publicado = antes.estado === 'publicada' ? ' y publicado' : '';
      throw refuse(
        409,
        `El mes de ${nombreMes(periodo)} ya está generado${publicado}. Se conservan los días pasados, los turnos adicionales y lo asignado a mano.`,
      );
    }
    generarMes(company, periodo);
    anotar(company, periodo, quien(user), antes ? 'Generó de nuevo el mes.' : 'Generó el mes.');
    // Counted from the plan as it now stands, so a shift whose holder is absent that day is
    // already among the uncovered.
    const { turnos, cubiertos, sin_cubrir } = contar(planActual(company).turnos.filter(({ fecha }) => fecha.startsWith(periodo)));
    return { puestos: mesesTurnos.need(periodo).puestos.length, turnos, cubiertos, sin_cubrir };
  });

  api.get('/programacion/general', 'programacion.read', ({ query }) => general(company, periodoDe(query['periodo'])));
  api.get('/programacion/mes/:un_id', 'programacion.read', ({ params, query }) =>
    matriz(company, params.un_id, periodoDe(query['periodo'])),
  );

  api.post('/programacion/mes/:periodo/publicar', 'programacion.config', ({ params, body, user }) => {
    const { _id } = mesesTurnos.need(params.periodo);
    // Anything but true takes the month back to draft.
    const publicar = body['publicar'] === true;
    mesesTurnos.update(_id, { estado: publicar ? 'publicada' : 'borrador' });
    anotar(company, _id, quien(user), publicar ? 'Publicó el mes.' : 'Volvió el mes a borrador.');
  });
}
