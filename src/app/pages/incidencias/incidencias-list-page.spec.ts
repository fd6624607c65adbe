/*
 * Drives the incidents page through its controls and answers its requests by hand, checking what
 * the table, the dialogs and the messages then say. `open` builds the page with a fake map and a
 * route whose query parameters can change, and answers the figures that are asked for at the
 * start. Each test then decides when a list, a closing or a reply gets its answer, which is how
 * late and refused answers are played.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, ParamMap } from '@angular/router';
import { fakeMaps } from '@testing/fake-map';
import { BehaviorSubject } from 'rxjs';
import { OpenPage } from '../../../testing/open-page';
import { IncidenciasListPage } from './incidencias-list-page';

const NORTE = { _id: 'u1', nombre: 'TORRE NORTE', ciudad_centro_trabajo: 'Cali' };
const HUMO = { _id: 'a', un_id: NORTE, descripcion: 'Humo', criticidad: 'critica', estado: 'abierta', fecha: '2026-03-10T10:00:00Z' };
/**
 * Exercises the fallbacks: the site is a bare id, there is no grade, and the date is in
 * `created_at`.
 */
const RUIDO = {
  _id: 'b',
  un_id: 'u2',
  descripcion: 'Ruido',
  estado: 'atendida',
  created_at: '2026-03-11T10:00:00Z',
  respuestas_historial: [{ texto: 'Se avisó' }],
};
/**
 * Has no date and no state, and a grade that isn't in the table.
 */
const SIN_FECHA = { _id: 'c', un_id: NORTE, descripcion: 'Malla rota', criticidad: 'rara' };

function open(items: object[] = [HUMO, RUIDO, SIN_FECHA]) {
  // A subject, so that `follow` can change the link while the page is in view.
  const link = new BehaviorSubject<ParamMap>(convertToParamMap({}));
  const page = new OpenPage(IncidenciasListPage, {
    providers: [fakeMaps(), { provide: ActivatedRoute, useValue: { queryParamMap: link } }],
  });
  // The figures take two requests. Tests call this again after a change that makes the page ask
  // for them anew.
  const counted = (): void => {
    page.answer('GET', '/incidencias/kpis', { abiertas: 1, atendidas: 1, total: 3 });
    page.answer('GET', '/incidencias/kpis_by_centro_costo', {
      items: [{ centro_costo_id: 'c1', label: 'Cali', abiertas: 1, atendidas: 0 }],
    });
  };
  counted();
  // Gives back the query that was sent, for the caller to check. A number in place of an object is
  // the HTTP status of a failure.
  const search = async (answer: object | number = { items, total: items.length }): Promise<string> => {
    await page.press('Buscar');
    return String(page.answer('GET', '/incidencias', answer));
  };
  const follow = async (open: string): Promise<void> => {
    link.next(convertToParamMap({ open }));
    await page.settle();
  };
  return { page, counted, search, follow, column: (nth: number) => page.texts(`tbody td:nth-child(${nth})`) };
}

describe('IncidenciasListPage', () => {
  beforeEach(() => TestBed.configureTestingModule({ imports: [IncidenciasListPage] }).compileComponents());

  it('asks for nothing before a period; then searches, grades and sorts what came', async () => {
    const { page, search, column } = open();
    expect([page.waiting('GET', '/incidencias').length, page.text().includes('Selecciona un rango de fechas')]).toEqual([0, true]);
    expect(await search()).toMatch(/^page=1&limit=10000&fecha_from=.*Z&fecha_to=.*Z$/);
    // Newest first: Ruido of 11 March by its `created_at`, Humo of 10 March, then the undated one.
    // The missing grade and "rara" both read "Baja".
    expect([column(4), column(6), column(7)]).toEqual([
      ['Ruido', 'Humo', 'Malla rota'],
      ['Baja', 'Crítica', 'Baja'],
      ['En seguimiento', 'Abierta', '—'],
    ]);
    await page.press('Criticidad');
    await page.press('Baja');
    // Ruido and Malla rota are both "Baja", but only the second is at Torre Norte, so one row of
    // three is left.
    await page.write('Buscar por UN, reportante, descripción…', 'torre norte');
    expect([column(4), page.text()]).toEqual([['Malla rota'], expect.stringContaining('1 resultado de 3 cargadas')]);
    // One press takes away both the grade and the text.
    await page.press('Limpiar');
    expect(column(4)).toHaveLength(3);
  });

  it('the toolbar’s cost centre takes the place of the period bar’s, also when it is cleared', async () => {
    const { page, search } = open();
    page.answerAll('GET', '/centros-costo', () => ({ items: ['Buga', 'Cali'].map((label) => ({ _id: label, label })) }));
    await page.press('Centro de Costo');
    await page.press('Buga');
    expect(await search()).toMatch(/&centro_costo_id=Buga$/);
    const ofToolbar = '[aria-label="Centro de costo del período"]';
    await page.press('Centro de costo del período');
    await page.press('Cali');
    // Choosing in the toolbar searches at once, without "Buscar".
    expect(page.answer('GET', '/incidencias', { items: [] })).toMatch(/&centro_costo_id=Cali$/);
    // "Buscar" sends the period bar's own centre again, while the toolbar goes on showing "Cali".
    expect([await search(), page.texts(ofToolbar)]).toEqual([expect.stringMatching(/&centro_costo_id=Buga$/), ['Cali']]);
    const clear = new MouseEvent('click', { bubbles: true });
    document.querySelector(ofToolbar)!.closest('p-select')!.querySelector('[data-pc-section=clearicon]')!.dispatchEvent(clear);
    await page.settle();
    // Clearing drops the centre altogether; it doesn't fall back to "Buga".
    expect(page.answer('GET', '/incidencias', { items: [] })).not.toContain('centro');
  });

  it('says that the period could not be read, and shows no rows of the one before', async () => {
    const { page, search, column } = open();
    // A good answer first, so that there are rows that could wrongly stay.
    await search();
    await search(500);
    expect([column(4), page.text()]).toEqual([[], expect.stringContaining('No fue posible cargar las incidencias del período.')]);
    // A failure must not read like a period without incidents.
    expect(page.text()).not.toContain('Sin incidencias');
  });

  it('closes a followed-up case from its row, keeping the comment when that is refused', async () => {
    const { page, search, counted, column } = open([RUIDO]);
    await search();
    await page.press('Acciones');
    await page.press('Cerrar caso');
    await page.write('Comentario de cierre (obligatorio)', ' Listo ');
    await page.press('Cerrar incidencia');
    // The comment is sent trimmed: " Listo " goes out as "Listo".
    expect(page.answer('POST', '/incidencias/b/cerrar', 500)).toEqual({ comentario: 'Listo' });
    // Pressed again without writing anything, which works only if the refused comment is still in
    // its box.
    await page.press('Cerrar incidencia');
    page.answer('POST', '/incidencias/b/cerrar', { item: { ...RUIDO, estado: 'cerrada' } });
    // A closing that succeeds makes the page ask for the figures again, but the list isn't asked
    // for: the row changes from the answer itself.
    counted();
    expect(column(7)).toEqual(['Cerrada']);
    expect(page.told).toEqual([
      'Error: No fue posible cerrar la incidencia.',
      'Cerrada: La incidencia fue marcada como cerrada con tu comentario.',
    ]);
  });

  it('the answer to one closing leaves alone the comment with which the next case is being closed', async () => {
    const { page, search } = open([RUIDO, { ...RUIDO, _id: 'd' }]);
    await search();
    // Opens the closing dialog of the given row, counted from 0, and writes without sending.
    const comment = async (row: number, text: string): Promise<void> => {
      document.querySelectorAll<HTMLElement>('[aria-label="Acciones"]')[row]!.click();
      await page.settle();
      await page.press('Cerrar caso');
      await page.write('Comentario de cierre (obligatorio)', text);
    };
    await comment(0, 'Listo');
    await page.press('Cerrar incidencia');
    // Escape leaves the first dialog while its POST is still unanswered.
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    await page.settle();
    await comment(1, 'A medio escribir');
    // The answer for `b` lands while the comment for `d` is half written.
    page.answer('POST', '/incidencias/b/cerrar', { item: { ...RUIDO, estado: 'cerrada' } });
    await page.settle();
    expect(document.querySelector('textarea')?.value).toBe('A medio escribir');
  });

  it('opens the case of a link, unless the person has gone on to another one', async () => {
    const { page, search, follow } = open();
    await search();
    const shown = (): string => page.texts('mv-incidencia-detail-dialog, [role=dialog]').join();
    // This case is among the rows, so it can be shown before its own request is answered.
    await follow('a');
    // It is there at once, and read anew: it may be old.
    expect([page.waiting('GET', '/incidencias/a').length, shown()]).toEqual([1, expect.stringContaining('Humo')]);

    // This one isn't among the rows, so it has to wait for its answer. Clicking the first row,
    // Ruido, in the meantime must cancel the request.
    await follow('lejana');
    const [late] = page.waiting('GET', '/incidencias/lejana');
    document.querySelector<HTMLElement>('tbody tr')!.click();
    await page.settle();
    expect([late?.cancelled, shown()]).toEqual([true, expect.stringContaining('Ruido')]);
    // A link to a case that is gone gets a message of its own.
    await follow('borrada');
    page.answer('GET', '/incidencias/borrada', 404);
    expect(page.told).toEqual(['No encontrada: La incidencia ya no está disponible.']);
  });

  it('an answer that comes late changes the row of its case, not the one in view', async () => {
    const { page, search, counted, column } = open();
    await search();
    const rows = document.querySelectorAll<HTMLElement>('tbody tr');
    // With the newest first, `rows[1]` is Humo and `rows[0]` is Ruido.
    rows[1]!.click();
    await page.settle();
    await page.write('Nueva respuesta', 'Va el supervisor');
    await page.press('Publicar');
    const [posted] = page.waiting('POST', '/incidencias/a/respuestas');
    rows[0]!.click();
    await page.settle();
    await page.write('Nueva respuesta', 'A medio escribir');
    // The answer for Humo comes while Ruido is open with a reply half written.
    posted!.flush({ item: { ...HUMO, estado: 'atendida', respuestas_historial: [{ texto: 'Va el supervisor' }] } });
    await page.settle();
    counted();
    // The second row went from "Abierta" to "En seguimiento"; the first already read so.
    expect(column(7)).toEqual(['En seguimiento', 'En seguimiento', '—']);
    expect(page.texts('[role=dialog]').join()).toContain('Se avisó');
    expect(document.querySelector('textarea')!.value).toBe('A medio escribir');
  });
});
