/*
 * Feeds the risk map. One route lists the territories and kinds of site to filter by; the other
 * gathers cases, incidents and emergency alerts into one list of events, each with a place. Site
 * filters are applied first, and the resulting map of sites then decides which events count, where
 * those without coordinates go, and which sites are drawn. The number of events per site is
 * collected while the events are built, so it is ready only after them.
 */
import { ubicacionDe, UnidadNegocio } from '@company/unidad-negocio';
import { positionOf } from '@core/maps/coordinates';
import { alphabetically } from '@core/names/alphabet';
import { idOf } from '@core/names/references';
import type { EventoRiesgo, FuenteRiesgo, MapaRiesgo, SedeRiesgo, TerritorioRiesgo } from '@pages/mapa-riesgo/riesgo';
import { Caso, fechaDe } from '@shared/casos/caso';
import type { Area } from '../../core/area';
import type { Query } from '../../core/records';

const DAY = 86_400_000;
/**
 * Colombia is five hours behind UTC all year, so a fixed shift is enough.
 */
const OFFSET = 5 * 3_600_000;

/** Midnight in Colombia before an instant. */
const midnight = (instant: number): number => Math.floor((instant - OFFSET) / DAY) * DAY + OFFSET;

/** From the first moment of the first day to the last one of the last: whoever picks a day means all of it. */
export function periodo({ desde, hasta }: Query): (fecha: string | null | undefined) => boolean {
  const [first, last] = [Date.parse(desde ?? ''), Date.parse(hasta ?? '')];
  // A missing or unreadable bound leaves that side of the period open.
  const start = Number.isNaN(first) ? -Infinity : midnight(first);
  // The end is the next midnight and is itself excluded: for 2026-12-02T05:00Z, midnight is that
  // same instant, and the period ends just before 2026-12-03T05:00Z.
  const end = Number.isNaN(last) ? Infinity : midnight(last) + DAY;
  return (fecha) => {
    // An event without a readable date gives NaN, which fails both comparisons, so it is left out
    // even when the period has no bounds.
    const instant = Date.parse(fecha ?? '');
    return instant >= start && instant < end;
  };
}

/** Where the events of a year happened: the same ones that the home screen counts. */
export const area: Area = ({ api, company }) => {
  const { unidades, ciudades, novedades, incidencias, alertas } = company;

  // A site without a known city gets empty texts, which the lists of territories drop.
  const lugarDe = ({ ciudad_id }: UnidadNegocio): { municipio: string; departamento: string } => {
    const { municipio = '', departamento = '' } = ciudades.get(idOf(ciudad_id) ?? '') ?? {};
    return { municipio, departamento };
  };

  api.get('/mapa-riesgo/territorios', 'un.read', (): { departamentos: TerritorioRiesgo[]; tipos_un: string[] } => {
    const lugares = unidades.all().map(lugarDe);
    const sinRepetir = (texts: readonly string[]): string[] => [...new Set(texts.filter(Boolean))].sort(alphabetically);
    return {
      departamentos: sinRepetir(lugares.map(({ departamento }) => departamento)).map((departamento) => ({
        departamento,
        municipios: sinRepetir(lugares.filter((lugar) => lugar.departamento === departamento).map(({ municipio }) => municipio)),
      })),
      tipos_un: sinRepetir(unidades.all().map(({ tipo }) => tipo ?? '')),
    };
  });

  api.get('/mapa-riesgo/eventos', 'un.read', ({ query }): MapaRiesgo => {
    const { departamento, municipio, tipo_un } = query;
    // Decides about events whose site isn't in the map: without a site filter they may stay, with
    // one they can't be shown to match and are dropped.
    const isLimited = !!(departamento || municipio || tipo_un);
    const enFiltro = new Map(
      unidades
        .filter((unidad) => {
          const lugar = lugarDe(unidad);
          return (
            (!departamento || lugar.departamento === departamento) &&
            (!municipio || lugar.municipio === municipio) &&
            (!tipo_un || unidad.tipo === tipo_un)
          );
        })
        .map((unidad) => [unidad._id, unidad]),
    );
    const inPeriod = periodo(query);
    // No parameter means all sources, whereas an empty one splits into a single empty name and
    // matches none.
    const fuentes = query['fuentes']?.split(',');

    interface Suceso {
      un_id?: unknown;
      fecha: string | null | undefined;
      tipo?: string | null;
      descripcion?: string | null;
      gps?: { lat: number; lng: number } | null;
    }
    const deCaso = (caso: Caso): Suceso => ({ ...caso, fecha: fechaDe(caso) });
    // Each source is a function, so the collections of sources that weren't asked for aren't read.
    const sucesos: Readonly<Record<FuenteRiesgo, () => Suceso[]>> = {
      incidencias: () => incidencias.all().map((caso) => ({ ...deCaso(caso), tipo: caso.titulo })),
      novedades: () => novedades.all().map(deCaso),
      sos: () =>
        alertas.all().map(({ un_id, fecha, gps, tipo_emergencia, notas }) => ({
          un_id,
          fecha,
          gps,
          tipo: `Alerta ${tipo_emergencia?.replace(/_/g, ' ') ?? ''}`.trim(),
          descripcion: notas,
        })),
    };

    const counts = new Map<string, number>();
    const items = Object.entries(sucesos).flatMap(([fuente, read]) => {
      if (fuentes && !fuentes.includes(fuente)) return [];
      return read().flatMap(({ un_id: ref, fecha, tipo, descripcion, gps }): EventoRiesgo[] => {
        const un_id = idOf(ref);
        const unidad = enFiltro.get(un_id ?? '');
        if (!inPeriod(fecha) || (!unidad && isLimited)) return [];
        // What a phone sent without its place stands where the site does.
        const own = positionOf(gps);
        // The order is longitude, then latitude. An event with neither a position of its own nor a
        // located site can't be drawn and is skipped.
        const place = own ?? (unidad ? positionOf(ubicacionDe(unidad)) : null);
        if (!place) return [];
        // Counting comes after all the checks, so a site's number equals the events shown for it.
        if (unidad) counts.set(unidad._id, (counts.get(unidad._id) ?? 0) + 1);
        const [lng, lat] = place;
        return [{ fuente, tipo, un_id, un_nombre: unidad?.nombre, fecha, descripcion, lng, lat, origen_gps: own ? 'dispositivo' : 'sede' }];
      });
    });

    const sedes = [...enFiltro.values()].flatMap((unidad): SedeRiesgo[] => {
      const place = positionOf(ubicacionDe(unidad));
      // This hides just the marker of a disabled site; its events remain in the list and in the
      // counts.
      if (!place || (unidad.estado === 'deshabilitada' && query['incluir_deshabilitadas'] !== '1')) return [];
      const { _id, nombre, direccion, tipo, estado, institucion_id } = unidad;
      return [
        { _id, nombre, ...lugarDe(unidad), direccion, tipo, estado, institucion_id: idOf(institucion_id), lng: place[0], lat: place[1] },
      ];
    });
    // Every site with events: their number is shown, too.
    const concentraciones = [...counts]
      .sort(([, one], [, other]) => other - one)
      .flatMap(([un_id, eventos]) => {
        const unidad = enFiltro.get(un_id);
        return unidad ? [{ un_id, un_nombre: unidad.nombre, municipio: lugarDe(unidad).municipio, eventos }] : [];
      });
    // The newest lie on top.
    items.sort((one, other) => ((one.fecha ?? '') < (other.fecha ?? '') ? -1 : 1));
    return { items, sedes, concentraciones };
  });
};
