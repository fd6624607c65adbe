/*
 * Checks first, without a demo, which units may be shown, and then the wellbeing routes with a
 * company behind them. Those tests each get a fresh demo, so closing a case or changing settings
 * in one doesn't reach another. Workers act through the demo's control, the office through its
 * API.
 */
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { unidadesVisibles } from './animo';

/**
 * Only name, size and average matter to the choice; the other figures are filler.
 */
const unidad = (nombre: string, personas: number, promedio = 3) => ({ nombre, personas, promedio, respuestas: 9, bajos: 0 });

// Names are expected in order of average, lowest first: B with 2 comes before A with 3.
it.each([
  ['all of them where none is small', [unidad('A', 5), unidad('B', 9, 2)], ['B', 'A']],
  ['none from which a single small one could be worked out', [unidad('A', 4), unidad('B', 6), unidad('C', 8)], ['C']],
  ['the others where several small ones hide each other', [unidad('A', 3), unidad('B', 4), unidad('C', 8)], ['C']],
])('shows of the units %s', (_, unidades, shown) => {
  expect(unidadesVisibles(unidades).map(({ nombre }) => nombre)).toEqual(shown);
});

describe('with a company', () => {
  let demo: RunningDemo;
  let hr: Caller;

  beforeEach(async () => {
    demo = await startDemo({ employees: 60 });
    hr = callerFor(demo, ({ cedula }) => cedula === '31874520');
  });
  afterEach(() => demo.close());

  it('a worker asks to talk, is called and accompanied; what was closed stays as it is', async () => {
    const { cedula } = demo.world.company.empleados.all()[20] ?? {};
    const { id } = demo.world.control.act('pedir-hablar', { cedula, mensaje: 'Quisiera hablar' }) as { id: string };
    expect(demo.world.outbox.all().some(({ to }) => to === '31874520')).toBe(true);
    const path = `/bienestar/casos/${id}`;
    // Nobody answered, so this plans another call by itself, which the next contact then settles.
    await hr.post(`${path}/contacto`, { resultado: 'no_contesto' });
    await hr.post(`${path}/contacto`, { resultado: 'contactado', proximo: '2999-01-15' });
    // Due by the end of that day in Colombia.
    const fila = (await hr.get('/bienestar/casos?estado=abiertos')).body.items.find(({ _id }: { _id: string }) => _id === id);
    // 23:59:59 in Colombia is 04:59:59 UTC of the following day. Both calls count as attempts, the
    // unanswered one too.
    expect(fila).toMatchObject({ intentos: 2, proximo: '2999-01-16T04:59:59.000Z', proximo_tipo: 'seguimiento' });
    await hr.post(`${path}/cerrar`, { cierre: 'resuelto' });
    // Closing settles the contact that was still planned for 2999, so nothing stays due.
    expect((await hr.get(path)).body.caso.seguimientos.at(-1).resultado).toBe('no_aplica');
    expect((await hr.post(`${path}/contacto`, { resultado: 'contactado' })).status).toBe(409);
  });

  it('gives cases only to who attends, and only of the own cost centres', async () => {
    // Reading the area is not enough for the cases, which need the permission to attend.
    const reader = callerFor(demo, ['bienestar.read']);
    expect((await reader.get('/bienestar/casos')).status).toBe(403);
    const [caso] = (await hr.get('/bienestar/casos?estado=abiertos')).body.items;
    const { company } = demo.world;
    const attends = callerFor(demo, ['bienestar.read', 'bienestar.atender']);
    // Takes the last employee for the one behind the caller just made, so it has to follow that
    // call.
    const own = company.empleados.all().at(-1);
    if (own) company.empleados.put({ ...own, master_cc_todos: false, master_centros_costo: [] });
    // Another centre's case is answered as not found, not as forbidden.
    expect((await attends.get(`/bienestar/casos/${caso._id}`)).status).toBe(404);
    expect((await attends.get('/bienestar/casos')).body.items).toEqual([]);
  });

  it('keeps settings tidy, and refuses what the programme could not follow', async () => {
    const { config } = (await hr.get('/bienestar/config')).body;
    const save = (changes: object) => hr.put('/bienestar/config', { ...config, ...changes });
    // Spaces and the empty part after the last comma go.
    expect((await save({ seguimientos: '7,15 ,' })).body.config.seguimientos).toBe('7, 15');
    expect((await save({ plazo_hablar: 0 })).status).toBe(422);
    // Seven follow-ups are one more than allowed.
    expect((await save({ seguimientos: '1,2,3,4,5,6,7' })).status).toBe(422);
    expect((await save({ lineas: 'Sin número' })).status).toBe(422);
  });

  it('a month in which hardly anybody answered has no figures', async () => {
    // Takes a month that has answers, so that it is their small number that empties the figures.
    const { mes } = demo.world.company.animo.all().at(-1) ?? {};
    expect((await hr.get(`/bienestar/animo?mes=${mes}`)).body).toMatchObject({ general: { suficiente: false, promedio: 0 }, unidades: [] });
  });
});
