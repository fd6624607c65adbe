/*
 * Serves absences over HTTP: staff list, register, edit, comment on, approve, reject and annul
 * them, and requests come in from the portal. Records live in the company's `ausencias`
 * collection; a change to a stored one first passes the checks on scope, permission and state, is
 * then written, and is announced to the consoles. Vacations go a way of their own: whoever keeps
 * the planner may decide them, and their approval is handed to `aprobarVacaciones`. Answers that
 * carry a record join it with the person's data at the time of reading.
 */
import { Ausencia, TIPOS_AUSENCIA } from '@shared/ausencias/ausencia';
import { AusenciaGuardada, diaDe, diasDe, mediodia, periodoDe } from '../../company/ausencias';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { answerList, Fields, isRecord, textOf } from '../../core/records';
import { forbidden, notFound, refuse } from '../../core/refusal';
import type { Permission } from '../../core/routes';
import { seesEmployee } from '../../core/scope';
import { aprobarVacaciones } from '../fechas/vacaciones';
import { personaDe } from './persona';
import { desdePortal } from './portal';
import { anularAusencia, avisarAusencias, nombreDe, registrarAusencia } from './registrar';

const read = 'ausencias.read';
/** Vacations belong to the planner as well, whose people have another permission. */
const readers = [read, 'employees.read'] as const;
const writers = ['ausencias.update', 'employees.update'] as const;

const invalido = (text: string) => refuse(422, text, { code: 'validation_error' });

/** Absences, vacation requests, and the planner's periods beside them. */
export const area: Area = (demo) => {
  const { api, auth, company, control } = demo;
  const { ausencias } = company;

  // Vacations need no further permission here, as the routes have already asked for one of theirs;
  // every type still has to pass the scope check on the employee. The outer call fixes the user,
  // so that the inner function can serve as a filter.
  const seesAs =
    (user: SignedIn, permiso: Permission) =>
    ({ tipo, employee_id }: AusenciaGuardada): boolean =>
      (tipo === 'vacaciones' || auth.allows(user, permiso)) && seesEmployee(user, employee_id, company);

  // Name and days are worked out at each reading. A person who is gone leaves empty texts, and the
  // trim turns the lone space between two missing names into an empty name.
  const vista = (ausencia: AusenciaGuardada): Ausencia => {
    const { nombres, apellidos, cedula, ...persona } = personaDe(company, ausencia.employee_id);
    return {
      ...ausencia,
      ...persona,
      fuente: ausencia.fuente ?? 'ausencia',
      // Periods from the paper archive are the planner's, too.
      origen: ausencia.origen === 'historico' ? 'planificador' : ausencia.origen,
      empleado_nombre: `${nombres} ${apellidos}`.trim(),
      empleado_cedula: cedula,
      dias: diasDe(ausencia),
    };
  };

  /** A record that can still change, for whoever may change it. */
  const needOpen = (id: string, user: SignedIn): AusenciaGuardada => {
    const ausencia = ausencias.need(id);
    // The order decides the answer: an employee outside the user's scope looks like a record that
    // doesn't exist, a type the user may not change is forbidden, and the state is looked at last
    // (409).
    if (!seesEmployee(user, ausencia.employee_id, company)) throw notFound();
    if (!seesAs(user, 'ausencias.update')(ausencia)) throw forbidden();
    if (ausencia.fuente === 'vacacion') throw refuse(409, 'Estas vacaciones se cambian en el Planificador.', { code: 'estado_invalido' });
    if (ausencia.estado === 'rechazada' || ausencia.estado === 'anulada') {
      throw refuse(409, `La ausencia ya está ${ausencia.estado}: no se puede cambiar.`, { code: 'estado_invalido' });
    }
    return ausencia;
  };
  // An approved absence passes `needOpen` but stops here, so a second decision on the same request
  // gets a 409 in place of overwriting the first.
  const needPending = (id: string, user: SignedIn): AusenciaGuardada => {
    const ausencia = needOpen(id, user);
    if (ausencia.estado !== 'pendiente') throw refuse(409, 'Ya se decidió. Recargue la lista.', { code: 'estado_invalido' });
    return ausencia;
  };
  const needMotivo = (body: Fields): string => {
    const motivo = textOf(body['motivo']).trim();
    if (motivo.length < 3) throw invalido('Escriba el motivo.');
    return motivo;
  };
  // Anything that isn't a list counts as no files, and entries that aren't records are dropped.
  // Name and time of the upload come from the server, not from the body.
  const archivos = (value: unknown, user: SignedIn) =>
    (Array.isArray(value) ? value : []).filter(isRecord).map((archivo) => ({
      url: textOf(archivo['url']),
      nombre: textOf(archivo['nombre']),
      mime: textOf(archivo['mime']),
      subido_por_nombre: nombreDe(user),
      fecha: new Date().toISOString(),
    }));
  const datos = (body: Fields) => {
    const [tipo, desde, hasta] = ['tipo', 'fecha_inicio', 'fecha_fin'].map((field) => textOf(body[field]));
    if (!tipo || !Object.hasOwn(TIPOS_AUSENCIA, tipo)) throw invalido('Falta el tipo de ausencia.');
    if (!desde || !hasta || !Date.parse(desde) || !Date.parse(hasta)) throw invalido('Faltan las fechas.');
    if (diaDe(hasta) < diaDe(desde)) throw invalido('La fecha fin no puede ser anterior al inicio.');
    return {
      tipo: tipo as keyof typeof TIPOS_AUSENCIA,
      subtipo: textOf(body['subtipo']) || null,
      fecha_inicio: mediodia(diaDe(desde)),
      fecha_fin: mediodia(diaDe(hasta)),
      remunerada: typeof body['remunerada'] === 'boolean' ? body['remunerada'] : null,
      descripcion: textOf(body['descripcion']) || null,
    };
  };

  api.get('/ausencias', readers, ({ query, user }) => {
    const { items, total } = answerList(ausencias.filter(seesAs(user, read)).map(vista), query, {
      search: ['empleado_nombre', 'empleado_cedula'],
      sort: '-fecha_solicitud',
      filters: {
        // Both filters together keep what overlaps the range: an absence from the 10th to the 14th
        // is found with 12 to 20. One without dates drops out as soon as either is set.
        desde: (one, dia) => !!one.fecha_fin && diaDe(one.fecha_fin) >= diaDe(dia),
        hasta: (one, dia) => !!one.fecha_inicio && diaDe(one.fecha_inicio) <= diaDe(dia),
      },
    });
    return { items: items.map((one) => ({ ...one, adjuntos: undefined, observaciones: undefined })), total };
  });
  api.get('/ausencias/solicitudes-count', read, ({ user }) => ({
    count: ausencias.filter((one) => one.estado === 'pendiente' && one.origen === 'portal' && seesAs(user, read)(one)).length,
  }));
  api.get('/ausencias/:id', readers, ({ params, user }) => {
    const ausencia = ausencias.need(params.id);
    if (!seesAs(user, read)(ausencia)) throw notFound();
    return { item: vista(ausencia) };
  });

  api.post('/ausencias', 'ausencias.create', ({ body, user }) => {
    const employee_id = textOf(body['employee_id']);
    if (!employee_id) throw invalido('Falta el empleado.');
    if (!seesEmployee(user, employee_id, company)) throw forbidden();
    return { item: vista(registrarAusencia(demo, user, { ...datos(body), employee_id, adjuntos: archivos(body['adjuntos'], user) })) };
  });
  api.put('/ausencias/:id', 'ausencias.update', ({ params, body, user }) => {
    // The type is read before the update: `avisarAusencias` needs the old and the new one, so that
    // sick leave is refreshed when an absence turns into one or stops being one.
    const { _id, tipo } = needOpen(params.id, user);
    if (tipo === 'vacaciones') throw refuse(409, 'Las vacaciones se cambian al aprobarlas o en el Planificador.');
    // `datos` builds the full set of fields, so a `subtipo`, `descripcion` or `remunerada` missing
    // from the body is stored as null, not kept.
    const ausencia = ausencias.update(_id, datos(body));
    avisarAusencias(demo, _id, tipo, ausencia.tipo);
    return { item: vista(ausencia) };
  });
  api.post('/ausencias/:id/observaciones', writers, ({ params, body, user }) => {
    const { _id, tipo, observaciones = [] } = needOpen(params.id, user);
    const [texto, adjuntos] = [textOf(body['texto']).trim(), archivos(body['adjuntos'], user)];
    if (!texto && !adjuntos.length) throw invalido('La observación está vacía.');
    const observacion = { autor_nombre: nombreDe(user), fecha: new Date().toISOString(), texto, adjuntos };
    ausencias.update(_id, { observaciones: [...(observaciones ?? []), observacion] });
    avisarAusencias(demo, _id, tipo);
  });

  const revisada = (user: SignedIn) => ({ revisada_por_nombre: nombreDe(user), revisada_en: new Date().toISOString() });
  api.post('/ausencias/:id/aprobar', writers, ({ params, body, user }) => {
    const solicitud = needPending(params.id, user);
    if (solicitud.tipo === 'vacaciones') {
      const [desde, hasta] = [textOf(body['fecha_inicio']), textOf(body['fecha_fin'])];
      if (!desde || !hasta) throw invalido('Indique desde y hasta cuándo van las vacaciones.');
      // The dates come from whoever approves, not from the request, which may have none.
      // `enlazada` tells whether the request was joined to a period that the planner held already.
      return { enlazada: aprobarVacaciones(demo, user, solicitud, { desde: diaDe(desde), hasta: diaDe(hasta) }) };
    }
    // Other types keep the dates of the request, brought to noon of their day: 01:00 UTC on the
    // 15th is still the evening of the 14th in Colombia, so the 14th is stored.
    const periodo = periodoDe(solicitud);
    if (!periodo) throw invalido('La ausencia no tiene fechas. Edítela antes de aprobarla.');
    const fechas = { fecha_inicio: mediodia(periodo.desde), fecha_fin: mediodia(periodo.hasta) };
    ausencias.update(solicitud._id, { estado: 'aprobada', ...fechas, ...revisada(user) });
    avisarAusencias(demo, solicitud._id, solicitud.tipo);
    return { enlazada: false };
  });
  api.post('/ausencias/:id/rechazar', writers, ({ params, body, user }) => {
    const { _id, tipo } = needPending(params.id, user);
    ausencias.update(_id, { estado: 'rechazada', motivo_rechazo: needMotivo(body), ...revisada(user) });
    avisarAusencias(demo, _id, tipo);
  });
  api.post('/ausencias/:id/anular', writers, ({ params, body, user }) => {
    // A pending request passes this check, but `anularAusencia` accepts approved ones alone and
    // answers it with a 409.
    const { _id } = needOpen(params.id, user);
    anularAusencia(demo, user, _id, needMotivo(body));
  });

  control.action('ausencia', (data) => desdePortal(demo, data));
};
