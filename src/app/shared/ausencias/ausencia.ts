import { Estado, estadoDe } from '@core/names/words';

/** What is registered as an absence. Vacations are another matter: they come from the employees' portal and the planner. */
export const TIPOS_AUSENCIA = {
  incapacidad: 'Incapacidad',
  licencia: 'Licencia',
  suspension: 'Suspensión',
  sancion: 'Sanción',
  permiso: 'Permiso',
} as const;

export type TipoAusencia = keyof typeof TIPOS_AUSENCIA;

export const SUBTIPOS_AUSENCIA = {
  incapacidad: {
    enfermedad_general: 'Enfermedad general (EPS)',
    accidente_laboral: 'Accidente laboral (ARL)',
    enfermedad_laboral: 'Enfermedad laboral (ARL)',
    accidente_transito: 'Accidente de tránsito',
    otra: 'Otra',
  },
  licencia: {
    maternidad: 'Maternidad',
    paternidad: 'Paternidad',
    luto: 'Luto (Ley 1280)',
    calamidad_domestica: 'Calamidad doméstica',
    matrimonio: 'Matrimonio',
    dia_familia: 'Día de la familia (Ley 1857)',
    votacion: 'Votación / jurado (Ley 403)',
    cuidado_hijo_enfermo: 'Cuidado de hijo enfermo (Ley 2174)',
    aborto_parto_prematuro: 'Aborto / parto prematuro',
    sindical: 'Permiso sindical',
    no_remunerada: 'No remunerada',
    estudio: 'Estudio',
    otra: 'Otra',
  },
  suspension: { disciplinaria: 'Disciplinaria', contrato: 'De contrato', otra: 'Otra' },
  sancion: { amonestacion: 'Amonestación', disciplinaria: 'Disciplinaria', otra: 'Otra' },
  permiso: { remunerado: 'Remunerado', no_remunerado: 'No remunerado', cita_medica: 'Cita médica', otra: 'Otra' },
} as const satisfies Record<TipoAusencia, Record<string, string>>;

/** The subtypes that say whether the absence is paid: by their name, or by the law behind them. */
const REMUNERACION: Readonly<Record<string, boolean>> = {
  maternidad: true,
  paternidad: true,
  luto: true,
  calamidad_domestica: true,
  dia_familia: true,
  votacion: true,
  cuidado_hijo_enfermo: true,
  aborto_parto_prematuro: true,
  remunerado: true,
  no_remunerada: false,
  no_remunerado: false,
};

/** Nothing where it depends on what was agreed. */
export const remuneradaPor = (subtipo: string | null | undefined): boolean | null =>
  subtipo && Object.hasOwn(REMUNERACION, subtipo) ? (REMUNERACION[subtipo] ?? null) : null;

export type EstadoAusencia = 'pendiente' | 'aprobada' | 'rechazada' | 'anulada';

export const ESTADOS_AUSENCIA = {
  pendiente: { label: 'Pendiente', severity: 'warn' },
  aprobada: { label: 'Aprobada', severity: 'success' },
  rechazada: { label: 'Rechazada', severity: 'danger' },
  anulada: { label: 'Anulada', severity: 'danger' },
} as const satisfies Record<EstadoAusencia, Estado>;

/** A file as an absence keeps it: `nombre` comes without its ending. */
export interface AdjuntoAusencia {
  url: string;
  nombre?: string | null;
  mime?: string | null;
}

export interface ObservacionAusencia {
  autor_nombre?: string | null;
  fecha?: string | null;
  texto?: string | null;
  adjuntos?: readonly AdjuntoAusencia[] | null;
}

/** A period in which somebody doesn't work, first and last day included. */
export interface Ausencia {
  _id: string;
  /** "vacacion": a period of the planner, shown beside the absences and changed only there. */
  fuente: 'ausencia' | 'vacacion';
  employee_id?: string | null;
  empleado_nombre?: string | null;
  empleado_cedula?: string | null;
  cargo?: string | null;
  centro_costo?: string | null;
  foto_url?: string | null;
  tipo: TipoAusencia | 'vacaciones';
  subtipo?: string | null;
  estado: EstadoAusencia;
  origen?: string | null;
  /** A vacation request may come without its days: they are set when it is approved. */
  fecha_inicio?: string | null;
  fecha_fin?: string | null;
  dias?: number | null;
  /** null where the type has no such choice. */
  remunerada?: boolean | null;
  descripcion?: string | null;
  fecha_solicitud?: string | null;
  registrado_por?: string | null;
  motivo_rechazo?: string | null;
  revisada_por_nombre?: string | null;
  revisada_en?: string | null;
  motivo_anulacion?: string | null;
  anulada_por_nombre?: string | null;
  anulada_en?: string | null;
  adjuntos?: readonly AdjuntoAusencia[] | null;
  observaciones?: readonly ObservacionAusencia[] | null;
}

export function tipoAusenciaLabel(tipo: string | null | undefined): string {
  if (tipo === 'vacaciones') return 'Vacaciones';
  return tipo && Object.hasOwn(TIPOS_AUSENCIA, tipo) ? TIPOS_AUSENCIA[tipo as TipoAusencia] : tipo || '—';
}

/** The words that a type offers; none for vacations. */
export function subtiposDe(tipo: string | null | undefined): Readonly<Record<string, string>> {
  return tipo && Object.hasOwn(SUBTIPOS_AUSENCIA, tipo) ? SUBTIPOS_AUSENCIA[tipo as TipoAusencia] : {};
}

export function subtipoAusenciaLabel(tipo: string | null | undefined, subtipo: string | null | undefined): string {
  const subtipos = subtiposDe(tipo);
  return subtipo && Object.hasOwn(subtipos, subtipo) ? (subtipos[subtipo] ?? '') : (subtipo ?? '');
}

/** Its word and the colour of its tag. */
export function estadoAusencia(estado: string | null | undefined): Estado {
  return estado && !Object.hasOwn(ESTADOS_AUSENCIA, estado)
    ? { label: estado, severity: 'info' }
    : estadoDe(ESTADOS_AUSENCIA, estado || null);
}

/** Where it came from, as the list says it and as the detail does. */
const ORIGENES_AUSENCIA = {
  portal: { corto: 'Portal empleado', frase: 'Reportada por el empleado' },
  planificador: { corto: 'Planificador', frase: 'Vacaciones (Planificador)' },
} as const;

const DE_LA_CONSOLA = { corto: 'Zoduva', frase: 'Registrada en master' } as const;

export function origenAusencia(origen: string | null | undefined): { corto: string; frase: string } {
  return origen && Object.hasOwn(ORIGENES_AUSENCIA, origen) ? ORIGENES_AUSENCIA[origen as keyof typeof ORIGENES_AUSENCIA] : DE_LA_CONSOLA;
}

/** Nothing where the type has no such choice. */
export const siNo = (remunerada: boolean | null | undefined): string => (remunerada ? 'Sí' : remunerada === false ? 'No' : '');
