/*
 * Serves the routes that list the posts, show one in detail, and save its contract and its crew. A
 * contract passes leerConfig before anything is written; then pasarFases carries the holders over
 * to the new cycle and generarPuesto is called if a suitable month already includes the post. A
 * crew can be saved only on a valid contract, since positions are counted in the cycle that comes
 * from it. Both paths write to company.personasTurnos, where a person has one record with a type,
 * a route of posts and, for holders, a position that goes with a month.
 */
import { isRecord, textOf } from '../../core/records';
import { monthInColombia } from '@core/days/colombia';
import { capitalizeUnitName } from '@core/names/capitalize';
import { matchesWords } from '@core/lists/word-filter';
import type { PuestoProgramacion } from '@pages/programacion/programacion';
import {
  ConfigPuesto,
  configDe,
  CuadrillaGuardada,
  enCiclo,
  FRANJAS,
  Franjas,
  PuestoProgramacionDetalle,
} from '@pages/programacion/puesto';
import type { Company } from '../../company/company';
import type { PersonaTurnos } from '../../company/programacion';
import {
  cicloDe,
  diasDelMes,
  esValido,
  fasesCompletas,
  horarioTexto,
  necesita,
  posicionEn,
  SEMANAS,
  turnosContratados,
} from '../../company/turnos';
import type { Demo } from '../../core/area';
import type { Fields } from '../../core/records';
import { refuse } from '../../core/refusal';
import { contar, generarPuesto, nombrePersona, nombrePuesto, periodoDe, planActual, anotar, quien } from './plan';

/** What a client contracted, in a line. */
export function textoDe(config: ConfigPuesto): string {
  // A rotation is stored with hyphens and shown with x, so 2-2-2 reads 2x2x2. A fixed schedule
  // shows its hours instead, from 6 and for 8 hours where the config has none. A week key that
  // SEMANAS lacks is shown as it stands, and holidays are mentioned only when they are excluded.
  const { esquema, franjas, patron, semana, festivos } = config;
  const horario = horarioTexto({ hora_inicio: config.hora_inicio ?? 6, horas: config.horas ?? 8 });
  const turnos =
    esquema === 'fijo' ? `Horario fijo de ${horario}` : `${FRANJAS[franjas]}${patron ? `, rotación ${patron.replaceAll('-', 'x')}` : ''}`;
  const dias = (SEMANAS[semana]?.nombre ?? semana).toLowerCase();
  return [turnos, dias, ...(festivos ? [] : ['sin festivos'])].join(' · ');
}

/**
 * A holder's route is the single post that guardarCuadrilla gives him, but a reliever's may have
 * several, so one reliever can appear in the crews of several posts.
 */
const enCuadrilla = ({ personasTurnos }: Company, un_id: string, wanted: PersonaTurnos['tipo']): PersonaTurnos[] =>
  personasTurnos.filter(({ tipo, ruta }) => tipo === wanted && ruta.includes(un_id));

/** How far the holders' rotation goes this month, before anybody is absent. */
function teoria(config: ConfigPuesto, titulares: readonly PersonaTurnos[], periodo: string): PuestoProgramacionDetalle['teoria'] {
  const ciclo = cicloDe(config);
  const fases = fasesCompletas(ciclo, titulares, config.servicios ?? 1);
  const dias = diasDelMes(periodo);
  const requeridos = dias.flatMap((fecha) => turnosContratados(config, fecha));
  // Coverage is counted by day and by letter, because a spare person on D can't fill an open N.
  const cubiertos = dias.reduce((sum, fecha) => {
    // A holder without a phase ends up at index -1, which finds no letter, so he covers nothing
    // that day. Without a cycle, everybody stands on F every day.
    const letras = fases.map((fase) => (ciclo.length ? ciclo[posicionEn(fase, fecha, ciclo) ?? -1] : 'F'));
    const pedidos = requeridos.filter((turno) => turno.fecha === fecha);
    return (
      sum +
      (['D', 'N', 'F'] as const).reduce((count, letra) => {
        // The smaller number counts: three holders on D for two contracted D shifts cover 2, and
        // one holder covers 1 and leaves the other open. This also keeps huerfanos from going
        // below zero.
        const hay = letras.filter((otra) => otra === letra).length;
        return count + Math.min(hay, pedidos.filter(({ turno }) => turno === letra).length);
      }, 0)
    );
  }, 0);
  return { ventana: dias.length, requeridos: requeridos.length, titulares: cubiertos, huerfanos: requeridos.length - cubiertos };
}

function detalleDe(company: Company, un_id: string, periodo: string): PuestoProgramacionDetalle {
  const { unidades, puestosProgramados, empleados } = company;
  const { direccion } = unidades.need(un_id);
  const config = puestosProgramados.get(un_id);
  // A stored config that isn't valid still gives its text and its crew, but an empty cycle, a need
  // of 0 and no theory. Holders then show their stored position, not the one worked out for the
  // first day of the month asked for.
  const valido = !!config && esValido(config);
  const ciclo = config && valido ? cicloDe(config) : [];
  const titulares = enCuadrilla(company, un_id, 'titular');
  return {
    puesto: { nombre: nombrePuesto(company, un_id), direccion },
    config: config ?? null,
    personas: [...titulares, ...enCuadrilla(company, un_id, 'relevante')].map((persona) => ({
      tipo: persona.tipo,
      employee_id: persona._id,
      nombre: nombrePersona(company, persona._id),
      cedula: empleados.get(persona._id)?.cedula ?? '',
      ...(persona.tipo === 'titular'
        ? { posicion: ciclo.length ? posicionEn(persona, `${periodo}-01`, ciclo) : persona.posicion }
        : { ruta: persona.ruta.map((id) => ({ nombre: nombrePuesto(company, id) })) }),
    })),
    texto: config ? textoDe(config) : '',
    necesita: config && valido ? necesita(config) : 0,
    teoria: config && valido ? teoria(config, titulares, periodo) : null,
    valido,
    ciclo,
  };
}

/**
 * Both bounds are allowed. leerConfig goes down this list in order, so a body with several bad
 * values is refused with the text of the first one.
 */
const RANGOS = [
  ['hora_inicio', 0, 23, 'La hora en que empieza va de 0 a 23.'],
  ['horas', 1, 24, 'El turno dura de 1 a 24 horas.'],
  ['servicios', 1, 30, 'Puede haber de 1 a 30 vigilantes a la vez.'],
] as const;

function leerConfig(body: Fields): ConfigPuesto {
  const sent = body as Partial<ConfigPuesto>;
  for (const [field, from, to, text] of RANGOS) {
    const value = sent[field];
    // Number.isInteger turns away a missing value, 7.5 and the text "8" alike, so all three fields
    // have to come as whole numbers.
    if (!Number.isInteger(value) || Number(value) < from || Number(value) > to) throw refuse(400, text, { code: 'validation' });
  }
  const config = configDe(sent);
  // Own keys only: a name that every object inherits, such as toString, must not pass as a week or
  // a set of shifts.
  const known = Object.hasOwn(SEMANAS, config.semana) && Object.hasOwn(FRANJAS, config.franjas satisfies Franjas);
  // A rotation has two or three numbers of one or two digits: 4-2 and 2-2-2 pass, 6 and 2-2-2-2
  // don't. An empty one skips the test.
  if (!known || (config.patron && !/^\d{1,2}(-\d{1,2}){1,2}$/.test(config.patron)))
    throw refuse(400, 'Revise los días, las franjas y la rotación.', { code: 'validation' });
  // Days are compared as text, which follows the calendar only while they are written year first.
  // A service that ends on the day it begins is accepted.
  if (config.desde && config.hasta && config.hasta < config.desde)
    throw refuse(400, 'El servicio no puede terminar antes de empezar.', { code: 'validation' });
  return config;
}

/**
 * Another rotation: everybody stays on the day of the cycle on which the dialog shows them this month. Whoever stood on
 * one that it lacks has none: folded back, two would do the same shifts and leave the others open.
 */
function pasarFases(company: Company, un_id: string, antes: ConfigPuesto | undefined, ahora: ConfigPuesto): void {
  // Cycles are compared by their letters, so a change that leaves the cycle alone, such as another
  // street-side detail of the contract, moves nobody.
  const [viejo, nuevo] = [antes ? cicloDe(antes) : [], cicloDe(ahora)];
  if (!nuevo.length || nuevo.join('') === viejo.join('')) return;
  const periodo = monthInColombia();
  for (const persona of enCuadrilla(company, un_id, 'titular')) {
    // The position is worked out in the old cycle for the first of this month, and the stored one
    // serves where that gives none. It is then saved with this month as its date, and dada is
    // cleared because it was counted in the old cycle.
    const posicion = posicionEn(persona, `${periodo}-01`, viejo) ?? persona.posicion;
    company.personasTurnos.update(persona._id, { posicion: enCiclo(posicion, nuevo), periodo, dada: undefined });
  }
}

/** Notes for each holder without a phase of his own the one that he has among the others. */
function conFases(company: Company, puesto: ConfigPuesto & { _id: string }): Map<string, PersonaTurnos['dada']> {
  // Phases are matched to holders by index, so both lists must keep the same order. A holder with
  // a position of his own gets undefined, which also clears an earlier note.
  const titulares = enCuadrilla(company, puesto._id, 'titular');
  const fases = fasesCompletas(cicloDe(puesto), titulares, puesto.servicios ?? 1);
  return new Map(
    titulares.map(({ _id, posicion }, index) => {
      const { posicion: dada = null, periodo = '' } = fases[index] ?? {};
      const suya = posicion === null && dada !== null ? { posicion: dada, periodo } : undefined;
      company.personasTurnos.update(_id, { dada: suya });
      return [_id, suya];
    }),
  );
}

/** Gives the post this crew. Whoever belongs to another one has to leave it first. */
function guardarCuadrilla(company: Company, puesto: ConfigPuesto & { _id: string }, periodo: string, body: Fields): void {
  const { _id: un_id } = puesto;
  const { personasTurnos, empleados } = company;
  // A list that is missing or isn't an array counts as empty, and whoever is left out of the lists
  // leaves the crew. If an employee is sent twice as holder, the last position stands; if sent as
  // holder and reliever, he is a holder.
  const sent = Array.isArray(body['titulares']) ? body['titulares'].filter(isRecord) : [];
  const titulares = new Map(sent.map(({ employee_id, posicion }) => [textOf(employee_id), typeof posicion === 'number' ? posicion : null]));
  const relevantes = (Array.isArray(body['relevantes']) ? body['relevantes'].map(textOf) : []).filter((id) => !titulares.has(id));

  // Everybody is checked before the first write, so a refusal leaves the old crew whole. A
  // reliever of another post may also relieve here, but can't become a holder here while that post
  // is on his route. A holder elsewhere is refused in either role.
  for (const id of [...titulares.keys(), ...relevantes]) {
    empleados.need(id);
    const { tipo, ruta = [] } = personasTurnos.get(id) ?? {};
    const otra = ruta.find((puesto) => puesto !== un_id);
    const suelta = tipo === 'disponible' || (tipo === 'relevante' && !titulares.has(id));
    if (otra && !suelta)
      throw refuse(
        409,
        `${nombrePersona(company, id)} es ${tipo ?? ''} de ${nombrePuesto(company, otra)}. Quítelo primero de esa cuadrilla.`,
      );
  }
  // By their order alone, those who stay would change shifts with each one who comes or goes.
  const dadas = conFases(company, puesto);
  // Only those left out of the new crew get past the first check. A reliever with route A, B who
  // leaves B keeps A; a holder, or a reliever with no other post, loses his record.
  for (const { _id, tipo, ruta } of personasTurnos.filter((persona) => persona.tipo !== 'disponible' && persona.ruta.includes(un_id))) {
    if (titulares.has(_id) || relevantes.includes(_id)) continue;
    const quedan = ruta.filter((puesto) => puesto !== un_id);
    if (tipo === 'relevante' && quedan.length) personasTurnos.update(_id, { ruta: quedan });
    else personasTurnos.remove(_id);
  }
  const ciclo = cicloDe(puesto);
  for (const [_id, posicion] of titulares)
    personasTurnos.put({ _id, tipo: 'titular', ruta: [un_id], posicion: enCiclo(posicion, ciclo), periodo, dada: dadas.get(_id) });
  conFases(company, puesto);
  // A reliever keeps his other posts and gets this one at the end, once: A, B becomes A, B, C.
  // Somebody who was not a reliever starts with this post alone.
  for (const _id of relevantes) {
    const antes = personasTurnos.get(_id);
    const ruta = antes?.tipo === 'relevante' ? antes.ruta : [];
    personasTurnos.put({ _id, tipo: 'relevante', ruta: ruta.includes(un_id) ? ruta : [...ruta, un_id], posicion: null, periodo });
  }
}

export function puestosRoutes({ api, company }: Demo): void {
  const { unidades, puestosProgramados, mesesTurnos } = company;

  api.get('/programacion/puestos', 'programacion.read', ({ query }) => {
    // With solo, "configurados" keeps the posts that have a contract and any other text keeps
    // those without one. Units that aren't active are listed only while they have a contract.
    const { q = '', solo } = query;
    const items = unidades
      .filter(({ _id, estado }) => estado === 'activa' || !!puestosProgramados.get(_id))
      .filter(({ nombre, direccion }) => matchesWords(`${nombre} ${direccion ?? ''}`, q))
      .map(({ _id, nombre, direccion }): PuestoProgramacion => {
        const config = puestosProgramados.get(_id);
        return {
          un_id: _id,
          nombre: capitalizeUnitName(nombre),
          direccion,
          configurado: !!config,
          texto: config ? textoDe(config) : '',
          servicios: config?.servicios ?? 0,
          necesita: config && esValido(config) ? necesita(config) : null,
          titulares: enCuadrilla(company, _id, 'titular').length,
          relevantes: enCuadrilla(company, _id, 'relevante').length,
        };
      })
      .filter(({ configurado }) => !solo || configurado === (solo === 'configurados'))
      .sort((a, b) => a.nombre.localeCompare(b.nombre, 'es'));
    return { items, total: items.length };
  });

  api.get('/programacion/puestos/:un_id', 'programacion.read', ({ params, query }) =>
    detalleDe(company, params.un_id, periodoDe(query['periodo'])),
  );

  api.put('/programacion/puestos/:un_id', 'programacion.config', ({ params, body }) => {
    const { _id } = unidades.need(params.un_id);
    // The old config has to be read before the put replaces it, since pasarFases compares both
    // cycles. A refusal from leerConfig comes before any write.
    const [antes, config] = [puestosProgramados.get(_id), leerConfig(body)];
    puestosProgramados.put({ _id, ...config });
    pasarFases(company, _id, antes, config);
    // What is no longer contracted needs nobody.
    const generados = mesesTurnos.filter(({ puestos }) => puestos.includes(_id)).map((mes) => mes._id);
    // Months sort as text. If 2031-05, 2031-03 and 2031-04 include the post and the default period
    // is 2031-04, the call is made for 2031-04; with none from there on, nothing is generated.
    const [primero] = generados.filter((periodo) => periodo >= periodoDe(undefined)).sort();
    if (primero) generarPuesto(company, _id, primero);
  });

  api.put('/programacion/puestos/:un_id/cuadrilla', 'programacion.config', ({ params, body, user }): CuadrillaGuardada => {
    const puesto = puestosProgramados.need(params.un_id);
    const periodo = periodoDe(body['periodo']);
    if (!esValido(puesto)) throw refuse(409, 'Guarde primero lo que contrató el cliente.');
    guardarCuadrilla(company, puesto, periodo, body);
    generarPuesto(company, puesto._id, periodo);
    anotar(company, periodo, quien(user), `Guardó la cuadrilla de ${nombrePuesto(company, puesto._id)}.`);
    // The plan is read after generarPuesto has run, and only this post's shifts in the saved month
    // go into the counts of the answer.
    const { turnos, cubiertos, sin_cubrir } = contar(
      planActual(company).turnos.filter(({ un_id, fecha }) => un_id === puesto._id && fecha.startsWith(periodo)),
    );
    return { generado: { turnos, cubiertos, sin_cubrir } };
  });
}
