/*
 * Makes the scheduled meetings of the demo, one for each of the first 38 active sites, along with
 * the minutes of those already held. Frequency and minutes are drawn first, because status and
 * next date depend on them. Dates are relative to `now`.
 */
import type { ActaVisita, FrecuenciaVisita, VisitaProgramada } from '@pages/visitas-programadas/visita-programada';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';

const TITULOS = ['Reunión de seguimiento', 'Revisión de consignas', 'Comité de seguridad', 'Balance del servicio', 'Plan de mejora'];
/**
 * 'mensual' is listed twice to give it double weight in the draw.
 */
const FRECUENCIAS: readonly FrecuenciaVisita[] = [
  'mensual',
  'mensual',
  'quincenal',
  'bimestral',
  'trimestral',
  'unica',
  'semanal',
  'semestral',
];

/** Meetings with the administrators of most sites, some of them overdue. */
export function seedVisitas({ now, unidades, fotos, archivo }: Around): { visitasProgramadas: Collection<VisitaProgramada> } {
  return {
    visitasProgramadas: new Collection(() => {
      const chance = new Chance('visitas programadas');
      return unidades
        .filter(({ estado }) => estado === 'activa')
        .slice(0, 38)
        .map((unidad, index): VisitaProgramada => {
          const frecuencia = chance.pick(FRECUENCIAS);
          const actas = Array.from({ length: chance.whole(0, 3) }, (_, version): ActaVisita => {
            // Versions lie 30 days apart, about 120, 90 and 60 days back. The shift of up to 90
            // hours is far less than that gap, so they stay in order and even the mail an hour
            // later is in the past.
            const hours = -(4 - version) * 30 * 24 + chance.whole(0, 90);
            return {
              version: version + 1,
              parent_version: version === 2 ? 2 : null,
              fecha_ejecucion: hoursFrom(now, hours),
              mail_enviado_at: chance.percent(80) ? hoursFrom(now, hours + 1) : null,
              observaciones: chance.percent(70) ? 'Se revisan consignas y se acuerda reforzar el control de visitantes.' : null,
              firma_supervisor_url: chance.pick(fotos.firma),
              firma_admin_url: chance.percent(85) ? chance.pick(fotos.firma) : null,
              pdf_url: chance.percent(90) ? archivo : null,
            };
          });
          // A one-time meeting with minutes is done, and its next date stays 20 days back. Others
          // fall between 9 days ago and 45 ahead, which makes some pending ones overdue.
          const isOver = frecuencia === 'unica' && actas.length > 0;
          return {
            _id: chance.id(),
            un_id: unidad._id,
            titulo: chance.pick(TITULOS),
            descripcion: chance.percent(50) ? 'Con el administrador y el presidente del consejo.\nLlevar el informe del mes.' : null,
            frecuencia,
            primera_fecha: dayFrom(now, -130 + index),
            proxima_fecha: dayFrom(now, isOver ? -20 : chance.whole(-9, 45)),
            estado: isOver ? 'ejecutada' : chance.percent(6) ? 'cancelada' : 'pendiente',
            actas,
          };
        });
    }),
  };
}
