/*
 * Runs the yearly plan page against answers given by hand, checking what the user is told after an
 * import and that incomplete data doesn't cost rows of the table. The import test goes the whole
 * way, from a real workbook in the file input to the message.
 */
import { workbookBytes } from '@core/spreadsheets/workbook-bytes';
import { OpenPage } from '@testing/open-page';
import { PlanAnualPage } from './plan-anual-page';

// Four errors go in and three come out, joined by dots. With null as the answer there is no count
// and no error, so the title falls back to the general one and nothing follows the colon.
it.each([
  [{ creados: 12, errores: ['a', 'b', 'c', 'd'] }, '12 registros nuevos: a · b · c'],
  [null, 'Plan importado: '],
])('says that a plan was imported, as far as the answer does: %j', async (answer, told) => {
  const page = new OpenPage(PlanAnualPage);
  page.answer('GET', '/plan-anual', { items: [] });
  const rows = [
    ['Entidad', 'Descripción'],
    ['Alcaldía', 'Vigilancia'],
  ];
  const input = document.querySelector<HTMLInputElement>('input[type=file]')!;
  // The files property accepts just a FileList, which can't be constructed directly, so it is
  // redefined with an array holding one file.
  Object.defineProperty(input, 'files', { value: [new File([workbookBytes([{ name: 'Plan', rows }])], 'plan.xlsx')] });
  input.dispatchEvent(new Event('change'));
  // The workbook is read asynchronously before the request goes out. The failing expect makes
  // waitFor try again until the POST is there, and it is then answered once.
  await vi.waitFor(() => {
    const [sent] = page.waiting('POST', '/plan-anual/importar');
    expect(sent).toBeDefined();
    sent?.flush(answer);
  });
  await page.settle();
  expect(page.told).toEqual([told]);
});

it('shows the whole plan where one possible process has come without its name', async () => {
  const page = new OpenPage(PlanAnualPage);
  const fila = (_id: string, posibles: object[] = []) => ({ _id, entidad: `Entidad ${_id}`, descripcion: 'Vigilancia', posibles });
  // The first row carries a possible process whose name is null, against the declared type; the
  // second has none. Both must still be drawn.
  page.answer('GET', '/plan-anual', { items: [fila('a', [{ _id: 'p', nombre: null, publicada: '2026-03-05' }]), fila('b')] });
  await page.settle();
  expect(page.texts('tbody tr').map((text) => /Entidad \w/.exec(text)?.[0])).toEqual(['Entidad a', 'Entidad b']);
});
