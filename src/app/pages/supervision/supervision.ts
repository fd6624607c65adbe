import { Ref } from '@core/names/references';
import type { Cargo } from '@pages/configuracion/catalogos';
import type { Empleado } from '@pages/empleados/empleado';
import type { ClaveMedio, UnidadNegocio } from '@pages/unidades-negocio/unidad-negocio';

/** What was looked at: the guard, the technical means, or both. */
export type TipoSupervision = 'personal' | 'medios' | 'hibrida';

/** The checklist of a post, in the order shown. */
export const CHECKLIST_PUESTO = {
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

type Respuestas = Partial<Record<ClaveChecklist | `${ClaveChecklist}_foto_url`, string | null>>;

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
  medios_tecnologicos?: (Partial<Record<ClaveMedio, MedioRevisado>> & { otros?: (MedioRevisado & { nombre: string })[] }) | null;
  arma_serial?: string | null;
  arma_municion?: 'si' | 'no' | null;
  arma_municion_cantidad?: number | null;
  saldo_avantel?: string | number | null;
  covid?: Tamizaje | null;
  foto_url?: string | null;
  archivos?: { url: string }[];
}

/** A supervisor's visit to a site. */
export interface Supervision {
  _id: string;
  fecha: string;
  un_id?: Ref<UnidadNegocio>;
  supervisor_employee_id?: Ref<Partial<Empleado>>;
  created_by?: Ref<Partial<Pick<Empleado, 'nombres' | 'apellidos'>>>;
  puestos_inspeccionados?: PuestoInspeccionado[];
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
