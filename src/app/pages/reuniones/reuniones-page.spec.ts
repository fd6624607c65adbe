/*
 * Drives the meetings page through its visible texts, buttons and fields, while the test itself
 * answers each request. `open` answers the reads made at the start, so that a test begins with a
 * filled calendar. From there the answers stand in the order in which the page asks, and `settle`
 * lets the page go on between them. What is checked are the request bodies, the texts on screen
 * and the messages in `told`.
 */
import { OpenPage, PageSetting } from '@testing/open-page';
import type { Reunion } from './reunion';
import { ReunionesPage } from './reuniones-page';

const PATH = '/reuniones';
const RESOLVER = '/reuniones/resolver-convocados';
const today = new Date();
/**
 * Local hours of today, so that a meeting falls in the period the calendar opens with, whatever
 * day the tests run on.
 */
const at = (hour: number): string => new Date(today.getFullYear(), today.getMonth(), today.getDate(), hour).toISOString();
const ANA = { employee_id: 'ana', nombres: 'ANA', apellidos: 'GIL', cargo: 'Guarda', cargo_id: 'g' };
const COMITE: Reunion = {
  _id: 'c',
  titulo: 'Comité',
  estado: 'programada',
  tipo_id: 't',
  fecha_inicio: at(8),
  fecha_fin: at(9),
  alcance: 'centro_costo',
  centro_costo_id: 'cali',
  audiencia: 'todos',
  convocados: [ANA],
  color: '#16a34a',
};

/**
 * The inactive type 'Vieja' is there so that a test can see it left out of the choices.
 */
function open(items: readonly Reunion[], setting: PageSetting = {}) {
  const page = new OpenPage(ReunionesPage, setting);
  page.answerAll('GET', '/centros-costo', () => ({ items: [{ _id: 'cali', label: 'Cali' }] }));
  page.answer('GET', '/tipos-evento', {
    items: [
      { _id: 't', nombre: 'Reunión' },
      { _id: 'x', nombre: 'Vieja', activo: false },
    ],
  });
  page.answer('GET', PATH, { items });
  return page;
}

describe('ReunionesPage', () => {
  it('plans a meeting once the employees of its scope are there', async () => {
    const page = open([]);
    await page.press('Nueva reunión');
    await page.press('Tipo de evento');
    expect(page.texts('[role=option]')).toEqual(['Reunión']);
    await page.press('Reunión');
    await page.write('Título', 'Comité');
    // No cost centre is chosen yet, so this attempt sends nothing and gives the first message in
    // `told`.
    await page.press('Agendar reunión');
    // The filter above the calendar has the same name.
    document.querySelectorAll<HTMLElement>('form [role=combobox]')[1]?.click();
    await page.settle();
    await page.press('Todos (toda la empresa)');
    await page.press('Agendar reunión');
    // The employees of the new scope are still being asked for, and without them the meeting is
    // not sent.
    expect(page.waiting('POST', PATH)).toHaveLength(0);
    // `toEqual` also proves that no cost centre goes along when the scope is the whole company.
    expect(page.answer('POST', RESOLVER, 500)).toEqual({ alcance: 'empresa', audiencia: 'todos' });
    await page.press('Reintentar');
    page.answer('POST', RESOLVER, { convocados: [ANA] });
    expect(page.text()).toContain('1 empleado convocado');
    await page.press('Agendar reunión');
    // Nobody has touched the hours: the form starts at 8, the default of `create`, and ends an
    // hour later.
    expect(page.answer('POST', PATH, {})).toMatchObject({ titulo: 'Comité', fecha_inicio: at(8), fecha_fin: at(9), centro_costo_id: null });
    await page.settle();
    page.answer('GET', PATH, { items: [COMITE] });
    expect(page.told).toEqual(['Revisa el formulario: Selecciona el centro de costo.', 'Listo: Reunión agendada.']);
  });

  it('corrects an agenda without moving back a meeting that a colleague has moved', async () => {
    const page = open([COMITE]);
    await page.press('8aComité');
    await page.press('Editar');
    page.answer('POST', RESOLVER, { convocados: [ANA] });
    await page.write('Descripción / agenda (opcional)', 'Uniformes');
    await page.press('Guardar cambios');
    // Before writing, the form reads the day of the meeting again, and finds it moved from 8–9 to
    // 15–16.
    page.answer('GET', PATH, { items: [{ ...COMITE, fecha_inicio: at(15), fecha_fin: at(16) }] });
    await page.settle();
    // Only the agenda was changed here, so the colleague's hours go into the body. The 500 keeps
    // the form open for the next attempt.
    expect(page.answer('PUT', `${PATH}/c`, 500)).toMatchObject({ descripcion: 'Uniformes', fecha_inicio: at(15), fecha_fin: at(16) });
    await page.settle();
    page.answer('GET', PATH, { items: [COMITE] });
    // Both want another hour: it is asked about first.
    await page.write('Hora fin', '18:00');
    await page.press('Guardar cambios');
    page.answer('GET', PATH, { items: [{ ...COMITE, fecha_inicio: at(15), fecha_fin: at(16) }] });
    await page.settle();
    // Now the hours were changed here too, so the form's 8 to 18 replaces the colleague's 15 to 16
    // as a pair; mixing them would give 15 to 18.
    expect(page.answer('PUT', `${PATH}/c`, 500)).toMatchObject({ fecha_inicio: at(8), fecha_fin: at(18) });
    await page.settle();
    page.answer('GET', PATH, { items: [COMITE] });
    // Deleted meanwhile: the calendar is read again.
    await page.press('Guardar cambios');
    // The day no longer holds the meeting, so there is no PUT to answer; the next empty list is
    // for the calendar.
    page.answer('GET', PATH, { items: [] });
    await page.settle();
    page.answer('GET', PATH, { items: [] });
    expect(page.told).toEqual([
      ...Array<string>(2).fill('Error: No fue posible guardar la reunión.'),
      'Error: No encontramos el registro. Puede que lo hayan borrado o que no esté a su cargo.',
    ]);
  });

  it('shows the newest period, and never a free one that could not be read', async () => {
    const page = open([COMITE]);
    await page.press('Semana');
    // Moves on while the week is still unanswered, so the request that counts is the one for the
    // following week.
    await page.press('Siguiente');
    expect(page.text()).toContain('Cargando reuniones…');
    page.answer('GET', PATH, 500);
    expect(page.text()).toContain('No fue posible cargar las reuniones.');
    await page.press('Hoy');
    page.answer('GET', PATH, { items: [COMITE, { ...COMITE, _id: 'e', titulo: 'Empresa', alcance: 'empresa', centro_costo_id: null }] });
    expect(page.texts('[data-fixed-colours] b')).toEqual(['Comité', 'Empresa']);
    await page.press('Centro de costo');
    await page.press('Cali');
    // A meeting of the whole company has no cost centre, and so drops out once one is chosen.
    expect(page.texts('[data-fixed-colours] b')).toEqual(['Comité']);
  });

  it('cancels and deletes, and offers only what one may do', async () => {
    const page = open([COMITE]);
    await page.press('8aComité');
    await page.press('Cancelar reunión');
    // The status goes out alone, without the other fields of the meeting.
    expect(page.answer('PUT', `${PATH}/c`, {})).toEqual({ estado: 'cancelada' });
    await page.settle();
    page.answer('GET', PATH, { items: [{ ...COMITE, estado: 'cancelada' }] });
    // The detail closed when the status was saved, so it has to be opened again.
    await page.press('8aComité');
    expect(page.text()).toContain('Reactivar');
    await page.press('Eliminar');
    page.answer('DELETE', `${PATH}/c`, {});
    await page.settle();
    page.answer('GET', PATH, { items: [] });
    expect(page.told).toEqual(['Reunión cancelada: ', 'Eliminada: ']);
  });

  it('only shows them to who may only read', async () => {
    const page = open([COMITE], { permissions: ['reuniones.read'] });
    await page.press('8aComité');
    // Fails as soon as one button matches one of the words.
    expect(page.texts('button')).not.toEqual(expect.arrayContaining([expect.stringMatching(/Nueva reunión|Editar|Eliminar|Cancelar/)]));
  });
});
