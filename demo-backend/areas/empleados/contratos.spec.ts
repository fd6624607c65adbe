/*
 * Tests how contracts drive an employee's file: salary, position, site, state and end date are
 * worked out from them, and so are the days on which the person can have shifts. Each test starts
 * a fresh demo with one new person who has no contract, and goes through the HTTP routes with a
 * caller who may read and update employees. Shifts have no route here, so they are read straight
 * from the company data of the running demo.
 */
import type { Empleado } from '@company/empleado';
import { todayInColombia } from '@core/days/colombia';
import { novedades } from '../../company/programacion';
import { sumaDias } from '../../company/turnos';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let hr: Caller;
let path: string;

beforeEach(async () => {
  demo = await startDemo({ employees: 16 });
  hr = callerFor(demo, ['employees.read', 'employees.update']);
  // The default caller creates the person, since hr is given no right to create.
  const { item } = (await callerFor(demo).post('/employees', { cedula: '77', nombres: 'ANA', apellidos: 'MINA' })).body;
  path = `/employees/${item._id}`;
});
afterEach(() => demo.close());

const employee = async (): Promise<Empleado> => (await hr.get(path)).body.item;
/**
 * Midnight in Colombia, which is five hours behind UTC.
 */
const day = (text: string): string => `${text}T05:00:00.000Z`;

it('each change of a contract works out the person’s work fields and state anew', async () => {
  const [cargo] = demo.world.company.cargos.all();
  const first = { cargo_id: cargo?._id, salario: 1_500_000, fecha_ingreso: day('2024-02-01') };
  const { item: old } = (await hr.post(`${path}/contratos`, first)).body;
  expect(await employee()).toMatchObject({ estado: 'activo', salario: 1_500_000, cargo_id: { nombre: cargo?.nombre } });

  // Retired …
  const end = { fecha_retiro: day('2025-01-31'), motivo_retiro: 'RENUNCIA' };
  await hr.put(`${path}/contratos/${old._id}`, { ...old, ...end });
  expect(await employee()).toMatchObject({ estado: 'inactivo', fecha_terminacion: end.fecha_retiro, fecha_terminacion_motivo: 'RENUNCIA' });

  // … back again …
  const { item: next } = (await hr.post(`${path}/contratos`, { salario: 1_900_000, fecha_ingreso: day('2026-03-02') })).body;
  // The position is null because the new contract names none: the file follows the main contract
  // and doesn't mix in values of the earlier one.
  expect(await employee()).toMatchObject({ estado: 'activo', salario: 1_900_000, cargo_id: null, fecha_terminacion: null });
  // The latest start comes first, as the collection sorts by -fecha_ingreso.
  expect((await hr.get(`${path}/contratos`)).body.items.map(({ _id }: Empleado) => _id)).toEqual([next._id, old._id]);

  // … and as before, once that was a mistake.
  await hr.delete(`${path}/contratos/${next._id}`);
  expect(await employee()).toMatchObject({ estado: 'inactivo', salario: 1_500_000 });
});

it('names the main site in both fields, and no reason without an end', async () => {
  const [a, b] = demo.world.company.unidades.all().map(({ _id }) => _id);
  const contrato = { fecha_ingreso: day('2026-01-05'), un_ids: [a, b], un_id: b, motivo_retiro: 'RENUNCIA' };
  const { item } = (await hr.post(`${path}/contratos`, contrato)).body;
  // The request names b as the main site, but the first of un_ids wins, so a ends up in both
  // fields. The reason goes because there is no fecha_retiro.
  expect(item).toMatchObject({ un_id: { _id: a }, un_ids: [{ _id: a }, { _id: b }], motivo_retiro: null });
  expect((await employee()).un_id).toMatchObject({ _id: a });
});

// Days count, not instants. In the last case the start is 09:00 in Colombia and the end is
// midnight of the same day, so the end is the earlier instant and still passes.
it.each([
  ['no start', {}, 422],
  ['an end before the start', { fecha_ingreso: day('2026-01-05'), fecha_retiro: day('2026-01-04') }, 422],
  ['an end on the first day', { fecha_ingreso: '2026-01-05T14:00:00.000Z', fecha_retiro: day('2026-01-05') }, 200],
])('%s: %j → %i', async (_, contrato, status) => {
  expect((await hr.post(`${path}/contratos`, contrato)).status).toBe(status);
});

it('shifts follow the contracts, and an inactive person keeps those from before that day', async () => {
  const hoy = todayInColombia();
  // A day counts as worked when novedades has nothing to say about it. It is called anew each
  // time, after the writes before it.
  const trabaja = (...dias: string[]): boolean[] => {
    const novedad = novedades(demo.world.company);
    return dias.map((dia) => !novedad(path.slice('/employees/'.length), dia));
  };
  await hr.post(`${path}/contratos`, { fecha_ingreso: day('2024-02-01'), fecha_retiro: day('2024-02-10') });
  await hr.post(`${path}/contratos`, { fecha_ingreso: day('2024-02-20') });
  // The contracts cover 1 to 10 February and then 20 February onwards: the last day still counts,
  // and 11 February falls in the gap.
  expect(trabaja('2024-01-31', '2024-02-10', '2024-02-11', '2024-02-20', hoy)).toEqual([false, true, false, true, true]);
  const antes = novedades(demo.world.company)(path.slice('/employees/'.length), '2024-01-31');
  expect(antes?.nombre).toBe('Sin contrato');
  await hr.put(path, { ...(await employee()), estado: 'inactivo' });
  // Inactivity begins today, so yesterday stays worked and today doesn't. The gap of 11 February
  // remains as it was.
  expect(trabaja('2024-02-10', '2024-02-11', sumaDias(hoy, -1), hoy)).toEqual([true, false, true, false]);
});

it('creates nobody whose first contract is refused', async () => {
  const contratos = [{ fecha_ingreso: day('2026-01-05'), fecha_retiro: day('2026-01-04') }];
  const luis = { cedula: '78', nombres: 'LUIS', apellidos: 'MINA', contratos };
  expect((await callerFor(demo).post('/employees', luis)).status).toBe(422);
  // The status alone wouldn't show this: the person must not be stored before the contract has
  // been checked.
  expect(demo.world.company.empleados.find(({ cedula }) => cedula === '78')).toBeUndefined();
});
