import type { ClaveFactor } from '@pages/programacion/programacion';
import type { AjustesTurnos } from './programacion';
import { diaSemana, festivo, inicioDe, sumaDias, TurnoProgramado } from './turnos';

/** Hours that are paid beyond the ordinary one, by their kind, and what they cost in ordinary hours. */
export interface HorasPagadas {
  horas: number;
  extra: number;
  detalle: Partial<Record<ClaveFactor, number>>;
  /** For each shift, times the value of an hour. */
  factor: ReadonlyMap<TurnoProgramado, number>;
}

const lunes = (fecha: string): string => sumaDias(fecha, -((diaSemana(fecha) + 6) % 7));

/** The shifts of a month, and those before it in the week in which it begins: their hours count for what is extra. */
export function conSuPrimeraSemana<T extends Pick<TurnoProgramado, 'fecha'>>(turnos: readonly T[], periodo: string): T[] {
  const desde = lunes(`${periodo}-01`);
  return turnos.filter(({ fecha }) => fecha >= desde && fecha.slice(0, 7) <= periodo);
}

/**
 * One person's shifts hour by hour: night, Sundays and holidays cost more, and what goes beyond the week's hours most.
 * A month may begin in the middle of one: the shifts that aren't paid with it only fill their week.
 */
export function horasPagadas(
  turnos: readonly TurnoProgramado[],
  ajustes: AjustesTurnos,
  sePaga: (turno: TurnoProgramado) => boolean = () => true,
): HorasPagadas {
  const { jornada_semanal, nocturno_inicio, nocturno_fin, factores } = ajustes;
  const porSemana = new Map<string, number>();
  const detalle: HorasPagadas['detalle'] = {};
  const factor = new Map<TurnoProgramado, number>();
  let [horas, extra] = [0, 0];
  for (const turno of [...turnos].sort((a, b) => inicioDe(a) - inicioDe(b))) {
    const semana = lunes(turno.fecha);
    if (!sePaga(turno)) {
      porSemana.set(semana, (porSemana.get(semana) ?? 0) + turno.horas);
      continue;
    }
    let costo = 0;
    for (let hora = turno.hora_inicio; hora < turno.hora_inicio + turno.horas; hora++) {
      const fecha = hora < 24 ? turno.fecha : sumaDias(turno.fecha, 1);
      const [esNoche, esFiesta] = [hora % 24 >= nocturno_inicio || hora % 24 < nocturno_fin, diaSemana(fecha) === 0 || festivo(fecha)];
      const hechas = (porSemana.get(semana) ?? 0) + 1;
      porSemana.set(semana, hechas);
      horas++;
      const clave = claveDe(hechas > jornada_semanal, esNoche, esFiesta);
      if (hechas > jornada_semanal) extra++;
      if (!clave) continue;
      detalle[clave] = (detalle[clave] ?? 0) + 1;
      costo += factores[clave];
    }
    factor.set(turno, costo);
  }
  return { horas, extra, detalle, factor };
}

function claveDe(esExtra: boolean, esNoche: boolean, esFiesta: boolean): ClaveFactor | null {
  if (esExtra) return esNoche ? (esFiesta ? 'HENF' : 'HEN') : esFiesta ? 'HEDF' : 'HED';
  if (esNoche) return esFiesta ? 'RNDF' : 'RN';
  return esFiesta ? 'RDF' : null;
}
