/*
 * Lists supervision visits and lets a control action file a new one. Filing stores the visit, adds
 * a separate novedad when something was reported, and then emits a single change event. Stored
 * records hold ids; the same references fill in the people and the site for the list and for the
 * answer to the action.
 */
import type { Supervision } from '@pages/supervision/supervision';
import type { Area } from '../../core/area';
import { answerList, embed, only, since, textOf, until } from '../../core/records';
import { delCentro, sitioYPersona } from '../novedades/casos';

export const area: Area = ({ api, company, events, control, fotos }) => {
  const { supervisiones, empleados, cargos, unidades, novedades } = company;
  const { sitio, persona } = sitioYPersona(company);
  // A dotted key reaches into the entries of puestos_inspeccionados, and the last one goes on from
  // the embedded guard to that guard's cargo.
  const references = {
    un_id: sitio,
    supervisor_employee_id: persona,
    created_by: persona,
    'puestos_inspeccionados.guarda_employee_id': only(empleados, ['nombres', 'apellidos', 'foto_url', 'cargo_id', 'cargo_texto']),
    'puestos_inspeccionados.guarda_employee_id.cargo_id': only(cargos, ['nombre']),
  };

  api.get('/supervisiones', ['supervisiones.read', 'informes.read'], ({ query }) =>
    answerList(supervisiones.all(), query, {
      references,
      sort: '-fecha',
      filters: { fecha_from: since('fecha'), fecha_to: until('fecha'), centro_costo_id: delCentro(company) },
    }),
  );

  // A supervisor files a visit: { "supervisor": "cédula", "un": "UN-001", "novedad": "La cámara no graba" }, each of them optional.
  control.action('supervision', ({ supervisor, un, novedad }) => {
    // A cédula or code that matches nothing leaves its id undefined, and the visit is filed all
    // the same. The person found here is stored as supervisor and also as the guard inspected.
    const quien = empleados.find((one) => (supervisor ? one.cedula === textOf(supervisor) : !!one.accesos_apps?.vl_rondero));
    const unidad = unidades.find((one) => (un ? one.codigo === textOf(un) : one.estado === 'activa'));
    const fecha = new Date().toISOString();
    // This text decides two things: whether the inspected post says novedades 'si' or 'no', and
    // whether a novedad of its own is added below.
    const descripcion = textOf(novedad);
    const visita: Supervision = supervisiones.add({
      fecha,
      un_id: unidad?._id,
      supervisor_employee_id: quien?._id,
      fotos_urls: fotos.fachada.slice(0, 1),
      puestos_inspeccionados: [
        {
          puesto: 'Portería principal',
          fecha,
          tipo_supervision: 'personal',
          guarda_employee_id: quien?._id,
          esta_guarda: 'cumple',
          esta_puesto: 'cumple',
          presen_per: 'cumple',
          ...(descripcion ? { novedades: 'si', novedades_descripcion: descripcion } : { novedades: 'no' }),
        },
      ],
    });
    if (descripcion) {
      // The const keeps 'abierta' as a literal type; in an object without a declared type it would
      // widen to string.
      const comun = { fecha, created_at: fecha, estado: 'abierta' as const, un_id: unidad?._id, reportante_employee_id: quien?._id };
      // Points back to the visit by its _id, so the visit has to be added first.
      novedades.add({ ...comun, tipo: 'Supervisión', descripcion, supervision_id: visita._id });
    }
    // Comes after both additions, so whoever reloads on this event finds the visit and its
    // novedad.
    events.emit('actividad:cambio');
    return { item: embed(visita, references) };
  });
};
