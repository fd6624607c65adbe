/*
 * Drives the letter and signer routes as one employee picked by cedula, and looks into demo.world
 * for what a reply does not show: the stored PDF, the validation by code, the wording of a period.
 * A fresh demo for each test keeps the expected counts and list positions independent of the other
 * tests.
 */
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { periodoLaborado } from './carta-pdf';

let demo: RunningDemo;
let hr: Caller;

beforeEach(async () => {
  demo = await startDemo({ employees: 40 });
  hr = callerFor(demo, ({ cedula }) => cedula === '31874520');
});
afterEach(() => demo.close());

it('a new letter comes first, holds a PDF, and is validated by its code in any case', async () => {
  const { _id: employee_id, nombres } = demo.world.company.empleados.all()[12] ?? {};
  const { codigo, item } = (await hr.post('/cartas/generate', { employee_id, dirigida_a: 'Banco del Valle' })).body;
  expect(demo.world.files.read(item.pdf_url).subarray(0, 5).toString()).toBe('%PDF-');
  // Lower case on purpose. This lookup also raises the count that the list must then show as 1.
  expect(demo.world.control.act('validar-carta', { codigo: codigo.toLowerCase() })).toMatchObject({ dirigida_a: 'Banco del Valle' });
  expect((await hr.get('/cartas?limit=1000')).body.items[0]).toMatchObject({
    codigo_validacion: codigo,
    validaciones_count: 1,
    employee_id: { nombres },
  });
  const refused = await hr.post('/cartas/generate', { employee_id: 'nadie' });
  expect([refused.status, refused.body.error]).toEqual([404, 'No encontramos a ese empleado.']);
});

it('a letter counts from the first of two contracts that follow each other', () => {
  const { company } = demo.world;
  // Colombia is five hours behind UTC, so T05:00Z is midnight there and each instant falls on the
  // day written. An open contract keeps its null.
  const contrato = (_id: string, desde: string, hasta: string | null) => ({
    _id,
    fecha_ingreso: `${desde}T05:00:00.000Z`,
    fecha_retiro: hasta && `${hasta}T05:00:00.000Z`,
  });
  const contratos = [contrato('a', '2021-03-01', '2026-12-15'), contrato('b', '2026-12-16', null)];
  const ana = { ...company.empleados.all()[12]!, _id: 'ana', estado: 'activo', fecha_terminacion: null, contratos } as const;
  expect(periodoLaborado(company, { ...ana, contratos: [...contratos] })).toBe('labora en nuestra compañía desde el 1 de marzo de 2021');
});

it('what is left out of a signer is cleared, and only one of them is active', async () => {
  const [{ _id }] = (await hr.get('/firmas')).body.items;
  // The body leaves telefono out, and the null expected next shows that a PUT replaces the signer
  // instead of merging into it.
  await hr.put(`/firmas/${_id}`, { nombre: 'Eva', cargo: 'Directora', activa: true });
  expect((await hr.get('/firmas')).body.items[0]).toMatchObject({ nombre: 'Eva', telefono: null });
  // Storing Luz as active must switch Eva off, who stays in the list.
  await hr.post('/firmas', { nombre: 'Luz', cargo: 'Gerente', activa: true });
  expect((await hr.get('/firmas')).body.items.map(({ activa }: { activa: boolean }) => activa)).toEqual([false, true]);
});
