/*
 * Drives the desk page, its list and counts and both dialogs, with a fake socket and requests
 * answered by hand. open() answers what the page asks for at the start; from there each test
 * presses, writes and answers in turn, and the order of the answers plays out lost replies, a
 * colleague's changes and dialogs closed too early. page.answer returns what was sent, and
 * page.told collects the messages as title and detail.
 */
import { SocketService } from '@core/live/socket-service';
import { FakeSocket } from '../../../testing/fake-socket';
import { OpenPage, PageSetting } from '../../../testing/open-page';
import { PqrsPage } from './pqrs-page';

/**
 * It has no tema, hence the tema of '' in the bodies below, and its centre 'c9' isn't among the
 * two that open() offers.
 */
const UNA = {
  _id: 'p1',
  radicado: 'PQRS-2026-00001',
  tipo: 'queja',
  tipo_label: 'Queja',
  relacion: 'cliente',
  origen: 'web',
  area: 'operaciones',
  nombre: 'Ana Gil',
  descripcion: 'No abrieron',
  estado: 'recibida',
  created_at: '2026-12-01T15:00:00Z',
  centro_costo_id: 'c9',
};
/**
 * The second record shows whether something meant for the first one ends up in the wrong dialog.
 */
const OTRA = { ...UNA, _id: 'p2', radicado: 'PQRS-2026-00002', nombre: 'Luis Rey' };
const ENLACE = { url: 'https://consola.example/pqrs/encuesta/abc', vence: '2027-01-05T15:00:00Z' };
/**
 * With 'c1' as the only centre, no choice is needed when filing.
 */
const UN_CENTRO = { user: { role: 'coordinador_seguridad', employee: { master_centros_costo: ['c1'] } } };

const LIVE = { providers: [{ provide: SocketService, useValue: new FakeSocket() }] };

/**
 * me is taken out as the answer to /auth/me, by default a superadmin; whatever else is given goes
 * on to OpenPage.
 */
function open({ me = { user: { role: 'superadmin' } }, ...setting }: PageSetting & { me?: object } = {}) {
  const page = new OpenPage(PqrsPage, { ...LIVE, ...setting });
  const centros = [
    { id: 'c1', nombre: 'Cali' },
    { id: 'c2', nombre: 'Pasto' },
  ];
  page.answer('GET', '/public/pqrs/opciones', { centros });
  page.answer('GET', '/pqrs', { items: [UNA, OTRA], total: 2 });
  page.answer('GET', '/pqrs/resumen', { recibidas: 2, en_tramite: 0 });
  page.answer('GET', '/auth/me', me);
  return page;
}

// The hook may name copied although it is declared below: its body runs only when a test starts,
// after the whole module has been evaluated. The calls are cleared each time, so that a test
// counts only its own.
beforeEach(() => {
  Object.defineProperty(navigator, 'clipboard', { configurable: true, value: { writeText: copied } });
  copied.mockClear();
});
const copied = vi.fn(() => Promise.resolve());

// Possible only because the property was defined as configurable.
afterEach(() => Reflect.deleteProperty(navigator, 'clipboard'));

describe('PqrsPage', () => {
  it('counts, and filters by state or by what is overdue, never by both', async () => {
    const page = open();
    // A count of 0 stays 0, while one that the summary doesn't carry is shown as a dash.
    expect(page.texts('mv-figure-card')).toEqual(['Recibidas 2', 'En trámite 0', 'Vencidas —', 'Respondidas —', 'Cerradas —']);
    await page.press('Vencidas');
    expect(page.answer('GET', '/pqrs', { items: [], total: 0 })).toBe('page=1&limit=25&vencidas=true');
    expect(page.text()).toContain('Solo vencidas');
    // When the summary fails, the old 2 mustn't stay: a dash takes its place.
    page.answer('GET', '/pqrs/resumen', 500);
    expect(page.texts('mv-figure-card')[0]).toBe('Recibidas —');
    await page.press('Respondidas');
    // The state has replaced vencidas in the query, not joined it.
    expect(page.answer('GET', '/pqrs', { items: [], total: 0 })).toBe('page=1&limit=25&estado=respondida');
    expect(page.text()).not.toContain('Solo vencidas');
  });

  it('files in the one cost centre that the person has, also when that is known late', async () => {
    const page = new OpenPage(PqrsPage, LIVE);
    // The dialog is opened before centres or user are known; both answers come while it already
    // stands open.
    await page.press('Radicar PQRS');
    page.answer('GET', '/public/pqrs/opciones', { centros: [{ _id: 'c1', label: 'Cali' }] });
    page.answer('GET', '/auth/me', UN_CENTRO);
    await page.settle();
    expect(page.text()).toContain('Se radica en su centro de costo.');
    await page.write('Nombre', 'Eva');
    await page.write('Descripción', 'Llamó por la puerta');
    await page.press('Radicar');
    // Nobody picked a centre, yet the body carries 'c1'.
    expect(page.answer('POST', '/pqrs', { item: { radicado: 'PQRS-2026-00003' } })).toMatchObject({ centro_costo_id: 'c1', nombre: 'Eva' });
    expect(page.told).toEqual(['Radicada: PQRS-2026-00003']);
  });

  it('files once what was filed although nobody said so, and tells of both where it was corrected since', async () => {
    const page = open();
    const radicar = async (descripcion: string): Promise<void> => {
      await page.write('Descripción', descripcion);
      await page.press('Radicar');
    };
    // Created just now, because only a record less than an hour old is taken for the one of the
    // lost try. Its description is that of the first press.
    const guardada = { ...OTRA, descripcion: 'Llamo por la puerta', created_at: new Date().toISOString() };
    // In the first round the same text is sent again, so the stored one is found, updated and
    // read. In the second the accent is corrected, which can't be changed in a filed one: another
    // is posted and both are told.
    for (const descripcion of ['Llamo por la puerta', 'Llamó por la puerta']) {
      await page.press('Radicar PQRS');
      await page.write('Nombre', OTRA.nombre);
      await radicar(guardada.descripcion);
      // A 504 doesn't say whether the record was stored, which is just the doubt that the next
      // press has to settle.
      page.answer('POST', '/pqrs', 504);
      await page.settle();
      await radicar(descripcion);
      expect(page.answer('GET', '/pqrs', { items: [UNA, guardada], total: 2 })).toContain('search=Luis');
      if (descripcion === guardada.descripcion) {
        page.answer('PUT', '/pqrs/p2', {});
        page.answer('GET', '/pqrs/p2', { item: guardada });
      } else page.answer('POST', '/pqrs', { item: { _id: 'p3', radicado: 'PQRS-2026-00003' } });
      await page.settle();
      // Filing makes the page read its list again; that request is answered here, so that it isn't
      // still waiting in the next round.
      page.answer('GET', '/pqrs', { items: [], total: 0 });
    }
    // Each round also tells of the error of its 504, which is left out here.
    expect(page.told.filter((dicho) => !dicho.startsWith('Error'))).toEqual([
      'Radicada: PQRS-2026-00002',
      'Radicada: PQRS-2026-00003',
      expect.stringMatching(/^También quedó radicada la PQRS-2026-00002/),
    ]);
  });

  it('saves an answer over what a colleague has changed, and shows the record anew', async () => {
    const page = open();
    await page.press('PQRS-2026-00001');
    page.answer('GET', '/pqrs/p1', { item: UNA });
    await page.settle();
    await page.write('Respuesta', 'Ya abrimos');
    await page.press('Guardar');
    // The save reads first: the area that a colleague has set goes back as 'gerencia', although
    // the form was opened with 'operaciones'. State and centre weren't changed here and don't
    // travel.
    page.answer('GET', '/pqrs/p1', { item: { ...UNA, area: 'gerencia' } });
    expect(page.answer('PUT', '/pqrs/p1', {})).toEqual({ area: 'gerencia', tema: '', respuesta: 'Ya abrimos' });
    // After the PUT the dialog asks for the record once more.
    page.answer('GET', '/pqrs/p1', { item: { ...UNA, estado: 'respondida' } });
    expect(page.told).toEqual(['Guardado: ']);
  });

  it('replaces the answer that a colleague gave meanwhile only when asked again', async () => {
    const shown = vi.spyOn(Element.prototype, 'scrollIntoView');
    const page = open();
    await page.press('PQRS-2026-00001');
    page.answer('GET', '/pqrs/p1', { item: UNA });
    await page.settle();
    await page.write('Respuesta', 'La mía');
    await page.press('Guardar');
    const respondida = { ...UNA, area: 'gerencia', estado: 'respondida', respuesta: 'La de Eva', respondida_por: 'Eva Paz' };
    page.answer('GET', '/pqrs/p1', { item: respondida });
    await page.settle();
    // The save has stopped after its read: no PUT may be waiting.
    expect(page.waiting('PUT', '/pqrs/p1')).toEqual([]);
    expect(page.text()).toContain('Eva Paz ya respondió');
    // mock.contexts holds the element on which each call was made, so this shows that it was the
    // notice that was scrolled to.
    expect(shown.mock.contexts).toContain(document.querySelector('.notice'));
    expect(page.text()).toContain('La de Eva');
    // The typed text stays in its field, while the colleague's answer is shown as well.
    expect(document.querySelector('textarea')!.value).toBe('La mía');

    // The warning has made the colleague's answer the base, so the same stored record no longer
    // stops the save.
    await page.press('Guardar');
    page.answer('GET', '/pqrs/p1', { item: respondida });
    expect(page.answer('PUT', '/pqrs/p1', {})).toEqual({ area: 'gerencia', tema: '', respuesta: 'La mía' });
    expect(page.told).toEqual(['No se guardó: Otra persona ya respondió la PQRS-2026-00001.', 'Guardado: ']);
  });

  it('corrects one’s own answer, whose save was stored although nobody said so', async () => {
    const page = open();
    await page.press('PQRS-2026-00001');
    page.answer('GET', '/pqrs/p1', { item: UNA });
    await page.settle();
    await page.write('Respuesta', 'Se abrira el lunes');
    await page.press('Guardar');
    page.answer('GET', '/pqrs/p1', { item: UNA });
    // The reply gets lost although the answer was stored, as the next read shows.
    page.answer('PUT', '/pqrs/p1', 504);
    await page.settle();
    await page.write('Respuesta', 'Se abrirá el lunes');
    await page.press('Guardar');
    // The stored text is what the first try sent, so it counts as one's own. Otherwise '' before,
    // 'Se abrira el lunes' stored and 'Se abrirá el lunes' typed would all differ, and the save
    // would stop as if a colleague had answered.
    page.answer('GET', '/pqrs/p1', { item: { ...UNA, estado: 'respondida', respuesta: 'Se abrira el lunes', respondida_por: 'Yo' } });
    expect(page.answer('PUT', '/pqrs/p1', {})).toMatchObject({ respuesta: 'Se abrirá el lunes' });
  });

  it('gives a rating link to the PQRS that asked for it, and keeps what is being typed', async () => {
    const page = open();
    await page.press('PQRS-2026-00001');
    page.answer('GET', '/pqrs/p1', { item: UNA });
    await page.settle();
    await page.press('Enlace de encuesta');
    page.answer('GET', '/pqrs/p1', { item: UNA });
    await page.settle();
    await page.press('Cerrar');
    await page.press('PQRS-2026-00002');
    page.answer('GET', '/pqrs/p2', { item: OTRA });
    // The link of the first PQRS arrives while the second is open: it may be neither copied nor
    // shown there.
    page.answer('POST', '/pqrs/p1/encuesta-enlace', ENLACE);
    await page.settle();
    expect([copied.mock.calls.length, page.text().includes(ENLACE.url)]).toEqual([0, false]);

    await page.write('Respuesta', 'A medias');
    // Presses for a link and answers the read that comes before it; a POST follows only if the
    // expiry is still the one known here.
    const pedir = async (guardada: object): Promise<void> => {
      await page.press('Enlace de encuesta');
      page.answer('GET', '/pqrs/p2', { item: guardada });
      await page.settle();
    };
    await pedir(OTRA);
    // A relative address is refused with an error, and nothing is copied.
    page.answer('POST', '/pqrs/p2/encuesta-enlace', { url: '/pqrs/encuesta/abc' });
    // A colleague has just sent one, which the next would end.
    const enviada = { ...OTRA, encuesta_vence: '2027-01-10T05:00:00Z' };
    await pedir(enviada);
    // splice takes the warning out of the list and leaves the error before it, which is why the
    // last expectation names only the error and the copy.
    expect(page.told.splice(1)).toEqual([expect.stringMatching(/^Otra persona ya envió un enlace/)]);
    // The colleague's expiry is known by now, so the same record lets the request through.
    await pedir(enviada);
    page.answer('POST', '/pqrs/p2/encuesta-enlace', ENLACE);
    await page.settle();
    // Copied once in the whole test, neither for the first PQRS nor for the relative address.
    expect(copied.mock.calls).toEqual([[ENLACE.url]]);
    expect(page.text()).toContain('Nuevo enlace de encuesta');
    expect(document.querySelector('textarea')!.value).toBe('A medias');
    expect(page.told).toEqual(['Error: No se pudo generar el enlace de la encuesta', 'Enlace copiado: ']);
  });

  it('only shows, to whom may not change anything', async () => {
    // With pqrs.read alone the record can still be opened, but its answer field is disabled and
    // the footer offers nothing except closing.
    const page = open({ permissions: ['pqrs.read'] });
    expect(page.text()).not.toContain('Radicar PQRS');
    await page.press('PQRS-2026-00001');
    page.answer('GET', '/pqrs/p1', { item: UNA });
    await page.settle();
    expect(page.texts('.p-dialog-footer button')).toEqual(['Cerrar']);
    expect(document.querySelector('textarea')!.disabled).toBe(true);
  });
});
