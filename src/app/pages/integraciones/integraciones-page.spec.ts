/*
 * Tests first the pure helpers for states, addresses and scopes, then the page with its dialog.
 * The page tests follow a credential from the form to the repeated reading of the list, and cover
 * the three ways in which issuing can end: with a key, without one and with a lost answer. After
 * each of these the list is requested again, and that request has to be answered too.
 */
import { OpenPage } from '../../../testing/open-page';
import { ClaveApi, direccionesDe, estadoClave, etiquetaScope } from './clave-api';
import { IntegracionesPage } from './integraciones-page';

const PATH = '/api-keys';
/**
 * The second scope is not among the known ones, so the page also has to cope with a scope that has
 * no label.
 */
const CLAVE: ClaveApi = { _id: 'k1', nombre: 'Tablero', prefijo: 'zdv_1', scopes: ['sedes', 'nuevo'], vigente: true };

/**
 * Opens the page as staff unless told otherwise and answers its first reading of the list with the
 * given credentials, or with none.
 */
function open(setting: { staff?: boolean; permissions?: string[] } = { staff: true }, ...items: ClaveApi[]) {
  const page = new OpenPage(IntegracionesPage, setting);
  page.answer('GET', PATH, { items, total: items.length });
  return page;
}

it('a revoked key is no expired one, and addresses come clean out of what was typed', () => {
  // Revocation is looked at first: the first of these is out of force as well, yet must not read
  // as expired.
  const labels = [{ revocada_at: 'x', vigente: false }, { vigente: true }, { vigente: false }].map((clave) => estadoClave(clave).label);
  expect(labels).toEqual(['Revocada', 'Vigente', 'Vencida']);
  // The commas cut the first text into four pieces; trimming empties two of them, and those are
  // dropped. A lone space gives no address at all.
  expect([direccionesDe(' 10.0.0.1, ,10.0.0.2 ,'), direccionesDe(' ')]).toEqual([['10.0.0.1', '10.0.0.2'], []]);
  // Every object inherits a property of this name, so a plain lookup would find something that is
  // no scope. The unknown name has to come back as it is.
  expect(etiquetaScope('constructor')).toBe('constructor');
});

describe('IntegracionesPage', () => {
  // Each row gives the user, whether issuing is offered and whether revoking is. The two rights
  // are independent: staff with only one of the permissions get only that action.
  it.each([
    [{ staff: false }, false, true],
    [{ staff: true, permissions: ['integraciones.create'] }, true, false],
    [{ staff: true, permissions: ['integraciones.update'] }, false, true],
  ])('%j: issuing %s, revoking %s', (setting, issues, revokes) => {
    // The second credential is already revoked and must offer no button, so one is the most that
    // can be found.
    const page = open(setting, CLAVE, { ...CLAVE, _id: 'k2', revocada_at: '2026-01-01T00:00:00Z', vigente: false });
    const revoke = document.querySelectorAll('[title=Revocar]').length;
    expect([page.text().includes('Emitir credencial'), revoke]).toEqual([issues, revokes ? 1 : 0]);
  });

  it('shows the key once, and nobody can close the dialog before it is here', async () => {
    const page = open();
    await page.press('Emitir credencial');
    await page.write('Nombre de la credencial', 'Tablero');
    await page.press('Emitir la credencial');
    // A name without a scope is incomplete: the press must send nothing.
    expect(page.waiting('POST', PATH)).toEqual([]);
    document.querySelector<HTMLElement>('#scope-sedes')!.click();
    await page.settle();
    await page.press('Emitir la credencial');
    // Escape is pressed while the request is still open. If it closed the dialog, the key in the
    // coming answer would be lost for good.
    window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
    await page.settle();
    // Answering also returns the body that was sent. Untouched fields go out as empty texts, no
    // expiry as null and no addresses as an empty list.
    expect(page.answer('POST', PATH, { clave: 'zdv_secreta' })).toEqual({
      nombre: 'Tablero',
      integrador: '',
      proposito: '',
      scopes: ['sedes'],
      expira_at: null,
      ips_permitidas: [],
    });
    page.answer('GET', PATH, { items: [CLAVE], total: 1 });
    await page.settle();
    // With the key on the screen there is nothing left to cancel.
    expect([page.text().includes('zdv_secreta'), page.text().includes('Cancelar')]).toEqual([true, false]);
    // jsdom has no clipboard.
    await page.press('Copiar la llave');
    expect(page.told).toEqual(['No se pudo copiar: Selecciónala y cópiala antes de cerrar.']);
    await page.press('Ya la guardé');
    await page.press('Emitir credencial');
    // Opening anew must show an empty form, not the key of the previous credential.
    expect(page.text()).not.toContain('zdv_secreta');
  });

  it('a credential whose key did not come is not asked for again and again', async () => {
    const page = open();
    await page.press('Emitir credencial');
    await page.write('Nombre de la credencial', 'Tablero');
    document.querySelector<HTMLElement>('#scope-sedes')!.click();
    await page.settle();
    await page.press('Emitir la credencial');
    // The request succeeds, but its answer holds no key.
    page.answer('POST', PATH, {});
    await page.settle();
    page.answer('GET', PATH, { items: [CLAVE], total: 1 });
    // One warning and no dialog: the form is gone, so the same credential cannot be sent once more
    // by habit.
    expect([page.told, page.texts('.p-dialog')]).toEqual([
      ['Credencial emitida sin llave: Su llave no llegó hasta aquí. Revócala y emite otra.'],
      [],
    ]);
  });

  it('reads the list again after a lost answer, for a key may be in force that nobody holds', async () => {
    const page = open();
    await page.press('Emitir credencial');
    await page.write('Nombre de la credencial', 'Tablero');
    document.querySelector<HTMLElement>('#scope-sedes')!.click();
    await page.settle();
    await page.press('Emitir la credencial');
    // A timeout at the gateway leaves open whether the credential was issued.
    page.answer('POST', PATH, 504);
    await page.settle();
    // Nothing was pressed since the failure, so this second reading must have been started by the
    // failure itself.
    page.answer('GET', PATH, { items: [CLAVE], total: 1 });
    expect(page.texts('tbody tr')[0]).toContain('Tablero');
  });
});
