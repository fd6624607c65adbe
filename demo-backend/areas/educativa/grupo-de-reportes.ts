import type { ConfigPriorizacion } from '@pages/educativa/priorizacion';
import { estaTerminado, PRIORIDADES } from '@pages/educativa/reporte-educativo';
import type { Company } from '../../company/company';
import type { CasoGuardado, ReporteGuardado } from '../../company/educativa';
import { horasDe, urgencia } from '../../company/riesgo-educativo';

/*
 * Reports that tell of the same event. One of them stands for all; the others follow it into its case, so that each
 * person who reported learns how it goes on.
 */

const HOUR = 3_600_000;

/** Puts a report into a case. The reports of a closed one are done with. */
export function vincular(company: Company, config: ConfigPriorizacion, { _id }: ReporteGuardado, caso: CasoGuardado): void {
  const estado = caso.estado === 'cerrado' ? 'atendido' : 'vinculado';
  apurar(company, config, company.reportesEducativos.update(_id, { caso_id: caso._id, estado }));
}

/** A case is as urgent as its most urgent report: one that is told or judged anew shortens its time. */
export function apurar({ casosEducativos, tiposHecho }: Company, config: ConfigPriorizacion, reporte: ReporteGuardado): void {
  const caso = casosEducativos.get(reporte.caso_id ?? '');
  const { prioridad, codigo } = reporte;
  if (!caso || caso.estado === 'cerrado' || urgencia(prioridad) >= urgencia(caso.prioridad)) return;
  const sla_horas = horasDe(tiposHecho.get(reporte.tipo_hecho_id ?? ''), prioridad, config);
  const texto = `La prioridad pasó a ${PRIORIDADES[prioridad].toLowerCase()} por el reporte ${codigo}.`;
  casosEducativos.update(caso._id, {
    prioridad,
    sla_horas,
    vence_at: new Date(Date.parse(caso.created_at) + sla_horas * HOUR).toISOString(),
    timeline: [...caso.timeline, { fecha: new Date().toISOString(), tipo: 'prioridad', texto, accion: 'Prioridad', detalle: texto }],
  });
}

/**
 * From now on a report counts as another way to tell of `principal`, and so does whatever counted as the same as it.
 * One event has one case, whichever of them had it.
 */
export function seguirAlPrincipal(
  company: Company,
  config: ConfigPriorizacion,
  reporte: ReporteGuardado,
  principal: ReporteGuardado,
): void {
  const { reportesEducativos: reportes, casosEducativos } = company;
  const suyo = casosEducativos.get(principal.caso_id ?? reporte.caso_id ?? '');
  // A closed one takes in nothing: what is new and urgent would count as attended, unread.
  const caso = suyo?.estado === 'cerrado' ? undefined : suyo;
  if (caso && !principal.caso_id) {
    for (const otro of grupoDe(company, principal)) if (!estaTerminado(otro)) vincular(company, config, otro, caso);
  }
  const followers = reportes.filter(({ duplicado_de }) => duplicado_de === reporte._id);
  for (const { _id } of [reporte, ...followers]) {
    const marked = reportes.update(_id, { es_duplicado: true, duplicado_de: principal._id });
    if (caso && !marked.caso_id && !estaTerminado(marked)) vincular(company, config, marked, caso);
  }
}

/** All that tell of the same as this one and wait for a case, itself first. */
export function grupoDe({ reportesEducativos }: Company, reporte: ReporteGuardado): ReporteGuardado[] {
  const principal = reporte.duplicado_de ?? reporte._id;
  const others = reportesEducativos.filter(
    (otro) => otro._id !== reporte._id && [otro._id, otro.duplicado_de].includes(principal) && !otro.caso_id && !estaTerminado(otro),
  );
  return [reporte, ...others];
}
