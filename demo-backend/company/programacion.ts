import type { Empleado } from '@company/empleado';
import { todayInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import type { ConfigProgramacion } from '@pages/programacion/ajustes';
import type { ClaveFactor } from '@pages/programacion/programacion';
import { ConfigPuesto, configDe } from '@pages/programacion/puesto';
import { Collection } from '../core/collection';
import { ausenciasEntre } from './ausencias';
import { Chance } from './chance';
import type { Around, Base, Company } from './company';
import {
  Agenda,
  agrupar,
  choque,
  cicloDe,
  diasDelMes,
  diasSeguidos,
  Fase,
  mesSiguiente,
  necesita,
  programar,
  PuestoConCuadrilla,
  Relevo,
  sumaDias,
  TurnoProgramado,
} from './turnos';
import { Vinculo, vinculoEn, vinculosDe } from './vinculos';

/** What a client contracted for a site: its guards stand there by this. */
export interface PuestoProgramado extends ConfigPuesto {
  /** That of the site. */
  _id: string;
}

/** Somebody's one place in the plan. */
export interface PersonaTurnos extends Fase {
  /** That of the employee. */
  _id: string;
  tipo: 'titular' | 'relevante' | 'disponible';
  /** A holder's post; those that a reliever fills, in this order; those that an available person goes to, or none for any. */
  ruta: readonly string[];
}

export interface MesTurnos {
  /** YYYY-MM */
  _id: string;
  estado: 'borrador' | 'publicada';
  /** Posts whose month exists. */
  puestos: readonly string[];
  /** Made for all posts, and not just for one whose crew was saved early. */
  completo: boolean;
  historial: readonly { at: string; por: string; texto: string }[];
}

type Numeros = Record<Exclude<keyof ConfigProgramacion, 'patrones' | 'factores'>, number>;

export interface AjustesTurnos extends Numeros {
  _id: string;
  patrones: string;
  factores: Readonly<Record<ClaveFactor, number>>;
}

/** Who makes a month when its day comes. */
export const SISTEMA = 'Zoduva';

/** Posts, their people, and the one store of shifts from which everything else is counted. */
export interface Programacion {
  puestosProgramados: Collection<PuestoProgramado>;
  personasTurnos: Collection<PersonaTurnos>;
  mesesTurnos: Collection<MesTurnos>;
  turnos: Collection<TurnoProgramado>;
  /** What was arranged by hand at sites that are out of service: it comes back with them. */
  turnosEnPausa: Collection<TurnoProgramado>;
  ajustesTurnos: Collection<AjustesTurnos>;
}

export interface NovedadPersona {
  codigo: 'V' | 'I' | 'P' | 'L' | 'S' | 'R';
  nombre: string;
}

const NOVEDADES = {
  vacaciones: { codigo: 'V', nombre: 'Vacaciones' },
  incapacidad: { codigo: 'I', nombre: 'Incapacidad' },
  permiso: { codigo: 'P', nombre: 'Permiso' },
  licencia: { codigo: 'L', nombre: 'Licencia' },
  suspension: { codigo: 'S', nombre: 'Suspensión' },
  sancion: { codigo: 'S', nombre: 'Sanción' },
} as const satisfies Record<string, NovedadPersona>;
const RETIRO: NovedadPersona = { codigo: 'R', nombre: 'Retiro' };
/** The next one is still to begin. */
const SIN_CONTRATO: NovedadPersona = { codigo: 'R', nombre: 'Sin contrato' };

export type NovedadesDe = (employee_id: string, fecha: string) => NovedadPersona | undefined;

/** Why somebody doesn't work on a day, by the absences and contracts of this moment. */
export function novedades(company: Pick<Company, 'ausencias' | 'empleados' | 'inactividades'>): NovedadesDe {
  const fuera = agrupar(ausenciasEntre(company, '0000-01-01', '9999-12-31'), ({ ausencia }) => ausencia.employee_id);
  const vinculos = new Map<string, readonly Vinculo[]>();
  return (employee_id, fecha) => {
    const empleado = company.empleados.get(employee_id);
    const suyos = vinculos.get(employee_id) ?? (empleado ? vinculosDe(company, empleado) : []);
    vinculos.set(employee_id, suyos);
    if (!vinculoEn(suyos, fecha)) return suyos.some(({ desde }) => desde > fecha) ? SIN_CONTRATO : RETIRO;
    const { ausencia } = fuera.get(employee_id)?.find(({ desde, hasta }) => fecha >= desde && fecha <= hasta) ?? {};
    return ausencia && NOVEDADES[ausencia.tipo];
  };
}

/** The posts with their holders, and the relievers between them. */
export function cuadrillas(
  puestos: readonly PuestoProgramado[],
  personas: readonly PersonaTurnos[],
): { puestos: PuestoConCuadrilla[]; relevantes: Relevo[] } {
  const titulares = agrupar(
    personas.filter(({ tipo }) => tipo === 'titular'),
    ({ ruta }) => ruta[0],
  );
  return {
    puestos: puestos.map(({ _id, ...config }) => ({
      un_id: _id,
      config,
      titulares: (titulares.get(_id) ?? []).map(({ _id: employee_id, posicion, periodo, dada }) => ({
        employee_id,
        posicion,
        periodo,
        dada,
      })),
    })),
    relevantes: personas.filter(({ tipo }) => tipo === 'relevante').map(({ _id, ruta }) => ({ employee_id: _id, ruta })),
  };
}

/** The defaults follow the laws 2101 of 2021 and 2466 of 2025. */
const AJUSTES: AjustesTurnos = {
  _id: 'turnos',
  patrones: '2x2x2=2-2-2|3x3x2=3-3-2|4x4x4=4-4-4|2x2=2-2|4x2=4-2|6x1=6-1',
  dia_generar: 20,
  cubrir_dias: 7,
  dias_seguidos_max: 6,
  valor_turno_adicional: 95_000,
  tolerancia_min: 10,
  jornada_semanal: 42,
  nocturno_inicio: 19,
  nocturno_fin: 6,
  factores: { HED: 1.25, HEN: 1.75, HEDF: 2.15, HENF: 2.65, RN: 0.35, RDF: 0.9, RNDF: 1.25 },
};

/** What clients contract, the most frequent first. */
const CONTRATOS: readonly Partial<ConfigPuesto>[] = [
  { patron: '2-2-2' },
  { patron: '3-3-2' },
  { patron: '2-2', franjas: 'N' },
  { patron: '2-2-2' },
  { esquema: 'fijo', semana: 'LS', hora_inicio: 7, horas: 8, festivos: false },
  { patron: '2-2', franjas: 'D' },
  { patron: '2-2-2', servicios: 2 },
];

export interface Plantilla {
  puestos: readonly PuestoProgramado[];
  personas: readonly PersonaTurnos[];
}

/** Crews from the guards of each city, as far as these go; one post has nobody yet, and some sites have no contract. */
export function seedPlantilla({ unidades, empleados, centrosCosto, cargos }: Base, now: Date): Plantilla {
  const periodo = todayInColombia(now.getTime()).slice(0, 7);
  const guarda = cargos.find(({ nombre }) => nombre === 'GUARDA DE SEGURIDAD')?._id;
  const libres = agrupar(
    empleados.filter(({ estado, cargo_id, accesos_apps }) => estado === 'activo' && idOf(cargo_id) === guarda && !accesos_apps?.master),
    ({ centro_costo_ciudad }) => centrosCosto.get(idOf(centro_costo_ciudad) ?? '')?.label,
  );
  const puestos: PuestoProgramado[] = [];
  const personas: PersonaTurnos[] = [];
  const join = (persona: Empleado | undefined, tipo: PersonaTurnos['tipo'], ruta: string[], posicion: number | null = null): void => {
    if (persona) personas.push({ _id: persona._id, tipo, ruta, posicion, periodo });
  };
  const activas = unidades.filter(({ estado }) => estado === 'activa');
  for (const [ciudad, sitios] of agrupar(activas, ({ ciudad_centro_trabajo }) => ciudad_centro_trabajo)) {
    const gente = libres.get(ciudad ?? '') ?? [];
    const deAqui: string[] = [];
    for (const { _id } of sitios) {
      const config = configDe(CONTRATOS[puestos.length % CONTRATOS.length]);
      // Some stay for the gaps.
      if (gente.length < necesita(config) + 2) continue;
      puestos.push({ _id, ...config });
      // Some posts lack somebody, and no reliever goes there.
      const falta = deAqui.length % 4 === 0 && puestos.length % 2 === 0 ? 1 : 0;
      deAqui.push(_id);
      const dias = cicloDe(config).indexOf('N');
      gente.splice(0, necesita(config) - falta).forEach((persona, index) => {
        // Every other post has its phases set by hand.
        join(persona, 'titular', [_id], puestos.length % 2 && dias > 0 && config.servicios === 1 ? index * dias : null);
      });
    }
    for (let first = 0; first < deAqui.length; first += 4) join(gente.pop(), 'relevante', deAqui.slice(first + 1, first + 4));
    if (deAqui.length) join(gente.pop(), 'disponible', []);
    if (deAqui.length > 3) join(gente.pop(), 'disponible', deAqui.slice(0, 2));
  }
  const sinGente = activas.find(({ _id }) => !puestos.some((puesto) => puesto._id === _id));
  if (sinGente)
    puestos.push({ _id: sinGente._id, ...configDe({ esquema: 'fijo', semana: 'LV', hora_inicio: 8, horas: 9, festivos: false }) });
  return { puestos, personas };
}

/** The open contract of a post's holder names that post: so do the person's file and the site's. */
export function ponerEnSuPuesto({ empleados, contratos }: Base, { personas }: Plantilla): void {
  for (const { _id, ruta } of personas.filter(({ tipo }) => tipo === 'titular')) {
    const [un_id] = ruta;
    const empleado = empleados.need(_id);
    const suyos = (empleado.contratos ?? []).map((contrato) =>
      contrato.fecha_retiro ? contrato : { ...contrato, un_ids: [un_id], un_id },
    );
    for (const contrato of suyos) contratos.put({ ...contrato, employee_id: _id });
    empleados.put({ ...empleado, contratos: suyos, un_id });
  }
}

/** The plan of each month there is, with what coordinators did to it: covered most gaps, and added some shifts. */
function seedTurnos({ now, company }: Around, { puestos, personas }: Plantilla, meses: readonly MesTurnos[]): TurnoProgramado[] {
  const chance = new Chance('turnos');
  const novedad = novedades(company);
  /** When the month was made, nobody knew who would fall ill. */
  const seSabia = (employee_id: string, fecha: string): boolean => !['I', 'P', 'S'].includes(novedad(employee_id, fecha)?.codigo ?? '');
  const trabaja = (employee_id: string, fecha: string): boolean => !novedad(employee_id, fecha) || !seSabia(employee_id, fecha);
  const plantilla = cuadrillas(puestos, personas);
  const id = (): string => chance.id();
  const turnos: TurnoProgramado[] = [];
  for (const { _id: periodo } of meses) {
    turnos.push(...programar({ ...plantilla, dias: diasDelMes(periodo), quedan: turnos, ahora: -Infinity, trabaja, id }));
  }

  const hoy = todayInColombia(now.getTime());
  const agenda = new Agenda(turnos);
  const disponibles = personas.filter(({ tipo }) => tipo === 'disponible').map(({ _id }) => _id);
  for (const turno of turnos) {
    const { fecha, employee_id } = turno;
    if (fecha >= hoy || (employee_id && !novedad(employee_id, fecha)) || chance.percent(15)) continue;
    const presentes = disponibles.filter(
      (one) => !novedad(one, fecha) && diasSeguidos(fecha, agenda.de(one)) <= AJUSTES.dias_seguidos_max + 1,
    );
    const libre = presentes.find((one) => !choque(turno, agenda.de(one)));
    const deNoche = chance.percent(10) ? presentes.find((one) => choque(turno, agenda.de(one)) === 'reves') : undefined;
    if (!libre && !deNoche) continue;
    const excepcion = !libre && { reves: true, motivo: 'Sin más personal en la ciudad. Autoriza Diana Mosquera.' };
    Object.assign(turno, { employee_id: libre ?? deNoche, a_mano: true }, excepcion);
    agenda.add(turno);
  }
  const adicional = { turno: 'F', hora_inicio: 14, horas: 8, plaza: 0, titular_id: null, adicional: true, a_mano: true } as const;
  for (const dias of [-9, -3, 1, 2]) {
    const un_id = puestos[chance.whole(0, 5)]?._id;
    const fecha = sumaDias(hoy, dias);
    const libre = personas.find(({ _id }) => !novedad(_id, fecha) && !choque({ ...adicional, fecha }, agenda.de(_id)));
    const employee_id = (dias < 0 && libre?._id) || null;
    if (un_id) turnos.push({ _id: id(), un_id, fecha, ...adicional, employee_id, motivo: 'Refuerzo por evento del cliente' });
  }
  return turnos;
}

function seedMeses(now: Date, plantilla: Plantilla): MesTurnos[] {
  const hoy = todayInColombia(now.getTime());
  const actual = hoy.slice(0, 7);
  const puestos = plantilla.puestos.map(({ _id }) => _id);
  const mes = (periodo: string, estado: MesTurnos['estado']): MesTurnos => {
    const generado = { at: `${sumaDias(`${periodo}-01`, -11)}T11:00:00.000Z`, por: SISTEMA, texto: 'Generó el mes.' };
    const publicado = { at: `${sumaDias(`${periodo}-01`, -4)}T20:15:00.000Z`, por: 'Héctor Fabio Arboleda Mina', texto: 'Publicó el mes.' };
    return { _id: periodo, estado, puestos, completo: true, historial: estado === 'publicada' ? [publicado, generado] : [generado] };
  };
  const siguiente = Number(hoy.slice(8)) >= AJUSTES.dia_generar ? [mes(mesSiguiente(actual), 'borrador')] : [];
  // Two months back is the last one whose payroll is closed.
  const [anterior, cerrado] = [-1, -32].map((dias) => sumaDias(`${actual}-01`, dias).slice(0, 7));
  return [...[cerrado, anterior, actual].flatMap((periodo) => (periodo ? [mes(periodo, 'publicada')] : [])), ...siguiente];
}

export function seedProgramacion(around: Around, plantilla: Plantilla): Programacion {
  const meses = seedMeses(around.now, plantilla);
  return {
    puestosProgramados: new Collection(plantilla.puestos),
    personasTurnos: new Collection(plantilla.personas),
    mesesTurnos: new Collection(meses),
    turnos: new Collection(() => seedTurnos(around, plantilla, meses)),
    turnosEnPausa: new Collection(),
    ajustesTurnos: new Collection([AJUSTES]),
  };
}
