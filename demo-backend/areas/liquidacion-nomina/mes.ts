/*
 * Takes a payroll month through its states: without a record it is open, settling stores the
 * computed people, closing charges their discounts and reopening gives these back. Settling may be
 * repeated until the month is closed, and closing accepts only a settled month whose figures still
 * hold. The stored record is what the other routes read: the month's list, a person's detail, the
 * payslip and the bank file. Each step puts its entry in front of the month's history.
 */
import { isDeepStrictEqual } from 'node:util';
import { matchesAllWords } from '@core/lists/word-filter';
import { counted } from '@core/names/words';
import { csvText } from '@core/spreadsheets/csv';
import { TIPOS_CUENTA } from '@pages/liquidacion-nomina/entradas';
import type { PeriodoLiquidacion, TotalesLiquidacion } from '@pages/liquidacion-nomina/periodo-liquidacion';
import { cobrosDe, conOtrosDias, liquidarMes, PersonaLiquidada } from '../../company/calculo-nomina';
import { nombreDe } from '../../company/comercial';
import type { Company } from '../../company/company';
import { MesLiquidado, saldoDe } from '../../company/liquidacion';
import type { Demo } from '../../core/area';
import { FileAnswer } from '../../core/file-answer';
import { notFound, refuse } from '../../core/refusal';
import { sum } from '../../core/sum';
import { capital, nombreMes, periodoDe, yaEmpezo } from './periodos';
import { reciboPdf } from './recibo-pdf';

/**
 * Sums the figures stored with each person and calculates no pay again, so the totals agree with
 * the payslips.
 */
const totalesDe = (items: readonly PersonaLiquidada[]): TotalesLiquidacion => ({
  personas: items.length,
  devengado: sum(items, ({ total_devengado }) => total_devengado),
  deducciones: sum(items, ({ total_deducciones }) => total_deducciones),
  neto: sum(items, ({ neto }) => neto),
  empresa: sum(items, ({ empresa }) => empresa.total),
  provisiones: sum(items, ({ provisiones }) => provisiones.total),
  costo: sum(items, ({ costo_total }) => costo_total),
});

const CAMBIO = 'Sus ausencias o su contrato cambiaron después de cerrar el mes: este pago no los tiene en cuenta.';

/** The people of a month as they were settled; in a closed one it says who would be paid otherwise by now. */
function personasDe(company: Company, { _id, estado, items }: MesLiquidado): readonly PersonaLiquidada[] {
  // Only a closed month is compared with today's data, since a settled one can still be settled
  // again. The notice goes onto a copy of the item, and the stored one stays as it was paid.
  if (estado !== 'cerrado') return items;
  const otros = conOtrosDias(company, _id, items);
  return items.map((item) => (otros.has(item.employee_id) ? { ...item, avisos: [...(item.avisos ?? []), CAMBIO] } : item));
}

function mesDe(company: Company, periodo: string, q = ''): PeriodoLiquidacion {
  const { mesesLiquidados, compensaciones } = company;
  const mes = mesesLiquidados.get(periodo);
  const comun = { periodo, nombre: nombreMes(periodo) };
  // A month never settled has no record; it is answered as open, without totals, instead of as an
  // error.
  if (!mes) return { ...comun, estado: 'abierto', items: [], historial: [] };
  // The search narrows only the list: totals and the number of people with notices cover the whole
  // month, whatever is typed.
  const personas = personasDe(company, mes);
  return {
    ...comun,
    estado: mes.estado,
    // The lines of each person come with the detail; the account is the one of today, to which the bank pays.
    items: personas
      .filter(({ nombre, cedula, cargo }) => matchesAllWords([nombre, cedula, cargo].join(' '), q))
      .map(({ devengados: _, deducciones: __, horas: ___, ...persona }) => ({
        ...persona,
        numero_cuenta: compensaciones.get(persona.employee_id)?.numero_cuenta ?? '',
      })),
    totales: totalesDe(mes.items),
    con_avisos: personas.filter(({ avisos }) => avisos?.length).length,
    historial: [...mes.historial],
  };
}

export function mesRoutes(demo: Demo): void {
  const { api, company } = demo;
  const { mesesLiquidados, descuentosNomina, compensaciones } = company;

  /** The month in the state that the step asks for, or why it can't be taken. */
  const en = (value: string, estado: MesLiquidado['estado'], otherwise: string): MesLiquidado => {
    const periodo = periodoDe(value);
    const mes = mesesLiquidados.get(periodo);
    // A month without a record fails here as well, because its state is undefined. Callers can
    // therefore rely on getting a record in the state they named.
    if (mes?.estado !== estado) throw refuse(409, `${capital(nombreMes(periodo))} ${otherwise}`, { code: 'estado' });
    return mes;
  };
  const persona = (periodo: string, id: string): PersonaLiquidada => {
    const mes = mesesLiquidados.get(periodoDe(periodo));
    // Going through personasDe gives the detail and the payslip the same notices as the list. An
    // unknown person and a month without a record both end in not found.
    const item = mes && personasDe(company, mes).find(({ employee_id }) => employee_id === id);
    if (!item) throw notFound();
    return item;
  };
  const entrada = (por: string, texto: string): MesLiquidado['historial'][number] => ({ at: new Date().toISOString(), por, texto });

  api.get('/liquidacion/periodos/:periodo', 'liquidacion.read', ({ params, query }) =>
    mesDe(company, periodoDe(params.periodo), query['q']),
  );

  api.post('/liquidacion/periodos/:periodo/liquidar', 'liquidacion.update', ({ params, user }) => {
    const periodo = periodoDe(params.periodo);
    yaEmpezo(periodo);
    const antes = mesesLiquidados.get(periodo);
    if (antes?.estado === 'cerrado')
      throw refuse(409, `${capital(nombreMes(periodo))} ya está cerrado. Ábralo de nuevo para liquidarlo.`, { code: 'estado' });
    const items = liquidarMes(company, periodo);
    const texto = `${antes ? 'Volvió a liquidar' : 'Liquidó'} el mes: ${counted(items.length, 'persona', 'personas')}.`;
    // Replaces the whole record, so people from an earlier settlement don't linger; only the
    // history is carried over. The charges stay empty because discounts aren't touched before
    // closing.
    mesesLiquidados.put({
      _id: periodo,
      estado: 'liquidado',
      items,
      cobros: [],
      historial: [entrada(nombreDe(user.employee), texto), ...(antes?.historial ?? [])],
    });
    return { personas: items.length };
  });

  api.post('/liquidacion/periodos/:periodo/cerrar', 'liquidacion.config', ({ params, user }) => {
    const { _id, items, historial } = en(params.periodo, 'liquidado', 'no está liquidado, o ya se cerró.');
    // A bonus or a sick leave that came after the settlement would be missing on the payslips.
    if (!isDeepStrictEqual(liquidarMes(company, _id), items)) {
      const texto = 'Desde que se liquidó el mes cambiaron datos de los que depende el pago. Vuelva a liquidarlo antes de cerrarlo.';
      throw refuse(409, texto, { code: 'cambios' });
    }
    const cobros = cobrosDe(items);
    for (const { descuento_id, valor } of cobros) {
      // Read anew in each round, so that two charges on the same discount add up instead of the
      // second overwriting the first.
      const descuento = descuentosNomina.need(descuento_id);
      const pagado = descuento.pagado + valor;
      // Checks the balance with the new payment included. Reaching exactly 0 switches the discount
      // off, and one that was already inactive stays so.
      descuentosNomina.update(descuento_id, { pagado, activo: descuento.activo && saldoDe({ ...descuento, pagado }) !== 0 });
    }
    const texto = `Cerró el mes y publicó ${counted(items.length, 'desprendible', 'desprendibles')}.`;
    // The charges are kept with the month because reopening has to take back these very amounts,
    // even if the discounts have changed since.
    mesesLiquidados.update(_id, { estado: 'cerrado', cobros, historial: [entrada(nombreDe(user.employee), texto), ...historial] });
    return { publicados: items.length };
  });

  api.post('/liquidacion/periodos/:periodo/reabrir', 'liquidacion.config', ({ params, user }) => {
    const { _id, cobros, historial } = en(params.periodo, 'cerrado', 'no está cerrado.');
    for (const { descuento_id, valor } of cobros) {
      const descuento = descuentosNomina.get(descuento_id);
      // Removed meanwhile, there is nothing to give back to. Paid off, also by another month, it goes on.
      if (!descuento) continue;
      // The balance is taken before the payment is given back: 0 here means that the discount was
      // paid off, so it becomes active again. One that is inactive with a balance left was stopped
      // for another reason and stays inactive.
      const activo = descuento.activo || saldoDe(descuento) === 0;
      descuentosNomina.update(descuento_id, { pagado: descuento.pagado - valor, activo });
    }
    const texto = 'Volvió a abrir el mes y retiró los desprendibles.';
    // Emptying the charges goes with giving them back: the next closing works them out again from
    // the items.
    mesesLiquidados.update(_id, { estado: 'liquidado', cobros: [], historial: [entrada(nombreDe(user.employee), texto), ...historial] });
  });

  // Whoever has no account is paid in another way.
  api.get('/liquidacion/periodos/:periodo/banco', 'liquidacion.read', ({ params }) => {
    const periodo = periodoDe(params.periodo);
    // Any month with a record can be exported, closed or not; one without a record gives a file
    // with just the header row.
    const filas = (mesesLiquidados.get(periodo)?.items ?? []).flatMap(({ employee_id, cedula, nombre, neto }) => {
      const { banco, tipo_cuenta, numero_cuenta } = compensaciones.get(employee_id) ?? {};
      // Someone whose deductions use up the whole pay has nothing to transfer and gets no row
      // either.
      if (!numero_cuenta || neto <= 0) return [];
      return [[cedula, nombre, banco, tipo_cuenta ? TIPOS_CUENTA[tipo_cuenta] : '', numero_cuenta, neto, `Nomina ${periodo}`]];
    });
    const text = csvText([['Documento', 'Nombre', 'Banco', 'Tipo de cuenta', 'Cuenta', 'Valor', 'Referencia'], ...filas], ';');
    return new FileAnswer(Buffer.from(text), 'text/csv; charset=utf-8', `pago-nomina-${periodo}.csv`);
  });

  api.get('/liquidacion/periodos/:periodo/:employee_id', 'liquidacion.read', ({ params }) => ({
    item: persona(params.periodo, params.employee_id),
  }));
  api.get('/liquidacion/periodos/:periodo/:employee_id/pdf', 'liquidacion.read', ({ params }) =>
    reciboPdf(company, params.periodo, persona(params.periodo, params.employee_id)),
  );
}
