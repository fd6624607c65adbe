/** What must not have run out, by the day on which it does. */
export const VENCES = {
  soat: 'SOAT',
  tecnomecanica: 'Técnico-mecánica',
  licencia: 'Licencia de conducción',
  credencial: 'Credencial',
  curso: 'Curso de escolta',
} as const;

export type Vence = keyof typeof VENCES;

export const TIPOS_SOPORTE = [
  'Cédula',
  'Credencial de vigilancia',
  'Curso de escolta',
  'Planilla de seguridad social',
  'Antecedentes',
  'SOAT',
  'Técnico-mecánica',
  'Licencia de conducción',
  'Tarjeta de propiedad',
  'Otro',
] as const;

export interface SoporteEscolta {
  tipo: string;
  url: string;
  nombre: string;
  at: string;
}

/** Somebody who isn't employed here and is hired for single services. */
export interface EscoltaExterno {
  _id: string;
  nombre?: string | null;
  cedula?: string | null;
  celular?: string | null;
  correo?: string | null;
  emergencia?: { nombre?: string | null; telefono?: string | null } | null;
  vehiculo?: { tipo?: string | null; placa?: string | null; marca?: string | null; color?: string | null } | null;
  /** Days as YYYY-MM-DD. */
  vence?: Partial<Record<Vence, string | null>> | null;
  /** Month of the latest social-security form. */
  planilla_mes?: string | null;
  antecedentes_fecha?: string | null;
  soportes?: SoporteEscolta[];
  tarifa_servicio?: number | null;
  tarifa_dia?: number | null;
  banco?: string | null;
  tipo_cuenta?: string | null;
  numero_cuenta?: string | null;
  activo?: boolean;
  /** Worked out by the backend. */
  requisitos?: RequisitosEscolta | null;
  /** Stars. */
  calificacion?: number | null;
}

export interface RequisitosEscolta {
  ok: boolean;
  falta?: string[];
  /** What runs out soon. */
  pronto?: string[];
}

const day = (value: string | null | undefined): string => (value ?? '').slice(0, 10);

/** A stored escort as the form edits it: five expiry days, whatever else was stored. */
export function enFormulario(escolta: EscoltaExterno) {
  const vence = Object.fromEntries(Object.keys(VENCES).map((key) => [key, day(escolta.vence?.[key as Vence])]));
  return {
    ...escolta,
    vence,
    antecedentes_fecha: day(escolta.antecedentes_fecha),
    vehiculo: { ...escolta.vehiculo },
    emergencia: { ...escolta.emergencia },
    soportes: [...(escolta.soportes ?? [])],
  };
}
