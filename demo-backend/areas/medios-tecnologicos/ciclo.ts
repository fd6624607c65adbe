/*
 * Derives the maintenance cycle of an asset from its stored dates each time it is asked, so
 * nothing here has to be kept up to date. An interval of 0 or none means no cycle, and such an
 * asset never counts as overdue.
 */
import { todayInColombia } from '@core/days/colombia';
import type { MedioTecnologico } from '@pages/medios-tecnologicos/medio-tecnologico';
import type { MedioGuardado } from '../../company/medios-tecnologicos';

const DAY = 86_400_000;
type Ciclo = Required<Pick<MedioTecnologico, 'proximo_mantenimiento' | 'dias_para_mantenimiento' | 'nivel_mantenimiento'>>;

/** When the next preventive falls due, in Colombian days: from the last one, the installation or the day of entry. */
export function cicloDe(medio: MedioGuardado, now = Date.now()): Ciclo {
  const intervalo = medio.mantenimiento_intervalo_dias ?? 0;
  if (!intervalo) return { proximo_mantenimiento: null, dias_para_mantenimiento: null, nivel_mantenimiento: 'sin_ciclo' };
  const desde = medio.ultimo_mantenimiento_fecha ?? medio.fecha_instalacion ?? medio.created_at;
  // Both days are parsed as midnight UTC, so their difference is whole days. From 2024-03-01 with
  // 30 days it falls due on 2024-03-31; on 2024-04-02 that gives -2, 'rojo'.
  const proximo = Date.parse(todayInColombia(Date.parse(desde))) + intervalo * DAY;
  const dias = Math.round((proximo - Date.parse(todayInColombia(now))) / DAY);
  return {
    proximo_mantenimiento: `${new Date(proximo).toISOString().slice(0, 10)}T05:00:00.000Z`,
    dias_para_mantenimiento: dias,
    nivel_mantenimiento: dias <= 7 ? 'rojo' : dias <= 15 ? 'amarillo' : 'ok',
  };
}

/** Its day has passed. */
export const estaVencido = (medio: MedioGuardado): boolean => (cicloDe(medio).dias_para_mantenimiento ?? 0) < 0;
