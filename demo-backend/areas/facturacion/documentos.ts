/*
 * Takes billing documents through their life: generated for a month or typed by hand, corrected as
 * drafts, issued with a number, and annulled. Having a numero is what separates an issued document
 * from a draft, and lines can be rewritten only before that. A line's origen names what it was
 * made from, and a charge points back with factura_id; generar, guardar and soltar keep both sides
 * in step. What was taken out by hand stays in quitadas, so that the next generation leaves it
 * out.
 */
import { todayInColombia } from '@core/days/colombia';
import { capitalizeUnitName } from '@core/names/capitalize';
import { groupedNumber, pesos } from '@core/names/words';
import type { ClienteFacturacion } from '@pages/facturacion/cliente-facturacion';
import type { DocumentoFacturacion, FilaDocumento } from '@pages/facturacion/documento-facturacion';
import {
  CargoGuardado,
  corregidos,
  Cuentas,
  cuentasDe,
  esDelMes,
  FacturaGuardada,
  Linea,
  lineaDeCargo,
  lineasDelMes,
  refrescar,
  totalDe,
  vencimientoDe,
} from '../../company/cobros';
import { nombreDe } from '../../company/comercial';
import type { Company } from '../../company/company';
import type { Area } from '../../core/area';
import { newId } from '../../core/collection';
import { Fields, isRecord } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { readNumber, text } from '../../core/typed';
import { readMonth } from './cargos';
import { documentoPdf } from './impresos';
import { reglasDe, tomarNumero } from './reglas';
import { clienteDe, clientesDe, facturaDe, facturasDe } from './visibles';

/* In a document's history. */
const CERRADA = 'Unidad cerrada';
const RETIRADO = 'Concepto retirado';

/**
 * State and days overdue change with the calendar, so they are worked out at each reading. The
 * rules passed are the current ones, also for a document issued under others, which it carries in
 * emitida_con.
 */
export const cuentasHoy = (factura: FacturaGuardada, company: Company): Cuentas => cuentasDe(factura, reglasDe(company), todayInColombia());

/**
 * An annulled document keeps its number, so anulada has to be tested first, or the user would be
 * told that it was issued.
 */
function exigirBorrador({ numero, anulada }: FacturaGuardada): void {
  if (anulada) throw refuse(409, 'El documento se anuló y ya no se puede cambiar.', { code: 'cancelled' });
  if (numero) throw refuse(409, `El documento ya se emitió con el número ${numero}.`, { code: 'issued' });
}

/** What was typed into a document's lines. A row in which nothing was written is none. */
function leerLineas(value: unknown): (Omit<Linea, '_id' | 'generada'> & { _id?: string })[] {
  const filas = Array.isArray(value) ? value.filter(isRecord) : [];
  return filas.flatMap((fila) => {
    const descripcion = text(fila['descripcion']);
    const valor = fila['valor_unitario'];
    // The row { cantidad: 1 } is dropped here, as it has neither description nor value. A value of
    // 0 counts as written and asks for a description.
    if (!descripcion && (valor === null || valor === undefined || valor === '')) return [];
    if (!descripcion) throw refuse(422, 'Escriba el concepto de cada línea.', { code: 'concept_missing' });
    // Both _id and origen are just what the caller sent. guardar compares them with the document
    // and the charges; a document made by hand ignores them.
    return [
      {
        _id: text(fila['_id']),
        origen: text(fila['origen']) || undefined,
        descripcion,
        cantidad: readNumber(fila['cantidad'], `${descripcion}, cantidad`),
        // A discount is a line with a minus.
        valor_unitario: readNumber(valor, `${descripcion}, valor unitario`, { min: -Infinity }),
      },
    ];
  });
}

/** The documents: made for the month or by hand, corrected, issued, annulled. */
export const documentosArea: Area = ({ api, company, events }) => {
  const { facturas, cargosFacturacion, unidades } = company;
  const changed = (): void => {
    events.emit('facturacion:changed');
  };

  /** Whatever isn't in the document any more is to be billed again. */
  const soltar = (factura: string, quedan: ReadonlySet<string> = new Set()): void => {
    // quedan holds the ids of the charges that stay. Without it the set is empty and the document
    // lets go of all it had, as when it is annulled.
    for (const { _id } of cargosFacturacion.filter(({ _id, factura_id }) => factura_id === factura && !quedan.has(_id))) {
      cargosFacturacion.update(_id, { factura_id: null });
    }
  };

  api.get('/facturacion', 'facturacion.read', ({ query, user }) => {
    const { estado, cliente_id, periodo } = query;
    // Client and month are stored and narrow the list first. estado has to wait until cuentasHoy
    // has worked it out for each document.
    const items = facturasDe(user, company)
      .filter(([factura]) => (!cliente_id || factura.cliente_id === cliente_id) && (!periodo || factura.periodo === periodo))
      .map(([factura, { nombre, nit }]): FilaDocumento => {
        const { _id, numero, fecha, vencimiento } = factura;
        const { total, saldo, estado: suyo, dias_mora } = cuentasHoy(factura, company);
        return { _id, numero, cliente: nombre, nit, periodo: factura.periodo, fecha, vencimiento, dias_mora, total, saldo, estado: suyo };
      })
      .filter((fila) => !estado || fila.estado === estado)
      .sort((a, b) => b.periodo.localeCompare(a.periodo) || (a.cliente ?? '').localeCompare(b.cliente ?? '', 'es'));
    return { items };
  });

  api.get('/facturacion/:id', 'facturacion.read', ({ params, user }) => {
    const factura = facturaDe(user, params.id, company);
    const { _id, nombre } = clienteDe(user, factura.cliente_id, company);
    const { numero, periodo, fecha, vencimiento, items, notas, anulada_motivo, pagos, historial } = factura;
    // Written out field by field, so quitadas, emitida_con and the generada of each line don't go
    // into the answer.
    const item: DocumentoFacturacion = {
      _id: factura._id,
      numero,
      periodo,
      fecha,
      vencimiento,
      notas,
      anulada_motivo,
      ...cuentasHoy(factura, company),
      items: items.map((linea) => ({
        _id: linea._id,
        origen: linea.origen,
        descripcion: linea.descripcion,
        cantidad: linea.cantidad,
        valor_unitario: linea.valor_unitario,
        total: totalDe(linea),
      })),
      pagos: [...pagos],
      historial: [...historial],
    };
    return { item, cliente: { _id, nombre } };
  });

  /** Whether a client's document for a month went out, or there won't be any: by then others were billed, and he pays for no service. */
  const yaSeCobro = (cliente: ClienteFacturacion, periodo: string): boolean => {
    const delMes = facturas.filter((factura) => esDelMes(factura, periodo));
    const suya = delMes.find(({ cliente_id }) => cliente_id === cliente._id);
    // If the client has a document for the month, its number decides, and a draft means not yet.
    // If he has none, the month counts as over only when he had no lines of his own for it and
    // somebody's document was issued. A client with a monthly concept but no document still gets
    // one, so his charge waits.
    return suya ? !!suya.numero : !lineasDelMes(cliente, periodo).length && delMes.some(({ numero }) => !!numero);
  };
  /** A late charge comes with the next month, somebody has to pay for it; until its own was billed, it waits for that one. */
  const entra = (cargo: CargoGuardado, periodo: string, cliente: ClienteFacturacion): boolean =>
    cargo.periodo === periodo || (cargo.periodo < periodo && yaSeCobro(cliente, cargo.periodo));

  /** Nobody guards a site that was closed: whoever looks at the draft decides whether its client still pays. */
  const avisos = ({ un_id }: ClienteFacturacion, historial: FacturaGuardada['historial']): FacturaGuardada['historial'] => {
    const unidad = unidades.get(un_id ?? '');
    // The history entry is also the mark that the notice was given, so later generations don't
    // repeat it. Changing the text of CERRADA would make drafts that carry the old one get a
    // second notice.
    if (unidad?.estado !== 'deshabilitada' || historial.some(({ accion }) => accion === CERRADA)) return historial;
    const detalle = `${capitalizeUnitName(unidad.nombre)} está inactiva: revise si todavía se le cobra.`;
    return [...historial, { accion: CERRADA, detalle, at: new Date().toISOString() }];
  };

  /** What somebody had corrected by hand, and went with its concept. */
  const retirados = (antes: readonly Linea[], items: readonly Linea[]): FacturaGuardada['historial'] =>
    antes
      .filter((linea) => corregidos(linea).length && !items.some(({ _id }) => _id === linea._id))
      .map(({ descripcion, cantidad, valor_unitario }) => ({
        accion: RETIRADO,
        detalle: `${descripcion}, ${groupedNumber(cantidad)} × ${pesos(valor_unitario)}: se había corregido a mano, y el cliente ya no lo tiene este mes.`,
        at: new Date().toISOString(),
      }));

  // Makes or refreshes one client's draft for a month. An issued document is left alone
  // ('omitida'), and a client with neither draft nor anything to bill gets none ('sin_tarifa').
  // Running it again works on the same draft and adds no second one.
  const generar = (cliente: ClienteFacturacion, periodo: string): 'hecha' | 'omitida' | 'sin_tarifa' => {
    const delMes = facturas.find((factura) => factura.cliente_id === cliente._id && esDelMes(factura, periodo));
    if (delMes?.numero) return 'omitida';
    // A new document is only put together here and stored further down, so that 'sin_tarifa'
    // leaves nothing empty behind.
    const factura = delMes ?? {
      _id: newId(),
      cliente_id: cliente._id,
      periodo,
      items: [],
      quitadas: [],
      pagos: [],
      historial: [],
    };
    // A charge that is in a document comes along only if it is this one; otherwise a second
    // generation would lose what the first had put in. A free charge must not have been taken out
    // of this draft by hand, and its month must fit.
    const cargos = cargosFacturacion.filter(
      (cargo) =>
        cargo.cliente_id === cliente._id &&
        (cargo.factura_id ? cargo.factura_id === factura._id : !factura.quitadas.includes(cargo._id) && entra(cargo, periodo, cliente)),
    );
    const generadas = [...lineasDelMes(cliente, periodo), ...cargos.map(lineaDeCargo)];
    // A draft that exists goes on even with nothing to bill, so that it can lose the lines whose
    // concept has ended.
    if (!delMes && !generadas.length) return 'sin_tarifa';
    const items = refrescar(factura, generadas, newId);
    // factura still holds the lines from before, and retirados needs those next to the new ones to
    // tell which corrected ones disappeared. avisos returns the whole earlier history, so it is
    // spread first.
    facturas.put({ ...factura, items, historial: [...avisos(cliente, factura.historial), ...retirados(factura.items, items)] });
    for (const { _id, factura_id } of cargos) if (!factura_id) cargosFacturacion.update(_id, { factura_id: factura._id });
    return 'hecha';
  };

  api.post('/facturacion/generar', 'facturacion.update', ({ body, user }) => {
    const periodo = readMonth(body['periodo'], 'Mes');
    if (!periodo) throw refuse(422, 'Escoja el mes.', { code: 'month_missing' });
    // Inactive clients, and those this user doesn't see, are left out without being named in the
    // answer.
    const activos = clientesDe(user, company).filter(({ activo }) => activo);
    const resultados = activos.map((cliente) => [cliente.nombre, generar(cliente, periodo)] as const);
    const nombres = (resultado: string): string[] => resultados.flatMap(([nombre, suyo]) => (suyo === resultado ? nombre : []));
    changed();
    return { hechas: nombres('hecha'), omitidas: nombres('omitida'), sin_tarifa: nombres('sin_tarifa').length };
  });

  api.post('/facturacion', 'facturacion.update', ({ body, user }) => {
    const id = text(body['cliente_id']);
    if (!id) throw refuse(422, 'Escoja el cliente.', { code: 'client_missing' });
    const { _id: cliente_id } = clienteDe(user, id, company);
    const periodo = readMonth(body['periodo'], 'Mes');
    if (!periodo) throw refuse(422, 'Escoja el mes.', { code: 'month_missing' });
    // Lines typed by hand get new ids and no origen, so they take no charge out of the pending
    // ones.
    const items = leerLineas(body['items']).map(({ descripcion, cantidad, valor_unitario }) => ({
      _id: newId(),
      descripcion,
      cantidad,
      valor_unitario,
    }));
    if (!items.length) throw refuse(422, 'Escriba al menos un concepto.', { code: 'no_lines' });
    const { _id } = facturas.add({ cliente_id, periodo, manual: true, items, quitadas: [], pagos: [], historial: [] });
    changed();
    return { id: _id };
  });

  const guardar = (factura: FacturaGuardada, body: Fields): void => {
    const items = leerLineas(body['items']).map(({ _id, origen: enviado, ...linea }): Linea => {
      const guardada = factura.items.find((una) => una._id === _id);
      // What was typed replaces description, quantity and value; _id, origen and generada stay as
      // they were stored.
      if (guardada) return { ...guardada, ...linea };
      // Somebody took it out while it was being corrected here: it is back, unless it was billed elsewhere since.
      const cargo = cargosFacturacion.get(enviado ?? '');
      // Refusals come while the lines are still being read, before the first update, so a save
      // that fails changes nothing.
      if (cargo && cargo.cliente_id !== factura.cliente_id) throw notFound();
      if (cargo?.factura_id && cargo.factura_id !== factura._id) {
        throw refuse(409, `«${linea.descripcion}» ya se cobra en otro documento.`, { code: 'billed' });
      }
      return { _id: newId(), ...linea, ...(enviado ? { origen: enviado, generada: linea } : {}) };
    });
    const estan = new Set(items.flatMap(({ origen }) => origen ?? []));
    // Starts from all that was ever in the draft and then drops what is there now. If it had A and
    // B and only A is sent, B ends up in quitadas; sending B again later takes it off.
    const quitadas = [...new Set([...factura.quitadas, ...factura.items.flatMap(({ origen }) => origen ?? [])])];
    facturas.update(factura._id, { items, quitadas: quitadas.filter((origen) => !estan.has(origen)), notas: text(body['notas']) });
    // Charges that were dropped become pending, then those that are in the document are tied to
    // it, which covers one that came back. An origen that is no charge is skipped.
    soltar(factura._id, estan);
    for (const origen of estan) if (cargosFacturacion.get(origen)) cargosFacturacion.update(origen, { factura_id: factura._id });
  };
  api.put('/facturacion/:id', 'facturacion.update', ({ params, body, user }) => {
    const factura = facturaDe(user, params.id, company);
    exigirBorrador(factura);
    guardar(factura, body);
    changed();
  });

  api.post('/facturacion/:id/emitir', 'facturacion.update', ({ params, user }) => {
    const factura = facturaDe(user, params.id, company);
    exigirBorrador(factura);
    if (cuentasHoy(factura, company).total <= 0) {
      throw refuse(422, 'El documento no tiene nada por cobrar: revise sus conceptos.', { code: 'nothing_due' });
    }
    const cliente = clienteDe(user, factura.cliente_id, company);
    const reglas = reglasDe(company);
    const fecha = todayInColombia();
    // Taken only after the checks on state, total and client, so that a refused document uses up
    // no number.
    const numero = tomarNumero(company);
    // emitida_con records the client and the rules that applied at issue; the PDF is printed with
    // them and not with those in force later.
    facturas.update(factura._id, {
      numero,
      fecha,
      vencimiento: vencimientoDe(fecha, cliente, reglas.dias),
      emitida_con: { cliente, reglas },
      historial: [...factura.historial, { accion: 'emitida', at: new Date().toISOString(), por: nombreDe(user.employee) }],
    });
    changed();
    return { numero };
  });

  api.post('/facturacion/:id/anular', 'facturacion.update', ({ params, body, user }) => {
    const factura = facturaDe(user, params.id, company);
    const { _id, numero, anulada, pagos, historial } = factura;
    if (anulada) throw refuse(409, 'El documento ya estaba anulado.', { code: 'cancelled' });
    const motivo = text(body['motivo']);
    if (numero && pagos.length) throw refuse(409, `El documento ${numero} ya tiene pagos: quítelos antes de anularlo.`, { code: 'paid' });
    // Whoever deletes a draft sends none, and a colleague may have issued it meanwhile.
    if (numero && !motivo) throw refuse(422, `Escriba por qué se anula el documento ${numero}.`, { code: 'reason_missing' });
    // An issued document stays on file with its number and the reason, while a draft is deleted
    // altogether.
    if (numero) {
      const hecho = { accion: 'anulada', motivo, at: new Date().toISOString(), por: nombreDe(user.employee) };
      facturas.update(_id, { anulada: true, anulada_motivo: motivo, historial: [...historial, hecho] });
    } else facturas.remove(_id);
    // Needed in both cases: a charge still tied to this document could be neither billed again nor
    // corrected, as pendiente refuses any with a factura_id.
    soltar(_id);
    changed();
    return { borrada: !numero };
  });

  api.get('/facturacion/:id/pdf', 'facturacion.read', ({ params, user }) => {
    const factura = facturaDe(user, params.id, company);
    // A draft has no emitida_con yet, so it is printed with the client and rules as they are now.
    const { cliente, reglas } = factura.emitida_con ?? {
      cliente: clienteDe(user, factura.cliente_id, company),
      reglas: reglasDe(company),
    };
    return documentoPdf(factura, cuentasHoy(factura, company), cliente, reglas);
  });
};
