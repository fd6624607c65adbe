import { PLACE_FORMAT, readPlace } from '@core/maps/read-place';
import type { Estado } from '@core/names/words';
import type { ReporteEscolta } from './reporte-escolta';

export type EstadoServicio = 'programado' | 'en_curso' | 'detenido' | 'por_aprobar' | 'finalizado' | 'cancelado';

export const ESTADOS_SERVICIO = {
  programado: { label: 'Programado', severity: 'secondary' },
  en_curso: { label: 'En curso', severity: 'info' },
  detenido: { label: 'Detenido', severity: 'warn' },
  por_aprobar: { label: 'Esperando aprobación', severity: 'warn' },
  finalizado: { label: 'Finalizado', severity: 'success' },
  cancelado: { label: 'Cancelado', severity: 'contrast' },
} as const satisfies Record<EstadoServicio, Estado>;

/** The cargo is on the road. */
export const enRuta = (estado: string | null | undefined): boolean => estado === 'en_curso' || estado === 'detenido';
/** The order can still be changed, cancelled, and written to. */
export const seEdita = (estado: string | null | undefined): boolean => estado === 'programado' || enRuta(estado);

/** Known by its name alone, or with its place. */
export interface PuntoControl {
  nombre: string;
  lat?: number | null;
  lng?: number | null;
  pasado_at?: string | null;
}

export interface VehiculoEscoltado {
  placa?: string | null;
  descripcion?: string | null;
  transportadora?: string | null;
  conductor?: string | null;
  /** The driver's. */
  celular?: string | null;
  manifiesto?: string | null;
}

export interface ControlTemperatura {
  activo?: boolean;
  /** Minutes between two readings. */
  cada_min?: number | null;
  min?: number | null;
  max?: number | null;
}

/** Whoever escorts: an employee, or somebody hired for the occasion. */
export interface Escolta {
  employee_id?: string | null;
  externo_id?: string | null;
  /** "externo": hired for the occasion. */
  tipo?: string | null;
  nombre: string;
  /** The plate of the escort's own vehicle. */
  placa?: string | null;
  celular?: string | null;
  /** What the escort is paid for this service. */
  valor?: number | null;
}

export interface EscoltaAsignado extends Escolta {
  lider?: boolean;
  /** Leads to the escort's own page of the order. */
  enlace?: string | null;
  acepto_at?: string | null;
}

export interface Posicion {
  lat?: number | null;
  lng?: number | null;
  at?: string | null;
}

/** An order: a vehicle that is escorted from one place to another. */
export interface ServicioEscolta {
  _id: string;
  numero: string;
  tipo?: string | null;
  cliente_id?: string | null;
  cliente_nombre?: string | null;
  ruta_id?: string | null;
  origen?: string | null;
  destino?: string | null;
  puntos?: PuntoControl[];
  reporte_cada_min?: number | null;
  salida_programada?: string | null;
  llegada_estimada?: string | null;
  valor_cliente?: number | null;
  vehiculo?: VehiculoEscoltado | null;
  carga?: string | null;
  precintos?: string[];
  temperatura?: ControlTemperatura | null;
  escoltas?: EscoltaAsignado[];
  correos_informe?: string[];
  observaciones?: string | null;
  estado: EstadoServicio;
  km?: number;
  ultima_pos?: Posicion | null;
  ultimo_reporte_at?: string | null;
  con_alarma?: boolean;
  enlace_cliente?: { activo?: boolean } | null;
  enlace_seguimiento?: string | null;
  recibe?: { nombre?: string; documento?: string; at?: string; firma_url?: string | null } | null;
  calificacion?: { estrellas?: number; comentario?: string | null } | null;
}

export interface CatalogosEscolta {
  tipos_servicio?: string[];
  reporte_cada_min?: number | null;
}

/** An escort who can be assigned. */
export interface CandidatoEscolta extends Escolta {
  /** What kind of escort. */
  detalle?: string | null;
  cedula?: string | null;
  requisitos?: { ok: boolean; falta?: string[] } | null;
}

export const ALARMAS = {
  sin_posicion: 'Sin posición',
  sin_reporte: 'Sin reporte',
  detenido: 'Vehículo quieto',
  novedad: 'Novedad',
  panico: 'PÁNICO',
  preoperativo: 'Preoperativo',
  temperatura: 'Temperatura',
  fuera_ruta: 'Fuera de ruta',
  requisitos: 'Requisitos',
  relevo: 'Relevo',
  precintos: 'Precintos',
  calificacion: 'Calificación baja',
} as const;

export type TipoAlarma = keyof typeof ALARMAS;

export interface AlarmaEscolta {
  _id: string;
  tipo: string;
  texto: string;
  at: string;
  abierta?: boolean;
}

/** On the board an alarm says whose it is. */
export interface AlarmaTablero extends AlarmaEscolta {
  servicio_id: string;
  numero: string;
  cliente?: string | null;
  placa?: string | null;
  escoltas?: Pick<Escolta, 'nombre' | 'celular'>[];
}

export const alarmaN = (tipo: string): string => (Object.hasOwn(ALARMAS, tipo) ? ALARMAS[tipo as TipoAlarma] : tipo);

export interface IndicadoresEscoltas {
  en_curso: number;
  sin_posicion: number;
  sin_reporte: number;
  detenidos: number;
  por_aprobar: number;
  /** For today. */
  programados: number;
  /** Today. */
  finalizados: number;
}

export interface TableroEscoltas {
  indicadores: IndicadoresEscoltas;
  alarmas?: AlarmaTablero[];
  activos?: ServicioEscolta[];
}

export interface DetalleServicioEscolta {
  item: ServicioEscolta;
  /** The travelled line, longitude first. */
  recorrido?: [number, number][];
  reportes?: ReporteEscolta[];
  alarmas?: AlarmaEscolta[];
  /** Names of the kinds of report. */
  tipos?: Readonly<Record<string, string>>;
}

export const nombresEsc = ({ escoltas }: Pick<ServicioEscolta, 'escoltas'>): string =>
  (escoltas ?? []).map(({ nombre }) => nombre).join(', ');

export const alarmasAbiertas = ({ alarmas }: DetalleServicioEscolta): AlarmaEscolta[] => (alarmas ?? []).filter(({ abierta }) => abierta);

/** Control points as people edit them, one a line: "Peaje Loboguerrero | 3.76, -76.66", or just a name. */
export const textoPuntos = (puntos?: readonly PuntoControl[]): string =>
  (puntos ?? [])
    .map(({ nombre, lat, lng }) => (lat === null || lat === undefined ? nombre : `${nombre} | ${lat}, ${lng ?? ''}`))
    .join('\n');

/** A line's name, and its coordinates where it ends with numbers. */
function partesDe(line: string): { nombre: string; coordenadas: string } {
  const cut = line.lastIndexOf('|') + 1;
  const end = line.slice(cut).trim();
  const sonNumeros = /^[-−–\d.,;\s]+$/.test(end) && /\d[.,;\s]/.test(end);
  return { nombre: line.slice(0, Math.max(cut - 1, 0)).trim(), coordenadas: sonNumeros ? end : '' };
}

const lineasDe = (texto: string): string[] =>
  texto
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);

/** The lines as they are sent, coordinates in the one way that the backend reads: it makes points of them. */
export const lineasPuntos = (texto: string): string[] =>
  lineasDe(texto).map((line, index) => {
    const { nombre, coordenadas } = partesDe(line);
    const lugar = readPlace(coordenadas);
    return lugar ? `${nombre || `Punto ${index + 1}`} | ${lugar.lat}, ${lugar.lng}` : line;
  });

/** Why the lines can't be sent: the first one whose coordinates are no place. */
export function puntoSinLugar(texto: string): string {
  const line = lineasDe(texto).find((one) => {
    const { coordenadas } = partesDe(one);
    return coordenadas && !readPlace(coordenadas);
  });
  return line ? `«${line}» no es un lugar en Colombia. ${PLACE_FORMAT}` : '';
}

/** By what an escort is known in an order. */
export const claveEscolta = ({ employee_id, externo_id }: Pick<Escolta, 'employee_id' | 'externo_id'>): string =>
  employee_id || externo_id || '';
