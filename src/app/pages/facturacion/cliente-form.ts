import type { ClienteFacturacion, ConceptoFacturacion } from './cliente-facturacion';

/** A monthly concept as it is edited: numbers as they were typed. */
export type ConceptoForm = Partial<Omit<ConceptoFacturacion, 'cantidad' | 'valor_mensual'>> & {
  cantidad?: number | string | null;
  valor_mensual?: number | string | null;
};

export type ClienteForm = Partial<Omit<ClienteFacturacion, 'dias_pago' | 'conceptos'>> & {
  dias_pago?: number | string | null;
  conceptos: ConceptoForm[];
};

export const clienteNuevo = (): ClienteForm => ({ activo: true, un_id: null, conceptos: [{ cantidad: 1 }] });
