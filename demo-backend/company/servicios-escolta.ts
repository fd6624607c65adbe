/*
 * Builds some four months of invented escort services with their reports and position traces, all
 * placed in hours relative to `now`, so the picture stays current whenever it is seeded. The short
 * scripts in `HOY` and `ANTES` are sorted by departure and turned into trips with a path, a number
 * and an arrival. For each trip the order is made first, because its reports and its trace take
 * over its id and the first escort's token. The helpers inside `seedServicios` share one `chance`
 * and one `now`, so all three records of a trip tell the same times.
 */
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import type { EscoltaExterno } from '@pages/escoltas/escolta-externo';
import type { EstadoServicio } from '@pages/escoltas/servicio-escolta';
import { newToken } from '../core/new-token';
import { Camino, CAMINOS, largoDe, lugarEnCamino } from './caminos';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { EscoltaGuardado, numeroDeServicio, placa, PosicionEscolta, ReporteGuardado, ServicioGuardado, TrazaEscolta } from './escoltas';
import { APELLIDOS, HOMBRES } from './names';

export interface Hechos {
  servicios: ServicioGuardado[];
  reportes: ReporteGuardado[];
  /**
   * Keyed by the token of the first escort, so a service has at most one trace, even when two
   * escorts ride along.
   */
  trazas: TrazaEscolta[];
}

/** What makes an order of the seed stand out. */
interface Guion {
  estado: EstadoServicio;
  /** Hours from now; what is under way has left before. */
  salida: number;
  /**
   * Position in `CAMINOS` and also in the company's `rutasEscolta`: both lists are read with this
   * one index, so reordering one of them gives orders the route id of another path.
   */
  camino: number;
  escoltas?: number;
  /** The phone fell silent so many minutes ago. */
  callado?: number;
  /** Minutes since it last moved. */
  quieto?: number;
  /** The last report is so many minutes old. */
  sinReporte?: number;
  /**
   * Loads vaccines with a range of 2 to 8 and adds a reading of 9.5, which lies above it.
   */
  frio?: boolean;
  novedad?: string;
  /**
   * Forces seals onto the order, so that the final report can say they weren't in order.
   */
  sinPrecinto?: boolean;
  /**
   * Zero or absent leaves the service unrated; below three a complaint goes with the stars.
   */
  estrellas?: number;
  /** Tokens of links that are always the same, so that their pages can be opened at any time. */
  muestra?: Partial<Record<'escolta' | 'cliente' | 'calificacion', string>>;
}

/**
 * Each key ends in another place: `escolta` replaces the first escort's token, `cliente` opens a
 * tracking link valid for 48 hours, and `calificacion` becomes the token for rating.
 */
const EN_CAMINO = { escolta: 'muestra-del-escolta-en-la-consola-demo', cliente: 'muestra-del-cliente-en-la-consola-demo' };
const POR_CALIFICAR = { calificacion: 'muestra-por-calificar-en-la-consola-demo' };

/**
 * Times within a script must agree. A trip under way needs a negative `salida`, and its `callado`
 * or `quieto` must be shorter than the time since it left, as with 48 minutes out of 2 hours in
 * the second one.
 */
const HOY: readonly Guion[] = [
  { estado: 'en_curso', salida: -5.5, camino: 1, escoltas: 2, frio: true },
  { estado: 'en_curso', salida: -2, camino: 0, callado: 48 },
  { estado: 'en_curso', salida: -1.4, camino: 2, novedad: 'Bloqueo de vía', muestra: EN_CAMINO },
  { estado: 'en_curso', salida: -3.1, camino: 3, sinReporte: 65 },
  { estado: 'detenido', salida: -1.8, camino: 4, quieto: 12 },
  { estado: 'en_curso', salida: -2.4, camino: 0, quieto: 34 },
  { estado: 'por_aprobar', salida: -6, camino: 2, sinPrecinto: true },
  { estado: 'por_aprobar', salida: -5, camino: 4 },
  { estado: 'programado', salida: 1.5, camino: 0 },
  { estado: 'programado', salida: 2.5, camino: 1, escoltas: 2 },
  { estado: 'programado', salida: 4, camino: 3 },
  { estado: 'programado', salida: 20, camino: 2 },
  { estado: 'programado', salida: 27, camino: 0 },
  { estado: 'cancelado', salida: -20, camino: 1 },
  { estado: 'cancelado', salida: -190, camino: 4 },
];

/** A finished service every day and a half, back to four months ago. */
const ANTES: readonly Guion[] = Array.from({ length: 72 }, (_, index) => ({
  estado: 'finalizado',
  salida: -14 - index * 38,
  camino: index % CAMINOS.length,
  escoltas: index % 5 ? 1 : 2,
  // One client wasn't pleased, and some said nothing.
  estrellas: index === 1 ? 2 : [5, 0, 4, 5, 0][index % 5],
  muestra: index === 4 ? POR_CALIFICAR : undefined,
}));

/**
 * Used both for the planned arrival and for the trace of a trip under way, so that the position
 * and the estimate fit each other.
 */
const KM_POR_HORA = 46;
const CARGAS = [
  'Electrodomésticos',
  'Café pergamino',
  'Medicamentos',
  'Repuestos automotrices',
  'Textiles',
  'Licores',
  'Celulares',
] as const;
const VEHICULOS = ['Tractomula Kenworth', 'Camión Hino', 'Turbo NPR', 'Tractomula International'] as const;
const TRANSPORTADORAS = ['Transandina de Carga', 'Logística del Pacífico', 'Carga Segura del Valle'] as const;

const persona = (chance: Chance): string => capitalizePersonName(`${chance.pick(HOMBRES)} ${chance.pick(APELLIDOS)}`);
const celular = (chance: Chance): string => `30${chance.whole(10_000_000, 99_999_999)}`;

/** A script as it unfolds: hours from now, and what has already happened. */
interface Viaje extends Guion {
  via: Camino;
  numero: string;
  salio: boolean;
  entregado: boolean;
  /** Hours from now at which it arrived or will arrive. */
  llega: number;
}

/**
 * Works out the arrival from the length of the path, but a delivered trip can't arrive in the
 * future, so it is capped at 0.3 hours ago. With 300 km and a departure at -5, the drive takes
 * about 6.5 hours and would end at 1.5; `llega` becomes -0.3 instead.
 */
function viajeDe(guion: Guion, via: Camino, numero: string): Viaje {
  const { estado, salida } = guion;
  const entregado = estado === 'por_aprobar' || estado === 'finalizado';
  const dura = largoDe(via) / KM_POR_HORA;
  return {
    ...guion,
    via,
    numero,
    entregado,
    salio: estado !== 'programado' && estado !== 'cancelado',
    llega: entregado ? Math.min(salida + dura, -0.3) : salida + dura,
  };
}

export function seedServicios(around: Around, externos: readonly EscoltaExterno[]): Hechos {
  const { now, empleados, cargos, company, fotos } = around;
  const chance = new Chance('servicios-escolta');
  const clientes = company.clientesFacturacion.all();
  const rutas = company.rutasEscolta.all();
  const cargo = cargos.find(({ nombre }) => nombre === 'ESCOLTA')?._id;
  const propios = empleados.filter(({ estado, cargo_id }) => estado === 'activo' && cargo_id === cargo);
  const deOcasion = externos.filter(({ activo }) => activo);
  const at = (hours: number): string => hoursFrom(now, hours);

  // About one in four is an employee, provided there are active ones in that position; the rest
  // come from the active externals. Only an external carries a `valor`, taken from the fee for a
  // service.
  const escolta = (lider: boolean): EscoltaGuardado => {
    const propio = chance.percent(25) && propios.length ? chance.pick(propios) : null;
    if (propio) {
      const nombre = capitalizePersonName(`${propio.nombres} ${propio.apellidos}`);
      return { employee_id: propio._id, tipo: 'empleado', nombre, celular: propio.celular, placa: placa(chance), lider, token: newToken() };
    }
    const { _id, nombre, vehiculo, tarifa_servicio: valor, ...externo } = chance.pick(deOcasion);
    const shared = { nombre: nombre ?? '', celular: externo.celular, placa: vehiculo?.placa, valor, lider, token: newToken() };
    return { externo_id: _id, tipo: 'externo', ...shared };
  };

  const ordenDe = (viaje: Viaje): ServicioGuardado => {
    const { estado, salida, llega, via, salio, entregado, frio = false, estrellas } = viaje;
    const cliente = chance.pick(clientes);
    // The first one drawn is the leader, whose token later signs the reports and names the trace.
    const [first, ...others] = Array.from({ length: viaje.escoltas ?? 1 }, (_, index) => escolta(index === 0));
    const { muestra } = viaje;
    if (first && muestra?.escolta) first.token = muestra.escolta;
    // The same person may be drawn twice, so a second escort with the leader's name is dropped and
    // the service goes out with one.
    const escoltas = [first, ...others.filter(({ nombre }) => nombre !== first?.nombre)].filter((one) => !!one);
    return {
      _id: chance.id(),
      created_at: at(Math.min(salida, 0) - 9),
      numero: viaje.numero,
      tipo: 'Escolta de carga',
      cliente_id: cliente._id,
      cliente_nombre: capitalizeUnitName(cliente.nombre),
      ruta_id: rutas[viaje.camino]?._id,
      origen: via.lugares[0]?.nombre,
      destino: via.lugares.at(-1)?.nombre,
      puntos: via.lugares.slice(1, -1),
      reporte_cada_min: 30,
      salida_programada: at(salida),
      llegada_estimada: at(llega),
      valor_cliente: chance.whole(60, 190) * 10_000,
      vehiculo: {
        placa: placa(chance),
        descripcion: chance.pick(VEHICULOS),
        transportadora: chance.pick(TRANSPORTADORAS),
        conductor: persona(chance),
        celular: celular(chance),
        manifiesto: String(chance.whole(100_000, 999_999)),
      },
      carga: frio ? 'Vacunas refrigeradas' : chance.pick(CARGAS),
      precintos: chance.percent(75) || viaje.sinPrecinto ? [`P-${chance.whole(10_000, 99_999)}`, `P-${chance.whole(10_000, 99_999)}`] : [],
      temperatura: frio ? { activo: true, cada_min: 60, min: 2, max: 8 } : { activo: false },
      escoltas: escoltas.map((one) => (salio ? { ...one, acepto_at: at(salida - 3), preoperativo_at: at(salida - 0.3) } : one)),
      correos_informe: [],
      observaciones: null,
      estado,
      inicio_at: salio ? at(salida) : null,
      entrega_at: entregado ? at(llega) : null,
      fin_at: estado === 'finalizado' ? at(llega + 0.2) : estado === 'cancelado' ? at(salida - 1) : null,
      recibe: entregado
        ? {
            nombre: persona(chance),
            documento: String(chance.whole(10_000_000, 99_999_999)),
            at: at(llega),
            firma_url: chance.pick(fotos.firma),
          }
        : null,
      seguimiento: muestra?.cliente ? { token: muestra.cliente, activo: true, vence_at: at(48) } : undefined,
      token_calificacion: muestra?.calificacion,
      calificacion: estrellas ? { estrellas, comentario: estrellas < 3 ? 'Llegaron tarde.' : '' } : null,
    };
  };

  const reportesDe = ({ _id: servicio_id, escoltas }: ServicioGuardado, viaje: Viaje): ReporteGuardado[] => {
    const { estado, salida, llega, salio, entregado, novedad } = viaje;
    const [first] = escoltas;
    const reportes: ReporteGuardado[] = [];
    // Signs as the first escort unless `more` says otherwise: it is spread last, which is how
    // `central` replaces the author and empties the token.
    const anotar = (hours: number, tipo: string, more: Partial<ReporteGuardado> = {}): void => {
      const quien = { autor: first?.nombre, token: first?.token, externo_id: first?.externo_id };
      reportes.push({ _id: chance.id(), servicio_id, tipo, at: at(hours), recibido_at: at(hours), ...quien, fotos: [], ...more });
    };
    const central = { autor: 'Central', token: null, externo_id: null };
    if (estado === 'cancelado') anotar(salida - 1, 'aprobacion', { ...central, texto: 'Servicio cancelado: el cliente aplazó el cargue.' });
    // What was only planned or was cancelled has no reports from the road.
    if (!salio) return reportes;

    anotar(salida - 3, 'aceptacion');
    anotar(salida - 0.3, 'preoperativo', { checklist: PREOPERATIVO.map((item) => ({ item, cumple: true })) });
    anotar(salida, 'inicio', { fotos: [chance.pick(fotos.vehiculo)] });
    const gasto =
      estado === 'finalizado'
        ? ({ estado: 'aprobado', reembolsar: true, cobrar: chance.percent(40) } as const)
        : { estado: 'pendiente' as const };
    if (chance.percent(65) || !entregado) {
      anotar(salida + 0.6, 'gasto', { subtipo: 'Peajes', valor: chance.whole(20, 90) * 1000, fotos: [chance.pick(fotos.equipo)], gasto });
    }
    // Counts back from the arrival, or from now, in half hours until shortly after departure. With
    // `salida` -3.1 and `sinReporte` 65 the last one is at -1.08, followed by -1.58, -2.08 and
    // -2.58; the next would fall before -2.8.
    const last = (entregado ? llega : 0) - (viaje.sinReporte ?? 8) / 60;
    for (let hours = last; hours > salida + 0.3; hours -= 0.5) {
      anotar(hours, 'transito', { texto: chance.percent(30) ? 'Vía despejada.' : null });
    }
    if (viaje.frio) anotar(-0.4, 'temperatura', { valor: 9.5, texto: 'El termo marca alto.' });
    if (novedad) anotar(-0.25, 'novedad', { subtipo: novedad, texto: 'Hay fila de camiones.', fotos: [chance.pick(fotos.novedad)] });
    // 0.2 hours are 12 minutes, the same as `quieto` in the script of the stopped trip.
    if (estado === 'detenido') anotar(-0.2, 'detencion', { subtipo: 'Alimentación', minutos: 40 });
    if (entregado) {
      const fin = { texto: 'Entrega sin novedad.', precintos_ok: !viaje.sinPrecinto, fotos: [chance.pick(fotos.vehiculo)] };
      anotar(llega, 'final', fin);
    }
    if (estado === 'finalizado') anotar(llega + 0.2, 'aprobacion', { ...central, texto: 'Cierre aprobado.' });
    // Needed because the transit reports were added from the newest to the oldest.
    return reportes.sort((one, other) => (one.at < other.at ? -1 : 1));
  };

  // Sets a point at each step from departure on. `callado` ends the list early, whereas `quieto`
  // lets the points go on but holds the distance still. After 2.4 hours with 34 minutes of rest,
  // the last points all stand at about 84 km.
  const posicionesDe = ({ salida, llega, entregado, via, callado = 0, quieto = 0 }: Viaje): PosicionEscolta[] => {
    const end = entregado ? llega : 0;
    // A delivered trip gets the speed that brings it to the end of its path exactly at `llega`,
    // also when the arrival was capped.
    const speed = entregado ? largoDe(via) / (llega - salida) : KM_POR_HORA;
    // Of the old ones fewer were kept.
    const step = (salida < -48 ? 6 : 1) / 60;
    return Array.from({ length: Math.floor((end - callado / 60 - salida) / step) + 1 }, (_, index) => {
      const hours = salida + index * step;
      return { ...lugarEnCamino(via, (Math.min(hours, end - quieto / 60) - salida) * speed), at: at(hours), precision: 8 };
    });
  };

  // Numbers follow the order in which the services leave.
  const viajes = [...HOY, ...ANTES]
    .sort((one, other) => one.salida - other.salida)
    .flatMap((guion, index) => {
      const via = CAMINOS[guion.camino];
      // A script whose index has no path is left out, but it still uses up its number. The count
      // runs on from one year to the next.
      return via ? [viajeDe(guion, via, numeroDeServicio(new Date(at(guion.salida)).getFullYear(), index + 1))] : [];
    });
  const hechos: Hechos = { servicios: [], reportes: [], trazas: [] };
  for (const viaje of viajes) {
    const servicio = ordenDe(viaje);
    hechos.servicios.push(servicio);
    hechos.reportes.push(...reportesDe(servicio, viaje));
    const token = servicio.escoltas[0]?.token;
    if (viaje.salio && token) hechos.trazas.push({ _id: token, servicio_id: servicio._id, puntos: posicionesDe(viaje) });
  }
  return hechos;
}

/**
 * Read when `reportesDe` runs, so it may stand below; calling `seedServicios` before this module
 * has finished loading would throw.
 */
const PREOPERATIVO = ['Documentos del vehículo al día', 'Llantas y frenos', 'Luces y pito', 'Kit de carretera', 'Precintos revisados'];
