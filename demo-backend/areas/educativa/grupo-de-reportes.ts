import { estaTerminado } from '@pages/educativa/reporte-educativo';
import type { Company } from '../../company/company';
import type { CasoGuardado, ReporteGuardado } from '../../company/educativa';

/*
 * Reports that tell of the same event. One of them stands for all; the others follow it into its case, so that each
 * person who reported learns how it goes on.
 */

/** Puts a report into a case. The reports of a closed one are done with. */
export function vincular({ reportesEducativos }: Company, { _id }: ReporteGuardado, caso: Pick<CasoGuardado, '_id' | 'estado'>): void {
  reportesEducativos.update(_id, { caso_id: caso._id, estado: caso.estado === 'cerrado' ? 'atendido' : 'vinculado' });
}

/** From now on a report counts as another way to tell of `principal`, and so does whatever counted as the same as it. */
export function seguirAlPrincipal(company: Company, reporte: ReporteGuardado, principal: ReporteGuardado): void {
  const { reportesEducativos: reportes, casosEducativos } = company;
  const caso = casosEducativos.get(principal.caso_id ?? '');
  const followers = reportes.filter(({ duplicado_de }) => duplicado_de === reporte._id);
  for (const { _id } of [reporte, ...followers]) {
    const marked = reportes.update(_id, { es_duplicado: true, duplicado_de: principal._id });
    if (caso && !marked.caso_id && !estaTerminado(marked)) vincular(company, marked, caso);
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
