/*
 * Gives the shape of an analysis and the functions that derive texts, icons, totals and form
 * values from it. A form starts from analisisNuevo, and datosDe lays a stored analysis over those
 * same defaults, so the keys of a new analysis decide what a form holds. SEVERIDADES is the source
 * of the Severidad type and sets the order in which findings are read.
 */
import type { ArchivoConClave } from '@core/files/archivo-con-clave';
import { Estado, opcionesDe, sumOf } from '@core/names/words';

/**
 * A name added here needs an entry in CHIPS as well, or the chips no longer compile. SIN_HALLAZGOS
 * has no such check and must be extended by hand.
 */
export const SEVERIDADES = ['criticos', 'altos', 'medios', 'bajos', 'informativos'] as const;
export type Severidad = (typeof SEVERIDADES)[number];
export type Hallazgos = Partial<Record<Severidad, number | null>>;

/** A stored file of an analysis: its report, or one of its supports. */
export interface ArchivoAnalisis extends ArchivoConClave {
  categoria: 'informe' | 'soporte';
}

/** A cycle of vulnerability analysis and ethical hacking. */
export interface AnalisisVulnerabilidad {
  _id: string;
  titulo: string;
  version: string;
  fecha_ejecucion: string | null;
  fecha_informe: string | null;
  proximo_analisis: string | null;
  periodicidad: string;
  ejecutado_por: string;
  proveedor: string;
  solicitante: string;
  aprobado_por: string;
  alcance: string;
  metodologia: string;
  resumen: string;
  riesgo_residual: string;
  estado: string;
  hallazgos: Hallazgos;
  hallazgos_cerrados: number | null;
  informe: ArchivoAnalisis | null;
  notas: string;
  /** Only their own requests change them, never a save. */
  soportes?: ArchivoAnalisis[];
  clasificacion?: string;
}

/** What a save sends. */
export type DatosAnalisis = Omit<AnalisisVulnerabilidad, '_id' | 'soportes' | 'clasificacion'>;

export interface KpisVulnerabilidades {
  ciclo_al_dia?: boolean;
  ultimo_analisis?: string | null;
  dias_desde_ultimo?: number | null;
  proximo_analisis?: string | null;
  total_analisis?: number;
  historico_hallazgos?: Hallazgos;
}

export const TITULO_ANALISIS = 'Análisis de Vulnerabilidades y Hacking Ético';

export const PERIODICIDADES = opcionesDe({ semestral: 'Semestral', anual: 'Anual', trimestral: 'Trimestral', eventual: 'Eventual' });

const ESTADOS: Readonly<Record<string, Estado>> = {
  vigente: { label: 'Vigente', severity: 'success' },
  historico: { label: 'Histórico', severity: 'secondary' },
  en_curso: { label: 'En curso', severity: 'warn' },
};
export const ESTADOS_ANALISIS = opcionesDe(ESTADOS);
/**
 * The own-key test keeps inherited names such as toString from passing for a state. An unknown
 * state, such as 'otro', reads Histórico.
 */
export const estadoAnalisis = (estado: string): Estado =>
  (Object.hasOwn(ESTADOS, estado) ? ESTADOS[estado] : undefined) ?? { label: 'Histórico', severity: 'secondary' };

/**
 * Shared by all analyses, so it is spread into a new object at each use and never handed out
 * itself.
 */
const SIN_HALLAZGOS = { criticos: 0, altos: 0, medios: 0, bajos: 0, informativos: 0 };

/** What a new analysis starts with. */
export const analisisNuevo = (): DatosAnalisis => ({
  titulo: TITULO_ANALISIS,
  version: 'v1.0',
  fecha_ejecucion: new Date().toISOString(),
  fecha_informe: null,
  proximo_analisis: null,
  periodicidad: 'semestral',
  ejecutado_por: '',
  proveedor: '',
  solicitante: '',
  aprobado_por: '',
  alcance: '',
  metodologia: '',
  resumen: '',
  riesgo_residual: '',
  estado: 'vigente',
  hallazgos: { ...SIN_HALLAZGOS },
  hallazgos_cerrados: 0,
  informe: null,
  notas: '',
});

/** A stored analysis as its form has it: what it lacks is as in a new one. */
export function datosDe(analisis: AnalisisVulnerabilidad): DatosAnalisis {
  const nuevo = analisisNuevo();
  const stored: Partial<AnalisisVulnerabilidad> = analisis;
  // Taking the names from a new analysis leaves out _id, soportes and clasificacion, which a save
  // must not carry.
  const names = Object.keys(nuevo) as (keyof DatosAnalisis)[];
  // Null and undefined give way to the default, so a null version becomes 'v1.0'. Zero and empty
  // texts are kept as stored.
  const known = Object.fromEntries(
    names.filter((name) => stored[name] !== undefined && stored[name] !== null).map((name) => [name, stored[name]]),
  );
  // Findings are merged one by one: { altos: 1 } gives altos 1 and zero for the other four. A
  // severity stored as null stays null.
  return { ...nuevo, ...known, hallazgos: { ...SIN_HALLAZGOS, ...analisis.hallazgos } };
}

export const totalHallazgos = (hallazgos: Hallazgos | null | undefined): number =>
  sumOf(SEVERIDADES.map((severidad) => hallazgos?.[severidad]));

/** 2.5 MB, 500 KB, or nothing for an empty file. */
export function kb(size: number | null | undefined): string {
  if (!size) return '';
  // Units are of 1024. One byte below the limit, 1,048,575, still reads 1024 KB; a single byte
  // rounds to 0 KB.
  return size >= 1_048_576 ? `${(size / 1_048_576).toFixed(1)} MB` : `${Math.round(size / 1024)} KB`;
}

/**
 * The first match wins, and only the end of the name counts, in either case: FOTO.JPG is an image,
 * while acta.pdf.zip gets the plain file icon.
 */
const ICONOS: readonly [RegExp, string][] = [
  [/\.pdf$/i, 'pi-file-pdf'],
  [/\.(xlsx|xls|csv)$/i, 'pi-file-excel'],
  [/\.(png|jpe?g|webp|gif)$/i, 'pi-image'],
];
export const iconoDe = ({ nombre }: ArchivoAnalisis): string => ICONOS.find(([ending]) => ending.test(nombre))?.[1] ?? 'pi-file';
