import type { Company } from '../../company/company';
import { CAMINOS, largoDe, lugarEnCamino } from '../../company/caminos';
import { kmDe } from './recorrido';

const KM_POR_MINUTO = 0.75;

/** A minute on the road: the phones that spoke a moment ago report again, a little further on. */
export function celulares({ serviciosEscolta, trazasEscolta }: Company, now = Date.now()): void {
  for (const { escoltas, origen, destino } of serviciosEscolta.filter(({ estado }) => estado === 'en_curso')) {
    const camino = CAMINOS.find(({ lugares }) => lugares[0]?.nombre === origen && lugares.at(-1)?.nombre === destino);
    const traza = escoltas.map(({ token }) => trazasEscolta.get(token)).find(Boolean);
    const [before, last] = traza?.puntos.slice(-2) ?? [];
    if (!camino || !traza || !before || !last || now - Date.parse(last.at) > 3 * 60_000) continue;
    // Who stands goes on standing.
    const moves = before.lat !== last.lat;
    const km = Math.min(kmDe(traza.puntos) + KM_POR_MINUTO, largoDe(camino));
    const place = moves ? lugarEnCamino(camino, km) : { lat: last.lat, lng: last.lng };
    trazasEscolta.put({ ...traza, puntos: [...traza.puntos, { ...last, ...place, at: new Date(now).toISOString() }] });
  }
}
