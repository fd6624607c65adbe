import type { Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';
import { ALL_POWERFUL_ROLES } from '@core/session/session';
import type { FastifyRequest } from 'fastify';
import { randomBytes } from 'node:crypto';
import type { Company } from '../company/company';
import { Refusal, refuse } from './refusal';
import type { Permission, Who } from './routes';
import { Claims, readToken, sign } from './tokens';

/** Who asks, as his or her records say at this moment. */
export interface SignedIn {
  employee: Empleado;
  /** Slug of the role. */
  role: string;
  permissions: readonly string[];
  sessionId: string;
}

export interface Tokens {
  accessToken: string;
  refreshToken: string;
}

interface Session {
  employeeId: string;
  /** Number of its latest refresh token. */
  turn: number;
  /** When the one before it was exchanged. */
  renewedAt: number;
  ended: boolean;
}

export interface AuthSettings {
  /** Signs the tokens; the same key after a restart keeps the sessions. */
  key: string;
  tokenSeconds: number;
  refreshSeconds: number;
}

/** So long an exchanged refresh token is taken again: its answer may never have reached the browser. */
const SECOND_CHANCE_MS = 60_000;

const id = (): string => randomBytes(9).toString('base64url');
const seconds = (): number => Math.floor(Date.now() / 1000);

/** Sessions and permissions. Signing in itself is the area `sesion`. */
export class Auth {
  private readonly sessions = new Map<string, Session>();
  /** When all sessions of a person were ended: it counts also for those that this process hasn't met yet. */
  private readonly allEnded = new Map<string, number>();
  private readonly openers: ((sessionId: string, employeeId: string) => void)[] = [];
  private readonly enders: ((sessionId: string) => void)[] = [];

  constructor(
    private readonly company: Company,
    readonly settings: AuthSettings,
  ) {}

  /** The person behind a request, if its token is good. */
  who(request: FastifyRequest): SignedIn | undefined {
    return this.holder(/^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1]);
  }

  /** The person behind an access token, if it is good. */
  holder(token: unknown): SignedIn | undefined {
    const claims = this.read(token, 'access');
    if (!claims || claims.exp <= seconds() || this.sessionOf(claims).ended) return undefined;
    return this.signedIn(claims.sub, claims.sid);
  }

  unknown(request: FastifyRequest): Refusal {
    return request.headers.authorization
      ? refuse(401, 'La sesión expiró. Inicie sesión de nuevo.', { code: 'token_expired' })
      : refuse(401, 'Inicie sesión para continuar.', { code: 'unauthorized' });
  }

  allows(user: SignedIn, who: Who): boolean {
    if (who === 'anyone' || who === 'signed in' || ALL_POWERFUL_ROLES.includes(user.role)) return true;
    return (typeof who === 'string' ? [who] : who).some((permission: Permission) => user.permissions.includes(permission));
  }

  /** Opens a session for a person. */
  open(employeeId: string): Tokens {
    const sid = id();
    for (const tell of this.openers) tell(sid, employeeId);
    return this.issue(sid, { employeeId, turn: 0, renewedAt: 0, ended: false });
  }

  /** New tokens for a refresh token, which is spent by that, though not at once. */
  refresh(token: unknown): { tokens: Tokens; user: SignedIn } {
    const claims = this.read(token, 'refresh');
    if (!claims || claims.exp <= seconds()) throw refuse(401, 'La sesión expiró.', { code: 'invalid_refresh_token' });
    const session = this.sessionOf(claims);
    const user = session.ended ? undefined : this.signedIn(claims.sub, claims.sid);
    if (!user) throw refuse(401, 'La sesión terminó.', { code: 'session_ended' });
    const again = claims.turn === session.turn - 1 && Date.now() - session.renewedAt < SECOND_CHANCE_MS;
    if (claims.turn < session.turn && !again) throw refuse(401, 'La sesión ya se renovó.', { code: 'refresh_superseded' });
    const renewedAt = again ? session.renewedAt : Date.now();
    return { tokens: this.issue(claims.sid, { ...session, turn: claims.turn, renewedAt }), user };
  }

  /** Ends a session and what hangs on it. */
  end(sessionId: string): void {
    const session = this.sessions.get(sessionId);
    this.sessions.set(sessionId, { employeeId: '', turn: 0, renewedAt: 0, ...session, ended: true });
    for (const tell of this.enders) tell(sessionId);
  }

  /** Ends every session of a person. */
  endAll(employeeId: string): void {
    this.allEnded.set(employeeId, seconds());
    for (const [sid, session] of this.sessions) if (session.employeeId === employeeId) this.end(sid);
  }

  /** Whoever may not use the console any more: what was open doesn't live again on the day on which he may. */
  endLost(employeeId: string): void {
    const employee = this.company.empleados.get(employeeId);
    if (!employee || this.refusalOf(employee)) this.endAll(employeeId);
  }

  onOpen(tell: (sessionId: string, employeeId: string) => void): void {
    this.openers.push(tell);
  }

  onEnd(tell: (sessionId: string) => void): void {
    this.enders.push(tell);
  }

  read(token: unknown, use: Claims['use']): Claims | undefined {
    const claims = readToken(token, this.settings.key);
    return claims?.use === use ? claims : undefined;
  }

  signedIn(employeeId: string, sessionId: string): SignedIn | undefined {
    const employee = this.company.empleados.get(employeeId);
    if (!employee || this.refusalOf(employee)) return undefined;
    const role = this.company.roles.get(idOf(employee.role_id) ?? '');
    return { employee, role: role?.slug ?? '', permissions: role?.permissions ?? [], sessionId };
  }

  /** Why a person may not use this console, if so. */
  refusalOf({ estado, accesos_apps, role_id }: Empleado): Refusal | undefined {
    if (!accesos_apps?.master) return refuse(403, 'No tiene acceso a esta consola.', { code: 'acceso_app_denegado' });
    const scope = this.company.roles.get(idOf(role_id) ?? '')?.scope;
    const may = estado === 'activo' && (scope === 'master' || scope === 'all');
    return may ? undefined : refuse(403, 'Su cuenta no tiene acceso a esta consola.', { code: 'scope_forbidden' });
  }

  /** Signed by us and alive, yet unknown: a session that is older than this process goes on. */
  private sessionOf({ sid, sub, iat }: Claims): Session {
    const known = this.sessions.get(sid);
    if (known) return known;
    const session = { employeeId: sub, turn: 0, renewedAt: 0, ended: iat <= (this.allEnded.get(sub) ?? 0) };
    this.sessions.set(sid, session);
    return session;
  }

  private issue(sid: string, session: Session): Tokens {
    const turn = session.turn + 1;
    this.sessions.set(sid, { ...session, turn });
    const token = (use: Claims['use'], life: number): string =>
      sign({ use, sub: session.employeeId, sid, turn, jti: id(), iat: seconds(), exp: seconds() + life }, this.settings.key);
    return { accessToken: token('access', this.settings.tokenSeconds), refreshToken: token('refresh', this.settings.refreshSeconds) };
  }
}
