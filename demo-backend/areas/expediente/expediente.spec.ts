/*
 * Tests the contract deadlines first as plain functions with a fixed today, then the routes
 * against a running demo company. The second group gets a new demo before each test and closes it
 * afterwards, because the tests change levels, document types, checks and terms. Its requests go
 * through one caller, and some tests also reach into the demo's company to set up or verify what
 * the routes don't show.
 */
import { todayInColombia } from '@core/days/colombia';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { avisosDeContrato, reparoDePlazo, tipoDeContrato } from './plazos';

/**
 * Passed in as the current day, so that the expected notices don't depend on when the tests run.
 */
const HOY = '2026-03-10';

// The days work out against 2026-03-10 with 30 days of anticipation. An end on 2026-04-20 puts the
// last day for the notice on 2026-03-21, 11 days away. With the notice delivered, the end on
// 2026-04-05 counts itself, 26 days away. Sixty days of probation from 2026-01-20 end on
// 2026-03-20, and the end date given to that indefinite contract brings no notice.
it.each([
  ['the notice of non-renewal, thirty days before the end', { tipo: 'fijo', fecha_fin: '2026-04-20' }, ['no_prorroga']],
  ['once it was delivered, the end itself', { tipo: 'fijo', fecha_fin: '2026-04-05', preaviso_entregado: '2026-03-01' }, ['fin']],
  ['an end that passed', { tipo: 'obra', fecha_fin: '2026-03-09' }, ['fin']],
  ['a fixed term without its end', { tipo: 'fijo' }, ['sin_fin']],
  ['the end of probation', { tipo: 'indefinido', prueba_dias: 60, fecha_fin: '2026-03-11' }, ['prueba']],
  ['nothing that is far away', { tipo: 'fijo', fecha_fin: '2026-12-31' }, []],
])('warns of %s', (_, terminos, claves) => {
  const avisos = avisosDeContrato({ fecha_ingreso: '2026-01-20' }, terminos, HOY, 30);
  expect(avisos.map(({ clave }) => clave)).toEqual(claves);
});

it('reads the kind out of the words of a contract, and objects to a probation that is too long', () => {
  expect(['Termino Fijo Inferior a Un año', 'Prestación de servicios', 'Verbal', null].map(tipoDeContrato)).toEqual([
    'fijo',
    'servicios',
    null,
    null,
  ]);
  const contrato = { fecha_ingreso: '2026-01-01' };
  // From 2026-01-01 to 2026-04-11 there are 100 days, a fifth of which is 20: 21 days of probation
  // bring the objection, and exactly 20 don't.
  expect(reparoDePlazo(contrato, { tipo: 'fijo', fecha_fin: '2026-04-11', prueba_dias: 21 })).toContain('20 días');
  expect(reparoDePlazo(contrato, { tipo: 'fijo', fecha_fin: '2026-04-11', prueba_dias: 20 })).toBeNull();
});

describe('with a company', () => {
  let demo: RunningDemo;
  let hr: Caller;

  beforeEach(async () => {
    demo = await startDemo({ employees: 60 });
    hr = callerFor(demo, ({ cedula }) => cedula === '31874520');
  });
  afterEach(() => demo.close());

  it('a job title keeps only what differs, and follows the general rule in the rest', async () => {
    const { tipos, cargos } = (await hr.get('/expediente/perfiles')).body;
    // The whole set of levels is sent back with one changed, so the route has to work out by
    // itself which of them differ.
    const niveles = Object.fromEntries(tipos.map(({ _id, general }: { _id: string; general: string }) => [_id, general]));
    const [uno, otro] = tipos;
    await hr.put(`/expediente/perfiles/${cargos[0]._id}`, { niveles: { ...niveles, [uno._id]: 'opcional' } });
    // The general rule changes for another document after the title was saved. Had the title
    // stored all it was sent, that document would now show up among its changes.
    await hr.put('/expediente/perfiles/general', { niveles: { ...niveles, [otro._id]: 'opcional' } });
    const [cargo] = (await hr.get('/expediente/perfiles')).body.cargos;
    // When the first document was already optional in general, the title differs in nothing.
    expect(cargo.cambios).toEqual(uno.general === 'opcional' ? {} : { [uno._id]: 'opcional' });
  });

  it('a document that is switched off keeps its levels for its return', async () => {
    const { company } = demo.world;
    const perfiles = async () => (await hr.get('/expediente/perfiles')).body;
    const { tipos, cargos } = await perfiles();
    const [tipo, otro] = tipos;
    const guardar = (perfil: string, niveles: object) => hr.put(`/expediente/perfiles/${perfil}`, { niveles });
    await guardar('general', { [tipo._id]: 'obligatorio', [otro._id]: 'opcional' });
    // Saved after the general rule, since a title's levels are compared with the general ones in
    // force at that moment. The second document matches and isn't kept; the first differs and is.
    await guardar(cargos[0]._id, { [tipo._id]: 'no_aplica', [otro._id]: 'opcional' });

    company.tiposDocumento.update(tipo._id, { activo: false });
    // While the type is off, both profiles are saved without it, and neither save may lose the
    // level it had.
    for (const perfil of ['general', cargos[0]._id]) await guardar(perfil, { [otro._id]: 'opcional' });
    company.tiposDocumento.update(tipo._id, { activo: true });
    const after = await perfiles();
    expect([after.tipos[0].general, after.cargos[0].cambios]).toEqual(['obligatorio', { [tipo._id]: 'no_aplica' }]);
  });

  it('the figures, the lists and one file agree, also after a check was registered', async () => {
    // The same count is asked of two routes that have to agree, first for incomplete files and
    // then for contract alerts.
    const tablero = (await hr.get('/expediente/tablero')).body;
    const incompletos = (await hr.get('/expediente/cumplimiento?pagina=0&estado=incompletos')).body;
    expect(incompletos.total).toBe(tablero.incompletos);
    const contratos = (await hr.get('/expediente/alertas?pagina=0&limite=50&tipo=contrato')).body;
    expect(contratos.total).toBe(tablero.alertas.contrato);

    // Looks for a worker who lacks a background check: in the missing list these carry the prefix
    // Antecedentes, unlike papers.
    const { _id } = incompletos.items.find(({ faltantes }: { faltantes: string[] }) => faltantes.join().includes('Antecedentes')) ?? {};
    const before = (await hr.get(`/expediente/empleados/${_id}`)).body;
    const path = `/expediente/empleados/${_id}/antecedentes`;
    const consulta = { tipo: 'policia', resultado: 'sin_antecedentes', fecha_consulta: '2999-01-01' };
    // A date in the future is refused, so this attempt adds nothing to the figures compared below.
    expect((await hr.post(path, consulta)).status).toBe(422);
    for (const tipo of ['policia', 'procuraduria']) {
      await hr.post(path, { ...consulta, tipo, fecha_consulta: todayInColombia() });
    }
    const after = (await hr.get(`/expediente/empleados/${_id}`)).body;
    expect(after.antecedentes_faltantes).toEqual([]);
    // At least one required check went from missing to valid, so the number of fulfilled
    // requirements has to grow.
    expect(after.cumple).toBeGreaterThan(before.cumple);
  });

  it('the end of a contract is recorded without ending the employment', async () => {
    const { contratos, empleados } = demo.world.company;
    const contrato = contratos.find(({ fecha_retiro, contrato_tipo }) => !fecha_retiro && contrato_tipo === 'Término fijo');
    const id = contrato?.employee_id ?? '';
    // The kind is sent as obra on purpose: the contract's own words say fixed term, and these win,
    // as the next request shows.
    const { status } = await hr.put(`/expediente/empleados/${id}/plazo`, { fecha_fin: '2030-01-31', tipo: 'obra' });
    expect(status).toBe(200);
    expect((await hr.get(`/expediente/empleados/${id}`)).body.plazo).toMatchObject({ fecha_fin: '2030-01-31', tipo: 'fijo' });
    // The recorded end is a term of the contract, not a retirement, so the worker stays active.
    expect(empleados.get(id)?.estado).toBe('activo');
  });
});
