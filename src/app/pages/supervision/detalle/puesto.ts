/*
 * Turns the record of an inspected post into the lists, counts and texts that its card needs. The
 * functions keep no state and accept missing or null fields, for which they give an empty list, a
 * zero or a text such as "Sin dato". mediosActivos serves twice: for the list of equipment and,
 * through puestoPhotos, for the pictures in the viewer.
 */
import type { ClaveMedio } from '@company/unidad-negocio';
import { checklistKeys, chkStatus, ClaveChecklist, PuestoInspeccionado, respuestaDe, Supervision } from '../supervision';

/* What the card of an inspected post shows, worked out of its record. */

const MEDIOS = {
  drones: { label: 'Drones', icon: 'pi-send' },
  domotica: { label: 'Domótica', icon: 'pi-home' },
  alarmas: { label: 'Alarmas', icon: 'pi-bell' },
  camaras: { label: 'Cámaras', icon: 'pi-video' },
  control_acceso: { label: 'Control de acceso', icon: 'pi-id-card' },
} as const satisfies Record<ClaveMedio, { label: string; icon: string }>;

export interface MedioActivo {
  label: string;
  icon: string;
  obs: string;
  fotos: string[];
}

/**
 * Drops null, undefined and empty URLs and keeps the order of the rest, duplicates included. The
 * cast is needed because testing with !! does not narrow the element type.
 */
const presentes = (urls: readonly (string | null | undefined)[] | null | undefined): string[] =>
  (urls ?? []).filter((url) => !!url) as string[];

/**
 * Known equipment comes first, in the order of MEDIOS, and needs activo; what the supervisor added
 * by hand follows and needs a name that is not blank.
 */
export function mediosActivos({ medios_tecnologicos: medios }: PuestoInspeccionado): MedioActivo[] {
  const fijos = Object.entries(MEDIOS).flatMap(([clave, medio]) => {
    const revisado = medios?.[clave as ClaveMedio];
    return revisado?.activo ? [{ ...medio, obs: revisado.obs ?? '', fotos: presentes(revisado.fotos) }] : [];
  });
  const otros = (medios?.otros ?? []).flatMap(({ nombre, obs, fotos }) =>
    nombre?.trim() ? [{ label: nombre, icon: 'pi-plus-circle', obs: obs ?? '', fotos: presentes(fotos) }] : [],
  );
  return [...fijos, ...otros];
}

/**
 * The order here is the order in the viewer. A checklist picture whose key is missing would not be
 * found by PuestoCard.ver, which then opens the first one.
 */
const CON_EVIDENCIA: readonly ClaveChecklist[] = [
  'presen_per',
  'esta_puesto',
  'esta_guarda',
  'val_consignas',
  'minutas_vir',
  'sol_elem_puesto',
];

/** All pictures of a post, through which the viewer leads from any of them. */
export const puestoPhotos = (puesto: PuestoInspeccionado): string[] =>
  presentes([
    puesto.supervisado_foto_url,
    puesto.foto_url,
    ...CON_EVIDENCIA.map((key) => puesto[`${key}_foto_url`]),
    ...(puesto.novedades_fotos ?? []),
    ...mediosActivos(puesto).flatMap(({ fotos }) => fotos),
    ...(puesto.archivos ?? []).map(({ url }) => url),
  ]);

/** Those that belong to no other block. */
export const puestoExtraPhotos = ({ foto_url, supervisado_foto_url, archivos }: PuestoInspeccionado): string[] =>
  presentes([foto_url === supervisado_foto_url ? null : foto_url, ...(archivos ?? []).map(({ url }) => url)]);

/**
 * Counts the questions that respuestaDe finds answered, while checklistDone counts those rated
 * cumple: four that comply and two that do not give 6 and 4.
 */
export const checklistTotal = (puesto: PuestoInspeccionado): number => checklistKeys.filter((key) => respuestaDe(puesto[key])).length;
export const checklistDone = (puesto: PuestoInspeccionado): number =>
  checklistKeys.filter((key) => chkStatus(key, puesto[key]) === 'cumple').length;

export function municion({ arma_municion, arma_municion_cantidad: cantidad }: PuestoInspeccionado): string {
  // Compared with null and undefined rather than tested for truth, so a recorded 0 reads "0
  // unidades" instead of falling through to the answers below.
  if (cantidad !== null && cantidad !== undefined) return `${cantidad} unidades`;
  if (arma_municion === 'si') return 'Sí (cantidad no registrada)';
  return arma_municion === 'no' ? 'Sin munición' : 'Sin dato';
}

const TAMIZAJE = {
  contsinto: '⚠ Síntomas',
  enfbase: '🩺 Enfermedad base',
  m60: '👴 Mayor de 60',
  ult48h: '⏱ Síntomas en 48h',
  contprucovid: '🧪 Contacto positivo',
} as const;

/** What the health screening found; older records keep its answers beside the other fields. */
export function tamizajeDe({ covid, ...puesto }: PuestoInspeccionado): string[] {
  // The newer covid block goes first; an empty value there falls back to the c19_ field.
  const temp = covid?.temp || puesto.c19_temp;
  // Just the answer 'si' makes a finding. With covid.m60 empty and c19_m60 'si' the text for m60
  // appears; with covid.m60 'no' it does not, since that answer already decides.
  const hallazgos = Object.entries(TAMIZAJE).flatMap(([key, text]) => {
    const clave = key as keyof typeof TAMIZAJE;
    return (covid?.[clave] || puesto[`c19_${clave}`]) === 'si' ? [text] : [];
  });
  return [...(temp ? [`🌡️ Temperatura: ${temp}`] : []), ...hallazgos];
}

/** Videos of a visit to one post are its own; otherwise nobody knows which post they show. */
export function videosDe({ videos_urls, puestos_inspeccionados }: Supervision): { videosInSitu: string[]; videosSinPuesto: string[] } {
  // Exactly one post takes the videos. With two posts, or with none recorded, they all go to
  // videosSinPuesto.
  const videos = presentes(videos_urls);
  return puestos_inspeccionados?.length === 1
    ? { videosInSitu: videos, videosSinPuesto: [] }
    : { videosInSitu: [], videosSinPuesto: videos };
}
