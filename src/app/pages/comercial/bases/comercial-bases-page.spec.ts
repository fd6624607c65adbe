/*
 * Checks how a file of companies is read and how it is imported through the page, with each
 * request answered by hand. `answer` replies to a waiting request and returns the body that was
 * sent, so one line plays the backend and checks the call. `elegirArchivo` brings the page as far
 * as a shown preview, where both import tests begin.
 */
import { workbookBytes } from '@core/spreadsheets/workbook-bytes';
import { OpenPage } from '@testing/open-page';
import { ComercialBasesPage } from './comercial-bases-page';
import { filasDe } from './leer-archivo';

/**
 * The zero in front of '0310' has to survive the reading, so cells are compared as text.
 */
const FILAS = [['Empresa', 'Tel'], ['Torres', '0310'], ['Ladrillera', '311']]; // prettier-ignore
const PREVIA = {
  titulos: ['Empresa', ''],
  mapeo: { empresa: 0, telefono: 1 },
  campos: ['empresa', 'telefono'],
  muestra: [],
  sin_titulos: false,
  total: 2,
  repetidos: 0,
  sin_telefono: 0,
  descartados_antes: 0,
  sin_empresa: 0,
};

it('reads the sheet that holds most rows, blank ones aside', async () => {
  // Notas has five rows but only two filled ones. Datos and Otra tie at three, and the first of
  // them wins because `filasDe` replaces its best only by a longer sheet.
  const libro = workbookBytes([
    { name: 'Notas', rows: [['x'], [], [], [], ['y']] },
    { name: 'Datos', rows: FILAS },
    { name: 'Otra', rows: [['1'], ['2'], ['3']] },
  ]);
  expect(await filasDe(new File([libro], 'a.xlsx'))).toEqual(FILAS);
});

async function elegirArchivo() {
  const page = new OpenPage(ComercialBasesPage);
  page.answer('GET', '/comercial/bases', { items: [], canales: { base_datos: 'Base de datos' } });
  page.answer('GET', '/comercial/comerciales', { items: [] });
  await page.press('Subir base');
  const input = document.querySelector<HTMLInputElement>('input[type=file]')!;
  const archivo = new File(['Empresa;Tel\nTorres;0310\nLadrillera;311'], 'Conjuntos 2026.CSV');
  // The browser's own `files` setter takes only a FileList, so the property is defined anew on
  // this element.
  Object.defineProperty(input, 'files', { value: [archivo] });
  input.dispatchEvent(new Event('change'));
  // The file is read asynchronously, so this tries again until the preview has been requested.
  await vi.waitFor(() => {
    expect(page.answer('POST', '/comercial/bases/previsualizar', PREVIA)).toEqual({ filas: FILAS, mapeo: undefined });
  });
  await page.settle();
  return page;
}

it('imports a file under its own name, without the column that was taken out', async () => {
  const page = await elegirArchivo();
  // The second clear icon belongs to telefono: the mapping sent next holds empresa alone.
  document.querySelectorAll<HTMLElement>('.p-select-clear-icon')[1]!.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  await page.settle();
  const mapeo = { empresa: 0 };
  expect(page.answer('POST', '/comercial/bases/previsualizar', { ...PREVIA, mapeo })).toEqual({ filas: FILAS, mapeo });
  await page.settle();
  await page.press('Importar');
  expect(page.answer('POST', '/comercial/bases', { nuevos: 2, repetidos: 0 })).toEqual({
    filas: FILAS,
    mapeo,
    nombre: 'Conjuntos 2026',
    canal: 'base_datos',
    asignar: [],
    filename: 'Conjuntos 2026.CSV',
  });
  expect(page.told).toEqual(['Base importada: 2 prospectos nuevos, 0 repetidos']);
});

it('imports no file twice when the first answer got lost: all of it would be repeated', async () => {
  const page = await elegirArchivo();
  await page.press('Importar');
  // A gateway timeout leaves open whether the base was stored.
  page.answer('POST', '/comercial/bases', 504);
  await page.settle();
  await page.press('Importar');
  // The second press looks in the list first and finds the base there, so no second POST goes out.
  // The message has no counts, because the answer that held them was lost.
  page.answer('GET', '/comercial/bases', { items: [{ _id: 'b1', nombre: 'Conjuntos 2026', canal: 'base_datos', total: 2 }] });
  expect(page.waiting('POST', '/comercial/bases')).toEqual([]);
  expect(page.told).toEqual(['Error: ', 'Base importada: ']);
});
