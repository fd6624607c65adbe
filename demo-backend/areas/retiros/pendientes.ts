/*
 * Gathers the reasons against closing a termination as sentences ready to show. It reads the
 * clearance, the weapons, the payroll deductions and the payment date and changes nothing; an
 * empty list means that nothing is open.
 */
import { idOf } from '@core/names/references';
import { pesos } from '@core/names/words';
import { claseLabel } from '@pages/armamento/arma';
import { TIPOS_DESCUENTO } from '@pages/liquidacion-nomina/entradas';
import type { Company } from '../../company/company';
import { saldoDe } from '../../company/liquidacion';
import type { RetiroGuardado } from '../../company/retiros';

/** What speaks against closing: open lines of the clearance, and what other areas know, whatever these lines say. */
export function pendientesDe(company: Company, { employee_id, paz_y_salvo, pago_fecha }: RetiroGuardado): string[] {
  const { actasArmas, armas, descuentosNomina } = company;
  // A weapon does not name its holder. It points to a handover act, and the employee must be among
  // those who received it; an act that is not found counts as no.
  const recibio = (entrega?: string | null): boolean =>
    !!actasArmas.get(entrega ?? '')?.recibe_employees.some((persona) => idOf(persona) === employee_id);
  // Deductions without a balance drop out, be it null or 0.
  return [
    ...paz_y_salvo.filter(({ estado }) => estado === 'pendiente').map(({ item }) => item),
    ...armas
      .filter(({ estado, entrega_id }) => estado === 'asignada' && recibio(entrega_id))
      .map(({ clase, marca, serie }) => `Arma a su cargo: ${claseLabel(clase)} ${marca}, serie ${serie}`),
    ...descuentosNomina
      .filter((descuento) => descuento.employee_id === employee_id && !!saldoDe(descuento))
      .map((descuento) => `${descuento.descripcion || TIPOS_DESCUENTO[descuento.tipo]}: debe ${pesos(saldoDe(descuento) ?? 0)}`),
    ...(pago_fecha ? [] : ['Pago de la liquidación']),
  ];
}
