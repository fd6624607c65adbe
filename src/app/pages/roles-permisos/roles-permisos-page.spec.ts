/*
 * Checks the naming and grouping of permissions, then the roles page through its checkboxes, texts
 * and requests. `open` answers the roles and the catalogue, after which the first role is selected
 * with its stored codes ticked. A save runs in steps that the tests answer one by one: the role is
 * read, written, and read again. In between, ticks or the chosen role are changed, to show that
 * only the user's own changes are laid over what is stored.
 */
import { TestBed } from '@angular/core/testing';
import { OpenPage } from '../../../testing/open-page';
import { moduleGroups, moduleLabel, permLabel } from './modulos';
import { RolesPermisosPage } from './roles-permisos-page';

/**
 * 'sos.read' gives module 'sos' and action 'read'; a code without a dot would get an empty action.
 */
const permiso = (code: string, description?: string) => {
  const [module = '', action = ''] = code.split('.');
  return { code, module, action, description };
};
const CATALOGO = ['sos.read', 'sos.update', 'employees.read', 'tips.read'].map((code) => permiso(code));
/**
 * 'app.vieja' is not in the catalogue and so has no checkbox. Saving must keep it all the same.
 */
const CONSULTA = { _id: 'r1', name: 'Consulta', slug: 'consulta', scope: 'master', permissions: ['sos.read', 'app.vieja'] };
/**
 * Has no `permissions` at all, which the page has to count as 0.
 */
const GUARDA = { _id: 'r2', name: 'Guarda', slug: 'guarda', scope: 'velaris', is_system: true };

function open(permissions?: string[]) {
  const page = new OpenPage(RolesPermisosPage, { permissions });
  page.answer('GET', '/roles', { items: [CONSULTA, GUARDA] });
  // The entry without a module makes the tests that use `open` run with a permission that belongs
  // to no block.
  page.answer('GET', '/permissions', { items: [...CATALOGO, { code: 'suelto', module: null }] });
  return page;
}
/**
 * The grid puts the code in the label's title, so a box is found whatever its text says. The tick
 * renders at once, for `ticked` reads the page and not the state.
 */
const tick = (code: string): void => {
  document.querySelector<HTMLElement>(`[title="${code}"] input`)!.click();
  TestBed.tick();
};
/**
 * Comes in the order on screen, which follows the block labels: Alertas SOS, Empleados, Tips /
 * Consejos.
 */
const ticked = (): string[] => Array.from(document.querySelectorAll<HTMLElement>('label:has(input:checked)'), ({ title }) => title);

it('reads modules and actions as people call them', () => {
  // The last two keys are not in the table: an underscore turns into a space, while a hyphen stays
  // and still starts a new capital.
  expect(['employees', 'agente_nuevo', 'monitoreo-nuevo'].map(moduleLabel)).toEqual(['Empleados', 'Agente Nuevo', 'Monitoreo-Nuevo']);
  expect([permiso('a.read'), permiso('a.liquidar'), permiso('a.read', 'Mirar')].map(permLabel)).toEqual([
    'Ver / consultar',
    'Liquidar',
    'Mirar',
  ]);
  const groups = moduleGroups(['sos.update', 'monitoreo-salud.read', 'sos.create', 'monitoreo_salud.read'].map((code) => permiso(code)));
  expect(groups.map(({ module, permisos }) => [module, ...permisos.map(({ action }) => action)])).toEqual([
    ['sos', 'create', 'update'],
    ['monitoreo-salud', 'read'],
    ['monitoreo_salud', 'read'],
  ]);
});

describe('RolesPermisosPage', () => {
  it('leaves revoked what a colleague revoked, and unsaved what was ticked since', async () => {
    const page = open();
    // The list counts two permissions but one box is ticked, because 'app.vieja' has none.
    expect([ticked(), page.texts('li button')]).toEqual([['sos.read'], ['Consulta2 permisos· master', 'Guarda0 permisos· velarisSISTEMA']]);
    tick('tips.read');
    await page.press('Guardar permisos');
    page.answer('GET', '/roles/r1', { item: { ...CONSULTA, permissions: ['app.vieja'] } });
    await page.settle();
    // Ticked after the save began, so it must be missing from the body that follows.
    tick('employees.read');
    // The stored 'app.vieja' plus the own 'tips.read'. Sending all ticks would have given
    // 'sos.read' back to the role.
    expect(page.answer('PUT', '/roles/r1', {})).toEqual({ permissions: ['app.vieja', 'tips.read'] });
    page.answer('GET', '/roles/r1', { item: { ...CONSULTA, permissions: ['app.vieja', 'tips.read'] } });
    expect(ticked()).toEqual(['employees.read', 'tips.read']);
    await page.press('Guardar permisos');
    // The later tick still counts as unsaved, so pressing again starts another save with its read.
    expect(page.waiting('GET', '/roles/r1')).toHaveLength(1);
  });

  it('a wrong tick that is taken back while it is being saved stays taken back', async () => {
    const page = open();
    tick('tips.read');
    await page.press('Guardar permisos');
    page.answer('GET', '/roles/r1', { item: CONSULTA });
    await page.settle();
    // Unticked while the PUT with 'tips.read' is under way, so the server will store a code that
    // is no longer wanted.
    tick('tips.read');
    page.answer('PUT', '/roles/r1', {});
    const saved = { ...CONSULTA, permissions: [...CONSULTA.permissions, 'tips.read'] };
    page.answer('GET', '/roles/r1', { item: saved });
    // The answer holds 'tips.read', yet the later untick wins on screen, and the next save removes
    // it.
    expect(ticked()).toEqual(['sos.read']);
    await page.press('Guardar permisos');
    page.answer('GET', '/roles/r1', { item: saved });
    await page.settle();
    expect(page.answer('PUT', '/roles/r1', {})).toEqual({ permissions: CONSULTA.permissions });
  });

  it('a save that ends in another role marks nothing there as saved', async () => {
    const page = open();
    tick('tips.read');
    await page.press('Guardar permisos');
    page.answer('GET', '/roles/r1', { item: CONSULTA });
    await page.settle();
    // Changes to the other role before the first one's PUT is answered.
    document.querySelectorAll<HTMLElement>('li button')[1]!.click();
    await page.settle();
    tick('sos.update');
    page.answer('PUT', '/roles/r1', {});
    page.answer('GET', '/roles/r1', 500);
    // Reading the role again failed, yet its count rises from 2 to 3: the codes that were sent are
    // known to be stored.
    expect([ticked(), page.texts('li button')[0]]).toEqual([['sos.update'], 'Consulta3 permisos· master']);
    await page.press('Guardar permisos');
    // A request for r2 shows that its own tick was still held as unsaved.
    expect(page.waiting('GET', '/roles/r2')).toHaveLength(1);
  });

  it('a deleted role takes its ticks along, and its data are saved over what is stored', async () => {
    const page = open();
    tick('tips.read');
    await page.press('Editar datos');
    await page.write('Descripción', 'Mira');
    await page.press('Guardar');
    page.answer('GET', '/roles/r1', { item: { ...CONSULTA, permissions: [] } });
    await page.settle();
    // The permissions come from what was just read, an empty list, and not from the ticks on
    // screen.
    expect(page.answer('PUT', '/roles/r1', {})).toMatchObject({ name: 'Consulta', description: 'Mira', permissions: [] });
    await page.settle();
    page.answer('GET', '/roles', { items: [{ ...CONSULTA, permissions: [] }, GUARDA] });
    // Saving the name and description leaves the unsaved tick alone, while 'sos.read' goes as it
    // is no longer stored.
    expect(ticked()).toEqual(['tips.read']);
    await page.press('Eliminar rol');
    page.answer('DELETE', '/roles/r1', {});
    page.answer('GET', '/roles', { items: [GUARDA] });
    // The remaining role is selected, and the tick made for the deleted one does not pass on to
    // it.
    expect([page.texts('h2'), ticked()]).toEqual([['Roles (1)', 'Guarda'], []]);
    expect(page.told).toEqual(['Listo: Rol actualizado.', 'Eliminado: Rol borrado.']);
  });

  it('the scope of a system role stays as it is', async () => {
    const page = open();
    const scopeIsLocked = async (role: number): Promise<boolean> => {
      document.querySelectorAll<HTMLElement>('li button')[role]!.click();
      await page.settle();
      await page.press('Editar datos');
      const locked = document.querySelector('.p-dialog .p-select')!.classList.contains('p-disabled');
      // Closes the dialog, so that the next call does not find this one's select field.
      await page.press('Cancelar');
      return locked;
    };
    // The awaits run one after the other, which matters as both calls use the same page.
    expect([await scopeIsLocked(0), await scopeIsLocked(1)]).toEqual([false, true]);
  });

  it('who may only read can tick, and save nothing', async () => {
    const page = open(['roles.read']);
    tick('tips.read');
    await page.settle();
    // Buttons that show only an icon have no text, so their title names them.
    const locked = [...document.querySelectorAll<HTMLButtonElement>('button:disabled')].map((one) => one.textContent.trim() || one.title);
    expect(locked).toEqual(['Nuevo rol', 'Editar datos', 'Guardar permisos', 'Eliminar rol']);
  });

  it('what could not be read is no role without permissions', () => {
    const page = new OpenPage(RolesPermisosPage);
    page.answer('GET', '/roles', { items: [CONSULTA] });
    page.answer('GET', '/permissions', 500);
    // A failed catalogue has to show as a failure, since an empty grid would look like a role
    // without permissions.
    expect(page.text()).toContain('No fue posible cargar los permisos.');
  });
});
