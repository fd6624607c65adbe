import { dayOrInstant } from '@core/days/days';
import { closedRing, drawable, openRing, Position } from '@core/maps/coordinates';
import { Ref } from '@core/names/references';
import { Estado, textOf } from '@core/names/words';
import type { Ciudad, TipoIntendencia, TipoUnidadNegocio } from './catalogos';
import type { Empleado } from './empleado';
import type { InstitucionEducativa } from './institucion-educativa';

export type EstadoUnidad = 'activa' | 'deshabilitada';
export type Condicion = 'bueno' | 'regular' | 'malo';
export type NivelEducativo =
  'preescolar' | 'basica_primaria' | 'basica_secundaria' | 'media' | 'tecnica' | 'superior' | 'educacion_adultos';
export type JornadaEscolar = 'manana' | 'tarde' | 'noche' | 'unica' | 'fin_de_semana';
export type ClaveMedio = 'drones' | 'domotica' | 'alarmas' | 'camaras' | 'control_acceso';

export interface Punto {
  type: 'Point';
  coordinates: Position;
}

/** One closed ring: its last vertex repeats the first. */
export interface Poligono {
  type: 'Polygon';
  coordinates: Position[][];
}

/** A school campus's own data. */
export interface FichaEducativa {
  sede_dane: string;
  niveles: NivelEducativo[];
  jornadas: JornadaEscolar[];
  matricula: number;
  coordinador: string;
  coordinador_celular: string;
}

/** Who gets the weekly reports and the surveys. */
export interface AdministradorExterno {
  nombre?: string | null;
  email?: string | null;
  telefono?: string | null;
}

/** Whom an operator calls at the police when the site raises an alarm. */
export interface ContactoCuadrante {
  _id?: string;
  descripcion?: string;
  nombre_oficial?: string;
  telefono?: string;
}

/** A note about an item. Nobody changes or deletes one. */
export interface AnotacionElemento {
  _id?: string;
  texto: string;
  autor_nombre?: string | null;
  fecha: string;
  estado_en_ese_momento?: Condicion | null;
}

/** One thing that was handed over to the site: a torch, a raincoat, a log book. */
export interface ElementoIntendencia {
  _id?: string;
  /** Given by the backend, never changed, never reused. */
  consecutivo?: number;
  tipo_id: Ref<TipoIntendencia>;
  nombre: string;
  estado?: Condicion;
  activo_fijo?: string;
  entregado_por_employee_id?: Ref<Empleado>;
  entregado_por_nombre?: string | null;
  fecha_entrega?: string | null;
  observaciones?: AnotacionElemento[];
}

export interface ArchivoSubido {
  url: string;
  nombre: string;
  mime?: string;
  size?: number;
}

export interface PeriodoContrato {
  _id?: string;
  fecha_inicio?: string | null;
  /** None: open-ended. */
  fecha_fin?: string | null;
  cerrado?: boolean;
  motivo_cierre?: string;
  observaciones?: string;
  archivos?: ArchivoSubido[];
  created_at?: string;
  created_by_nombre?: string;
}

export interface EstudioSeguridadUn {
  _id?: string;
  fecha?: string | null;
  realizado_por?: string;
  anotaciones?: string;
  archivos?: ArchivoSubido[];
  created_at?: string;
  created_by_nombre?: string;
}

export interface FotoUn {
  url: string;
  nombre?: string;
  /** The cover. */
  principal?: boolean;
}

export interface MedioTecnologicoUn {
  activo?: boolean;
  cantidad?: number | null;
  obs?: string | null;
}

export type MediosTecnologicosUn = Partial<Record<ClaveMedio, MedioTecnologicoUn>> & {
  otros?: { nombre?: string | null; cantidad?: number | null; obs?: string | null }[];
};

/** A client site or post that the company protects, as the backend answers it. */
export interface UnidadNegocio {
  _id: string;
  created_at?: string;
  nombre: string;
  codigo?: string;
  unidad_costos?: string | null;
  /** Slug of a `TipoUnidadNegocio`; "educativo" is a school campus. */
  tipo?: string | null;
  tipo_id?: Ref<TipoUnidadNegocio>;
  institucion_id?: Ref<InstitucionEducativa>;
  educativo?: FichaEducativa;
  direccion?: string | null;
  ciudad_id?: Ref<Ciudad>;
  /** Where the unit works: "Cali - Valle del Cauca". */
  ciudad_centro_trabajo?: string | null;
  ciudad_texto_legacy?: string | null;
  gps_punto?: Punto | null;
  gps_coordenadas?: Poligono | null;
  administrador_externo?: AdministradorExterno | null;
  cuadrante_policia?: ContactoCuadrante[];
  cuadrante_actualizado_en?: string | null;
  intendencia?: ElementoIntendencia[];
  intendencia_actualizado_en?: string | null;
  supervisores?: Ref<Empleado>[];
  ronderos?: Ref<Empleado>[];
  porteros?: Ref<Empleado>[];
  medios_tecnologicos?: MediosTecnologicosUn | null;
  /* The current contract period, repeated for readers that know no periods. */
  fecha_inicio_contrato?: string | null;
  fecha_fin_contrato?: string | null;
  contratos?: ArchivoSubido[];
  contratos_periodos?: PeriodoContrato[];
  estudios_seguridad?: EstudioSeguridadUn[];
  /** "vencido": the last security study is older than a year. */
  estudio_seguridad_estado?: string | null;
  fotos?: FotoUn[];
  estado: EstadoUnidad;
}

export const ESTADOS_UNIDAD = {
  activa: { label: 'Activa', severity: 'success' },
  deshabilitada: { label: 'Inactiva', severity: 'danger' },
} as const satisfies Record<EstadoUnidad, Estado>;

export const CONDICIONES = {
  bueno: { label: 'Bueno', severity: 'success' },
  regular: { label: 'Regular', severity: 'warn' },
  malo: { label: 'Malo', severity: 'danger' },
} as const satisfies Record<Condicion, Estado>;

export const NIVELES_EDUCATIVOS = {
  preescolar: 'Preescolar',
  basica_primaria: 'Básica primaria',
  basica_secundaria: 'Básica secundaria',
  media: 'Media',
  tecnica: 'Técnica',
  superior: 'Superior',
  educacion_adultos: 'Educación de adultos',
} as const satisfies Record<NivelEducativo, string>;

export const JORNADAS_ESCOLARES = {
  manana: 'Mañana',
  tarde: 'Tarde',
  noche: 'Noche',
  unica: 'Única',
  fin_de_semana: 'Fin de semana',
} as const satisfies Record<JornadaEscolar, string>;

export const MEDIOS_UN = {
  drones: 'Drones',
  domotica: 'Domótica',
  alarmas: 'Alarmas',
  camaras: 'Cámaras',
  control_acceso: 'Control de acceso',
} as const satisfies Record<ClaveMedio, string>;

/** The plate of an item: UN-000-01. */
export function placaIntendencia(codigo: string | null | undefined, consecutivo: unknown): string {
  const number = typeof consecutivo === 'number' || typeof consecutivo === 'string' ? Number(consecutivo) : NaN;
  if (!Number.isFinite(number) || number < 1) return '';
  return [textOf(codigo).trim(), String(number).padStart(2, '0')].filter(Boolean).join('-');
}

const startOfDay = (instant: number): number => new Date(instant).setHours(0, 0, 0, 0);

export function periodoVigente({ cerrado, fecha_fin }: PeriodoContrato, now = Date.now()): boolean {
  const end = dayOrInstant(fecha_fin);
  return !cerrado && (!end || startOfDay(end.getTime()) >= startOfDay(now));
}

/** A study holds for a year. */
export function estudioVigente({ fecha }: EstudioSeguridadUn, now = Date.now()): boolean {
  const until = dayOrInstant(fecha);
  return !!until && until.setFullYear(until.getFullYear() + 1) >= startOfDay(now);
}

type ConPeriodos = Pick<UnidadNegocio, 'contratos_periodos' | 'fecha_inicio_contrato' | 'fecha_fin_contrato' | 'contratos'>;

/** The contract periods; older records have just one, laid out in the record itself. */
export function periodosContrato(unidad: ConPeriodos): PeriodoContrato[] {
  if (unidad.contratos_periodos?.length) return unidad.contratos_periodos;
  const { fecha_inicio_contrato, fecha_fin_contrato } = unidad;
  const contratos = unidad.contratos ?? [];
  if (!fecha_inicio_contrato && !fecha_fin_contrato && !contratos.length) return [];
  return [
    {
      fecha_inicio: fecha_inicio_contrato ?? null,
      fecha_fin: fecha_fin_contrato ?? null,
      cerrado: false,
      motivo_cierre: '',
      observaciones: '',
      archivos: contratos.map((archivo) => ({ ...archivo })),
    },
  ];
}

/** A date as it is stored; what is none counts as missing. A plain day stays that day. */
export const isoDe = (fecha: string | null | undefined): string | null => dayOrInstant(fecha)?.toISOString() ?? null;

/** What the record repeats of its periods: the first current one, else the one that began last. */
export function contratoEnEspejo(
  periodos: readonly PeriodoContrato[],
  now = Date.now(),
): Required<Pick<UnidadNegocio, 'fecha_inicio_contrato' | 'fecha_fin_contrato' | 'contratos'>> {
  const start = ({ fecha_inicio }: PeriodoContrato): number => dayOrInstant(fecha_inicio)?.getTime() ?? -Infinity;
  const latest = periodos.reduce<PeriodoContrato | undefined>(
    (last, next) => (last && start(last) >= start(next) ? last : next),
    undefined,
  );
  const shown = periodos.find((periodo) => periodoVigente(periodo, now)) ?? latest;
  return {
    fecha_inicio_contrato: isoDe(shown?.fecha_inicio),
    fecha_fin_contrato: isoDe(shown?.fecha_fin),
    contratos: (shown?.archivos ?? []).map((archivo) => ({ ...archivo })),
  };
}

/** A gallery with pictures has exactly one cover: the marked one, else the first. */
export function conPortada(fotos: readonly FotoUn[]): FotoUn[] {
  const cover = Math.max(
    fotos.findIndex(({ principal }) => principal),
    0,
  );
  return fotos.map((foto, index) => ({ ...foto, principal: index === cover }));
}

/** Where a site lies. Some records keep a point, or a fence, that holds no place. */
export function ubicacionDe({ gps_punto }: { gps_punto?: Partial<Punto> | null }): { lat: number; lng: number } | null {
  const [at] = drawable([gps_punto?.coordinates ?? []]);
  return at ? { lat: at[1], lng: at[0] } : null;
}

/** The corners of the geofence, each once. */
export const geocercaDe = ({ gps_coordenadas }: { gps_coordenadas?: Partial<Poligono> | null }): Position[] =>
  openRing(drawable(gps_coordenadas?.coordinates?.[0]));

/** How the backend keeps the corners that a screen sends. */
export const poligonoDe = (vertices: readonly Position[]): Poligono | null =>
  vertices.length >= 3 ? { type: 'Polygon', coordinates: [closedRing(vertices)] } : null;
