/*
 * Drives the whole billing page as a user does, pressing buttons and writing into fields by their
 * labels, while each test plays the server. open() answers the requests of the start, and its
 * abrir goes on to the documents and opens one. The order of the answers matters: a save is sent
 * only after the read before it was answered, and issuing only after the save. Many tests change
 * the document between those steps, then check the request bodies, the messages in page.told and
 * what is left in the fields.
 */
import { SocketService } from '@core/live/socket-service';
import { FakeSocket } from '@testing/fake-socket';
import { OpenPage } from '@testing/open-page';
import { FacturacionPage } from './facturacion-page';
import { MesaFacturacion } from './mesa-facturacion';

const DOC = '/facturacion/d1';
const PORTERIA = { _id: 'a', origen: 'c1', descripcion: 'Portería', cantidad: 1, valor_unitario: 100, total: 100 };
const EVENTO = { _id: 'b', origen: 'x1', descripcion: 'Evento', cantidad: 1, valor_unitario: 50, total: 50 };
/**
 * The balance is total less paid: 100 - 0 = 100. Tests with a payment override both, as 60 and 40.
 */
const SUMAS = { subtotal: 100, iva: 0, total: 100, pagado: 0, saldo: 100, periodo: '2026-12' };
const BORRADOR = { _id: 'd1', estado: 'borrador', items: [PORTERIA], notas: '', ...SUMAS };
/**
 * It keeps the id d1 of the draft, so a read of the draft can be answered with it, as if issued in
 * the meantime.
 */
const EMITIDA = { ...BORRADOR, estado: 'emitida', numero: 'MV-7', pagos: [] };
/**
 * A read of one document brings the client as a record beside it; a row of the list, made by fila,
 * has just the name.
 */
const leida = (item: object) => ({ item, cliente: { _id: 'k', nombre: 'Torres' } });

function open(permissions?: string[]) {
  const page = new OpenPage(FacturacionPage, { permissions, providers: [{ provide: SocketService, useValue: new FakeSocket() }] });
  // The start asks for the rules, the clients and the balances; these answers leave only what a
  // test itself sets off.
  page.answer('GET', '/facturacion/reglas', { reglas: { tipo: 'Factura', modo: 'ninguno' } });
  page.answer('GET', '/facturacion/clientes', { items: [{ _id: 'k', nombre: 'Torres', activo: true, conceptos: [] }] });
  page.answer('GET', '/facturacion/cartera', { items: [] });
  /** Shows the documents, and opens one. */
  const abrir = async (item: object) => {
    // The first opening sends one request for the list, which the tab makes by itself.
    await page.press('Documentos');
    page.answer('GET', '/facturacion', { items: [item] });
    // The button's label holds the number, or "borrador" without one: "Abrir MV-7 de Torres",
    // "Abrir borrador de Torres".
    await page.press(`Abrir ${(item as { numero?: string }).numero ?? 'borrador'} de Torres`);
    page.answer('GET', DOC, leida(item));
    await page.settle();
  };
  return { page, abrir };
}
const fila = (item: object) => ({ cliente: 'Torres', ...item });

describe('FacturacionPage', () => {
  it('generates a month and shows it; another month under "Solo" is read anew', async () => {
    const { page } = open();
    expect(page.text()).toContain('Factura mensuales por cliente, pagos y saldos');
    expect(page.texts('li.card strong')).toEqual(['$ 0', '$ 0', '0', '$ 0', '$ 0']);
    await page.write('Mes de trabajo', '2031-03');
    await page.press('Generar el mes');
    expect(page.answer('POST', '/facturacion/generar', { hechas: [1], omitidas: [1, 2, 3], sin_tarifa: 2 })).toEqual({
      periodo: '2031-03',
    });
    // One entry in hechas and three in omitidas are counted by length, while sin_tarifa is already
    // a number.
    expect(page.told).toEqual(['1 borradores creados o actualizados: 3 ya tenían documento · 2 sin conceptos vigentes']);
    await page.settle();
    // Generating switches the month filter on. The state and client filters are null and don't
    // appear in the query.
    expect(page.answer('GET', '/facturacion', { items: [] })).toBe('periodo=2031-03');
    await page.write('Mes de trabajo', '2031-04');
    expect(page.answer('GET', '/facturacion', { items: [] })).toBe('periodo=2031-04');
    await page.press('Generar el mes');
    // Lists that come as null count as empty, so the message says 0 and has no detail.
    page.answer('POST', '/facturacion/generar', { hechas: null, omitidas: null });
    expect(page.told.at(-1)).toBe('0 borradores creados o actualizados: ');
    await page.settle();
    // Month and filter are unchanged this time: the new read comes from going to a tab that is
    // already open.
    page.answer('GET', '/facturacion', { items: [] });
    await page.write('Mes de trabajo', '');
    // Without a month the list is read unfiltered, and generating stops at a warning before any
    // request.
    expect(page.answer('GET', '/facturacion', { items: [] })).toBe('');
    await page.press('Generar el mes');
    expect(page.told.at(-1)).toBe('Escoja el mes: ');
  });

  it('saves a draft with what a generation added to it meanwhile, and issues no line that nobody has seen', async () => {
    const { page, abrir } = open();
    await abrir(fila(BORRADOR));
    // The value travels as typed, comma included; the stored draft later brings it back as the
    // number 120.5.
    await page.write('Valor unitario', '120,5');
    await page.press('Guardar y emitir');
    // The read before the save brings a second line. What was typed stays on the first one, and
    // the new line is sent along with it.
    page.answer('GET', DOC, leida({ ...BORRADOR, items: [PORTERIA, EVENTO] }));
    expect(page.answer('PUT', DOC, {})).toEqual({ items: [{ ...PORTERIA, valor_unitario: '120,5' }, EVENTO], notas: '' });
    // The save went through, but the Evento line hadn't been on the screen yet, so issuing has to
    // wait for another press.
    expect(page.waiting('POST', `${DOC}/emitir`)).toEqual([]);
    expect(page.told).toEqual([expect.stringContaining('El documento cambió: ')]);
    const nueva = leida({ ...BORRADOR, items: [{ ...PORTERIA, valor_unitario: 120.5 }, EVENTO] });
    page.answer('GET', DOC, nueva);
    page.answer('GET', '/facturacion', { items: [] });
    await page.settle();

    await page.press('Guardar y emitir');
    // Now the read matches what is shown, so the same button saves and then issues.
    page.answer('GET', DOC, nueva);
    page.answer('PUT', DOC, {});
    page.answer('POST', `${DOC}/emitir`, { numero: 'MV-7' });
    expect(page.told.at(-1)).toBe('Emitida MV-7: ');
  });

  it('says that it was issued, or drafted, when the answer doesn’t name the document', async () => {
    const { page, abrir } = open();
    await abrir(fila(BORRADOR));
    await page.press('Guardar y emitir');
    page.answer('GET', DOC, leida(BORRADOR));
    page.answer('PUT', DOC, {});
    // A null body has no number to read: the message does without it instead of failing.
    page.waiting('POST', `${DOC}/emitir`)[0]?.flush(null);
    expect(page.told).toEqual(['Emitida: ']);
  });

  it('lets go of what was typed into a draft that a colleague has issued', async () => {
    const { page, abrir } = open();
    await abrir(fila(BORRADOR));
    await page.write('Concepto', 'Otra cosa');
    await page.press('Guardar');
    // The read already shows the document as issued, yet the save still goes out; it is the 409
    // that leads to the warning and the second read.
    page.answer('GET', DOC, leida(EMITIDA));
    page.answer('PUT', DOC, 409);
    page.answer('GET', DOC, leida(EMITIDA));
    await page.settle();
    expect(page.told).toEqual(['El documento cambió: Otra persona cambió el documento. Se volvió a cargar.']);
    // The typed "Otra cosa" has given way to the stored concept, as an issued document can't take
    // it any more.
    expect(document.querySelector<HTMLInputElement>('input[aria-label=Concepto]')?.value).toBe('Portería');
    expect(page.texts('.p-dialog-footer button')).toEqual(['PDF', 'Cerrar']);
  });

  it('leaves what is typed into one draft alone when the save of another is refused late', async () => {
    const { page, abrir } = open();
    await abrir(fila(BORRADOR));
    await page.press('Guardar');
    // Held back unanswered, so that the save of d1 is still under way when d2 is opened.
    const [lectura] = page.waiting('GET', DOC);
    await page.press('Cerrar');
    // The page provides its own mesa, so it is taken from the page's injector. Sending an id to
    // abrir opens a document without going through the list.
    page.fixture.debugElement.injector.get(MesaFacturacion).abrir.next('d2');
    page.answer('GET', '/facturacion/d2', leida({ ...BORRADOR, _id: 'd2' }));
    await page.settle();
    await page.write('Concepto', 'Ronda');
    // The late answer lets the save of d1 go out, and it is refused. That must neither read d2
    // again nor replace "Ronda" in its field, and the message names the document because its
    // dialog is closed.
    lectura?.flush(leida(EMITIDA));
    page.answer('PUT', DOC, 409);
    await page.settle();
    expect(page.waiting('GET', '/facturacion/d2')).toEqual([]);
    expect(page.told).toEqual([expect.stringContaining('Documento de Torres')]);
    expect(document.querySelector<HTMLInputElement>('input[aria-label=Concepto]')?.value).toBe('Ronda');
  });

  it('prints a draft as it stands on the screen', async () => {
    // No window opens in the test; null is also what a browser returns when it blocks one.
    vi.spyOn(window, 'open').mockReturnValue(null);
    const { page, abrir } = open();
    await abrir(fila(BORRADOR));
    await page.write('Valor unitario', '120');
    await page.press('PDF');
    page.answer('GET', DOC, leida(BORRADOR));
    // The PDF is asked for only after the save was answered; sooner, it would show the old value
    // of 100.
    expect(page.waiting('GET', `${DOC}/pdf`)).toEqual([]);
    expect(page.answer('PUT', DOC, {})).toMatchObject({ items: [{ valor_unitario: '120' }] });
    expect(page.waiting('GET', `${DOC}/pdf`)).toHaveLength(1);
  });

  it('makes the PDF of a second document while that of the first is on its way', async () => {
    vi.spyOn(window, 'open').mockReturnValue(null);
    const { page } = open();
    await page.press('Documentos');
    page.answer('GET', '/facturacion', { items: [fila(EMITIDA), fila({ ...EMITIDA, _id: 'd2', numero: 'MV-8' })] });
    await page.settle();
    await page.press('PDF de MV-7 de Torres');
    await page.press('PDF de MV-8 de Torres');
    // Both requests wait at the same time, neither having been dropped or queued behind the other.
    expect([DOC, '/facturacion/d2'].map((uno) => page.waiting('GET', `${uno}/pdf`).length)).toEqual([1, 1]);
  });

  const PAGO = { _id: 'p', fecha: '2026-12-24', valor: 60, medio: 'transferencia', registrado_por: 'Eva' };
  // Paid and balance stay at 60 and 40 whatever payments are passed: 100 - 60 = 40.
  const pagada = (...pagos: object[]) => leida({ ...EMITIDA, pagos, pagado: 60, saldo: 40 });
  const valor = () => document.querySelector<HTMLInputElement>('input[aria-label=Valor]')?.value;

  it('records no payment beside one that nobody has seen here: two people may hold the same receipt', async () => {
    const { page, abrir } = open();
    await abrir(fila(EMITIDA));
    await page.write('Valor', '60');
    await page.press('Registrar pago');
    // The dialog knew of no payment and the read brings "p", so nothing is posted and the document
    // is read again.
    page.answer('GET', DOC, pagada(PAGO));
    expect(page.waiting('POST', `${DOC}/pagos`)).toEqual([]);
    expect(page.told).toEqual([expect.stringContaining('Otra persona registró un pago')]);
    page.answer('GET', DOC, pagada(PAGO));
    await page.settle();
    // The colleague's payment is on the screen now, and the typed 60 stays although the balance is
    // 40.
    expect([page.text().includes('Eva'), valor()]).toEqual([true, '60']);
    // Seen by now, it is another one.
    await page.write('Valor', '40');
    await page.press('Registrar pago');
    // The ids in this read equal those on the screen, so the payment goes out.
    page.answer('GET', DOC, pagada(PAGO));
    expect(page.answer('POST', `${DOC}/pagos`, {})).toMatchObject({ valor: '40' });
  });

  it('takes an Enter that comes right after a payment for no second one', async () => {
    const { page, abrir } = open();
    await abrir(fila(EMITIDA));
    await page.write('Valor', '60');
    await page.press('Registrar pago');
    page.answer('GET', DOC, leida(EMITIDA));
    page.answer('POST', `${DOC}/pagos`, {});
    page.answer('GET', DOC, pagada(PAGO));
    // Clicked through the DOM because click() has a detail of 0, as a key press does; only such
    // presses fall under the waiting time.
    const boton = [...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Registrar pago'));
    boton?.click();
    // The press was dropped before the read that comes ahead of each payment.
    expect(page.waiting('GET', DOC)).toEqual([]);
    // The dropped press starts the wait of 500 ms again, so 600 are counted from it.
    await vi.advanceTimersByTimeAsync(600);
    boton?.click();
    page.answer('GET', DOC, pagada(PAGO));
    // The number 40 is the proposed balance; a typed value would be a string.
    expect(page.answer('POST', `${DOC}/pagos`, {})).toMatchObject({ valor: 40 });
  });

  it('sends no payment twice when the answer to the first got lost', async () => {
    const { page, abrir } = open();
    await abrir(fila(EMITIDA));
    await page.write('Valor', '60');
    await page.press('Registrar pago');
    page.answer('GET', DOC, leida(EMITIDA));
    // After a 504 the payment may be stored or not. Its date is taken from the request, so that
    // the stored one matches it on whatever day the test runs.
    const { fecha } = page.answer('POST', `${DOC}/pagos`, 504) as { fecha: string };
    await page.press('Registrar pago');
    // The same date, value and means as the payment without an answer: it is taken for that one,
    // though 60 was typed as a string.
    page.answer('GET', DOC, pagada({ ...PAGO, fecha }));
    expect(page.waiting('POST', `${DOC}/pagos`)).toEqual([]);
    expect(page.told.at(-1)).toContain('Ya tenía el pago');
    page.answer('GET', DOC, pagada({ ...PAGO, fecha }));
    await page.settle();
    // The field held just that payment, so it starts again from the balance that is left.
    expect(valor()).toBe('40');
  });

  it('proposes the balance as it is by now, once a payment was refused as too high', async () => {
    const { page, abrir } = open();
    await abrir(fila(EMITIDA));
    await page.press('Registrar pago');
    page.answer('GET', DOC, leida(EMITIDA));
    expect(page.answer('POST', `${DOC}/pagos`, 422)).toMatchObject({ valor: 100 });
    // The balance fell but the list of payments is still empty, so the second press isn't stopped
    // by a payment nobody has seen.
    page.answer('GET', DOC, leida({ ...EMITIDA, pagado: 60, saldo: 40 }));
    await page.settle();
    await page.press('Registrar pago');
    page.answer('GET', DOC, leida({ ...EMITIDA, pagado: 60, saldo: 40 }));
    expect(page.answer('POST', `${DOC}/pagos`, {})).toMatchObject({ valor: 40 });
  });

  it('shows the next number as it is by now, at each opening of the configuration', async () => {
    const { page } = open();
    const numero = () =>
      [...document.querySelectorAll('mv-field')].find((one) => one.textContent.includes('Próximo'))?.querySelector('input');
    // Each press reads the rules again: 8 at the first, 9 at the second, as if a document had been
    // issued in between.
    for (const consecutivo of [8, 9]) {
      await page.press('Configuración');
      page.answer('GET', '/facturacion/reglas', { reglas: { tipo: 'Factura', modo: 'ninguno', consecutivo } });
      await page.settle();
      expect(numero()?.value).toBe(String(consecutivo));
    }
  });

  it('saves a client that came without concepts and with its site as a record', async () => {
    const { page } = open();
    const cliente = { _id: 'k', nombre: 'Torres', activo: true, un_id: { _id: 'u', nombre: 'PORTAL' } };
    await page.press('Clientes y tarifas');
    // The clients were read at the start already; pressing their tab reads them again.
    page.answer('GET', '/facturacion/clientes', { items: [cliente] });
    await page.press('Abrir Torres');
    page.answer('GET', '/unidades-negocio', { items: [cliente.un_id] });
    await page.write('Ciudad', 'Cali');
    await page.press('Guardar');
    page.answer('GET', '/facturacion/clientes', { items: [cliente] });
    // The site goes back as its id alone, "u", and the missing concepts as an empty list.
    expect(page.answer('PUT', '/facturacion/clientes/k', {})).toEqual({ ...cliente, ciudad: 'Cali', un_id: 'u', conceptos: [] });
  });

  it('shows readers everything and lets them change nothing', async () => {
    const { page, abrir } = open(['facturacion.read']);
    // The configuration tab needs a permission of its own and is missing here.
    expect(page.texts('[role=tab]')).toEqual(['Cartera', 'Documentos', 'Adicionales', 'Clientes y tarifas']);
    await abrir(fila(BORRADOR));
    expect(document.querySelector<HTMLInputElement>('input[aria-label=Concepto]')?.disabled).toBe(true);
    // The pattern covers the labels of the buttons that write; none of them may be on the page.
    expect(page.texts('button').filter((name) => /Guardar|Generar|Borrar|manual|Agregar/.test(name))).toEqual([]);
  });
});
