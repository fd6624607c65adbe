import { idOf } from '@core/names/references';
import type { Company } from '../company/company';
import type { SignedIn } from './auth';
import { ALL_POWERFUL_ROLES } from '@core/session/session';

/** Whether someone sees what belongs to a cost centre: all of them, or those that were assigned to the person. */
export function seesCentre({ employee, role }: SignedIn, centre: unknown): boolean {
  if (ALL_POWERFUL_ROLES.includes(role) || employee.master_cc_todos) return true;
  const id = idOf(centre);
  return !!id && !!employee.master_centros_costo?.some((assigned) => idOf(assigned) === id);
}

/** The same for a record that knows its cost centre by the label alone. */
export function seesCentreCalled(user: SignedIn, label: string | null | undefined, { centrosCosto }: Company): boolean {
  return seesCentre(user, centrosCosto.find((centre) => centre.label === label)?._id);
}
