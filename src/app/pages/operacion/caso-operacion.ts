import { instantOf } from '@core/days/days';
import { nowInColombia } from '@core/days/colombia';
import { Estado, estadoDe, Opcion, opcionesDe } from '@core/names/words';

/*
 * What the control room follows under a number: a case has a deadline, a history and an end. The backend opens some
 * by itself, for serious shift reports, incidents and findings in checklists.
 */

export type EstadoCasoOperacion = 'abierto' | 'en_gestion' | 'cerrado';
export type SeveridadCaso = 'baja' | 'media' | 'alta' | 'critica';
export type OrigenCaso = 'novedad' | 'incidencia' | 'formulario' | 'ronda' | 'manual';

/** One entry of the history. */
export interface AccionCaso {
  _id: string;
  /** "creado" and "cierre" are marked; there are others. */
  tipo: string;
  at: string;
  por: string;
  texto?: string | null;
  adjuntos?: string[];
}

export interface CierreCaso {
  at: string;
  por: string;
  texto?: string | null;
  causa?: string | null;
  cliente_informado?: boolean;
}

export interface CasoOperacion {
  _id: string;
  numero: string;
  titulo: string;
  descripcion?: string | null;
  origen: OrigenCaso;
  un_id?: string | null;
  un_nombre?: string | null;
  categoria?: string | null;
  severidad: SeveridadCaso;
  responsable_id?: string | null;
  responsable_nombre?: string | null;
  plazo?: string | null;
  vencido?: boolean;
  estado: EstadoCasoOperacion;
  created_at: string;
  created_by_nombre?: string | null;
  /** Oldest first. */
  acciones?: AccionCaso[];
  cierre?: CierreCaso | null;
}

/** The record behind a case: a checklist's answer, or whatever was reported from the field. */
export interface RegistroOrigen {
  formulario_nombre?: string | null;
  at?: string | null;
  autor?: string | null;
  alertas?: string[];
  fecha?: string | null;
  reportante_legacy_hint?: { nombre?: string | null } | null;
  estado?: string | null;
  descripcion?: string | null;
  fotos?: string[];
}

export interface DetalleCaso {
  item: CasoOperacion;
  origen?: RegistroOrigen | null;
}

/** Categories of the cases and causes of their end, as the settings have them. */
export interface CatalogosOperacion {
  categorias?: string[];
  causas?: string[];
}

/** A site as the board's selects know it. */
export interface Puesto {
  _id: string;
  nombre: string;
}

/** What is changed while a case is worked on. */
export interface GestionCaso {
  responsable_id: string | null;
  plazo: string | null;
  severidad: SeveridadCaso;
  categoria: string | null;
}

const ESTADOS_CASO_OPERACION = {
  abierto: { label: 'Abierto', severity: 'warn' },
  en_gestion: { label: 'En gestión', severity: 'info' },
  cerrado: { label: 'Cerrado', severity: 'success' },
} as const satisfies Record<EstadoCasoOperacion, Estado>;

/** The list's choices: two of them stand for several states. */
export const FILTRO_ESTADOS: readonly Opcion[] = [
  { label: 'Abiertos y en gestión', value: 'activos' },
  { label: 'Abiertos', value: 'abierto' },
  { label: 'En gestión', value: 'en_gestion' },
  { label: 'Cerrados', value: 'cerrado' },
  { label: 'Todos', value: '' },
];

const ORIGENES_CASO = {
  novedad: 'Novedad',
  incidencia: 'Incidencia',
  formulario: 'Formulario',
  ronda: 'Ronda',
  manual: 'Manual',
} as const satisfies Record<OrigenCaso, string>;

export const SEVERIDADES_CASO = {
  baja: { label: 'Baja', severity: 'secondary' },
  media: { label: 'Media', severity: 'info' },
  alta: { label: 'Alta', severity: 'warn' },
  critica: { label: 'Crítica', severity: 'danger' },
} as const satisfies Record<SeveridadCaso, Estado>;

export const SEVERIDADES = opcionesDe(SEVERIDADES_CASO);
export const ORIGENES = opcionesDe(ORIGENES_CASO);

export const origenLabel = (origen: string): string =>
  Object.hasOwn(ORIGENES_CASO, origen) ? ORIGENES_CASO[origen as OrigenCaso] : origen;

export const estadoCaso = (estado: string): Estado => estadoDe(ESTADOS_CASO_OPERACION, estado);

/** The tag says the code, as the operators do on the radio. */
export const severidadCaso = (severidad: string): Estado => ({ ...estadoDe(SEVERIDADES_CASO, severidad), label: severidad });

/** 2026-03-05 14:07 in Colombia, for spreadsheets; the empty text without a moment. */
export function fechaHoraTexto(value: string | null | undefined): string {
  const instant = instantOf(value);
  return instant ? nowInColombia(instant.getTime()).replace('T', ' ') : '';
}

/** Whether it ended by its deadline; nothing while it is open. Without a deadline it didn't. */
export function cerradoATiempo({ cierre, plazo }: Pick<CasoOperacion, 'cierre' | 'plazo'>): boolean | null {
  if (!cierre?.at) return null;
  return !!plazo && Date.parse(cierre.at) <= Date.parse(plazo);
}

export function gestionDe({ responsable_id, plazo, severidad, categoria }: CasoOperacion): GestionCaso {
  return {
    responsable_id: responsable_id ?? null,
    plazo: instantOf(plazo)?.toISOString() ?? null,
    severidad,
    categoria: categoria ?? null,
  };
}

/** An emptied deadline is no change: it stays as it was. */
export const conPlazo = (gestion: GestionCaso, stored: GestionCaso): GestionCaso => ({ ...gestion, plazo: gestion.plazo ?? stored.plazo });

/** Whether a note and its photos stand in the history by now, among the entries that weren't read before. */
export function estaAnotado(
  { acciones }: Pick<CasoOperacion, 'acciones'>,
  nota: { texto: string; adjuntos: readonly string[] },
  leidas: readonly AccionCaso[] = [],
): boolean {
  const texto = nota.texto.trim();
  if (!texto && !nota.adjuntos.length) return true;
  return (acciones ?? [])
    .filter(({ _id }) => !leidas.some((leida) => leida._id === _id))
    .some((accion) => (accion.texto ?? '').startsWith(texto) && nota.adjuntos.every((url) => accion.adjuntos?.includes(url)));
}
