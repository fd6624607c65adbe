import type { UnidadNegocio } from '@company/unidad-negocio';
import { idOf, Ref } from '@core/names/references';

/** One thing that a client pays for every month. */
export interface ConceptoFacturacion {
  /** Lasts as long as the concept: by it a price is found again. */
  _id: string;
  descripcion: string;
  cantidad: number;
  /** Pesos for each one and month. */
  valor_mensual: number;
  /** First and last day of the service (YYYY-MM-DD), where it has them. */
  fecha_inicio?: string | null;
  fecha_fin?: string | null;
}

/** Who is billed, and for what. */
export interface ClienteFacturacion {
  _id: string;
  created_at?: string;
  /** Legal name. */
  nombre: string;
  nit?: string | null;
  direccion?: string | null;
  ciudad?: string | null;
  un_id?: UnidadNegocio['_id'] | null;
  un_nombre?: string | null;
  contacto_nombre?: string | null;
  contacto_telefono?: string | null;
  contacto_correo?: string | null;
  /** Days to pay, where they aren't the general ones. */
  dias_pago?: number | null;
  activo: boolean;
  conceptos: ConceptoFacturacion[];
  /** What its concepts in force come to in a month. */
  mensual?: number;
}

/** As it comes: without a list where it has no concepts, and with its site as a record or just by its identifier. */
export type ClienteRecibido = Omit<ClienteFacturacion, 'un_id' | 'conceptos'> & {
  un_id?: Ref<Pick<UnidadNegocio, '_id'>>;
  conceptos?: ConceptoFacturacion[] | null;
};

export const clienteDe = (cliente: ClienteRecibido): ClienteFacturacion => ({
  ...cliente,
  un_id: idOf(cliente.un_id),
  conceptos: cliente.conceptos ?? [],
});

/** Whether a concept is, or will be, billed after a day (YYYY-MM-DD). */
export const estaVigente = ({ fecha_fin }: ConceptoFacturacion, hoy: string): boolean => !fecha_fin || fecha_fin >= hoy;

/** What a client pays for a month as it is today; where no service has begun yet, as it is when the first one does. */
export function mensualDe({ conceptos }: Pick<ClienteFacturacion, 'conceptos'>, hoy: string): number {
  const quedan = conceptos.filter((concepto) => estaVigente(concepto, hoy));
  const [primero = ''] = quedan.map(({ fecha_inicio }) => fecha_inicio ?? '').sort();
  const dia = primero > hoy ? primero : hoy;
  return quedan
    .filter((concepto) => (concepto.fecha_inicio ?? '') <= dia && estaVigente(concepto, dia))
    .reduce((sum, { cantidad, valor_mensual }) => sum + cantidad * valor_mensual, 0);
}
