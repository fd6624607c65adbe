/*
 * Checks the shift planning through its routes, against a running demo whose clock stands still on
 * an evening in late December. Each test gets a new demo, so what it changes doesn't reach the
 * next one. Most of them start with puestoNuevo, which sets up a post whose numbers are known
 * beforehand. They act as a caller would, and reach into the demo's collections where a situation
 * has to be prepared or a stored shift looked at. Expected counts depend on the date, so moving
 * AHORA changes them.
 */
import type { AdvertenciasMes, CostoMes } from '@pages/programacion/ajustes';
import type { ControlHorario } from '@pages/programacion/horario';
import type { CalendarioPersona, MatrizMes, ProgramacionMes, Turno, TurnosPorCubrir } from '@pages/programacion/programacion';
import { configDe } from '@pages/programacion/puesto';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let jefe: Caller;

/** Wednesday evening, two days after the next month was made. */
const AHORA = '2026-12-22T20:00:00-05:00';
/**
 * Moves the clock within a test and makes a new caller at that time. The demo keeps running with
 * its data.
 */
const at = (instant: string): void => {
  vi.setSystemTime(new Date(instant));
  jefe = callerFor(demo);
};

beforeEach(async () => {
  // Dates alone are replaced. Real timers go on, so the requests to the demo aren't held up. The
  // clock is set before the demo starts, so that the demo begins on that day.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(AHORA) });
  demo = await startDemo({ employees: 250 });
  jefe = callerFor(demo);
});
afterEach(async () => {
  await demo.close();
  vi.useRealTimers();
});

const cubrir = async (query = ''): Promise<TurnosPorCubrir> => (await jefe.get(`/programacion/cubrir${query}`)).body;
const general = async (periodo: string): Promise<ProgramacionMes> => (await jefe.get(`/programacion/general?periodo=${periodo}`)).body;
/**
 * Gives back the whole response and not just its body, because the tests look at the status of
 * refusals too.
 */
const asignar = (turno: string, employee_id: string, more = {}) =>
  jefe.post(`/programacion/turnos/${turno}/asignar`, { employee_id, ...more });

/** A post with three holders who turn two by two, and nobody else. */
async function puestoNuevo(): Promise<{ un_id: string; gente: string[] }> {
  const { unidades, puestosProgramados, empleados, personasTurnos, ausencias } = demo.world.company;
  // An open site that isn't in the planning yet, so no shifts or crew from the seed disturb the
  // counts.
  const un_id = unidades.find(({ _id, estado }) => estado === 'activa' && !puestosProgramados.get(_id))?._id ?? '';
  // Whoever has an absence of any date is passed over: it could open a gap in the numbers expected
  // below.
  const ausentes = ausencias.all().map(({ employee_id }) => employee_id);
  const libres = empleados.filter(({ _id, estado }) => estado === 'activo' && !personasTurnos.get(_id) && !ausentes.includes(_id));
  // Three become holders. The fourth stays free, for the tests that need a substitute.
  const gente = libres.slice(0, 4).map(({ _id }) => _id);
  // The configuration comes before the crew, because shifts are made out of configured posts.
  await jefe.put(`/programacion/puestos/${un_id}`, configDe({ patron: '2-2-2' }));
  // Positions 0, 2 and 4 in a cycle of six days: with two days between them, the three holders
  // take turns and both daily shifts have somebody.
  const titulares = gente.slice(0, 3).map((employee_id, index) => ({ employee_id, posicion: index * 2 }));
  // Nine days from the 23rd to the 31st with two shifts each make 18. The night of the 22nd has
  // already begun and isn't made any more.
  const { body } = await jefe.put(`/programacion/puestos/${un_id}/cuadrilla`, { periodo: '2026-12', titulares, relevantes: [] });
  // What is left of December, from the evening of the 22nd on.
  expect(body.generado).toEqual({ turnos: 18, cubiertos: 18, sin_cubrir: 0 });
  return { un_id, gente };
}
const matriz = async (un_id: string, periodo: string): Promise<MatrizMes> =>
  (await jefe.get(`/programacion/mes/${un_id}?periodo=${periodo}`)).body;

it('a closed site needs no guards, until it is opened again', async () => {
  const { un_id } = await puestoNuevo();
  const enero = async (): Promise<number | undefined> => (await general('2027-01')).items.find((uno) => uno.un_id === un_id)?.turnos;
  // 31 days with a day and a night shift each.
  expect(await enero()).toBe(62);
  await jefe.delete(`/un/${un_id}`);
  // Zero and not undefined: the closed post stays in the list, and its configuration and crew are
  // kept.
  expect(await enero()).toBe(0);
  const { items }: AdvertenciasMes = (await jefe.get('/programacion/advertencias?periodo=2027-01')).body;
  expect(items.filter((uno) => uno.un_id === un_id).map(({ texto }) => texto)).toEqual([
    expect.stringMatching(/está cerrado y todavía tiene 3 titulares/),
  ]);
  // Opening the site again is enough to bring back the shifts of January; nothing is generated by
  // hand here.
  await jefe.post(`/un/${un_id}/reactivar`);
  expect(await enero()).toBe(62);
});

it('the seed shows every state, and all screens count the same shifts', async () => {
  const [hueco, mes] = [await cubrir(), await general('2026-12')];
  // The 22nd and the six days after it, when no range is asked for.
  expect(hueco.hasta).toBe('2026-12-28');
  expect(hueco.items.some(({ propuestas }) => !propuestas.length)).toBe(true);
  expect(hueco.items.some(({ propuestas }) => propuestas.length)).toBe(true);
  expect(hueco.novedades).toBeGreaterThan(0);
  expect(mes.items.some(({ titulares }) => !titulares)).toBe(true);
  // January was made by itself because the 20th has passed. February isn't due yet.
  expect([(await general('2027-01')).estado, (await general('2027-02')).estado]).toEqual(['borrador', 'sin_generar']);

  // The matrices of all posts, added up, must give the totals of the general view, although each
  // is counted separately.
  const filas = await Promise.all(mes.items.map(({ un_id }) => matriz(un_id, '2026-12')));
  const sum = (of: (uno: MatrizMes) => number): number => filas.reduce((total, uno) => total + of(uno), 0);
  expect([sum(({ totales }) => totales.turnos), sum(({ totales }) => totales.sin_cubrir)]).toEqual([
    mes.totales.turnos,
    mes.totales.sin_cubrir,
  ]);

  const { totales }: ControlHorario = (await jefe.get('/programacion/horario')).body;
  // Every state of the time control must occur at least once. The presences are drawn by chance
  // from the shifts, so a change to those draws or their limits can make this fail.
  expect(Object.values(totales).every((count) => count > 0)).toBe(true);
  const { rojas, amarillas }: AdvertenciasMes = (await jefe.get('/programacion/advertencias?periodo=2026-12')).body;
  expect(Math.min(rojas, amarillas)).toBeGreaterThan(0);
  const costo: CostoMes = (await jefe.get('/programacion/costo?periodo=2026-12')).body;
  expect(costo.totales.total).toBeGreaterThan(1_000_000);
});

it('at three in the morning last night’s gap can still be covered, and yesterday’s day no longer', async () => {
  const { un_id } = await puestoNuevo();
  const { turnos, personasTurnos } = demo.world.company;
  // Without crew and holders all shifts of the post are open. titular_id has to go too, since the
  // plan looks up absences by it where nobody is assigned.
  personasTurnos.filter(({ ruta }) => ruta[0] === un_id).forEach(({ _id }) => personasTurnos.remove(_id));
  for (const { _id } of turnos.filter((turno) => turno.un_id === un_id)) turnos.update(_id, { employee_id: null, titular_id: null });
  // The night shift of the 23rd is still running at this hour, while the day shift of that date is
  // over.
  at('2026-12-24T03:00:00-05:00');
  const nombre = (await matriz(un_id, '2026-12')).puesto.nombre;
  const suyos = (await cubrir()).items.filter(({ puesto }) => puesto === nombre).slice(0, 3);
  // Day of the month and code together, as in '23N'. The running night counts as today although it
  // carries yesterday's date.
  expect(suyos.map(({ fecha, turno, hoy }) => [fecha.slice(8) + turno, hoy])).toEqual([
    ['23N', true],
    ['24D', true],
    ['24N', true],
  ]);
});

it('a shift is covered once, by somebody who can', async () => {
  const { un_id, gente } = await puestoNuevo();
  const [ana = '', luz = '', eva = '', otro = ''] = gente;
  const { turnos, ausencias } = demo.world.company;
  const de = (fecha: string, codigo: string) => turnos.find((uno) => uno.un_id === un_id && uno.fecha === fecha && uno.turno === codigo);
  // Whoever does this night would have to go straight on into the day shift of the 24th. That
  // makes him the example for a change in reverse.
  const noche = de('2026-12-23', 'N');
  const turno = de('2026-12-24', 'D');
  if (!turno || !noche?.employee_id || !turno.employee_id) throw new Error('The month lacks these shifts');
  // Kept for later, because this person is about to become absent and must then be refused for his
  // own shift.
  const titular = turno.employee_id;

  // Whoever is absent from now on leaves a gap at once, here and in the month.
  ausencias.add({
    employee_id: titular,
    tipo: 'incapacidad',
    estado: 'aprobada',
    fecha_inicio: '2026-12-24T17:00:00.000Z',
    fecha_fin: '2026-12-24T17:00:00.000Z',
  });
  // Nothing was generated after the absence was added. The gap appears because planActual compares
  // shifts and absences each time it is read.
  const hueco = (await cubrir()).items.find(({ _id }) => _id === turno._id);
  expect(hueco?.motivo).toMatch(/^Incapacidad de /);
  expect((await matriz(un_id, '2026-12')).sin_cubrir).toEqual({ '2026-12-24': [{ id: turno._id, t: 'D' }] });

  const deNoche = hueco?.propuestas.find(({ employee_id }) => employee_id === noche.employee_id);
  // He is proposed all the same, but marked.
  expect(deNoche?.modo).toBe('reves');
  // An absence can't be overcome, whereas the reverse change is refused with reves: true, which
  // tells the caller that it may be forced.
  expect(await asignar(turno._id, titular)).toMatchObject({ status: 409, body: { detail: expect.stringContaining('incapacidad') } });
  expect(await asignar(turno._id, noche.employee_id)).toMatchObject({ status: 409, body: { reves: true } });
  // Forcing takes a proper reason; two letters between spaces aren't enough.
  expect((await asignar(turno._id, noche.employee_id, { forzar: true, motivo: ' no ' })).status).toBe(400);
  expect((await asignar(turno._id, otro)).status).toBe(200);
  // The same press once more, and another coordinator's.
  expect((await asignar(turno._id, otro)).status).toBe(200);
  // The shift now has somebody, so another person is refused. There is no reves in the answer, as
  // this isn't something to be forced.
  const tarde = await asignar(turno._id, [ana, luz, eva].find((one) => one !== titular) ?? '');
  expect([tarde.status, tarde.body.reves]).toEqual([409, undefined]);
  expect((await cubrir()).items.some(({ _id }) => _id === turno._id)).toBe(false);

  // He has no second place at that hour.
  const adicional = { un_id, fecha: '2026-12-24', turno: 'F', hora_inicio: 10, horas: 4, employee_id: otro };
  // From 10 to 14 falls into the day shift he has just taken. Without a person the same shift is
  // accepted and stays open.
  expect((await jefe.post('/programacion/adicional', adicional)).status).toBe(409);
  expect((await jefe.post('/programacion/adicional', { ...adicional, employee_id: null })).status).toBe(200);
  const abierto = (await cubrir()).items.find((uno: Turno) => uno.motivo === 'Turno adicional');
  expect(abierto).toMatchObject({ fecha: '2026-12-24', horario: '10:00 a 14:00' });

  // Made again, the month keeps all of it.
  expect((await jefe.post('/programacion/generar', { periodo: '2026-12', confirmar: false })).status).toBe(409);
  // With confirmar true the month is made again. The assignment by hand and the added shift must
  // both survive it.
  await jefe.post('/programacion/generar', { periodo: '2026-12', confirmar: true });
  expect(turnos.get(turno._id)?.employee_id).toBe(otro);
  // The 18 shifts of the post and the added one make 19, and the added one is the one without a
  // person.
  expect((await matriz(un_id, '2026-12')).totales).toEqual({ turnos: 19, sin_cubrir: 1, adicionales: 1 });
  const calendario: CalendarioPersona = (await jefe.get(`/programacion/persona/${otro}?periodo=2026-12`)).body;
  // His single shift of 12 hours counts as covered, because it was assigned by hand and isn't an
  // added one.
  expect(calendario.resumen).toMatchObject({ turnos: 1, horas: 12, cubiertos: 1 });
});

it('a crew goes on into the next month, and nobody belongs to two', async () => {
  const { un_id, gente } = await puestoNuevo();
  const enero = await matriz(un_id, '2027-01');
  expect(enero.totales).toMatchObject({ turnos: 62, sin_cubrir: 0 });
  // Each position moves on by 31 % 6 = 1, so 0, 2 and 4 become 1, 3 and 5.
  const { body } = await jefe.get(`/programacion/puestos/${un_id}?periodo=2027-01`);
  // 31 days later in a cycle of six.
  expect(body.personas.map(({ posicion }: { posicion: number }) => posicion)).toEqual([1, 3, 5]);

  const otra = demo.world.company.puestosProgramados.find(({ _id }) => _id !== un_id)?._id ?? '';
  const titulares = [{ employee_id: gente[0], posicion: null }];
  // A holder of one post can't be put into the crew of another; the answer names what he already
  // is.
  const ajena = await jefe.put(`/programacion/puestos/${otra}/cuadrilla`, { periodo: '2026-12', titulares, relevantes: [] });
  expect(ajena).toMatchObject({ status: 409, body: { detail: expect.stringContaining('titular de') } });
  // Nor can he be made available while he is a holder.
  expect((await jefe.put(`/programacion/personas/${gente[0] ?? ''}`, { tipo: 'disponible', ruta: [] })).status).toBe(409);
});

it('whoever stays in a crew keeps his days when another one is replaced, and each shift its identifier', async () => {
  const { un_id, gente } = await puestoNuevo();
  const guardar = async (ids: (string | undefined)[]): Promise<void> => {
    // Without positions, as when a list of names is saved: the places have to come from what each
    // person had before.
    const titulares = ids.map((employee_id) => ({ employee_id, posicion: null }));
    await jefe.put(`/programacion/puestos/${un_id}/cuadrilla`, { periodo: '2026-12', titulares, relevantes: [] });
  };
  const { turnos } = demo.world.company;
  // Date and identifier in one text, so the comparison further down covers both at once.
  const dias = (employee_id: string | undefined): string[] =>
    turnos.filter((turno) => turno.un_id === un_id && turno.employee_id === employee_id).map(({ _id, fecha }) => `${fecha} ${_id}`);
  await guardar(gente.slice(0, 3));
  const antes = gente.slice(1, 3).map(dias);
  // Keeps the comparison from succeeding with two empty lists. The shifts run from late December
  // through January.
  expect(antes.map(({ length }) => length > 20)).toEqual([true, true]);
  // The first one leaves, so the others move up in the list. Their days must not move with them.
  await guardar([gente[1], gente[2], gente[3]]);
  expect(gente.slice(1, 3).map(dias)).toEqual(antes);
});

it('what was arranged by hand waits for a site that is closed by mistake, and goes with a service that has ended', async () => {
  const { un_id, gente } = await puestoNuevo();
  const { turnos } = demo.world.company;
  const suyo = turnos.find((turno) => turno.un_id === un_id && turno.fecha === '2027-01-05')!;
  // One shift of the contract, reassigned by hand, and beside it an added one that no contract
  // knows. The two fare differently at the end.
  turnos.update(suyo._id, { employee_id: gente[3], a_mano: true });
  turnos.put({ ...suyo, _id: 'refuerzo', turno: 'F', adicional: true, employee_id: null });
  await jefe.delete(`/un/${un_id}`);
  // They are gone from the shifts but set aside, not lost.
  expect([turnos.get(suyo._id), turnos.get('refuerzo')]).toEqual([undefined, undefined]);
  await jefe.post(`/un/${un_id}/reactivar`);
  // Both return under their old identifiers, the first with the person who was chosen by hand.
  expect([turnos.get(suyo._id)?.employee_id, turnos.get('refuerzo')?.adicional]).toEqual([gente[3], true]);
  await jefe.put(`/programacion/puestos/${un_id}`, configDe({ patron: '2-2-2', hasta: '2027-01-04' }));
  // The service now ends on the 4th, so the contract no longer has a place for the shift of the
  // 5th. The added one never depended on the contract and stays.
  expect([turnos.get(suyo._id), turnos.get('refuerzo')?.adicional]).toEqual([undefined, true]);
});

it('after a change to a shorter rotation nobody stands on another’s days', async () => {
  const { un_id } = await puestoNuevo();
  await jefe.put(`/programacion/puestos/${un_id}`, configDe({ patron: '1-1-1' }));
  const { body } = await jefe.get(`/programacion/puestos/${un_id}?periodo=2026-12`);
  // A cycle of three has the positions 0, 1 and 2. The holder at 4 has no place in it and gets
  // null, while the other two keep theirs.
  expect(body.personas.map(({ posicion }: { posicion: number | null }) => posicion)).toEqual([0, 2, null]);
  expect((await matriz(un_id, '2027-01')).totales).toMatchObject({ turnos: 62, sin_cubrir: 0 });
});

it('the next month comes by itself on its day', async () => {
  at('2027-01-19T10:00:00-05:00');
  // Reading a month doesn't create it before its day.
  expect((await general('2027-02')).estado).toBe('sin_generar');
  at('2027-01-20T10:00:00-05:00');
  // Asking for the gaps is enough to make February. As text, '2027-02-01' is greater than
  // '2027-02', so this finds dates in that month.
  expect((await cubrir('?desde=2027-01-28&hasta=2027-02-05')).items.some(({ fecha }) => fecha > '2027-02')).toBe(true);
  // One entry, although the plan has been read more than once: a complete month isn't made again.
  expect((await general('2027-02')).historial).toMatchObject([{ por: 'Zoduva' }]);
});

it('settings are understood or refused, and cost has a permission of its own', async () => {
  const { config } = (await jefe.get('/programacion/config')).body;
  // Starts from the settings read at the beginning, so a change from one save doesn't carry over
  // into the next.
  const save = (change: object) => jefe.put('/programacion/config', { ...config, ...change });
  // One pattern a line, with or without spaces around the sign.
  expect((await save({ patrones: '2x2=2-2\n5x2 = 5-2' })).status).toBe(200);
  expect((await jefe.get('/programacion/catalogos')).body.patrones.map(({ clave }: { clave: string }) => clave)).toEqual(['2-2', '5-2']);
  // The refusal repeats the text that wasn't understood, so the user can find the line.
  expect(await save({ patrones: 'tres por dos' })).toMatchObject({
    status: 400,
    body: { detail: expect.stringContaining('tres por dos') },
  });
  expect((await save({ tolerancia_min: null })).status).toBe(400);
  // May read and assign, but neither see the cost nor generate a month, which asks for
  // 'programacion.config'.
  const coordinador = callerFor(demo, ['programacion.read', 'programacion.update']);
  expect((await coordinador.get('/programacion/costo')).status).toBe(403);
  expect((await coordinador.post('/programacion/generar', {})).status).toBe(403);
});
