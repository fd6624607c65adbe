/*
 * Runs the employee export against made-up list functions and reads the saved workbook back, so
 * cells are checked as they stand in the file. `backend` pages through any number of employees and
 * notes each query, which lets the tests check the paging as well as the result. Each test calls
 * `savedFiles()` before it exports and finds the downloads there.
 */
import type { Empleado } from '@company/empleado';
import { Query } from '@core/api/api-service';
import { asRecords, readWorkbook } from '@core/spreadsheets/workbook';
import { savedFiles } from '@testing/saved-files';
import { of, throwError } from 'rxjs';
import { exportarEmpleados } from './exportar-empleados';

/**
 * Several fields compete on purpose: the linked city and position must win over their typed texts,
 * and the empty `afp` must give way to `pension`. "pronto" is no date and has to end as an empty
 * cell, and the document keeps its leading zeros.
 */
const ROSA = {
  _id: 'e1',
  doc_tipo: 'pasaporte',
  cedula: '0042',
  nombres: 'ROSA',
  apellidos: 'DE LA CRUZ',
  // The evening of the fourth in Greenwich is still the fourth in Colombia, the small hours aren't.
  fecha_nacimiento: '1992-05-04T03:00:00.000Z',
  genero: 'femenino',
  estado_civil: 'union_libre',
  ciudad_id: { _id: 'c1', municipio: 'Cali', departamento: 'Valle del Cauca' },
  ciudad_texto: 'Palmira',
  centro_costo_ciudad: { _id: 's1', label: 'Cali - Valle del Cauca' },
  cargo_id: { _id: 'g1', nombre: 'GUARDA DE SEGURIDAD' },
  cargo_texto: 'Rondero',
  fecha_terminacion: 'pronto',
  salario: 1_423_500,
  afp: '',
  pension: 'Proteger',
  contacto_emergencia: { nombre: 'Luz', telefono: null },
  estado: 'activo',
  contratos: [{ _id: 'v1' }, { _id: 'v2' }],
} as unknown as Empleado;

/** A backend with so many employees, all called the same. */
function backend(total: number) {
  const asked: Query[] = [];
  const list = (query: Query) => {
    asked.push(query);
    const [page, limit] = [Number(query['page']), Number(query['limit'])];
    // Of 201 employees at 200 a page, page 2 starts at 200 and holds one.
    const first = (page - 1) * limit;
    const items = Array.from({ length: Math.max(0, Math.min(limit, total - first)) }, (_, index) => ({
      ...ROSA,
      _id: `e${first + index}`,
    }));
    return of({ items, total });
  };
  return { asked, list };
}

describe('exportarEmpleados', () => {
  it('writes the record as it is kept, in 38 columns', async () => {
    const saved = savedFiles();
    // Only `Date` is faked, so real timers keep running for the asynchronous export. 23:30 in
    // Colombia is 04:30 of the next day in UTC, hence the 6th in the file name.
    vi.useFakeTimers({ now: new Date('2026-03-05T23:30:00-05:00'), toFake: ['Date'] });
    // The position is a bare identifier with no typed text beside it, so its cell stays empty; the
    // city falls back to its typed text.
    const bare = { _id: 'e2', doc_tipo: 'pep', cedula: '7', nombres: 'Ana', apellidos: 'Gil', ciudad_texto: 'Palmira', cargo_id: 'g1' };
    const list = () => of({ items: [ROSA, bare as unknown as Empleado], total: 2 });
    expect(await exportarEmpleados(list, {})).toBe(2);
    expect(saved[0]!.name).toBe('empleados-2026-03-06.xlsx');

    const [sheet] = await readWorkbook(saved[0]!.file);
    expect([sheet!.name, sheet!.values[0]!.length]).toEqual(['Empleados', 38]);
    const [rosa, ana] = asRecords(sheet!.values);
    expect(rosa).toMatchObject({
      'Tipo documento': 'Pasaporte',
      Documento: '0042',
      Apellidos: 'DE LA CRUZ',
      'Fecha nacimiento': '03/05/1992',
      'Estado civil': 'union_libre',
      Ciudad: 'Cali, Valle del Cauca',
      'Centro de costo': 'Cali - Valle del Cauca',
      Cargo: 'GUARDA DE SEGURIDAD',
      'Fecha terminación': '',
      Salario: 1_423_500,
      AFP: 'Proteger',
      'Contacto emerg.': 'Luz',
      'Tel. emerg.': '',
      '# Vinculaciones': 2,
    });
    expect(ana).toMatchObject({ 'Tipo documento': 'PEP', Ciudad: 'Palmira', Cargo: '', 'Centro de costo': '', '# Vinculaciones': 0 });
  });

  // 200 fills one page exactly and must not cause a second request; an empty list still takes one.
  it.each([
    [0, 1],
    [200, 1],
    [201, 2],
  ])('reads %i employees in %i pages, by the same criteria', async (total, pages) => {
    const saved = savedFiles();
    const { asked, list } = backend(total);
    expect(await exportarEmpleados(list, { pensionado: 'si' })).toBe(total);
    expect(asked).toEqual(Array.from({ length: pages }, (_, index) => ({ pensionado: 'si', page: index + 1, limit: 200 })));
    // An empty result gives 0 and saves no file.
    expect(saved).toHaveLength(total ? 1 : 0);
  });

  it('makes no file of a list that broke off', async () => {
    const saved = savedFiles();
    const { list } = backend(500);
    // Two pages have already brought 400 of the 500 employees when the third fails; those rows
    // must not end up in a file.
    const broken = (query: Query) => (query['page'] === 3 ? throwError(() => new Error('caída')) : list(query));
    await expect(exportarEmpleados(broken, {})).rejects.toThrow('caída');
    expect(saved).toEqual([]);
  });
});
