import { dayParts } from '@core/days/days';

export interface Cumpleanos {
  _id: string;
  nombres?: string | null;
  apellidos?: string | null;
  cedula?: string | null;
  cargo?: string | null;
  centro_costo?: string | null;
  /** A calendar day. */
  fecha_nacimiento?: string | null;
  foto_url?: string | null;
}

/** Days until somebody's next birthday, and the age that it brings. Whoever has no birth date comes last. */
export interface ProximoCumpleanos {
  dias: number;
  edad: number;
}

/** A birthday on 29 February falls on 1 March in the other years. */
export function bday(fecha_nacimiento: string | null | undefined, hoy = new Date()): ProximoCumpleanos {
  const [year, month, day] = dayParts(fecha_nacimiento) ?? [];
  if (!year || !month || !day) return { dias: 9999, edad: 0 };
  const today = new Date(hoy.getFullYear(), hoy.getMonth(), hoy.getDate());
  const en = (one: number): Date => new Date(one, month - 1, day);
  const next = en(today.getFullYear()) < today ? en(today.getFullYear() + 1) : en(today.getFullYear());
  return { dias: Math.round((next.getTime() - today.getTime()) / 86_400_000), edad: next.getFullYear() - year };
}
