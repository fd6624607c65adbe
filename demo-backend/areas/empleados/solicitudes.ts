/*
 * Takes the corrections that employees propose and lets staff approve or reject them field by
 * field. `pedirCambios` stores a request with each field pending; the three PATCH routes differ in
 * which fields they mean and all end in `decide`. An approval runs through `aplicarCampo` and then
 * `comprobar` before the employee is written, so a refused value leaves both employee and request
 * as they were. A rejection goes into the person's history instead. The state of a request is
 * worked out from its fields after each decision.
 */
import { Empleado, GENEROS, TIPOS_DOC, TIPOS_SANGRE } from '@company/empleado';
import { instantOf, localMidnightIso } from '@core/days/days';
import { idOf } from '@core/names/references';
import {
  campoDe,
  CampoActualizable,
  CampoSolicitud,
  esActualizable,
  estadoSolicitud,
  SolicitudActualizacion,
} from '@pages/empleados/solicitud-actualizacion';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { answerList, isRecord, only, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesCentre } from '../../core/scope';
import { anotar, comprobar } from './empleados';

const write = 'employees.update';

/** Changes that employees ask for in their portal, decided field by field. */
export function solicitudesRoutes(demo: Demo): void {
  const { api, company, control, events } = demo;
  const { empleados, solicitudes } = company;

  // The cost centre is read from the employee as stored now, so a request follows a person who
  // changes centre. For an employee who is gone, `seesCentre` is asked about an undefined centre.
  const isVisible = (user: SignedIn, { employee_id }: SolicitudActualizacion): boolean =>
    seesCentre(user, empleados.get(idOf(employee_id) ?? '')?.centro_costo_ciudad);

  api.get('/employee-update-requests', write, ({ query, user }) =>
    answerList(
      solicitudes.filter((solicitud) => isVisible(user, solicitud)),
      query,
      { references: { employee_id: only(empleados, ['nombres', 'apellidos', 'cedula']) }, sort: '-created_at' },
    ),
  );

  /** What the person wanted before would put an old value back. */
  const closeOlder = ({ _id, employee_id, created_at }: SolicitudActualizacion, decided: readonly string[]): void => {
    // The person can be stored as an id or as an embedded record, so both sides go through `idOf`.
    for (const older of solicitudes.filter((one) => idOf(one.employee_id) === idOf(employee_id) && one._id !== _id)) {
      const isOver = ({ status, field }: CampoSolicitud): boolean => status === 'pending' && decided.includes(field);
      // A request of the same instant or later is left alone. An older one is touched if it still
      // has a pending field among those just approved: with `celular` and `barrio` pending and a
      // newer `celular` approved, `celular` is rejected and `barrio` stays pending.
      if (older.created_at >= created_at || !older.fields.some(isOver)) continue;
      const reason = 'Ya se aprobó un cambio más reciente.';
      const fields = older.fields.map((campo) => (isOver(campo) ? { ...campo, status: 'rejected' as const, reason } : campo));
      solicitudes.update(older._id, { fields, status: estadoSolicitud(fields) });
    }
  };

  /** Decides those of the pending fields that are meant: all of them or, when one can't be, none. */
  const decide = (
    user: SignedIn,
    id: string,
    status: 'approved' | 'rejected',
    isMeant: (field: string) => boolean,
    reason?: string,
  ): void => {
    const solicitud = solicitudes.need(id);
    // Answers as for something that doesn't exist, so the caller doesn't learn that there is a
    // request for a person out of reach.
    if (!isVisible(user, solicitud)) throw notFound();
    // These are the very objects of `solicitud.fields`, not copies; further down `includes` finds
    // them again by identity.
    const meant = solicitud.fields.filter((campo) => campo.status === 'pending' && isMeant(campo.field));
    if (!meant.length) throw refuse(409, 'No queda nada por decidir: recargue la lista.', { code: 'already_decided' });

    const employee_id = idOf(solicitud.employee_id) ?? '';
    const labels = meant.map(({ field }) => campoDe(field).label).join(', ');
    if (status === 'approved') {
      const empleado = empleados.need(employee_id);
      // Each field is applied to the result of the one before, and nothing is stored meanwhile. If
      // the third of three is refused, the first two are lost with it. `comprobar` then judges the
      // record with all of them in place, against the one from before.
      const changed = meant.reduce((next, campo) => aplicarCampo(company, next, campo), empleado);
      empleados.update(employee_id, comprobar(company, changed, empleado, user));
      anotar(company, user, employee_id, 'Actualización', `Se aprobaron datos que pidió cambiar: ${labels}.`);
      closeOlder(
        solicitud,
        meant.map(({ field }) => field),
      );
    } else if (empleados.get(employee_id)) {
      // The person reads this in the portal.
      const contenido = `No se aprobó el cambio de: ${labels}.${reason ? ` Motivo: ${reason}` : ''}`;
      const entrada = { titulo: 'Solicitud de actualización rechazada', contenido, fecha: new Date().toISOString(), archivos: [] };
      // Added behind the entries already there. When the employee no longer exists this step is
      // skipped, and the request can still be rejected.
      empleados.update(employee_id, { historial: [...(empleados.need(employee_id).historial ?? []), entrada] });
    }
    // Fields decided earlier, or not meant this time, pass through unchanged. Without a reason
    // null is stored; a reason left blank in the request arrives as an empty text and is kept so,
    // though the message to the person leaves it out.
    const fields = solicitud.fields.map((campo) => (meant.includes(campo) ? { ...campo, status, reason: reason ?? null } : campo));
    solicitudes.update(id, { fields, status: estadoSolicitud(fields) });
    events.emit('employee_update_requests:update', { _id: id });
  };

  api.patch('/employee-update-requests/:id/fields/:field', write, ({ params, body, user }) => {
    const isMeant = (field: string): boolean => field === params.field;
    if (body['action'] === 'approve') decide(user, params.id, 'approved', isMeant);
    else if (body['action'] === 'reject') decide(user, params.id, 'rejected', isMeant, textOf(body['reason']).trim());
    else throw refuse(422, 'Solo se puede aprobar o rechazar.', { code: 'validation_error' });
  });
  api.patch('/employee-update-requests/:id/approve-all', write, ({ params, user }) => {
    // Fields that the record doesn't let employees correct are passed over here instead of making
    // the whole approval fail; they stay pending until rejected.
    decide(user, params.id, 'approved', esActualizable);
  });
  api.patch('/employee-update-requests/:id/reject-all', write, ({ params, user }) => {
    // Means whatever is still pending, including fields that can't be approved.
    decide(user, params.id, 'rejected', () => true);
  });

  // { cedula: '1144038217', cambios: { celular: '3155550101' } }
  control.action('pedir-cambios', ({ cedula, cambios }) => {
    const empleado = empleados.find((one) => one.cedula === cedula);
    return pedirCambios(demo, empleado?._id ?? '', isRecord(cambios) ? cambios : {});
  });
}

/** What the employees' portal does with a person's corrections. */
export function pedirCambios(
  { company, events }: Demo,
  employee_id: string,
  cambios: Readonly<Record<string, unknown>>,
): SolicitudActualizacion {
  const empleado = company.empleados.need(employee_id) as unknown as Readonly<Record<string, unknown>>;
  // Names and values are taken as they come, without a check: that happens in `aplicarCampo` when
  // a field is approved. The old value is the one at the time of asking and isn't brought up to
  // date later.
  const fields = Object.entries(cambios).map(([field, new_value]): CampoSolicitud => ({
    field,
    old_value: empleado[field] ?? null,
    new_value,
    status: 'pending',
  }));
  const solicitud = company.solicitudes.add({ employee_id, status: 'pending', created_at: new Date().toISOString(), fields });
  events.emit('employee_update_requests:insert', { _id: solicitud._id });
  return solicitud;
}

const DIAS: readonly CampoActualizable[] = ['fecha_nacimiento', 'doc_fecha_exp'];
/**
 * Fields that aren't listed here take free text, apart from the days and the city, which are
 * checked separately.
 */
const OPCIONES: Partial<Record<CampoActualizable, readonly string[]>> = {
  genero: Object.keys(GENEROS),
  doc_tipo: Object.keys(TIPOS_DOC),
  tipo_sangre: TIPOS_SANGRE,
};

/** A day as the records keep it: without a time it is that calendar day, and an instant is the day that it falls on here. */
export const diaDelPortal = (dia: string | null | undefined): string | null => localMidnightIso(dia?.includes('T') ? instantOf(dia) : dia);

/** The employee with the new value of a field, as the record keeps such values. What came from the portal can be anything. */
export function aplicarCampo({ ciudades }: Company, empleado: Empleado, { field, new_value }: CampoSolicitud): Empleado {
  // The label is looked up before the check because the refusal names the field, even an unknown
  // one.
  const { label } = campoDe(field);
  if (!esActualizable(field))
    throw refuse(422, `"${label}" no está en la hoja de vida: solo se puede rechazar.`, { code: 'unknown_field' });

  const text = textOf(new_value).trim();
  const value = DIAS.includes(field) ? diaDelPortal(text) : text;
  // An empty text is sound and clears the field. Otherwise there must be a value, it must be among
  // the options where the field has them, and a city must exist: 'ayer' as a day gives no value
  // and is refused. That a name can't be cleared is left to `comprobar`.
  const isSound = !text || (!!value && (OPCIONES[field]?.includes(text) ?? true) && (field !== 'ciudad_id' || !!ciudades.get(text)));
  if (!isSound) throw refuse(422, `El valor propuesto para "${label}" no es válido.`, { code: 'validation_error' });
  // A copy with the one field replaced, so the stored employee stays untouched until `decide`
  // saves. Empty becomes null.
  return { ...empleado, [field]: value || null };
}
