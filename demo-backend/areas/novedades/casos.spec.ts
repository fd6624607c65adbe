/*
 * Checks the case routes through both of their uses, incidents and shift reports: how a case moves
 * to its end, what the lists select and reveal, and whether the counts agree with each other. The
 * tests share one demo, so cases added by one are there for the next.
 */
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 30 });
});
afterAll(() => demo.close());

it('a case is followed up, then closed, and stays closed', async () => {
  const office = callerFor(demo, ['incidencias.read', 'incidencias.update']);
  const { _id } = demo.world.company.incidencias.add({ estado: 'abierta', descripcion: 'Humo' });
  // Gives the new state on success and the error code otherwise, so each attempt can be compared
  // as one word.
  const close = async (comentario: string): Promise<unknown> => {
    const { status, body } = await office.post(`/incidencias/${_id}/cerrar`, { comentario });
    return status === 200 ? body.item.estado : body.error;
  };
  // Nobody has replied yet, so the case can't be closed even with a comment.
  expect(await close('Listo')).toBe('cerrar_requiere_seguimiento');
  const { body } = await office.post(`/incidencias/${_id}/respuestas`, { texto: ' Voy ' });
  expect(body.item).toMatchObject({ estado: 'atendida', respuestas_historial: [{ texto: 'Voy' }] });
  // The calls run one after another: a blank comment is refused, the second closes, and the third
  // finds the case closed.
  expect([await close(' '), await close('Listo'), await close('Otra vez')]).toEqual(['comentario_required', 'cerrada', 'ya_cerrada']);
  const late = await office.post(`/incidencias/${_id}/respuestas`, { texto: 'Gracias' });
  // A late reply is kept but doesn't reopen the case. The three entries are the reply, the closing
  // comment and this one.
  expect(late.body.item).toMatchObject({ estado: 'cerrada', respuestas_historial: { length: 3 } });
  expect((await callerFor(demo, ['incidencias.read']).post(`/incidencias/${_id}/cerrar`, {})).status).toBe(403);
});

it('lists the cases of a period, of a cost centre or of a visit, without the pay of who filed them', async () => {
  const { centrosCosto, novedades, unidades, empleados } = demo.world.company;
  const office = callerFor(demo, ['novedades.read']);
  const { _id: un_id, ciudad_centro_trabajo } = unidades.all()[0]!;
  const reportante_employee_id = empleados.all()[0]!._id;
  novedades.add({ created_at: '2020-03-01T10:00:00Z', un_id, reportante_employee_id, supervision_id: 'v1' });
  // One hour in 2020 that begins at the very moment of the case, so the lower limit must include
  // it.
  const period = 'fecha_from=2020-03-01T10:00:00.000Z&fecha_to=2020-03-01T11:00:00.000Z';
  const centro = centrosCosto.find(({ label }) => label === ciudad_centro_trabajo)!._id;
  const other = centrosCosto.find(({ label }) => label !== ciudad_centro_trabajo)!._id;
  const totals = [period, `${period}&centro_costo_id=${centro}`, `${period}&centro_costo_id=${other}`, 'supervision_id=v1&limit=1'];
  const answers = await Promise.all(totals.map((query) => office.get(`/novedades?${query}`)));
  // Found by period and with its own centre, not with another centre, and found by its visit.
  expect(answers.map(({ body }) => body.total)).toEqual([1, 1, 0, 1]);
  expect(Object.keys(answers[0]!.body.items[0].reportante_employee_id).sort()).toEqual(['_id', 'apellidos', 'cedula', 'nombres']);
});

it('counts the same cases in all, by cost centre and in the list', async () => {
  const { centrosCosto } = demo.world.company;
  const office = callerFor(demo, ['novedades.read']);
  const [all, byCentre] = [(await office.get('/novedades/kpis')).body, (await office.get('/novedades/kpis_by_centro_costo')).body.items];
  // The total counts all matches, not just the one on the page.
  expect(all.total).toBe((await office.get('/novedades?limit=1')).body.total);
  const [{ centro_costo_id, label, abiertas, atendidas }] = byCentre as [
    Record<'centro_costo_id' | 'label', string> & Record<'abiertas' | 'atendidas', number>,
  ];
  expect(label).toBe(centrosCosto.get(centro_costo_id)?.label);
  // The list must find as many open and attended cases for the centre as its counts say.
  const listed = await office.get(`/novedades?limit=1&centro_costo_id=${centro_costo_id}&estado=abierta,atendida`);
  expect(listed.body.total).toBe(abiertas + atendidas);
});
