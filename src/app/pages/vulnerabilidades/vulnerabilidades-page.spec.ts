/*
 * Checks the helpers of an analysis directly, and the page through OpenPage, which answers
 * requests by method and path. Each answer has to come in the order in which the page sends its
 * requests, with a settle in between, since the next request goes out only after the last answer
 * is handled. Answering late is also how the tests let the dialog, or a colleague, change
 * something while a request is under way.
 */
import { OpenPage } from '../../../testing/open-page';
import { AnalisisVulnerabilidad, analisisNuevo, ArchivoAnalisis, datosDe, estadoAnalisis, kb } from './analisis';
import { VulnerabilidadesPage } from './vulnerabilidades-page';

const PATH = '/vulnerabilidades';
const UPLOADS = '/uploads/sistemas/vulnerabilidades';
/**
 * The url doubles as the name, so soporte('uno') is listed as uno.pdf. Removal finds a support by
 * this url, so each needs its own. One byte is shown as 0 KB.
 */
const soporte = (url: string): ArchivoAnalisis => ({ nombre: `${url}.pdf`, url, size: 1, mimetype: '', categoria: 'soporte' });
/**
 * Row 0 of the table. Only two severities are given, so the others are missing and not zero.
 */
const A: AnalisisVulnerabilidad = {
  ...analisisNuevo(),
  _id: 'a',
  titulo: 'Ciclo A',
  ejecutado_por: 'Ana',
  fecha_ejecucion: '2026-03-05T05:00:00Z',
  hallazgos: { criticos: 2, informativos: 1 },
  soportes: [soporte('uno'), soporte('dos')],
};
/**
 * Row 1, with neither findings nor supports: the case for the empty list and the green 0.
 */
const B = { ...A, _id: 'b', titulo: 'Ciclo B', hallazgos: {}, soportes: [] };

/**
 * Answers the two requests that the page sends on opening, the list and the figures. With staff
 * false the page is opened for someone who may only read.
 */
function open(staff = true) {
  const page = new OpenPage(VulnerabilidadesPage, { staff });
  page.answer('GET', PATH, { items: [A, B], total: 2 });
  page.answer('GET', `${PATH}/kpis`, { kpis: { ciclo_al_dia: true, dias_desde_ultimo: 0 } });
  return page;
}
const pressIn = async (page: OpenPage<VulnerabilidadesPage>, row: number, title: string): Promise<void> => {
  // The row comes first, because the titles of the buttons are the same in each row.
  document.querySelectorAll('tbody tr')[row]!.querySelector<HTMLElement>(`[title="${title}"]`)!.click();
  await page.settle();
};
const attach = async (page: OpenPage<VulnerabilidadesPage>, ...files: File[]): Promise<void> => {
  const input = document.querySelector<HTMLInputElement>('.p-dialog input[type=file]')!;
  // An input does not take an array as its files, so the property is defined over it. configurable
  // allows a second choice on the same input.
  Object.defineProperty(input, 'files', { configurable: true, value: files });
  input.dispatchEvent(new Event('change'));
  await page.settle();
};

it.each([
  [undefined, ''],
  [512_000, '500 KB'],
  [1_048_575, '1024 KB'],
  [2_621_440, '2.5 MB'],
])('%s bytes read "%s"', (size, text) => {
  expect(kb(size)).toBe(text);
});

it('a stored analysis that lacks something is edited as a new one would be', () => {
  // Only three fields are there; the cast stands for an old record that lacks the rest.
  const stored = { _id: 'x', titulo: 'Viejo', hallazgos: { altos: 1 } } as AnalisisVulnerabilidad;
  expect(datosDe(stored)).toMatchObject({ titulo: 'Viejo', version: 'v1.0', estado: 'vigente', hallazgos: { criticos: 0, altos: 1 } });
  expect([datosDe(stored).informe, estadoAnalisis('otro').label]).toEqual([null, 'Histórico']);
});

describe('VulnerabilidadesPage', () => {
  it('shows findings by severity, and lets others only read', async () => {
    const page = open(false);
    // The severity in small letters comes from the text for screen readers, which textual
    // comparison sees as well.
    expect(page.texts('mv-hallazgos-chips')).toEqual(['2 críticos 1 informativos', '0']);
    expect(page.text()).toContain('hace 0 días');
    await pressIn(page, 0, 'Archivos de soporte');
    expect(page.texts('.p-dialog li')).toEqual(['uno.pdf0 KB', 'dos.pdf0 KB']);
    expect([page.text().includes('Adjuntar archivos'), page.text().includes('Registrar análisis')]).toEqual([false, false]);
  });

  it('gives supports to the analysis that they were chosen for, and names those that failed', async () => {
    const page = open();
    await pressIn(page, 0, 'Archivos de soporte');
    // Three files for three outcomes: the first is attached, the second fails while being stored,
    // the third while being attached.
    await attach(page, new File(['x'], 'acta.pdf'), new File(['x'], 'matriz.csv'), new File(['x'], 'foto.png'));
    await page.press('Cerrar');
    // The dialog moves to B before the first upload is answered, so all that follows happens
    // behind its back.
    await pressIn(page, 1, 'Archivos de soporte');
    page.answer('POST', UPLOADS, { url: '/1', key: 'k' });
    await page.settle();
    // The path still names a. The answer is an analysis with a support, which must not appear in
    // the dialog of b.
    expect(page.answer('POST', `${PATH}/a/soportes`, { item: { ...A, soportes: [soporte('acta')] } })).toMatchObject({
      nombre: 'acta.pdf',
      url: '/1',
      key: 'k',
      categoria: 'soporte',
    });
    await page.settle();
    page.answer('POST', UPLOADS, 500);
    await page.settle();
    page.answer('POST', UPLOADS, { url: '/3' });
    await page.settle();
    page.answer('POST', `${PATH}/a/soportes`, 500);
    await page.settle();
    // The failures bring no reread here, since the dialog shows another analysis; B's own empty
    // list stands.
    expect(page.texts('.p-dialog li')).toEqual(['Sin soportes']);
    expect(page.told).toEqual(['No se pudo subir matriz.csv: ', 'No se pudo subir foto.png: ']);
  });

  it('sends nothing of a choice with one file that is too large', async () => {
    const page = open();
    await pressIn(page, 0, 'Archivos de soporte');
    // One byte over the limit of 25 × 1024 × 1024. Only the size is overridden, so no large file
    // has to be made.
    const large = Object.defineProperty(new File(['x'], 'video.mp4'), 'size', { value: 26_214_401 });
    await attach(page, new File(['x'], 'acta.pdf'), large);
    // No upload waits, not even for acta.pdf, which was small enough.
    expect([page.told, page.waiting('POST', UPLOADS)]).toEqual([['Archivos muy grandes: Máximo 25 MB por archivo.'], []]);
  });

  it('shows a support whose answer alone was lost, so that nobody sends it twice', async () => {
    const page = open();
    await pressIn(page, 1, 'Archivos de soporte');
    await attach(page, new File(['x'], 'acta.pdf'));
    page.answer('POST', UPLOADS, { url: '/1' });
    await page.settle();
    // The file is stored and the request reaches its time limit: to the page this looks like any
    // other failure.
    page.answer('POST', `${PATH}/b/soportes`, 504);
    await page.settle();
    // The reread after the failure. Its answer holds the support, so the list shows it although
    // the upload was reported as failed.
    page.answer('GET', `${PATH}/b`, { item: { ...B, soportes: [soporte('acta')] } });
    await page.settle();
    expect(page.texts('.p-dialog li')).toEqual(['acta.pdf0 KB']);
  });

  it('removes the support that was meant, wherever it stands by now', async () => {
    const page = open();
    await pressIn(page, 0, 'Archivos de soporte');
    await page.press('Eliminar: dos.pdf');
    // By now uno is gone, so dos has moved from place 1 to place 0.
    page.answer('GET', `${PATH}/a`, { item: { ...A, soportes: [soporte('dos')] } });
    await page.settle();
    // The place comes from the fresh answer; taken from the list on the screen it would be 1.
    page.answer('DELETE', `${PATH}/a/soportes/0`, { item: { ...A, soportes: [] } });
    await page.settle();
    expect(page.texts('.p-dialog li')).toEqual(['Sin soportes']);
  });

  it('saves an analysis with its report, over what a colleague has changed meanwhile', async () => {
    const page = open();
    await pressIn(page, 0, 'Editar');
    // This file has the right ending but no type, and is refused. The next one, with the PDF type,
    // is taken.
    await attach(page, new File(['x'], 'informe.pdf'));
    await attach(page, new File(['x'], 'informe.pdf', { type: 'application/pdf' }));
    await page.press('Guardar');
    page.answer('POST', UPLOADS, { url: '/i', key: 'k', size: 1, mimetype: 'application/pdf' });
    await page.settle();
    // Spaces alone count as missing, so this save ends in the message about missing data.
    await page.write('Ejecutado por', '  ');
    await page.press('Guardar');
    await page.write('Ejecutado por', ' Eva ');
    await page.press('Guardar');
    // A save reads the analysis again first. The colleague's notes and altos 3 are kept, because
    // only the responsible person and the report were changed here.
    page.answer('GET', `${PATH}/a`, { item: { ...A, notas: 'De otra persona', hallazgos: { ...A.hallazgos, altos: 3 } } });
    await page.settle();
    const body = page.answer('PUT', `${PATH}/a`, {}) as object;
    expect(body).toMatchObject({ ejecutado_por: 'Eva', notas: 'De otra persona', hallazgos: { criticos: 2, altos: 3 } });
    expect(body).toMatchObject({ informe: { nombre: 'informe.pdf', url: '/i', key: 'k', categoria: 'informe' } });
    await page.settle();
    // Supports have requests of their own, so a save that carried them could undo a colleague's
    // upload.
    expect(['_id' in body, 'soportes' in body]).toEqual([false, false]);
    expect(page.told).toEqual([
      'Solo se admite PDF: ',
      'Faltan datos: Título, fecha de ejecución y responsable son obligatorios.',
      'Análisis actualizado: ',
    ]);
  });
});
