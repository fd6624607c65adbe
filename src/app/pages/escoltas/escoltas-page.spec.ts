/*
 * Drives the whole page as a user would, by the labels on the screen, while each test plays the
 * server. `open` brings the page up and answers its first requests; after that a test presses,
 * writes and answers in the order in which the page asks, and checks what was sent and what was
 * told. `page.answer` returns what the request carried, the body of a POST or PUT and the query of
 * a GET, so one call both answers and gives something to check. Time moves only where a test
 * advances the timers.
 */
import { TestBed } from '@angular/core/testing';
import { fakeMaps } from '@testing/fake-map';
import { OpenPage } from '@testing/open-page';
import { EscoltasPage } from './escoltas-page';

/**
 * A service under way with one employed escort as its leader. The other services are spread from
 * it, so that a test names only what differs.
 */
const A = {
  _id: 'a',
  numero: 'ESC-1',
  tipo: 'Carga',
  cliente_nombre: 'Café',
  origen: 'Cali',
  destino: 'Pasto',
  estado: 'en_curso',
  salida_programada: '2026-03-05T13:30:00Z',
  vehiculo: { placa: 'ABC123' },
  escoltas: [{ employee_id: 'ana', nombre: 'Ana', lider: true }],
};
/**
 * Differs from A in id, number and client, which is enough to tell which of the two is shown or
 * acted upon.
 */
const B = { ...A, _id: 'b', numero: 'ESC-2', cliente_nombre: 'Azúcar' };
const ALARMA = { _id: 'x', tipo: 'panico', texto: 'Ayuda', at: '2026-03-05T15:00:00Z', servicio_id: 'a', numero: 'ESC-1' };
/**
 * The 2 agrees with the two active services, whereas the tab reads "En curso 1" because it counts
 * the alarms.
 */
const INDICADORES = { en_curso: 2, sin_posicion: 0, sin_reporte: 0, detenidos: 0, por_aprobar: 0, programados: 0, finalizados: 0 };
const TABLERO = { indicadores: INDICADORES, alarmas: [ALARMA], activos: [A, B] };
const SERVICIOS = '/escoltas/servicios';

/**
 * With `conCatalogos` false the request for the catalogues stays unanswered, so that a test can
 * answer it after a form was opened. Without `permissions` the test page keeps its own default.
 */
async function open({ permissions, clientes = [] }: { permissions?: string[]; clientes?: object[] } = {}, conCatalogos = true) {
  TestBed.configureTestingModule({ imports: [EscoltasPage], providers: [fakeMaps()] });
  await TestBed.compileComponents();
  const page = new OpenPage(EscoltasPage, permissions ? { permissions } : {});
  if (conCatalogos) page.answer('GET', '/escoltas/catalogos', { tipos_servicio: ['Carga'], reporte_cada_min: 20 });
  page.answer('GET', '/escoltas/rutas', { items: [] });
  page.answer('GET', '/facturacion/clientes', { items: clientes });
  page.answer('GET', '/escoltas/tablero', TABLERO);
  await page.settle();
  return page;
}

describe('EscoltasPage', () => {
  it('shows the alarms, says when the board stands still, and tells what was done about one', async () => {
    const page = await open();
    expect(page.texts('[role=tab]')[0]).toBe('En curso 1');
    // Two readings fail, 30 seconds apart. The page then says so in its own text, and `told` stays
    // empty: a reading in the background raises no message.
    for (let reading = 0; reading < 2; reading++) {
      await vi.advanceTimersByTimeAsync(30_000);
      page.answer('GET', '/escoltas/tablero', 500);
    }
    expect([page.text().includes('El tablero no se actualiza desde las'), page.told]).toEqual([true, []]);
    await page.press('Atender');
    // The test types no reason: "Motivo" is the answer that questions get under test, and
    // cancelling a service further down sends the same.
    expect(page.answer('POST', '/escoltas/alarmas/x/atender', {})).toEqual({ nota: 'Motivo' });
    // Without its figures it still shows the rest.
    page.answer('GET', '/escoltas/tablero', { activos: [A, B] });
    expect([page.text().includes('El tablero no se actualiza'), page.text().includes('Azúcar')]).toEqual([false, true]);
    // This answer has no `alarmas`, so the count falls back to 0 and the tab shows its label
    // without a number.
    expect([page.texts('[role=tab]')[0], page.told]).toEqual(['En curso', ['Alarma atendida: ']]);
  });

  it('acts on the service that it shows, however late the answer for another one comes', async () => {
    const page = await open();
    await page.press('ESC-1');
    // Taken hold of before the second press, so that it can be answered after the one for ESC-2.
    const [late] = page.waiting('GET', `${SERVICIOS}/a`);
    await page.press('ESC-2');
    page.answer('GET', `${SERVICIOS}/b`, { item: B });
    // The page may cancel the older request or ignore its answer, and either will do. Flushing a
    // cancelled request would throw, hence the condition.
    if (!late!.cancelled) late!.flush({ item: A });
    await page.settle();
    expect(page.texts('.p-dialog-title')).toEqual(['ESC-2']);
    await page.press('Cancelar servicio');
    // The path must name b: the action goes to the service on the screen, not to the one whose
    // answer came last.
    expect(page.answer('POST', `${SERVICIOS}/b/cancelar`, {})).toEqual({ motivo: 'Motivo' });
  });

  it('keeps a half-written note when a reading fails and the dialog closes', async () => {
    const page = await open();
    await page.press('ESC-1');
    page.answer('GET', `${SERVICIOS}/a`, { item: A });
    await page.settle();
    await page.write('Nota de la central', 'Llame al');
    // The service is "en_curso", so the open dialog reads it again after 30 seconds. That is the
    // reading that fails next.
    await vi.advanceTimersByTimeAsync(30_000);
    page.answer('GET', `${SERVICIOS}/a`, 500);
    await page.settle();
    // The failure has closed the dialog, so the text found below can't simply have stayed in an
    // open field.
    expect(page.texts('.p-dialog-title')).toEqual([]);
    await page.press('ESC-1');
    page.answer('GET', `${SERVICIOS}/a`, { item: A });
    await page.settle();
    // Read from the field itself, since the note isn't part of the service that the server sent.
    expect(document.querySelector<HTMLInputElement>('input[name=nota]')?.value).toBe('Llame al');
  });

  it('saves an order without taking out the escort who has taken over meanwhile', async () => {
    const page = await open();
    await page.press('ESC-1');
    page.answer('GET', `${SERVICIOS}/a`, { item: A });
    await page.settle();
    await page.press('Editar');
    await page.write('Destino', 'Ipiales');
    await page.press('Guardar');
    const luis = { externo_id: 'luis', nombre: 'Luis', valor: 5, lider: true };
    // Saving reads the order once more. Meanwhile Luis was added as the leader and Ana ceased to
    // be it, though the form was opened with Ana alone.
    page.answer('GET', `${SERVICIOS}/a`, { item: { ...A, escoltas: [{ ...A.escoltas[0], lider: false }, luis] } });
    const sent = page.answer('PUT', `${SERVICIOS}/a`, { numero: 'ESC-1', avisos: ['Luis: SOAT vencido'] }) as typeof A;
    // The order sent must hold both changes: the destination typed here and the escorts as they
    // were changed elsewhere. Sending the form as it was opened would take Luis out again.
    expect([sent.destino, sent.escoltas]).toMatchObject([
      'Ipiales',
      [
        { employee_id: 'ana', lider: false },
        { externo_id: 'luis', valor: 5, lider: true },
      ],
    ]);
    // The pending requirements are told apart from the success and before it; they don't keep the
    // order from being saved.
    expect(page.told).toEqual(['Requisitos pendientes: Luis: SOAT vencido', 'Servicio guardado: ']);
  });

  it('gives out the links of a new order', async () => {
    const page = await open();
    await page.press('Programar servicio');
    await page.write('…o nombre del cliente', 'Café');
    await page.press('Guardar');
    // The phone is a number on purpose, as some are stored that way.
    const enlaces = [{ nombre: 'Ana', celular: 3105550123, enlace: 'https://c.co/escolta?t=a' }];
    // The kind and the 20 minutes weren't entered by the test; they come from the catalogues that
    // `open` answered.
    expect(page.answer('POST', SERVICIOS, { numero: 'ESC-3', enlaces })).toMatchObject({
      tipo: 'Carga',
      reporte_cada_min: 20,
      escoltas: [],
    });
    await page.settle();
    expect([page.texts('.p-dialog-title'), page.told]).toEqual([['Enlaces para los escoltas'], ['Servicio ESC-3 programado: ']]);
    // Ten digits get 57 in front: 3105550123 becomes 573105550123 in the chat link.
    expect(document.querySelectorAll('a[href*="573105550123"]')).toHaveLength(1);
  });

  it('a new order takes the settings that come after it was opened, but for what was touched', async () => {
    const page = await open({}, false);
    await page.press('Programar servicio');
    // Arrives when the form is already open. Defaults copied just once, at the opening, would miss
    // the 15 minutes.
    page.answer('GET', '/escoltas/catalogos', { tipos_servicio: ['Carga'], reporte_cada_min: 15 });
    await page.settle();
    await page.write('…o nombre del cliente', 'Café');
    await page.press('Guardar');
    expect(page.answer('POST', SERVICIOS, { numero: 'ESC-3' })).toMatchObject({ tipo: 'Carga', reporte_cada_min: 15 });
  });

  it('approves the delivery on the screen, and shows another one first', async () => {
    const page = await open();
    // Both deliveries carry the same time, so the name alone makes them different.
    const recibe = (nombre: string) => ({ item: { ...A, estado: 'por_aprobar', recibe: { nombre, at: '2026-03-05T14:00:00Z' } } });
    await page.press('ESC-1');
    page.answer('GET', `${SERVICIOS}/a`, recibe('Luz'));
    await page.settle();
    await page.press('Aprobar el cierre');
    // Answers the check before the approval: Pedro's delivery isn't the one by Luz that is on the
    // screen, so no approval may go out.
    page.answer('GET', `${SERVICIOS}/a`, recibe('Pedro'));
    await page.settle();
    // Answers the reading that follows the refused approval and brings Pedro's delivery to the
    // screen.
    page.answer('GET', `${SERVICIOS}/a`, recibe('Pedro'));
    await page.settle();
    expect(page.told).toEqual(['Hay otra entrega: Revísela antes de aprobar el cierre.']);
    await page.press('Aprobar el cierre');
    // The check once more. This time the delivery equals the one shown, so the approval follows.
    page.answer('GET', `${SERVICIOS}/a`, recibe('Pedro'));
    await page.settle();
    expect(page.answer('POST', `${SERVICIOS}/a/aprobar`, {})).toEqual({ aprobar: true });
  });

  it('an order has one client: whoever was given last', async () => {
    const page = await open({ clientes: [{ _id: 'azucar', nombre: 'Azúcar' }] });
    const escoger = async (): Promise<void> => {
      await page.press('Cliente (de Facturación)');
      await page.press('Azúcar');
    };
    const guardar = async (): Promise<unknown> => {
      await page.press('Guardar');
      // The refusal with 422 keeps the form open, so the same order can be changed and sent a
      // second time.
      return page.answer('POST', SERVICIOS, 422);
    };
    await page.press('Programar servicio');
    await escoger();
    await page.write('…o nombre del cliente', 'Café');
    // The name typed last takes out the client chosen before it; below, choosing again empties the
    // typed name. Otherwise an order could carry the id of one client and the name of another.
    expect(await guardar()).toMatchObject({ cliente_id: null, cliente_nombre: 'Café' });
    await escoger();
    expect(await guardar()).toMatchObject({ cliente_id: 'azucar', cliente_nombre: '' });
  });

  it('an order that was answered without a word is saved, not to be sent again', async () => {
    const page = await open();
    await page.press('Programar servicio');
    await page.press('Guardar');
    // A success with a null body: code that took the number or the links from the answer unchecked
    // would fail here, and the order might be sent twice.
    page.waiting('POST', SERVICIOS)[0]?.flush(null);
    await page.settle();
    // Without a number the general message is told, and no dialog with links opens.
    expect([page.texts('.p-dialog-title'), page.told]).toEqual([[], ['Servicio guardado: ']]);
  });

  it('leaves no settlement of another month to be paid, and saves no rules that it has not read', async () => {
    const page = await open();
    await page.press('Liquidaciones');
    const fila = { _id: 'l', externo_id: { nombre: 'Luis', cedula: '1' }, total: 90_000, estado: 'aprobada' };
    page.answer('GET', '/escoltas/liquidaciones', { items: [fila] });
    await page.settle();
    expect(page.texts('tbody tr').at(-1)).toContain('$ 90.000AprobadaPagar');
    await page.write('Mes', '2026-01');
    // The query proves that the new month was asked for. As the reading fails, the row of the
    // former month must not keep its button, or the wrong month could be paid.
    expect(page.answer('GET', '/escoltas/liquidaciones', 500)).toBe('periodo=2026-01');
    expect(page.texts('button')).not.toContain('Pagar');

    await page.press('Configuración');
    page.answer('GET', '/escoltas/config', 500);
    // After a failed reading there is no form, and so nothing that could overwrite the stored
    // rules.
    expect(page.texts('button')).not.toContain('Guardar');
    // Pressing the open tab again counts as a new visit and reads the settings anew.
    await page.press('Configuración');
    page.answer('GET', '/escoltas/config', { config: { tipos_gasto: 'Peajes', otra: 7 } });
    await page.settle();
    // The blank line is dropped and the spaces around "Hotel" are trimmed, which leaves
    // "Peajes|Hotel".
    await page.write('Tipos de gasto (una por línea)', 'Peajes\n\n Hotel ');
    await page.press('Guardar');
    // Between the two readings `otra` went from 7 to 8. The form didn't touch it, so the 8 must be
    // sent and not the 7 it was opened with.
    page.answer('GET', '/escoltas/config', { config: { tipos_gasto: 'Peajes', otra: 8 } });
    expect(page.answer('PUT', '/escoltas/config', {})).toEqual({
      tipos_gasto: 'Peajes|Hotel',
      otra: 8,
      tipos_servicio: '',
      tipos_detencion: '',
      tipos_novedad: '',
      preoperativo: '',
    });
  });

  it('offers nothing that changes data to who may only read', async () => {
    const page = await open({ permissions: ['escoltas.read'] });
    // The tabs for settlements and settings are missing, as each needs a right that reading
    // doesn't bring.
    expect(page.texts('[role=tab]')).toEqual(['En curso 1', 'Servicios', 'Rutas guardadas', 'Escoltas por ocasión']);
    await page.press('Escoltas por ocasión');
    page.answer('GET', '/escoltas/externos', { items: [{ _id: 'e', nombre: 'Luis Gil' }] });
    await page.settle();
    await page.press('Luis Gil');
    // Collected while the card of the escort is open, so that its own buttons are covered too.
    const buttons = page.texts('button');
    for (const name of ['Programar servicio', 'Atender', 'Nuevo escolta por ocasión', 'Subir', 'Guardar'])
      expect(buttons).not.toContain(name);
  });
});
