import { idOf } from '@core/names/references';
import type { Demo } from './area';
import type { SignedIn } from './auth';
import type { Fields, Lookup } from './records';
import { refuse } from './refusal';
import { guarded } from './routes';
import { seesEmployee, seesSite } from './scope';

interface Owners {
  /** How records and bodies name them. */
  field: 'un_id' | 'employee_id';
  all: Lookup;
  mayChange: (user: SignedIn, id: string) => boolean;
  otherwise: string;
}

/** What an address names is looked for among the records, or is itself one of the owners; a new record says it in the body. */
function ofOwn(demo: Demo, records: readonly Lookup[], { field, all, mayChange, otherwise }: Owners): Demo {
  const api = guarded(demo.api, ({ params, body, user }, { method }) => {
    if (method === 'get') return;
    const named = Object.values(params as Readonly<Record<string, string>>).flatMap((id) =>
      records.map((lookup) => (lookup === all ? id : (lookup.get(id) as Fields | undefined)?.[field])),
    );
    for (const owner of [...named, body[field]].map(idOf)) {
      if (owner && all.get(owner) && !mayChange(user, owner)) throw refuse(403, otherwise, { code: 'forbidden' });
    }
  });
  return { ...demo, api };
}

/**
 * The same demo, in which people change only what belongs to the sites of their cost centres; they go on reading the rest.
 *
 *   export const area: Area = (demo) => {
 *     const { api, company } = inOwnSites(demo, demo.company.rondas);
 */
export const inOwnSites = (demo: Demo, ...records: readonly Lookup[]): Demo =>
  ofOwn(demo, records, {
    field: 'un_id',
    all: demo.company.unidades,
    mayChange: (user, id) => seesSite(user, id, demo.company),
    otherwise: 'Esta sede no es de sus centros de costo: puede verla, no cambiarla.',
  });

/** The same for what belongs to the people of one's cost centres. */
export const ofOwnPeople = (demo: Demo, ...records: readonly Lookup[]): Demo =>
  ofOwn(demo, records, {
    field: 'employee_id',
    all: demo.company.empleados,
    mayChange: (user, id) => seesEmployee(user, id, demo.company),
    otherwise: 'Esta persona no es de sus centros de costo.',
  });
