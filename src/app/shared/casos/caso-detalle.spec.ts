/*
 * Drives the dialogs of a case through the DOM, with a fake clock and a mocked HTTP backend, to
 * check how replies and closing behave when answers are slow, refused or out of order. `open`
 * mounts a dialog and hands back helpers, which the tests use in turn: act, settle, answer the
 * pending request, settle again. What is checked between a press and its flush is therefore what a
 * person sees while waiting. The tests at the end cover the helpers for attached files alone.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import type { Caso } from './caso';
import { IncidenciaDetailDialog, NovedadDetailDialog } from './caso-detalle';
import { iconoArchivo, pesoArchivo } from './detalle/archivo-adjunto';

const RESPUESTA = { autor_nombre: 'LUIS', texto: 'Revisado' };
const NOVEDAD: Caso = { _id: 'n1', tipo: 'Observación', descripcion: 'Puerta abierta', estado: 'abierta' };

async function open(caso: Caso = NOVEDAD, permissions = ['novedades.update']) {
  const user = { nombres: 'ANA', apellidos: 'RUIZ' };
  // Has to come before `createComponent` and `inject`, because TestBed refuses overrides once its
  // injector exists.
  TestBed.overrideProvider(AuthService, {
    useValue: { user: () => user, hasPermission: (permission: string) => permissions.includes(permission) },
  });
  // Faked before the component is created, so that timers it starts are under the control of
  // `settle`.
  vi.useFakeTimers();
  const fixture = TestBed.createComponent(NovedadDetailDialog);
  const http = TestBed.inject(HttpTestingController);
  const refreshed: string[] = [];
  fixture.componentInstance.refreshed.subscribe(({ _id, estado }) => refreshed.push(`${_id} ${estado}`));

  // The first tick runs effects and bindings, advancing the clock lets due timers and promises
  // finish, and the second tick renders what those changed. A new step that skips this would read
  // a stale DOM.
  const settle = async (ms = 0): Promise<void> => {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(ms);
    TestBed.tick();
  };
  const show = async (novedad: Caso): Promise<void> => {
    fixture.componentRef.setInput('novedad', novedad);
    fixture.componentRef.setInput('visible', true);
    await settle();
  };
  const buttons = (): string[] =>
    Array.from(document.querySelectorAll('button'), (one) => one.textContent.trim()).filter((text) => /^(Volver|Cerrar)/.test(text));
  const press = async (label: string): Promise<void> => {
    // Takes the last match in the document: "Cerrar novedad" is pressed once to ask for the
    // comment and once more to confirm it, and the later button wins if both are there.
    [...document.querySelectorAll('button')].findLast((one) => one.textContent.trim() === label)!.click();
    await settle();
  };
  const write = async (text: string): Promise<void> => {
    // Writes in the last textarea, while the outer `box` reads the first. They differ when the
    // closing comment has a box of its own after the reply's.
    const box = [...document.querySelectorAll('textarea')].at(-1)!;
    box.value = text;
    box.dispatchEvent(new Event('input'));
    await settle();
  };
  // `expectOne` throws unless exactly one pending request fits, so each use also proves that
  // nothing was posted twice.
  const posted = (path: string): TestRequest => http.expectOne(({ method, url }) => method === 'POST' && url.endsWith(path));
  // `match` takes every fitting request off the pending list. Only the newest is handed back, and
  // the older ones stay unanswered.
  const read = (path: string): TestRequest => http.match(({ method, url }) => method === 'GET' && url.endsWith(path)).at(-1)!;
  const replies = (): string[] => Array.from(document.querySelectorAll('article'), (one) => one.textContent.replace(/\s+/g, ' ').trim());
  await show(caso);
  return { fixture, show, settle, press, write, posted, read, buttons, replies, refreshed, told: () => TestBed.inject(Messages).shown() };
}

const box = (): HTMLTextAreaElement => document.querySelector('textarea')!;
const reply = async ({ write, press }: Awaited<ReturnType<typeof open>>, text: string): Promise<void> => {
  await write(text);
  await press('Publicar');
};

describe('the dialog of a case', () => {
  it('shows a reply at once and takes it back alone when it fails', async () => {
    const dialog = await open();
    expect(document.body.textContent).toContain('Para cerrar esta novedad necesitas');
    await reply(dialog, '  Voy en camino ');
    // No answer has come yet, so this is the reply shown ahead of it: trimmed, and under the
    // user's initials and name in capitals and small letters.
    expect(dialog.replies()[0]).toMatch(/^ARAna Ruiz · .*Voy en camino$/);
    // The unconfirmed reply already counts as follow-up, which is what brings the closing button.
    expect(dialog.buttons()).toEqual(['Volver', 'Cerrar novedad']);

    // Typed while the first reply is still travelling, so that its failure finds the box in use.
    await dialog.write('Y algo más');
    const request = dialog.posted('/novedades/n1/respuestas');
    expect(request.request.body).toEqual({ texto: 'Voy en camino' });
    request.flush(null, { status: 500, statusText: 'caído' });
    await dialog.settle();
    // The refused text returns above the newer one, joined by a line break, and the closing button
    // goes away with the reply.
    expect([dialog.replies(), dialog.buttons(), box().value]).toEqual([[], ['Volver'], 'Voy en camino\nY algo más']);
  });

  it('a reply is there also when the answer says nothing', async () => {
    const dialog = await open();
    await reply(dialog, 'Voy en camino');
    dialog.posted('/novedades/n1/respuestas').flush(null);
    await dialog.settle();
    // With no record in the answer there is nothing to pass on, so `refreshed` stays silent
    // although the reply is kept.
    expect([dialog.replies().length, dialog.told().at(-1)?.summary, dialog.refreshed]).toEqual([1, 'Publicada', []]);
  });

  it('a reply that is refused after its case was left waits there, and nowhere else', async () => {
    const dialog = await open();
    await reply(dialog, 'Voy en camino');
    // Moves on to n2 with the request of n1 still pending. Its refused text must not land in the
    // box of n2, but be found on coming back to n1.
    await dialog.show({ ...NOVEDAD, _id: 'n2' });
    dialog.posted('/novedades/n1/respuestas').flush(null, { status: 500, statusText: 'caído' });
    await dialog.settle();
    expect(box().value).toBe('');
    await dialog.show(NOVEDAD);
    expect(box().value).toBe('Voy en camino');
  });

  it('shows replies that older consoles have stored', async () => {
    // The cast is needed because the type requires `texto`, which these records lack.
    const antiguas = [{ contenido: 'Voy para allá' }, { respuesta: 'Ya está' }] as typeof NOVEDAD.respuestas_historial;
    await open({ ...NOVEDAD, respuestas_historial: antiguas });
    expect(document.body.textContent).toMatch(/Voy para allá[^]*Ya está/);
  });

  it('closes with a comment, says goodbye, and hides no other case', async () => {
    const dialog = await open({ ...NOVEDAD, respuestas_historial: [RESPUESTA] });
    const close = async (): Promise<TestRequest> => {
      await dialog.press('Cerrar novedad');
      await dialog.write('Listo');
      await dialog.press('Cerrar novedad');
      return dialog.posted('/cerrar');
    };
    const refused = await close();
    refused.flush({ error: 'comentario_required' }, { status: 400, statusText: 'mal' });
    await dialog.settle();
    expect(dialog.told().at(-1)?.detail).toBe('El comentario de cierre es obligatorio.');

    // One press is enough here: after the refusal the comment is still being asked for and still
    // holds "Listo", as the body below shows.
    await dialog.press('Cerrar novedad');
    const request = dialog.posted('/cerrar');
    expect(request.request.body).toEqual({ comentario: 'Listo' });
    request.flush({ item: { ...NOVEDAD, estado: 'cerrada', respuestas_historial: [RESPUESTA, RESPUESTA] } });
    // Stops 300 ms after the closing, then another case is shown and 1000 ms more go by. A delayed
    // goodbye meant for n1 must not hide n2.
    await dialog.settle(300);
    expect(dialog.buttons()).toEqual(['Volver']);
    await dialog.show({ ...NOVEDAD, _id: 'n2' });
    await dialog.settle(1000);
    expect(dialog.fixture.componentInstance.visible()).toBe(true);

    // n1 comes in again as open with one reply, yet the dialog holds on to the closed answer it
    // had received.
    await dialog.show({ ...NOVEDAD, respuestas_historial: [RESPUESTA] });
    expect(dialog.buttons(), 'the page still has the older record').toEqual(['Volver']);
  });

  it('reads the case as it stands now, and again when a colleague has closed it', async () => {
    const dialog = await open();
    const read = (caso: Caso) => dialog.read('/novedades/n1').flush({ item: caso });
    // The record handed in has no replies, so it can't be closed until the read brings one.
    expect(dialog.buttons()).toEqual(['Volver']);
    read({ ...NOVEDAD, respuestas_historial: [RESPUESTA] });
    await dialog.settle();
    expect([dialog.replies().length, dialog.buttons()]).toEqual([1, ['Volver', 'Cerrar novedad']]);

    await dialog.press('Cerrar novedad');
    await dialog.write('Listo');
    await dialog.press('Cerrar novedad');
    // The conflict makes the dialog read the case again, and the second `refreshed` entry comes
    // from that read, not from the refused closing.
    dialog.posted('/cerrar').flush({ error: 'ya_cerrada' }, { status: 409, statusText: 'ya' });
    await dialog.settle();
    read({ ...NOVEDAD, estado: 'cerrada', respuestas_historial: [RESPUESTA, RESPUESTA] });
    await dialog.settle();
    expect(dialog.refreshed).toEqual(['n1 abierta', 'n1 cerrada']);
  });

  it('publishes what was typed before it closes, and stays open when that fails', async () => {
    const dialog = await open({ ...NOVEDAD, respuestas_historial: [RESPUESTA] });
    await dialog.write('Llegó la patrulla');
    const close = async (): Promise<void> => {
      await dialog.press('Cerrar novedad');
      await dialog.write('Listo');
      await dialog.press('Cerrar novedad');
    };
    await close();
    // The unsent reply goes first, and the closing waits for it: a closing posted after a failed
    // reply would lose what was typed.
    const reply = dialog.posted('/respuestas');
    expect(reply.request.body).toEqual({ texto: 'Llegó la patrulla' });
    reply.flush(null, { status: 500, statusText: 'caído' });
    await dialog.settle();
    expect(box().value).toBe('Llegó la patrulla');

    // A single press tries both again, with the comment kept. `/cerrar` is posted as soon as the
    // reply is answered, without a `settle` between.
    await dialog.press('Cerrar novedad');
    dialog.posted('/respuestas').flush({ item: { ...NOVEDAD, respuestas_historial: [RESPUESTA, RESPUESTA] } });
    expect(dialog.posted('/cerrar').request.body).toEqual({ comentario: 'Listo' });
  });

  it('an answer that comes late neither reopens a closed case nor changes the one in view', async () => {
    const dialog = await open({ ...NOVEDAD, respuestas_historial: [RESPUESTA] });
    await reply(dialog, 'Primero');
    const late = dialog.posted('/respuestas');
    await dialog.press('Cerrar novedad');
    await dialog.write('Fin');
    await dialog.press('Cerrar novedad');
    dialog.posted('/cerrar').flush({ item: { ...NOVEDAD, estado: 'cerrada', respuestas_historial: [RESPUESTA, RESPUESTA, RESPUESTA] } });
    await dialog.show({ ...NOVEDAD, _id: 'n2' });
    // The late answer says "atendida" with two replies, against a closed record with three. It is
    // dropped, so `refreshed` keeps its one entry and n2 its empty thread.
    late.flush({ item: { ...NOVEDAD, estado: 'atendida', respuestas_historial: [RESPUESTA, RESPUESTA] } });
    await dialog.settle();
    expect([dialog.refreshed, dialog.replies()]).toEqual([['n1 cerrada'], []]);
  });

  it('lets reply only who may, and names an incident by how serious it is', async () => {
    // The permission for incidents gives no reply box in a novedad, though the same permission
    // does give one in the incident below.
    await open(NOVEDAD, ['incidencias.update']);
    expect(document.querySelector('textarea')).toBeNull();

    const fixture = TestBed.createComponent(IncidenciaDetailDialog);
    // "rara" is no known severity, and the heading falls back to "Baja".
    fixture.componentRef.setInput('incidencia', { _id: 'i1', criticidad: 'rara' });
    fixture.componentRef.setInput('visible', true);
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(0);
    TestBed.tick();
    expect(document.querySelector('textarea')).not.toBeNull();
    // The first dialog is still in the document, so the incident's is the last one.
    expect([...document.querySelectorAll('[role=dialog]')].at(-1)?.textContent.trim()).toMatch(/^Baja/);
  });
});

// Kilobytes are rounded to whole numbers, so 1536 / 1024 = 1.5 reads "2 KB". Megabytes keep one
// decimal, and an empty file has no text at all.
it.each([
  [0, ''],
  [1023, '1023 B'],
  [1024, '1 KB'],
  [1536, '2 KB'],
  [1048576, '1.0 MB'],
])('a file of %s bytes weighs "%s"', (bytes, text) => {
  expect(pesoArchivo(bytes)).toBe(text);
});

// The extension counts in either case, as "FOTO.HEIC" shows, and a file with neither kind nor name
// gets the plain icon.
it('tells files apart by their kind, or else by their name', () => {
  const archivos = [{ mime: 'application/pdf' }, { nombre: 'FOTO.HEIC' }, { nombre: 'lista.csv' }, { nombre: 'acta.docx' }, {}];
  expect(archivos.map(iconoArchivo)).toEqual(['pi-file-pdf', 'pi-image', 'pi-file-excel', 'pi-file-word', 'pi-file']);
});
