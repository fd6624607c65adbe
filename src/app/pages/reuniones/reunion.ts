import { addDays, sameDay } from './calendario';
import { instantOf, localClock, toIsoDay } from '@core/days/days';

export type EstadoReunion = 'programada' | 'cancelada';
export type Alcance = 'empresa' | 'centro_costo';
export type Audiencia = 'todos' | 'cargos' | 'seleccion';

/** Somebody who is called to a meeting. */
export interface Convocado {
  employee_id: string;
  nombres: string;
  apellidos: string;
  cedula?: string | null;
  /** Name of the job title. */
  cargo?: string | null;
  cargo_id?: string | null;
  foto_url?: string | null;
}

/** What the form sends. */
export interface ReunionBody {
  titulo: string;
  descripcion: string;
  tipo_id: string | null;
  fecha_inicio: string;
  /** Null: an open end. */
  fecha_fin: string | null;
  alcance: Alcance;
  /** None for the whole company. */
  centro_costo_id: string | null;
  audiencia: Audiencia;
  cargo_ids: string[];
  empleado_ids: string[];
  ubicacion: string;
  link_reunion: string;
  color: string | null;
}

/** An internal meeting, a training or another event to which employees are called. */
export interface Reunion extends Partial<{ [Field in keyof ReunionBody]: ReunionBody[Field] | null }> {
  _id: string;
  titulo: string;
  fecha_inicio: string;
  estado: EstadoReunion;
  tipo_nombre?: string | null;
  tipo_color?: string | null;
  centro_costo_label?: string | null;
  convocados: Convocado[];
  created_by?: { nombres?: string | null; apellidos?: string | null } | null;
}

export const COLOR_BASE = '#0F2A5C';
export const COLORES = [
  ...[COLOR_BASE, '#2563eb', '#0891b2', '#0d9488', '#16a34a'],
  ...['#ca8a04', '#ea580c', '#dc2626', '#db2777', '#7c3aed'],
] as const;

/** In the calendar: its own colour, or else that of its kind. */
export const colorDe = ({ color, tipo_color }: Pick<Reunion, 'color' | 'tipo_color'>): string => color || tipo_color || COLOR_BASE;

export function audienciaResumen({ alcance, audiencia, centro_costo_label }: Reunion): string {
  const scope = alcance === 'empresa' ? 'toda la empresa' : centro_costo_label || 'el centro de costo';
  if (audiencia === 'todos') return `Todos los empleados de ${scope}.`;
  return audiencia === 'cargos' ? `Empleados de cargos específicos de ${scope}.` : 'Empleados seleccionados manualmente.';
}

/** In place of a cost centre: the whole company. */
export const ALL = '__all__';

/** A meeting as people type it. */
export interface ReunionForm {
  tipo_id: string | null;
  titulo: string;
  descripcion: string;
  /** YYYY-MM-DD */
  fecha: string | null;
  /** HH:MM */
  horaInicio: string | null;
  horaFin: string | null;
  /** An end on a later day, as it was stored. It stays, and moves along, until somebody types another one. */
  finLejano: { hora: string; dias: number } | null;
  centro_costo_id: string | null;
  audiencia: Audiencia;
  cargo_ids: string[];
  empleado_ids: string[];
  ubicacion: string;
  link_reunion: string;
  /** None: that of its kind. */
  color: string | null;
}

const horaDe = (instant: Date | null): string | null => instant && localClock(instant).slice(11);

export function reunionEditable(reunion: Reunion): ReunionForm {
  const [inicio, fin] = [instantOf(reunion.fecha_inicio), instantOf(reunion.fecha_fin)];
  let dias = 0;
  while (inicio && fin && fin > inicio && !sameDay(addDays(inicio, dias), fin)) dias++;
  return {
    tipo_id: reunion.tipo_id ?? null,
    titulo: reunion.titulo || '',
    descripcion: reunion.descripcion ?? '',
    fecha: toIsoDay(inicio) || null,
    horaInicio: horaDe(inicio),
    horaFin: horaDe(fin),
    finLejano: dias ? { hora: horaDe(fin) ?? '', dias } : null,
    centro_costo_id: reunion.alcance === 'empresa' ? ALL : (reunion.centro_costo_id ?? null),
    audiencia: reunion.audiencia ?? 'todos',
    cargo_ids: [...(reunion.cargo_ids ?? [])],
    empleado_ids: [...(reunion.empleado_ids ?? [])],
    ubicacion: reunion.ubicacion ?? '',
    link_reunion: reunion.link_reunion ?? '',
    color: reunion.color || null,
  };
}

/** At the hour proposed, for one hour. */
export function reunionNueva(dia: Date, hora: number): ReunionForm {
  const reunion: Reunion = { _id: '', titulo: '', estado: 'programada', convocados: [], fecha_inicio: '' };
  const at = (hour: number): string => new Date(dia.getFullYear(), dia.getMonth(), dia.getDate(), hour).toISOString();
  return reunionEditable({ ...reunion, fecha_inicio: at(hora), fecha_fin: at(hora + 1) });
}

/** A day and a time on the browser's clock. */
function combine(fecha: string | null, hora: string | null, dias = 0): Date | null {
  const instant = fecha && hora ? instantOf(`${fecha}T${hora}`) : null;
  if (!instant || !dias) return instant;
  instant.setDate(instant.getDate() + dias);
  return instant;
}

function horarioDe({ fecha, horaInicio, horaFin, finLejano }: ReunionForm): { inicio: Date | null; fin: Date | null } {
  const dias = finLejano?.hora === horaFin ? finLejano.dias : 0;
  return { inicio: combine(fecha, horaInicio), fin: combine(fecha, horaFin, dias) };
}

/** How many are called, of the employees of the chosen scope. */
export function convocadosCount({ audiencia, cargo_ids, empleado_ids }: ReunionForm, empleados: readonly Convocado[]): number {
  // Whoever has left since stands in the list, and is called by nobody.
  if (audiencia === 'seleccion') return empleados.filter(({ employee_id }) => empleado_ids.includes(employee_id)).length;
  return audiencia === 'todos' ? empleados.length : empleados.filter(({ cargo_id }) => !!cargo_id && cargo_ids.includes(cargo_id)).length;
}

/** The first thing that is missing or wrong. */
export function faltaEnReunion(form: ReunionForm, empleados: readonly Convocado[]): string | null {
  const { inicio, fin } = horarioDe(form);
  if (!form.tipo_id) return 'Dinos qué vas a agendar: una reunión, una capacitación…';
  if (!form.titulo.trim()) return 'El título es obligatorio.';
  if (!inicio) return 'Indica fecha y hora de inicio.';
  if (!form.centro_costo_id) return 'Selecciona el centro de costo.';
  if (form.audiencia === 'cargos' && !form.cargo_ids.length) return 'Selecciona al menos un cargo.';
  if (form.audiencia === 'seleccion' && !form.empleado_ids.length) return 'Selecciona al menos un empleado.';
  if (!convocadosCount(form, empleados)) return 'La reunión debe tener al menos un convocado.';
  return fin && fin <= inicio ? 'La hora de fin debe ser posterior a la de inicio.' : null;
}

export function cuerpoDe(form: ReunionForm): ReunionBody {
  const { inicio, fin } = horarioDe(form);
  const link = form.link_reunion.trim();
  const company = form.centro_costo_id === ALL;
  return {
    tipo_id: form.tipo_id,
    titulo: form.titulo.trim(),
    descripcion: form.descripcion.trim(),
    fecha_inicio: inicio?.toISOString() ?? '',
    fecha_fin: fin?.toISOString() ?? null,
    alcance: company ? 'empresa' : 'centro_costo',
    centro_costo_id: company ? null : form.centro_costo_id,
    audiencia: form.audiencia,
    cargo_ids: form.audiencia === 'cargos' ? form.cargo_ids : [],
    empleado_ids: form.audiencia === 'seleccion' ? form.empleado_ids : [],
    ubicacion: form.ubicacion.trim(),
    link_reunion: link && !/^https?:\/\//i.test(link) ? `https://${link}` : link,
    color: form.color,
  };
}
