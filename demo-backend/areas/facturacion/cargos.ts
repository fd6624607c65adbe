/*
 * Keeps the extra services charged to a client: lists, adds, corrects and deletes them. A charge
 * is pending as long as it has no factura_id, which the documents set when they take it in and
 * clear when they let it go. Changing or deleting one first goes through pendiente, which checks
 * the client against the user and refuses what is already billed. Each successful change emits
 * facturacion:changed.
 */
import { TIPOS_COBRO, TipoCobro } from '@pages/facturacion/cobro-adicional';
import { CargoGuardado, totalDe } from '../../company/cobros';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import type { Fields } from '../../core/records';
import { refuse } from '../../core/refusal';
import { sum } from '../../core/sum';
import { readDay, readNumber, text } from '../../core/typed';
import { clienteDe, clientesDe } from './visibles';

/** A month as YYYY-MM, or nothing. */
export function readMonth(value: unknown, what: string): string | null {
  // Months stay text with two digits for the month, so they can be compared as they are: '2031-03'
  // < '2031-04'. A blank gives null and the caller decides whether that will do; '2031-13' is
  // refused.
  const month = text(value);
  if (!month) return null;
  if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(month)) throw refuse(422, `${what}: el mes no es válido.`, { code: 'bad_month' });
  return month;
}

/** Services beyond the monthly ones. */
export const cargosArea: Area = ({ api, company, events }) => {
  const { cargosFacturacion, clientesFacturacion, facturas } = company;
  const changed = (): void => {
    events.emit('facturacion:changed');
  };
  const leer = (body: Fields): Omit<CargoGuardado, '_id' | 'cliente_id'> => {
    const tipo = text(body['tipo']);
    // Object.hasOwn rather than in, so that inherited names such as toString don't pass for a
    // type.
    if (!Object.hasOwn(TIPOS_COBRO, tipo)) throw refuse(422, 'Escoja el tipo de servicio.', { code: 'bad_type' });
    const fecha = readDay(body['fecha'], 'Fecha del servicio');
    if (!fecha) throw refuse(422, 'Escriba la fecha del servicio.', { code: 'day_missing' });
    // The unit value may be negative, the quantity must be at least 0.01. Without a month of its
    // own the charge goes to that of its date: 2031-03-04 gives 2031-03.
    return {
      tipo: tipo as TipoCobro,
      fecha,
      descripcion: text(body['descripcion']),
      cantidad: readNumber(body['cantidad'], 'Cantidad', { min: 0.01 }),
      valor_unitario: readNumber(body['valor_unitario'], 'Valor unitario', { min: -Infinity }),
      periodo: readMonth(body['periodo'], 'Se cobra en el mes') ?? fecha.slice(0, 7),
    };
  };
  const pendiente = (user: SignedIn, id: string): CargoGuardado => {
    const cargo = cargosFacturacion.need(id);
    // Called only for its check that this user may reach the client; the result isn't needed.
    clienteDe(user, cargo.cliente_id, company);
    if (cargo.factura_id) throw refuse(409, 'Este cobro ya está en un documento y no se puede cambiar.', { code: 'billed' });
    return cargo;
  };

  api.get('/facturacion/cargos', 'facturacion.read', ({ query, user }) => {
    const visibles = new Set(clientesDe(user, company).map(({ _id }) => _id));
    const suyos = cargosFacturacion.filter(
      ({ cliente_id }) => visibles.has(cliente_id) && (!query['cliente_id'] || query['cliente_id'] === cliente_id),
    );
    // Count and sum are taken from here, before estado is applied, so they stay the same whichever
    // state is listed. A cliente_id does narrow them.
    const pendientes = suyos.filter(({ factura_id }) => !factura_id);
    const { estado } = query;
    const items = (estado === 'pendiente' ? pendientes : suyos)
      .filter(({ factura_id }) => estado !== 'cobrado' || !!factura_id)
      .sort((a, b) => b.fecha.localeCompare(a.fecha))
      .map((cargo) => {
        const cliente = clientesFacturacion.get(cargo.cliente_id);
        const factura = facturas.get(cargo.factura_id ?? '');
        return {
          ...cargo,
          total: totalDe(cargo),
          cliente_id: cliente && { _id: cliente._id, nombre: cliente.nombre },
          factura_id: factura && { _id: factura._id, numero: factura.numero, periodo: factura.periodo },
        };
      });
    return { items, pendientes: pendientes.length, valor_pendiente: sum(pendientes, totalDe) };
  });
  api.post('/facturacion/cargos', 'facturacion.update', ({ body, user }) => {
    const id = text(body['cliente_id']);
    if (!id) throw refuse(422, 'Escoja el cliente.', { code: 'client_missing' });
    const { _id: cliente_id } = clienteDe(user, id, company);
    const item = cargosFacturacion.add({ ...leer(body), cliente_id });
    changed();
    return { item };
  });
  api.put('/facturacion/cargos/:id', 'facturacion.update', ({ params, body, user }) => {
    const { _id } = pendiente(user, params.id);
    // leer gives every field anew, so a field missing from the body doesn't keep its old value.
    // The client isn't among them: a charge stays with the one it was added for.
    const item = cargosFacturacion.update(_id, leer(body));
    // Whoever took it out of a draft did so to correct it: the next generation bills it again.
    for (const { _id: factura, quitadas } of facturas.filter((una) => una.quitadas.includes(_id))) {
      facturas.update(factura, { quitadas: quitadas.filter((origen) => origen !== _id) });
    }
    changed();
    return { item };
  });
  api.delete('/facturacion/cargos/:id', 'facturacion.update', ({ params, user }) => {
    // A charge that is in a document has to be released first, by taking it out of the draft or
    // annulling the document.
    cargosFacturacion.remove(pendiente(user, params.id)._id);
    changed();
  });
};
