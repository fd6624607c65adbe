/*
 * Lists the shifts that nobody covers, proposes people for them, and stores an assignment or an
 * additional shift. Proposals and assignments judge a person by the same two questions on the
 * current plan: novedad for an absence and choque for a clash with other shifts. The plan is read
 * anew for each request, so a proposal that has gone stale is refused on assigning. Each stored
 * change is followed by a note under the month of the shift.
 */
import { todayInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import type { CodigoTurno, PropuestaCobertura, Turno, TurnosPorCubrir } from '@pages/programacion/programacion';
import { turnoLabel } from '@pages/programacion/programacion';
import type { Company } from '../../company/company';
import type { PersonaTurnos } from '../../company/programacion';
import {
  choque,
  diaNumero,
  diasSeguidos,
  diaSemana,
  festivo,
  finDe,
  horaActual,
  HORAS,
  horarioTexto,
  inicioDe,
  sumaDias,
  TurnoProgramado,
} from '../../company/turnos';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { textOf } from '../../core/records';
import { Refusal, refuse } from '../../core/refusal';
import { anotar, nombrePersona, nombrePuesto, PlanActual, planActual, quien, TurnoVigente } from './plan';

/**
 * Sunday comes first because diaSemana is used as the index.
 */
const DIAS = 'Domingo Lunes Martes Miércoles Jueves Viernes Sábado'.split(' ');
const MAX_PROPUESTAS = 5;

/** Whoever is made for gaps comes first. */
const ORDEN: readonly PersonaTurnos['tipo'][] = ['relevante', 'disponible', 'titular'];

/**
 * Shown only when the shift clashes with nothing; otherwise the text comes from DE_SEGUIDO.
 */
const TEXTOS: Readonly<Record<PersonaTurnos['tipo'], string>> = {
  titular: 'descansa ese día',
  relevante: 'libre ese día',
  disponible: 'libre ese día',
};

/** Night before day, whichever of the two is the open one. */
const DE_SEGUIDO = {
  D: 'sale de un turno de noche',
  F: 'sale de un turno de noche',
  N: 'entra de día al salir',
  doble: 'haría turno doble',
};

/** 24/12 */
const corta = (fecha: string): string => `${fecha.slice(8)}/${fecha.slice(5, 7)}`;

/**
 * The first reason that applies wins. An absence explains more than the rest, and the count of
 * titulares is looked at only when the shift itself gives no reason.
 */
function motivoDe(company: Company, { adicional, motivo, falta, titular_id, un_id }: TurnoVigente): string {
  if (falta) return `${falta.nombre} de ${nombrePersona(company, falta.employee_id)}`;
  if (adicional) return motivo ? `Turno adicional: ${motivo}` : 'Turno adicional';
  if (titular_id) return `${nombrePersona(company, titular_id)} ya tiene otro turno`;
  const titulares = company.personasTurnos.filter(({ tipo, ruta }) => tipo === 'titular' && ruta[0] === un_id);
  return titulares.length ? 'Descanso de los titulares, sin relevante' : 'El puesto no tiene titulares';
}

/** Who could take a shift: the post's own people, and the available ones who go there. */
function propuestas(company: Company, { agenda, novedad }: PlanActual, turno: TurnoVigente): PropuestaCobertura[] {
  const { personasTurnos, empleados, centrosCosto, unidades, ajustesTurnos } = company;
  const maximo = ajustesTurnos.need('turnos').dias_seguidos_max;
  const ciudad = unidades.get(turno.un_id)?.ciudad_centro_trabajo;
  // A route limits a person to the posts on it. An empty one stands for the whole city, matched
  // through the label of the person's cost centre.
  const vaAlli = ({ _id, ruta }: PersonaTurnos): boolean =>
    ruta.includes(turno.un_id) || (!ruta.length && centrosCosto.get(idOf(empleados.get(_id)?.centro_costo_ciudad) ?? '')?.label === ciudad);
  return personasTurnos
    .filter((persona) => vaAlli(persona) && !novedad(persona._id, turno.fecha))
    .map((persona) => ({ persona, suyos: agenda.de(persona._id), contra: choque(turno, agenda.de(persona._id)) }))
    .filter(({ contra }) => contra !== 'ocupado')
    .sort((a, b) => {
      // The clash weighs more than the type, whose place in ORDEN adds 2 at most. A titular who is
      // free gets 2, a relevante with a double shift 10, and a disponible coming from a night
      // shift 21.
      const rank = ({ persona, contra }: typeof a): number => (contra === 'reves' ? 20 : contra ? 10 : 0) + ORDEN.indexOf(persona.tipo);
      return rank(a) - rank(b);
    })
    .slice(0, MAX_PROPUESTAS)
    .map(({ persona: { _id, tipo, ruta }, suyos, contra }) => {
      const seguidos = diasSeguidos(turno.fecha, suyos);
      // Too many days in a row only sets a flag; the person stays in the list and can still be
      // assigned.
      return {
        employee_id: _id,
        nombre: nombrePersona(company, _id),
        tipo,
        de_este_puesto: tipo !== 'disponible' && ruta.includes(turno.un_id),
        texto: contra ? DE_SEGUIDO[contra === 'reves' ? turno.turno : 'doble'] : TEXTOS[tipo],
        aviso_seguidos: seguidos > maximo,
        seguidos,
        celular: empleados.get(_id)?.celular ?? null,
        modo: contra === 'reves' ? 'reves' : 'normal',
      };
    });
}

/** From today on, what has ended is over, and last night's shift is still running at three in the morning. */
export function porCubrir(company: Company, desde: string, hasta: string): TurnosPorCubrir {
  const plan = planActual(company);
  // Read once, so that the filters and the marks for today use the same moment.
  const [hoy, ahora] = [todayInColombia(), horaActual()];
  const corre = (turno: TurnoVigente): boolean => inicioDe(turno) <= ahora && finDe(turno) > ahora;
  // With desde today, yesterday's night shift is let in while it runs, and whatever has ended
  // drops out. A desde in the past keeps the ended ones, since then the list looks back. A shift
  // in progress counts as today's even if its date is yesterday.
  const abiertos = plan.turnos
    .filter(({ employee_id }) => !employee_id)
    .filter((turno) => (turno.fecha >= desde || (desde === hoy && corre(turno))) && turno.fecha <= hasta)
    .filter((turno) => desde < hoy || finDe(turno) > ahora)
    .sort((a, b) => inicioDe(a) - inicioDe(b));
  const items = abiertos.map((turno): Turno => ({
    _id: turno._id,
    puesto: nombrePuesto(company, turno.un_id),
    dia: DIAS[diaSemana(turno.fecha)] ?? '',
    fecha: turno.fecha,
    festivo: festivo(turno.fecha),
    turno: turno.turno,
    horario: horarioTexto(turno),
    motivo: motivoDe(company, turno),
    hoy: turno.fecha === hoy || corre(turno),
    propuestas: propuestas(company, plan, turno),
  }));
  // Absences are counted on the plan's shifts because the items no longer carry falta.
  return {
    hasta,
    total: items.length,
    hoy: items.filter((turno) => turno.hoy).length,
    novedades: abiertos.filter(({ falta }) => falta).length,
    items,
  };
}

/** Why somebody can't take a shift, or nothing. Coming straight from a night shift is an exception with a motive. */
function impedimento(company: Company, { agenda, novedad }: PlanActual, turno: TurnoProgramado, employee_id: string): Refusal | null {
  const nombre = nombrePersona(company, employee_id);
  // Absence is checked before any clash, and its refusal lacks the reves mark, so forzar can't get
  // past it.
  const falta = novedad(employee_id, turno.fecha);
  if (falta) return refuse(409, `${nombre} no trabaja el ${corta(turno.fecha)}: ${falta.nombre.toLowerCase()}.`);
  const suyos = agenda.de(employee_id);
  const contra = choque(turno, suyos);
  if (contra === 'ocupado') {
    // The clash was found against all the shifts together; trying them one by one tells which post
    // to name.
    const otro = suyos.find((uno) => choque(turno, [uno]) === 'ocupado');
    return refuse(409, `${nombre} ya tiene turno a esa hora en ${nombrePuesto(company, otro?.un_id ?? '')}.`);
  }
  // A double shift passes here: the proposals only mention it.
  if (contra !== 'reves') return null;
  // The mark in the body is what both routes look for to tell this refusal from the others.
  return refuse(409, `${nombre} saldría de un turno de noche para entrar de día. Escriba el motivo y quién lo autoriza.`, { reves: true });
}

/**
 * Gives null for another form or a date diaNumero can't count. The list then uses its default,
 * while an additional shift is refused.
 */
const dia = (value: unknown): string | null =>
  typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value) && !Number.isNaN(diaNumero(value)) ? value : null;

export function cubrirRoutes({ api, company }: Demo): void {
  const { turnos, empleados, puestosProgramados, ajustesTurnos } = company;

  api.get('/programacion/cubrir', 'programacion.read', ({ query }) => {
    const desde = dia(query['desde']) ?? todayInColombia();
    // The last day is included, hence the minus one: seven days from 1 December end on the 7th.
    return porCubrir(company, desde, dia(query['hasta']) ?? sumaDias(desde, ajustesTurnos.need('turnos').cubrir_dias - 1));
  });

  api.post('/programacion/turnos/:id/asignar', 'programacion.update', ({ params, body, user }) => {
    const plan = planActual(company);
    // Called for its refusal alone. A shift that exists but is no longer in the plan gets past it
    // and ends in the quiet return below.
    turnos.need(params.id);
    const turno = plan.turnos.find(({ _id }) => _id === params.id);
    const { _id } = empleados.need(textOf(body['employee_id']));
    // The answer to the first press was lost.
    if (!turno || turno.employee_id === _id) return;
    if (turno.employee_id) throw refuse(409, `Este turno ya lo cubre ${nombrePersona(company, turno.employee_id)}.`, { code: 'cubierto' });

    const motivo = textOf(body['motivo']).trim();
    const contra = impedimento(company, plan, turno, _id);
    const reves = !!contra && 'reves' in contra.body;
    // Only the night-to-day refusal can be lifted, and only with a literal true. The motive is
    // checked afterwards, so a first attempt gets the question and not a complaint about an empty
    // field.
    if (contra && !(reves && body['forzar'] === true)) throw contra;
    if (reves && motivo.length < 5) throw refuse(400, 'Escriba el motivo y quién lo autoriza.', { code: 'validation' });
    // The motive is written only for the exception, so an ordinary assignment doesn't replace the
    // one an additional shift already has.
    turnos.update(turno._id, { employee_id: _id, a_mano: true, ...(reves && { reves, motivo }) });
    const donde = `${turnoLabel(turno.turno).toLowerCase()} del ${corta(turno.fecha)} en ${nombrePuesto(company, turno.un_id)}`;
    const porque = reves ? ` De noche a día: ${motivo}` : '';
    anotar(company, turno.fecha.slice(0, 7), quien(user), `Asignó a ${nombrePersona(company, _id)} el turno de ${donde}.${porque}`);
  });

  api.post('/programacion/adicional', 'programacion.update', ({ body, user }) => {
    const { _id: un_id } = puestosProgramados.need(textOf(body['un_id']));
    const fecha = dia(body['fecha']);
    const codigo = (['D', 'N', 'F'] as CodigoTurno[]).find((one) => one === body['turno']);
    // Only F brings its own hours. Missing ones become NaN, which fails the checks below. The
    // fallback to D for an unknown code is never stored, since that code is refused as well.
    const horas =
      codigo === 'F' ? { hora_inicio: Number(body['hora_inicio'] ?? NaN), horas: Number(body['horas'] ?? NaN) } : HORAS[codigo ?? 'D'];
    const enPunto = Number.isInteger(horas.hora_inicio) && horas.hora_inicio >= 0 && horas.hora_inicio < 24;
    // The range is written as what must hold and then negated, because every comparison with NaN
    // is false and a test for too small or too large would let it through.
    if (!fecha || !codigo || !enPunto || !(horas.horas > 0 && horas.horas <= 24)) {
      throw refuse(400, 'Revise el día y las horas del turno: empieza entre 0 y 23, y dura de 1 a 24 horas.', { code: 'validation' });
    }
    // Without a person the shift is stored open and waits in the list to be covered.
    const employee_id = body['employee_id'] ? empleados.need(textOf(body['employee_id']))._id : null;
    const motivo = textOf(body['motivo']).trim();
    // Built before the checks because impedimento needs a shift to compare, though nothing is
    // stored until they pass.
    const turno: TurnoProgramado = {
      _id: newId(),
      un_id,
      fecha,
      turno: codigo,
      ...horas,
      plaza: 0,
      titular_id: null,
      employee_id,
      adicional: true,
      motivo,
    };
    const contra = employee_id && impedimento(company, planActual(company), turno, employee_id);
    // This route has no way to force the exception, so the refusal is replaced by one without the
    // mark that explains the detour. Other refusals go out as they are.
    if (contra)
      throw 'reves' in contra.body
        ? refuse(409, 'Esa persona sale de un turno de noche. Guarde el turno sin persona y asígnela con motivo en «Cubrir».')
        : contra;
    turnos.put(turno);
    anotar(company, fecha.slice(0, 7), quien(user), `Agregó un turno el ${corta(fecha)} en ${nombrePuesto(company, un_id)}.`);
  });
}
