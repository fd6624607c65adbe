import { toIsoDay } from '@core/days/days';
import { same, withChanges } from '@core/forms/save-whole';
import { idOf } from '@core/names/references';
import type { Pqrs } from './pqrs';

/* What staff file and change at the desk, as plain functions. */

/** A PQRS that came by phone, letter or in person. */
export interface NuevaPqrs {
  tipo: string;
  relacion: string;
  origen: string;
  area?: string | null;
  nombre?: string;
  documento?: string;
  correo?: string;
  telefono?: string;
  empresa?: string;
  lugar?: string;
  fecha_hecho?: string | null;
  responder_por: string;
  tema?: string;
  descripcion?: string;
  reserva: boolean;
  centro_costo_id?: string | null;
}

export const NUEVA_PQRS: NuevaPqrs = {
  tipo: 'queja',
  relacion: 'cliente',
  origen: 'telefono',
  responder_por: 'correo',
  reserva: false,
};

const CORREO = /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/;

interface Alcance {
  todo: boolean;
  sinCc: boolean;
}

/** What keeps it from being filed. */
export function faltaEnNueva(form: NuevaPqrs, centro: string | null, { todo, sinCc }: Alcance): [string, string?] | null {
  const correo = form.correo?.trim();
  if (!form.nombre?.trim() || !form.descripcion?.trim()) return ['Escriba el nombre y la descripción'];
  if (correo && !CORREO.test(correo)) return ['Revise el correo: no parece una dirección válida'];
  if (todo || centro) return null;
  return sinCc
    ? ['Su usuario no tiene centros de costo asignados', 'Pida a Sistemas que se los asigne para poder radicar.']
    : ['Escoja el centro de costo de la PQRS'];
}

/** As it is sent: nothing that wasn't filled in. */
export type CuerpoPqrs = Pick<NuevaPqrs, 'tipo' | 'relacion' | 'origen' | 'responder_por' | 'reserva'> &
  Partial<Record<Exclude<keyof NuevaPqrs, 'reserva'>, string>>;

export function cuerpoDeNueva(form: NuevaPqrs, centro: string | null): CuerpoPqrs {
  const names = ['area', 'tema', 'documento', 'correo', 'telefono', 'empresa', 'lugar'] as const;
  const filled = names.flatMap((name) => (form[name] ? [[name, form[name].trim()] as const] : []));
  return {
    tipo: form.tipo,
    relacion: form.relacion,
    origen: form.origen,
    nombre: form.nombre?.trim(),
    descripcion: form.descripcion?.trim(),
    responder_por: form.responder_por,
    reserva: form.reserva,
    ...Object.fromEntries(filled),
    ...(centro ? { centro_costo_id: centro } : {}),
    ...(form.fecha_hecho ? { fecha_hecho: toIsoDay(form.fecha_hecho) } : {}),
  };
}

const HORA_MS = 3_600_000;

/** Filed by a try whose answer got lost. */
export const esLaEnviada = ({ tipo, descripcion, created_at }: Pqrs, enviada: CuerpoPqrs): boolean =>
  Math.abs(Date.now() - Date.parse(created_at)) < HORA_MS && tipo === enviada.tipo && descripcion.trim() === enviada.descripcion;

/** What was corrected since can be changed in one that is filed. */
export function admiteCambio(enviada: CuerpoPqrs, ahora: CuerpoPqrs): boolean {
  const fijo = ({ area: _, tema: __, centro_costo_id: ___, ...resto }: CuerpoPqrs): object => resto;
  return same(fijo(enviada), fijo(ahora));
}

/** What can be changed in an open one. */
export interface EdicionPqrs {
  area: string;
  estado: string;
  tema: string;
  respuesta: string;
  centro_costo_id: string | null;
}

export const edicionDe = (pqrs: Pqrs): EdicionPqrs => ({
  area: pqrs.area,
  estado: pqrs.estado,
  tema: pqrs.tema ?? '',
  respuesta: pqrs.respuesta ?? '',
  centro_costo_id: idOf(pqrs.centro_costo_id),
});

/**
 * The body of a save. Area and subject travel every time: what wasn't changed here goes as it is stored by now, so
 * that a late answer doesn't take the case back from whom a colleague gave it to. Blanks alone are no answer: they
 * would mark the case as answered.
 */
export function cambiosDe(abierta: Pqrs, editada: EdicionPqrs, guardada: Pqrs): Partial<EdicionPqrs> {
  const [before, now] = [edicionDe(abierta), edicionDe(guardada)];
  const changed = (name: keyof EdicionPqrs): boolean => (editada[name] ?? '').trim() !== (before[name] ?? '').trim();
  return {
    area: changed('area') ? editada.area : now.area,
    tema: changed('tema') ? editada.tema : now.tema,
    ...(changed('respuesta') ? { respuesta: editada.respuesta.trim() && editada.respuesta } : {}),
    ...(changed('estado') ? { estado: editada.estado } : {}),
    ...(changed('centro_costo_id') ? { centro_costo_id: editada.centro_costo_id } : {}),
  };
}

/** A colleague has answered since this one was opened, and what was typed here would take the place of that answer. */
export function pisaRespuesta(abierta: Pqrs, editada: EdicionPqrs, guardada: Pqrs): boolean {
  const [before, typed, now] = [abierta, editada, guardada].map(({ respuesta }) => respuesta?.trim() ?? '');
  return !!now && now !== before && typed !== before && typed !== now;
}

/** The form over the record as it is stored by now: what was changed here stays. */
export const edicionAlDia = (abierta: Pqrs, editada: EdicionPqrs, guardada: Pqrs): EdicionPqrs =>
  withChanges(edicionDe(guardada), edicionDe(abierta), editada);
