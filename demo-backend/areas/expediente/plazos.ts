/*
 * Works out what a contract's dates call for: avisosDeContrato lists the notices due around a
 * given day, and reparoDePlazo names the first objection to terms that can still be recorded. Both
 * are pure functions of the entry date and the terms, with days as YYYY-MM-DD texts. The kind they
 * depend on can be read from the contract's free wording with tipoDeContrato.
 */
import type { ContratoEmpleado } from '@company/contrato-empleado';
import { toIsoDay } from '@core/days/days';
import { foldForMatch } from '@core/lists/word-filter';
import { CON_FECHA_FIN, TerminosContrato } from '@pages/expediente/expediente-empleado';
import { diaEscrito, diasEntre, masDias } from './dias';

/* What the law asks of a contract's dates, and when to say so. */

export const TIPOS_CONTRATO: Readonly<Record<string, string>> = {
  indefinido: 'Término indefinido',
  fijo: 'Término fijo',
  obra: 'Obra o labor',
  aprendizaje: 'Aprendizaje',
  servicios: 'Prestación de servicios',
};

/** Days before its end by which a worker has to know that a fixed-term contract isn't renewed. */
const PREAVISO = 30;

/** The kind that the words of a contract name, whatever their accents. */
export function tipoDeContrato(texto: string | null | undefined): string | null {
  const words = foldForMatch(texto);
  // The first key found in the text wins, in the order of TIPOS_CONTRATO: words that name both
  // fijo and obra give fijo. Text that names no kind, such as Verbal, gives null.
  return Object.keys(TIPOS_CONTRATO).find((tipo) => words.includes(tipo)) ?? null;
}

/**
 * The key tells the kind of notice; the date is the deadline it is about, or null when the trouble
 * is that no date was recorded.
 */
export interface AvisoContrato {
  clave: string;
  detalle: string;
  fecha: string | null;
}

/** What has to be attended to within the next days, or should have been. */
export function avisosDeContrato(
  { fecha_ingreso }: Pick<ContratoEmpleado, 'fecha_ingreso'>,
  { tipo, fecha_fin, prueba_dias, preaviso_entregado }: Partial<TerminosContrato>,
  hoy: string,
  anticipacion: number,
): AvisoContrato[] {
  const avisos: AvisoContrato[] = [];
  // Days that have passed give a negative distance and count as near too, so an overdue deadline
  // keeps its notice.
  const isNear = (day: string): boolean => diasEntre(hoy, day) <= anticipacion;
  if (tipo === 'fijo' && !fecha_fin) {
    avisos.push({ clave: 'sin_fin', detalle: 'El contrato es a término fijo y no tiene fecha de terminación registrada.', fecha: null });
  }
  if (fecha_fin && CON_FECHA_FIN.includes(tipo)) {
    const fin = diaEscrito(fecha_fin);
    const limite = masDias(fecha_fin, -PREAVISO);
    // The order of these cases matters: an end that passed comes before everything, then the
    // notice of non-renewal while it is pending, and the end itself last. So at most one of the
    // three is given.
    if (fecha_fin < hoy) {
      const detalle = `El contrato terminaba el ${fin} y la vinculación sigue abierta: registre la prórroga o el retiro.`;
      avisos.push({ clave: 'fin', detalle, fecha: fecha_fin });
    } else if (tipo === 'fijo' && !preaviso_entregado) {
      const detalle =
        limite < hoy
          ? `El plazo para avisar la no prórroga venció el ${diaEscrito(limite)}: el contrato que termina el ${fin} se prorroga.`
          : `El aviso de no prórroga se entrega a más tardar el ${diaEscrito(limite)}: el contrato termina el ${fin}.`;
      // For an end on 2026-04-20 the limit is 2026-03-21. With 30 days of anticipation the warning
      // starts on 2026-02-19 and goes on, reworded, once the limit has passed.
      if (isNear(limite)) avisos.push({ clave: 'no_prorroga', detalle, fecha: limite });
    } else if (isNear(fecha_fin)) {
      avisos.push({ clave: 'fin', detalle: `El contrato termina el ${fin}.`, fecha: fecha_fin });
    }
  }
  if (prueba_dias) {
    // The day of entry is the first day of probation, hence the minus one: 60 days from 2026-01-20
    // end on 2026-03-20. Once over, it is no longer mentioned.
    const ultimo = masDias(toIsoDay(fecha_ingreso), prueba_dias - 1);
    if (ultimo >= hoy && isNear(ultimo)) {
      avisos.push({ clave: 'prueba', detalle: `El período de prueba termina el ${diaEscrito(ultimo)}.`, fecha: ultimo });
    }
  }
  return avisos;
}

/** What may not hold, though it can be recorded. */
export function reparoDePlazo(
  { fecha_ingreso }: Pick<ContratoEmpleado, 'fecha_ingreso'>,
  { tipo, fecha_fin, prueba_dias, preaviso_entregado }: Partial<TerminosContrato>,
): string | null {
  if (tipo !== 'fijo' || !fecha_fin) return null;
  const duracion = diasEntre(toIsoDay(fecha_ingreso), fecha_fin);
  // With 100 days the fifth is 20, so 21 is objected to. The comparison uses the exact fraction;
  // rounding down is for the message. From 365 days on the fifth isn't applied.
  if (duracion < 365 && (prueba_dias ?? 0) > duracion / 5) {
    return `En un contrato a término fijo inferior a un año la prueba no pasa de la quinta parte: ${Math.floor(duracion / 5)} días.`;
  }
  // For an end on 2026-04-20, a notice delivered on 2026-03-21 is in time and one of 2026-03-22 is
  // late.
  if (preaviso_entregado && preaviso_entregado > masDias(fecha_fin, -PREAVISO)) {
    return `El aviso de no prórroga se entregó con menos de ${PREAVISO} días de anticipación: el contrato puede entenderse prorrogado.`;
  }
  return null;
}
