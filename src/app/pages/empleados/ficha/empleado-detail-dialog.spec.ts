/*
 * Opens the employee's dialog with answered requests and checks when its sections ask for their
 * lists again, and how it behaves when the employee can't be read.
 */
import { OpenPage } from '@testing/open-page';
import { EmpleadoDetailDialog } from './empleado-detail-dialog';

async function open(id: string): Promise<OpenPage<EmpleadoDetailDialog>> {
  const page = new OpenPage(EmpleadoDetailDialog);
  // Both inputs are needed: the dialog loads nothing until it has an identifier and is visible.
  page.fixture.componentRef.setInput('empleadoId', id);
  page.fixture.componentRef.setInput('visible', true);
  await page.settle();
  return page;
}

it('asks again for a list without rows at each press, also where it is already shown', async () => {
  const page = await open('e1');
  page.answer('GET', '/employees/e1', { item: { _id: 'e1', nombres: 'ROSA' } });
  // Two empty answers and then a row: each press in the loop must send a request, and the press
  // after it must not.
  for (const items of [[], [], [{ _id: 'd1', tipo: 'Cédula' }]]) {
    await page.press('Documentos');
    page.answer('GET', '/employees/e1/documents', { items });
  }
  await page.press('Documentos');
  expect(page.waiting('GET', '/employees/e1/documents')).toEqual([]);
});

it('asks again for the courses to choose from while there are none', async () => {
  const page = await open('e1');
  page.answer('GET', '/employees/e1', { item: { _id: 'e1' } });
  // A failed answer leaves the list as empty as before, so the second press has to ask again. Once
  // a course has come, the third press stays quiet.
  for (const answer of [500, { items: [{ _id: 'k1', nombre: 'Escolta' }] }]) {
    await page.press('Cursos');
    page.answer('GET', '/cursos', answer);
  }
  await page.press('Cursos');
  expect(page.waiting('GET', '/cursos')).toEqual([]);
});

it('says that a person can’t be read, and closes', async () => {
  const page = await open('e1');
  page.answer('GET', '/employees/e1', 500);
  await page.settle();
  expect([page.told, page.fixture.componentInstance.visible()]).toEqual([['Error: No fue posible cargar el empleado.'], false]);
});
