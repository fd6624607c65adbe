/*
 * Works out what clients owe, for the manager's page, the list of receivables and a client's
 * statement as PDF. All three start from emitidasDe, which takes the documents the user may see,
 * drops drafts and annulled ones and attaches today's figures to the rest. So the pages count the
 * same documents by the same rules, and nothing is written.
 */
import { monthInColombia, todayInColombia } from '@core/days/colombia';
import type { CifrasCartera, FilaCartera } from '@pages/facturacion/cartera';
import type { ResumenGerente } from '@pages/gerente/resumen-gerente';
import { Cuentas, esperadoDe, FacturaGuardada } from '../../company/cobros';
import type { Company } from '../../company/company';
import { agrupar } from '../../company/turnos';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { sum } from '../../core/sum';
import { cuentasHoy } from './documentos';
import { estadoCuentaPdf } from './impresos';
import { reglasDe } from './reglas';
import { clienteDe, clientesDe, facturasDe } from './visibles';

export type Emitida = FacturaGuardada & { cuentas: Cuentas };

/** What someone may read of all that was issued and stands. */
function emitidasDe(user: SignedIn, company: Company): Emitida[] {
  // A draft or annulled document gives an empty array, which flatMap drops, so filtering and
  // adding the figures is one pass.
  return facturasDe(user, company).flatMap(([factura]) =>
    factura.numero && !factura.anulada ? [{ ...factura, cuentas: cuentasHoy(factura, company) }] : [],
  );
}

const vencida = ({ cuentas }: Emitida): boolean => cuentas.dias_mora > 0;
const saldoDe = (emitidas: readonly Emitida[]): number => sum(emitidas, ({ cuentas }) => cuentas.saldo);

/** The billing block of the manager's page. */
export function resumenFacturacion(user: SignedIn, company: Company): NonNullable<ResumenGerente['facturacion']> {
  const emitidas = emitidasDe(user, company);
  // Goes by the day of issue, not by the month that is billed: a document for March issued in
  // April counts in April.
  const delMes = emitidas.filter(({ fecha }) => fecha?.startsWith(monthInColombia()));
  const vencidas = emitidas.filter(vencida);
  return {
    facturado_mes: sum(delMes, ({ cuentas }) => cuentas.total),
    facturas_mes: delMes.length,
    cartera: saldoDe(emitidas),
    cartera_vencida: saldoDe(vencidas),
    facturas_vencidas: vencidas.length,
  };
}

/** Who owes what, the longest overdue first. */
export const carteraArea: Area = ({ api, company }) => {
  api.get('/facturacion/cartera', 'facturacion.read', ({ user }) => {
    const emitidas = emitidasDe(user, company);
    // Grouped once, so that each client below needs a lookup and not another pass over all the
    // documents.
    const porCliente = agrupar(emitidas, ({ cliente_id }) => cliente_id);
    // The list starts from the clients, so one without any issued document has its row too. His
    // mora is 0 thanks to the 0 in Math.max, which gives -Infinity for no arguments. Otherwise it
    // is that of the worst document, not a sum: 10 and 45 days give 45.
    const items = clientesDe(user, company)
      .map((cliente): FilaCartera => {
        const suyas = porCliente.get(cliente._id) ?? [];
        const { _id, nombre, nit, contacto_nombre, contacto_telefono } = cliente;
        return {
          _id,
          nombre,
          nit,
          contacto_nombre,
          contacto_telefono,
          mensual: esperadoDe(cliente, todayInColombia()),
          facturado: sum(suyas, ({ cuentas }) => cuentas.total),
          pagado: sum(suyas, ({ cuentas }) => cuentas.pagado),
          saldo: saldoDe(suyas),
          vencido: saldoDe(suyas.filter(vencida)),
          mora: Math.max(0, ...suyas.map(({ cuentas }) => cuentas.dias_mora)),
        };
      })
      .sort((a, b) => (b.mora ?? 0) - (a.mora ?? 0) || b.saldo - a.saldo || a.nombre.localeCompare(b.nombre, 'es'));
    // Takings go by the day of payment, whatever month the document was for. Payments on annulled
    // documents don't count, as emitidas leaves those out.
    const pagos = emitidas.flatMap((factura) => factura.pagos).filter(({ fecha }) => fecha.startsWith(monthInColombia()));
    const kpis: CifrasCartera = {
      saldo: sum(items, ({ saldo }) => saldo),
      vencido: sum(items, ({ vencido }) => vencido),
      con_mora: items.filter(({ mora }) => !!mora).length,
      recaudo_mes: sum(pagos, ({ valor }) => valor),
      mensual: sum(items, ({ mensual }) => mensual),
    };
    return { items, kpis };
  });
  api.get('/facturacion/clientes/:id/estado-cuenta', 'facturacion.read', ({ params, user }) => {
    const cliente = clienteDe(user, params.id, company);
    const suyas = emitidasDe(user, company).filter(({ cliente_id }) => cliente_id === cliente._id);
    return estadoCuentaPdf(cliente, suyas, reglasDe(company));
  });
};
