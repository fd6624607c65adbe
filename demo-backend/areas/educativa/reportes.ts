/*
 * Serves the staff's work on reports: listing and counting them, entering new ones, classifying,
 * adding notes, and finding and marking duplicates. Nobody sets a report's risk by hand: saving a
 * classification judges it anew through `reglas`, and a rise is passed on to the report's case by
 * `apurar`. Marking a duplicate is left to `seguirAlPrincipal`, which may change several reports
 * and the case. Handlers that answer with a report send it through `vista`, which adds the names
 * behind its ids.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import { CANALES_DE_REGISTRO, ESTADOS_REPORTE, estaTerminado, EstadoReporte } from '@pages/educativa/reporte-educativo';
import type { Company } from '../../company/company';
import type { ReporteGuardado } from '../../company/educativa';
import { urgencia } from '../../company/riesgo-educativo';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { embed, Fields, filterRecords, ListOptions, only, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { Repeats } from '../../core/repeats';
import { apurar, seguirAlPrincipal } from './grupo-de-reportes';
import type { ReglasCanal } from './reglas-canal';
import type { Registrar } from './registro';

const [read, create, update] = ['educativa.read', 'educativa.create', 'educativa.update'] as const;
const HOUR = 3_600_000;
const PARECIDOS_HORAS = 72;

export const nombreDe = ({ employee }: SignedIn): string => capitalizePersonName(`${employee.nombres} ${employee.apellidos}`);

/** A report as staff read it: with the names of what it refers to. */
export function vistaDeReporte({ instituciones, unidades, tiposHecho, casosEducativos }: Company) {
  // Each collection is narrowed to the fields named here, so a report doesn't carry the whole
  // school or case along.
  const references = {
    institucion_id: only(instituciones, ['nombre']),
    un_id: only(unidades, ['nombre']),
    tipo_hecho_id: only(tiposHecho, ['nombre']),
    caso_id: only(casosEducativos, ['codigo', 'titulo']),
  };
  return (reporte: ReporteGuardado): object => {
    // Stands beside the embedded type as plain text, and is empty if the report has no type or the
    // type is gone.
    const tipo_hecho_nombre = tiposHecho.get(reporte.tipo_hecho_id ?? '')?.nombre ?? '';
    return embed({ ...reporte, tipo_hecho_nombre }, references);
  };
}

/** What is to be done first, the most urgent of it at the top. */
export const porUrgencia = (one: ReporteGuardado, other: ReporteGuardado): number =>
  Number(estaTerminado(one)) - Number(estaTerminado(other)) ||
  urgencia(one.prioridad) - urgencia(other.prioridad) ||
  other.indice_riesgo - one.indice_riesgo ||
  Date.parse(other.created_at) - Date.parse(one.created_at);

export function reportesRoutes({ api, company }: Demo, reglas: ReglasCanal, registrar: Registrar): void {
  const { reportesEducativos: reportes, tiposHecho } = company;
  const vista = vistaDeReporte(company);
  const repeats = new Repeats(10);
  const options: ListOptions<ReporteGuardado> = {
    search: ['codigo', 'descripcion', 'lugar'],
    filters: { sin_caso: ({ caso_id }) => !caso_id },
  };

  api.get('/educativa/reportes', read, ({ query }) => {
    // Finished reports go last whatever their priority: an open `baja` stands above a finished
    // `critica`. Within each half a lower `urgencia` comes first, then the higher risk index, then
    // the newer report.
    const found = filterRecords(reportes.all(), query, options).sort(porUrgencia);
    // The list names nobody: who reported stands in the report itself.
    const items = found.map(({ seguimiento: _, reportante, ...reporte }) =>
      vista({ ...reporte, reportante: { rol: reportante?.rol ?? null, es_menor: !!reportante?.es_menor } }),
    );
    return { items, total: items.length };
  });
  api.get('/educativa/reportes/kpis', read, ({ query }) => {
    // Takes the same query and options as the list, so the figures describe what the list shows.
    const found = filterRecords(reportes.all(), query, options);
    const count = (fits: (reporte: ReporteGuardado) => boolean): number => found.filter(fits).length;
    // Seven times 24 hours back from this moment, not from the start of a day.
    const since = Date.now() - 7 * 24 * HOUR;
    return {
      kpis: {
        total: found.length,
        nuevos: count(({ estado }) => estado === 'nuevo'),
        sin_caso: count(({ caso_id }) => !caso_id),
        ultimos_7_dias: count(({ created_at }) => Date.parse(created_at) >= since),
        por_prioridad: {
          critica: count(({ prioridad }) => prioridad === 'critica'),
          alta: count(({ prioridad }) => prioridad === 'alta'),
          media: count(({ prioridad }) => prioridad === 'media'),
          baja: count(({ prioridad }) => prioridad === 'baja'),
        },
      },
    };
  });

  api.post('/educativa/reportes', create, async ({ body }) => {
    const canal = textOf(body['canal']);
    // An unknown channel is stored as `master` rather than refused. `hasOwn` keeps inherited names
    // such as `toString` from passing as channels.
    const { reporte, clave } = await registrar(body, Object.hasOwn(CANALES_DE_REGISTRO, canal) ? canal : 'master');
    return { codigo: reporte.codigo, clave_seguimiento: clave, item: vista(reporte) };
  });
  api.get('/educativa/reportes/:id', read, ({ params }) => ({ item: vista(reportes.need(params.id)) }));

  api.put('/educativa/reportes/:id', update, ({ params, body }) => {
    const stored = reportes.need(params.id);
    // Fields that weren't sent keep their stored value, so both the check and the new risk see the
    // whole report.
    const next = { ...stored, ...clasificacionDe(body) };
    if (next.tipo_hecho_id && !tiposHecho.get(next.tipo_hecho_id)) {
      throw refuse(422, 'Ese tipo de hecho ya no existe.', { code: 'validation_error' });
    }
    // The fresh risk must be spread last, as `next` still carries the old one.
    const judged = reportes.update(stored._id, { ...next, ...reglas.riesgoDe(next) });
    // A lower `urgencia` is more urgent. Only a rise reaches the case; a report that is judged
    // milder leaves its case's deadline alone.
    if (urgencia(judged.prioridad) < urgencia(stored.prioridad)) apurar(company, reglas.config, judged);
    return { item: vista(judged) };
  });
  api.post('/educativa/reportes/:id/seguimiento', update, ({ params, body, user }) => {
    const { _id } = reportes.need(params.id);
    const texto = textOf(body['texto']).trim();
    if (!texto) throw refuse(422, 'Escribe la nota.', { code: 'validation_error' });
    const nota = { texto, publico: body['publico'] === true, employee_nombre: nombreDe(user) };
    // The key holds report, text, visibility and author. The time is left out, since with it no
    // two sendings of one note would be alike.
    repeats.once([_id, nota], () => {
      // Read again at the moment of writing, so the note is added to the latest list; a report
      // that has none starts with an empty one.
      const { seguimiento = [] } = reportes.need(_id);
      reportes.update(_id, { seguimiento: [...seguimiento, { fecha: new Date().toISOString(), ...nota }] });
    });
    return { item: vista(reportes.need(_id)) };
  });

  api.get('/educativa/reportes/:id/similares', read, ({ params }) => {
    const reporte = reportes.need(params.id);
    // Looks both ways in time, limits included: for a report from Thursday noon, from Monday noon
    // to Sunday noon.
    const near = ({ created_at }: ReporteGuardado): boolean =>
      Math.abs(Date.parse(created_at) - Date.parse(reporte.created_at)) <= PARECIDOS_HORAS * HOUR;
    // Without the test that the report has a type, two reports with none would match, as null
    // equals null. Duplicates are left out because they can't be chosen as principal below.
    const items = reportes.filter(
      (otro) =>
        otro._id !== reporte._id &&
        !!reporte.tipo_hecho_id &&
        otro.tipo_hecho_id === reporte.tipo_hecho_id &&
        otro.institucion_id === reporte.institucion_id &&
        !otro.es_duplicado &&
        otro.estado !== 'descartado' &&
        near(otro),
    );
    return {
      items: items.map(({ _id, codigo, prioridad, descripcion }) => ({ _id, codigo, prioridad, descripcion })),
      total: items.length,
    };
  });
  api.post('/educativa/reportes/:id/duplicado', update, ({ params, body }) => {
    const reporte = reportes.need(params.id);
    const principal = reportes.need(textOf(body['duplicado_de']));
    if (principal._id === reporte._id || principal.institucion_id !== reporte.institucion_id) {
      throw refuse(422, 'Solo puede ser duplicado de otro reporte de la misma institución.', { code: 'validation_error' });
    }
    // A principal must stand for itself, so that `duplicado_de` leads to it in one step. The
    // reports that followed this one are moved along: if C follows B and B is marked as a
    // duplicate of A, C follows A as well.
    if (principal.es_duplicado) throw refuse(409, `El reporte ${principal.codigo} ya es duplicado de otro.`, { code: 'conflict' });
    seguirAlPrincipal(company, reglas.config, reporte, principal);
    // Read again, since `reporte` dates from before the updates.
    return { item: vista(reportes.need(reporte._id)) };
  });
}

/** What staff may set of a report; whatever else was sent stays as it is stored. */
function clasificacionDe(body: Fields): Partial<ReporteGuardado> {
  // An empty state counts as not sent, whereas an empty `tipo_hecho_id` below clears the type.
  const estado = textOf(body['estado']);
  if (estado && !Object.hasOwn(ESTADOS_REPORTE, estado)) throw refuse(422, 'Ese estado no existe.', { code: 'validation_error' });
  // A mark that is absent stays as stored; one that was sent is set, to true only if it is exactly
  // true.
  const marcas = (['en_curso', 'hay_arma', 'hay_lesionados', 'involucra_menores'] as const).filter((marca) => marca in body);
  return {
    ...(estado && { estado: estado as EstadoReporte }),
    ...('tipo_hecho_id' in body && { tipo_hecho_id: textOf(body['tipo_hecho_id']) || null }),
    ...Object.fromEntries(marcas.map((marca) => [marca, body[marca] === true])),
  };
}
