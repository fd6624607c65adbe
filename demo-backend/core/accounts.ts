import { randomBytes, randomInt, scrypt, timingSafeEqual } from 'node:crypto';

interface Secret {
  salt: Buffer;
  hash: Promise<Buffer>;
}

interface Account {
  password?: Secret;
  /** Given out by the company; good until it ends or a password of one's own is chosen. */
  temporary?: Secret & { until: number };
  mustChange: boolean;
}

const LETTERS = 'abcdefghjkmnpqrstuvwxyzABCDEFGHJKMNPQRSTUVWXYZ';
const DIGITS = '23456789';

function digest(password: string, salt: Buffer): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    scrypt(password, salt, 32, { N: 4096 }, (error, hash) => {
      if (error) reject(error);
      else resolve(hash);
    });
  });
}

function secret(password: string): Secret {
  const salt = randomBytes(16);
  return { salt, hash: digest(password, salt) };
}

async function matches(password: string, { salt, hash }: Secret): Promise<boolean> {
  return timingSafeEqual(await digest(password, salt), await hash);
}

/** Six letters and digits, at least one of each, none that is easily taken for another. */
export function temporaryPassword(): string {
  const from = (letters: string): string => letters.charAt(randomInt(letters.length));
  const rest = Array.from({ length: 4 }, () => from(LETTERS + DIGITS)).join('');
  return from(LETTERS) + rest + from(DIGITS);
}

/** Who can sign in, and with which password. Nothing else of the company knows a password. */
export class Accounts {
  private readonly accounts = new Map<string, Account>();
  /** Takes as long as a real comparison, so that the time doesn't tell who exists. */
  private readonly nobody = secret('');

  has(employeeId: string): boolean {
    return this.accounts.has(employeeId);
  }

  mustChange(employeeId: string): boolean {
    return this.accounts.get(employeeId)?.mustChange ?? false;
  }

  /** A password of one's own. */
  set(employeeId: string, password: string, { mustChange = false } = {}): void {
    this.accounts.set(employeeId, { password: secret(password), mustChange });
  }

  /** A temporary one beside the old one, which stays good: else anybody could lock out anybody. */
  lend(employeeId: string, life: number): string {
    const password = temporaryPassword();
    const account = this.accounts.get(employeeId) ?? { mustChange: true };
    this.accounts.set(employeeId, { ...account, temporary: { ...secret(password), until: Date.now() + life } });
    return password;
  }

  /** A temporary one in place of the old one: at an administrator's request. */
  replace(employeeId: string): string {
    const password = temporaryPassword();
    this.set(employeeId, password, { mustChange: true });
    return password;
  }

  /** Somebody came in by a lent password, which is for one sign-in only. */
  requireChange(employeeId: string): void {
    const account = this.accounts.get(employeeId);
    if (account) this.accounts.set(employeeId, { password: account.password, mustChange: true });
  }

  async check(employeeId: string | undefined, password: string): Promise<'own' | 'lent' | undefined> {
    const account = this.accounts.get(employeeId ?? '');
    if (await matches(password, account?.password ?? this.nobody)) return account?.password && 'own';
    const lent = account?.temporary;
    return lent && lent.until > Date.now() && (await matches(password, lent)) ? 'lent' : undefined;
  }
}
