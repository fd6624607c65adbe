/*
 * Answers GET /dashboard/master with the figures, chart and recent lists of the home screen. Each
 * request first narrows the company to what the user may see, then turns dated records into
 * instants, and both the window figures and the chart count from those same instants. One reading
 * of the clock is handed to every step, so all windows end at the same moment. Sites and people in
 * the recent lists are embedded with a few fields only.
 */
import { idOf } from '@core/names/references';
import type { Actividad, CasoReciente, DiaActividad, Tablero, TableroKpis } from '@pages/dashboard/tablero';
import { fechaDe, reportanteName, seguimientoCount } from '@shared/casos/caso';
import type { Caso } from '@shared/casos/caso';
import type { Company } from '../../company/company';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { Collection } from '../../core/collection';
import { embed, only } from '../../core/records';
import { seesAll, seesPerson, seesSite } from '../../core/scope';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

/**
 * The bound is inclusive and there is no upper one. An unreadable date is NaN, which fails the
 * comparison, so an undated record falls in no window.
 */
const countSince = (instants: readonly number[], time: number): number => instants.filter((instant) => instant >= time).length;

/** What the home screen counts: the people and sites of one's cost centres, and what happened there. */
type Propio = Pick<
  Company,
  'empleados' | 'unidades' | 'rondas' | 'supervisiones' | 'incidencias' | 'novedades' | 'alertas' | 'respuestasEncuesta'
>;

/**
 * Somebody who sees everything gets the company itself, not a copy, so the result is for reading
 * only. For others, the visible sites are found first, because the event records are then chosen
 * by their site.
 */
function propioDe(user: SignedIn, company: Company): Propio {
  if (seesAll(user)) return company;
  const unidades = company.unidades.filter(({ _id }) => seesSite(user, _id, company));
  const sedes = new Set(unidades.map(({ _id }) => _id));
  // A record without a site is looked up as the empty string, so it drops out unless a site has
  // that id.
  const deEllas = <T extends { _id: string; un_id?: unknown }>(records: Collection<T>): Collection<T> =>
    new Collection(records.filter(({ un_id }) => sedes.has(idOf(un_id) ?? '')));
  return {
    unidades: new Collection(unidades),
    empleados: new Collection(company.empleados.filter((persona) => seesPerson(user, persona))),
    rondas: deEllas(company.rondas),
    supervisiones: deEllas(company.supervisiones),
    incidencias: deEllas(company.incidencias),
    novedades: deEllas(company.novedades),
    respuestasEncuesta: deEllas(company.respuestasEncuesta),
    // Whoever calls for help rings in every console.
    alertas: company.alertas,
  };
}

/** The home screen's figures, counted anew for each question. */
export const area: Area = ({ api, company }) => {
  // These are the whole company's collections, not the narrowed ones, because an alert from a site
  // outside the user's scope still has to show its name.
  const { empleados, unidades } = company;
  /** Everybody signed in comes here: no more of people and sites than the cards show. */
  const persona = only(empleados, ['nombres', 'apellidos', 'cedula']);
  const sitio = only(unidades, ['nombre', 'codigo']);

  const instants = ({ rondas, supervisiones, incidencias, novedades }: Propio): Record<Actividad, number[]> => ({
    rondas: rondas.all().map(({ fecha_inicio }) => Date.parse(fecha_inicio)),
    supervisiones: supervisiones.all().map(({ fecha }) => Date.parse(fecha)),
    incidencias: incidencias.all().map((caso) => Date.parse(fechaDe(caso) ?? '')),
    novedades: novedades.all().map((caso) => Date.parse(fechaDe(caso) ?? '')),
  });

  const kpis = (
    { unidades, empleados, alertas, respuestasEncuesta }: Propio,
    activity: Record<Actividad, number[]>,
    now: number,
  ): TableroKpis => {
    // The windows overlap: a round of two hours ago counts in rondas_24h, rondas_7d and rondas_30d
    // alike.
    const windows = Object.entries(activity).flatMap(([kind, times]) => [
      [`${kind}_24h`, countSince(times, now - DAY)],
      [`${kind}_7d`, countSince(times, now - 7 * DAY)],
      [`${kind}_30d`, countSince(times, now - 30 * DAY)],
    ]);
    // Sites are split in two, so whatever is not 'activa' counts as disabled. Employees are not:
    // one with a third state is in the total but neither among the active nor the inactive.
    const activas = unidades.filter(({ estado }) => estado === 'activa').length;
    const activos = empleados.filter(({ estado }) => estado === 'activo').length;
    return {
      ...(Object.fromEntries(windows) as TableroKpis),
      un_total: unidades.size,
      un_activas: activas,
      un_deshabilitadas: unidades.size - activas,
      empleados_total: empleados.size,
      empleados_activos: activos,
      empleados_inactivos: empleados.filter(({ estado }) => estado === 'inactivo').length,
      sos_24h: alertas.filter(({ fecha }) => Date.parse(fecha) >= now - DAY).length,
      encuestas_mes: respuestasEncuesta.filter(({ fecha }) => Date.parse(fecha) >= now - 30 * DAY).length,
    };
  };

  /** Colombian days, today the last one. */
  const chart = (activity: Record<Actividad, number[]>, now: number): DiaActividad[] => {
    // Colombia is five hours behind UTC all year. At 03:00 UTC on 10 March it is 22:00 on the 9th
    // there: minus five hours gives the 9th, the floor cuts it to 00:00, and adding the hours back
    // gives 05:00 UTC, when the 9th began in Colombia.
    const midnight = Math.floor((now - 5 * HOUR) / DAY) * DAY + 5 * HOUR;
    return Array.from({ length: 14 }, (_, index) => {
      // Index 0 lies 13 days back and index 13 is today. Each start is 05:00 UTC, so the UTC day
      // and month read below are also the Colombian ones.
      const start = midnight - (13 - index) * DAY;
      const day = new Date(start);
      // Subtracting the two open-ended counts leaves the events from the start up to, but not
      // including, the next midnight.
      const count = (kind: Actividad): number => countSince(activity[kind], start) - countSince(activity[kind], start + DAY);
      return {
        label: `${String(day.getUTCDate()).padStart(2, '0')}/${String(day.getUTCMonth() + 1).padStart(2, '0')}`,
        rondas: count('rondas'),
        supervisiones: count('supervisiones'),
        incidencias: count('incidencias'),
        novedades: count('novedades'),
      };
    });
  };

  // Newest first, comparing the dates as text; cases without a date go last. The sort makes a new
  // array, so the list passed in keeps its order.
  const latest = (casos: readonly Caso[]): CasoReciente[] =>
    casos
      .toSorted((a, b) => (fechaDe(b) ?? '').localeCompare(fechaDe(a) ?? ''))
      .slice(0, 5)
      .map((caso) => embed(caso, { un_id: sitio, reportante_employee_id: persona }))
      .map((caso) => ({
        _id: caso._id,
        descripcion: caso.descripcion ?? '',
        un_id: caso.un_id,
        reportante_nombre: reportanteName(caso),
        fecha: caso.fecha,
        created_at: caso.created_at ?? '',
        seguimiento_count: seguimientoCount(caso),
      }));

  api.get('/dashboard/master', 'signed in', ({ user }): Tablero => {
    const now = Date.now();
    const propio = propioDe(user, company);
    const { rondas, unidades, alertas, incidencias, novedades } = propio;
    const activity = instants(propio);
    // One site id for each round of the last 30 days, so a site's count is the number of times its
    // id occurs here.
    const month = rondas.filter(({ fecha_inicio }) => Date.parse(fecha_inicio) >= now - 30 * DAY).map(({ un_id }) => idOf(un_id));
    const top = unidades
      .all()
      .map(({ _id, nombre, estado }) => ({ _id, nombre, estado, count: month.filter((id) => id === _id).length }))
      .sort((a, b) => b.count - a.count);
    // The top list is cut to five before sites without rounds are dropped. As it is sorted by
    // count, the zeros are at its end and no site with rounds is lost.
    return {
      kpis: kpis(propio, activity, now),
      chart_14d: chart(activity, now),
      top_un_rondas: top.slice(0, 5).filter(({ count }) => count),
      sos_recientes: alertas
        .filter(({ fecha }) => Date.parse(fecha) >= now - DAY)
        .sort((a, b) => b.fecha.localeCompare(a.fecha))
        .map((alerta) => embed(alerta, { un_id: sitio, origen_employee_id: persona }))
        .map(({ _id, origen_employee_id, un_id, fecha, canal_origen, estado }) => ({
          _id,
          origen_employee_id: origen_employee_id as Tablero['sos_recientes'][number]['origen_employee_id'],
          un_id,
          fecha,
          canal_origen: canal_origen ?? '',
          estado: estado ?? 'abierta',
        })),
      incidencias_recientes: latest(incidencias.all()),
      novedades_recientes: latest(novedades.all()),
      generated_at: new Date(now).toISOString(),
    };
  });
};
