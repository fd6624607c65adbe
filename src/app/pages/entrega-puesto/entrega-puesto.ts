import type { Empleado } from '@company/empleado';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf, Ref } from '@core/names/references';

type Persona = Partial<Pick<Empleado, 'nombres' | 'apellidos' | 'cedula'>>;

export interface PuntoEntrega {
  item: string;
  /** Nothing: it was left without an answer. */
  ok?: boolean | null;
  observacion?: string | null;
}

/** A weapon of the post, as the two guards found it. */
export interface VerificacionArma {
  presente?: boolean | null;
  coincide?: boolean | null;
  municion_verificada?: number | null;
  municion_esperada?: number | null;
}

export interface EvaluacionEntrega {
  comentario?: string | null;
  evaluador_nombre?: string | null;
  evaluador_employee_id?: Ref<Persona>;
  fecha?: string | null;
}

/** The record that both guards sign when one hands a post over to the other, or one alone when nobody came. */
export interface EntregaPuesto {
  _id: string;
  fecha?: string | null;
  /** Anything else is an ordinary handover. */
  tipo?: 'entrega' | 'cierre_sin_relevo' | null;
  un_id?: Ref<UnidadNegocio>;
  /** Who goes. */
  entrega_employee_id?: Ref<Persona>;
  /** Who comes. */
  recibe_employee_id?: Ref<Persona>;
  sin_asignacion?: boolean | null;
  objetos_destino?: 'puesto' | 'saliente' | 'administracion' | null;
  checklist?: PuntoEntrega[] | null;
  armamento_verificacion?: VerificacionArma[] | null;
  novedades?: string | null;
  audio_url?: string | null;
  audio_duracion_seg?: number | null;
  firmas?: { entrega_url?: string | null; recibe_url?: string | null } | null;
  evaluacion?: EvaluacionEntrega | null;
}

const DESTINOS: Readonly<Record<string, string>> = {
  puesto: 'Quedan en el puesto (portería / cajilla)',
  saliente: 'Se los lleva el saliente hasta el próximo turno',
  administracion: 'Quedan en custodia de administración / base',
};

export const sinRelevo = ({ tipo }: EntregaPuesto): boolean => tipo === 'cierre_sin_relevo';

export const tipoActa = (entrega: EntregaPuesto): string =>
  sinRelevo(entrega) ? 'ACTA DE CIERRE DE TURNO SIN RELEVO' : 'ACTA DE ENTREGA DE PUESTO';

export const destinoObjetos = ({ objetos_destino: destino }: EntregaPuesto): string =>
  (destino && Object.hasOwn(DESTINOS, destino) && DESTINOS[destino]) || 'No se indicó';

/** The name of an embedded person, or else the document number. */
export function personaEntrega(ref: Ref<Persona>, fallback = '—'): string {
  const persona = recordOf(ref);
  return `${persona?.nombres ?? ''} ${persona?.apellidos ?? ''}`.trim() || persona?.cedula || fallback;
}

/** No guard of ours was there to receive the post. */
export const sinReceptor = ({ sin_asignacion, recibe_employee_id }: EntregaPuesto): boolean => !!sin_asignacion || !recibe_employee_id;

export function recibeTexto(entrega: EntregaPuesto): string {
  if (sinRelevo(entrega)) return 'No se entregó a nadie';
  return sinReceptor(entrega) ? 'Marovia - Sin Asignación' : personaEntrega(entrega.recibe_employee_id);
}

export const unidadEntrega = ({ un_id }: EntregaPuesto): string => capitalizeUnitName(recordOf(un_id)?.nombre);

/** Author and date alone are no evaluation. */
export const evaluada = ({ evaluacion }: EntregaPuesto): boolean => !!evaluacion?.comentario;

export const armaEnOrden = ({ presente, coincide }: VerificacionArma): boolean => presente !== false && coincide !== false;
