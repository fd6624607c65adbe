/*
 * Checks which addresses are read from typed text, then the two kinds of mail a client can get.
 * Reports are sent through the routes; changes of guard by calling avisarCambios with a chosen
 * span, so no timer has to run. Both mail tests share one demo, which is why the second empties
 * the outbox before it looks.
 */
import { todayInColombia } from '@core/days/colombia';
import type { PuestoCliente } from '@pages/clientes-servicio/puesto-cliente';
import { sumaDias } from '../../company/turnos';
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { avisarCambios, correosDe } from './area';

// The first row mixes all the separators and repeats an address in another case; the second holds
// near misses only.
it.each([
  ['a@b.co; c@d.com\ne@f.org,a@B.co  g@h.net', ['a@b.co', 'c@d.com', 'e@f.org', 'g@h.net']],
  ['Ana Ruiz <ana@x.co>, sin arroba, @x.co, a@b', []],
  ['', []],
])('of "%s" keeps %j', (texto, correos) => {
  expect(correosDe(texto)).toEqual(correos);
});

describe('what clients are sent', () => {
  let demo: RunningDemo;
  beforeAll(async () => {
    demo = await startDemo({ employees: 120 });
  });
  afterAll(() => demo.close());

  it('a report goes to the stored addresses, and is told in the history and at the post', async () => {
    const office = callerFor(demo, ['clientes.read', 'clientes.update']);
    const puestos = async (): Promise<PuestoCliente[]> => (await office.get('/clientes/puestos')).body.items;
    // The list is sorted by name, so this site is still at index 0 when it is read again below.
    const [{ un_id }] = (await puestos()) as [PuestoCliente];
    await office.put(`/clientes/puestos/${un_id}`, { correos: 'uno@x.co dos@x.co', avisar_cambio: true, informe_mensual: false });
    const sent = await office.post(`/clientes/informe/${un_id}/enviar`, { periodo: '2026-11' });
    expect(sent.body).toEqual({ correos: ['uno@x.co', 'dos@x.co'] });
    expect(demo.world.outbox.all().map(({ to }) => to)).toEqual(['uno@x.co', 'dos@x.co']);
    expect((await office.get('/clientes/envios')).body.items[0]).toMatchObject({ tipo: 'informe', correos: ['uno@x.co', 'dos@x.co'] });
    expect((await puestos())[0]).toMatchObject({ avisar_cambio: true, ultimo_informe: { periodo: '2026-11' } });

    // With neither its own addresses nor an administrator's, a site has nobody to write to.
    const lonely = (await puestos()).find(({ correos, correo_un }) => !correos?.length && !correo_un)!;
    expect((await office.post(`/clientes/informe/${lonely.un_id}/enviar`, { periodo: '2026-11' })).status).toBe(422);
    expect((await office.post(`/clientes/informe/${un_id}/enviar`, {})).status).toBe(400);
    // The empty body would give 400, as just above, so a 403 shows that the permission is checked
    // first.
    expect((await callerFor(demo, ['clientes.read']).post(`/clientes/informe/${un_id}/enviar`, {})).status).toBe(403);
  });

  it('are told who stands in for their guard, by the plan of shifts', async () => {
    const { company, outbox } = demo.world;
    const { avisosPuestos, empleados, personasTurnos, turnos } = company;
    const [suyo] = turnos.filter(({ employee_id, fecha }) => fecha === sumaDias(todayInColombia(), 2) && !!employee_id);
    const { _id, un_id, fecha } = suyo!;
    avisosPuestos.put({ _id: un_id, correos: ['cliente@x.co'], avisar_cambio: true, informe_mensual: false });
    // Gives the texts this client gets for the day of the shift, from 00:00 to 23:59 in Colombia.
    // Emptying the outbox first keeps the mails of an earlier call out.
    const avisosDe = (): string[] => {
      outbox.empty();
      avisarCambios(demo.world, Date.parse(`${fecha}T00:00-05:00`), Date.parse(`${fecha}T23:59-05:00`));
      return outbox.all().flatMap(({ to, text }) => (to === 'cliente@x.co' ? text : []));
    };
    const antes = avisosDe();
    // Somebody not yet named in a notice, so that finding this cedula afterwards points to the
    // change made here.
    const otro = empleados.find((one) => one.estado === 'activo' && !personasTurnos.get(one._id) && !antes.join().includes(one.cedula))!;
    turnos.update(_id, { employee_id: otro._id });
    expect(avisosDe().filter((texto) => !antes.includes(texto))).toEqual([expect.stringContaining(`C.C. ${otro.cedula}`)]);
    expect((await callerFor(demo).get('/clientes/envios')).body.items[0].texto).toContain('cubre el turno');
  });
});
