/*
 * Serves monthly goals, campaigns and the margins of quotations. The goals are stored by month,
 * while what was achieved is counted anew by `logrosDe` on each reading. The figures of a campaign
 * are likewise computed and never stored. Margins come from pricing each quotation again with its
 * own rates, through `simularGuardada`.
 */
import { monthInColombia } from '@core/days/colombia';
import { ESTADOS_COTIZACION } from '@pages/comercial/cotizacion';
import { INDICADORES, MargenCotizaciones, MetasMes } from '@pages/comercial/estrategia';
import { VIGENTES } from '../../company/comercial';
import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { refuse } from '../../core/refusal';
import { sum } from '../../core/sum';
import { readOptional, text } from '../../core/typed';
import { isOneOf } from './catalogos';
import { simularGuardada } from './cotizaciones';
import { cuentasDeCampana, logrosDe } from './cuentas';

/**
 * A percentage with one decimal: 1 of 3 gives 333.3, rounded to 333 and shown as 33.3. A whole of
 * 0 gives 0 and avoids dividing by it.
 */
const percent = (part: number, whole: number): number => (whole ? Math.round((part * 1000) / whole) / 10 : 0);

/** Goals, campaigns and margins. */
export const estrategiaArea: Area = (demo) => {
  const { api, company, events } = demo;
  const { metas, campanas, cotizaciones, oportunidades, tarifas } = company;

  // Turns a year and a month into the key of a month: '2027' and '3' give 2027-03. With neither
  // given it is the current month in Colombia. If just one is given, the key doesn't fit the
  // pattern and is refused, as is month 13.
  const mesDe = (anio: unknown, mes: unknown): string => {
    const month = `${String(Number(anio))}-${String(Number(mes)).padStart(2, '0')}`;
    if (!anio && !mes) return monthInColombia();
    if (!/^20\d\d-(0[1-9]|1[0-2])$/.test(month)) throw refuse(422, 'Ese mes no existe.', { code: 'bad_month' });
    return month;
  };
  // A month without goals still shows what was achieved, beside an empty goal.
  const metasDe = (mes: string): MetasMes => ({ meta: metas.get(mes)?.meta ?? {}, ...logrosDe(company, mes) });

  api.get('/comercial/metas', 'comercial.read', ({ query }) => metasDe(mesDe(query['anio'], query['mes'])));
  api.put('/comercial/metas', 'comercial.bases', ({ body }) => {
    const mes = mesDe(body['anio'], body['mes']);
    // Built from the known indicators, so other keys of the body are ignored. All the goals of the
    // month are written together: one that is left out of the body is not carried over from
    // before.
    const meta = Object.fromEntries(Object.entries(INDICADORES).map(([key, { label }]) => [key, readOptional(body[key], label)]));
    metas.put({ _id: mes, meta });
    events.emit('comercial:changed');
    return metasDe(mes);
  });

  // The four figures are listed as fixed and as computed, since they come from the opportunities
  // and not from the form. Both lists have to name the same fields.
  collectionRoutes(demo, {
    path: '/comercial/campanas',
    records: campanas,
    sort: '-desde',
    read: 'comercial.read',
    write: 'comercial.update',
    events: ['comercial:changed'],
    defaults: () => ({ activa: true }),
    fixed: ['oportunidades', 'ganadas', 'perdidas', 'valor'],
    computed: Object.fromEntries(
      (['oportunidades', 'ganadas', 'perdidas', 'valor'] as const).map((field) => [
        field,
        ({ _id }: { _id: string }) => cuentasDeCampana(_id, company)[field],
      ]),
    ),
    check: (next) => {
      if (!text(next.nombre)) throw refuse(422, 'Póngale un nombre a la campaña.', { code: 'name_missing' });
      // Days in year-month-day order compare correctly as text. A campaign of a single day passes,
      // and so does one with either end open.
      if (next.desde && next.hasta && next.desde > next.hasta)
        throw refuse(422, 'La campaña termina antes de empezar.', { code: 'bad_period' });
      return next;
    },
    // Deleting a campaign in use would leave opportunities pointing to an id that no longer
    // exists.
    checkRemoval: ({ _id }) => {
      if (oportunidades.find(({ campana_id }) => campana_id === _id))
        throw refuse(409, 'La campaña tiene oportunidades.', { code: 'used' });
    },
  });

  api.get('/comercial/margen', 'comercial.read', ({ query }): MargenCotizaciones => {
    // Without a state, accepted quotations are shown. A year is matched by the start of the date,
    // so '2027' looks for '2027-'; without it all years count.
    const { estado = 'aceptada', anio } = query;
    if (!isOneOf(ESTADOS_COTIZACION, estado)) throw refuse(422, 'Ese estado no existe.', { code: 'bad_state' });
    const cuentas = cotizaciones
      .filter((one) => one.estado === estado && (!anio || one.fecha.startsWith(`${anio}-`)))
      .map((cotizacion) => {
        // Accepted quotations use the rates frozen for them, so their margin doesn't move when
        // wages rise. The margin of a draft does.
        const { resultado } = simularGuardada(company, cotizacion);
        const { valor, total_costos, utilidad_bruta, utilidad_neta, margen_bruto, margen_neto } = resultado.resumen;
        const { numero, fecha, modalidad, empresa, oportunidad_id } = cotizacion;
        return {
          numero,
          fecha,
          modalidad,
          empresa,
          responsable: oportunidades.get(oportunidad_id)?.responsable_nombre,
          personas: resultado.personas,
          valor,
          costos: total_costos,
          utilidad_bruta,
          utilidad_neta,
          margen_bruto,
          margen_neto,
        };
      });
    // The total margins are worked out from the summed money, not by averaging percentages.
    // Profits of 10 on 100 and 270 on 900 give 28%, where the average of 10% and 30% would say
    // 20%.
    const valor = sum(cuentas, (one) => one.valor);
    const bruta = sum(cuentas, ({ utilidad_bruta }) => utilidad_bruta);
    const neta = sum(cuentas, ({ utilidad_neta }) => utilidad_neta);
    // The target is that of the rates in force today, even for older quotations. A loss is judged
    // by the gross profit, so a quotation that is negative only in its net profit isn't counted.
    // The net profit in money is dropped from the items, which keep its percentage.
    return {
      objetivo: tarifas.need(VIGENTES).parametros.costeo_margen_objetivo,
      totales: {
        cotizaciones: cuentas.length,
        valor,
        costos: sum(cuentas, ({ costos }) => costos),
        utilidad_bruta: bruta,
        margen_bruto: percent(bruta, valor),
        utilidad_neta: neta,
        margen_neto: percent(neta, valor),
        en_perdida: cuentas.filter(({ utilidad_bruta }) => utilidad_bruta < 0).length,
      },
      items: cuentas.map(({ utilidad_neta: _, ...one }) => one),
    };
  });
};
