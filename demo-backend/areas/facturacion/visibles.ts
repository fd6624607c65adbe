/*
 * Decides which clients and billing documents a user can reach. Everything rests on `veCliente`:
 * lists leave out what it rejects, and single lookups throw. A document has no rule of its own, so
 * it is visible exactly when its client is.
 */
import type { ClienteFacturacion } from '@pages/facturacion/cliente-facturacion';
import type { FacturaGuardada } from '../../company/cobros';
import type { Company } from '../../company/company';
import type { SignedIn } from '../../core/auth';
import { notFound } from '../../core/refusal';
import { seesAll, seesCentreCalled } from '../../core/scope';

/** Whoever works for some cost centres finds the clients of their sites, and whatever belongs to them. */
export function veCliente(user: SignedIn, cliente: Pick<ClienteFacturacion, 'un_id'> | undefined, company: Company): boolean {
  if (seesAll(user)) return true;
  // The client's unit leads to the work centre that is compared with the user's. When no unit is
  // found, only those who see everything get the client.
  const unidad = company.unidades.get(cliente?.un_id ?? '');
  return !!unidad && seesCentreCalled(user, unidad.ciudad_centro_trabajo, company);
}

export const clientesDe = (user: SignedIn, company: Company): ClienteFacturacion[] =>
  company.clientesFacturacion.filter((cliente) => veCliente(user, cliente, company));

export function clienteDe(user: SignedIn, id: string, company: Company): ClienteFacturacion {
  const cliente = company.clientesFacturacion.need(id);
  // A client out of the user's reach is answered as not found, which does not reveal that it
  // exists.
  if (!veCliente(user, cliente, company)) throw notFound();
  return cliente;
}

export function facturaDe(user: SignedIn, id: string, company: Company): FacturaGuardada {
  const factura = company.facturas.need(id);
  // Called only for its throw; the client it returns is not needed.
  clienteDe(user, factura.cliente_id, company);
  return factura;
}

/** The documents that someone may read, each with its client. */
export function facturasDe(user: SignedIn, company: Company): (readonly [FacturaGuardada, ClienteFacturacion])[] {
  // The map is built once, so each document costs one lookup. Documents whose client is not in it
  // drop out through the empty array.
  const clientes = new Map(clientesDe(user, company).map((cliente) => [cliente._id, cliente]));
  return company.facturas.all().flatMap((factura) => {
    const cliente = clientes.get(factura.cliente_id);
    return cliente ? [[factura, cliente] as const] : [];
  });
}
