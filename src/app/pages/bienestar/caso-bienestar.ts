/* Somebody whom human resources accompany. */

export interface ResumenBienestar {
  abiertos?: number;
  pendientes?: number;
  vencidos?: number;
}

export type VistaCasos = 'abiertos' | 'cerrados';

interface Caso {
  _id: string;
  empleado?: string | null;
  cargo?: string | null;
  origen_nombre: string;
  tema_nombre?: string | null;
  /** How the person would like to be reached. */
  contacto_nombre?: string | null;
  created_at: string;
  estado: 'abierto' | 'cerrado';
  cierre_nombre?: string | null;
  cerrado_at?: string | null;
}

/** A case in its list. */
export interface FilaCaso extends Caso {
  origen: string;
  primer_contacto_at?: string | null;
  proximo?: string | null;
  proximo_tipo?: string | null;
  vencido?: boolean;
  intentos?: number;
}

/** A contact that was made, or is due. */
export interface ContactoBienestar {
  _id: string;
  tipo: string;
  para?: string | null;
  vencido?: boolean;
  hecho_at?: string | null;
  hecho_por?: string | null;
  resultado?: string | null;
  nota?: string | null;
}

/** A case with all that was done. */
export interface CasoBienestar extends Caso {
  cedula?: string | null;
  telefono?: string | null;
  horario?: string | null;
  mensaje?: string | null;
  creado_por?: string | null;
  cerrado_por?: string | null;
  cierre_nota?: string | null;
  seguimientos: ContactoBienestar[];
}

/** Reasons for closing, by key. */
export type Cierres = Readonly<Record<string, string>>;

export interface NuevoCaso {
  employee_id?: string | null;
  motivo?: string;
  seguimientos: boolean;
}

/** A contact as it is recorded: only what was touched is sent. */
export interface NuevoContacto {
  resultado?: 'contactado' | 'no_contesto';
  proximo?: string | null;
  nota?: string;
}

export interface CierreCaso {
  cierre?: string;
  nota?: string;
}

export const tipoContacto = (tipo: string | null | undefined): string => (tipo === 'primer_contacto' ? 'Primer contacto' : 'Seguimiento');

const RESULTADOS: Readonly<Record<string, string>> = { contactado: 'se habló con la persona', no_contesto: 'no contestó' };

export const resultadoContacto = (resultado: string | null | undefined): string => RESULTADOS[resultado ?? ''] ?? 'no aplica';

/** Mark and colour of a contact. */
export function senalContacto({ hecho_at, resultado, vencido }: ContactoBienestar): { icono: string; color: string } {
  if (!hecho_at) return { icono: 'pi-clock', color: vencido ? '#E63946' : '#B7791F' };
  return resultado === 'contactado' ? { icono: 'pi-check-circle', color: '#10B981' } : { icono: 'pi-minus-circle', color: '#94a3b8' };
}

/** Only workers cancel, in their portal. */
export const cierresOfrecidos = (cierres: Cierres): { value: string; label: string }[] =>
  Object.entries(cierres).flatMap(([value, label]) => (value === 'cancelado' ? [] : [{ value, label }]));

/** Asked by the worker, and nobody has called yet. */
export const esNuevo = ({ origen, estado, primer_contacto_at }: FilaCaso): boolean =>
  origen === 'trabajador' && estado === 'abierto' && !primer_contacto_at;
