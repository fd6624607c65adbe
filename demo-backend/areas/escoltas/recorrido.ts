import type { PuntoControl } from '@pages/escoltas/servicio-escolta';
import { kmEntre, Punto } from '../../company/caminos';
import type { PosicionEscolta, ServicioGuardado, TrazaEscolta } from '../../company/escoltas';

/** Another phone is followed once the one before it has been silent for so long, or speaks for the service no more. */
const OTRO_CELULAR_MS = 3 * 60_000;
/** Less than that is the phones' mistake. */
const TEMBLOR_KM = 0.03;
/** A point counts as passed within so many kilometres of the road. */
const PASO_KM = 1;

/** Earlier ones first. */
export const porHora = (one: { at: string }, other: { at: string }): number => (one.at < other.at ? -1 : Number(one.at > other.at));

/** Until when a phone speaks for the service: what was taken after the hand-over or the delivery moves nothing. */
function limite({ escoltas, entrega_at, fin_at }: ServicioGuardado, token: string): string {
  const relevado = escoltas.find((escolta) => escolta.token === token)?.relevado_at;
  return [relevado, entrega_at, fin_at].filter((at): at is string => !!at).sort()[0] ?? '9';
}

/**
 * The way of a service, by when its positions were taken. It follows one phone at a time: with two escorts the line
 * would run to and fro between them, and count its kilometres twice.
 */
export function recorridoDe(servicio: ServicioGuardado, trazas: readonly TrazaEscolta[]): PosicionEscolta[] {
  const all = trazas
    .flatMap(({ _id: token, puntos }) => {
      const last = limite(servicio, token);
      return puntos.filter(({ at }) => at <= last).map((punto) => ({ token, punto }));
    })
    .sort((one, other) => porHora(one.punto, other.punto));
  const line: PosicionEscolta[] = [];
  let followed = '';
  for (const { token, punto } of all) {
    const before = line.at(-1);
    const isSilent = !before || punto.at > limite(servicio, followed) || Date.parse(punto.at) - Date.parse(before.at) >= OTRO_CELULAR_MS;
    if (token !== followed && !isSilent) continue;
    followed = token;
    line.push(punto);
  }
  return line;
}

/** Kilometres of a line, to one decimal. */
export function kmDe(line: readonly Punto[]): number {
  let km = 0;
  let before = line[0];
  for (const punto of line) {
    const step = before ? kmEntre(before, punto) : 0;
    if (step < TEMBLOR_KM) continue;
    km += step;
    before = punto;
  }
  return Math.round(km * 10) / 10;
}

/** Kilometres from a place to the straight way between two others. */
function kmAlTramo(place: Punto, a: Punto, b: Punto): number {
  const shrink = Math.cos((place.lat * Math.PI) / 180);
  const [dx, dy] = [(b.lng - a.lng) * shrink, b.lat - a.lat];
  const [px, py] = [(place.lng - a.lng) * shrink, place.lat - a.lat];
  const share = Math.min(1, Math.max(0, (px * dx + py * dy) / (dx * dx + dy * dy || 1)));
  return kmEntre(place, { lat: a.lat + (b.lat - a.lat) * share, lng: a.lng + (b.lng - a.lng) * share });
}

const ubicado = (punto: PuntoControl): Punto[] =>
  typeof punto.lat === 'number' && typeof punto.lng === 'number' ? [{ lat: punto.lat, lng: punto.lng }] : [];

/** The control points with the time at which the way passed them. Worked out anew, it also holds for points edited on the road. */
export function conPasos(puntos: readonly PuntoControl[] = [], line: readonly PosicionEscolta[]): PuntoControl[] {
  return puntos.map((punto) => {
    const [place] = ubicado(punto);
    const passed = place && line.find((position, index) => kmAlTramo(place, line[index - 1] ?? position, position) < PASO_KM);
    return { ...punto, pasado_at: passed?.at ?? null };
  });
}

/**
 * How many metres the last position lies off the planned way. Before the first point and after the last one nobody knows
 * the way, so nothing is said there.
 */
export function desvioDe(puntos: readonly PuntoControl[], last: Punto): number | null {
  const plan = puntos.flatMap(ubicado);
  const isUnderWay = puntos.some(({ pasado_at }) => pasado_at) && !puntos.at(-1)?.pasado_at;
  if (!isUnderWay || plan.length < 2) return null;
  const off = plan.slice(1).map((place, index) => kmAlTramo(last, plan[index] ?? place, place));
  return Math.round(Math.min(...off) * 1000);
}

/** Since when the vehicle stands where it was last seen. */
export function quietoDesde(line: readonly PosicionEscolta[]): string | null {
  const last = line.at(-1);
  if (!last) return null;
  const moving = line.findLastIndex((position) => kmEntre(position, last) > 0.15);
  return line[moving + 1]?.at ?? last.at;
}
