import type { CentroCosto } from '@company/catalogos';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { todayInColombia } from '@core/days/colombia';
import { dayDmy, instantOf } from '@core/days/days';
import { Ref } from '@core/names/references';
import type { Estado, Opcion } from '@core/names/words';

export type EstadoArma = 'disponible' | 'asignada' | 'baja';
export type TipoPermiso = 'tenencia' | 'porte' | 'no_aplica';
/** The armoury of its cost centre, or a client's site. */
export type UbicacionArma = 'armerillo' | 'un';

/** A document of a weapon or of a return, as these records keep it. */
export interface ArchivoSubido {
  url: string;
  nombre: string;
  mime: string;
}

/** A weapon, or another piece of defensive equipment. */
export interface Arma {
  _id: string;
  clase: string;
  marca: string;
  /** Unique in the inventory. */
  serie: string;
  calibre?: string | null;
  /** Rounds in its magazine. */
  capacidad_carga?: number | null;
  tipo_permiso: TipoPermiso;
  numero_permiso?: string | null;
  vencimiento?: string | null;
  ubicacion_tipo: UbicacionArma;
  /** Decides who sees the weapon. */
  ubicacion_centro_costo_id: Ref<CentroCosto>;
  ubicacion_centro_costo?: string | null;
  ubicacion_un_id?: Ref<UnidadNegocio>;
  notas?: string | null;
  fotos?: string[];
  archivos?: ArchivoSubido[];
  adjuntos_permiso?: string[];
  estado: EstadoArma;
  created_at?: string;
  updated_at?: string;
}

export interface ArmaKpis {
  total?: number;
  disponibles?: number;
  asignadas?: number;
  por_vencer_60d?: number;
  vencidas?: number;
}

interface ClaseArma extends Opcion {
  icon: string;
  deFuego: boolean;
}

/** In the order of every picker. */
export const ARMA_CLASES: readonly ClaseArma[] = [
  { value: 'revolver', label: 'Revólver', icon: 'pi-bullseye', deFuego: true },
  { value: 'pistola', label: 'Pistola', icon: 'pi-bullseye', deFuego: true },
  { value: 'escopeta', label: 'Escopeta', icon: 'pi-bullseye', deFuego: true },
  { value: 'subametralladora', label: 'Subametralladora', icon: 'pi-bullseye', deFuego: true },
  { value: 'fusil', label: 'Fusil/Carabina', icon: 'pi-bullseye', deFuego: true },
  { value: 'traumatica', label: 'Traumática', icon: 'pi-bullseye', deFuego: false },
  { value: 'gas_pimienta', label: 'Gas pimienta', icon: 'pi-cloud', deFuego: false },
  { value: 'tonfa', label: 'Tonfa / Bolillo', icon: 'pi-pause', deFuego: false },
  { value: 'baston_tactico', label: 'Bastón táctico', icon: 'pi-pause', deFuego: false },
  { value: 'taser', label: 'Taser', icon: 'pi-bolt', deFuego: false },
  { value: 'machete', label: 'Machete', icon: 'pi-shopping-bag', deFuego: false },
  { value: 'peinilla', label: 'Peinilla', icon: 'pi-shopping-bag', deFuego: false },
  { value: 'garrote', label: 'Garrote', icon: 'pi-pause', deFuego: false },
  { value: 'esposas', label: 'Esposas', icon: 'pi-link', deFuego: false },
  { value: 'linterna_tactica', label: 'Linterna táctica', icon: 'pi-bolt', deFuego: false },
];

/** What a magazine of each class holds, as far as it has one. */
export const CAPACIDAD_POR_CLASE: Readonly<Partial<Record<string, number>>> = {
  pistola: 15,
  revolver: 6,
  escopeta: 5,
  subametralladora: 30,
  fusil: 30,
  traumatica: 5,
};

/** A class that the table lacks shows as it came. */
export const claseLabel = (clase: string | null | undefined): string =>
  ARMA_CLASES.find(({ value }) => value === clase)?.label ?? clase ?? '';

export const TIPOS_PERMISO: Readonly<Record<TipoPermiso, string>> = { tenencia: 'Tenencia', porte: 'Porte', no_aplica: 'No aplica' };

const ESTADOS_ARMA = {
  disponible: { label: 'Disponible', severity: 'success' },
  asignada: { label: 'Asignada', severity: 'info' },
  baja: { label: 'Baja', severity: 'secondary' },
} as const satisfies Record<EstadoArma, Estado>;

export const estadoArma = (estado: string): Estado =>
  (ESTADOS_ARMA as Readonly<Partial<Record<string, Estado>>>)[estado] ?? ESTADOS_ARMA.baja;

const DAY = 86_400_000;
const SOON_DAYS = 60;

/** na: no date · crit: expired · warn: expires soon */
export type EstadoVencimiento = 'na' | 'crit' | 'warn' | 'ok';

/** Whole days are counted downwards from the instant that is stored, so a permit is red on its last day. */
export function vencimientoEstado(vencimiento: unknown, now = Date.now()): EstadoVencimiento {
  const end = instantOf(vencimiento);
  if (!end) return 'na';
  const days = Math.floor((end.getTime() - now) / DAY);
  if (days < 0) return 'crit';
  return days < SOON_DAYS ? 'warn' : 'ok';
}

/** The last day of a permit, as it is in Colombia, wherever the browser stands. */
export function diaPermiso(vencimiento: string | null | undefined): string | null {
  if (vencimiento?.length === 10) return vencimiento;
  const end = instantOf(vencimiento);
  return end && todayInColombia(end.getTime());
}

export interface AvisoPermiso {
  estado: 'crit' | 'warn';
  texto: string;
}

/** What to know about a weapon's permit before the weapon changes hands. */
export function avisoPermiso(arma: Pick<Partial<Arma>, 'tipo_permiso' | 'vencimiento'> | null | undefined): AvisoPermiso | null {
  const estado = vencimientoEstado(arma?.vencimiento);
  if (!arma || arma.tipo_permiso === 'no_aplica' || (estado !== 'crit' && estado !== 'warn')) return null;
  const day = dayDmy(diaPermiso(arma.vencimiento));
  return { estado, texto: `${estado === 'crit' ? 'Permiso vencido el' : 'Permiso vence el'} ${day}` };
}
