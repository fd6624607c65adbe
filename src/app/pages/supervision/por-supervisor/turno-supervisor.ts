/*
 * Works out the range of a shift and sums up the visits made in it. Nothing here keeps state; the
 * current time is a parameter of rangoTurno, so a fixed one can be passed in.
 */
import { idOf, recordOf } from '@core/names/references';
import { Supervision, supervisionTieneNovedad } from '../supervision';

export type Atajo = 'hoy' | 'ayer' | '24h';

export interface Rango {
  desde: Date;
  hasta: Date;
}

/** A shift runs from six to six by the browser's clock, and may cross midnight. */
export function rangoTurno(atajo: Atajo, now = new Date()): Rango {
  // The Date constructor carries days over: on 1 March, six(-1) asks for day 0, which is the last
  // of February. Counting by calendar day also keeps six o'clock when the clocks change.
  const six = (days: number): Date => new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, 6);
  if (atajo === '24h') return { desde: new Date(now.getTime() - 24 * 3_600_000), hasta: now };
  // On the 10th, 'hoy' runs from 6:00 on the 10th to 6:00 on the 11th, and 'ayer' ends where it
  // begins.
  return atajo === 'hoy' ? { desde: six(0), hasta: six(1) } : { desde: six(-1), hasta: six(0) };
}

/** What somebody did in a shift, in figures. */
export function cifrasTurno(visitas: readonly Supervision[]): { value: number; label: string }[] {
  // A unit visited twice counts once, and visits without a unit are left out.
  const unidades = new Set(visitas.map(({ un_id }) => idOf(un_id)).filter(Boolean)).size;
  // Inspections are added up, so a post seen on two visits counts twice.
  const puestos = visitas.reduce((sum, { puestos_inspeccionados }) => sum + (puestos_inspeccionados?.length ?? 0), 0);
  return [
    { value: visitas.length, label: visitas.length === 1 ? 'Supervisión' : 'Supervisiones' },
    { value: unidades, label: unidades === 1 ? 'Unidad visitada' : 'Unidades visitadas' },
    { value: puestos, label: puestos === 1 ? 'Puesto revisado' : 'Puestos revisados' },
    { value: visitas.filter(supervisionTieneNovedad).length, label: 'Con novedad' },
  ];
}

/** The first visit that came with its supervisor names the shift. */
export function tituloTurno(visitas: readonly Supervision[]): string {
  // A visit without a supervisor's record gives an empty text, which find then passes over.
  const names = visitas
    .map(({ supervisor_employee_id }) => recordOf(supervisor_employee_id))
    .map((persona) => `${persona?.nombres ?? ''} ${persona?.apellidos ?? ''}`.trim());
  const name = names.find(Boolean);
  return name ? `Turno de ${name}` : 'Turno consultado';
}

const CORTO: Intl.DateTimeFormatOptions = { day: '2-digit', month: 'short', hour: 'numeric', minute: '2-digit', hour12: true };

export const rotuloRango = ({ desde, hasta }: Rango): string =>
  `Del ${desde.toLocaleString('es-CO', CORTO)} al ${hasta.toLocaleString('es-CO', CORTO)}`;
