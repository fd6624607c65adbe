import { Estado, estadoDe } from '@core/names/words';

/* Each shift beside the presence that the guards' app recorded at its post. */

export type EstadoHorario = 'a_tiempo' | 'tarde' | 'sin_reporte' | 'salio_antes' | 'otro_puesto';

export interface RegistroHorario {
  fecha: string;
  puesto: string;
  employee_id: string;
  nombre: string;
  turno: string;
  horario: string;
  llegada?: string | null;
  salida?: string | null;
  en_curso?: boolean;
  /** Share of the shift that was fulfilled, in per cent. */
  cumplimiento?: number | null;
  estado: string;
  minutos_tarde?: number;
  otro_puesto?: string;
}

export interface PersonaHorario {
  employee_id: string;
  nombre: string;
  sin_reporte: number;
  tarde: number;
  salio_antes: number;
}

export interface ControlHorario {
  /** Minutes of delay that still count as on time. */
  tolerancia: number;
  totales: Record<EstadoHorario | 'turnos', number>;
  personas: PersonaHorario[];
  items: RegistroHorario[];
}

export const ESTADOS_HORARIO = {
  a_tiempo: { label: 'A tiempo', severity: 'success' },
  tarde: { label: 'Tarde', severity: 'warn' },
  sin_reporte: { label: 'Sin reporte', severity: 'danger' },
  salio_antes: { label: 'Salió antes', severity: 'warn' },
  otro_puesto: { label: 'En otro puesto', severity: 'danger' },
} as const satisfies Record<EstadoHorario, Estado>;

/** The tag of a row, which also says how late, or where else. */
export function estadoHor({ estado, minutos_tarde, otro_puesto }: RegistroHorario): Estado {
  if (!Object.hasOwn(ESTADOS_HORARIO, estado)) return { label: estado, severity: 'danger' };
  const tag = estadoDe(ESTADOS_HORARIO, estado);
  if (estado === 'tarde') return { ...tag, label: `Tarde ${minutos_tarde ?? 0} min` };
  return estado === 'otro_puesto' ? { ...tag, label: `En ${otro_puesto ?? 'otro puesto'}` } : tag;
}

export const novedadesDe = ({ nombre, sin_reporte, tarde, salio_antes }: PersonaHorario): string =>
  `${nombre}: ${sin_reporte} sin reporte, ${tarde} tarde${salio_antes > 0 ? `, ${salio_antes} salió antes` : ''}`;
