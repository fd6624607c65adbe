/*
 * Checks the page where each client's addresses, its two switches and its monthly report are
 * managed, mostly when several things happen at once. A save reads the list first, then sends the
 * row with the person's own change laid over what is stored now. Tests therefore answer a GET
 * before each PUT, and that GET is where a colleague's change comes in. The order of those answers
 * is part of what is tested.
 */
import { TestBed } from '@angular/core/testing';
import { Questions } from '@core/messages/questions';
import { OpenPage } from '../../../testing/open-page';
import { ClientesPage } from './clientes-page';
import { mesAnterior, PuestoCliente } from './puesto-cliente';

const NORTE: PuestoCliente = { un_id: 'n', nombre: 'Edificio NORTE', correos: ['a@x.co'], avisar_cambio: false, informe_mensual: true };
/**
 * Has no addresses of its own, only the one in `correo_un`, which is where its report goes in the
 * test below.
 */
const SUR: PuestoCliente = { ...NORTE, un_id: 's', nombre: 'Bogotá Sur', correos: [], correo_un: 'admin@sur.co' };
const PUT = '/clientes/puestos/n';

// The month is counted in Colombian time, five hours behind UTC: 03:00 UTC on 1 March is still 28
// February there, so the report is of January, while 06:00 is already March. January goes back to
// December of the year before, and 31 March must give February although that month has no 31st.
it.each([
  ['2026-01-01T15:00:00Z', '2025-12'],
  ['2025-03-01T03:00:00Z', '2025-01'],
  ['2025-03-01T06:00:00Z', '2025-02'],
  ['2025-03-31T15:00:00Z', '2025-02'],
])('at %s the report is of %s', (now, periodo) => {
  expect(mesAnterior(Date.parse(now))).toBe(periodo);
});

function open(permissions?: string[]) {
  const page = new OpenPage(ClientesPage, { permissions });
  // Answers the list request that is waiting; it fails if the page has not asked.
  const listed = (items: PuestoCliente[] = [NORTE, SUR]): unknown => page.answer('GET', '/clientes/puestos', { items });
  listed();
  // Looked up at each use, as the row may have moved or been drawn again since.
  const box = (nombre: string): HTMLInputElement => document.querySelector(`[aria-label="Correos del cliente de ${nombre}"]`)!;
  const leave = async (): Promise<void> => {
    // An element without focus fires no blur, and leaving the field is what saves it.
    box(NORTE.nombre).focus();
    box(NORTE.nombre).blur();
    await page.settle();
  };
  const toggle = async (label: string): Promise<void> => {
    document.querySelector<HTMLInputElement>(`[aria-label="${label}"]`)!.click();
    await page.settle();
  };
  return { page, listed, box, leave, toggle, write: (text: string) => page.write(`Correos del cliente de ${NORTE.nombre}`, text) };
}

it('a switch leaves alone the addresses that a colleague has corrected', async () => {
  const { page, listed, toggle, box } = open();
  await toggle(`Aviso de cambio de ${NORTE.nombre}`);
  // Between opening and switching, a colleague changed the addresses and turned the monthly report
  // off. Both must appear in the PUT, with only the switch that was pressed taken from this page.
  listed([{ ...NORTE, correos: ['nuevo@x.co'], informe_mensual: false }]);
  expect(page.answer('PUT', PUT, { correos: ['nuevo@x.co'] })).toEqual({
    correos: 'nuevo@x.co',
    avisar_cambio: true,
    informe_mensual: false,
  });
  await page.settle();
  expect(box(NORTE.nombre).value).toBe('nuevo@x.co');
});

it('of two people who correct the addresses of one client nobody loses any, also when the list was read again meanwhile', async () => {
  const { page, listed, leave, write, box } = open();
  await write('a@x.co; mia@x.co');
  await page.press(`Enviar el informe del mes de ${SUR.nombre}`);
  // The colleague replaced the first address and added another, while the person here kept the
  // first and added one. The result has the replacement and both additions: the old address is
  // gone because the colleague removed it, not the person typing.
  const corrected = [{ ...NORTE, correos: ['a2@x.co', 'suya@x.co'] }, SUR];
  listed(corrected);
  await page.settle();
  page.answer('POST', '/clientes/informe/s/enviar', { correos: ['admin@sur.co'] });
  await page.settle();
  listed(corrected);
  // Reading the list again must neither replace the typed text nor make the corrected list its
  // starting point, or the later merge could not tell who changed what.
  expect(box(NORTE.nombre).value).toBe('a@x.co; mia@x.co');
  await leave();
  listed(corrected);
  expect(page.answer('PUT', PUT, { correos: [] })).toMatchObject({ correos: 'a2@x.co, mia@x.co, suya@x.co' });
});

it('a field whose row moves is not left, and an address that was not kept is named', async () => {
  const { page, listed, box, leave, write } = open();
  await write('b@x.co, mal');
  // The list is read again, and the row stands elsewhere.
  const row = box(NORTE.nombre).closest('tr')!;
  // A blur followed at once by the row's move is what a reordered list causes. The page must save
  // nothing for it and give the focus back.
  box(NORTE.nombre).dispatchEvent(new Event('blur'));
  row.parentElement!.append(row);
  await page.settle();
  expect([page.waiting('GET', '/clientes/puestos').length, document.activeElement]).toEqual([0, box(NORTE.nombre)]);
  await leave();
  listed();
  // Only one of the two addresses typed comes back as kept, so the other is named in the warning.
  page.answer('PUT', PUT, { correos: ['b@x.co'] });
  await page.settle();
  expect(page.told).toEqual(['Correos sin guardar: Revise cómo están escritos: mal']);
});

it('the question before a report names the addresses as they are stored now', async () => {
  const { page, listed } = open();
  const asked: unknown[] = [];
  vi.spyOn(TestBed.inject(Questions), 'ask').mockImplementation((question) => {
    asked.push(question.message);
    // The answer is no, so the test ends at the question and no report is sent.
    return Promise.resolve(false);
  });
  await page.press(`Enviar el informe del mes de ${NORTE.nombre}`);
  listed([{ ...NORTE, correos: ['nuevo@x.co'] }, SUR]);
  await page.settle();
  expect(asked).toEqual([expect.stringContaining('a nuevo@x.co?')]);
});

it('saves a row once at a time, the next with the newest values, and never writes over what is being typed', async () => {
  const { page, listed, leave, toggle, write, box } = open();
  await write('b@x.co; c');
  await leave();
  listed();
  await toggle(`Informe automático de ${NORTE.nombre}`);
  await write('b@x.co; c@x.co');
  // The first PUT is still unanswered, so the second save has not even read the list. Had it
  // started, it could have overtaken the first one or worked from values about to change.
  expect(page.waiting('GET', '/clientes/puestos')).toEqual([]);
  // Sent before the switch was pressed, so it still has the report turned on and the shorter text.
  expect(page.answer('PUT', PUT, { correos: ['b@x.co'] })).toMatchObject({ correos: 'b@x.co; c', informe_mensual: true });
  await page.settle();
  // The answer kept a single address, but the person has typed on since, so the field is not
  // overwritten.
  expect(box(NORTE.nombre).value).toBe('b@x.co; c@x.co');
  listed([{ ...NORTE, correos: ['b@x.co'] }, SUR]);
  // An answer that names none has kept them all.
  expect(page.answer('PUT', PUT, {})).toMatchObject({ correos: 'b@x.co; c@x.co', informe_mensual: false });
  await page.settle();
  // With nothing newer typed, the field now shows the kept addresses in their stored form, joined
  // by commas.
  expect(box(NORTE.nombre).value).toBe('b@x.co, c@x.co');
});

it('sends a report only once everything is stored, to the addresses that were kept', async () => {
  const { page, listed, write, box } = open();
  await write('mal');
  // The unsaved text is stored before the report goes out. That save fails here, so there must be
  // no POST, or the report would go to addresses other than those on screen.
  await page.press(`Enviar el informe del mes de ${NORTE.nombre}`);
  listed();
  page.answer('PUT', PUT, 500);
  await page.settle();
  expect([page.waiting('POST', '/clientes/informe/n/enviar').length, page.told]).toEqual([0, ['Error: No se pudo completar']]);

  await page.press(`Enviar el informe del mes de ${NORTE.nombre}`);
  listed();
  page.answer('PUT', PUT, { correos: ['a@x.co'] });
  await page.settle();
  listed();
  await page.settle();
  // Typed into another row while the report is on its way; the list read after sending must leave
  // it alone.
  await page.write(`Correos del cliente de ${SUR.nombre}`, 'a medio');
  expect(page.answer('POST', '/clientes/informe/n/enviar', { correos: ['a@x.co'] })).toEqual({ periodo: mesAnterior() });
  await page.settle();
  listed([{ ...NORTE, ultimo_informe: { periodo: '2026-11', enviado_at: '2026-12-03T11:00:00Z' } }, SUR]);
  expect([page.told.at(-1), box(SUR.nombre).value, page.text()]).toEqual([
    ...['Informe enviado: a@x.co', 'a medio', expect.stringContaining('2026-11 03/12/2026')],
  ]);
});

it('without the permission everything can be read and nothing changed; the history is read at each press', async () => {
  const { page, box } = open(['clientes.read']);
  expect(box(NORTE.nombre).disabled).toBe(true);
  expect(page.texts('button[title="Enviar el informe del mes"]')).toEqual([]);
  await page.write('Buscar puesto', 'bogota');
  expect(page.text()).toContain('Ningún puesto coincide con la búsqueda.');
  await page.press('Enviados');
  page.answer('GET', '/clientes/envios', { items: [] });
  expect(page.text()).toContain('Aún no se ha enviado nada.');
  // The first answer was empty; a second press has to ask again, or a report sent meanwhile would
  // not be listed.
  await page.press('Enviados');
  page.answer('GET', '/clientes/envios', {
    items: [{ _id: '1', at: '2026-03-03T11:00:00Z', puesto: 'Norte', tipo: 'otro', correos: ['a@x.co'] }],
  });
  expect(page.text()).toContain('Informe mensual');
});
