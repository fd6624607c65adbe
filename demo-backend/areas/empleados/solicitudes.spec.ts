/*
 * Follows requests for changes from the asking to the decision, over the same routes that the
 * console uses. `ask` makes a request through the demo's control action, `approve` and `patch`
 * decide it, and `states` and `claudia` read back what became of the request and of the employee.
 * The caller who decides and the person whose data change are the same employee here. Each test
 * starts a demo of its own with sixty employees.
 */
import type { SolicitudActualizacion } from '@pages/empleados/solicitud-actualizacion';
import { Answer, Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

const cedula = '31874520';
let demo: RunningDemo;
let rrhh: Caller;

beforeEach(async () => {
  demo = await startDemo({ employees: 60 });
  rrhh = callerFor(demo, (one) => one.cedula === cedula);
});
afterEach(() => demo.close());

/**
 * Looked up at each call, so a test sees the record as it is after the latest request.
 */
const claudia = () => demo.world.company.empleados.find((one) => one.cedula === cedula)!;
const ask = async (cambios: object): Promise<string> => (await rrhh.post('/demo/actions/pedir-cambios', { cedula, cambios })).body._id;
const patch = (id: string, path: string, body: object = {}): Promise<Answer> =>
  rrhh.send('PATCH', `/employee-update-requests/${id}/${path}`, body);
/**
 * A field name can hold a slash, as '../approve-all' does further down; encoded, it stays one part
 * of the path.
 */
const approve = (id: string, field: string): Promise<Answer> => patch(id, `fields/${encodeURIComponent(field)}`, { action: 'approve' });
/**
 * The state of the request comes first, then those of its fields in the order they were asked for:
 * two fields give three entries.
 */
async function states(id: string): Promise<string[]> {
  const { items } = (await rrhh.get(`/employee-update-requests?employee_id=${claudia()._id}`)).body as { items: SolicitudActualizacion[] };
  const { status, fields } = items.find(({ _id }) => _id === id)!;
  return [status, ...fields.map((field) => field.status)];
}

describe('update requests', () => {
  it('are listed for who may change employees, the newest first, by state and person', async () => {
    const id = await ask({ celular: '3001112233' });
    const { body } = await rrhh.get('/employee-update-requests?page=1&limit=10&status=pending');
    expect(body.items).toHaveLength(10);
    expect(body.items[0]).toMatchObject({ _id: id, status: 'pending', employee_id: { nombres: 'CLAUDIA PATRICIA', cedula } });
    expect(body.items.every(({ status }: SolicitudActualizacion) => status === 'pending')).toBe(true);
    // Reading employees isn't enough even to see the list, since it asks for the right to change
    // them.
    expect((await callerFor(demo, ['employees.read']).get('/employee-update-requests')).status).toBe(403);
  });

  it('change the person when a field is approved, and tell the person of a rejection', async () => {
    const id = await ask({ celular: '3001112233', barrio: 'Bochica', email: 'otro@correo.example' });
    expect((await approve(id, 'celular')).status).toBe(200);
    expect(claudia().celular).toBe('3001112233');
    expect(await states(id)).toEqual(['partial', 'approved', 'pending', 'pending']);
    // Kept from before the rejection, to show that the proposed address didn't get into the
    // record.
    const { email } = claudia();
    await patch(id, 'fields/email', { action: 'reject', reason: 'No existe' });
    expect(claudia()).toMatchObject({ email, historial: [{ contenido: 'No se aprobó el cambio de: Correo. Motivo: No existe' }] });
    // What was decided stays decided.
    expect((await approve(id, 'email')).status).toBe(409);
    // By now `barrio` alone is pending, so the approved `celular` keeps its state and the request
    // stays 'partial'.
    await patch(id, 'reject-all');
    expect(await states(id)).toEqual(['partial', 'approved', 'rejected', 'rejected']);
  });

  it('are over where a newer one of the same person was approved', async () => {
    const [old, other] = [await ask({ celular: '3001112233', barrio: 'Bochica' }), await ask({ celular: '3009998877' })];
    // Two requests made in a row can carry the same time, and an equal time doesn't count as
    // older. The earlier date makes the order certain.
    demo.world.company.solicitudes.update(old, { created_at: '2026-01-05T15:00:00.000Z' });
    await approve(other, 'celular');
    // `celular` was overtaken by the newer request; `barrio` wasn't part of that one and can still
    // be decided.
    expect(await states(old)).toEqual(['partial', 'rejected', 'pending']);
    expect((await approve(old, 'celular')).status).toBe(409);
    expect(claudia().celular).toBe('3009998877');
  });

  it('never write a field that employees may not correct', async () => {
    const id = await ask({ is_superadmin: true, '../approve-all': 'x', telefono: '6023334455' });
    expect((await approve(id, 'is_superadmin')).status).toBe(422);
    expect((await approve(id, '../approve-all')).status).toBe(422);
    expect(await states(id)).toEqual(['pending', 'pending', 'pending', 'pending']);
    await patch(id, 'approve-all');
    // Approving everything takes `telefono` and passes over the two fields that can't be approved,
    // which stay pending.
    expect(await states(id)).toEqual(['partial', 'pending', 'pending', 'approved']);
    expect(claudia()).toMatchObject({ is_superadmin: false, telefono: '6023334455' });
    // Something is still pending, but nothing that can be approved, so a second try finds no field
    // to decide. Rejecting such a field by its name does work, as the next line shows.
    expect((await patch(id, 'approve-all')).status).toBe(409);
    expect((await patch(id, `fields/${encodeURIComponent('../approve-all')}`, { action: 'reject' })).status).toBe(200);
  });

  it.each([
    // As the portal sends a day; in 1992 Colombia was four hours behind.
    ['fecha_nacimiento', '1992-06-10', '1992-06-10T04:00:00.000Z'],
    ['doc_fecha_exp', '2015-03-01T23:30:00-05:00', '2015-03-01T05:00:00.000Z'],
    ['barrio', '', null],
    ['fecha_nacimiento', 'ayer', 422],
    ['genero', 'mucho', 422],
    ['ciudad_id', 'x', 422],
    ['nombres', ' ', 422],
    ['cedula', '1144038217', 409],
  ] as const)('%s %j is stored as %j, or everything stays', async (field, sent, stored) => {
    // `celular` comes first and is sound, so when the other field is refused, the comparison with
    // `before` shows that the good one wasn't written either. A number in the last column of the
    // table is the status expected; anything else is the value stored. 23:30 on 1 March at -05:00
    // is already 2 March in UTC, yet the day kept is 1 March.
    const id = await ask({ celular: '3001112233', [field]: sent });
    const before = claudia();
    const { status } = await patch(id, 'approve-all');
    if (typeof stored === 'number') expect([status, claudia()]).toEqual([stored, before]);
    else expect(claudia()).toMatchObject({ celular: '3001112233', [field]: stored });
  });

  it('begin with a new photo in one’s own profile', async () => {
    // Sending no photo where there is none asks for nothing, so no request comes of it.
    expect((await rrhh.put('/auth/me', { avatar_url: null })).body.pendientes).toEqual([]);
    const { body } = await rrhh.put('/auth/me', { avatar_url: 'https://fotos.example/1.jpg' });
    expect(body.pendientes).toMatchObject([{ field: 'foto_url', status: 'pending' }]);
    // The record keeps its old value until somebody approves the new photo.
    expect(claudia().foto_url).toBeNull();
  });
});
