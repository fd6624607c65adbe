/*
 * Tests days off from end to end, with birthdays beside them: requests go to a freshly started
 * demo, and the tests check what the balance, the planner's history, the shifts and sick leave
 * make of them. `beforeEach` stops the clock at 1 January 2026 and gives one employee, `ana`, a
 * known start and an empty record, on which the expected numbers rest. Company collections are
 * touched directly where a test sets the scene.
 */
import type { Empleado } from '@company/empleado';
import type { Cumpleanos } from '@pages/fechas/cumpleanos/cumpleanos';
import type { SaldoVacaciones } from '@pages/fechas/vacaciones/saldo-vacaciones';
import type { Vacacion } from '@pages/fechas/vacaciones/vacacion';
import type { Ausencia } from '@shared/ausencias/ausencia';
import { novedades } from '../../company/programacion';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { registrarAusencia } from './registrar';

let demo: RunningDemo;
let rrhh: Caller;
/** Works here since 1 March 2025, has taken no vacation, and nothing is known of her balance. */
let ana: Empleado;

/**
 * 17:00 UTC is noon in Colombia, five hours behind, so the instant falls on the same day in both.
 */
const noon = (dia: string): string => `${dia}T17:00:00.000Z`;

beforeEach(async () => {
  // `Date` alone is faked: real timers keep running, so whatever waits on them while the demo
  // starts and answers isn't held up.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-01-01T09:00:00-05:00') });
  demo = await startDemo({ employees: 60 });
  rrhh = callerFor(demo);
  const { ausencias, contratos, empleados, vacacionesPagadas, cortesVacaciones } = demo.world.company;
  const contrato = contratos.find(({ employee_id, fecha_retiro }) => !fecha_retiro && empleados.get(employee_id)?.estado === 'activo');
  const _id = contrato?.employee_id ?? '';
  const fecha_ingreso = '2025-03-01T05:00:00.000Z';
  // The employee carries her contracts with her, so the stored contract and the person are both
  // changed; otherwise the two would disagree about the start.
  const suyo = contratos.update(contrato?._id ?? '', { fecha_ingreso });
  ana = empleados.update(_id, { fecha_ingreso, contratos: [suyo], cedula: '1234567' });
  // What the demo holds for this person from its start would shift the balances below, so her
  // absences and paid vacations go.
  for (const list of [ausencias, vacacionesPagadas]) {
    for (const one of list.all()) if (one.employee_id === _id) list.remove(one._id);
  }
  if (cortesVacaciones.get(_id)) cortesVacaciones.remove(_id);
});
afterEach(async () => {
  await demo.close();
  vi.useRealTimers();
});

const saldo = async (): Promise<SaldoVacaciones | undefined> =>
  ((await rrhh.get('/fechas/vacaciones')).body.items as SaldoVacaciones[]).find(({ _id }) => _id === ana._id);
const disponibles = async (): Promise<number | undefined> => (await saldo())?.dias_disponibles;
const historial = async (): Promise<Vacacion[]> => (await rrhh.get(`/fechas/vacaciones/${ana._id}/historial`)).body.items;
const pedir = async (data: object): Promise<string> =>
  (await rrhh.post('/demo/actions/ausencia', { cedula: ana.cedula, ...data })).body._id;
const registrar = (more: object) => rrhh.post('/fechas/vacaciones', { employee_id: ana._id, tipo: 'disfrutada', ...more });
const enTurnos = (dia: string): string | undefined => novedades(demo.world.company)(ana._id, dia)?.nombre;

// 1 March to 1 January is ten months of 30 days, and 15 days of vacation per 360 give 300 × 15 /
// 360 = 12.5.
it('vacations asked for in the portal are approved, counted once, seen by the shifts, and annulled: the balance is what it was', async () => {
  // 300 days of service.
  expect(await saldo()).toMatchObject({ dias_servicio: 300, dias_acumulados: 12.5, dias_disponibles: 12.5 });
  const id = await pedir({});
  expect((await rrhh.get(`/ausencias/${id}`)).body.item).toMatchObject({ fuente: 'ausencia', estado: 'pendiente', dias: 0 });
  expect((await rrhh.post(`/ausencias/${id}/aprobar`)).status).toBe(422);

  // Monday to Saturday: six days, of which the holiday doesn't count and Saturday does. That
  // leaves five, and 12.5 − 5 = 7.5.
  const fechas = { fecha_inicio: noon('2026-01-12'), fecha_fin: noon('2026-01-17') };
  expect((await rrhh.post(`/ausencias/${id}/aprobar`, fechas)).body).toEqual({ enlazada: false });
  // The 12th is a holiday.
  expect(await disponibles()).toBe(7.5);
  // The shifts show the holiday as vacation too, though it costs no day of the balance.
  expect([enTurnos('2026-01-11'), enTurnos('2026-01-12'), enTurnos('2026-01-17')]).toEqual([undefined, 'Vacaciones', 'Vacaciones']);
  expect(await historial()).toMatchObject([{ _id: id, tipo: 'disfrutada', dias_habiles: 5 }]);
  expect((await rrhh.post(`/ausencias/${id}/aprobar`, fechas)).status).toBe(409);

  // Deleting the period in the planner annuls the request behind it, which is why annulling it
  // again is refused and the record can still be read as `anulada`.
  expect((await rrhh.delete(`/fechas/vacaciones/item/${id}`)).status).toBe(200);
  expect((await rrhh.post(`/ausencias/${id}/anular`, { motivo: 'Otra vez' })).status).toBe(409);
  expect((await rrhh.get(`/ausencias/${id}`)).body.item.estado).toBe('anulada');
  expect([await disponibles(), enTurnos('2026-01-12')]).toEqual([12.5, undefined]);
});

it('a request takes over the period that the planner holds already; two requests for the same days stay two', async () => {
  // No request is open yet, so none is closed. 2 to 7 February is a Monday to a Saturday, six
  // days: 12.5 − 6 = 6.5 at the end.
  expect((await registrar({ fecha_inicio: noon('2026-02-02'), fecha_fin: noon('2026-02-07') })).body).toEqual({
    solicitudes_cerradas: false,
  });
  const pedidas = [await pedir({ fecha_inicio: noon('2026-02-04'), fecha_fin: noon('2026-02-06') }), await pedir({})];
  const fechas = { fecha_inicio: noon('2026-02-04'), fecha_fin: noon('2026-02-06') };
  // It holds only some of these days: nobody gets two days for nineteen.
  const mas = { ...fechas, fecha_fin: noon('2026-02-20') };
  // From the 4th to the 20th overlaps the stored period without lying inside it, so the approval
  // is refused and names that period.
  expect((await rrhh.post(`/ausencias/${pedidas[0]}/aprobar`, mas)).body.detail).toContain('del 02/02/2026 al 07/02/2026');
  expect((await rrhh.post(`/ausencias/${pedidas[0]}/aprobar`, fechas)).body).toEqual({ enlazada: true });
  // The entry now goes by the request's `_id` but keeps the planner's dates, so six days count,
  // not the three that were asked for.
  expect(await historial()).toMatchObject([{ _id: pedidas[0], fecha_inicio: noon('2026-02-02'), dias_habiles: 6 }]);
  expect((await rrhh.post(`/ausencias/${pedidas[1]}/aprobar`, fechas)).status).toBe(409);
  expect(await disponibles()).toBe(6.5);
});

it('a period registered in the planner answers the open request; payments and past periods don’t', async () => {
  const id = await pedir({ fecha_inicio: noon('2026-03-02'), fecha_fin: noon('2026-03-07') });
  const pago = { tipo: 'compensada', fecha_inicio: noon('2026-01-01'), dias: 2.5, valor_pagado: 350_000 };
  expect((await registrar(pago)).body).toEqual({ solicitudes_cerradas: false });
  const periodos = [
    { fecha_inicio: noon('2025-12-01'), fecha_fin: noon('2025-12-03'), dias: 3, nota: 'Folio 12' },
    { fecha_inicio: noon('2025-12-03'), fecha_fin: noon('2025-12-05'), dias: 3, nota: '' },
  ];
  // Both periods include 3 December, so the loader takes one and leaves out the other.
  const { creados, omitidos } = (await rrhh.post('/fechas/vacaciones/lote', { employee_id: ana._id, periodos })).body;
  expect([creados, omitidos.length]).toEqual([1, 1]);
  // 12.5 − 3 loaded − 2.5 paid = 7. Days paid out count as taken as well: 3 + 2.5 = 5.5.
  expect(await saldo()).toMatchObject({ dias_disponibles: 7, tomados_desde_base: 5.5, compensados_desde_base: 2.5 });
  expect((await rrhh.get(`/ausencias/${id}`)).body.item.estado).toBe('pendiente');
  // Whoever was paid went on working.
  expect(enTurnos('2026-01-01')).toBeUndefined();

  // The request asked for 2 to 7 March. Registering other dates approves it with the registered
  // ones, hence two days.
  const fechas = { fecha_inicio: noon('2026-03-09'), fecha_fin: noon('2026-03-10') };
  expect((await registrar(fechas)).body).toEqual({ solicitudes_cerradas: true });
  expect((await rrhh.get(`/ausencias/${id}`)).body.item).toMatchObject({ estado: 'aprobada', ...fechas, dias: 2 });
  expect((await registrar(fechas)).status).toBe(409);
  // 15 March 2026 is a Sunday: a period in which no day counts is refused.
  expect((await registrar({ fecha_inicio: noon('2026-03-15'), fecha_fin: noon('2026-03-15') })).status).toBe(422);
  expect(demo.world.company.eventos.filter(({ employee_id, tipo }) => employee_id === ana._id && tipo === 'Vacaciones')).toHaveLength(3);
});

it('from the cut-off on the system counts by itself: what was taken before is in its balance', async () => {
  const periodos = [{ fecha_inicio: noon('2025-06-02'), fecha_fin: noon('2025-06-20'), dias: 15, nota: '' }];
  await rrhh.post('/fechas/vacaciones/lote', { employee_id: ana._id, periodos });
  // Monday to Thursday, two days on each side of the cut-off that follows: 29 and 30 September up
  // to it, 1 and 2 October after.
  await registrar({ fecha_inicio: noon('2025-09-29'), fecha_fin: noon('2025-10-02') });
  const corte = (fecha: string | null, saldo: number | null = 4) =>
    rrhh.put(`/fechas/vacaciones/${ana._id}/corte`, { fecha, saldo, nota: 'Carpeta' });
  expect((await corte('2025-02-28')).body.code).toBe('corte_antes_del_ingreso');
  expect((await corte('2026-01-02')).body.code).toBe('corte_futuro');
  // The opening balance of 4 plus 3.79 earned less 2 taken gives 5.79.
  expect((await corte('2025-09-30')).status).toBe(200);
  // 91 days of service are 3.79 days, and two days of the period lie after the cut-off.
  expect(await saldo()).toMatchObject({ corte_fecha: '2025-09-30', dias_servicio: 91, tomados_desde_base: 2, dias_disponibles: 5.79 });
  // Clearing the cut-off brings back the count from the first day: 15 + 4 = 19 days taken.
  await corte(null, null);
  expect(await saldo()).toMatchObject({ corte_fecha: null, tomados_desde_base: 19 });
});

// The first contract ends on 15 December. A new one from the 16th leaves no gap, so the 300 days
// stand; with a closed exit in between, 16 December to 1 January counts 15 days, and from the 22nd
// it is 9.
it.each([
  ['goes on under a contract that follows on the next day', '2025-12-16', false, { dias_servicio: 300 }],
  ['begins anew after an exit, whatever the cut-off before it said', '2025-12-16', true, { dias_servicio: 15, corte_fecha: null }],
  ['begins anew after a pause', '2025-12-22', false, { dias_servicio: 9 }],
])('the balance of vacations %s', async (_, ingreso, conRetiro, esperado) => {
  const { contratos, cortesVacaciones, empleados, retiros } = demo.world.company;
  const dia = (fecha: string): string => `${fecha}T05:00:00.000Z`;
  const [antes] = ana.contratos ?? [];
  const cerrado = contratos.update(antes?._id ?? '', { fecha_retiro: dia('2025-12-15') });
  const nuevo = contratos.add({ employee_id: ana._id, fecha_ingreso: dia(ingreso) });
  empleados.update(ana._id, { contratos: [cerrado, nuevo], fecha_ingreso: nuevo.fecha_ingreso });
  if (conRetiro) {
    // An exit from the demo's own data serves as the pattern, so there has to be at least one. The
    // balance of 40 set below belongs to the time before it and must not show up.
    retiros.put({ ...retiros.all()[0]!, _id: 'r', employee_id: ana._id, estado: 'cerrado', fecha_retiro: '2025-12-15' });
    cortesVacaciones.put({ _id: ana._id, fecha: '2025-09-30', saldo: 40, nota: '', por_nombre: '', en: '' });
  }
  expect(await saldo()).toMatchObject(esperado);
});

it('after a renewed contract the loader of old vacations begins with the first one, and takes no days to come', async () => {
  const { contratos, empleados } = demo.world.company;
  const antes = contratos.update(ana.contratos?.[0]?._id ?? '', { fecha_retiro: '2025-12-15T05:00:00.000Z' });
  const nuevo = contratos.add({ employee_id: ana._id, fecha_ingreso: '2025-12-16T05:00:00.000Z' });
  empleados.update(ana._id, { contratos: [antes, nuevo], fecha_ingreso: nuevo.fecha_ingreso });
  // The balance goes back to the first contract, although the employee's own `fecha_ingreso` now
  // says 16 December.
  expect((await saldo())?.fecha_ingreso).toBe(noon('2025-03-01'));
  const periodos = [{ fecha_inicio: noon('2026-12-01'), fecha_fin: noon('2026-12-15'), dias: 15, nota: '' }];
  expect((await rrhh.post('/fechas/vacaciones/lote', { employee_id: ana._id, periodos })).status).toBe(422);
});

it('birthdays name the job as its catalogue writes it, by which they are filtered', async () => {
  const nombres = demo.world.company.cargos.all().map(({ nombre }) => nombre);
  const { items } = (await rrhh.get('/fechas/cumpleanos')).body as { items: Cumpleanos[] };
  // Only names spelled as in the catalogue get into the set, so a list that wrote them otherwise
  // would leave it empty.
  const conCargo = new Set(items.map(({ cargo }) => cargo ?? '').filter((cargo) => nombres.includes(cargo)));
  expect(conCargo.size).toBeGreaterThan(3);
});

it('an absence counts from its Colombian day on, a suspension of another area too, and what is rejected never', async () => {
  // 20:00 on 14 January in Colombia, though UTC already says the 15th.
  const noche = '2026-01-15T01:00:00.000Z';
  const id = await pedir({ tipo: 'permiso', fecha_inicio: noche, fecha_fin: noche });
  expect((await rrhh.get(`/ausencias/${id}`)).body.item).toMatchObject({ fecha_inicio: noche, dias: 1 });
  await rrhh.post(`/ausencias/${id}/aprobar`);
  expect([enTurnos('2026-01-14'), enTurnos('2026-01-15')]).toEqual(['Permiso', undefined]);

  const user = demo.world.auth.holder(rrhh.token);
  if (!user) throw new Error('Nobody is signed in');
  const suspension = { tipo: 'suspension', subtipo: 'disciplinaria', fecha_inicio: '2026-01-20', fecha_fin: '2026-01-22' } as const;
  const { _id } = registrarAusencia(demo.world, user, { employee_id: ana._id, ...suspension });
  expect((await rrhh.get(`/ausencias/${_id}`)).body.item).toMatchObject({ estado: 'aprobada', dias: 3 });
  expect(enTurnos('2026-01-22')).toBe('Suspensión');

  const otra = await pedir({ tipo: 'licencia', fecha_inicio: noon('2026-01-26'), fecha_fin: noon('2026-01-26') });
  // One letter is left after trimming, below the minimum of three. The refusal changes nothing, so
  // the next call can still reject the request.
  expect((await rrhh.post(`/ausencias/${otra}/rechazar`, { motivo: ' x ' })).status).toBe(422);
  await rrhh.post(`/ausencias/${otra}/rechazar`, { motivo: 'No hay relevo' });
  expect(enTurnos('2026-01-26')).toBeUndefined();
});

it('who keeps the planner reads and decides vacations alone', async () => {
  const [vacaciones, permiso] = [await pedir({}), await pedir({ tipo: 'permiso', fecha_inicio: noon('2026-01-05') })];
  const planner = callerFor(demo, ['employees.read', 'employees.update']);
  const items: Ausencia[] = (await planner.get('/ausencias')).body.items;
  expect(items.some(({ _id }) => _id === vacaciones)).toBe(true);
  expect(new Set(items.map(({ tipo }) => tipo))).toEqual(new Set(['vacaciones']));
  // A hidden absence reads as not found, while an attempt to decide it is forbidden.
  expect((await planner.get(`/ausencias/${permiso}`)).status).toBe(404);
  expect((await planner.post(`/ausencias/${permiso}/rechazar`, { motivo: 'No hay relevo' })).status).toBe(403);
  expect((await planner.post(`/ausencias/${vacaciones}/rechazar`, { motivo: 'No hay relevo' })).status).toBe(200);
});

it('the receipts of a sick leave are its supports', async () => {
  const crear = async (adjuntos: object[]): Promise<string> => {
    const body = { employee_id: ana._id, tipo: 'incapacidad', fecha_inicio: noon('2026-01-01'), fecha_fin: noon('2026-01-03'), adjuntos };
    return (await rrhh.post('/ausencias', body)).body.item._id;
  };
  const [con, sin] = [await crear([{ url: 'https://archivos.example/a.pdf', nombre: 'a' }]), await crear([])];
  const pendiente = async (id: string): Promise<boolean> => (await rrhh.get(`/incapacidades/${id}`)).body.item.soporte_pendiente;
  expect([await pendiente(con), await pendiente(sin)]).toEqual([false, true]);
  // The mark outweighs the file that is already there, and a support that arrives later is added
  // to the `adjuntos` of the absence itself.
  await rrhh.post(`/incapacidades/${con}/marcar-pendiente`);
  await rrhh.post(`/incapacidades/${sin}/soporte`, { url: 'https://archivos.example/b.pdf', nombre: 'b.pdf' });
  expect([await pendiente(con), await pendiente(sin)]).toEqual([true, false]);
  expect((await rrhh.get(`/ausencias/${sin}`)).body.item.adjuntos).toMatchObject([{ nombre: 'b.pdf' }]);

  const total = async (): Promise<number> => (await rrhh.get('/incapacidades/kpis')).body.total;
  const before = await total();
  // An annulled sick leave drops out of the total and can't be opened there any more.
  await rrhh.post(`/ausencias/${sin}/anular`, { motivo: 'Se repitió' });
  expect([await total(), (await rrhh.get(`/incapacidades/${sin}`)).status]).toEqual([before - 1, 404]);
});
