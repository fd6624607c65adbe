/*
 * Turns an asset's record into the values of its form and back into the body that is saved.
 * Defaults are filled in on the way to the form, and the owner's details are dropped on the way
 * back unless a third party owns the asset. A stored record can take the same round trip, which
 * gives it the same shape as what the form sends. The check before saving and the text about the
 * next maintenance work on the form's values alone.
 */
import { instantOf } from '@core/days/days';
import { idOf } from '@core/names/references';
import type { MedioTecnologico } from '../medio-tecnologico';

/* What the asset's form holds, and what becomes of it in the record. */

export interface CamposMedio {
  un_id: string | null;
  ubicacion: string;
  sistema: string | null;
  tipo_elemento: string | null;
  codigo: string;
  marca: string;
  modelo: string;
  serial: string;
  propiedad: string;
  propietario_nombre: string;
  propietario_doc_tipo: string | null;
  propietario_doc_numero: string;
  fecha_instalacion: string | null;
  garantia_hasta: string | null;
  estado: string;
  mantenimiento_intervalo_dias: number | null;
  observaciones: string;
}

/**
 * The default site counts only for a new asset; an existing one keeps its own, even if that is
 * empty.
 */
export const camposDe = (medio: MedioTecnologico | null, unIdPorDefecto: string | null = null): CamposMedio => ({
  un_id: medio ? idOf(medio.un_id) : unIdPorDefecto,
  ubicacion: medio?.ubicacion || '',
  sistema: medio?.sistema ?? null,
  tipo_elemento: medio?.tipo_elemento ?? null,
  codigo: medio?.codigo || '',
  marca: medio?.marca || '',
  modelo: medio?.modelo || '',
  serial: medio?.serial || '',
  propiedad: medio?.propiedad || 'propio',
  propietario_nombre: medio?.propietario_nombre || '',
  propietario_doc_tipo: medio?.propietario_doc_tipo || null,
  propietario_doc_numero: medio?.propietario_doc_numero || '',
  fecha_instalacion: medio?.fecha_instalacion || null,
  garantia_hasta: medio?.garantia_hasta || null,
  estado: medio?.estado || 'operativo',
  mantenimiento_intervalo_dias: medio?.mantenimiento_intervalo_dias || 0,
  observaciones: medio?.observaciones || '',
});

/** What is missing, or nothing. */
export function validar({ un_id, sistema, tipo_elemento, propiedad, propietario_nombre }: CamposMedio): string {
  // Only the first thing missing is told, in this order.
  if (!un_id) return 'Falta elegir la sede.';
  if (!sistema) return 'Falta elegir el sistema.';
  if (!tipo_elemento) return 'Falta elegir el elemento.';
  // A name of blanks is no name.
  const sinDueno = propiedad === 'tercero' && !propietario_nombre.trim();
  return sinDueno ? 'Si el equipo es de un tercero, hay que decir de quién es.' : '';
}

/** Of the company's own equipment there is no other owner, whatever was typed before. */
export const cuerpoDe = (campos: CamposMedio, fotos: readonly string[]): Partial<MedioTecnologico> => ({
  ...campos,
  sistema: campos.sistema ?? '',
  tipo_elemento: campos.tipo_elemento ?? '',
  ...(campos.propiedad !== 'tercero' && { propietario_nombre: '', propietario_doc_tipo: null, propietario_doc_numero: '' }),
  fotos: fotos.map((url) => ({ url })),
});

export const fotosDe = (medio: MedioTecnologico | null): string[] => (medio?.fotos ?? []).map(({ url }) => url);
/**
 * With the same defaults on both sides, a field that was never stored doesn't look like a change.
 */
export const cuerpoGuardado = (medio: MedioTecnologico): Partial<MedioTecnologico> => cuerpoDe(camposDe(medio), fotosDe(medio));

/** "Próximo: 5/3/2026.", counted from the last maintenance, the installation or today. */
export function proximoTexto(intervalo: number | null, ultimo: string | null | undefined, instalacion: string | null): string {
  // Zero, the form's default, means no interval, just as null does.
  if (!intervalo) return '';
  const base = instantOf(ultimo) ?? instantOf(instalacion) ?? new Date();
  // Days beyond the month roll over: 25/1/2026 and 30 days give day 55 of January, which is
  // 24/2/2026.
  const proximo = new Date(base.getFullYear(), base.getMonth(), base.getDate() + intervalo);
  return `Próximo: ${proximo.getDate()}/${proximo.getMonth() + 1}/${proximo.getFullYear()}.`;
}
