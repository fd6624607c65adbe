/*
 * Checks when an agreement counts as in force, and drives the page of schools through its visible
 * labels while answering its requests by hand. Each page test starts from `open`, which answers
 * the first list and figures with one school. From there the tests press, write and answer in the
 * order in which the page asks, so a request that is missing or comes too early fails them. The
 * longer ones play through lost answers and changes by a colleague between reading and saving.
 */
import { enVigor, estadoConvenio } from '@company/institucion-educativa';
import { OpenPage } from '../../../../testing/open-page';
import { InstitucionesEducativasPage } from './instituciones-educativas-page';

const LIST = '/instituciones-educativas';
/**
 * Its agreement is called `vigente` while `convenio_vigente` is false, and it has two campuses,
 * which is what keeps it from being deleted below.
 */
const MERCED = {
  _id: 'i1',
  nombre: 'IE La Merced',
  codigo_dane: '176001',
  convenio: { estado: 'vigente' },
  convenio_vigente: false,
  ciudad_id: 'c1',
  telefono: '602',
  responsables: [],
  sedes_count: 2,
};

// The days begin at 05:00 UTC, which is midnight at UTC-5. The moment tested, 04:59 UTC on the
// 25th, is therefore 23:59 on the 24th: a minute before the first case starts, still within the
// last day of the second, and a day too late for the third.
it.each([
  ['before its first day', '2026-12-25T05:00:00Z', null, false],
  ['on its last day, late in the evening', '2026-01-01T05:00:00Z', '2026-12-24T05:00:00Z', true],
  ['after its last day', null, '2026-12-23T05:00:00Z', false],
])('an agreement %s', (_, fecha_inicio, fecha_fin, expected) => {
  const now = Date.parse('2026-12-25T04:59:00Z');
  expect(enVigor({ estado: 'vigente', fecha_inicio, fecha_fin }, now)).toBe(expected);
  // Without the state `vigente` the dates don't matter.
  expect(enVigor({ estado: 'en_tramite' }, now)).toBe(false);
});

it('one that is called in force and no longer is looks like it', () => {
  // The label follows the stored state, the colour follows `convenio_vigente`; here the two
  // disagree, hence the warning.
  expect(estadoConvenio({ convenio: { estado: 'vigente' }, convenio_vigente: false })).toEqual({ label: 'Vigente', severity: 'warn' });
  expect(estadoConvenio({ convenio: null })).toEqual({ label: 'Sin convenio', severity: 'secondary' });
});

/**
 * Answers both requests that the page makes on its own, so that later assertions see only what a
 * test has caused.
 */
function open(permissions?: string[]): OpenPage<InstitucionesEducativasPage> {
  const page = new OpenPage(InstitucionesEducativasPage, { permissions });
  page.answer('GET', LIST, { items: [MERCED] });
  page.answer('GET', `${LIST}/kpis`, { kpis: { instituciones: 1 } });
  return page;
}

describe('InstitucionesEducativasPage', () => {
  it('asks once for what was typed quickly', async () => {
    const page = open();
    for (const text of ['m', 'me', 'mer']) {
      const field = document.querySelector<HTMLInputElement>('input[type=search]')!;
      field.value = text;
      field.dispatchEvent(new Event('input'));
      // Each letter comes 100 ms after the one before, well within the 320 ms of `searchDelay`, so
      // the wait starts over each time.
      await vi.advanceTimersByTimeAsync(100);
    }
    expect(page.waiting('GET', LIST)).toHaveLength(0);
    await page.settle();
    // Only the last text is asked for, and the limit comes from the service. The figures are
    // requested along with the list, once as well.
    expect(page.answer('GET', LIST, { items: [] })).toBe('limit=500&search=mer');
    expect(page.waiting('GET', `${LIST}/kpis`)).toHaveLength(1);
  });

  it('reads the figures with the list; what they leave out is none', async () => {
    const page = open();
    // Read it as "Instituciones", "1" and "0 activas": the texts of the card run together. The
    // answer has no `activas`, so the zero comes from the service's defaults.
    expect(page.texts('mv-figure-card')[0]).toBe('Instituciones 10 activas');
    await page.press('Actualizar');
    page.answer('GET', LIST, { items: [MERCED] });
    page.answer('GET', `${LIST}/kpis`, { kpis: { instituciones: 2 } });
    expect(page.texts('mv-figure-card')[0]).toBe('Instituciones 20 activas');
  });

  it('leaves an emptied code out, and keeps what a colleague changed meanwhile', async () => {
    const page = open();
    await page.press('Editar IE La Merced');
    page.answer('GET', '/ciudades', { items: [] });
    // A single space has to count as empty; the field must then be absent from the body, not sent
    // as a blank.
    await page.write('Código DANE institucional', ' ');
    await page.press('Agregar responsable');
    // A contact with a role but no name isn't worth saving: `responsables` is expected to be empty
    // below.
    await page.write('Rol / cargo', 'Coordinador');
    await page.press('Guardar');
    // The list is read again on saving. MERCED comes second, so it has to be found by its id, and
    // its phone and agreement differ from what the dialog was opened with.
    page.answer('GET', LIST, { items: [{ _id: 'i0' }, { ...MERCED, convenio: { estado: 'terminado' }, telefono: '604' }], total: 2 });
    const sent = page.answer('PUT', `${LIST}/i1`, 409) as Record<string, unknown>;
    expect(sent).toMatchObject({
      nombre: 'IE La Merced',
      convenio: { estado: 'terminado' },
      telefono: '604',
      ciudad_id: 'c1',
      responsables: [],
    });
    // Besides the emptied code, the id and the values that are only read must not go back in the
    // body.
    for (const field of ['codigo_dane', '_id', 'sedes_count', 'convenio_vigente']) expect(sent).not.toHaveProperty(field);
    await page.settle();
    expect(page.told).toEqual(['No fue posible guardar: Ya hay una institución con ese código DANE.']);
  });

  it('creates a school once, also when the first answer got lost', async () => {
    const page = open();
    await page.press('Nueva institución');
    page.answer('GET', '/ciudades', { items: [] });
    await page.write('Nombre de la institución', 'IE Sur');
    await page.press('Guardar');
    // A gateway timeout leaves open whether the school was stored, so the next attempt must not
    // simply post again.
    page.answer('POST', LIST, 504);
    await page.write('NIT', '800');
    await page.press('Guardar');
    const sur = { nombre: 'IE Sur', sector: 'privado', zona: 'urbana', convenio: { estado: 'sin_convenio' }, activo: true };
    // Two schools share the name, but `i2` differs in its sector from what was sent; only `i3` is
    // the one created before.
    page.answer('GET', LIST, { items: [MERCED, { ...sur, _id: 'i2', sector: 'oficial' }, { ...sur, _id: 'i3' }] });
    expect(page.waiting('POST', LIST)).toHaveLength(0);
    // The NIT was written after the first attempt, so it has to reach the school found by an
    // update.
    expect(page.answer('PUT', `${LIST}/i3`, {})).toMatchObject({ nombre: 'IE Sur', nit: '800' });
    await page.settle();
    // Still told as a creation, since the form was opened without an id.
    expect(page.told.at(-1)).toBe('Listo: Institución creada.');
  });

  it('saves no campuses before it has read them, and of them only what was changed here', async () => {
    const page = open();
    const path = `${LIST}/i1/sedes`;
    const sedes = (...ids: string[]) => ({ items: ids.map((_id) => ({ _id, nombre: `Sede ${_id}` })) });
    await page.press('Sedes de IE La Merced');
    // The first reading fails, so there is nothing to compare with and saving must send nothing.
    page.answer('GET', path, 500);
    await page.press('Guardar sedes');
    expect(page.waiting('PUT', path)).toHaveLength(0);
    await page.press('Reintentar');
    page.answer('GET', path, sedes('a', 'b'));
    await page.press('Quitar Sede b de la institución');
    await page.press('Vincular una sede');
    page.answer('GET', `${LIST}/sedes-disponibles`, sedes('d', 'c'));
    await page.settle();
    // Two from the answer, `c` and `d`, and `b`, which was just taken out and isn't in the answer.
    expect(page.text()).toContain('Unidades disponibles (3)');
    await page.press('Agregar Sede c a la institución');
    await page.press('Guardar sedes');
    // Meanwhile a colleague has linked another one.
    page.answer('GET', path, sedes('a', 'b', 'x'));
    const { un_ids } = page.answer('PUT', path, { total: 3, vinculadas: 1, desvinculadas: 1 }) as { un_ids: string[] };
    // Read were `a` and `b`, here they became `a` and `c`. Applied to the present `a`, `b`, `x`,
    // that drops `b`, adds `c` and leaves the colleague's `x` alone.
    expect(un_ids.sort()).toEqual(['a', 'c', 'x']);
    expect(page.told).toEqual(['Sedes actualizadas: 3 sede(s) en la institución · 1 vinculada(s), 1 desvinculada(s)']);
  });

  it('offers a campus again that was added and taken out, whatever the list shows by then', async () => {
    const page = open();
    const libres = (...ids: string[]) => ({ items: ids.map((_id) => ({ _id, nombre: `Sede ${_id}` })) });
    await page.press('Sedes de IE La Merced');
    page.answer('GET', `${LIST}/i1/sedes`, libres());
    await page.press('Vincular una sede');
    page.answer('GET', `${LIST}/sedes-disponibles`, libres('x'));
    await page.press('Agregar Sede x a la institución');
    // Switching the checkbox asks for the free units again, and this time `x` is missing from the
    // answer.
    document.querySelector<HTMLElement>('mv-check input')!.click();
    await page.settle();
    page.answer('GET', `${LIST}/sedes-disponibles`, libres('a'));
    await page.press('Quitar Sede x de la institución');
    // `a` comes from the last answer, `x` from what was taken out in the dialog.
    expect(page.text()).toContain('Unidades disponibles (2)');
  });

  it('deletes no school that still has campuses', async () => {
    const page = open();
    await page.press('Eliminar IE La Merced');
    expect(page.waiting('DELETE', `${LIST}/i1`)).toHaveLength(0);
  });

  it('only shows, without further permissions', () => {
    const page = open(['instituciones.read']);
    // One button remains in rows and header together; the others depend on permissions that are
    // not given here.
    expect(page.texts('tbody button, mv-page-header button')).toHaveLength(1);
  });
});
