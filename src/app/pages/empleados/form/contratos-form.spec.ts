/*
 * Tests the contracts of the employee form with a stored employee e1: what a correction sends, and
 * what remains on show after deletions.
 */
import { TestBed } from '@angular/core/testing';
import type { Empleado } from '@company/empleado';
import { OpenPage } from '@testing/open-page';
import { ContratosForm } from './contratos-form';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';

const CONTRATOS = '/employees/e1/contratos';
const contrato = (_id: string, more: object = {}): object => ({ _id, fecha_ingreso: '2026-03-01T05:00:00.000Z', ...more });

async function open(...items: object[]): Promise<OpenPage<ContratosForm>> {
  const page = new OpenPage(ContratosForm, { providers: [EmpleadoCatalogos, EmpleadoFormStore] });
  // The list loads for the stored id, so the store has to be filled before there is a read to
  // answer.
  TestBed.inject(EmpleadoFormStore).fill({ _id: 'e1' } as Empleado, 'laboral');
  await page.settle();
  page.answer('GET', CONTRATOS, { items });
  return page;
}

it('sends a closed contract without its reason once it is open again, and the one site of an older record as its list', async () => {
  const page = await open(contrato('c1', { fecha_retiro: '2026-06-30T05:00:00.000Z', motivo_retiro: 'RENUNCIA', un_id: 'u1' }));
  await page.press('Editar');
  // This day lies before the entry on 1 March, so the first Guardar only warns and sends nothing.
  // The second, without a date, goes through.
  await page.write('Fecha de retiro', '28/02/2026');
  await page.press('Guardar');
  await page.write('Fecha de retiro', '');
  await page.press('Guardar');
  page.answer('GET', CONTRATOS, { items: [contrato('c1', { un_id: 'u1' })] });
  expect(page.answer('PUT', `${CONTRATOS}/c1`, {})).toMatchObject({ fecha_retiro: null, motivo_retiro: null, un_ids: ['u1'] });
  expect(page.told).toEqual([
    'Fechas inválidas: La fecha de retiro no puede ser anterior a la de ingreso.',
    'Listo: Vinculación actualizada.',
  ]);
});

it('deletes one contract while another is being deleted, and shows none that may be gone', async () => {
  const page = await open(contrato('c1'), contrato('c2'));
  // Both deletions are started before either is answered, so one row's request must not block the
  // other's.
  for (const button of document.querySelectorAll<HTMLElement>('[aria-label=Eliminar]')) button.click();
  await page.settle();
  page.answer('DELETE', `${CONTRATOS}/c1`, {});
  page.answer('DELETE', `${CONTRATOS}/c2`, {});
  // The deletions went well but the list can't be read, so the error has to stand in place of the
  // old rows.
  page.answer('GET', CONTRATOS, 500);
  expect(page.text()).toContain('No fue posible cargar los contratos.');
  expect(page.told).toEqual(['Eliminada: Vinculación borrada.', 'Eliminada: Vinculación borrada.']);
});
