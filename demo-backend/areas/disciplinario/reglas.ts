import { noonDate, toIsoDay } from '@core/days/days';
import { sumarDias } from '@core/days/holidays';
import { same } from '@core/forms/same';
import {
  estaTerminado,
  type EstadoProceso,
  type EtapasProceso,
  type PlazosProceso,
  type VistaProceso,
} from '@pages/disciplinario/proceso-disciplinario';
import type { ConfigDisciplinario } from '@pages/disciplinario/norma-rit';
import type { NormaGuardada, ProcesoGuardado } from '../../company/disciplinario';
import { workingDaysFrom } from '../../core/working-days';

/* How a process goes on, as plain functions of what is stored. */

export const NOMBRES_ESTADO = {
  apertura: 'Apertura',
  citado: 'Citado a descargos',
  descargos: 'En descargos',
  decision: 'Con decisión',
  recurso: 'En recurso',
  cerrado: 'Cerrado',
  archivado: 'Archivado',
  anulado: 'Anulado',
} as const satisfies Record<EstadoProceso, string>;

export const RESULTADOS = {
  sin_sancion: 'Sin sanción',
  llamado_atencion: 'Llamado de atención',
  suspension: 'Suspensión',
  terminacion: 'Terminación con justa causa',
} as const;
export type Resultado = keyof typeof RESULTADOS;

export const esResultado = (value: unknown): value is Resultado => typeof value === 'string' && Object.hasOwn(RESULTADOS, value);

const DAY_MS = 86_400_000;

/** The day so many days after another, as records keep them. */
export const diaDespues = (dia: string, dias: number): string => toIsoDay(sumarDias(noonDate(dia) ?? new Date(), dias));

/** The working day that so many of them lead to, as records keep it. */
export function diaHabil(desde: string | null | undefined, dias: number): string | null {
  const day = noonDate(desde);
  return day && toIsoDay(workingDaysFrom(day, dias));
}

/** Whether both citations call the worker to the same hearing. */
export function esLaMismaDiligencia(una: EtapasProceso['citacion'] = {}, otra: EtapasProceso['citacion'] = {}): boolean {
  const cita = ({ fecha_diligencia, hora, modalidad, lugar }: EtapasProceso['citacion']): unknown[] => [
    ...[fecha_diligencia, hora, modalidad || 'presencial', lugar?.trim()],
  ];
  return same(cita(una), cita(otra));
}

/** The worker objected. */
export const hayRecurso = ({ recurso }: Pick<ProcesoGuardado, 'recurso'>): boolean =>
  !!recurso && (!!recurso.fecha || !!recurso.argumentos?.trim() || !!recurso.resultado);

/** What is to be done in the end: the answer to an appeal counts before the decision, and hidden fields don't count at all. */
export function decisionEnFirme({ decision, recurso }: Pick<ProcesoGuardado, 'decision' | 'recurso'>): {
  resultado: Resultado | null;
  dias?: string | null;
  inicio?: string | null;
} {
  const suspendido = decision?.resultado === 'suspension' ? { dias: decision.dias, inicio: decision.inicio } : {};
  if (recurso?.resultado === 'revoca') return { resultado: 'sin_sancion' };
  if (recurso?.resultado === 'modifica') {
    const resultado = esResultado(recurso.nuevo_resultado) ? recurso.nuevo_resultado : null;
    return resultado === 'suspension' ? { ...suspendido, resultado, dias: recurso.nuevos_dias } : { resultado };
  }
  return { resultado: esResultado(decision?.resultado) ? decision.resultado : null, ...suspendido };
}

/** Where nobody wrote its first day, a suspension begins with the answer or the decision that brings it. */
export const inicioDeSuspension = (proceso: Pick<ProcesoGuardado, 'decision' | 'recurso'>): string | null =>
  decisionEnFirme(proceso).inicio || proceso.recurso?.fecha_resolucion || proceso.decision?.fecha || null;

/** As far as its stages are filled. The answer that revokes the decision ends it. */
export function estadoSegun(proceso: ProcesoGuardado): EstadoProceso {
  const { estado, citacion, descargos, decision, recurso } = proceso;
  if (estaTerminado(estado)) return estado;
  if (recurso?.resultado === 'revoca') return 'archivado';
  if (hayRecurso(proceso)) return 'recurso';
  if (decision?.resultado) return 'decision';
  if (descargos?.fecha || descargos?.acta?.trim()) return 'descargos';
  return citacion?.fecha_diligencia ? 'citado' : 'apertura';
}

/** How often the worker has broken a rule by this process. What was annulled, archived or not sanctioned doesn't count. */
export function vecesDe(codigo: string, proceso: ProcesoGuardado, todos: readonly ProcesoGuardado[]): number {
  const before = todos.filter(
    (other) =>
      other.employee_id === proceso.employee_id &&
      other._id !== proceso._id &&
      other.created_at < proceso.created_at &&
      !['anulado', 'archivado'].includes(other.estado) &&
      !(other.estado === 'cerrado' && decisionEnFirme(other).resultado === 'sin_sancion') &&
      other.faltas?.some((falta) => falta.codigo === codigo),
  );
  return before.length + 1;
}

type Deducido = Pick<VistaProceso, 'pasos' | 'plazos' | 'faltas_info' | 'docs'>;

/** Progress, terms and documents. */
export function deducir(
  proceso: ProcesoGuardado,
  { normas, config, todos }: { normas: readonly NormaGuardada[]; config: ConfigDisciplinario; todos: readonly ProcesoGuardado[] },
): Deducido {
  const { citacion, descargos, decision, recurso, estado } = proceso;
  const dias = (value: unknown, fallback: number): number => Math.max(0, Math.floor(Number(value))) || fallback;
  const [dias_descargos, dias_recurso] = [dias(config.dias_descargos, 5), dias(config.dias_recurso, 3)];
  const codigos = [...new Set((proceso.faltas ?? []).flatMap(({ codigo }) => codigo ?? []))];
  const faltas_info = codigos.map((codigo) => {
    const vez = vecesDe(codigo, proceso, todos);
    const sanciones = normas.find((norma) => norma.codigo === codigo)?.sanciones ?? [];
    return { codigo, vez, sancion: sanciones[Math.min(vez, sanciones.length) - 1] ?? null };
  });
  const conocido = noonDate(proceso.fecha_conocimiento);
  const plazos: PlazosProceso = {
    inmediatez_dias: conocido && Math.max(0, Math.floor((Date.parse(proceso.created_at) - conocido.getTime()) / DAY_MS + 0.5)),
    inmediatez_referencia: dias(config.dias_inmediatez, 30),
    dias_descargos,
    dias_recurso,
    diligencia_desde: descargos?.renuncia_termino ? citacion?.fecha_notificacion : diaHabil(citacion?.fecha_notificacion, dias_descargos),
    // Two months from the second time on.
    suspension_max: faltas_info.some(({ vez }) => vez > 1) ? 60 : 8,
    recurso_hasta: decision?.resultado ? diaHabil(decision.fecha_notificacion, dias_recurso) : null,
  };
  const docs = {
    citacion: !!citacion?.fecha_diligencia,
    acta: !!descargos?.fecha,
    decision: !!decision?.resultado,
    recurso: !!recurso?.resultado,
  };
  const pasos = [
    { clave: 'cargos', nombre: 'Cargos', ok: codigos.length > 0 },
    { clave: 'citacion', nombre: 'Citación', ok: docs.citacion },
    { clave: 'recibida', nombre: 'Citación recibida', ok: !!citacion?.recibida_at },
    { clave: 'descargos', nombre: 'Descargos', ok: docs.acta },
    { clave: 'decision', nombre: 'Decisión', ok: docs.decision },
    { clave: 'cierre', nombre: 'Cierre', ok: estado === 'cerrado' },
  ];
  return { pasos, plazos, faltas_info, docs };
}

export const ETAPAS_GUARDADAS = ['citacion', 'descargos', 'decision', 'recurso'] as const satisfies readonly (keyof EtapasProceso)[];
