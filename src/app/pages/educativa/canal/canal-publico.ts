/* What the public pages and the backend tell each other. */

import { Estado } from '@core/names/words';
import type { PoliticaDatos } from '../canal-educativo';
import type { EstadoReporte } from '../reporte-educativo';

export interface CanalPublico {
  institucion: { _id: string; nombre: string };
  sedes?: { _id: string; nombre: string }[];
  tipos_hecho?: { _id: string; nombre: string; color?: string | null }[];
  politica?: Pick<PoliticaDatos, 'titulo' | 'texto' | 'version'>;
}

/** The only way to the report from then on. */
export interface Comprobante {
  codigo: string;
  clave: string;
}

export interface ReportePublico {
  codigo: string;
  tipo_hecho?: string | null;
  institucion: string;
  fecha: string;
  estado: EstadoReporte;
  cerrado: boolean;
  descripcion: string;
  seguimiento?: { fecha: string; texto: string }[];
}

/** As those who report call themselves. */
export const ROLES_COMUNIDAD = {
  estudiante: 'Estudiante',
  acudiente: 'Padre, madre o acudiente',
  docente: 'Docente',
  directivo: 'Directivo',
  administrativo: 'Personal administrativo',
  vecino: 'Vecino de la sede',
  otro: 'Otro',
} as const;

const ESTADOS: Readonly<Record<string, string>> = {
  nuevo: 'Recibido',
  en_revision: 'En revisión',
  vinculado: 'En atención',
  atendido: 'Atendido',
  cerrado: 'Cerrado',
  descartado: 'Cerrado',
} satisfies Record<EstadoReporte, string>;

/** How a report stands, for the person who made it. */
export const estadoPublico = ({ estado, cerrado }: Pick<ReportePublico, 'estado' | 'cerrado'>): Estado => ({
  label: ESTADOS[estado] ?? 'Recibido',
  severity: cerrado ? 'success' : 'info',
});
