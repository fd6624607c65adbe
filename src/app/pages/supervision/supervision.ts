import type { Cargo } from '@company/catalogos';
import type { Empleado } from '@company/empleado';
import type { ClaveMedio, UnidadNegocio } from '@company/unidad-negocio';
import { recordOf, Ref } from '@core/names/references';
import { personaName } from '@shared/casos/caso';

/** What was looked at: the guard, the technical means, or both. */
export type TipoSupervision = 'personal' | 'medios' | 'hibrida';

/** The checklist of a post, in the order shown. */
const CHECKLIST_PUESTO = {
  esta_guarda: 'Estado del guarda',
  esta_puesto: 'Estado del puesto',
  presen_per: 'Presentación personal',
  sol_elem_puesto: 'Solicitud elementos del puesto',
  medios_com: 'Medios de comunicación',
  minutas_vir: 'Minutas virtuales',
  val_consignas: 'Validación consignas',
  novedades: 'Novedades reportadas',
  arma: 'Arma asignada',
  supervision_salud: 'Salud del personal',
} as const;

export type ClaveChecklist = keyof typeof CHECKLIST_PUESTO;

interface MedioRevisado {
  activo?: boolean;
  obs?: string | null;
  fotos?: string[];
}

type Tamizaje = Partial<Record<'temp' | 'contsinto' | 'enfbase' | 'm60' | 'ult48h' | 'contprucovid', string | number | null>>;

type Respuestas = Partial<Record<ClaveChecklist | `${ClaveChecklist}_foto_url`, string | null>> & {
  /* Of the health screening, in older records. */
  [Clave in keyof Tamizaje as `c19_${Clave}`]?: Tamizaje[Clave];
};

/** A post inspected during a visit. Its answers stand beside the other fields, each with a picture of its own. */
export interface PuestoInspeccionado extends Respuestas {
  puesto?: string | null;
  fecha?: string | null;
  un_dir?: string | null;
  tipo_supervision?: TipoSupervision | null;
  /* Who was on duty, as written down on the spot. */
  supervisado_nombres?: string | null;
  supervisado_apellidos?: string | null;
  supervisado_avatar_url?: string | null;
  supervisado_cargo?: string | null;
  supervisado_foto_url?: string | null;
  guarda_employee_id?: Ref<Partial<Empleado> & { cargo_id?: Ref<Cargo> }>;
  guarda_legacy_hint?: { nombre?: string | null; tipo?: string | null } | null;
  guarda?: string | null;
  guarda_tipo?: string | null;
  novedades_descripcion?: string | null;
  novedades_fotos?: string[];
  novedades_videos?: string[];
  obs?: string | null;
  obs_audio_url?: string | null;
  obs_audio_duracion_seg?: number | null;
  medios_tecnologicos?: (Partial<Record<ClaveMedio, MedioRevisado>> & { otros?: (MedioRevisado & { nombre?: string | null })[] }) | null;
  arma_serial?: string | null;
  arma_municion?: 'si' | 'no' | null;
  arma_municion_cantidad?: number | null;
  saldo_avantel?: string | number | null;
  covid?: Tamizaje | null;
  foto_url?: string | null;
  archivos?: { url: string }[];
  /* Only the workbook of the visits tells these. */
  nombre?: string | null;
  guarda_nombre?: string | null;
  empleado_nombre?: string | null;
  cedula?: string | null;
  observacion?: string | null;
  observaciones?: string | null;
}

/** A supervisor's visit to a site. */
export interface Supervision {
  _id: string;
  fecha: string;
  un_id?: Ref<UnidadNegocio>;
  supervisor_employee_id?: Ref<Partial<Empleado>>;
  created_by?: Ref<Partial<Pick<Empleado, 'nombres' | 'apellidos'>>>;
  puestos_inspeccionados?: PuestoInspeccionado[] | null;
  superv_novedades_descripcion?: string | null;
  superv_novedades?: string | null;
  observaciones?: string | null;
  audio_url?: string | null;
  audio_duracion_seg?: number | null;
  gps?: { lat: number; lng: number; accuracy?: number } | null;
  fotos_urls?: string[];
  videos_urls?: string[];
  hallazgos?: { key: ClaveChecklist; cumple?: boolean | null; observacion?: string | null }[];
  /* Older records carry names in place of references. */
  un_nombre_legacy?: string | null;
  supervisor_nombre_legacy?: string | null;
  supervisor_legacy_hint?: { nombre?: string | null } | null;
  tipo?: string | null;
  estado?: string | null;
}

/** How a post did in a point of its checklist: complied, didn't, or an answer that says neither. */
export type Cumplimiento = 'cumple' | 'nocumple' | 'otro';

export const checklistKeys = Object.keys(CHECKLIST_PUESTO) as ClaveChecklist[];

export const chkLabel = (key: string): string => (Object.hasOwn(CHECKLIST_PUESTO, key) ? CHECKLIST_PUESTO[key as ClaveChecklist] : key);

const SIN_MEDIOS = /\b(sin\s*medio|ninguno|ninguna|n\/a|no\s*aplica|no\s*tiene)\b/;

/** An answer of the checklist as text: some forms of the app send numbers or flags. */
export const respuestaDe = (answer: unknown): string =>
  typeof answer === 'string' || typeof answer === 'number' || typeof answer === 'boolean' ? String(answer).trim() : '';

export function chkStatus(key: ClaveChecklist, answer: unknown): Cumplimiento {
  const text = respuestaDe(answer).toLowerCase();
  if (!text) return 'otro';
  switch (key) {
    case 'arma':
    case 'supervision_salud':
      return 'cumple';
    case 'medios_com':
      return SIN_MEDIOS.test(text) ? 'nocumple' : 'cumple';
    case 'novedades':
      return text === 'no' ? 'cumple' : text === 'si' ? 'nocumple' : 'otro';
    default:
      return text === 'cumple' ? 'cumple' : text === 'no cumple' || text === 'no_cumple' ? 'nocumple' : 'otro';
  }
}

/** In the order of the lists: a badge there, a longer word in the detail. */
export const TIPOS_SUPERVISION = {
  personal: { badge: 'Personal', label: 'Personal humano', icon: 'pi-user', colores: 'bg-[#10B981]/15 text-[#047857] dark:text-[#6ee7b7]' },
  medios: {
    badge: 'Medios',
    label: 'Medios tecnológicos',
    icon: 'pi-server',
    colores: 'bg-[#3b82f6]/15 text-[#1d4ed8] dark:text-[#93c5fd]',
  },
  hibrida: {
    badge: 'Híbrida',
    label: 'Híbrida',
    icon: 'pi-sitemap',
    colores: 'bg-[#0F2A5C]/15 text-[#0F2A5C] dark:bg-[#93c5fd]/15 dark:text-[#bfdbfe]',
  },
} as const satisfies Record<TipoSupervision, { badge: string; label: string; icon: string; colores: string }>;

/** A type that nobody knows is shown and counted as "personal". */
export const tipoSupervision = ({ tipo_supervision }: Pick<PuestoInspeccionado, 'tipo_supervision'>): TipoSupervision =>
  tipo_supervision && Object.hasOwn(TIPOS_SUPERVISION, tipo_supervision) ? tipo_supervision : 'personal';

/** Whether a guard was looked at: such posts show person and checklist. An unknown type shows neither. */
export const miraPersona = ({ tipo_supervision }: Pick<PuestoInspeccionado, 'tipo_supervision'>): boolean =>
  ['personal', 'hibrida'].includes(tipo_supervision || 'personal');

/** How many posts of each type a visit has. */
export function tiposEnSupervision({
  puestos_inspeccionados: puestos,
}: Pick<Supervision, 'puestos_inspeccionados'>): { tipo: TipoSupervision; count: number }[] {
  const tipos = (puestos ?? []).map(tipoSupervision);
  return (Object.keys(TIPOS_SUPERVISION) as TipoSupervision[])
    .map((tipo) => ({ tipo, count: tipos.filter((other) => other === tipo).length }))
    .filter(({ count }) => count);
}

export const supervisorName = ({ supervisor_employee_id, created_by, supervisor_legacy_hint }: Partial<Supervision>): string =>
  personaName([supervisor_employee_id, created_by], supervisor_legacy_hint) || '—';

/** Who was on duty, as far as the record tells. */
export const guardaName = (puesto: PuestoInspeccionado): string =>
  personaName(
    [{ nombres: puesto.supervisado_nombres, apellidos: puesto.supervisado_apellidos }, puesto.guarda_employee_id],
    puesto.guarda_legacy_hint,
  ) ||
  (puesto.guarda ?? '');

export function supervisadoCargo({ supervisado_cargo, guarda_employee_id }: PuestoInspeccionado): string {
  const guarda = recordOf(guarda_employee_id);
  return supervisado_cargo || recordOf(guarda?.cargo_id)?.nombre || guarda?.cargo_texto || '';
}

/** A post reports something only when it also says what. */
export const supervisionTieneNovedad = ({ puestos_inspeccionados }: Pick<Supervision, 'puestos_inspeccionados'>): boolean =>
  !!puestos_inspeccionados?.some(({ novedades, novedades_descripcion }) => novedades === 'si' && !!novedades_descripcion?.trim());
