import { callerFor } from './caller';
import { RunningDemo, startDemo } from './demo';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 120 });
});
afterAll(() => demo.close());

it('whoever has one cost centre changes nothing at the sites of the others, and reads it', async () => {
  const { company } = demo.world;
  const hector = callerFor(demo, ({ cedula }) => cedula === '94512873');
  const [own] = (await hector.get('/auth/me')).body.user.employee.master_centros_costo;
  const isOwn = (un_id: unknown): boolean =>
    company.unidades.get(String(un_id))?.ciudad_centro_trabajo === company.centrosCosto.need(own).label;
  const [here, there] = [true, false].map((wanted) => company.unidades.find(({ _id }) => isOwn(_id) === wanted)!._id);
  const at = (records: { find: (test: (record: { _id: string; un_id?: unknown }) => boolean) => unknown }, wanted: boolean): string =>
    (records.find(({ un_id }) => !!un_id && isOwn(un_id) === wanted) as { _id: string })._id;

  /** What is asked about something that belongs here, or to another city. */
  const asked = (mine: boolean): [method: string, path: string, body?: object][] => {
    const site = mine ? here : there;
    return [
      ['PUT', `/un/${site}`, { barrio: 'Centro' }],
      ['POST', `/un/${site}/geofence`, {}],
      ['POST', '/qr/generate', { un_id: site }],
      ['POST', `/novedades/${at(company.novedades, mine)}/respuestas`, {}],
      ['POST', `/incidencias/${at(company.incidencias, mine)}/cerrar`, {}],
      ['POST', `/rondas/${at(company.rondas, mine)}/cerrar`, {}],
      ['POST', `/entregas-puesto/${at(company.entregas, mine)}/evaluar`, {}],
      ['POST', `/estudios/${at(company.estudiosSeguridad, mine)}/archivo`, {}],
      ['POST', `/estudios/consignas/un/${site}/publicar`, {}],
      ['POST', '/medios-tecnologicos', { un_id: site }],
      ['PUT', `/medios-tecnologicos/${at(company.mediosTecnologicos, mine)}`, {}],
      ['POST', '/operacion/casos', { un_id: site }],
      ['PUT', `/operacion/rondas-plan/${site}`, {}],
      ['POST', `/programacion/turnos/${at(company.turnos, mine)}/asignar`, { employee_id: 'x' }],
      ['PUT', `/programacion/puestos/${site}`, {}],
      ['PUT', `/clientes/puestos/${site}`, {}],
    ];
  };
  const statuses = async (mine: boolean): Promise<Record<string, number>> => {
    const answers = asked(mine).map(async ([method, path, body]) => [path, (await hector.send(method, path, body)).status] as const);
    return Object.fromEntries(await Promise.all(answers));
  };
  expect(new Set(Object.values(await statuses(false)))).toEqual(new Set([403]));
  expect(Object.values(await statuses(true))).not.toContain(403);
  expect((await hector.get(`/un/${there}`)).status).toBe(200);

  // Named in another way, it is still the other city's.
  expect((await hector.post('/operacion/casos', { un_id: [there] })).status).toBe(422);
  expect((await hector.post('/operacion/casos', { un_id: { _id: there } })).status).toBe(403);

  // What holds for the whole company isn't one city's to change.
  expect((await hector.put('/escoltas/config', { correo_alertas: 'otro@correo.example' })).status).toBe(403);
  expect((await hector.put('/programacion/config', {})).status).toBe(403);

  // Nor does one leave for a city where he couldn't change it afterwards.
  const moved = { ciudad_centro_trabajo: company.unidades.need(there!).ciudad_centro_trabajo };
  expect((await hector.put(`/un/${here}`, moved)).status).toBe(403);
  expect((await hector.post('/un', { nombre: 'Otra sede', ...moved })).status).toBe(403);
});
