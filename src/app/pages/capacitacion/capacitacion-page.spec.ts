/*
 * Drives the whole page through simulated answers of the server and checks what a user reads.
 * answer replies to a pending request and hands back its query, so one call can both feed the page
 * and check what was asked.
 */
import { OpenPage } from '@testing/open-page';
import { CapacitacionPage } from './capacitacion-page';

/**
 * Her cost centre is a whole record and that of LUIS a bare id, so both forms pass through the
 * page.
 */
const ANA = { _id: 'a', nombres: 'Ana', apellidos: 'Gil', cedula: '10', centro_costo_ciudad: { _id: 'cali', label: 'Cali' } };
const LUIS = { _id: 'l', nombres: 'Luis', apellidos: 'Mina', cedula: '20', centro_costo_ciudad: 'pasto' };

/**
 * Answers the two catalogues that the page loads on its own; each test then answers the matrix and
 * the people itself, in the order it needs.
 */
function open() {
  const page = new OpenPage(CapacitacionPage);
  page.answer('GET', '/cursos', { items: [{ _id: 'c', nombre: 'PRIMEROS AUXILIOS' }] });
  page.answer('GET', '/centros-costo', { items: [{ _id: 'cali', label: 'Cali', activo: true }] });
  return page;
}

describe('CapacitacionPage', () => {
  it('finds people by name and cost centre, and counts whom it shows', async () => {
    const page = open();
    expect(
      page.answer('GET', '/cursos/matriz', {
        items: [
          { employee_id: 'a', curso_id: 'c' },
          { employee_id: 'l', curso_id: 'c' },
        ],
      }),
    ).toBe('estado=activo');
    // Without the people nothing may be said of them yet.
    expect(page.text()).not.toContain('No hay cursos registrados');
    expect(page.answer('GET', '/employees', { items: [ANA, LUIS] })).toBe('limit=5000&estado=activo');
    expect(page.texts('tbody th')).toEqual(['Ana GilCC 10', 'Luis MinaCC 20']);
    // One word is the surname and the other the document number, so a search may span several
    // fields.
    await page.write('Buscar empleado por nombre o cédula…', 'gil 10');
    expect(page.texts('tbody th')).toEqual(['Ana GilCC 10']);
    await page.write('Buscar empleado por nombre o cédula…', '');
    await page.press('Estado');
    // Neither matrix entry is expired, so this choice leaves no rows.
    await page.press('Solo vencidos');
    expect(page.text()).toContain('No hay cursos registrados para los empleados del filtro actual.');
  });

  it('never reads as empty when something could not be loaded', async () => {
    const page = open();
    page.answer('GET', '/cursos/matriz', { items: [{ employee_id: 'a', curso_id: 'c' }] });
    // One failed answer out of two is enough for the failure panel, though the matrix did arrive.
    page.answer('GET', '/employees', 500);
    expect(page.text()).toContain('No fue posible cargar la matriz.');
    await page.press('Reintentar');
    page.answer('GET', '/employees', { items: [ANA] });
    await page.press('Recargar');
    // A failed second reading leaves the earlier rows standing and is told in a message instead.
    page.answer('GET', '/cursos/matriz', 500);
    page.answer('GET', '/employees', { items: [ANA] });
    expect(page.texts('tbody th')).toEqual(['Ana GilCC 10']);
    expect(page.told).toEqual(['Error: No fue posible cargar la matriz.']);
  });
});
