import { dayOrInstant, noonDate, toIsoDay } from '@core/days/days';
import type { Ausencia, TipoAusencia } from './ausencia';

/** What staff write of an absence. */
export interface CamposAusencia {
  tipo: TipoAusencia | null;
  subtipo: string | null;
  /** Instants of the first and of the last day. */
  fecha_inicio: string | null;
  fecha_fin: string | null;
  descripcion: string;
  /** null where nobody has said it: a request from the portal. */
  remunerada: boolean | null;
}

export interface CuerpoAusencia {
  tipo: TipoAusencia | null;
  subtipo?: string | null;
  fecha_inicio: string | null;
  fecha_fin: string | null;
  descripcion?: string | null;
  remunerada: boolean | null;
}

/** The day that an instant has here. A text that begins with tomorrow's date may still be this evening. */
const diaAqui = (value: string | null | undefined): string => toIsoDay(dayOrInstant(value));

/** How a day travels: as its noon here. */
export const mediodia = (value: string | null | undefined): string | null => noonDate(diaAqui(value))?.toISOString() ?? null;

/** Both ends count; 0 while one is missing, or when they stand the wrong way round. */
export function diasCalendario(desde: string | null | undefined, hasta: string | null | undefined): number {
  const [from, to] = [diaAqui(desde), diaAqui(hasta)];
  return from && to ? Math.max(0, Math.round((Date.parse(to) - Date.parse(from)) / 86_400_000) + 1) : 0;
}

/** Whether the type has paid and unpaid ones. */
export const tieneRemuneracion = (tipo: string | null | undefined): boolean =>
  tipo === 'licencia' || tipo === 'permiso' || tipo === 'suspension';

export const camposDe = (ausencia?: Ausencia | null): CamposAusencia => ({
  // Vacations aren't written here.
  tipo: ausencia && ausencia.tipo !== 'vacaciones' ? ausencia.tipo : null,
  subtipo: ausencia?.subtipo || null,
  fecha_inicio: ausencia?.fecha_inicio ?? null,
  fecha_fin: ausencia?.fecha_fin ?? null,
  descripcion: ausencia?.descripcion ?? '',
  remunerada: ausencia ? (ausencia.remunerada ?? null) : false,
});

export const cuerpoDe = ({ tipo, subtipo, fecha_inicio, fecha_fin, descripcion, remunerada }: CamposAusencia): CuerpoAusencia => ({
  tipo,
  subtipo,
  fecha_inicio: mediodia(fecha_inicio),
  fecha_fin: mediodia(fecha_fin),
  descripcion,
  remunerada: tieneRemuneracion(tipo) ? remunerada : null,
});

/** An emptied subtype or description stays out of the body. */
export const sinVacios = ({ subtipo, descripcion, ...cuerpo }: CuerpoAusencia): CuerpoAusencia => ({
  ...cuerpo,
  ...(subtipo ? { subtipo } : {}),
  ...(descripcion ? { descripcion } : {}),
});

type Aviso = readonly [summary: string, detail?: string];

/** What keeps the form from being saved, if anything. */
export function faltaEn({ tipo, fecha_inicio, fecha_fin }: CamposAusencia): Aviso | null {
  if (!tipo) return ['Falta el tipo'];
  return faltaEnFechas(fecha_inicio, fecha_fin, ['Faltan las fechas'], 'La fecha fin no puede ser anterior al inicio.');
}

export function faltaEnFechas(desde: string | null, hasta: string | null, missing: Aviso, reversed: string): Aviso | null {
  if (!diaAqui(desde) || !diaAqui(hasta)) return missing;
  return diasCalendario(desde, hasta) ? null : ['Rango inválido', reversed];
}

/** A stored file's name as absences keep it: "informe.final.pdf" is "informe.final". */
export const sinExtension = (nombre: string): string => (nombre || 'archivo').replace(/\.[^.]*$/, '');
