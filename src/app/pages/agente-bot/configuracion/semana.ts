/*
 * Turns a stored week into one that can be edited, checks it and puts it into words. semanaDe
 * comes first: it lays out seven days from Monday to Sunday, takes the first entry where a day
 * comes twice, and the other functions build on that order. copiarA hands back a new week and
 * leaves the given one untouched. Hours are HH:MM text throughout and are never turned into dates.
 */
import { DiaHorario, HorarioAtencion, RangoHorario } from './horario-atencion';

/** A week as it is edited: nothing is missing. */
export interface Semana {
  timezone: string;
  dias: DiaHorario[];
}

/**
 * Indexed by the day's number, so Sunday has to come first here although the week is shown from
 * Monday on.
 */
const DIAS = ['Domingo', 'Lunes', 'Martes', 'Miércoles', 'Jueves', 'Viernes', 'Sábado'];
const ZONA = 'America/Bogota';
const DE_LUNES_A_DOMINGO = [1, 2, 3, 4, 5, 6, 0];

export const nombreDia = (dia: number): string => DIAS[dia] ?? `Día ${dia}`;

/**
 * The ranges are cloned because copiarA gives one day's hours to several others: with shared
 * arrays, a change to Tuesday's would show up on Wednesday as well.
 */
const copiaDia = (dia: number, { activo, franjas, pausas }: Partial<DiaHorario> = {}): DiaHorario => ({
  dia,
  activo: !!activo,
  franjas: structuredClone(franjas ?? []),
  pausas: structuredClone(pausas ?? []),
});

/** Seven days from Monday on, whatever came: a day that were missing could never be chosen. */
export const semanaDe = ({ timezone, dias }: HorarioAtencion): Semana => ({
  timezone: timezone || ZONA,
  dias: DE_LUNES_A_DOMINGO.map((dia) =>
    copiaDia(
      dia,
      dias?.find((uno) => uno.dia === dia),
    ),
  ),
});

const HORA = /^([01]\d|2[0-3]):[0-5]\d$/;

/** The first range that doesn't run from an earlier hour to a later one; days that are off count, too. */
export function reparoDeSemana({ dias }: Semana): readonly [string, string] | null {
  for (const { dia, franjas, pausas } of dias) {
    for (const { desde, hasta } of [...franjas, ...pausas]) {
      const resumen = `Revisa el ${nombreDia(dia).toLowerCase()}`;
      // Has to come before the comparison: an empty start sorts before "18:00" and would pass as
      // earlier.
      if (!HORA.test(desde) || !HORA.test(hasta)) return [resumen, 'Hay una franja o una pausa a la que le falta una hora.'];
      // Comparing text is enough, since HORA demands two digits for hours and minutes. A range
      // across midnight is refused: "22:00" isn't before "02:00".
      if (desde >= hasta) return [resumen, `La hora de inicio (${desde}) tiene que ser anterior a la de fin (${hasta}).`];
    }
  }
  return null;
}

/** 13:30 reads 1:30 p. m. */
export function hora12(hora: string | undefined): string {
  // An empty part becomes NaN, as Number('') would be 0 and make a missing hour look like
  // midnight. Text that can't be read is given back as it came.
  const [horas = NaN, minutos = NaN] = (hora ?? '').split(':').map((parte) => (parte ? Number(parte) : NaN));
  if (Number.isNaN(horas) || Number.isNaN(minutos)) return hora ?? '';
  // 0 and 12 both leave 0 when divided by 12 and read as 12: 00:15 is 12:15 a. m., 12:00 is 12:00
  // p. m.
  return `${horas % 12 || 12}:${String(minutos).padStart(2, '0')} ${horas < 12 ? 'a. m.' : 'p. m.'}`;
}

/**
 * Order counts: the same two ranges the other way round are taken as different.
 */
const iguales = (unos: readonly RangoHorario[], otros: readonly RangoHorario[]): boolean =>
  unos.length === otros.length && unos.every(({ desde, hasta }, index) => desde === otros[index]?.desde && hasta === otros[index].hasta);
const rangos = (lista: readonly RangoHorario[], entre: string): string =>
  lista.map(({ desde, hasta }) => `${hora12(desde)} a ${hora12(hasta)}`).join(entre);

function diasDe(activos: readonly DiaHorario[]): string {
  // Places counted from Monday: 1 becomes 0, 6 becomes 5 and Sunday's 0 becomes 6, so that
  // Saturday and Sunday are neighbours.
  const lugares = activos.map(({ dia }) => (dia + 6) % 7).sort((a, b) => a - b);
  const [primero = 0, ultimo = 0] = [lugares[0], lugares.at(-1)];
  const seguidos = lugares.every((lugar, index) => lugar === primero + index);
  // Monday to Friday hold places 0 to 4, and adding 1 leads back to days 1 and 5: "Lunes a
  // viernes". Fewer than three days, or a gap, are listed by three letters each.
  if (seguidos && activos.length > 2) return `${nombreDia((primero + 1) % 7)} a ${nombreDia((ultimo + 1) % 7).toLowerCase()}`;
  return activos.map(({ dia }) => nombreDia(dia).slice(0, 3)).join(', ');
}

/** The week in one line. */
export function resumen({ dias }: Semana): string {
  const activos = dias.filter(({ activo }) => activo);
  const [uno] = activos;
  if (!uno) return 'Sin horario: se atiende siempre (no restringe el reparto).';
  const mismasFranjas = uno.franjas.length > 0 && activos.every(({ franjas }) => iguales(franjas, uno.franjas));
  const mismasPausas = uno.pausas.length > 0 && activos.every(({ pausas }) => iguales(pausas, uno.pausas));
  const horas = mismasFranjas ? rangos(uno.franjas, ' y ') : 'con horarios distintos por día';
  const pausas = mismasPausas
    ? ` · pausa de ${rangos(uno.pausas, ' y de ')}`
    : activos.some((dia) => dia.pausas.length)
      ? ' · con pausas distintas según el día'
      : '';
  return `${diasDe(activos)} · ${horas}${pausas}`;
}

/** Monday to Friday as the given day is. */
export const copiarA = (semana: Semana, origen: DiaHorario): Semana => ({
  ...semana,
  dias: semana.dias.map((uno) => (uno.dia === origen.dia || uno.dia === 0 || uno.dia === 6 ? uno : copiaDia(uno.dia, origen))),
});
