/*
 * Drives the payroll through its routes in a demo that is started anew for each test, on 24
 * December 2026. On that day the seed has October closed, November settled and December open. A
 * test usually prepares data through the routes or directly in the company's tables, settles a
 * month with paso, and reads the outcome with mes, persona or descuentos. These helpers share demo
 * and rrhh, so both must be set before any of them runs. Many cases start from ana, whose round
 * salary lets the expected amounts be worked out by hand.
 */
import type { DescuentoNomina } from '@pages/liquidacion-nomina/entradas';
import type { MargenMes } from '@pages/liquidacion-nomina/margen';
import type { DetalleLiquidacion, PeriodoLiquidacion } from '@pages/liquidacion-nomina/periodo-liquidacion';
import type { CostoMes } from '@pages/programacion/ajustes';
import { FACTORES } from '@pages/programacion/programacion';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { sum } from '../../core/sum';
import { area as ausencias } from '../ausencias/area';
import { area as comercial } from '../comercial/area';
import { area as empleados } from '../empleados/area';
import { area as programacion } from '../programacion/area';
import { area } from './area';

let demo: RunningDemo;
let rrhh: Caller;

beforeEach(async () => {
  // Only Date is faked: real timers let the server and its requests go on running. The clock is
  // set before the demo starts, so that it starts on that day.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-24T09:00:00-05:00') });
  // The other areas are loaded because tests call their routes for absences, commercial
  // parameters, employees and planning costs.
  demo = await startDemo({ employees: 120, areas: [area, ausencias, comercial, empleados, programacion] });
  rrhh = callerFor(demo, ['liquidacion.read', 'liquidacion.update', 'liquidacion.config']);
});
afterEach(async () => {
  await demo.close();
  vi.useRealTimers();
});

const mes = async (periodo: string, q = ''): Promise<PeriodoLiquidacion> =>
  (await rrhh.get(`/liquidacion/periodos/${periodo}?q=${q}`)).body;
/**
 * Hands back the response without looking at its status: a refused step goes unnoticed unless the
 * test checks it.
 */
const paso = (periodo: string, cual: string) => rrhh.post(`/liquidacion/periodos/${periodo}/${cual}`);
const persona = async (periodo: string, id: string): Promise<DetalleLiquidacion> =>
  (await rrhh.get(`/liquidacion/periodos/${periodo}/${id}`)).body.item;
const descuentos = async (): Promise<DescuentoNomina[]> => (await rrhh.get('/liquidacion/descuentos')).body.items;

/** Somebody with a fixed salary of 3.100.000, here the whole month, and with nothing else on the payslip. */
async function ana(): Promise<string> {
  const { empleados, ausencias, personasTurnos, descuentosNomina, novedadesNomina } = demo.world.company;
  // Anything already recorded for a person, in whatever month, could add a line or change the
  // days, so such people are passed over.
  const ocupados = [...ausencias.all(), ...descuentosNomina.all(), ...novedadesNomina.all()].map(({ employee_id }) => employee_id);
  // Dates are compared as text, which works for year-month-day. A person without a starting date
  // counts as '' and passes the comparison.
  const libre = empleados.find(
    ({ _id, estado, fecha_ingreso, is_superadmin }) =>
      estado === 'activo' && !is_superadmin && (fecha_ingreso ?? '') < '2026-10-01' && !ocupados.includes(_id) && !personasTurnos.get(_id),
  );
  const id = libre?._id ?? '';
  // December has 31 days, so this salary makes exactly 100.000 a day. Without the transport
  // allowance no further line turns up.
  const comp = { modo: 'fijo', salario: 3_100_000, auxilio: 'no', arl_clase: 1 };
  expect((await rrhh.put(`/liquidacion/comp/${id}`, comp)).status).toBe(200);
  return id;
}

it('the seed has a month in each state, and every total is the sum of its lines', async () => {
  const meses = await Promise.all(['2026-10', '2026-11', '2026-12'].map((periodo) => mes(periodo)));
  expect(meses.map(({ estado }) => estado)).toEqual(['cerrado', 'liquidado', 'abierto']);
  // Index 1 is November, the month that is settled but not closed.
  const { items = [], totales } = meses[1] ?? {};
  expect(totales?.neto).toBe(sum(items, ({ neto }) => neto));
  for (const { employee_id } of items) {
    const { devengados = [], deducciones = [], ...uno } = await persona('2026-11', employee_id);
    const { empresa, provisiones, dias } = uno;
    const lineas = [...devengados, ...deducciones].map(({ valor }) => valor);
    // Lines of zero must not appear, and amounts are whole.
    expect(lineas.every((valor) => Number.isInteger(valor) && valor > 0)).toBe(true);
    expect([sum(devengados, ({ valor }) => valor), sum(deducciones, ({ valor }) => valor)]).toEqual([
      uno.total_devengado,
      uno.total_deducciones,
    ]);
    expect(uno.neto).toBe(uno.total_devengado - uno.total_deducciones);
    // Deductions come out of the person's own pay, so they don't lower what the company spends;
    // its contributions and provisions come on top of the gross.
    expect(uno.costo_total).toBe(uno.total_devengado + empresa.total + provisiones.total);
    // Each day under contract falls into exactly one of the four kinds.
    expect(dias.trabajados + dias.incapacidad + dias.vacaciones + dias.no_remunerados).toBe(dias.vigentes);
  }
  // A client who left since has paid for his months all the same.
  const { clientesFacturacion, puestosProgramados } = demo.world.company;
  const ingreso = async () => ((await rrhh.get('/liquidacion/margen?periodo=2026-10')).body as MargenMes).totales.ingreso;
  // The client must be active and have a scheduled post, otherwise switching him off would prove
  // nothing about the income.
  const [antes, cliente] = [
    await ingreso(),
    clientesFacturacion.find(({ activo, un_id }) => activo && !!puestosProgramados.get(un_id ?? ''))!,
  ];
  clientesFacturacion.update(cliente._id, { activo: false });
  expect(await ingreso()).toBe(antes);
  // Switched on again, so that the checks below see the seed as it was.
  clientesFacturacion.update(cliente._id, { activo: true });
  const { totales: margen, items: puestos } = (await rrhh.get('/liquidacion/margen?periodo=2026-11')).body as MargenMes;
  // Cost that can't be put on a post is shown apart, so that the two together still make the whole
  // payroll.
  expect(margen.costo + margen.sin_puesto).toBe(totales?.costo);
  // Comparing sets asks for both sources to occur and for no other one.
  expect(new Set(puestos.map(({ fuente }) => fuente))).toEqual(new Set(['factura', '']));
  // The company earns money, also where a post doesn't.
  const cerrado = (await rrhh.get('/liquidacion/margen?periodo=2026-10')).body as MargenMes;
  // The smallest of the three being above zero means that all of them are.
  expect(Math.min(margen.margen, cerrado.totales.margen, cerrado.totales.costo)).toBeGreaterThan(0);
  // Posts without a source of income don't count here; a loss has to come from one that has
  // income.
  expect(puestos.some(({ fuente, margen }) => fuente && margen < 0)).toBe(true);
  // A radio was sold this month; the guards aren't billed yet.
  const actual = (await rrhh.get('/liquidacion/margen?periodo=2026-12')).body as MargenMes;
  expect(new Set(actual.items.map(({ fuente }) => fuente))).toEqual(new Set(['tarifa', '']));
  // For a month that hasn't begun, the first post is valued by the tariff too.
  expect(((await rrhh.get('/liquidacion/margen?periodo=2027-01')).body as MargenMes).items[0]?.fuente).toBe('tarifa');
});

it('loan, bonus and sick leave go in; closing takes the instalment that the payslip shows, reopening gives it back', async () => {
  const id = await ana();
  // Taken before the loan is added, to compare everybody else's deductions at the end.
  const antes = await descuentos();
  // 150.000 in instalments of 100.000 doesn't divide evenly, so the second month can take just
  // 50.000.
  await rrhh.post('/liquidacion/descuentos', { employee_id: id, tipo: 'prestamo', cuota: 100_000, valor_total: 150_000, activo: true });
  await rrhh.post('/liquidacion/novedades', { employee_id: id, periodo: '2026-12', concepto: 'Bono', clase: 'devengo', valor: 50_000 });
  // From the last two days of November to the evening of the first of December.
  demo.world.company.ausencias.add({
    employee_id: id,
    tipo: 'incapacidad',
    subtipo: 'accidente_laboral',
    estado: 'aprobada',
    fecha_inicio: '2026-11-29T17:00:00.000Z',
    fecha_fin: '2026-12-02T01:00:00.000Z',
  });
  await paso('2026-11', 'liquidar');
  // The 29th and 30th are the two sick days: 28 + 2 = 30.
  expect((await persona('2026-11', id)).dias).toMatchObject({ vigentes: 30, incapacidad: 2, trabajados: 28 });
  // November isn't closed yet, so nothing has been paid on the loan and this payslip still takes a
  // full 100.000.
  await paso('2026-12', 'liquidar');
  const diciembre = await persona('2026-12', id);
  expect(diciembre.dias).toMatchObject({ vigentes: 31, incapacidad: 1, trabajados: 30 });
  // 30 days at 100.000, one sick day paid in full, and the bonus make 3.150.000. The base of
  // 3.100.000 leaves out the bonus, and the first two deductions are 4 % of it each: 124.000. With
  // the instalment that is 348.000, which leaves 2.802.000. The lists must match in length, so an
  // extra line would fail.
  expect(diciembre).toMatchObject({
    ibc: 3_100_000,
    devengados: [{ valor: 3_000_000 }, { valor: 100_000 }, { concepto: 'Bono', valor: 50_000 }],
    deducciones: [{ valor: 124_000 }, { valor: 124_000 }, { valor: 100_000 }],
    neto: 2_802_000,
  });

  const suyo = async () => (await descuentos()).filter(({ employee_id }) => employee_id === id).map(({ saldo, activo }) => [saldo, activo]);
  expect((await paso('2026-11', 'cerrar')).body.publicados).toBeGreaterThan(50);
  // It is the closing that books the instalment: 150.000 - 100.000.
  expect(await suyo()).toEqual([[50_000, true]]);
  // December still shows an instalment of 100.000, of which only half is left.
  expect((await paso('2026-12', 'cerrar')).body.detail).toContain('Vuelva a liquidarlo antes de cerrarlo.');
  // Settling again cuts the instalment down to the 50.000 that are left.
  await paso('2026-12', 'liquidar');
  // Nobody loses a bonus that came after the settlement.
  const bono = { employee_id: id, periodo: '2026-12', concepto: 'Comisión', clase: 'devengo', valor: 20_000 };
  await rrhh.post('/liquidacion/novedades', bono);
  // The new entry isn't on the payslip yet, so the month can't be closed until it is settled once
  // more.
  expect((await paso('2026-12', 'cerrar')).status).toBe(409);
  await paso('2026-12', 'liquidar');
  await paso('2026-12', 'cerrar');
  // When the balance reaches 0, the deduction is switched off as well.
  expect(await suyo()).toEqual([[0, false]]);
  expect((await paso('2026-12', 'liquidar')).status).toBe(409);
  await paso('2026-12', 'reabrir');
  // Reopening undoes just this month's 50.000 and switches the loan on again; November's 100.000
  // comes back with its own reopening below.
  expect(await suyo()).toEqual([[50_000, true]]);
  await paso('2026-11', 'reabrir');
  expect(await suyo()).toEqual([[150_000, true]]);
  // Two closings and two reopenings leave the deductions of all others with the balance and state
  // they had.
  expect((await descuentos()).filter(({ employee_id }) => employee_id !== id)).toMatchObject(
    antes.map(({ saldo = null, activo }) => ({ saldo, activo })),
  );
  // Newest first: reopened, closed, settled twice more, settled for the first time. The refused
  // attempts leave no entry.
  expect((await mes('2026-12')).historial?.map(({ texto }) => texto.split(' ')[0])).toEqual([
    'Volvió',
    'Cerró',
    'Volvió',
    'Volvió',
    'Liquidó',
  ]);
});

// Each expected pair holds the days and the amount of one line. In December 3.100.000 is 100.000 a
// day and 6.200.000 is 200.000, so the first case gives 10 days for 1.000.000 and 21 for
// 4.200.000. In the second, 5 days before the gap and 10 after it share a salary and make one line
// of 15. Made inactive on the 24th leaves 23 days.
it.each([
  {
    name: 'a new contract brings a new salary in the middle of the month',
    contratos: [
      ['2026-01-01', '2026-12-10', 3_100_000],
      ['2026-12-11', null, 6_200_000],
    ],
    esperado: [
      [10, 1_000_000],
      [21, 4_200_000],
    ],
  },
  {
    name: 'the days between two contracts are paid by neither',
    contratos: [
      ['2026-01-01', '2026-12-05', 3_100_000],
      ['2026-12-22', null, 3_100_000],
    ],
    esperado: [[15, 1_500_000]],
  },
  {
    name: 'the next contract is there before it begins',
    contratos: [
      ['2026-01-01', '2026-12-31', 3_100_000],
      ['2027-01-01', null, 6_200_000],
    ],
    esperado: [[31, 3_100_000]],
  },
  {
    name: 'who is made inactive today worked until yesterday',
    contratos: [['2026-01-01', null, 3_100_000]],
    inactivo: true,
    esperado: [[23, 2_300_000]],
  },
] as const)('$name', async ({ contratos, esperado, ...caso }) => {
  const id = await ana();
  // Saving without a salary empties the one that ana set, so that the salary of the contract
  // counts.
  await rrhh.put(`/liquidacion/comp/${id}`, { modo: 'fijo', auxilio: 'no' });
  const oficina = callerFor(demo);
  // The contracts from the seed have to go first, or they would stand beside those of the case.
  for (const { _id } of demo.world.company.empleados.need(id).contratos ?? []) await oficina.delete(`/employees/${id}/contratos/${_id}`);
  // Midnight at UTC-5 is 05:00 in UTC. A null passes through and leaves the contract open-ended.
  const dia = (fecha: string | null) => fecha && `${fecha}T05:00:00.000Z`;
  for (const [desde, hasta, salario] of contratos) {
    const contrato = { fecha_ingreso: dia(desde), fecha_retiro: dia(hasta), salario };
    expect((await oficina.post(`/employees/${id}/contratos`, contrato)).status).toBe(200);
  }
  // Only the last case has this key, hence the test for its presence.
  if ('inactivo' in caso) {
    const { item } = (await oficina.get(`/employees/${id}`)).body;
    expect((await oficina.put(`/employees/${id}`, { ...item, estado: 'inactivo' })).status).toBe(200);
  }
  await paso('2026-12', 'liquidar');
  expect((await persona('2026-12', id)).devengados?.map(({ cantidad, valor }) => [cantidad, valor])).toEqual(esperado);
});

it('whoever is paid by shifts gets the hours, and at least the net that was agreed', async () => {
  const { items = [] } = await mes('2026-11');
  // 30 days worked in November means a full month without absences.
  const guarda = items.find(({ modo, dias }) => modo === 'turnos' && dias.trabajados === 30);
  const id = guarda?.employee_id ?? '';
  const comp = (neto_acordado: number) => rrhh.put(`/liquidacion/comp/${id}`, { modo: 'turnos', auxilio: 'auto', neto_acordado });
  const neto = async (): Promise<number> => {
    await paso('2026-11', 'liquidar');
    const { devengados = [], deducciones = [] } = await persona('2026-11', id);
    // Only the first two deductions are taken off, those that follow from the pay itself; a loan
    // further down isn't part of the net compared here.
    return sum(devengados, ({ valor }) => valor) - sum(deducciones.slice(0, 2), ({ valor }) => valor);
  };
  // With nothing agreed, the hours alone decide; this is the amount that the next two steps start
  // from.
  await comp(0);
  const porHoras = await neto();
  await comp(porHoras + 900_000);
  // An agreed net above the hours is reached exactly.
  expect(await neto()).toBe(porHoras + 900_000);
  await comp(porHoras - 50_000);
  // One below them changes nothing: it is a floor, not a cap.
  expect(await neto()).toBe(porHoras);
});

it('a week in which the month turns is one week: the hours beyond it are paid as extra in the month in which they lie', async () => {
  const id = await ana();
  const { compensaciones, turnos } = demo.world.company;
  // Any stored shift serves as a template for the fields that don't matter here.
  const [suyo] = turnos.all();
  if (!suyo) throw new Error('Nobody has shifts');
  // From Monday to Friday, twelve hours each.
  for (const fecha of ['2026-11-30', '2026-12-01', '2026-12-02', '2026-12-03', '2026-12-04'])
    turnos.put({ ...suyo, _id: fecha, fecha, turno: 'D', hora_inicio: 6, horas: 12, employee_id: id, adicional: false });
  await rrhh.put(`/liquidacion/comp/${id}`, { modo: 'turnos', auxilio: 'no' });
  const lineas = async (periodo: string) => {
    await paso(periodo, 'liquidar');
    return (await persona(periodo, id)).devengados?.map(({ concepto, cantidad }) => [concepto, cantidad]);
  };
  expect(await lineas('2026-11')).toEqual([['Sueldo por turnos', 12]]);
  // The four December shifts make 48 hours. November's 12 have already used part of the week, so
  // 30 more fill its 42 ordinary hours and 18 are extra. Counted from the first of December, only
  // 6 would be.
  expect(await lineas('2026-12')).toEqual([
    ['Sueldo por turnos', 30],
    [FACTORES.HED, 18],
  ]);
  const planner = callerFor(demo, ['programacion.read', 'programacion.costo']);
  const { personas } = (await planner.get('/programacion/costo?periodo=2026-12')).body as CostoMes;
  // The planner's costs have to arrive at the same extra hours as the payslip.
  expect(personas.find(({ employee_id }) => employee_id === id)).toMatchObject({ turnos: 4, horas: 48, extra: 18 });

  // Without a record, or with one that was saved for the bank account alone, nobody is paid nights: that is said.
  compensaciones.remove(id);
  // null stands for no record at all, as the one from above has just been removed. The list must
  // hold this notice and nothing else.
  for (const comp of [null, { modo: 'fijo', auxilio: 'auto', banco: 'Andino' }]) {
    if (comp) await rrhh.put(`/liquidacion/comp/${id}`, comp);
    await paso('2026-12', 'liquidar');
    expect((await persona('2026-12', id)).avisos).toEqual([expect.stringContaining('Tiene turnos y se liquida por salario fijo')]);
  }
});

it('next year’s amounts, entered before this one is over, leave its months as they are', async () => {
  const id = await ana();
  await rrhh.put(`/liquidacion/comp/${id}`, { modo: 'fijo', salario: 2_000_000, auxilio: 'si' });
  // Settles before reading, because a payslip shows the amounts as they were at its last
  // settlement.
  const auxilio = async (periodo: string): Promise<number | undefined> => {
    await paso(periodo, 'liquidar');
    return (await persona(periodo, id)).devengados?.find(({ concepto }) => concepto === 'Auxilio de transporte')?.valor;
  };
  const antes = await auxilio('2026-12');
  const sales = callerFor(demo, ['comercial.read', 'comercial.bases']);
  const { parametros } = (await sales.get('/comercial/parametros')).body;
  // Everything else is carried over, so that only the year and the two amounts differ.
  const next = { ...parametros, anio: 2027, smmlv: 2_000_000, aux_transporte: 300_000 };
  expect((await sales.put('/comercial/parametros', next)).status).toBe(200);
  expect(await auxilio('2026-12')).toBe(antes);
  const enUso = async () => (await rrhh.get('/liquidacion/config')).body.config;
  // Today is still in 2026, so the settings go on showing this year's minimum wage.
  expect((await enUso()).smmlv_efectivo).toBe(parametros.smmlv);

  vi.setSystemTime(new Date('2027-01-29T09:00:00-05:00'));
  // Whoever signed in before Christmas has to do so again.
  rrhh = callerFor(demo);
  expect(await enUso()).toMatchObject({ smmlv_efectivo: 2_000_000, aux_efectivo: 300_000 });
  // The accountant's own amounts follow the year as well.
  await rrhh.put('/liquidacion/config', { ...(await enUso()), aux_transporte: 310_000 });
  // December is settled again in January and still gets the old amount: the month that is paid
  // decides, not the day on which it is settled.
  expect([await auxilio('2026-12'), await auxilio('2027-01')]).toEqual([antes, 310_000]);
});

// With the flag at null the subtype decides whether the days are paid. The last row shows that an
// explicit false goes before it: maternity leave is paid otherwise.
it.each([
  ['permiso', 'no_remunerado', null, 2],
  ['licencia', 'no_remunerada', null, 2],
  ['sancion', 'disciplinaria', null, 2],
  ['suspension', 'contrato', null, 2],
  ['permiso', 'cita_medica', null, 0],
  ['licencia', 'maternidad', null, 0],
  ['sancion', 'amonestacion', null, 0],
  ['licencia', 'maternidad', false, 2],
] as const)('%s, %s, with the paid flag at %s, takes %i days of pay', async (tipo, subtipo, remunerada, no_remunerados) => {
  const employee_id = await ana();
  // 17:00 in UTC is noon at UTC-5, so both dates stay on the intended day; first and last count,
  // which makes two.
  const fechas = { fecha_inicio: '2026-12-01T17:00:00.000Z', fecha_fin: '2026-12-02T17:00:00.000Z' };
  demo.world.company.ausencias.add({ employee_id, tipo, subtipo, remunerada, estado: 'aprobada', ...fechas });
  await paso('2026-12', 'liquidar');
  expect((await persona('2026-12', employee_id)).dias).toMatchObject({ vigentes: 31, no_remunerados });
});

it('a loan that isn’t paid off goes on, whichever month is reopened, and keeps what was paid while its total is empty', async () => {
  const employee_id = await ana();
  const prestamo = { employee_id, tipo: 'prestamo', cuota: 100_000, valor_total: 150_000, activo: true };
  const { _id } = (await rrhh.post('/liquidacion/descuentos', prestamo)).body.item;
  const suyo = async () => {
    const descuento = (await descuentos()).find((uno) => uno._id === _id);
    return [descuento?.saldo, descuento?.activo];
  };
  // The order matters: November books 100.000 first, and December can then settle for the
  // remaining 50.000.
  for (const periodo of ['2026-11', '2026-12']) {
    await paso(periodo, 'liquidar');
    expect((await paso(periodo, 'cerrar')).status).toBe(200);
  }
  expect(await suyo()).toEqual([0, false]);
  await paso('2026-11', 'reabrir');
  // December stays closed with its 50.000, so only November's 100.000 comes back.
  expect(await suyo()).toEqual([100_000, true]);

  // Sends the whole loan each time, because the route reads all its fields anew.
  const cambiar = (valor_total: number | null) => rrhh.put(`/liquidacion/descuentos/${_id}`, { ...prestamo, valor_total });
  await cambiar(null);
  expect(await suyo()).toEqual([null, true]);
  await cambiar(200_000);
  // The 50.000 from December were kept while there was no total: 200.000 - 50.000.
  expect(await suyo()).toEqual([150_000, true]);
});

it('an absence that comes after the month was closed is pointed out there, also when nobody had looked at it yet', async () => {
  // Somebody who was there well before October, so that the closed month has a payslip for him.
  const item = demo.world.company.empleados.find(
    ({ estado, fecha_ingreso }) => estado === 'activo' && (fecha_ingreso ?? '') < '2026-01-01',
  );
  const staff = callerFor(demo);
  const fechas = { fecha_inicio: '2026-10-05T17:00:00.000Z', fecha_fin: '2026-10-30T17:00:00.000Z' };
  const ausencia = { employee_id: item?._id, tipo: 'incapacidad', subtipo: 'enfermedad_general', ...fechas };
  const { _id } = (await staff.post('/ausencias', ausencia)).body.item;
  // Looks in the list and in the single payslip, which have to agree on the notice.
  const avisa = async (): Promise<boolean> => {
    const suyos = [
      (await mes('2026-10')).items?.find(({ employee_id }) => employee_id === item?._id),
      await persona('2026-10', item?._id ?? ''),
    ];
    const avisan = suyos.map((uno) => !!uno?.avisos?.some((aviso) => aviso.includes('después de cerrar el mes')));
    expect(avisan[0]).toBe(avisan[1]);
    return !!avisan[0];
  };
  expect(await avisa()).toBe(true);
  // Read while the notice is there; the count has to drop by exactly one when the absence is
  // annulled.
  const { con_avisos = 0 } = await mes('2026-10');
  await staff.post(`/ausencias/${_id}/anular`, { motivo: 'Era de otra persona' });
  expect([await avisa(), (await mes('2026-10')).con_avisos]).toEqual([false, con_avisos - 1]);
});

it('whoever retires on a pension is paid until the day before, and takes no more bonus', async () => {
  const employee_id = await ana();
  const { item } = (await callerFor(demo).get(`/employees/${employee_id}`)).body;
  expect((await callerFor(demo).put(`/employees/${employee_id}`, { ...item, estado: 'pensionado' })).status).toBe(200);
  await paso('2026-12', 'liquidar');
  // The change is made on the 24th, so the last day under contract is the 23rd.
  expect((await persona('2026-12', employee_id)).dias.vigentes).toBe(23);
  vi.setSystemTime(new Date('2027-01-10T09:00:00-05:00'));
  // The clock has moved by more than two weeks, so a new sign-in is needed.
  rrhh = callerFor(demo);
  const bono = { employee_id, concepto: 'Bono', clase: 'devengo', valor: 50_000 };
  // December is still open and has days under contract, so a late bonus for it is accepted even in
  // January.
  expect((await rrhh.post('/liquidacion/novedades', { ...bono, periodo: '2026-12' })).status).toBe(200);
  expect((await rrhh.post('/liquidacion/novedades', { ...bono, periodo: '2027-01' })).body.detail).toContain(
    'no tiene contrato en enero 2027',
  );
});

it('what makes no sense is refused with a sentence', async () => {
  const id = await ana();
  const novedad = { employee_id: id, periodo: '2026-12', concepto: 'Bono', clase: 'devengo', valor: 1 };
  const refused = async (path: string, body: object, method: 'post' | 'put' = 'post'): Promise<string> =>
    (await rrhh[method](path, body)).body.detail;
  // Each call breaks one rule, and the answers are compared in the same order. An undefined
  // employee_id disappears from the JSON, so it arrives as missing. Nothing is settled in this
  // test, which is why December can't be closed.
  expect([
    await refused('/liquidacion/novedades', { ...novedad, employee_id: undefined }),
    await refused('/liquidacion/novedades', { ...novedad, valor: null }),
    await refused('/liquidacion/novedades', { ...novedad, periodo: '2026-10' }),
    await refused(`/liquidacion/comp/${id}`, { modo: 'fijo', auxilio: 'auto', arl_clase: 7 }, 'put'),
    await refused('/liquidacion/descuentos', { employee_id: id, tipo: 'prestamo' }),
    await refused('/liquidacion/periodos/2027-01/liquidar', {}),
    await refused('/liquidacion/periodos/2026-12/cerrar', {}),
    await refused('/liquidacion/config', {}, 'put'),
  ]).toEqual([
    'Escoja la persona.',
    'Valor: escriba un número.',
    'Octubre 2026 ya está cerrado. Ábralo de nuevo para cambiar sus novedades.',
    'La clase de riesgo ARL va de 1 a 5.',
    'Escriba la cuota mensual o el porcentaje.',
    'Enero 2027 todavía no empieza.',
    'Diciembre 2026 no está liquidado, o ya se cerró.',
    'Auxilio hasta (SMMLV): escriba un número.',
  ]);
});

it('an emptied minimum wage is that of the commercial area; the bank gets whoever has an account', async () => {
  const { config } = (await rrhh.get('/liquidacion/config')).body;
  // An amount entered here goes before the commercial one, and a rate keeps its three decimals.
  await rrhh.put('/liquidacion/config', { ...config, smmlv: 2_000_000, arl: { ...config.arl, 3: 2.437 } });
  expect((await rrhh.get('/liquidacion/config')).body.config).toMatchObject({ smmlv_efectivo: 2_000_000, arl: { 3: 2.437 } });
  // An empty text, not 0, is what gives the minimum wage back to the commercial area.
  await rrhh.put('/liquidacion/config', { ...config, smmlv: '' });
  expect((await rrhh.get('/liquidacion/config')).body.config.smmlv_efectivo).toBe(config.smmlv_efectivo);

  // An account that was corrected after the settlement is the one that is paid.
  const antes = (await mes('2026-11')).items?.find(({ numero_cuenta, neto }) => numero_cuenta && neto > 0)?.employee_id ?? '';
  await rrhh.put(`/liquidacion/comp/${antes}`, { modo: 'fijo', auxilio: 'auto', banco: 'Otro', numero_cuenta: '777' });
  // Read after the account was changed, so that the count below includes it.
  const { items = [] } = await mes('2026-11');
  const banco = (await rrhh.get('/liquidacion/periodos/2026-11/banco')).body as string;
  // One heading and one row for each person with an account and something to receive; a line break
  // at the end would make it one too many.
  expect(banco.split('\n')).toHaveLength(1 + items.filter(({ numero_cuenta, neto }) => numero_cuenta && neto > 0).length);
  // The empty field in the middle is the account type, which the request above didn't send.
  expect(banco).toContain('"Otro";"";"777"');
  const [primero] = items;
  const recibo = await rrhh.get(`/liquidacion/periodos/2026-11/${primero?.employee_id ?? ''}/pdf`);
  expect(recibo.headers.get('content-type')).toBe('application/pdf');
});
