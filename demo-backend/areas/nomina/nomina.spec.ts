/*
 * Follows one payroll run through its life against a running demo with only the payroll area: a
 * refused import, a good one, a duplicate, receipts, deletions and a new import. The steps build
 * on each other, so their order matters.
 */
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { area } from './area';

let demo: RunningDemo;
let nomina: Caller;
beforeAll(async () => {
  demo = await startDemo({ employees: 40, areas: [area] });
  nomina = callerFor(demo, ['nomina.gestionar']);
});
afterAll(() => demo.close());

it('a run is taken once, finds its people by their numbers, and counts what is left of it', async () => {
  const sede = demo.world.company.centrosCosto.all()[0]?._id;
  const batch = {
    numero: '900',
    periodo_inicio: '2024-03-01',
    periodo_fin: '2024-03-31',
    periodo_label: 'Marzo 2024',
    sede_centro_costo_id: sede,
  };
  // One number with points, which belongs to an employee of the demo, and one that belongs to
  // nobody, twice: hence three payslips and one linked.
  const registros = ['1.144.038.217', '5', '5'].map((cedula) => ({ cedula, nombre: 'X', neto_a_pagar: 10 }));
  // Refused for want of a site, and nothing is stored, or the next import would be a duplicate.
  expect((await nomina.post('/payroll/import', { batch: { ...batch, sede_centro_costo_id: '' }, registros })).status).toBe(400);
  expect((await nomina.post('/payroll/import', { batch, registros })).body).toEqual({ total: 3, vinculados: 1 });
  const again = await nomina.post('/payroll/import', { batch, registros });
  expect([again.status, again.body.detail]).toEqual([
    409,
    'La nómina N° 900 de Marzo 2024 ya fue cargada. Para cargarla de nuevo, elimínela primero.',
  ]);

  const [lote] = (await nomina.get('/payroll')).body.items;
  const [ana, una] = (await nomina.get(`/payroll/${lote._id}/registros`)).body.items;
  expect([ana.employee_id, una.employee_id]).toEqual([expect.any(String), null]);
  // Counts the page objects in the PDF's text; `split` gives one piece more than there are
  // matches, hence the 1 taken off.
  const paginas = async (cedula: string): Promise<number> =>
    ((await nomina.get(`/payroll/${lote._id}/recibo?cedula=${cedula}`)).body as string).split('/Type /Page\n').length - 1;
  expect([await paginas('1.144.038.217'), await paginas('5')]).toEqual([1, 2]);
  await nomina.delete(`/payroll/registros/${ana._id}`);
  expect((await nomina.get(`/payroll/${lote._id}`)).body.item).toMatchObject({ total_registros: 2, vinculados: 0 });
  await nomina.delete(`/payroll/${lote._id}`);
  // The payslip went with its run, so it can't be found any more.
  expect((await nomina.put(`/payroll/registros/${una._id}`, {})).status).toBe(404);
  expect((await nomina.post('/payroll/import', { batch, registros })).status).toBe(200);
});
