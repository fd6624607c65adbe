import type { PuestoCliente } from '@pages/clientes-servicio/puesto-cliente';
import { callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { correosDe } from './area';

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
    demo = await startDemo({ employees: 30 });
  });
  afterAll(() => demo.close());

  it('a report goes to the stored addresses, and is told in the history and at the post', async () => {
    const office = callerFor(demo, ['clientes.read', 'clientes.update']);
    const puestos = async (): Promise<PuestoCliente[]> => (await office.get('/clientes/puestos')).body.items;
    const [{ un_id }] = (await puestos()) as [PuestoCliente];
    await office.put(`/clientes/puestos/${un_id}`, { correos: 'uno@x.co dos@x.co', avisar_cambio: true, informe_mensual: false });
    const sent = await office.post(`/clientes/informe/${un_id}/enviar`, { periodo: '2026-11' });
    expect(sent.body).toEqual({ correos: ['uno@x.co', 'dos@x.co'] });
    expect(demo.world.outbox.all().map(({ to }) => to)).toEqual(['uno@x.co', 'dos@x.co']);
    expect((await office.get('/clientes/envios')).body.items[0]).toMatchObject({ tipo: 'informe', correos: ['uno@x.co', 'dos@x.co'] });
    expect((await puestos())[0]).toMatchObject({ avisar_cambio: true, ultimo_informe: { periodo: '2026-11' } });

    const lonely = (await puestos()).find(({ correos, correo_un }) => !correos?.length && !correo_un)!;
    expect((await office.post(`/clientes/informe/${lonely.un_id}/enviar`, { periodo: '2026-11' })).status).toBe(422);
    expect((await office.post(`/clientes/informe/${un_id}/enviar`, {})).status).toBe(400);
    expect((await callerFor(demo, ['clientes.read']).post(`/clientes/informe/${un_id}/enviar`, {})).status).toBe(403);
  });
});
