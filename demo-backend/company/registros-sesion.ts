import { APPS_EMPLEADO, AppEmpleado } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import type { RegistroSesion } from '@pages/registros-sesion/registro-sesion';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { nombrePropio } from './names';

export const TIPOS_REGISTRO: Readonly<Record<string, string>> = {
  sesion: 'Sesión',
  validacion_certificado: 'Validación de certificado',
  encuesta: 'Encuesta respondida',
};

/** Three months of sign-ins, with some outsiders who looked up a certificate or answered a survey. */
export function seedRegistrosSesion({ now, cargos, empleados, roles }: Around): RegistroSesion[] {
  const chance = new Chance('registros-sesion');
  const people = empleados.filter(({ accesos_apps, estado }) => estado === 'activo' && !!accesos_apps);
  const refOf = (ref: unknown): string => (typeof ref === 'string' ? ref : '');
  return Array.from({ length: 1400 }, (_, index): RegistroSesion => {
    const hours = 0.3 + index * 1.5 + chance.next();
    const inicio_at = hoursFrom(now, -hours);
    const ip = hours > 24 * 75 ? null : `::ffff:190.${chance.whole(20, 99)}.${chance.whole(1, 254)}.${chance.whole(1, 254)}`;
    const _id = chance.id();
    if (chance.percent(9)) {
      const tipo = chance.percent(70) ? 'validacion_certificado' : 'encuesta';
      const certificado = tipo === 'validacion_certificado';
      return {
        ...{ _id, tipo, tipo_label: TIPOS_REGISTRO[tipo], inicio_at, ip },
        ...{ app: 'publica', app_label: 'Página pública' },
        referencia: certificado ? `ZC-${chance.whole(100_000, 999_999)}` : null,
        detalle: certificado ? 'Certificación laboral' : 'Encuesta de satisfacción',
      };
    }
    const person = chance.pick(people);
    const apps = (Object.keys(APPS_EMPLEADO) as AppEmpleado[]).filter((app) => person.accesos_apps?.[app]);
    const app = apps.length ? chance.pick(apps) : 'portal_empleados';
    const seconds = chance.percent(20) ? chance.whole(20, 59) : chance.whole(60, Math.min(9 * 3600, hours * 3000));
    const open = chance.percent(22);
    return {
      ...{ _id, tipo: 'sesion', tipo_label: TIPOS_REGISTRO['sesion'], app, app_label: APPS_EMPLEADO[app], inicio_at, ip },
      fin_at: open ? null : hoursFrom(now, -hours + seconds / 3600),
      duracion_seg: open ? null : seconds,
      persona: nombrePropio(person),
      documento: person.cedula,
      cargo: capitalizePersonName(cargos.get(refOf(person.cargo_id))?.nombre ?? person.cargo_texto),
      rol: roles.get(refOf(person.role_id))?.name,
    };
  });
}
