/*
 * Drives the whole list page, with its dialogs, against hand-given HTTP answers and a fake socket.
 * Each test opens the page through one helper, which answers the first three readings, and then
 * plays user, server and colleague in turn. The order of the answers is part of what is tested:
 * many cases hinge on a fresh reading that arrives before a write, or on an event that overtakes
 * an answer. Time moves only as far as the fake timers are pushed, so delays are checked without
 * waiting.
 */
import { SocketService } from '@core/live/socket-service';
import { FakeSocket } from '@testing/fake-socket';
import { OpenPage } from '@testing/open-page';
import { LicitacionesListPage } from './licitaciones-list-page';

const ESTADOS = { en_estudio: 'En estudio', perdida: 'Perdida' };
/**
 * Unread and without work of the company, so its label depends on the closing date that the helper
 * adds.
 */
const PUERTO = { _id: 'a', nombre: 'Vigilancia del puerto', fuente: 'secop2', no_leida: true };
/**
 * Its label comes from the work state and therefore stays the same however late it gets.
 */
const HOSPITAL = { _id: 'b', nombre: 'Vigilancia del hospital', gestion: 'en_estudio', no_leida: false };
const TAREA = { _id: 't1', titulo: 'Póliza', hecho: false };

/**
 * Opens the page with its first readings answered. It hands back the query of the first list
 * request and a function that answers the next round of reloading.
 */
function open(permissions?: string[]) {
  const socket = new FakeSocket();
  const page = new OpenPage(LicitacionesListPage, { permissions, providers: [{ provide: SocketService, useValue: socket }] });
  page.answer('GET', '/licitaciones/resumen', { kpis: { tasa_exito: 0, no_leidas: 0 }, estados: ESTADOS });
  page.answer('GET', '/licitaciones/carpetas', { items: [{ _id: 'c1', nombre: 'Valle' }] });
  // Fifteen seconds ahead lies between the second tick of the page's ten-second clock and the
  // first, so the change of label is seen at 20 seconds.
  const cierre = new Date(Date.now() + 15_000).toISOString();
  const asked = page.answer('GET', '/licitaciones', { items: [{ ...PUERTO, fecha_cierre: cierre }, HOSPITAL], total: 120 });
  // Answers one reading of the list but every waiting one of the summary.
  const reload = (items: object[]) => {
    page.answer('GET', '/licitaciones', { items, total: items.length });
    page.answerAll('GET', '/licitaciones/resumen', () => ({ estados: ESTADOS }));
  };
  return { page, socket, asked, reload };
}

describe('LicitacionesListPage', () => {
  it('lists by page, and closes a tender at its hour', async () => {
    const { page, asked } = open();
    // Filters that are null leave no trace in the query, and pages count from 0 there while the
    // screen says "Página 1".
    expect(asked).toBe('abiertas=1&pagina=0');
    // A figure that is absent shows as a dash, but a zero is a real figure and shows as 0%.
    expect(page.text()).toMatch(/Abiertas\s*—.*Tasa de éxito\s*0%/);
    expect(page.texts('tbody mv-state-tag')).toEqual(['Abierta', 'En estudio']);
    expect(page.text()).toContain('Página 1 · 120 procesos');
    // No new rows are answered here: the label turns to "Cerrada" through the page's clock alone.
    await vi.advanceTimersByTimeAsync(21_000);
    await page.settle();
    expect(page.texts('tbody mv-state-tag')).toEqual(['Cerrada', 'En estudio']);
    await page.press('Página siguiente');
    expect(page.answer('GET', '/licitaciones', { items: [HOSPITAL], total: 120 })).toBe('abiertas=1&pagina=1');
  });

  it('takes a tender off the list, and gives it back within 12 seconds, whatever is reloaded meanwhile', async () => {
    const { page, socket, reload } = open();
    await page.press('Descartar de la lista Vigilancia del puerto');
    expect(page.answer('POST', '/licitaciones/a/marcar', {})).toEqual({ oculta: true });
    // The row goes and the total drops from 120 to 119 before the list is read again.
    expect([page.texts('tbody tr').length, page.text().includes('119 procesos')]).toEqual([1, true]);
    // Five events in a row must end in a single reading of the list once the 500 ms are over.
    for (let event = 0; event < 5; event++) socket.tell('licitaciones:changed');
    await vi.advanceTimersByTimeAsync(500);
    reload([HOSPITAL]);
    expect(page.text()).toContain('Se descartó «Vigilancia del puerto».');
    await page.press('Deshacer');
    expect(page.answer('POST', '/licitaciones/a/marcar', {})).toEqual({ oculta: false });
    // The fresh answer holds the tender again, which also empties the page's own record of removed
    // rows.
    reload([PUERTO, HOSPITAL]);
    expect([page.told, page.text().includes('Se descartó')]).toEqual([['La licitación volvió a la lista: '], false]);
    await page.press('Descartar de la lista Vigilancia del puerto');
    page.answer('POST', '/licitaciones/a/marcar', {});
    // Exactly the life of the notice, counted from the answer to the second dismissal.
    await vi.advanceTimersByTimeAsync(12_000);
    await page.settle();
    expect(page.text()).not.toContain('Se descartó');
  });

  it('tells the end of a search, also of one whose end shows only after the connection came back', async () => {
    const { page, socket, reload } = open();
    // An end without a known start says nothing, or each page opened after a search would announce
    // it.
    socket.tell('licitaciones:sync', { corriendo: false });
    expect(page.told).toEqual([]);
    socket.tell('licitaciones:sync', { corriendo: true });
    // The end was missed while the connection was down. On reconnecting the state is asked for,
    // and a run that was known to be going and no longer is counts as ended.
    socket.connected = false;
    socket.tell('connect');
    page.answer('GET', '/licitaciones/config', { config: {}, corriendo: false });
    expect(page.told).toEqual(['Terminó la búsqueda en SECOP II: ']);
    await page.settle();
    reload([PUERTO]);

    await page.press('SECOP II');
    page.answer('GET', '/licitaciones/config', { config: { palabras: 'vigilancia|escolta', excluir: 'aseo', otro: 7 } });
    await page.settle();
    await page.write('Palabras que descartan el proceso (una por línea)', 'aseo\ncafetería');
    await page.press('Buscar procesos ahora');
    // A 409 means that another search is running, so the page goes on showing it as running
    // instead of freeing the buttons.
    page.answer('POST', '/licitaciones/sincronizar', 409);
    expect([page.told.at(-1), page.text().includes('Buscando en SECOP II…')]).toEqual([
      ...['Ya hay una búsqueda en curso: Espere a que termine.', true],
    ]);
    await page.press('Guardar');
    // Saving reads the stored settings first. The address in this answer was not there when the
    // dialog opened, and it must survive the save.
    page.answer('GET', '/licitaciones/config', { config: { palabras: 'vigilancia|escolta', excluir: 'aseo', correo: 'a@b.co', otro: 7 } });
    // The untouched list keeps its bars, the edited one goes out with one entry per line, and a
    // key that the form doesn't know is sent back as it came.
    expect(page.answer('PUT', '/licitaciones/config', {})).toEqual({
      palabras: 'vigilancia|escolta',
      excluir: 'aseo\ncafetería',
      correo: 'a@b.co',
      otro: 7,
    });
  });

  it('frees the buttons of a search that has ended before its start was answered', async () => {
    const { page, socket } = open();
    await page.press('SECOP II');
    page.answer('GET', '/licitaciones/config', { config: {} });
    await page.press('Buscar procesos ahora');
    // Start and end both arrive before the POST is answered. That late answer must not mark the
    // search as running again, so the state is asked for once more.
    socket.tell('licitaciones:sync', { corriendo: true });
    socket.tell('licitaciones:sync', { corriendo: false });
    page.answer('POST', '/licitaciones/sincronizar', {});
    page.answer('GET', '/licitaciones/config', { config: {}, corriendo: false });
    expect(page.told.map((text) => text.split(':')[0])).toEqual(['Búsqueda iniciada', 'Terminó la búsqueda en SECOP II']);
    expect(page.text()).not.toContain('Buscando en SECOP II…');
  });

  it('keeps what is typed in a tender while something else in it is changed, and takes back no tick of a colleague', async () => {
    const { page } = open();
    await page.press('Ver Vigilancia del hospital');
    // Builds an answer for the open tender. The first argument overrides fields of the tender, the
    // second replaces its only task.
    const detalle = (more: object = {}, tarea: object = TAREA) => ({
      licitacion: { ...HOSPITAL, gestion: { estado: 'en_estudio', responsable: 'Ana' }, ...more },
      tareas: [tarea],
      estados: ESTADOS,
    });
    page.answer('GET', '/licitaciones/b', detalle());
    page.answer('GET', '/licitaciones/carpetas', { items: [] });
    await page.settle();
    await page.write('Nota interna', 'Pedir visita');
    await page.write('Nueva tarea', ' Experiencia ');
    await page.press('Agregar tarea');
    // The title is trimmed before it is sent. After the failure the tender is read again, but what
    // was typed stays in its field for another try.
    expect(page.answer('PUT', '/licitaciones/b', 500)).toEqual({ accion: 'tarea_add', titulo: 'Experiencia' });
    page.answer('GET', '/licitaciones/b', detalle());
    await page.settle();
    expect(document.querySelector<HTMLInputElement>('[placeholder="Agregar tarea"]')?.value).toBe('Experiencia');

    // Only its answer was lost: it stands there, and isn't added again.
    await page.press('Agregar tarea');
    const conLaNueva = { ...detalle(), tareas: [TAREA, { _id: 't2', titulo: 'Experiencia' }] };
    // The reading before the second try already holds a task with this title, so no PUT follows.
    page.answer('GET', '/licitaciones/b', conLaNueva);
    expect(page.waiting('PUT', '/licitaciones/b')).toEqual([]);
    page.answer('GET', '/licitaciones/b', detalle());
    await page.settle();

    document.querySelector<HTMLInputElement>('.p-dialog input[type=checkbox]')!.click();
    // A colleague ticked the task first. Sending the click as a plain toggle would undo that, so
    // the fresh reading settles it without a write.
    page.answer('GET', '/licitaciones/b', detalle({}, { ...TAREA, hecho: true }));
    expect(page.waiting('PUT', '/licitaciones/b')).toEqual([]);
    page.answer('GET', '/licitaciones/b', detalle({ nota: 'Ojo: puerto' }, { ...TAREA, hecho: true }));
    await page.settle();
    // Both texts of the note are kept: the colleague's first, then what was typed here and not yet
    // saved.
    expect(document.querySelector<HTMLTextAreaElement>('textarea[aria-label="Nota interna"]')?.value).toBe('Ojo: puerto \nPedir visita');

    await page.write('Valor oferta', '900');
    await page.press('Cambiar');
    page.answer('GET', '/licitaciones/b', detalle({ gestion: { estado: 'perdida' } }));
    // The state sent is the one a colleague has set meanwhile, since it was not touched here,
    // while the typed value of the offer goes along.
    expect(page.answer('PUT', '/licitaciones/b', {})).toEqual({ accion: 'estado', estado: 'perdida', motivo: '', valor_oferta: '900' });
    page.answerAll('GET', '/licitaciones', () => ({ items: [] }));
    page.answerAll('GET', '/licitaciones/b', () => detalle());
    await page.settle();
    // Stored once, it doesn't go over what a colleague writes there since.
    await page.press('Cambiar');
    page.answer('GET', '/licitaciones/b', detalle());
    expect(page.answer('PUT', '/licitaciones/b', {})).toMatchObject({ valor_oferta: '' });
  });

  it('shows a tender without the task that a colleague has deleted, once it can’t be deleted here', async () => {
    const { page } = open();
    await page.press('Ver Vigilancia del hospital');
    const detalle = (...tareas: object[]) => ({ licitacion: { ...HOSPITAL, gestion: { estado: 'en_estudio' } }, tareas, estados: ESTADOS });
    page.answer('GET', '/licitaciones/b', detalle(TAREA));
    await page.settle();
    await page.press('Quitar Póliza');
    // A 404 tells that the task is already gone, so the tender is read again instead of leaving a
    // row that can't be removed.
    page.answer('PUT', '/licitaciones/b', 404);
    page.answer('GET', '/licitaciones/b', detalle());
    await page.settle();
    expect(page.text()).not.toContain('Póliza');
  });

  it('lets go of a search profile that a colleague has deleted, and keeps what was typed of it for a new one', async () => {
    const { page } = open();
    await page.press('Perfiles de búsqueda');
    page.answer('GET', '/licitaciones/perfiles', { items: [{ _id: 'p1', nombre: 'Puertos' }] });
    await page.settle();
    await page.press('Editar Puertos');
    await page.write('Editando el perfil', 'Muelles');
    await page.press('Borrar Puertos');
    // The profile under edit no longer exists, so its identifier must be dropped.
    page.answer('DELETE', '/licitaciones/perfiles/p1', 404);
    page.answer('GET', '/licitaciones/perfiles', { items: [] });
    await page.settle();
    expect(page.text()).not.toContain('Puertos');
    await page.press('Agregar perfil');
    // A POST and not an update of p1, with the name typed during the edit.
    expect(page.answer('POST', '/licitaciones/perfiles', {})).toMatchObject({ nombre: 'Muelles' });
  });

  it('lists by a folder until a colleague deletes it', async () => {
    const { page, socket } = open();
    await page.settle();
    await page.press('Carpeta');
    await page.press('Valle');
    // Choosing the folder reads the list again with its identifier as a filter.
    expect(page.answer('GET', '/licitaciones', { items: [HOSPITAL], total: 1 })).toContain('carpeta=c1');
    socket.tell('licitaciones:changed');
    await page.settle();
    await page.settle();
    // The folder is missing from the new answer, so the page drops the filter, and the last list
    // request goes out without it.
    page.answer('GET', '/licitaciones/carpetas', { items: [] });
    await page.settle();
    expect(page.waiting('GET', '/licitaciones').at(-1)?.request.params.has('carpeta')).toBe(false);
  });
});
