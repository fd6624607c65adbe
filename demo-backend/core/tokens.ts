import { createHmac, timingSafeEqual } from 'node:crypto';

/** What a token of ours says. `exp` counts in seconds, as everywhere. */
export interface Claims {
  use: 'access' | 'refresh';
  /** The employee. */
  sub: string;
  /** The session. */
  sid: string;
  /** How often the session was renewed. */
  turn: number;
  /** Tells two tokens of the same second apart. */
  jti: string;
  iat: number;
  exp: number;
}

const part = (value: object): string => Buffer.from(JSON.stringify(value)).toString('base64url');
const HEADER = part({ alg: 'HS256', typ: 'JWT' });
const signatureOf = (text: string, key: string): Buffer => createHmac('sha256', key).update(text).digest();

export function sign(claims: Claims, key: string): string {
  const text = `${HEADER}.${part(claims)}`;
  return `${text}.${signatureOf(text, key).toString('base64url')}`;
}

/** What a token says, alive or not; nothing when it isn't one of ours. */
export function readToken(token: unknown, key: string): Claims | undefined {
  const [header, payload, signature] = typeof token === 'string' ? token.split('.') : [];
  if (header !== HEADER || !payload || !signature) return undefined;
  const given = Buffer.from(signature, 'base64url');
  const right = signatureOf(`${header}.${payload}`, key);
  if (given.length !== right.length || !timingSafeEqual(given, right)) return undefined;
  return JSON.parse(Buffer.from(payload, 'base64url').toString()) as Claims;
}
