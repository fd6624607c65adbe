import type { Empleado } from '@company/empleado';
import { todayInColombia } from '@core/days/colombia';
import { noonDate } from '@core/days/days';
import { contarDiasHabiles } from '@core/days/holidays';
import type { AdjuntoAusencia, Ausencia } from '@shared/ausencias/ausencia';
import { SUBTIPOS_AUSENCIA } from '@shared/ausencias/ausencia';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around, Company } from './company';
import { dayFrom, hoursFrom } from './days';

interface AdjuntoGuardado extends AdjuntoAusencia {
  subido_por_nombre?: string;
  fecha?: string;
}

/** What each answer takes from the person's file. */
type DelEmpleado = 'empleado_nombre' | 'empleado_cedula' | 'cargo' | 'centro_costo' | 'foto_url';

/**
 * A period in which somebody doesn't work. A vacation request and the period that comes of it are one record, so that
 * its days count once, and come back once.
 */
export interface AusenciaGuardada extends Partial<Omit<Ausencia, DelEmpleado | 'adjuntos'>> {
  _id: string;
  employee_id: string;
  tipo: Ausencia['tipo'];
  estado: Ausencia['estado'];
  fecha_inicio: string | null;
  fecha_fin: string | null;
  /** Only where they were typed: a period from the paper archive counts what stands there. */
  dias?: number;
  adjuntos?: readonly AdjuntoGuardado[];
  /** Somebody looked at the support of a sick leave and wants another one. */
  soporte_pendiente?: boolean;
}

/** Days of vacation paid in money while the person kept working: nobody is absent for it. */
export interface VacacionPagada {
  _id: string;
  employee_id: string;
  estado: 'aprobada' | 'anulada';
  origen?: string;
  /** Of the payment. */
  fecha_inicio: string;
  dias: number;
  valor_pagado?: number | null;
  justificacion?: string | null;
  adjuntos?: readonly AdjuntoGuardado[];
  created_by_nombre?: string | null;
  created_at?: string;
}

/** Up to this day somebody went through the paper file, and so many days were left. */
export interface CorteVacaciones {
  /** That of the employee. */
  _id: string;
  /** YYYY-MM-DD */
  fecha: string;
  saldo: number;
  nota: string;
  por_nombre: string;
  en: string;
}

/** The one store of days off: absences, sick leaves, the planner, the shifts and the settlement read it. */
export interface Ausencias {
  ausencias: Collection<AusenciaGuardada>;
  vacacionesPagadas: Collection<VacacionPagada>;
  cortesVacaciones: Collection<CorteVacaciones>;
}

/* Days */

/** The Colombian day of an instant, whatever hour it carries. */
export const diaDe = (value: string): string => (value.length === 10 ? value : todayInColombia(Date.parse(value)));
/** A day as records keep it: its noon, far from any change of day. */
export const mediodia = (dia: string): string => `${dia}T17:00:00.000Z`;

interface Periodo {
  /** YYYY-MM-DD, both included. */
  desde: string;
  hasta: string;
}

/** Nothing for a request that has no days yet. */
export function periodoDe({ fecha_inicio, fecha_fin }: Pick<AusenciaGuardada, 'fecha_inicio' | 'fecha_fin'>): Periodo | null {
  return fecha_inicio && fecha_fin ? { desde: diaDe(fecha_inicio), hasta: diaDe(fecha_fin) } : null;
}

export const seCruzan = (one: Periodo, other: Periodo): boolean => one.desde <= other.hasta && other.desde <= one.hasta;

export const diasCalendario = ({ desde, hasta }: Periodo): number =>
  Math.max(0, Math.round((Date.parse(hasta) - Date.parse(desde)) / 86_400_000) + 1);
export const diasHabiles = ({ desde, hasta }: Periodo): number => contarDiasHabiles(noonDate(desde), noonDate(hasta));

/** Vacations take business days, everything else calendar days. */
export function diasDe(ausencia: AusenciaGuardada): number {
  const periodo = periodoDe(ausencia);
  return ausencia.dias ?? (periodo ? (ausencia.tipo === 'vacaciones' ? diasHabiles(periodo) : diasCalendario(periodo)) : 0);
}

/** An approved absence, as far as it lies in the period that was asked for. */
export interface DiasFuera extends Periodo {
  ausencia: AusenciaGuardada;
  /** Calendar days. */
  dias: number;
}

/** Who is away between two days (YYYY-MM-DD, both included), and how many of these days. */
export function ausenciasEntre({ ausencias }: Pick<Company, 'ausencias'>, desde: string, hasta: string): DiasFuera[] {
  return ausencias.all().flatMap((ausencia) => {
    const periodo = ausencia.estado === 'aprobada' && periodoDe(ausencia);
    if (!periodo || !seCruzan(periodo, { desde, hasta })) return [];
    const dentro = {
      desde: periodo.desde > desde ? periodo.desde : desde,
      hasta: periodo.hasta < hasta ? periodo.hasta : hasta,
    };
    return [{ ausencia, ...dentro, dias: diasCalendario(dentro) }];
  });
}

/* First records */

/** Kind and usual days. */
const TIPOS = [
  ['vacaciones', 15],
  ['incapacidad', 3],
  ['incapacidad', 8],
  ['permiso', 1],
  ['licencia', 5],
  ['suspension', 3],
  ['sancion', 1],
] as const;

const MOTIVOS = {
  vacaciones: 'Viaja con la familia.',
  incapacidad: 'Reposo ordenado por el médico tratante.',
  permiso: 'Diligencia personal que no puede hacer otro día.',
  licencia: 'Adjunta la constancia.',
  suspension: 'Por decisión del proceso disciplinario.',
  sancion: 'Amonestación escrita.',
} as const;

const RRHH = 'Claudia Patricia Ospina Salazar';

export function seedAusencias({ now, empleados, archivo, fotos }: Around): Ausencias {
  const chance = new Chance('ausencias');
  const detalles = new Chance('ausencias-detalles');
  const day = (days: number): string => mediodia(dayFrom(now, days).slice(0, 10));
  const working = empleados.filter(({ estado }: Empleado) => estado === 'activo');
  const daysHere = ({ fecha_ingreso }: Empleado): number => (now.getTime() - Date.parse(fecha_ingreso ?? now.toISOString())) / 86_400_000;
  /** Whoever has been here for a year has vacations. */
  const antiguos = working.filter((empleado) => daysHere(empleado) > 365);
  const soporte = (): AdjuntoGuardado => ({
    ...(detalles.percent(70)
      ? { url: archivo, nombre: 'Certificado', mime: 'application/pdf' }
      : { url: detalles.pick(fotos.novedad), nombre: 'Foto del certificado', mime: 'image/jpeg' }),
    subido_por_nombre: RRHH,
    fecha: hoursFrom(now, -detalles.whole(2, 200)),
  });

  let deVacaciones = 0;
  const recientes = Array.from({ length: working.length ? 90 : 0 }, (_, index): AusenciaGuardada | null => {
    const [tipo, dias] = TIPOS[index % TIPOS.length] ?? TIPOS[0];
    const start = chance.whole(-35, 20);
    const someone = chance.pick(working);
    const empleado = tipo === 'vacaciones' ? antiguos.at(-1 - deVacaciones++) : someone;
    const estado = chance.pick(['pendiente', 'aprobada', 'aprobada', 'aprobada', 'rechazada'] as const);
    const _id = chance.id();
    if (!empleado) return null;
    const asked = hoursFrom(now, Math.min(start, 0) * 24 - detalles.whole(3, 120));
    const delPortal = estado !== 'aprobada' || detalles.percent(40);
    const anulada = estado === 'aprobada' && start > 0 && detalles.percent(15);
    const subtipos = tipo === 'vacaciones' ? [] : Object.keys(SUBTIPOS_AUSENCIA[tipo]);
    // Some ask for vacations and leave the days to the company.
    const sinFechas = tipo === 'vacaciones' && estado === 'pendiente' && deVacaciones % 3 === 0;
    return {
      _id,
      fuente: tipo === 'vacaciones' && !delPortal ? 'vacacion' : 'ausencia',
      employee_id: empleado._id,
      tipo,
      subtipo: subtipos.length ? detalles.pick(subtipos) : null,
      estado: anulada ? 'anulada' : estado,
      origen: delPortal ? 'portal' : tipo === 'vacaciones' ? 'planificador' : 'master',
      fecha_inicio: sinFechas ? null : day(start),
      fecha_fin: sinFechas ? null : day(start + dias - 1),
      remunerada: tipo === 'incapacidad' || tipo === 'vacaciones' ? null : tipo !== 'suspension' && detalles.percent(60),
      descripcion: detalles.percent(70) ? MOTIVOS[tipo] : null,
      fecha_solicitud: asked,
      registrado_por: delPortal ? null : RRHH,
      ...(estado === 'pendiente' ? {} : { revisada_por_nombre: RRHH, revisada_en: hoursFrom(now, Math.min(start, 0) * 24 - 1) }),
      ...(estado === 'rechazada' ? { motivo_rechazo: 'Ese día no hay quién cubra el puesto.' } : {}),
      ...(anulada ? { motivo_anulacion: 'La persona pidió aplazarla.', anulada_por_nombre: RRHH, anulada_en: hoursFrom(now, -2) } : {}),
      adjuntos: tipo === 'incapacidad' ? (detalles.percent(55) ? [soporte()] : []) : detalles.percent(20) ? [soporte()] : [],
      observaciones: detalles.percent(20)
        ? [
            {
              autor_nombre: RRHH,
              fecha: hoursFrom(now, -detalles.whole(1, 30)),
              texto: 'Se avisó al coordinador del puesto.',
              adjuntos: [],
            },
          ]
        : [],
    };
  }).filter((ausencia) => ausencia !== null);

  // Most have rested once in each year of service; some of the others have a balance that nobody believes.
  const anteriores = antiguos.flatMap((empleado, index): AusenciaGuardada[] => {
    if (index % 4 === 3) return [];
    return Array.from({ length: Math.floor(daysHere(empleado) / 365) }, (_, year) => {
      const start = -Math.floor(daysHere(empleado)) + (year + 1) * 365 - detalles.whole(20, 60);
      const historico = year === 0 && index % 5 === 0;
      return {
        _id: chance.id(),
        fuente: 'vacacion' as const,
        employee_id: empleado._id,
        tipo: 'vacaciones' as const,
        estado: 'aprobada' as const,
        origen: historico ? 'historico' : 'planificador',
        fecha_inicio: day(start),
        fecha_fin: day(start + 16),
        ...(historico ? { dias: 15, descripcion: 'Carpeta física' } : {}),
        fecha_solicitud: day(start - 20),
        registrado_por: RRHH,
        revisada_por_nombre: RRHH,
        revisada_en: day(start - 20),
      };
    }).filter(({ fecha_fin }) => fecha_fin < day(-60));
  });

  // The planner holds the days of one request already: approving it links the two.
  const pedida = recientes.find(({ tipo, estado, fecha_inicio }) => tipo === 'vacaciones' && estado === 'pendiente' && !!fecha_inicio);
  const cargada = pedida && {
    ...pedida,
    _id: chance.id(),
    fuente: 'vacacion' as const,
    estado: 'aprobada' as const,
    origen: 'planificador',
    registrado_por: RRHH,
    revisada_por_nombre: RRHH,
    revisada_en: hoursFrom(now, -30),
    observaciones: [],
  };

  const vacacionesPagadas = antiguos
    .filter((_, index) => index % 12 === 5)
    .map((empleado, index) => ({
      _id: chance.id(),
      employee_id: empleado._id,
      estado: index === 1 ? ('anulada' as const) : ('aprobada' as const),
      origen: index === 2 ? 'historico' : 'planificador',
      fecha_inicio: day(-detalles.whole(20, 90)),
      dias: detalles.pick([3, 4.5, 7]),
      valor_pagado: index === 0 ? null : detalles.whole(180, 600) * 1000,
      justificacion: 'Compensación autorizada en la nómina del mes.',
      created_by_nombre: RRHH,
      created_at: day(-15),
    }));
  const cortesVacaciones = antiguos
    .filter((_, index) => index % 8 === 7)
    .map(({ _id }) => ({
      _id,
      fecha: dayFrom(now, -detalles.whole(90, 300)).slice(0, 10),
      saldo: detalles.pick([0, 1, 6.5, 12]),
      nota: 'Revisión de la carpeta física y la nómina',
      por_nombre: RRHH,
      en: hoursFrom(now, -24 * 80),
    }));
  return {
    ausencias: new Collection([...recientes, ...anteriores, ...(cargada ? [cargada] : [])]),
    vacacionesPagadas: new Collection(vacacionesPagadas),
    cortesVacaciones: new Collection(cortesVacaciones),
  };
}
