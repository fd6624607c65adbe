import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, recordOf, Ref } from '@core/names/references';
import type { Estado } from '@core/names/words';
import type { CampoTalla, Cargo, CentroCosto, Ciudad } from './catalogos';
import type { ContratoEmpleado } from './contrato-empleado';
import type { EntradaHistorial } from './historial-empleado';
import type { Rol } from './rol';
import type { UnidadNegocio } from './unidad-negocio';

export type DocTipo = 'cc' | 'ti' | 'ce' | 'ppt' | 'nuip' | 'pasaporte';
export type Genero = 'masculino' | 'femenino' | 'otro';
export type EstadoCivil = 'soltero' | 'casado' | 'union_libre' | 'viudo' | 'divorciado' | 'otro';
export type EstadoEmpleado = 'activo' | 'inactivo' | 'pensionado';
export type SiNo = 'si' | 'no';

/** Which applications a person may use; a missing entry counts as no. */
export type AppEmpleado = 'portal_empleados' | 'master' | 'vl_rondero' | 'vl_supervisor' | 'porterias';
export type AccesosApps = Partial<Record<AppEmpleado, boolean>>;

/**
 * A person's file ("hoja de vida"), as the backend keeps it. Days are ISO instants: midnight of the picked
 * day where it was picked. What hangs under a person (contracts, documents, exams …) has files of its own.
 */
export interface Empleado extends Partial<Record<CampoTalla, string | null>> {
  _id: string;
  created_at?: string;

  cedula: string;
  doc_tipo?: DocTipo | null;
  doc_fecha_exp?: string | null;
  /** "Cali — Valle del Cauca", or free text. */
  doc_lugar_exp?: string | null;
  nombres: string;
  apellidos: string;
  foto_url?: string | null;

  fecha_nacimiento?: string | null;
  lugar_nacimiento?: string | null;
  genero?: Genero | null;
  estado_civil?: EstadoCivil | null;
  tipo_sangre?: string | null;
  discapacidad?: { tiene?: SiNo | null; cual?: string | null } | null;
  pensionado?: { es?: SiNo | null; fecha?: string | null } | null;
  conyuge?: { tiene?: SiNo | null } | null;
  hijos?: { tiene?: SiNo | null } | null;

  celular?: string | null;
  telefono?: string | null;
  telefono_laboral?: string | null;
  email?: string | null;
  direccion?: string | null;
  barrio?: string | null;
  ciudad_id?: Ref<Ciudad>;
  /** City of older records, typed. */
  ciudad_texto?: string | null;
  /** The kinship is the catalogue's word, not its identifier. */
  contacto_emergencia?: { nombre?: string | null; parentesco?: string | null; telefono?: string | null } | null;

  /* Work: the backend copies these from the current contract. */
  cargo_id?: Ref<Cargo>;
  /** Job title typed when the catalogue lacks it. */
  cargo_texto?: string | null;
  area_oficina?: string | null;
  centro_costo_ciudad?: Ref<CentroCosto>;
  contrato_tipo?: string | null;
  salario?: number | null;
  fecha_ingreso?: string | null;
  fecha_terminacion?: string | null;
  fecha_terminacion_motivo?: string | null;
  estado: EstadoEmpleado;

  /** The unit where the person mainly works; set by the backend. */
  un_id?: Ref<UnidadNegocio>;
  contratos?: ContratoEmpleado[];
  centro_trabajo?: unknown[];
  notas?: string | null;

  /* Social security: names of entities, not references. */
  eps?: string | null;
  arl?: string | null;
  arl_nivel?: string | null;
  afp?: string | null;
  pension?: string | null;
  cesantias?: string | null;
  caja_compensacion?: string | null;

  role_id?: Ref<Rol>;
  accesos_apps?: AccesosApps | null;
  /** Cost centres whose people and sites this person sees in the console. */
  master_centros_costo?: Ref<CentroCosto>[];
  /** Sees every cost centre, whatever the list says. */
  master_cc_todos?: boolean;
  is_superadmin?: boolean;
  historial?: EntradaHistorial[];
}

export const ESTADOS_EMPLEADO = {
  activo: { label: 'Activo', severity: 'success' },
  inactivo: { label: 'Inactivo', severity: 'danger' },
  pensionado: { label: 'Pensionado', severity: 'warn' },
} as const satisfies Record<EstadoEmpleado, Estado>;

export const GENEROS = { masculino: 'Masculino', femenino: 'Femenino', otro: 'Otro' } as const satisfies Record<Genero, string>;

export const ESTADOS_CIVILES = {
  soltero: 'Soltero',
  casado: 'Casado',
  union_libre: 'Unión Libre',
  viudo: 'Viudo',
  divorciado: 'Divorciado',
  otro: 'Otro',
} as const satisfies Record<EstadoCivil, string>;

export const TIPOS_SANGRE = ['O+', 'O-', 'A+', 'A-', 'B+', 'B-', 'AB+', 'AB-'] as const;

/** Document types: as forms and spreadsheets write them, and as lists do. */
export const TIPOS_DOC = {
  cc: { label: 'CC', enLista: 'C.C.' },
  ti: { label: 'TI', enLista: 'T.I.' },
  ce: { label: 'CE', enLista: 'C.E.' },
  ppt: { label: 'PPT', enLista: 'PPT' },
  nuip: { label: 'NUIP', enLista: 'NUIP' },
  pasaporte: { label: 'Pasaporte', enLista: 'Pasaporte' },
} as const satisfies Record<DocTipo, { label: string; enLista: string }>;

export const APPS_EMPLEADO = {
  portal_empleados: 'P. Empleados',
  master: 'Zoduva',
  vl_rondero: 'VL · Rondero',
  vl_supervisor: 'VL · Supervisor',
  porterias: 'Porterías',
} as const satisfies Record<AppEmpleado, string>;

/** The document type for lists ("C.C.") or for forms and spreadsheets ("CC"). */
export function docTipoLabel(tipo: string | null | undefined, donde: 'label' | 'enLista' = 'enLista'): string {
  if (!tipo) return '';
  return Object.hasOwn(TIPOS_DOC, tipo) ? TIPOS_DOC[tipo as DocTipo][donde] : tipo.toLocaleUpperCase('es-CO');
}

export function estadoCivilLabel(estado: string | null | undefined): string {
  if (!estado) return '';
  return Object.hasOwn(ESTADOS_CIVILES, estado)
    ? ESTADOS_CIVILES[estado as EstadoCivil]
    : capitalizePersonName(estado.replaceAll('_', ' '));
}

/** The cost centre of a person or of a contract; empty when just its identifier came. */
export const centroCostoLabel = ({ centro_costo_ciudad }: { centro_costo_ciudad?: Ref<CentroCosto> }): string =>
  recordOf(centro_costo_ciudad)?.label ?? '';

/** The job title of a person or of a contract; empty when there is none. */
export function cargoLabel({ cargo_id, cargo_texto }: { cargo_id?: Ref<Cargo>; cargo_texto?: string | null }): string {
  return capitalizePersonName(recordOf(cargo_id)?.nombre) || capitalizePersonName(cargo_texto);
}

/** The state as it is shown: whoever is neither active nor inactive lives on a pension. */
export function estadoEmpleado(estado: string | null | undefined): Estado {
  return estado === 'activo' || estado === 'inactivo' ? ESTADOS_EMPLEADO[estado] : ESTADOS_EMPLEADO.pensionado;
}

/** First names and surnames as one name: "Rosa de la Cruz", as everywhere. */
export const nombreEmpleado = (persona: { nombres?: string | null; apellidos?: string | null }): string =>
  capitalizePersonName(fullNameOf(persona, ''));
