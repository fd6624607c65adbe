import type { Estado } from '@core/names/words';

/** A credential with which a third party reads the company's data. */
export interface ClaveApi {
  _id: string;
  nombre: string;
  integrador?: string | null;
  proposito?: string | null;
  /** The first characters of the key: all that is ever shown again. */
  prefijo: string;
  scopes: string[];
  vigente: boolean;
  revocada_at?: string | null;
  ultimo_uso_at?: string | null;
  usos?: number;
}

export interface NuevaClave {
  nombre: string;
  integrador: string;
  proposito: string;
  scopes: string[];
  /** Without one it never expires. */
  expira_at: string | null;
  /** Without any, it may be used from everywhere. */
  ips_permitidas: string[];
}

/** What a credential may read. */
export const SCOPES = {
  instituciones: { label: 'Instituciones', help: 'Registro maestro y convenios' },
  sedes: { label: 'Sedes', help: 'Sedes con su ubicación' },
  eventos: { label: 'Eventos', help: 'Incidencias, novedades y alertas SOS' },
  reportes: { label: 'Reportes de comunidad', help: 'Sin datos de quien reporta' },
  casos: { label: 'Casos', help: 'Estado, plazo y escalamientos' },
  catalogos: { label: 'Catálogos', help: 'Tipos de hecho y tablas de referencia' },
} as const;

export const etiquetaScope = (scope: string): string => (Object.hasOwn(SCOPES, scope) ? SCOPES[scope as keyof typeof SCOPES].label : scope);

export function estadoClave({ revocada_at, vigente }: Pick<ClaveApi, 'revocada_at' | 'vigente'>): Estado {
  if (revocada_at) return { label: 'Revocada', severity: 'danger' };
  return vigente ? { label: 'Vigente', severity: 'success' } : { label: 'Vencida', severity: 'warn' };
}

/** "10.0.0.1, ,10.0.0.2" → both addresses. */
export const direccionesDe = (text: string): string[] =>
  text
    .split(',')
    .map((address) => address.trim())
    .filter(Boolean);
