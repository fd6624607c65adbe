/*
 * Describes who is owed work clothing and turns states and dates into what the screen and the
 * spreadsheet show.
 */
import { todayInColombia } from '@core/days/colombia';
import { instantOf } from '@core/days/days';
import type { Estado } from '@core/names/words';
import type { Cell } from '@core/spreadsheets/workbook';

/** Somebody who is owed work clothing. */
export interface DotacionPendiente {
  nombre: string;
  cedula: string;
  cargo?: string;
  puesto?: string;
  ultima?: string | null;
  proxima?: string | null;
  estado: string;
}

export interface DotacionDebida {
  ventana: { limite: string };
  /** Who earns more has no right to it. */
  tope: number;
  items: DotacionPendiente[];
}

export function estadoDotacion(estado: string): Estado {
  if (estado === 'vencida') return { label: 'Debe la anterior', severity: 'danger' };
  // Whatever is neither 'vencida' nor 'pendiente' counts as upcoming, an unknown state included.
  return estado === 'pendiente' ? { label: 'Pendiente este período', severity: 'warn' } : { label: 'Próxima', severity: 'info' };
}

/** The Colombian day of an instant. */
export function diaColombia(value: string | null | undefined): string {
  const instant = instantOf(value);
  // Colombia is five hours behind UTC, so 03:00 UTC on 2 March still belongs to 1 March. Without
  // an instant the text is empty.
  return instant ? todayInColombia(instant.getTime()) : '';
}

/**
 * The keys become the column headings. `Estado` carries the raw state, not the label of
 * `estadoDotacion`.
 */
export const filasDeDotacion = (items: readonly DotacionPendiente[]): Record<string, Cell>[] =>
  items.map(({ nombre, cedula, cargo, puesto, ultima, proxima, estado }) => ({
    Trabajador: nombre,
    Cédula: cedula,
    Cargo: cargo,
    Puesto: puesto,
    'Última entrega': diaColombia(ultima),
    'Próxima programada': diaColombia(proxima),
    Estado: estado,
  }));
