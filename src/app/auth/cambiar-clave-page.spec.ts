/*
 * Tests the change of password through the rendered page: text goes in by input events, and what
 * comes out is read from the DOM, from the Messages service and from two mocks. AuthService is
 * replaced by a writable user signal and a Subject, so a test decides when and how the backend
 * answers. Time is faked because the page waits before it loads the start anew.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { PageLoad } from '@core/page-load';
import { AuthService } from '@core/session/auth-service';
import { Subject } from 'rxjs';
import { CambiarClavePage } from './cambiar-clave-page';

/**
 * With forced set, the user counts as signed in with a temporary password and the field for the
 * current one is missing.
 */
function setup(forced: boolean) {
  vi.useFakeTimers();
  const user = signal({ id: '1', cedula: '1144038217', force_password_reset: forced });
  const answer = new Subject<object>();
  const changePassword = vi.fn((_current: string, _next: string) => answer);
  const open = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: AuthService, useValue: { user, changePassword } },
      { provide: PageLoad, useValue: { open } },
    ],
  });
  const fixture = TestBed.createComponent(CambiarClavePage);
  const page = fixture.nativeElement as HTMLElement;
  // Attached to the document, so that clicks and focus act as on a real page.
  document.body.append(page);
  TestBed.tick();
  const type = (id: string, text: string): void => {
    const field = page.querySelector<HTMLInputElement>(`#${id}`)!;
    field.value = text;
    field.dispatchEvent(new Event('input'));
    TestBed.tick();
  };
  // Enter is sent from the new password's field and bubbles up, since a click on a disabled button
  // would do nothing.
  const enter = (): void => {
    page.querySelector('#nueva')!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    TestBed.tick();
  };
  return {
    page,
    user,
    answer,
    changePassword,
    open,
    type,
    enter,
    button: () => page.querySelector<HTMLButtonElement>('button[mv-submit]')!,
    errors: () => [...page.querySelectorAll('[id$=-error]')].map((line) => line.textContent),
    told: () =>
      TestBed.inject(Messages)
        .shown()
        .map(({ detail }) => detail),
  };
}

describe('CambiarClavePage', () => {
  it('sends whoever changed a temporary password to the start, and only once', () => {
    const { page, user, answer, changePassword, open, type, button } = setup(true);
    expect(page.querySelector('#actual')).toBeNull();
    type('nueva', 'Clave2026');
    expect(button().disabled).toBe(true);
    type('confirmacion', 'Clave2026');
    button().click();
    button().click();
    expect(changePassword.mock.calls).toEqual([['', 'Clave2026']]);
    // The user's flag falls before the answer arrives; the page must still not bring up the field
    // for the current password.
    user.update((before) => ({ ...before, force_password_reset: false }));
    answer.next({ ok: true });
    TestBed.tick();
    expect([page.querySelector('#actual'), button().disabled]).toEqual([null, true]);
    // One millisecond short of the wait of 800, then the last one.
    vi.advanceTimersByTime(799);
    expect(open).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(open).toHaveBeenCalledWith('/');
  });

  // 'Ábrete12' has eight characters, a small letter and a digit, but Á lies outside A-Z, so it
  // stops at 3. 'Cl4' fails by its length alone.
  it.each([
    ['Clave2026', 4],
    ['clave2026', 3],
    ['Ábrete12', 3],
    ['Cl4', 3],
    ['', 0],
  ])('%j fulfils %i rules', (password, count) => {
    const { page, type } = setup(true);
    type('nueva', password);
    expect(page.querySelectorAll('li .pi-check-circle').length).toBe(count);
  });

  it.each([
    [{ actual: '', nueva: 'Clave2026', confirmacion: 'Clave2026' }, 'Ingresa tu contraseña actual'],
    [{ actual: 'x', nueva: 'Clave2026', confirmacion: 'Clave2025' }, 'Las contraseñas no coinciden'],
    [{ actual: 'Clave2026', nueva: 'Clave2026', confirmacion: 'Clave2026' }, 'La nueva contraseña debe ser diferente de la actual'],
  ])('says beside the field what is wrong: %j', (fields, message) => {
    const { changePassword, type, enter, errors } = setup(false);
    for (const [id, text] of Object.entries(fields)) type(id, text);
    enter();
    expect([errors(), changePassword.mock.calls.length]).toEqual([[message], 0]);
    // Typing anew must take the message away, so the field typed into is one that the message
    // depends on.
    type(fields.actual ? 'confirmacion' : 'actual', 'Clave2026+');
    expect(errors()).toEqual([]);
  });

  it.each([
    ['invalid_current_password', 'La contraseña actual es incorrecta.', true],
    ['same_password', 'La nueva contraseña debe ser diferente.', true],
    ['weak_password', 'La contraseña no cumple los requisitos mínimos.', false],
  ])('refused with %s', (code, text, beside) => {
    const { answer, type, enter, errors, told } = setup(false);
    // The current password differs from the new one; otherwise the page's own check would stop it
    // before the backend is asked.
    for (const [id, value] of [
      ['actual', 'x'],
      ['nueva', 'Clave2026'],
      ['confirmacion', 'Clave2026'],
    ] as const) {
      type(id, value);
    }
    enter();
    answer.error({ status: 400, error: { code } });
    TestBed.tick();
    expect([told(), errors()]).toEqual([[text], beside ? [text] : []]);
  });
});
