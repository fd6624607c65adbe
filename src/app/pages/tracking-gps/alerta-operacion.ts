import { fullNameOf, idOf, recordOf } from '@core/names/references';
import { numberIn } from '@core/names/words';
import { bateriaPct } from './persona-en-vivo';

type Fields = Readonly<Record<string, unknown>>;

export type TipoAlerta = 'desconexion' | 'gps_simulado';

/** Somebody stopped reporting, or a device makes its place up. */
export interface AlertaOperacion {
  _id: string;
  tipo: TipoAlerta;
  employee_id: string;
  nombre: string | null;
  un_nombre: string | null;
  minutos_sin_reportar: number | null;
  ultima_lat: number | null;
  ultima_lng: number | null;
  /** In percent. */
  ultima_bateria: number | null;
}

const text = (value: unknown): string | null => (typeof value === 'string' && value ? value : null);

/** People and sites come embedded or as identifiers; an alert about nobody is none. */
export function normAlerta(record: Fields): AlertaOperacion | null {
  const employee_id = idOf(record['employee_id']);
  if (!employee_id) return null;
  const tipo = record['tipo'] === 'gps_simulado' ? 'gps_simulado' : 'desconexion';
  return {
    // A second one of the same kind takes the place of the first.
    _id: text(record['_id']) ?? `${employee_id}-${tipo}`,
    tipo,
    employee_id,
    nombre: text(record['nombre']) ?? text(fullNameOf(record['employee_id'], '')),
    un_nombre: text(record['un_nombre']) ?? text(recordOf(record['un_id'] as Fields)?.['nombre']),
    minutos_sin_reportar: numberIn(record['minutos_sin_reportar']),
    ultima_lat: numberIn(record['ultima_lat']),
    ultima_lng: numberIn(record['ultima_lng']),
    ultima_bateria: bateriaPct(numberIn(record['ultima_bateria'])),
  };
}
