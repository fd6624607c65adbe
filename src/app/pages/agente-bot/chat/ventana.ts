/*
 * Pure functions that judge a conversation's service window against a time in milliseconds given
 * by the caller. A conversation without a window counts as open, with zero seconds left. The
 * expiry decides where there is one; the stored flag is only the fallback.
 */
import { twoDigits } from '@core/days/days';
import type { Conversacion, VentanaServicio } from '../conversacion';

type ConVentana = Pick<Conversacion, 'ventana'> | null | undefined;

const DIA_MS = 86_400_000;

export const ventanaAplica = (conversacion: ConVentana): boolean => conversacion?.ventana?.aplica === true;

/** Free messages are delivered now. */
export function ventanaAbierta(conversacion: ConVentana, ahora: number): boolean {
  const { aplica, expiraEn, abierta } = conversacion?.ventana ?? {};
  if (!aplica) return true;
  // At the exact moment of expiry it is already closed. An expiry that cannot be parsed gives NaN,
  // and the comparison is false: closed.
  return expiraEn ? ahora < Date.parse(expiraEn) : abierta === true;
}

export function segundosRestantes(conversacion: ConVentana, ahora: number): number {
  const { aplica, expiraEn } = conversacion?.ventana ?? {};
  return aplica && expiraEn ? Math.max(0, Math.floor((Date.parse(expiraEn) - ahora) / 1000)) : 0;
}

/** "23:59:05" */
export const cuentaRegresiva = (segundos: number): string =>
  [segundos / 3600, (segundos / 60) % 60, segundos % 60].map((parte) => twoDigits(Math.floor(parte))).join(':');

/**
 * The last hour, both ends considered: 3600 is urgent, 3601 is not yet, and 0 is no longer.
 */
export const esUrgente = (segundos: number): boolean => segundos > 0 && segundos <= 3600;

/** The contact has written: another 24 hours, where the window applies. */
export function trasMensaje(ventana: VentanaServicio | null | undefined, at: string | undefined): VentanaServicio | null | undefined {
  if (!ventana?.aplica) return ventana;
  const desde = Date.parse(at ?? '') || Date.now();
  // The later end wins, so a message that is delivered late cannot shorten the window. A missing
  // or unreadable expiry counts as 0 and loses.
  const hasta = Math.max(desde + DIA_MS, Date.parse(ventana.expiraEn ?? '') || 0);
  return { aplica: true, abierta: true, expiraEn: new Date(hasta).toISOString() };
}
