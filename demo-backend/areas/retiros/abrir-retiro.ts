import { toIsoDay } from '@core/days/days';
import { CONCEPTOS_PAZ_Y_SALVO, MOTIVOS_DE_RETIRO, RetiroGuardado } from '../../company/retiros';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { refuse } from '../../core/refusal';

export interface RetiroNuevo {
  employee_id: string;
  motivo: string;
  /** Last day worked: YYYY-MM-DD. */
  fecha_retiro: string;
  fecha_notificacion?: string | null;
  hechos?: string;
}

/** The termination of a worker that isn't finished, if there is one. */
export const retiroEnProceso = ({ company }: Pick<Demo, 'company'>, employee_id: string): RetiroGuardado | undefined =>
  company.retiros.find((retiro) => retiro.employee_id === employee_id && retiro.estado === 'en_proceso');

/** A day as records keep it, or a refusal. */
export function diaDeRetiro(value: unknown, what: string): string {
  const dia = toIsoDay(value);
  if (!dia) throw refuse(422, `Escriba ${what}.`, { code: 'validation_error' });
  return dia;
}

/** Begins a worker's way out, whether staff open it or a disciplinary process ends with it. */
export function abrirRetiro(demo: Demo, { employee_id, motivo, ...nuevo }: RetiroNuevo): RetiroGuardado {
  const { empleados, retiros } = demo.company;
  if (empleados.get(employee_id)?.estado === 'inactivo') throw refuse(409, 'El colaborador ya está inactivo.', { code: 'inactivo' });
  if (retiroEnProceso(demo, employee_id)) throw refuse(409, 'El colaborador ya tiene un retiro en proceso.', { code: 'en_proceso' });
  if (!Object.hasOwn(MOTIVOS_DE_RETIRO, motivo)) throw refuse(422, 'Escoja el motivo del retiro.', { code: 'validation_error' });
  const retiro = retiros.add({
    employee_id,
    motivo,
    estado: 'en_proceso',
    hechos: nuevo.hechos ?? '',
    fecha_retiro: diaDeRetiro(nuevo.fecha_retiro, 'el último día laborado'),
    fecha_notificacion: nuevo.fecha_notificacion || null,
    carta_texto: '',
    observaciones: '',
    pago_fecha: null,
    pago_valor: null,
    pago_medio: '',
    paz_y_salvo: CONCEPTOS_PAZ_Y_SALVO.map((item) => ({ _id: newId(), item, estado: 'pendiente', obs: '' })),
  });
  demo.events.emit('retiros:changed', { _id: retiro._id });
  return retiro;
}
