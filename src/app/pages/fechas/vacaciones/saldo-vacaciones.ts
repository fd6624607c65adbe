import { dayOrInstant, dayParts, MESES, noonDate, toIsoDay, twoDigits } from '@core/days/days';
import { contarDiasHabiles, sumarDias } from '@core/days/holidays';
import { numberIn } from '@core/names/words';

/** The vacation balance of one employee, as the backend counts it. */
export interface SaldoVacaciones {
  /** That of the employee. */
  _id: string;
  nombres?: string | null;
  apellidos?: string | null;
  cedula?: string | null;
  cargo?: string | null;
  centro_costo?: string | null;
  foto_url?: string | null;
  estado: string;
  fecha_ingreso?: string | null;
  dias_disponibles: number;
  ultima_vacacion?: string | null;
  /** Up to this calendar day somebody counted by hand, and `corte_saldo` days were left. */
  corte_fecha?: string | null;
  corte_saldo?: number | null;
  corte_nota?: string | null;
  corte_por_nombre?: string | null;
  corte_en?: string | null;
  /** The cut-off, or the start of the contract. */
  causacion_desde?: string | null;
  dias_servicio?: number | null;
  dias_acumulados?: number | null;
  dias_tomados?: number | null;
  /** Since then: rested and paid together, and how many of them paid. */
  tomados_desde_base?: number | null;
  compensados_desde_base?: number | null;
}

/** "1 día", "10.5 días": with a point, as the balances are written everywhere in the planner. */
export const dias = (cuantos: number): string => `${cuantos} ${numberIn(cuantos) === 1 ? 'día' : 'días'}`;

/** More than two periods came together: the system knows only the vacations that were registered in it. */
export const sinCorteYAntiguo = ({ estado, corte_fecha, dias_disponibles }: SaldoVacaciones): boolean =>
  estado === 'activo' && !corte_fecha && dias_disponibles > 30;

export function diaEscrito(value: string | null | undefined): string {
  const [year, month, day] = dayParts(value) ?? [];
  return year && month && day ? `${twoDigits(day)} ${MESES[month - 1] ?? ''} ${year}` : '—';
}

/** A period of rest, or the day of a payment; with what it takes from the balance. */
interface DiasTomados {
  inicio: string | null;
  fin?: string | null;
  dias: number;
}

/** Those that change the balance: whoever set the cut-off has counted what lies before it. */
export function diasTrasCorte({ inicio, fin, dias }: DiasTomados, corte_fecha: string | null | undefined): number {
  const corte = noonDate(toIsoDay(corte_fecha));
  const [desde, hasta] = [inicio, fin || inicio].map((value) => noonDate(toIsoDay(dayOrInstant(value))));
  if (!corte || !desde || !hasta || desde > corte) return dias;
  return hasta <= corte ? 0 : Math.min(dias, contarDiasHabiles(sumarDias(corte, 1), hasta));
}

/** How the balance comes about, in one line. */
export function cuentaDe(saldo: SaldoVacaciones): string {
  if (saldo.estado !== 'activo') return 'Inactivo: no se causan vacaciones.';
  const base = diaEscrito(saldo.causacion_desde);
  const servicio = saldo.dias_servicio ?? 0;
  const tomados = dias(saldo.tomados_desde_base ?? saldo.dias_tomados ?? 0);
  const pagados = saldo.compensados_desde_base ?? 0;
  const causados = [
    saldo.corte_fecha ? `Corte del ${base} con ${dias(saldo.corte_saldo ?? 0)} pendientes` : `Desde el ingreso, ${base}`,
    `${dias(servicio)} de servicio`,
    `${dias(saldo.dias_acumulados ?? 0)} causados`,
  ].join(' · ');
  const menos = pagados > 0 ? `${tomados} descontados (${dias(pagados)} pagados en dinero)` : `${tomados} disfrutados`;
  return `${causados} − ${menos} = ${dias(saldo.dias_disponibles)}`;
}
