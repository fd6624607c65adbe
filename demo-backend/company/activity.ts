/*
 * Makes up what happened at the sites in the 60 days before `now`: rounds, supervisions, reports,
 * incidents and alerts. For each kind `daily` spreads moments over the period, thins them out by
 * how busy the day was, and hands the age in hours to a function that builds the record. All kinds
 * share the one `chance` and the one `busy` table, so a draw added in one place changes what the
 * later ones receive, and a quiet day is quiet for every kind.
 */
import type { Empleado } from '@pages/empleados/empleado';
import type { Incidencia } from '@pages/incidencias/incidencia';
import type { EstadoCaso, RespuestaSeguimiento } from '@pages/novedades/caso';
import type { Novedad } from '@pages/novedades/novedad';
import type { Ronda } from '@pages/rondas/ronda';
import type { AlertaSos } from '@pages/sos/alerta-sos';
import type { Supervision } from '@pages/supervision/supervision';
import { ubicacionDe, UnidadNegocio } from '@pages/unidades-negocio/unidad-negocio';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import { hoursFrom } from './days';

/** What happens at the sites. Several areas count the same events, so all of them come from here. */
export interface Activity {
  rondas: Collection<Ronda>;
  supervisiones: Collection<Supervision>;
  /**
   * Carries the same follow-up as `novedades`, a state and its replies; both come from `followUp`.
   */
  incidencias: Collection<Incidencia>;
  novedades: Collection<Novedad>;
  alertas: Collection<AlertaSos>;
}

/**
 * Sets how many events are made as well as how far back they reach.
 */
const DAYS = 60;

/**
 * A round takes its points from the front, so the order here is the order in which they are
 * passed.
 */
const PUNTOS = ['Portería', 'Parqueadero', 'Zona social', 'Cuarto eléctrico', 'Cerramiento norte', 'Terraza'];

/**
 * Kind and text are drawn as a pair, so that the text suits the kind.
 */
const NOVEDADES = [
  ['Cambio de turno', 'Recibo el puesto sin novedad, con linterna y radio.'],
  ['Observación', 'La luminaria del parqueadero de visitantes no enciende.'],
  ['Observación', 'Se encontró abierta la puerta del cuarto de basuras.'],
  ['Ausencia', 'El relevo no llegó a la hora acordada; se avisa al supervisor.'],
  ['Visitante', 'Vehículo de domicilios sin registrar; se tomó la placa a mano.'],
] as const;

/**
 * Criticality, title and description belong together and are drawn as one.
 */
const INCIDENCIAS = [
  ['baja', 'Ruido en zona común', 'Residentes del 402 con música alta después de las 11 p. m.'],
  ['media', 'Daño en el cerramiento', 'La malla del costado norte está cortada en unos 40 cm.'],
  ['alta', 'Intento de hurto', 'Dos personas intentaron forzar un vehículo; huyeron al ver al guarda.'],
  ['critica', 'Conato de incendio', 'Humo en el cuarto eléctrico. Se usó el extintor y se llamó a bomberos.'],
] as const;

export function seedActivity(now: Date, empleados: readonly Empleado[], unidades: readonly UnidadNegocio[]): Activity {
  const chance = new Chance('actividad');
  // Rounds, supervisions, reports and alerts all take their employee from here, so at least one
  // active guard with this access is needed. The same goes for active sites below.
  const guards = empleados.filter(({ estado, accesos_apps }) => estado === 'activo' && accesos_apps?.vl_rondero);
  const sites = unidades.filter(({ estado }) => estado === 'activa');
  const guard = (): string | undefined => chance.pick(guards)._id;
  const site = (): UnidadNegocio => chance.pick(sites);
  /** Nowhere, where nobody has set the site's place yet. */
  const near = (unidad: UnidadNegocio): { lat: number; lng: number } | null => {
    // Both draws happen whether or not the site has a place. For a draw between 0 and 1 the shift
    // is at most 1/1800 of a degree either way, some 60 metres of latitude.
    const [lat, lng] = [(chance.next() - 0.5) / 900, (chance.next() - 0.5) / 900];
    const place = ubicacionDe(unidad);
    return place && { lat: place.lat + lat, lng: place.lng + lng };
  };

  // No place, no accuracy: the null is passed on and nothing is drawn.
  const withAccuracy = (place: { lat: number; lng: number } | null) => place && { ...place, accuracy: chance.whole(4, 25) };

  /** Some days are busier than others: so many in a hundred of what could happen does. */
  const busy = Array.from({ length: DAYS + 1 }, () => chance.whole(45, 100));

  /** Up to so many a day, the newest first; each gets the hours that have passed since. */
  const daily = <T extends { _id: string }>(kind: string, perDay: number, make: (hoursAgo: number) => Omit<T, '_id'>): Collection<T> => {
    // Ids come from a source of their own, named after the kind, and so use up no draws of the
    // shared `chance`.
    const ids = new Chance(kind);
    // This is the number before thinning: 32 rounds a day make 1920 candidates.
    const count = Math.round(perDay * DAYS);
    // Each candidate falls inside its own slot of 24 / perDay hours, which keeps the list newest
    // first without sorting. At 32 a day a slot lasts 0.75 hours, so index 10 lands between 7.5
    // and 8.25 hours ago. The age then picks the day's percentage: 50 hours ago reads `busy[2]`.
    return new Collection(
      Array.from({ length: count }, (_, index) => ((index + chance.next()) * 24) / perDay)
        .filter((hoursAgo) => chance.percent(busy[Math.floor(hoursAgo / 24)] ?? 100))
        .map((hoursAgo) => ({ _id: ids.id(), ...make(hoursAgo) }) as unknown as T),
    );
  };

  /** Younger cases are still open; the others were followed up and mostly closed. */
  const followUp = (hoursAgo: number): { estado: EstadoCaso; respuestas_historial: RespuestaSeguimiento[] } => {
    // The chance of being closed grows by half a percent an hour up to 90: 12 % after a day, 90 %
    // from 180 hours on. Of those not closed, 40 % were attended.
    const estado = chance.percent(Math.min(90, hoursAgo / 2)) ? 'cerrada' : chance.percent(40) ? 'atendida' : 'abierta';
    // Halfway between the event and now, so a reply never comes before its case: one of 48 hours
    // ago was answered 24 hours ago.
    const fecha = hoursFrom(now, -hoursAgo / 2);
    const respuesta = { autor_nombre: 'HÉCTOR FABIO ARBOLEDA MINA', texto: 'Se avisó a la administración.', fecha, estado: 'respondida' };
    return { estado, respuestas_historial: estado === 'abierta' ? [] : [respuesta] };
  };

  return {
    rondas: daily('rondas', 32, (hoursAgo) => {
      const unidad = site();
      const minutes = chance.whole(12, 55);
      // A round that began less than its own length ago has not ended: begun 30 minutes ago and
      // lasting 40, it is running and has no end date.
      const running = hoursAgo * 60 < minutes;
      // Counts forward from the start: minute 30 of a round begun 2 hours ago is 1.5 hours ago.
      const at = (minute: number): string => hoursFrom(now, -hoursAgo + minute / 60);
      return {
        un_id: unidad._id,
        rondero_employee_id: guard(),
        fecha_inicio: at(0),
        fecha_fin: running ? null : at(minutes),
        estado: running ? 'en_curso' : chance.percent(88) ? 'completada' : chance.pick(['incompleta', 'cancelada']),
        puntos: PUNTOS.slice(0, chance.whole(2, 6)).map((nombre_punto, index) => ({
          nombre_punto,
          timestamp: at(index * 3),
          gps: withAccuracy(near(unidad)),
        })),
        novedades_ids: [],
      };
    }),
    supervisiones: daily('supervisiones', 7, (hoursAgo) => {
      const unidad = site();
      return {
        un_id: unidad._id,
        fecha: hoursFrom(now, -hoursAgo),
        supervisor_employee_id: guard(),
        gps: near(unidad),
        observaciones: 'Puesto en orden.',
        puestos_inspeccionados: [
          { puesto: 'Portería principal', tipo_supervision: 'personal', esta_guarda: 'cumple', presen_per: 'cumple' },
        ],
      };
    }),
    novedades: daily('novedades', 10, (hoursAgo) => {
      // The state and the replies are not set here by hand; they arrive with the spread of
      // `followUp` at the end.
      const unidad = site();
      const [tipo, descripcion] = chance.pick(NOVEDADES);
      return {
        un_id: unidad._id,
        tipo,
        descripcion,
        severidad: chance.percent(8) ? 'grave' : null,
        fecha: hoursFrom(now, -hoursAgo),
        created_at: hoursFrom(now, -hoursAgo),
        reportante_employee_id: guard(),
        gps: near(unidad),
        ...followUp(hoursAgo),
      };
    }),
    incidencias: daily('incidencias', 3, (hoursAgo) => {
      const unidad = site();
      const [criticidad, titulo, descripcion] = chance.pick(INCIDENCIAS);
      return {
        un_id: unidad._id,
        tipo: 'Seguridad',
        criticidad,
        titulo,
        descripcion,
        fecha: hoursFrom(now, -hoursAgo),
        created_at: hoursFrom(now, -hoursAgo),
        reportante_employee_id: guard(),
        gps: near(unidad),
        ...followUp(hoursAgo),
      };
    }),
    alertas: daily('alertas', 2, (hoursAgo) => {
      // Alerts have no replies. Age alone decides their state: closed after more than 3 hours,
      // being attended until then.
      const unidad = site();
      return {
        un_id: unidad._id,
        estado: hoursAgo > 3 ? 'cerrada' : 'atendiendo',
        fecha: hoursFrom(now, -hoursAgo),
        created_at: hoursFrom(now, -hoursAgo),
        canal_origen: chance.percent(25) ? 'domus' : 'velaris',
        tipo_emergencia: chance.pick(['asalto_robo', 'medica', 'seguridad', 'otra']),
        origen_employee_id: guard(),
        gps: near(unidad),
      };
    }),
  };
}
