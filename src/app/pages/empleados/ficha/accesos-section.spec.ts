/*
 * Opens the access section on one employee and plays the server: the tests click, answer the
 * requests that follow, and look at switches, request bodies and messages. Saving accesses or cost
 * centres first reads the record and then writes it, so the GET must be answered before the PUT.
 * Most cases are about changes not yet saved, which have to outlive other saves, late answers and
 * answers without a record.
 */
import type { Rol } from '@company/rol';
import { OpenSection } from '@testing/open-section';
import { AccesosSection } from './accesos-section';
import { vistaDelRol } from './rol-del-empleado';

// The role's own description comes first, trimmed, then the one known for its slug. "constructor"
// is a name every plain object inherits, so it shows that an unknown slug isn't looked up on the
// prototype.
it.each([
  [{ slug: 'rondero', description: ' Cuida ' }, 'pi-map-marker', 'Cuida'],
  [{ slug: 'rondero' }, 'pi-map-marker', 'Rondero operativo. Ejecuta rondas y reporta novedades/incidencias.'],
  [{ slug: 'constructor' }, 'pi-user', 'Rol personalizado configurado por el administrador.'],
  [null, 'pi-user', 'Este empleado aún no tiene un rol del sistema asignado.'],
])('role %j: %s, %s', (rol, icon, descripcion) => {
  // `rol &&` lets null through as it is, which stands for an employee without a role.
  const shown = vistaDelRol(rol && { _id: 'r', name: ' Rol ', scope: 'master', permissions: [], ...rol });
  expect(shown).toMatchObject({ icon, descripcion, label: rol ? 'Rol' : 'Sin rol asignado' });
});

it('a role that came without its name breaks nothing', () => {
  expect(vistaDelRol({ slug: 'rondero' } as Rol).label).toBe('Sin rol asignado');
});

describe('AccesosSection', () => {
  let section: OpenSection<AccesosSection>;
  beforeEach(() => {
    section = new OpenSection(AccesosSection, { nombres: 'ANA', apellidos: 'MINA', accesos_apps: { portal_empleados: true } });
    // The section asks for the cost centres as soon as it is built; answering here leaves the
    // tests with a filled catalogue.
    section.answer('GET', '/centros-costo', { items: [{ _id: 'cali', label: 'Cali' }] });
  });

  const turn = async (app: string): Promise<void> => {
    document.querySelector<HTMLInputElement>(`#app-${app}`)!.click();
    await section.settle();
  };
  const isOn = (app: string): boolean => document.querySelector<HTMLInputElement>(`#app-${app}`)!.checked;

  it('keeps what was changed here when another save brings the record anew', async () => {
    await turn('porterias');
    document.querySelector<HTMLInputElement>('#cc-todos')!.click();
    await section.settle();
    // Stands for another save: it turns the portal off and the console on, and assigns a cost
    // centre, none of which was touched here.
    section.ficha.take({ ...section.ficha.empleado()!, accesos_apps: { master: true }, master_centros_costo: ['cali'] });
    await section.settle();
    // The first two switches follow the new record, the third keeps the click made before it came.
    expect(['portal_empleados', 'master', 'porterias'].map(isOn)).toEqual([false, true, true]);
    const item = section.ficha.empleado()!;
    await section.press('Guardar');
    section.answer('GET', '/employees/e1', { item });
    // The body joins the record's "cali" with the flag set here.
    const scope = section.answer('PUT', '/employees/e1/master-scope', { item: { ...item, master_cc_todos: true } });
    expect(scope).toEqual({ master_centros_costo: ['cali'], master_cc_todos: true });
    // Saving the cost centres must not drop the switches still waiting to be saved.
    expect(isOn('porterias')).toBe(true);
  });

  it('names also the assigned cost centres that can no longer be chosen', async () => {
    const item = section.ficha.empleado()!;
    // "cali" is a bare identifier, named through the catalogue; "buga" isn't offered there and
    // brings its own label.
    section.ficha.take({ ...item, master_centros_costo: ['cali', { _id: 'buga', label: 'Buga' }] });
    await section.settle();
    expect(section.texts('p-chip')).toEqual(['Cali', 'Buga']);
  });

  it('saves what was changed here over what a colleague has saved meanwhile', async () => {
    await turn('master');
    await section.press('Guardar accesos');
    // Since the section was opened, a colleague has turned the portal off and the gatehouses on.
    section.answer('GET', '/employees/e1', { item: { _id: 'e1', accesos_apps: { portal_empleados: false, porterias: true } } });
    // Only `master` comes from here, the rest from the record just read. All five keys are sent,
    // those the record lacks as false.
    expect(section.answer('PUT', '/employees/e1/accesos', { item: section.ficha.empleado()! })).toEqual({
      accesos_apps: { portal_empleados: false, master: true, vl_rondero: false, vl_supervisor: false, porterias: true },
    });
  });

  it('tells that it has saved, though no record came back', async () => {
    await turn('master');
    await section.press('Guardar accesos');
    section.answer('GET', '/employees/e1', { item: section.ficha.empleado()! });
    section.answer('PUT', '/employees/e1/accesos', 204);
    expect(section.told).toEqual(['Guardado: Accesos actualizados.']);
    // No record came back, so the change stays laid over the old one and the switch doesn't jump
    // back.
    expect(isOn('master')).toBe(true);
    // The record is read instead, and nothing is left to save.
    section.answer('GET', '/employees/e1', {
      item: { ...section.ficha.empleado()!, accesos_apps: { portal_empleados: true, master: true } },
    });
    const save = [...document.querySelectorAll('button')].find((one) => one.textContent.includes('Guardar accesos'))!;
    // The change is now equal to the stored value, so nothing differs and the button is off.
    expect(save.disabled).toBe(true);
  });

  it('shows what was saved, though an older record arrives after it', async () => {
    section.ficha.refresh();
    // This answer is held back until the save is through, and then carries the state from before
    // it.
    const [late] = section.waiting('GET', '/employees/e1');
    await turn('master');
    await section.press('Guardar accesos');
    const [before, after] = [section.ficha.empleado()!, { ...section.ficha.empleado()!, accesos_apps: { master: true } }];
    section.answer('GET', '/employees/e1', { item: before });
    section.answer('PUT', '/employees/e1/accesos', { item: after });
    // The outdated reading arrives last and must not undo what was saved.
    late!.flush({ item: before });
    await section.settle();
    expect(isOn('master')).toBe(true);
    section.answer('GET', '/employees/e1', { item: after });
    await section.settle();
    expect(isOn('master')).toBe(true);
  });

  it('has nothing to save once a switch is back where it was', async () => {
    const save = [...document.querySelectorAll('button')].find((one) => one.textContent.includes('Guardar accesos'))!;
    expect(save.disabled).toBe(true);
    await turn('master');
    expect(save.disabled).toBe(false);
    // The second click leaves an entry for `master` among the changes, but with the stored value;
    // values are compared, not clicks.
    await turn('master');
    expect(save.disabled).toBe(true);
  });

  it('tells of a new login, and says why a password can’t be reset', async () => {
    await turn('master');
    await section.press('Guardar accesos');
    const item = { ...section.ficha.empleado()!, accesos_apps: { master: true } };
    section.answer('GET', '/employees/e1', { item: section.ficha.empleado()! });
    // `user_provisioned` replaces the usual "Guardado" message with the one about the new login.
    section.answer('PUT', '/employees/e1/accesos', { item, user_provisioned: true });
    await section.press('Resetear clave');
    section.answer('POST', '/employees/e1/reset-password', 204);
    await section.press('Resetear clave');
    section.answer('POST', '/employees/e1/reset-password', 500);
    expect(section.told).toEqual([
      'Usuario creado: Clave reseteada. El usuario deberá cambiarla en su primer ingreso.',
      'Clave reseteada: Clave reseteada.',
      'Error: No fue posible resetear la clave.',
    ]);
  });
});
