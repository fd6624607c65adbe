/*
 * Makes the rows of the session log, which mixes sign-ins, certificate look-ups and answered
 * surveys in one shape. The seed walks back in time from now, and each step yields either a
 * look-up by an outsider or a session of an active employee. Survey rows are not seeded here:
 * registroDeEncuesta derives one from an answer and keeps its id and date.
 */
import { APPS_EMPLEADO, AppEmpleado } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import type { RespuestaEncuesta } from '@pages/encuestas/respuesta-encuesta';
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

/** Who answered a survey, as the log tells it. */
export const registroDeEncuesta = ({ _id, fecha }: RespuestaEncuesta): RegistroSesion => ({
  _id,
  tipo: 'encuesta',
  tipo_label: TIPOS_REGISTRO['encuesta'],
  inicio_at: fecha,
  ip: null,
  app: 'publica',
  app_label: 'Página pública',
  referencia: null,
  detalle: 'Encuesta de satisfacción',
});

/** Three months of sign-ins, with some outsiders who looked up a certificate. */
export function seedRegistrosSesion({ now, cargos, empleados, roles }: Around): RegistroSesion[] {
  const chance = new Chance('registros-sesion');
  const people = empleados.filter(({ accesos_apps, estado }) => estado === 'activo' && !!accesos_apps);
  // A reference that isn't a plain string becomes '', and the position then falls back on the text
  // kept with the person.
  const refOf = (ref: unknown): string => (typeof ref === 'string' ? ref : '');
  return Array.from({ length: 1400 }, (_, index): RegistroSesion => {
    // Steps of 1.5 hours with a jitter below one keep the rows ordered from newest to oldest; the
    // last index, 1399, lies some 87 days back.
    const hours = 0.3 + index * 1.5 + chance.next();
    const inicio_at = hoursFrom(now, -hours);
    // Rows older than 75 days, or 1800 hours, carry no address. That is from index 1200 on, where
    // 0.3 + 1800 passes the limit.
    const ip = hours > 24 * 75 ? null : `::ffff:190.${chance.whole(20, 99)}.${chance.whole(1, 254)}.${chance.whole(1, 254)}`;
    const _id = chance.id();
    if (chance.percent(6)) {
      return {
        _id,
        tipo: 'validacion_certificado',
        tipo_label: TIPOS_REGISTRO['validacion_certificado'],
        inicio_at,
        ip,
        app: 'publica',
        app_label: 'Página pública',
        referencia: `ZC-${chance.whole(100_000, 999_999)}`,
        detalle: 'Certificación laboral',
      };
    }
    const person = chance.pick(people);
    const apps = (Object.keys(APPS_EMPLEADO) as AppEmpleado[]).filter((app) => person.accesos_apps?.[app]);
    const app = apps.length ? chance.pick(apps) : 'portal_empleados';
    // The cap of hours * 3000 seconds is five sixths of the time since the start, so no session
    // ends in the future: one begun 2 hours ago lasts at most 6000 seconds. From 10.8 hours on,
    // the cap of nine hours applies.
    const seconds = chance.percent(20) ? chance.whole(20, 59) : chance.whole(60, Math.min(9 * 3600, hours * 3000));
    // An open session has neither end nor duration, so both fields below depend on this one draw.
    const open = chance.percent(22);
    return {
      _id,
      tipo: 'sesion',
      tipo_label: TIPOS_REGISTRO['sesion'],
      app,
      app_label: APPS_EMPLEADO[app],
      inicio_at,
      ip,
      fin_at: open ? null : hoursFrom(now, -hours + seconds / 3600),
      duracion_seg: open ? null : seconds,
      persona: nombrePropio(person),
      documento: person.cedula,
      cargo: capitalizePersonName(cargos.get(refOf(person.cargo_id))?.nombre ?? person.cargo_texto),
      rol: roles.get(refOf(person.role_id))?.name,
    };
  });
}
