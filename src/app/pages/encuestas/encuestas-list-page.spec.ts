/*
 * Tests the survey page as its user meets it: they press buttons and write into fields by their
 * labels, then look at the text shown, the messages told and the requests sent. The test answers
 * every request itself, by method and path, so the order of the answers is part of what is tested.
 * Most cases concern saving over data that somebody else has changed meanwhile.
 */
import { Messages } from '@core/messages/messages';
import { OpenPage, PageSetting } from '../../../testing/open-page';
import { EncuestasListPage } from './encuestas-list-page';

const PATH = '/encuestas/programadas';
/**
 * With a single question, q1, the next identifier that the form gives is q2. The cases about added
 * questions count on that.
 */
const CALIDAD = { _id: 'd1', nombre: 'Calidad', version: 1, activa: true, preguntas: [{ id: 'q1', texto: 'Uno', tipo: 'texto' }] };
/**
 * Site and questionnaire are whole records here, as the list delivers them; what is saved carries
 * bare identifiers instead.
 */
const NORTE = {
  _id: 'p1',
  un_id: { _id: 'u1', nombre: 'PLAZA NORTE' },
  definicion_id: CALIDAD,
  frecuencia_meses: 3,
  activa: true,
  destinatario: { nombre: 'Ana', email: 'ana@norte.co' },
  token_actual: 'viejo',
  proximo_envio: '2026-01-05T05:00:00Z',
};

/**
 * Opens the page and answers its four first requests. A number in place of the schedules is an
 * error status, such as 500.
 */
function open(setting: PageSetting = {}, programadas: object | number = { items: [NORTE] }) {
  const page = new OpenPage(EncuestasListPage, setting);
  page.answer('GET', PATH, programadas);
  page.answer('GET', '/encuestas/respuestas', { items: [] });
  page.answer('GET', '/encuestas/definiciones', { items: [CALIDAD] });
  page.answer('GET', '/un', { items: [{ _id: 'u1', nombre: 'PLAZA NORTE' }] });
  return page;
}

// The clipboard is replaced by one that accepts whatever is written. It must be configurable, or
// the clean-up after each test could not delete it.
beforeEach(() => {
  Object.defineProperty(navigator, 'clipboard', { configurable: true, value: { writeText: () => Promise.resolve() } });
});
afterEach(() => Reflect.deleteProperty(navigator, 'clipboard'));

describe('EncuestasListPage', () => {
  // The first two figures count schedules and show a dash, since that list failed. The other two
  // come from the answers, which did arrive and are empty, so there 0 is a true figure.
  it('never says that there is nothing where a list could not be read', () => {
    const page = open({}, 500);
    expect(page.text()).not.toContain('Sin programaciones');
    expect(page.texts('mv-figure-card .tabular')).toEqual(['—', '—', '0', '0']);
    expect(page.told).toEqual(['Error: No fue posible cargar programaciones.']);
  });

  // Both answers bring the same schedule, p1, and promise 812. The text must set that total
  // against the one row that is really there.
  it('says how many there are where not all of them came', async () => {
    const page = new OpenPage(EncuestasListPage);
    page.answer('GET', PATH, { items: [NORTE], total: 812 });
    page.answer('GET', PATH, { items: [NORTE], total: 812 });
    await page.settle();
    expect(page.text()).toContain('812 programaciones · aquí, 1');
  });

  // The dialog is opened and an address written before the questionnaires arrive. Filling in the
  // questionnaire afterwards must not wipe out what was typed.
  it('begins a schedule with the questionnaire in use, also when that comes late', async () => {
    const page = new OpenPage(EncuestasListPage);
    await page.press('Programar encuesta');
    await page.write('Email', 'ana@norte.co');
    page.answer('GET', '/encuestas/definiciones', { items: [CALIDAD] });
    await page.settle();
    expect(page.texts('[role=dialog] mv-select-field')).toEqual(['Seleccionar UN…', 'Calidad']);
    expect(document.querySelector<HTMLInputElement>('input[type=email]')!.value).toBe('ana@norte.co');
  });

  // The first press fails the check for lack of an address and sends nothing. The second reads the
  // schedule again and then writes it.
  it('saves a schedule over what is stored by now', async () => {
    const page = open();
    await page.press('Acciones');
    await page.press('Editar');
    await page.write('Email', '');
    await page.press('Guardar cambios');
    await page.write('Email', 'eva@norte.co');
    await page.press('Guardar cambios');
    // Token and next date differ from what the form was opened with, and the user touched neither.
    // They must therefore reach the PUT as stored now, 'nuevo' and April, while the new address
    // comes from the form.
    const stored = { ...NORTE, token_actual: 'nuevo', proximo_envio: '2026-04-05T05:00:00Z' };
    page.answer('GET', PATH, { items: [stored] });
    expect(page.answer('PUT', `${PATH}/p1`, {})).toMatchObject({
      un_id: 'u1',
      definicion_id: 'd1',
      token_actual: 'nuevo',
      proximo_envio: '2026-04-05T05:00:00Z',
      destinatario: { nombre: 'Ana', email: 'eva@norte.co' },
    });
    // Exactly two messages: one for the refused press, one for the save.
    await page.settle();
    expect(page.told).toEqual(['Faltan datos: UN y email del destinatario son obligatorios.', 'Guardado: Programación guardada.']);
  });

  it('hands out the newest link', async () => {
    // Stands for the function that ends the waiting notice; it must be called once when the work
    // is done.
    const waiting = vi.fn();
    const page = open();
    Object.assign(page.fixture.debugElement.injector.get(Messages), { waiting: () => waiting });
    await page.press('Acciones');
    await page.press('Regenerar token');
    // The schedule is read again before the new token is asked for. Its token is still 'viejo', as
    // in the row, so the POST may go out.
    page.answer('GET', PATH, { items: [NORTE] });
    page.answer('POST', `${PATH}/p1/regenerate-token`, { token: 'nuevo' });
    await page.settle();
    expect(page.told).toEqual(['Token regenerado y URL copiada: https://encuestas.example.com/responder/nuevo']);
    expect(waiting).toHaveBeenCalledTimes(1);

    // A colleague has made a newer one meanwhile: neither does the old one go out, nor is theirs replaced.
    page.answer('GET', PATH, { items: [NORTE] });
    // Now the fresh reading shows a token other than the row's 'viejo', so no POST may follow and
    // the user is told instead.
    const suyo = { ...NORTE, token_actual: 'suyo' };
    await page.press('Acciones');
    await page.press('Regenerar token');
    page.answer('GET', PATH, { items: [suyo] });
    expect(page.waiting('POST', `${PATH}/p1/regenerate-token`)).toEqual([]);
    expect(page.told.at(-1)).toMatch(/^Otra persona ya generó/);
    // The list on screen gets 'viejo' once more. Copying must still read the schedule again and
    // hand out 'suyo'.
    page.answer('GET', PATH, { items: [NORTE] });
    await page.press('Acciones');
    await page.press('Copiar URL pública');
    page.answer('GET', PATH, { items: [suyo] });
    await page.settle();
    expect(page.told.at(-1)).toBe('URL copiada: https://encuestas.example.com/responder/suyo');
  });

  // On saving, the schedule is looked up by the name of its site, which the request has to carry
  // as its search.
  it('finds a schedule beyond the end of the list by its site', async () => {
    const page = open();
    await page.press('Acciones');
    await page.press('Editar');
    await page.press('Guardar cambios');
    expect(page.answer('GET', PATH, { items: [NORTE] })).toContain('search=PLAZA');
    page.answer('PUT', `${PATH}/p1`, {});
  });

  // Copying the link changes nothing, so it is the one action left with the right to read.
  it('offers nothing to change to whom may only read', async () => {
    const page = open({ permissions: ['encuestas.read'] });
    await page.press('Acciones');
    expect(page.texts('.mv-action-item')).toEqual(['Copiar URL pública']);
  });

  // The first save is stored, but its answer is a 504. The second must recognise the stored q2 as
  // the user's own; taken for a colleague's, it would leave an empty q2 beside a q3 with the text.
  it('adds a question once, though nobody said that it was stored', async () => {
    const page = open();
    document.querySelectorAll<HTMLElement>('[role=tab]')[2]!.click();
    await page.settle();
    await page.press('Editar');
    await page.press('Agregar pregunta');
    // One save: the press, the two readings that come before writing (questionnaire and answered
    // questions), then the PUT, whose body is returned.
    const guardar = async (stored: object, answer: object | number): Promise<typeof CALIDAD> => {
      await page.press('Guardar cambios');
      page.answer('GET', '/encuestas/definiciones', { items: [stored] });
      page.answer('GET', '/encuestas/respuestas', { items: [], total: 0 });
      await page.settle();
      return page.answer('PUT', '/encuestas/definiciones/d1', answer) as typeof CALIDAD;
    };
    // What was sent is kept, to serve as what the backend has stored in spite of the error.
    const enviada = await guardar(CALIDAD, 504);
    await page.settle();
    page.answer('GET', '/encuestas/definiciones', { items: [enviada] });
    // The last text area belongs to the question just added. The input event is what tells the
    // form of the new value.
    const textos = document.querySelectorAll('textarea');
    textos[textos.length - 1]!.value = '¿Dos?';
    textos[textos.length - 1]!.dispatchEvent(new Event('input'));
    const { preguntas } = await guardar(enviada, {});
    expect(preguntas.map(({ id, texto }) => id + texto)).toEqual(['q1Uno', 'q2¿Dos?']);
  });

  // The form names its new question q2. By the time of saving, a colleague has stored a q2 and a
  // client has answered a removed q3, so the new one must become q4.
  it('adds a question after those of a colleague', async () => {
    const page = open();
    document.querySelectorAll<HTMLElement>('[role=tab]')[2]!.click();
    await page.settle();
    await page.press('Editar');
    await page.press('Agregar pregunta');
    await page.press('Guardar cambios');
    const theirs = { id: 'q2', texto: 'Dos', tipo: 'si_no' };
    page.answer('GET', '/encuestas/definiciones', { items: [{ ...CALIDAD, preguntas: [...CALIDAD.preguntas, theirs] }] });
    // And a client has answered a third one, which is gone.
    const programada_id = { ...NORTE, definicion_id: 'd1' };
    // The answer leads to the questionnaire through its schedule, here by the bare identifier
    // 'd1'.
    page.answer('GET', '/encuestas/respuestas', { items: [{ _id: 'r', programada_id, respuestas: [{ pregunta_id: 'q3' }] }], total: 1 });
    await page.settle();
    const { preguntas } = page.answer('PUT', '/encuestas/definiciones/d1', {}) as typeof CALIDAD;
    expect(preguntas).toEqual(
      expect.arrayContaining([CALIDAD.preguntas[0], theirs, expect.objectContaining({ id: 'q4', tipo: 'rating', peso: 10 })]),
    );
    // The check above tolerates further entries; the length rules out that the new question also
    // remains as a second q2.
    expect(preguntas).toHaveLength(3);
  });
});
