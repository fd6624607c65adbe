/*
 * Gives shift reports and incidents the same routes: list, counts, single case, replies and
 * closing. Both writing routes build their change with `reply` and save it through `store`, which
 * also announces it and embeds the references for the answer. A first reply takes a case from
 * `abierta` to `atendida`, and closing adds its comment to the same thread. A case has no cost
 * centre of its own: filter and counts find it through the site.
 */
import type { UnidadNegocio } from '@company/unidad-negocio';
import { alphabetically } from '@core/names/alphabet';
import { idOf } from '@core/names/references';
import { Caso, esCerrable, EstadoCaso, fechaDe } from '@shared/casos/caso';
import { graveSinAtender } from '@shared/casos/novedad';
import type { Company } from '../../company/company';
import { nombrePropio } from '../../company/names';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import type { Collection } from '../../core/collection';
import { inOwnSites } from '../../core/own-centres';
import { answerList, embed, ListOptions, only, References, since, textOf, until } from '../../core/records';
import { refuse } from '../../core/refusal';
import type { Permission } from '../../core/routes';
import { anotarCierreDeOrigen } from '../operacion/casos';

/** As much of a site as lists and dialogs of the field's records read. */
const SITIO = ['nombre', 'direccion', 'ciudad_centro_trabajo', 'ciudad_texto_legacy', 'gps_punto', 'gps_coordenadas'];
const PERSONA = ['nombres', 'apellidos', 'cedula'];

/** What of a site and of a person travels with the records from the field: whole ones would weigh megabytes, and carry salaries. */
export const sitioYPersona = ({ unidades, empleados }: Company) => ({ sitio: only(unidades, SITIO), persona: only(empleados, PERSONA) });

/** Filter `centro_costo_id`: a record belongs to the cost centre of its site. */
export const delCentro =
  ({ unidades, centrosCosto }: Company) =>
  ({ un_id }: { un_id?: unknown }, centro: string): boolean => {
    // A site holds its centre's label, not its id, so the labels are compared. The first test
    // matters: without it a site with no centre would match an unknown centre, both being
    // undefined.
    const sitio: UnidadNegocio | undefined = unidades.get(idOf(un_id) ?? '');
    return !!sitio?.ciudad_centro_trabajo && sitio.ciudad_centro_trabajo === centrosCosto.get(centro)?.label;
  };

export const nombreDe = ({ employee }: SignedIn): string => `${employee.nombres} ${employee.apellidos}`.trim();

/**
 * `graves_abiertas` cuts across the states, so it is not a further part of `total`.
 */
const cuenta = (casos: readonly Caso[]) => {
  const en = (estado: EstadoCaso): number => casos.filter((caso) => caso.estado === estado).length;
  return {
    abiertas: en('abierta'),
    atendidas: en('atendida'),
    cerradas: en('cerrada'),
    total: casos.length,
    graves_abiertas: casos.filter(graveSinAtender).length,
  };
};

/** The cost centres where something is still to be done. */
function porCentro({ unidades, centrosCosto }: Company, casos: readonly Caso[]) {
  // Cases by the label of their centre; those whose site or centre isn't known share the empty
  // label.
  const suyos = new Map<string, Caso[]>();
  for (const caso of casos) {
    const sitio: UnidadNegocio | undefined = unidades.get(idOf(caso.un_id) ?? '');
    const centro = sitio?.ciudad_centro_trabajo ?? '';
    const juntos = suyos.get(centro);
    if (juntos) juntos.push(caso);
    else suyos.set(centro, [caso]);
  }
  // Starts from the centres and not from the groups, so each one gets its id and a fixed
  // alphabetical place. Centres with nothing open or attended drop out at the end, even if they
  // have closed cases.
  return centrosCosto
    .all()
    .sort((one, other) => alphabetically(one.label, other.label))
    .map(({ _id, label }) => ({ centro_costo_id: _id, label, ...cuenta(suyos.get(label) ?? []) }))
    .filter(({ abiertas, atendidas }) => abiertas + atendidas > 0);
}

interface CaseRoutes<T extends Caso> {
  path: '/novedades' | '/incidencias';
  records: Collection<T>;
  /** Who may read them: screens of several areas do. */
  read: readonly Permission[];
  write: Permission;
  references?: References;
}

/** Shift reports and incidents: list, one case, its thread of replies, and its end. */
export function caseRoutes<T extends Caso>(demo: Demo, { path, records, read, write, references }: CaseRoutes<T>): void {
  const { api, company, events } = inOwnSites(demo, records);
  const { sitio, persona } = sitioYPersona(company);
  // The caller's references come last, so they can add to these or replace them.
  const embedded = { un_id: sitio, reportante_employee_id: persona, created_by: persona, ...references };
  const options: ListOptions<T> = {
    references: embedded,
    search: ['descripcion', 'respuestas_historial.texto'],
    sort: '-fecha',
    filters: {
      // The period is measured on the date `fechaDe` gives, so a case that only has `created_at`
      // is found too. It is wrapped as `fecha` because `since` reads a field by name.
      fecha_from: (caso, from) => since('fecha')({ fecha: fechaDe(caso) }, from),
      fecha_to: (caso, to) => until('fecha')({ fecha: fechaDe(caso) }, to),
      centro_costo_id: delCentro(company),
    },
  };
  // Makes a new thread with the entry at its end and leaves the stored one alone. The `estado`
  // here is the entry's own, not the case's.
  const reply = (caso: T, user: SignedIn, texto: string, estado: string): Partial<T> => {
    const entry = { autor_nombre: nombreDe(user), texto, fecha: new Date().toISOString(), estado };
    return { respuestas_historial: [...(caso.respuestas_historial ?? []), entry] } as Partial<T>;
  };
  // The event goes out after the update, so whoever reads on hearing it gets the new state.
  const store = (caso: T, change: Partial<T>): { item: T } => {
    const item = embed(records.update(caso._id, change), embedded);
    events.emit('actividad:cambio');
    return { item };
  };

  api.get(path, read, ({ query }) => answerList(records.all(), query, options));
  api.get(`${path}/kpis`, read, () => cuenta(records.all()));
  api.get(`${path}/kpis_by_centro_costo`, read, () => ({ items: porCentro(company, records.all()) }));
  api.get(`${path}/:id`, read, ({ params }) => ({ item: embed(records.need(params.id), embedded) }));

  api.post(`${path}/:id/respuestas`, write, ({ params, body, user }) => {
    const caso = records.need(params.id);
    const texto = textOf(body['texto']).trim();
    if (!texto) throw refuse(400, 'Escriba la respuesta.', { code: 'texto_required' });
    const change = reply(caso, user, texto, 'respondida');
    // Only an open case changes state. One that is attended or closed keeps its own, so a reply
    // never reopens it.
    return store(caso, caso.estado === 'abierta' ? { ...change, estado: 'atendida' } : change);
  });

  api.post(`${path}/:id/cerrar`, write, ({ params, body, user }) => {
    const caso = records.need(params.id);
    const comentario = textOf(body['comentario']).trim();
    // Tested before the comment, so a second closing is told that the case is closed, whatever it
    // sends.
    if (caso.estado === 'cerrada') throw refuse(409, 'Este caso ya estaba cerrado.', { error: 'ya_cerrada' });
    if (!comentario) throw refuse(400, 'El comentario de cierre es obligatorio.', { error: 'comentario_required' });
    if (!esCerrable(caso)) throw refuse(409, 'Falta el seguimiento.', { error: 'cerrar_requiere_seguimiento' });
    // Runs once every check has passed and before the case itself is stored as closed.
    anotarCierreDeOrigen(company, caso, nombrePropio(user.employee), comentario);
    return store(caso, { ...reply(caso, user, comentario, 'cierre'), estado: 'cerrada' });
  });
}
