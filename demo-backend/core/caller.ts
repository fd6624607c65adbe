/*
 * Sends HTTP requests to a running backend as one employee and hands back status, parsed body and
 * headers. `callerFor` finds or makes the employee, opens a session through `auth` and gives its
 * access token to a `Caller`, whose verb methods all go through `send`. A refusal such as a 403
 * comes back as an ordinary answer, so a test can check it.
 */
import type { Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';
import { newId } from './collection';
import type { RunningDemo } from './demo';

export interface Answer {
  status: number;
  /** The parsed JSON. */
  body: any; // eslint-disable-line @typescript-eslint/no-explicit-any -- what a test reads has no type
  headers: Headers;
}

/** Calls the backend as one person, for tests and scripts: `(await callerFor(demo)).get('/cargos?limit=5')`. */
export class Caller {
  constructor(
    private readonly url: string,
    readonly token?: string,
  ) {}

  get(path: string): Promise<Answer> {
    return this.send('GET', path);
  }

  post(path: string, body: unknown = {}): Promise<Answer> {
    return this.send('POST', path, body);
  }

  put(path: string, body: unknown): Promise<Answer> {
    return this.send('PUT', path, body);
  }

  delete(path: string): Promise<Answer> {
    return this.send('DELETE', path);
  }

  async send(method: string, path: string, body?: unknown): Promise<Answer> {
    // Paths under `/demo/` hang directly on the server; `/cargos` becomes `/api/v1/cargos`.
    const response = await fetch(path.startsWith('/demo/') ? this.url + path : `${this.url}/api/v1${path}`, {
      method,
      headers: {
        ...(body === undefined ? {} : { 'content-type': 'application/json' }),
        ...(this.token ? { authorization: `Bearer ${this.token}` } : {}),
      },
      ...(body === undefined ? {} : { body: JSON.stringify(body) }),
    });
    const isJson = response.headers.get('content-type')?.includes('json');
    const parsed: unknown = isJson ? await response.json() : await response.text();
    return { status: response.status, body: parsed, headers: response.headers };
  }
}

/** Signed in as the first person that fits, by default as a superadmin; with permissions, as someone who has just these. */
export function callerFor({ url, world }: RunningDemo, who: ((employee: Empleado) => boolean) | readonly string[] = () => true): Caller {
  const { auth, company } = world;
  const superadmin = ({ role_id }: Empleado): boolean => company.roles.get(idOf(role_id) ?? '')?.slug === 'superadmin';
  // `who.length` counts declared parameters: the default `() => true` has none, so it means the
  // superadmin, as a permission list does.
  const employee = company.empleados.find((one) => (typeof who === 'function' && who.length ? who(one) : superadmin(one)));
  if (!employee) throw new Error('The company has nobody like that');
  if (typeof who === 'function') return new Caller(url, auth.open(employee._id).accessToken);
  // The copied role keeps its `scope`, which `refusalOf` checks, while the other slug makes
  // `allows` look at the listed permissions.
  const role = company.roles.put({
    ...company.roles.need(idOf(employee.role_id) ?? ''),
    _id: newId(),
    slug: 'de-prueba',
    permissions: [...who],
  });
  // Role and employee stay in the company's records after the call.
  const limited = company.empleados.put({ ...employee, _id: newId(), role_id: role._id });
  return new Caller(url, auth.open(limited._id).accessToken);
}
