import { dayOrInstant, toIsoDay } from '@core/days/days';
import type { Vacacion } from './vacacion';

/** What is written of a new record of vacations. */
export interface FormVacacion {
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
export const DIAS_MIN = 0.5;
export const DIAS_MAX = 400;
export const diasPosibles = (dias: number): boolean => dias >= DIAS_MIN && dias <= DIAS_MAX;

/** What keeps it from being registered, if anything. More days than there are is just pointed out. */
export function reparoVacacion({ tipo, inicio, fin }: FormVacacion, dias: number): readonly [summary: string, detail: string] | null {
  const pagada = tipo === 'compensada';
  if (!inicio) return ['Falta la fecha', pagada ? 'Indica el día del pago.' : 'Indica el inicio de las vacaciones.'];
  if (pagada) {
    if (!dias) return ['Faltan los días', 'Escribe cuántos días se le están pagando.'];
    return diasPosibles(dias) ? null : ['Revisa los días', 'Se pagan entre 0,5 y 400 días.'];
  }
  if (!fin) return ['Faltan fechas', 'Indica hasta qué día van las vacaciones.'];
  if (toIsoDay(dayOrInstant(fin)) < toIsoDay(dayOrInstant(inicio))) return ['Rango inválido', 'El fin no puede ser antes del inicio.'];
  return dias < 1 ? ['Sin días hábiles', 'El periodo no tiene días hábiles.'] : null;
}

export interface ResumenVacacion {
  texto: string;
  queda: string;
  excede: boolean;
}

/** What the record does to the balance; nothing before there is something to count. */
export function resumenVacacion({ tipo, inicio, fin }: FormVacacion, dias: number, disponibles: number): ResumenVacacion | null {
  const pagada = tipo === 'compensada';
  if (pagada ? !dias : !inicio || !fin) return null;
  const excede = dias > disponibles;
  const restantes = Math.max(0, Math.round((disponibles - dias) * 100) / 100);
  const uno = dias === 1;
  return {
    excede,
    texto: pagada
      ? `${dias} ${uno ? 'día compensado' : 'días compensados'} en dinero`
      : `${dias} ${uno ? 'día hábil' : 'días hábiles'} de vacaciones`,
    queda: excede
      ? `Excede los ${disponibles} días disponibles.${pagada ? ' Revisa el dato antes de guardar.' : ''}`
      : `Quedarán ${restantes} días disponibles.${pagada ? ' No se marca como salida a descansar.' : ''}`,
  };
}
