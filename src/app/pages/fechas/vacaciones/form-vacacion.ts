/*
 * Holds the rules and the wording for a new vacation record, apart from any component.
 * `reparoVacacion` says what still blocks the form, and `resumenVacacion` says what the record
 * would do to the balance. Both get the number of days from the caller instead of reading it from
 * the form, and both treat a payment as a single day, with no end date needed. Going over the
 * available balance appears in the summary but doesn't block.
 */
import { dayOrInstant, toIsoDay } from '@core/days/days';
import { dias as enDias, diaEscrito, diasTrasCorte, SaldoVacaciones } from './saldo-vacaciones';
import type { Vacacion } from './vacacion';

/** What is written of a new record of vacations. */
export interface FormVacacion {
  /**
   * Decides which other fields count: for 'compensada' the functions below ignore `fin`.
   */
  tipo: Vacacion['tipo'];
  /** Noon of the first day, or of the day of the payment. */
  inicio: string | null;
  fin: string | null;
  diasPagados: number | null;
  valorPagado: number | null;
  justificacion: string;
}

export const VACIA: FormVacacion = {
  tipo: 'disfrutada',
  inicio: null,
  fin: null,
  diasPagados: null,
  valorPagado: null,
  justificacion: '',
};

/**
 * `satisfies` checks each `value` against the types of `Vacacion`, while `as const` keeps the
 * literal values for whoever reads the list.
 */
export const TIPOS_VACACION = [
  {
    value: 'disfrutada',
    label: 'Salió a descansar',
    icon: 'pi-sun',
    help: 'Se marca el periodo y el sistema cuenta los días hábiles.',
  },
  {
    value: 'compensada',
    label: 'Se le pagó en dinero',
    icon: 'pi-dollar',
    help: 'Siguió trabajando. Escribes los días que se le pagaron.',
  },
] as const satisfies readonly { value: Vacacion['tipo']; label: string; icon: string; help: string }[];

/** How many days of vacation a record can take. */
const DIAS_MIN = 0.5;
const DIAS_MAX = 400;
/**
 * Both ends are allowed: 0.5 and 400 pass, 0.4 and 401 don't. The limits are also written out in
 * the messages of `reparoVacacion` and `reparoFilas`, so they have to change together.
 */
export const diasPosibles = (dias: number): boolean => dias >= DIAS_MIN && dias <= DIAS_MAX;

/** What keeps it from being registered, if anything. More days than there are is just pointed out. */
export function reparoVacacion({ tipo, inicio, fin }: FormVacacion, dias: number): readonly [summary: string, detail: string] | null {
  const pagada = tipo === 'compensada';
  if (!inicio) return ['Falta la fecha', pagada ? 'Indica el día del pago.' : 'Indica el inicio de las vacaciones.'];
  if (pagada) {
    // Zero is reported as missing before the range is looked at: 0 gives 'Faltan los días', 0.3
    // gives 'Revisa los días'.
    if (!dias) return ['Faltan los días', 'Escribe cuántos días se le están pagando.'];
    return diasPosibles(dias) ? null : ['Revisa los días', 'Se pagan entre 0,5 y 400 días.'];
  }
  if (!fin) return ['Faltan fechas', 'Indica hasta qué día van las vacaciones.'];
  // Compares calendar days as ISO text, which sorts by date, so the time of day plays no part and
  // a period of one day passes.
  if (toIsoDay(dayOrInstant(fin)) < toIsoDay(dayOrInstant(inicio))) return ['Rango inválido', 'El fin no puede ser antes del inicio.'];
  return dias < 1 ? ['Sin días hábiles', 'El periodo no tiene días hábiles.'] : null;
}

export interface ResumenVacacion {
  texto: string;
  queda: string;
  excede: boolean;
}

/** What the record does to the balance; nothing before there is something to count. */
export function resumenVacacion(
  { tipo, inicio, fin }: FormVacacion,
  dias: number,
  { dias_disponibles, corte_fecha }: Pick<SaldoVacaciones, 'dias_disponibles' | 'corte_fecha'>,
): ResumenVacacion | null {
  const pagada = tipo === 'compensada';
  if (pagada ? !dias : !inicio || !fin) return null;
  // A payment has its day at both ends, so it is never split by the cut-off: it counts in full
  // after it and as 0 on or before it.
  const descontados = diasTrasCorte({ inicio, fin: pagada ? inicio : fin, dias }, corte_fecha);
  const excede = descontados > dias_disponibles;
  // Rounding to two decimals removes floating-point residue: 0.3 − 0.1 gives 0.19999999999999998
  // and becomes 0.2.
  const restantes = Math.max(0, Math.round((dias_disponibles - descontados) * 100) / 100);
  const uno = dias === 1;
  const nota = pagada ? (excede ? ' Revisa el dato antes de guardar.' : ' No se marca como salida a descansar.') : '';
  // The days that the cut-off already includes. With 12 available, 10 days of which 4 fall after
  // the cut-off leave 6 here: the text says that the cut-off counts 6 and that 8 remain. If none
  // fall after it, the text says that the balance doesn't change.
  const yaContados = dias - descontados;
  const corte = `El corte del ${diaEscrito(corte_fecha)} ya `;
  const saldo = excede ? `Excede los ${dias_disponibles} días disponibles.` : `Quedarán ${restantes} días disponibles.`;
  return {
    excede,
    texto: pagada
      ? `${dias} ${uno ? 'día compensado' : 'días compensados'} en dinero`
      : `${dias} ${uno ? 'día hábil' : 'días hábiles'} de vacaciones`,
    queda: !yaContados
      ? saldo + nota
      : descontados
        ? `${corte}cuenta ${enDias(yaContados)}. ${saldo}${nota}`
        : `${corte}${uno ? 'lo' : 'los'} cuenta: el saldo no cambia.${nota}`,
  };
}
