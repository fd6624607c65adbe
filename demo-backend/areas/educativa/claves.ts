import { scrypt, timingSafeEqual } from 'node:crypto';
import { newCode } from '../../company/codigos';
import { Attempts } from '../../core/attempts';
import type { Collection } from '../../core/collection';
import { refuse } from '../../core/refusal';

/** The code is its salt: no two reports share one. */
function digest(codigo: string, clave: string): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    scrypt(clave, codigo, 32, { N: 4096 }, (error, hash) => {
      if (error) reject(error);
      else resolve(hash);
    });
  });
}

/** The keys with which people follow their reports. They stand in no report: only what they come to is kept. */
export class Claves {
  /** Also for codes that don't exist, so that nobody learns which do. */
  private readonly wrong = new Attempts(10, 15);

  constructor(private readonly stored: Collection<{ _id: string; hash: string }>) {}

  async give(codigo: string): Promise<string> {
    const clave = newCode(6);
    this.stored.put({ _id: codigo, hash: (await digest(codigo, clave)).toString('base64') });
    return clave;
  }

  async check(codigo: string, clave: string): Promise<boolean> {
    if (!this.wrong.take(codigo)) {
      throw refuse(429, 'Hubo demasiados intentos con este código. Espera unos minutos e intenta de nuevo.', { code: 'too_many_attempts' });
    }
    const hash = this.stored.get(codigo)?.hash ?? '';
    const expected = Buffer.from(hash, 'base64');
    const typed = await digest(codigo, clave);
    const right = expected.length === typed.length && timingSafeEqual(expected, typed);
    if (right) this.wrong.forget(codigo);
    return right;
  }
}
