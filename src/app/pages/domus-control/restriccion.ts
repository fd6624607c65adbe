import type { Fallback } from '@core/api/completed-by';
import { Ref } from '@core/names/references';
import type { DomusEmpresa } from '@pages/domus/empresa-domus';

type Compania = Ref<Pick<DomusEmpresa, '_id' | 'nombre'>>;

/** Somebody, or a vehicle, that a reception must not let in. */
export interface Restriccion {
  _id: string;
  company_id?: Compania;
  nombre?: string | null;
  doc?: string | null;
  placa?: string | null;
  motivo?: string | null;
  solicitado_por?: string | null;
  /** Its last second in Colombia, such as 2026-03-05T23:59:59-05:00; nothing for no end. */
  hasta?: string | null;
  activo?: boolean | null;
}

/** A visit that matched the list. */
export interface AlertaRestriccion {
  _id: string;
  at: string;
  visitante?: string | null;
  doc?: string | null;
  placa?: string | null;
  company_id?: Compania;
  motivo?: string | null;
  atendida?: boolean | null;
  nota?: string | null;
}

/** The visitors of one organisation in a range of days. */
export interface ResumenVisitantes {
  total: number;
  sin_salida: number;
  por_dia: { dia: string; n: number }[];
  por_oficina: { oficina: string; n: number; distintos: number; minutos: number | null }[];
  por_hora: { hora: number; n: number }[];
  frecuentes: { nombre: string; doc: string; n: number; oficinas: string[]; ultima?: string | null }[];
}

/** What nobody counted is none. */
export const SIN_VISITANTES: Fallback<ResumenVisitantes> = {
  total: 0,
  sin_salida: 0,
  por_dia: [{ n: 0 }],
  por_oficina: [{ n: 0, distintos: 0 }],
  por_hora: [{ n: 0 }],
  frecuentes: [{ n: 0, oficinas: [] }],
};

const DAY_MS = 86_400_000;
const OFFSET_MS = 5 * 3_600_000;

/** The date in Colombia so many days ago. */
export const fechaHaceDias = (dias: number): string => new Date(Date.now() - OFFSET_MS - dias * DAY_MS).toISOString().slice(0, 10);

/** The first ten characters of `hasta` are the day that was chosen; as an instant it would be the next one in Greenwich. */
export const diaDeHasta = (hasta: string | null | undefined): string => hasta?.slice(0, 10) ?? '';
export const hastaDe = (dia: string): string | null => (dia ? `${dia}T23:59:59-05:00` : null);

export function promedioDiario({ total, por_dia }: Pick<ResumenVisitantes, 'total' | 'por_dia'>): number {
  return Math.round((total / Math.max(1, por_dia.length)) * 10) / 10;
}

/** The busiest hour is 100 px high. */
export const alto = (n: number, porHora: readonly { n: number }[]): number =>
  Math.round((n / Math.max(1, ...porHora.map((hora) => hora.n))) * 100);
