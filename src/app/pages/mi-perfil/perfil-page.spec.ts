/*
 * Drives the profile page through its rendered elements, with each HTTP answer given by hand and
 * each message recorded instead of shown. The setup leaves the page's first GET open, so a test
 * starts by answering it, mostly through read(). After that the tests press buttons, type into
 * fields, claim the requests that follow and compare the messages told. The order matters: a save
 * reads before it writes, and a successful one reads the profile once more.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { settings } from '@settings';
import { Perfil } from './perfil';
import { PerfilPage } from './perfil-page';

const USER: Perfil = {
  nombres: 'ANA MARÍA',
  apellidos: 'RUIZ',
  cedula: '1234567',
  cargo: 'GUARDA',
  role: 'supervisor',
  avatar_url: 'https://a/foto.png',
};

describe('PerfilPage', () => {
  let fixture: ComponentFixture<PerfilPage>;
  let http: HttpTestingController;
  // One entry for each message, as [kind, summary, detail], in the order told; further arguments
  // such as life are dropped.
  let told: unknown[];

  beforeEach(async () => {
    told = [];
    const tell = (kind: string) => (summary: string, detail: string) => told.push([kind, summary, detail]);
    await TestBed.configureTestingModule({
      imports: [PerfilPage],
      providers: [{ provide: Messages, useValue: { success: tell('success'), warn: tell('warn'), error: tell('error') } }],
    }).compileComponents();
    http = TestBed.inject(HttpTestingController);
    fixture = TestBed.createComponent(PerfilPage);
    // From here on the first GET /auth/me is waiting for its answer.
    TestBed.tick();
  });
  // Fails a test in which a request was sent that no step claimed, so even the reload after a last
  // save has to be answered.
  afterEach(() => http.verify());

  const page = () => fixture.nativeElement as HTMLElement;
  // expectOne throws on none and on two alike, so each call also proves that the request was sent
  // exactly once.
  const request = (method: string, path: string) => http.expectOne({ method, url: settings.apiBase + path });
  async function read(user: Perfil = USER): Promise<void> {
    request('GET', '/auth/me').flush({ user });
    await fixture.whenStable();
  }
  // Compares the whole trimmed text or the aria-label, so part of a label finds nothing, and the
  // click on it then throws.
  const button = (label: string) =>
    [...page().querySelectorAll('button')].find((one) => one.textContent.trim() === label || one.getAttribute('aria-label') === label)!;
  // Renders at once, so that the next line can claim what the click has sent.
  function press(label: string): void {
    button(label).click();
    TestBed.tick();
  }
  // Setting the value alone tells Angular nothing; the input event carries it into the signals.
  async function type(id: string, text: string): Promise<void> {
    const field = page().querySelector<HTMLInputElement>(`#${id}`)!;
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  it('sends a removed photo as null and tells whether it waits for approval', async () => {
    await read();
    expect(page().textContent).toContain('Ana María Ruiz');
    press('Quitar');
    press('Guardar foto');
    // The first save is still under way, so this press must not start a second: the next line
    // accepts one GET only.
    press('Guardar foto');
    request('GET', '/auth/me').flush({ user: USER });
    const save = request('PUT', '/auth/me');
    // Removing the photo leaves an empty string in the page, which goes out as null.
    expect(save.request.body).toEqual({ avatar_url: null });
    save.flush({ pendientes: [{ campo: 'foto' }] });
    expect(told).toEqual([['success', 'Tu foto quedó enviada', expect.stringContaining('Recursos Humanos la revisa')]]);
    // Not approved yet: the photo that counts is shown again, and saving it is nothing to approve.
    await read();
    expect(page().querySelector('mv-image-upload img')?.getAttribute('src')).toBe(USER.avatar_url);
    press('Guardar foto');
    request('GET', '/auth/me').flush({ user: USER });
    request('PUT', '/auth/me').flush({ pendientes: [] });
    expect(told.at(-1)).toEqual(['success', 'Listo', 'Perfil actualizado.']);
    // Claims the reload that follows the save; left open, it would fail the test in afterEach.
    await read();
  });

  // The page was read without a photo and the read before the save finds one. Nothing was edited
  // here, so the body carries the photo found, not the null that the page still holds.
  it('sends a photo that nobody touched as Human Resources have set it since', async () => {
    await read({ ...USER, avatar_url: null });
    press('Guardar foto');
    request('GET', '/auth/me').flush({ user: USER });
    const save = request('PUT', '/auth/me');
    expect(save.request.body).toEqual({ avatar_url: USER.avatar_url });
    save.flush({ pendientes: [] });
    await read();
    expect(page().querySelector('mv-image-upload img')?.getAttribute('src')).toBe(USER.avatar_url);
  });

  it('never shows a code of the backend', async () => {
    await read();
    press('Guardar foto');
    request('GET', '/auth/me').flush({ user: USER });
    // The page has no text for this code, so the general one is told.
    request('PUT', '/auth/me').flush({ code: 'avatar_rejected' }, { status: 422, statusText: 'x' });
    expect(told).toEqual([['error', 'Error', 'No fue posible actualizar.']]);
    await fixture.whenStable();

    await type('clave-actual', 'vieja');
    await type('clave-nueva', 'Abcdefg1');
    await type('clave-confirmada', 'Abcdefg1');
    // The first code has a text of its own, 'otro' gets the general one; neither code may reach
    // the person.
    for (const [code, text] of [
      ['invalid_current_password', 'La contraseña actual es incorrecta.'],
      ['otro', 'No fue posible actualizar la contraseña.'],
    ]) {
      press('Actualizar contraseña');
      const change = request('POST', '/auth/change-password');
      expect(change.request.body).toEqual({ current_password: 'vieja', new_password: 'Abcdefg1' });
      change.flush({ code }, { status: 400, statusText: 'x' });
      expect(told.at(-1)).toEqual(['error', 'Error', text]);
      // The next round presses the same button, so the page settles first.
      await fixture.whenStable();
    }
    // What was typed stays until the change succeeds.
    press('Actualizar contraseña');
    request('POST', '/auth/change-password').flush({});
    await fixture.whenStable();
    expect(told.at(-1)).toEqual(['success', 'Listo', 'Contraseña actualizada.']);
    expect([...page().querySelectorAll('mv-clave-card input')].map((field) => (field as HTMLInputElement).value)).toEqual(['', '', '']);
  });

  it('leads to a password that counts', async () => {
    await read();
    // A function, because the text has to be read anew after each entry.
    const clave = () => page().querySelector('mv-clave-card')!.textContent;
    expect(clave()).toContain('Recomendado: mayúsculas');
    await type('clave-actual', 'vieja');
    // Seven characters, the same in both fields: only the length is at fault, so neither the match
    // nor the strength is mentioned yet.
    await type('clave-nueva', 'abcdefg');
    await type('clave-confirmada', 'abcdefg');
    expect(clave()).toContain('Mínimo 8 caracteres.');
    expect(clave()).not.toMatch(/coinciden|Fortaleza/);
    expect(button('Actualizar contraseña').disabled).toBe(true);
    // Nine characters, both cases, a digit and the ñ earn all four points, hence 'fuerte'. The
    // confirmation still holds the earlier text and no longer matches.
    await type('clave-nueva', 'Abcdefg1ñ');
    expect(clave()).toContain('Las contraseñas no coinciden.');
    expect(page().querySelector('[aria-label="Fortaleza: fuerte"]')).not.toBeNull();
    await type('clave-confirmada', 'Abcdefg1ñ');
    expect(clave()).toContain('Las contraseñas coinciden.');
    expect(button('Actualizar contraseña').disabled).toBe(false);
  });

  it('says that the profile could not be read, and tries again', async () => {
    request('GET', '/auth/me').flush(null, { status: 500, statusText: 'x' });
    await fixture.whenStable();
    expect(told).toEqual([['error', 'Error', 'No fue posible cargar el perfil.']]);
    press('Reintentar');
    // An answer that names nobody is no profile either.
    request('GET', '/auth/me').flush({});
    await fixture.whenStable();
    press('Reintentar');
    await read({ cedula: '1234567' });
    // The element before the heading's block shows the initials; without any name they are the
    // last two characters of the cedula.
    expect(page().querySelector('h2')?.parentElement?.previousElementSibling?.textContent.trim()).toBe('67');
  });
});
