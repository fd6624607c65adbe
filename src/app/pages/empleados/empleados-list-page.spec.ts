/*
 * Opens the employee list with canned answers and checks the cells, the exact queries sent, the
 * failures on editing and the effect of permissions. Most expectations are about requests: `asked`
 * answers whatever is waiting under `/employees` and returns the queries, so each call covers just
 * what happened since the one before.
 */
import { TestBed } from '@angular/core/testing';
import { OpenPage } from '../../../testing/open-page';
import { EmpleadosListPage } from './empleados-list-page';

/**
 * Names in capitals and references as full objects show the formatting at work. The blank `cual`
 * must add nothing to the title of the disability icon.
 */
const ROSA = {
  _id: 'e1',
  doc_tipo: 'cc',
  cedula: '1144038217',
  nombres: 'ROSA',
  apellidos: 'DE LA CRUZ',
  cargo_id: { _id: 'g1', nombre: 'GUARDA DE SEGURIDAD' },
  centro_costo_ciudad: { _id: 's1', label: 'Cali - Valle del Cauca' },
  discapacidad: { tiene: 'si', cual: ' ' },
  pensionado: { es: 'si', fecha: '2024-05-03T05:00:00.000Z' },
  fecha_ingreso: '2020-01-02T05:00:00.000Z',
  estado: 'activo',
};
/**
 * Here the references are bare identifiers, from which no label can be read, and the name is
 * missing. The row has to fall back on "Sin centro", "Sin Cargo" and the initials EM.
 */
const BARE = { _id: 'e2', cedula: '7', centro_costo_ciudad: 's1', cargo_id: 'g1' };

/**
 * Both permissions are granted unless a test passes its own list.
 */
function open(permissions = ['employees.create', 'employees.update']) {
  const page = new OpenPage(EmpleadosListPage, { permissions });
  /** Answers what the list and its figures asked, and says what that was. */
  const asked = (): unknown[] => page.answerAll('GET', '/employees', () => ({ items: [ROSA, BARE], total: 90 }));
  return { page, asked };
}

describe('EmpleadosListPage', () => {
  // The page keeps its template in a separate file, which must be resolved before the component is
  // created.
  beforeEach(() => TestBed.configureTestingModule({ imports: [EmpleadosListPage] }).compileComponents());

  it('shows each person with what is known', () => {
    const { page, asked } = open();
    asked();
    expect(page.texts('tbody td:not(:last-child)')).toEqual([
      ...['RD Rosa de la CruzC.C. 1144038217', 'Cali - Valle del Cauca', 'Guarda de Seguridad', 'Ingreso: 02 ene 2020', 'Activo'],
      ...['EM 7', 'Sin centro', 'Sin Cargo', '—', 'Pensionado'],
    ]);
    expect(Array.from(document.querySelectorAll('[role=img]'), (icon) => icon.getAttribute('title'))).toEqual([
      'Discapacidad',
      'Pensionado (desde 03/05/2024)',
    ]);
  });

  it('filters by what the backend knows; the figures follow the cost centre alone', async () => {
    const { page, asked } = open();
    page.answer('GET', '/cargos', { items: [{ _id: 'g1', nombre: 'RONDERO' }] });
    page.answer('GET', '/centros-costo', 500);
    // One request for the rows and four for the figures. Filters that are null don't appear in the
    // query.
    expect(asked()).toEqual(['page=1&limit=20', 'limit=1', 'estado=activo&limit=1', 'estado=inactivo&limit=1', 'pensionado=si&limit=1']);

    // The paginator comes a moment after the rows.
    await page.settle();
    // 90 people at 20 a page make five pages, so there is a 3 to press.
    await page.press('3');
    asked();
    await page.press('Estado');
    await page.press('Pensionados');
    // A single request: the state narrows the rows and leaves the four figures alone.
    expect(asked()).toEqual(['page=3&limit=20&pensionado=si']);
    await page.press('Cargo');
    await page.press('Rondero');
    expect(asked()).toEqual(['page=3&limit=20&cargo_id=g1&pensionado=si']);
    await page.press('Centro de costo');
    await page.press('Sin centro de costo');
    // The cost centre touches both, so all five requests go out again, while the job stays out of
    // the figures.
    expect(asked()).toEqual([
      'page=1&limit=20&cargo_id=g1&centro_costo_ciudad=__none__&pensionado=si',
      'centro_costo_ciudad=__none__&limit=1',
      'centro_costo_ciudad=__none__&estado=activo&limit=1',
      'centro_costo_ciudad=__none__&estado=inactivo&limit=1',
      'centro_costo_ciudad=__none__&pensionado=si&limit=1',
    ]);

    // The figures are asked for once, although both the cleared cost centre and the button could
    // cause it.
    const figures = ['limit=1', 'estado=activo&limit=1', 'estado=inactivo&limit=1', 'pensionado=si&limit=1'];
    await page.press('Limpiar filtros');
    expect(asked()).toEqual(['page=1&limit=20', ...figures]);
    // The spaces around the word are trimmed before it is sent.
    await page.write('Buscar por cédula, nombre, correo o teléfono…', ' rosa ');
    expect(asked()).toEqual(['page=1&limit=20&search=rosa']);
    await page.press('Limpiar filtros');
    // No cost centre was set this time, so the button itself has to reload the figures. Sorting
    // makes the order of the requests irrelevant.
    expect(asked().sort()).toEqual(['page=1&limit=20', ...figures].sort());
  });

  // An answer without an item counts as a failure just like a 500: a message, and no dialog with
  // an empty form.
  it.each([500, {}])('edits the person as stored now, or not at all: %j', async (answer) => {
    const { page, asked } = open();
    asked();
    await page.press('Acciones');
    await page.press('Editar');
    page.answer('GET', '/employees/e1', answer);
    expect(page.told).toEqual(['Error: No fue posible cargar el empleado.']);
    expect(page.texts('[role=dialog]')).toEqual([]);
  });

  // Creating stays visible but disabled, whereas editing disappears from the menu.
  it('offers only what the person may do', async () => {
    const { page, asked } = open([]);
    asked();
    expect(document.querySelector<HTMLButtonElement>('mv-page-header button')!.disabled).toBe(true);
    await page.press('Acciones');
    expect(page.texts('[role=menuitem]')).toEqual(['Hoja de vida']);
  });
});
