import { AusenciaGuardada, diasHabiles, mediodia, periodoDe, seCruzan } from '../../company/ausencias';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { refuse } from '../../core/refusal';
import { anotar } from '../empleados/empleados';
import { avisarAusencias, nombreDe } from '../ausencias/registrar';

/** YYYY-MM-DD, both included. */
interface Periodo {
  desde: string;
  hasta: string;
}

const corta = (dia: string): string => dia.split('-').reverse().join('/');
export const entre = ({ desde, hasta }: Periodo): string => `del ${corta(desde)} al ${corta(hasta)}`;

/** The approved period of the person that lies over this one. */
export const cruzada = ({ ausencias }: Company, employee_id: string, periodo: Periodo): AusenciaGuardada | undefined =>
  ausencias.find((one) => {
    const suyo = one.tipo === 'vacaciones' && one.estado === 'aprobada' && one.employee_id === employee_id && periodoDe(one);
    return !!suyo && seCruzan(suyo, periodo);
  });

export function comprobarPeriodo(periodo: Periodo): void {
  if (periodo.hasta < periodo.desde) throw refuse(422, 'El último día no puede ser anterior al primero.', { code: 'validation_error' });
  if (!diasHabiles(periodo)) throw refuse(422, 'El periodo no tiene días hábiles.', { code: 'validation_error' });
}

export const yaRegistradas = (periodo: Periodo | null) =>
  refuse(409, `Ya tiene vacaciones registradas ${periodo ? entre(periodo) : 'en esos días'}.`, { code: 'periodo_cruzado' });

/**
 * Somebody's request becomes the period itself. When the planner holds these days already, the request takes their
 * period over as it stands there, and no day counts twice: the answer is whether it did.
 */
export function aprobarVacaciones(demo: Demo, user: SignedIn, solicitud: AusenciaGuardada, periodo: Periodo): boolean {
  const { ausencias } = demo.company;
  comprobarPeriodo(periodo);
  const cargada = cruzada(demo.company, solicitud.employee_id, periodo);
  const suyo = cargada && periodoDe(cargada);
  const loCubre = !!suyo && suyo.desde <= periodo.desde && periodo.hasta <= suyo.hasta;
  // It holds only some of them, or was asked for as well: two requests for the same days.
  if (cargada && (cargada.fuente !== 'vacacion' || !loCubre)) throw yaRegistradas(suyo ?? null);
  const { fecha_inicio, fecha_fin, dias } = cargada ?? { fecha_inicio: mediodia(periodo.desde), fecha_fin: mediodia(periodo.hasta) };
  ausencias.update(solicitud._id, {
    estado: 'aprobada',
    fecha_inicio,
    fecha_fin,
    dias,
    revisada_por_nombre: nombreDe(user),
    revisada_en: new Date().toISOString(),
    descripcion: solicitud.descripcion ?? cargada?.descripcion,
    adjuntos: [...(cargada?.adjuntos ?? []), ...(solicitud.adjuntos ?? [])],
  });
  if (cargada) ausencias.remove(cargada._id);
  else anotar(demo.company, user, solicitud.employee_id, 'Vacaciones', `Se aprobaron sus vacaciones ${entre(periodo)}.`);
  avisarAusencias(demo, solicitud._id);
  return !!cargada;
}
