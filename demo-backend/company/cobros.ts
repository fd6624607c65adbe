import type { ClienteFacturacion, ConceptoFacturacion } from '@pages/facturacion/cliente-facturacion';
import { mensualDe } from '@pages/facturacion/cliente-facturacion';
import { TipoCobro, TIPOS_COBRO } from '@pages/facturacion/cobro-adicional';
import type { ConfiguracionFacturacion } from '@pages/facturacion/configuracion-facturacion';
import type { EstadoDocumento, HechoDocumento, PagoDocumento } from '@pages/facturacion/documento-facturacion';
import { sum } from '../core/sum';
import { diasDelMes, sumaDias } from './turnos';

/* What clients are billed, as plain functions. Days are texts, amounts whole pesos. */

interface Valores {
  descripcion: string;
  cantidad: number;
  valor_unitario: number;
}

export interface Linea extends Valores {
  _id: string;
  /** Where it comes from; a line written by hand comes from nowhere. */
  origen?: string;
  /** As the month's generation made it, by which a correction is known. */
  generada?: Valores;
}

export type LineaGenerada = Valores & { origen: string };

export interface CargoGuardado extends Valores {
  _id: string;
  cliente_id: string;
  tipo: TipoCobro;
  fecha: string;
  periodo: string;
  /** The document that bills it; none while it is pending. */
  factura_id?: string | null;
}

export interface FacturaGuardada {
  _id: string;
  cliente_id: string;
  periodo: string;
  /** Made by hand: it doesn't stand for its month. */
  manual?: boolean;
  anulada?: boolean;
  anulada_motivo?: string | null;
  numero?: string | null;
  fecha?: string | null;
  vencimiento?: string | null;
  items: readonly Linea[];
  /** Origins of the lines that somebody took out: they don't come back. */
  quitadas: readonly string[];
  notas?: string | null;
  /** Client and configuration as they were when it was issued: neither another tax nor a new address changes it. */
  emitida_con?: { cliente: ClienteFacturacion; reglas: ConfiguracionFacturacion };
  pagos: readonly PagoDocumento[];
  historial: readonly HechoDocumento[];
}

export const totalDe = ({ cantidad, valor_unitario }: Pick<Valores, 'cantidad' | 'valor_unitario'>): number =>
  Math.round(cantidad * valor_unitario);

/** First and last day of a month on which a service is in force. */
function tramoEn({ fecha_inicio, fecha_fin }: Pick<ConceptoFacturacion, 'fecha_inicio' | 'fecha_fin'>, dias: readonly string[]) {
  const suyos = dias.filter((dia) => (!fecha_inicio || dia >= fecha_inicio.slice(0, 10)) && (!fecha_fin || dia <= fecha_fin.slice(0, 10)));
  return { primero: suyos[0], ultimo: suyos.at(-1), cuantos: suyos.length };
}

/** What a client pays for in a month: of a service that began or ended in it, just its days. */
export function lineasDelMes({ conceptos }: Pick<ClienteFacturacion, 'conceptos'>, periodo: string): LineaGenerada[] {
  const dias = diasDelMes(periodo);
  return conceptos.flatMap((concepto) => {
    const { primero, ultimo, cuantos } = tramoEn(concepto, dias);
    if (!primero || !ultimo) return [];
    const { _id: origen, descripcion, cantidad, valor_mensual } = concepto;
    if (cuantos === dias.length) return [{ origen, descripcion, cantidad, valor_unitario: valor_mensual }];
    const parte = `${descripcion} (del ${Number(primero.slice(8))} al ${Number(ultimo.slice(8))}: ${cuantos} de ${dias.length} días)`;
    return [{ origen, descripcion: parte, cantidad, valor_unitario: Math.round((valor_mensual * cuantos) / dias.length) }];
  });
}

export function lineaDeCargo({ _id, tipo, descripcion, fecha, cantidad, valor_unitario }: CargoGuardado): LineaGenerada {
  const [, mes, dia] = fecha.split('-');
  return {
    origen: _id,
    descripcion: `${[TIPOS_COBRO[tipo], descripcion].filter(Boolean).join(': ')} (${dia}/${mes})`,
    cantidad,
    valor_unitario,
  };
}

const CAMPOS = ['descripcion', 'cantidad', 'valor_unitario'] as const;
export const corregidos = ({ generada, ...linea }: Linea): (keyof Valores)[] =>
  generada ? CAMPOS.filter((campo) => linea[campo] !== generada[campo]) : [];

/**
 * The lines of a draft after another generation: prices and days are today's, and what somebody corrected, added or
 * took out by hand stays so. A line goes with its concept, corrected or not: another one may bill the same service by now.
 */
export function refrescar(
  { items, quitadas }: Pick<FacturaGuardada, 'items' | 'quitadas'>,
  generadas: readonly LineaGenerada[],
  newId: () => string,
): Linea[] {
  const nuevas = new Map(generadas.map((linea) => [linea.origen, linea]));
  const quedan = items.flatMap((linea) => {
    if (!linea.origen) return [linea];
    const nueva = nuevas.get(linea.origen);
    if (!nueva) return [];
    const suyos = corregidos(linea);
    const { origen, ...generada } = nueva;
    return [{ ...linea, ...generada, ...Object.fromEntries(suyos.map((campo) => [campo, linea[campo]])), origen, generada }];
  });
  const estan = new Set([...quitadas, ...items.map(({ origen }) => origen)]);
  const llegan = generadas
    .filter(({ origen }) => !estan.has(origen))
    .map(({ origen, ...generada }) => ({ _id: newId(), ...generada, origen, generada }));
  return [...quedan, ...llegan];
}

export interface Totales {
  subtotal: number;
  iva: number;
  total: number;
}

export function totalesDe(
  items: readonly Pick<Valores, 'cantidad' | 'valor_unitario'>[],
  { modo, iva, aiu }: Pick<ConfiguracionFacturacion, 'modo' | 'iva' | 'aiu'>,
): Totales {
  const subtotal = sum(items, totalDe);
  const base = modo === 'ninguno' ? 0 : modo === 'aiu' ? Math.round((subtotal * aiu) / 100) : subtotal;
  const impuesto = Math.round((base * iva) / 100);
  return { subtotal, iva: impuesto, total: subtotal + impuesto };
}

export interface Cuentas extends Totales {
  estado: EstadoDocumento;
  pagado: number;
  saldo: number;
  dias_mora: number;
}

/** What a document comes to, what is paid of it, and since when it should have been. */
export function cuentasDe(factura: FacturaGuardada, vigentes: ConfiguracionFacturacion, hoy: string): Cuentas {
  const totales = totalesDe(factura.items, factura.emitida_con?.reglas ?? vigentes);
  const pagado = sum(factura.pagos, ({ valor }) => valor);
  const estado = factura.anulada ? 'anulada' : !factura.numero ? 'borrador' : pagado >= totales.total ? 'pagada' : 'emitida';
  const saldo = estado === 'emitida' ? totales.total - pagado : 0;
  const { vencimiento } = factura;
  const dias = saldo && vencimiento ? (Date.parse(hoy) - Date.parse(vencimiento)) / 86_400_000 : 0;
  return { ...totales, estado, pagado, saldo, dias_mora: Math.max(0, dias) };
}

/** A term of 0 days is a term. */
export const vencimientoDe = (fecha: string, { dias_pago }: Pick<ClienteFacturacion, 'dias_pago'>, dias: number): string =>
  sumaDias(fecha, dias_pago ?? dias);

export const numeroDe = (prefijo: string | null | undefined, consecutivo: number): string => `${prefijo ?? ''}${consecutivo}`;

/** The first number from there on that no document has. */
export function primeroLibre(prefijo: string | null | undefined, desde: number, usados: ReadonlySet<string>): number {
  let consecutivo = desde;
  while (usados.has(numeroDe(prefijo, consecutivo))) consecutivo += 1;
  return consecutivo;
}

/** The document that stands for a client's month. */
export const esDelMes = (factura: FacturaGuardada, periodo: string): boolean =>
  factura.periodo === periodo && !factura.manual && !factura.anulada;

/** What an active client is expected to pay for each month. */
export const esperadoDe = (cliente: ClienteFacturacion, hoy: string): number => (cliente.activo ? mensualDe(cliente, hoy) : 0);
