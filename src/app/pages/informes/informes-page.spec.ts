/*
 * Drives the whole reports page through its visible buttons and fields, with HTTP answers handed
 * over by path. The first two tests cover the operational tab: partial and total failures, the
 * period of a finished report, the CSV text and a change of type. The last covers the personal
 * tab, whose filter has to survive a change of report while the rows do not.
 */
import { savedFiles } from '@testing/saved-files';
import { OpenPage } from '../../../testing/open-page';
import { InformesPage } from './informes-page';

/**
 * The description starts with an equals sign and holds quotes, so one row tests both the
 * apostrophe put before a formula and the doubling of quotes in the CSV.
 */
const NOVEDAD = { _id: 'n', fecha: '2026-03-10T10:00:00Z', descripcion: '=CMD("x")', estado: 'abierta' };

/**
 * The units are requested as soon as the page opens, so they are answered here before anything is
 * pressed. The returned function presses the button and then answers each path in turn; a number
 * stands for a failure with that status.
 */
function open() {
  const page = new OpenPage(InformesPage);
  page.answer('GET', '/un', { items: [{ _id: 'u1', nombre: 'TORRE NORTE' }] });
  const generate = async (answers: Record<string, object | number>): Promise<unknown[]> => {
    await page.press('Generar');
    return Object.entries(answers).map(([path, answer]) => page.answer('GET', path, answer));
  };
  return { page, generate };
}

/**
 * Three of the four lists behind the default report. The supervisions are left out so that each
 * test decides how they end.
 */
const OPERACION = { '/rondas': { items: [] }, '/incidencias': { items: [] }, '/novedades': { items: [NOVEDAD] } };

it('tells which list is missing from a report, on the screen and with each file, and keeps its period', async () => {
  const saved = savedFiles();
  const { page, generate } = open();
  await generate({ ...OPERACION, '/supervisiones': 500 });
  expect(page.text()).toContain('Informe incompleto. No fue posible leer las supervisiones.');
  const band = page.texts('header [role=status]');
  expect(band[0]).toMatch(/^1 registros · período 01 /);

  // Moving the filter after generating must not touch the band, which tells the period that was
  // asked for.
  await page.write('Desde', '01/02/2020');
  expect(page.texts('header [role=status]')).toEqual(band);
  await page.press('Exportar CSV');
  expect(page.told).toEqual(['Informe incompleto: No fue posible leer las supervisiones.']);
  const text = await saved[0]!.file.text();
  // One heading line and one row: the failed list adds nothing to the file itself, only the
  // warning told beside it.
  expect(text.split('\n')).toHaveLength(2);
  expect(text).toContain('"Novedad","","","\'=CMD(""x"")","abierta"');
});

it('shows no rows of an earlier report when nothing could be read, nor of another kind', async () => {
  const { page, generate } = open();
  await generate({ ...OPERACION, '/supervisiones': { items: [] } });
  expect(page.texts('tbody tr')).toHaveLength(1);
  await generate({ '/rondas': 500, '/supervisiones': 500, '/incidencias': 500, '/novedades': 500 });
  expect([page.texts('tbody tr'), page.text()]).toEqual([[], expect.stringContaining('No fue posible generar el informe.')]);

  // These four requests are left unanswered on purpose: choosing another type must leave none of
  // them waiting, or their rows could arrive under the wrong report.
  await page.press('Generar');
  await page.press('Tipo de informe');
  await page.press('Auditoría');
  expect(page.waiting('GET', '/rondas')).toEqual([]);
  expect(page.text()).toContain('Bitácora de auditoría');
});

it('groups the children of each employee, and keeps the cost centre from one report to the next', async () => {
  const { page } = open();
  await page.press('Personal');
  // Both tabs are in the document at once, each with a button of this name, so the search is
  // confined to the personal one.
  const generar = [...document.querySelectorAll<HTMLElement>('mv-informe-personal button')].find((one) =>
    one.textContent.includes('Generar'),
  )!;
  generar.click();
  page.answer('GET', '/informes/empleados-edad', {
    items: [
      { cedula: '1234567', nombres: 'ROSA', apellidos: 'GIL', centro_costo: 'Cali', fecha_nacimiento: '1990-05-04', edad: 35 },
      { cedula: 'CE-4512', nombres: 'LUIS', centro_costo: 'Buga', edad: 40 },
    ],
  });
  // Luis belongs to Buga, so only Rosa's eight cells remain; what she lacks shows as a dash.
  await page.press('Centro de costo');
  await page.press('Cali');
  expect(page.texts('mv-informe-personal tbody td')).toEqual(['—', 'Rosa Gil', '1.234.567', 'Cali', '—', '—', '04 may 1990', '35']);

  await page.press('Informe de personal');
  await page.press('Hijos de empleados activos');
  expect(page.texts('mv-informe-personal p-select')).toEqual(['Hijos de empleados activos', 'Cali']);
  generar.click();
  const hijo = (empleado_id: string, hijo_nombre: string, empleado_cc = 'Cali') => ({
    empleado_id,
    hijo_nombre,
    empleado_cc,
    hijo_edad: 3,
  });
  // Four children come in, and Sol falls out with Buga. Ana and Luz share employee a although Eva
  // stands between them, which leaves two families of two and one.
  page.answer('GET', '/informes/hijos', { items: [hijo('a', 'ANA'), hijo('b', 'EVA'), hijo('a', 'LUZ'), hijo('c', 'SOL', 'Buga')] });
  expect(page.text()).toContain('2 empleados · 3 hijos · Cali');
  expect(page.texts('mv-informe-personal li b')).toEqual(['2 hijos', '1 hijo']);
});
