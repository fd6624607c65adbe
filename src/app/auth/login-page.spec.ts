/*
 * Drives the sign-in through its three steps as a user would: credentials, choice of a channel,
 * code. Calls to the replaced AuthService are recorded in order, and each one hangs until the test
 * answers or refuses the latest. The helpers build on one another: toStep types, presses and
 * answers until the wanted step is reached, and pass lets faked time and rendering catch up.
 * Results are read from the page's text, the Messages service, the recorded calls and a spy on the
 * router.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Messages } from '@core/messages/messages';
import { AppVersionService } from '@core/session/app-version-service';
import { AuthService } from '@core/session/auth-service';
import { Subject } from 'rxjs';
import { formatTime } from './countdown';
import { LoginPage } from './login-page';

/**
 * Masked targets as the backend would send them. The e-mail comes first, and tests that press on
 * without choosing a channel rely on one being selected already.
 */
const CHANNELS = [
  { value: 'email', label: 'Correo', target_masked: 'm***@marovia.co' },
  { value: 'sms', label: 'Mensaje de texto', target_masked: '***4821' },
];

/** The backend as the page calls it: each call waits for its answer. */
async function setup() {
  // Shared by the stubs below, so the index tells the order across methods: 0 is the credentials,
  // 1 the first sending of a code.
  const calls: { name: string; args: unknown[]; answer: Subject<unknown> }[] = [];
  const call =
    (name: string) =>
    (...args: unknown[]) => {
      const answer = new Subject<unknown>();
      calls.push({ name, args, answer });
      // A bare Subject gives nothing by itself, which leaves the page busy until the test speaks.
      return answer;
    };
  const auth = {
    loginStep1: call('loginStep1'),
    request2fa: call('request2fa'),
    verify2fa: call('verify2fa'),
  };
  TestBed.configureTestingModule({
    imports: [LoginPage],
    providers: [
      { provide: AuthService, useValue: auth },
      { provide: AppVersionService, useValue: { version: () => '4.2.1', load: () => undefined } },
    ],
  });
  await TestBed.compileComponents();
  // Fakes the date along with the timers. The countdown reads Date.now(), so advancing the timers
  // has to move the clock too.
  vi.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  // Stubbed, so that reaching the console is recorded without any route being loaded.
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  const fixture: ComponentFixture<LoginPage> = TestBed.createComponent(LoginPage);
  const page = fixture.nativeElement as HTMLElement;
  document.body.append(page);
  // With 0 it still runs timers that are due and lets pending promises settle, then renders.
  const pass = async (seconds = 0): Promise<void> => {
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    TestBed.tick();
  };
  const find = <E extends HTMLElement>(selector: string): E => page.querySelector<E>(selector)!;
  const type = (selector: string, text: string): void => {
    const field = find<HTMLInputElement>(selector);
    field.value = text;
    // The code field reads the caret's position on input, so it must stand behind the text, as
    // after real typing.
    field.setSelectionRange(text.length, text.length);
    // The input type matters: the code field treats types that begin with 'delete' differently.
    field.dispatchEvent(new InputEvent('input', { inputType: 'insertText' }));
    TestBed.tick();
  };
  const press = async (name: string): Promise<void> => {
    // Finds the button by part of its text; a missing one makes the test fail right here.
    [...page.querySelectorAll('button')].find((button) => button.textContent.includes(name))!.click();
    await pass();
  };
  const told = (): string[] =>
    TestBed.inject(Messages)
      .shown()
      .map(({ summary, detail }) => `${summary} / ${detail}`);
  const answer = async (value: unknown): Promise<void> => {
    // Speaks to the latest call only. Earlier ones that were left unanswered stay so.
    calls.at(-1)!.answer.next(value);
    calls.at(-1)!.answer.complete();
    await pass();
  };
  const refuse = async (code: string, status = 400): Promise<void> => {
    calls.at(-1)!.answer.error({ status, error: { code } });
    await pass();
  };
  // Starts from a fresh page and returns as soon as the wanted step shows. The blanks around both
  // texts are there for the test that checks what is trimmed.
  const toStep = async (step: 1 | 2 | 3, channels = CHANNELS): Promise<void> => {
    await pass();
    if (step === 1) return;
    type('#cedula', ' 1144038217 ');
    type('#clave', ' x ');
    await press('Continuar');
    await answer({ requires_2fa: true, pre_auth_token: 'p', nombre: 'Marta', channels });
    if (step === 2) return;
    await press('Enviar código');
    await answer({ ok: true });
  };
  return { page, calls, navigate, pass, find, type, press, told, answer, refuse, toStep };
}

const CODE = 'input[autocomplete=one-time-code]';

describe('LoginPage', () => {
  // Nothing at all, a token without the demand for a second factor, and the demand without a
  // token: none of them may lead to the next step.
  it.each([null, { ok: true, pre_auth_token: 'p' }, { requires_2fa: true }])('lets nobody on with %j', async (unexpected) => {
    const { find, type, press, answer, told, toStep } = await setup();
    await toStep(1);
    type('#cedula', '1144038217');
    type('#clave', 'x');
    await press('Continuar');
    await answer(unexpected);
    expect(told()).toEqual(['Error / Respuesta inesperada del servidor.']);
    expect(find('#clave')).not.toBeNull();
  });

  it('leads from the credentials over a channel and a code to the console', async () => {
    const { page, calls, type, press, answer, told, toStep, navigate, find } = await setup();
    await toStep(1);
    await press('Continuar');
    // Empty fields must stop before the backend is called, hence zero calls.
    expect([calls.length, told()]).toEqual([0, ['Campos requeridos / Ingresa tu cédula y contraseña.']]);

    await toStep(2);
    // The document number is trimmed but the password isn't, since blanks can be part of it.
    expect(calls[0]?.args).toEqual(['1144038217', ' x ']);
    expect(page.textContent).toContain('Hola Marta');
    find('input[value=sms]').click();
    await press('Enviar código');
    await answer({ ok: true });
    // The token from the first answer travels with the channel that was clicked, not with the
    // preselected one.
    expect(calls[1]?.args).toEqual(['p', 'sms']);
    expect(told().at(-1)).toBe('Código enviado / Revisa tu SMS.');
    expect(page.textContent).toContain('***4821');

    // The sixth digit sends; the button, Enter and a stray digit meanwhile don't.
    type(CODE, '12345');
    expect(calls.length).toBe(2);
    type(CODE, '123456');
    await press('Verificar y entrar');
    page.querySelector('form')!.dispatchEvent(new Event('submit'));
    type(CODE, '1234567');
    // The first two calls are skipped. Four attempts at sending must leave a single one, because
    // the first is still waiting for its answer.
    expect(calls.slice(2).map(({ args }) => args)).toEqual([['p', '123456']]);
    await answer({ ok: true, accessToken: 'a' });
    expect(navigate).toHaveBeenCalledWith('/', { replaceUrl: true });
  });

  // Columns are the step where the refusal comes, its code, the text and the step shown
  // afterwards. An expired token leads back to 1 from either later step, while other refusals stay
  // where they are.
  it.each([
    [1, 'invalid_credentials', 'Cédula o contraseña incorrectas.', 1],
    [1, 'acceso_app_denegado', 'No tienes acceso al portal Zoduva. Solicita al administrador habilitarlo.', 1],
    [1, 'toString', 'No fue posible iniciar sesión.', 1],
    [2, 'channel_unavailable', 'Ese canal no está disponible para tu cuenta.', 2],
    [2, 'otp_send_failed', 'No pudimos enviar el código por correo. Elige otro canal.', 2],
    [2, 'invalid_pre_auth_token', 'Tu sesión expiró. Vuelve a ingresar tus credenciales.', 1],
    [3, 'otp_invalid', 'Código inválido o expirado. Intenta de nuevo.', 3],
    [3, 'invalid_pre_auth_token', 'Tu sesión expiró. Vuelve a ingresar tus credenciales.', 1],
  ] as const)('step %i refused with %s', async (step, code, text, then) => {
    // 'toString' stands in the table because every plain object inherits a member of that name; a
    // careless lookup of texts would find it instead of falling back to the general one.
    const { page, toStep, press, type, refuse, told, find } = await setup();
    await toStep(step);
    if (step === 1) {
      type('#cedula', '1');
      type('#clave', 'x');
      await press('Continuar');
    } else if (step === 2) {
      await press('Enviar código');
    } else {
      type(CODE, '123456');
    }
    await refuse(code);
    expect(told().at(-1)).toBe(`Error / ${text}`);
    expect(page.querySelector('[aria-current=step]')?.textContent.trim()).toBe(String(then));
    // A refusal must also release the form, or no second try would be possible.
    expect(page.querySelector('[aria-busy=true]')).toBeNull();
    // A wrong code is cleared for the next one, and a channel that failed is no longer chosen.
    if (code === 'otp_invalid') expect(find<HTMLInputElement>(CODE).value).toBe('');
    if (code === 'otp_send_failed') expect(page.querySelector('input:checked')).toBeNull();
  });

  it('says that there is no connection, and keeps what was typed', async () => {
    const { toStep, type, press, refuse, told, find } = await setup();
    await toStep(1);
    type('#cedula', '1');
    type('#clave', 'x');
    await press('Continuar');
    // Status 0 is how Angular's HttpClient reports a request that got no response.
    await refuse('', 0);
    expect(told()[0]).toContain('No fue posible iniciar sesión. No hay conexión con el servidor.');
    expect([find<HTMLInputElement>('#cedula').value, find<HTMLInputElement>('#clave').value]).toEqual(['1', 'x']);
  });

  it('offers no sending where there is no channel', async () => {
    const { toStep, find } = await setup();
    // An empty list still leads to step 2, but with nothing to choose the button has to stay
    // disabled.
    await toStep(2, []);
    expect(find<HTMLButtonElement>('button[mv-submit]').disabled).toBe(true);
  });

  it('takes a channel that it does not know for a chat', async () => {
    const { toStep, told } = await setup();
    await toStep(3, [{ value: 'telegram', label: 'Telegram', target_masked: '***4821' }]);
    expect(told()).toEqual(['Código enviado / Revisa tu WhatsApp.']);
  });

  it('counts down the life of the code and the wait for another one', async () => {
    const { page, toStep, pass, press, calls, answer } = await setup();
    await toStep(3);
    const shows = (...texts: string[]): void => texts.forEach((text) => expect(page.textContent).toContain(text));
    shows('Expira en 10:00', 'Reenviar en 30s');
    // 600 seconds less 30 are 570, so 9:30; the wait of 30 is over and the button takes its place.
    await pass(30);
    shows('Expira en 9:30', 'Reenviar código');
    await press('Reenviar código');
    expect(calls.at(-1)?.name).toBe('request2fa');
    await answer({ ok: true });
    // Another code starts both countdowns from the beginning.
    shows('Expira en 10:00', 'Reenviar en 30s');
    // Exactly the whole life of the second code: at zero the text changes.
    await pass(600);
    shows('El código expiró');
    expect(formatTime(545)).toBe('9:05');
  });

  it('an answer to a step that was left changes nothing', async () => {
    const { page, toStep, press, answer, told } = await setup();
    await toStep(2);
    await press('Enviar código');
    await press('Volver');
    // Answers the sending that was still open when 'Volver' was pressed. Neither the step nor the
    // messages may react.
    await answer({ ok: true });
    expect([page.querySelector('h1')?.textContent, told()]).toEqual(['Bienvenido de vuelta', []]);
  });
});
