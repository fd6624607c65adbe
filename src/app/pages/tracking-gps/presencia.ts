import { idOf, recordOf } from '@core/names/references';
import type { PosicionEnVivo } from './persona-en-vivo';

type Fields = Readonly<Record<string, unknown>>;

/** Somebody is inside a site, by what a phone, a code or a colleague said. */
export interface Presencia extends Pick<PosicionEnVivo, 'employee_id' | 'nombre' | 'apellidos' | 'avatar_url' | 'role' | 'un_id'> {
  presencia_id: string;
  un_nombre?: string | null;
  abierta_en?: string | null;
  causa_apertura?: string | null;
}

/** A site with a place on the map. */
export interface UnPin {
  _id: string;
  lat: number;
  lng: number;
  nombre?: string | null;
  tipo?: string | null;
  direccion?: string | null;
  ciudad?: string | null;
}

const text = (value: unknown): string | null => (typeof value === 'string' && value ? value : null);

/** People and sites come embedded or as identifiers; a presence of nobody is none. */
export function normPresencia(record: Fields): Presencia | null {
  const employee_id = idOf(record['employee_id']);
  if (!employee_id) return null;
  const persona: Fields = recordOf(record['employee_id'] as Fields) ?? {};
  const unidad: Fields = recordOf(record['un_id'] as Fields) ?? {};
  return {
    presencia_id: text(record['presencia_id']) ?? text(record['_id']) ?? employee_id,
    employee_id,
    nombre: text(record['nombre']) ?? text(persona['nombres']),
    apellidos: text(record['apellidos']) ?? text(persona['apellidos']),
    avatar_url: text(persona['foto_url']) ?? text(persona['avatar_url']) ?? text(record['avatar_url']),
    role: text(record['role']),
    un_id: idOf(record['un_id']),
    un_nombre: text(record['un_nombre']) ?? text(unidad['nombre']),
    abierta_en: text(record['abierta_en']),
    causa_apertura: text(record['causa_apertura']),
  };
}

const CAUSAS: Readonly<Record<string, string>> = { gps_auto: 'GPS', qr: 'QR', manual: 'Manual' };
export const causaLabel = (causa: string | null | undefined): string => (causa ? (CAUSAS[causa] ?? causa) : '');
