import type { Parentesco } from '@company/catalogos';
import type { Genero } from '@company/empleado';
import { Ref } from '@core/names/references';

export interface FamiliarEmpleado {
  _id: string;
  nombre?: string | null;
  /** The name in older records. */
  nombres?: string | null;
  parentesco_id?: Ref<Parentesco>;
  /** The kinship's word, written together with its identifier. */
  parentesco?: string | null;
  genero?: Genero | null;
  fecha_nacimiento?: string | null;
  telefono?: string | null;
  ocupacion?: string | null;
}

const YEAR_MS = 365.25 * 86_400_000;

/** Whole years since the birth, or nothing without a date. */
export function ageFromBirth(fecha: string | null | undefined, now = Date.now()): number | null {
  const birth = fecha ? Date.parse(fecha) : NaN;
  return Number.isNaN(birth) ? null : Math.floor((now - birth) / YEAR_MS);
}

/** The kinship of a child that is entered by its sex alone. */
export function parentescoDeHijo(genero: Genero | null | undefined, parentescos: readonly Parentesco[]): Parentesco | undefined {
  const bySlug = (slug: string): Parentesco | undefined => parentescos.find((parentesco) => parentesco.slug === slug);
  if (genero === 'femenino') return bySlug('hija');
  return genero === 'masculino' ? bySlug('hijo') : (bySlug('otro') ?? bySlug('hijo'));
}
