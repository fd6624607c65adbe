/*
 * Runs the page against prepared HTTP answers and checks the requests it sends and the text it
 * renders. `open()` makes the page and answers the catalogue and the asset figures; a test answers
 * the other requests itself, in the order it needs. `page.answer` gives back what was sent, the
 * query of a GET or the body of a PATCH, so one line can both feed the page and check the request.
 * `page.told` gathers the messages shown to the user.
 */
import { TestBed } from '@angular/core/testing';
import { OpenPage } from '@testing/open-page';
import { MediosTecnologicosPage } from './medios-tecnologicos-page';

/**
 * It knows neither the system "alarma" nor the state "cerrado", so rows with them go through the
 * page without a catalogue label.
 */
const CATALOGO = {
  sistemas: [{ code: 'cctv', label: 'CCTV' }],
  elementos: [],
  estados_equipo: [{ code: 'operativo', label: 'Operativo' }],
  estados_requerimiento: [
    { code: 'programado', label: 'Programado' },
    { code: 'en_proceso', label: 'En proceso' },
    { code: 'cancelado', label: 'Cancelado' },
  ],
  origenes: [],
};
/**
 * The site comes with its name, so the row can show it although no test answers a request for the
 * sites. The -1 days become "Venció ayer".
 */
const DOMO = {
  _id: 'm1',
  un_id: { _id: 'u1', nombre: 'TORRE ANDINA PH' },
  sistema: 'cctv',
  tipo_elemento_label: 'Cámara domo',
  codigo: 'CAM-01',
  propiedad: 'tercero',
  estado: 'operativo',
  nivel_mantenimiento: 'rojo',
  dias_para_mantenimiento: -1,
};
/**
 * The opposite of the other asset: a bare site id and no label, code or state, which is why its
 * row is mostly dashes.
 */
const PANEL = { _id: 'm2', un_id: 'u1', sistema: 'alarma', nivel_mantenimiento: 'sin_ciclo' };
/**
 * The state doubles as the id, so a path such as `/mt-requerimientos/pendiente/estado` tells which
 * row was acted on. Two rows with one state would share an id.
 */
const requerimiento = (estado: string, more: object = {}) => ({ _id: estado, consecutivo: `MT-${estado}`, un_id: 'u1', estado, ...more });
/**
 * A larger total than the rows given makes the paginator offer more pages.
 */
const lista = (items: object[], total = items.length) => ({ items, total });

/**
 * Permissions are given in short: "read" becomes "medios.read".
 */
function open(permissions: readonly string[] = ['create', 'update', 'delete']) {
  const page = new OpenPage(MediosTecnologicosPage, { permissions: permissions.map((one) => `medios.${one}`) });
  page.answer('GET', '/mt-catalogo', CATALOGO);
  page.answer('GET', '/medios-tecnologicos/kpis', { total: 2, sedes_con_equipos: 1, por_estado: { operativo: 1 }, vencidos: 1 });
  // Tabs that were opened stay in the document under `hidden`, so their rows are left out before
  // counting. The row number starts at 0.
  const menu = async (row: number): Promise<string[]> => {
    const trigger = [...document.querySelectorAll<HTMLElement>('tbody tr')].filter((tr) => !tr.closest('[hidden]'))[row];
    trigger!.querySelector<HTMLElement>('.mv-trigger')!.click();
    await page.settle();
    return page.texts('[role=menuitem]');
  };
  return { page, menu };
}

describe('MediosTecnologicosPage', () => {
  beforeEach(() => TestBed.configureTestingModule({ imports: [MediosTecnologicosPage] }).compileComponents());

  it('shows how each asset stands; what could not be read is no zero', () => {
    const { page } = open();
    page.answer('GET', '/mt-requerimientos/kpis', 500);
    // No rows but three pending: the number on the reports tab has to come from `pendientes`, not
    // from the list.
    page.answer('GET', '/mt-reportes-campo', { items: [], total: 0, pendientes: 3 });
    expect(page.answer('GET', '/medios-tecnologicos', lista([DOMO, PANEL]))).toBe('page=1&limit=25');
    // The last cell of each row is left out, as it holds the action menu.
    expect(page.texts('tbody td:not(:last-child)')).toEqual([
      ...['Cámara domoCCTV', 'CAM-01', 'Torre Andina PH', '—', 'De un tercero', 'Operativo', 'Venció ayer'],
      ...['—alarma', '—', '—', '—', 'Propio', '—', 'Sin ciclo'],
    ]);
    // "Trabajos abiertos" has a dash because its request failed, "Fuera de servicio" because the
    // answer has no count for that state. Neither may turn into a 0.
    expect(page.texts('mv-figure-card')).toEqual([
      ...['Equipos 2en 1 sede', 'Operativos 1funcionando bien', 'Trabajos abiertos —sin cerrar'],
      ...['Fuera de servicio —no están operando', 'Preventivo vencido 1les pasó la fecha'],
    ]);
    expect(page.text()).toContain('No fue posible cargar las cifras.');
    expect(page.text()).toContain('Reportes de campo 3');
  });

  it('searches with Enter, and shares one page size among its lists', async () => {
    const { page } = open();
    // 120 rows at 25 a page make five pages, so page 3 can be pressed.
    page.answer('GET', '/medios-tecnologicos', lista([DOMO], 120));
    await page.settle();
    await page.press('3');
    expect(page.answer('GET', '/medios-tecnologicos', lista([DOMO], 120))).toBe('page=3&limit=25');
    await page.write('Código, serial, marca, ubicación…', 'domo');
    // Typing alone sends nothing; the request goes out with Enter, and then from page 1 instead of
    // page 3.
    expect(page.waiting('GET', '/medios-tecnologicos')).toHaveLength(0);
    const box = document.querySelector('input[type=search]')!;
    box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    expect(page.answer('GET', '/medios-tecnologicos', lista([DOMO], 120))).toBe('page=1&limit=25&search=domo');

    await page.press('Todos los sistemas');
    await page.press('CCTV');
    expect(page.answer('GET', '/medios-tecnologicos', lista([DOMO]))).toBe('page=1&limit=25&sistema=cctv&search=domo');
    await page.press('Todos los sistemas');
    // The first option takes the filter away: the next query no longer names a system but keeps
    // the search.
    document.querySelector<HTMLElement>('[role=option]')!.click();
    await page.settle();
    expect(page.answer('GET', '/medios-tecnologicos', lista([DOMO], 120))).toBe('page=1&limit=25&search=domo');

    await page.press('Requerimientos');
    page.answer('GET', '/mt-requerimientos', lista([requerimiento('cerrado')], 60));
    await page.settle();
    // The inventory's paginator is still in the document, so the last one belongs to the tab now
    // shown.
    const sizes = [...document.querySelectorAll<HTMLElement>('.p-paginator [role=combobox]')].at(-1)!;
    sizes.click();
    await page.settle();
    await page.press('50');
    expect(page.answer('GET', '/mt-requerimientos', lista([requerimiento('cerrado')], 60))).toBe('page=1&limit=50');
    await page.press('Inventario');
    // The inventory was loaded with 25 rows and finds the shared size at 50 when it is shown
    // again: it starts over at page 1, and the search survives.
    expect(page.answer('GET', '/medios-tecnologicos', lista([DOMO], 120))).toBe('page=1&limit=50&search=domo');
  });

  it('offers what the state of a requirement allows, and moves it', async () => {
    const { page, menu } = open();
    await page.press('Requerimientos');
    // Five o'clock UTC is midnight at UTC-5, so the dialog shows the day as 04/05/2026, day first.
    // Choosing the 5th sends `2026-05-05T05:00:00.000Z` by the same rule.
    const fecha_programada = '2026-05-04T05:00:00.000Z';
    const items = [requerimiento('finalizado'), requerimiento('cerrado'), requerimiento('pendiente', { fecha_programada })];
    page.answer('GET', '/mt-requerimientos', lista(items));
    expect(await menu(0)).toEqual(['Abrir', 'Mover a en proceso', 'Cerrar y generar acta', 'Eliminar']);
    await page.press('Cerrar y generar acta');
    // It holds up no other one.
    await menu(2);
    await page.press('Eliminar');
    page.answer('DELETE', '/mt-requerimientos/pendiente', 500);
    const refused = { code: 'lineas_sin_resultado', detail: { equipos: ['Domo CAM-01', 'Panel'] } };
    // The closing was sent first but is answered after the deletion, so the messages below come in
    // the order of the answers. The names in `detail` must reach the user.
    page.waiting('POST', '/mt-requerimientos/finalizado/cerrar')[0]!.flush(refused, { status: 409, statusText: 'refused' });
    expect(page.told).toEqual([
      'No se pudo: Inténtalo de nuevo.',
      'Falta información: Falta el resultado de: Domo CAM-01, Panel. Sin eso el acta sale en blanco.',
    ]);
    // A colleague may have been faster.
    await page.settle();
    // Each of the two failures asks for the list again, so more than one request may be waiting.
    page.answerAll('GET', '/mt-requerimientos', () => lista(items));
    await page.settle();
    expect(await menu(1)).toEqual(['Abrir', 'Generar el acta']);

    await menu(2);
    await page.press('Mover a programado');
    const day = document.querySelector<HTMLInputElement>('[role=dialog] mv-day-field input')!;
    expect(day.value).toBe('04/05/2026');
    // An empty date has to be stopped in the dialog, before any PATCH is sent.
    await page.write('Fecha programada', '');
    await page.press('Confirmar');
    expect(page.text()).toContain('Para programarlo hay que decir para cuándo.');
    await page.write('Fecha programada', '05/05/2026');
    await page.press('Confirmar');
    expect(page.answer('PATCH', '/mt-requerimientos/pendiente/estado', {})).toEqual({
      estado: 'programado',
      nota: '',
      motivo_cancelacion: '',
      fecha_programada: '2026-05-05T05:00:00.000Z',
    });
    expect(page.told.at(-1)).toBe('Estado actualizado: Quedó en programado.');
    // The move has asked for the list once, and this request stays unanswered, so the rows below
    // are still the old ones.
    expect(page.waiting('GET', '/mt-requerimientos')).toHaveLength(1);

    await menu(2);
    await page.press('Mover a en proceso');
    await page.press('Confirmar');
    page.answer('PATCH', '/mt-requerimientos/pendiente/estado', {});
    // The label "En proceso" brings its own "en", so the message must not read "Quedó en en
    // proceso".
    expect(page.told.at(-1)).toBe('Estado actualizado: Quedó en proceso.');
  });

  it('lets who may only read look, and nothing else', async () => {
    const { page, menu } = open(['read']);
    page.answer('GET', '/medios-tecnologicos', lista([]));
    // Exporting only reads, so it is the one button left.
    expect(page.texts('mv-page-header button, mv-medios-inventario p-button')).toEqual(['Exportar']);
    await page.press('Requerimientos');
    page.answer('GET', '/mt-requerimientos', lista([requerimiento('finalizado')]));
    expect(await menu(0)).toEqual(['Abrir']);
  });

  it('asks again for a catalogue that got lost, and says which preventives are unknown', async () => {
    const page = new OpenPage(MediosTecnologicosPage);
    page.answer('GET', '/mt-catalogo', 500);
    // Changing the tab asks for the catalogue again. The first request had to be answered before,
    // because a second one isn't sent while one is under way.
    await page.press('Tablero');
    page.answer('GET', '/mt-catalogo', CATALOGO);
    page.answer('GET', '/mt-requerimientos/preventivos-pendientes', 500);
    expect(page.text()).toContain('No fue posible cargar los preventivos.');
    await page.press('Reintentar');
    // The 15 days are the default of `preventivosPendientes`, and the text below repeats them.
    expect(page.answer('GET', '/mt-requerimientos/preventivos-pendientes', lista([]))).toBe('dias=15');
    expect(page.text()).toContain('Nada por vencer en los próximos 15 días');
  });
});
