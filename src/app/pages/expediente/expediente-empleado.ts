import { Estado } from '@core/names/words';
import type { Nivel } from './requisitos';

/* The file of one worker. */

export type EstadoExpediente = 'ok' | 'por_vencer' | 'vencido' | 'faltante';

export const ESTADOS_EXPEDIENTE = {
  ok: { label: 'Al día', severity: 'success' },
  por_vencer: { label: 'Por vencer', severity: 'warn' },
  vencido: { label: 'Vencido', severity: 'danger' },
  faltante: { label: 'Falta', severity: 'danger' },
} as const satisfies Record<EstadoExpediente, Estado>;

export interface ItemExpediente {
  tipo_doc_id: string;
  nombre: string;
  estado: EstadoExpediente;
  nivel: Nivel;
  vence?: string | null;
  url?: string | null;
}

/** What people record of a contract: its dates warn of the notice of non-renewal and of the end of probation. */
export interface TerminosContrato {
  tipo: string | null;
  fecha_fin: string | null;
  prueba_dias: number | null;
  preaviso_entregado: string | null;
}

/** A deadline that has to be attended to. */
export interface AvisoPlazo {
  clave: string;
  detalle: string;
}

export interface PlazoContrato extends Partial<TerminosContrato> {
  tipos: Readonly<Record<string, string>>;
  tipo_nombre?: string | null;
  /** The employee's record says of which kind the contract is, so it can't be changed here. */
  tipo_desde_contrato?: boolean;
  contrato_tipo?: string | null;
  fecha_ingreso?: string | null;
  /** Absent while the engagement is current. */
  contrato_terminado?: string | null;
  aviso_contrato?: string | null;
  avisos?: AvisoPlazo[];
}

export interface ConsultaAntecedentes {
  _id: string;
  estado: EstadoExpediente;
  tipo_nombre: string;
  resultado: string;
  resultado_nombre: string;
  fecha_consulta: string;
  registrado_por?: string | null;
  observacion?: string | null;
  soporte_url?: string | null;
}

export interface ExpedienteEmpleado {
  empleado: { _id: string; nombre: string; cedula: string; cargo?: string | null };
  completo: boolean;
  cumple: number;
  obligatorios: number;
  pct: number;
  items: ItemExpediente[];
  plazo: PlazoContrato;
  resultados: Readonly<Record<string, string>>;
  antecedentes: ConsultaAntecedentes[];
  antecedentes_faltantes: string[];
}

/** A background check as it is entered. */
export interface NuevaConsulta {
  tipo: string;
  fecha_consulta: string | null;
  resultado: string;
  observacion?: string;
  soporte_url?: string;
}

export const CON_FECHA_FIN: readonly (string | null | undefined)[] = ['fijo', 'obra', 'aprendizaje'];

export const terminosDe = ({ tipo, fecha_fin, prueba_dias, preaviso_entregado }: Partial<TerminosContrato>): TerminosContrato => ({
  tipo: tipo || null,
  fecha_fin: fecha_fin || null,
  prueba_dias: prueba_dias ?? null,
  preaviso_entregado: preaviso_entregado || null,
});

/** Only what was changed is sent, and what was emptied as null. */
export function cambiosDe(antes: TerminosContrato, ahora: TerminosContrato, tipoFijado = false): Partial<TerminosContrato> {
  const fields = ['tipo', 'fecha_fin', 'prueba_dias', 'preaviso_entregado'] as const;
  const text = (value: string | number | null): string => String(value ?? '');
  const changed = fields.filter((field) => text(antes[field]) !== text(ahora[field]) && !(tipoFijado && field === 'tipo'));
  return Object.fromEntries(changed.map((field) => [field, text(ahora[field]) === '' ? null : ahora[field]]));
}
