import { instantOf } from '@core/days/days';
import { same } from '@core/forms/save-whole';

export interface PreguntaPrueba {
  texto: string;
  /** Two to eight. */
  opciones: string[];
  /** Position of the right option. */
  correcta: number;
  puntos?: number | null;
}

/** A multiple-choice test for whoever applies or works here. */
export interface PruebaSeleccion {
  _id: string;
  nombre: string;
  minutos?: number | null;
  /** Needed to pass. */
  minimo_pct?: number | null;
  instrucciones?: string | null;
  mezclar: boolean;
  activo: boolean;
  preguntas: PreguntaPrueba[];
}

/** A test on its way to one person, and what came of it. */
export interface EnvioPrueba {
  _id: string;
  nombre?: string;
  email?: string;
  prueba: string;
  created_at?: string;
  iniciado_at?: string | null;
  terminado_at?: string | null;
  puntaje_pct?: number | null;
  aprobado?: boolean;
}

export interface ResultadoPrueba {
  item: EnvioPrueba;
  /** `marcada` is negative where the person left the question out. */
  detalle: { texto: string; opciones: string[]; correcta: number; marcada: number }[];
}

export const MAX_OPCIONES = 8;
const MIN_OPCIONES = 2;

export const preguntaNueva = (opciones = MIN_OPCIONES): PreguntaPrueba => ({
  texto: '',
  opciones: Array.from({ length: opciones }, () => ''),
  correcta: 0,
  puntos: 1,
});

export const pruebaNueva = (): Partial<PruebaSeleccion> => ({
  nombre: '',
  minutos: 30,
  minimo_pct: 70,
  mezclar: true,
  activo: true,
  preguntas: [preguntaNueva(3)],
});

/**
 * Questions have no keys. So those that a colleague added or changed stay beside the ones written here, and whoever
 * saves decides; only what was taken out or changed here goes.
 */
export function preguntasDeAmbos(
  suyas: readonly PreguntaPrueba[],
  antes: readonly PreguntaPrueba[],
  mias: readonly PreguntaPrueba[],
): PreguntaPrueba[] {
  const has = (list: readonly PreguntaPrueba[], pregunta: PreguntaPrueba): boolean => list.some((other) => same(other, pregunta));
  const juntas = suyas.filter((pregunta) => has(mias, pregunta) || !has(antes, pregunta));
  for (const [place, pregunta] of mias.entries()) {
    if (!has(antes, pregunta) && !has(juntas, pregunta)) juntas.splice(place, 0, pregunta);
  }
  return juntas;
}

/** Takes an option out of a question that has more than two. The mark stays with the right answer. */
export function quitarOp(pregunta: PreguntaPrueba, posicion: number): void {
  if (pregunta.opciones.length <= MIN_OPCIONES) return;
  pregunta.opciones.splice(posicion, 1);
  if (posicion < pregunta.correcta) pregunta.correcta--;
  if (pregunta.correcta >= pregunta.opciones.length) pregunta.correcta = 0;
}

/** How long somebody took, in whole minutes. */
export function minutosDe({ iniciado_at, terminado_at }: EnvioPrueba): number | string {
  const [inicio, fin] = [instantOf(iniciado_at), instantOf(terminado_at)];
  return inicio && fin ? Math.round((fin.getTime() - inicio.getTime()) / 60_000) : '—';
}
