/*
 * Handles what supervisors report about equipment: reports are listed, and a pending one is either
 * turned into a request or discarded with a reason. Both ways begin with needPending and end by
 * changing the state, so a second attempt is refused with 409. Opening the request itself is left
 * to the helpers of requerimientos. A control action plays the supervisor and adds new reports, as
 * no route here creates them.
 */
import { instantOf } from '@core/days/days';
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, idOf } from '@core/names/references';
import { labelDe } from '@pages/medios-tecnologicos/catalogo-medios';
import type { ItemReporteCampo, ReporteCampo } from '@pages/medios-tecnologicos/reporte-campo';
import { CODIGOS_MEDIOS } from '../../company/catalogo-medios';
import { copias } from '../../company/medios-tecnologicos';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { answerList, embed, only, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { nombreDe } from '../novedades/casos';
import { enInventario, nombreDeElemento } from './inventario';
import { abrirRequerimiento, lineasDe, tecnicoDe } from './requerimientos';

/** "Cámara domo CAM-01: Avería (Golpe o daño físico). No da imagen." */
const resumen = ({ medio_tipo_label, medio_codigo, tipo, causa, descripcion }: ItemReporteCampo): string => {
  // A missing label or code drops out without leaving a double space.
  const equipo = [medio_tipo_label, medio_codigo].filter(Boolean).join(' ');
  const motivo = causa ? ` (${labelDe(CODIGOS_MEDIOS.reporte_causas, causa)})` : '';
  // The trim takes away the space that stays behind the full stop when there is no description.
  return `${equipo}: ${labelDe(CODIGOS_MEDIOS.reporte_tipos, tipo)}${motivo}. ${descripcion ?? ''}`.trim();
};

/** What supervisors report about the equipment of their posts. Each report is handled once. */
export function reportesRoutes({ api, company, control, fotos }: Demo): void {
  const { reportesMedios: reportes, requerimientosMedios, unidades, empleados } = company;
  const references = { un_id: only(unidades, ['nombre']) };
  const needPending = (id: string): ReporteCampo => {
    const reporte = reportes.need(id);
    if (reporte.estado !== 'pendiente') throw refuse(409, 'Otra persona ya gestionó el reporte.', { code: 'reporte_gestionado' });
    return reporte;
  };

  // The number of pending reports is counted over the whole collection, whatever the query asks
  // for.
  api.get('/mt-reportes-campo', 'medios.read', ({ query }) => ({
    ...answerList(reportes.all(), query, { references, sort: '-fecha' }),
    pendientes: reportes.filter(({ estado }) => estado === 'pendiente').length,
  }));
  api.get('/mt-reportes-campo/:id', 'medios.read', ({ params }) => ({ item: embed(reportes.need(params.id), references) }));

  api.post('/mt-reportes-campo/:id/generar-requerimiento', 'medios.create', ({ params, body, user }) => {
    const { un_id, items } = needPending(params.id);
    const sede = idOf(un_id) ?? '';
    const elegidos = Array.isArray(body['medio_ids']) ? body['medio_ids'].map(textOf) : [];
    // Only equipment of this report can be chosen. Other ids are ignored, and if none is left the
    // call is refused.
    const reportados = items.filter(({ medio_id }) => elegidos.includes(idOf(medio_id) ?? ''));
    if (!reportados.length) throw refuse(422, 'Falta elegir los equipos.', { code: 'validation_error' });
    const programada = instantOf(body['fecha_programada']);
    // An asset reported twice gets one line in the request, while both of its items stay in
    // reportados and so in the description put together from them.
    const equipos = [...new Set(reportados.map(({ medio_id }) => idOf(medio_id)))];
    // Opened before the report is changed: if this is refused, the report stays pending and can be
    // tried again.
    const requerimiento = abrirRequerimiento(company, user, {
      un_id: sede,
      origen: 'reporte_campo',
      fecha_programada: programada?.toISOString() ?? null,
      descripcion: textOf(body['descripcion']).trim() || reportados.map(resumen).join('\n'),
      ...tecnicoDe(company, body),
      // One that was retired since the report may still be looked for.
      lineas: lineasDe(
        company,
        sede,
        equipos.map((medio_id) => ({ medio_id })),
        reportados,
      ),
    });
    // Takes the report out of 'pendiente', which is what stops a second request, and keeps the id
    // of the one just opened.
    reportes.update(params.id, { estado: 'gestionado', gestionado_por_nombre: nombreDe(user), requerimiento_ids: [requerimiento._id] });
    return { item: embed(requerimientosMedios.need(requerimiento._id), references) };
  });
  api.patch('/mt-reportes-campo/:id/gestionar', 'medios.update', ({ params, body, user }) => {
    needPending(params.id);
    const nota_gestion = textOf(body['nota_gestion']);
    // Discarding is the one change accepted here, and a note of spaces is no reason. The other
    // outcome is set by the route above.
    if (body['estado'] !== 'descartado' || !nota_gestion.trim()) throw refuse(422, 'Falta el motivo.', { code: 'validation_error' });
    const change = { estado: 'descartado', nota_gestion, gestionado_por_nombre: nombreDe(user) };
    return { item: embed(reportes.update(params.id, change), references) };
  });

  // A supervisor reports: { "un": "UN-001", "codigo": "CAM-01", "tipo": "ausencia", "descripcion": "No graba" }, each of them optional.
  control.action('reporte-medios', ({ un, codigo, tipo, causa, descripcion }) => {
    // A code that matches no site is treated like none at all, so the asset is then looked for
    // everywhere.
    const sede = unidades.find((one) => one.codigo === textOf(un));
    // Takes the first asset in use that fits what was given; with neither site nor code that is
    // simply the first one. The code has to match exactly here, case included.
    const medio = enInventario(company).find((one) => (!sede || one.un_id === sede._id) && (!codigo || one.codigo === textOf(codigo)));
    if (!medio) throw refuse(404, 'There is no such asset');
    const quien = empleados.find(({ estado }) => estado === 'activo');
    // Whatever isn't 'ausencia' is stored as 'averia', and an empty cause as null, which resumen
    // then leaves out.
    const item: ItemReporteCampo = {
      _id: newId(),
      ...copias(medio, nombreDeElemento(company, medio) ?? medio.tipo_elemento),
      tipo: tipo === 'ausencia' ? 'ausencia' : 'averia',
      causa: textOf(causa) || null,
      descripcion: textOf(descripcion),
      fotos: fotos.novedad.slice(0, 1),
    };
    return {
      item: reportes.add({
        un_id: medio.un_id,
        fecha: new Date().toISOString(),
        items: [item],
        observaciones: '',
        estado: 'pendiente',
        supervisor_employee_id: quien?._id,
        supervisor_nombre: capitalizePersonName(fullNameOf(quien)),
      }),
    };
  });
}
