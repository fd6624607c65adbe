/*
 * Generates the rounds of the guards and joins them with the supervisions, handovers and scheduled
 * visits that their own modules seed. For a round, a length is drawn first; comparing it with the
 * time since the start tells whether the round is still running, and the end, the state and the
 * visible points follow from that.
 */
import type { EntregaPuesto } from '@pages/entrega-puesto/entrega-puesto';
import type { PuntoRonda, Ronda } from '@pages/rondas/ronda';
import type { Supervision } from '@pages/supervision/supervision';
import type { VisitaProgramada } from '@pages/visitas-programadas/visita-programada';
import type { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { daily } from './diary';
import { seedEntregas } from './entregas';
import { seedSupervisiones } from './supervisiones';
import { seedVisitas } from './visitas-programadas';

/** What is checked at the posts: rounds of the guards, visits of their supervisors, handovers, and meetings with the sites. */
export interface Rondas {
  rondas: Collection<Ronda>;
  supervisiones: Collection<Supervision>;
  entregas: Collection<EntregaPuesto>;
  visitasProgramadas: Collection<VisitaProgramada>;
}

/** Four of them bear the names of the sites' printed codes; short rounds never come to the last ones. */
const PUNTOS = ['Acceso principal', 'Parqueadero norte', 'Cerramiento norte', 'Terraza', 'Zona social', 'Cuarto eléctrico'];
const NOTAS = ['Todo en orden.', 'Puerta asegurada.', 'Luminaria fundida, se reporta.', 'Candado cambiado por mantenimiento.'];

export function seedRondas(around: Around): Rondas {
  // A Chance apart, so the ids of reported incidents take no draws from the one that shapes the
  // rounds.
  const novedades = new Chance('ronda-novedades');
  return {
    rondas: daily(around, 'rondas', 45, (hoursAgo, { chance, site, guard, near }): Omit<Ronda, '_id'> => {
      const unidad = site();
      const minutes = chance.whole(12, 55);
      // A round begun half an hour ago that lasts 45 minutes is still under way.
      const running = hoursAgo * 60 < minutes;
      // Minutes count from the start: with hoursAgo at 2, minute 30 is an hour and a half ago.
      const at = (minute: number): string => hoursFrom(around.now, -hoursAgo + minute / 60);
      /** Some phones know where they are, some only about, and some not at all. */
      const senal = chance.pick(['exacta', 'exacta', 'exacta', 'vaga', 'ninguna'] as const);
      // Takes the first two to six points, in order. They lie a seventh of the length apart, so in
      // 42 minutes the sixth is scanned at minute 30, before the round ends.
      const scanned = PUNTOS.slice(0, chance.whole(2, 6)).map((nombre_punto, index): PuntoRonda => {
        const place = senal === 'ninguna' ? null : near(unidad);
        // A vague phone is vague at about half of its points; the accuracy set here overrides that
        // of the place.
        const vaga = senal === 'vaga' && chance.percent(50) ? { accuracy: chance.whole(80, 240) } : {};
        return {
          nombre_punto,
          timestamp: at((index * minutes) / 7),
          gps: place && { ...place, ...vaga },
          foto_url: chance.percent(35) ? chance.pick(around.fotos.fachada) : null,
          observacion: chance.percent(25) ? chance.pick(NOTAS) : null,
        };
      });
      // A running round has no end yet and shows just the points whose time has come.
      return {
        un_id: unidad._id,
        rondero_employee_id: guard(),
        fecha_inicio: at(0),
        fecha_fin: running ? null : at(minutes),
        estado: running ? 'en_curso' : chance.percent(88) ? 'completada' : chance.pick(['incompleta', 'cancelada']),
        puntos: scanned.filter(({ timestamp }) => !running || Date.parse(timestamp ?? '') <= around.now.getTime()),
        novedades_ids: chance.percent(12) ? Array.from({ length: chance.whole(1, 2) }, () => novedades.id()) : [],
      };
    }),
    ...seedSupervisiones(around),
    ...seedEntregas(around),
    ...seedVisitas(around),
  };
}
