/*
 * Generates the demo's meetings and works out whom a meeting calls. The seed fills the current
 * week with hand-placed cases and scatters drawn meetings over the weeks around it, all through
 * one helper that turns day offsets and hours into a record. A stored meeting keeps its scope,
 * centre, audience and lists of ids, not the resulting people. convocadosDe resolves these against
 * the employees on every call, so its answer follows changes in staff.
 */
import type { Empleado } from '@company/empleado';
import { todayInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import type { EstadoReunion, ReunionBody } from '@pages/reuniones/reunion';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom } from './days';
import { lines } from './names';
import { vinculoEn, vinculosDe } from './vinculos';

/** A meeting as it is kept: who is called follows from its scope each time. */
export interface ReunionGuardada extends ReunionBody {
  _id: string;
  estado: EstadoReunion;
  created_by?: string;
  /** Of a kind that was deleted since. */
  tipo_nombre?: string | null;
  tipo_color?: string | null;
}

/** Title, kind, place and agenda of what comes again and again. */
const TEMAS = lines(`
  Comité de convivencia|Comité|Sala de juntas · Sede principal|Casos abiertos|Plan del mes
  Reentrenamiento en primeros auxilios|Capacitación|Aula 2|Reanimación|Quemaduras|Evaluación
  Reunión de coordinadores|Reunión|Sala de juntas · Sede principal|Novedades de la semana|Cubrimiento de turnos
  Inducción de personal nuevo|Capacitación|Aula 1|Bienvenida|Reglamento|Aplicaciones
  COPASST|Comité|Sala de juntas · Sede principal|Accidentes del mes|Inspecciones
  Entrega de uniformes|Entrega de dotación|Almacén|Traer la dotación anterior
  Simulacro de evacuación|Simulacro|Punto de encuentro · Parqueadero|Rutas|Tiempos
  Pausa activa y bienestar|Bienestar|Terraza|Ejercicios|Refrigerio
`);

const ENLACE = 'https://reuniones.example/marovia';

export function seedReuniones({ now, empleados, centrosCosto, cargos, tiposEvento }: Around): ReunionGuardada[] {
  const chance = new Chance('reuniones');
  const centros = centrosCosto.all().slice(0, 4);
  const rrhh = empleados.find(({ cedula }) => cedula === '31874520')?._id;
  const activos = empleados.filter(({ estado }) => estado === 'activo');
  // Hours may be fractions or run past 24: 5.5 is half past five, and 9 + 56 is 17:00 two days
  // later.
  const at = (day: number, hour: number): string => new Date(Date.parse(dayFrom(now, day)) + hour * 3_600_000).toISOString();
  /** How many days ago this week's Monday was, in Colombia. */
  const monday = -((new Date(dayFrom(now, 0)).getUTCDay() + 6) % 7);

  // Draws a theme and a scope, then lets `more` replace fields, which is why it is spread last. A
  // length of null leaves the end open.
  const meet = (day: number, hour: number, hours: number | null, more: Partial<ReunionGuardada> = {}): ReunionGuardada => {
    // The parts of a theme go by position: title, kind, place, and whatever is left is the agenda.
    const [titulo = '', tipo, ubicacion = '', ...agenda] = chance.pick(TEMAS);
    // Scope and centre have to agree: null here makes the meeting one of the whole company.
    const centro = chance.percent(30) ? null : chance.pick(centros)._id;
    return {
      _id: chance.id(),
      titulo,
      descripcion: agenda.map((punto) => `• ${punto}`).join('\n'),
      ubicacion,
      created_by: rrhh,
      tipo_id: tiposEvento.find(({ nombre }) => nombre === tipo)?._id ?? null,
      color: '',
      estado: 'programada' as const,
      fecha_inicio: at(day, hour),
      fecha_fin: hours === null ? null : at(day, hour + hours),
      alcance: centro ? 'centro_costo' : 'empresa',
      centro_costo_id: centro,
      audiencia: 'todos',
      cargo_ids: [],
      empleado_ids: [],
      link_reunion: chance.percent(35) ? ENLACE : '',
      ...more,
    };
  };
  const supervisores = cargos
    .filter(({ nombre }) => nombre.startsWith('SUPERVISOR') || nombre.startsWith('COORDINADOR'))
    .map(({ _id }) => _id);
  // Sets both fields at once, since overriding the scope alone would leave a drawn centre behind.
  const company = { alcance: 'empresa', centro_costo_id: null } as const;
  // Takes the active employees at positions 0, 37, 74 and so on.
  const picked = activos.filter((_, index) => index % 37 === 0).map(({ _id }) => _id);
  const [cali] = centros;

  // Days count from today, and on a Wednesday monday is -2, so monday + 1 is yesterday. The
  // hand-placed week has meetings that overlap, one of ten minutes (1 / 6), one without an end and
  // one over three days. The drawn ones cover days -50 to 59, skip the current week and keep
  // Monday to Friday. Adding 700, a multiple of 7, keeps the remainder positive for past days: on
  // that Wednesday, day -50 gives 652 % 7 = 1, a Tuesday.
  return [
    // A week with all that a week can hold.
    meet(monday, 5.5, 1, { titulo: 'Relevo de madrugada', ubicacion: 'Portería principal' }),
    meet(monday, 8, 1, { ...company, titulo: 'Comité de gerencia', color: '#0F2A5C', audiencia: 'cargos', cargo_ids: supervisores }),
    meet(monday + 1, 8, 2, { titulo: 'Reunión de coordinadores' }),
    meet(monday + 1, 8, 1, { titulo: 'Entrega de uniformes' }),
    meet(monday + 1, 9, 1, { titulo: 'Comité de convivencia' }),
    meet(monday + 1, 9.5, 1 / 6, { titulo: 'Firma de actas' }),
    meet(monday + 1, 14, null, { titulo: 'Inducción de personal nuevo' }),
    meet(monday + 2, 9, 8 + 48, { titulo: 'Curso de alturas, tres días', color: '#16a34a' }),
    meet(monday + 2, 15, 1, { titulo: 'Simulacro de evacuación', estado: 'cancelada' }),
    meet(monday + 3, 10, 1.5, { ...company, titulo: 'Mesa de armamento', audiencia: 'seleccion', empleado_ids: picked }),
    meet(monday + 3, 22.5, 1, { titulo: 'Reunión del turno de noche', centro_costo_id: cali?._id ?? null, alcance: 'centro_costo' }),
    ...Array.from({ length: 110 }, (_, index) => index - 50)
      .filter((day) => (day < monday || day > monday + 6) && (day - monday + 700) % 7 < 5)
      .flatMap((day) => Array.from({ length: chance.whole(0, 2) }, () => meet(day, chance.whole(7, 16), chance.pick([1, 1, 1.5, 2])))),
  ];
}

/** Whom a meeting calls: those of its scope who work here, or who did on its day once it is past. */
export function convocadosDe(
  { alcance, centro_costo_id, audiencia, cargo_ids = [], empleado_ids = [], fecha_inicio }: Partial<ReunionBody>,
  { empleados, inactividades }: Pick<Around, 'empleados' | 'inactividades'>,
) {
  const dia = fecha_inicio ? todayInColombia(Date.parse(fecha_inicio)) : '';
  // Compares whole Colombian days, so a meeting of this morning isn't past yet. One without a
  // start counts as not past either.
  const isPast = !!dia && dia < todayInColombia();
  // For a past day the employment periods decide and not today's estado, so somebody who has left
  // since is still listed.
  const trabaja = (empleado: Empleado): boolean =>
    isPast ? !!vinculoEn(vinculosDe({ inactividades }, empleado), dia) : empleado.estado === 'activo';
  const [cargos, elegidos] = [new Set(cargo_ids), new Set(empleado_ids)];
  return empleados.filter((empleado) => {
    if (!trabaja(empleado)) return false;
    // Everything but 'empresa' is held to the centre, a missing scope included.
    if (alcance !== 'empresa' && idOf(empleado.centro_costo_ciudad) !== centro_costo_id) return false;
    if (audiencia === 'cargos') return cargos.has(idOf(empleado.cargo_id) ?? '');
    // The lists narrow the scope and never widen it: a person picked by id but from another centre
    // was already dropped above. An audience other than 'cargos' or 'seleccion' lets everybody in
    // scope through.
    return audiencia !== 'seleccion' || elegidos.has(empleado._id);
  });
}
