import { Estado } from '@core/names/words';
import type { ItemPreoperativo, ReporteEscolta } from '../reporte-escolta';
import type { EstadoServicio, ServicioEscolta } from '../servicio-escolta';

/** What an escort's link answers: the order as far as it concerns the road, and this very escort. */
export interface ServicioEscoltaPublico {
  servicio: Pick<
    ServicioEscolta,
    'numero' | 'tipo' | 'origen' | 'destino' | 'vehiculo' | 'estado' | 'salida_programada' | 'carga' | 'precintos' | 'puntos'
  > & {
    cliente?: string | null;
    proximo_reporte_at?: string | null;
    escoltas?: { nombre: string; lider?: boolean }[];
    temperatura?: { activo?: boolean } | null;
    /** Why the control room returned the delivery. */
    devuelto?: string | null;
  };
  yo: { valor?: number | null; preoperativo?: unknown; relevado?: boolean };
  pide_aceptar?: boolean;
  listas?: Partial<Record<'preoperativo' | 'detencion' | 'novedad' | 'gasto', string[]>>;
  reportes?: Pick<ReporteEscolta, '_id' | 'tipo' | 'subtipo' | 'at' | 'texto'>[];
}

/** The forms of the page. */
export type Modo = 'pre' | 'inicio' | 'transito' | 'detencion' | 'novedad' | 'temperatura' | 'gasto' | 'relevo' | 'final';

/** Names of forms and of what was reported. */
export const TITULOS: Readonly<Record<string, string>> = {
  pre: 'Preoperativo',
  preoperativo: 'Preoperativo',
  inicio: 'Iniciar servicio',
  transito: 'Reporte en tránsito',
  detencion: 'Detención',
  reanuda: 'Reanuda marcha',
  novedad: 'Novedad',
  panico: 'Pánico',
  temperatura: 'Temperatura',
  gasto: 'Gasto',
  relevo: 'Relevo',
  final: 'Entrega final',
  aceptacion: 'Aceptó la orden',
  inicio_: 'Inicio',
  nota: 'Nota de la central',
  aprobacion: 'Central',
};

export const ESTADOS_ESCOLTA = {
  programado: { label: 'Programado', severity: 'secondary' },
  en_curso: { label: 'En curso', severity: 'info' },
  detenido: { label: 'Detenido', severity: 'warn' },
  por_aprobar: { label: 'Entrega en revisión', severity: 'success' },
  finalizado: { label: 'Finalizado', severity: 'success' },
  cancelado: { label: 'Cancelado', severity: 'secondary' },
} as const satisfies Record<EstadoServicio, Estado>;

/** What people fill in; what they never touched is missing. */
export interface Llenado {
  fotos: string[];
  /** Empty where the form has no choices; missing where the company has none to offer. */
  subtipo?: string;
  texto?: string;
  minutos?: number | null;
  valor?: number | null;
  cedula?: string;
  nombre?: string;
  documento?: string;
  precintos_ok: boolean;
}

/** A request of the page: where it goes, what it says, and what is told once it has arrived. */
export interface Envio {
  paso: string;
  cuerpo: object;
  exito: string;
}

/** What a form sends. */
export function envioDe(modo: Modo, llenado: Llenado, checklist: readonly ItemPreoperativo[], firma: string | null): Envio {
  const { fotos, texto, subtipo, minutos, valor, cedula, nombre, documento, precintos_ok } = llenado;
  switch (modo) {
    case 'pre':
      return { paso: 'preoperativo', cuerpo: { checklist, fotos, texto }, exito: 'Preoperativo enviado' };
    case 'inicio':
      return { paso: 'iniciar', cuerpo: { fotos, texto }, exito: 'Servicio iniciado. Mantenga esta página abierta.' };
    case 'relevo':
      return { paso: 'relevo', cuerpo: { cedula }, exito: 'Relevo registrado' };
    case 'final':
      return {
        paso: 'final',
        cuerpo: { nombre, documento, firma, fotos, observacion: texto, precintos_ok },
        exito: 'Entrega registrada',
      };
    default:
      return reporte(modo, { subtipo, texto, minutos, valor, fotos });
  }
}

export const reporte = (tipo: string, fields: object = {}, exito = 'Reporte enviado'): Envio => ({
  paso: 'reporte',
  cuerpo: { tipo, at: new Date().toISOString(), ...fields },
  exito,
});
