/*
 * Mounts the opportunity dialog with its HTTP requests held back, so that each case decides what
 * is answered, and when. A case calls `open`, usually answers the first reads with `read`, then
 * types and presses like a person and checks the bodies sent, the text shown and the messages
 * told. `page.answer` both answers a waiting request and hands back its body, so the order of the
 * calls is part of what is tested: a fresh GET answered before a PUT shows that saving reads
 * first. Several cases change the record between two answers to play a colleague at work.
 */
import { TestBed } from '@angular/core/testing';
import { OpenPage } from '@testing/open-page';
import { OportunidadDialog } from './oportunidad-dialog';

const PATH = '/comercial/oportunidades/o1';
const MAPAS = {
  etapas: { nueva: 'Nueva', visita: 'Visita', ganada: 'Ganada', perdida: 'Perdida' },
  canales: { web: 'Página web', referido: 'Referido' },
  tipos_actividad: { llamada: 'Llamada' },
  motivos_perdida: { precio: 'Precio' },
};
/**
 * The figures are picked for their formatting: 18_500_000 has to appear as 18.500.000 and 12.5 as
 * 12,5. Cases spread this object and override single fields, so a new field here also ends up in
 * the exact body that the saving case compares.
 */
const TORRES = {
  _id: 'o1',
  empresa: 'Torres & Cía',
  etapa: 'nueva',
  responsable_id: 'e1',
  responsable_nombre: 'Paola Burbano',
  valor_mensual: 18_500_000,
  necesidad: 'Portería',
  contactos: [{ nombre: 'Ana' }],
  probabilidad: 12.5,
};
const ACEPTADA = { _id: 'q1', numero: 'COT-1', subtotal: 16_948_760, estado: 'aceptada', modalidad: 'decreto', fecha: '2026-12-01' };

/**
 * Opens the dialog on `id`, where "nueva" stands for one that is not stored yet. The listener on
 * `cambiado` is attached before the first tick, so `changes` counts from the very start.
 */
function open(permissions?: string[], id = 'o1') {
  const page = new OpenPage(OportunidadDialog, { permissions });
  page.fixture.componentRef.setInput('id', id);
  const changes = vi.fn();
  page.fixture.componentInstance.cambiado.subscribe(changes);
  // Runs the effect that hands the identifier to the opened opportunity; the first requests are
  // waiting once this returns.
  TestBed.tick();
  /** Answers everything that an opening or a reload asks. */
  const read = async (oportunidad: object = TORRES, items: object[] = [ACEPTADA]): Promise<void> => {
    page.answer('GET', PATH, { oportunidad, actividades: [], ...MAPAS });
    page.answer('GET', `${PATH}/cotizaciones`, { items });
    page.answerAll('GET', '/comercial/campanas', () => ({ items: [] }));
    await page.settle();
  };
  // Finds an input by its visible label, without the asterisk of required fields. A label that
  // isn't there yields null in spite of the cast, so reading `value` of it throws and the case
  // fails.
  const fieldOf = (label: string): HTMLInputElement => {
    const found = [...document.querySelectorAll('label')].find(({ textContent }) => textContent.replace('*', '').trim() === label);
    return document.getElementById(found?.htmlFor ?? '') as HTMLInputElement;
  };
  return { page, read, changes, fieldOf };
}

describe('OportunidadDialog', () => {
  beforeEach(() => TestBed.configureTestingModule({ imports: [OportunidadDialog] }).compileComponents());

  it('closes when its opportunity is gone', async () => {
    const { page } = open();
    const closed = vi.fn();
    page.fixture.componentInstance.cerrar.subscribe(closed);
    page.answer('GET', PATH, 404);
    await page.settle();
    await page.settle();
    // The failed read is told once and `cerrar` fires once, which lets whoever holds the
    // identifier drop it.
    expect([page.told, closed.mock.calls.length]).toEqual([['Error: '], 1]);
  });

  it('keeps what is being typed while a call is logged, and saves it with what others changed, but for the stage', async () => {
    const { page, read, changes, fieldOf } = open();
    await read();
    expect([fieldOf('Valor mensual estimado (COP)').value, fieldOf('Probabilidad (%)').value]).toEqual(['18.500.000', '12,5']);
    await page.write('Necesidad del cliente', 'Dos porterías');
    await page.write('Asunto', 'Primera llamada');
    await page.press('Agregar');
    // Typed after "Agregar" was pressed but before the POST is answered, so it belongs to the next
    // activity and must survive the clearing of the form.
    await page.write('Resultado / qué se habló', 'Llaman el lunes');
    expect(page.answer('POST', '/comercial/actividades', {})).toMatchObject({
      asunto: 'Primera llamada',
      oportunidad_id: 'o1',
      realizada: true,
    });
    // The reload after the logged call brings a city that was not there before. It has to fill the
    // untouched field and leave the typed "Dos porterías" alone.
    await read({ ...TORRES, ciudad: 'Cali' });
    // Only what was sent makes room for the next one.
    const actividad = [...document.querySelectorAll<HTMLInputElement>('mv-actividades-section input[placeholder]')];
    expect(actividad.map(({ value }) => value)).toEqual(['', 'Llaman el lunes']);
    expect([fieldOf('Necesidad del cliente').value, fieldOf('Ciudad').value]).toEqual(['Dos porterías', 'Cali']);

    await page.press('Guardar cambios');
    // Saving reads the record again before it writes. The city has moved on from Cali, still on
    // the screen, to Yumbo.
    page.answer('GET', PATH, { oportunidad: { ...TORRES, ciudad: 'Yumbo' } });
    const kept: Partial<typeof TORRES> = { ...TORRES };
    delete kept.etapa;
    // Only the typed need overrides the fresh record: the city goes out as Yumbo because nobody
    // touched it here, and `etapa` is missing because saves never carry the stage.
    expect(page.answer('PUT', PATH, {})).toEqual({ ...kept, ciudad: 'Yumbo', necesidad: 'Dos porterías' });
    // One change for the logged call and one for the save; opening the dialog counts for none.
    expect([page.told, changes.mock.calls.length]).toEqual([['Guardado: '], 2]);
  });

  it('proposes the accepted quotation; one that was cleared stays cleared, whatever is read again', async () => {
    // With this permission alone the person cannot bill, so the panel says who creates the client,
    // and the win goes to `/ganar` instead of `/ganar-cliente`.
    const { page, read } = open(['comercial.update']);
    await read();
    await page.press('Marcar como ganada');
    expect(page.text()).toContain('COT-1 · aceptada · $16.948.760');
    expect(page.text()).toContain('El cliente de Facturación lo crea quien tenga permiso de Facturación.');
    document.querySelector<HTMLElement>('mv-ganar-panel .p-select-clear-icon')!.dispatchEvent(new MouseEvent('click', { bubbles: true }));
    await page.settle();
    // Logging an activity is just the means to force a reload while the winning panel is open.
    await page.press('Agregar');
    page.answer('POST', '/comercial/actividades', {});
    await read();
    await page.write('Valor mensual del contrato', '17.000.000');
    await page.press('Confirmar: ganada');
    // The reload brought the accepted quotation back, yet `cotizacion_id` stays null, since
    // clearing it was a choice of the person. The amount travels as the text that was typed, not
    // as a number.
    expect(page.answer('POST', `${PATH}/ganar`, {})).toMatchObject({
      valor_mensual: '17.000.000',
      cotizacion_id: null,
      crear_cliente: false,
    });
  });

  it('creates one once it has a name, and goes on with it', async () => {
    const { page, read } = open(undefined, 'nueva');
    // A new opportunity has no record to read, so the word maps come from the catalogue request
    // instead of arriving with the opportunity.
    page.answer('GET', '/comercial/catalogos', MAPAS);
    await page.settle();
    // Pressed without a company name: nothing is posted, and the only result is the first of the
    // two messages checked below.
    await page.press('Crear oportunidad');
    await page.write('Empresa / conjunto', 'Torres & Cía');
    await page.press('Crear oportunidad');
    // `toEqual` pins the whole body: the defaults are a notice of 30 days and one blank contact,
    // and no stage is sent.
    expect(page.answer('POST', '/comercial/oportunidades', { id: 'o1' })).toEqual({
      empresa: 'Torres & Cía',
      aviso_dias: 30,
      contactos: [{}],
    });
    await page.settle();
    // The id in the answer makes the dialog go on as an existing opportunity, which reads the
    // record and its quotations like any other opening.
    await read(TORRES, []);
    expect(page.told).toEqual(['Falta el nombre de la empresa: ', 'Oportunidad creada: ']);
    expect(page.text()).toContain('Aún no se ha cotizado.');
  });

  it('is left when the answer doesn’t name the new one, so that nobody creates it twice', async () => {
    const { page, changes } = open(undefined, 'nueva');
    page.answer('GET', '/comercial/catalogos', MAPAS);
    await page.settle();
    await page.write('Empresa / conjunto', 'Torres & Cía');
    await page.press('Crear oportunidad');
    // The request succeeds but its body is null, so there is no id to go on with.
    page.waiting('POST', '/comercial/oportunidades')[0]?.flush(null);
    await page.settle();
    await page.settle();
    // The dialog is gone, so the form can't be sent a second time, while the single change still
    // tells the page around it to read anew.
    expect([page.told, changes.mock.calls.length, page.texts('[role=dialog]')]).toEqual([['Oportunidad creada: '], 1, []]);
  });

  it('shows a quotation once it is stored, and what a colleague decided meanwhile', async () => {
    const { page, read, changes } = open();
    await read(TORRES, []);
    await page.press('Nueva cotización');
    // The quotation dialog is imported on demand; its own requests don't exist until that import
    // has settled and it has been rendered.
    await vi.dynamicImportSettled();
    await page.settle();
    page.answer('GET', '/comercial/parametros', { parametros: {} });
    await page.settle();
    await page.press('Guardar cotización');
    page.answer('POST', '/comercial/cotizaciones', { id: 'q1' });
    await read();
    expect(page.text()).toContain('COT-1');
    expect(changes).toHaveBeenCalledTimes(1);

    await page.press('Mover');
    page.answer('GET', PATH, { oportunidad: TORRES });
    // The server refuses the move with a conflict. The dialog then reads everything again, and the
    // reason a colleague gave for the loss becomes visible.
    page.answer('POST', `${PATH}/etapa`, 409);
    await read({ ...TORRES, etapa: 'perdida', motivo_perdida: 'Muy caro' });
    expect(page.text()).toContain('Muy caro');
  });

  it('moves on without taking back the day that a colleague has set, unless another one is typed here', async () => {
    const { page, read, fieldOf } = open();
    await read();
    await page.press('Mover');
    page.answer('GET', PATH, { oportunidad: { ...TORRES, recibe_ofertas_desde: '2027-02-01' } });
    // The day was never typed here, so the one just read is sent along; sending the empty day on
    // the screen would erase what the colleague set.
    expect(page.answer('POST', `${PATH}/etapa`, {})).toEqual({ etapa: 'nueva', recibe_ofertas_desde: '2027-02-01' });
    await read({ ...TORRES, recibe_ofertas_desde: '2027-02-01' });
    const dia = fieldOf('Recibe ofertas desde');
    dia.value = '15/03/2027';
    // The events that a person's typing and leaving of the field would cause, so that the field
    // takes over the new text.
    for (const event of ['input', 'change', 'blur']) dia.dispatchEvent(new Event(event, { bubbles: true }));
    await page.press('Mover');
    // With a day typed here the POST is waiting without another read of the record. The text
    // 15/03/2027 goes out as 2027-03-15.
    expect(page.answer('POST', `${PATH}/etapa`, {})).toMatchObject({ recibe_ofertas_desde: '2027-03-15' });
  });

  it('takes what is typed along into the new attempt', async () => {
    const { page, read, fieldOf } = open();
    const perdida = { ...TORRES, etapa: 'perdida' };
    await read(perdida);
    await page.write('Notas', 'Ahora sí');
    await page.press('Reintentar (abrir de nuevo)');
    // The unsaved note is stored in the lost opportunity first, by a read and a PUT; only then is
    // the new attempt requested.
    page.answer('GET', PATH, { oportunidad: perdida });
    expect(page.answer('PUT', PATH, {})).toMatchObject({ notas: 'Ahora sí' });
    // Typed after the save and before the new attempt is answered, so it is stored nowhere yet.
    // The answer for o2 has no city, which means that "Cali" on the screen can only come from
    // here.
    await page.write('Ciudad', 'Cali');
    page.answer('POST', `${PATH}/reactivar`, { id: 'o2' });
    await page.settle();
    page.answer('GET', '/comercial/oportunidades/o2', { oportunidad: { ...TORRES, _id: 'o2', notas: 'Ahora sí' }, ...MAPAS });
    await page.settle();
    expect([fieldOf('Notas').value, fieldOf('Ciudad').value]).toEqual(['Ahora sí', 'Cali']);
  });

  it('bills the price that stands on the screen, to the client as he is typed there', async () => {
    const { page, read } = open();
    await read();
    await page.write('NIT', '890.304.538');
    await page.press('Marcar como ganada');
    const cara = { ...ACEPTADA, subtotal: 20_000_000 };
    await page.press('Confirmar: ganada');
    // Confirming reads the quotations again and compares. The screen showed 16.948.760 and the
    // stored price is now 20.000.000, so the win stops with a message and the list is read once
    // more.
    page.answer('GET', `${PATH}/cotizaciones`, { items: [cara] });
    expect(page.told).toEqual([expect.stringMatching(/^La cotización cambió/)]);
    page.answer('GET', `${PATH}/cotizaciones`, { items: [cara] });
    await page.settle();
    expect(page.text()).toContain('COT-1 · aceptada · $20.000.000');
    // No read of the record is waiting, so the stopped attempt hasn't begun to save the typed NIT
    // either.
    expect(page.waiting('GET', PATH)).toEqual([]);

    await page.press('Confirmar: ganada');
    page.answer('GET', `${PATH}/cotizaciones`, { items: [cara] });
    page.answer('GET', PATH, { oportunidad: TORRES });
    // Now the price read matches the one shown. The typed NIT is stored before the win is posted,
    // since the client is created from the stored opportunity.
    expect(page.answer('PUT', PATH, {})).toMatchObject({ nit: '890.304.538' });
    expect(page.answer('POST', `${PATH}/ganar-cliente`, {})).toMatchObject({ cotizacion_id: 'q1' });
  });

  it('lets go of a quotation that the client has rejected meanwhile', async () => {
    const { page, read } = open();
    await read(TORRES, [{ ...ACEPTADA, estado: 'enviada' }]);
    await page.press('Marcar como ganada');
    await page.press('Cotización que aceptó');
    await page.press('COT-1 · enviada · $16.948.760');
    await page.press('Confirmar: ganada');
    // The first answer serves the check made on confirming, the second the reload that follows
    // once the quotation turns out to be rejected.
    page.answer('GET', `${PATH}/cotizaciones`, { items: [{ ...ACEPTADA, estado: 'rechazada' }] });
    page.answer('GET', `${PATH}/cotizaciones`, { items: [{ ...ACEPTADA, estado: 'rechazada' }] });
    await page.write('Valor mensual del contrato', '17.000.000');
    await page.press('Confirmar: ganada');
    // The rejected quotation is no longer chosen, so the contract rests on the typed value alone.
    expect(page.answer('POST', `${PATH}/ganar-cliente`, {})).toMatchObject({ cotizacion_id: null, valor_mensual: '17.000.000' });
  });

  it('takes no earlier quotation for the new one whose answer got lost', async () => {
    const { page, read } = open();
    const igual = { ...ACEPTADA, estado: 'borrador' };
    await read(TORRES, [igual]);
    await page.press('Nueva cotización');
    page.answer('GET', '/comercial/parametros', { parametros: {} });
    await page.settle();
    await page.press('Guardar cotización');
    // The 504 leaves open whether the quotation was stored. The body is kept to build a stored
    // quotation with the very same content.
    const sent = page.answer('POST', '/comercial/cotizaciones', 504) as object;
    await page.press('Guardar cotización');
    page.answer('GET', `${PATH}/cotizaciones`, { items: [igual] });
    page.answer('GET', '/comercial/cotizaciones/q1', { cotizacion: { ...sent, _id: 'q1' } });
    // The list holds q1 with equal content, but q1 was there before the first attempt. It is
    // therefore not mistaken for the lost one: a new POST goes out and q1 isn't overwritten.
    expect(page.waiting('POST', '/comercial/cotizaciones')).toHaveLength(1);
    expect(page.waiting('PUT', '/comercial/cotizaciones/q1')).toEqual([]);
  });

  it('stores the corrected address before the proposal goes there', async () => {
    const { page, read } = open();
    await read();
    await page.write('Correo', 'ana@torres.co');
    await page.press('Editar COT-1');
    const cotizacion = { ...ACEPTADA, estado: 'borrador', items: [{ _id: 'a', horas: 24 }] };
    const precio = { items: [], subtotal: 5 };
    page.answer('GET', '/comercial/cotizaciones/q1', { cotizacion });
    page.answer('POST', '/comercial/cotizaciones/simular', precio);
    await page.press('Enviar por correo');
    await page.press('Enviar propuesta con el PDF adjunto');
    page.answer('POST', '/comercial/cotizaciones/simular', precio);
    page.answer('GET', PATH, { oportunidad: TORRES });
    // The sending waits for the opportunity: the quotation isn't read again until the PUT with the
    // corrected address has been answered.
    expect(page.waiting('GET', '/comercial/cotizaciones/q1')).toEqual([]);
    expect(page.answer('PUT', PATH, {})).toMatchObject({ contactos: [{ nombre: 'Ana', correo: 'ana@torres.co' }] });
    page.answer('GET', '/comercial/cotizaciones/q1', { cotizacion });
    // The body is empty, so this request names no address. That is why the typed one has to be
    // stored beforehand.
    expect(page.answer('POST', '/comercial/cotizaciones/q1/enviar', { enviada_a: 'ana@torres.co' })).toEqual({});
  });

  it('says that quotations could not be read, and not that there are none', async () => {
    const { page } = open();
    page.answer('GET', PATH, { oportunidad: TORRES, ...MAPAS });
    // Only the quotations fail while the record itself arrives, so the dialog stays open and an
    // unknown list must not look like an empty one.
    page.answer('GET', `${PATH}/cotizaciones`, 500);
    await page.settle();
    expect(page.text()).toContain('No se pudieron cargar las cotizaciones.');
    expect(page.text()).not.toContain('Aún no se ha cotizado.');
  });
});
