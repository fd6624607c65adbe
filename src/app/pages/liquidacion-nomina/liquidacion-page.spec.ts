/*
 * Runs the whole settlement page against answered requests: the month with its buttons, bank file
 * and search, then the tabs with what goes into it. Each test opens the page at a fixed time and
 * answers the requests in the order in which the page sends them. That order is often the point,
 * since several actions read again before they write. A request that must not happen is checked
 * through an empty list of waiting ones. The last block tests the tags of a margin by themselves.
 */
import { TestBed } from '@angular/core/testing';
import { Questions } from '@core/messages/questions';
import { OpenPage } from '@testing/open-page';
import { savedFiles } from '@testing/saved-files';
import { LiquidacionPage } from './liquidacion-page';
import { margenTag } from './margen';
import { hojaDelMes } from './mes/hoja-del-mes';
import type { DetalleLiquidacion, LiquidacionEmpleado, PeriodoLiquidacion } from './periodo-liquidacion';

/**
 * Paid by shifts and without an account, which the list has to say. Her net is 2,000,000 − 160,000
 * = 1,840,000, the same as that of the month below. Other people are made from her by changing a
 * few fields.
 */
const ANA: LiquidacionEmpleado = {
  employee_id: 'a',
  nombre: 'Ana Gil',
  cedula: '111',
  cargo: 'GUARDA',
  modo: 'turnos',
  numero_cuenta: '',
  dias: { vigentes: 30, trabajados: 26, incapacidad: 4, vacaciones: 0, no_remunerados: 0 },
  total_devengado: 2_000_000,
  total_deducciones: 160_000,
  neto: 1_840_000,
  costo_total: 2_900_000,
  avisos: ['Sin turnos.'],
};
/**
 * Settled but not closed, the state with the most buttons. Tests turn it into other states by
 * overriding `estado`. The last three totals are just small figures that can be told apart.
 */
const MARZO: PeriodoLiquidacion = {
  periodo: '2026-03',
  nombre: 'marzo 2026',
  estado: 'liquidado',
  items: [ANA],
  con_avisos: 1,
  totales: { personas: 1, devengado: 2_000_000, deducciones: 160_000, neto: 1_840_000, empresa: 5, provisiones: 6, costo: 7 },
  historial: [{ at: '2026-03-31T20:00:00Z', por: 'Claudia', texto: 'Liquidó el mes.' }],
};
/**
 * Never settled: it has neither people nor totals.
 */
const ABRIL: PeriodoLiquidacion = { periodo: '2026-04', nombre: 'abril 2026', estado: 'abierto', items: [] };
const mes = (periodo: string): string => `/liquidacion/periodos/${periodo}`;

function open(permissions?: readonly string[]): OpenPage<LiquidacionPage> {
  // Three in the morning of April 1 in UTC is still ten in the evening of March 31 in Colombia,
  // five hours behind. So the page has to begin with March, and the tests answer 2026-03 first.
  vi.useFakeTimers({ now: new Date('2026-04-01T03:00:00Z') });
  return new OpenPage(LiquidacionPage, { permissions });
}
/**
 * Only the buttons of the month itself, without those of the other tabs.
 */
const buttons = (page: OpenPage<unknown>): string[] => page.texts('mv-liquidacion-mes p-button');

describe('the month', () => {
  it('begins as that of Colombia, and offers what its state and the person allow', async () => {
    const page = open();
    page.answer('GET', mes('2026-03'), MARZO);
    await page.settle();
    expect(buttons(page)).toEqual(['Volver a liquidar', 'Cerrar y publicar desprendibles', 'Excel', 'Archivo para el banco']);
    // "Por turnos" comes from her mode, and "sin cuenta" from the empty account number.
    expect(page.texts('tbody td')[0]).toBe('Ana Gil C.C. 111 · por turnos · sin cuenta');
    expect(page.text()).toContain('1 persona(s) tienen avisos');
    await page.write('Mes', '2026-04');
    page.answer('GET', mes('2026-04'), ABRIL);
    expect(buttons(page)).toEqual(['Liquidar abril 2026']);
    expect(page.text()).toContain('El mes no se ha liquidado.');
    await page.write('Mes', '2026-03');
    // Going back to a month reads it anew, so that a closing by somebody else shows up.
    page.answer('GET', mes('2026-03'), { ...MARZO, estado: 'cerrado' });
    expect(buttons(page)[0]).toBe('Volver a abrir');
  });

  it('shows its settlement also where it was opened again', () => {
    const page = open();
    // Open, yet with people and totals. It must be settled again before it can be closed, but both
    // files can still be had.
    page.answer('GET', mes('2026-03'), { ...MARZO, estado: 'abierto' });
    expect(buttons(page)).toEqual(['Liquidar marzo 2026', 'Excel', 'Archivo para el banco']);
    expect(page.text()).not.toContain('El mes no se ha liquidado.');
  });

  it('begins on the first page of its people', async () => {
    const page = open();
    // Ninety people fill more than two pages, and number 40 stands on the second. February gets
    // the same people, so only a return to the first page can make that name disappear.
    const gente = Array.from({ length: 90 }, (_, index) => ({ ...ANA, employee_id: `${index}`, nombre: `Ana ${index}` }));
    page.answer('GET', mes('2026-03'), { ...MARZO, items: gente });
    await page.settle();
    await page.press('2');
    expect(page.text()).toContain('Ana 40');
    await page.write('Mes', '2026-02');
    page.answer('GET', mes('2026-02'), { ...MARZO, periodo: '2026-02', items: gente });
    await page.settle();
    expect(page.text()).not.toContain('Ana 40');
  });

  it('shows nobody who only reads a way to change it', () => {
    // Both files only read, so they stay; settling, closing and the tab of parameters are gone.
    const page = open(['liquidacion.read']);
    page.answer('GET', mes('2026-03'), MARZO);
    expect(buttons(page)).toEqual(['Excel', 'Archivo para el banco']);
    expect(page.texts('[role=tab]')).not.toContain('Parámetros');
  });

  it('leaves the screen with the field, and a late answer doesn’t bring it back', async () => {
    const page = open();
    // The first read is held back unanswered, to see what a change of month does to it.
    const [late] = page.waiting('GET', mes('2026-03'));
    await page.write('Mes', '2026-04');
    expect(late?.cancelled).toBe(true);
    // Until April has answered there is nothing to press, so no button can act on March by
    // mistake.
    expect(buttons(page)).toEqual([]);
    page.answer('GET', mes('2026-04'), { ...MARZO, periodo: '2026-04' });
    await page.press('Cerrar y publicar desprendibles');
    // Closing reads the month once more before it sends anything. The totals are the same as those
    // on the screen, so the closing goes out.
    page.answer('GET', mes('2026-04'), { ...MARZO, periodo: '2026-04' });
    expect(page.waiting('POST', `${mes('2026-04')}/cerrar`)).toHaveLength(1);
  });

  // The number of people is told only if the answer has one; otherwise the name of the month is
  // enough.
  it.each([
    [{ personas: 9 }, 'marzo 2026: 9 persona(s).'],
    [{}, 'marzo 2026'],
  ])('can’t be closed while it is being settled: %j', async (answer, told) => {
    const page = open();
    page.answer('GET', mes('2026-03'), MARZO);
    await page.press('Volver a liquidar');
    await page.press('Cerrar y publicar desprendibles');
    // The settlement is still unanswered here, so the press on the closing button sends nothing.
    expect(page.waiting('POST', `${mes('2026-03')}/cerrar`)).toEqual([]);
    page.answer('POST', `${mes('2026-03')}/liquidar`, answer);
    page.answer('GET', mes('2026-03'), MARZO);
    expect(page.told).toEqual([`Mes liquidado: ${told}`]);
  });

  it('closes with the totals that were looked at: those of a newer settlement are shown first', async () => {
    const page = open();
    page.answer('GET', mes('2026-03'), MARZO);
    await page.press('Cerrar y publicar desprendibles');
    // The net rises from 1,840,000 to 48,840,000 between the look and the press. The closing
    // stops, says why and shows the new figure.
    const nuevo = { ...MARZO, totales: { ...MARZO.totales, neto: 48_840_000 } };
    page.answer('GET', mes('2026-03'), nuevo);
    await page.settle();
    expect(page.waiting('POST', `${mes('2026-03')}/cerrar`)).toEqual([]);
    expect(page.told[0]).toContain('marzo 2026 no se cerró: alguien lo volvió a liquidar');
    expect(page.texts('mv-figure-card').join(' ')).toContain('48.840.000');
    await page.press('Cerrar y publicar desprendibles');
    // The second press compares with the new totals, which are now on the screen. They match what
    // is read, and the month is closed.
    page.answer('GET', mes('2026-03'), nuevo);
    page.answer('POST', `${mes('2026-03')}/cerrar`, { publicados: 1 });
    expect(page.told[1]).toBe('Mes cerrado: marzo 2026: 1 desprendible(s) publicados.');
  });

  it('says who isn’t in the bank file, of the whole month, whatever the list shows', async () => {
    const page = open();
    const saved = savedFiles();
    // Luz has an account and Eva has none, so only Eva is to be missed in the file, together with
    // Ana.
    const [luz, eva] = [
      { ...ANA, employee_id: 'b', nombre: 'Luz', numero_cuenta: '99' },
      { ...ANA, employee_id: 'c', nombre: 'Eva', neto: 160_000 },
    ];
    // The list shows only Luz, who has an account. A count made from the screen would find nobody
    // missing.
    page.answer('GET', mes('2026-03'), { ...MARZO, items: [luz] });
    await page.press('Archivo para el banco');
    page.waiting('GET', `${mes('2026-03')}/banco`)[0]?.flush(new Blob(['a']));
    // Read without a search, the month has three people without an account, but the last is owed 0
    // and doesn't count. That leaves Ana and Eva: 1,840,000 + 160,000 = 2,000,000.
    expect(page.answer('GET', mes('2026-03'), { ...MARZO, items: [ANA, luz, eva, { ...ANA, employee_id: 'd', neto: 0 }] })).toBe('');
    expect(saved.map(({ name }) => name)).toEqual(['Pago-nomina-2026-03.csv']);
    // Every kind of space is made a plain one, no-break spaces included, so that the amounts can
    // be compared.
    expect(page.told.map((text) => text.replace(/\s/g, ' '))).toEqual([
      '2 personas no tienen cuenta bancaria: Les corresponden $ 2.000.000, que no están en el archivo. En la lista dicen «sin cuenta».',
    ]);

    await page.settle();
    await page.press('Archivo para el banco');
    page.waiting('GET', `${mes('2026-03')}/banco`)[0]?.flush(new Blob(['a']));
    // The net is now 9 and no longer the 1,840,000 on the screen, so the file may pay other values
    // than those shown. The warning comes with a new read of the month, which is still waiting
    // below.
    page.answer('GET', mes('2026-03'), { ...MARZO, items: [], totales: { ...MARZO.totales, neto: 9 } });
    expect(page.told[1]).toContain('El archivo paga otros valores');
    expect(page.waiting('GET', mes('2026-03'))).toHaveLength(1);
  });

  it('is settled while another one is shown, which goes on by itself', async () => {
    const page = open();
    page.answer('GET', mes('2026-03'), MARZO);
    await page.press('Volver a liquidar');
    await page.write('Mes', '2026-04');
    page.answer('GET', mes('2026-04'), ABRIL);
    await page.settle();
    // March is still being settled, but its progress must not show on the buttons of April.
    expect(document.querySelectorAll('.p-button-loading')).toHaveLength(0);
    await page.press('Liquidar abril 2026');
    page.answer('POST', `${mes('2026-03')}/liquidar`, { personas: 9 });
    await page.settle();
    // The end of March is told, but doesn't read April again, whose own settlement is still
    // running with its button loading.
    expect([page.waiting('GET', mes('2026-04')), page.told]).toEqual([[], ['Mes liquidado: marzo 2026: 9 persona(s).']]);
    expect(document.querySelectorAll('.p-button-loading')).toHaveLength(1);
    expect(page.waiting('POST', `${mes('2026-04')}/liquidar`)).toHaveLength(1);
  });

  it('keeps its search when that finds nobody', async () => {
    const page = open();
    page.answer('GET', mes('2026-03'), MARZO);
    await page.settle();
    await page.write('Buscar', ' luz ');
    const enter = new KeyboardEvent('keydown', { key: 'Enter' });
    // A search goes out with Enter. It is sent trimmed, as "luz", while the field keeps the spaces
    // that were typed.
    document.querySelector('input[type=search]')?.dispatchEvent(enter);
    expect(page.answer('GET', mes('2026-03'), { ...MARZO, items: [] })).toBe('q=luz');
    expect(page.text()).toContain('Sin resultados');
    // No people because of a search is not the same as a month without a settlement, though both
    // answers have an empty list.
    expect(page.text()).not.toContain('El mes no se ha liquidado');
    expect(document.querySelector<HTMLInputElement>('input[type=search]')?.value).toBe(' luz ');
    // An empty field never stands over a part of the people.
    await page.write('Buscar', '');
    // Emptying the field asks for everybody at once, with no Enter.
    expect(page.answer('GET', mes('2026-03'), MARZO)).toBe('');
    expect(page.text()).toContain('Ana Gil');
  });

  it('tells how somebody’s pay came about', async () => {
    const page = open();
    page.answer('GET', mes('2026-03'), MARZO);
    await page.press('Ana Gil');
    expect(page.texts('.p-dialog-title')).toEqual(['Liquidación']);
    // The list knows only the sums, so the lines come with a request for this person. Health costs
    // the company 0 because it is exempt, and ICBF and SENA share a line: 2 + 3 = 5.
    const detalle: DetalleLiquidacion = {
      ...ANA,
      ibc: 1_900_000,
      devengados: [
        { concepto: 'Sueldo', cantidad: 176.5, valor: 1_900_000 },
        { concepto: 'Bono', cantidad: 0, valor: 100_000 },
      ],
      deducciones: [{ concepto: 'Salud', valor: 160_000 }],
      empresa: { salud: 0, pension: 9, arl: 8, arl_clase: 4, caja: 7, icbf: 2, sena: 3, total: 29, exonerado: true },
      provisiones: { prima: 1, cesantias: 1, intereses: 1, vacaciones: 1, total: 4 },
    };
    page.answer('GET', `${mes('2026-03')}/a`, { item: detalle });
    await page.settle();
    const text = page.text().replace(/\u00a0/g, ' ');
    // The kinds of days that are 0, here vacation and unpaid ones, are left out.
    expect(text).toContain('C.C. 111 · por turnos · días: 30 del mes, 26 trabajados, 4 incapacidad · IBC $ 1.900.000');
    for (const line of ['Sueldo (176,5)', 'Salud (exonerada)', 'ARL clase 4']) expect(text).toContain(line);
    expect(page.texts('mv-cuenta-liquidacion div')).toContain('ICBF y SENA $ 5');
  });

  it('goes into a workbook under its name', () => {
    const { rows } = hojaDelMes(MARZO);
    // A title, an empty row and 15 headings come first, so the people begin in the fourth row.
    expect([rows[0], rows[1], rows[2]?.length]).toEqual([['Nómina marzo 2026'], [], 15]);
    // As many cells as headings. The two amounts that Ana lacks stay as empty cells, or her cost
    // would slide under the wrong heading.
    expect(rows[3]).toEqual([
      '111',
      'Ana Gil',
      'GUARDA',
      'turnos',
      30,
      26,
      4,
      0,
      0,
      2_000_000,
      160_000,
      1_840_000,
      undefined,
      undefined,
      2_900_000,
    ]);
  });
});

describe('what goes into it', () => {
  // The month is answered before the tab is pressed, so each test has only the requests of its own
  // tab left to answer.
  const at = async (tab: string): Promise<OpenPage<LiquidacionPage>> => {
    const page = open();
    page.answer('GET', mes('2026-03'), MARZO);
    await page.press(tab);
    return page;
  };

  it('a novelty belongs to the month in the field, and stays typed when it is refused', async () => {
    const page = await at('Novedades del mes');
    expect(page.answer('GET', '/liquidacion/novedades', { items: [] })).toBe('periodo=2026-03');
    await page.write('Concepto', 'Bono');
    await page.write('Valor', '50000');
    // The month changes after the typing. What was typed stays, and it is sent with the new
    // period, 2026-04, as the body below shows.
    await page.write('Mes', '2026-04');
    page.answer('GET', '/liquidacion/novedades', { items: [] });
    document.querySelector('form')?.dispatchEvent(new Event('submit', { cancelable: true }));
    const bono = { clase: 'devengo', concepto: 'Bono', valor: 50_000, periodo: '2026-04' };
    expect(page.answer('POST', '/liquidacion/novedades', 500)).toEqual(bono);
    // It may be stored: it is in sight, and looked for before it is sent again.
    page.answer('GET', '/liquidacion/novedades', { items: [] });
    await page.settle();
    document.querySelector('form')?.dispatchEvent(new Event('submit', { cancelable: true }));
    // The second try looks at the list before it sends. The novelty isn't there, so it is sent
    // again with the same body.
    page.answer('GET', '/liquidacion/novedades', { items: [] });
    expect(page.answer('POST', '/liquidacion/novedades', {})).toEqual(bono);
    await page.settle();
    page.answer('GET', '/liquidacion/novedades', { items: [{ _id: 'n', nombre: 'Ana', cedula: '1', ...bono, salarial: true }] });
    // The class reads "Devengo salarial" because the stored novelty has `salarial` set.
    expect(page.texts('mv-liquidacion-novedades tbody td').slice(1, 3)).toEqual(['Bono', 'Devengo salarial']);
    expect(page.told).toEqual(['Error: No se pudo completar', 'Novedad agregada: ']);
  });

  it('a novelty that was stored, though its answer got lost, isn’t paid twice, unless it stood there before', async () => {
    const page = await at('Novedades del mes');
    const bono = { nombre: 'Ana', cedula: '1', clase: 'devengo', concepto: 'Bono', valor: 50_000 };
    // An equal novelty stood there already, and may rightly be there twice. So finding an equal
    // one isn't enough: it has to be one that wasn't there before the first try.
    const antes = { items: [{ _id: 'n1', ...bono }] };
    const ahora = { items: [...antes.items, { _id: 'n2', ...bono }] };
    page.answer('GET', '/liquidacion/novedades', antes);
    await page.write('Concepto', 'Bono');
    await page.write('Valor', '50000');
    const submit = async (): Promise<void> => {
      document.querySelector('form')?.dispatchEvent(new Event('submit', { cancelable: true }));
      await page.settle();
    };
    await submit();
    // After a 504 nobody can tell whether it was stored. The list then shows n2 next to n1, so
    // this one was.
    page.answer('POST', '/liquidacion/novedades', 504);
    page.answer('GET', '/liquidacion/novedades', ahora);
    await submit();
    page.answer('GET', '/liquidacion/novedades', ahora);
    // The second press finds n2, sends nothing and reports success. Sending again would have paid
    // the bonus a third time.
    expect(page.waiting('POST', '/liquidacion/novedades')).toEqual([]);
    expect(page.told.at(-1)).toBe('Novedad agregada: ');
  });

  it('a novelty that was stored, though its answer got lost, stays when the next one is added', async () => {
    const page = await at('Novedades del mes');
    page.answer('GET', '/liquidacion/novedades', { items: [] });
    const agregar = async (concepto: string): Promise<void> => {
      await page.write('Concepto', concepto);
      document.querySelector('form')?.dispatchEvent(new Event('submit', { cancelable: true }));
      await page.settle();
    };
    await agregar('Bono');
    page.answer('POST', '/liquidacion/novedades', 504);
    page.answer('GET', '/liquidacion/novedades', {
      items: [{ _id: 'n1', nombre: 'Ana', cedula: '1', clase: 'devengo', concepto: 'Bono' }],
    });
    // Another concept is another novelty. It goes out as a new one, and the Bono whose answer was
    // lost is neither replaced nor mistaken for it.
    await agregar('Comisión');
    expect(page.answer('POST', '/liquidacion/novedades', {})).toMatchObject({ concepto: 'Comisión' });
  });

  it('a novelty that a colleague took out leaves the list after the refusal', async () => {
    const page = await at('Novedades del mes');
    page.answer('GET', '/liquidacion/novedades', { items: [{ _id: 'n', nombre: 'Ana', cedula: '1', concepto: 'Bono', clase: 'devengo' }] });
    document.querySelector<HTMLElement>('mv-liquidacion-novedades .pi-trash')?.click();
    page.answer('DELETE', '/liquidacion/novedades/n', 404);
    // The 404 means that it is gone already, so the list is read again although the deletion
    // failed.
    page.answer('GET', '/liquidacion/novedades', { items: [] });
    expect(page.text()).toContain('Sin novedades en el mes.');
  });

  it('a deduction shows its instalment or its share, and is corrected without touching its balance', async () => {
    const page = await at('Préstamos y descuentos');
    const embargo = { _id: 'd', nombre: 'Ana', cedula: '1', tipo: 'embargo', porcentaje: 12.5, saldo: 0, activo: false };
    page.answer('GET', '/liquidacion/descuentos', { items: [embargo] });
    const cells = page.texts('mv-liquidacion-descuentos tbody td').map((text) => text.replace(/\u00a0/g, ' '));
    // Without an instalment the share is shown. A missing total is a dash, while a balance of 0 is
    // a real amount and reads "$ 0".
    expect(cells.slice(1, 6)).toEqual(['Embargo judicial', '12,5 %', '—', '$ 0', 'Terminado']);
    await page.press('Editar descuento de Ana');
    expect(page.texts('.p-dialog label')).not.toContain('Persona');
    await page.write('Cuota mensual', '90000');
    await page.press('Guardar');
    // Saving reads the deductions again first. The colleague's 20 % goes into the body beside the
    // typed instalment, and the 12.5 that the form was opened with doesn't return.
    page.answer('GET', '/liquidacion/descuentos', { items: [{ ...embargo, porcentaje: 20 }] });
    const body = page.answer('PUT', '/liquidacion/descuentos/d', {});
    expect(body).toMatchObject({ cuota: 90_000, porcentaje: 20, activo: false });
    expect(body).not.toHaveProperty('saldo');
  });

  // Chooses a person as one would: focus, type, wait for the employees, click the first option.
  // The id serves as first name too, so that what is typed also matches the option.
  const pick = async (page: OpenPage<LiquidacionPage>, id: string): Promise<void> => {
    const box = document.querySelector<HTMLInputElement>('mv-liquidacion-compensacion input');
    box?.focus();
    await page.write('Persona', id);
    page.answerAll('GET', '/employees', () => ({ items: [{ _id: id, nombres: id, apellidos: 'Gil', cedula: '1' }] }));
    await page.settle();
    document.querySelector<HTMLElement>('[role=option]')?.click();
    await page.settle();
  };

  it('a compensation is saved for the person whose record fills the form', async () => {
    const page = await at('Compensación');
    await pick(page, 'ana');
    page.answer('GET', '/liquidacion/comp/ana', { empleado: { nombre: 'Ana', arl_nivel: '4 - Riesgo alto' }, comp: { rodamiento: 0 } });
    await page.settle();
    expect(page.text()).toContain('salario en la ficha: sin dato');
    await page.write('Banco', 'Andino');
    await page.press('Guardar');
    // What stands in a field isn't part of the page's text, so the inputs themselves are searched.
    const numero = (): unknown => [...document.querySelectorAll('input')].some(({ value }) => value === '99');
    page.answer('GET', '/liquidacion/comp/ana', { empleado: {}, comp: { rodamiento: 0, numero_cuenta: '99' } });
    page.answer('PUT', '/liquidacion/comp/ana', {});
    await page.settle();
    // A colleague's, which the save has kept.
    expect(numero()).toBe(true);
    await page.write('Banco', 'Andina');
    await page.press('Guardar');
    // Luz is chosen while Ana's save is still waiting for its read. The save must go on to Ana
    // with Ana's values, and the 0 must not turn into null.
    await pick(page, 'luz');
    page.answer('GET', '/liquidacion/comp/ana', { empleado: {}, comp: { rodamiento: 0, numero_cuenta: '99' } });
    expect(page.answer('PUT', '/liquidacion/comp/ana', {})).toMatchObject({
      modo: 'fijo',
      auxilio: 'auto',
      rodamiento: 0,
      salario: null,
      banco: 'Andina',
      numero_cuenta: '99',
    });
    // Luz never had a compensation saved, so her form starts from the defaults. Ana's bank or
    // account number here would send one person's pay to another.
    page.answer('GET', '/liquidacion/comp/luz', { empleado: { nombre: 'Luz' } });
    await page.settle();
    await page.press('Guardar');
    page.answer('GET', '/liquidacion/comp/luz', { empleado: {} });
    expect(page.answer('PUT', '/liquidacion/comp/luz', {})).toMatchObject({ banco: '', numero_cuenta: '' });
  });

  it('what was typed of a compensation isn’t dropped for the next person without a question', async () => {
    const page = await at('Compensación');
    const ask = vi.spyOn(TestBed.inject(Questions), 'ask').mockResolvedValue(false);
    await pick(page, 'ana');
    page.answer('GET', '/liquidacion/comp/ana', { empleado: { nombre: 'Ana' } });
    await page.settle();
    await page.write('Banco', 'Andino');
    await pick(page, 'luz');
    // After the no, Luz's record isn't even asked for.
    expect(page.waiting('GET', '/liquidacion/comp/luz')).toEqual([]);
    ask.mockResolvedValue(true);
    await pick(page, 'luz');
    page.answer('GET', '/liquidacion/comp/luz', { empleado: { nombre: 'Luz' } });
    await page.settle();
    await pick(page, 'ana');
    // Asked twice, both times about Ana's unsaved bank. The first choice had no form to lose, and
    // in Luz's nothing was typed.
    expect(ask).toHaveBeenCalledTimes(2);
  });

  it('the parameters can’t be saved before they were read, and what is typed survives another month', async () => {
    const page = await at('Parámetros');
    // Without a button, an empty form can't overwrite the stored parameters.
    expect(page.texts('mv-liquidacion-parametros p-button')).toEqual([]);
    // `otro` is a field the form doesn't know. It has to come back unchanged in the body, or
    // saving would erase it.
    const config = { smmlv: null, salud_empleado: 4, arl: { 1: 0.522 }, smmlv_efectivo: 1_750_905, otro: 'queda' };
    page.answer('GET', '/liquidacion/config', { config });
    await page.settle();
    await page.write('ARL clase 1 %', '0,533');
    await page.write('Mes', '2026-04');
    // The change of month reads the parameters again, with a colleague's 5 in them. The typed
    // 0,533 has to outlast that answer.
    page.answer('GET', '/liquidacion/config', { config: { ...config, salud_empleado: 5 } });
    await page.settle();
    await page.press('Guardar');
    page.answer('GET', '/liquidacion/config', { config: { ...config, salud_empleado: 5 } });
    // The typed rate goes out as the number 0.533, together with the 5 that was just read.
    expect(page.answer('PUT', '/liquidacion/config', {})).toEqual({ ...config, salud_empleado: 5, arl: { 1: 0.533 } });
  });
});

// Tests both sides of each limit: below 0 is a loss, from 0 up to 9.9 a warning, and 10 is already
// good. An unknown margin gets a dash and isn't taken for 0.
it.each([
  [null, '—', 'secondary'],
  [-0.1, '-0,1 %', 'danger'],
  [0, '0 %', 'warn'],
  [9.9, '9,9 %', 'warn'],
  [10, '10 %', 'success'],
] as const)('a margin of %s is tagged %s', (pct, label, severity) => {
  expect(margenTag(pct)).toEqual({ label, severity });
});
