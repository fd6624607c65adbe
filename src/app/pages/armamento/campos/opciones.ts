import type { Empleado } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import { initialsOf } from '@core/names/initials';
import { fullNameOf, recordOf } from '@core/names/references';
import { avisoPermiso, claseLabel } from '../arma';
import type { Arma, AvisoPermiso } from '../arma';

/* How people and weapons stand in the lists to choose from. */

export interface PersonaOpcion {
  _id: string;
  cedula: string;
  foto_url: string | null;
  nombre_completo: string;
  cargo: string;
  ini: string;
}

export interface ArmaOpcion {
  _id: string;
  serie: string;
  /** Class and make. */
  resto: string;
  /** Serial, class and make: what the weapon is called wherever it is chosen. */
  display: string;
  aviso: AvisoPermiso | null;
  /** In what a search looks: also in the notice about the permit. */
  buscar: string;
}

export function personaOpcion(persona: Empleado): PersonaOpcion {
  const { _id, cedula, foto_url, nombres, apellidos, cargo_id, cargo_texto } = persona;
  return {
    _id,
    cedula: cedula || '',
    foto_url: foto_url || null,
    nombre_completo: capitalizePersonName(fullNameOf(persona, '')) || cedula || '—',
    cargo: capitalizePersonName(recordOf(cargo_id)?.nombre || cargo_texto) || 'Sin cargo',
    ini: initialsOf([nombres, apellidos], ''),
  };
}

/** Of whoever got the weapons, the record of delivery has the name alone. */
export const soloNombre = (persona: Empleado): PersonaOpcion => ({ ...personaOpcion(persona), cargo: '' });

export function armaOpcion(arma: Partial<Arma> & { _id: string }): ArmaOpcion {
  const { _id, serie = '', clase, marca } = arma;
  const resto = [claseLabel(clase) || 'Arma', marca].filter(Boolean).join(' · ');
  const display = [serie, resto].filter(Boolean).join(' · ');
  const aviso = avisoPermiso(arma);
  return { _id, serie, resto, display, aviso, buscar: aviso ? `${display} ${aviso.texto}` : display };
}

/** Each record once, the first of its kind. */
export function sinRepetir<Item extends { _id?: string | null }>(...lists: readonly (readonly Item[])[]): Item[] {
  const all = new Map<string, Item>();
  for (const item of lists.flat()) if (item._id && !all.has(item._id)) all.set(item._id, item);
  return [...all.values()];
}

export type Municion = Readonly<Record<string, number | null>>;

/** Of the chosen weapons alone; where nothing stands, what belongs to the weapon. */
export const municionDe = (ids: readonly string[], municion: Municion, propia: (id: string) => number | null | undefined): Municion =>
  Object.fromEntries(ids.map((id) => [id, municion[id] ?? propia(id) ?? 0]));
