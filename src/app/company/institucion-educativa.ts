import { todayInColombia } from '@core/days/colombia';
import { Ref } from '@core/names/references';
import { Estado, estadoDe } from '@core/names/words';
import type { Ciudad } from './catalogos';
import type { ArchivoSubido, JornadaEscolar, NivelEducativo } from './unidad-negocio';

export type EstadoConvenio = 'sin_convenio' | 'en_tramite' | 'vigente' | 'vencido' | 'terminado';

/** What the school and the company have signed. Without one in force its community can't report. */
export interface Convenio {
  estado: EstadoConvenio;
  fecha_inicio?: string | null;
  /** Its last day, which still counts. */
  fecha_fin?: string | null;
  notas?: string | null;
  doc_url?: string | null;
}

/** Somebody at the school who attends its reports. */
export interface ResponsableInstitucion {
  nombre: string | null;
  rol: string;
  celular: string;
  horario: string;
}

/** A partner school. Its campuses are business units that name it in `institucion_id`. */
export interface InstitucionEducativa {
  _id: string;
  nombre: string;
  /** Its number in the national register; no two schools share one. */
  codigo_dane?: string | null;
  nit?: string | null;
  sector?: keyof typeof SECTORES | null;
  zona?: keyof typeof ZONAS | null;
  ciudad_id?: Ref<Ciudad>;
  direccion?: string | null;
  telefono?: string | null;
  email?: string | null;
  rector?: { nombre?: string | null; celular?: string | null; email?: string | null } | null;
  niveles?: NivelEducativo[];
  jornadas?: JornadaEscolar[];
  matricula_total?: number | null;
  responsables?: ResponsableInstitucion[];
  convenio?: Convenio | null;
  notas?: string | null;
  activo?: boolean;
  adjuntos?: ArchivoSubido[];
  /* Worked out by the backend. */
  sedes_count?: number;
  matricula_sedes?: number;
  convenio_vigente?: boolean;
}

export const SECTORES = { oficial: 'Oficial', privado: 'Privado', mixto: 'Mixto' } as const;
export const ZONAS = { urbana: 'Urbana', rural: 'Rural' } as const;

export const ESTADOS_CONVENIO = {
  sin_convenio: { label: 'Sin convenio', severity: 'secondary' },
  en_tramite: { label: 'En trámite', severity: 'warn' },
  vigente: { label: 'Vigente', severity: 'success' },
  vencido: { label: 'Vencido', severity: 'danger' },
  terminado: { label: 'Terminado', severity: 'secondary' },
} as const satisfies Record<EstadoConvenio, Estado>;

/** One that is called "vigente" and whose last day has passed is no longer in force, and looks like it. */
export function estadoConvenio({ convenio, convenio_vigente }: Pick<InstitucionEducativa, 'convenio' | 'convenio_vigente'>): Estado {
  const estado = estadoDe(ESTADOS_CONVENIO, convenio?.estado ?? 'sin_convenio');
  return convenio?.estado === 'vigente' && !convenio_vigente ? { ...estado, severity: 'warn' } : estado;
}

/** From its first day to the end of its last one, as days go in Colombia. */
export function enVigor({ estado, fecha_inicio, fecha_fin }: Convenio, now = Date.now()): boolean {
  const today = todayInColombia(now);
  const dayOf = (fecha: string): string => todayInColombia(Date.parse(fecha));
  return estado === 'vigente' && (!fecha_inicio || dayOf(fecha_inicio) <= today) && (!fecha_fin || dayOf(fecha_fin) >= today);
}
