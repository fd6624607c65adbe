import type { Empleado } from '@company/empleado';
import { ubicacionDe, UnidadNegocio } from '@company/unidad-negocio';
import { idOf } from '@core/names/references';
import { PERFILES_POR_DEFECTO, PerfilRastreo } from '@pages/configuracion/perfil-rastreo';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';

interface Lugar {
  lat: number;
  lng: number;
}

/** Somebody whose phone reports, and where their day takes them. */
export interface Rastreado {
  /** The employee's. */
  _id: string;
  role: string;
  /** Sites that they go round, or the one where they stand. */
  sitios: { _id: string; lugar: Lugar }[];
  /** Seconds between two reports. */
  cada: number;
  /** Shifts their day against the others'. */
  fase: number;
  battery: number;
  /** What a phone really said last, in place of the day's plan. */
  dicho?: Record<string, unknown>;
  /** Reports nothing any more since. */
  callado?: string;
}

export interface AlertaRastreo {
  _id: string;
  estado: 'abierta' | 'atendida' | 'resuelta';
  tipo: 'desconexion' | 'gps_simulado';
  employee_id: string;
  un_id?: string;
  minutos_sin_reportar?: number;
  ultima_lat?: number;
  ultima_lng?: number;
  ultima_bateria?: number;
  detectada_at: string;
  nota?: string;
}

/** Positions of the people in the field. */
export interface Tracking {
  rastreados: Collection<Rastreado>;
  alertasRastreo: Collection<AlertaRastreo>;
  perfilesRastreo: Collection<PerfilRastreo & { _id: string }>;
}

const HOUR_MS = 3_600_000;
/** A round from site to site takes a supervisor so long. */
const VUELTA_MS = 4 * HOUR_MS;
/** Of the time for each site, so much is spent in it. */
const ADENTRO = 0.55;

/** How far somebody is on the round at a moment: at or after which site, and the share of its time that has passed. */
function paso({ sitios, fase }: Rastreado, time: number): { index: number; share: number } {
  const position = ((((time / VUELTA_MS + fase) % 1) + 1) % 1) * sitios.length;
  return { index: Math.floor(position) % sitios.length, share: position % 1 };
}

/** Where a phone is at a moment of any day: the same answer for the live map and for a route. */
export function lugarEn(persona: Rastreado, time: number): Lugar {
  const { sitios, role, fase } = persona;
  const { index, share } = paso(persona, time);
  const here = sitios[index]?.lugar ?? { lat: 3.45, lng: -76.53 };
  if (role === 'Supervisor' && share > ADENTRO) {
    const next = sitios[(index + 1) % sitios.length]?.lugar ?? here;
    const way = (share - ADENTRO) / (1 - ADENTRO);
    return { lat: here.lat + (next.lat - here.lat) * way, lng: here.lng + (next.lng - here.lng) * way + Math.sin(way * Math.PI) / 400 };
  }
  // Whoever stands at a gate moves by the phone's mistake, whoever patrols goes round the site.
  const radius = role === 'Rondero' ? 0.0016 : 0.00008;
  const turn = (time / (25 * 60_000) + fase) * 2 * Math.PI;
  return { lat: here.lat + Math.sin(turn) * radius, lng: here.lng + Math.cos(turn * 3) * radius };
}

/** The site in which somebody is at a moment, if any. */
export function sitioEn(persona: Rastreado, time: number): string | undefined {
  const { index, share } = paso(persona, time);
  return persona.role === 'Supervisor' && share > ADENTRO ? undefined : persona.sitios[index]?._id;
}

export function seedTracking({ now, empleados, unidades, cargos }: Around): Tracking {
  const chance = new Chance('rastreo');
  const supervisor = cargos.find(({ nombre }) => nombre === 'SUPERVISOR')?._id;
  const sitio = (unidad: UnidadNegocio): Rastreado['sitios'] => {
    const lugar = ubicacionDe(unidad);
    return lugar ? [{ _id: unidad._id, lugar }] : [];
  };
  const activas = unidades.filter(({ estado, gps_punto }) => estado === 'activa' && !!gps_punto);
  /** Supervisors stay in one city. */
  const cercanos = (unidad: UnidadNegocio): UnidadNegocio[] =>
    activas.filter(({ ciudad_centro_trabajo }) => ciudad_centro_trabajo === unidad.ciudad_centro_trabajo).slice(0, 6);

  const rastreado = (empleado: Empleado, index: number): Rastreado => {
    const alguna = chance.pick(activas);
    const unidad = activas.find(({ _id }) => _id === idOf(empleado.un_id)) ?? alguna;
    const role = idOf(empleado.cargo_id) === supervisor ? 'Supervisor' : chance.percent(55) ? 'Rondero' : 'Portero';
    return {
      _id: empleado._id,
      role,
      sitios: (role === 'Supervisor' ? cercanos(unidad) : [unidad]).flatMap(sitio),
      // One of them reports every 3 seconds: a day of that is more than a map loads.
      cada: index === 0 ? 3 : 20,
      fase: chance.next(),
      battery: chance.whole(8, 100),
      callado: chance.percent(4) ? hoursFrom(now, -chance.whole(4, 9) / 60) : undefined,
    };
  };
  const rastreados = new Collection(() =>
    empleados.filter(({ estado, accesos_apps }) => estado === 'activo' && !!accesos_apps?.vl_rondero).map(rastreado),
  );
  const ids = new Chance('alertas-rastreo');
  return {
    rastreados,
    alertasRastreo: new Collection(() =>
      rastreados
        .filter(({ callado }) => !!callado)
        .slice(0, 3)
        .map((persona, index): AlertaRastreo => {
          const { lat, lng } = lugarEn(persona, now.getTime());
          const detectada_at = persona.callado ?? now.toISOString();
          const shared = {
            _id: ids.id(),
            estado: 'abierta',
            employee_id: persona._id,
            un_id: persona.sitios[0]?._id,
            detectada_at,
          } as const;
          return index === 2
            ? { ...shared, tipo: 'gps_simulado' }
            : {
                ...shared,
                tipo: 'desconexion',
                minutos_sin_reportar: 12 + index * 9,
                ultima_lat: lat,
                ultima_lng: lng,
                ultima_bateria: 0.14,
              };
        }),
    ),
    perfilesRastreo: new Collection(Object.entries(PERFILES_POR_DEFECTO).map(([perfil, ajustes]) => ({ _id: perfil, perfil, ...ajustes }))),
  };
}
