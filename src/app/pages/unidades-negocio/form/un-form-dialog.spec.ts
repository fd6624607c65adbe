import { OpenPage } from '@testing/open-page';
import { UnFormDialog } from './un-form-dialog';

it('the plates follow a code that is typed in another tab', async () => {
  const page = new OpenPage(UnFormDialog);
  const intendencia = [{ _id: 'i1', consecutivo: 1, tipo_id: 't1', nombre: 'Radio' }];
  page.fixture.componentRef.setInput('mode', 'edit');
  page.fixture.componentRef.setInput('un', { _id: 'u1', nombre: 'SAMANES', codigo: 'UN-1', estado: 'activa', intendencia });
  page.fixture.componentRef.setInput('visible', true);
  await page.settle();
  const tab = async (name: string): Promise<void> => {
    [...document.querySelectorAll<HTMLElement>('[role=tab]')].find((one) => one.textContent.includes(name))?.click();
    await page.settle();
  };
  await tab('Intendencia');
  expect(page.text()).toContain('UN-1-01');
  await tab('Datos');
  await page.write('Código', 'SAM');
  await tab('Intendencia');
  expect(page.text()).toContain('SAM-01');
});
