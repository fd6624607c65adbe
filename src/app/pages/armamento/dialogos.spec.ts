/*
 * Tests the armament dialogs through the page: each test opens one, presses and types as a person
 * would, and answers its HTTP requests by hand. The helper that opens a dialog returns all the
 * tools for this and collects the messages shown, so a test can check both what was sent and what
 * was told. Order matters throughout, because a request has to be waiting before it can be
 * answered. Many cases concern lost answers, changes made by somebody else meanwhile, and answers
 * that arrive late.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { AsignacionHvDialog } from './acta/asignacion-hv-dialog';
import { ArmamentoFormDialog } from './arma-form/armamento-form-dialog';
import { ArmamentoCatalogos } from './armamento-catalogos';
import { InhabilitarAsignacionDialog } from './cambios/inhabilitar-asignacion-dialog';
import { DevolucionFormDialog } from './devolucion/devolucion-form-dialog';
import { AsignacionFormDialog } from './entrega/asignacion-form-dialog';
import { MantenimientoFormDialog } from './mantenimiento-arma/mantenimiento-form-dialog';
import { MantenimientoHistorialDialog } from './mantenimiento-arma/mantenimiento-historial-dialog';

/**
 * The document number repeats the id, so a person can be recognised by either.
 */
const persona = (_id: string, nombres: string) => ({ _id, nombres, apellidos: 'GIL', cedula: _id });
const [JEFE, ANA, LUZ] = [persona('p1', 'JOSÉ'), persona('p2', 'ANA'), persona('p3', 'LUZ')];
/**
 * Whatever is passed in more overrides the defaults, and the serial is the id in capitals: a1
 * becomes A1.
 */
const arma = (_id: string, more: object = {}) => ({
  _id,
  serie: _id.toUpperCase(),
  clase: 'revolver',
  marca: 'Llama',
  capacidad_carga: 6,
  ...more,
});
/**
 * A signed delivery of three weapons with 4 rounds each. Of its three people only two have signed,
 * LUZ being absent; one signature embeds the person, the other has just the id, so both shapes are
 * covered.
 */
const acta = (_id: string, more: object = {}) => ({
  _id,
  consecutivo: `ENT-${_id}`,
  tipo: 'entrega',
  estado: 'firmada',
  un_id: { _id: 'u1', nombre: 'TORRE' },
  entrega_employee_id: JEFE,
  recibe_employees: [ANA, LUZ],
  acta_url: 'https://archivos.example/acta.pdf',
  eventos: [],
  armas: ['a1', 'a2', 'a3'].map((id) => ({ arma_id: arma(id), municion_cantidad: 4 })),
  firmas: [
    { employee_id: ANA, rol: 'recibe', firmada_en: '2026-03-01T12:00:00Z', selfie_url: '/selfie' },
    { employee_id: 'p1', rol: 'entrega', firmada_en: '2026-03-01T12:00:00Z' },
  ],
  ...more,
});

/** A dialog as a person sees and presses it; every question is answered with yes. */
function open<Dialog>(dialog: Type<Dialog>, inputs: Readonly<Record<string, unknown>> = {}) {
  // All four kinds of message end up in this one list, in order, as "summary: detail". The kind
  // itself is not recorded, only its title.
  const told: string[] = [];
  const tell = (summary: string, detail = ''): number => told.push(`${summary}: ${detail}`);
  TestBed.configureTestingModule({
    providers: [
      ArmamentoCatalogos,
      { provide: Messages, useValue: { success: tell, warn: tell, error: tell, info: tell } },
      { provide: Questions, useValue: { ask: () => Promise.resolve(true) } },
      { provide: AuthService, useValue: { hasPermission: () => true } },
    ],
  });
  const fixture = TestBed.createComponent(dialog);
  const http = TestBed.inject(HttpTestingController);
  // Inputs are set in the order of their keys and take effect together in the settling that
  // follows.
  const set = async (more: Readonly<Record<string, unknown>>): Promise<void> => {
    for (const [name, value] of Object.entries(more)) fixture.componentRef.setInput(name, value);
    await settle();
  };
  // Promises and rendering can set each other off: a resolved promise changes a signal, whose
  // effect starts another promise. Hence several alternating turns instead of one; no real time
  // passes.
  const settle = async (): Promise<void> => {
    for (let turn = 0; turn < 8; turn++) {
      await Promise.resolve();
      TestBed.tick();
    }
  };
  // Matching takes the requests out of the controller's queue. A request seen once is not found
  // again, so a later count covers only what was sent since, and whoever takes one must keep it to
  // answer it.
  const waiting = (path: string, method = 'GET'): TestRequest[] => http.match((one) => one.method === method && one.url.endsWith(path));
  /** Answers the one request that waits there, and gives back what was sent. */
  const answer = async (path: string, body: object | number | null, method = 'GET'): Promise<unknown> => {
    // Exactly one request may be waiting. A missing or duplicate one fails here, with method and
    // path in the message.
    const [request, ...others] = waiting(path, method);
    expect([!!request, others.length], `${method} ${path}`).toEqual([true, 0]);
    // The body decides the outcome: a number is an error status with an empty body, an object with
    // a code is a 409 refusal, and anything else, null included, is a success.
    if (typeof body === 'number') request!.flush(null, { status: body, statusText: 'refused' });
    else request!.flush(body, body && 'code' in body ? { status: 409, statusText: 'refused' } : undefined);
    await settle();
    return request!.request.body;
  };
  // Matches the whole label or the whole trimmed text, so "Rechazar" doesn't hit "Rechazar y
  // notificar". The last match in the document wins when several share a name. Disabled buttons
  // are passed over, which makes the error below a way to assert that something can't be pressed.
  const press = async (name: string): Promise<void> => {
    const found = [...document.querySelectorAll<HTMLButtonElement>('button, [role=option], [role=combobox]')].findLast(
      (one) => [one.ariaLabel, one.textContent.trim()].includes(name) && !one.disabled,
    );
    if (!found) throw new Error(`There is no "${name}" to press`);
    found.click();
    await settle();
  };
  const type = async (placeholder: string, value: string): Promise<void> => {
    // The beginning of the placeholder is enough. The value is set directly, so the input event is
    // what tells the form about it.
    const field = document.querySelector<HTMLInputElement>(`[placeholder^="${placeholder}"]`)!;
    field.value = value;
    field.dispatchEvent(new Event('input'));
    await settle();
  };
  /** Somebody out of the list of employees. */
  const pick = async (path: string, who: object): Promise<void> => {
    // Opens the list, answers its request with this one person, and takes the first option.
    await press('Ver empleados');
    await answer(path, { items: [who] });
    document.querySelector<HTMLElement>('[role=option]')!.click();
    await settle();
  };
  // Reads the whole body, so text rendered outside the component's own element counts too; runs of
  // white space become one blank.
  const text = (): string => document.body.textContent.replace(/\s+/g, ' ');
  // The dialog is already being opened when this returns, with visible set after the other inputs.
  // Tests await ready before they answer or press anything.
  return { told, set, settle, waiting, answer, press, type, pick, text, ready: set({ ...inputs, visible: true }) };
}

describe('the weapon’s form', () => {
  it('corrects a permit without undoing its renewal, and leaves a delivered weapon where it is', async () => {
    // The weapon as the list knew it, with a permit that ends in 2026 and a place at a delivery's
    // post.
    const guardada = arma('a1', {
      tipo_permiso: 'porte',
      numero_permiso: 'P-1',
      vencimiento: '2026-05-05T05:00:00.000Z',
      estado: 'asignada',
      ubicacion_tipo: 'un',
      ubicacion_un_id: { _id: 'u1', nombre: 'TORRE' },
      ubicacion_centro_costo_id: 'c1',
    });
    const { answer, press, ready, text, settle } = open(ArmamentoFormDialog, { arma: guardada });
    await ready;
    await answer('/un', { items: [{ _id: 'u1', nombre: 'TORRE', ciudad_centro_trabajo: 'Cali - Valle del Cauca' }] });
    const centros = ['Cali - Valle del Cauca', 'Pasto - Nariño'].map((label, index) => ({ _id: `c${index + 1}`, label }));
    await answer('/centros-costo', { items: centros });
    // Found by its present value, the old permit number.
    const numero = [...document.querySelectorAll<HTMLInputElement>('input')].find(({ value }) => value === 'P-1')!;
    numero.value = 'P-2';
    numero.dispatchEvent(new Event('input'));
    // The select goes by its current label, so this opens it; the next press takes the other
    // centre.
    await press('Cali - Valle del Cauca');
    await press('Pasto - Nariño');
    await settle();
    expect(text()).toContain('Torre');
    await press('Guardar cambios');
    // Saving first reads the weapon again, and by now somebody has renewed its permit until 2031.
    await answer('/armas/a1', { item: { ...guardada, vencimiento: '2031-05-05T05:00:00.000Z' } });
    // The typed number and the new centre go out together with the renewed date, not the 2026 one
    // the form was opened with.
    expect(await answer('/armas/a1', { item: guardada }, 'PUT')).toMatchObject({
      numero_permiso: 'P-2',
      vencimiento: '2031-05-05T05:00:00.000Z',
      ubicacion_un_id: 'u1',
      ubicacion_centro_costo_id: 'c2',
    });
  });
});

it('a weapon is created once, also when the first answer got lost', async () => {
  const { told, answer, press, type, ready, waiting } = open(ArmamentoFormDialog);
  await ready;
  await answer('/centros-costo', { items: [{ _id: 'c1', label: 'Cali - Valle del Cauca' }] });
  await press('Selecciona…');
  await press('Revólver');
  await type('Ej. Smith', 'Llama');
  await type('Único', 'L1');
  await press('Selecciona centro de costo…');
  await press('Cali - Valle del Cauca');
  await press('Crear arma');
  // The gateway timeout leaves open whether the weapon was stored; what was sent is kept to build
  // the stored record from.
  const sent = (await answer('/armas', 504, 'POST')) as object;
  // Changed after the lost answer, so the stored record lacks this note.
  await type('Información', 'Con su funda');
  await press('Crear arma');
  // Another one has had that serial all along.
  await answer('/armas', { items: [arma('a8', { serie: 'L1', marca: 'Colt' }), { ...sent, _id: 'a9' }], total: 2 });
  // No second creation: of the two records with serial L1, the one that also has the make that was
  // sent is recognised as the person's own and gets updated.
  expect(waiting('/armas', 'POST')).toEqual([]);
  expect(await answer('/armas/a9', {}, 'PUT')).toMatchObject({ serie: 'L1', notas: 'Con su funda' });
  expect(told.at(-1)).toBe('Listo: Arma creada.');
});

describe('the sheet of an acta', () => {
  it('never shows an answer that belongs to the acta before, nor the returns of another delivery', async () => {
    const { set, waiting, answer, text, ready } = open(AsignacionHvDialog, { asignacion: { _id: 'e1' } });
    await ready;
    // Taken out of the queue but left unanswered, to see what becomes of it once another acta is
    // open.
    const [late] = waiting('/arma-asignaciones/e1');
    await set({ visible: false });
    await set({ asignacion: { _id: 'e2' }, visible: true });
    expect(late!.cancelled).toBe(true);
    await answer('/arma-asignaciones/e2', { item: acta('e2') });
    expect(text()).toContain('ENT-e2');
    // This return covers all three weapons, whose ids e2 shares, but its parent is e1. Counted for
    // e2, it would leave nothing to return.
    const devueltas = { asignacion_padre_id: 'e1', estado: 'firmada', armas: acta('e1').armas };
    await answer('/arma-asignaciones', { items: [devueltas] });
    expect(text()).toContain('Registrar devolución');
  });

  it('opens on the signers while they are to be checked, and rejects by the identifier alone', async () => {
    const { told, answer, press, text, ready } = open(AsignacionHvDialog, { asignacion: { _id: 'e1' } });
    await ready;
    await answer('/arma-asignaciones/e1', { item: acta('e1', { estado: 'aprobacion_pendiente' }) });
    // Two signatures are there, out of the supervisor and two receivers.
    expect(text()).toContain('Firmantes (2 / 3)');
    // The supervisor stands first, and came without a name.
    expect([...document.querySelectorAll('mv-firmantes-section li p:first-child')].map((name) => name.textContent)).toEqual([
      '—',
      'ANA GIL',
    ]);
    // Of the buttons with this name the last is pressed, the one for ANA; the request below
    // therefore carries p2.
    await press('Rechazar');
    await press('La selfie');
    await press('Rechazar y notificar');
    // The whole body is compared, so the person goes out as an id and not as the embedded record.
    // The refusal's hint becomes the message.
    expect(await answer('/e1/anular-firma', { code: 'x', detail: { hint: 'Ya volvió a firmar.' } }, 'POST')).toEqual({
      employee_id: 'p2',
      parte: 'selfie',
      motivo: '',
    });
    // Can be pressed again without choosing anew: the refusal has left the dialog and its choice
    // in place.
    await press('Rechazar y notificar');
    await answer('/e1/anular-firma', {}, 'POST');
    // After the rejection the acta is read again, now with its signatures pending.
    await answer('/arma-asignaciones/e1', { item: acta('e1', { estado: 'firmas_pendientes' }) });
    expect(told).toEqual(['Error: Ya volvió a firmar.', 'Firma rechazada: ANA GIL debe volver a firmar (firma + selfie).']);
  });

  // One answer is empty, the other brings an acta whose weapons are null. Either way the acta
  // exists by then, so neither may turn into an error.
  it.each([null, { item: { ...acta('e1'), armas: null } }])('says that it was generated, whatever its answer lacks (%#)', async (body) => {
    const { told, answer, press, text, ready } = open(AsignacionHvDialog, { asignacion: { _id: 'e1' } });
    await ready;
    await answer('/arma-asignaciones/e1', { item: acta('e1', { estado: 'aprobacion_pendiente' }) });
    await press('Validar y generar acta');
    await answer('/e1/validar-generar', body, 'POST');
    // Only the empty answer calls for another read; the other one has brought the acta's new state
    // itself.
    if (!body) await answer('/arma-asignaciones/e1', { item: acta('e1') });
    expect(told).toEqual(['Acta generada: Los firmantes fueron validados y el acta quedó firmada.']);
    expect(text()).toContain('Firmada');
  });

  it('says that the acta could not be read, and tries again', async () => {
    const { answer, press, text, ready } = open(AsignacionHvDialog, { asignacion: { _id: 'e1' } });
    await ready;
    await answer('/arma-asignaciones/e1', 500);
    expect(text()).toContain('No fue posible cargar el acta.');
    // This sends a fresh request, as the failed one has already been answered.
    await press('Reintentar');
    await answer('/arma-asignaciones/e1', { item: acta('e1') });
    expect(text()).toContain('ENT-e1');
  });
});

describe('the delivery wizard', () => {
  it('keeps what a second editor added, and the ammunition that was typed', async () => {
    const { told, answer, press, ready, waiting } = open(AsignacionFormDialog, {
      editing: acta('e1', { estado: 'firmas_pendientes', observaciones: 'Nota' }),
    });
    await ready;
    // The lists come back empty, so the wizard has to work with what the acta itself embeds.
    for (const request of [...waiting('/un'), ...waiting('/armamento-aptos'), ...waiting('/armas')]) request.flush({ items: [], total: 0 });
    await press('Siguiente');
    // The first chip stands for a1, which is therefore missing from what is sent at the end.
    const chip = document.querySelector<HTMLElement>('mv-armas-field .p-chip-remove-icon, mv-armas-field [data-pc-section=removeicon]')!;
    chip.dispatchEvent(new MouseEvent('click', { bubbles: true }));
    await press('Siguiente');
    // The fields that were changed have left the screen.
    const ask = vi.spyOn(TestBed.inject(Questions), 'ask').mockResolvedValue(false);
    await press('Cerrar');
    expect(ask).toHaveBeenCalledTimes(1);
    const guardar = [...document.querySelectorAll('button')].find((one) => one.textContent.trim() === 'Guardar cambios')!;
    // A detail of 2 marks the second click of a double click. It must not save, and since saving
    // starts by reading the acta, the absence of that read proves it.
    guardar.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 2 }));
    expect(waiting('/arma-asignaciones/e1')).toEqual([]);
    await press('Guardar cambios');
    // Meanwhile somebody else added a receiver and a weapon.
    const stored = acta('e1', { recibe_employees: [ANA, LUZ, persona('p9', 'EVA')], observaciones: 'Nota' });
    // Added to the stored acta only; the wizard still knows three weapons.
    stored.armas.push({ arma_id: arma('a9'), municion_cantidad: 1 });
    await answer('/arma-asignaciones/e1', { item: stored });
    // The refusal names the weapon the other editor added, and its serial has to reach the
    // message.
    const sent = (await answer('/arma-asignaciones/e1', { code: 'arma_no_disponible', detail: { serie: 'A9' } }, 'PUT')) as {
      recibe_employees: string[];
      armas: { arma_id: string }[];
      observaciones: string;
    };
    // Own changes and those of the other editor are merged: a1 stays removed, while p9 and a9 are
    // kept although this wizard has not seen them before.
    expect([sent.recibe_employees, sent.armas.map(({ arma_id }) => arma_id), sent.observaciones]).toEqual([
      ...[['p2', 'p3', 'p9'], ['a2', 'a3', 'a9'], 'Nota'],
    ]);
    expect(told).toEqual(['Error: Un arma agregada ya no está disponible (serie A9).']);
  });

  it('asks at each opening which weapons are free by then', async () => {
    const { ready, set, settle, waiting } = open(AsignacionFormDialog);
    await ready;
    // Taking the request clears the queue, so the count at the end covers only the second opening.
    waiting('/armas')[0]!.flush({ items: [arma('a1')], total: 1 });
    await settle();
    await set({ visible: false });
    await set({ visible: true });
    expect(waiting('/armas')).toHaveLength(1);
  });

  it('says what is missing, and that people could not be read', async () => {
    const { told, press, text, ready, waiting, settle } = open(AsignacionFormDialog);
    await ready;
    // Nothing is chosen yet, so the step is refused with a message instead of moving on.
    await press('Siguiente');
    expect(told).toEqual(['Falta UN: Selecciona una unidad de negocio.']);
    waiting('/un')[0]!.flush(null, { status: 500, statusText: 'caído' });
    await settle();
    expect(text()).toContain('No fue posible cargar la lista.');
    await press('Reintentar');
    // The failed request was taken before, so the one counted here comes from the retry.
    expect(waiting('/un')).toHaveLength(1);
  });
});

describe('the return', () => {
  it('offers what is still out, and comes back as it went', async () => {
    const { answer, text, ready } = open(DevolucionFormDialog, { entrega: acta('e1') });
    await ready;
    // Before the earlier returns are known, all three weapons are offered.
    expect(text()).toContain('Armas por devolver: 3');
    // The signed return takes a1 off the list; the annulled one doesn't count, so a2 is still out.
    // Three minus one leaves two.
    const vuelta = (estado: string, id: string) => ({ asignacion_padre_id: 'e1', estado, armas: [{ arma_id: id }] });
    await answer('/arma-asignaciones', { items: [vuelta('firmada', 'a1'), vuelta('anulada', 'a2')] });
    expect(text()).toContain('Armas por devolver: 2');
    expect(text()).toContain('Ya devueltas: 1');
    // The rounds start at the 4 that were handed over with each weapon.
    expect(
      [...document.querySelectorAll('mv-municion-field li')].map((row) => [row.textContent.trim(), row.querySelector('input')?.value]),
    ).toEqual([
      ['A2 · Revólver · Llama', '4'],
      ['A3 · Revólver · Llama', '4'],
    ]);
  });

  it('goes on with what is left when a colleague has returned a weapon meanwhile', async () => {
    const { answer, press, settle, text, told, ready } = open(DevolucionFormDialog, { entrega: acta('e1') });
    await ready;
    await answer('/arma-asignaciones', { items: [] });
    await answer('/employees/armamento-aptos', { items: [JEFE], total: 1 });
    await press('Selecciona empleado…');
    // The only option is JEFE, the supervisor without whom the return can't be confirmed.
    document.querySelector<HTMLElement>('[role=option]')!.click();
    await settle();
    await press('Registrar devolución');
    // All three weapons are still chosen at this point; a colleague's acta DEV-7 already holds one
    // of them.
    await answer('/e1/devolucion', { code: 'arma_ya_devuelta', detail: { consecutivo: 'DEV-7' } }, 'POST');
    // The refusal makes the dialog ask for the returns again. One whose signatures are still
    // pending counts as well, so a1 goes.
    await answer('/arma-asignaciones', { items: [{ asignacion_padre_id: 'e1', estado: 'firmas_pendientes', armas: [{ arma_id: 'a1' }] }] });
    expect(told).toEqual(['Error: Esa arma ya tiene una devolución registrada en el acta DEV-7.']);
    expect(text()).toContain('Armas por devolver: 2');
    // Works without picking the supervisor again, so the reload has kept the rest of the form.
    await press('Registrar devolución');
    // Arrays must agree in length here, so this also shows that a1 is no longer sent.
    expect(await answer('/e1/devolucion', {}, 'POST')).toMatchObject({ armas: [{ arma_id: 'a2' }, { arma_id: 'a3' }] });
  });
});

it('a cause typed for "otra" never goes along with another one, and blanks are no reason', async () => {
  const { answer, press, type, ready } = open(InhabilitarAsignacionDialog, { asignacion: acta('e1') });
  await ready;
  await press('Selecciona la causa');
  await press('Otra');
  await type('Especifica la causa', 'Robo');
  // Six characters as typed, but only four without the blanks around them.
  await type('Explica el motivo', ' Hoy. ');
  // The button is disabled, so press finds nothing by that name and rejects.
  await expect(press('Inhabilitar')).rejects.toThrow();
  // The select now goes by its chosen label, so this opens it again.
  await press('Otra');
  await press('Cambio de arma');
  await type('Explica el motivo', ' Cinco ');
  await press('Inhabilitar');
  // The comparison is exact: "Robo" doesn't go along once another cause is chosen, and the reason
  // arrives without its blanks.
  expect(await answer('/e1/inhabilitar', {}, 'POST')).toEqual({ causa: 'cambio_arma', justificacion: 'Cinco' });
});

describe('the maintenance', () => {
  const ARMA = { _id: 'a1', clase: 'revolver', marca: 'Llama', serie: 'L1', lugar: 'TORRE' };
  // Drops files on one of the zones, counted from 0. A plain event has no dataTransfer, so one is
  // attached, and the type of each file follows from its name.
  const drop = (zone: number, ...names: string[]): void => {
    const files = names.map((name) => new File(['x'], name, { type: name.endsWith('.pdf') ? 'application/pdf' : 'image/png' }));
    const event = Object.assign(new Event('drop'), { dataTransfer: { files } });
    document.querySelectorAll('mv-file-zone button')[zone]!.dispatchEvent(event);
  };

  // One answer brings the acta's address, the other is empty. Both count as saved, but only the
  // first has something to open.
  it.each([
    [
      { item: { acta_url: 'https://archivos.example/m.pdf' } },
      [['https://archivos.example/m.pdf']],
      'Mantenimiento guardado. Abriendo acta…',
    ],
    [null, [], 'Mantenimiento guardado.'],
  ])('goes with every photo that is on its way, and not without one of them; answered with %j', async (body, shown, detail) => {
    // Stands in for the browser tab. Its document is real, so the dialog can write to it, while
    // the spies record where it is sent and whether it is closed.
    const tab = { document: document.implementation.createHTMLDocument(), location: { replace: vi.fn() }, close: vi.fn(), closed: false };
    const opened = vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window);
    // Registered as a finishing step so that window.open is restored even when an expectation
    // fails midway.
    onTestFinished(() => opened.mockRestore());
    const { told, waiting, answer, press, pick, ready } = open(MantenimientoFormDialog, { arma: ARMA });
    await ready;
    await press('Guardar y generar acta');
    // With data missing, no tab may be opened. Splicing empties the list, so later checks see only
    // newer messages.
    expect([told.splice(0), opened.mock.calls.length]).toEqual([['Faltan datos: Estado del arma y quién lo realizó son obligatorios.'], 0]);
    await press('Selecciona el estado');
    await press('Requiere ajuste');
    await pick('/employees', JEFE);

    // The PDF is refused at once; the two pictures are uploaded.
    drop(1, 'cañón.png', 'acta.pdf', 'corredera.png');
    // Pressed while the uploads are still under way, so the save has to wait for them.
    await press('Guardar y generar acta');
    // Exactly one upload is waiting here and again at the next answer, so the pictures go one
    // after the other: the first fails, the second arrives.
    await answer('/armamento/mantenimiento', 500, 'POST');
    await answer('/armamento/mantenimiento', { url: '/corredera' }, 'POST');
    // The failed photo stops the save; at the next press the person knows.
    expect([waiting('/arma-mantenimientos', 'POST').length, tab.close.mock.calls.length]).toEqual([0, 1]);
    expect(told.splice(0)).toEqual(['Formato no válido: Solo PNG/JPG/WEBP.', 'No se pudo subir: cañón.png']);

    await press('Guardar y generar acta');
    const sent = await answer('/arma-mantenimientos', body, 'POST');
    // Only the picture that arrived goes along, and the rounds left blank are sent as null, not 0.
    expect(sent).toMatchObject({
      estado_arma: 'Requiere ajuste',
      lugar: 'TORRE',
      municion_cantidad: null,
      partes_imagenes: [{ parte: '', url: '/corredera' }],
    });
    // With an address the tab goes there; with the empty answer it is sent nowhere, yet the
    // success is still told.
    expect([tab.location.replace.mock.calls, told]).toEqual([shown, [`Registrado: ${detail}`]]);
  });

  it('is recorded once, also when the first answer got lost', async () => {
    const tab = { document: document.implementation.createHTMLDocument(), location: { replace: vi.fn() }, close: vi.fn(), closed: false };
    const opened = vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window);
    onTestFinished(() => opened.mockRestore());
    const { told, waiting, answer, press, pick, ready } = open(MantenimientoFormDialog, { arma: ARMA });
    await ready;
    await press('Selecciona el estado');
    await press('Requiere ajuste');
    await pick('/employees', JEFE);
    await press('Guardar y generar acta');
    // Whether the record was stored is unknown after this timeout, so the next press must look
    // before it sends.
    const sent = (await answer('/arma-mantenimientos', 504, 'POST')) as object;
    await press('Guardar y generar acta');
    // Both records have the same content; only the date tells them apart. m0 is from an earlier
    // day, m1 has the date that was just sent.
    const items = [
      { ...sent, _id: 'm0', fecha: '2026-01-01T12:00:00.000Z' },
      { ...sent, _id: 'm1', acta_url: 'https://archivos.example/m1.pdf' },
    ];
    // The history is read twice in a row, each read waiting for the one before.
    await answer('/arma/a1', { items });
    await answer('/arma/a1', { items });
    expect(waiting('/arma-mantenimientos', 'POST')).toEqual([]);
    // The acta that opens is that of m1, so the older record was not mistaken for the one just
    // sent.
    expect([tab.location.replace.mock.calls, told.at(-1)]).toEqual([
      [['https://archivos.example/m1.pdf']],
      'Registrado: Mantenimiento guardado. Abriendo acta…',
    ]);
  });

  it('shows the history of the weapon that is open, and tells a failure from none', async () => {
    const { set, answer, text, ready } = open(MantenimientoHistorialDialog, { arma: ARMA });
    await ready;
    await answer('/arma/a1', 500);
    // An error has to offer a retry and must not pass for an empty history.
    expect([text().includes('Reintentar'), text().includes('Sin mantenimientos')]).toEqual([true, false]);
    await set({ visible: false });
    await set({ arma: { ...ARMA, _id: 'a2' }, visible: true });
    // The request goes to a2, the weapon open now. The site comes as a bare id without a name.
    await answer('/arma/a2', {
      items: [{ _id: 'm1', fecha: '2026-03-01T12:00:00Z', municion_cantidad: 0, un_id: 'u1', realizado_por_firma_url: '/f' }],
    });
    expect(text()).toContain('01 mar 2026');
    // Zero rounds is a recorded value and is shown, not treated as missing.
    expect(text()).toContain('Munición: 0');
    expect(text()).toContain('Firma de quien lo realizó');
    // Without a name for the site its line is left out rather than showing the id.
    expect(text()).not.toContain('UN:');
  });
});
