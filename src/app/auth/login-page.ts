/*
 * Signs a person in with three requests, one per step. The first trades document number and
 * password for a pre-auth token and a list of channels, the second has a code sent through one of
 * them, and the third trades token and code for a session. One operation carries all three
 * requests, so one busy state covers them, and each change of step goes through the same method,
 * which also tells that operation's openings. A refusal that says the token has expired leads back
 * to step 1. Afterwards the page either navigates on or, as a cover, stays put.
 */
import {
  afterNextRender,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  runInInjectionContext,
  signal,
} from '@angular/core';
import { Router } from '@angular/router';
import { errorCode } from '@core/api/http-errors';
import { Refusals, refusalText } from '@core/api/refusals';
import { fetchedPart } from '@core/fetched-part';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { AppVersionService } from '@core/session/app-version-service';
import { AuthService } from '@core/session/auth-service';
import { Channel, ChannelValue } from '@core/session/session';
import { PasswordField } from '@shared/controls/password-field';
import { SubmitButton } from '@shared/controls/submit-button';
import { TextField } from '@shared/controls/text-field';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { BrandPanel } from './brand-panel';
import { CodeField } from './code-field';
import { Countdown, formatTime } from './countdown';
import { ForgotDialog } from './forgot-dialog';
import { QuietLink } from './quiet-link';
import { StepDots } from './step-dots';

type Step = 1 | 2 | 3;

/**
 * Ten minutes, shown as a countdown. Sending doesn't look at it: a code that is too old is refused
 * by the server's answer.
 */
const CODE_LIFE_S = 600;
const RESEND_AFTER_S = 30;

/**
 * Shared by both tables of refusals that follow step 1, because the same error code also sends the
 * person back to the credentials.
 */
const EXPIRED = 'Tu sesión expiró. Vuelve a ingresar tus credenciales.';

const CREDENTIALS_REFUSED: Refusals = {
  codes: {
    invalid_credentials: 'Cédula o contraseña incorrectas.',
    scope_forbidden: 'Tu cuenta no tiene acceso al portal Zoduva.',
    acceso_app_denegado: 'No tienes acceso al portal Zoduva. Solicita al administrador habilitarlo.',
    too_many_attempts: 'Demasiados intentos fallidos. Intenta de nuevo en unos minutos.',
    no_2fa_channels: 'Tu cuenta no tiene email ni teléfono registrado para recibir el código.',
  },
  forbidden: 'No fue posible iniciar sesión.',
  other: 'No fue posible iniciar sesión.',
};

const SENDING_REFUSED: Refusals = {
  codes: { channel_unavailable: 'Ese canal no está disponible para tu cuenta.', invalid_pre_auth_token: EXPIRED },
  forbidden: 'No fue posible enviar el código.',
  other: 'No fue posible enviar el código.',
};

const CODE_REFUSED: Refusals = {
  codes: { otp_invalid: 'Código inválido o expirado. Intenta de nuevo.', invalid_pre_auth_token: EXPIRED },
  forbidden: 'No fue posible verificar el código.',
  other: 'No fue posible verificar el código.',
};

/**
 * The fallback for label and icon: "sms" gives "SMS", while a channel outside the table gives
 * "WhatsApp".
 */
const BY_CHAT = { word: 'WhatsApp', icon: 'pi-whatsapp' };

/** Any other channel is a chat. */
const CHANNELS: Readonly<Partial<Record<string, typeof BY_CHAT>>> = {
  email: { word: 'correo', icon: 'pi-envelope' },
  sms: { word: 'SMS', icon: 'pi-mobile' },
};

/**
 * Early fetch and opening share this loader. A module that has arrived is kept, so opening the
 * dialog later doesn't download it again.
 */
const loadForgotDialog = (): Promise<unknown> => import('./forgot-dialog');

/** Document number and password, then a one-time code by a channel of the person's choice. */
@Component({
  selector: 'mv-login',
  imports: [BrandPanel, CapitalizePipe, CodeField, ForgotDialog, PasswordField, QuietLink, StepDots, SubmitButton, TextField],
  templateUrl: './login-page.html',
  styleUrl: './login-page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginPage {
  /** It lies over a page that goes on as it was once the same person is back. */
  readonly covers = input(false, { transform: booleanAttribute });

  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly messages = inject(Messages);
  private readonly version = inject(AppVersionService);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly appVersion = this.version.version;

  protected readonly step = signal<Step>(1);
  protected readonly back = signal(false);
  /** An answer to a step that was left changes nothing any more. */
  private readonly steps = new Openings();
  /**
   * Must stand below the openings, since field initialisers run in order and this one reads them.
   */
  private readonly request = operation(this.steps);
  private readonly entering = signal(false);
  /**
   * The second half keeps the page busy after the last answer, while the navigation is still under
   * way.
   */
  protected readonly loading = computed(() => this.request.busy() || this.entering());

  protected readonly cedula = signal('');
  protected readonly password = signal('');

  /**
   * Set by step 1 and needed by both later requests. Going back from step 3 to 2 keeps it, so
   * another channel can be tried without the password.
   */
  private preAuthToken: string | null = null;
  protected readonly nombre = signal('');
  protected readonly channels = signal<readonly Channel[]>([]);
  protected readonly selectedChannel = signal<ChannelValue | null>(null);
  /**
   * Empty while no channel is chosen, or when the chosen one came without a masked target.
   */
  protected readonly selectedChannelTarget = computed(
    () => this.channels().find(({ value }) => value === this.selectedChannel())?.target_masked ?? '',
  );

  protected readonly otpCode = signal('');
  /**
   * Counts characters only; whether they are digits isn't checked here.
   */
  protected readonly otpReady = computed(() => this.otpCode().length === 6);
  private readonly life = new Countdown();
  private readonly cooldown = new Countdown();
  protected readonly secondsLeft = this.life.seconds;
  protected readonly resendCooldown = this.cooldown.seconds;
  protected readonly formatTime = formatTime;

  protected readonly forgotOpen = signal(false);
  protected readonly forgotDialog = fetchedPart({
    load: loadForgotDialog,
    when: this.forgotOpen,
    // Closed again on failure, so that the next click changes the signal from false to true.
    // Setting true over true would notify nobody and nothing would be retried.
    failed: () => {
      this.forgotOpen.set(false);
    },
  });

  constructor() {
    this.version.load();
    this.focusFirst();
    // The countdowns must not outlive the page.
    inject(DestroyRef).onDestroy(() => {
      this.clearTimers();
    });
  }

  protected submit(): void {
    if (this.step() === 1) this.step1Submit();
    else if (this.step() === 2) this.step2Submit();
    else this.step3Submit();
  }

  protected step1Submit(): void {
    // Only the document number is trimmed. Spaces may belong to a password, so it is sent as
    // typed.
    const cedula = this.cedula().trim();
    if (!cedula || !this.password()) {
      this.messages.warn('Campos requeridos', 'Ingresa tu cédula y contraseña.');
      return;
    }
    this.request.run(this.auth.loginStep1(cedula, this.password()), {
      done: (answer, here) => {
        if (!here) return;
        // Without the token neither later step could send anything, so the page stays on step 1.
        if (!answer?.requires_2fa || !answer.pre_auth_token) {
          this.messages.error('Error', 'Respuesta inesperada del servidor.');
          return;
        }
        this.preAuthToken = answer.pre_auth_token;
        this.nombre.set(answer.nombre ?? '');
        this.channels.set(answer.channels ?? []);
        // The first channel is chosen in advance. With an empty list it is null, and step 2 then
        // sends nothing.
        this.selectedChannel.set(answer.channels?.[0]?.value ?? null);
        this.show(2);
      },
      failed: (error) => {
        this.messages.error('Error', refusalText(CREDENTIALS_REFUSED, error));
      },
    });
  }

  /**
   * Serves both the first sending and the resend from step 3. The channel is read once at the
   * start, so the messages name the one that was used even if the choice has changed since.
   */
  protected step2Submit(): void {
    const channel = this.selectedChannel();
    if (!channel || !this.preAuthToken) return;
    this.request.run(this.auth.request2fa(this.preAuthToken, channel), {
      done: (_, here) => {
        if (!here) return;
        // A new code makes digits typed for the earlier one useless, so field and countdowns start
        // afresh.
        this.otpCode.set('');
        this.startOtpTimers();
        this.show(3);
        this.messages.success('Código enviado', `Revisa tu ${this.channelLabel(channel)}.`);
        this.fetchFrame();
      },
      failed: (error, here) => {
        if (!here) return;
        // Only this channel failed, the token still holds: the choice is cleared and the person
        // picks another.
        if (errorCode(error) === 'otp_send_failed') {
          this.selectedChannel.set(null);
          this.messages.error('Error', `No pudimos enviar el código por ${this.channelLabel(channel)}. Elige otro canal.`);
          return;
        }
        this.messages.error('Error', refusalText(SENDING_REFUSED, error));
        this.leaveIfExpired(error);
      },
    });
  }

  /** The sixth digit, the button and Enter all come here; only the first of them sends. */
  protected step3Submit(): void {
    // The busy check stops a second request for the same code.
    if (!this.otpReady() || this.loading()) return;
    if (!this.preAuthToken) {
      this.goToStep(1);
      return;
    }
    this.request.run(this.auth.verify2fa(this.preAuthToken, this.otpCode()), {
      done: ({ ok, accessToken }) => {
        // An answer without an access token counts as a refusal even when it says ok.
        if (ok && accessToken) this.enter();
        else this.refuseCode(null);
      },
      failed: (error, here) => {
        if (here) this.refuseCode(error);
      },
    });
  }

  protected resend(): void {
    if (this.resendCooldown() === 0) this.step2Submit();
  }

  /** Only backwards. */
  protected goToStep(step: Step): void {
    // From step 3, 1 and 2 are accepted and 3 is ignored. Moving forward is left to the answers of
    // the server.
    if (step >= this.step()) return;
    this.clearTimers();
    this.show(step);
  }

  /** The dialog comes while the person is on the way to it. */
  protected nearForgotDialog(): void {
    // A failure is ignored here, since this is only a head start; opening the dialog has its own
    // handling of it.
    loadForgotDialog().catch(() => undefined);
  }

  protected openForgotDialog(): void {
    this.forgotOpen.set(true);
  }

  protected channelLabel(channel: ChannelValue): string {
    return (CHANNELS[channel] ?? BY_CHAT).word;
  }

  protected channelIcon(channel: ChannelValue): string {
    return (CHANNELS[channel] ?? BY_CHAT).icon;
  }

  /**
   * The single way to change the step. The direction must be worked out before the step is set, as
   * it compares with the old one: from 3 to 1 gives 1 < 3, backwards. On a resend 3 < 3 is false.
   */
  private show(step: Step): void {
    this.steps.next();
    this.back.set(step < this.step());
    this.step.set(step);
    this.focusFirst();
  }

  /**
   * The fields of a new step exist only after the next render, so the focus waits for it. The
   * injector is passed because most calls come from callbacks, outside an injection context.
   */
  private focusFirst(): void {
    afterNextRender(
      () => {
        this.host.querySelector<HTMLElement>('form input:checked, form input')?.focus();
      },
      { injector: this.injector },
    );
  }

  private startOtpTimers(): void {
    this.life.start(CODE_LIFE_S);
    this.cooldown.start(RESEND_AFTER_S);
  }

  private clearTimers(): void {
    this.life.stop();
    this.cooldown.stop();
  }

  /**
   * Takes null when the server answered without an error but gave no session. The field is emptied
   * so that the code can be typed anew.
   */
  private refuseCode(error: unknown): void {
    this.otpCode.set('');
    this.messages.error('Error', refusalText(CODE_REFUSED, error));
    this.leaveIfExpired(error);
  }

  /**
   * Called after the message, so the person reads why the page went back. At step 1 already,
   * nothing happens.
   */
  private leaveIfExpired(error: unknown): void {
    if (errorCode(error) === 'invalid_pre_auth_token') this.goToStep(1);
  }

  /** The guards decide between the dashboard and the change of password. */
  private enter(): void {
    this.clearTimers();
    this.entering.set(true);
    // As a cover the page leaves the route beneath untouched unless a new password is due. It
    // stays busy from here on, so nothing can be sent twice.
    if (this.covers() && !this.auth.user()?.force_password_reset) return;
    // On its own the page replaces its history entry, so Back doesn't return to the sign-in; as a
    // cover it adds one instead.
    this.router
      .navigateByUrl(this.covers() ? '/auth/cambiar-clave' : '/', { replaceUrl: !this.covers() })
      .catch((error: unknown) => {
        // The frame of an older release is gone: the page that is loaded anew must not be this one.
        history.replaceState(history.state, '', '/');
        throw error;
      })
      .finally(() => {
        this.entering.set(false);
      });
  }

  /** While the person looks for the code, the frame behind the sign-in can come. */
  private fetchFrame(): void {
    const frame = this.router.config.find(({ path, loadComponent }) => path === '' && loadComponent);
    // A route's loader may call inject, hence the context. It may also return a plain value or
    // nothing, which the next line turns into a promise; a failed early load is ignored.
    const loading = runInInjectionContext(this.injector, () => frame?.loadComponent?.());
    Promise.resolve(loading).catch(() => undefined);
  }
}
