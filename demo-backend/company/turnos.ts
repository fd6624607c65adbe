import { esFestivo } from '@core/days/holidays';
import { noonDate } from '@core/days/days';
import type { CodigoTurno, Patron } from '@pages/programacion/programacion';
import type { ConfigPuesto } from '@pages/programacion/puesto';

/*
 * How a month of shifts comes about, as plain functions. Days are texts, hours are counted from the first day of all
 * on Colombia's clock, so that a night and the morning after it compare like any two numbers.
 */

export interface TurnoProgramado {
  _id: string;
  un_id: string;
  /** The day on which it begins. */
  fecha: string;
  turno: CodigoTurno;
  hora_inicio: number;
  horas: number;
  /** Which of the guards on duty at the same time. */
  plaza: number;
  /** Whose shift it is by the rotation. */
  titular_id: string | null;
  employee_id: string | null;
  adicional?: boolean;
  /** Somebody put the person there: it stays when the month is made again. */
  a_mano?: boolean;
  /** Straight from a night shift into this day shift. */
  reves?: boolean;
  motivo?: string;
}

type Horario = Pick<TurnoProgramado, 'fecha' | 'turno' | 'hora_inicio' | 'horas'>;

export function agrupar<T, K>(items: readonly T[], keyOf: (item: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>();
  for (const item of items) {
    const group = groups.get(keyOf(item));
    if (group) group.push(item);
    else groups.set(keyOf(item), [item]);
  }
  return groups;
}

const DAY_MS = 86_400_000;
const HOUR_MS = 3_600_000;

/** Each shift is compared with many others, by few days. */
const numeros = new Map<string, number>();

export function diaNumero(fecha: string): number {
  const known = numeros.get(fecha) ?? Date.parse(fecha) / DAY_MS;
  numeros.set(fecha, known);
  return known;
}

export const sumaDias = (fecha: string, dias: number): string => new Date(Date.parse(fecha) + dias * DAY_MS).toISOString().slice(0, 10);
export const horaActual = (now = Date.now()): number => now / HOUR_MS - 5;
/** The instant of such an hour, as records keep it. */
export const instante = (hora: number): string => new Date((hora + 5) * HOUR_MS).toISOString();

export const inicioDe = ({ fecha, hora_inicio }: Horario): number => diaNumero(fecha) * 24 + hora_inicio;
export const finDe = (turno: Horario): number => inicioDe(turno) + turno.horas;

/** 0: Sunday. */
export const diaSemana = (fecha: string): number => new Date(fecha).getUTCDay();
export const festivo = (fecha: string): boolean => esFestivo(noonDate(fecha) ?? new Date(NaN));

export function diasDelMes(periodo: string): string[] {
  const first = `${periodo}-01`;
  return Array.from({ length: 31 }, (_, index) => sumaDias(first, index)).filter((fecha) => fecha.startsWith(periodo));
}

export const mesSiguiente = (periodo: string): string => sumaDias(`${periodo}-01`, 31).slice(0, 7);

export const HORAS: Readonly<Record<'D' | 'N', Pick<Horario, 'hora_inicio' | 'horas'>>> = {
  D: { hora_inicio: 6, horas: 12 },
  N: { hora_inicio: 18, horas: 12 },
};

const hora = (value: number): string => `${String(value % 24).padStart(2, '0')}:00`;
export const horarioTexto = ({ hora_inicio, horas }: Pick<Horario, 'hora_inicio' | 'horas'>): string =>
  `${hora(hora_inicio)} a ${hora(hora_inicio + horas)}`;

/* Rotations */

const BLOQUES = ['días', 'noches', 'descansos'];

/** "3x3x2=3-3-2" as a choice: it is stored by its blocks, so that a post keeps it whatever it is called later. */
export function patronDe(linea: string): Patron | null {
  const [, nombre = '', clave = ''] = /^\s*([^=|]+?)\s*=\s*(\d{1,2}(?:-\d{1,2}){1,2})\s*$/.exec(linea) ?? [];
  const bloques = clave.split('-').map(Number);
  if (!nombre || bloques.some((dias) => dias < 1)) return null;
  const is24h = bloques.length === 3;
  const words = is24h ? BLOQUES : ['turnos', 'descansos'];
  return {
    clave,
    nombre: `${nombre} (${bloques.map((dias, index) => `${dias} ${words[index]}`).join(', ')})`,
    tipo: is24h ? '24h' : '12h',
  };
}

/** A letter for each day of the rotation; none for a fixed schedule. */
export function cicloDe({ esquema, patron, franjas }: ConfigPuesto): string[] {
  if (esquema === 'fijo' || !patron) return [];
  const bloques = patron.split('-').map(Number);
  const letras = bloques.length === 3 ? ['D', 'N', 'X'] : [franjas === 'N' ? 'N' : 'D', 'X'];
  return bloques.flatMap((dias, index) => Array.from({ length: dias }, () => letras[index] ?? 'X'));
}

/** Complete enough to take a crew. */
export function esValido(config: ConfigPuesto): boolean {
  if (config.esquema === 'fijo') return (config.horas ?? 0) > 0;
  return !!config.patron && config.patron.split('-').length === (config.franjas === 'DN' ? 3 : 2);
}

export const SEMANAS: Readonly<Record<string, { nombre: string; dias: readonly number[] }>> = {
  LD: { nombre: 'Lunes a domingo', dias: [0, 1, 2, 3, 4, 5, 6] },
  LS: { nombre: 'Lunes a sábado', dias: [1, 2, 3, 4, 5, 6] },
  LV: { nombre: 'Lunes a viernes', dias: [1, 2, 3, 4, 5] },
  SD: { nombre: 'Sábados y domingos', dias: [0, 6] },
};

/** What the client contracted for a day: each shift as often as guards stand there at the same time. */
export function turnosContratados(config: ConfigPuesto, fecha: string): (Horario & { plaza: number })[] {
  const { semana, festivos, desde, hasta, esquema, franjas } = config;
  const served = (SEMANAS[semana] ?? SEMANAS['LD'])?.dias.includes(diaSemana(fecha));
  if (!served || (!festivos && festivo(fecha)) || (desde && fecha < desde) || (hasta && fecha > hasta)) return [];
  const codigos = esquema === 'fijo' ? ['F' as const] : franjas === 'DN' ? (['D', 'N'] as const) : [franjas];
  const propio = { hora_inicio: config.hora_inicio ?? 6, horas: config.horas ?? 8 };
  return codigos.flatMap((turno) =>
    Array.from({ length: config.servicios ?? 1 }, (_, plaza) => ({ fecha, turno, plaza, ...(turno === 'F' ? propio : HORAS[turno]) })),
  );
}

/** How many people it takes. */
export function necesita(config: ConfigPuesto): number {
  const servicios = config.servicios ?? 1;
  const ciclo = cicloDe(config);
  if (!ciclo.length) return config.semana === 'LD' ? Math.ceil((servicios * 7) / 6) : servicios;
  const turnos = [...new Set(ciclo)].filter((letra) => letra !== 'X').map((letra) => ciclo.filter((otra) => otra === letra).length);
  return Math.ceil((servicios * ciclo.length) / Math.min(...turnos));
}

/** Where in the cycle somebody stands, and in which month that was said: it counts on from that month's first day. */
export interface Fase {
  posicion: number | null;
  periodo: string;
  /** What somebody without one got among the others: it stays while he or she stays, whoever else comes or goes. */
  dada?: { posicion: number; periodo: string };
}

const modulo = (value: number, by: number): number => ((value % by) + by) % by;

/** The day of the cycle on which somebody stands. */
export const posicionEn = ({ posicion, periodo }: Fase, fecha: string, ciclo: readonly string[]): number | null =>
  posicion === null || !ciclo.length ? null : modulo(posicion + diaNumero(fecha) - diaNumero(`${periodo}-01`), ciclo.length);

/** Whoever has no phase gets the one that fills most gaps of the others, and keeps it from month to month. */
export function fasesCompletas(ciclo: readonly string[], fases: readonly Fase[], servicios: number): Fase[] {
  const start = '2024-01';
  const letra = (posicion: number, dia: number): string => ciclo[(posicion + dia) % ciclo.length] ?? 'X';
  const taken = fases.map((fase) => posicionEn(fase.posicion === null && fase.dada ? fase.dada : fase, `${start}-01`, ciclo));
  const covered = (dia: number, wanted: string): number =>
    taken.filter((posicion) => posicion !== null && letra(posicion, dia) === wanted).length;
  const gain = (posicion: number): number =>
    ciclo.filter((_, dia) => letra(posicion, dia) !== 'X' && covered(dia, letra(posicion, dia)) < servicios).length;
  return fases.map((fase, index) => {
    if (taken[index] === null && ciclo.length) {
      const gains = ciclo.map((_, posicion) => gain(posicion));
      taken[index] = gains.indexOf(Math.max(...gains));
    }
    return fase.posicion === null ? { posicion: taken[index] ?? null, periodo: start } : fase;
  });
}

/* Who can take a shift */

/** So many hours lie between two shifts of the plan. */
const DESCANSO = 11;

const esNocturno = (turno: Horario): boolean => turno.turno === 'N' || turno.hora_inicio + turno.horas > 24;

/**
 * What speaks against one more shift: another one at that hour, a day shift straight after a night shift, or just
 * no rest in between (`doble`).
 */
export function choque(turno: Horario, suyos: readonly Horario[]): 'ocupado' | 'reves' | 'doble' | null {
  const [from, to] = [inicioDe(turno), finDe(turno)];
  if (suyos.some((otro) => inicioDe(otro) < to && finDe(otro) > from)) return 'ocupado';
  const seguido = (antes: Horario, luego: Horario): boolean => {
    const gap = inicioDe(luego) - finDe(antes);
    return gap >= 0 && gap < DESCANSO;
  };
  const alReves = (antes: Horario, luego: Horario): boolean => seguido(antes, luego) && esNocturno(antes) && !esNocturno(luego);
  if (suyos.some((otro) => alReves(otro, turno) || alReves(turno, otro))) return 'reves';
  return suyos.some((otro) => seguido(otro, turno) || seguido(turno, otro)) ? 'doble' : null;
}

/** The run of working days that a shift on this day would be part of. */
export function diasSeguidos(fecha: string, suyos: readonly Horario[]): number {
  const dias = new Set(suyos.map((turno) => turno.fecha));
  let count = 1;
  for (let dia = sumaDias(fecha, -1); dias.has(dia); dia = sumaDias(dia, -1)) count++;
  for (let dia = sumaDias(fecha, 1); dias.has(dia); dia = sumaDias(dia, 1)) count++;
  return count;
}

/** Shifts by who does them. */
export class Agenda {
  private readonly porPersona = new Map<string, TurnoProgramado[]>();

  constructor(turnos: readonly TurnoProgramado[]) {
    for (const turno of turnos) this.add(turno);
  }

  add(turno: TurnoProgramado): void {
    if (!turno.employee_id) return;
    const suyos = this.porPersona.get(turno.employee_id);
    if (suyos) suyos.push(turno);
    else this.porPersona.set(turno.employee_id, [turno]);
  }

  de(employee_id: string): readonly TurnoProgramado[] {
    return this.porPersona.get(employee_id) ?? [];
  }
}

/* The month */

export interface PuestoConCuadrilla {
  un_id: string;
  config: ConfigPuesto;
  titulares: readonly ({ employee_id: string } & Fase)[];
}

export interface Relevo {
  employee_id: string;
  /** Posts whose gaps the person fills, in this order. */
  ruta: readonly string[];
}

export interface PlanPedido {
  dias: readonly string[];
  puestos: readonly PuestoConCuadrilla[];
  relevantes: readonly Relevo[];
  /** All shifts that stay as they are, of any post and month. */
  quedan: readonly TurnoProgramado[];
  /** What has begun by then is past, and isn't planned any more. */
  ahora: number;
  /** Whether somebody works on that day: neither absent nor retired. */
  trabaja: (employee_id: string, fecha: string) => boolean;
  id: (turno: TurnoProgramado) => string;
}

/** A shift's place in the plan, whoever does it. */
export const lugarDe = ({ un_id, fecha, turno, plaza }: Pick<TurnoProgramado, 'un_id' | 'fecha' | 'turno' | 'plaza'>): string =>
  [un_id, fecha, turno, plaza].join();

/** Working days in a row after which a reliever rests. */
const RELEVO_SEGUIDOS = 6;

/** The shifts that the contracts ask for and that aren't there yet, with whoever the rotations bring. */
export function programar({ dias, puestos, relevantes, quedan, ahora, trabaja, id }: PlanPedido): TurnoProgramado[] {
  const agenda = new Agenda(quedan);
  const taken = new Set(quedan.filter(({ adicional }) => !adicional).map(lugarDe));
  const libre = (employee_id: string, turno: TurnoProgramado): boolean =>
    trabaja(employee_id, turno.fecha) && choque(turno, agenda.de(employee_id)) === null;
  const give = (turno: TurnoProgramado, employee_id: string): void => {
    turno.employee_id = employee_id;
    agenda.add(turno);
  };

  const fases = new Map(
    puestos.map(({ un_id, config, titulares }) => [un_id, fasesCompletas(cicloDe(config), titulares, config.servicios ?? 1)]),
  );
  return dias.flatMap((fecha) => {
    const abiertos = puestos.flatMap(({ un_id, config, titulares }) => {
      const turnos = turnosContratados(config, fecha)
        .map((turno): TurnoProgramado => ({ _id: '', un_id, ...turno, titular_id: null, employee_id: null }))
        .filter((turno) => !taken.has(lugarDe(turno)) && inicioDe(turno) > ahora);
      const ciclo = cicloDe(config);
      const deTurno = titulares.map(({ employee_id }, index) => {
        const posicion = posicionEn(fases.get(un_id)?.[index] ?? { posicion: null, periodo: '' }, fecha, ciclo);
        return { employee_id, turno: posicion === null ? 'F' : ciclo[posicion] };
      });
      // Whoever is there comes first; the gap that is left is that of whoever isn't.
      for (const present of [true, false]) {
        for (const { employee_id, turno: letra } of deTurno) {
          const suyo = turnos.find(({ turno, titular_id }) => turno === letra && !titular_id);
          if (!suyo || turnos.some(({ titular_id }) => titular_id === employee_id) || libre(employee_id, suyo) !== present) continue;
          suyo.titular_id = employee_id;
          if (present) give(suyo, employee_id);
        }
      }
      return turnos;
    });
    for (const { employee_id, ruta } of relevantes) {
      const huecos = ruta.flatMap((un_id) => abiertos.filter((turno) => turno.un_id === un_id && !turno.employee_id));
      const hueco = huecos.find((turno) => libre(employee_id, turno));
      if (hueco && diasSeguidos(fecha, agenda.de(employee_id)) <= RELEVO_SEGUIDOS) give(hueco, employee_id);
    }
    return abiertos.map((turno) => Object.assign(turno, { _id: id(turno) }));
  });
}
