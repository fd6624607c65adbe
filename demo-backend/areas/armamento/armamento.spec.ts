/*
 * Runs the weapon, acta and maintenance routes against one demo server, started once and reset
 * before each test, so a test may change any record it likes. The helpers below pick weapons,
 * sites and people by their position in the data and take an acta along its usual path: deliver,
 * sign, then validate, which makes the document. A return is an acta of its own and needs the same
 * signing and validating before a weapon comes back. Most checks read the collections directly
 * after a request, so they see what was stored and not only what was answered.
 */
import { idOf } from '@core/names/references';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';

let demo: RunningDemo;
let admin: Caller;
let told: string[];
beforeAll(async () => {
  demo = await startDemo({ employees: 60 });
});
beforeEach(async () => {
  await demo.reset();
  admin = callerFor(demo);
  // Emptied after the reset, so that only what the test itself does is counted.
  told = [];
  // Emit is replaced and not merely watched: listeners hear nothing, and the names of the events
  // pile up in order.
  vi.spyOn(demo.world.events, 'emit').mockImplementation((event) => told.push(event));
});
afterAll(() => demo.close());

const company = () => demo.world.company;
const arma = (id: string) => company().armas.need(id);
/** Where inventory and acta have to agree. */
const place = (id: string) => {
  const { estado, ubicacion_tipo, ubicacion_un_id } = arma(id);
  return [estado, ubicacion_tipo, idOf(ubicacion_un_id)];
};
/**
 * Reads the present state, so two calls with no delivery between them give the same weapons; a
 * test takes all it needs in one call.
 */
const free = (count: number): string[] =>
  company()
    .armas.filter(({ estado }) => estado === 'disponible')
    .slice(0, count)
    .map(({ _id }) => _id);
const site = (index = 0): string => company().unidades.all()[index]!._id;
const person = (index: number): string => company().empleados.all()[index]!._id;
const cedula = (index: number): string => company().empleados.all()[index]!.cedula;
const lines = (ids: readonly string[]) => ids.map((arma_id) => ({ arma_id, municion_cantidad: 6 }));
/**
 * The extra fields come last and therefore win: a test can change the site or the receivers and
 * keep the rest. Person 0 hands over and person 1 receives unless told otherwise.
 */
const body = (ids: readonly string[], more: object = {}) => ({
  tipo: 'entrega',
  un_id: site(),
  entrega_employee_id: person(0),
  recibe_employees: [person(1)],
  armas: lines(ids),
  ...more,
});
/**
 * Without a cédula every signature still awaited is given; with one, only those of that person.
 */
const sign = (consecutivo: string, who?: string) => admin.post('/demo/actions/firmar-armamento', { acta: consecutivo, cedula: who });
const deliver = async (ids: readonly string[], more: object = {}) => (await admin.post('/arma-asignaciones', body(ids, more))).body.item;
/**
 * Validation comes after the signatures because it is refused while one is missing. The item of
 * the last answer is returned, as the first one knows neither the signed state nor the document.
 */
const signed = async (ids: readonly string[], more: object = {}) => {
  const acta = await deliver(ids, more);
  await sign(acta.consecutivo);
  return (await admin.post(`/arma-asignaciones/${acta._id}/validar-generar`)).body.item;
};
/**
 * Leaves the return unsigned: the weapons stay out until the test signs and validates it.
 */
const giveBack = async (acta: { _id: string }, ids: readonly string[]) =>
  (
    await admin.post(`/arma-asignaciones/${acta._id}/devolucion`, {
      entrega_employee_id: person(0),
      recibe_employees: [person(1)],
      armas: lines(ids),
      aceptar_sin_firmas: false,
    })
  ).body.item;

it('a weapon is out from its delivery on, and back with the signed return', async () => {
  const [one, other] = free(2) as [string, string];
  const acta = await signed([one, other]);
  expect(acta).toMatchObject({ estado: 'firmada', acta_url: expect.stringContaining('.pdf') });
  // Latin-1 turns each byte into one character, so the binary PDF can be searched as text for an
  // embedded picture.
  expect(demo.world.files.read(acta.acta_url).toString('latin1')).toContain('/Subtype /Image');
  const vuelta = await giveBack(acta, [one]);
  // The return exists but nobody has signed it, so the weapon is still at its site.
  expect(place(one)).toEqual(['asignada', 'un', site()]);
  // A return that is still unsigned already claims its weapons: a second one is refused, and the
  // refusal names the first.
  expect((await admin.post(`/arma-asignaciones/${acta._id}/devolucion`, { armas: lines([one]) })).body).toMatchObject({
    code: 'arma_ya_devuelta',
    detail: { consecutivo: vuelta.consecutivo },
  });
  await sign(vuelta.consecutivo);
  await admin.post(`/arma-asignaciones/${vuelta._id}/validar-generar`);
  // Only the weapon on the return comes back; the other one of the same delivery stays out.
  expect([place(one), place(other)]).toEqual([
    ['disponible', 'armerillo', null],
    ['asignada', 'un', site()],
  ]);
  // Two entries and no more: the refused second return leaves no trace with the person. The texts
  // also show the plural for 2 and the singular for 1.
  const suyos = company().eventos.filter(({ employee_id, tipo }) => employee_id === person(1) && tipo === 'Armamento');
  expect(suyos.map(({ descripcion }) => descripcion)).toEqual([
    `Recibió 2 armas: acta ${acta.consecutivo}.`,
    `Devolvió 1 arma: acta ${vuelta.consecutivo}.`,
  ]);
});

it('an old delivery that is disabled leaves alone what went elsewhere, and an annulled return frees nothing', async () => {
  const [id] = free(1) as [string];
  const first = await signed([id]);
  const vuelta = await giveBack(first, [id]);
  await admin.post(`/arma-asignaciones/${vuelta._id}/anular`, { motivo: 'Se contó mal' });
  expect(place(id)).toEqual(['asignada', 'un', site()]);

  // The annulled return no longer claims the weapon, so the same delivery accepts another one.
  const otra = await giveBack(first, [id]);
  await sign(otra.consecutivo);
  await admin.post(`/arma-asignaciones/${otra._id}/validar-generar`);
  // Now the weapon is out under a second delivery, at site 3, while the first acta still lists it.
  await deliver([id], { un_id: site(3) });
  // Disabling the first acta succeeds but must not pull the weapon in, since its entrega_id is
  // that of the second delivery.
  const { status } = await admin.post(`/arma-asignaciones/${first._id}/inhabilitar`, { causa: 'error', justificacion: 'Fue un error' });
  expect([status, place(id)]).toEqual([200, ['asignada', 'un', site(3)]]);
});

it('of two who deliver the same weapon the second is told which one is gone; a retired one stays retired', async () => {
  const [id, next] = free(2) as [string, string];
  const acta = await deliver([id]);
  // The free weapon stands first in the list on purpose: were weapons handed out one by one while
  // checking, it would be gone by the time the second is refused.
  expect((await admin.post('/arma-asignaciones', body([next, id]))).body).toMatchObject({
    code: 'arma_no_disponible',
    detail: { serie: arma(id).serie },
  });
  expect(place(next)[0]).toBe('disponible');
  // Retired while it is out, so the delivery still has a hold on it.
  await admin.delete(`/armas/${id}`);
  await admin.post(`/arma-asignaciones/${acta._id}/anular`, { motivo: 'Se dio de baja' });
  // Annulling the delivery brings the weapon back to the armerillo, but its state stays that of a
  // retired one.
  expect(place(id)).toEqual(['baja', 'armerillo', null]);
});

it('an unsigned acta is as far as its signatures, and only added weapons must be free', async () => {
  const [id, next, taken] = free(3) as [string, string, string];
  const acta = await deliver([id]);
  await deliver([taken]);
  const { item } = (await sign(acta.consecutivo)).body;
  expect(item.estado).toBe('aprobacion_pendiente');
  const edit = (ids: string[], more = {}) => admin.put(`/arma-asignaciones/${acta._id}`, body(ids, more));
  // Of the two, only the one held by another acta is in the way. The first is out as well, but
  // under this very acta, and the next edit keeps it without complaint.
  expect((await edit([id, taken])).body.code).toBe('arma_no_disponible');
  const edited = (await edit([id, next], { recibe_employees: [person(1), person(2)], observaciones: 'Nota' })).body.item;
  // Persons 0 and 1 keep the signatures they gave in the same role; only person 2, who is new, is
  // awaited, which takes the state back.
  expect([edited.estado, edited.firmas.map(({ firmada_en }: { firmada_en?: string }) => !!firmada_en)]).toEqual([
    'firmas_pendientes',
    [true, true, false],
  ]);
  // Validating is refused while one of the three signatures is missing.
  expect((await admin.post(`/arma-asignaciones/${acta._id}/validar-generar`)).body.detail.hint).toBeTruthy();
  // Left out, the remarks are empty; a person who is taken out need not sign.
  const back = (await edit([next])).body.item;
  // The first weapon was dropped from the list and is free again at once.
  expect([back.estado, back.observaciones, place(id)[0]]).toEqual(['aprobacion_pendiente', '', 'disponible']);
});

it('a rejected signature is given again with new pictures, and no acta is signed over a rejection', async () => {
  const acta = await deliver(free(1));
  // The deliverer's entry is always first, so index 1 is that of the receiver.
  const before = (await sign(acta.consecutivo)).body.item.firmas[1];
  const reject = { employee_id: person(1), parte: 'selfie', motivo: 'Borrosa' };
  expect((await admin.post(`/arma-asignaciones/${acta._id}/anular-firma`, reject)).body.item.estado).toBe('firmas_pendientes');
  // Only the receiver signs again, and that completes the acta: the deliverer's signature was not
  // touched by the rejection.
  const after = (await sign(acta.consecutivo, cedula(1))).body.item;
  expect(after.estado).toBe('aprobacion_pendiente');
  expect(after.firmas[1].selfie_url).not.toBe(before.selfie_url);

  const { files } = demo.world;
  // Bound before the spy takes its place, because it is called below as a bare function and would
  // lose its object.
  const keep = files.keep.bind(files);
  vi.spyOn(files, 'keep').mockImplementationOnce((...file) => {
    // While the document is made, somebody rejects a signature.
    company().actasArmas.update(acta._id, { estado: 'firmas_pendientes' });
    return keep(...file);
  });
  // The state is looked at again once the file is kept; without that second look the acta would
  // end as signed although a signature had been withdrawn meanwhile.
  expect((await admin.post(`/arma-asignaciones/${acta._id}/validar-generar`)).body.detail.hint).toContain('cambió');
  expect(company().actasArmas.need(acta._id).estado).toBe('firmas_pendientes');
});

it('an annex asks the new people and the supervisor to sign again; every version of the document stays', async () => {
  const acta = await signed(free(1));
  const anexo = (incluir: string[], excluir: string[]) =>
    admin.post(`/arma-asignaciones/${acta._id}/anexo`, { incluir, excluir, nota: 'Cambio de turno' });
  // Person 1 already receives and can't be added twice; person 4 takes no part and can't be taken
  // out.
  expect((await anexo([person(1)], [])).body.code).toBe('incluir_ya_participante');
  expect((await anexo([], [person(4)])).body.code).toBe('excluir_no_participante');
  const { item } = (await anexo([person(2)], [])).body;
  // In order these are persons 0, 1 and 2: the supervisor's signature is asked for again, the
  // receiver's stands, and the new person has none yet.
  expect(item.firmas.map(({ firmada_en }: { firmada_en?: string }) => !!firmada_en)).toEqual([false, true, false]);
  // The approval belonged to the earlier version and is cleared along with it.
  expect([acta.aprobacion, item.aprobacion]).toEqual([expect.anything(), null]);
  await sign(acta.consecutivo);
  const last = (await admin.post(`/arma-asignaciones/${acta._id}/validar-generar`)).body.item;
  // Events without a document are dropped, so what remains is the list of versions from the oldest
  // to the newest.
  const versions = last.eventos.flatMap(({ acta_url }: { acta_url?: string }) => acta_url ?? []);
  expect([new Set(versions).size, versions.at(-1)]).toEqual([2, last.acta_url]);
  // The first version can still be fetched after the second was made.
  expect((await fetch(versions[0])).status).toBe(200);
});

it('one person can stand on both sides of a return', async () => {
  const [id] = free(1) as [string];
  const acta = await signed([id]);
  const vuelta = (
    await admin.post(`/arma-asignaciones/${acta._id}/devolucion`, {
      entrega_employee_id: person(1),
      recibe_employees: [person(1)],
      armas: lines([id]),
    })
  ).body.item;
  // There is an entry for each role, two for the same person, and signing once with one cédula
  // fills both.
  expect((await sign(vuelta.consecutivo, cedula(1))).body.item.estado).toBe('aprobacion_pendiente');
});

it('tells each event of a write once, however many weapons it touches', async () => {
  await deliver(free(5));
  expect(told).toEqual(['armamento:asignacion_creada']);
});

it('shows weapons, figures and maintenance by cost centre; a serial can be checked by everybody', async () => {
  const coordinator = company().empleados.find(({ cedula: number }) => number === '94512873')!;
  // He needs the right to update as well: the 404 for his change further down must come from the
  // cost centre and not from a missing permission.
  company().roles.update(idOf(coordinator.role_id) ?? '', { permissions: ['armamento.read', 'armamento.update'] });
  // The first is a weapon of his own cost centre, the second one of any other.
  const [mine, foreign] = [true, false].map((own) =>
    company().armas.find((one) => (idOf(one.ubicacion_centro_costo_id) === idOf(coordinator.master_centros_costo?.[0])) === own),
  );
  const caller = callerFor(demo, ({ _id }) => _id === coordinator._id);
  const { total } = (await caller.get('/armas/kpis')).body;
  // The total counts all he may see and not the page of 5, so it has to equal the figure of the
  // kpis.
  expect([(await caller.get('/armas?limit=5')).body.total, total > 0, total < company().armas.size]).toEqual([total, true, true]);
  const history = [mine, foreign].map((one) => caller.get(`/arma-mantenimientos/arma/${one!._id}`));
  expect((await Promise.all(history)).map(({ status }) => status)).toEqual([200, 404]);
  expect((await caller.put(`/armas/${foreign!._id}`, { notas: 'X' })).status).toBe(404);
  const actas = (await caller.get('/arma-asignaciones')).body.items as { armas: { arma_id: { _id: string } }[] }[];
  const hisOwn = (await caller.get('/armas')).body.items.map(({ _id }: { _id: string }) => _id);
  expect(actas.length).toBeLessThan(company().actasArmas.size);
  // Lists the actas without a single weapon of his, and there must be none; one weapon of his is
  // enough to show an acta.
  expect(actas.filter(({ armas }) => !armas.some(({ arma_id }) => hisOwn.includes(arma_id._id)))).toEqual([]);
  // A caller without any armamento permission can still check a serial, even of a weapon from a
  // cost centre that is not his.
  const guard = callerFor(demo, ['rondas.read']);
  expect((await guard.get(`/armas/validar/${encodeURIComponent(foreign!.serie)}`)).body.arma.serie).toBe(foreign!.serie);
  expect((await guard.get('/armas/validar/nada')).status).toBe(404);
});

it('figures, quick filters and the menu count the same weapons, retired ones in none of them', async () => {
  const count = async (query: string): Promise<number> => (await admin.get(`/armas?limit=1&${query}`)).body.total;
  const { vencidas, por_vencer_60d, total } = (await admin.get('/armas/kpis')).body;
  // The same weapons can be asked for by flag or by estado_calc, and both must agree with the
  // figure.
  expect([await count('vencidas=true'), await count('estado_calc=vencida')]).toEqual([vencidas, vencidas]);
  expect([await count('por_vencer=true'), await count('estado_calc=por_vencer')]).toEqual([por_vencer_60d, por_vencer_60d]);
  // Retired weapons have to be left out explicitly, because no_vencidas alone lets them through.
  const [ok, bajas] = [await count('estado_ne_baja=true&no_vencidas=true'), await count('estado=baja')];
  // Those about to expire still count as ok: with 20 in all, 2 retired and 3 expired, 15 are ok.
  expect([await count('estado_calc=ok'), total - bajas - vencidas]).toEqual([ok, ok]);
  const id = (await admin.get('/armas?vencidas=true&limit=1')).body.items[0]._id;
  await admin.delete(`/armas/${id}`);
  // A retired weapon stops counting as expired even though its date has not changed.
  expect((await admin.get('/armas/kpis')).body.vencidas).toBe(vencidas - 1);
});

it('a weapon that is out keeps its place, whatever is typed over it', async () => {
  const [id] = free(1) as [string];
  await deliver([id]);
  const { item } = (await admin.get(`/armas/${id}`)).body;
  // The whole item is sent back with its references embedded as records, which must not pass for a
  // move.
  expect((await admin.put(`/armas/${id}`, { ...item, notas: 'Cachas nuevas' })).body.item).toMatchObject({
    notas: 'Cachas nuevas',
    estado: 'asignada',
  });
  // Any other place is refused while the weapon is out under a delivery.
  expect((await admin.put(`/armas/${id}`, { ...item, ubicacion_tipo: 'armerillo' })).body.code).toBe('arma_entregada');
  const [sitio] = [item.ubicacion_un_id ?? (await admin.get(`/armas/${id}`)).body.item.ubicacion_un_id];
  // The search reaches the name of the site, which is not on the weapon itself but on the unit it
  // refers to.
  const found = (await admin.get(`/armas?limit=500&search=${encodeURIComponent(sitio.nombre)}`)).body.items as { _id: string }[];
  expect(found.some(({ _id }) => _id === id)).toBe(true);
  // The blanks around the serial are cut off before it is compared, so this is the same weapon
  // again.
  expect((await admin.post('/armas', { ...item, _id: undefined, serie: ` ${item.serie} ` })).body.code).toBe('duplicate_serie');
});

it('a maintenance moves the next due date, and the interval those of all', async () => {
  const pending = async () => (await admin.get('/arma-mantenimientos/pendientes')).body.items;
  // The list begins with the weapon that has the fewest days left.
  const [first] = await pending();
  expect(first.nivel).toBe('rojo');
  const hecho = { arma_id: first.arma_id, fecha: new Date().toISOString(), realizado_por_employee_id: person(0) };
  // Refused because the condition of the weapon is missing; the next request adds it.
  expect((await admin.post('/arma-mantenimientos', hecho)).status).toBe(422);
  const { acta_url } = (await admin.post('/arma-mantenimientos', { ...hecho, estado_arma: 'Requiere ajuste' })).body;
  expect(acta_url).toContain('.pdf');
  const after = (await pending()).find(({ arma_id }: { arma_id: string }) => arma_id === first.arma_id);
  // Serviced today, it is due after the full interval, which starts out at 90 days.
  expect(after.dias_restantes).toBe(90);
  await admin.put('/arma-mantenimientos/intervalo', { intervalo_dias: 5 });
  // With an interval of 5, whatever was serviced today or earlier is due within 5 days, and
  // amarillo only begins at 8.
  expect((await admin.get('/arma-mantenimientos/kpis')).body.amarillo).toBe(0);
});
