/*
 * Checks the page from its first requests to its saves, with the backend played by OpenPage: a
 * test presses and writes by visible text, then answers the request that should be waiting and
 * compares its query or body. Two tests at the top need no page, since they call the plain
 * functions for colours, deadlines, levels and contract terms directly. The others start from open
 * or openFile, which answer the opening requests in one place. Later answers follow the order in
 * which the page asks, so a test that skips one leaves a request waiting.
 */
import { OpenPage } from '@testing/open-page';
import { luzDe, plazoDeAlerta } from './expediente';
import { cambiosDe, ExpedienteEmpleado, PlazoContrato, terminosDe } from './expediente-empleado';
import { ExpedientePage } from './expediente-page';
import { nivelesDe, PerfilesExpediente } from './requisitos';

/**
 * Three workers, none complete, while the alert counts go their own way: they count deadlines, not
 * people.
 */
const TABLERO = { empleados: 3, completos: 0, pct: 0, incompletos: 3, alertas: { vencidos: 4, proximos: 1, contrato: 2 } };
/**
 * One of two mandatory papers is there, which gives the 50 percent.
 */
const FILA = { _id: 'e1', nombre: 'Ana Gil', cedula: '31', pct: 50, cumple: 1, obligatorios: 2, faltantes: ['Cédula'], vencidos: [] };
/**
 * Carné applies to nobody by the general rule but is mandatory for Guarda, so the two ways to a
 * level, inherited and own, give different results.
 */
const PERFILES: PerfilesExpediente = {
  tipos: [
    { _id: 't1', nombre: 'Cédula', general: 'obligatorio' },
    { _id: 't2', nombre: 'Carné', general: 'no_aplica', vigencia_meses: 12 },
  ],
  cargos: [{ _id: 'c1', nombre: 'Guarda', empleados: 2, cambios: { t2: 'obligatorio' } }],
  tipos_antecedente: { policia: 'Policía' },
  config: { dias: 30, antecedentes_meses: 12, antecedentes_exigidos: ['policia'] },
};
/**
 * The given terms are spread last and win over the defaults. The probation of 0 is deliberate
 * ground for the tests: zero is a recorded value and must not be taken for an empty one.
 */
const archivo = (plazo: Partial<PlazoContrato> = {}): ExpedienteEmpleado => ({
  empleado: { _id: 'e1', nombre: 'Ana Gil', cedula: '31', cargo: 'Guarda' },
  completo: false,
  cumple: 1,
  obligatorios: 2,
  pct: 50,
  items: [],
  antecedentes: [],
  antecedentes_faltantes: ['Policía'],
  plazo: { tipos: { fijo: 'Término fijo', indefinido: 'Indefinido' }, tipo: 'fijo', prueba_dias: 0, ...plazo },
  resultados: { sin_antecedentes: 'Sin antecedentes' },
});

/**
 * Opens the page and answers its three first requests. The query of the list is handed back as
 * asked, so a test can check the filters it began with.
 */
function open(permissions?: string[]) {
  const page = new OpenPage(ExpedientePage, { permissions });
  page.answer('GET', '/expediente/tablero', TABLERO);
  page.answer('GET', '/expediente/perfiles', PERFILES);
  // A total of 51 is one more than a page of fifty holds, so there is a second page to go to.
  const asked = page.answer('GET', '/expediente/cumplimiento', { items: [FILA], total: 51 });
  return { page, asked };
}

/**
 * Goes on from open to the file of Ana Gil: pressing her name in the list asks for e1, and the
 * file is drawn once the answer has settled.
 */
async function openFile(plazo?: Partial<PlazoContrato>, permissions?: string[]) {
  const { page } = open(permissions);
  await page.press('Ana Gil');
  page.answer('GET', '/expediente/empleados/e1', archivo(plazo));
  await page.settle();
  return page;
}

// The last alert has neither days nor a known level: missing days read as "Falta", just as null
// does, and a level other than "vencido" gets the milder colour.
it('says in days and colours how things stand', () => {
  const alertas = [{ dias: null, nivel: 'vencido' }, { dias: -3, nivel: 'vencido' }, { dias: 0, nivel: 'proximo' }, { nivel: 'otro' }];
  expect(alertas.map(plazoDeAlerta).map(({ label, severity }) => `${label} ${severity}`)).toEqual([
    'Falta danger',
    'hace 3 d danger',
    'en 0 d warn',
    'Falta warn',
  ]);
  // The values sit on both sides of each limit: 59 is still red, 60 already amber, 99 still amber,
  // and 100 alone here is green.
  expect([59, 60, 99, 100].map(luzDe)).toEqual(['bg-red-500', 'bg-amber-400', 'bg-amber-400', 'bg-green-500']);
  // "general" is no job title's id, so no changes are found and t2 keeps its general level; c1 has
  // a level of its own for it.
  expect([nivelesDe(PERFILES, 'general')['t2'], nivelesDe(PERFILES, 'c1')['t2']]).toEqual(['no_aplica', 'obligatorio']);
});

// Unchanged terms give an empty object, which is how a caller can tell that there is nothing to
// send.
it('sends of the terms of a contract just what was changed, and what was emptied as null', () => {
  const antes = terminosDe({ tipo: 'fijo', prueba_dias: 0, fecha_fin: '2026-05-01' });
  expect(cambiosDe(antes, { ...antes })).toEqual({});
  // The probation goes from 0 to null. Compared as texts these are "0" and "", so emptying it
  // counts as a change and is sent.
  expect(cambiosDe(antes, { ...antes, prueba_dias: null, tipo: null, fecha_fin: '2026-06-01' })).toEqual({
    tipo: null,
    fecha_fin: '2026-06-01',
    prueba_dias: null,
  });
  // With the kind fixed by the employee's record, a different kind is dropped from the changes
  // even though it differs.
  expect(cambiosDe(antes, { ...antes, tipo: 'obra' }, true)).toEqual({});
});

describe('ExpedientePage', () => {
  it('begins with the incomplete files, and searches at Enter', async () => {
    const { page, asked } = open();
    // Pages count from 0 in the query and from 1 on the screen. A search and a job title that
    // aren't set don't appear in the query at all.
    expect(asked).toBe('pagina=0&estado=incompletos');
    expect(page.text()).toContain('Página 1 · 51 trabajadores');
    await page.write('Nombre o cédula…', ' gil ');
    // Text that was merely typed sends nothing.
    expect(page.waiting('GET', '/expediente/cumplimiento')).toEqual([]);
    await page.press('Vista');
    await page.press('Todos');
    // Whose file was never looked at comes without the lists of what is missing.
    const sinRevisar = { _id: 'e2', nombre: 'Eva Gil' };
    // The row without faltantes and vencidos must still be drawn, which relies on the service
    // filling in empty lists.
    expect(page.answer('GET', '/expediente/cumplimiento', { items: [FILA, sinRevisar], total: 51 })).toBe('pagina=0&q=gil');
    expect(page.text()).toContain('Eva Gil');
    await page.press('Página siguiente');
    expect(page.answer('GET', '/expediente/cumplimiento', { items: [], total: 51 })).toBe('pagina=1&q=gil');
  });

  // Pressing the card sets the kind and changes the tab at once. The list must see both together,
  // or it would first ask without the kind.
  it('leads from the card to the contracts, and asks for them once', async () => {
    const { page } = open();
    await page.press('Plazos de contrato');
    const resumen = { vencidos: 1, proximos: 0 };
    const alerta = { employee_id: 'e1', empleado: 'Ana Gil', cedula: '31', tipo: 'contrato', detalle: 'Fin', dias: null, nivel: 'vencido' };
    // The summary comes from resumen in the answer, not from counting the rows.
    expect(page.answer('GET', '/expediente/alertas', { items: [alerta], total: 1, resumen })).toBe('pagina=0&limite=50&tipo=contrato');
    expect(page.text()).toContain('1 vencidos o sin registrar · 0 por vencer');
    await page.settle();
    // Nothing is left waiting, so opening the tab didn't trigger a second reading.
    expect(page.waiting('GET', '/expediente/alertas')).toEqual([]);
  });

  it('saves levels over those of a colleague, and leaves the unsaved notices alone', async () => {
    const { page } = open();
    await page.press('Requisitos por cargo');
    // The requirements were already there, but opening the tab reads them again.
    page.answer('GET', '/expediente/perfiles', PERFILES);
    await page.settle();
    // Typed and left unsaved on purpose: it has to outlast the saving of the levels below and the
    // readings that come with it.
    await page.write('Avisar con cuántos días de anticipación', '45');
    await page.press('Documentos exigidos para:');
    await page.press('Guarda (2)');
    // Guarda has no level of its own for Cédula, so the first row is marked as inherited.
    expect(page.texts('mv-niveles-box li')[0]).toContain('(hereda)');
    await page.press('Opcional');
    await page.press('Guardar');
    const [guarda] = PERFILES.cargos;
    // This is the reading made as part of the save. A colleague has meanwhile set t2 to
    // "opcional", while here just t1 was pressed, so the body must hold both changes.
    page.answer('GET', '/expediente/perfiles', { ...PERFILES, cargos: [{ ...guarda, cambios: { t2: 'opcional' } }] });
    expect(page.answer('PUT', '/expediente/perfiles/c1', {})).toEqual({ niveles: { t1: 'opcional', t2: 'opcional' } });
    // After the save the requirements are read once more, for the whole tab.
    page.answer('GET', '/expediente/perfiles', PERFILES);
    await page.settle();
    await page.press('Guardar avisos');
    // Saving the notices also reads before it writes. The days go out as the text "45", since that
    // is what the input holds, and the untouched figure stays a number.
    page.answer('GET', '/expediente/perfiles', PERFILES);
    expect(page.answer('PUT', '/expediente/config', {})).toEqual({
      dias: '45',
      antecedentes_meses: 12,
      antecedentes_exigidos: ['policia'],
    });
    // An entry is the title, a colon and the detail, so a success without detail ends after the
    // colon.
    expect(page.told).toEqual(['Requisitos guardados: ', 'Avisos guardados: ']);
  });

  it('offers who only reads nothing to change', async () => {
    // With the reading permission alone, both puedeEditar and puedeConfig are false.
    const page = await openFile({}, ['expediente.read']);
    expect(page.texts('button')).not.toContain('Guardar plazos');
    expect(page.texts('button')).not.toContain('Registrar consulta');
    await page.press('Requisitos por cargo');
    page.answer('GET', '/expediente/perfiles', PERFILES);
    await page.settle();
    expect(page.texts('button')).not.toContain('Guardar');
    // The level buttons are still drawn, as they show the current level, but none can be pressed.
    expect(document.querySelectorAll('mv-niveles-box li button:enabled')).toHaveLength(0);
  });

  // Runs through the outcomes of the save button in turn: nothing changed, a value out of range,
  // and a real save that the backend accepts with a remark.
  it('keeps the terms that are being typed while a check is registered, and warns of what may not hold', async () => {
    const page = await openFile();
    await page.press('Guardar plazos');
    // 61 is one day over the accepted range of 0 to 60, so a warning comes in place of a save.
    await page.write('Período de prueba (días)', '61');
    await page.press('Guardar plazos');
    await page.write('Período de prueba (días)', '45');
    await page.press('Registrar consulta');
    const sent = page.answer('POST', '/expediente/empleados/e1/antecedentes', {});
    expect(sent).toMatchObject({ tipo: 'policia', resultado: 'sin_antecedentes' });
    await page.settle();
    // The file read again brings an end date that wasn't there before. It must become part of the
    // basis for comparison, while the typed 45 stays in the form.
    page.answer('GET', '/expediente/empleados/e1', archivo({ fecha_fin: '2026-05-01' }));
    await page.settle();
    await page.press('Guardar plazos');
    // Just the probation is sent. Had the new end date been compared with the old file, it would
    // have counted as a change of the user's.
    expect(page.answer('PUT', '/expediente/empleados/e1/plazo', { aviso: 'Pasa de la quinta parte.' })).toEqual({ prueba_dias: 45 });
    expect(page.told).toEqual([
      'No hay cambios para guardar: ',
      'Revise los plazos: El período de prueba va de 0 a 60 días.',
      'Consulta registrada: ',
      'Plazos guardados: ',
      'Revise los plazos: Pasa de la quinta parte.',
    ]);
  });

  it('a contract that has ended is only read', async () => {
    // The date of the end takes away the save button, although the permissions would allow saving.
    const page = await openFile({ contrato_terminado: '2026-03-05', tipo_desde_contrato: true, contrato_tipo: 'Término fijo' });
    expect(page.text()).toContain('La vinculación terminó el 05 mar 2026.');
    expect(page.texts('button')).not.toContain('Guardar plazos');
    expect(page.text()).toContain('(«Término fijo»)');
  });
});
