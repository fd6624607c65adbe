/*
 * Holds the shape of a health check and the rules around it, without any request or state of its
 * own. A new check begins in chequeoNuevo, is examined by faltaEnChequeo and becomes a request
 * body in cuerpoDe, which has autoEstado work out its state. Stored checks take the other way:
 * employeeName and tipoDe make them readable, and kpisDe counts them. esElevada serves both sides,
 * so an alert and the count of raised temperatures share one limit.
 */
import type { Empleado } from '@company/empleado';
import { instantOf } from '@core/days/days';
import { capitalizePersonName } from '@core/names/capitalize';
import { recordOf, Ref } from '@core/names/references';
import type { Estado } from '@core/names/words';

export type EstadoChequeo = 'ok' | 'observacion' | 'alerta';
/**
 * 'salud_2020' and 'covid_legacy' are shown alike; a check without a kind is taken for 'sg_sst'.
 */
export type TipoChequeo = 'sg_sst' | 'visitante' | 'salud_2020' | 'covid_legacy';
export type DocVisitante = 'cc' | 'ti' | 'ce' | 'ppt' | 'pasaporte';

export interface Visitante {
  nombres: string;
  apellidos: string;
  tipo_doc: DocVisitante;
  documento: string;
  motivo_visita: string;
}

/** A health check of an employee on duty, of a visitor, or one that the earlier system left. */
export interface RegistroMonitoreoSalud {
  _id: string;
  tipo?: TipoChequeo | null;
  fecha?: string | null;
  /**
   * May be a bare id or the record itself; only the record has a name to show.
   */
  employee_id?: Ref<Pick<Empleado, '_id' | 'nombres' | 'apellidos'>>;
  visitante?: Visitante | null;
  /** Whose it was, where the earlier system knew just a name. */
  emple_legacy_hint?: { nombre?: string | null } | null;
  estado?: EstadoChequeo | null;
  /** Degrees Celsius. */
  temperatura?: number | null;
  contacto_estrecho?: boolean;
  info_tomada_un?: string | null;
  sintomas?: string[];
  observaciones?: string | null;
}

export const SINTOMAS = [
  'Fiebre / temperatura > 38°C',
  'Tos seca persistente',
  'Dificultad respiratoria',
  'Dolor de garganta',
  'Pérdida de olfato/gusto',
  'Dolor de cabeza intenso',
  'Dolor muscular',
  'Diarrea',
  'Fatiga inusual',
  'Mareo',
  'Dolor torácico',
  'Otros',
] as const;

/**
 * satisfies demands an entry for each state, so a new state without label and colour doesn't
 * compile.
 */
export const ESTADOS_CHEQUEO = {
  ok: { label: 'OK', severity: 'success' },
  observacion: { label: 'Observación', severity: 'warn' },
  alerta: { label: 'Alerta', severity: 'danger' },
} as const satisfies Record<EstadoChequeo, Estado>;

export const DOCS_VISITANTE = { cc: 'CC', ti: 'TI', ce: 'CE', ppt: 'PPT', pasaporte: 'Pasaporte' } as const satisfies Record<
  DocVisitante,
  string
>;

/**
 * Exclusive, like LEVE: 37.5 is not yet raised, 37.6 is.
 */
const ELEVADA = 37.5;
const LEVE = 37;
/**
 * Both ends are allowed; they catch slips such as 376 typed for 37.6.
 */
export const TEMPERATURA = { min: 34, max: 42 } as const;

/**
 * A missing temperature counts as 0 and so is never raised.
 */
export const esElevada = (temperatura: number | null | undefined): boolean => (temperatura ?? 0) > ELEVADA;

/** What the rules of the health programme make of a check. */
export function autoEstado({
  temperatura,
  sintomas,
  contacto_estrecho,
}: Pick<RegistroMonitoreoSalud, 'temperatura' | 'sintomas' | 'contacto_estrecho'>): EstadoChequeo {
  // Only the number of symptoms matters, not which they are.
  const count = sintomas?.length ?? 0;
  // One reason is enough: 36.5 degrees without symptoms is still an alert after close contact.
  if (esElevada(temperatura) || contacto_estrecho || count >= 3) return 'alerta';
  // Only milder cases get here: one or two symptoms, or a temperature above 37 and up to 37.5,
  // make 'observacion'.
  return count >= 1 || (temperatura ?? 0) > LEVE ? 'observacion' : 'ok';
}

/** Whose check it is; a bare reference tells no name. */
export function employeeName({ tipo, visitante, employee_id, emple_legacy_hint }: RegistroMonitoreoSalud): string {
  const joined = (person: { nombres?: string | null; apellidos?: string | null }): string =>
    capitalizePersonName(`${person.nombres ?? ''} ${person.apellidos ?? ''}`) || '—';
  // A visitor's check without visitor data goes on to the employee and then to the hint.
  if (tipo === 'visitante' && visitante) return joined(visitante);
  const empleado = recordOf(employee_id);
  if (empleado) return joined(empleado);
  // The last resort; the suffix tells that the name comes from the hint and not from an employee's
  // record.
  return emple_legacy_hint?.nombre ? `${capitalizePersonName(emple_legacy_hint.nombre)} (legacy)` : '—';
}

export function tipoDe(tipo: TipoChequeo | null | undefined): Estado {
  if (tipo === 'visitante') return { label: 'Visitante', severity: 'warn' };
  if (tipo === 'salud_2020' || tipo === 'covid_legacy') return { label: 'Salud 2020', severity: 'info' };
  return { label: 'SG-SST', severity: 'secondary' };
}

const DAY_MS = 86_400_000;

/** The figures above the list; what has no date counts in none. */
export function kpisDe(chequeos: readonly RegistroMonitoreoSalud[], now = new Date()) {
  // Local midnight, not 24 hours ago: at nine in the morning, yesterday evening's checks are
  // already out.
  const today = new Date(now.getFullYear(), now.getMonth(), now.getDate()).getTime();
  // A missing date becomes -Infinity, which lies before any start. There is no upper end, so a
  // check dated later than now counts too.
  const since = (start: number, test: (one: RegistroMonitoreoSalud) => boolean = () => true): number =>
    chequeos.filter((one) => (instantOf(one.fecha)?.getTime() ?? -Infinity) >= start && test(one)).length;
  // The last two periods run back from the present moment in steps of 24 hours: at nine on 10
  // March, a check from eight on 3 March has just left the week.
  return {
    kpiHoy: since(today),
    kpiObservacion: since(now.getTime() - 7 * DAY_MS, ({ estado }) => estado === 'observacion'),
    kpiTempElevadas: since(now.getTime() - 30 * DAY_MS, ({ temperatura }) => esElevada(temperatura)),
  };
}

/** A new check as it is typed: what belongs to the other kind of person stays, but isn't sent. */
export interface ChequeoNuevo {
  tipo: 'sg_sst' | 'visitante';
  employee_id: string | null;
  visitante: Visitante;
  fecha: string | null;
  temperatura: number | null;
  sintomas: string[];
  contacto_estrecho: boolean;
  observaciones: string;
}

/**
 * A function and not a constant, so that each form gets its own visitor, its own list of symptoms
 * and the current time.
 */
export const chequeoNuevo = (): ChequeoNuevo => ({
  tipo: 'sg_sst',
  employee_id: null,
  visitante: { nombres: '', apellidos: '', tipo_doc: 'cc', documento: '', motivo_visita: '' },
  fecha: new Date().toISOString(),
  temperatura: null,
  sintomas: [],
  contacto_estrecho: false,
  observaciones: '',
});

/**
 * Returns the first fault as a title with an optional detail, or null when the check can be sent;
 * the order of the tests decides which fault is told.
 */
export function faltaEnChequeo({ tipo, visitante, employee_id, temperatura }: ChequeoNuevo): [string, string?] | null {
  const { nombres, apellidos, documento, motivo_visita } = visitante;
  // Blanks alone don't count as filled in. The kind of document isn't tested, as it starts as
  // 'cc'.
  if (tipo === 'visitante' && ![nombres, apellidos, documento, motivo_visita].every((text) => text.trim())) {
    return ['Faltan datos del visitante', 'Nombres, apellidos, documento y motivo son obligatorios.'];
  }
  if (tipo === 'sg_sst' && !employee_id) return ['Falta empleado'];
  // The temperature may be left out; once given, it has to lie within the limits, 34 and 42
  // included.
  if (temperatura !== null && (temperatura < TEMPERATURA.min || temperatura > TEMPERATURA.max)) {
    return ['Revisa la temperatura', `Va de ${TEMPERATURA.min} a ${TEMPERATURA.max} °C.`];
  }
  return null;
}

/**
 * Takes both kinds of person out of the form and puts back only the one that fits tipo, so an
 * employee chosen before switching to a visitor isn't sent.
 */
export function cuerpoDe({ visitante, employee_id, ...chequeo }: ChequeoNuevo): Omit<RegistroMonitoreoSalud, '_id'> {
  const person =
    chequeo.tipo === 'visitante'
      ? {
          visitante: {
            nombres: visitante.nombres.trim(),
            apellidos: visitante.apellidos.trim(),
            tipo_doc: visitante.tipo_doc,
            documento: visitante.documento.trim(),
            motivo_visita: visitante.motivo_visita.trim(),
          },
        }
      : { employee_id };
  // The state is worked out from the very values that are sent: 37.6 degrees goes out with
  // 'alerta'.
  return { ...chequeo, ...person, estado: autoEstado(chequeo) };
}
