/*
 * Checks the wording of a change, the width of the bars and the whole page against canned answers.
 * The first two tests call the plain functions directly. The last one opens the page, answers its
 * requests by hand and follows one series from the screen into the CSV file, so its steps depend
 * on each other.
 */
import { OpenPage } from '../../../../testing/open-page';
import { savedFiles } from '../../../../testing/saved-files';
import { EducativaTendenciasPage } from './educativa-tendencias-page';
import { ancho, claseVar, textoVar } from './tendencias';

// A null percentage has two readings: with nothing before it the type is new, with an earlier
// count it is unchanged.
it.each([
  [{ variacion_pct: 50, anterior: 4 }, '+50 % vs 4', 'sube'],
  [{ variacion_pct: -25, anterior: 8 }, '-25 % vs 8', 'baja'],
  [{ variacion_pct: 0, anterior: 3 }, 'Igual que antes', 'igual'],
  [{ variacion_pct: null, anterior: 0 }, 'Nuevo en el periodo', 'igual'],
  [{ variacion_pct: null, anterior: 2 }, 'Sin cambio', 'igual'],
])('tells a change: %o', (serie, text, kind) => {
  expect([textoVar(serie), claseVar(serie)]).toEqual([text, kind]);
});

it('draws no bar so short that it is overlooked', () => {
  // 1 of 50 would be 2 percent and is lifted to the floor of 4.
  const series = [{ actual: 50 }, { actual: 1 }];
  expect(series.map((serie) => ancho(serie, series))).toEqual([100, 4]);
  // With nothing but zeros the divisor is held at 1, so the result is the floor and not NaN.
  expect(ancho({ actual: 0 }, [{ actual: 0 }])).toBe(4);
});

it('exports what is shown, and never the figures of the former period', async () => {
  const saved = savedFiles();
  const page = new OpenPage(EducativaTendenciasPage);
  page.answer('GET', '/instituciones-educativas', { items: [] });
  const serie = { nombre: 'Riña "grande"', actual: 3, anterior: 0, variacion_pct: null, indice_promedio: 40 };
  expect(page.answer('GET', '/educativa/tendencias', { series: [serie] })).toBe('dias=30');
  await page.press('Periodo');
  await page.press('Último año');
  expect(page.text()).not.toContain('Riña');
  expect(page.answer('GET', '/educativa/tendencias', { series: [serie] })).toBe('dias=365');
  // A failed refresh reports the error but leaves the rows, and the export below still works from
  // them.
  await page.press('Actualizar');
  page.answer('GET', '/educativa/tendencias', 500);
  expect([page.told, page.text()]).toEqual([['No se pudo cargar: '], expect.stringContaining('Riña')]);
  await page.press('Exportar a CSV');
  expect(saved[0]?.name).toBe('tendencias_seguridad_educativa_365dias.csv');
  const [head, row] = (await saved[0]!.file.text()).split('\n');
  expect(head).toContain('"Tipo de hecho";"Categoría"');
  expect(row).toBe('"Riña ""grande""";"";"3";"0";"sin base";"40"');
});
