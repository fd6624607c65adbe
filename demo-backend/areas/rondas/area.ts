/*
 * Answers for the rounds of the demo: their list, the incidents of one, the way walked in it, and
 * its closing. The routes take api, company and events from inOwnSites and not straight from demo.
 * The list and the closing use one references table, so a round that was just closed carries the
 * same embedded people and sites as in the list.
 */
import type { PuntoTrack, Ronda } from '@pages/rondas/ronda';
import { esCerrableRonda } from '@pages/rondas/ronda';
import { Chance } from '../../company/chance';
import type { Area } from '../../core/area';
import { inOwnSites } from '../../core/own-centres';
import { answerList, embed, only, since, textOf, until } from '../../core/records';
import { refuse } from '../../core/refusal';
import { delCentro, sitioYPersona } from '../novedades/casos';

/** The way between the scans as the phone sent it, every ten seconds. */
function trackDe({ _id, puntos = [] }: Ronda): PuntoTrack[] {
  const chance = new Chance(`track ${_id}`);
  // Where the site's walls keep the satellites away there is none.
  if (chance.percent(20)) return [];
  // With next() between 0 and 1 this moves a point by at most 0.5 / 30 000, about 0.000017
  // degrees, which is under two metres of latitude.
  const stray = (): number => (chance.next() - 0.5) / 30_000;
  return puntos.slice(1).flatMap((punto, index) => {
    const from = puntos[index];
    // A leg that lacks a place or a time at either end gives no points; the other legs are still
    // drawn.
    if (!from?.gps || !punto.gps || !from.timestamp || !punto.timestamp) return [];
    const [start, end, a, b] = [Date.parse(from.timestamp), Date.parse(punto.timestamp), from.gps, punto.gps];
    // 95 seconds give 10 steps, a whole hour gives 60 that lie a minute apart. The lower bound of
    // 1 keeps the divisions below from dividing by zero when two scans bear the same time.
    const steps = Math.min(60, Math.max(1, Math.round((end - start) / 10_000)));
    // Steps run from 0 to steps - 1, so a leg starts on its first scan and stops short of the
    // second, where the next leg starts. A leg of 30 seconds has points at 0, 10 and 20.
    return Array.from({ length: steps }, (_, step) => ({
      lat: a.lat + ((b.lat - a.lat) * step) / steps + stray(),
      lng: a.lng + ((b.lng - a.lng) * step) / steps + stray(),
      ts: new Date(start + ((end - start) * step) / steps).toISOString(),
    }));
  });
}

export const area: Area = (demo) => {
  const { api, company, events } = inOwnSites(demo, demo.company.rondas);
  const { rondas, novedades, empleados, roles } = company;
  const { sitio, persona } = sitioYPersona(company);
  const references = {
    un_id: sitio,
    rondero_employee_id: only(empleados, ['nombres', 'apellidos', 'role_id']),
    'rondero_employee_id.role_id': only(roles, ['name', 'slug']),
    created_by: persona,
  };

  api.get('/rondas', ['rondas.read', 'informes.read'], ({ query }) =>
    answerList(rondas.all(), query, {
      references,
      sort: '-fecha_inicio',
      filters: { fecha_inicio_from: since('fecha_inicio'), fecha_inicio_to: until('fecha_inicio'), centro_costo_id: delCentro(company) },
    }),
  );

  api.get('/rondas/:id/novedades', 'rondas.read', ({ params }) =>
    answerList(
      novedades.filter(({ ronda_id }) => ronda_id === rondas.need(params.id)._id),
      {},
      { sort: 'fecha' },
    ),
  );

  api.get('/rondas/:id/track', 'rondas.read', ({ params }) => {
    const items = trackDe(rondas.need(params.id));
    return items.length ? { source: 'tracks', items } : { source: 'ronda', items: [] };
  });

  api.post('/rondas/:id/cerrar', 'rondas.update', ({ params, body, user }) => {
    const ronda = rondas.need(params.id);
    const observacion = textOf(body['observacion']).trim();
    if (!observacion) throw refuse(400, 'Escriba la observación del cierre.', { code: 'observacion_required' });
    // Checked after the text, so an empty observation gets 400 even for a round that is closed
    // already.
    if (!esCerrableRonda(ronda)) throw refuse(409, 'La ronda ya no está abierta: alguien la cerró antes.', { code: 'ronda_cerrada' });
    const now = new Date().toISOString();
    const cierre = { cierre_observacion: observacion, cierre_employee_id: user.employee._id, cierre_at: now };
    // An end the round already has is kept; cierre_at holds the moment of the closing in either
    // case.
    const item = embed(rondas.update(ronda._id, { estado: 'completada', fecha_fin: ronda.fecha_fin ?? now, ...cierre }), references);
    // Told only after the update, so whoever reads again on this event finds the round closed.
    events.emit('actividad:cambio');
    return { item };
  });
};
