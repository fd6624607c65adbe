/*
 * Drives the terminations page through its visible labels and plays the backend by answering each
 * request in turn. The open helper answers the first loads, openDetail opens the one row, and
 * saved answers the read, write and read again that make up a save. Many tests let the stored
 * record differ from RETIRO, as if a colleague had changed it meanwhile, and check what is then
 * sent, asked or told. The tests after the page's own cover the conversions in retiro.ts, which
 * need no page.
 */
import type { Provider } from '@angular/core';
import { SocketService } from '@core/live/socket-service';
import { Questions } from '@core/messages/questions';
import { FakeSocket } from '@testing/fake-socket';
import { OpenPage } from '@testing/open-page';
import { cuerpoDeRetiro, formDeRetiro, motivosDe, Retiro } from './retiro';
import { RetirosPage } from './retiros-page';

/**
 * Both the row of the list and the stored record in these tests. It is shared, so a test that
 * needs another state spreads it into a new object instead of changing it. Both clearance lines
 * are pending and have an _id, by which a test can tell them from lines just added.
 */
const RETIRO: Retiro = {
  _id: 'r1',
  employee_nombre: 'Ana Mina',
  employee_cedula: '77',
  cargo_texto: 'Guarda',
  estado: 'en_proceso',
  motivo: 'renuncia',
  motivo_nombre: 'Renuncia',
  fecha_retiro: '2026-12-31',
  paz_salvo_ok: 0,
  paz_salvo_total: 2,
  paz_y_salvo: [
    { _id: 'p1', item: 'Carné', estado: 'pendiente', obs: '' },
    { _id: 'p2', item: 'Llaves', estado: 'pendiente', obs: '' },
  ],
};
const PATH = '/retiros/r1';

describe('RetirosPage', () => {
  // Providers given by a test are joined by a fake socket. The three answers are the loads the
  // page makes on its own; they must be given before a test goes on to its own requests.
  function open(permissions?: readonly string[], providers: Provider[] = []) {
    providers.push({ provide: SocketService, useValue: new FakeSocket() });
    const page = new OpenPage(RetirosPage, { permissions, providers });
    page.answer('GET', '/retiros/motivos', { renuncia: 'Renuncia', otro: { nombre: 'Otro' } });
    page.answer('GET', '/retiros/kpis', { kpis: { en_proceso: 1, sin_pago: 0 } });
    // For a GET, the answer helper gives back the query that was sent; for a PUT or POST, the
    // body. The motive filter starts as null and so is absent from this query.
    expect(page.answer('GET', '/retiros', { items: [RETIRO], total: 1 })).toBe('page=1&limit=25&estado=en_proceso');
    return page;
  }
  async function openDetail(page: OpenPage<RetirosPage>, retiro = RETIRO): Promise<void> {
    await page.press('Ana Mina');
    page.answer('GET', PATH, { item: retiro });
    await page.settle();
  }
  /** The stored termination is read, changed and read again. */
  async function saved(page: OpenPage<RetirosPage>, stored = RETIRO): Promise<unknown> {
    // The order matters: the PUT goes out after the first read has been answered, since what is
    // sent depends on what is stored by then.
    page.answer('GET', PATH, { item: stored });
    const body = page.answer('PUT', PATH, {});
    page.answer('GET', PATH, { item: stored });
    await page.settle();
    return body;
  }

  it('stores what was typed before the end, asks about the open clearance, and keeps the colleague’s ticks', async () => {
    const page = open();
    await openDetail(page);
    await page.write('Agregar concepto', ' Locker ');
    await page.press('Agregar el concepto');
    await page.write('Observación de Llaves', 'Falta una');
    await page.press('Cerrar retiro');
    // Closing reads the record once before the save begins with a read of its own, hence this
    // answer ahead of the ones in saved.
    page.answer('GET', PATH, { item: RETIRO });
    // Between those two reads the colleague ticks p1, which is still pending in the form on
    // screen.
    const theirs = RETIRO.paz_y_salvo!.map((linea) => (linea._id === 'p1' ? { ...linea, estado: 'entregado' as const } : linea));
    const body = (await saved(page, { ...RETIRO, paz_y_salvo: theirs })) as Retiro;
    // Three sources meet in one body: the tick on p1 comes from the stored record, the remark on
    // p2 from the form, and the new line, trimmed and without _id, from the field for adding one.
    expect(body.paz_y_salvo).toEqual([
      { _id: 'p1', item: 'Carné', estado: 'entregado', obs: '' },
      { _id: 'p2', item: 'Llaves', estado: 'pendiente', obs: 'Falta una' },
      { item: 'Locker', estado: 'pendiente', obs: '' },
    ]);
    // The first attempt does not force. It is answered by hand because the refusal needs a body
    // naming the pending items beside its status 422.
    const [refused] = page.waiting('POST', `${PATH}/cerrar`);
    expect(refused?.request.body).toEqual({ forzar: false });
    refused?.flush({ detail: { pendientes: ['Llaves'] } }, { status: 422, statusText: 'refused' });
    await page.settle();
    // "Cerrar de todas formas" saves again.
    page.answer('GET', PATH, { item: { ...RETIRO, paz_y_salvo: theirs } });
    await saved(page);
    expect(page.answer('POST', `${PATH}/cerrar`, {})).toEqual({ forzar: true });
    // After closing, the worker is looked up by cedula, and the state found there decides the
    // message: "inactivo" here, "activo" in the test with the proof of payment.
    expect(page.answer('GET', '/employees', { items: [{ cedula: '77', estado: 'inactivo' }] })).toBe('search=77&limit=5');
    expect(page.told).toEqual(['Retiro cerrado: El colaborador quedó inactivo.']);
  });

  it('prints and signs nothing that could not be stored', async () => {
    const page = open();
    await openDetail(page);
    await page.press('Enviar carta a firma');
    // The letter has changed since the dialog was opened, so the first press ends in a message,
    // with no PUT to answer.
    page.answer('GET', PATH, { item: { ...RETIRO, carta_texto: 'De Luis' } });
    await page.settle();
    expect(page.told).toEqual([expect.stringContaining('El retiro cambió mientras lo tenía abierto')]);
    await page.press('Enviar carta a firma');
    // The second press finds the same letter as the last read and goes on to save. That save
    // fails, so no request for a signature may be waiting, and the one further message is the
    // error.
    page.answer('GET', PATH, { item: { ...RETIRO, carta_texto: 'De Luis' } });
    page.answer('GET', PATH, { item: RETIRO });
    page.answer('PUT', PATH, 500);
    await page.settle();
    expect([page.waiting('POST', `${PATH}/firma`), page.told.slice(1)]).toEqual([[], ['Error: ']]);
  });

  it('has one letter signed: of two people’s, none is replaced unasked', async () => {
    const asked: string[] = [];
    const answers = [false, true];
    // Notes each question as text and answers in turn, no and then yes. The push returns the new
    // length, which is above 0, so the result is the next answer.
    const ask = (question: object) => Promise.resolve(asked.push(JSON.stringify(question)) > 0 && answers.shift());
    const page = open(undefined, [{ provide: Questions, useValue: { ask } }]);
    await openDetail(page);
    const deLuis = { ...RETIRO, carta_texto: 'Hasta el 30.' };
    await page.write('Carta al trabajador', 'Hasta el 31.');
    await page.press('Enviar carta a firma');
    page.answer('GET', PATH, { item: deLuis });
    await page.settle();
    // The press before the loop told of the change without asking, so the count of questions
    // equals the round. Each question quotes the colleague's letter. The no of round 1 must leave
    // no PUT; the yes of round 2 lets the user's own letter through.
    for (const times of [1, 2]) {
      await page.press('Enviar carta a firma');
      page.answer('GET', PATH, { item: deLuis });
      page.answer('GET', PATH, { item: deLuis });
      await page.settle();
      expect([asked.length, asked.at(-1)]).toEqual([times, expect.stringContaining('Hasta el 30.')]);
      if (times === 1) expect(page.waiting('PUT', PATH)).toEqual([]);
    }
    expect(page.answer('PUT', PATH, {})).toMatchObject({ carta_texto: 'Hasta el 31.' });
  });

  it('waits until what was pressed is done, and then shows what is stored if a colleague has closed it', async () => {
    const page = open();
    await openDetail(page);
    await page.write('Carta al trabajador', 'Sin guardar');
    await page.press('Guardar');
    // While the save is under way the dialog cannot be closed with its button; the last check
    // expects the button back.
    expect(document.querySelector('.p-dialog-close-button')).toBeNull();
    page.answer('GET', PATH, { item: RETIRO });
    await page.settle();
    // The 409 makes the page read the record again, and the closed version replaces the unsaved
    // text.
    page.answer('PUT', PATH, 409);
    page.answer('GET', PATH, { item: { ...RETIRO, estado: 'cerrado', carta_texto: 'La que firmó' } });
    await page.settle();
    const carta = document.querySelector<HTMLTextAreaElement>('[aria-label="Carta al trabajador"]');
    expect([carta?.value, !!document.querySelector('.p-dialog-close-button')]).toEqual(['La que firmó', true]);
  });

  it('keeps the link to a support that arrived while the rest was being saved', async () => {
    const page = open();
    await openDetail(page);
    const [input] = document.querySelectorAll<HTMLInputElement>('input[type=file]');
    // The browser does not let a script assign a plain array to files, so the property is defined
    // over the input's own.
    Object.defineProperty(input, 'files', { value: [new File(['x'], 'renuncia.pdf')] });
    input!.dispatchEvent(new Event('change'));
    await page.press('Guardar');
    page.answer('GET', PATH, { item: RETIRO });
    page.answer('PUT', PATH, {});
    // This read is held back. It was asked for before the support was attached, so its late answer
    // has no link, and a further read must bring it.
    const [reading] = page.waiting('GET', PATH);
    page.answer('POST', '/uploads/misc', { url: 'https://a.co/renuncia.pdf' });
    await page.settle();
    page.answer('POST', `${PATH}/soporte`, {});
    await page.settle();
    reading?.flush({ item: RETIRO });
    page.answer('GET', PATH, { item: { ...RETIRO, renuncia_url: 'https://a.co/renuncia.pdf' } });
    await page.settle();
    expect(page.text()).toContain('Ver renuncia');
  });

  it('says that it was stored, also where it could not be read again', async () => {
    const page = open();
    await openDetail(page);
    await page.write('Hechos y causal', 'Se mudó.');
    await page.press('Guardar');
    page.answer('GET', PATH, { item: RETIRO });
    expect(page.answer('PUT', PATH, {})).toMatchObject({ hechos: 'Se mudó.' });
    // The PUT has succeeded, so the failed read afterwards must not add an error to the one
    // message.
    page.answer('GET', PATH, 500);
    await page.settle();
    expect(page.told).toEqual(['Guardado: ']);
  });

  // The upload answer picks the path: an object is a stored file, and the number 500 a failed
  // upload, after which neither a save nor a closing request is answered.
  it.each([
    ['closes once the proof of payment is there', { url: 'https://a.co/pago.pdf' }, 'Retiro cerrado: El colaborador sigue activo.'],
    ['stays open without it', 500, expect.stringContaining('El retiro sigue en proceso')],
  ])('%s', async (_, upload, told) => {
    const page = open();
    await openDetail(page);
    const [, input] = document.querySelectorAll<HTMLInputElement>('input[type=file]');
    Object.defineProperty(input, 'files', { value: [new File(['x'], 'pago.pdf')] });
    input!.dispatchEvent(new Event('change'));
    await page.press('Cerrar retiro');
    // Closing waits for the upload to end before it reads anything.
    expect(page.waiting('GET', PATH)).toEqual([]);
    page.answer('POST', '/uploads/misc', upload);
    await page.settle();
    if (typeof upload === 'object') {
      expect(page.answer('POST', `${PATH}/soporte`, {})).toEqual({ tipo: 'pago', ...upload });
      await page.settle();
      page.answer('GET', PATH, { item: RETIRO });
      await saved(page);
      page.answer('POST', `${PATH}/cerrar`, {});
      // By the next contract.
      page.answer('GET', '/employees', { items: [{ cedula: '77', estado: 'activo' }] });
    }
    await page.settle();
    expect([page.waiting('POST', `${PATH}/cerrar`), page.told.at(-1)]).toEqual([[], told]);
  });

  it('begins each termination with nothing left of the one before', async () => {
    const page = open();
    await openDetail(page);
    // Typed but not added, so the text is still in the field when the record is opened again.
    await page.write('Agregar concepto', 'Bicicleta');
    await openDetail(page);
    expect([...document.querySelectorAll('input')].some(({ value }) => value === 'Bicicleta')).toBe(false);
  });

  it('only shows what has ended', async () => {
    const page = open();
    await openDetail(page, { ...RETIRO, estado: 'cerrado', cerrado_por_nombre: 'Claudia', cerrado_en: '2026-12-20T15:00:00.000Z' });
    // 15:00 UTC is expected as 10:00, five hours behind.
    expect(page.text()).toContain('Cerrado por Claudia el 20 dic 2026 - 10:00.');
    expect(document.querySelectorAll('.p-dialog textarea:not([disabled])')).toHaveLength(0);
    expect(page.texts('.p-dialog button').filter(Boolean)).toEqual(['PDF carta', 'PDF paz y salvo', 'Cerrar ventana']);
  });
});

// Five shapes of one catalogue: lists under motivos or items, a bare list, and objects with the
// key as property name. Each must give the same single option.
it.each([
  [{ motivos: [{ clave: 'a', nombre: 'A' }] }],
  [{ items: [{ value: 'a', label: 'A' }] }],
  [[{ key: 'a', nombre: 'A' }]],
  [{ a: 'A' }],
  [{ motivos: { a: { nombre: 'A' } } }],
])('reads the catalogue of motives however it comes: %j', (answer) => {
  expect(motivosDe(answer)).toEqual([{ value: 'a', label: 'A' }]);
});

it('sends days alone, however they came', () => {
  expect(cuerpoDeRetiro(formDeRetiro({ ...RETIRO, fecha_retiro: '2026-12-31T05:00:00.000Z' })).fecha_retiro).toBe('2026-12-31');
});

// 10.5 rounds up to 11. The two lines share the name "Carné" and differ in having an _id, so
// joining lines by name would lose one.
it('sends whole pesos, and two lines of one name as two', () => {
  const [carne] = RETIRO.paz_y_salvo!;
  const form = {
    ...formDeRetiro(RETIRO),
    pago_valor: 10.5,
    paz_y_salvo: [carne!, { item: 'Carné', estado: 'entregado' as const, obs: 'x' }],
  };
  expect(cuerpoDeRetiro(form)).toMatchObject({
    pago_valor: 11,
    paz_y_salvo: [
      { _id: 'p1', item: 'Carné' },
      { item: 'Carné', estado: 'entregado', obs: 'x' },
    ],
  });
});
