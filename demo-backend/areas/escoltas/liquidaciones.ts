/*
 * Takes each liquidation through `borrador`, `aprobada` and `pagada`, in that order. Generating a
 * month computes its drafts anew and replaces only those that changed; `en` guards the two later
 * steps, so neither can be skipped or done twice.
 */
import type { LiquidacionGuardada } from '../../company/escoltas';
import { liquidar } from '../../company/pago-escoltas';
import type { Demo } from '../../core/area';
import { embed, only, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { cuentaDeCobro } from './acta-pdf';

/** The monthly pay of occasional escorts, from draft to payment. */
export function liquidacionRoutes(demo: Demo): void {
  const { api, company } = demo;
  const { liquidacionesEscolta, escoltasExternos } = company;
  const persona = only(escoltasExternos, ['nombre', 'cedula', 'banco', 'tipo_cuenta', 'numero_cuenta']);

  // Check and update run without an `await` between them, so no other request can slip in and pay
  // twice.
  const en = (id: string, estado: LiquidacionGuardada['estado'], otherwise: string): LiquidacionGuardada => {
    const liquidacion = liquidacionesEscolta.need(id);
    if (liquidacion.estado !== estado) throw refuse(409, otherwise, { code: 'estado' });
    return liquidacion;
  };

  api.get('/escoltas/liquidaciones', 'escoltas.liquidar', ({ query }) => {
    const items = liquidacionesEscolta
      .filter(({ periodo }) => !query['periodo'] || periodo === query['periodo'])
      .map((liquidacion) => embed(liquidacion, { externo_id: persona }));
    return { items, total: items.length };
  });

  api.post('/escoltas/liquidaciones/generar', 'escoltas.liquidar', ({ body }) => {
    const periodo = textOf(body['periodo']);
    // `2026-01` passes; `2026-1` and `2026-13` don't.
    if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(periodo)) throw refuse(400, 'Escoja el mes que se liquida.', { code: 'periodo' });
    const isDraft = (one: LiquidacionGuardada): boolean => one.periodo === periodo && one.estado === 'borrador';
    const drafts = liquidacionesEscolta.filter(isDraft);
    // Gets all but this month's drafts, so that what is already in another liquidation isn't paid
    // again.
    const nuevas = liquidar(
      company,
      periodo,
      liquidacionesEscolta.filter((one) => !isDraft(one)),
    );
    // Compares the escort and what is paid, in order, without the id or the state.
    const what = ({ externo_id, servicios, gastos }: Omit<LiquidacionGuardada, '_id'>): string =>
      JSON.stringify([externo_id, servicios, gastos]);
    const same = new Set(nuevas.map(what));
    // A draft that changes becomes another one: whoever approves it from an old screen would approve an amount that nobody saw.
    for (const draft of drafts) if (!same.has(what(draft))) liquidacionesEscolta.remove(draft._id);
    const kept = new Set(drafts.map(what));
    // An unchanged draft keeps its id, so generating twice in a row changes nothing.
    for (const nueva of nuevas) if (!kept.has(what(nueva))) liquidacionesEscolta.add(nueva);
    return { liquidaciones: nuevas.length };
  });

  api.post('/escoltas/liquidaciones/:id/aprobar', 'escoltas.liquidar', ({ params }) => {
    const { _id } = en(params.id, 'borrador', 'Esta liquidación ya está aprobada.');
    liquidacionesEscolta.update(_id, { estado: 'aprobada' });
  });

  api.post('/escoltas/liquidaciones/:id/pagar', 'escoltas.liquidar', ({ params, body }) => {
    const { _id } = en(params.id, 'aprobada', 'Solo se paga una liquidación aprobada, y una sola vez.');
    // Both texts may be empty; only the time is sure to be there.
    const pago = { medio: textOf(body['medio']), referencia: textOf(body['referencia']), at: new Date().toISOString() };
    liquidacionesEscolta.update(_id, { estado: 'pagada', pago });
  });

  api.get('/escoltas/liquidaciones/:id/pdf', 'escoltas.liquidar', ({ params }) =>
    cuentaDeCobro(demo, liquidacionesEscolta.need(params.id)),
  );
}
