/*
 * Presents the sick leaves as a view on the shared list of absences; it keeps no records of its
 * own. Every route goes through esSuya, which sets the type, the states and the people that the
 * user may see, so lists, figures and changes agree on what exists. Reading turns a stored absence
 * into a row with vista, while the two writing routes change the stored absence and then send a
 * notice. Whether support is pending is worked out by sinSoporte for rows and figures alike.
 */
import { monthInColombia, todayInColombia } from '@core/days/colombia';
import type { Incapacidad, IncapacidadesKpis } from '@pages/incapacidades/incapacidad';
import { subtipoAusenciaLabel } from '@shared/ausencias/ausencia';
import { AusenciaGuardada, diasDe, periodoDe } from '../../company/ausencias';
import { nombrePropio } from '../../company/names';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { answerList, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';
import { personaDe } from '../ausencias/persona';
import { avisarAusencias, nombreDe } from '../ausencias/registrar';

const read = 'incapacidades.read';
const write = 'incapacidades.update';

/**
 * A stored flag wins, even when it is false; without one, having no attachments means pending. A
 * leave with two files and the flag at true is therefore still pending.
 */
const sinSoporte = ({ soporte_pendiente, adjuntos }: AusenciaGuardada): boolean => soporte_pendiente ?? !adjuntos?.length;

/** The sick leaves among the absences, and whether a doctor's paper proves them. */
export const area: Area = (demo) => {
  const { api, company } = demo;
  const { ausencias } = company;

  /** What was rejected or annulled needs no support any more. */
  const esSuya = (one: AusenciaGuardada, user: SignedIn): boolean =>
    one.tipo === 'incapacidad' && one.estado !== 'rechazada' && one.estado !== 'anulada' && seesEmployee(user, one.employee_id, company);
  const suyas = (user: SignedIn): AusenciaGuardada[] => ausencias.filter((one) => esSuya(one, user));
  // An absence of another type, a rejected one or one of a person outside the user's reach is
  // answered as not found. The writing routes rely on this check before they change anything.
  const need = (id: string, user: SignedIn): AusenciaGuardada => {
    const ausencia = ausencias.need(id);
    if (!esSuya(ausencia, user)) throw notFound();
    return ausencia;
  };

  const vista = (one: AusenciaGuardada): Incapacidad => {
    const { cedula, cargo, ...persona } = personaDe(company, one.employee_id);
    // An absence without a period leaves both dates undefined instead of failing.
    const { desde, hasta } = periodoDe(one) ?? {};
    return {
      _id: one._id,
      employee_nombre: nombrePropio(persona),
      employee_cedula: cedula,
      cargo,
      fecha_inicio: desde,
      fecha_fin: hasta,
      dias_calendario: diasDe(one),
      reportada_por: one.registrado_por ?? 'Portal empleado',
      created_at: one.fecha_solicitud,
      soporte_pendiente: sinSoporte(one),
    };
  };

  // The rows are made before searching and sorting, because the name and the identity number are
  // not on the absence itself. The filter narrows the list for "true"; another value, such as
  // "false", lets all rows through.
  api.get('/incapacidades', read, ({ query, user }) =>
    answerList(suyas(user).map(vista), query, {
      search: ['employee_nombre', 'employee_cedula'],
      sort: '-created_at',
      filters: { pendiente: ({ soporte_pendiente }, wanted) => wanted !== 'true' || !!soporte_pendiente },
    }),
  );
  api.get('/incapacidades/kpis', read, ({ user }): IncapacidadesKpis => {
    const [all, hoy, mes] = [suyas(user), todayInColombia(), monthInColombia()];
    const vigente = (one: AusenciaGuardada): boolean => {
      const periodo = periodoDe(one);
      // Both ends count: a leave from 2025-03-10 to 2025-03-12 is in force on all three days.
      // Dates are compared as text, which needs year, month and day in that order.
      return !!periodo && periodo.desde <= hoy && hoy <= periodo.hasta;
    };
    // These figures overlap and do not add up to the total. The month is that of the request, not
    // of the first day of leave, and a leave without a request date is not in it.
    return {
      pendientes: all.filter(sinSoporte).length,
      vigentes: all.filter(vigente).length,
      este_mes: all.filter(({ fecha_solicitud }) => fecha_solicitud && monthInColombia(Date.parse(fecha_solicitud)) === mes).length,
      total: all.length,
    };
  });
  api.get('/incapacidades/:id', read, ({ params, user }) => {
    const one = need(params.id, user);
    const { estado, descripcion, adjuntos } = one;
    return {
      item: { ...vista(one), subtipo: subtipoAusenciaLabel(one.tipo, one.subtipo), estado, descripcion, adjuntos } satisfies Incapacidad,
    };
  });

  api.post('/incapacidades/:id/soporte', write, ({ params, body, user }) => {
    // A leave that has no files yet starts from an empty list, so the first upload works like the
    // later ones.
    const { _id, tipo, adjuntos = [] } = need(params.id, user);
    const url = textOf(body['url']);
    if (!url) throw refuse(422, 'Falta el archivo.', { code: 'validation_error' });
    const soporte = { url, nombre: textOf(body['nombre']), mime: textOf(body['mime']) };
    const subido = { subido_por_nombre: nombreDe(user), fecha: new Date().toISOString() };
    // The new file joins the earlier ones. The flag is set to false outright, because one left at
    // true would outweigh the attachments in sinSoporte.
    ausencias.update(_id, { adjuntos: [...adjuntos, { ...soporte, ...subido }], soporte_pendiente: false });
    // Sent after the update, so that whoever reads again on the notice finds the new state.
    avisarAusencias(demo, _id, tipo);
  });
  api.post('/incapacidades/:id/marcar-pendiente', write, ({ params, user }) => {
    const { _id, tipo } = need(params.id, user);
    // Asks for support again without removing files: the flag outweighs them until the next upload
    // clears it.
    ausencias.update(_id, { soporte_pendiente: true });
    avisarAusencias(demo, _id, tipo);
  });
};
