import { ubicacionDe, UnidadNegocio } from '@company/unidad-negocio';
import { idOf } from '@core/names/references';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { agrupar } from './turnos';

const DAYS = 365;

interface Point {
  lat: number;
  lng: number;
  accuracy: number;
}

/** What happens at the sites in a year: each kind of event takes its guards, places and busy days from here. */
export interface Diary {
  chance: Chance;
  /** Somebody who uses the guards' app, of the last site if anybody works there, but not this one. */
  guard: (menos?: string) => string | undefined;
  /** A site in service. */
  site: () => UnidadNegocio;
  /** A place there, with the metres around it; none where nobody has set the site's own yet. */
  near: (site: UnidadNegocio) => Point | null;
}

export function diary({ empleados, unidades }: Around, name: string): Diary {
  const chance = new Chance(name);
  const guards = empleados.filter(({ estado, accesos_apps }) => estado === 'activo' && !!accesos_apps?.vl_rondero);
  const sites = unidades.filter(({ estado }) => estado === 'activa');
  const porSitio = agrupar(guards, ({ un_id }) => idOf(un_id));
  let deAqui = guards;
  return {
    chance,
    guard: (menos) => {
      const otros = deAqui.filter(({ _id }) => _id !== menos);
      return chance.pick(otros.length ? otros : guards)._id;
    },
    site: () => {
      const sitio = chance.pick(sites);
      deAqui = porSitio.get(sitio._id) ?? guards;
      return sitio;
    },
    near: (unidad) => {
      const [lat, lng, accuracy] = [(chance.next() - 0.5) / 900, (chance.next() - 0.5) / 900, chance.whole(4, 25)];
      const place = ubicacionDe(unidad);
      return place && { lat: place.lat + lat, lng: place.lng + lng, accuracy };
    },
  };
}

/** Some days are busier than others, for all kinds alike: so many in a hundred of what could happen does. */
function busyDays(): number[] {
  const chance = new Chance('actividad');
  return Array.from({ length: DAYS + 1 }, () => chance.whole(45, 100));
}

/** Up to so many events a day, the newest first; each gets the hours that have passed since. Made when first asked for. */
export function daily<T extends { _id: string }>(
  around: Around,
  kind: string,
  perDay: number,
  make: (hoursAgo: number, diary: Diary) => Omit<T, '_id'>,
): Collection<T> {
  return new Collection(() => {
    const entries = diary(around, kind);
    const busy = busyDays();
    return Array.from({ length: Math.round(perDay * DAYS) }, (_, index) => ((index + entries.chance.next()) * 24) / perDay)
      .filter((hoursAgo) => entries.chance.percent(busy[Math.floor(hoursAgo / 24)] ?? 100))
      .map((hoursAgo) => ({ _id: entries.chance.id(), ...make(hoursAgo, entries) }) as unknown as T);
  });
}
