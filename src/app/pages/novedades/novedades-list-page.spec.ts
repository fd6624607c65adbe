/*
 * Checks the order of shift reports on plain rows, and then the page that applies it. For the
 * page, `asked` answers the waiting request and returns its query, so one call both fills the
 * table and shows what was asked of the backend.
 */
import { TestBed } from '@angular/core/testing';
import { gravesPrimero, Novedad } from '@shared/casos/novedad';
import { fakeMaps } from '@testing/fake-map';
import { OpenPage } from '../../../testing/open-page';
import { NovedadesListPage } from './novedades-list-page';

/**
 * Older than the other one, so only its severity can bring it to the top.
 */
const GRAVE: Novedad = { _id: 'g', severidad: 'grave', estado: 'abierta', descripcion: 'Portón abierto', fecha: '2026-03-01T10:00:00Z' };
const NUEVA: Novedad = { _id: 'n', tipo: 'Visitante', estado: 'abierta', descripcion: 'Placa', fecha: '2026-03-09T10:00:00Z' };

it('puts the serious ones that wait first, and the newest within each kind', () => {
  const rows: Novedad[] = [
    { _id: 'atendida', severidad: 'grave', estado: 'atendida', fecha: '2026-03-05T10:00:00Z' },
    GRAVE,
    { _id: 'sin fecha' },
    NUEVA,
    { ...GRAVE, _id: 'g2', fecha: null, created_at: '2026-03-02T10:00:00Z' },
    { ...GRAVE, _id: 'Grave', severidad: 'Grave' },
  ];
  // Serious and open come first: 2 March, taken from `created_at`, before 1 March. The rest go by
  // date, 9, 5 and 1 March, with the undated one last. 'Grave' with a capital is not counted as
  // serious.
  expect(gravesPrimero(rows).map(({ _id }) => _id)).toEqual(['g2', 'g', 'n', 'atendida', 'Grave', 'sin fecha']);
});

async function open() {
  const page = new OpenPage(NovedadesListPage, { providers: [fakeMaps()] });
  // At 20 rows a page, a total of 70 makes four pages, so there is a page 3 to press.
  const asked = (items: object[] = [NUEVA, GRAVE], total = 70): string => String(page.answer('GET', '/novedades', { items, total }));
  // The rows are asked for once a period has been searched.
  await page.press('Buscar');
  return { page, asked, column: (nth: number) => page.texts(`tbody td:nth-child(${nth})`) };
}

describe('NovedadesListPage', () => {
  beforeEach(() => TestBed.configureTestingModule({ imports: [NovedadesListPage] }).compileComponents());

  it('shows a page at a time, what is serious first, and searches where the backend does', async () => {
    const { page, asked, column } = await open();
    expect(asked()).toMatch(/^page=1&limit=20&fecha_from=.*&fecha_to=[^&]*$/);
    // The backend gave these in the opposite order; the page has turned them round. A report
    // without a type shows a dash.
    expect([column(5), column(4)]).toEqual([
      ['Portón abierto', 'Placa'],
      ['— GRAVE', 'Visitante'],
    ]);
    // Counted among the two rows at hand, while the 70 is the backend's total.
    expect(page.text()).toContain('1 novedad grave sin atender');
    expect(page.text()).toContain('70 novedades en el rango');

    await page.settle();
    await page.press('3');
    expect(asked()).toContain('page=3');
    await page.write('Buscar por descripción o respuesta…', ' portón ');
    // The words go out trimmed; the accented letter may be escaped or not.
    expect(asked()).toMatch(/^page=1&.*&search=port%C3%B3n$|search=portón/);
  });

  it('says that the period could not be read, and shows no rows of the one before', async () => {
    const { page, asked, column } = await open();
    asked();
    await page.press('Buscar');
    page.answer('GET', '/novedades', 500);
    // The two rows of the first search must be gone, not left under the error.
    expect([column(5), page.text()]).toEqual([[], expect.stringContaining('No fue posible cargar las novedades del período.')]);
  });
});
