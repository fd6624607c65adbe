/*
 * Plays the access page against prepared answers of the API and reads the switches from the
 * document. The tests answer each request by hand, so they can look at the page between a click
 * and its answer. They cover a save that meets a colleague's change, a refused save and a person
 * without the permission.
 */
import { OpenPage } from '@testing/open-page';
import { AccesosPage } from './accesos-page';

const ANA = { _id: 'e1', nombres: 'ANA', apellidos: 'GIL', cedula: '1', estado: 'activo', accesos_apps: { portal_empleados: true } };

function open(permissions?: string[]) {
  const page = new OpenPage(AccesosPage, { permissions });
  page.answerAll('GET', '/employees', () => ({ items: [ANA], total: 1 }));
  return page;
}
/**
 * In the order of the columns: portal, Rondero, Supervisor, Portería, Zoduva.
 */
const switches = (): (string | null)[] => Array.from(document.querySelectorAll('[role=switch]'), (one) => one.getAttribute('aria-checked'));

describe('AccesosPage', () => {
  it('keeps the access that a colleague has given meanwhile', async () => {
    const page = open();
    expect(switches()).toEqual(['true', 'false', 'false', 'false', 'false']);
    await page.press('VL Rondero, Ana Gil');
    // Already on, though no request has been answered yet.
    expect(switches()[1]).toBe('true');
    // The stored record now has "porterias" too, which the list didn't know. The PUT must
    // therefore carry three accesses: the old one, the colleague's and the new one.
    page.answer('GET', '/employees/e1', { item: { ...ANA, accesos_apps: { portal_empleados: true, porterias: true } } });
    const accesos_apps = { portal_empleados: true, master: false, vl_rondero: true, vl_supervisor: false, porterias: true };
    expect(page.answer('PUT', '/employees/e1/accesos', { item: { ...ANA, accesos_apps }, user_provisioned: true })).toEqual({
      accesos_apps,
    });
    expect(switches()).toEqual(['true', 'true', 'false', 'true', 'false']);
    expect(page.told).toEqual(['Usuario creado: Clave inicial reseteada. El usuario deberá cambiarla en su primer ingreso.']);
  });

  it('puts a refused switch back, and names the application', async () => {
    const page = open();
    await page.press('VL Supervisor, Ana Gil');
    page.answer('GET', '/employees/e1', { item: ANA });
    // A 500 doesn't tell whether the change was stored, so the page asks for the list again. That
    // second GET is answered below.
    page.answer('PUT', '/employees/e1/accesos', 500);
    expect(switches()[2]).toBe('false');
    expect(page.told).toEqual(['Error: No se guardó el acceso VL Supervisor.']);
    // It was stored all the same.
    page.answer('GET', '/employees', { items: [{ ...ANA, accesos_apps: { vl_supervisor: true } }], total: 1 });
    expect(switches()[2]).toBe('true');
  });

  it('changes nothing for who may not', () => {
    open([]);
    expect(document.querySelectorAll('[role=switch]:enabled')).toHaveLength(0);
  });
});
