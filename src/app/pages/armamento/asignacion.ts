import type { Empleado } from '@company/empleado';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { idOf, Ref } from '@core/names/references';
import type { Estado } from '@core/names/words';
import type { Arma } from './arma';

/* The signed records ("actas") by which weapons are handed to the people of a site and come back. */

export type TipoAsignacion = 'entrega' | 'devolucion';
export type EstadoAsignacion = 'borrador' | 'firmas_pendientes' | 'aprobacion_pendiente' | 'firmada' | 'anulada' | 'inhabilitada';
export type RolFirmante = 'entrega' | 'recibe';
export type ParteFirma = 'firma' | 'selfie' | 'ambas';
export type CausaInhabilitacion = 'error' | 'finalizacion_servicio' | 'cambio_arma' | 'extravio_arma' | 'otra';

export interface LineaArma {
  arma_id: Ref<Arma>;
  /** Rounds that change hands with the weapon. */
  municion_cantidad?: number | null;
}

export interface FirmaAsignacion {
  employee_id: Ref<Empleado>;
  rol: RolFirmante;
  /** Empty while the signature is awaited. */
  firmada_en?: string | null;
  firma_url?: string | null;
  selfie_url?: string | null;
}

export interface EventoAsignacion {
  tipo: string;
  descripcion?: string | null;
  en?: string | null;
  por_nombre?: string | null;
  /** The version of the document that was made then. */
  acta_url?: string | null;
}

interface Firmado {
  por_nombre?: string | null;
  en?: string | null;
}

export interface ArmaAsignacion {
  _id: string;
  consecutivo: string;
  tipo: TipoAsignacion;
  estado: EstadoAsignacion;
  un_id: Ref<UnidadNegocio>;
  /** The supervisor who hands the weapons over; in a return, who takes them back. Signs in any case. */
  entrega_employee_id: Ref<Empleado>;
  /** Who receives the weapons; in a return, who hands them back. */
  recibe_employees: Ref<Empleado>[];
  armas: LineaArma[];
  observaciones?: string | null;
  /** A return without the signatures of those who hand the weapons back. */
  aceptar_sin_firmas?: boolean;
  adjuntos_devolucion?: string[];
  /** Of a return: its delivery. */
  asignacion_padre_id?: string | null;
  firmas: FirmaAsignacion[];
  eventos?: EventoAsignacion[];
  acta_url?: string | null;
  acta_generada_en?: string | null;
  aprobacion?: Firmado | null;
  anulacion?: (Firmado & { motivo?: string | null }) | null;
  inhabilitacion?: (Firmado & { causa?: string | null; causa_otra?: string | null; justificacion?: string | null }) | null;
  created_at?: string;
  updated_at?: string;
}

export const TIPOS_ASIGNACION = {
  entrega: { label: 'Entrega', severity: 'info' },
  devolucion: { label: 'Devolución', severity: 'warn' },
} as const satisfies Record<TipoAsignacion, Estado>;

export const ESTADOS_ASIGNACION = {
  borrador: { label: 'Borrador', severity: 'secondary' },
  firmas_pendientes: { label: 'Firmas pendientes', severity: 'info' },
  aprobacion_pendiente: { label: 'Aprobación pendiente', severity: 'warn' },
  firmada: { label: 'Firmada', severity: 'success' },
  anulada: { label: 'Anulada', severity: 'secondary' },
  inhabilitada: { label: 'Inhabilitada', severity: 'secondary' },
} as const satisfies Record<EstadoAsignacion, Estado>;

export const CAUSAS_INHABILITACION: Readonly<Record<CausaInhabilitacion, string>> = {
  error: 'Error',
  finalizacion_servicio: 'Finalización de servicio',
  cambio_arma: 'Cambio de arma',
  extravio_arma: 'Extravío de arma',
  otra: 'Otra',
};

/** Neither signed nor given up: it can still be edited, annulled, and its signatures rejected. */
export const sinFirmar = ({ estado }: Pick<ArmaAsignacion, 'estado'>): boolean =>
  estado === 'borrador' || estado === 'firmas_pendientes' || estado === 'aprobacion_pendiente';

/** What is told of an acta that was just made, by its number where the answer names it. */
export const porFirmar = (acta: Partial<ArmaAsignacion> | undefined): string =>
  `${acta?.consecutivo ? `Consecutivo ${acta.consecutivo}. ` : ''}Las firmas se solicitarán desde el portal.`;

/** How many have signed, and how many have to. */
export function cuentaFirmas({ firmas, recibe_employees, aceptar_sin_firmas }: Partial<ArmaAsignacion>): {
  firmadas: number;
  esperadas: number;
} {
  return {
    firmadas: firmas?.filter(({ firmada_en }) => !!firmada_en).length ?? 0,
    esperadas: aceptar_sin_firmas ? 1 : 1 + (recibe_employees?.length ?? 0),
  };
}

/** The weapons of a delivery that have a return, signed or not, unless that was given up. */
export function armasDevueltas(
  entregaId: string,
  devoluciones: readonly Pick<ArmaAsignacion, 'asignacion_padre_id' | 'estado' | 'armas'>[],
): ReadonlySet<string> {
  const vigentes = devoluciones.filter(
    ({ asignacion_padre_id, estado }) => idOf(asignacion_padre_id) === entregaId && estado !== 'anulada' && estado !== 'inhabilitada',
  );
  return new Set(vigentes.flatMap(({ armas }) => armas.flatMap(({ arma_id }) => idOf(arma_id) ?? [])));
}
