/*
 * Drives the inbox page and its dialogs through a rendered page whose HTTP calls the test itself
 * answers. Each test opens the page with its three starting requests, then presses, ticks or
 * writes by visible label, answers what that sent and checks the query, the body or the text
 * shown. For a GET, `answer` gives back the query string; for a POST or PUT, the body. The order
 * matters: an answer has to come after the press that causes its request, and `settle` before the
 * rendered result is read.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Questions } from '@core/messages/questions';
import { readWorkbook } from '@core/spreadsheets/workbook';
import { OpenPage } from '../../../../testing/open-page';
import { savedFiles } from '../../../../testing/saved-files';
import { EducativaReportesPage } from './educativa-reportes-page';

const LIST = '/educativa/reportes';
/**
 * Only the types in use; `open` adds the retired t0, the one REPORTE has, so that a report with a
 * type out of use is the normal case here.
 */
const TIPOS = [
  { _id: 't1', nombre: 'Porte de arma', activo: true },
  { _id: 't2', nombre: 'Riña', activo: true },
];
/**
 * The description is 161 characters, one more than the row shows. The phone number is there
 * although the report is anonymous, so the tests can prove that it stays off the screen and out of
 * the export. `en_curso`, `hay_arma` and the other marks are left out and count as false.
 */
const REPORTE = {
  _id: 'r1',
  codigo: 'RC-AAAA-BBBB',
  institucion_id: { _id: 'i1', nombre: 'IE La Merced' },
  tipo_hecho_id: { _id: 't0', nombre: 'Grafitis' },
  tipo_hecho_nombre: 'Grafitis',
  descripcion: 'x'.repeat(161),
  prioridad: 'critica',
  indice_riesgo: 80,
  estado: 'nuevo',
  anonimo: true,
  reportante: { rol: 'docente', es_menor: false, celular: '3005550199' },
  created_at: '2026-12-20T15:00:00Z',
};

/**
 * Answers the schools and the types, which the page asks for in its constructor, and then the
 * first list with its figures.
 */
function open(permissions?: string[]): OpenPage<EducativaReportesPage> {
  const page = new OpenPage(EducativaReportesPage, { permissions });
  page.answer('GET', '/instituciones-educativas', { items: [{ _id: 'i1', nombre: 'IE La Merced' }] });
  page.answer('GET', '/educativa/tipos-hecho', { items: [...TIPOS, { _id: 't0', nombre: 'Grafitis', activo: false }] });
  load(page);
  return page;
}

/**
 * Every change of filter sends two requests, the list and its figures, and both need an answer.
 * The queries come back in that order, so `load(page)[0]` is the one of the list.
 */
function load(page: OpenPage<unknown>): unknown[] {
  return [page.answer('GET', LIST, { items: [REPORTE] }), page.answer('GET', `${LIST}/kpis`, { kpis: { total: 1, por_prioridad: {} } })];
}

/**
 * The dialog appears only after the report has been answered, hence the answer between the press
 * and the settling. Tests pass their own `reporte` to vary a field while the id r1 in the path
 * stays.
 */
async function abrir(page: OpenPage<unknown>, reporte: object = REPORTE): Promise<void> {
  await page.press('Ver el reporte RC-AAAA-BBBB');
  page.answer('GET', `${LIST}/r1`, { item: reporte });
  await page.settle();
}

/**
 * Finds the label by its exact trimmed text and clicks it, which toggles: on a box that starts
 * ticked this takes the tick away. A label that isn't there makes the test fail at the click.
 */
const check = async (page: OpenPage<unknown>, label: string): Promise<void> => {
  [...document.querySelectorAll('label')].find(({ textContent }) => textContent.trim() === label)!.click();
  await page.settle();
};

describe('EducativaReportesPage', () => {
  it('filters rows and figures together; a card pressed again lets go, and the school stays', async () => {
    const page = open();
    // Of the 161 characters 160 are left, and the ellipsis stands for the last one.
    expect(page.text()).toContain('x'.repeat(160) + '…');
    await page.press('Todas las instituciones');
    await page.press('IE La Merced');
    // List and figures carry the same query, so the cards count what the rows show. Filters that
    // are null or empty don't appear in it.
    expect(load(page)).toEqual(['institucion_id=i1', 'institucion_id=i1']);
    await page.press('Sin revisar');
    load(page);
    // The state chosen by the card before is dropped, not combined: the query below has
    // `prioridad` but no `estado`.
    await page.press('Críticos');
    // What belonged to the former filter is gone before the answer.
    expect(page.text()).not.toContain('RC-AAAA');
    expect(load(page)[0]).toBe('institucion_id=i1&prioridad=critica');
    // The second press finds its own priority in force and sets it to null, which leaves just the
    // school.
    await page.press('Críticos');
    expect(load(page)[0]).toBe('institucion_id=i1');
    await page.press('Sin caso');
    expect(load(page)[0]).toBe('institucion_id=i1&sin_caso=1');
    await page.write('Buscar por código, descripción o lugar', 'navaja');
    // At this point the typing alone has sent nothing.
    expect(page.waiting('GET', LIST)).toHaveLength(0);
    // Clears the text typed above too: the next query has no `q`, only the school.
    await page.press('Reportes');
    expect(load(page)[0]).toBe('institucion_id=i1');
    await page.write('Buscar por código, descripción o lugar', ' navaja ');
    await page.press('Actualizar');
    // The text goes out as typed, with its outer spaces encoded as %20.
    expect(load(page)[0]).toBe('q=%20navaja%20&institucion_id=i1');
  });

  it('exports what the filters left, and nothing by which somebody could be found', async () => {
    const saved = savedFiles();
    const page = open();
    await page.press('Exportar');
    // No answered request ends the export, since the workbook is written asynchronously; the test
    // therefore polls for the message on real timers.
    vi.useRealTimers();
    await vi.waitFor(() => {
      expect(page.told).toEqual(['Exportado: 1 reporte(s), sin datos del reportante.']);
    });
    // The day in the name is that of the run, so only its pattern is checked.
    expect(saved[0]?.name).toMatch(/^reportes_comunidad_educativa_\d{4}-\d\d-\d\d\.xlsx$/);
    // Turning the whole workbook into one string finds the phone number in whichever cell or sheet
    // it might land.
    const written = JSON.stringify(await readWorkbook(saved[0]!.file));
    expect(written).toContain('IE La Merced');
    expect(written).not.toContain('3005550199');
  });

  it('reads a report only, without the permission to work on it', async () => {
    const page = open(['educativa.read']);
    await abrir(page);
    // Similar reports are asked for only on behalf of someone who may update, so with read
    // permission no such request waits.
    expect(page.waiting('GET', `${LIST}/r1/similares`)).toHaveLength(0);
    // An anonymous report still shows the role, but neither name nor contact.
    expect(page.text()).toContain('Anónimo · Docente');
    expect(page.text()).not.toContain('3005550199');
    for (const action of ['Clasificación', 'Agregar', 'Abrir caso', 'Registrar reporte']) expect(page.text()).not.toContain(action);
  });

  it('saves what was changed here over what a colleague changed meanwhile', async () => {
    const page = open();
    await abrir(page);
    // With the permission to update, opening the report also asks for similar ones.
    page.answer('GET', `${LIST}/r1/similares`, { items: [] });
    // A type that is no longer in use is still the type of this report.
    expect(page.texts('[role=combobox]')).toContain('Grafitis');
    await check(page, 'Hay un arma');
    await page.press('Guardar y recalcular');
    // Saving reads the report again before it writes. This answer plays the colleague, who moved
    // the state on and ticked the injured.
    page.answer('GET', `${LIST}/r1`, { item: { ...REPORTE, estado: 'en_revision', hay_lesionados: true } });
    // The body joins both sides: `hay_arma` comes from the tick made here, `estado` and
    // `hay_lesionados` from the fresh reading, and the rest was changed by neither.
    expect(page.answer('PUT', `${LIST}/r1`, {})).toEqual({
      tipo_hecho_id: 't0',
      estado: 'en_revision',
      en_curso: false,
      hay_arma: true,
      hay_lesionados: true,
      involucra_menores: false,
    });
    await page.settle();
    // With nothing left to save the dialog has closed, and its button went with it.
    expect(page.text()).not.toContain('Guardar y recalcular');
  });

  it('opens a case without losing the weapon just ticked, nor a note', async () => {
    const page = open();
    // Without a type name the title of the case falls back to the fixed text expected below.
    await abrir(page, { ...REPORTE, tipo_hecho_id: null, tipo_hecho_nombre: '' });
    await check(page, 'Hay un arma');
    await page.write('Nota de atención', ' Llamar al rector ');
    await page.press('Abrir caso con este reporte');
    expect(page.answer('POST', '/educativa/casos', { item: { codigo: 'CE-1' } })).toEqual({
      institucion_id: 'i1',
      reportes_ids: ['r1'],
      titulo: 'Caso sin título',
    });
    // A tick and a note are still unsaved, so the dialog doesn't close once the case is open but
    // reads the report again; this answers that reading.
    page.answer('GET', `${LIST}/r1`, { item: { ...REPORTE, estado: 'vinculado', caso_id: { _id: 'c1', codigo: 'CE-1', titulo: 'Caso' } } });
    await page.settle();
    expect(page.text()).toContain('Vinculado a CE-1');
    await page.press('Agregar');
    // The note is sent trimmed. The empty list in the answer still counts as a list, so no further
    // reading of the report follows.
    expect(page.answer('POST', `${LIST}/r1/seguimiento`, { item: { seguimiento: [] } })).toEqual({
      texto: 'Llamar al rector',
      publico: false,
    });
    await page.press('Guardar y recalcular');
    page.answer('GET', `${LIST}/r1`, { item: { ...REPORTE, estado: 'vinculado' } });
    // The tick outlived the reload, while `estado` is the one the case gave the report and not the
    // `nuevo` it was opened with.
    expect(page.answer('PUT', `${LIST}/r1`, {})).toMatchObject({ estado: 'vinculado', hay_arma: true });
  });

  it('lets nobody leave over an unsaved tick without asking', async () => {
    const page = open();
    await abrir(page, { ...REPORTE, caso_id: { _id: 'c1', codigo: 'CE-1', titulo: 'Caso' } });
    // Every question is answered with staying. Navigation is mocked as well, so that only the
    // calls are counted.
    const ask = vi.spyOn(TestBed.inject(Questions), 'ask').mockResolvedValue(false);
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
    await check(page, 'Hay un arma');
    await page.press('Abrir el caso');
    // Asked once and refused, so the router was never called.
    expect([ask.mock.calls.length, navigate.mock.calls.length]).toEqual([1, 0]);
    await page.press('Cerrar');
    // Closing asks under the same condition as going to the case.
    expect(ask).toHaveBeenCalledTimes(2);
    await page.press('Guardar y recalcular');
    page.answer('GET', `${LIST}/r1`, { item: REPORTE });
    expect(page.answer('PUT', `${LIST}/r1`, {})).toMatchObject({ hay_arma: true });
    await page.settle();
    await abrir(page, { ...REPORTE, caso_id: { _id: 'c1', codigo: 'CE-1', titulo: 'Caso' } });
    await page.press('Abrir el caso');
    // After saving, the reopened report has nothing pending: the count of questions stays at 2 and
    // the navigation goes through.
    expect([ask.mock.calls.length, navigate.mock.calls.length]).toEqual([2, 1]);
  });

  it('an answer that comes while it asks takes neither note nor tick from whoever stays', async () => {
    const page = open();
    await abrir(page);
    await check(page, 'Hay un arma');
    await page.write('Nota de atención', 'Llamar al rector');
    await page.press('Abrir caso con este reporte');
    // A placeholder only until the promise below is made: its executor runs at once and puts the
    // real resolver here, so the test decides when the question is answered.
    let stay = (_: boolean): void => undefined;
    vi.spyOn(TestBed.inject(Questions), 'ask').mockReturnValue(new Promise((resolve) => (stay = resolve)));
    // The question now hangs open while the request for the case is still under way; both answers
    // below arrive in between.
    await page.press('Cerrar');
    page.answer('POST', '/educativa/casos', { item: { codigo: 'CE-1' } });
    page.answer('GET', `${LIST}/r1`, { item: { ...REPORTE, estado: 'vinculado' } });
    // Whoever was asked stays, after the reload has already replaced the report underneath.
    stay(false);
    await page.settle();
    const [nota] = document.querySelectorAll<HTMLTextAreaElement>('.p-dialog textarea');
    // One ticked box is the weapon: the other marks are absent from REPORTE, and the note isn't
    // public.
    expect([nota?.value, document.querySelectorAll('.p-dialog input:checked').length]).toEqual(['Llamar al rector', 1]);
  });

  it('a note counts as added when its answer lacks the report', async () => {
    const page = open();
    await abrir(page);
    await page.write('Nota de atención', 'Llamar al rector');
    await page.press('Agregar');
    // No list of notes comes back, so the dialog can't update itself and reads the report again;
    // the next answer supplies the note.
    page.answer('POST', `${LIST}/r1/seguimiento`, {});
    page.answer('GET', `${LIST}/r1`, { item: { ...REPORTE, seguimiento: [{ fecha: '2026-12-21T15:00:00Z', texto: 'Llamar al rector' }] } });
    await page.settle();
    expect([page.told, page.text().includes('Llamar al rector')]).toEqual([['Seguimiento agregado: '], true]);
  });

  it('registers a call: the campus belongs to the school, and of a minor there is no name', async () => {
    const page = open();
    await page.press('Registrar reporte');
    await page.press('Institución');
    await page.press('IE La Merced');
    // Choosing the school is what sends this request; the path holds its id.
    page.answer('GET', '/instituciones-educativas/i1/sedes', { items: [{ _id: 's1', nombre: 'Sede Sur' }] });
    await page.settle();
    await page.write('Qué pasó', ' Una riña en la salida ');
    // A new report starts as anonymous, so this click takes the tick away and makes room for a
    // name.
    await check(page, 'Reporte anónimo');
    await page.write('Nombre', 'Juanita');
    // Ticking the minor puts the report back to anonymous and wipes the name just written.
    await check(page, 'Es menor de edad');
    await page.press('Registrar');
    // The description keeps its outer spaces. Trimmed it has 21 characters, enough for the minimum
    // of 15. `anonimo` is true again and the name empty, although neither was touched by hand
    // after the tick.
    expect(page.answer('POST', LIST, { codigo: 'RC-1', clave_seguimiento: 'ABC' })).toMatchObject({
      institucion_id: 'i1',
      un_id: null,
      tipo_hecho_id: null,
      canal: 'telefono',
      descripcion: ' Una riña en la salida ',
      anonimo: true,
      reportante: { rol: null, es_menor: true, nombre: '', celular: '' },
    });
    expect(page.told).toEqual(['Reporte RC-1 registrado: Clave de seguimiento: ABC']);
  });
});
