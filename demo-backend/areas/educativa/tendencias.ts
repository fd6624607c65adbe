/*
 * Answers with the trend of reports by type, comparing the last `dias` days with the equally long
 * span just before them. Both lists are gathered first; the series use the two, the ranking of
 * schools only the recent one. The case figures show how things stand now, whatever the span.
 * Given a school, all counts are limited to it.
 */
import type { Tendencias } from '@pages/educativa/tendencias/tendencias';
import { estaVencido } from '@pages/educativa/caso-educativo';
import type { ReporteGuardado } from '../../company/educativa';
import type { Demo } from '../../core/area';

const DAY = 86_400_000;
const MOST = 10;

export function tendenciasRoutes({ api, company }: Demo): void {
  const { reportesEducativos, casosEducativos, tiposHecho, instituciones } = company;

  api.get('/educativa/tendencias', 'educativa.read', ({ query }): Tendencias => {
    // Nothing, text or 0 gives 30, -5 gives 1, 7.9 gives 7 and 99999 gives 3650.
    const dias = Math.min(Math.max(Math.floor(Number(query['dias'])) || 30, 1), 3650);
    const school = query['institucion_id'];
    const here = ({ institucion_id }: { institucion_id: string }): boolean => !school || institucion_id === school;
    const hasta = Date.now();
    const desde = hasta - dias * DAY;
    // The start is left out and the end counts, so a report right on the border between the spans
    // is counted once. Reports without a type are in neither span.
    const between = (from: number, to: number): ReporteGuardado[] =>
      reportesEducativos.filter((reporte) => {
        const at = Date.parse(reporte.created_at);
        return here(reporte) && !!reporte.tipo_hecho_id && at > from && at <= to;
      });
    // With 30 days, `antes` runs from 60 to 30 days ago.
    const [ahora, antes] = [between(desde, hasta), between(desde - dias * DAY, desde)];

    const series = tiposHecho.all().flatMap(({ _id, nombre, categoria, color }) => {
      const suyos = ahora.filter(({ tipo_hecho_id }) => tipo_hecho_id === _id);
      const anterior = antes.filter(({ tipo_hecho_id }) => tipo_hecho_id === _id).length;
      const actual = suyos.length;
      // The empty list vanishes in `flatMap`, so types without reports in either span don't show.
      if (!actual && !anterior) return [];
      const indices = suyos.reduce((sum, { indice_riesgo }) => sum + indice_riesgo, 0);
      // From 4 to 6 reports is a change of 50 percent. From 0 there is no percentage, hence null.
      // The average index covers the recent span only.
      return {
        nombre,
        categoria,
        color,
        actual,
        anterior,
        variacion_pct: anterior ? Math.round(((actual - anterior) / anterior) * 100) : null,
        indice_promedio: actual ? Math.round(indices / actual) : 0,
      };
    });
    // Not limited by date: an old case that is still open counts.
    const casos = casosEducativos.filter((caso) => here(caso) && caso.estado !== 'cerrado');
    // With a school chosen the others come to 0 here, and the filter below drops them.
    const eventos = instituciones.all().map(({ _id, nombre }) => {
      return { institucion_id: _id, nombre, eventos: ahora.filter(({ institucion_id }) => institucion_id === _id).length };
    });
    return {
      series: series.sort((one, other) => other.actual - one.actual || other.anterior - one.anterior),
      top_instituciones: eventos
        .filter(({ eventos }) => eventos)
        .sort((one, other) => other.eventos - one.eventos)
        .slice(0, MOST),
      casos: { abiertos: casos.length, vencidos: casos.filter((caso) => estaVencido(caso)).length },
      rango: { desde: new Date(desde).toISOString(), hasta: new Date(hasta).toISOString() },
    };
  });
}
