import { Position, positionOf } from '@core/maps/coordinates';

/* What happened where: the events of a period over the company's sites. */

export type FuenteRiesgo = 'incidencias' | 'novedades' | 'sos';

export interface TerritorioRiesgo {
  /** None for sites whose department nobody wrote down. */
  departamento?: string | null;
  municipios: string[];
}

export interface EventoRiesgo {
  /** A `FuenteRiesgo`, or one that the console doesn't know yet. */
  fuente: string;
  tipo?: string | null;
  un_id?: string | null;
  un_nombre?: string | null;
  fecha?: string | null;
  descripcion?: string | null;
  lng: number;
  lat: number;
  /** "sede": it had no place of its own and stands at its site. */
  origen_gps?: string | null;
}

export interface SedeRiesgo {
  _id: string;
  nombre?: string | null;
  municipio?: string | null;
  departamento?: string | null;
  direccion?: string | null;
  tipo?: string | null;
  estado?: string | null;
  institucion_id?: string | null;
  lng: number;
  lat: number;
}

export interface ConcentracionRiesgo {
  un_id: string;
  un_nombre?: string | null;
  municipio?: string | null;
  eventos: number;
}

export interface MapaRiesgo {
  items: EventoRiesgo[];
  sedes: SedeRiesgo[];
  concentraciones: ConcentracionRiesgo[];
}

export const AZUL = '#0F2A5C';

export const FUENTES = {
  incidencias: { label: 'Incidencias', color: '#E63946' },
  novedades: { label: 'Novedades', color: '#F4C430' },
  sos: { label: 'Alertas SOS', color: '#7c3aed' },
} as const satisfies Record<FuenteRiesgo, { label: string; color: string }>;

export const fuenteDe = (fuente: string): { label: string; color: string } =>
  Object.hasOwn(FUENTES, fuente) ? FUENTES[fuente as FuenteRiesgo] : { label: fuente, color: AZUL };

/** "centro_comercial" as people read it. */
export const tipoLabel = (slug: string | null | undefined): string =>
  (slug ?? '').replace(/_/g, ' ').replace(/^[a-z]/, (first) => first.toUpperCase());

export const esSedeEducativa = ({ institucion_id, tipo }: SedeRiesgo): boolean => !!institucion_id || tipo?.toLowerCase() === 'educativo';

/** What map and panel show of an answer. */
export interface VistaRiesgo {
  eventos: readonly EventoRiesgo[];
  sedes: readonly SedeRiesgo[];
  concentraciones: readonly ConcentracionRiesgo[];
  porFuente: Readonly<Record<FuenteRiesgo, number>>;
  /** Events that stand at their site for want of a place of their own. */
  ubicados: number;
  municipios: number;
  /** Events of each site. */
  porSede: ReadonlyMap<string, number>;
}

/** A list that is missing in the answer counts as empty. */
export function vistaDe(datos: Partial<MapaRiesgo>, soloEducativas: boolean): VistaRiesgo {
  const [items, sedes, concentraciones] = [datos.items ?? [], datos.sedes ?? [], datos.concentraciones ?? []];
  const escuelas = soloEducativas ? sedes.filter(esSedeEducativa) : sedes;
  const ids = new Set(escuelas.map(({ _id }) => _id));
  const isSeen = ({ un_id }: { un_id?: string | null }): boolean => !soloEducativas || ids.has(un_id ?? '');
  const eventos = items.filter(isSeen);
  const porSede = new Map<string, number>();
  for (const { un_id } of eventos) if (un_id) porSede.set(un_id, (porSede.get(un_id) ?? 0) + 1);
  const count = (wanted: FuenteRiesgo): number => eventos.filter(({ fuente }) => fuente === wanted).length;
  return {
    eventos,
    sedes: escuelas,
    concentraciones: concentraciones.filter(isSeen),
    porFuente: { incidencias: count('incidencias'), novedades: count('novedades'), sos: count('sos') },
    ubicados: eventos.filter(({ origen_gps }) => origen_gps === 'sede').length,
    municipios: new Set(escuelas.map(({ municipio }) => municipio).filter(Boolean)).size,
    porSede,
  };
}

/** What the map frames: the events, or the sites where there are none; of schools, both. */
export function encuadre({ eventos, sedes }: VistaRiesgo, soloEducativas: boolean): Position[] {
  const points = soloEducativas ? [...sedes, ...eventos] : eventos.length ? eventos : sedes;
  return points.flatMap((point) => {
    const position = positionOf(point);
    return position ? [position] : [];
  });
}
