/*
 * Turns an alert into the short texts and the state of one list row. The functions keep no state
 * and read only the alert they are given, so they can be called in any order.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, recordOf } from '@core/names/references';
import { Estado } from '@core/names/words';
import { AlertaSos, ESTADOS_SOS, Persona } from './alerta-sos';

/* What a row of the list says of an alert. */

const nombreDe = (persona: Persona): string => capitalizePersonName(fullNameOf(persona, '')) || '—';

export const origenName = ({ origen_employee_id }: AlertaSos): string =>
  capitalizePersonName(fullNameOf(origen_employee_id, '')) || recordOf(origen_employee_id)?.cedula || '—';

/**
 * Unlike the names of persons, this one stays as stored, and a missing one is empty rather than a
 * dash.
 */
export const unName = ({ un_id }: AlertaSos): string => recordOf(un_id)?.nombre ?? '';

/**
 * The first text that isn't blank wins, so a label of spaces is passed over.
 */
export function tipoLabel({ tipo_label, tipo_emergencia, device_info }: AlertaSos): string {
  const label: unknown = device_info?.tipo_label;
  return [tipo_label, tipo_emergencia, typeof label === 'string' ? label : ''].find((text) => text?.trim()) ?? 'Sin clasificar';
}

/** Whatever is neither open nor in hands is over. */
export const estadoSos = ({ estado }: AlertaSos): Estado =>
  estado === 'abierta' || estado === 'atendiendo' ? ESTADOS_SOS[estado] : ESTADOS_SOS.cerrada;

export const atendidaPorName = ({ atendida_por_employee_id }: AlertaSos): string => nombreDe(atendida_por_employee_id);

/**
 * The suffix needs a closer that came as a record; a bare identifier reads just as a dash.
 */
export const cerradaPorName = ({ cerrada_por_employee_id: por, closed_by_self }: AlertaSos): string =>
  nombreDe(por) + (recordOf(por) && closed_by_self ? ' (emisor)' : '');
