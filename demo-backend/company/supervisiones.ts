/*
 * Makes a year of supervision visits, with the posts inspected in each. For each day two rounds
 * are planned, one by night and one by day; a round spreads its visits over its hours, and each
 * visit then draws a site and builds its posts through `puestoDe`. The age of the day is passed
 * all the way down, because visits older than OLD_DAYS carry the legacy fields instead of the
 * present ones. Visits that would lie in the future are dropped before they are built.
 */
import type { Empleado } from '@company/empleado';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { idOf } from '@core/names/references';
import type { PuestoInspeccionado, Supervision, TipoSupervision } from '@pages/supervision/supervision';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom } from './days';
import { diary } from './diary';

/**
 * Days back from today; today is added to them, so 366 days are gone through.
 */
const DAYS = 365;
const HOUR = 3_600_000;
/** Older visits were written down in another form. */
const OLD_DAYS = 240;

const PUESTOS = ['Portería principal', 'Portería vehicular', 'Recepción', 'Monitoreo', 'Muelle de carga'];
const OBSERVACIONES = [
  'Puesto en orden, el guarda conoce sus consignas.',
  'Se recuerda el uso completo del uniforme.',
  'El administrador pide reforzar la ronda de las 2:00 a. m.',
  'Libro de minutas al día.',
];
const NOVEDADES = [
  'La cámara del parqueadero no graba desde anoche.',
  'Radio sin batería de repuesto.',
  'Puerta peatonal con el brazo hidráulico dañado.',
  'El extintor del lobby está vencido.',
];

/**
 * One inspected post. The kind of supervision decides which groups of fields it has: the checks on
 * the guard, the technical equipment, or both. Old posts have no kind, keep the guard's name in a
 * hint instead of an identifier, and get the guard's checks in every case.
 */
function puestoDe(
  around: Around,
  chance: Chance,
  unidad: UnidadNegocio,
  guarda: string | undefined,
  fecha: string,
  isOld: boolean,
): PuestoInspeccionado {
  const { fotos } = around;
  const tipo = chance.pick<TipoSupervision>(['personal', 'personal', 'personal', 'hibrida', 'medios']);
  // Failures come in two spellings, 'no_cumple' and 'no cumple', so whatever reads these answers
  // meets both.
  const bien = (): string => (chance.percent(90) ? 'cumple' : chance.pick(['no_cumple', 'no cumple', 'parcial']));
  const foto = (motivo: 'novedad' | 'fachada' | 'equipo', cases: number): string | null =>
    chance.percent(cases) ? chance.pick(fotos[motivo]) : null;
  const conNovedad = chance.percent(15);
  // Drawn once, ahead of the object, since the weapon's own fields and the later `arma` answer
  // must agree on it.
  const serial = chance.percent(25) ? serialDe(around, chance) : null;
  const persona = around.empleados.get(guarda ?? '');
  const puesto: PuestoInspeccionado = {
    puesto: chance.pick(PUESTOS),
    fecha,
    un_dir: unidad.direccion,
    // At first there was just one kind.
    ...(isOld ? {} : { tipo_supervision: tipo }),
    ...(isOld
      ? {
          guarda_legacy_hint: { nombre: `${persona?.nombres ?? ''} ${persona?.apellidos ?? ''}`, tipo: 'titular' },
          c19_temp: '36.4',
          c19_m60: 'no',
        }
      : { guarda_employee_id: guarda }),
    obs: chance.percent(40) ? chance.pick(OBSERVACIONES) : null,
    foto_url: foto('fachada', 40),
    ...(serial ? { arma_serial: serial, arma_municion: 'si', arma_municion_cantidad: chance.percent(80) ? 6 : null } : {}),
  };
  // A visit to equipment alone says nothing about a guard. `isOld` comes first because an old post
  // would otherwise lose its checks whenever 'medios' was drawn, a kind that it doesn't even show.
  if (isOld || tipo !== 'medios') {
    Object.assign(puesto, {
      esta_guarda: bien(),
      esta_puesto: bien(),
      presen_per: bien(),
      presen_per_foto_url: foto('novedad', 0),
      sol_elem_puesto: bien(),
      medios_com: chance.pick(['Radio y celular', 'Radio', 'Celular corporativo', 'Ninguno']),
      minutas_vir: bien(),
      val_consignas: bien(),
      esta_puesto_foto_url: foto('fachada', 50),
      novedades: conNovedad ? 'si' : 'no',
      arma: serial ? 'si' : 'no',
      supervision_salud: 'Buen estado',
      supervisado_foto_url: chance.percent(60) ? chance.pick(fotos.retrato) : null,
    } satisfies PuestoInspeccionado);
  }
  // Sets `novedades` again because a post of kind 'medios' skipped the block above and would have
  // a description without its 'si'.
  if (conNovedad) {
    Object.assign(puesto, {
      novedades: 'si',
      novedades_descripcion: chance.pick(NOVEDADES),
      novedades_fotos: [chance.pick(fotos.novedad)],
    });
  }
  if (!isOld && tipo !== 'personal') {
    puesto.medios_tecnologicos = {
      camaras: { activo: true, obs: 'Todas graban.', fotos: [chance.pick(fotos.equipo)] },
      alarmas: { activo: chance.percent(60) },
      control_acceso: { activo: chance.percent(60), obs: 'Lector de la puerta 2 lento.' },
      otros: chance.percent(20) ? [{ nombre: 'Botón de pánico', obs: 'Probado.' }] : [],
    };
  }
  return puesto;
}

/** Mostly a weapon of the company; now and then one that nobody knows. */
function serialDe({ company }: Around, chance: Chance): string {
  const { serie } = chance.pick(company.armas.all());
  return chance.percent(85) ? serie : `IM${chance.whole(10_000, 99_999)}X`;
}

/** Each night some supervisors drive from post to post until the morning; one more is on the way by day. */
export function seedSupervisiones(around: Around): { supervisiones: Collection<Supervision> } {
  const { now, empleados, roles, fotos } = around;
  const make = (): Supervision[] => {
    const { chance, guard, site, near } = diary(around, 'supervisiones');
    const rol = roles.find(({ slug }) => slug === 'supervisor')?._id;
    const isSupervisor = ({ role_id, estado }: Empleado): boolean => estado === 'activo' && idOf(role_id) === rol;
    const named = empleados.filter(isSupervisor);
    // Without any active supervisor, the first three employees make the rounds, so that the list
    // isn't left empty.
    const supervisores = named.length ? named : empleados.all().slice(0, 3);
    // The posts get the same `fecha` and the same form, old or new, as the visit that holds them.
    const visit = (at: number, supervisor: Empleado, isOld: boolean): Supervision => {
      const unidad = site();
      const fecha = new Date(at).toISOString();
      const nombre = `${supervisor.nombres} ${supervisor.apellidos}`;
      return {
        _id: chance.id(),
        fecha,
        un_id: unidad._id,
        ...(isOld ? { supervisor_legacy_hint: { nombre }, supervisor_nombre_legacy: nombre } : { supervisor_employee_id: supervisor._id }),
        gps: near(unidad),
        observaciones: chance.percent(70) ? chance.pick(OBSERVACIONES) : null,
        audio_url: chance.percent(15) ? chance.pick(fotos.voz) : null,
        audio_duracion_seg: 4,
        fotos_urls: Array.from({ length: chance.whole(0, 3) }, () => chance.pick(fotos.fachada)),
        videos_urls: chance.percent(20) ? [chance.pick(fotos.video)] : [],
        puestos_inspeccionados: Array.from({ length: chance.percent(70) ? 1 : chance.whole(2, 3) }, () =>
          puestoDe(around, chance, unidad, guard(), fecha, isOld),
        ),
        hallazgos: [
          { key: 'presen_per', cumple: true },
          { key: 'esta_puesto', cumple: chance.percent(85), observacion: 'Revisar aseo.' },
        ],
      };
    };
    return Array.from({ length: DAYS + 1 }, (_, day) => day).flatMap((day) => {
      const midnight = Date.parse(dayFrom(now, -day));
      // Moves on by two people a day, one for each round. With three supervisors, day 0 takes
      // numbers 0 and 1, day 1 takes 2 and 0, day 2 takes 1 and 2.
      const turn = (index: number): Empleado => supervisores[(day * 2 + index) % supervisores.length] ?? chance.pick(supervisores);
      // Cuts the hours into equal slots and puts one visit at a random point of each, so they come
      // out in order of time. From 18 to 30 with 6 visits a slot is 2 hours: index 2 and a draw of
      // 0.5 give 18 + 12 * 2.5 / 6 = 23.
      const round = (supervisor: Empleado, from: number, to: number, visits: number): Supervision[] =>
        Array.from({ length: visits }, (_, index) => midnight + (from + ((to - from) * (index + chance.next())) / visits) * HOUR)
          .filter((at) => at < now.getTime())
          .map((at) => visit(at, supervisor, day > OLD_DAYS));
      // Hours count from the day's midnight, so 30 is six in the morning of the next day.
      return [...round(turn(0), 18, 30, chance.whole(5, 8)), ...round(turn(1), 7, 17, chance.whole(2, 5))];
    });
  };
  return { supervisiones: new Collection(make) };
}
