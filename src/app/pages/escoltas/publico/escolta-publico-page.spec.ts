/*
 * Drives the public pages of an escort service through what they show, with HTTP answers given by
 * hand. `open` creates the escort's page, answers its first load and hands back `read` for the
 * loads that follow a report. Since a request stays open until a case answers it, the cases can
 * choose the order of events: a failure, a late success or two reports at once. The last table
 * puts the same empty answer to all three pages.
 */
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { OpenPage } from '@testing/open-page';
import { CalificarEscoltaPage } from './calificar-escolta-page';
import { EscoltaPublicoPage } from './escolta-publico-page';
import { SeguimientoEscoltaPage } from './seguimiento-escolta-page';

const PUBLIC = '/public/escolta';
const SERVICIO = {
  numero: 'ESC-1',
  tipo: 'Escolta de carga',
  cliente: 'Café del Sur',
  origen: 'Cali',
  destino: 'Pasto',
  estado: 'en_curso',
  salida_programada: '2026-03-05T13:30:00Z',
  escoltas: [{ nombre: 'Ana', lider: true }],
  precintos: ['A1'],
};
/**
 * The empty list of expenses is deliberate: one case needs a form that has a list without choices.
 * The first entry of a list is what its form starts with.
 */
const LISTAS = { detencion: ['Tanqueo', 'Almuerzo'], preoperativo: ['Llantas', 'Luces'], gasto: [] };

function open(servicio: object = {}, more: object = {}) {
  const route = { snapshot: { queryParamMap: convertToParamMap({ t: 'abc' }) } };
  const page = new OpenPage(EscoltaPublicoPage, { providers: [{ provide: ActivatedRoute, useValue: route }] });
  // The later spreads win: `change` goes over the order given to `open`, and `others` over the
  // rest of the answer. A case can so move the order on, say from en_curso to detenido.
  const read = (change: object = {}, others: object = {}): unknown =>
    page.answer('GET', `${PUBLIC}/servicio`, {
      servicio: { ...SERVICIO, ...servicio, ...change },
      yo: {},
      listas: LISTAS,
      ...more,
      ...others,
    });
  // Answers the first load, and checks that it carried the token of the link.
  expect(read()).toBe('t=abc');
  const buttons = (): string[] => page.texts('button');
  return { page, read, buttons };
}

describe('EscoltaPublicoPage', () => {
  beforeEach(() => {
    // The page scrolls to its top when a form opens and after a report, which has no meaning in a
    // test.
    vi.stubGlobal('scrollTo', () => undefined);
  });
  afterEach(() => {
    vi.unstubAllGlobals();
  });

  // The state alone doesn't decide: a relieved escort gets no buttons in en_curso, but may still
  // register an expense in por_aprobar. The temperature step needs `activo` in the order.
  it.each([
    [{ estado: 'programado' }, { pide_aceptar: true }, 'Acepto la orden'],
    [{ estado: 'programado' }, { yo: { preoperativo: true } }, 'Preoperativo ✓ / Iniciar servicio'],
    [
      { estado: 'detenido', temperatura: { activo: true } },
      {},
      'Reanudar marcha / Novedad / Temperatura / Gasto / Relevo / Entrega final / PÁNICO',
    ],
    [{}, {}, 'Reporte en tránsito / Detención / Novedad / Gasto / Relevo / Entrega final / PÁNICO'],
    [{}, { yo: { relevado: true } }, ''],
    [{ estado: 'por_aprobar' }, { yo: { relevado: true } }, 'Registrar un gasto'],
    [{ estado: 'finalizado' }, {}, ''],
  ])('offers what its state allows: %o %o', (servicio, more, steps) => {
    expect(open(servicio, more).buttons().join(' / ')).toBe(steps);
  });

  it('keeps a report that could not be sent, and tells why', async () => {
    const { page, read } = open();
    await page.press('Detención');
    await page.write('Minutos estimados', '25');
    await page.press('Enviar');
    const [sent] = page.waiting('POST', `${PUBLIC}/reporte`);
    // Nobody chose Tanqueo: it is the first entry of the list, which the form takes when it opens.
    expect(sent!.request.body).toMatchObject({ t: 'abc', tipo: 'detencion', subtipo: 'Tanqueo', minutos: 25, fotos: [] });
    // A ProgressEvent gives the error status 0, which the page words as a missing connection. The
    // form closes only on success, so the second Enviar needs no new input.
    sent!.error(new ProgressEvent('error'));
    await page.settle();
    expect(page.text()).toContain('Sin conexión. Intente de nuevo cuando tenga señal.');
    await page.press('Enviar');
    page.answer('POST', `${PUBLIC}/reporte`, {});
    read({ estado: 'detenido' });
    expect(page.text()).toContain('Reporte enviado');
    expect(page.text()).not.toContain('Minutos estimados');
  });

  it('says no kind of expense where the company offers none', async () => {
    const { page } = open();
    await page.press('Gasto');
    await page.press('Enviar');
    const [sent] = page.waiting('POST', `${PUBLIC}/reporte`);
    // The serialized body is compared because the object still holds `subtipo` as undefined; the
    // key disappears only in the JSON.
    expect(Object.keys(JSON.parse(sent!.request.serializeBody() as string) as object)).toEqual(['t', 'tipo', 'at', 'fotos']);
  });

  it('calls for help while a report is on its way, and the late answer leaves the next form alone', async () => {
    vi.stubGlobal('confirm', () => true);
    const { page } = open();
    await page.press('Reporte en tránsito');
    await page.press('Enviar');
    await page.press('Volver');
    await page.press('PÁNICO');
    // Both requests wait at once because each has an operation of its own. With a shared one, the
    // call for help could depend on the report.
    const [report, panic] = page.waiting('POST', `${PUBLIC}/reporte`);
    expect([report!.request.body.tipo, panic!.request.body.tipo]).toEqual(['transito', 'panico']);
    await page.press('Entrega final');
    await page.write('Nombre de quien recibe', 'Luz Mina');
    panic!.flush({});
    // This report came from a form that was already closed. Its success must not close the
    // delivery form, which is another object in `modo`.
    report!.flush({});
    await page.settle();
    // Each success asks for the order again, so all the reads that wait are answered. The new
    // state must not disturb the open form either.
    page.answerAll('GET', `${PUBLIC}/servicio`, () => ({ servicio: { ...SERVICIO, estado: 'detenido' }, yo: {} }));
    expect(document.querySelector<HTMLInputElement>('input[name=nombre]')?.value).toBe('Luz Mina');
    await page.press('Enviar');
    expect(page.text()).toContain('Falta la firma de quien recibe');
    // The check for the signature comes before any request, so nothing may have gone to the
    // server.
    expect(page.waiting('POST', `${PUBLIC}/final`)).toEqual([]);
  });

  it('never leaves the success of a report beside the failure of a call for help', async () => {
    vi.stubGlobal('confirm', () => true);
    const { page, read } = open();
    await page.press('Reporte en tránsito');
    await page.press('Enviar');
    page.answer('POST', `${PUBLIC}/reporte`, {});
    read();
    expect(page.text()).toContain('Reporte enviado');
    await page.press('PÁNICO');
    expect(page.texts('button').at(-1)).toBe('Enviando…');
    page.answer('POST', `${PUBLIC}/reporte`, 500);
    await page.settle();
    expect(page.text()).toContain('No se pudo enviar');
    // The page clears the old message as the new request starts, not when it ends.
    expect(page.text()).not.toContain('Reporte enviado');
  });

  it('tells a dead link from a lost connection', () => {
    const route = { snapshot: { queryParamMap: convertToParamMap({}) } };
    const page = new OpenPage(EscoltaPublicoPage, { providers: [{ provide: ActivatedRoute, useValue: route }] });
    page.answer('GET', `${PUBLIC}/servicio`, 404);
    expect(page.text()).toContain('No se pudo abrir el servicio');
  });
});

it.each([
  [EscoltaPublicoPage, 'servicio', 'No se pudo abrir el servicio'],
  [SeguimientoEscoltaPage, 'seguimiento', 'El enlace no existe o ya venció'],
  [CalificarEscoltaPage, 'calificar', 'Enlace no válido'],
] as const)('%o says that its link can’t be opened when the answer is empty', (component, path, text) => {
  const route = { snapshot: { queryParamMap: convertToParamMap({ t: 'abc' }) } };
  const page = new OpenPage<unknown>(component, { providers: [{ provide: ActivatedRoute, useValue: route }] });
  // The request itself succeeds here, but brings no order. Each page must then show its own text
  // for a dead link instead of loading on or showing blank fields.
  page.answer('GET', `${PUBLIC}/${path}`, {});
  expect(page.text()).toContain(text);
});
