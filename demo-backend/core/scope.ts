import type { Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';
import { ALL_POWERFUL_ROLES } from '@core/session/session';
import type { Company } from '../company/company';
import type { SignedIn } from './auth';

export function seesAll({ employee, role }: SignedIn): boolean {
  return ALL_POWERFUL_ROLES.includes(role) || !!employee.master_cc_todos;
}

/** Whether someone sees what belongs to a cost centre: all of them, or those that were assigned to the person. */
export function seesCentre(user: SignedIn, centre: unknown): boolean {
  if (seesAll(user)) return true;
  const id = idOf(centre);
  return !!id && !!user.employee.master_centros_costo?.some((assigned) => idOf(assigned) === id);
}

/** Whether someone finds what hangs under an employee: the records of one's own are always there. */
export function seesEmployee(user: SignedIn, employee: unknown, { empleados }: Company): boolean {
  const id = idOf(employee) ?? '';
  return id === user.employee._id || seesPerson(user, empleados.get(id));
}

/** Of the people of one's cost centres. Who takes people on also sees those who have none yet: the first contract is still to come. */
export function seesPerson(user: SignedIn, person: Empleado | undefined): boolean {
  const isNew = !!person && !person.centro_costo_ciudad && user.permissions.includes('employees.create');
  return isNew || seesCentre(user, person?.centro_costo_ciudad);
}

/** The same for a record that knows its cost centre by the label alone, as sites do. */
export function seesCentreCalled(user: SignedIn, label: string | null | undefined, { centrosCosto }: Company): boolean {
  return seesCentre(user, centrosCosto.find((centre) => centre.label === label)?._id);
}

/** Whether a site belongs to one's cost centres. Everybody reads all of them; what changes there is up to these people. */
export function seesSite(user: SignedIn, site: unknown, company: Company): boolean {
  return seesAll(user) || seesCentreCalled(user, company.unidades.get(idOf(site) ?? '')?.ciudad_centro_trabajo, company);
}
