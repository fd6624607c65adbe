import { Estado, Opcion, opcionesDe } from '@core/names/words';

export type EstadoEstudio = 'borrador' | 'terminado';
export type TipoPunto = 'acceso' | 'sistema' | 'vulnerable';

/** Free texts by field; what the screen doesn't edit travels back as it came. */
type Textos = Record<string, string | null | undefined>;

/** The body of a study. */
export interface DatosEstudio {
  servicio: Textos;
  autoridades: Textos;
  /** 1 (favourable) to 5 (critical) by the key of each factor. */
  factores: Record<string, number | null | undefined>;
  entorno?: string | null;
  amenazas?: string | null;
  recomendaciones?: string | null;
}

/** An access, a security system or a weak spot that the visit found. */
export interface PuntoEstudio {
  _id?: string;
  tipo: TipoPunto;
  nombre?: string | null;
  categoria?: string | null;
  ubicacion?: string | null;
  /** Of accesses and systems. */
  estado?: string | null;
  /** 1 to 5, of weak spots. */
  probabilidad?: number | null;
  impacto?: number | null;
  descripcion?: string | null;
  recomendacion?: string | null;
  fotos?: string[];
}

/** The written diagnosis of a site after a visit. */
export interface EstudioSeguridad {
  _id: string;
  titulo?: string | null;
  /** Name of the site, also of one that is no client yet. */
  sitio?: string | null;
  un_id?: string | null;
  /** YYYY-MM-DD */
  fecha_visita?: string | null;
  elaborado_por?: string | null;
  estado: EstadoEstudio;
  /** Worked out by the backend, like the score out of 100. */
  nivel?: string | null;
  puntaje?: number | null;
  vulnerables?: number;
  datos?: Partial<DatosEstudio> | null;
  puntos?: PuntoEstudio[];
  archivo_url?: string | null;
  archivo_nombre?: string | null;
}

export interface FactorRiesgo {
  clave: string;
  nombre: string;
  ayuda: string;
}

type Mapa = Readonly<Record<string, string>>;

/** Labels of everything that is stored as a key. */
export interface CatalogoEstudio {
  factores: readonly FactorRiesgo[];
  tipos_servicio: readonly (string | Opcion)[];
  niveles: Mapa;
  /** Kinds of standing orders. */
  consignas: Mapa;
  accesos: Mapa;
  sistema: Mapa;
  vulnerables: Mapa;
  est_acceso: Mapa;
  est_sistema: Mapa;
}

export const ESTADOS_ESTUDIO = {
  borrador: { label: 'Borrador', severity: 'secondary' },
  terminado: { label: 'Terminado', severity: 'success' },
} as const satisfies Record<EstadoEstudio, Estado>;

/** Whatever isn't finished can still be written. */
export const estadoEstudio = (estado: string | null | undefined): Estado =>
  ESTADOS_ESTUDIO[estado === 'terminado' ? 'terminado' : 'borrador'];

const SEVERIDAD_NIVEL: Readonly<Record<string, Estado['severity']>> = {
  critico: 'danger',
  alto: 'warn',
  medio: 'info',
  bajo: 'success',
};

/** The level as a tag, or nothing while there is none. */
export function nivelDe(
  { nivel, puntaje }: Pick<EstudioSeguridad, 'nivel' | 'puntaje'>,
  niveles: Mapa = {},
  show: (label: string, puntaje: number) => string = (label, score) => `${label} · ${score}`,
): Estado | null {
  if (!nivel) return null;
  return { label: show(niveles[nivel] ?? nivel, puntaje ?? 0), severity: SEVERIDAD_NIVEL[nivel] ?? 'secondary' };
}

export const SECCIONES_PUNTOS: readonly { tipo: TipoPunto; titulo: string }[] = [
  { tipo: 'acceso', titulo: '4. Accesos' },
  { tipo: 'sistema', titulo: '5. Sistema de seguridad existente' },
  { tipo: 'vulnerable', titulo: '6. Puntos vulnerables' },
];

type Catalogo = Partial<CatalogoEstudio> | undefined;

const categoriasDe = (catalogo: Catalogo, tipo: TipoPunto): Mapa | undefined =>
  tipo === 'sistema' ? catalogo?.sistema : tipo === 'acceso' ? catalogo?.accesos : catalogo?.vulnerables;
const estadosDe = (catalogo: Catalogo, tipo: TipoPunto): Mapa | undefined =>
  tipo === 'sistema' ? catalogo?.est_sistema : catalogo?.est_acceso;

/** What a map calls a key; a key that it doesn't know shows as it is. */
export const etiquetaDe = (mapa: Mapa | undefined, clave: string | null | undefined): string =>
  (clave && mapa && Object.hasOwn(mapa, clave) ? mapa[clave] : clave) ?? '';

export const opcionesDeMapa = (mapa: Mapa | undefined): Opcion[] => opcionesDe(mapa ?? {});

export const catDe = (catalogo: Catalogo, { tipo, categoria }: PuntoEstudio): string => etiquetaDe(categoriasDe(catalogo, tipo), categoria);
export const estDe = (catalogo: Catalogo, { tipo, estado }: PuntoEstudio): string => etiquetaDe(estadosDe(catalogo, tipo), estado);
export const catOpts = (catalogo: Catalogo, tipo: TipoPunto): Opcion[] => opcionesDeMapa(categoriasDe(catalogo, tipo));
export const estOpts = (catalogo: Catalogo, tipo: TipoPunto): Opcion[] => opcionesDeMapa(estadosDe(catalogo, tipo));

const BANDAS = {
  alto: { label: 'Riesgo alto', severity: 'danger' },
  medio: { label: 'Riesgo medio', severity: 'warn' },
  bajo: { label: 'Riesgo bajo', severity: 'secondary' },
} as const satisfies Record<string, Estado>;

/** Probability times impact, 1 to 25; nothing while one of them is missing. */
export function riesgoDe({ probabilidad, impacto }: Pick<PuntoEstudio, 'probabilidad' | 'impacto'>) {
  if (!probabilidad || !impacto) return null;
  const valor = probabilidad * impacto;
  return { valor, banda: BANDAS[valor >= 15 ? 'alto' : valor >= 8 ? 'medio' : 'bajo'] };
}

/** What the editor changes, and sends. */
export interface CuerpoEstudio {
  titulo: string;
  fecha_visita: string | null;
  datos: DatosEstudio;
}

/** A copy of its own: fields write straight into it. */
export function cuerpoDe({ titulo, fecha_visita, datos }: EstudioSeguridad): CuerpoEstudio {
  const { servicio, autoridades, factores, ...otros } = structuredClone(datos ?? {});
  return {
    titulo: titulo ?? '',
    fecha_visita: fecha_visita ?? null,
    datos: { ...otros, servicio: servicio ?? {}, autoridades: autoridades ?? {}, factores: factores ?? {} },
  };
}

/** With what the record has, also where the catalogue doesn't know it or couldn't be read. */
export function conActual(opciones: readonly Opcion[], actual: string | null | undefined): Opcion[] {
  const isKnown = !actual || opciones.some(({ value }) => value === actual);
  return isKnown ? [...opciones] : [...opciones, { label: actual, value: actual }];
}
