/*
 * Drives the absences page through its rendered text and its HTTP calls, with the test playing the
 * backend. open() mounts the page and answers its first reads with two rows, a granted leave and a
 * vacation still asked for; answer() serves later reads of the list and hands back the query they
 * were sent with. The tests press, write and settle in the order a person would, then check which
 * requests wait, what they carry and what the page says. Several change the record between two
 * reads, as a colleague would, to pin that a decision rests on the latest one.
 */
import { OpenPage } from '../../../testing/open-page';
import { AusenciasPage } from './ausencias-page';

/**
 * 01:00 UTC on 15 April is 20:00 on 14 April in Colombia, five hours behind, so the tests expect
 * this leave on the 14th. A day cut straight from the string would read 15.
 */
const PERMISO = {
  _id: 'a1',
  fuente: 'ausencia',
  tipo: 'permiso',
  subtipo: 'cita_medica',
  estado: 'aprobada',
  origen: 'master',
  dias: 1,
  empleado_nombre: 'ANA RÍOS',
  empleado_cedula: '1234567',
  cargo: 'GUARDA',
  centro_costo: 'Cali',
  remunerada: false,
  fecha_inicio: '2025-04-15T01:00:00.000Z',
  fecha_fin: '2025-04-15T01:00:00.000Z',
  fecha_solicitud: '2025-04-10T15:00:00.000Z',
};
/**
 * Second row of the list, so its detail button has index 1. It has neither dates nor days, and its
 * pay is null, undecided, which differs from false. The cost centre differs from that of PERMISO,
 * so narrowing to either one leaves a single row.
 */
const PEDIDA = {
  ...PERMISO,
  _id: 'v1',
  tipo: 'vacaciones',
  subtipo: null,
  estado: 'pendiente',
  origen: 'portal',
  remunerada: null,
  fecha_inicio: null,
  fecha_fin: null,
  dias: 0,
  centro_costo: 'Pasto',
};

/**
 * Without an argument the page opens with the right to write, which the tests that register, edit
 * or approve lean on.
 */
function open(permissions?: string[]) {
  const page = new OpenPage(AusenciasPage, { permissions });
  answer(page, [PERMISO, PEDIDA]);
  return page;
}
/**
 * An array gives the rows, a number the status of a failed read. The counts are served with
 * answerAll because their number varies: a save refreshes them, while a filter asks for the list
 * alone.
 */
function answer(page: OpenPage<AusenciasPage>, items: object[] | number): unknown {
  page.answerAll('GET', '/ausencias/solicitudes-count', () => ({ count: 1 }));
  return page.answer('GET', '/ausencias', typeof items === 'number' ? items : { items });
}
/** From a select of the open dialog. */
async function choose(page: OpenPage<AusenciasPage>, field: string, option: string): Promise<void> {
  // The label leads to its control through htmlFor, and the options are looked up in the whole
  // document after the select has opened, hence the settle between the two clicks. A field or
  // option that isn't found is skipped silently; the assertions that follow have to catch it.
  const label = [...document.querySelectorAll<HTMLLabelElement>('.p-dialog label')].find((one) => one.textContent.trim() === field);
  document.getElementById(label?.htmlFor ?? '')?.click();
  await page.settle();
  [...document.querySelectorAll<HTMLElement>('[role=option]')].find((one) => one.textContent.trim() === option)?.click();
  await page.settle();
}

it('lists absences, narrows them by cost centre without a request, and by the other filters with one', async () => {
  const page = open(['ausencias.read']);
  expect(page.texts('tbody tr')[0]).toBe(
    'Ana Ríos1.234.567GuardaCali Permiso Cita médica14 abr 2025 → 14 abr 20251AprobadaZoduva10 abr 2025',
  );
  expect(page.text()).not.toContain('Nueva ausencia');
  // Pasto is the centre of PEDIDA alone, so one of the two loaded rows stays. Nothing may wait at
  // the backend, as this filter works on rows already here.
  await page.press('Centro de costo');
  await page.press('Pasto');
  expect(page.texts('tbody tr')).toHaveLength(1);
  expect(page.waiting('GET', '/ausencias')).toEqual([]);

  // The spaces around the name must be gone from the query, and the day travels as noon in
  // Colombia, 17:00 UTC.
  await page.write('Nombre o cédula…', ' ana ');
  await page.write('Desde', '14/04/2025');
  // The answer holds a row from Cali while Pasto is still in force, so the backend's rows are
  // narrowed to none and the page blames the filters.
  expect(answer(page, [PERMISO])).toBe('desde=2025-04-14T17:00:00.000Z&search=ana');
  expect(page.text()).toContain('No hay ausencias para los filtros aplicados.');
  // Clearing has to drop the cost centre as well: the query is empty and the row from Cali shows
  // again.
  await page.press('Limpiar filtros');
  expect(answer(page, [PERMISO])).toBe('');
  expect(page.texts('tbody tr')).toHaveLength(1);
});

it('shows only requests among the requests, and no failure as an empty list', async () => {
  const page = open();
  await page.press('Solicitudes 1');
  // Checked before the answer arrives: the rows of the first tab must not pass for requests in the
  // meantime.
  expect(page.texts('tbody tr')).toEqual([]);
  // After a failure the page offers to try again; the text for an empty list would claim that
  // nobody has asked for anything.
  expect(answer(page, 500)).toBe('origen=portal&estado=pendiente');
  expect(page.text()).toContain('Reintentar');
  expect(page.text()).not.toContain('No hay solicitudes');
});

it('approves vacations with the days chosen here, and says when they were in the planner already', async () => {
  const page = open();
  // Index 1 is the vacation; pressing by title would leave open which row is meant.
  document.querySelectorAll<HTMLElement>('[title="Ver detalle"]')[1]?.click();
  await page.settle();
  page.answer('GET', '/ausencias/v1', { item: PEDIDA });
  await page.settle();
  // Pressed with both dates missing, so nothing is sent and the first message of the list below
  // appears.
  await page.press('Aprobar');
  // The list has a field of that name, too.
  const desde = [...document.querySelectorAll('.p-dialog label')].find(({ textContent }) => textContent.includes('Desde'));
  const field = document.getElementById((desde as HTMLLabelElement).htmlFor) as HTMLInputElement;
  field.value = '14/04/2025';
  field.dispatchEvent(new Event('input'));
  await page.settle();
  await page.write('Hasta (último día)', '19/04/2025');
  await page.press('Aprobar');
  // Approving reads the record once more before it posts. The same record comes back, so the
  // approval goes ahead with the typed days.
  page.answer('GET', '/ausencias/v1', { item: PEDIDA });
  expect(page.answer('POST', '/ausencias/v1/aprobar', { enlazada: true })).toEqual({
    fecha_inicio: '2025-04-14T17:00:00.000Z',
    fecha_fin: '2025-04-19T17:00:00.000Z',
  });
  // The first message belongs to the attempt without dates, the second to the answer with
  // enlazada: true. Their order follows the two presses.
  expect(page.told).toEqual([
    'Faltan las fechas: Indica desde y hasta cuándo van las vacaciones.',
    'Aprobada: Ya estaba cargada en el Planificador: se enlazó y no se descontó de nuevo.',
  ]);
});

it('says why an absence that a colleague annulled can’t be saved, and reads the list again', async () => {
  const page = open();
  await page.press('Ver detalle');
  page.answer('GET', '/ausencias/a1', { item: PERMISO });
  await page.settle();
  await page.press('Editar');
  await page.press('Guardar');
  // Saving reads the record first, then sends the change. The 409 refuses it, and the page must
  // fetch the list again, or the row would go on showing the old state.
  page.answer('GET', '/ausencias/a1', { item: PERMISO });
  page.answer('PUT', '/ausencias/a1', 409);
  await page.settle();
  answer(page, [{ ...PERMISO, estado: 'anulada' }]);
  await page.settle();
  expect(page.texts('tbody tr')[0]).toContain('Anulada');
});

it('keeps a typed observation while the record is corrected, and reads it again afterwards', async () => {
  const page = open();
  await page.press('Ver detalle');
  page.answer('GET', '/ausencias/a1', { item: PERMISO });
  await page.settle();
  // Left unsent on purpose: opening the form closes the detail, and the text has to outlive that.
  await page.write('Agregar una observación…', 'Llamar al puesto');
  await page.press('Editar');
  await page.write('Justificación / descripción', 'Cita a las ocho');
  await page.press('Guardar');
  // Between opening the form and saving, somebody set the pay to true. The form didn't touch that
  // field, so the PUT must carry true and not the false it was opened with.
  page.answer('GET', '/ausencias/a1', { item: { ...PERMISO, remunerada: true } });
  // What somebody else decided meanwhile stays.
  expect(page.answer('PUT', '/ausencias/a1', {})).toMatchObject({ descripcion: 'Cita a las ocho', remunerada: true });
  await page.settle();
  answer(page, [PERMISO]);

  // After the save the record is fetched again instead of reusing what the dialog had read, which
  // would lack the new description.
  await page.press('Ver detalle');
  page.answer('GET', '/ausencias/a1', { item: { ...PERMISO, descripcion: 'Cita a las ocho' } });
  await page.settle();
  expect(page.text()).toContain('Cita a las ocho');
  await page.press('Guardar observación');
  expect(page.answer('POST', '/ausencias/a1/observaciones', {})).toEqual({ texto: 'Llamar al puesto', adjuntos: [] });
});

it('stores an observation that was written and not sent before the absence is annulled', async () => {
  const page = open();
  await page.press('Ver detalle');
  page.answer('GET', '/ausencias/a1', { item: PERMISO });
  await page.settle();
  await page.write('Agregar una observación…', 'Llamó la hermana');
  // The first press asks for the reason, the second confirms it.
  await page.press('Anular');
  await page.write('Escribe el motivo…', 'Vino a trabajar');
  await page.press('Anular');
  // Two facts at one moment: the observation is on its way, and the annulment hasn't been sent. It
  // follows once the observation has been stored, so a failed note can't be lost behind a
  // decision.
  expect([page.answer('POST', '/ausencias/a1/observaciones', {}), page.waiting('POST', '/ausencias/a1/anular')]).toEqual([
    { texto: 'Llamó la hermana', adjuntos: [] },
    [],
  ]);
  await page.settle();
  expect(page.answer('POST', '/ausencias/a1/anular', {})).toEqual({ motivo: 'Vino a trabajar' });
});

it('shows what a colleague decided meanwhile, and offers nothing that no longer goes', async () => {
  const page = open();
  await page.press('Ver detalle');
  page.answer('GET', '/ausencias/a1', { item: PERMISO });
  await page.settle();
  await page.press('Cerrar');
  await page.press('Ver detalle');
  // Nothing was saved and the list wasn't read again since the first opening, so the record
  // already read serves for the second one.
  expect(page.waiting('GET', '/ausencias/a1')).toEqual([]);

  await page.press('Anular');
  await page.write('Escribe el motivo…', 'Se aplazó');
  await page.press('Anular');
  // The refusal makes the dialog read the record again; that now says anulada, and the button to
  // annul has to go.
  page.answer('POST', '/ausencias/a1/anular', 409);
  page.answer('GET', '/ausencias/a1', { item: { ...PERMISO, estado: 'anulada' } });
  await page.settle();
  expect(page.texts('.p-dialog button')).not.toContain('Anular');
  answer(page, [{ ...PERMISO, estado: 'anulada' }]);

  await page.press('Cerrar');
  await page.press('Aplicar');
  // The list brings the absence back as approved. The dialog must then drop the annulled record it
  // kept and read anew, so that annulling is offered again.
  answer(page, [PERMISO]);
  await page.press('Ver detalle');
  page.answer('GET', '/ausencias/a1', { item: PERMISO });
  await page.settle();
  expect(page.texts('.p-dialog button')).toContain('Anular');
});

it('an absence is registered once, also when the first answer got lost', async () => {
  const page = open();
  await page.press('Nueva ausencia');
  await page.write('Empleado', 'ana');
  page.answerAll('GET', '/employees', () => ({ items: [{ _id: 'e1', nombres: 'Ana', apellidos: 'Ríos', cedula: '1234567' }] }));
  await page.settle();
  document.querySelector<HTMLElement>('[role=option]')?.click();
  await page.settle();
  await choose(page, 'Tipo', 'Sanción');
  await page.write('Fecha inicio', '14/04/2025');
  await page.write('Fecha fin', '15/04/2025');
  await page.press('Registrar');
  // The 502 leaves open whether the absence was stored. The body sent is kept to build the row
  // that the backend would hold if it was.
  const sent = page.answer('POST', '/ausencias', 502) as object;
  answer(page, [PERMISO]);
  await page.settle();
  await page.press('Registrar');
  // On the second try the page first looks for the absence in the list. It finds a row equal to
  // what it sent, so it reports success without a second POST, which would have stored a
  // duplicate.
  page.answer('GET', '/ausencias', { items: [{ ...PERMISO, ...sent, estado: 'aprobada' }] });
  await page.settle();
  expect([page.waiting('POST', '/ausencias'), page.told.at(-1)]).toEqual([[], 'Listo: Ausencia registrada.']);
});

it('a leave is paid where its subtype says so, and a flag that nobody touched stays as it is stored', async () => {
  const page = open();
  await page.press('Nueva ausencia');
  const paid = (): boolean | undefined => document.querySelector<HTMLInputElement>('#ausencia-remunerada')?.checked;
  const seen: (boolean | undefined)[] = [];
  // One pair a step, each building on the one before, with the flag noted after it. Choosing a
  // type resets the flag to false, as Permiso shows after the paid Luto; the subtype then decides.
  for (const [field, option] of [
    ['Tipo', 'Licencia'],
    ['Subtipo', 'Maternidad'],
    ['Subtipo', 'Matrimonio'],
    ['Subtipo', 'No remunerada'],
    ['Subtipo', 'Luto (Ley 1280)'],
    ['Tipo', 'Permiso'],
    ['Subtipo', 'Remunerado'],
  ] as const) {
    await choose(page, field, option);
    seen.push(paid());
  }
  expect(seen).toEqual([false, true, true, false, true, false, true]);
  await page.press('Cancelar');

  // As the portal sends it: without a word on the pay.
  const pedida = { ...PERMISO, tipo: 'licencia', subtipo: 'maternidad', remunerada: null };
  await page.press('Ver detalle');
  page.answer('GET', '/ausencias/a1', { item: pedida });
  await page.settle();
  await page.press('Editar');
  await page.write('Justificación / descripción', 'Desde el lunes');
  await page.press('Guardar');
  page.answer('GET', '/ausencias/a1', { item: pedida });
  // Picking Maternidad by hand ticks the flag, as seen above, but here the subtype was only
  // loaded. The stored null must go back as null, since false would record a decision that nobody
  // took.
  expect(page.answer('PUT', '/ausencias/a1', {})).toMatchObject({ descripcion: 'Desde el lunes', remunerada: null });
});

it('an emptied search shows everybody again, and a planned vacation says what the list says by now', async () => {
  const page = open();
  await page.write('Nombre o cédula…', 'ana');
  const buscar = document.querySelector<HTMLInputElement>('input[type=search]');
  // With text in the field the search event sends nothing by itself. Once the field is empty, the
  // same event asks for the full list, with an empty query.
  buscar?.dispatchEvent(new Event('search'));
  await page.settle();
  expect(page.waiting('GET', '/ausencias')).toEqual([]);
  await page.write('Nombre o cédula…', '');
  buscar?.dispatchEvent(new Event('search'));
  // For a row whose fuente is vacacion the dialog shows the state from the list, with no record
  // served here. After the list is read again, the tag has to change with it.
  const plan = { ...PEDIDA, fuente: 'vacacion', estado: 'aprobada' };
  expect(answer(page, [plan])).toBe('');
  await page.press('Ver detalle');
  expect(page.texts('.p-dialog p-tag, .p-dialog mv-state-tag')).toContain('Aprobada');
  await page.press('Cerrar');
  await page.press('Aplicar');
  answer(page, [{ ...plan, estado: 'anulada' }]);
  await page.press('Ver detalle');
  expect(page.texts('.p-dialog p-tag, .p-dialog mv-state-tag')).toContain('Anulada');
});

it('approves only the days that stand on the screen, and days that nobody touched follow the record', async () => {
  const page = open();
  const dias = (desde: string, hasta: string) => ({ fecha_inicio: `${desde}T17:00:00.000Z`, fecha_fin: `${hasta}T17:00:00.000Z` });
  // The dialog opens with 14 to 15 April, and the read before approval brings 5 to 24 May.
  // Approving now would grant days that nobody on this side has seen, so no POST may go out.
  const pedida = { ...PEDIDA, ...dias('2025-04-14', '2025-04-15') };
  document.querySelectorAll<HTMLElement>('[title="Ver detalle"]')[1]?.click();
  await page.settle();
  page.answer('GET', '/ausencias/v1', { item: pedida });
  await page.settle();
  await page.press('Aprobar');
  const cambiada = { ...PEDIDA, ...dias('2025-05-05', '2025-05-24') };
  page.answer('GET', '/ausencias/v1', { item: cambiada });
  await page.settle();
  expect([page.waiting('POST', '/ausencias/v1/aprobar'), page.told]).toEqual([
    [],
    ['La ausencia cambió mientras la revisabas: Mira cómo quedó antes de aprobarla.'],
  ]);
  expect(page.text()).toContain('05 may 2025 → 24 may 2025');
  answer(page, [PERMISO, cambiada]);
  // The second press finds the record as shown, so it goes through. The date fields were never
  // edited and must have moved to May with the record.
  await page.press('Aprobar');
  page.answer('GET', '/ausencias/v1', { item: cambiada });
  expect(page.answer('POST', '/ausencias/v1/aprobar', {})).toEqual(dias('2025-05-05', '2025-05-24'));
});

it('an observation that is being stored is stored once, and the decision waits for it', async () => {
  const page = open();
  await page.press('Ver detalle');
  page.answer('GET', '/ausencias/a1', { item: PERMISO });
  await page.settle();
  await page.write('Agregar una observación…', 'Llamó la hermana');
  await page.press('Guardar observación');
  // Taking the request out of the queue without answering it keeps the observation in flight. The
  // empty list further down therefore means that no second one was sent, and the annulment waits
  // until the flush.
  const [obs] = page.waiting('POST', '/ausencias/a1/observaciones');
  await page.press('Anular');
  await page.write('Escribe el motivo…', 'Vino a trabajar');
  await page.press('Anular');
  expect([page.waiting('POST', '/ausencias/a1/observaciones'), page.waiting('POST', '/ausencias/a1/anular')]).toEqual([[], []]);
  obs?.flush({});
  await page.settle();
  expect(page.waiting('POST', '/ausencias/a1/observaciones')).toEqual([]);
  expect(page.answer('POST', '/ausencias/a1/anular', {})).toEqual({ motivo: 'Vino a trabajar' });
});
