/*
 * Prices, stores, sends and prints quotations. Every total comes from `simular`, run with the
 * rates that `tarifasDe` picks: those in force while `costeo` is null, and a frozen copy once it
 * holds an id. A quotation starts as a draft, and `cambiarEstado` freezes its rates on the first
 * change of state. An accepted one can no longer be edited, sent or moved to another state. The
 * routes that write emit 'comercial:changed' afterwards; `cambiarEstado` doesn't, so whoever calls
 * it from elsewhere has to do so.
 */
import { todayInColombia } from '@core/days/colombia';
import { pesos } from '@core/names/words';
import { Cotizacion, CotizacionForm, EstadoCotizacion, ESTADOS_COTIZACION, SimulacionCotizacion } from '@pages/comercial/cotizacion';
import { estaCerrada, GANADA } from '@pages/comercial/oportunidad';
import { VIGENTES } from '../../company/comercial';
import type { Company } from '../../company/company';
import { DIAS, MEDIOS, ROTACIONES, SECTORES, simular, Tarifas, TIPOS } from '../../company/precios';
import type { Area } from '../../core/area';
import { newId } from '../../core/collection';
import { pdf } from '../../core/pdf';
import { Fields } from '../../core/records';
import { refuse } from '../../core/refusal';
import { readOptional, text } from '../../core/typed';
import { ETAPAS, isOneOf } from './catalogos';
import { propuesta } from './propuesta';

/**
 * The choices for the form, sent along with a single quotation.
 */
export const OPCIONES = {
  sectores: SECTORES,
  tipos: TIPOS,
  medios: MEDIOS,
  dias: DIAS,
  rotaciones: Object.keys(ROTACIONES),
};

type Guardada = ReturnType<Company['cotizaciones']['need']>;

/** The rates that hold for a quotation: those in force, or those with which it was sent. */
export const tarifasDe = ({ tarifas }: Company, { costeo }: { costeo?: unknown }): Tarifas =>
  tarifas.get(typeof costeo === 'string' ? costeo : VIGENTES) ?? tarifas.need(VIGENTES);

/**
 * Prices a stored quotation now instead of reading its `subtotal`. For a draft the two can differ,
 * as the rates may have changed since it was saved.
 */
export const simularGuardada = (company: Company, cotizacion: Cotizacion): SimulacionCotizacion =>
  simular(cotizacion, tarifasDe(company, cotizacion));

/**
 * Only acceptance locks a quotation. One that was sent or rejected may still be changed, at its
 * frozen rates.
 */
function exigirEditable({ estado }: Guardada): void {
  if (estado === 'aceptada') throw refuse(409, 'La cotización ya fue aceptada y no se puede cambiar.', { code: 'accepted' });
}

/** The funnel shows that the client has a proposal, and what it comes to. Nobody goes back by it. */
function alEnviar({ oportunidades }: Company, { oportunidad_id, subtotal }: Guardada): void {
  const oportunidad = oportunidades.get(oportunidad_id);
  // A won or lost opportunity keeps its value and stage, whatever is sent later.
  if (!oportunidad || estaCerrada(oportunidad.etapa)) return;
  // The order of the keys in ETAPAS is the order of the funnel, so moving a key there changes
  // which stages count as earlier. From 'nueva' the opportunity advances to 'propuesta'; from a
  // later stage it stays, and only its value is updated.
  const antes = Object.keys(ETAPAS).indexOf(oportunidad.etapa) < Object.keys(ETAPAS).indexOf('propuesta');
  oportunidades.update(oportunidad_id, { valor_mensual: subtotal, ...(antes && { etapa: 'propuesta' }) });
}

/**
 * From the moment a client sees it, a quotation keeps the rates that it was priced with: January's minimum wage
 * must not change what was signed.
 */
export function cambiarEstado(company: Company, id: string, estado: EstadoCotizacion, more: Partial<Guardada> = {}): Guardada {
  const { cotizaciones, tarifas } = company;
  const stored = cotizaciones.need(id);
  exigirEditable(stored);
  // Priced before the rates are copied. A draft is priced at the rates in force, and the copy
  // below is made of those same rates, so the subtotal and the copy agree.
  const { subtotal } = simularGuardada(company, stored);
  if (estado === 'enviada') alEnviar(company, { ...stored, subtotal });
  // The copy is made once. A quotation that was sent in December and accepted in January keeps
  // December's rates, because `costeo` is already set.
  const costeo = stored.costeo ?? tarifas.put({ ...tarifas.need(VIGENTES), _id: newId() })._id;
  const enviada_at = stored.enviada_at ?? new Date().toISOString();
  // `more` goes last so that it can replace the values above: a second mail thus moves
  // `enviada_at`, which otherwise keeps its first value.
  return cotizaciones.update(id, { estado, costeo, subtotal, enviada_at, ...more });
}

export const cotizacionesArea: Area = (demo) => {
  const { api, company, events, outbox } = demo;
  const { cotizaciones, oportunidades } = company;
  const changed = (): void => {
    events.emit('comercial:changed');
  };

  /** The quotation as it is stored: whatever was typed is read, and priced by the same function as on the screen. */
  const completar = (body: Fields, costeo: string | null) => {
    const sent = body as unknown as CotizacionForm;
    // `costeo` comes from the caller, not from the body, so a client can't choose the rates at
    // which a quotation is stored.
    const { items, subtotal, aiu_pct, iva_pct } = simular(sent, tarifasDe(company, { costeo }));
    if (!items.length) throw refuse(422, 'Agregue al menos un servicio.', { code: 'no_services' });
    // The sector 'residencial_13' forces the mode 'costeo', whatever was sent. Items keep the id
    // they came with and get a new one only if it is blank, so an edit doesn't change their
    // identity. Quantities are taken from the priced items by position, which needs `simular` to
    // keep the order. A price left blank is stored as '' and not as null.
    return {
      sector: sent.sector,
      modalidad: sent.sector === 'residencial_13' ? ('costeo' as const) : sent.modalidad,
      aiu_pct,
      iva_pct,
      subtotal,
      costeo,
      vigencia_dias: readOptional(sent.vigencia_dias, 'Vigencia de la propuesta', { max: 365 }),
      condiciones: text(sent.condiciones),
      valor_agregado: text(sent.valor_agregado),
      items: sent.items.map((item, index) => ({
        ...item,
        _id: text(item._id) || newId(),
        horas: readOptional(item.horas, 'Horas al día'),
        hora_inicio: readOptional(item.hora_inicio, 'Hora de inicio'),
        cantidad: items[index]?.cantidad ?? 1,
        valor_unitario: readOptional(item.valor_unitario, 'Valor mensual') ?? '',
        devengado: readOptional(item.devengado, 'Devengado') ?? '',
      })),
    };
  };

  // Stores nothing. A `costeo` that isn't a known id falls back to the rates in force.
  api.post('/comercial/cotizaciones/simular', 'comercial.read', ({ body }) =>
    simular(body, tarifasDe(company, { costeo: body['costeo'] })),
  );
  // The newest number comes first. Comparing them as text works because the year leads and the
  // count is padded with zeros to four digits.
  api.get('/comercial/oportunidades/:id/cotizaciones', 'comercial.read', ({ params }) => ({
    items: cotizaciones
      .filter(({ oportunidad_id }) => oportunidad_id === params.id)
      .sort((a, b) => b.numero.localeCompare(a.numero))
      .map((una) => {
        const { _id, numero, fecha, estado, modalidad, enviada_a } = una;
        // What a draft comes to follows the rates in force.
        const { subtotal } = simularGuardada(company, una);
        return { _id, numero, subtotal, fecha, estado, modalidad, enviada_a };
      }),
  }));
  api.get('/comercial/cotizaciones/:id', 'comercial.read', ({ params }) => ({ cotizacion: cotizaciones.need(params.id), ...OPCIONES }));

  api.post('/comercial/cotizaciones', 'comercial.update', ({ body }) => {
    const { _id: oportunidad_id, empresa, etapa } = oportunidades.need(text(body['oportunidad_id']));
    // A lost opportunity still takes quotations; only a won one refuses them.
    if (etapa === GANADA) throw refuse(409, 'La oportunidad ya se ganó: no admite más cotizaciones.', { code: 'won' });
    const fecha = todayInColombia();
    const anio = `COT-${fecha.slice(0, 4)}-`;
    // The next number is one above the highest of this year: after COT-2027-0007 comes
    // COT-2027-0008. Numbers of other years count as 0, so each year begins at 0001, as does an
    // empty collection.
    const ultimo = Math.max(
      0,
      ...cotizaciones.all().map(({ numero }) => (numero.startsWith(anio) ? Number(numero.slice(anio.length)) : 0)),
    );
    // Saved with a null `costeo`, so the draft follows the rates in force until its state changes.
    const { _id } = cotizaciones.add({
      ...completar(body, null),
      oportunidad_id,
      empresa,
      fecha,
      estado: 'borrador',
      numero: anio + String(ultimo + 1).padStart(4, '0'),
    });
    changed();
    return { id: _id };
  });
  api.put('/comercial/cotizaciones/:id', 'comercial.update', ({ params, body }) => {
    const stored = cotizaciones.need(params.id);
    exigirEditable(stored);
    // Priced with the rates that it already has: a quotation that was sent keeps its frozen ones
    // when it is edited.
    cotizaciones.update(params.id, completar(body, stored.costeo));
    changed();
    return { id: params.id };
  });

  api.post('/comercial/cotizaciones/:id/estado', 'comercial.update', ({ params, body }) => {
    const { estado } = body;
    // No quotation is put back to draft, since its rates are frozen by then.
    if (!isOneOf(ESTADOS_COTIZACION, estado) || estado === 'borrador') throw refuse(422, 'Ese estado no existe.', { code: 'bad_state' });
    cambiarEstado(company, params.id, estado as EstadoCotizacion);
    changed();
  });
  api.post('/comercial/cotizaciones/:id/enviar', 'comercial.update', ({ params, body }) => {
    const stored = cotizaciones.need(params.id);
    // Asked here as well as in `cambiarEstado`, so that an accepted quotation is refused for that
    // reason before its address is looked at.
    exigirEditable(stored);
    const contactos = oportunidades.get(stored.oportunidad_id)?.contactos ?? [];
    // The typed address wins; otherwise the first contact with a non-blank one is used.
    const correo = text(body['correo']) || text(contactos.find((contacto) => text(contacto.correo))?.correo);
    if (!correo)
      throw refuse(422, 'La oportunidad no tiene ningún contacto con correo: escriba a quién se envía.', { code: 'mail_missing' });
    if (!/^[^\s@<>,;]+@[^\s@<>,;]+\.[^\s@<>,;]+$/.test(correo)) throw refuse(422, `«${correo}» no es un correo.`, { code: 'bad_mail' });
    // The state changes before the mail is written, because the text quotes the subtotal that this
    // step has just fixed.
    const { numero, subtotal } = cambiarEstado(company, params.id, 'enviada', { enviada_a: correo, enviada_at: new Date().toISOString() });
    outbox.send({
      channel: 'email',
      to: correo,
      subject: `Propuesta ${numero} de Marovia`,
      text: `${text(body['mensaje']) || 'Adjuntamos la propuesta que nos pidió.'}\nValor mensual antes de IVA: ${pesos(subtotal)}\nAdjunto: ${numero}.pdf`,
    });
    changed();
    return { enviada_a: correo };
  });
  api.get('/comercial/cotizaciones/:id/pdf', 'comercial.read', ({ params }) => {
    const cotizacion = cotizaciones.need(params.id);
    // Fetched once for two uses: the prices and the parameters printed in the proposal have to
    // come from the same rates.
    const tarifas = tarifasDe(company, cotizacion);
    const contacto = oportunidades.get(cotizacion.oportunidad_id)?.contactos[0];
    return pdf(`${cotizacion.numero}.pdf`, propuesta(cotizacion, simular(cotizacion, tarifas), tarifas.parametros, contacto?.nombre));
  });
};
