import { MESES_COMPLETOS } from '@core/days/days';
import { counted, numberIn } from '@core/names/words';

/* How people feel, month by month and without names. */

export interface NivelAnimo {
  /** From 1, very bad, to 5. */
  valor: number;
  n: number;
  nombre: string;
}

export interface GeneralAnimo {
  suficiente: boolean;
  personas: number;
  respuestas: number;
  /** Shifts answered "mal" or "muy mal". */
  bajos: number;
  promedio: number | string;
  distribucion: NivelAnimo[];
}

export interface UnidadAnimo {
  nombre: string;
  promedio: number;
  personas: number;
  respuestas: number;
  bajos: number;
}

export interface Animo {
  mes: string;
  /** The whole company, or the cost centres of whoever asks. */
  alcance: 'todos' | 'cc';
  minimo?: number;
  general: GeneralAnimo;
  unidades?: UnidadAnimo[];
  /** Units left out because they are too small. */
  ocultas?: number;
}

/** marzo de 2025; what is no month stays as it is. */
export function nombreMes(mes: string): string {
  const [, year = '', month] = /^(\d{4})-(0[1-9]|1[0-2])$/.exec(mes) ?? [];
  return month ? `${MESES_COMPLETOS[Number(month) - 1]} de ${year}` : mes;
}

/** The smallest group that may be shown. */
const minimoDe = (animo: Pick<Animo, 'minimo'> | undefined): number => animo?.minimo || 5;

export function textoAnonimo(animo: Pick<Animo, 'minimo' | 'alcance'> | undefined): string {
  const scope = animo?.alcance === 'cc' ? ', y solo de los empleados de sus centros de costo' : '';
  return `Las respuestas son anónimas: no se guardan con el nombre de quien respondió. Solo se muestran grupos de ${minimoDe(animo)} personas o más${scope}.`;
}

export const textoConteo = ({ respuestas, personas, bajos }: GeneralAnimo): string =>
  `${counted(respuestas, 'respuesta', 'respuestas')} de ${counted(personas, 'persona', 'personas')} · ${counted(bajos, 'turno', 'turnos')} «mal» o «muy mal»`;

export function textoPocas(animo: Animo): string {
  const personas = numberIn(animo.general.personas);
  const answered = personas
    ? `${personas === 1 ? 'ha' : 'han'} respondido ${counted(personas, 'persona', 'personas')}`
    : 'nadie ha respondido';
  return `En ${nombreMes(animo.mes)} ${answered}: hacen falta al menos ${minimoDe(animo)} para mostrar totales sin que se pueda saber quién respondió qué.`;
}

export function textoOcultas(animo: Animo): string {
  const [ocultas, minimo] = [numberIn(animo.ocultas) ?? 0, minimoDe(animo)];
  return ocultas === 1
    ? `1 unidad no se muestra porque tiene menos de ${minimo} personas (o porque mostrarla dejaría deducir lo de otra unidad pequeña).`
    : `${ocultas} unidades no se muestran porque tienen menos de ${minimo} personas (o porque mostrarlas dejaría deducir lo de otras unidades pequeñas).`;
}

/** Of a bar, in percent. */
export const alto = (count: number, total: number): number => (total ? Math.round((count * 100) / total) : 0);
