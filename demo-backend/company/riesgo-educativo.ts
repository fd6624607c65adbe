import { Agravantes, ConfigPriorizacion, FactorRiesgo, PESOS, ResultadoPriorizacion } from '@pages/educativa/priorizacion';
import { Prioridad, PRIORIDADES, ReporteEducativo } from '@pages/educativa/reporte-educativo';
import type { TipoHecho } from '@pages/educativa/tipo-hecho';

export const DE_FABRICA: ConfigPriorizacion = {
  pesos: { tipo: 30, recurrencia: 15, menores: 15, arma: 20, lesionados: 10, en_curso: 10 },
  recurrencia_dias: 30,
  recurrencia_tope: 5,
  umbrales: { critica: 75, alta: 50, media: 25 },
  sla_horas: { critica: 4, alta: 24, media: 72, baja: 120 },
};

const POR_URGENCIA = Object.keys(PRIORIDADES) as Prioridad[];
/** The more urgent, the smaller. */
export const urgencia = (prioridad: Prioridad): number => POR_URGENCIA.indexOf(prioridad);

const DAY = 86_400_000;

type Tipo = Pick<TipoHecho, 'prioridad_base' | 'prioridad_minima' | 'sla_horas'>;

/** In how many hours it is attended: the type says it, or else the priority. */
export const horasDe = (tipo: Tipo | undefined, prioridad: Prioridad, { sla_horas }: ConfigPriorizacion): number =>
  tipo?.sla_horas || sla_horas[prioridad] || 0;

type Hecho = Pick<ReporteEducativo, 'created_at'> & { _id?: string; institucion_id: string; tipo_hecho_id: string | null };
type Anterior = Hecho & Pick<ReporteEducativo, 'es_duplicado' | 'estado'>;

/** Events of the same type at the same school, counted back from the day on which this one was told. */
export function hechosIguales(todos: readonly Anterior[], hecho: Hecho, { recurrencia_dias }: ConfigPriorizacion): number {
  const until = Date.parse(hecho.created_at);
  const since = until - (recurrencia_dias ?? 0) * DAY;
  return todos.filter(({ _id, institucion_id, tipo_hecho_id, created_at, es_duplicado, estado }) => {
    if (!tipo_hecho_id || _id === hecho._id || es_duplicado || estado === 'descartado') return false;
    const at = Date.parse(created_at);
    return tipo_hecho_id === hecho.tipo_hecho_id && institucion_id === hecho.institucion_id && at >= since && at <= until;
  }).length;
}

/** Whole points that add up to the whole index: what rounding takes goes to those that lost most by it. */
function enteros(puntos: readonly number[], total: number): number[] {
  const whole = puntos.map(Math.floor);
  const missing = total - whole.reduce((sum, one) => sum + one, 0);
  const losers = puntos.map((exact, index) => ({ index, lost: exact - Math.floor(exact) })).sort((a, b) => b.lost - a.lost);
  for (const { index } of losers.slice(0, missing)) whole[index] = (whole[index] ?? 0) + 1;
  return whole;
}

/**
 * The risk index of a report, real or tried out: each factor is a share from 0 to 1 of its weight. What is empty
 * while somebody types in the settings counts as nothing.
 *
 * @param iguales Equal events of late.
 */
export function priorizar(
  config: ConfigPriorizacion,
  tipo: Tipo | undefined,
  { involucra_menores, hay_arma, hay_lesionados, en_curso }: Agravantes,
  iguales: number,
): ResultadoPriorizacion {
  const tope = config.recurrencia_tope ?? 0;
  const partes: Record<keyof typeof PESOS, number> = {
    tipo: (tipo?.prioridad_base ?? 0) / 5,
    recurrencia: tope > 0 ? Math.min(iguales / tope, 1) : 0,
    menores: Number(involucra_menores),
    arma: Number(hay_arma),
    lesionados: Number(hay_lesionados),
    en_curso: Number(en_curso),
  };
  const claves = Object.keys(PESOS) as (keyof typeof PESOS)[];
  const peso = (clave: keyof typeof PESOS): number => config.pesos[clave] ?? 0;
  const suma = claves.reduce((total, clave) => total + peso(clave), 0);
  const exactos = claves.map((clave) => (suma ? (peso(clave) * partes[clave] * 100) / suma : 0));
  const indice = Math.round(exactos.reduce((total, one) => total + one, 0));
  const puntos = enteros(exactos, indice);

  const alcanza = (['critica', 'alta', 'media'] as const).find((clave) => indice >= (config.umbrales[clave] || Infinity)) ?? 'baja';
  const piso = tipo?.prioridad_minima || 'baja';
  const prioridad = urgencia(piso) < urgencia(alcanza) ? piso : alcanza;
  return {
    indice,
    prioridad,
    sla_horas: horasDe(tipo, prioridad, config),
    detalle: claves.map((clave, index): FactorRiesgo => ({ etiqueta: PESOS[clave], puntos: puntos[index] ?? 0 })),
  };
}
