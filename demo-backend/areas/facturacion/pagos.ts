/*
 * Records and removes the payments of a billing document. Both routes find the document through
 * `facturaDe`, which also checks that the user may see its client, and make their checks before
 * writing. Payments and history then change in a single update, with new arrays in place of the
 * old ones, and `facturacion:changed` is emitted last.
 */
import { pesos } from '@core/names/words';
import { nombreDe } from '../../company/comercial';
import type { Area } from '../../core/area';
import { newId } from '../../core/collection';
import { refuse } from '../../core/refusal';
import { readDay, readNumber, text } from '../../core/typed';
import { cuentasHoy } from './documentos';
import { facturaDe } from './visibles';

/**
 * Keyed by the state that `cuentasHoy` returns. The key is also sent as the refusal's code, so
 * renaming one changes what the console receives.
 */
const SIN_PAGOS = {
  borrador: 'El documento no se ha emitido: todavía no recibe pagos.',
  pagada: 'El documento ya está pagado.',
  anulada: 'El documento se anuló y no recibe pagos.',
} as const;

/**
 * The message that refuses a short reason writes this number out by itself, so both have to change
 * together.
 */
const MOTIVO_MINIMO = 5;

/** What was paid of a document. */
export const pagosArea: Area = ({ api, company, events }) => {
  const { facturas } = company;

  api.post('/facturacion/:id/pagos', 'facturacion.update', ({ params, body, user }) => {
    const factura = facturaDe(user, params.id, company);
    const { estado, saldo } = cuentasHoy(factura, company);
    if (estado !== 'emitida') throw refuse(409, SIN_PAGOS[estado], { code: estado });
    const fecha = readDay(body['fecha'], 'Fecha del pago');
    if (!fecha) throw refuse(422, 'Escriba la fecha del pago.', { code: 'day_missing' });
    // Rounding comes before both checks, so they judge the amount that is stored. A value of 0.4
    // becomes 0 and is refused; against a balance of 1000, 1000.4 counts as 1000 and passes, while
    // 1000.5 becomes 1001 and does not.
    const valor = Math.round(readNumber(body['valor'], 'Valor'));
    if (!valor) throw refuse(422, 'El pago tiene que ser mayor que cero.', { code: 'bad_number' });
    if (valor > saldo) throw refuse(422, `El pago supera el saldo, que es de ${pesos(saldo)}.`, { code: 'above_balance' });
    const por = nombreDe(user.employee);
    const pago = { _id: newId(), fecha, valor, medio: text(body['medio']), referencia: text(body['referencia']), registrado_por: por };
    const detalle = [pago.medio, pago.referencia].filter(Boolean).join(' ');
    facturas.update(factura._id, {
      pagos: [...factura.pagos, pago],
      historial: [...factura.historial, { accion: 'pago', valor, detalle, at: new Date().toISOString(), por }],
    });
    events.emit('facturacion:changed');
  });

  api.delete('/facturacion/:id/pagos/:pago', 'facturacion.update', ({ params, body, user }) => {
    const factura = facturaDe(user, params.id, company);
    const pago = factura.pagos.find(({ _id }) => _id === params.pago);
    if (!pago) throw refuse(404, 'Ese pago ya no está en el documento.', { code: 'not_found' });
    const motivo = text(body['motivo']);
    if (motivo.length < MOTIVO_MINIMO) throw refuse(422, 'Escriba el motivo (mínimo 5 caracteres).', { code: 'reason_missing' });
    // The history entry keeps the amount because the payment itself leaves the list.
    const { valor } = pago;
    const hecho = { accion: 'pago_quitado', valor, motivo, at: new Date().toISOString(), por: nombreDe(user.employee) };
    // Comparing by reference is enough here, since `pago` was found in this same array.
    facturas.update(factura._id, {
      pagos: factura.pagos.filter((otro) => otro !== pago),
      historial: [...factura.historial, hecho],
    });
    events.emit('facturacion:changed');
  });
};
