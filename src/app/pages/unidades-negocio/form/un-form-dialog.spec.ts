/*
 * Drives the whole dialog through its page, to check what needs several tabs or components
 * together: plates, the names of withdrawn types and notes being written. Each test opens a stored
 * site with the given items, then clicks and types as a user would.
 */
import { OpenPage } from '@testing/open-page';
import { UnFormDialog } from './un-form-dialog';

async function open(...intendencia: object[]) {
  const page = new OpenPage(UnFormDialog);
  // All three inputs are set before the page settles: the dialog fills itself when it becomes
  // visible and does not react to a later change of mode or site.
  page.fixture.componentRef.setInput('mode', 'edit');
  page.fixture.componentRef.setInput('un', { _id: 'u1', nombre: 'SAMANES', codigo: 'UN-1', estado: 'activa', intendencia });
  page.fixture.componentRef.setInput('visible', true);
  await page.settle();
  const tab = async (name: string): Promise<void> => {
    // Searches the whole document, not just the fixture. An unknown name clicks nothing, and the
    // test fails at a later step.
    [...document.querySelectorAll<HTMLElement>('[role=tab]')].find((one) => one.textContent.includes(name))?.click();
    await page.settle();
  };
  return { page, tab };
}

it('the plates follow a code that is typed in another tab', async () => {
  const { page, tab } = await open({ _id: 'i1', consecutivo: 1, tipo_id: 't1', nombre: 'Radio' });
  await tab('Intendencia');
  expect(page.text()).toContain('UN-1-01');
  await tab('Datos');
  await page.write('Código', 'SAM');
  await tab('Intendencia');
  expect(page.text()).toContain('SAM-01');
});

it('an item keeps its name although its type was switched off, also after another one was chosen', async () => {
  const { page, tab } = await open({ _id: 'i1', tipo_id: 't9', nombre: 'Bastón' });
  // The catalogue no longer offers t9, so "Bastón" can come only from the stored item.
  page.answer('GET', '/intendencia-tipos', { items: [{ _id: 't1', nombre: 'Radio' }] });
  await tab('Intendencia');
  // There and back again: the second choice has to restore both type and name.
  for (const tipo of ['Radio', 'Bastón']) {
    await page.press('Elemento');
    await page.press(tipo);
  }
  await page.press('Guardar cambios');
  // Had the name been lost, the item would differ from the stored one and would be sent.
  expect(page.told).toEqual(['Sin cambios: No hay nada nuevo para guardar.']);
});

it('a note stays while another item is opened', async () => {
  const { page, tab } = await open({ _id: 'i1', tipo_id: 't1', nombre: 'Radio' }, { _id: 'i2', tipo_id: 't1', nombre: 'Radio' });
  await tab('Intendencia');
  const strips = (): HTMLElement[] => [...document.querySelectorAll<HTMLElement>('button[aria-expanded]')];
  const notes = (): string[] => [...document.querySelectorAll('textarea')].map(({ value }) => value);
  strips()[0]!.click();
  await page.settle();
  await page.write('Nueva anotación', 'Se dañó.');
  strips()[1]!.click();
  await page.settle();
  // Opening the second item must neither discard the draft of the first nor copy it.
  expect(notes()).toEqual(['Se dañó.', '']);
});
