/*
 * Makes the disciplinary area's records: the rules of conduct, the settings and some cases spread
 * over the past year. Each case takes its facts from HECHOS, whose code leads to the rule in
 * NORMAS that supplies the charge and the possible sanction. The case's state decides how many
 * stages are filled in, and their dates are counted from the day it was opened. Cases are made by
 * a function given to Collection, while rules and settings are built at once.
 */
import type { ConfigDisciplinario, NormaRit } from '@pages/disciplinario/norma-rit';
import type { EstadoProceso, ProcesoDisciplinario } from '@pages/disciplinario/proceso-disciplinario';
import { Collection } from '../core/collection';
import { diaDe } from './ausencias';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';
import { lines } from './names';

/**
 * Whatever NormaRit leaves open, a stored rule has its id, code, text and list of sanctions.
 */
export type NormaGuardada = NormaRit & { _id: string; codigo: string; texto: string; sanciones: string[] };

export interface ProcesoGuardado extends ProcesoDisciplinario {
  /**
   * The _id of a record in empleados.
   */
  employee_id: string;
  consecutivo: string;
  /**
   * Instant of opening, in UTC; the year in consecutivo is cut from it.
   */
  created_at: string;
  /** Of the file that was opened for the worker's exit or suspension. */
  retiro_id?: string;
  ausencia_id?: string;
}

export interface Disciplinario {
  procesos: Collection<ProcesoGuardado>;
  normasRit: Collection<NormaGuardada>;
  configDisciplinario: Collection<ConfigDisciplinario & { _id: string }>;
}

/**
 * Fixed _id of the single settings record, so it can be fetched without a search.
 */
export const CONFIG_DISCIPLINARIO = 'disciplinario';
/**
 * The keys are the values used in the second column of NORMAS.
 */
export const TIPOS_NORMA = { obligacion: 'Obligación', prohibicion: 'Prohibición', falta: 'Falta' } as const;
/**
 * Pads to four digits: number 7 of 2030 becomes PD-2030-0007.
 */
export const consecutivoDe = (year: string, numero: number): string => `PD-${year}-${String(numero).padStart(4, '0')}`;

/**
 * Columns: code, type, gravity, text, then up to three sanctions. sembrar reads the text as column
 * 3 and the first sanction as column 4, so a new column can't go before them. Blank sanctions are
 * dropped when the rules are stored, which leaves 69.9 with just one.
 */
const NORMAS = lines(`
  62.3|obligacion|leve|Presentarse al puesto con el uniforme completo y limpio.|Llamado de atención|Suspensión hasta 3 días|Suspensión hasta 8 días
  62.7|obligacion|grave|Hacer las rondas del puesto y registrarlas en la aplicación a la hora programada.|Llamado de atención|Suspensión hasta 8 días|Terminación con justa causa
  62.11|obligacion|grave|Informar de inmediato al centro de operaciones toda novedad del puesto.|Suspensión hasta 3 días|Suspensión hasta 8 días|Terminación con justa causa
  69.1|prohibicion|grave|Llegar tarde a la entrega del puesto sin causa justificada.|Llamado de atención|Suspensión hasta 3 días|Suspensión hasta 8 días
  69.4|prohibicion|gravisima|Abandonar el puesto de trabajo antes de que llegue el relevo.|Suspensión hasta 8 días|Terminación con justa causa|Terminación con justa causa
  69.6|prohibicion|gravisima|Dormir durante el turno.|Suspensión hasta 8 días|Terminación con justa causa|Terminación con justa causa
  69.9|prohibicion|gravisima|Presentarse al trabajo bajo el efecto de alcohol o de sustancias psicoactivas.|Terminación con justa causa||
  69.12|prohibicion|grave|Usar el celular personal para asuntos ajenos al servicio mientras se atiende la portería.|Llamado de atención|Suspensión hasta 3 días|Suspensión hasta 8 días
  69.15|prohibicion|gravisima|Prestar, manipular sin necesidad o descuidar el arma de dotación.|Suspensión hasta 8 días|Terminación con justa causa|
  71.2|falta|leve|No diligenciar la minuta del puesto con letra legible y sin tachones.|Llamado de atención|Llamado de atención|Suspensión hasta 3 días
`);

/**
 * Each code has to exist in NORMAS; otherwise the case gets an empty description and no possible
 * sanction.
 */
const HECHOS: readonly (readonly [codigo: string, hechos: string])[] = [
  ['69.1', 'Recibió el puesto cuarenta minutos después de la hora, sin avisar al supervisor.'],
  ['69.6', 'En la visita de las 3:10 a. m. el supervisor lo encontró dormido en la portería; hay registro fotográfico.'],
  ['62.7', 'Durante tres noches seguidas no hizo las rondas programadas y las anotó en la minuta como cumplidas.'],
  ['69.12', 'El cliente informa que atendía videollamadas mientras entraban visitantes sin registrarse.'],
  ['69.4', 'Dejó el puesto solo a las 5:20 a. m., antes de que llegara el relevo.'],
  ['62.11', 'No informó el hurto de una bicicleta hasta el día siguiente, cuando el residente presentó la queja.'],
];

/**
 * States of the eight newest cases, by index; older ones get theirs by arithmetic in sembrar.
 */
const ESTADOS: readonly EstadoProceso[] = ['apertura', 'citado', 'descargos', 'decision', 'recurso', 'apertura', 'citado', 'decision'];

/** Some open ones, one in each stage, and those of the last year. */
function sembrar({ now, empleados, archivo }: Around): ProcesoGuardado[] {
  const chance = new Chance('disciplinario');
  const autor = 'Claudia Patricia Ospina Salazar';
  // Leaves out holders of master access and then the first nine of the rest, who therefore never
  // get a case.
  const working = empleados.filter(({ estado, accesos_apps }) => estado === 'activo' && !accesos_apps?.master).slice(9);
  // With nobody left there are no cases, so pick is not called on an empty list.
  const count = working.length ? 26 : 0;
  return Array.from({ length: count }, (_, index): ProcesoGuardado => {
    // Past the eighth case, 9 and 18 are annulled, 14 and 21 archived and the rest closed. The
    // test for 9 comes first and would win at a shared multiple.
    const estado = ESTADOS[index] ?? (index % 9 === 0 ? 'anulado' : index % 7 === 0 ? 'archivado' : 'cerrado');
    // Newest first, thirteen days apart: index 0 was opened 4 days ago and index 25, the last, 329
    // days ago.
    const abierto = 4 + index * 13;
    // Day counted from the opening, negative for before it. For index 3, opened 43 days ago,
    // dia(12) is 31 days ago.
    const dia = (after: number): string => diaDe(dayFrom(now, after - abierto));
    // The stages that it has gone through.
    const until = ['apertura', 'citado', 'descargos', 'decision', 'recurso'].indexOf(estado);
    // Above 0 there is a citation, above 1 its receipt and the hearing, above 2 a decision. An
    // annulled case stops at the citation; closed and archived ones, absent from the list, give -1
    // and count as decided.
    const hasta = estado === 'anulado' ? 1 : until < 0 ? 3 : until;
    // The six facts take turns, so index 6 repeats the first.
    const [codigo, hechos] = HECHOS[index % HECHOS.length] ?? ['69.1', ''];
    const norma = NORMAS.find((row) => row[0] === codigo) ?? [];
    const resultado = index % 3 === 0 ? 'suspension' : 'llamado_atencion';
    // Also gives the year of the number. Numbers fall as index rises, so the newest case is 26 and
    // the oldest 1, in one run even across a change of year.
    const created_at = hoursFrom(now, -abierto * 24);
    // Index 2 was known 40 days before it was opened, beyond the 30 of dias_inmediatez; the
    // others, 3 days before. Index 1 is still waiting: its hearing is 3 days from now. An appeal
    // comes on day 15, two days after notification and within the 3 of dias_recurso.
    return {
      _id: chance.id(),
      employee_id: chance.pick(working)._id,
      consecutivo: consecutivoDe(created_at.slice(0, 4), count - index),
      created_at,
      estado,
      hechos,
      fecha_hechos: dia(index === 2 ? -45 : -6),
      fecha_conocimiento: dia(index === 2 ? -40 : -3),
      faltas: [{ codigo, norma: `Artículo ${codigo.split('.')[0] ?? ''}`, descripcion: norma[3] ?? '', gravedad: 'grave' }],
      sancion_posible: norma[4] ?? '',
      citacion:
        hasta > 0
          ? {
              fecha_notificacion: dia(1),
              fecha_diligencia: index < 2 ? diaDe(dayFrom(now, 3)) : dia(9),
              hora: '09:00',
              modalidad: 'presencial',
              lugar: 'Oficina principal, Talento Humano',
              dirige: autor,
              ...(hasta > 1 ? { recibida_at: dia(2), recibida_medio: 'firma electrónica' } : {}),
            }
          : undefined,
      descargos:
        hasta > 1
          ? {
              fecha: dia(9),
              acompanantes: '',
              asistio: true,
              renuncia_termino: false,
              acta: 'Reconoce lo ocurrido, explica que venía de un turno doble y se compromete a no repetirlo.',
            }
          : undefined,
      decision:
        hasta > 2
          ? {
              resultado,
              fecha: dia(12),
              fecha_notificacion: dia(13),
              motivacion: 'Los hechos quedaron probados y no se justificaron.',
              ...(resultado === 'suspension' ? { dias: '3', inicio: dia(20) } : {}),
            }
          : undefined,
      recurso: estado === 'recurso' ? { fecha: dia(15), argumentos: 'Pide que se tengan en cuenta sus ocho años sin faltas.' } : undefined,
      pruebas:
        index % 2 ? [{ _id: chance.id(), nombre: 'Informe del supervisor', url: archivo, aportada_por: 'empresa', fecha: dia(0) }] : [],
      historial: [{ texto: 'Se abrió el proceso.', fecha: created_at, autor }],
    };
  });
}

export function seedDisciplinario(around: Around): Disciplinario {
  // Separate from the generator in sembrar, so the ids of the rules don't depend on whether the
  // cases have been made yet.
  const chance = new Chance('normas-rit');
  return {
    procesos: new Collection(() => sembrar(around)),
    normasRit: new Collection(
      NORMAS.map(([codigo = '', tipo = '', gravedad = '', texto = '', ...sanciones], index): NormaGuardada => ({
        _id: chance.id(),
        codigo,
        tipo,
        gravedad: gravedad as NormaRit['gravedad'],
        texto,
        articulo: `Artículo ${codigo.split('.')[0] ?? ''}`,
        sanciones: sanciones.filter(Boolean),
        // One that is no longer charged.
        activo: index !== 9,
      })),
    ),
    configDisciplinario: new Collection([
      {
        _id: CONFIG_DISCIPLINARIO,
        empresa: 'Marovia Ltda',
        representante: 'Claudia Patricia Ospina Salazar',
        ciudad: 'Cali',
        dias_descargos: '5',
        dias_recurso: '3',
        dias_inmediatez: '30',
      },
    ]),
  };
}
