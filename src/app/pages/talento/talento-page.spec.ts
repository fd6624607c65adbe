/*
 * Drives the page through `OpenPage`, which presses controls by their visible name and plays the
 * server, one answer per method and path. `open` serves what the page asks for on opening, so a
 * test starts from a loaded first tab. From there the order of answers is part of what is tested:
 * the editing tests press save, answer a fresh GET first and then the PUT, whose body `answer`
 * hands back. That body shows how changes made here were laid over what a colleague stored in
 * between. Messages shown to the user collect in `told`.
 */
import { OpenPage } from '@testing/open-page';
import { TalentoPage } from './talento-page';

const PLANTILLA = { _id: 'p1', nombre: 'Guardas', activo: true, criterios: [{ nombre: 'Porte', peso: 1 }] };
/**
 * One of two active people is reviewed, and the other, `e2`, is pending: that entry gives the
 * button "Evaluar a Eva Mina".
 */
const RESUMEN = {
  evaluados: 1,
  activos: 2,
  promedio: null,
  borradores: 1,
  distribucion: {},
  pendientes: [{ _id: 'e2', nombre: 'Eva Mina' }],
};
/**
 * The note has a criterion and a weight but no `nota`, so a score appears only after a test
 * presses one.
 */
const BORRADOR = { _id: 'v1', empleado: 'Ana Gil', periodo: '2026-S1', estado: 'borrador', notas: [{ criterio: 'Porte', peso: 1 }] };

/**
 * Without `permissions` the settings tab is there too. `null` for `plantillas` leaves that request
 * waiting for the test to answer, while an empty list says that there are no templates.
 */
function open(permissions?: string[], plantillas: object[] | null = [PLANTILLA]) {
  const page = new OpenPage(TalentoPage, { permissions });
  if (plantillas) page.answer('GET', '/talento/plantillas', { items: plantillas });
  page.answer('GET', '/operacion/puestos', { items: [] });
  // The tab counts what isn't "proxima": of these two only "vencida" counts, which makes the label
  // "Dotación 1".
  page.answer('GET', '/talento/dotacion', { ventana: {}, items: [{ estado: 'vencida' }, { estado: 'proxima' }] });
  page.answer('GET', '/talento/evaluaciones', { items: [BORRADOR] });
  page.answer('GET', '/talento/evaluaciones/resumen', RESUMEN);
  return page;
}

describe('TalentoPage', () => {
  it('offers who only reads no settings and nothing to change', () => {
    const page = open(['talento.read']);
    // Seven tabs less "Configuración", which needs a permission that this reader lacks.
    expect(page.texts('[role=tab]')).toHaveLength(6);
    expect(page.texts('[role=tab]')[3]).toBe('Dotación 1');
    expect(page.texts('button').filter((name) => ['Nueva evaluación', 'Evaluar'].includes(name))).toEqual([]);
  });

  it('reads a tab anew at each visit', async () => {
    // There is no `expect` here: the test rests on `answer` finding a request at each step. The
    // first tab's lists were answered in `open`, so answering them again after the return shows a
    // second read.
    const page = open();
    await page.press('Archivo físico');
    page.answer('GET', '/talento/archivo', { items: [] });
    await page.press('Desempeño');
    page.answer('GET', '/talento/evaluaciones', { items: [] });
    page.answer('GET', '/talento/evaluaciones/resumen', RESUMEN);
    await page.press('Archivo físico');
    page.answer('GET', '/talento/archivo', { items: [] });
  });

  it('begins a review only with a template, and for whom it was pressed', async () => {
    const without = open(undefined, []);
    await without.press('Evaluar a Eva Mina');
    expect(without.told).toEqual(['Primero cree una plantilla: En Configuración → Plantillas de evaluación.']);
  });

  it('begins a review while the templates are still being read, and shows who was quicker', async () => {
    // The templates stay unanswered, so the press comes before the page knows whether there are
    // any. It has to wait, not claim that there are none.
    const page = open(undefined, null);
    await page.press('Evaluar a Eva Mina');
    page.answer('GET', '/talento/plantillas', 500);
    expect(page.text()).toContain('No se pudieron leer las plantillas.');
    await page.press('Reintentar');
    page.answer('GET', '/talento/plantillas', { items: [PLANTILLA] });
    // Lets the templates reach the form before "Comenzar" is pressed.
    await page.settle();
    await page.press('Comenzar');
    // The 409 stands for a colleague who began the same review first. The body still proves that
    // the pressed person was sent, and the lists are then read again, where nobody is pending any
    // more.
    expect(page.answer('POST', '/talento/evaluaciones', 409)).toMatchObject({ employee_id: 'e2', plantilla_id: 'p1' });
    page.answer('GET', '/talento/evaluaciones', { items: [BORRADOR] });
    page.answer('GET', '/talento/evaluaciones/resumen', { ...RESUMEN, pendientes: [] });
    await page.settle();
    expect(page.text()).toContain('Todos evaluados.');
  });

  it('shows the questions that a colleague added before any is replaced', async () => {
    const page = open();
    await page.press('Pruebas de selección');
    // Option 0 is the right one in each question, so that the click on option 2 below shows up as
    // `correcta: 1`.
    const pregunta = (texto: string) => ({ texto, opciones: ['Sí', 'No'], correcta: 0, puntos: 1 });
    const prueba = { _id: 't1', nombre: 'Vigilancia', mezclar: true, activo: true, preguntas: [pregunta('¿Uno?')] };
    page.answer('GET', '/talento/pruebas', { items: [prueba] });
    page.answer('GET', '/talento/envios', { items: [] });
    await page.settle();
    await page.press('Editar Vigilancia');
    await page.write('Instrucciones', 'Sin prisa');
    await page.write('Pregunta 1', '¿Otra?');
    document.querySelector<HTMLInputElement>('[aria-label="La opción 2 es la correcta"]')!.click();
    await page.press('Guardar');
    // The colleague renamed the test and added a second question, while the first question and the
    // instructions were edited here.
    const suya = { ...prueba, nombre: 'Vigilancia básica', preguntas: [pregunta('¿Uno?'), pregunta('¿Dos?')] };
    page.answer('GET', '/talento/pruebas', { items: [suya] });
    await page.settle();
    // The first save stops after the fresh read: no PUT is waiting, and the user is told that the
    // questions have changed.
    expect([page.waiting('PUT', '/talento/pruebas/t1'), page.told]).toEqual([
      [],
      [expect.stringContaining('Alguien cambió las preguntas')],
    ]);
    // The second save reads again, finds the questions as they were just shown, and goes through.
    // Name and question 2 come from the colleague, instructions and question 1 from here.
    await page.press('Guardar');
    page.answer('GET', '/talento/pruebas', { items: [suya] });
    const { nombre, instrucciones, preguntas } = page.answer('PUT', '/talento/pruebas/t1', {}) as typeof prueba & { instrucciones: string };
    expect([nombre, instrucciones, preguntas.map(({ texto, correcta }) => [texto, correcta])]).toEqual([
      'Vigilancia básica',
      'Sin prisa',
      [
        ['¿Otra?', 1],
        ['¿Dos?', 0],
      ],
    ]);
  });

  it('shows the weight that a colleague gave to a criterion that was renamed here', async () => {
    const page = open();
    await page.press('Configuración');
    // The templates were answered once in `open`; the settings tab asks for them itself.
    page.answer('GET', '/talento/plantillas', { items: [PLANTILLA] });
    // Without them, the page has no "Guardar" of its own.
    page.answer('GET', '/talento/config', 500);
    await page.settle();
    await page.press('Editar Guardas');
    await page.write('Criterio 1', 'Presentación');
    await page.press('Guardar');
    // The weight went from 1 to 3 under the old name "Porte", which the form no longer has, so the
    // two can't be matched by name.
    const suya = { ...PLANTILLA, criterios: [{ nombre: 'Porte', peso: 3 }] };
    page.answer('GET', '/talento/plantillas', { items: [suya] });
    await page.settle();
    expect(page.told.at(-1)).toContain('Alguien cambió los criterios');
    // The colleague's "Porte" now stands first, and taking it out leaves the renamed criterion
    // with its own weight of 1. The match on `criterios` also fails if a second one is sent.
    await page.press('Quitar criterio 1');
    await page.press('Guardar');
    page.answer('GET', '/talento/plantillas', { items: [suya] });
    expect(page.answer('PUT', '/talento/plantillas/p1', {})).toMatchObject({ criterios: [{ nombre: 'Presentación', peso: 1 }] });
  });

  it('shows settings as they are stored, with what a colleague changed meanwhile', async () => {
    const page = open();
    await page.press('Configuración');
    page.answer('GET', '/talento/plantillas', { items: [] });
    page.answer('GET', '/talento/config', { config: { dotacion_avisar_dias: 30, correo_rrhh: 'a@b.co' } });
    await page.settle();
    await page.write('Avisar días antes', '45');
    await page.press('Guardar');
    page.answer('GET', '/talento/config', { config: { dotacion_avisar_dias: 30, correo_rrhh: 'nuevo@b.co' } });
    // The days come from the form, as a number, and the address from the fresh read, since only
    // the days were edited here.
    expect(page.answer('PUT', '/talento/config', {})).toMatchObject({ dotacion_avisar_dias: 45, correo_rrhh: 'nuevo@b.co' });
    await page.settle();
    // The form takes over the colleague's address after the save, with no further GET answered.
    expect(Array.from(document.querySelectorAll('input'), ({ value }) => value)).toContain('nuevo@b.co');
  });

  it('gives back the document numbers of whoever it didn’t find', async () => {
    const page = open();
    await page.press('Hojas de vida para licitación');
    // One number with dots and one without: the first has to match a `cedula` stored as bare
    // digits.
    await page.write('…o pegue cédulas (una por línea)', '31.874.520\n94512873');
    await page.press('Agregar');
    expect(page.texts('button:disabled')).toContain('Descargar ZIP (0)');
    const claudia = { _id: 'c', nombres: 'Claudia', apellidos: 'Ospina', cedula: '31874520' };
    // One search for each number: index 0 finds Claudia, and index 1 finds nobody, so that number
    // returns to the text box.
    page.answerAll('GET', '/employees', (index) => ({ items: index ? [] : [claudia] }));
    await page.settle();
    expect(page.text()).toContain('Claudia Ospina');
    expect(page.texts('button:enabled')).toContain('Descargar ZIP (1)');
    expect([...document.querySelectorAll('textarea')].map(({ value }) => value)).toContain('94512873');
  });

  it('lays notes over those that somebody else has written meanwhile', async () => {
    const page = open();
    await page.press('Ana Gil');
    page.answer('GET', '/talento/evaluaciones/v1', { item: BORRADOR, historial: [] });
    await page.settle();
    await page.press('4');
    // With a single criterion, a 4 on the scale from 1 to 5 gives (4 − 1) / 4 = 75.
    expect(page.text()).toContain('Puntaje actual: 75');
    await page.press('Guardar borrador');
    const suyo = { ...BORRADOR, fortalezas: 'Puntual', notas: [{ criterio: 'Porte', peso: 1, comentario: 'Bien' }] };
    page.answer('GET', '/talento/evaluaciones/v1', { item: suyo, historial: [] });
    // The merge goes into the note itself: `nota` comes from here, `comentario` from the
    // colleague, both under the criterion "Porte".
    expect(page.answer('PUT', '/talento/evaluaciones/v1', {})).toMatchObject({
      notas: [{ criterio: 'Porte', nota: 4, comentario: 'Bien' }],
      fortalezas: 'Puntual',
    });
    // Saved is saved, also where it can't be read again.
    page.answer('GET', '/talento/evaluaciones/v1', 500);
    await page.settle();
    expect(page.told).toEqual(['Guardado: ']);
    // The failed read leaves the score in place and adds no error to `told`.
    expect(page.text()).toContain('Puntaje actual: 75');
  });

  it('keeps what was written while a colleague closed the review, and saves it once that is reopened', async () => {
    const page = open();
    await page.press('Ana Gil');
    page.answer('GET', '/talento/evaluaciones/v1', { item: BORRADOR, historial: [] });
    await page.settle();
    await page.press('4');
    await page.press('Guardar borrador');
    const suyo = { ...BORRADOR, estado: 'cerrada', fortalezas: 'Puntual' };
    page.answer('GET', '/talento/evaluaciones/v1', { item: suyo, historial: [] });
    // The backend refuses a save to a closed review; the 4 pressed before must outlive this.
    page.answer('PUT', '/talento/evaluaciones/v1', 409);
    await page.settle();
    await page.press('Reabrir');
    // Reopening sends the state alone, so the unsaved note doesn't slip in with it.
    expect(page.answer('PUT', '/talento/evaluaciones/v1', {})).toEqual({ estado: 'borrador' });
    const abierta = { item: { ...suyo, estado: 'borrador' }, historial: [] };
    page.answer('GET', '/talento/evaluaciones/v1', abierta);
    await page.settle();
    await page.press('Guardar borrador');
    page.answer('GET', '/talento/evaluaciones/v1', abierta);
    // The reopened record has no `nota`, yet the 4 is sent: it was still held here, next to the
    // colleague's `fortalezas`.
    expect(page.answer('PUT', '/talento/evaluaciones/v1', {})).toMatchObject({ notas: [{ nota: 4 }], fortalezas: 'Puntual' });
  });
});
