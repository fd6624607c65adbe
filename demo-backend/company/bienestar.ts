/*
 * Makes up the wellbeing programme's demo records: cases of employees who asked for a talk or went
 * through something hard, monthly mood answers, and one settings record. seedBienestar hands the
 * first two to their collections as functions and the settings as a ready array. Both seeders
 * start from the active employees and draw from a Chance of their own, so an extra draw in one
 * leaves the other's sequence alone.
 */
import { monthInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import type { ContactoBienestar } from '@pages/bienestar/caso-bienestar';
import type { ConfigBienestar } from '@pages/bienestar/config-bienestar';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';
import type { DeEmpleado } from './employees';

export type CasoGuardado = DeEmpleado<{
  _id: string;
  origen: 'trabajador' | 'evento';
  tema: string;
  contacto?: string;
  horario?: string;
  mensaje?: string;
  creado_por?: string;
  created_at: string;
  estado: 'abierto' | 'cerrado';
  /**
   * The seeder sets this together with cerrado_at and cerrado_por, and only on closed cases.
   */
  cierre?: string;
  cierre_nota?: string;
  cerrado_at?: string;
  cerrado_por?: string;
  seguimientos: ContactoBienestar[];
}>;

/** An answer to "¿Cómo se siente hoy?". Nobody can tell whose it is: the voice is another one each month. */
export interface RespuestaAnimo {
  _id: string;
  mes: string;
  voz: string;
  un_id: string;
  centro: string;
  valor: number;
}

export interface Bienestar {
  casosBienestar: Collection<CasoGuardado>;
  animo: Collection<RespuestaAnimo>;
  configBienestar: Collection<ConfigBienestar & { _id: string }>;
}

export const CONFIG_BIENESTAR = 'bienestar';

const MENSAJES = [
  ['familia', 'Mi mamá está hospitalizada y no sé cómo organizar los turnos.'],
  ['sueno', 'Llevo semanas sin dormir bien después del turno de noche.'],
  ['trabajo', 'Quisiera hablar con alguien sobre lo que pasó en el puesto.'],
  ['economico', 'Estoy muy preocupado por unas deudas.'],
  ['animo', ''],
] as const;
const MOTIVOS = [
  'Estuvo en el hurto del puesto el fin de semana',
  'Atendió a la persona accidentada en la portería',
  'Un visitante lo amenazó durante el turno',
  'Falleció un familiar cercano',
] as const;

const CLAUDIA = 'Claudia Patricia Ospina Salazar';

/** Some wait for their first call, one of them for too long; others were spoken with; a third is closed. */
function seedCasos({ now, empleados }: Around): CasoGuardado[] {
  const chance = new Chance('bienestar');
  const people = empleados.filter(({ estado }) => estado === 'activo');
  return Array.from({ length: 34 }, (_, index): CasoGuardado => {
    // Cases 0 to 13 are open, the other twenty closed.
    const cerrado = index >= 14;
    // Age of the case in hours. The first five are fixed, so that deadlines fall on both sides of
    // now: case 0 came in 5 hours ago and is due in 19, case 1 came in 40 hours ago and was due 16
    // hours ago.
    const hours = cerrado ? 24 * chance.whole(20, 330) : ([5, 40, 9, 60, 30][index] ?? 24 * chance.whole(3, 12));
    const pide = index % 3 !== 2;
    const [tema, mensaje] = pide ? chance.pick(MENSAJES) : (['evento', chance.pick(MOTIVOS)] as const);
    const contactado = cerrado || index >= 4;
    // What lies days back happened at office hours.
    const at = hours < 72 ? now : new Date(Date.parse(dayFrom(now, 0)) + (8 + ((index * 0.37) % 9)) * 3_600_000);
    // Offsets are in hours from at, negative for the past. Each entry draws an id, so the order in
    // which entries are built is part of the sequence of draws.
    const entry = (tipo: string, para: number, more: Partial<ContactoBienestar> = {}): ContactoBienestar => ({
      _id: chance.id(),
      tipo,
      para: hoursFrom(at, para),
      ...more,
    });
    // Spread into an entry, this marks the contact as made; an entry without it is still pending.
    const hecho = (done: number, resultado: string, nota = ''): Partial<ContactoBienestar> => ({
      hecho_at: hoursFrom(at, done),
      hecho_por: CLAUDIA,
      resultado,
      nota,
    });
    // The same 24 and 48 hours as plazo_hablar and plazo_evento in the settings, but written
    // separately: changing the settings doesn't move these deadlines.
    const first = -hours + (pide ? 24 : 48);
    const called = -hours + chance.whole(1, 3);
    // Steps of 7 spread the cases over the staff: among 50 active people, case 0 goes to index 3
    // and case 1 to index 10. Closing comes 15 days after opening, which is already past because
    // closed cases are at least 20 days old. The 30-day follow-up is then settled as no_aplica at
    // that same moment.
    return {
      _id: chance.id(),
      employee_id: people[(index * 7 + 3) % people.length]?._id ?? '',
      origen: pide ? 'trabajador' : 'evento',
      tema,
      mensaje,
      ...(pide
        ? {
            contacto: chance.pick(['llamada', 'mensaje', 'presencial']),
            horario: chance.pick(['En la mañana', 'Después de las 2 p. m.', '']),
          }
        : {}),
      ...(pide ? {} : { creado_por: CLAUDIA }),
      created_at: hoursFrom(at, -hours),
      estado: cerrado ? 'cerrado' : 'abierto',
      ...(cerrado
        ? {
            cierre: chance.pick(['resuelto', 'resuelto', 'remitido', 'no_acepta', 'sin_contacto', 'cancelado']),
            cerrado_at: hoursFrom(at, -hours + 24 * 15),
            cerrado_por: CLAUDIA,
          }
        : {}),
      seguimientos: contactado
        ? [
            ...(index % 4 ? [] : [entry('primer_contacto', first, hecho(called, 'no_contesto', 'Timbra y no responde.'))]),
            entry('primer_contacto', first, hecho(called + 1, 'contactado', 'Agradece la llamada; se acuerda otra.')),
            entry('seguimiento', -hours + 24 * 7, cerrado ? hecho(-hours + 24 * 7, 'contactado') : {}),
            ...(cerrado ? [entry('seguimiento', -hours + 24 * 30, hecho(-hours + 24 * 15, 'no_aplica'))] : []),
          ]
        : [entry('primer_contacto', first)],
    };
  });
}

/** Eight months of answers. In the first one the programme had just begun, and hardly anybody answered. */
function seedAnimo({ now, empleados }: Around): RespuestaAnimo[] {
  const chance = new Chance('animo');
  const people = empleados.filter(({ estado, un_id, centro_costo_ciudad }) => estado === 'activo' && !!un_id && !!centro_costo_ciudad);
  const months = Array.from({ length: 8 }, (_, back) => {
    const [year = 0, month = 1] = monthInColombia(now.getTime()).split('-').map(Number);
    // Date.UTC carries a negative month into the year before: from 2025-03, five months back is
    // month -3, which gives 2024-10. Building and printing both in UTC keeps the first day from
    // slipping into another month.
    return new Date(Date.UTC(year, month - 1 - back, 1)).toISOString().slice(0, 7);
  });
  // The voice number is the position among that month's respondents, after the filter, so the same
  // number in two months doesn't point to the same person.
  return months.flatMap((mes, back) =>
    people
      .filter((_, index) => (back === 7 ? index < 3 : chance.percent(70)))
      .flatMap(({ un_id, centro_costo_ciudad }, voice) => {
        // One mood per voice and month, from which its answers stray by one at most; a 5 that
        // strays upwards stays 5.
        const humour = chance.whole(2, 5);
        return Array.from({ length: chance.whole(1, 9) }, () => ({
          _id: chance.id(),
          mes,
          voz: `${mes}-${voice}`,
          un_id: idOf(un_id) ?? '',
          centro: idOf(centro_costo_ciudad) ?? '',
          valor: Math.min(5, Math.max(1, humour + chance.whole(-1, 1))),
        }));
      }),
  );
}

export function seedBienestar(around: Around): Bienestar {
  return {
    casosBienestar: new Collection(() => seedCasos(around)),
    animo: new Collection(() => seedAnimo(around)),
    configBienestar: new Collection<ConfigBienestar & { _id: string }>([
      {
        _id: CONFIG_BIENESTAR,
        activo: true,
        hablar: true,
        animo: true,
        plazo_hablar: 24,
        plazo_evento: 48,
        seguimientos: '7, 30',
        lineas: 'Línea de la vida>106\nBienestar Marovia>602 485 1215',
      },
    ]),
  };
}
