import type { SosMensaje } from '../alerta-sos';

/** Identifier of who wrote a message; it comes bare or inside a record. */
export function autorDe({ from_employee_id: from }: Pick<SosMensaje, 'from_employee_id'>): string {
  if (typeof from !== 'object' || from === null) return typeof from === 'string' ? from : '';
  const { _id, id, $oid } = from as Partial<Record<'_id' | 'id' | '$oid', string>>;
  return _id || id || $oid || '';
}

/** Who wrote it, where it isn't oneself. */
export const remitenteDe = ({ from_nombre, from_rol }: Pick<SosMensaje, 'from_nombre' | 'from_rol'>): string =>
  from_nombre?.trim() || (from_rol === 'emisor' ? 'Emisor' : 'Central');
