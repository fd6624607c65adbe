/*
 * Registers three routes that change an employee under the 'employees.update' right: the
 * applications the person may open, a temporary password, and the cost centres seen in the
 * console. Each handler loads the stored record, runs its refusals and only then writes, so a
 * refused request changes nothing. The first two share newPassword, which resets the password and
 * reports whether the account is new, and both leave a note through anotar.
 */
import { AccesosApps, AppEmpleado, APPS_EMPLEADO, Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';
import type { Demo } from '../../core/area';
import { isRecord } from '../../core/records';
import { refuse } from '../../core/refusal';
import { resetPassword } from '../../core/reset-password';
import { seesAll, seesCentre } from '../../core/scope';
import { cuidarIngreso, cuidarUltimo } from './alcance';
import { anotar, empleadoItem } from './empleados';

const write = 'employees.update';

/** Which applications a person uses, what of the company he or she sees there, and the password. */
export function accesosRoutes(demo: Demo): void {
  const { api, accounts, auth, company } = demo;
  const { empleados } = company;

  const needMail = ({ email }: Empleado): void => {
    if (email) return;
    const reason = 'El empleado no tiene un correo al que enviarle la clave temporal.';
    throw refuse(409, reason, { code: 'user_not_linked', meta: { reason } });
  };
  /** Says whether the person had no login before. */
  const newPassword = (empleado: Empleado): boolean => {
    if (!Object.values(empleado.accesos_apps ?? {}).includes(true)) {
      throw refuse(409, 'El empleado no tiene acceso a ninguna aplicación.', { code: 'user_not_linked' });
    }
    needMail(empleado);
    // Asked before resetPassword runs, so that the answer is about the time before the reset.
    const isNew = !accounts.has(empleado._id);
    resetPassword(demo, empleado);
    return isNew;
  };

  api.put('/employees/:id/accesos', write, ({ params, body, user }) => {
    const stored = empleados.need(params.id);
    const asked = isRecord(body['accesos_apps']) ? body['accesos_apps'] : {};
    // Goes by the keys of APPS_EMPLEADO: an app the body leaves out becomes false, an unknown key
    // is dropped, and only a literal true grants, not 1 or 'true'.
    const accesos_apps: AccesosApps = Object.fromEntries(Object.keys(APPS_EMPLEADO).map((app) => [app, asked[app] === true]));
    cuidarIngreso(company, user, stored, { ...stored, accesos_apps });
    cuidarUltimo(company, stored, { ...stored, accesos_apps });
    // True only if some app goes from not true to true. Saving the same accesses again, or taking
    // some away, makes no login.
    const isGiven = Object.entries(accesos_apps).some(([app, has]) => has && stored.accesos_apps?.[app as AppEmpleado] !== true);
    const needsLogin = isGiven && !accounts.has(params.id);
    // An access without a login would open nothing, and nobody would know.
    if (needsLogin) needMail(stored);
    empleados.update(params.id, { accesos_apps });
    auth.endLost(params.id);
    anotar(company, user, params.id, 'Accesos', 'Se cambiaron los accesos a aplicaciones.');
    // newPassword checks accesos_apps, so it gets the record as read after the update. Without
    // needsLogin it isn't called, and user_provisioned is false.
    return { ...empleadoItem(company, params.id), user_provisioned: needsLogin && newPassword(empleados.need(params.id)) };
  });

  api.post('/employees/:id/reset-password', write, ({ params, user }) => {
    cuidarIngreso(company, user, empleados.need(params.id));
    const user_provisioned = newPassword(empleados.need(params.id));
    anotar(company, user, params.id, 'Clave', 'Se puso una clave temporal.');
    return { user_provisioned, default_password: true };
  });

  api.put('/employees/:id/master-scope', write, ({ params, body, user }) => {
    const stored = empleados.need(params.id);
    const centros = Array.isArray(body['master_centros_costo']) ? body['master_centros_costo'] : [];
    // Ids that the catalogue doesn't have are dropped without an error; a body without a list
    // empties the scope.
    const known = centros.map(idOf).filter((id): id is string => !!company.centrosCosto.get(id ?? ''));
    const master_cc_todos = body['master_cc_todos'] === true;
    // Nobody shows others more than he or she sees.
    const had = (stored.master_centros_costo ?? []).map(idOf);
    // What the person already had may stay. With a stored, a and b sent and a user who sees
    // neither, b alone causes the refusal.
    const isMore =
      (master_cc_todos && !stored.master_cc_todos && !seesAll(user)) || known.some((id) => !had.includes(id) && !seesCentre(user, id));
    if (isMore) throw refuse(403, 'No puede dar centros de costo que usted no ve.', { code: 'forbidden' });
    empleados.update(params.id, { master_centros_costo: known, master_cc_todos });
    return empleadoItem(company, params.id);
  });
}
