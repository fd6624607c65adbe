/*
 * Sets what each post brings in during a month against what its people cost. The settled people of
 * the month are spread over posts by hours, while the income of a post comes from its clients'
 * invoices and, for active clients without one, from their service prices. Both sides meet per
 * post id, so a post shows up when it is programmed or when it has cost. Nothing is stored: each
 * request computes the table anew from the company's collections.
 */
import { capitalizeUnitName } from '@core/names/capitalize';
import type { MargenMes, MargenPuesto } from '@pages/liquidacion-nomina/margen';
import type { PersonaLiquidada } from '../../company/calculo-nomina';
import { Linea, lineasDelMes, totalDe } from '../../company/cobros';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import { sum } from '../../core/sum';
import { periodoDe } from './periodos';

/**
 * Scaling by 1000 before rounding keeps one decimal: a margin of 1 on an income of 3 gives 333,
 * then 33.3. Without income there is no percentage, hence null instead of a division by zero.
 */
const pct = (margen: number, ingreso: number): number | null => (ingreso ? Math.round((1000 * margen) / ingreso) / 10 : null);

/** A person's cost by the hours at each post; the pesos that rounding leaves go to the last one. */
function repartir({ costo_total, horas }: PersonaLiquidada): [un: string, costo: number][] {
  const puestos = Object.entries(horas);
  const total = sum(puestos, ([, cuantas]) => cuantas);
  // What is still to be handed out. A cost of 100 over three posts with equal hours gives 33, 33
  // and then the remaining 34, so the parts add up to the cost exactly.
  let queda = costo_total;
  return puestos.map(([un, cuantas], index) => {
    const costo = index === puestos.length - 1 ? queda : Math.round((costo_total * cuantas) / total);
    queda -= costo;
    return [un, costo];
  });
}

interface Ingreso {
  cliente: string;
  fuente: 'factura' | 'tarifa';
  valor: number;
}

/**
 * What the post's client was billed for the month before taxes, and the price of its services as long as these aren't
 * billed: a radio sold by a document of its own doesn't stand for the guards.
 */
function ingresoDe({ clientesFacturacion, facturas }: Company, un: string, periodo: string): Ingreso | null {
  const suyos = clientesFacturacion.filter(({ un_id }) => un_id === un);
  const emitidas = facturas.filter(
    ({ cliente_id, numero, anulada, ...factura }) =>
      factura.periodo === periodo && !!numero && !anulada && suyos.some(({ _id }) => _id === cliente_id),
  );
  // Whoever is billed no more was billed in his time.
  const clientes = suyos.filter(({ _id, activo }) => activo || emitidas.some(({ cliente_id }) => cliente_id === _id));
  // Null means that nobody pays for the post, which differs from a client with an income of 0: the
  // caller leaves the source empty and sorts the post last.
  if (!clientes.length) return null;
  // A manual invoice counts as income but doesn't replace the price of the services, so its client
  // stays in this list.
  const sinFactura = clientes.filter(
    ({ _id, activo }) => activo && !emitidas.some(({ cliente_id, manual }) => cliente_id === _id && !manual),
  );
  const lineas: Pick<Linea, 'cantidad' | 'valor_unitario'>[] = [
    ...emitidas.flatMap(({ items }) => items),
    ...sinFactura.flatMap((cliente) => lineasDelMes(cliente, periodo)),
  ];
  return {
    cliente: clientes.map(({ nombre }) => capitalizeUnitName(nombre)).join(', '),
    fuente: sinFactura.length ? 'tarifa' : 'factura',
    valor: sum(lineas, totalDe),
  };
}

function margen(company: Company, periodo: string): MargenMes {
  const mes = company.mesesLiquidados.get(periodo);
  const personas = mes?.items ?? [];
  const costos = new Map<string, { costo: number; personas: number }>();
  for (const [un, costo] of personas.flatMap(repartir)) {
    const antes = costos.get(un) ?? { costo: 0, personas: 0 };
    costos.set(un, { costo: antes.costo + costo, personas: antes.personas + 1 });
  }
  // The union keeps posts where somebody worked though they aren't programmed, and programmed ones
  // without any cost.
  const puestos = new Set([...company.puestosProgramados.all().map(({ _id }) => _id), ...costos.keys()]);
  const items = [...puestos]
    .map((un): MargenPuesto => {
      const entra = ingresoDe(company, un, periodo);
      const [ingreso, costo_personal] = [entra?.valor ?? 0, costos.get(un)?.costo ?? 0];
      return {
        puesto: capitalizeUnitName(company.unidades.get(un)?.nombre ?? '—'),
        cliente: entra?.cliente ?? '',
        fuente: entra?.fuente ?? '',
        ingreso,
        costo_personal,
        personas: costos.get(un)?.personas ?? 0,
        margen: ingreso - costo_personal,
        margen_pct: pct(ingreso - costo_personal, ingreso),
      };
    })
    // First what loses money, and last what nobody pays for.
    .sort((a, b) => Number(!a.fuente) - Number(!b.fuente) || a.margen - b.margen);
  const [ingreso, costo] = [sum(items, (uno) => uno.ingreso), sum(items, ({ costo_personal }) => costo_personal)];
  // People without hours yield no share in repartir, so their cost is in no post and not in the
  // total cost either; it is reported apart.
  const sin_puesto = sum(personas, (persona) => (Object.keys(persona.horas).length ? 0 : persona.costo_total));
  return {
    liquidado: !!mes,
    totales: { ingreso, costo, margen: ingreso - costo, margen_pct: pct(ingreso - costo, ingreso), sin_puesto },
    items,
  };
}

export function margenRoutes({ api, company }: Demo): void {
  api.get('/liquidacion/margen', 'liquidacion.read', ({ query }) => margen(company, periodoDe(query['periodo'])));
}
