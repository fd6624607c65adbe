/*
 * Serves the vacation planner: balances, each person's history, birthdays, and the routes that
 * register, load, annul and cut off vacations. Days taken are absences of type `vacaciones`, while
 * days paid in money live in `vacacionesPagadas`; the history merges both into one shape. The
 * routes check that the user sees the employee and validate the input before they write. Changes
 * to vacations or to the cut-off leave a note on the employee through `anotar`, directly or by way
 * of the helpers called.
 */
import type { Empleado } from '@company/empleado';
import { todayInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import type { Cumpleanos } from '@pages/fechas/cumpleanos/cumpleanos';
import type { Vacacion } from '@pages/fechas/vacaciones/vacacion';
import { antiguedadDesde } from '../../company/vinculos';
import { AusenciaGuardada, diaDe, diasDe, mediodia, periodoDe, seCruzan, VacacionPagada } from '../../company/ausencias';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { Fields, isRecord, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';
import { readNumber, readOptional } from '../../core/typed';
import { personaDe } from '../ausencias/persona';
import { anularAusencia, avisarAusencias, nombreDe } from '../ausencias/registrar';
import { anotar } from '../empleados/empleados';
import { contratoVigente, saldosDe } from './saldo';
import { aprobarVacaciones, comprobarPeriodo, cruzada, entre, yaRegistradas } from './vacaciones';

const read = 'employees.read';
const write = 'employees.update';

/**
 * Builds the refusal without throwing it, so callers must write `throw` themselves.
 */
const invalido = (text: string) => refuse(422, text, { code: 'validation_error' });
/** The Colombian day of what was sent. */
function needDia(value: unknown, otherwise: string): string {
  // Text that is no date parses to `NaN` and is refused with the caller's message. The result is a
  // year-month-day text, which is why later code can compare days with `<` and `>` and split them
  // on the hyphen.
  const text = textOf(value);
  if (!Date.parse(text)) throw invalido(otherwise);
  return diaDe(text);
}

/** The planner: vacation balances, what they are made of, and birthdays. */
export const area: Area = (demo) => {
  const { api, company } = demo;
  const { ausencias, cortesVacaciones, empleados, vacacionesPagadas } = company;

  // Balances and birthdays cover active employees only. `needEmpleado` does not look at the state,
  // so the history of someone inactive can still be opened by whoever sees that person.
  const activos = (user: SignedIn): Empleado[] =>
    empleados.filter(({ _id, estado }) => estado === 'activo' && seesEmployee(user, _id, company));
  // Sight is checked before the lookup, so an employee out of reach is answered as not found.
  const needEmpleado = (id: string, user: SignedIn): Empleado => {
    if (!seesEmployee(user, id, company)) throw notFound();
    return empleados.need(id);
  };

  api.get('/fechas/vacaciones', read, ({ user }) => ({ items: saldosDe(company, activos(user)) }));
  api.get('/fechas/cumpleanos', read, ({ user }) => ({
    // The job title as its catalogue writes it, by which the console filters.
    items: activos(user).map(({ _id, fecha_nacimiento, cargo_id, cargo_texto }): Cumpleanos => ({
      _id,
      ...personaDe(company, _id),
      cargo: company.cargos.get(idOf(cargo_id) ?? '')?.nombre ?? cargo_texto,
      fecha_nacimiento,
    })),
  }));

  // Turns an absence into a planner row. The days come from `diasDe`, and only the first
  // attachment is shown. A missing start becomes an empty text because the history sorts by
  // calling `localeCompare` on this field.
  const descanso = (one: AusenciaGuardada): Vacacion => ({
    _id: one._id,
    tipo: 'disfrutada',
    estado: one.estado,
    origen: one.origen,
    fecha_inicio: one.fecha_inicio ?? '',
    fecha_fin: one.fecha_fin,
    dias_habiles: diasDe(one),
    created_by_nombre: one.revisada_por_nombre,
    created_at: one.revisada_en,
    justificacion: one.descripcion,
    adjunto_url: one.adjuntos?.[0]?.url,
    adjunto_nombre: one.adjuntos?.[0]?.nombre,
  });
  // `adjuntos` and `dias` are taken out before the spread, so the row carries them only under the
  // planner's own names.
  const pago = ({ adjuntos, dias, ...one }: VacacionPagada): Vacacion => ({
    ...one,
    tipo: 'compensada',
    dias_habiles: dias,
    adjunto_url: adjuntos?.[0]?.url,
    adjunto_nombre: adjuntos?.[0]?.nombre,
  });
  api.get('/fechas/vacaciones/:id/historial', read, ({ params, user }) => {
    const { _id } = needEmpleado(params.id, user);
    const suya = ({ employee_id }: { employee_id: string }): boolean => employee_id === _id;
    // Only approved and annulled absences belong to the history; a request still pending does not
    // appear.
    const descansos = ausencias.filter(
      (one) => suya(one) && one.tipo === 'vacaciones' && (one.estado === 'aprobada' || one.estado === 'anulada'),
    );
    // Swapping `b` and `a` puts the latest start first, so a vacation from March 2024 comes before
    // one from November 2023.
    const items = [...descansos.map(descanso), ...vacacionesPagadas.filter(suya).map(pago)];
    return { items: items.sort((a, b) => b.fecha_inicio.localeCompare(a.fecha_inicio)) };
  });

  // Stores vacation days paid in money. The arguments are read before `add` runs, so a bad day or
  // amount throws with nothing stored. Half a day is the least that can be paid, and the amount of
  // money is optional.
  const pagar = (body: Fields, user: SignedIn, comun: Pick<VacacionPagada, 'employee_id' | 'justificacion' | 'adjuntos'>): void => {
    const dias = readNumber(body['dias'], 'Días que se le pagan', { min: 0.5, max: 400 });
    const { _id } = vacacionesPagadas.add({
      ...comun,
      estado: 'aprobada',
      origen: 'planificador',
      dias,
      fecha_inicio: mediodia(needDia(body['fecha_inicio'], 'Indique el día del pago.')),
      valor_pagado: readOptional(body['valor_pagado'], 'Valor pagado'),
      created_by_nombre: nombreDe(user),
    });
    anotar(company, user, comun.employee_id, 'Vacaciones', `Se le pagaron ${dias} días de vacaciones en dinero.`);
    avisarAusencias(demo, _id);
  };
  api.post('/fechas/vacaciones', write, ({ body, user }) => {
    const { _id: employee_id } = needEmpleado(textOf(body['employee_id']), user);
    const [url, nombre] = [textOf(body['adjunto_url']), textOf(body['adjunto_nombre'])];
    // A file name without its address is ignored, as there would be nothing to open.
    const adjuntos = url ? [{ url, nombre }] : [];
    const texto = textOf(body['justificacion']).trim() || null;
    // A payment has no period to compare and answers no request, so it leaves before the checks on
    // dates and reports that none was closed.
    if (body['tipo'] === 'compensada') {
      pagar(body, user, { employee_id, justificacion: texto, adjuntos });
      return { solicitudes_cerradas: false };
    }
    const periodo = {
      desde: needDia(body['fecha_inicio'], 'Indique el inicio de las vacaciones.'),
      hasta: needDia(body['fecha_fin'], 'Indique hasta qué día van las vacaciones.'),
    };
    comprobarPeriodo(periodo);
    // The clash is looked for before any request is touched, so a refusal leaves the pending ones
    // as they were.
    const otra = cruzada(company, employee_id, periodo);
    if (otra) throw yaRegistradas(periodoDe(otra));

    // What the person asked for is answered with it: the request for these days, else the one that left them open.
    const pedidas = ausencias.filter((one) => one.employee_id === employee_id && one.tipo === 'vacaciones' && one.estado === 'pendiente');
    // Say the period is 10 to 14 March. A request for 12 to 20 March crosses it and wins, even if
    // it comes later in the list. Without one, a request with no dates is taken, and failing that
    // the first pending one, though its own dates are different.
    const pedida =
      pedidas.find((one) => {
        const suyo = periodoDe(one);
        return !!suyo && seCruzan(suyo, periodo);
      }) ??
      pedidas.find((one) => !periodoDe(one)) ??
      pedidas[0];
    if (pedida) {
      // A new justification replaces the one in the request, and an empty one keeps it. New
      // attachments go first, and since `descanso` shows only the first, the planner's file is the
      // one seen.
      const con = { descripcion: texto ?? pedida.descripcion, adjuntos: [...adjuntos, ...(pedida.adjuntos ?? [])] };
      // `update` runs first and its result is what gets approved, so the approval works on the
      // merged text and files. Returning here skips the `add` below, which would register the same
      // days a second time.
      aprobarVacaciones(demo, user, ausencias.update(pedida._id, con), periodo);
      return { solicitudes_cerradas: true };
    }
    // One instant serves as both request and review time, because the absence is created already
    // approved.
    const ahora = new Date().toISOString();
    const { _id } = ausencias.add({
      fuente: 'vacacion',
      employee_id,
      tipo: 'vacaciones',
      estado: 'aprobada',
      origen: 'planificador',
      fecha_inicio: mediodia(periodo.desde),
      fecha_fin: mediodia(periodo.hasta),
      descripcion: texto,
      adjuntos,
      fecha_solicitud: ahora,
      registrado_por: nombreDe(user),
      revisada_por_nombre: nombreDe(user),
      revisada_en: ahora,
    });
    anotar(company, user, employee_id, 'Vacaciones', `Se registraron sus vacaciones ${entre(periodo)}.`);
    avisarAusencias(demo, _id);
    return { solicitudes_cerradas: false };
  });

  api.post('/fechas/vacaciones/lote', write, ({ body, user }) => {
    const { _id: employee_id } = needEmpleado(textOf(body['employee_id']), user);
    // Entries that are not objects are dropped silently, but a bad day or number in any other
    // entry throws. The whole batch is read and checked before the loop, so such an error stores
    // none of it.
    const periodos = (Array.isArray(body['periodos']) ? body['periodos'] : []).filter(isRecord).map((periodo) => ({
      desde: needDia(periodo['fecha_inicio'], 'A un periodo le falta el primer día.'),
      hasta: needDia(periodo['fecha_fin'], 'A un periodo le falta el último día.'),
      dias: readNumber(periodo['dias'], 'Días del periodo', { min: 0.5, max: 400 }),
      nota: textOf(periodo['nota']).trim() || null,
    }));
    if (!periodos.length) throw invalido('No llegó ningún periodo.');
    // Equal days pass, since a vacation may last a single day.
    if (periodos.some(({ desde, hasta }) => hasta < desde)) throw invalido('Un periodo termina antes de empezar.');
    // A period that ends today is accepted; one that ends tomorrow refuses the whole batch.
    const futuro = periodos.find(({ hasta }) => hasta > todayInColombia());
    if (futuro) throw invalido(`Las vacaciones ${entre(futuro)} todavía no han pasado: regístrelas con «Asignar vacaciones».`);
    const ahora = new Date().toISOString();
    const omitidos: object[] = [];
    // A period that crosses one already registered is skipped and reported, and the rest go on.
    // `cruzada` is asked again on each turn, after the earlier periods were added, so the order of
    // the batch decides which of two crossing periods stays.
    for (const { desde, hasta, dias, nota } of periodos) {
      if (cruzada(company, employee_id, { desde, hasta })) {
        omitidos.push({ fecha_inicio: desde, fecha_fin: hasta });
        continue;
      }
      // The days are stored as they were sent, not counted from the dates, and `historico` tells
      // these records apart from those assigned in the planner.
      ausencias.add({
        fuente: 'vacacion',
        employee_id,
        tipo: 'vacaciones',
        estado: 'aprobada',
        origen: 'historico',
        fecha_inicio: mediodia(desde),
        fecha_fin: mediodia(hasta),
        dias,
        descripcion: nota,
        fecha_solicitud: ahora,
        registrado_por: nombreDe(user),
        revisada_por_nombre: nombreDe(user),
        revisada_en: ahora,
      });
      anotar(company, user, employee_id, 'Vacaciones', `Cargadas del archivo: ${dias} días ${entre({ desde, hasta })}.`);
    }
    // Sent once for the whole batch, with the employee's id because no single record stands for
    // it. It also goes out when each period was skipped.
    avisarAusencias(demo, employee_id);
    // With five periods sent and two skipped, `creados` is 3.
    return { creados: periodos.length - omitidos.length, omitidos };
  });

  api.delete('/fechas/vacaciones/item/:id', write, ({ params, user }) => {
    // The id may belong to either collection, so payments are tried first and absences second. A
    // payment is given the type `vacaciones` to pass the same check as an absence; an absence of
    // another type is answered as not found, and so cannot be annulled through this route.
    const pagada = vacacionesPagadas.get(params.id);
    const { employee_id, tipo } = pagada ? { ...pagada, tipo: 'vacaciones' } : ausencias.need(params.id);
    if (tipo !== 'vacaciones' || !seesEmployee(user, employee_id, company)) throw notFound();
    if (!pagada) anularAusencia(demo, user, params.id, 'Anuladas en el Planificador.');
    else if (pagada.estado === 'anulada') throw refuse(409, 'Ya estaba anulada. Recargue la lista.', { code: 'estado_invalido' });
    else {
      // The payment is marked and not removed, so it stays in the history as annulled.
      vacacionesPagadas.update(params.id, { estado: 'anulada' });
      avisarAusencias(demo, params.id);
    }
    // Reached only after the annulment went through, since the refusals above throw.
    anotar(company, user, employee_id, 'Vacaciones', 'Se anuló un registro de vacaciones y sus días volvieron al acumulado.');
  });

  api.put('/fechas/vacaciones/:id/corte', write, ({ params, body, user }) => {
    const { _id } = needEmpleado(params.id, user);
    // Only an explicit `null` withdraws the cut-off. A missing field is `undefined`, so it goes to
    // the other branch and is read as a date.
    if (body['fecha'] === null) {
      if (cortesVacaciones.get(_id)) cortesVacaciones.remove(_id);
      anotar(company, user, _id, 'Vacaciones', 'Se retiró el corte del histórico de vacaciones.');
    } else {
      const fecha = needDia(body['fecha'], 'Escoja la fecha del corte.');
      const saldo = readNumber(body['saldo'], 'Días pendientes', { max: 2000 });
      // The order of the checks decides which message is given: first a current contract, then a
      // day that is not in the future, then one not before the seniority date. If no such date is
      // known, the empty fallback lets any day pass, because no text sorts before it.
      const contrato = contratoVigente(company, _id);
      if (!contrato) throw refuse(409, 'Este empleado no tiene un contrato vigente con fecha de ingreso.', { code: 'sin_contrato' });
      if (fecha > todayInColombia()) throw refuse(422, 'La fecha de corte no puede ser futura.', { code: 'corte_futuro' });
      if (fecha < (antiguedadDesde(company, company.empleados.need(_id)) ?? '')) {
        throw refuse(422, 'La fecha de corte no puede ser anterior al inicio del contrato.', { code: 'corte_antes_del_ingreso' });
      }
      const nota = textOf(body['nota']).trim().slice(0, 500);
      // The record's key is the employee's id, so each person has at most one cut-off and a new
      // one replaces the last.
      cortesVacaciones.put({ _id, fecha, saldo, nota, por_nombre: nombreDe(user), en: new Date().toISOString() });
      // Turns 2024-03-05 into 05/03/2024 for the note; the stored day keeps its original order.
      const [year, month, day] = fecha.split('-');
      const texto = `Corte del histórico de vacaciones al ${day}/${month}/${year} con ${saldo} días pendientes.${nota ? ` ${nota}` : ''}`;
      anotar(company, user, _id, 'Vacaciones', texto);
    }
  });
};
