/*
 * Drives the planner through `OpenPage` the way a user would: press and write by visible label,
 * then answer the requests by method and path. A number as the answer stands for an HTTP status.
 * `answer` also returns the body that was sent, `waiting` gives the requests that nobody has
 * answered yet, and `told` collects the messages shown. The steps can't be reordered freely,
 * because a request exists only after the press, or the earlier answer, that sets it off.
 */
import { OpenPage } from '../../../testing/open-page';
import { FechasPage } from './fechas-page';

/**
 * 31 days and no cut-off: a balance above 30 that nobody has checked, which is why the row offers
 * "revisar saldo". Tests that need a cut-off spread this record and add one.
 */
const ANA = {
  _id: 'e1',
  nombres: 'ANA',
  apellidos: 'RÍOS',
  cedula: '1234567',
  cargo: 'GUARDA',
  centro_costo: 'Cali',
  estado: 'activo',
  fecha_ingreso: '2020-03-01T05:00:00.000Z',
  dias_disponibles: 31,
  ultima_vacacion: null,
  corte_fecha: null,
};
/**
 * Without dates and with `dias` 0, so the band has to say that the dates are still to be set.
 */
const PEDIDA = { _id: 'v1', fuente: 'ausencia', tipo: 'vacaciones', estado: 'pendiente', empleado_nombre: 'ANA RÍOS', dias: 0 };

/**
 * Opens the page and answers its two first requests. A status such as 403 for `pending` plays a
 * person who may not see the requests.
 */
function open(
  pending: object | number = { items: [PEDIDA, { ...PEDIDA, _id: 'v2', fuente: 'vacacion' }] },
  permissions?: string[],
  ana: object = ANA,
) {
  const page = new OpenPage(FechasPage, { permissions });
  page.answer('GET', '/fechas/vacaciones', { items: [ana] });
  page.answer('GET', '/ausencias', pending);
  return page;
}

it('shows balances and open requests; without a right to these the band stays away without a word', () => {
  const page = open();
  // Two requests arrive and one is counted: the second differs only in `_id` and in its `fuente`,
  // "vacacion".
  expect(page.text()).toContain('1 solicitud de vacaciones por revisar');
  expect(page.text()).toContain('Sin fechas: hay que ponérselas');
  expect(page.text()).toContain('1 empleado activo');
  expect(page.text()).toContain('revisar saldo');
});

it('after a lost connection, "Reintentar" brings the open requests back, too', async () => {
  const page = new OpenPage(FechasPage);
  page.answer('GET', '/fechas/vacaciones', 500);
  page.answer('GET', '/ausencias', 500);
  // One press has to send both requests again; if it repeated only the balances, there would be no
  // second request to `/ausencias` to answer below.
  await page.press('Reintentar');
  page.answer('GET', '/fechas/vacaciones', { items: [ANA] });
  page.answer('GET', '/ausencias', { items: [PEDIDA] });
  expect(page.text()).toContain('1 solicitud de vacaciones por revisar');
});

it('who may only read finds the history, and nothing to change', async () => {
  const page = open(403, ['employees.read']);
  // The 403 on the requests is expected for this person, so it must not turn into an error
  // message.
  expect(page.told).toEqual([]);
  expect(page.text()).not.toContain('por revisar');
  await page.press('revisar saldo');
  expect(page.texts('[role=dialog]')).toEqual([]);
  // Compares the whole list of titles, so one more action on the row would fail the test.
  expect([...document.querySelectorAll('button[mvRowAction], .row-action')].map((one) => one.getAttribute('title'))).toEqual(['Historial']);
  await page.press('Historial');
  const vacacion = { _id: 'h1', tipo: 'compensada', fecha_inicio: '2025-01-05T17:00:00.000Z', dias_habiles: 1, valor_pagado: 350_000 };
  page.answer('GET', '/fechas/vacaciones/e1/historial', { items: [vacacion] });
  await page.settle();
  // Formatted money can hold no-break spaces; `\s` matches these too and turns them into plain
  // ones before the texts are compared.
  expect(page.texts('[role=dialog] li')[0]?.replace(/\s/g, ' ')).toContain('Pagadas el 05 ene 2025 Compensada en dinero · $ 350.000');
  expect(document.querySelector('[title="Anular"]')).toBeNull();
});

it('registers vacations by their days, and annuls them', async () => {
  const page = open();
  await page.press('Asignar vacaciones');
  await page.write('Inicio de vacaciones', '14/04/2025');
  await page.write('Fin de vacaciones', '19/04/2025');
  // 14 April 2025 is a Monday. Of the six days up to Saturday, Maundy Thursday and Good Friday are
  // holidays, which leaves 14, 15, 16 and 19: Saturday counts as a working day.
  expect(page.text()).toContain('4 días hábiles de vacaciones');
  // The saving button is taken by its place, last in the footer, not by its label.
  document.querySelector<HTMLElement>('.p-dialog-footer p-button:last-child button')?.click();
  await page.settle();
  // The body has no `dias`: for days of rest only the two dates travel, each as 17:00 UTC, which
  // is noon at UTC−5.
  expect(page.answer('POST', '/fechas/vacaciones', { solicitudes_cerradas: true })).toEqual({
    employee_id: 'e1',
    tipo: 'disfrutada',
    justificacion: '',
    adjunto_url: '',
    adjunto_nombre: '',
    fecha_inicio: '2025-04-14T17:00:00.000Z',
    fecha_fin: '2025-04-19T17:00:00.000Z',
  });
  await page.settle();
  page.answer('GET', '/fechas/vacaciones', { items: [ANA] });

  await page.press('Historial');
  const periodo = { _id: 'h1', tipo: 'disfrutada', fecha_inicio: '2025-04-14T17:00:00.000Z', fecha_fin: '2025-04-19T17:00:00.000Z' };
  page.answer('GET', '/fechas/vacaciones/e1/historial', { items: [{ ...periodo, dias_habiles: 4 }] });
  await page.settle();
  await page.press('Anular');
  page.answer('DELETE', '/fechas/vacaciones/item/h1', {});
  // Title and detail are joined by a colon, so a message without detail ends in ": ".
  expect(page.told).toEqual([
    'Vacaciones asignadas: La solicitud que la persona tenía pendiente quedó aprobada con estas fechas.',
    'Vacaciones anuladas: ',
  ]);
});

it('a cut-off travels as its calendar day, and is taken away again', async () => {
  const page = open();
  await page.press('Corte del histórico: desde cuándo cuenta el sistema');
  await page.write('Fecha del corte', '30/06/2025');
  // 2001 days are refused in the form itself, so no PUT is waiting afterwards. The next try,
  // written with a decimal comma, leaves as the number 6.5.
  await page.write('Días pendientes a esa fecha', '2001');
  await page.press('Guardar corte');
  expect(page.waiting('PUT', '/fechas/vacaciones/e1/corte')).toEqual([]);
  await page.write('Días pendientes a esa fecha', '6,5');
  await page.press('Guardar corte');
  // Saving reads the balances again first; the PUT goes out only once this answer is in.
  page.answer('GET', '/fechas/vacaciones', { items: [ANA] });
  expect(page.answer('PUT', '/fechas/vacaciones/e1/corte', {})).toEqual({ fecha: '2025-06-30', saldo: 6.5, nota: '' });
  await page.settle();
  page.answer('GET', '/fechas/vacaciones', { items: [{ ...ANA, corte_fecha: '2025-06-30', corte_saldo: 6.5 }] });
  expect(page.text()).toContain('corte 30 jun 2025');
  await page.press('Corte del histórico: desde cuándo cuenta el sistema');
  await page.press('Quitar el corte');
  // Taking the cut-off away uses the same PUT, with null for day and balance. No fresh read has to
  // be answered before it.
  expect(page.answer('PUT', '/fechas/vacaciones/e1/corte', {})).toEqual({ fecha: null, saldo: null, nota: '' });
});

it('whoever corrects only the note of a cut-off leaves the day and the balance that a colleague has stored meanwhile', async () => {
  const corte = { ...ANA, corte_fecha: '2025-06-30', corte_saldo: 12, corte_nota: 'Carpeta' };
  const page = open(403, undefined, corte);
  await page.press('Corte del histórico: desde cuándo cuenta el sistema');
  await page.write('En qué te basaste (opcional)', 'Carpeta y nómina');
  await page.press('Guardar corte');
  // The dialog was opened with 30 June and 12 days, but the fresh read brings 31 December and 1.5.
  // Since only the note was touched, the PUT must carry the fresh pair; sending the old one would
  // undo the colleague's work.
  page.answer('GET', '/fechas/vacaciones', { items: [{ ...corte, corte_fecha: '2025-12-31', corte_saldo: 1.5 }] });
  // The 422 leaves the dialog open, so the same form can be saved a second time below.
  expect(page.answer('PUT', '/fechas/vacaciones/e1/corte', 422)).toEqual({ fecha: '2025-12-31', saldo: 1.5, nota: 'Carpeta y nómina' });
  await page.settle();
  // Taken away meanwhile, it isn't taken away again under the name of a save.
  await page.press('Guardar corte');
  page.answer('GET', '/fechas/vacaciones', { items: [ANA] });
  await page.settle();
  expect(page.waiting('PUT', '/fechas/vacaciones/e1/corte')).toEqual([]);
  expect(page.told.at(-1)).toBe('No se pudo guardar: Alguien quitó el corte mientras tanto. Escribe otra vez la fecha y los días.');
});

it('vacations that a colleague has annulled show it after the refusal', async () => {
  const page = open();
  await page.press('Historial');
  const periodo = { _id: 'h1', tipo: 'disfrutada', fecha_inicio: '2025-04-14T17:00:00.000Z', fecha_fin: '2025-04-19T17:00:00.000Z' };
  page.answer('GET', '/fechas/vacaciones/e1/historial', { items: [{ ...periodo, dias_habiles: 4 }] });
  await page.settle();
  await page.press('Anular');
  // After a 409 the page loads the history and the balances again, so both have to be answered
  // before the record shows its new state.
  page.answer('DELETE', '/fechas/vacaciones/item/h1', 409);
  page.answer('GET', '/fechas/vacaciones/e1/historial', { items: [{ ...periodo, dias_habiles: 4, estado: 'anulada' }] });
  page.answer('GET', '/fechas/vacaciones', { items: [ANA] });
  await page.settle();
  expect(page.texts('[role=dialog] li')[0]).toContain('Anulada');
  expect(document.querySelector('[title="Anular"]')).toBeNull();
});

it('days that were paid are registered once, also when the first answer got lost', async () => {
  const page = open();
  await page.press('Asignar vacaciones');
  // The type that isn't pressed yet is the payment in money, as the dialog starts with days of
  // rest.
  document.querySelector<HTMLElement>('.p-dialog [aria-pressed=false]')?.click();
  await page.settle();
  await page.write('Fecha del pago', '05/01/2025');
  await page.write('Días que se le pagan', '4,5');
  await page.press('Registrar compensación');
  // A 502 doesn't tell whether the record was stored. The next press therefore asks for the
  // history first instead of posting again.
  page.answer('POST', '/fechas/vacaciones', 502);
  await page.settle();
  await page.press('Registrar compensación');
  // Same type, same day and the same 4.5 days as the form: this counts as the record already sent.
  // No second POST follows, and the user still reads the message of success.
  const pago = { _id: 'h1', tipo: 'compensada', estado: 'aprobada', fecha_inicio: '2025-01-05T17:00:00.000Z', dias_habiles: 4.5 };
  page.answer('GET', '/fechas/vacaciones/e1/historial', { items: [pago] });
  await page.settle();
  expect([page.waiting('POST', '/fechas/vacaciones'), page.told.at(-1)]).toEqual([
    [],
    'Compensación registrada: Los días se descontaron del saldo.',
  ]);
});
