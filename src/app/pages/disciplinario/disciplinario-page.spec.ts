/*
 * Drives the page through its template: open() answers the first requests and opens one process in
 * its dialog, then a case writes into fields by their label, presses buttons by their text and
 * answers the requests one by one. The order of the answers is part of what is checked. Several
 * cases rest on the screen reading the process again before it writes, which is how it notices the
 * change of a colleague. The cases after the describe block call the functions behind the screen
 * directly.
 */
import { TestBed } from '@angular/core/testing';
import { SocketService } from '@core/live/socket-service';
import { Questions } from '@core/messages/questions';
import { FakeSocket } from '@testing/fake-socket';
import { OpenPage } from '@testing/open-page';
import { DisciplinarioPage } from './disciplinario-page';
import { imputar, normaEnviada, normasImputables, NormaRit } from './norma-rit';
import { CierreProceso, efectoDelCierre, etapaDe, FaltaImputada, VistaProceso } from './proceso-disciplinario';

/**
 * Its `_id` and `consecutivo` must match VISTA and PATH: open() presses the number in this row and
 * then answers the request for d1.
 */
const FILA = {
  _id: 'd1',
  consecutivo: 'PD-2026-0001',
  created_at: '2026-12-01T15:00:00.000Z',
  nombre: 'Ana Mina',
  cedula: '77',
  cargo: 'Guarda',
  hechos: 'Durmió.',
  estado: 'citado',
  estado_nombre: 'Citado',
  resultado: '',
};
/**
 * Shared by the cases, which therefore spread it into changed copies and don't write to it. Some
 * values come back as text on the screen: 31 days against a reference of 30 bring out the notice
 * about the delay, and `suspension_max` is the 8 in the label "Días (máx. 8)".
 */
const VISTA: VistaProceso = {
  proceso: {
    _id: 'd1',
    consecutivo: 'PD-2026-0001',
    estado: 'citado',
    hechos: 'Durmió.',
    faltas: [],
    citacion: { fecha_diligencia: '2026-12-28', lugar: 'Oficina', recibida_at: '2026-12-20', recibida_medio: 'firma' },
  },
  estado_nombre: 'Citado',
  empleado: { nombre: 'Ana Mina', cedula: '77', cargo: 'Guarda' },
  pasos: [],
  faltas_info: [],
  plazos: { inmediatez_dias: 31, inmediatez_referencia: 30, dias_descargos: 5, suspension_max: 8, dias_recurso: 3 },
  docs: { citacion: true },
  resultados: { suspension: 'Suspensión' },
};
const PATH = '/disciplinario/d1';

describe('DisciplinarioPage', () => {
  // `vista` is what the server answers for the process, so that a case can begin in another state.
  // The expectation inside also checks, at each opening, that the list is asked for with the
  // default filter alone.
  async function open(permissions?: readonly string[], vista = VISTA) {
    const page = new OpenPage(DisciplinarioPage, { permissions, providers: [{ provide: SocketService, useValue: new FakeSocket() }] });
    page.answer('GET', '/disciplinario/rit', { items: [], tipos: {} });
    expect(page.answer('GET', '/disciplinario', { items: [FILA], kpis: { abiertos: 0 } })).toBe('estado=abiertos');
    await page.press('PD-2026-0001');
    page.answer('GET', PATH, vista);
    await page.settle();
    return page;
  }

  it('has signed what stands on the screen: the edited stages that the document prints are stored first', async () => {
    const page = await open();
    expect(page.text()).toContain('El proceso se abrió 31 días después de conocerse los hechos (referencia: 30).');
    // This field belongs to the stage `cargos` and the next one to `citacion`, both of which are
    // stored before the signing. "Acompañantes" is part of neither body below and must stay on the
    // screen as typed.
    await page.write('Hechos', 'Durmió en la portería.');
    await page.write('Lugar o enlace', 'Sala 2');
    await page.write('Acompañantes', 'Luis');
    await page.press('Enviar a firma');
    // Sending reads the process once, and so does each save before it writes. With two edited
    // stages that makes three readings before the signing request: two here, and one between the
    // two PUTs.
    page.answer('GET', PATH, VISTA);
    page.answer('GET', PATH, VISTA);
    expect(page.answer('PUT', PATH, {})).toEqual({ cargos: expect.objectContaining({ hechos: 'Durmió en la portería.' }) });
    page.answer('GET', PATH, VISTA);
    // The proof that the worker was called goes back as it is stored.
    expect(page.answer('PUT', PATH, VISTA)).toEqual({ citacion: { ...VISTA.proceso.citacion, modalidad: 'presencial', lugar: 'Sala 2' } });
    page.answer('POST', `${PATH}/firma/citacion`, { correo_enviado: false, avisos: [] });
    page.answer('GET', PATH, VISTA);
    await page.settle();
    // `correo_enviado` was false, so the message asks for the link to be handed over by other
    // means.
    expect(page.told).toEqual(['Enviado a firma: Entregue el enlace al trabajador desde Firma electrónica.']);
    // What was typed elsewhere and not saved is still there.
    expect([...document.querySelectorAll('input')].some(({ value }) => value === 'Luis')).toBe(true);
  });

  it('has the citation signed right after it was marked as received', async () => {
    // VISTA already counts as received, so both fields are emptied to leave something to mark.
    const citacion = { ...VISTA.proceso.citacion, recibida_at: null, recibida_medio: null };
    const page = await open(undefined, { ...VISTA, proceso: { ...VISTA.proceso, citacion } });
    await page.press('Marcar como recibida');
    page.answer('POST', `${PATH}/citacion/recibida`, {});
    // The screen's own reading is still on its way.
    expect(page.waiting('GET', PATH)).toHaveLength(1);
    await page.press('Enviar a firma');
    page.answer('GET', PATH, VISTA);
    // Nothing was typed, so the signing request follows the reading with no PUT in between.
    expect(page.answer('POST', `${PATH}/firma/citacion`, {})).toEqual({});
  });

  it('shows first what a colleague has changed, and ends or signs nothing unseen', async () => {
    const page = await open();
    // A decision that was not there when the dialog opened, in the very field where this user is
    // about to write.
    const theirs = { ...VISTA, proceso: { ...VISTA.proceso, decision: { resultado: 'suspension', motivacion: 'De Luis' } } };
    await page.write('Motivación (consideraciones)', 'De Ana');
    await page.press('Cerrar proceso (decisión en firme)');
    page.answer('GET', PATH, theirs);
    await page.settle();
    // The reading before the closing brought "De Luis", so the action stops there: neither the
    // save nor the closing may have been sent.
    expect([page.waiting('PUT', PATH), page.waiting('POST', `${PATH}/cerrar`)]).toEqual([[], []]);
    expect(page.told).toEqual([expect.stringContaining('El proceso cambió mientras lo tenía abierto')]);
    const written = (): string[] => Array.from(document.querySelectorAll('textarea'), ({ value }) => value);
    // Both texts are kept in one field, the colleague's first. The comparison is exact, including
    // the blank before the line break.
    expect(written()).toContain('De Luis \nDe Ana');

    // What was typed and never stored is no part of a process that ended.
    await page.write('Motivo de anulación', 'Por error');
    // Unlike closing, this goes out without a reading or a save first.
    await page.press('Anular proceso');
    page.answer('POST', `${PATH}/anular`, {});
    page.answer('GET', PATH, { ...theirs, proceso: { ...theirs.proceso, estado: 'anulado' } });
    await page.settle();
    // toContain compares whole entries of the array, so a field that still held "De Luis" with "De
    // Ana" below it would not pass.
    expect(written()).toContain('De Luis');
  });

  it('doesn’t close what could not be stored', async () => {
    const page = await open();
    await page.write('Hechos', 'Otra cosa');
    await page.press('Cerrar proceso (decisión en firme)');
    page.answer('GET', PATH, VISTA);
    page.answer('GET', PATH, VISTA);
    // The save fails with status 500. The closing comes after it in the chain and must not be
    // sent.
    page.answer('PUT', PATH, 500);
    await page.settle();
    expect([page.waiting('POST', `${PATH}/cerrar`), page.told]).toEqual([[], ['No se pudo: No se pudo guardar']]);
    // Four letters between two blanks are refused as a reason, whereas the nine characters of "Por
    // error" went through in the case above.
    await page.write('Motivo de anulación', ' abcd ');
    await page.press('Anular proceso');
    expect(page.told.at(-1)).toBe('Escriba el motivo de la anulación: ');
  });

  it('is archived by the answer that revokes the decision once the evidence is there', async () => {
    // The appeal already has the result that revokes the decision, so saving it is what ends the
    // process. Evidence has to arrive before that.
    const page = await open(undefined, {
      ...VISTA,
      proceso: { ...VISTA.proceso, decision: { resultado: 'suspension' }, recurso: { resultado: 'revoca' } },
    });
    const input = document.querySelector<HTMLInputElement>('input[type=file]')!;
    // `files` takes no plain array by assignment, so the property is defined anew on the element,
    // and the change event is sent by hand.
    Object.defineProperty(input, 'files', { value: [new File(['x'], 'foto.jpg')] });
    input.dispatchEvent(new Event('change'));
    await page.write('Argumentos del trabajador', 'No fue él.');
    await page.press('Guardar recurso');
    // The save was pressed while the upload is unanswered, and it hasn't even begun its reading.
    // It goes on once the file is uploaded and then stored as evidence.
    expect(page.waiting('GET', PATH)).toEqual([]);
    page.answer('POST', '/uploads/misc', { url: 'https://a.co/foto.jpg' });
    await page.settle();
    page.answer('POST', `${PATH}/pruebas`, VISTA);
    await page.settle();
    page.answer('GET', PATH, VISTA);
    expect(page.answer('PUT', PATH, VISTA)).toEqual({ recurso: expect.objectContaining({ argumentos: 'No fue él.' }) });
  });

  it('stores no half days of a suspension', async () => {
    const page = await open(undefined, { ...VISTA, proceso: { ...VISTA.proceso, decision: { resultado: 'suspension' } } });
    await page.write('Días (máx. 8)', '2,5');
    await page.press('Guardar decisión');
    // Refused before the first reading, so no request leaves the screen.
    expect([page.waiting('GET', PATH), page.told]).toEqual([[], ['No se pudo: Los días de suspensión son un número entero.']]);
  });

  it('stays on the screen when a save is answered without it', async () => {
    const pruebas = [
      { _id: 'p1', nombre: 'Foto', url: 'https://archivos.example/f.jpg', aportada_por: 'empresa' as const, fecha: '2026-12-02' },
    ];
    const page = await open(undefined, { ...VISTA, proceso: { ...VISTA.proceso, pruebas } });
    await page.press('Quitar Foto');
    // The removal succeeds with an empty body. The screen must keep the process it had, photo
    // included, until the next reading brings VISTA, which has no evidence.
    page.waiting('POST', `${PATH}/pruebas`)[0]?.flush(null);
    expect(page.text()).toContain('Foto');
    page.answer('GET', PATH, VISTA);
    await page.settle();
    expect(page.text()).toContain('Sin pruebas adjuntas.');
  });

  it('stays open, and takes no word, until what was pressed is done', async () => {
    const page = await open();
    await page.press('Enviar a firma');
    // Looks at the document anew with each call: a locked dialog has no close button, and its
    // content is inert.
    const isLocked = (): boolean[] => [
      !document.querySelector('.p-dialog-close-button'),
      [...document.querySelectorAll<HTMLElement>('.p-dialog-content > div')].some(({ inert }) => inert),
    ];
    expect(isLocked()).toEqual([true, true]);
    page.answer('GET', PATH, VISTA);
    page.answer('POST', `${PATH}/firma/citacion`, { correo_enviado: true, correo: 'ana@correo.example' });
    await page.settle();
    expect(isLocked()).toEqual([false, false]);
    // Read again, it doesn't come back to whoever has closed it.
    await page.press('Cerrar');
    // This reading was still waiting when the dialog was closed, and its answer must not open it
    // again.
    page.answer('GET', PATH, VISTA);
    await page.settle();
    expect(document.querySelectorAll('[role=dialog]')).toHaveLength(0);
  });

  // Merges one level deep: a changed `citacion` replaces the whole stage, so a caller that alters
  // a few of its fields spreads the stored ones first.
  const proceso = (change: Partial<VistaProceso['proceso']>): VistaProceso => ({ ...VISTA, proceso: { ...VISTA.proceso, ...change } });
  // Goes from the exact text of a label to the field that its `for` names. If there is no such
  // label, the result is undefined and not an error.
  const valueOf = (name: string): string | undefined => {
    const label = [...document.querySelectorAll('label')].find(({ textContent }) => textContent.trim() === name);
    return document.querySelector<HTMLInputElement>(`[id="${label?.htmlFor}"]`)?.value;
  };

  it('shows what is stored once a colleague has closed it', async () => {
    const page = await open();
    await page.write('Hechos', 'De Ana');
    await page.press('Guardar cargos');
    page.answer('GET', PATH, VISTA);
    // Refused with status 409, after which the screen reads the process once more and finds it
    // closed.
    page.answer('PUT', PATH, 409);
    page.answer('GET', PATH, proceso({ estado: 'cerrado' }));
    await page.settle();
    // What was typed gives way to the stored text, since a closed process takes no more changes.
    expect(valueOf('Hechos')).toBe('Durmió.');
  });

  it('shows first where a colleague has moved the hearing that is being moved here', async () => {
    const page = await open();
    await page.write('Hora', '15:00');
    await page.write('Dirige la diligencia', 'Luis');
    await page.press('Guardar citación');
    // Set up before the reading is answered, because that answer is what brings up the question.
    // The user agrees to it here.
    const ask = vi.spyOn(TestBed.inject(Questions), 'ask').mockResolvedValue(true);
    page.answer('GET', PATH, proceso({ citacion: { ...VISTA.proceso.citacion, fecha_diligencia: '2026-12-30', hora: '08:00' } }));
    await page.settle();
    // The question names where the hearing stands now, with the colleague's day and hour, so that
    // nobody overwrites it unknowingly.
    expect(JSON.stringify(ask.mock.calls)).toContain('30/12/2026 · 08:00 · Presencial · Oficina');
    // After the yes, this screen's own citation is sent whole: 15:00, and with it the 28th,
    // although the colleague had moved the day to the 30th.
    expect(page.answer('PUT', PATH, VISTA)).toEqual({
      citacion: { ...VISTA.proceso.citacion, modalidad: 'presencial', hora: '15:00', dirige: 'Luis' },
    });
  });

  it('keeps the evidence that came while a stage was being saved', async () => {
    const page = await open();
    const input = document.querySelector<HTMLInputElement>('input[type=file]')!;
    Object.defineProperty(input, 'files', { value: [new File(['x'], 'foto.jpg')] });
    input.dispatchEvent(new Event('change'));
    await page.press('Guardar cargos');
    page.answer('GET', PATH, VISTA);
    // Takes hold of the request without answering it, so that the evidence can come in while the
    // save is under way.
    const [save] = page.waiting('PUT', PATH);
    page.answer('POST', '/uploads/misc', { url: 'https://a.co/foto.jpg' });
    await page.settle();
    const foto = { _id: 'p1', nombre: 'foto.jpg', url: 'https://a.co/foto.jpg', aportada_por: 'empresa' as const, fecha: '2026-12-02' };
    page.answer('POST', `${PATH}/pruebas`, proceso({ pruebas: [foto] }));
    await page.settle();
    // The late answer knows nothing of the photo. If it simply replaced the process on the screen,
    // the evidence stored meanwhile would vanish.
    save?.flush(VISTA);
    page.answer('GET', PATH, proceso({ pruebas: [foto] }));
    await page.settle();
    expect(page.text()).toContain('foto.jpg');
  });

  it('has no hint of "null" for a process without facts', () => {
    const page = new OpenPage(DisciplinarioPage, { providers: [{ provide: SocketService, useValue: new FakeSocket() }] });
    // The title property of an element turns null into the word "null", which the browser would
    // then show as a hint.
    page.answer('GET', '/disciplinario', { items: [{ ...FILA, hechos: null }] });
    expect(document.querySelectorAll('[title=null]')).toHaveLength(0);
  });

  it('takes whoever edits a rule to its fields, far below the list', async () => {
    const page = new OpenPage(DisciplinarioPage, { providers: [{ provide: SocketService, useValue: new FakeSocket() }] });
    const norma = { _id: 'n1', codigo: '69.6', tipo: 'falta', gravedad: 'grave', texto: 'Dormir en el turno.', activo: true };
    page.answer('GET', '/disciplinario/rit', { items: [norma], tipos: {} });
    await page.press('Reglamento y configuración');
    page.answer('GET', '/disciplinario/config', { config: {} });
    await page.settle();
    await page.press('Editar la norma 69.6');
    // Checks two things at once: that the focus has moved, and that the field which has it was
    // filled with the text of the rule.
    expect((document.activeElement as HTMLTextAreaElement).value).toBe('Dormir en el turno.');
  });

  it.each([
    ['to whoever may only read', ['disciplinario.read'], 'citado' as const],
    ['of a closed process', undefined, 'cerrado' as const],
  ])('only shows, %s', async (_, permissions, estado) => {
    await open(permissions, { ...VISTA, proceso: { ...VISTA.proceso, estado } });
    expect(document.querySelectorAll('.p-dialog :is(input:not([type=file]), textarea):not([disabled])')).toHaveLength(0);
    const buttons = Array.from(document.querySelectorAll('.p-dialog button'), ({ textContent }) => textContent.trim()).filter(Boolean);
    // Who may only read keeps the PDF. A closed process can still be sent for signature by those
    // with the permission, though its fields are locked.
    expect(buttons).toEqual(permissions ? ['PDF citación'] : ['PDF citación', 'Enviar a firma']);
  });
});

// The rows show what takes precedence: a notice from the server wins over the identifier, the
// identifier over the bare requirement. A suspension has its own text.
it.each<[CierreProceso, string]>([
  [{ requiere_retiro: true, retiro_aviso: 'Ya hay uno.', retiro_id: 'r' }, 'Ya hay uno.'],
  [{ requiere_retiro: true, retiro_aviso: '', retiro_id: 'r' }, 'Quedó abierto el retiro'],
  [{ requiere_retiro: true }, 'Inicie el retiro'],
  [{ ausencia_id: 'a' }, 'Se registró la suspensión en Ausencias.'],
])('%j ends with: %s', (cierre, text) => {
  expect(efectoDelCierre(cierre)).toContain(text);
});

it('charges rules in force, and keeps what somebody has written', () => {
  const normas: NormaRit[] = [
    { codigo: '1.1', tipo: 'falta', gravedad: 'leve', texto: 'x'.repeat(80), activo: true, articulo: 'Art. 1' },
    { codigo: '1.2', tipo: 'falta', gravedad: 'grave', activo: false },
  ];
  // Rule 1.2 is missing because it is not active, and the 80 letters of rule 1.1 are cut to 70 in
  // its label.
  expect(normasImputables(normas)).toEqual([{ value: '1.1', label: `1.1 · ${'x'.repeat(70)}` }]);
  const falta: FaltaImputada = { codigo: '1.1', gravedad: 'grave', descripcion: 'Mía' };
  imputar(falta, normas);
  // The severity follows the rule, from "grave" to "leve", and `norma` is filled from its article.
  // "Mía" stays, where an empty description could have been replaced without loss.
  expect(falta).toEqual({ codigo: '1.1', norma: 'Art. 1', gravedad: 'leve', descripcion: 'Mía' });
});

it('sends a new stage with what it begins with, and days without an hour, also where nothing comes as null', () => {
  const stored = {
    ...VISTA.proceso,
    citacion: { modalidad: null, fecha_diligencia: '2026-12-28T05:00:00.000Z' },
    descargos: { asistio: null },
  };
  // The declared type doesn't allow the nulls in `stored`, hence the cast by way of unknown.
  const proceso = stored as unknown as VistaProceso['proceso'];
  // The null gives way to "presencial", the time after the day is cut off, and fields that were
  // not stored are not added.
  expect(etapaDe(proceso, 'citacion')).toEqual({ modalidad: 'presencial', fecha_diligencia: '2026-12-28' });
  expect(etapaDe(proceso, 'descargos')).toEqual({ asistio: true });
});

it('moves a sanction up where the one before it is blank', () => {
  // `s1` holds a blank only and is dropped, so what stood second becomes the first sanction.
  expect(normaEnviada({ tipo: 'falta', gravedad: 'leve', activo: true, s1: ' ', s2: 'Suspensión' }).sanciones).toEqual(['Suspensión']);
});
