/*
 * Drives the whole page of shifts through its texts, buttons and requests, with the backend's
 * answers given by hand. The open helper answers the four requests of the first screen, and each
 * test goes on from there. A request stays pending until the test answers it, which is how the
 * tests look at the time between a press and its answer. What the person was told is read from
 * page.told, as title and detail joined by a colon.
 */
import { TestBed } from '@angular/core/testing';
import { todayInColombia } from '@core/days/colombia';
import { OpenPage } from '../../../testing/open-page';
import { ProgramacionPage } from './programacion-page';

/**
 * The id is the name in lower case, so the tests can tell from a request body which button was
 * pressed. Fields in more replace the defaults or add to them.
 */
const propuesta = (nombre: string, more = {}) => ({
  employee_id: nombre.toLowerCase(),
  nombre,
  tipo: 'titular',
  texto: 'descansa',
  ...more,
});
const turno = (_id: string, propuestas: object[]) => ({
  _id,
  puesto: `Puesto ${_id}`,
  dia: 'Jueves',
  fecha: '2026-12-24',
  turno: 'D',
  horario: '06:00 a 18:00',
  motivo: 'Vacaciones de Luz',
  propuestas,
});
/**
 * One shift with a plain proposal and one that is marked reves and needs a motive; the other shift
 * has a plain one. So two buttons on the page assign directly.
 */
const UNO = turno('1', [propuesta('Ana'), propuesta('Rey', { modo: 'reves' })]);
const DOS = turno('2', [propuesta('Eva')]);
const lista = (...items: object[]) => ({ hasta: '2026-12-30', total: items.length, hoy: 0, novedades: 1, items });

/**
 * Leaving permissions out passes undefined on to OpenPage. The order is fixed: all four answers
 * come before settle, and asked keeps the query of the list of gaps.
 */
async function open(permissions?: string[]) {
  const page = new OpenPage(ProgramacionPage, { permissions });
  page.answer('GET', '/programacion/catalogos', {});
  page.answer('GET', '/programacion/puestos', { items: [{ un_id: 'p', nombre: 'Norte' }] });
  page.answer('GET', '/programacion/advertencias', { rojas: 3, amarillas: 0, items: [] });
  const asked = page.answer('GET', '/programacion/cubrir', lista(UNO, DOS));
  await page.settle();
  // Counts direct assignments only. The label of a proposal that needs a motive starts with
  // "Asignar con motivo", so it doesn't match, and the first list gives two entries.
  const disabled = (): boolean[] =>
    Array.from(
      document.querySelectorAll<HTMLButtonElement>('li button[aria-label^="Asignar a "]:not([aria-label*=escogida])'),
      (one) => one.disabled,
    );
  // A number answers with that status, an object with that body; what comes back is the body that
  // the page sent.
  const assign = (id: string, answer: object | number): unknown => page.answer('POST', `/programacion/turnos/${id}/asignar`, answer);
  return { page, asked, disabled, assign };
}

describe('ProgramacionPage', () => {
  beforeEach(() => TestBed.configureTestingModule({ imports: [ProgramacionPage] }).compileComponents());

  it('asks for gaps from today on, and keeps the end that the backend chose', async () => {
    const { page, asked } = await open();
    // No hasta in the query: the end of the window is left to the backend, whose answer here says
    // 2026-12-30.
    expect(asked).toBe(`desde=${todayInColombia()}`);
    expect(page.texts('[role=tab]')).toEqual([
      ...['Cubrir 2', 'Mes', 'Puestos', 'Personas', 'Control de horario', 'Advertencias 3', 'Costo del mes', 'Configuración'],
    ]);
    await page.write('Del', '01/12/2026');
    // The new start goes out together with the end from the former answer. The 500 then shows that
    // a failed read also takes the old gaps off the screen.
    expect(page.answer('GET', '/programacion/cubrir', 500)).toBe('desde=2026-12-01&hasta=2026-12-30');
    // Nothing of the former days is left to press.
    expect(page.text()).toContain('No fue posible cargar los turnos por cubrir.');
    expect(page.text()).not.toContain('Puesto 1');
  });

  it('looks for nothing while its first day is emptied, and up to the usual one once the last is', async () => {
    const { page } = await open();
    await page.write('Del', '');
    // Without a first day no request may wait, not even one with an empty desde.
    expect(page.waiting('GET', '/programacion/cubrir')).toEqual([]);
    await page.write('al', '');
    // With the last day emptied as well, the page asks again, from today and without an end,
    // although the first field was left empty.
    expect(page.answer('GET', '/programacion/cubrir', lista())).toBe(`desde=${todayInColombia()}`);
    await page.write('al', '31/12/2026');
    expect(page.answer('GET', '/programacion/cubrir', lista())).toBe(`desde=${todayInColombia()}&hasta=2026-12-31`);
  });

  it('shows a gap for which the backend proposes nobody', async () => {
    const { page } = await open();
    await page.write('Del', '01/12/2026');
    // This item has no propuestas at all. The template in the service's cubrir names that list, so
    // the row can be drawn without it in the answer.
    page.answer('GET', '/programacion/cubrir', { items: [{ _id: '3', puesto: 'Puesto 3', turno: 'D' }] });
    expect(page.text()).toContain('Puesto 3');
  });

  it('assigns one shift at a time, until the new list is here and the hand has seen it', async () => {
    const { page, disabled, assign } = await open();
    await page.press('Asignar a Ana');
    // The request for the first shift is still open, and the button of the other shift is blocked
    // too. The press that follows must therefore send nothing.
    expect(disabled()).toEqual([true, true]);
    await page.press('Asignar a Eva');
    expect(page.waiting('POST', '/programacion/turnos/2/asignar')).toEqual([]);
    expect(assign('1', {})).toEqual({ employee_id: 'ana' });
    expect(page.told).toEqual(['Turno cubierto: ']);
    // The assignment has succeeded, but the list on the screen is still the old one, so the
    // buttons stay blocked until the next answer to cubrir.
    expect(disabled()).toEqual([true, true]);
    page.answer('GET', '/programacion/cubrir', lista(DOS));
    // The second press of an impatient hand, where now another shift stands.
    await page.press('Asignar a Eva');
    expect(page.waiting('POST', '/programacion/turnos/2/asignar')).toEqual([]);
    // The same press as before, now on a list that has been seen: this one does send its request.
    await page.press('Asignar a Eva');
    expect(assign('2', {})).toEqual({ employee_id: 'eva' });
  });

  it('asks for a motive where somebody would come off the night', async () => {
    const { page } = await open();
    await page.press('Asignar con motivo a Rey');
    expect(page.text()).toContain('Esta persona saldría de un turno de noche');
    const confirm = (): HTMLButtonElement | undefined =>
      [...document.querySelectorAll('button')].find((one) => one.textContent.includes('de todas formas'));
    // Four letters padded with spaces to eight characters: the confirming button stays disabled.
    await page.write('Motivo y quién lo autoriza', '  abcd  ');
    expect(confirm()?.disabled).toBe(true);
    await page.write('Motivo y quién lo autoriza', ' Autoriza Diana ');
    await page.press('Asignar de todas formas');
    // The motive travels exactly as typed, outer spaces included, and forzar goes with it. The 500
    // leaves the dialog open, so the next press works without typing the motive again.
    expect(page.answer('POST', '/programacion/turnos/1/asignar', 500)).toEqual({
      employee_id: 'rey',
      forzar: true,
      motivo: ' Autoriza Diana ',
    });
    expect(page.told).toEqual(['Error: No se pudo asignar']);
    await page.press('Asignar de todas formas');
    page.answer('POST', '/programacion/turnos/1/asignar', {});
    expect(page.told.at(-1)).toBe('Turno cubierto: Quedó registrado el motivo.');
  });

  // Each row holds the body of the 409, a text that must be on the screen, and the messages told.
  // The status is the same in both; the flag reves decides between a dialog that asks for a motive
  // and an error followed by a new list.
  it.each([
    [{ reves: true, detail: 'Ana sale a las 6.' }, 'Ana sale a las 6.', []],
    [{ detail: 'Ya lo cubre Luz.' }, 'Puesto 2', ['Error: Ya lo cubre Luz.']],
  ])('a conflict %o asks for the motive only when it is about the night', async (body, shown, told) => {
    const { page } = await open();
    await page.press('Asignar a Ana');
    // Flushed directly, because this answer needs a body and a status together.
    page.waiting('POST', '/programacion/turnos/1/asignar')[0]?.flush(body, { status: 409, statusText: 'conflict' });
    await page.settle();
    // Who was too late sees how it stands.
    if (told.length) page.answer('GET', '/programacion/cubrir', lista(DOS));
    expect(page.text()).toContain(shown);
    expect(page.told).toEqual(told);
    // The row without a message is the one with the question, so it expects one dialog and the
    // other none.
    expect(document.querySelectorAll('[role=dialog]')).toHaveLength(told.length ? 0 : 1);
  });

  it('asks nobody for a motive who is writing elsewhere by then', async () => {
    const { page } = await open();
    await page.press('Asignar a Ana');
    const [late] = page.waiting('POST', '/programacion/turnos/1/asignar');
    // Emptying the date while the assignment is pending stands for somebody who has gone on to
    // type. A dialog opened now would take the keyboard from that field.
    await page.write('Del', '');
    late?.flush({ reves: true, detail: 'Ana sale a las 6.' }, { status: 409, statusText: 'conflict' });
    await page.settle();
    expect([document.querySelector('[role=dialog]'), page.told]).toEqual([null, [expect.stringMatching(/^El turno sigue por cubrir/)]]);
  });

  it('whoever has left the page learns that the shift is still open', async () => {
    const { page } = await open();
    await page.press('Asignar a Ana');
    const [late] = page.waiting('POST', '/programacion/turnos/1/asignar');
    // The page is gone before the conflict arrives, so its outcome can reach the person only as a
    // message.
    page.fixture.destroy();
    late?.flush({ reves: true, detail: 'Ana sale a las 6.' }, { status: 409, statusText: 'conflict' });
    // With the list out of sight, the message has to identify the shift itself: 2026-12-24 becomes
    // 24/12 and D becomes Día.
    expect(page.told).toEqual(['El turno sigue por cubrir: Puesto 1, 24/12, Día. Ana sale a las 6.']);
  });

  it('a click on the open tab leaves the post’s month, a swipe that begins there doesn’t', async () => {
    const { page } = await open();
    const mes = document.querySelectorAll<HTMLElement>('[role=tab]')[1]!;
    // Only the start of a press. Without a click after it, this is what a swipe beginning on the
    // tab looks like to the page.
    const touch = (): boolean => mes.dispatchEvent(new Event('pointerdown'));
    const total = { turnos: 2, cubiertos: 1, sin_cubrir: 1, novedades: 0 };
    const general = { nombre_mes: 'diciembre', estado: 'borrador', totales: total, items: [{ un_id: 'p', puesto: 'Norte', ...total }] };
    // The press starts while the first tab is open, so this click merely opens the month and the
    // overview is asked for once.
    touch();
    mes.click();
    await page.settle();
    page.answer('GET', '/programacion/general', general);
    await page.press('Norte');
    page.answer('GET', '/programacion/mes/p', { puesto: { id: 'p', nombre: 'Norte' }, dias: [], filas: [] });
    touch();
    await page.settle();
    // The post's month is open and its tab has been touched but not clicked: nothing is read
    // again.
    expect(page.waiting('GET', '/programacion/general')).toEqual([]);
    // Now the tab was already open when the press began, so the click goes back to the overview
    // and asks for it anew.
    mes.click();
    await page.settle();
    expect(page.waiting('GET', '/programacion/general')).toHaveLength(1);
  });

  it('saving a crew says what it leaves out', async () => {
    const { page } = await open();
    document.querySelectorAll<HTMLElement>('[role=tab]')[2]?.click();
    await page.settle();
    page.answerAll('GET', '/programacion/puestos', () => ({ items: [{ un_id: 'p', nombre: 'Norte' }] }));
    await page.press('Norte');
    const puesto = { puesto: { nombre: 'Norte' }, config: { patron: '2-2-2' }, valido: true, personas: [], ciclo: ['D', 'N', 'X'] };
    // The order of requests in one save: the post is read for comparison, the crew is written, and
    // the dialog reads the post again. Each answer needs a settle before the next request exists.
    const guardar = async (): Promise<void> => {
      await page.press('Guardar cuadrilla y programar');
      page.answer('GET', '/programacion/puestos/p', puesto);
      await page.settle();
      page.answer('PUT', '/programacion/puestos/p/cuadrilla', {});
      await page.settle();
      page.answer('GET', '/programacion/puestos/p', puesto);
      await page.settle();
    };
    page.answer('GET', '/programacion/puestos/p', puesto);
    await page.settle();
    // With nothing else changed, a save gives its success message and no warning.
    await guardar();
    expect(page.told).toEqual(['Cuadrilla guardada: ']);
    // Leaves two things undone: a changed box among the contracted terms, and a person picked in
    // the search but not added to the crew.
    document.querySelector<HTMLElement>('#puesto-festivos')?.click();
    document.querySelector<HTMLElement>('[placeholder="Agregar titular…"]')?.focus();
    await page.write('Agregar titular…', 'eva');
    page.answer('GET', '/employees', { items: [{ _id: 'eva', nombres: 'EVA', apellidos: 'GIL', cedula: '5' }] });
    await page.settle();
    await page.press('Eva Gil · 5');
    await guardar();
    // The first message belongs to the earlier save. The warning comes after the success and names
    // both leftovers, joined by a semicolon.
    expect(page.told.slice(1)).toEqual([
      'Cuadrilla guardada: ',
      'Quedó sin guardar: Falta lo contratado; el titular escogido, que no se agregó.',
    ]);
  });

  it('generates a month that exists only when the person is sure, and reads the plan again', async () => {
    const { page } = await open();
    await page.press('Generar el mes');
    page.waiting('POST', '/programacion/generar')[0]?.flush({ detail: 'Ya existe.' }, { status: 409, statusText: 'conflict' });
    await page.settle();
    const sure = page.answer('POST', '/programacion/generar', { puestos: 2, turnos: 10, cubiertos: 9, sin_cubrir: 1 });
    await page.settle();
    // The second request carries the confirmation; the first one got the 409 that led to the
    // question.
    expect(sure).toMatchObject({ confirmar: true });
    expect(page.told[0]).toContain('2 puesto(s): 9 de 10 turnos cubiertos; 1 por cubrir.');
    // A generated month changes the gaps, so the page must ask for them again; an answer without
    // items shows the empty text.
    page.answer('GET', '/programacion/cubrir', lista());
    expect(page.text()).toContain('No hay turnos por cubrir en esas fechas.');
  });

  it('asks nothing about a month once the person is on another page', async () => {
    const { page } = await open();
    await page.press('Generar el mes');
    const [late] = page.waiting('POST', '/programacion/generar');
    page.fixture.destroy();
    late?.flush({ detail: 'Ya existe.' }, { status: 409, statusText: 'conflict' });
    // The rejection passes through several promises before it becomes a message; moving the clock
    // a little lets them finish.
    await vi.advanceTimersByTimeAsync(10);
    // No second request and no question, but the refusal is still told with the backend's own
    // words.
    expect([page.waiting('POST', '/programacion/generar'), page.told]).toEqual([[], ['Error: Ya existe.']]);
  });

  it('publishes no month that isn’t on the screen', async () => {
    const { page } = await open();
    document.querySelectorAll<HTMLElement>('[role=tab]')[1]?.click();
    await page.settle();
    const mes = { nombre_mes: 'diciembre', estado: 'borrador', totales: {}, items: [], historial: [] };
    page.answer('GET', '/programacion/general', mes);
    expect(page.text()).toContain('Publicar el mes');
    // First a month that can be published is on the screen, then another one is chosen whose read
    // fails. The button must go with the old month, or it would act on one that nobody sees.
    await page.write('Mes', '2024-02');
    expect(page.answer('GET', '/programacion/general', 500)).toBe('periodo=2024-02');
    expect(page.text()).not.toContain('Publicar el mes');
    expect(page.text()).toContain('No fue posible cargar el mes.');
  });

  it('who only reads sees gaps and proposals, and nothing to press', async () => {
    const { page } = await open(['programacion.read']);
    expect(page.text()).toContain('Ana');
    // Six of the eight tabs: costs and configuration drop out without their permissions.
    expect(page.texts('[role=tab]')).toHaveLength(6);
    expect(page.texts('button').filter((text) => /Asignar|adicional|Generar/.test(text))).toEqual([]);
  });
});
