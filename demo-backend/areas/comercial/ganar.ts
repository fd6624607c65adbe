/*
 * Turns an open opportunity into a won one and, on a second route, into a billing client as well.
 * Both routes go through one inner step that checks the request, works out the monthly concepts,
 * accepts the quotation if one was named, closes the opportunity and notes the win. The client
 * route runs its own checks before that step, because nothing here undoes a win once it is
 * written. The concepts that come back become the new client's, so the opportunity's monthly value
 * and the bill start from the same figures.
 */
import { todayInColombia } from '@core/days/colombia';
import { foldForMatch } from '@core/lists/word-filter';
import { ClienteFacturacion, ConceptoFacturacion, mensualDe } from '@pages/facturacion/cliente-facturacion';
import { GANADA } from '@pages/comercial/oportunidad';
import type { OportunidadGuardada } from '../../company/comercial';
import { nitLlano } from '../../company/nit';
import type { Area } from '../../core/area';
import { newId } from '../../core/collection';
import { Fields } from '../../core/records';
import { refuse } from '../../core/refusal';
import { readDay, readNumber, text } from '../../core/typed';
import { cambiarEstado, simularGuardada } from './cotizaciones';
import { exigirAbierta, responsableDe } from './oportunidades';

/** Winning an opportunity, and what follows from it in billing. */
export const ganarArea: Area = ({ api, auth, company, events }) => {
  const { oportunidades, cotizaciones, actividades, clientesFacturacion, unidades } = company;

  /** What the client will pay for each month: a concept for every service of the quotation that was accepted. */
  const conceptosDe = (oportunidad: OportunidadGuardada, body: Fields, fecha_inicio: string): Omit<ConceptoFacturacion, '_id'>[] => {
    // Without a quotation the contract is one concept of quantity 1, at the monthly value typed in
    // the form, which must be at least 1.
    const id = text(body['cotizacion_id']);
    if (!id) {
      const valor_mensual = readNumber(body['valor_mensual'], 'Valor mensual del contrato', { min: 1 });
      return [{ descripcion: 'Servicio de vigilancia', cantidad: 1, valor_mensual, fecha_inicio }];
    }
    const cotizacion = cotizaciones.need(id);
    // The quotation id comes from the request, so it is matched against the opportunity being won
    // before its prices are used.
    if (cotizacion.oportunidad_id !== oportunidad._id)
      throw refuse(422, 'Esa cotización es de otra oportunidad.', { code: 'bad_quotation' });
    if (cotizacion.estado === 'rechazada') throw refuse(409, 'El cliente rechazó esa cotización.', { code: 'rejected' });
    // The prices come from simulating the stored quotation, not from the request. Each item keeps
    // its unit value, and the quantity is multiplied in later.
    return simularGuardada(company, cotizacion).items.map(({ descripcion, detalle, cantidad, valor_unitario }) => ({
      descripcion: descripcion || detalle || 'Servicio de vigilancia',
      cantidad,
      valor_mensual: valor_unitario,
      fecha_inicio,
    }));
  };

  // The checks and the concepts come first and the writes after, so a missing start day or a wrong
  // quotation leaves the records as they were.
  const ganar = (id: string, body: Fields, user: Parameters<typeof responsableDe>[0]): Omit<ConceptoFacturacion, '_id'>[] => {
    const oportunidad = oportunidades.need(id);
    exigirAbierta(oportunidad);
    const fecha_inicio = readDay(body['fecha_inicio'], 'Inicio del servicio');
    if (!fecha_inicio) throw refuse(422, 'Escriba cuándo empieza el servicio.', { code: 'start_missing' });
    const conceptos = conceptosDe(oportunidad, body, fecha_inicio);
    const aceptada = cotizaciones.get(text(body['cotizacion_id']));
    // A quotation that is accepted already is left alone, so winning with it doesn't change its
    // state a second time.
    if (aceptada && aceptada.estado !== 'aceptada') cambiarEstado(company, aceptada._id, 'aceptada');
    // Each concept is rounded before it is added: 1.5 at 1,001 counts as 1,502. The user who wins
    // it becomes responsible only if nobody was.
    oportunidades.update(id, {
      etapa: GANADA,
      ganada_at: new Date().toISOString(),
      fecha_inicio,
      valor_mensual: conceptos.reduce((sum, { cantidad, valor_mensual }) => sum + Math.round(cantidad * valor_mensual), 0),
      ...(oportunidad.responsable_id ? {} : responsableDe(user)),
    });
    if (text(body['nota'])) {
      actividades.add({
        oportunidad_id: id,
        tipo: 'otra',
        fecha: new Date().toISOString(),
        asunto: 'Ganada',
        resultado: text(body['nota']),
        realizada: true,
        ...responsableDe(user),
      });
    }
    return conceptos;
  };

  /** A renewal: who is billed for a site already would get two bills a month. */
  const exigirClienteNuevo = ({ empresa, nit }: OportunidadGuardada, un_id: string | undefined): void => {
    const esElMismo = (cliente: ClienteFacturacion): boolean =>
      nitLlano(nit) && nitLlano(cliente.nit)
        ? nitLlano(nit) === nitLlano(cliente.nit)
        : foldForMatch(empresa) === foldForMatch(cliente.nombre);
    // Only active clients count. Two NITs decide when both are written, otherwise the folded names
    // do. A different unit lets the same company in again, but only if both sides name one: a
    // client without a unit blocks all units.
    const otro = clientesFacturacion.find(
      (cliente) => cliente.activo && esElMismo(cliente) && (!un_id || !cliente.un_id || cliente.un_id === un_id),
    );
    if (!otro) return;
    throw refuse(
      409,
      `${otro.nombre} ya es cliente: cambie sus conceptos en «Facturación», y aquí márquela como ganada sin crear el cliente.`,
      { code: 'client_exists' },
    );
  };

  api.post('/comercial/oportunidades/:id/ganar', 'comercial.update', ({ params, body, user }) => {
    ganar(params.id, body, user);
    events.emit('comercial:changed');
  });
  api.post('/comercial/oportunidades/:id/ganar-cliente', 'comercial.update', ({ params, body, user }) => {
    if (!auth.allows(user, 'facturacion.update'))
      throw refuse(403, 'El cliente de Facturación lo crea quien tenga permiso de Facturación.');
    const unidad = text(body['un_id']) ? unidades.need(text(body['un_id'])) : undefined;
    // These checks must stand before the call to ganar: a refusal after it would leave a won
    // opportunity without its client.
    const oportunidad = oportunidades.need(params.id);
    exigirAbierta(oportunidad);
    exigirClienteNuevo(oportunidad, unidad?._id);
    const conceptos = ganar(params.id, body, user).map((concepto) => ({ _id: newId(), ...concepto }));
    const { empresa, nit, direccion, ciudad, contactos } = oportunidad;
    // The first contact becomes the billing contact; with an empty list the three contact fields
    // stay undefined.
    const [contacto] = contactos;
    const cliente = clientesFacturacion.add({
      nombre: empresa,
      nit,
      direccion,
      ciudad,
      activo: true,
      conceptos,
      un_id: unidad?._id ?? null,
      un_nombre: unidad?.nombre ?? null,
      contacto_nombre: contacto?.nombre,
      contacto_telefono: contacto?.telefono,
      contacto_correo: contacto?.correo,
    });
    events.emit('comercial:changed');
    events.emit('facturacion:changed');
    return { cliente: cliente.nombre, mensual: mensualDe(cliente, todayInColombia()) };
  });
};
