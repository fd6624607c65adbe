/*
 * Works out draft settlements for external escorts from finished services and approved, refundable
 * expenses. What earlier settlements hold is gathered first, then the services and expenses that
 * may count are narrowed down once, and these are shared out per escort. Nothing is stored here:
 * the drafts go back to the caller without an id.
 */
import { monthInColombia } from '@core/days/colombia';
import type { Company } from './company';
import type { LiquidacionGuardada } from './escoltas';

const monthOf = (at: string | null | undefined): string => (at ? monthInColombia(Date.parse(at)) : '');

/**
 * What the occasional escorts are owed for a month: the pay written in the orders that ended in it, and all approved
 * expenses up to then. What stands in one of the `hechas` is settled already.
 */
export function liquidar(
  { serviciosEscolta, reportesEscolta, escoltasExternos }: Company,
  periodo: string,
  hechas: readonly LiquidacionGuardada[],
): Omit<LiquidacionGuardada, '_id'>[] {
  // A service can have several escorts, each paid separately, so its key joins service and escort;
  // an expense report is known by its own id. Pass the settlements of earlier months too, or their
  // expenses are counted again.
  const settled = new Set(
    hechas.flatMap(({ externo_id, servicios, gastos }) => [
      ...servicios.map(({ servicio_id }) => servicio_id + externo_id),
      ...gastos.map(({ reporte_id }) => reporte_id),
    ]),
  );
  const terminados = serviciosEscolta.filter(({ estado, fin_at }) => estado === 'finalizado' && monthOf(fin_at) === periodo);
  // Months compare correctly as text: for "2025-03", an expense of "2025-01" approved late still
  // comes in.
  const aprobados = reportesEscolta.filter(
    ({ _id, at, gasto }) => gasto?.estado === 'aprobado' && !!gasto.reembolsar && monthOf(at) <= periodo && !settled.has(_id),
  );

  return escoltasExternos.all().flatMap(({ _id: externo_id }) => {
    const servicios = terminados.flatMap(({ _id, numero, origen, destino, fin_at, escoltas }) => {
      const suyo = escoltas.find((escolta) => escolta.externo_id === externo_id);
      if (!suyo || settled.has(_id + externo_id)) return [];
      return [{ servicio_id: _id, numero, ruta: `${origen ?? ''} – ${destino ?? ''}`, at: fin_at ?? '', valor: suyo.valor ?? 0 }];
    });
    const gastos = aprobados
      .filter((reporte) => reporte.externo_id === externo_id)
      .map(({ _id, servicio_id, subtipo, at, valor }) => ({
        reporte_id: _id,
        numero: serviciosEscolta.get(servicio_id)?.numero ?? '',
        concepto: subtipo ?? 'Gasto',
        at,
        valor: valor ?? 0,
      }));
    // An escort with nothing to settle gets no draft. A service without a written pay still counts
    // as a row, so a draft may total 0.
    if (!servicios.length && !gastos.length) return [];
    const sum = (rows: readonly { valor: number }[]): number => rows.reduce((total, { valor }) => total + valor, 0);
    const [total_servicios, total_gastos] = [sum(servicios), sum(gastos)];
    const total = total_servicios + total_gastos;
    return [{ externo_id, periodo, servicios, gastos, total_servicios, total_gastos, total, estado: 'borrador' as const }];
  });
}
