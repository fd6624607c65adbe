/*
 * Plays the public test page from opening its link to sending the answers, with each request
 * answered by hand. `open` builds the page with a fixed token and a replaced confirmation
 * question. The usual order is a GET for the test, a POST to start, a second GET that brings the
 * questions, and a POST to send; a step has to be answered before the next one exists. Tests of
 * the countdown move the clock forward instead of waiting.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { Questions } from '@core/messages/questions';
import { OpenPage } from '@testing/open-page';
import { PruebaPublica, relojDe } from './prueba-publica';
import { PruebaPublicoPage } from './prueba-publico-page';

const URL = '/public/prueba';
/**
 * Before the start there are no questions, and the zero seconds left mustn't set off the clock,
 * because `iniciada` is false.
 */
const LISTA: PruebaPublica = {
  prueba: 'Vigilancia',
  nombre: 'Ana Gil',
  total: 2,
  minutos: 30,
  instrucciones: 'Con calma.',
  iniciada: false,
  terminada: false,
  restante_s: 0,
  preguntas: [],
};
/**
 * The `i` of each question differs from its place, so an answer stored by position would show up
 * in the body that is sent.
 */
const PREGUNTAS = [
  { i: 7, texto: '¿Dónde se anota?', opciones: ['Minuta', 'Hoja'] },
  { i: 3, texto: '¿Quién firma?', opciones: ['El guarda', 'Nadie'] },
];
const EN_CURSO = { ...LISTA, iniciada: true, restante_s: 121, preguntas: PREGUNTAS };

/**
 * By default the question is answered with yes. A test can pass a promise that stays open, and
 * `ask` records whether anybody was asked.
 */
function open(sure: () => Promise<boolean> = () => Promise.resolve(true)) {
  const route = { snapshot: { queryParamMap: convertToParamMap({ t: 'abc' }) } };
  const ask = vi.fn(sure);
  const providers = [
    { provide: ActivatedRoute, useValue: route },
    { provide: Questions, useValue: { ask } },
  ];
  const page = new OpenPage(PruebaPublicoPage, { providers });
  // An option that isn't on the page is skipped silently, so a misspelt one shows only in a later
  // expectation.
  const choose = (option: string): void => {
    const label = [...document.querySelectorAll('label')].find(({ textContent }) => textContent.trim() === option);
    label?.querySelector('input')?.click();
  };
  const offline = async (method: string, path: string): Promise<void> => {
    const [sent] = page.waiting(method, path);
    // A `ProgressEvent` makes `HttpClient` report status 0, which the page words as having no
    // connection.
    sent!.error(new ProgressEvent('error'));
    await page.settle();
  };
  return { page, ask, choose, offline };
}

describe('PruebaPublicoPage', () => {
  it('says that its link can’t be opened when the answer is empty', () => {
    const { page } = open();
    // The request succeeds but brings no test, and must end in the same text as a refused link.
    page.waiting('GET', URL)[0]?.flush(null);
    TestBed.tick();
    expect(page.texts('[role=alert]')).toEqual(['Enlace no válido']);
  });

  it('opens again once there is a connection, starts, and goes on after a reload with the answers that were given', async () => {
    const first = open();
    await first.offline('GET', URL);
    expect(first.page.text()).toContain('Sin conexión. Intente de nuevo.');
    await first.page.press('Intentar de nuevo');
    expect(first.page.answer('GET', URL, LISTA)).toBe('t=abc');
    expect(first.page.text()).not.toContain('Sin conexión');
    await first.page.press('Comenzar');
    first.page.answer('POST', `${URL}/iniciar`, 500);
    await first.page.settle();
    expect(first.page.texts('[role=alert]')).toEqual(['No se pudo iniciar']);
    await first.page.press('Comenzar');
    first.page.answer('POST', `${URL}/iniciar`, {});
    // The answer to starting carries nothing; the page reads the test again, and only then has
    // questions and time.
    first.page.answer('GET', URL, EN_CURSO);
    expect(first.page.texts('[role=alert]')).toEqual([]);
    expect(first.page.texts('legend')).toEqual(['1. ¿Dónde se anota?', '2. ¿Quién firma?']);
    first.choose('Hoja');
    // A second choice for the same question replaces the first, so the count stays at 1 of 2.
    first.choose('Minuta');
    await first.page.settle();
    expect(first.page.text()).toContain('Respondidas 1 de 2');
    // Takes the first page down as a reload would; the next one gets the answer back from the
    // browser's storage.
    TestBed.resetTestingModule();

    const { page, ask, choose } = open();
    page.answer('GET', URL, EN_CURSO);
    expect(page.text()).toContain('Respondidas 1 de 2');
    choose('Nadie');
    await page.press('Enviar la prueba');
    // Keys are each question's `i`, values the option's position: Minuta is 0 under 7, Nadie is 1
    // under 3.
    expect(page.answer('POST', `${URL}/enviar`, {})).toEqual({ t: 'abc', respuestas: { 7: 0, 3: 1 } });
    await page.settle();
    expect(ask).not.toHaveBeenCalled();
    expect(page.text()).toContain('Prueba enviada. Gracias');
    expect(sessionStorage.getItem('prueba_abc')).toBeNull();
  });

  it('sends by itself when the time is over, and by hand when that found no network', async () => {
    const { page, ask, choose, offline } = open();
    page.answer('GET', URL, EN_CURSO);
    choose('Minuta');
    expect(page.texts('[role=timer]')).toEqual(['2:01']);
    const shown = vi.spyOn(Element.prototype, 'scrollIntoView');
    // The whole 121 seconds pass, so the clock reaches zero and the page sends without asking.
    await vi.advanceTimersByTimeAsync(121_000);
    await offline('POST', `${URL}/enviar`);
    expect(shown).toHaveBeenCalled();
    expect(page.texts('[role=timer], [role=alert]')).toEqual(['0:00', 'Sin conexión. Intente de nuevo.']);
    expect(ask).not.toHaveBeenCalled();
    // After the failure the answers are still there. By hand, with 1 of 2 answered, the question
    // does come.
    await page.press('Enviar la prueba');
    expect(ask).toHaveBeenCalledOnce();
    expect(page.answer('POST', `${URL}/enviar`, {})).toEqual({ t: 'abc', respuestas: { 7: 0 } });
  });

  it('sends nothing at once where nobody says how much time is left', () => {
    const { page } = open();
    // Null falls back to the full 30 minutes. Taken as zero, it would send an empty test on
    // opening.
    page.answer('GET', URL, { ...EN_CURSO, restante_s: null });
    expect(page.texts('[role=timer]')).toEqual(['30:00']);
    expect(page.waiting('POST', `${URL}/enviar`)).toHaveLength(0);
  });

  it('sends once when the time ends under the question', async () => {
    let answer: (yes: boolean) => void = () => undefined;
    // Keeps the question open until the test calls `answer`, so the time can run out beneath it.
    const { page } = open(() => new Promise((resolve) => (answer = resolve)));
    page.answer('GET', URL, EN_CURSO);
    await page.press('Enviar la prueba');
    expect(page.waiting('POST', `${URL}/enviar`)).toHaveLength(0);
    await vi.advanceTimersByTimeAsync(121_000);
    page.answer('POST', `${URL}/enviar`, {});
    // The late yes finds the test already sent, and must not send it again.
    answer(true);
    await page.settle();
    expect(page.waiting('POST', `${URL}/enviar`)).toHaveLength(0);
  });

  // A 404 refuses the link itself, whereas a 502 is a failing backend, so its text invites another
  // try.
  it.each([
    [404, 'Enlace no válido'],
    [502, 'No se pudo completar la operación. Intente de nuevo.'],
  ])('says why it does not open: %i', async (status, text) => {
    const { page } = open();
    page.answer('GET', URL, status);
    await page.settle();
    expect(page.texts('[role=alert]')).toEqual([text]);
  });
});

// Seconds are padded to two digits, and a negative rest, as when a timer fires late, is held at
// zero.
it.each([
  [65, '1:05'],
  [1800, '30:00'],
  [-3, '0:00'],
])('shows %i seconds as %s', (seconds, clock) => {
  expect(relojDe(seconds)).toBe(clock);
});
