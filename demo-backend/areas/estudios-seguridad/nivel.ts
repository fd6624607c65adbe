import { EstudioSeguridad, riesgoDe } from '@pages/estudios-seguridad/estudio-seguridad';

const average = (values: readonly number[]): number => values.reduce((sum, value) => sum + value, 0) / values.length;

const DESDE = [
  [70, 'critico'],
  [50, 'alto'],
  [30, 'medio'],
  [0, 'bajo'],
] as const;

/**
 * How much a site is at risk, out of 100: half by the factors that were rated, half by its weakest spot. What wasn't
 * looked at yet doesn't count, and without either there is no level.
 */
export function nivelDelEstudio({ datos, puntos = [] }: EstudioSeguridad): Required<Pick<EstudioSeguridad, 'nivel' | 'puntaje'>> {
  const factores = Object.values(datos?.factores ?? {}).flatMap((valor) => valor ?? []);
  const riesgos = puntos.flatMap((punto) => (punto.tipo === 'vulnerable' ? (riesgoDe(punto)?.valor ?? []) : []));
  const partes = [
    ...(factores.length ? [((average(factores) - 1) / 4) * 100] : []),
    ...(riesgos.length ? [(Math.max(...riesgos) / 25) * 100] : []),
  ];
  if (!partes.length) return { nivel: null, puntaje: null };
  const puntaje = Math.round(average(partes));
  return { puntaje, nivel: DESDE.find(([desde]) => puntaje >= desde)?.[1] ?? 'bajo' };
}
