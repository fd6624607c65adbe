import type { AuthState, PreAuthChallenge, SessionTokens } from '@core/session/session';
import type { ChildProcess } from 'node:child_process';
import { setTimeout as pause } from 'node:timers/promises';
import { DEMO_PASSWORD } from '../demo-backend/company/people';
import type { Control } from '../demo-backend/core/control';
import type { Sent } from '../demo-backend/core/outbox';
import { freePort } from './ports';
import { startNode, stop, TYPESCRIPT_PROGRAM } from './processes';

/** Where the console keeps its session in the browser. */
export const SESSION_KEY = 'mv_auth_state_v1';

/** Document number of who may do everything. */
export const SUPERADMIN = '1144038217';

type Records = { _id: string }[];

interface Options {
  port?: number;
  env?: Record<string, string>;
}

/** A demo backend of one's own, for tests and tools: they start it, ask it, disturb it and end it. It serves the built console too. */
export class DemoBackend implements AsyncDisposable {
  private process: ChildProcess | undefined;

  private constructor(
    readonly url: string,
    private readonly env: Record<string, string> = {},
  ) {}

  /** One that runs already, also behind the console's own address. */
  static at(url: string): DemoBackend {
    return new DemoBackend(url);
  }

  static async start({ port: wished, env }: Options = {}): Promise<DemoBackend> {
    // Anywhere, so that runs side by side keep out of each other's way.
    const port = await freePort(wished ?? 20_000 + Math.floor(Math.random() * 10_000));
    const files = await freePort(port + 1);
    const backend = new DemoBackend(`http://127.0.0.1:${port}`, { DEMO_PORT: String(port), DEMO_FILES_PORT: String(files), ...env });
    await backend.start();
    return backend;
  }

  async start(): Promise<void> {
    const child = startNode([...TYPESCRIPT_PROGRAM, 'demo-backend/main.ts'], this.env);
    this.process = child;
    let output = '';
    for (const stream of [child.stdout, child.stderr]) stream?.setEncoding('utf8').on('data', (text: string) => (output += text));
    const patience = Date.now() + 150_000;
    while (!(await this.answers())) {
      if (child.exitCode !== null) throw new Error(`The demo backend ended:\n${output}`);
      if (Date.now() > patience) {
        await this.stop();
        throw new Error(`The demo backend doesn't answer:\n${output}`);
      }
      await pause(50);
    }
  }

  async stop(): Promise<void> {
    if (this.process) await stop(this.process);
  }

  [Symbol.asyncDispose](): Promise<void> {
    return this.stop();
  }

  /** Signs in as the sign-in page does; answers the session as the console keeps it. */
  async signIn(cedula = SUPERADMIN, password = DEMO_PASSWORD): Promise<AuthState> {
    const { pre_auth_token, channels } = await this.ask<PreAuthChallenge>('POST', '/api/v1/auth/login', {
      cedula,
      password,
      app: 'master',
    });
    await this.ask('POST', '/api/v1/auth/2fa/request', { pre_auth_token, channel: channels?.[0]?.value });
    const code = await this.lastCode();
    const session = await this.ask<SessionTokens>('POST', '/api/v1/auth/2fa/verify', { pre_auth_token, code });
    return {
      accessToken: session.accessToken ?? null,
      refreshToken: session.refreshToken ?? null,
      user: session.user ?? null,
      permissions: session.permissions ?? [],
    };
  }

  /** Mails and messages that were sent, the newest last. */
  async outbox(): Promise<Sent[]> {
    return (await this.ask<{ items: Sent[] }>('GET', '/demo/outbox')).items;
  }

  async lastCode(): Promise<string> {
    return (await this.outbox()).findLast(({ code }) => code)?.code ?? '';
  }

  /** Requests to a path (`/employees`, `/employees/*`) end otherwise, until `mend`. */
  disturb(how: Parameters<Control['disturb']>[0]): Promise<unknown> {
    return this.ask('POST', '/demo/answers', how);
  }

  mend(): Promise<unknown> {
    return this.ask('DELETE', '/demo/answers');
  }

  emit(event: string, data?: unknown): Promise<unknown> {
    return this.ask('POST', '/demo/events', { event, data });
  }

  /** What people outside the console do: a guard presses SOS, a contact writes. */
  act(name: string, data: object = {}): Promise<unknown> {
    return this.ask('POST', `/demo/actions/${name}`, data);
  }

  /** Id of the first record of a list, such as `/employees`. */
  async firstOf(list: string): Promise<string> {
    const { accessToken } = await this.signIn();
    const answer = await this.ask<Records | { items: Records }>('GET', `/api/v1${list}`, undefined, accessToken);
    const [first] = Array.isArray(answer) ? answer : answer.items;
    if (!first) throw new Error(`No records: ${list}`);
    return first._id;
  }

  /** The company as it was at the start. */
  reset(): Promise<unknown> {
    return this.ask('POST', '/demo/reset', {});
  }

  private async ask<Answer>(method: string, path: string, body?: object, token?: string | null): Promise<Answer> {
    const answer = await fetch(this.url + path, {
      method,
      signal: AbortSignal.timeout(30_000),
      headers: { ...(body && { 'Content-Type': 'application/json' }), ...(token && { Authorization: `Bearer ${token}` }) },
      body: body && JSON.stringify(body),
    });
    if (!answer.ok) throw new Error(`${method} ${path}: ${answer.status} ${await answer.text()}`);
    return (await answer.json()) as Answer;
  }

  private async answers(): Promise<boolean> {
    try {
      await fetch(this.url, { signal: AbortSignal.timeout(2000) });
      return true;
    } catch {
      return false;
    }
  }
}
