/*
 * Tests the helpers for days and figures with plain numbers, and then the page itself by answering
 * its requests by hand. `open` deals with what the page asks for at the start, so each test begins
 * with one restriction, one pending alert and no organisation chosen.
 */
import { OpenPage } from '@testing/open-page';
import { DomusExtraPage } from './domus-control-page';
import { alto, fechaHaceDias, promedioDiario } from './restriccion';

const AT = '/domus-extra';
const LILI = { _id: 'c1', nombre: 'Lili' };
/**
 * In UTC this instant is already 04:59:59 on 6 March, yet the row must say 05/03/2026.
 */
const PLACA = { _id: 'r1', company_id: LILI, placa: 'KJT 482', motivo: 'Hurto', hasta: '2026-03-05T23:59:59-05:00', activo: false };
const ALERTA = { _id: 'a1', at: '2026-03-05T13:00:00Z', visitante: 'LUIS', company_id: LILI, motivo: 'Hurto', atendida: false };

function open() {
  const page = new OpenPage(DomusExtraPage);
  page.answer('GET', `${AT}/companias`, { items: [LILI, { _id: 'c2', nombre: 'Norte' }] });
  // This is the request for the number on the tab; the list of alerts itself is asked for only
  // when its tab is opened.
  page.answer('GET', `${AT}/alertas`, { items: [ALERTA] });
  expect(page.answer('GET', `${AT}/restricciones`, { items: [PLACA] })).toBe('activos=0');
  return page;
}

it('a range of days goes by the date in Colombia; bars and average by the busiest hour and all days', () => {
  // At 02:00 UTC on 5 March it is 21:00 on the 4th in Colombia, so today is 2026-03-04 and 29 days
  // earlier is 2026-02-03.
  vi.useFakeTimers({ now: new Date('2026-03-05T02:00:00Z') });
  expect([fechaHaceDias(29), fechaHaceDias(0)]).toEqual(['2026-02-03', '2026-03-04']);
  // 7 of 12 is 58.3 %, drawn as 58. When nobody came the divisor is 1 instead of 0, which gives 0
  // and not NaN.
  expect([alto(7, [{ n: 12 }, { n: 7 }]), alto(0, [{ n: 0 }])]).toEqual([58, 0]);
  // 45 visits in 30 days are 1.5 a day; without days the total is divided by 1.
  expect([promedioDiario({ total: 45, por_dia: Array(30).fill({ dia: '', n: 0 }) }), promedioDiario({ total: 45, por_dia: [] })]).toEqual([
    1.5, 45,
  ]);
});

describe('DomusExtraPage', () => {
  it('an entry keeps its last day and what a colleague changed when it is saved', async () => {
    const page = open();
    expect(page.texts('tbody tr')).toEqual([expect.stringMatching(/^— Placa KJT 482.*Hasta 05\/03\/2026 Inactiva/)]);
    await page.press('Editar KJT 482');
    await page.write('Lo solicitó', 'Policía');
    await page.press('Guardar');
    // Saving reads the entries again before it writes. A colleague has changed `motivo` meanwhile,
    // and the PUT must carry that change together with the field typed here.
    page.answer('GET', `${AT}/restricciones`, { items: [{ ...PLACA, motivo: 'Dos hurtos' }] });
    await page.settle();
    expect(page.answer('PUT', `${AT}/restricciones/r1`, {})).toMatchObject({
      company_id: 'c1',
      motivo: 'Dos hurtos',
      solicitado_por: 'Policía',
      hasta: PLACA.hasta,
    });
  });

  it('an alert is attended once; the badge follows', async () => {
    const page = open();
    expect(page.texts('[role=tab]')[1]).toBe('Alertas 1');
    await page.press('Alertas 1');
    // The first visit to the tab sends the request for the whole list, which from then on also
    // provides the number.
    page.answer('GET', `${AT}/alertas`, { items: [ALERTA] });
    await page.press('Atender');
    expect(page.answer('POST', `${AT}/alertas/a1/atender`, {})).toEqual({ nota: 'Motivo' });
    // The reload after attending brings the alert back as attended, and a count of 0 leaves the
    // tab without a number.
    page.answer('GET', `${AT}/alertas`, { items: [{ ...ALERTA, atendida: true }] });
    expect(page.texts('[role=tab]')[1]).toBe('Alertas');
  });

  it('figures belong to the organisation for which they were loaded', async () => {
    const page = open();
    await page.press('Visitantes por oficina');
    await page.press('Consultar');
    // Without an organisation the button sends nothing and the hint stays.
    expect(page.text()).toContain('Escoja la copropiedad o el edificio y consulte.');
    await page.press('Copropiedad o edificio');
    await page.press('Lili');
    // What nobody counted is missing.
    page.answer('GET', `${AT}/visitantes`, {
      total: 3,
      por_oficina: [{ oficina: 'T1', n: 3, distintos: 2 }],
      frecuentes: [{ nombre: 'Ana' }],
    });
    expect(page.text()).toMatch(/2 personas\s*3/);
    // Days in reverse and a failure leave them where they are.
    await page.write('Del', '31/12/2099');
    await page.press('Consultar');
    // The range ends before it begins, so the user is warned and no request leaves the page.
    expect(page.waiting('GET', `${AT}/visitantes`)).toEqual([]);
    await page.write('Del', '01/01/2026');
    await page.press('Consultar');
    page.answer('GET', `${AT}/visitantes`, 500);
    // The failed request leaves the earlier figures standing, since they still belong to the same
    // organisation.
    expect(page.text()).toMatch(/2 personas\s*3/);
    expect(page.told).toEqual(['Revisa las fechas: El primer día es posterior al último.', 'Error: No se pudo completar']);
    await page.press('Copropiedad o edificio');
    await page.press('Norte');
    // Choosing another organisation removes them at once, before its own have arrived.
    expect(page.text()).not.toContain('2 personas');
  });
});
