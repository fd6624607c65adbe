import { CentroCosto, Ciudad } from '@company/catalogos';
import type { CampoTalla } from '@company/catalogos';
import type { DocTipo, EstadoCivil, Genero } from '@company/empleado';
import { instantOf } from '@core/days/days';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf, recordOf, Ref } from '@core/names/references';
import { Estado } from '@core/names/words';
import type { DatosDelPortal } from './datos-del-portal';

export type EstadoCandidato = 'creado' | 'en_progreso' | 'enviado' | 'aprobado' | 'rechazado';

/** What staff write when they register somebody, and correct later. */
export interface DatosBasicos {
  doc_tipo: DocTipo;
  cedula: string;
  nombres: string;
  apellidos: string;
  /** Here go the link to the portal and the temporary password. */
  email: string;
  telefono_inicial: string;
  /** Decides who sees the candidate. */
  centro_costo_id: Ref<CentroCosto>;
  genero: Genero | null;
}

/** A user of this console, as far as the record names who did something. */
export interface Actor {
  _id?: string;
  nombres?: string | null;
  apellidos?: string | null;
}

export interface EntradaCandidato {
  titulo?: string | null;
  fecha?: string | null;
  contenido?: string | null;
  autor_nombre?: string | null;
}

/** Somebody who may be hired: registered by staff, or by the company's messaging line ("bot"). The rest comes from the portal. */
export interface Candidato extends Partial<DatosBasicos>, DatosDelPortal, Partial<Record<CampoTalla, string | null>> {
  _id: string;
  estado: EstadoCandidato;
  origen?: string | null;
  created_at?: string;
  created_by?: Ref<Actor>;
  updated_at?: string;
  fecha_envio?: string | null;
  fecha_reapertura?: string | null;
  veces_reabierto?: number;
  reabierto_por?: Ref<Actor>;
  fecha_decision?: string | null;
  decidido_por?: Ref<Actor>;
  decision_motivo?: string | null;
  /** Whom the candidate has become. */
  employee_id?: Ref<{ _id?: string; id?: string }>;
  historial?: EntradaCandidato[];

  foto_url?: string | null;
  ciudad_id?: Ref<Ciudad>;
  ciudad_texto?: string | null;
  /** Branches where the person would also work. */
  centros_costo_interes?: Ref<CentroCosto>[];
  fecha_nacimiento?: string | null;
  ciudad_nacimiento_id?: Ref<Ciudad>;
  ciudad_nacimiento_texto?: string | null;
  doc_fecha_exp?: string | null;
  doc_ciudad_exp_id?: Ref<Ciudad>;
  doc_ciudad_exp_texto?: string | null;
  estado_civil?: EstadoCivil | null;
  tipo_sangre?: string | null;
  direccion?: string | null;
  barrio?: string | null;
  telefono?: string | null;
  celular?: string | null;
}

/** What was moved into the employee's file, by kind. */
export interface Migrado {
  familia: number;
  estudios: number;
  referencias: number;
  documentos: number;
}

export const ESTADOS_CANDIDATO = {
  creado: { label: 'Creado', severity: 'secondary' },
  en_progreso: { label: 'En progreso', severity: 'warn' },
  enviado: { label: 'Enviado', severity: 'info' },
  aprobado: { label: 'Aprobado', severity: 'success' },
  rechazado: { label: 'Rechazado', severity: 'danger' },
} as const satisfies Record<EstadoCandidato, Estado>;

/** Document types: as the form offers them, as the list shortens them, and as the detail writes them. */
export const DOCUMENTOS_CANDIDATO = {
  cc: { label: 'Cédula de Ciudadanía', enLista: 'CC', enDetalle: 'Cédula de ciudadanía' },
  ti: { label: 'Tarjeta de Identidad', enLista: 'TI', enDetalle: 'Tarjeta de identidad' },
  ce: { label: 'Cédula de Extranjería', enLista: 'CE', enDetalle: 'Cédula de extranjería' },
  ppt: { label: 'PPT', enLista: 'PPT', enDetalle: 'PPT' },
  nuip: { label: 'NUIP', enLista: 'NUIP', enDetalle: 'NUIP' },
  pasaporte: { label: 'Pasaporte', enLista: 'PAS', enDetalle: 'Pasaporte' },
} as const satisfies Record<DocTipo, { label: string; enLista: string; enDetalle: string }>;

/** The document type in the list, where a missing one is a "CC", or in the detail. */
export function documentoDe(tipo: string | null | undefined, donde: 'enLista' | 'enDetalle'): string {
  if (!tipo) return donde === 'enLista' ? DOCUMENTOS_CANDIDATO.cc.enLista : '';
  return Object.hasOwn(DOCUMENTOS_CANDIDATO, tipo) ? DOCUMENTOS_CANDIDATO[tipo as DocTipo][donde] : tipo.toLocaleUpperCase('es-CO');
}

type Accion = 'editar' | 'reenviar' | 'reabrir' | 'aprobar' | 'rechazar' | 'vincular' | 'eliminar';

/** What each state allows. The backend holds to the same table. */
const PERMITE: Readonly<Record<EstadoCandidato, readonly Accion[]>> = {
  creado: ['editar', 'reenviar', 'vincular', 'eliminar'],
  en_progreso: ['editar', 'reenviar', 'rechazar', 'vincular', 'eliminar'],
  enviado: ['editar', 'reabrir', 'aprobar', 'rechazar', 'vincular', 'eliminar'],
  aprobado: [],
  rechazado: ['reabrir', 'eliminar'],
};

/** Of a record in a state that nobody knows, nothing is offered but to delete it. */
export function permite(estado: string, accion: Accion): boolean {
  return Object.hasOwn(PERMITE, estado) ? PERMITE[estado as EstadoCandidato].includes(accion) : accion === 'eliminar';
}

export const nombreCandidato = ({ nombres, apellidos }: Actor): string =>
  capitalizePersonName([nombres, apellidos].filter(Boolean).join(' '));

/** Who did something; empty when nobody did, or only an identifier came. */
const nombreDelActor = (actor: Ref<Actor>): string => nombreCandidato(recordOf(actor) ?? {});

/** "Cali, Valle del Cauca", from the catalogue or as it was typed. */
export function ciudadDeResidencia({ ciudad_id, ciudad_texto }: Candidato): string {
  const { municipio, departamento } = recordOf(ciudad_id) ?? {};
  if (!municipio) return capitalizePersonName(ciudad_texto);
  return [municipio, departamento].filter(Boolean).map(capitalizePersonName).join(', ');
}

/** A place of the detail: the catalogue's, else the text, else nothing. */
export function ciudadEscrita(ciudad: Ref<Ciudad>, texto: string | null | undefined): string {
  const { municipio, departamento } = recordOf(ciudad) ?? {};
  return [municipio, departamento].filter(Boolean).join(', ') || texto || '';
}

/** The other branches where the person would work, by name. */
export function otrasSucursales({ centros_costo_interes, centro_costo_id }: Candidato): string[] {
  return (centros_costo_interes ?? [])
    .filter((centro) => idOf(centro) !== idOf(centro_costo_id))
    .flatMap((centro) => recordOf(centro)?.label || []);
}

export interface Hito {
  label: string;
  fecha: string | null | undefined;
  por: string;
  /** How often it happened, when more than once. */
  veces?: number;
}

const EDITADO_MS = 60_000;

/** What has happened to a candidate so far, as its row tells it. */
export function hitosDe(candidato: Candidato): Hito[] {
  const { estado, created_at, updated_at, fecha_envio, fecha_reapertura, fecha_decision, veces_reabierto = 0 } = candidato;
  const [creado, editado] = [instantOf(created_at), instantOf(updated_at)];
  const hitos: Hito[] = [{ label: 'Creado', fecha: created_at, por: nombreDelActor(candidato.created_by) }];
  if (estado === 'en_progreso' && creado && editado && editado.getTime() - creado.getTime() > EDITADO_MS) {
    hitos.push({ label: 'Última edición', fecha: updated_at, por: '' });
  }
  if (fecha_envio) hitos.push({ label: 'Enviado', fecha: fecha_envio, por: '' });
  if (fecha_reapertura) {
    const veces = veces_reabierto > 1 ? veces_reabierto : undefined;
    hitos.push({ label: 'Reabierto', fecha: fecha_reapertura, por: nombreDelActor(candidato.reabierto_por), veces });
  }
  if (fecha_decision) {
    const label = estado === 'aprobado' ? 'Aprobado' : 'Rechazado';
    hitos.push({ label, fecha: fecha_decision, por: nombreDelActor(candidato.decidido_por) });
  }
  return hitos;
}
