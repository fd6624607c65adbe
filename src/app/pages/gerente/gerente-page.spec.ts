/*
 * Checks the manager's board in two layers. A table feeds partial summaries straight to the
 * functions that build the cards, and one test opens the page and moves the clock to follow its
 * polling through success, failure and closing.
 */
import { OpenPage } from '../../../testing/open-page';
import { GerentePage } from './gerente-page';
import { negocio, operacionHoy, ResumenGerente } from './resumen-gerente';

const ACTUALIZADO = '2026-03-10T15:04:00Z';
/**
 * Flattens each card to "label|figure|detail|mark", with nothing where a part is missing. The last
 * step turns no-break blanks, as currency formats may hold, into plain ones, so the expected texts
 * can be typed normally.
 */
const said = (resumen: Partial<ResumenGerente>): string[] =>
  [operacionHoy, negocio]
    .flatMap((cards) => cards({ actualizado: ACTUALIZADO, ...resumen }))
    .map(({ label, figure, detail = '', mark }) => [label, figure, detail, mark ?? ''].join('|').replace(/\s/g, ' '));

// The rows pin the edge cases: a missing block gives no card, a count of 0 still gives one, and
// null or an empty list counts as 0 in the detail.
it.each<[Partial<ResumenGerente>, string[]]>([
  [{}, []],
  [{ puestos: 0 }, ['Puestos activos|0||']],
  [{ turnos: { sin_cubrir_hoy: 0, sin_cubrir_7d: 4 } }, ['Turnos sin cubrir hoy|0|4 en los próximos 7 días|']],
  [{ turnos: { sin_cubrir_hoy: 1, sin_cubrir_7d: 4 } }, ['Turnos sin cubrir hoy|1|4 en los próximos 7 días|rojo']],
  [{ ausencias: { hoy: 2, solicitudes_pendientes: 3 } }, ['Ausentes hoy|2|0 incapacitados · 0 en vacaciones · 3 solicitudes|']],
  [{ casos: { abiertos: 4, criticos: null } }, ['Casos abiertos|4|0 vencidos · 0 alta o crítica|']],
  [{ novedades: { ultimas_24h: 9, graves: [] } }, ['Novedades 24 h|9|0 graves|']],
  [
    { facturacion: { facturado_mes: 1_500_000, facturas_mes: 2, cartera: 9, cartera_vencida: 0, facturas_vencidas: 0 } },
    ['Facturado en el mes|$ 1.500.000|2 facturas|verde', 'Cartera|$ 9|$ 0 vencida · 0 facturas|'],
  ],
])('%j gives the cards %j', (resumen, cards) => {
  expect(said(resumen)).toEqual(cards);
});

it('asks again every two minutes, and keeps the last figures through a failure', async () => {
  const page = new OpenPage(GerentePage);
  expect(page.text()).toContain('Cargando…');
  const resumen = {
    actualizado: ACTUALIZADO,
    puestos: 7,
    cursos: {},
    contratos: { por_vencer: [{ puesto: 'Norte', vence: '2026-04-01' }] },
  };
  // The empty `cursos` block still gives a card, with a dash for its figure and 0 in its detail.
  // The time sent as 15:04 UTC is expected as 10:04.
  page.answer('GET', '/gerente/resumen', resumen);
  expect(page.text()).toContain('Actualizado 10/03/2026 10:04 · se refresca cada 2 minutos');
  expect(page.text()).toContain('Norte vence 01/04/2026');
  expect(page.text()).toContain('— Cursos vencidos 0 vencen en 30 días');
  expect(page.texts('h2')).toEqual(['Operación hoy', 'Contratos de puestos que vencen en 60 días']);

  // One polling interval, the same 120 seconds as in the page.
  await vi.advanceTimersByTimeAsync(120_000);
  page.answer('GET', '/gerente/resumen', 500);
  // The alert appears beside the old figures. Only "Puestos activos" is a link, because the card
  // for courses has no path.
  expect([page.texts('[role=alert]')[0], page.texts('li a')]).toEqual([
    expect.stringContaining('No se pudo cargar el tablero'),
    ['Puestos activos'],
  ]);
  await vi.advanceTimersByTimeAsync(120_000);
  page.answer('GET', '/gerente/resumen', resumen);
  expect(page.texts('[role=alert]')).toEqual([]);
  // Two further intervals pass after the page is destroyed, and neither may leave a request
  // waiting.
  page.fixture.destroy();
  await vi.advanceTimersByTimeAsync(240_000);
  expect(page.waiting('GET', '/gerente/resumen')).toEqual([]);
});
