/*
 * Drives the payroll pages through their buttons and visible texts, with the server's answers
 * given by hand. The list is taken through an upload and a deletion, each failing once before it
 * succeeds; the detail page through search, receipts and a correction. Requests have to be
 * answered in the order the page makes them, since a later step often depends on what the earlier
 * answer put on the screen.
 */
import { utils, write } from '@e965/xlsx';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { of } from 'rxjs';
import { OpenPage } from '@testing/open-page';
import { savedFiles } from '@testing/saved-files';
import type { LoteNomina, RegistroNomina } from './desprendible';
import { NominaDetailPage } from './nomina-detail-page';
import { NominaListPage } from './nomina-list-page';

/**
 * One of its two payslips is linked, which agrees with ANA and LUZ below.
 */
const MARZO: LoteNomina = {
  _id: 'm',
  empresa_nombre: 'MAROVIA LTDA',
  empresa_nit: '805',
  numero: '7',
  periodo_label: 'Marzo 2024',
  periodo_inicio: '2024-03-01',
  periodo_fin: '2024-03-31',
  sede_label: 'Cali',
  total_registros: 2,
  vinculados: 1,
};
/**
 * The totals of 7 don't fit the lines, which come to 1200000 - 80000 = 1120000. A page that shows
 * 1120000 must therefore have added them up.
 */
const ANA: RegistroNomina = {
  _id: 'a',
  employee_id: 'e1',
  cedula: '111',
  nombre: 'ANA GIL',
  cargo: 'GUARDA',
  dias_trabajados: '',
  sueldo_basico: 1_000_000,
  devengados: [
    { etiqueta: 'SUELDO', valor: 1_000_000 },
    { etiqueta: 'EXTRAS', valor: 200_000 },
  ],
  deducciones: [{ etiqueta: 'SALUD', valor: 80_000 }],
  total_devengado: 7,
  total_descuentos: 7,
  neto_a_pagar: 7,
};
/**
 * Differs from ANA where search and filter look: no employee, and another number, name and job.
 */
const LUZ: RegistroNomina = { ...ANA, _id: 'b', employee_id: null, cedula: '222', nombre: 'LUZ MEJÍA', cargo: 'SUPERVISORA' };

function hojaK42(): File {
  // 41 places reach AO, the net pay, at index 40; 4 and 5 are the name and the document number.
  // The other amounts stay empty, so the net pay of 900 is below 1000 and the payslip is pointed
  // out.
  const row = Array.from({ length: 41 }, () => '');
  Object.assign(row, { 0: 'MAROVIA LTDA', 1: '805', 2: '#7 01/03/2024 31/03/2024', 4: 'ANA GIL', 5: '111', 40: '900' });
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Empresa'], row]), 'Nomina');
  return new File([write(book, { type: 'array', bookType: 'xlsx' }) as ArrayBuffer], 'k42.xlsx');
}

describe('the list of runs', () => {
  it('loads one after its seat was chosen; one that is there already stays on the screen', async () => {
    const page = new OpenPage(NominaListPage);
    page.answer('GET', '/payroll', { items: [] });
    expect(page.text()).toContain('Aún no has cargado ninguna nómina.');
    await page.press('Cargar la primera');
    page.answer('GET', '/centros-costo', { items: [{ _id: 'cali', label: 'Cali' }] });
    const chooser = document.querySelector<HTMLInputElement>('input[type=file]');
    // A script can't assign a plain array to a file input, so the property is defined over on this
    // element and the change event sent by hand.
    Object.defineProperty(chooser, 'files', { value: [hojaK42()] });
    chooser?.dispatchEvent(new Event('change'));
    // The workbook is really read, which takes an unknown number of turns, so the check is
    // repeated until the preview is there.
    await vi.waitFor(async () => {
      await page.settle();
      expect(page.texts('.pill')).toEqual(['Nómina N° 7', 'Marzo 2024', '1 empleado']);
    });
    expect(page.text()).toContain('MAROVIA LTDA · 805 · Periodo del 01/03/2024 al 31/03/2024');
    // Only a notice: the same payslip is sent below, with its 900.
    expect(page.texts('[role=alert]')[0]).toMatch(/^En 1 desprendible el neto no llega a \$ 1.000.*ANA GIL$/);
    await page.press('Confirmar y guardar');
    // Without a seat nothing may be sent.
    expect(page.waiting('POST', '/payroll/import')).toEqual([]);
    await page.press('Sede administrativa');
    await page.press('Cali');
    await page.press('Confirmar y guardar');
    // The refusal leaves the file and the seat in place, so the next press sends the same run
    // again.
    expect(page.answer('POST', '/payroll/import', 409)).toMatchObject({
      batch: { numero: '7', sede_centro_costo_id: 'cali', sede_label: 'Cali' },
      registros: [{ cedula: '111', neto_a_pagar: 900 }],
    });
    await page.settle();
    await page.press('Confirmar y guardar');
    page.answer('POST', '/payroll/import', { total: 1, vinculados: 1 });
    // The list is asked for again once the upload has succeeded.
    page.answer('GET', '/payroll', { items: [MARZO] });
    expect(page.told).toEqual([
      'Nómina ya cargada: Esta nómina ya fue cargada antes.',
      'Nómina cargada: 1 registros guardados (1 vinculados a empleados).',
    ]);
  });

  it('deletes one after a question that stays when it fails, and never calls a failure an empty list', async () => {
    const page = new OpenPage(NominaListPage);
    page.answer('GET', '/payroll', 500);
    expect(page.text()).not.toContain('Aún no has cargado');
    await page.press('Reintentar');
    page.answer('GET', '/payroll', { items: [MARZO] });
    // The label and the period share the first cell, so their texts run together.
    expect(page.texts('tbody td').slice(0, 6)).toEqual(['Marzo 202401/03/2024 — 31/03/2024', '7', 'MAROVIA LTDA', 'Cali', '2', '1 / 2']);
    await page.press('Eliminar');
    expect(page.text()).toContain('Vas a eliminar la nómina Marzo 2024 y sus 2 registros.');
    // Looked up afresh at each press, by its exact text, because the page is rendered again
    // between the two.
    const sure = (): HTMLButtonElement | undefined =>
      Array.from(document.querySelectorAll('button')).find(({ textContent }) => textContent.trim() === 'Eliminar');
    sure()?.click();
    page.answer('DELETE', '/payroll/m', 500);
    // The failure reloads the list but leaves the question open, so the second press needs no new
    // one on the row.
    page.answer('GET', '/payroll', { items: [MARZO] });
    await page.settle();
    sure()?.click();
    page.answer('DELETE', '/payroll/m', {});
    page.answer('GET', '/payroll', { items: [] });
    expect(page.told).toEqual(['No se pudo eliminar: ', 'Nómina eliminada: ']);
  });
});

describe('the payslips of a run', () => {
  // The id is there from the start, so the run and its payslips are both asked for as soon as the
  // page opens.
  const open = (): OpenPage<NominaDetailPage> => {
    const route = { paramMap: of(convertToParamMap({ id: 'm' })) };
    const page = new OpenPage(NominaDetailPage, { providers: [{ provide: ActivatedRoute, useValue: route }] });
    page.answer('GET', '/payroll/m', { item: MARZO });
    page.answer('GET', '/payroll/m/registros', { items: [ANA, LUZ] });
    return page;
  };
  const names = (page: OpenPage<unknown>): string[] => page.texts('tbody tr td:nth-child(2)');

  it('are found by name, number and job, and by whether they are somebody’s here', async () => {
    const page = open();
    expect(page.text()).toContain('1 sin registrar');
    // Part of a word is enough: "GUARD" is in ANA's job and in nothing of LUZ's.
    await page.write('Buscar por documento o nombre…', 'GUARD');
    expect(names(page)).toEqual(['ANA GIL']);
    // The second button is "Solo no registrados". Search and filter hold together: only LUZ has no
    // employee, and she doesn't match "GUARD", so nothing is left until the search is cleared.
    Array.from(document.querySelectorAll<HTMLElement>('p-togglebutton'))[1]?.click();
    await page.settle();
    expect(page.text()).toContain('Sin registros.');
    await page.write('Buscar por documento o nombre…', '');
    expect(names(page)).toEqual(['LUZ MEJÍA']);
  });

  it('have a receipt named by person and month, also when two are asked for at once', () => {
    const page = open();
    const saved = savedFiles();
    // Each button is pressed twice, yet only one request a payslip is expected: the second press
    // does nothing while the first is under way.
    document.querySelectorAll<HTMLElement>('button.pi-download').forEach((button) => {
      button.click();
      button.click();
    });
    const requests = page.waiting('GET', '/payroll/m/recibo');
    expect(requests.map(({ request }) => request.params.toString())).toEqual(['cedula=111', 'cedula=222']);
    // Answered last first, so each file must keep the name of its own payslip and not that of the
    // latest press.
    for (const request of requests.reverse()) request.flush(new Blob(['%PDF-']));
    expect(saved.map(({ name }) => name)).toEqual(['desprendible_222_Marzo_2024.pdf', 'desprendible_111_Marzo_2024.pdf']);
  });

  it('come to the sums of their lines, also of those that somebody else corrected meanwhile', async () => {
    const page = open();
    await page.press('Editar');
    expect(page.text()).toContain('Total devengado: $ 1.200.000Total deducciones: $ 80.000Neto a pagar: $ 1.120.000');
    await page.write('Valor de EXTRAS', '300000');
    // EXTRAS goes from 200000 to 300000, and the net pay follows from 1120000 to 1220000 before
    // anything is saved.
    expect(page.text()).toContain('Neto a pagar: $ 1.220.000');
    await page.press('Guardar cambios');
    // Somebody else raised SUELDO while EXTRAS was being changed here. Saving loads the payslips
    // again first, so both changes meet in one body.
    const theirs = { ...ANA, devengados: [{ etiqueta: 'SUELDO', valor: 1_100_000 }, ANA.devengados[1]] };
    page.answer('GET', '/payroll/m/registros', { items: [theirs, LUZ] });
    // The totals are those of the merged lines: 1100000 + 300000 = 1400000, less 80000 is 1320000.
    // Summing before the merge would have sent 1220000.
    expect(page.answer('PUT', '/payroll/registros/a', {})).toEqual({
      nombre: 'ANA GIL',
      cargo: 'GUARDA',
      dias_trabajados: '',
      devengados: [
        { etiqueta: 'SUELDO', valor: 1_100_000 },
        { etiqueta: 'EXTRAS', valor: 300_000 },
      ],
      deducciones: ANA.deducciones,
      total_devengado: 1_400_000,
      total_descuentos: 80_000,
      neto_a_pagar: 1_320_000,
    });
    await page.settle();
    expect(page.told).toEqual(['Registro actualizado: ']);
  });
});
