/*
 * Runs the demo's school area over HTTP with two callers: staff, who are signed in, and anyone, a
 * visitor from the community. A fresh demo starts before each test and closes after it, so
 * settings, cases and attempts never carry over. Most steps go through the API, while the
 * company's collections are read directly to find ids or to see what is really stored. The first
 * group follows a report from the public side; the second covers the work of staff.
 */
import type { InstitucionEducativa } from '@company/institucion-educativa';
import { dayFrom } from '../../company/days';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let staff: Caller;
let anyone: Caller;

beforeEach(async () => {
  demo = await startDemo({ employees: 60 });
  staff = callerFor(demo);
  anyone = new Caller(demo.url);
});
afterEach(() => demo.close());

/**
 * Finds a school by part of its name among the demo's records. The "!" only quiets the type
 * checker: a name that matches nothing fails where the result is used.
 */
const escuela = (nombre: string): InstitucionEducativa => demo.world.company.instituciones.find((one) => one.nombre.includes(nombre))!;
const tipo = (nombre: string): string => demo.world.company.tiposHecho.find((one) => one.nombre.includes(nombre))!._id;

/**
 * A valid report by an anonymous minor about a weapon. It carries personal data on purpose, so
 * that tests can look for it where it must not appear. Changes replace whole top-level fields: a
 * new reportante takes the place of the old one and is not merged with it.
 */
const reporte = (changes: object = {}) => ({
  institucion_id: escuela('Nariño')._id,
  un_id: null,
  tipo_hecho_id: tipo('arma'),
  descripcion: 'Hay alguien con una navaja en el patio',
  lugar: null,
  fecha_hecho: new Date().toISOString(),
  en_curso: true,
  hay_lesionados: false,
  hay_arma: true,
  anonimo: true,
  reportante: { rol: 'estudiante', es_menor: true, nombre: 'Juanita', celular: '3005550199', email: 'j@example.com' },
  acepta_politica: true,
  ...changes,
});
const enviar = (changes?: object) => anyone.post('/public/educativa/reporte', reporte(changes));
/**
 * The public answer gives only code and key, so the id and the computed fields are fetched through
 * the staff's search.
 */
const porCodigo = async (codigo: string) => (await staff.get(`/educativa/reportes?q=${codigo}`)).body.items[0];

describe('the community', () => {
  it('reports a weapon: it stands first in the inbox, becomes a case, and whoever reported reads the public notes only', async () => {
    const { codigo, clave } = (await enviar()).body;
    expect([codigo, clave].join()).toMatch(/^RC-[2-9A-HJ-NP-Z]{4}-[2-9A-HJ-NP-Z]{4},[2-9A-HJ-NP-Z]{6}$/);
    // The demo already holds other reports, so first place shows that the order is by urgency.
    const [first] = (await staff.get('/educativa/reportes')).body.items;
    expect(first).toMatchObject({ codigo, estado: 'nuevo', prioridad: 'critica', involucra_menores: true, canal: 'web_publico' });

    const path = `/educativa/reportes/${first._id}`;
    await staff.post(`${path}/seguimiento`, { texto: 'Se avisó a la policía.', publico: true });
    // The private note is the counterpart of the public one above: the visitor must later see one
    // and not the other.
    await staff.post(`${path}/seguimiento`, { texto: 'Sospechamos de alguien.', publico: false });
    const abrir = { institucion_id: escuela('Nariño')._id, reportes_ids: [first._id], titulo: 'Porte de arma' };
    const { item: caso } = (await staff.post('/educativa/casos', abrir)).body;
    // With a single report, the case takes over its priority and exactly its index.
    expect(caso).toMatchObject({
      estado: 'abierto',
      prioridad: 'critica',
      sla_horas: 2,
      reportes_count: 1,
      indice_riesgo: first.indice_riesgo,
    });
    // Exact to the millisecond, because both dates come from one reading of the clock.
    expect(Date.parse(caso.vence_at) - Date.parse(caso.created_at)).toBe(2 * 3_600_000);
    // The same request again: its report now belongs to a case, so no second one is opened.
    expect(await staff.post('/educativa/casos', abrir)).toMatchObject({ status: 409 });

    const consulta = `/public/educativa/seguimiento/${codigo}?clave=${clave}`;
    const { reporte: visto } = (await anyone.get(consulta)).body;
    // toMatchObject wants arrays of equal length, so one entry here also proves that the private
    // note is absent.
    expect(visto).toMatchObject({ estado: 'vinculado', cerrado: false, seguimiento: [{ texto: 'Se avisó a la policía.' }] });
    // The exact keys, so that a field such as the author's name can't slip into the public answer.
    expect(Object.keys(visto.seguimiento[0])).toEqual(['fecha', 'texto']);

    const { _id } = demo.world.company.empleados.all()[0]!;
    const at = `/educativa/casos/${caso._id}`;
    expect((await staff.post(`${at}/asignar`, { employee_id: _id })).body.item).toMatchObject({ estado: 'en_atencion' });
    // The priority changes but the hours stay at 2, so the deadline of this type doesn't move
    // between these two levels.
    expect((await staff.put(at, { prioridad: 'alta' })).body.item).toMatchObject({ prioridad: 'alta', sla_horas: 2 });
    expect((await staff.post(`${at}/escalar`, { destino: 'policia', motivo: '', medio: '' })).body.item.estado).toBe('escalado');
    // Blanks are no note. That the next closing succeeds shows that the refused one left the case
    // running.
    expect(await staff.post(`${at}/cerrar`, { motivo: 'atendido', nota: '  ' })).toMatchObject({ status: 422 });
    const { item: cerrado } = (await staff.post(`${at}/cerrar`, { motivo: 'atendido', nota: 'Se entregó a la policía.' })).body;
    // One entry per command that went through, in order; the refused closing left none.
    expect(cerrado.timeline.map((one: { tipo: string }) => one.tipo)).toEqual(['abierto', 'asignado', 'prioridad', 'escalado', 'cerrado']);
    // Closing the case reached the report, and the visitor sees it with the same key as before.
    expect((await anyone.get(consulta)).body.reporte).toMatchObject({ estado: 'atendido', cerrado: true });
    // None of these commands is accepted on a closed case. An empty body for "asignar" would be
    // valid on a running one, where it removes the responsible person, so the 409 can only come
    // from the state.
    for (const [command, body] of [
      ['nota', { texto: 'x' }],
      ['asignar', {}],
      ['escalar', { destino: 'rector' }],
    ] as const) {
      expect(await staff.post(`${at}/${command}`, body)).toMatchObject({ status: 409 });
    }
  });

  it('stays unknown: of somebody anonymous or under age nothing is stored, whatever was sent', async () => {
    const mayor = { rol: 'docente', es_menor: false, nombre: 'Juanita', celular: '3005550199', email: 'j@example.com' };
    await enviar();
    // An adult who asks to stay anonymous; the next one is a minor who does not ask. Either
    // condition alone must be enough to drop the personal data.
    await enviar({ reportante: mayor });
    await enviar({ anonimo: false });
    const registro = { ...reporte({ anonimo: false }), canal: 'telefono' };
    // The same rule when staff register the report: anonimo was sent as false and comes back true,
    // because the person is a minor.
    expect((await staff.post('/educativa/reportes', registro)).body.item).toMatchObject({ anonimo: true, canal: 'telefono' });
    const identified = await enviar({ anonimo: false, reportante: mayor });

    // Four reports without a name and one with it make five. They are picked by description, since
    // the demo holds others.
    const stored = demo.world.company.reportesEducativos.filter(({ descripcion }) => descripcion === reporte().descripcion);
    expect(stored).toHaveLength(5);
    // Searches each record as a whole, so the name, phone or address would be noticed in whatever
    // field it stood.
    expect(stored.filter((one) => /Juanita|3005550199|j@example/.test(JSON.stringify(one))).map(({ codigo }) => codigo)).toEqual([
      identified.body.codigo,
    ]);
    expect(JSON.stringify((await staff.get('/educativa/reportes')).body)).not.toContain('Juanita');
    // The key must not stand in any report, not even in that of the person who gave a name.
    expect(JSON.stringify(demo.world.company.reportesEducativos.all())).not.toContain(identified.body.clave);
  });

  it('is told why a channel is closed, and can send nothing to it', async () => {
    const canal = (nombre: string) => anyone.get(`/public/educativa/canal/${escuela(nombre)._id}`);
    const { body } = await canal('Nariño');
    // The exact keys in their order: the visitor's view of a school offers nothing beyond these
    // four.
    expect(Object.keys(body)).toEqual(['institucion', 'sedes', 'tipos_hecho', 'politica']);
    expect(body.tipos_hecho.map((one: object) => Object.keys(one).sort().join())).toContain('_id,color,nombre');
    expect(JSON.stringify(body.tipos_hecho)).not.toContain('Grafitis');

    // Its last day has passed, though it is still called "vigente".
    expect(await canal('Librada')).toMatchObject({ status: 403, body: { motivo: 'sin_convenio' } });
    const { _id, convenio } = escuela('Nariño');
    // Moves the last day of the agreement relative to today: 0 is today, -1 yesterday, 1 tomorrow.
    const until = (days: number) =>
      staff.put(`/instituciones-educativas/${_id}`, { convenio: { ...convenio, fecha_fin: dayFrom(new Date(), days) } });
    // The last day itself still counts, so the channel stays open.
    await until(0);
    expect((await canal('Nariño')).status).toBe(200);
    await until(-1);
    expect(await enviar()).toMatchObject({ status: 403, body: { motivo: 'sin_convenio' } });
    // The agreement is made valid again first, so that the unpublished policy is the only reason
    // left.
    await until(1);
    await staff.put('/educativa/politica-datos', { version: '3', titulo: '', texto: '', publicada: false });
    expect(await canal('Nariño')).toMatchObject({ status: 403, body: { motivo: 'sin_politica' } });
    // Staff get the full list of reasons, whereas the visitor is told a single one.
    expect((await staff.get(`/educativa/canal/${escuela('Librada')._id}`)).body.motivos).toEqual(['sin_convenio', 'sin_politica']);
  });

  // The changes are functions because the table is built before beforeEach has run: at that point
  // there is no demo yet in which to look up a campus or a type.
  it.each([
    ['a policy not accepted', () => ({ acepta_politica: false })],
    [
      'a campus of another school',
      () => ({ un_id: demo.world.company.unidades.find(({ institucion_id }) => institucion_id === escuela('Merced')._id)!._id }),
    ],
    ['a type that is not offered', () => ({ tipo_hecho_id: tipo('Grafitis') })],
    ['too short a text', () => ({ descripcion: 'Una pelea      ' })],
  ])('cannot send %s', async (_, changes) => {
    // The padded text has 15 characters but only 9 without the trailing blanks, so padding doesn't
    // make it long enough.
    expect(await enviar(changes())).toMatchObject({ status: 422 });
  });

  it('hears the same of a wrong key and an unknown code, and not for ever', async () => {
    const { codigo, clave } = (await enviar()).body;
    const ask = (code: string, key: string) => anyone.get(`/public/educativa/seguimiento/${code}?clave=${key}`);
    // One question has a real code with a wrong key, the other an unknown code with a real key.
    // Equal status and body mean that the answer doesn't give away which codes exist.
    const [wrong, unknown] = [await ask(codigo, 'AAAAAA'), await ask('RC-AAAA-AAAA', clave)];
    expect([wrong.status, wrong.body]).toEqual([unknown.status, unknown.body]);
    // Starts at 1 because one wrong try was already made above: with these nine it makes ten, the
    // number that Claves allows. The eleventh try is refused even with the right key.
    for (let time = 1; time < 10; time++) await ask(codigo, 'AAAAAA');
    expect((await ask(codigo, clave)).status).toBe(429);
  });
});

describe('staff', () => {
  it('get the index of the simulation on the next real report', async () => {
    const { config } = (await staff.get('/educativa/priorizacion')).body;
    // A weight changed for this test, so that the comparison is made with settings that staff
    // chose themselves.
    const mine = { ...config, pesos: { ...config.pesos, arma: 90 } };
    // Counts, before sending, the earlier reports of this type at this school in the last 30 days.
    // The simulation is told this number, while the real report has to find it by itself.
    const recurrencia = demo.world.company.reportesEducativos.filter(
      (one) =>
        one.tipo_hecho_id === tipo('arma') &&
        one.institucion_id === escuela('Nariño')._id &&
        Date.parse(one.created_at) > Date.now() - 30 * 86_400_000,
    ).length;
    const agravantes = { involucra_menores: true, hay_arma: true, hay_lesionados: false, en_curso: true };
    const simulated = await staff.post('/educativa/priorizacion/simular', {
      config: mine,
      tipo_hecho_id: tipo('arma'),
      recurrencia,
      reporte: agravantes,
    });
    // Saved only after the simulation, which must have used the settings in its own request.
    expect((await staff.put('/educativa/priorizacion', { config: mine })).status).toBe(200);
    const real = await porCodigo((await enviar()).body.codigo);
    // Not just the index but also its breakdown must agree, so equal totals from different parts
    // would fail.
    expect([real.indice_riesgo, real.riesgo_detalle]).toEqual([simulated.body.resultado.indice, simulated.body.resultado.detalle]);

    const sinPesos = Object.fromEntries(Object.keys(config.pesos).map((clave) => [clave, 0]));
    // The first is complete but has no weight above 0; the second has a gap. Saving refuses both,
    // yet simulating still answers, so that staff can try out unfinished settings.
    for (const wrong of [
      { ...config, pesos: sinPesos },
      { ...config, recurrencia_dias: null },
    ]) {
      expect(await staff.put('/educativa/priorizacion', { config: wrong })).toMatchObject({ status: 422 });
      expect((await staff.post('/educativa/priorizacion/simular', { config: wrong, reporte: agravantes })).status).toBe(200);
    }
  });

  it('see a duplicate follow the other report into its case, opened before or after', async () => {
    // Sent one after another: each await ends before the next report goes out.
    const [uno, dos, tres] = [await enviar(), await enviar(), await enviar()];
    const [a, b, c] = await Promise.all([uno, dos, tres].map(({ body }) => porCodigo(body.codigo)));
    const parecidos = async (id: string) =>
      (await staff.get(`/educativa/reportes/${id}/similares`)).body.items.map((one: { _id: string }) => one._id);
    // arrayContaining lets other reports of the demo appear among the similar ones; only these two
    // are required.
    expect(await parecidos(a._id)).toEqual(expect.arrayContaining([b._id, c._id]));

    await staff.post(`/educativa/reportes/${b._id}/duplicado`, { duplicado_de: a._id });
    // Once marked as a duplicate, b is no longer offered as similar to c.
    expect(await parecidos(c._id)).not.toContain(b._id);
    // a is already the original of b, so the reverse is refused and no circle arises.
    expect(await staff.post(`/educativa/reportes/${a._id}/duplicado`, { duplicado_de: b._id })).toMatchObject({ status: 409 });
    // Only a is named; b must come in as its duplicate. This is the "before" of the title, and
    // marking c once the case exists is the "after".
    const { item: caso } = (
      await staff.post('/educativa/casos', { institucion_id: escuela('Nariño')._id, reportes_ids: [a._id], titulo: '' })
    ).body;
    await staff.post(`/educativa/reportes/${c._id}/duplicado`, { duplicado_de: a._id });

    const { reportes } = (await staff.get(`/educativa/casos/${caso._id}`)).body;
    // Both sides are sorted because the case lists its reports by urgency, and here only
    // membership matters.
    expect(reportes.map((one: { _id: string }) => one._id).sort()).toEqual([a._id, b._id, c._id].sort());
    await staff.post(`/educativa/casos/${caso._id}/cerrar`, { motivo: 'atendido', nota: 'Listo' });
    const { codigo, clave } = tres.body;
    // Whoever sent c learns the outcome too, though c was never named when the case was opened.
    expect((await anyone.get(`/public/educativa/seguimiento/${codigo}?clave=${clave}`)).body.reporte.estado).toBe('atendido');
  });

  it('see a case become as urgent as its reports, and one event get one case', async () => {
    // A mild report to start with, so that the case has room to become more urgent.
    const tranquilo = { tipo_hecho_id: tipo('Hurto'), hay_arma: false, en_curso: false, hay_lesionados: false };
    const [a, b] = await Promise.all(
      [await enviar(tranquilo), await enviar(tranquilo)].map(({ body }) => porCodigo(body.codigo) as Promise<{ _id: string }>),
    );
    const abrir = (id: string) =>
      staff.post('/educativa/casos', { institucion_id: escuela('Nariño')._id, reportes_ids: [id], titulo: 'Hurto' });
    const { item: caso } = (await abrir(a!._id)).body;
    // Here the report that has the case becomes the duplicate, and b is the original without one.
    // The 409 that follows shows that b was drawn into the case as well.
    await staff.post(`/educativa/reportes/${a!._id}/duplicado`, { duplicado_de: b!._id });
    expect(await abrir(b!._id)).toMatchObject({ status: 409 });

    // Changes a report, not the case; still the case must rise to "critica" and its deadline move
    // forward.
    await staff.put(`/educativa/reportes/${b!._id}`, { tipo_hecho_id: tipo('arma'), hay_arma: true, en_curso: true, hay_lesionados: true });
    const { item: urgente } = (await staff.get(`/educativa/casos/${caso._id}`)).body;
    expect(urgente.prioridad).toBe('critica');
    expect(Date.parse(urgente.vence_at)).toBeLessThan(Date.parse(caso.vence_at));

    // Discarded before the closing, which must set only the other report to "atendido".
    await staff.put(`/educativa/reportes/${a!._id}`, { estado: 'descartado' });
    await staff.post(`/educativa/casos/${caso._id}/cerrar`, { motivo: 'atendido', nota: 'Listo' });
    const { reportes } = (await staff.get(`/educativa/casos/${caso._id}`)).body;
    expect(reportes.map(({ estado }: { estado: string }) => estado).sort()).toEqual(['atendido', 'descartado']);
  });

  it('link and unlink campuses, and change nothing else of them', async () => {
    const { _id } = escuela('Nariño');
    const path = `/instituciones-educativas/${_id}/sedes`;
    const [ours, ...more] = (await staff.get(path)).body.items as { _id: string }[];
    const [free] = (await staff.get('/instituciones-educativas/sedes-disponibles')).body.items;
    const { unidades } = demo.world.company;
    // Set directly in the collection. A disabled campus still belongs to its school and must stay
    // in the list.
    unidades.update(ours!._id, { estado: 'deshabilitada' });
    expect((await staff.get(path)).body.items).toHaveLength(more.length + 1);

    const before = unidades.need(free._id);
    // The ids sent are the complete new set: ours was already linked, so only free counts as new,
    // and the campuses left out are unlinked.
    expect((await staff.put(path, { un_ids: [ours!._id, free._id] })).body).toEqual({
      total: 2,
      vinculadas: 1,
      desvinculadas: more.length,
    });
    // updated_at is blanked on both sides because the linking may touch it. Everything else must
    // be equal except the school.
    expect({ ...unidades.need(free._id), updated_at: null }).toEqual({ ...before, institucion_id: _id, updated_at: null });
    // A campus linked to one school can't be taken over by another.
    expect(await staff.put(`/instituciones-educativas/${escuela('Merced')._id}/sedes`, { un_ids: [free._id] })).toMatchObject({
      status: 409,
    });
    expect(await staff.delete(`/instituciones-educativas/${_id}`)).toMatchObject({ status: 409 });
  });

  it('keep DANE codes apart; names of schools, campuses and types answer anyone signed in', async () => {
    const { codigo_dane } = escuela('Nariño');
    const path = '/instituciones-educativas';
    expect(await staff.post(path, { nombre: 'Otra', codigo_dane })).toMatchObject({ status: 409, body: { code: 'duplicate_key' } });
    const { item } = (await staff.post(path, { nombre: 'Otra', codigo_dane: '123' })).body;
    // The update leaves out the DANE code, and the school then has none.
    expect((await staff.put(`${path}/${item._id}`, { nombre: 'Otra' })).body.item.codigo_dane).toBeUndefined();
    expect((await staff.delete(`${path}/${item._id}`)).status).toBe(200);

    // Signed in, but without a permission for schools, reports or settings.
    const outsider = callerFor(demo, ['un.read']);
    for (const list of [path, '/educativa/tipos-hecho']) {
      // The exact fields: enough to choose from a list, and nothing more of the record.
      const fields = Object.keys((await outsider.get(`${list}?activo=true`)).body.items[0]).sort();
      expect(fields).toEqual(['_id', 'activo', 'nombre']);
    }
    expect((await outsider.get(`${path}/${escuela('Nariño')._id}/sedes`)).body.items[0]).toEqual({
      _id: expect.any(String),
      nombre: expect.any(String),
    });
    for (const closed of ['/educativa/reportes', '/educativa/casos', '/educativa/tendencias', '/educativa/priorizacion']) {
      expect((await outsider.get(closed)).status).toBe(403);
    }
    // The fresh demo already has reports of this type, which keeps it from being removed.
    expect(await staff.delete(`/educativa/tipos-hecho/${tipo('arma')}`)).toMatchObject({ status: 409 });
  });

  it('have reports and cases of every kind to look at, and two years to compare', async () => {
    const { items } = (await staff.get('/educativa/reportes')).body;
    const kinds = (field: string) => new Set(items.map((one: Record<string, unknown>) => one[field])).size;
    // Counts distinct values: six states, four channels and four priorities.
    expect([kinds('estado'), kinds('canal'), kinds('prioridad')]).toEqual([6, 4, 4]);
    const casos = (await staff.get('/educativa/casos/kpis')).body.kpis;
    // Keeps the figures that are zero, so a failure shows by name which kind of case the demo
    // lacks.
    expect(Object.entries(casos).filter(([, count]) => !count)).toEqual([]);
    const { series, casos: abiertos } = (await staff.get('/educativa/tendencias?dias=365')).body;
    expect(series.length).toBeGreaterThan(8);
    // Each point needs something in the earlier period to be compared with.
    expect(series.every(({ anterior }: { anterior: number }) => anterior > 0)).toBe(true);
    // The overdue figure must agree with the one from the case counts, which another route works
    // out.
    expect(abiertos).toEqual({ abiertos: 4, vencidos: casos.vencidos });
  });
});
