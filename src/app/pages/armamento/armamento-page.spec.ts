/*
 * Drives the whole armament page through its DOM, with HTTP, socket, permissions and questions
 * replaced by test doubles. Each test calls open, then alternates between acting as a user and
 * answering the requests that the action caused. Nothing is answered by itself: a request stays
 * open until asked is called with its path, so the order of these calls decides what the page
 * knows at each step.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { SocketService } from '@core/live/socket-service';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { FakeSocket } from '@testing/fake-socket';
import { ArmamentoPage } from './armamento-page';

const PISTOLA = {
  _id: 'a1',
  clase: 'pistola',
  marca: 'Córdova',
  serie: 'PI1',
  calibre: '9 mm',
  tipo_permiso: 'porte',
  estado: 'asignada',
  ubicacion_tipo: 'un',
  ubicacion_un_id: { _id: 'u1', nombre: 'TORRE' },
  ubicacion_centro_costo: 'Cali - Valle',
};
/**
 * The class "lanza" is absent from the table of classes, so the row must show the raw word.
 */
const BAJA = { _id: 'a2', clase: 'lanza', marca: 'X', serie: 'L1', tipo_permiso: 'no_aplica', ubicacion_tipo: 'armerillo', estado: 'baja' };

async function open(permissions: readonly string[] = ['create', 'update', 'delete', 'asignar']) {
  const socket = new FakeSocket();
  // Reading is granted in every test; the argument only adds further actions, so an empty list
  // means a user who can read and nothing else.
  TestBed.overrideProvider(AuthService, {
    useValue: { hasPermission: (code: string) => ['read', ...permissions].map((action) => `armamento.${action}`).includes(code) },
  });
  TestBed.overrideProvider(SocketService, { useValue: socket });
  TestBed.overrideProvider(Questions, { useValue: { ask: () => Promise.resolve(true) } });
  await TestBed.configureTestingModule({ imports: [ArmamentoPage] }).compileComponents();
  // The clock is faked before the component is created, so that timers the page starts obey
  // settle.
  vi.useFakeTimers();
  const page = TestBed.createComponent(ArmamentoPage).nativeElement as HTMLElement;
  // The helpers search the whole document, so the page has to be attached to it.
  document.body.append(page);
  const http = TestBed.inject(HttpTestingController);
  // Runs change detection, lets timers of up to 400 ms fire, and runs it again so that whatever
  // they changed reaches the DOM.
  const settle = async (): Promise<void> => {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(400);
    TestBed.tick();
  };
  /** What was asked of a path since the last time, answered. */
  const asked = async (path: string, answer: object | number): Promise<string[]> => {
    await settle();
    // A match takes requests off the open list, so each is reported once. Comparing the end of the
    // address keeps "/armas" from also catching "/armas/kpis".
    const requests: TestRequest[] = http.match(({ url }) => url.endsWith(path));
    for (const request of requests) {
      // Flushing a cancelled request would throw. It is skipped here but still appears in the
      // returned list, because the page did send it.
      if (request.cancelled) continue;
      if (typeof answer === 'number') request.flush(null, { status: answer, statusText: 'refused' });
      else request.flush(answer);
    }
    await settle();
    return requests.map(({ request }) => request.params.toString());
  };
  const press = async (name: string): Promise<void> => {
    // Names must match exactly, by aria-label or by trimmed text. Elements inside a hidden
    // container are passed over, so a control of a tab that isn't shown can't be pressed by
    // mistake.
    const found = [
      ...document.querySelectorAll<HTMLElement>('button, p-togglebutton, [role=tab], [role=menuitem], [role=option], [role=combobox]'),
    ]
      .filter((one) => !one.closest('[hidden]'))
      .find((one) => [one.ariaLabel, one.textContent.trim()].includes(name));
    if (!found) throw new Error(`There is no "${name}"`);
    found.click();
    await settle();
  };
  const type = async (label: string, text: string): Promise<void> => {
    const box = [...document.querySelectorAll('input')].find(({ ariaLabel }) => ariaLabel === label)!;
    box.value = text;
    box.dispatchEvent(new Event('input'));
    await settle();
  };
  const texts = (selector: string): string[] =>
    [...document.querySelectorAll(selector)]
      .filter((one) => !one.closest('[hidden]'))
      .map((one) => one.textContent.replace(/\s+/g, ' ').trim());
  await settle();
  return { socket, http, settle, asked, press, type, texts };
}

describe('ArmamentoPage', () => {
  it('shows where each weapon is, and asks for what the quick filters mean', async () => {
    const { asked, press, type, texts } = await open();
    expect(await asked('/armas', { items: [PISTOLA, BAJA], total: 70 })).toEqual(['page=1&limit=20']);
    // The last column, with the actions, is left out. Texts of neighbouring elements run together,
    // hence "PistolaCórdova"; the dash after "Porte" stands for the permit number that the record
    // lacks.
    expect(texts('tbody td:not(:last-child)')).toEqual([
      ...['', 'PistolaCórdova · 9 mm', 'PI1', 'Porte—', 'Sin fecha', 'Cali - ValleTORRE', 'Asignada'],
      ...['', 'lanzaX', 'L1', 'N/A', 'Sin fecha', 'Armerillo', 'Baja'],
    ]);
    await press('3');
    expect(await asked('/armas', { items: [PISTOLA], total: 70 })).toEqual(['page=3&limit=20']);
    await press('OK');
    // A quick filter goes back to page 1 although page 3 was open.
    expect(await asked('/armas', { items: [PISTOLA], total: 70 })).toEqual(['page=1&limit=20&estado_ne_baja=true&no_vencidas=true']);
    await press('Bajas');
    await type('Buscar por serie, marca…', ' PI ');
    // Two requests are expected because the filter's own was never answered before the typing. The
    // search goes out trimmed, " PI " as "PI".
    expect(await asked('/armas', { items: [BAJA], total: 1 })).toEqual([
      'page=1&limit=20&estado=baja',
      'page=1&limit=20&estado=baja&search=PI',
    ]);
    await press('Acciones');
    // All permissions are granted here, so it is the retired state that reduces the menu to
    // editing.
    expect(texts('[role=menuitem]')).toEqual(['Editar']);
  });

  it('a list whose tab was hidden while something changed is read again when it is shown, and only then', async () => {
    const { socket, asked, press } = await open();
    await asked('/armas', { items: [PISTOLA], total: 1 });
    await press('Asignaciones');
    expect(await asked('/arma-asignaciones', { items: [], total: 0 })).toHaveLength(1);
    await press('Inventario');
    // Going back to a tab where nothing has changed must not read its list again.
    expect(await asked('/armas', {})).toEqual([]);
    await press('Asignaciones');
    socket.tell('armamento:asignacion_creada');
    // The visible list is read at once, while the hidden inventory sends nothing until its tab is
    // opened.
    expect([(await asked('/arma-asignaciones', { items: [], total: 0 })).length, await asked('/armas', {})]).toEqual([1, []]);
    await press('Inventario');
    expect(await asked('/armas', { items: [PISTOLA], total: 1 })).toHaveLength(1);
  });

  it('says that figures are missing, and never 0 for them', async () => {
    const { asked, press, texts } = await open();
    await asked('/armas/kpis', 500);
    const figures = (): string[] => texts('mv-figure-card').map((text) => /(\d+|—)/.exec(text)?.[0] ?? '');
    // The fourth card's text has digits besides its figure, so its match is left open here; below,
    // its 0 reads as "060".
    expect(figures()).toEqual(['—', '—', '—', expect.any(String), '—']);
    await press('Reintentar');
    // The answer omits three counts. Once the request has succeeded those show 0; the dash is for
    // a failed one.
    await asked('/armas/kpis', { total: 7, disponibles: 4 });
    expect(texts('mv-figure-card').map((text) => text.replace(/\D/g, ''))).toEqual(['7', '4', '0', '060', '0']);
  });

  it('retires weapons after a question, the second while the first is on its way, and counts anew', async () => {
    const { http, asked, press, settle } = await open();
    await asked('/armas', { items: [PISTOLA, { ...PISTOLA, _id: 'a3' }], total: 2 });
    await asked('/armas/kpis', {});
    // Each DELETE stays unanswered while the loop goes on, so the second weapon is retired with
    // the first still pending.
    for (const menu of document.querySelectorAll<HTMLElement>('mv-action-menu button')) {
      menu.click();
      await settle();
      await press('Dar de baja');
    }
    const retired = http.match(({ method }) => method === 'DELETE');
    expect(retired.map(({ request }) => request.url.slice(-9))).toEqual(['/armas/a1', '/armas/a3']);
    for (const request of retired) request.flush({});
    // Both answers arrive before the page settles again, and together they may cause only one new
    // reading of the list.
    expect([(await asked('/armas', {})).length, (await asked('/armas/kpis', {})).length > 0]).toEqual([1, true]);
    expect(TestBed.inject(Messages).shown().at(-1)?.detail).toBe('Arma dada de baja.');
  });

  it('leaves alone an interval that somebody is typing, and looks for words with their accents', async () => {
    const { socket, asked, press, type, texts } = await open();
    await press('Mantenimiento');
    const item = (arma_id: string, marca: string, dias_restantes: number) => ({
      arma_id,
      clase: 'revolver',
      marca,
      serie: arma_id,
      dias_restantes,
      nivel: 'rojo',
    });
    const items = [item('m1', 'Córdova', -3), item('m2', 'Llama', 0), item('m3', 'Córdova', 12)];
    await asked('/pendientes', { items, intervalo_dias: 60 });
    expect(texts('tbody td:nth-child(6)')).toEqual(['Vencido hace 3 d', 'Hoy', 'En 12 d']);
    const box = document.querySelector<HTMLInputElement>('#intervalo-mantenimiento')!;
    expect(box.value).toBe('60');
    await type('Buscar por serie, marca, clase, UN…', 'córdova REVÓLVER');
    // Both words must be found, but in different columns: "córdova" in the brand and "REVÓLVER" in
    // the label of the class, whatever the case. That leaves m1 and m3. Without its accent,
    // "cordova" finds nothing.
    expect(texts('tbody tr')).toHaveLength(2);
    await type('Buscar por serie, marca, clase, UN…', 'cordova');
    expect(texts('tbody tr')).toHaveLength(0);

    box.value = '75';
    box.dispatchEvent(new Event('input', { bubbles: true }));
    socket.tell('armas:mantenimiento_changed');
    // The socket event makes the tab read again, and the answer carries a different interval, 90.
    // The 75 that was typed but not saved has to survive it.
    await asked('/pendientes', { items, intervalo_dias: 90 });
    expect(box.value).toBe('75');
  });

  it('offers who only reads nothing but to read', async () => {
    const { asked, press, texts } = await open([]);
    await asked('/armas', { items: [PISTOLA], total: 1 });
    await press('Acciones');
    // An empty list of menu items shows that the inventory has no action for a reader, whereas the
    // maintenance menu below keeps the history.
    expect([texts('mv-page-header button'), texts('[role=menuitem]')]).toEqual([[], []]);
    await press('Mantenimiento');
    await asked('/pendientes', { items: [{ arma_id: 'm1', clase: 'tonfa', dias_restantes: 1 }], intervalo_dias: 45 });
    // The interval is expected as plain text here; the space is optional because adjacent elements
    // may join without one.
    expect(texts('mv-mantenimiento-tab').join()).toMatch(/Mantenimiento cada ?45 días/);
    await press('Acciones');
    expect(texts('[role=menuitem]')).toEqual(['Ver historial']);
  });
});
