/*
 * Drives the whole board through its visible labels and answers its requests by hand. Each test
 * begins with open, which fixes the clock, answers the first requests and enters a tab. A request
 * can be answered only after the step that sends it, so the order of presses, answers and settles
 * is part of each test. Timers are fake: whatever waits for time moves on only when a test
 * advances it. The fixtures are shared, so variants are spread into new objects.
 */
import { TestBed } from '@angular/core/testing';
import { OpenPage } from '@testing/open-page';
import { OperacionPage } from './operacion-page';

/**
 * One required and one optional question, so the tests see both what must be typed and what is
 * sent for a question left alone.
 */
const FORM = {
  _id: 'f',
  nombre: 'Revisión',
  aplica: 'todos',
  periodicidad: 'semanal',
  veces: 2,
  crea_caso: true,
  activo: true,
  campos: [
    { clave: 'p1', etiqueta: 'Nota', tipo: 'texto', requerido: true, opciones: [] },
    { clave: 'p2', etiqueta: 'Equipos', tipo: 'multiple', requerido: false, opciones: ['Radio'] },
  ],
};
/**
 * Of 20 sites 5 comply and 15 are missing, each with 1 of 2 done, hence labels like "Puesto 3
 * (1/2)". The id matches FORM, which lets a press on a site open that form.
 */
const PENDIENTE = {
  formulario_id: 'f',
  nombre: 'Revisión',
  periodo: 'Semana',
  veces: 2,
  puestos: 20,
  cumplen: 5,
  faltan: Array.from({ length: 15 }, (_, index) => ({ un_id: `u${index}`, nombre: `Puesto ${index}`, hechas: 1 })),
};

async function open(tab: string) {
  // Three in the morning UTC is ten at night of March 10 in Colombia. A day taken from UTC would
  // be the 11th, and the expected ranges would fail.
  vi.useFakeTimers({ now: new Date('2026-03-11T03:00:00Z') });
  TestBed.configureTestingModule({ imports: [OperacionPage] });
  await TestBed.compileComponents();
  const page = new OpenPage(OperacionPage);
  page.answer('GET', '/operacion/catalogos', { categorias: ['Cliente'], causas: [] });
  page.answerAll('GET', '/operacion/casos', () => ({ items: [] }));
  // The first requests are answered before the press, so the tab is entered on a page that already
  // has its choices.
  await page.press(tab);
  return page;
}

describe('the tabs of the board', () => {
  // The three answers cover findings with a case, findings without one, and a null list that has
  // to read as no findings.
  it.each([
    [{ alertas: ['a', 'b'], caso_id: 'c' }, '2 hallazgo(s), se abrió un caso.'],
    [{ alertas: ['a', 'b'] }, '2 hallazgo(s).'],
    [{ alertas: null }, 'Sin hallazgos.'],
  ])('a form is filled in for one of its own sites, and what it found is told: %j', async (answer, told) => {
    const page = await open('Formularios');
    // Thirty days with both ends counted: 20 in February from the 9th on, and 10 in March.
    expect(page.answer('GET', '/operacion/respuestas', { items: [] })).toBe('desde=2026-02-09&hasta=2026-03-10');
    page.answer('GET', '/operacion/formularios/pendientes', { items: [PENDIENTE] });
    page.answerAll('GET', '/operacion/formularios', () => ({ items: [FORM] }));
    // Twelve sites are listed, Puesto 0 to Puesto 11, and the other 3 of the 15 are summed up as
    // +3.
    expect(page.text()).toContain('Puesto 11 (1/2) +3');

    await page.press('Llenar Revisión');
    // The dialog is imported on demand, so its fields exist only after the import and a further
    // settle.
    await vi.dynamicImportSettled();
    await page.settle();
    await page.write('Nota', 'Bien');
    await page.press('Enviar');
    // Opened from the form's own button, the dialog has no site yet, and sending is answered with
    // this message.
    expect(page.told).toEqual(['Escoja el puesto: ']);
    await page.press('Cancelar');
    // Opened from a site instead, the dialog already knows it: the body below carries u3 although
    // no site was picked.
    await page.press('Puesto 3 (1/2)');
    page.answerAll('GET', '/operacion/formularios/f/puestos', () => ({ items: [{ _id: 'u3', nombre: 'Puesto 3' }] }));
    await page.write('Nota', 'Falta la linterna');
    await page.press('Enviar');
    // Nobody says where this device is.
    await vi.advanceTimersByTimeAsync(6000);
    const sent = page.answer('POST', '/operacion/formularios/f/responder', answer);
    // The untouched multiple choice goes as an empty list. No lat or lng may appear, since the
    // wait for a position ran out.
    expect(sent).toEqual({ un_id: 'u3', valores: { p1: 'Falta la linterna', p2: [] } });
    await page.settle();
    expect(page.told.at(-1)).toBe(`Formulario enviado: ${told}`);
  });

  it('answers of a form that was switched off meanwhile stay under its name', async () => {
    const page = await open('Formularios');
    const otra = { ...FORM, _id: 'g', nombre: 'Inspección' };
    page.answerAll('GET', '/operacion/formularios', () => ({ items: [FORM, otra] }));
    await page.press('Formulario');
    await page.press('Inspección');
    // Entering the tab once more makes it read its lists again, this time without the chosen form.
    await page.press('Formularios');
    page.answerAll('GET', '/operacion/formularios', () => ({ items: [FORM] }));
    await page.settle();
    expect(page.texts('mv-formularios-tab mv-filter-bar .p-select')).toEqual(['Inspección']);
  });

  it('a form that asks for more by now is read again, and keeps what was typed', async () => {
    const page = await open('Formularios');
    page.answerAll('GET', '/operacion/formularios', () => ({ items: [FORM] }));
    page.answer('GET', '/operacion/formularios/pendientes', { items: [PENDIENTE] });
    await page.press('Puesto 3 (1/2)');
    await page.write('Nota', 'Falta la linterna');
    // Sends the form, lets the wait for a position run out, answers the request and returns the
    // body that was sent.
    const enviar = async (answer: object | number): Promise<unknown> => {
      await page.press('Enviar');
      await vi.advanceTimersByTimeAsync(6000);
      const sent = page.answer('POST', '/operacion/formularios/f/responder', answer);
      await page.settle();
      return sent;
    };
    // The refusal makes the page read the form again, and the new required question arrives with
    // that read.
    await enviar(400);
    const nueva = { clave: 'p3', etiqueta: 'Linternas', tipo: 'numero', requerido: true };
    page.answer('GET', '/operacion/formularios', { items: [{ ...FORM, campos: [nueva, ...FORM.campos] }] });
    await page.settle();
    // The point groups thousands here: the number sent is 1200, not 1.2. The note typed before the
    // refusal is still in the same body.
    await page.write('Linternas', '1.200');
    expect(await enviar(504)).toMatchObject({ valores: { p1: 'Falta la linterna', p2: [], p3: 1200 } });

    // It was stored, and only the answer got lost: another one would open a second case.
    page.answer('GET', '/operacion/respuestas', { items: [] });
    // After a 504 nobody knows whether the answer was stored, so this press first looks through
    // the stored answers and posts nothing.
    await page.press('Enviar');
    await vi.advanceTimersByTimeAsync(6000);
    // Same site, same values and a time of just now make this record count as the one sent. It has
    // no p2 although an empty list was sent, so an empty answer must not count as a difference.
    const guardada = {
      un_id: 'u3',
      at: new Date().toISOString(),
      valores: { p1: 'Falta la linterna', p3: 1200 },
      alertas: ['a'],
      caso_id: 'c',
    };
    page.answer('GET', '/operacion/respuestas', { items: [guardada] });
    await page.settle();
    expect(page.told.at(-1)).toBe('Formulario enviado: 1 hallazgo(s), se abrió un caso.');
  });

  it('a form that a colleague changed meanwhile keeps those changes', async () => {
    const page = await open('Diseñar formularios');
    // The oldest forms never had questions.
    page.answerAll('GET', '/operacion/formularios', () => ({ items: [FORM, { _id: 'g', nombre: 'Vieja' }] }));
    await page.press('Editar Revisión');
    await page.write('Nombre', 'Revisión nocturna');
    await page.press('Agregar pregunta');
    await page.write('Pregunta 3', '¿Hay luz?');
    await page.press('Guardar');
    // The colleague's version raises veces from 2 to 5 and renames the first question, neither of
    // which was touched on this screen.
    const [first, second] = FORM.campos;
    page.answer('GET', '/operacion/formularios', {
      items: [{ ...FORM, veces: 5, campos: [{ ...first, etiqueta: 'Observación' }, second] }],
    });
    await page.settle();
    // Saving reads the form again before the PUT. The new name and the added question come from
    // the screen, the 5 and "Observación" from the colleague, and the added question stays last.
    const sent = page.answer('PUT', '/operacion/formularios/f', {}) as typeof FORM;
    expect([sent.nombre, sent.veces, sent.campos.map(({ etiqueta }) => etiqueta)]).toEqual([
      ...['Revisión nocturna', 5, ['Observación', 'Equipos', '¿Hay luz?']],
    ]);
  });

  it('figures that nobody counted are none', async () => {
    const page = await open('Análisis');
    // The closed cases and the month's incidencias are left out on purpose; both have to show as
    // 0.
    page.answer('GET', '/operacion/analisis', { casos: { total: 2 }, meses: [{ mes: 'ene 2026', novedades: 4 }] });
    expect(page.text()).toMatch(/2\s*Casos · 0 cerrados/);
    expect(page.text()).toContain('ene 2026: 4 novedades, 0 incidencias');
  });

  it('the rules can’t be saved before they were read; what the screen doesn’t know goes back as it came', async () => {
    const page = await open('Configuración');
    expect(page.texts('button')).not.toContain('Guardar');
    page.answer('GET', '/operacion/config', 500);
    // The 500 gives no reason, so the general text is told, and the button to save stays away
    // until a read succeeds.
    expect([page.texts('button').includes('Guardar'), page.told]).toEqual([false, ['Error: No se pudo completar']]);
    await page.press('Reintentar');
    const config = { categorias: 'A|B', causas: 'C', plazo_horas: { baja: 72, alta: 8 }, otra: 1 };
    page.answer('GET', '/operacion/config', { config });
    await page.settle();
    // The empty line is dropped and the spaces are trimmed, which leaves A|Mascotas.
    await page.write('Categorías de los casos (una por línea)', 'A\n\n  Mascotas ');
    // An emptied deadline is sent as null and its key stays; baja keeps its 72.
    await page.write('alta', '');
    await page.press('Guardar');
    // Saving reads the rules again first. The mail address added meanwhile and the unknown key
    // otra must both be in the PUT.
    page.answer('GET', '/operacion/config', { config: { ...config, correo_central: 'a@b.co' } });
    await page.settle();
    expect(page.answer('PUT', '/operacion/config', {})).toEqual({
      ...config,
      categorias: 'A|Mascotas',
      plazo_horas: { baja: 72, alta: null },
      correo_central: 'a@b.co',
    });
    // A save can change the categories, so the choices of the board's forms are asked for once
    // more.
    expect(page.waiting('GET', '/operacion/catalogos')).toHaveLength(1);
    // What was stored is what the screen shows.
    await page.settle();
    expect(document.querySelector('mv-config-operacion-tab input[type=email]')).toHaveProperty('value', 'a@b.co');
  });
});
