import type { Empleado } from '@company/empleado';
import type { AdministradorExterno, ContactoCuadrante, UnidadNegocio } from '@company/unidad-negocio';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { fullNameOf, recordOf, Ref } from '@core/names/references';
import type { Estado } from '@core/names/words';

export type EstadoSos = 'abierta' | 'atendiendo' | 'cerrada';

export interface PosicionSos {
  lat: number;
  lng: number;
  /** Metres around the place where the sender may be. */
  accuracy?: number | null;
  /** Metres above the sea. */
  altitude?: number | null;
  ts?: string | null;
  address?: string | null;
}

export interface SosMensaje {
  _id: string;
  tipo: 'texto' | 'audio';
  texto?: string | null;
  audio_url?: string | null;
  audio_duracion_seg?: number | null;
  fecha: string;
  from_employee_id?: unknown;
  from_nombre?: string | null;
  /** "emisor": whoever raised the alert; anything else: the control room. */
  from_rol?: string | null;
}

export type Persona = Ref<Partial<Pick<Empleado, '_id' | 'nombres' | 'apellidos' | 'cedula'>>>;

/** Somebody needs help now. Raised in the mobile applications, attended and closed here. */
export interface AlertaSos {
  _id: string;
  /** A missing one counts as open. */
  estado?: EstadoSos | null;
  fecha: string;
  created_at?: string | null;
  /** The application it came from: "domus", or the guards' one. */
  canal_origen?: string | null;
  tipo_emergencia?: string | null;
  /** The kind as the sender's application names it. */
  tipo_label?: string | null;
  device_info?: { tipo_label?: string | null; tipo_emergencia?: string | null } | null;
  origen_employee_id?: Ref<Partial<Empleado> & { cargo?: string | null }>;
  un_id?: Ref<UnidadNegocio & { telefono?: string | null }>;
  company_id?: Ref<{ _id: string; nombre?: string | null; direccion?: string | null; telefono?: string | null }>;
  gps?: PosicionSos | null;
  /** Oldest first. */
  gps_historico?: PosicionSos[];
  fotos?: string[];
  mensajes?: SosMensaje[];
  /** Why it was taken in charge, and by whom. */
  notas_atencion?: string | null;
  atendida_por_employee_id?: Persona;
  fecha_atencion?: string | null;
  /** Why it was closed, and by whom. */
  notas?: string | null;
  cerrada_por_employee_id?: Persona;
  fecha_cierre?: string | null;
  /** The sender took it back. */
  closed_by_self?: boolean;
}

export const ESTADOS_SOS = {
  abierta: { label: 'Abierta', severity: 'danger' },
  atendiendo: { label: 'Atendiendo', severity: 'warn' },
  cerrada: { label: 'Cerrada', severity: 'success' },
} as const satisfies Record<EstadoSos, Estado>;

const TIPOS_EMERGENCIA: Readonly<Record<string, string>> = {
  asalto: 'Asalto / robo',
  asalto_robo: 'Asalto / robo',
  medica: 'Emergencia médica',
  incendio: 'Incendio',
  seguridad: 'Seguridad',
  otra: 'Otra',
};

/** The kind of emergency in words; one that isn't listed shows as it came. */
const emergenciaLabel = (tipo: string): string => (Object.hasOwn(TIPOS_EMERGENCIA, tipo) ? TIPOS_EMERGENCIA[tipo] : undefined) ?? tipo;

/** Nobody has it in charge yet. */
export const estaAbierta = ({ estado }: Pick<AlertaSos, 'estado'>): boolean => !estado || estado === 'abierta';

/** The application that the alert came from. */
export const canalDe = ({ canal_origen }: Pick<AlertaSos, 'canal_origen'>): string => (canal_origen === 'domus' ? 'Domus' : 'Velaris');

/** Who took an alert in charge or closed it; nothing when only an identifier came. */
export function actorName(persona: Persona): string {
  return capitalizePersonName(fullNameOf(persona, '')) || (recordOf(persona)?.cedula ?? '');
}

/** What an operator needs of an alert at a glance; what is missing is an empty text. */
export interface DatosAlerta {
  emisor: { nombre: string; cedula: string; cargo: string; telefono: string };
  lugar: { nombre: string; direccion: string; telefono: string };
  tipo: string;
  adminExterno: Required<{ [Field in keyof AdministradorExterno]: string }> | null;
  cuadrantePolicia: { descripcion: string; nombre_oficial: string; telefono: string }[];
}

export function datosDe(alerta: AlertaSos): DatosAlerta {
  const persona = recordOf(alerta.origen_employee_id);
  const unidad = recordOf(alerta.un_id);
  const empresa = recordOf(alerta.company_id);
  const { tipo_label, tipo_emergencia, device_info } = alerta;
  return {
    emisor: {
      nombre: capitalizePersonName(fullNameOf(persona, '')),
      cedula: persona?.cedula ?? '',
      cargo: capitalizePersonName(recordOf(persona?.cargo_id)?.nombre || persona?.cargo_texto || persona?.cargo),
      telefono: persona?.telefono || persona?.celular || '',
    },
    lugar: {
      nombre: capitalizeUnitName(unidad?.nombre || empresa?.nombre),
      direccion: unidad?.direccion || empresa?.direccion || '',
      telefono: unidad?.telefono || empresa?.telefono || '',
    },
    tipo: tipo_label || device_info?.tipo_label || emergenciaLabel(tipo_emergencia || device_info?.tipo_emergencia || ''),
    adminExterno: administradorDe(unidad?.administrador_externo),
    cuadrantePolicia: cuadranteDe(unidad?.cuadrante_policia),
  };
}

function administradorDe(adminExterno: AdministradorExterno | null | undefined): DatosAlerta['adminExterno'] {
  const { nombre, email, telefono } = adminExterno ?? {};
  if (!nombre && !email && !telefono) return null;
  return { nombre: capitalizePersonName(nombre), email: email ?? '', telefono: telefono ?? '' };
}

const cuadranteDe = (contactos: ContactoCuadrante[] | null | undefined): DatosAlerta['cuadrantePolicia'] =>
  (Array.isArray(contactos) ? contactos : [])
    .map(({ descripcion, nombre_oficial, telefono }) => ({
      descripcion: capitalizeUnitName(descripcion),
      nombre_oficial: capitalizePersonName(nombre_oficial),
      telefono: telefono ?? '',
    }))
    .filter(({ descripcion, nombre_oficial, telefono }) => descripcion || nombre_oficial || telefono);
