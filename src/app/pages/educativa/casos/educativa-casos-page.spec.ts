/*
 * Drives the page and its dialog as a user would, with each request answered by hand through
 * `OpenPage`. `open` creates the page and answers what it asks for at the start, and `load`
 * answers the figures and the list, which are asked for again after a change. The order of the
 * answers matters, because some requests go out only when an earlier one was answered. A table at
 * the top checks the wording and the kind of a deadline without any page.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { Questions } from '@core/messages/questions';
import { OpenPage } from '../../../../testing/open-page';
import { clasePlazo, textoPlazo } from '../caso-educativo';
import { EducativaCasosPage } from './educativa-casos-page';

const MINUTE = 60_000;
/**
 * Has neither deadline nor owner nor escalations, so each test spreads it and adds just what it is
 * about.
 */
const CASO = {
  _id: 'c1',
  codigo: 'CE-1',
  titulo: 'Riña',
  prioridad: 'alta',
  estado: 'abierto',
  institucion_id: { _id: 'i1', nombre: 'IE La Merced' },
  created_at: '2026-12-20T15:00:00Z',
};

// The text rounds to whole hours, the kind does not: 359 minutes read as 6 h but are still
// `pronto`, and 360 are `ok`. Days begin where the rounding reaches 48: 47 h 29 min give 47 h, one
// minute more gives 2 days. A deadline that falls due right now is not late yet.
it.each([
  [0, 'Quedan 0 h', 'pronto'],
  [6 * 60 - 1, 'Quedan 6 h', 'pronto'],
  [6 * 60, 'Quedan 6 h', 'ok'],
  [47 * 60 + 29, 'Quedan 47 h', 'ok'],
  [47 * 60 + 30, 'Quedan 2 días', 'ok'],
  [-3 * 60, 'Vencido hace 3 h', 'tarde'],
])('names a deadline %i minutes away', (minutes, text, kind) => {
  // Now is passed as 0, so a date that many minutes after the epoch is exactly that far away,
  // whatever the real clock says.
  const caso = { estado: 'abierto' as const, vence_at: new Date(minutes * MINUTE).toISOString() };
  expect([textoPlazo(caso, 0), clasePlazo(caso, 0)]).toEqual([text, kind]);
  expect(clasePlazo({ ...caso, estado: 'cerrado' }, 0)).toBe('');
});

function open(caso = '', items: object[] = [CASO]): OpenPage<EducativaCasosPage> {
  // An empty `caso` leaves the parameter out altogether, and the page then opens no dialog.
  const snapshot = { queryParamMap: convertToParamMap(caso ? { caso } : {}) };
  const page = new OpenPage(EducativaCasosPage, { providers: [{ provide: ActivatedRoute, useValue: { snapshot } }] });
  page.answer('GET', '/instituciones-educativas', { items: [] });
  load(page, items);
  return page;
}

function load(page: OpenPage<unknown>, items: object[] = [CASO]): unknown {
  page.answer('GET', '/educativa/casos/kpis', { kpis: {} });
  return page.answer('GET', '/educativa/casos', { items });
}

describe('EducativaCasosPage', () => {
  it('lets a deadline run on while the page stays open', async () => {
    // Twenty minutes are a third of an hour and round to 0 h. An hour later the case is forty
    // minutes late, which rounds to 1 h.
    const page = open('', [{ ...CASO, vence_at: new Date(Date.now() + 20 * MINUTE).toISOString() }]);
    expect(page.texts('td:nth-child(6) mv-plazo')).toEqual(['Quedan 0 h']);
    // Nothing is asked of the server in between: the new text comes from the timer in `Reloj`
    // alone.
    await vi.advanceTimersByTimeAsync(60 * MINUTE);
    await page.settle();
    expect(page.texts('td:nth-child(6) mv-plazo')).toEqual(['Vencido hace 1 h']);
  });

  it('opens the case of the address, and works on it until it is closed', async () => {
    const page = open('c1');
    page.answer('GET', '/employees', { items: [{ _id: 'e1', nombres: 'ANA', apellidos: 'GIL' }] });
    page.answer('GET', '/educativa/casos/c1', { item: { ...CASO, responsable_employee_id: { _id: 'e1' } }, reportes: [] });
    await page.settle();
    // The owner came as an object with an id, and the picker finds the name belonging to it in the
    // list of employees.
    expect(page.texts('[role=combobox]')).toContain('ANA GIL');

    await page.press('Asignar');
    expect(page.answer('POST', '/educativa/casos/c1/asignar', 409)).toEqual({ employee_id: 'e1' });
    // A colleague was quicker: the case is read again, and the picker that nobody touched follows.
    page.answer('GET', '/educativa/casos/c1', { item: { ...CASO, responsable_employee_id: null }, reportes: [] });
    load(page);
    await page.settle();
    expect(page.texts('[role=combobox]')).not.toContain('ANA GIL');
    await page.press('Cambiar prioridad');
    // This answer carries the case, so no new reading of it is expected, unlike after the refusal
    // above.
    expect(page.answer('PUT', '/educativa/casos/c1', { item: { ...CASO, prioridad: 'alta', titulo: 'Otra' } })).toEqual({
      prioridad: 'alta',
    });
    load(page);

    // The note that still stands in its box goes before the closing.
    await page.write('Nota', 'Se habló con la familia');
    await page.press('Cerrar el caso');
    await page.press('Motivo del cierre');
    await page.press('Atendido');
    await page.write('¿Qué se hizo?', ' Listo');
    // Picked by position, the second button in the dialog footers: another button put before it
    // would break this step.
    const [, last] = [...document.querySelectorAll<HTMLElement>('.p-dialog-footer button')];
    last!.click();
    await page.settle();
    // Has to be answered first, since the request to close does not exist until then.
    expect(page.answer('POST', '/educativa/casos/c1/nota', { item: CASO })).toEqual({ texto: 'Se habló con la familia' });
    const cierre = page.answer('POST', '/educativa/casos/c1/cerrar', { item: { ...CASO, estado: 'cerrado' } });
    // The closing note goes out as typed, with its leading space, whereas `cerrar` trims the note
    // of the box.
    expect(cierre).toEqual({ motivo: 'atendido', nota: ' Listo' });
    load(page);
    await page.settle();
    expect(page.texts('.p-dialog')).toEqual([]);
    // Four changes were sent but three messages told: the note that goes along with the closing
    // has none of its own.
    expect(page.told).toEqual([
      'No se pudo asignar: ',
      'Prioridad actualizada: Se recalculó el plazo desde la apertura.',
      'Caso cerrado: ',
    ]);
  });

  it('what was done counts as done when its answer lacks the case, which is read again', async () => {
    const page = open('c1');
    page.answer('GET', '/employees', { items: [] });
    page.answer('GET', '/educativa/casos/c1', { item: CASO });
    await page.settle();
    await page.write('Nota', 'Se habló con la familia');
    await page.press('Agregar nota');
    // Without a case in the answer, `actuar` has nothing to hand to `tomar` and reads the case
    // again.
    page.answer('POST', '/educativa/casos/c1/nota', {});
    load(page);
    page.answer('GET', '/educativa/casos/c1', { item: { ...CASO, titulo: 'Con su nota' } });
    await page.settle();
    expect([page.told, document.querySelector<HTMLInputElement>('.p-dialog textarea, .p-dialog input')?.value]).toEqual([
      ['Nota agregada: '],
      '',
    ]);
    expect(page.texts('.p-dialog h2')).toContain('Con su nota');
  });

  it('keeps a note that nobody can add any more, and drops no owner unasked', async () => {
    const page = open('c1');
    page.answer('GET', '/employees', { items: [{ _id: 'e1', nombres: 'ANA', apellidos: 'GIL' }] });
    page.answer('GET', '/educativa/casos/c1', { item: CASO });
    await page.settle();
    // The user answers no to the question, so the dialog stays open with the chosen owner, and the
    // test can go on in it.
    const ask = vi.spyOn(TestBed.inject(Questions), 'ask').mockResolvedValue(false);
    await page.press('Asignar responsable');
    await page.press('ANA GIL');
    await page.press('Cerrar');
    expect(ask).toHaveBeenCalledTimes(1);
    await page.write('Nota', 'Se habló con la familia');
    await page.press('Agregar nota');
    // The refusal leads to a new reading, which shows the case closed. The note was never cleared,
    // as that happens on success only.
    page.answer('POST', '/educativa/casos/c1/nota', 409);
    page.answer('GET', '/educativa/casos/c1', { item: { ...CASO, estado: 'cerrado' } });
    await page.settle();
    expect(page.text()).toContain('esto no quedó guardado: «Se habló con la familia»');
    expect(page.text()).not.toContain('Agregar nota');
  });

  it('escalates once, also when the first answer got lost', async () => {
    const page = open('c1');
    page.answer('GET', '/employees', { items: [] });
    // An escalation to the same destination exists beforehand. It must not be mistaken for the new
    // one, so only the second entry, `s2`, proves that the first try arrived.
    const antes = [{ _id: 's1', destino: 'policia', fecha: '2026-12-20T15:00:00Z' }];
    page.answer('GET', '/educativa/casos/c1', { item: { ...CASO, escalamientos: antes } });
    await page.settle();
    await page.press('Escalar el caso');
    await page.press('¿A quién se escaló?');
    await page.press('Policía');
    await page.press('Registrar escalamiento');
    // A timeout leaves open whether the escalation was registered, so the next press has to look
    // before it sends.
    page.answer('POST', '/educativa/casos/c1/escalar', 504);
    await page.press('Registrar escalamiento');
    page.answer('GET', '/educativa/casos/c1', { item: { ...CASO, escalamientos: [...antes, { ...antes[0], _id: 's2' }] } });
    expect(page.waiting('POST', '/educativa/casos/c1/escalar')).toHaveLength(0);
    expect(page.told.at(-1)).toBe('Escalamiento registrado: ');
  });

  it('an answer that comes late changes nothing of the case opened since', async () => {
    const page = open('c1');
    page.answer('GET', '/employees', { items: [] });
    page.answer('GET', '/educativa/casos/c1', { item: CASO });
    await page.settle();
    await page.press('Cambiar prioridad');
    // Held back unanswered, to be flushed once the other case is open.
    const [late] = page.waiting('PUT', '/educativa/casos/c1');
    await page.press('Cerrar');
    await page.press('Ver el caso CE-1');
    // The list has a single row, so another id in the answer plays the part of a second case.
    page.answer('GET', '/educativa/casos/c1', { item: { ...CASO, _id: 'c2', codigo: 'CE-2', titulo: 'Hurto' } });
    await page.settle();
    late!.flush({ item: { ...CASO, titulo: 'Riña vieja' } });
    // The list is read again even for the late answer, since the change itself did take place.
    load(page);
    await page.settle();
    expect(page.texts('.p-dialog h2')).toContain('Hurto');
  });
});
