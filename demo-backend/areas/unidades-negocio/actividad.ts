/*
 * Builds three views of a site from the company's records: the history of its changes, a feed that
 * mixes five kinds of event, and a dashboard of counts and latest cases. The feed and the
 * dashboard share the filter that matches records to the site. History and feed are sorted before
 * they are cut, and their total also counts what the cut leaves out. Nothing is written here.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, idOf } from '@core/names/references';
import { counted } from '@core/names/words';
import { ESTADOS_RONDA } from '@pages/rondas/ronda';
import type { DashboardUn, EventoFeedUn } from '@pages/unidades-negocio/actividad-un';
import { Caso, fechaDe } from '@shared/casos/caso';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';

const DAY = 86_400_000;
const read = 'un.read';

/** What happens at a site: the same events that the home screen counts. */
export function actividadRoutes({ api, auth, company }: Demo): void {
  const { unidades, empleados, rondas, supervisiones, incidencias, novedades, cambiosUn } = company;

  // Makes the test for one site. It goes through idOf because un_id is of unknown form, so a
  // direct comparison might miss a match.
  const at =
    (id: string) =>
    ({ un_id }: { un_id?: unknown }): boolean =>
      idOf(un_id) === id;
  // ISO dates sort correctly as text. A missing date counts as empty text and ends up last.
  // toSorted returns a copy, so the stored order stays as it is.
  const newestFirst = <T>(records: readonly T[], dateOf: (record: T) => string | null): T[] =>
    records.toSorted((a, b) => (dateOf(b) ?? '').localeCompare(dateOf(a) ?? ''));
  // Somebody who isn't found gives an empty text, which the callers turn into null.
  const persona = (ref: unknown): string => capitalizePersonName(fullNameOf(empleados.get(idOf(ref) ?? ''), ''));

  api.get('/un/:id/history', read, ({ params, query }) => {
    const { tipo, limit } = query;
    const own = cambiosUn.filter((cambio) => cambio.un_id === unidades.need(params.id)._id && (!tipo || cambio.tipo === tipo));
    return { items: newestFirst(own, ({ created_at }) => created_at).slice(0, Number(limit) || 100), total: own.length };
  });

  // Brings five collections into one shape. The events leave here grouped by kind and not by date;
  // the route below filters, sorts and cuts them. The user is needed because links depend on what
  // that person may open.
  const feedOf = (id: string, user: SignedIn): EventoFeedUn[] => {
    const here = at(id);
    /** Only for those who may open that screen. */
    const route = (area: 'incidencias' | 'novedades', _id: string): string | null =>
      auth.allows(user, `${area}.read`) ? `/${area}?open=${_id}` : null;
    // The part that incidencias and novedades have in common. A case without a date gets an empty
    // one, which newestFirst puts last.
    const caso = (one: Caso) => ({
      _id: one._id,
      descripcion: one.descripcion ?? '',
      fecha: fechaDe(one) ?? '',
      actor_nombre: persona(one.reportante_employee_id) || null,
    });
    return [
      ...cambiosUn.filter(here).map(({ _id, descripcion, created_at, actor_nombre }) => ({
        _id,
        type: 'historia' as const,
        titulo: 'Cambio en la unidad',
        descripcion,
        fecha: created_at,
        actor_nombre,
      })),
      ...rondas.filter(here).map(({ _id, estado, puntos = [], fecha_inicio, rondero_employee_id }) => ({
        _id,
        type: 'ronda' as const,
        titulo: `Ronda: ${ESTADOS_RONDA[estado].label.toLowerCase()}`,
        descripcion: counted(puntos.length, 'punto visitado', 'puntos visitados'),
        fecha: fecha_inicio,
        actor_nombre: persona(rondero_employee_id) || null,
      })),
      ...supervisiones.filter(here).map(({ _id, observaciones, fecha, supervisor_employee_id }) => ({
        _id,
        type: 'supervision' as const,
        titulo: 'Visita de supervisión',
        descripcion: observaciones ?? '',
        fecha,
        actor_nombre: persona(supervisor_employee_id) || null,
      })),
      ...incidencias.filter(here).map((one) => ({
        ...caso(one),
        type: 'incidencia' as const,
        titulo: one.titulo ?? 'Incidencia',
        entity_route: route('incidencias', one._id),
      })),
      ...novedades.filter(here).map((one) => ({
        ...caso(one),
        type: 'novedad' as const,
        titulo: one.tipo ?? 'Novedad',
        entity_route: route('novedades', one._id),
      })),
    ];
  };
  api.get('/un/:id/feed', read, ({ params, query, user }) => {
    // Empty pieces are dropped, so 'ronda,,historia' asks for two kinds. An absent or empty list
    // asks for all of them.
    const kinds = query['tipos']?.split(',').filter(Boolean) ?? [];
    const all = feedOf(unidades.need(params.id)._id, user).filter(({ type }) => !kinds.length || kinds.includes(type));
    return { items: newestFirst(all, ({ fecha }) => fecha).slice(0, Number(query['limit']) || 60), total: all.length };
  });

  api.get('/un/:id/dashboard', read, ({ params, query }): DashboardUn => {
    const here = at(unidades.need(params.id)._id);
    // Thirty days back unless periodo starts with a number other than zero: '7' gives 7 *
    // 86,400,000 milliseconds.
    const start = Date.now() - (parseInt(query['periodo'] ?? '') || 30) * DAY;
    // A missing or unreadable date becomes NaN, and the comparison is then false, so such a record
    // is in no period.
    const inPeriod = (fecha: string | null): boolean => Date.parse(fecha ?? '') >= start;
    // Asks only for a filter method, so the same code serves both collections of cases.
    const casosDe = (casos: { filter: (test: (caso: Caso) => boolean) => Caso[] }) => {
      const own = casos.filter(here);
      const counted = own.filter((caso) => inPeriod(fechaDe(caso)));
      // Taken from all the cases of the site and not just from the period, so the latest five can
      // be older than what the totals count.
      const latest = newestFirst(own, fechaDe).slice(0, 5);
      // Whatever isn't 'cerrada' counts as open, also a case without estado.
      return {
        total: counted.length,
        abiertas: counted.filter(({ estado }) => estado !== 'cerrada').length,
        ultimas: latest.map((caso) => ({
          _id: caso._id,
          descripcion: caso.descripcion ?? '',
          created_at: fechaDe(caso) ?? '',
          estado: caso.estado ?? '',
        })),
      };
    };
    const [incidentes, reportes] = [casosDe(incidencias), casosDe(novedades)];
    return {
      kpis: {
        rondas: rondas.filter((ronda) => here(ronda) && inPeriod(ronda.fecha_inicio)).length,
        supervisiones: supervisiones.filter((visita) => here(visita) && inPeriod(visita.fecha)).length,
        incidencias_total: incidentes.total,
        incidencias_abiertas: incidentes.abiertas,
        novedades_total: reportes.total,
        novedades_abiertas: reportes.abiertas,
      },
      ultimas: { incidencias: incidentes.ultimas, novedades: reportes.ultimas },
    };
  });
}
