/*
 * Answers the questions of the operations dashboard: what was reported, walked and closed in a
 * period, and how well each site keeps its rounds. Both reading routes begin with periodoDe, whose
 * within decides which records belong to the period, and then count what is left in memory;
 * nothing they work out is stored. Days, hours and months are taken through reloj, so they follow
 * Colombia's clock whatever zone the server runs in. The last route stores the plan of a site,
 * against which the coverage route measures the rounds.
 */
import { todayInColombia } from '@core/days/colombia';
import { MESES } from '@core/days/days';
import { idOf } from '@core/names/references';
import { groupedNumber } from '@core/names/words';
import type { AnalisisOperacion, CoberturaPuesto, Conteo } from '@pages/operacion/analisis-operacion';
import { fechaDe } from '@shared/casos/caso';
import { esGrave } from '@shared/casos/novedad';
import type { Demo } from '../../core/area';
import { Query, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { puestosActivos, vencido } from './casos';

/**
 * Monday stands first, so an index here has to come from the shifted weekday in semana and not
 * straight from getUTCDay.
 */
const DIAS = ['Lunes', 'Martes', 'Miércoles', 'Jueves', 'Viernes', 'Sábado', 'Domingo'];
const DAY_MS = 86_400_000;

/** The days asked for, by Colombia's clock. */
function periodoDe({ desde, hasta }: Query) {
  // A day that is missing or not written as YYYY-MM-DD becomes today, so a request without dates
  // covers today alone.
  const [from, to] = [desde, hasta].map((day) => (/^\d{4}-\d{2}-\d{2}$/.test(day ?? '') ? (day ?? '') : todayInColombia()));
  // The end is the midnight after the last day and is itself outside: from and to both 2026-03-05
  // run from 05:00Z on the 5th up to 05:00Z on the 6th, which is one day.
  const [start, end] = [Date.parse(`${from ?? ''}T00:00-05:00`), Date.parse(`${to ?? ''}T00:00-05:00`) + DAY_MS];
  // Written as a negation so that a date with the right shape but no meaning, such as month 13, is
  // refused too: it parses to NaN, and no comparison with NaN holds.
  if (!(start < end)) throw refuse(400, 'El período termina antes de empezar.', { code: 'bad_period' });
  // A record without a date belongs to no period.
  const within = (at: string | null | undefined): boolean => !!at && Date.parse(at) >= start && Date.parse(at) < end;
  // Of today only what has passed counts: at half past midnight nobody is late with a day's rounds.
  const pasados = Math.max(0, (Math.min(end, Date.now()) - start) / DAY_MS);
  // dias is the length asked for, while pasados is a fraction of what has gone by: a period of
  // today alone has at noon a dias of 1 and a pasados of 0.5, and one still to come has 0.
  return { dias: Math.round((end - start) / DAY_MS), pasados, within };
}

/** Date and hour as the clock in Colombia shows them. */
const reloj = (at: string | null | undefined): Date => new Date(Date.parse(at ?? '') - 5 * 3_600_000);

/**
 * Null, not 0, when there is nothing to measure against; 2 of 3 gives 67.
 */
const porcentaje = (part: number, whole: number): number | null => (whole ? Math.round((part * 100) / whole) : null);

/**
 * Counts by name, the largest first. The map keeps the order of first appearance and the sort is
 * stable, so equal counts stay in that order.
 */
function contar<T>(records: readonly T[], nameOf: (record: T) => string): Conteo[] {
  const counts = new Map<string, number>();
  for (const record of records) counts.set(nameOf(record), (counts.get(nameOf(record)) ?? 0) + 1);
  return [...counts].map(([nombre, n]) => ({ nombre, n })).sort((one, other) => other.n - one.n);
}

export function analisisRoutes({ api, company }: Demo): void {
  const { novedades, incidencias, rondas, casosOperacion, planesRondas, codigosQr } = company;

  api.get('/operacion/analisis', 'operacion.read', ({ query }): AnalisisOperacion => {
    const { dias, within } = periodoDe(query);
    const here = ({ un_id }: { un_id?: unknown }): boolean => !query['un_id'] || idOf(un_id) === query['un_id'];
    // Kept without the period, since the twelve months at the end of the answer reach back further
    // than the days asked for.
    const [todasN, todasI] = [novedades.filter(here), incidencias.filter(here)];
    const [nuevas, reclamos] = [todasN.filter((one) => within(fechaDe(one))), todasI.filter((one) => within(fechaDe(one)))];
    const hechas = rondas.filter((one) => here(one) && within(one.fecha_inicio));
    const casos = casosOperacion.filter((one) => here(one) && within(one.created_at));
    // Closings of the cases opened in the period, whenever they were closed. The deadline is
    // compared as text, which gives the order of time only while both are in the one UTC form that
    // toISOString writes. A case without a deadline does not count as on time.
    const cierres = casos.flatMap(({ cierre, created_at, plazo }) =>
      cierre ? [{ horas: (Date.parse(cierre.at) - Date.parse(created_at)) / 3_600_000, aTiempo: !!plazo && cierre.at <= plazo }] : [],
    );
    // Holds the sites in service only; a report of any other site keeps its un_id below but gets
    // the name for no site.
    const nombres = new Map(puestosActivos(company).map(({ _id, nombre }) => [_id, nombre]));
    const porPuesto = contar(nuevas, ({ un_id }) => idOf(un_id) ?? '').slice(0, 10);
    const horas = nuevas.map((one) => reloj(fechaDe(one)).getUTCHours());
    // getUTCDay gives Sunday 0 and Monday 1; the shift makes Monday 0 and Sunday 6, as DIAS has
    // them.
    const semana = nuevas.map((one) => (reloj(fechaDe(one)).getUTCDay() + 6) % 7);
    const mesDe = (at: string | null | undefined): string => reloj(at).toISOString().slice(0, 7);
    const [year = 0, month = 0] = todayInColombia().split('-').map(Number);
    // por_dia keeps one decimal by rounding tenths: 7 reports in 3 days are 23.3 tenths, so 2.3.
    // Overdue cases are those still open and late at this moment; one closed late shows only in
    // the share closed on time.
    return {
      novedades: {
        total: nuevas.length,
        por_dia: groupedNumber(Math.round((nuevas.length * 10) / dias) / 10),
        graves: nuevas.filter(esGrave).length,
        abiertas: nuevas.filter(({ estado }) => estado !== 'cerrada').length,
        por_tipo: contar(nuevas, ({ tipo }) => tipo ?? 'Sin tipo'),
        por_puesto: porPuesto.map(({ nombre: un_id, n }) => ({
          un_id,
          nombre: nombres.get(un_id) ?? 'Sin puesto',
          n,
          graves: nuevas.filter((one) => esGrave(one) && (idOf(one.un_id) ?? '') === un_id).length,
        })),
        por_dia_semana: DIAS.map((nombre, dia) => ({ nombre, n: semana.filter((one) => one === dia).length })),
        por_hora: Array.from({ length: 24 }, (_, hora) => ({ hora, n: horas.filter((one) => one === hora).length })),
      },
      incidencias: { total: reclamos.length, por_tipo: contar(reclamos, ({ titulo, tipo }) => titulo ?? tipo ?? 'Sin tipo') },
      rondas: { total: hechas.length, completada: hechas.filter(({ estado }) => estado === 'completada').length },
      casos: {
        total: casos.length,
        cerrados: cierres.length,
        vencidos: casos.filter(vencido).length,
        a_tiempo_pct: porcentaje(cierres.filter(({ aTiempo }) => aTiempo).length, cierres.length),
        horas_promedio: cierres.length ? Math.round(cierres.reduce((sum, { horas }) => sum + horas, 0) / cierres.length) : null,
      },
      meses: Array.from({ length: 12 }, (_, index) => {
        // Here month runs from 1 to 12 but Date.UTC counts from 0, so index 11 is the current
        // month. In March 2026 index 0 asks for month -9, which Date.UTC carries back to April
        // 2025.
        const first = new Date(Date.UTC(year, month - 12 + index, 1));
        const mes = first.toISOString().slice(0, 7);
        const of = (list: readonly (typeof todasN)[number][]): number => list.filter((one) => mesDe(fechaDe(one)) === mes).length;
        return { mes: `${MESES[first.getUTCMonth()] ?? ''} ${first.getUTCFullYear()}`, novedades: of(todasN), incidencias: of(todasI) };
      }),
    };
  });

  api.get('/operacion/cobertura', 'operacion.read', ({ query }) => {
    const { pasados, within } = periodoDe(query);
    const hechas = rondas.filter(({ fecha_inicio }) => within(fecha_inicio));
    const hoy = todayInColombia();
    // The sites come by name, and the stable sort at the end keeps that order among those with an
    // alert and among those without.
    const items = puestosActivos(company).flatMap(({ _id, nombre }): CoberturaPuesto[] => {
      const plan = planesRondas.get(_id);
      const puntos = codigosQr
        .filter(({ un_id, tipo, activo }) => un_id === _id && tipo !== 'un' && activo !== false)
        .flatMap(({ nombre_ronda }) => nombre_ronda ?? []);
      // A site with neither a plan nor round points has nothing to be measured by and is left out.
      if (!plan && !puntos.length) return [];
      const suyas = hechas.filter(({ un_id }) => idOf(un_id) === _id);
      // Today is taken out because dias_sin_ronda subtracts these days from the whole days gone
      // by, and today is not yet one of them.
      const conRonda = new Set(
        suyas.map(({ fecha_inicio }) => reloj(fecha_inicio).toISOString().slice(0, 10)).filter((dia) => dia !== hoy),
      );
      const vistos = new Set(suyas.flatMap((ronda) => (ronda.puntos ?? []).map(({ nombre_punto }) => nombre_punto)));
      // A point counts as covered when at least one round of the period names it; the two sides
      // meet by name, so the texts must be equal.
      const nunca = puntos.filter((punto) => !vistos.has(punto));
      // Rounded down, and nothing expected becomes null: with 8 rounds a day, 0.1 of a day gives
      // 0.8, so there is no percentage and no alert yet. With 6 a day and 2.5 days, 15 are
      // expected; 10 done are 67 %, below the 70 that raises the alert.
      const esperadas = plan?.activo && plan.rondas_dia ? Math.floor(plan.rondas_dia * pasados) || null : null;
      const pct_rondas = esperadas ? porcentaje(suyas.length, esperadas) : null;
      return [
        {
          un_id: _id,
          nombre,
          plan,
          rondas: suyas.length,
          esperadas,
          pct_rondas,
          nunca,
          alerta: pct_rondas !== null && pct_rondas < 70,
          completas: suyas.filter(({ estado }) => estado === 'completada').length,
          dias_sin_ronda: Math.floor(pasados) - conRonda.size,
          puntos: puntos.length,
          puntos_cubiertos: puntos.length - nunca.length,
          pct_puntos: porcentaje(puntos.length - nunca.length, puntos.length),
          ultima:
            suyas
              .map(({ fecha_inicio }) => fecha_inicio)
              .sort()
              .at(-1) ?? null,
        },
      ];
    });
    // What needs somebody stands first.
    return { items: items.sort((one, other) => Number(other.alerta) - Number(one.alerta)), total: items.length };
  });

  api.put('/operacion/rondas-plan/:un_id', 'operacion.update', ({ params, body }) => {
    const { _id, nombre } = company.unidades.need(params.un_id);
    const [rondas_dia, puntos_pct] = [body['rondas_dia'], body['puntos_pct']];
    if (typeof rondas_dia !== 'number' || !(rondas_dia >= 1 && rondas_dia <= 48)) throw refuse(400, 'Las rondas por día van de 1 a 48.');
    if (typeof puntos_pct !== 'number' || !(puntos_pct >= 0 && puntos_pct <= 100)) throw refuse(400, 'La meta de puntos va de 0 a 100 %.');
    const plan = { rondas_dia, puntos_pct, franjas: textOf(body['franjas']).trim(), activo: body['activo'] !== false };
    // The plan takes the id of its site, by which the coverage route finds it.
    return { item: planesRondas.put({ _id, un_id: _id, nombre, ...plan }) };
  });
}
