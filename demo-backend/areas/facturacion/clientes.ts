/*
 * Sets up the routes for the clients that are billed by giving the general collectionRoutes what
 * is particular to them: who sees a client, which fields are computed, and what is checked before
 * saving and removing. The check also returns the record to be saved, with its name trimmed to
 * text and its concepts read from the typed rows by leerConcepto. One refusal there or in a row
 * stops the whole save.
 */
import { todayInColombia } from '@core/days/colombia';
import { counted } from '@core/names/words';
import { ClienteFacturacion, ConceptoFacturacion, mensualDe } from '@pages/facturacion/cliente-facturacion';
import type { Area } from '../../core/area';
import { collectionRoutes, newId } from '../../core/collection';
import { Fields, isRecord } from '../../core/records';
import { refuse } from '../../core/refusal';
import { seesAll } from '../../core/scope';
import { readDay, readNumber, readOptional, text } from '../../core/typed';
import { veCliente } from './visibles';

/** A concept as it was typed. A row in which nothing was written is none. */
function leerConcepto(fila: Fields): ConceptoFacturacion[] {
  const descripcion = text(fila['descripcion']);
  const valor = fila['valor_mensual'];
  // Only description and value decide whether a row is blank: one with just a quantity or dates is
  // dropped without a word. A value of 0 counts as written, so without a description it is
  // refused.
  if (!descripcion && (valor === null || valor === undefined || valor === '')) return [];
  if (!descripcion) throw refuse(422, 'Escriba qué se cobra en cada concepto.', { code: 'concept_missing' });
  const fecha_inicio = readDay(fila['fecha_inicio'], `${descripcion}, desde`);
  const fecha_fin = readDay(fila['fecha_fin'], `${descripcion}, hasta`);
  // Either day may be missing, and both may be the same.
  if (fecha_inicio && fecha_fin && fecha_fin < fecha_inicio) {
    throw refuse(422, `${descripcion}: termina antes de empezar.`, { code: 'bad_days' });
  }
  // An id that was sent is kept, so the concept remains the same one through an edit; a row
  // without it becomes a new concept.
  return [
    {
      _id: text(fila['_id']) || newId(),
      descripcion,
      fecha_inicio,
      fecha_fin,
      cantidad: readNumber(fila['cantidad'], `${descripcion}, cantidad`),
      // A discount is a concept with a minus.
      valor_mensual: readNumber(valor, `${descripcion}, valor mensual`, { min: -Infinity }),
    },
  ];
}

/** Who is billed. Anyone signed in may pick one; what they pay is for those who read billing. */
export const clientesArea: Area = (demo) => {
  const { company } = demo;
  const { cargosFacturacion, clientesFacturacion, facturas, unidades } = company;
  collectionRoutes<ClienteFacturacion>(demo, {
    path: '/facturacion/clientes',
    records: clientesFacturacion,
    search: ['nombre', 'nit'],
    ignored: ['todos'],
    sort: 'nombre',
    read: 'facturacion.read',
    write: 'facturacion.update',
    events: ['facturacion:changed'],
    visible: (cliente, user) => veCliente(user, cliente, company),
    defaults: () => ({ activo: true, conceptos: [] }),
    computed: {
      // Concepts can have a first and a last day, so the amount is worked out for today.
      mensual: (cliente) => mensualDe(cliente, todayInColombia()),
      un_nombre: ({ un_id }) => unidades.get(un_id ?? '')?.nombre ?? null,
    },
    pickerFields: ['nombre', 'nit', 'direccion', 'ciudad', 'un_id', 'contacto_nombre', 'contacto_telefono', 'contacto_correo', 'activo'],
    check: (next, stored, user) => {
      if (!text(next.nombre)) throw refuse(422, 'Escriba la razón social.', { code: 'name_missing' });
      if (!next.un_id && !seesAll(user)) throw refuse(422, 'Escoja la unidad de negocio del cliente.', { code: 'unit_missing' });
      if (next.un_id && !unidades.get(next.un_id)) throw refuse(422, 'Esa unidad de negocio ya no existe.', { code: 'bad_unit' });
      // Only charges in no document count; one that is in a draft has its factura_id already and
      // holds nobody back.
      const abiertos = cargosFacturacion.filter(({ cliente_id, factura_id }) => cliente_id === next._id && !factura_id).length;
      // The monthly generation passes over inactive clients, so their pending charges would be
      // left lying. Only the switch from active to inactive is stopped; a client who is inactive
      // already can still be edited.
      if (stored?.activo && !next.activo && abiertos) {
        const cuales = counted(abiertos, 'cobro adicional pendiente', 'cobros adicionales pendientes');
        throw refuse(409, `El cliente tiene ${cuales}: cóbrelos o bórrelos antes de dejarlo inactivo.`, { code: 'open_charges' });
      }
      // Taken as unknown because a request can send anything: what isn't an array becomes an empty
      // list.
      const conceptos: unknown = next.conceptos;
      return {
        ...next,
        nombre: text(next.nombre),
        dias_pago: readOptional(next.dias_pago, 'Plazo de pago propio', { max: 365 }),
        conceptos: Array.isArray(conceptos) ? conceptos.filter(isRecord).flatMap(leerConcepto) : [],
      };
    },
    checkRemoval: ({ _id }) => {
      // Drafts and annulled documents count as well.
      if (facturas.find(({ cliente_id }) => cliente_id === _id)) {
        throw refuse(409, 'El cliente tiene documentos: déjelo inactivo.', { code: 'has_documents' });
      }
    },
  });
};
