import { dayOrInstant, toIsoDay } from '@core/days/days';
import { sumarDias } from '@core/days/holidays';
import { diasPosibles } from './form-vacacion';

/** One period of the paper file, as it is being written. */
export interface FilaHistorial {
  /** Noon of the first and of the last day. */
  desde: string | null;
  hasta: string | null;
  /** What the period takes from the balance, as the paper file counts it. */
  dias: number | null;
  nota: string;
}

/** The same period in each of several years. */
export interface PeriodosAnuales {
  anioDesde: number | null;
  anioHasta: number | null;
  diaMes: number | null;
  mes: number | null;
  /** Calendar days. */
  duracion: number | null;
}

const MAX_ANIOS = 50;

/** From the year after somebody came until last year, the first half of December. */
export function periodosUsuales(fecha_ingreso: string | null | undefined, hoy = new Date()): PeriodosAnuales {
  const year = hoy.getFullYear();
  const ingreso = fecha_ingreso ? new Date(fecha_ingreso).getUTCFullYear() : NaN;
  const anioDesde = Number.isNaN(ingreso) ? year - 5 : ingreso + 1;
  return { anioDesde, anioHasta: Math.max(anioDesde, year - 1), diaMes: 1, mes: 12, duracion: 15 };
}

/** Why these years can't be generated, if they can't. */
export function reparoAnios({ anioDesde, anioHasta }: PeriodosAnuales): readonly [summary: string, detail: string] | null {
  const years = (anioHasta ?? 0) - (anioDesde ?? 0);
  if (years < 0) return ['Revisa los años', 'El año final no puede ser anterior al inicial.'];
  return years > MAX_ANIOS ? ['Demasiados años', `Genera máximo ${MAX_ANIOS} años a la vez.`] : null;
}

export function generarPeriodos({ anioDesde, anioHasta, diaMes, mes, duracion }: PeriodosAnuales): FilaHistorial[] {
  const first = anioDesde ?? 0;
  const dias = Math.max(1, duracion ?? 1);
  return Array.from({ length: (anioHasta ?? 0) - first + 1 }, (_, index) => {
    // A day beyond the end of the month rolls over into the next one.
    const desde = new Date(first + index, (mes || 1) - 1, diaMes || 1, 12);
    return { desde: desde.toISOString(), hasta: sumarDias(desde, dias - 1).toISOString(), dias, nota: '' };
  });
}

const dia = (value: string | null): string => toIsoDay(dayOrInstant(value));

/** What keeps the rows from being loaded: the first one that isn't complete, by its place in the list. */
export function reparoFilas(filas: readonly FilaHistorial[]): readonly [summary: string, detail: string] | null {
  const place = (test: (fila: FilaHistorial) => boolean): number => filas.findIndex(test) + 1;
  const incomplete = place(({ desde, hasta, dias }) => !desde || !hasta || !dias || dias < 0);
  if (incomplete) return ['Falta información', `Al periodo ${incomplete} le faltan las fechas o los días.`];
  const reversed = place(({ desde, hasta }) => dia(hasta) < dia(desde));
  if (reversed) return ['Fechas al revés', `En el periodo ${reversed} la fecha final es anterior a la inicial.`];
  const strange = place(({ dias }) => !diasPosibles(dias ?? 0));
  return strange ? ['Revisa los días', `En el periodo ${strange} los días van de 0,5 a 400.`] : null;
}
