/*
 * Describes the references an employee can give and strips from one of them what belongs to
 * another type, by looking up each key in a single table of owners.
 */
import type { Parentesco } from '@company/catalogos';
import { Ref } from '@core/names/references';

export type TipoReferencia = 'personal' | 'familiar' | 'comercial';

export const TIPOS_REFERENCIA = {
  personal: 'Personal',
  familiar: 'Familiar',
  comercial: 'Comercial',
} as const satisfies Record<TipoReferencia, string>;

export interface ReferenciaEmpleado {
  _id: string;
  tipo: TipoReferencia;
  /** Of a commercial reference: the contact person. */
  nombre?: string | null;
  empresa?: string | null;
  cargo?: string | null;
  parentesco_id?: Ref<Parentesco>;
  relacion?: string | null;
  anios_conocido?: number | null;
  celular: string;
  telefono?: string | null;
  email?: string | null;
  notas?: string | null;
  doc_url?: string | null;
}

const ONLY_OF: Partial<Record<keyof ReferenciaEmpleado, TipoReferencia>> = {
  empresa: 'comercial',
  cargo: 'comercial',
  parentesco_id: 'familiar',
  anios_conocido: 'personal',
};

/** Without the fields that belong to the other types. */
export function referenciaDeSuTipo<Referencia extends Partial<ReferenciaEmpleado>>(referencia: Referencia): Referencia {
  const own = Object.entries(referencia).filter(([field]) => {
    const type = ONLY_OF[field as keyof ReferenciaEmpleado];
    // A key that isn't in the table, such as celular, is kept whatever the type. With tipo
    // 'familiar', parentesco_id stays while empresa, cargo and anios_conocido go; without a tipo,
    // all four go.
    return !type || type === referencia.tipo;
  });
  return Object.fromEntries(own) as Referencia;
}
