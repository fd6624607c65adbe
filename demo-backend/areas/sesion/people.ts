import type { Demo } from '../../core/area';

/** Of everybody in this list; each asks for a one-time code besides. */
export const DEMO_PASSWORD = 'Demo2026';

/** Who can sign in from the start. */
export const PEOPLE: readonly { cedula: string; who: string }[] = [{ cedula: '1144038217', who: 'superadmin: everything' }];

export function seedAccounts({ accounts, company }: Demo): void {
  for (const { cedula } of PEOPLE) {
    const person = company.empleados.find((one) => one.cedula === cedula);
    if (person) accounts.set(person._id, DEMO_PASSWORD);
  }
}
