/*
 * Drives the whole candidates page through its buttons, fields, visible text and HTTP requests,
 * with a fake in place of the socket. `open` builds the page and answers its first list request;
 * after that a test acts as a user would and answers the requests that this sets off. `page.told`
 * holds the messages shown, each as title and detail joined by a colon. Several tests lose or hold
 * back an answer on purpose, to see that nothing is sent twice or too early.
 */
import { TestBed } from '@angular/core/testing';
import { SocketService } from '@core/live/socket-service';
import { OpenPage } from '@testing/open-page';
import { FakeSocket } from '@testing/fake-socket';
import { CandidatosListPage } from './candidatos-list-page';

const PATH = '/candidatos';
const ANA = {
  _id: 'c1',
  nombres: 'ANA',
  apellidos: 'GIL',
  cedula: '123',
  email: 'ana@b.co',
  estado: 'enviado',
  centro_costo_id: 'cali',
  genero: 'femenino',
};
/**
 * In 'en_progreso', so rows made from it can be sent the mail again and turned down; `ANA` is in
 * 'enviado', which does not allow the mail.
 */
const BOT = { _id: 'c2', nombres: 'LUIS', apellidos: 'MINA', cedula: '456', email: 'luis@b.co', estado: 'en_progreso', origen: 'bot' };

/**
 * The page keeps its template in a file of its own, so compilation is awaited before the component
 * is created. Called without items, it opens the page with an empty list.
 */
async function open(...items: object[]): Promise<OpenPage<CandidatosListPage>> {
  await TestBed.configureTestingModule({ imports: [CandidatosListPage] }).compileComponents();
  const page = new OpenPage(CandidatosListPage, { providers: [{ provide: SocketService, useValue: new FakeSocket() }] });
  page.answer('GET', PATH, { items, total: items.length });
  return page;
}

describe('CandidatosListPage', () => {
  it('names the state that has no candidates, and searches once after typing', async () => {
    const page = await open();
    expect(page.text()).toContain('No hay candidatos');
    await page.press('Todos');
    await page.press('En progreso');
    // `answer` returns what was sent, here the query: the chosen state travels as `estado`,
    // together with page 1.
    expect(page.answer('GET', PATH, { items: [], total: 0 })).toBe('page=1&limit=20&estado=en_progreso');
    expect(page.text()).toContain('No hay candidatos en estado "en progreso"');
  });

  it('offers what the state allows, and tells why a mail was not sent again', async () => {
    const page = await open(BOT);
    await page.press('Acciones');
    // 'en_progreso' allows neither reopening nor approving, so of the three changes of state only
    // the rejection is listed. Separators are not menu items and do not appear here.
    expect(page.texts('[role=menuitem]')).toEqual([
      'Ver detalle',
      'Editar datos del candidato',
      'Reenviar correo de acceso',
      'Cambiar a "Rechazado"',
      'Ya está creado como empleado',
      'Eliminar',
    ]);
    await page.press('Reenviar correo de acceso');
    page.answer('POST', `${PATH}/c2/reenviar-correo`, 409);
    expect(page.told).toEqual(['No se pudo reenviar: No pudimos reenviar el correo. Intenta nuevamente.']);
  });

  it('corrects somebody whose phone came as a number, and says which field the backend refuses', async () => {
    // The record's type declares the phone as a string; a number has to get through opening and
    // saving the form all the same.
    const page = await open({ ...ANA, telefono_inicial: 3001234567 });
    await page.press('Acciones');
    await page.press('Editar datos del candidato');
    // The dialogs come by dynamic import. Until that has settled and the page has rendered, there
    // is no form and no request for the cost centres to answer.
    await vi.dynamicImportSettled();
    await page.settle();
    page.answer('GET', '/centros-costo', { items: [{ _id: 'cali', label: 'Cali' }] });
    await page.settle();
    await page.write('Número de documento', '12');
    await page.press('Guardar cambios');
    page.answer('GET', `${PATH}/c1`, { item: { ...ANA, telefono_inicial: 3001234567 } });
    const detail = 'El número de documento no es válido.';
    // Flushed by hand because this refusal needs a body: the `detail` of the 422 is what the
    // message must repeat.
    page.waiting('PATCH', `${PATH}/c1/datos-basicos`)[0]?.flush({ detail }, { status: 422, statusText: 'refused' });
    await page.settle();
    expect(page.told).toEqual([`No se guardó: ${detail}`]);
  });

  it('shows the new cost centre, also where the answer came when another section was open', async () => {
    const page = await open(ANA);
    await page.press('Acciones');
    await page.press('Ver detalle');
    page.answer('GET', `${PATH}/c1`, { item: ANA });
    await page.press('Centro de costo');
    const items = [
      { _id: 'cali', label: 'Cali' },
      { _id: 'buga', label: 'Buga' },
    ];
    page.answer('GET', '/centros-costo', { items });
    await page.settle();
    await page.press('Cambiar centro de costo');
    await page.press('Buga');
    await page.press('Guardar');
    await page.press('Personal');
    // The answer arrives while "Personal" is open, so the section that asked for the change is no
    // longer on screen. Its new value has to come from the record read again, whose cost centre is
    // now Buga.
    page.answer('PATCH', `${PATH}/c1/datos-basicos`, {});
    page.answer('GET', `${PATH}/c1`, { item: { ...ANA, centro_costo_id: items[1] } });
    await page.press('Centro de costo');
    expect(page.text()).toContain('ActualBuga');
  });

  it('deletes a candidate once the mail under way has gone out', async () => {
    const page = await open(BOT);
    await page.press('Acciones');
    await page.press('Reenviar correo de acceso');
    await page.press('Acciones');
    await page.press('Eliminar');
    // The deletion was pressed but must not be sent yet, as the mail's POST is still unanswered.
    // Only after that answer is the DELETE there to be answered.
    expect(page.waiting('DELETE', `${PATH}/c2`)).toEqual([]);
    page.answer('POST', `${PATH}/c2/reenviar-correo`, {});
    page.answer('DELETE', `${PATH}/c2`, {});
    expect(page.told.at(-1)).toBe('Candidato eliminado: ');
  });

  it('turns somebody down once, though the first answer got lost', async () => {
    const page = await open(BOT);
    await page.press('Acciones');
    await page.press('Cambiar a "Rechazado"');
    await page.write('Motivo del rechazo', 'No cumple el perfil');
    await page.press('Rechazar candidato');
    // A 504 leaves open whether the rejection was carried out, so the dialog stays usable for a
    // second press.
    page.answer('PATCH', `${PATH}/c2/rechazar`, 504);
    await page.settle();
    await page.press('Rechazar candidato');
    page.answer('GET', `${PATH}/c2`, { item: { ...BOT, estado: 'rechazado' } });
    // The second press read the record and found it already 'rechazado': no PATCH is waiting, and
    // the user is told of success rather than of a refusal.
    expect([page.waiting('PATCH', `${PATH}/c2/rechazar`), page.told.at(-1)]).toEqual([
      [],
      'Candidato rechazado: Se registró el motivo en su historial.',
    ]);
  });

  it('registers somebody once, though the first answer got lost, and sends the access to the corrected address', async () => {
    const page = await open();
    await page.press('Nuevo candidato');
    page.answer('GET', '/centros-costo', { items: [{ _id: 'cali', label: 'Cali' }] });
    for (const [field, text] of [
      ['Número de documento', '1.012.345'],
      ['Nombres', 'Eva'],
      ['Apellidos', 'Mina'],
      ['Correo electrónico', 'eva@b.c'],
      ['Teléfono', '300'],
    ] as const)
      await page.write(field, text);
    await page.press('Género');
    await page.press('Femenino');
    await page.press('Centro de costo');
    await page.press('Cali');
    await page.press('Crear y enviar acceso');
    // The copy keeps the first body as it was sent, so that correcting the address in the form
    // cannot alter what is compared further down.
    const sent = structuredClone(page.answer('POST', PATH, 502)) as object;
    await page.write('Correo electrónico', 'eva@b.co');
    await page.press('Crear y enviar acceso');
    // More than one list request may be waiting, so all get the same answer. The one that matters
    // searches by the document number with its dots removed, "1.012.345" becoming "1012345", to
    // find out whether the lost POST had created the record.
    const lists = page.answerAll('GET', PATH, () => ({ items: [{ ...sent, _id: 'c9', estado: 'creado' }] }));
    expect(lists).toContain('search=1012345&limit=20');
    expect(page.answer('PATCH', `${PATH}/c9/datos-basicos`, {})).toEqual({ ...sent, email: 'eva@b.co' });
    page.answer('POST', `${PATH}/c9/reenviar-correo`, {});
    expect(page.told.at(-1)).toBe('Candidato creado: Se envió el correo de acceso a eva@b.co.');
  });

  it.each([
    [
      { migrado: { familia: 1, estudios: 1, referencias: 0, documentos: 2 }, employee: { nombres: 'ANA', apellidos: 'GIL' } },
      'Se pasaron 4 registros a la hoja de vida de ANA GIL.',
    ],
    [null, 'El candidato quedó cerrado y vinculado.'],
  ])('links a candidate to an employee and says how much was moved, as far as the answer does: %j', async (answer, told) => {
    const page = await open(ANA);
    await page.press('Acciones');
    await page.press('Ya está creado como empleado');
    // An answer of null must still end in a message, just without a count or a name; the other
    // case adds up 1 + 1 + 0 + 2 = 4.
    page.waiting('PATCH', `${PATH}/c1/vincular-empleado`)[0]?.flush(answer);
    expect(page.told).toEqual([`Consolidado: ${told}`]);
  });
});
