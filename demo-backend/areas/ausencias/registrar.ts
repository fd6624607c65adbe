import { capitalizePersonName } from '@core/names/capitalize';
import { AusenciaGuardada, diaDe, mediodia } from '../../company/ausencias';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { refuse } from '../../core/refusal';

export interface AusenciaNueva extends Pick<AusenciaGuardada, 'employee_id' | 'tipo'> {
  /** First and last day, both included: YYYY-MM-DD, or an instant of that day. */
  fecha_inicio: string;
  fecha_fin: string;
  subtipo?: string | null;
  remunerada?: boolean | null;
  descripcion?: string | null;
  adjuntos?: AusenciaGuardada['adjuntos'];
}

export const nombreDe = ({ employee }: SignedIn): string => capitalizePersonName(`${employee.nombres} ${employee.apellidos}`);

/** Tells every console that days off changed; whoever changed a sick leave names its kind, before and after. */
export function avisarAusencias({ events }: Pick<Demo, 'events'>, _id: string, ...tipos: string[]): void {
  events.emit('ausencias:changed', { _id });
  if (tipos.includes('incapacidad')) events.emit('incapacidades:changed', { _id });
}

/**
 * Stores an absence that is settled from the start: one that staff register, or the suspension that a disciplinary
 * process ends with. Its `_id` leads to it under `/ausencias`.
 */
export function registrarAusencia(demo: Demo, user: SignedIn, { fecha_inicio, fecha_fin, ...nueva }: AusenciaNueva): AusenciaGuardada {
  const { ausencias, empleados } = demo.company;
  if (!empleados.get(nueva.employee_id)) throw refuse(422, 'Ese empleado ya no existe.', { code: 'validation_error' });
  const [desde, hasta] = [diaDe(fecha_inicio), diaDe(fecha_fin)];
  if (hasta < desde) throw refuse(422, 'La fecha fin no puede ser anterior al inicio.', { code: 'validation_error' });
  const ausencia = ausencias.add({
    ...nueva,
    fuente: 'ausencia',
    estado: 'aprobada',
    origen: 'master',
    fecha_inicio: mediodia(desde),
    fecha_fin: mediodia(hasta),
    fecha_solicitud: new Date().toISOString(),
    registrado_por: nombreDe(user),
  });
  avisarAusencias(demo, ausencia._id, ausencia.tipo);
  return ausencia;
}

/** What was approved doesn't hold any more: shifts and settlement count the person in again, and vacations give their days back. */
export function anularAusencia(demo: Demo, user: SignedIn, _id: string, motivo_anulacion: string): AusenciaGuardada {
  const { ausencias } = demo.company;
  const { estado, tipo } = ausencias.need(_id);
  if (estado !== 'aprobada') throw refuse(409, 'Solo se anula lo que está aprobado. Recargue la lista.', { code: 'estado_invalido' });
  const anulada = { estado: 'anulada', anulada_por_nombre: nombreDe(user), anulada_en: new Date().toISOString() } as const;
  const ausencia = ausencias.update(_id, { ...anulada, motivo_anulacion });
  avisarAusencias(demo, _id, tipo);
  return ausencia;
}

/** Whoever has left asks for nothing any more. */
export function retirarSolicitudes(demo: Demo, user: SignedIn, employee_id: string): void {
  const { ausencias } = demo.company;
  for (const { _id, tipo } of ausencias.filter((one) => one.employee_id === employee_id && one.estado === 'pendiente')) {
    const anulada = { estado: 'anulada', anulada_por_nombre: nombreDe(user), anulada_en: new Date().toISOString() } as const;
    ausencias.update(_id, { ...anulada, motivo_anulacion: 'Se retiró de la empresa.' });
    avisarAusencias(demo, _id, tipo);
  }
}
