/*
 * Legal values and the costing template live together in the `VIGENTES` record of `tarifas`; each
 * has a route that merges what was sent over what is stored, checks the result and writes only its
 * own half. The readjustment of prices works on the concepts of the billing clients instead. Its
 * preview and its execution both calculate through `previa`, and `cobrar` writes the prices for
 * execution and undoing alike. Each entry in `reajustes` keeps the price before and after for
 * every concept changed, and undoing depends on both.
 */
import { todayInColombia } from '@core/days/colombia';
import { estaVigente } from '@pages/facturacion/cliente-facturacion';
import { BASES_GASTO, BASES_VARIABLE, PreviaReajuste } from '@pages/comercial/estrategia';
import { nombreDe, VIGENTES } from '../../company/comercial';
import { exigirPosibles, Parametros, Plantilla, ROTACIONES } from '../../company/precios';
import type { Area } from '../../core/area';
import { newId } from '../../core/collection';
import { Fields, isRecord, merge } from '../../core/records';
import { forbidden, refuse } from '../../core/refusal';
import { sum } from '../../core/sum';
import { readNumber, readOptional, text } from '../../core/typed';
import { isOneOf } from './catalogos';
import { OPCIONES } from './cotizaciones';

/** The numbers among the parameters, by what they are called on the screen, with their greatest value. */
const NUMEROS = {
  anio: ['Año de vigencia', 2100],
  smmlv: ['Salario mínimo', Infinity],
  aux_transporte: ['Auxilio de transporte', Infinity],
  tarifa_decreto_factor: ['Factor de la tarifa', 100],
  tarifa_ays_sin_arma: ['AyS sin arma', 100],
  tarifa_ays_con_arma: ['AyS con arma', 100],
  tarifa_ays_canino: ['AyS con canino', 100],
  tarifa_ays_residencial: ['AyS residencial', 100],
  seguro_vida_mensual: ['Seguro de vida', Infinity],
  cotizacion_aiu: ['AIU', 100],
  cotizacion_iva: ['IVA', 100],
  cotizacion_vigencia: ['Vigencia de la propuesta', 365],
  costeo_margen_objetivo: ['Margen que se busca', 90],
  aporte_pension_empresa: ['Pensión empresa', 100],
  aporte_salud_empresa: ['Salud empresa', 100],
  aporte_caja: ['Caja', 100],
  costeo_arl_nivel: ['Nivel de riesgo ARL', 5],
  costeo_renta_pct: ['Impuesto de renta', 100],
} as const;

/**
 * The merged record is checked, not just the body: a request with a single field keeps the rest,
 * but the stored numbers have to pass again, too. The numbers as read replace the merged ones, so
 * what is stored is what `readNumber` returned.
 */
function leerParametros(stored: Parametros, body: Fields): Parametros {
  const next = merge(stored, body);
  // The table gives the label for messages and the greatest value; the least is chosen here. The
  // year runs from 2000 to 2100, the ARL level from 1 to 5, and everything else starts at 0.
  const numeros = Object.entries(NUMEROS).map(([field, [label, max]]) => [
    field,
    readNumber(next[field as keyof typeof NUMEROS], label, { min: field === 'anio' ? 2000 : field === 'costeo_arl_nivel' ? 1 : 0, max }),
  ]);
  return {
    ...next,
    ...(Object.fromEntries(numeros) as Pick<Parametros, keyof typeof NUMEROS>),
    exonerado_aportes: !!next.exonerado_aportes,
  };
}

/**
 * Anything but an array counts as no rows, and entries that aren't records are left out, so the
 * readers below can take fields from each row without asking.
 */
const filas = (value: unknown): Fields[] => (Array.isArray(value) ? value.filter(isRecord) : []);

/**
 * Each list is built again row by row from named fields, so extra fields in a row aren't stored.
 * Fields of the template outside those lists, the rotation and the monthly pay pass through from
 * the merge unchecked here.
 */
function leerPlantilla(stored: Plantilla, body: Fields): Plantilla {
  const next = merge(stored, body) as unknown as Fields;
  const esquema = text(next['esquema']);
  if (!isOneOf(ROTACIONES, esquema)) throw refuse(422, 'Escoja la rotación de los puestos de 24 horas.', { code: 'bad_rotation' });
  // What the rows of all four lists share. A row keeps its `_id` or gets a new one, and its name
  // comes from a different field in each list: `prenda`, `concepto` or `cargo`.
  const linea = (fila: Fields, nombre: string): { _id: string; nombre: string; numero: (field: string, what: string) => number } => ({
    _id: text(fila['_id']) || newId(),
    nombre: text(fila[nombre]),
    // A number left out becomes 0. The label carries the name of the row, so that a message tells
    // which of many rows is wrong: 'Botas, cantidad', or 'Línea sin nombre, cantidad' for a row
    // without a name.
    numero: (field, what) => readOptional(fila[field], `${text(fila[nombre]) || 'Línea sin nombre'}, ${what}`) ?? 0,
  });
  return {
    ...(next as unknown as Plantilla),
    devengado: readNumber(next['devengado'], 'Devengado mensual por persona', { min: 1 }),
    esquema,
    dotacion: filas(next['dotacion']).map((fila) => {
      const { _id, nombre, numero } = linea(fila, 'prenda');
      return { _id, prenda: nombre, valor: numero('valor', 'valor'), cantidad: numero('cantidad', 'cantidad') };
    }),
    gastos: filas(next['gastos']).map((fila) => {
      const { _id, nombre, numero } = linea(fila, 'concepto');
      const { base } = fila;
      // Unlike a missing number, a missing base has no default: without it nobody could tell what
      // the factor multiplies.
      if (!isOneOf(BASES_GASTO, base)) throw refuse(422, `${nombre}: escoja por qué se multiplica.`, { code: 'bad_base' });
      return {
        _id,
        concepto: nombre,
        base: base as keyof typeof BASES_GASTO,
        factor: numero('factor', 'factor'),
        valor_anual: numero('valor_anual', 'valor anual'),
      };
    }),
    variables: filas(next['variables']).map((fila) => {
      const { _id, nombre, numero } = linea(fila, 'concepto');
      const { base } = fila;
      if (!isOneOf(BASES_VARIABLE, base)) throw refuse(422, `${nombre}: escoja sobre qué se calcula.`, { code: 'bad_base' });
      return { _id, concepto: nombre, base: base as keyof typeof BASES_VARIABLE, pct: numero('pct', 'porcentaje') };
    }),
    supervisores: filas(next['supervisores']).map((fila) => {
      const { _id, nombre, numero } = linea(fila, 'cargo');
      return { _id, cargo: nombre, cantidad: numero('cantidad', 'cantidad'), salario: numero('salario', 'salario') };
    }),
  };
}

/** Legal values, costing template, and the yearly readjustment of what the clients pay. */
export const tarifasArea: Area = ({ api, auth, company, events }) => {
  const { tarifas, reajustes, clientesFacturacion } = company;

  api.get('/comercial/parametros', 'comercial.read', () => {
    const { parametros, plantilla } = tarifas.need(VIGENTES);
    // The year is taken from the date in Colombia, not from the clock of the machine. Parameters
    // for 2025 are out of date from 1 January 2026 on; parameters for a coming year are not.
    return { parametros, plantilla, desactualizado: parametros.anio < Number(todayInColombia().slice(0, 4)), ...OPCIONES };
  });
  api.put('/comercial/parametros', 'comercial.bases', ({ body }) => {
    const antes = tarifas.need(VIGENTES);
    const parametros = leerParametros(antes.parametros, body);
    // The new parameters are tried together with the stored template, and before either write:
    // when this throws, the record in force stays as it was.
    exigirPosibles({ ...antes, parametros });
    // A later year files the old record, template included, under its own year: going from 2025 to
    // 2026 leaves a copy with the `_id` '2025'. A correction within the same year changes the
    // record in place, without a copy.
    if (parametros.anio > antes.parametros.anio) tarifas.put({ ...antes, _id: String(antes.parametros.anio) });
    tarifas.update(VIGENTES, { parametros });
    events.emit('comercial:changed');
    return { parametros };
  });
  api.put('/comercial/plantilla-costeo', 'comercial.bases', ({ body }) => {
    const antes = tarifas.need(VIGENTES);
    const plantilla = leerPlantilla(antes.plantilla, body);
    // The same trial from the other side: the new template against the stored parameters. No copy
    // by year is made here; the previous template is replaced.
    exigirPosibles({ ...antes, plantilla });
    tarifas.update(VIGENTES, { plantilla });
    events.emit('comercial:changed');
    return { plantilla };
  });

  // Calculates and writes nothing. It takes a query as well as a body, and covers only active
  // clients and, among their concepts, those in force today. With 5.5 percent, 1,234,000 becomes
  // 1,301,870; rounded to 1000 that is 1,302,000, rounded to 100 it is 1,301,900.
  const previa = ({ porcentaje: typed, redondeo: unit }: Fields): PreviaReajuste => {
    const porcentaje = readNumber(typed, 'Porcentaje', { min: 0.01, max: 100 });
    // A query brings the unit as text, so it is converted before the comparison. A missing unit
    // becomes NaN, which is not in the list, and is refused.
    const redondeo = Number(unit);
    if (![1, 100, 1000].includes(redondeo)) throw refuse(422, 'Escoja cómo se redondea.', { code: 'bad_rounding' });
    const items = clientesFacturacion
      .filter(({ activo }) => activo)
      .flatMap(({ nombre, conceptos }) =>
        conceptos
          .filter((concepto) => estaVigente(concepto, todayInColombia()))
          .map(({ _id, descripcion, cantidad, valor_mensual }) => ({
            id: _id,
            cliente: nombre,
            concepto: descripcion,
            cantidad,
            antes: valor_mensual,
            despues: Math.round((valor_mensual * (1 + porcentaje / 100)) / redondeo) * redondeo,
          })),
      );
    // Prices are per unit, so the totals weigh them by quantity. They add the rounded prices and
    // may differ from the old total raised by the percentage.
    return {
      porcentaje,
      redondeo,
      items,
      total_antes: sum(items, ({ antes, cantidad }) => antes * cantidad),
      total_despues: sum(items, ({ despues, cantidad }) => despues * cantidad),
    };
  };
  /** Lays new prices over the concepts that they name. */
  const cobrar = (precios: ReadonlyMap<string, number>): void => {
    // Clients without a named concept are not written at all.
    for (const cliente of clientesFacturacion.filter(({ conceptos }) => conceptos.some(({ _id }) => precios.has(_id)))) {
      // The whole list is stored again, so concepts that aren't named must be carried along with
      // their price. `??` lets a new price of 0 through, where `||` would keep the old one.
      const conceptos = cliente.conceptos.map((one) => ({ ...one, valor_mensual: precios.get(one._id) ?? one.valor_mensual }));
      clientesFacturacion.update(cliente._id, { conceptos });
    }
    events.emit('comercial:changed');
    // The map is empty when an undo finds every price edited meanwhile. Billing has not changed
    // then, though the readjustment itself has.
    if (precios.size) events.emit('facturacion:changed');
  };

  // The changes per concept stay out of the list. Dates are ISO texts, so comparing them as text
  // puts the newest first.
  api.get('/comercial/reajustes', 'comercial.read', () => ({
    items: reajustes
      .all()
      .sort((a, b) => b.created_at.localeCompare(a.created_at))
      .map(({ cambios: _, ...reajuste }) => reajuste),
  }));
  api.get('/comercial/reajuste/previa', 'comercial.bases', ({ query, user }) => {
    // The permission of the route covers the costing bases; the preview also shows what clients
    // pay, which takes the right to read billing.
    if (!auth.allows(user, 'facturacion.read')) throw forbidden();
    return previa(query);
  });
  api.post('/comercial/reajuste', 'comercial.bases', ({ body, user }) => {
    if (!auth.allows(user, 'facturacion.update')) throw forbidden();
    // Prices are calculated anew from the percentage and the rounding. From the client come only
    // the ids of the chosen concepts, never a price.
    const { porcentaje, items } = previa(body);
    const wanted = Array.isArray(body['conceptos']) ? body['conceptos'] : [];
    // An id that is no longer in force, or never existed, simply doesn't match; only when none
    // matches is the request refused.
    const elegidos = items.filter(({ id }) => wanted.includes(id));
    if (!elegidos.length) throw refuse(422, 'Marque al menos un concepto.', { code: 'none_chosen' });
    const clienteDe = (id: string): string =>
      clientesFacturacion.find(({ conceptos }) => conceptos.some(({ _id }) => _id === id))?._id ?? '';
    // Totals cover the chosen concepts alone, so they can be lower than those of the preview.
    reajustes.add({
      porcentaje,
      created_at: new Date().toISOString(),
      creado_por: nombreDe(user.employee),
      nota: text(body['nota']) || null,
      total_antes: sum(elegidos, ({ antes, cantidad }) => antes * cantidad),
      total_despues: sum(elegidos, ({ despues, cantidad }) => despues * cantidad),
      cambios: elegidos.map(({ id, antes, despues }) => ({ cliente_id: clienteDe(id), concepto_id: id, antes, despues })),
    });
    cobrar(new Map(elegidos.map(({ id, despues }) => [id, despues])));
    return { conceptos: elegidos.length };
  });
  api.post('/comercial/reajustes/:id/deshacer', 'comercial.bases', ({ params, user }) => {
    if (!auth.allows(user, 'facturacion.update')) throw forbidden();
    const { deshecho_at, created_at, cambios } = reajustes.need(params.id);
    if (deshecho_at) throw refuse(409, 'Este reajuste ya se deshizo.', { code: 'undone' });
    // A newer readjustment blocks this one even if it has been undone itself, as only the dates
    // are compared.
    if (reajustes.find((other) => other.created_at > created_at)) {
      throw refuse(409, 'Solo se puede deshacer el último reajuste.', { code: 'not_newest' });
    }
    const ahora = new Map(clientesFacturacion.all().flatMap(({ conceptos }) => conceptos.map((one) => [one._id, one.valor_mensual])));
    // Whatever was edited since then stays.
    const suyos = cambios.filter(({ concepto_id, despues }) => ahora.get(concepto_id) === despues);
    reajustes.update(params.id, { deshecho_at: new Date().toISOString() });
    cobrar(new Map(suyos.map(({ concepto_id, antes }) => [concepto_id, antes])));
    return { devueltos: suyos.length, sin_tocar: cambios.length - suyos.length };
  });
};
