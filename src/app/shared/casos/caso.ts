import { ArchivoSubido, geocercaDe, Punto, ubicacionDe, UnidadNegocio } from '@company/unidad-negocio';
import { Position } from '@core/maps/coordinates';
import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf, Ref } from '@core/names/references';
import { Estado, estadoDe } from '@core/names/words';

/*
 * What guards file from their phone about a site: shift reports and incidents. Both carry evidence and a thread
 * of replies, and are closed with a comment; the backend alone changes their state.
 */

export type EstadoCaso = 'abierta' | 'atendida' | 'cerrada';

export interface RespuestaSeguimiento {
  /** As the author was called when it was written. */
  autor_nombre?: string | null;
  texto: string;
  fecha?: string | null;
  estado?: string | null;
  /* Older ones keep their text under these names. */
  respuesta?: string | null;
  contenido?: string | null;
}

export const textoRespuesta = ({ texto, respuesta, contenido }: Partial<RespuestaSeguimiento>): string =>
  texto || respuesta || contenido || '';

type Persona = Partial<Record<'nombres' | 'apellidos' | 'cedula', string | null>>;

export interface Caso {
  _id: string;
  tipo?: string | null;
  descripcion?: string | null;
  estado?: EstadoCaso | null;
  fecha?: string | null;
  created_at?: string | null;
  un_id?: Ref<UnidadNegocio>;
  /* Older records carry names in place of references. */
  un_nombre_legacy?: string | null;
  reportante_legacy_hint?: { nombre?: string | null } | null;
  reportante_employee_id?: Ref<Persona>;
  created_by?: Ref<Persona>;
  /** Where it was filed. */
  gps?: { lat: number; lng: number } | null;
  fotos?: string[];
  videos?: string[];
  archivos?: ArchivoSubido[];
  audio_url?: string | null;
  audio_duracion_seg?: number | null;
  /** Oldest first. */
  respuestas_historial?: RespuestaSeguimiento[];
  respuesta?: string | null;
  fecha_respuesta?: string | null;
}

export const ESTADOS_CASO = {
  abierta: { label: 'Abierta', severity: 'danger' },
  atendida: { label: 'En seguimiento', severity: 'warn' },
  cerrada: { label: 'Cerrada', severity: 'success' },
} as const satisfies Record<EstadoCaso, Estado>;

/** What is no state of its own is shown as none. */
export const estadoCaso = ({ estado }: Pick<Caso, 'estado'>): Estado =>
  estadoDe(ESTADOS_CASO, estado && Object.hasOwn(ESTADOS_CASO, estado) ? estado : null);

/** Why a case could not be closed, by the code of the refusal. */
export const CIERRE_RECHAZADO: Readonly<Record<string, string>> = {
  cerrar_requiere_seguimiento: 'Para cerrar necesita al menos una respuesta en el seguimiento.',
  comentario_required: 'El comentario de cierre es obligatorio.',
};

export const fechaDe = ({ fecha, created_at }: Pick<Caso, 'fecha' | 'created_at'>): string | null => fecha ?? created_at ?? null;

const nameOf = (persona: Persona | null): string => `${persona?.nombres ?? ''} ${persona?.apellidos ?? ''}`.trim();

/** The first of these people whose name came along, or else the name that an older record kept. */
export const personaName = (refs: readonly Ref<Persona>[], hint?: { nombre?: string | null } | null): string =>
  refs.map((ref) => nameOf(recordOf(ref))).find(Boolean) || hint?.nombre || '';

/** Who filed it, as far as the record tells. */
export function reportanteName(caso: Pick<Caso, 'reportante_employee_id' | 'created_by' | 'reportante_legacy_hint'>): string {
  const empleado = recordOf(caso.reportante_employee_id);
  return nameOf(empleado) || empleado?.cedula || nameOf(recordOf(caso.created_by)) || (caso.reportante_legacy_hint?.nombre ?? '');
}

export interface Sitio {
  nombre: string;
  ciudad: string;
  direccion: string;
  /** The cost centre, by its name. */
  centro: string;
}

/** Ten thousand cases come from a few hundred sites: each name is put into capitals once. */
const NOMBRES = new Map<string, string>();

function nombreDeSitio(nombre = ''): string {
  const known = NOMBRES.get(nombre) ?? capitalizeUnitName(nombre);
  NOMBRES.set(nombre, known);
  return known;
}

/** What lists tell of the site; empty texts when only its identifier came. */
export function sitioDe({ un_id }: Pick<Caso, 'un_id'>): Sitio {
  const unidad = recordOf(un_id);
  return {
    nombre: nombreDeSitio(unidad?.nombre),
    ciudad: unidad?.ciudad_centro_trabajo || unidad?.ciudad_texto_legacy || '',
    direccion: unidad?.direccion ?? '',
    centro: unidad?.ciudad_centro_trabajo?.trim() ?? '',
  };
}

export const seguimientoCount = ({ respuestas_historial }: Pick<Caso, 'respuestas_historial'>): number => respuestas_historial?.length ?? 0;

export const conRespuesta = <T extends Caso>(caso: T, respuesta: RespuestaSeguimiento): T => ({
  ...caso,
  respuestas_historial: [...(caso.respuestas_historial ?? []), respuesta],
});

/** Of two answers about one case the newer: a closed one is never opened again, and the thread only grows. */
export function masReciente<T extends Caso>(uno: T, otro: T | undefined): T {
  const rank = (caso: T): number => seguimientoCount(caso) + (caso.estado === 'cerrada' ? 1e6 : 0);
  return otro && rank(otro) > rank(uno) ? otro : uno;
}

/** Nobody closes a case that was never followed up. */
export const esCerrable = (caso: Pick<Caso, 'estado' | 'respuestas_historial'>): boolean =>
  caso.estado !== 'cerrada' && seguimientoCount(caso) > 0;

/** What its map shows: the site's geofence and centre, and the place where it was filed. */
export function mapaDe({ un_id, gps }: Pick<Caso, 'un_id' | 'gps'>): {
  geocerca: Position[];
  centro: { lat: number; lng: number } | null;
  lugar: { lat: number; lng: number } | null;
} {
  const unidad = recordOf(un_id);
  const punto: Partial<Punto> | null | undefined = unidad?.gps_punto;
  return {
    geocerca: unidad ? geocercaDe(unidad) : [],
    centro: punto?.coordinates?.length === 2 ? ubicacionDe({ gps_punto: punto }) : null,
    lugar: gps?.lat ? { lat: gps.lat, lng: gps.lng } : null,
  };
}
