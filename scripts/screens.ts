import { execFileSync } from 'node:child_process';
import { DemoBackend, SUPERADMIN } from './demo-backend';
import type { Screen } from './route-table';

/** Who may open a screen, by the guard on the way to it. Without a guard nobody has to sign in. */
const VISITORS: Record<string, string> = { authGuard: SUPERADMIN, forcePasswordGuard: '1107093412' };

/** Every screen of the route table. */
export function readScreens(): Screen[] {
  // Read once: the runner's workers inherit it.
  process.env['SCREENS'] ??= execFileSync(process.execPath, ['--import', 'tsx', 'scripts/route-table.ts'], { encoding: 'utf8' });
  return JSON.parse(process.env['SCREENS']) as Screen[];
}

/** Document number of somebody who may open it; null: nobody is signed in there. */
export function visitorOf({ guards }: Screen): string | null {
  return guards.map((guard) => VISITORS[guard]).find(Boolean) ?? null;
}

/**
 * The address of a screen, with the examples of its route's data for its parameters: either a value or the list whose
 * first record is opened; what isn't part of the path comes behind the question mark:
 *
 *   { path: ':id', data: { example: { id: '/employees' } }, loadComponent: … }
 */
export async function addressOf({ path, example }: Screen, backend: DemoBackend): Promise<string> {
  let address = path;
  const query = new URLSearchParams();
  for (const [name, from] of Object.entries(example)) {
    const value = from.startsWith('/') ? await backend.firstOf(from) : from;
    if (path.includes(`:${name}`)) address = address.replace(`:${name}`, encodeURIComponent(value));
    else query.set(name, value);
  }
  if (address.includes(':')) throw new Error(`Parameters without an example in the data of the route: ${address}`);
  return query.size ? `${address}?${query}` : address;
}
