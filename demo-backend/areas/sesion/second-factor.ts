import type { Empleado } from '@company/empleado';
import type { Channel, ChannelValue } from '@core/session/session';
import { randomBytes, randomInt } from 'node:crypto';
import { Attempts } from '../../core/attempts';
import { refuse } from '../../core/refusal';

const MINUTE = 60_000;
const LIFE = 20 * MINUTE;
const CODE_LIFE = 10 * MINUTE;
const TRIES = 5;
/** Of one person, over all the sign-ins that were begun with the right password. */
const SENT = { most: 8, minutes: 20 };
const WRONG = { most: 10, minutes: 30 };

/** Between the right password and the right code. */
interface Challenge {
  employeeId: string;
  /** The password was a lent one. */
  lent: boolean;
  until: number;
  code?: { digits: string; until: number; tries: number };
}

const gone = (): Error => refuse(401, 'Su ingreso expiró. Vuelva a escribir sus credenciales.', { code: 'invalid_pre_auth_token' });

export class SecondFactor {
  private readonly challenges = new Map<string, Challenge>();
  private readonly sent = new Attempts(SENT.most, SENT.minutes);
  private readonly wrong = new Attempts(WRONG.most, WRONG.minutes);

  /** Somebody guesses this person's codes: for some minutes there are no more of them. */
  isGuessed(employeeId: string): boolean {
    return this.wrong.tooMany(employeeId);
  }

  /** The token that stands for a right password until the code is there. */
  open(employeeId: string, lent: boolean): string {
    for (const [token, { until }] of this.challenges) if (until < Date.now()) this.challenges.delete(token);
    const token = randomBytes(24).toString('base64url');
    this.challenges.set(token, { employeeId, lent, until: Date.now() + LIFE });
    return token;
  }

  /** Whose sign-in this is. */
  employeeId(token: unknown): string {
    return this.need(token).employeeId;
  }

  /** A new code, in place of the one before. */
  newCode(token: unknown): string {
    const challenge = this.need(token);
    if (!this.sent.take(challenge.employeeId))
      throw refuse(429, 'Ha pedido demasiados códigos. Vuelva a ingresar más tarde.', { code: 'too_many_codes' });
    const digits = String(randomInt(1_000_000)).padStart(6, '0');
    challenge.code = { digits, until: Date.now() + CODE_LIFE, tries: 0 };
    return digits;
  }

  /** Good once; after a few wrong tries not at all, and after many of them no other code is, either. */
  solve(token: unknown, digits: unknown): Pick<Challenge, 'employeeId' | 'lent'> {
    const challenge = this.need(token);
    const { code } = challenge;
    if (!code || code.until < Date.now() || code.tries >= TRIES || code.digits !== digits) {
      if (code) code.tries++;
      this.wrong.count(challenge.employeeId);
      throw refuse(401, 'Código inválido o expirado.', { code: 'otp_invalid' });
    }
    this.challenges.delete(String(token));
    this.wrong.forget(challenge.employeeId);
    this.sent.forget(challenge.employeeId);
    return challenge;
  }

  private need(token: unknown): Challenge {
    const challenge = this.challenges.get(String(token));
    if (!challenge || challenge.until < Date.now() || this.isGuessed(challenge.employeeId)) throw gone();
    return challenge;
  }
}

/** `di•••@correo.com`, `••• ••• 12 34` */
function masked(target: string): string {
  const [name = '', domain] = target.split('@');
  return domain ? `${name.slice(0, 2)}•••@${domain}` : `••• ••• ${target.replace(/\D/g, '').slice(-4)}`;
}

/** Where a person can receive a code. */
export function channelsOf({ email, celular }: Empleado): (Channel & { target: string })[] {
  const channel = (value: ChannelValue, label: string, target: string | null | undefined): (Channel & { target: string })[] =>
    target ? [{ value, label, target_masked: masked(target), target }] : [];
  return [
    ...channel('email', 'Correo electrónico', email),
    ...channel('whatsapp', 'WhatsApp', celular),
    ...channel('sms', 'Mensaje de texto', celular),
  ];
}
