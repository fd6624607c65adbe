import { same } from '@core/forms/same';
import { Estado } from '@core/names/words';

export type EstadoProspecto =
  'pendiente' | 'no_contesta' | 'volver' | 'interesado' | 'convertido' | 'no_interesado' | 'errado' | 'duplicado';

/** What a file brings of each company. */
export interface DatosProspecto {
  empresa: string;
  nit?: string;
  contacto?: string;
  cargo?: string;
  telefono?: string;
  telefono2?: string;
  correo?: string;
  direccion?: string;
  ciudad?: string;
  sector?: string;
  notas?: string;
}

/** A company of a base, to be called. */
export interface Prospecto extends DatosProspecto {
  _id: string;
  base_id: string;
  /** The base's name. */
  base?: string;
  estado: EstadoProspecto;
  intentos: number;
  /** Day on which to call again (YYYY-MM-DD). */
  volver?: string | null;
  /** How the last call went, in words. */
  resultado?: string | null;
  ultima_llamada?: string | null;
  asignado_id?: string | null;
  asignado_nombre?: string | null;
}

export const SEVERIDAD_ESTADO_PROSPECTO: Readonly<Record<EstadoProspecto, Estado['severity']>> = {
  pendiente: 'info',
  no_contesta: 'warn',
  volver: 'warn',
  interesado: 'success',
  convertido: 'success',
  no_interesado: 'danger',
  errado: 'contrast',
  duplicado: 'secondary',
};

/** Views of the call list, in their order. */
export const VISTAS = {
  trabajar: 'Para trabajar hoy',
  programadas: 'Programadas (volver a llamar)',
  pendiente: 'Por llamar',
  no_contesta: 'No contesta',
  convertido: 'Oportunidad creada',
  no_interesado: 'No interesado',
  errado: 'Datos errados',
  duplicado: 'Repetidos',
} as const;

export type Vista = keyof typeof VISTAS;

export const sePuedeLlamar = ({ estado }: Prospecto): boolean => estado !== 'convertido' && estado !== 'duplicado';

/** The view that holds all in its state. */
export function vistaDe(estado: EstadoProspecto): Vista {
  if (estado === 'volver') return 'programadas';
  return estado === 'interesado' ? 'trabajar' : estado;
}

/** Whether nobody has called since. */
export function laMismaGestion(uno: Prospecto, otro: Prospecto): boolean {
  const gestion = ({ estado, intentos, ultima_llamada, resultado }: Prospecto): unknown[] => [estado, intentos, ultima_llamada, resultado];
  return same(gestion(uno), gestion(otro));
}

export interface CifrasLlamadas {
  por_llamar?: number;
  volver_hoy?: number;
  no_contesta?: number;
  llamadas_hoy?: number;
  interesados_mes?: number;
}

/** A list of companies to call, as it was imported. */
export interface BaseProspectos {
  _id: string;
  nombre: string;
  activa: boolean;
  canal: string;
  created_at?: string;
  creada_por?: string;
  total?: number;
  pendientes?: number;
  en_gestion?: number;
  convertidos?: number;
  descartados?: number;
  repetidos?: number;
  /** Names of those who call it. */
  comerciales?: string[];
}

export interface Comercial {
  id: string;
  nombre: string;
}

export const ETIQUETAS_CAMPO: Readonly<Record<string, string>> = {
  empresa: 'Empresa / cliente',
  nit: 'NIT',
  contacto: 'Contacto',
  contacto2: 'Apellidos del contacto',
  cargo: 'Cargo',
  telefono: 'Teléfono',
  telefono2: 'Teléfono 2',
  correo: 'Correo',
  direccion: 'Dirección',
  ciudad: 'Ciudad',
  sector: 'Sector',
  notas: 'Notas',
};

export type Filas = readonly (readonly string[])[];

/** Field → the column that holds it, counted from 0. */
export type Mapeo = Record<string, number | null>;

export interface VistaPreviaBase {
  titulos: string[];
  mapeo: Record<string, number>;
  campos: string[];
  muestra: Pick<DatosProspecto, 'empresa' | 'contacto' | 'telefono' | 'correo' | 'ciudad' | 'sector'>[];
  total: number;
  repetidos: number;
  sin_telefono: number;
  descartados_antes: number;
  sin_empresa: number;
  sin_titulos: boolean;
}

/** What "borrar" asks about. */
export function prospectosDe(total: unknown): string {
  const cuantos = Number(total) || 0;
  if (!cuantos) return 'sus prospectos';
  return cuantos === 1 ? 'su único prospecto' : `sus ${cuantos} prospectos`;
}
