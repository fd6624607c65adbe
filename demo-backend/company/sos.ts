/*
 * Builds the demo's emergency alerts, each one whole in the callback handed to `daily`. The
 * callback draws a site, a guard and one of the stories, then sets every date in minutes from the
 * moment the alert was raised. One flag outside the callback ties the calls together: the first
 * alert built stays open, and later ones are either closed by an operator or cancelled by their
 * sender. Which of the three it is decides what fields the record carries.
 */
import type { AlertaSos, SosMensaje } from '@pages/sos/alerta-sos';
import type { Collection } from '../core/collection';
import type { Around } from './company';
import { hoursFrom } from './days';
import { daily } from './diary';

export interface Sos {
  alertas: Collection<AlertaSos>;
}

/**
 * In hours, because `hoursFrom` is given hours here: 90 of these make 1.5.
 */
const MINUTE = 1 / 60;

/** What was said, how it was taken in charge, and how it ended. */
const HISTORIAS = {
  asalto_robo: [
    'Intentan forzar la puerta del parqueadero',
    'Se avisó al cuadrante y salió el supervisor de zona.',
    'La patrulla llegó en seis minutos; dos personas huyeron. Sin pérdidas.',
  ],
  medica: [
    'Un residente se desmayó en la portería',
    'Se pidió ambulancia y se orientó al guarda por teléfono.',
    'La ambulancia lo trasladó consciente a la clínica.',
  ],
  seguridad: [
    'Hay una pelea frente a la entrada',
    'Se habló con el guarda; cierra el acceso y espera apoyo.',
    'Los involucrados se retiraron. El puesto sigue normal.',
  ],
  otra: [
    'Huele a gas en el sótano',
    'Se ordenó evacuar el sótano y se llamó a bomberos.',
    'Era una llave mal cerrada. Bomberos autorizó el reingreso.',
  ],
} as const;

/** All are over but the youngest, which a supervisor has in hands: an open one would lie over every screen. */
export function seedSos(around: Around): Sos {
  const { now, empleados, cargos, company, fotos } = around;
  const operators = (): string[] =>
    empleados.filter(({ cedula }) => ['94512873', '66921045', '1144038217'].includes(cedula)).map(({ _id }) => _id);
  const supervisor = (): string | undefined => {
    const cargo = cargos.find(({ nombre }) => nombre === 'SUPERVISOR')?._id;
    return empleados.find(({ cargo_id, estado }) => estado === 'activo' && cargo_id === cargo)?._id;
  };
  // Shared by all calls of the callback and lowered in the first, so just one alert stays open.
  // This counts on the newest being built first.
  let youngest = true;

  return {
    alertas: daily(around, 'alertas', 2, (hoursAgo, { chance, site, guard, near }) => {
      const unidad = site();
      const domus = chance.percent(25);
      const tipo_emergencia = chance.pick(Object.keys(HISTORIAS) as (keyof typeof HISTORIAS)[]);
      const [said, attended, ended] = HISTORIAS[tipo_emergencia];
      // Minutes run forward from the alert: for one raised 5 hours ago, at(2) is -5 + 2/60, about
      // 4.97 hours before now.
      const at = (minutes: number): string => hoursFrom(now, -hoursAgo + minutes * MINUTE);
      const sender = guard();
      const gps = near(unidad);
      const open = youngest;
      youngest = false;
      // Tied to `open`, as a cancelled alert gets a closing date and an open one must have none.
      const cancelled = !open && chance.percent(15);
      const operator = open ? supervisor() : chance.pick(operators());
      const mensajes: SosMensaje[] = [
        { _id: chance.id(), tipo: 'texto', texto: said, fecha: at(1), from_employee_id: sender, from_rol: 'emisor' },
        { _id: chance.id(), tipo: 'texto', texto: 'Recibido, ya va apoyo.', fecha: at(2), from_employee_id: operator, from_rol: 'central' },
      ];
      // An alert from 'domus' names a client company in place of the site, though its position
      // still comes from the site drawn above. A cancelled one has no messages and nobody who
      // attended it.
      return {
        fecha: at(0),
        created_at: at(0),
        canal_origen: domus ? 'domus' : 'velaris',
        tipo_emergencia,
        origen_employee_id: sender,
        ...(domus ? { company_id: chance.pick(company.empresasDomus.all())._id } : { un_id: unidad._id }),
        gps: gps && { ...gps, ts: at(4) },
        gps_historico: gps
          ? [
              { ...gps, lat: gps.lat + 0.0006, ts: at(0) },
              { ...gps, ts: at(4) },
            ]
          : [],
        fotos: chance.percent(20) ? [chance.pick(fotos.novedad)] : [],
        ...(cancelled
          ? {
              mensajes: [],
              closed_by_self: true,
              cerrada_por_employee_id: sender,
              fecha_cierre: at(2),
              notas: 'Cancelada desde la aplicación.',
            }
          : { mensajes, atendida_por_employee_id: operator, fecha_atencion: at(3), notas_atencion: attended }),
        ...(open || cancelled ? {} : { cerrada_por_employee_id: operator, fecha_cierre: at(chance.whole(12, 90)), notas: ended }),
        estado: open ? 'atendiendo' : 'cerrada',
      };
    }),
  };
}
