/*
 * Creates the company's employees together with their contracts. The people listed in PEOPLE keep
 * their fixed data, and the rest are invented up to the wanted count. For each one the contracts
 * come first, because fichaLaboral derives the employment fields of the employee from them. The
 * same contracts are also gathered in a flat list that becomes a collection of its own. City, cost
 * centre and business unit all start from one index, sede, which keeps a person's places together.
 */
import type { Cargo, TipoEntidadSS } from '@company/catalogos';
import { ContratoEmpleado, fichaLaboral, MOTIVOS_RETIRO } from '@company/contrato-empleado';
import { Empleado, ESTADOS_CIVILES, TIPOS_SANGRE } from '@company/empleado';
import type { EntradaHistorial } from '@company/historial-empleado';
import type { Rol } from '@company/rol';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import { Collection } from '../core/collection';
import type { Catalogues } from './catalogues';
import { Chance } from './chance';
import { dayFrom, hoursFrom } from './days';
import { APELLIDOS, BARRIOS, HOMBRES, MUJERES } from './names';
import { PEOPLE } from './people';
import { SMMLV } from './salario-minimo';

/** What hangs under a person knows whose it is. */
export type DeEmpleado<T> = T & { employee_id: string };

export interface Employees {
  empleados: Collection<Empleado>;
  contratos: Collection<DeEmpleado<ContratoEmpleado>>;
  /** Since when (YYYY-MM-DD) those are inactive who were made so by hand, by their identifier: their contract has no end. */
  inactividades: Collection<{ _id: string; desde: string }>;
}

/** The job title as people read it, from the catalogue or as it was typed. */
export const cargoDe = ({ cargos }: Pick<Catalogues, 'cargos'>, { cargo_id, cargo_texto }: Empleado): string =>
  capitalizePersonName(cargos.get(idOf(cargo_id) ?? '')?.nombre ?? cargo_texto);

interface Around extends Catalogues {
  roles: Collection<Rol>;
  unidades: Collection<UnidadNegocio>;
}

const ANOTADO = [
  ['Cambio de puesto', 'Pasa a la portería principal desde el próximo turno.'],
  ['felicitación', 'El cliente agradeció su atención durante la emergencia.'],
  ['Llamado de atención', 'Llegó tarde a la entrega de puesto.\nSe compromete a llegar quince minutos antes.'],
] as const;

/** Few people have a history, and one a long one. */
function historialDe(index: number, now: Date): EntradaHistorial[] {
  // Index 6 has to be tested first, since 6 % 9 is 6 too and would give it 2 entries. After it,
  // 15, 24, 33 and so on get two.
  const length = index === 6 ? 13 : index % 9 === 6 ? 2 : 0;
  // Oldest first and 25 days apart: entry 0 is 400 days back and entry 12 is 400 - 300 = 100. The
  // three texts repeat in turn, so entry 3 has the first again.
  return Array.from({ length }, (_, entry) => {
    const [titulo, contenido] = ANOTADO[entry % ANOTADO.length] ?? ANOTADO[0];
    return {
      titulo,
      contenido,
      fecha: hoursFrom(now, (entry * 25 - 400) * 24),
      autor_nombre: 'CLAUDIA PATRICIA OSPINA SALAZAR',
      archivos: [],
    };
  });
}

/** Farms outside town have no street that a map could find. */
const FINCAS = ['Vereda La Paz, finca El Mirador', 'Corregimiento El Queremal, casa azul', 'Vereda Montañitas, junto a la escuela'];

/** Minimum wages a month, by job; the others earn one. */
const SUELDOS: Readonly<Record<string, number>> = {
  ESCOLTA: 1.2,
  SUPERVISOR: 1.4,
  'COORDINADOR DE SEGURIDAD': 1.8,
  'ANALISTA DE NÓMINA': 1.5,
  'EJECUTIVO COMERCIAL': 1.5,
  'DIRECTOR DE TALENTO HUMANO': 3,
  'DIRECTOR DE OPERACIONES': 3.4,
  'DIRECTOR COMERCIAL': 3.2,
};

/** Some are paid for their years here, and a few weren't raised yet when the minimum was. */
function sueldoDe(cargo: string | undefined, chance: Chance): number {
  // One draw settles everything. Jobs at the minimum get the older amount below 3 and exactly
  // SMMLV up to 79. The others add caso % 5 twentieths of a minimum wage: a supervisor with 7
  // earns 1.4 + 2 / 20 = 1.5 of them, rounded up to the next ten thousand.
  const caso = chance.whole(0, 99);
  const base = SUELDOS[cargo ?? ''] ?? 1;
  if (caso < 3 && base === 1) return 1_423_500;
  return caso < 80 && base === 1 ? SMMLV : Math.ceil((SMMLV * (base + (caso % 5) / 20)) / 10_000) * 10_000;
}

/** The people of the company and their contracts; the first ones can sign in. */
export function seedEmployees(now: Date, count: number, around: Around): Employees {
  const chance = new Chance('empleados');
  const contractIds = new Chance('contratos');
  // sede indexes both centros and ciudades, so the two catalogues must list their places in the
  // same order for home city and cost centre to match.
  const [cargos, centros, ciudades, unidades] = [
    around.cargos.all(),
    around.centrosCosto.all(),
    around.ciudades.all(),
    around.unidades.all(),
  ];
  const entidades = around.entidades.all();
  // Reads the name straight from the pick, so the catalogue needs at least one entity of each type
  // asked for below.
  const entidad = (wanted: TipoEntidadSS): string => chance.pick(entidades.filter(({ tipo }) => tipo === wanted)).nombre;
  const rol = (wanted: string): string | undefined => around.roles.find(({ slug }) => slug === wanted)?._id;
  // For invented people: supervisors get their own role, and of the others about 90 % are guards
  // and the rest plain employees.
  const roles = { guarda: rol('guarda'), supervisor: rol('supervisor'), empleado: rol('empleado') };

  /** Up to three periods, the later ones after a pause; whoever still works here has an open one. */
  const contratosDe = (employee_id: string, cargo: Cargo | undefined, sede: number, working: boolean): DeEmpleado<ContratoEmpleado>[] => {
    const periods = chance.percent(70) ? 1 : chance.whole(2, 3);
    // Active units in the city of the person's cost centre. If there are none, the contract takes
    // one from the whole list.
    const deAqui = unidades.filter(
      ({ estado, ciudad_centro_trabajo }) => estado === 'activa' && ciudad_centro_trabajo === centros[sede]?.label,
    );
    // Several periods and the pauses between them end before today.
    let start = -chance.whole(periods === 1 ? 3 : 120, 900) * periods - 20;
    // Periods run from the oldest to the newest. With two periods and a start 420 days ago, the
    // first lasts 90 to 210 days; if it lasts 150 and the pause 20, the second starts 250 days
    // ago. Whoever has left then did so between 1 and 240 days ago, so the last period has at
    // least 10 days.
    return Array.from({ length: periods }, (_, index) => {
      const last = index === periods - 1;
      // Whoever left did so at some time of the last two years.
      const length = last
        ? -start - chance.whole(1, Math.min(700, -start - 10))
        : chance.whole(90, Math.max(91, Math.floor(-start / periods)));
      const open = last && working;
      const un = chance.percent(85) ? chance.pick(deAqui.length ? deAqui : unidades)._id : undefined;
      const contrato_tipo = chance.pick(['Obra labor', 'Término fijo', 'Indefinido', 'Termino Fijo Inferior a Un año']);
      const contrato = {
        _id: contractIds.id(),
        employee_id,
        cargo_id: cargo?._id,
        cargo_texto: cargo ? null : 'conductor de valores',
        // Some records never said.
        contrato_tipo: cargo ? contrato_tipo : null,
        fecha_ingreso: dayFrom(now, start),
        fecha_retiro: open ? null : dayFrom(now, start + length),
        motivo_retiro: open ? null : chance.pick(MOTIVOS_RETIRO.slice(0, 4)).value,
        salario: sueldoDe(cargo?.nombre, chance),
        un_ids: un ? [un] : [],
        un_id: un,
        centro_costo_ciudad: centros[sede]?._id,
      };
      // Moves on to the next period after a pause of 10 to 40 days. It has to follow the contract,
      // which still reads the old start.
      start += length + chance.whole(10, 40);
      return contrato;
    });
  };

  /** Every day somebody has a birthday. */
  const cumpleHoy = (index: number): string | null =>
    index === PEOPLE.length + 2 ? dayFrom(now, 0).replace(/^\d+/, (year) => String(Number(year) - 32)) : null;

  const all: DeEmpleado<ContratoEmpleado>[] = [];
  // Never fewer than PEOPLE, however small the count, so all who can sign in exist.
  const length = Math.max(count, PEOPLE.length);
  const empleados = Array.from({ length }, (_, index): Empleado => {
    const _id = chance.id();
    // The last of PEOPLE goes to the very end of the list and the others to its beginning. With 5
    // of them and a count of 100, indexes 0 to 3 and 99 are known people and 4 to 98 are invented.
    const person = index === length - 1 ? PEOPLE.at(-1) : PEOPLE.slice(0, -1)[index];
    const mujer = chance.percent(30);
    const sede = chance.percent(40) ? 0 : chance.whole(0, centros.length - 1);
    const pensionado = !person && chance.percent(3);
    const working = !!person || chance.percent(76);
    // Most are guards, and a few have a job that the catalogue lacks.
    const cargo = person ? cargos.find(({ nombre }) => nombre === person.cargo) : cargos[chance.percent(62) ? 0 : chance.whole(0, 11)];
    const listed = !!person || chance.percent(96);
    const contratos = contratosDe(_id, listed ? cargo : undefined, sede, working);
    all.push(...contratos);
    // Spread into the record below, where two fields are then set anew: an active person drawn as
    // a pensioner becomes 'pensionado', while one who left keeps the state from the contracts, and
    // un_id is that of the latest contract.
    const principal = fichaLaboral(contratos);
    return {
      _id,
      created_at: contratos[0]?.fecha_ingreso,
      cedula: person?.cedula ?? String(chance.percent(30) ? 16_000_000 + index * 7919 : 1_010_000_000 + index * 17_391),
      doc_tipo: chance.percent(96) ? 'cc' : chance.pick(['ce', 'ppt']),
      doc_fecha_exp: dayFrom(now, -chance.whole(2000, 9000)),
      doc_lugar_exp: 'Cali — Valle del Cauca',
      nombres: person?.nombres ?? chance.pick(mujer ? MUJERES : HOMBRES),
      apellidos: person?.apellidos ?? `${chance.pick(APELLIDOS)} ${chance.pick(APELLIDOS)}`,
      foto_url: null,
      fecha_nacimiento: cumpleHoy(index) ?? dayFrom(now, -chance.whole(19 * 365, 60 * 365)),
      lugar_nacimiento: chance.pick(['Popayán — Cauca', 'Cali — Valle del Cauca', 'Pasto — Nariño', 'Vereda La Paz']),
      genero: mujer ? 'femenino' : 'masculino',
      estado_civil: chance.pick(Object.keys(ESTADOS_CIVILES) as (keyof typeof ESTADOS_CIVILES)[]),
      tipo_sangre: chance.pick(TIPOS_SANGRE),
      discapacidad: chance.percent(3) ? { tiene: 'si', cual: 'Hipoacusia leve' } : { tiene: 'no', cual: null },
      pensionado: pensionado ? { es: 'si', fecha: dayFrom(now, -chance.whole(30, 900)) } : { es: 'no', fecha: null },
      celular: `3${chance.whole(10, 22)}${chance.whole(1_000_000, 9_999_999)}`,
      telefono: chance.percent(20) ? `602${chance.whole(2_000_000, 8_999_999)}` : null,
      email: person || chance.percent(85) ? `empleado${index}@correo.example` : null,
      direccion: `Cra ${chance.whole(1, 98)} # ${chance.whole(1, 120)}-${chance.whole(1, 99)}`,
      barrio: chance.pick(BARRIOS),
      ciudad_id: ciudades[sede]?._id,
      contacto_emergencia: { nombre: chance.pick(MUJERES), parentesco: 'Madre', telefono: `315${chance.whole(1_000_000, 9_999_999)}` },
      ...principal,
      estado: pensionado && principal.estado === 'activo' ? 'pensionado' : principal.estado,
      un_id: contratos.at(-1)?.un_id,
      contratos,
      centro_trabajo: [],
      notas: '',
      eps: entidad('eps'),
      arl: entidad('arl'),
      arl_nivel: '4 - Riesgo alto',
      afp: entidad('afp'),
      pension: entidad('afp'),
      cesantias: entidad('cesantias'),
      caja_compensacion: entidad('caja'),
      talla_camisa: chance.pick(['S', 'M', 'L', 'XL']),
      talla_pantalon: String(chance.whole(14, 20) * 2),
      talla_calzado: chance.percent(85) ? String(chance.whole(36, 44)) : null,
      role_id: person
        ? rol(person.role)
        : roles[cargo?.nombre === 'SUPERVISOR' ? 'supervisor' : chance.percent(90) ? 'guarda' : 'empleado'],
      accesos_apps: person
        ? { master: true, portal_empleados: true }
        : { portal_empleados: working, vl_rondero: working && chance.percent(70) },
      master_centros_costo: typeof person?.centros === 'number' ? centros.slice(0, person.centros).map((centro) => centro._id) : [],
      master_cc_todos: person?.centros === 'todos',
      is_superadmin: person?.role === 'superadmin',
      historial: historialDe(index, now),
    };
  });
  // Leaves out those with access to master, which all of PEOPLE have, so their addresses stay as
  // drawn.
  const guardas = empleados.filter(({ estado, accesos_apps }) => estado === 'activo' && !accesos_apps?.master);
  // Overwrites the address of the first three guards in place, before the collection is made from
  // the array. With fewer guards the rest goes into an empty object and is lost without an error.
  for (const [index, direccion] of FINCAS.entries()) Object.assign(guardas[index] ?? {}, { direccion });
  return { empleados: new Collection(empleados), contratos: new Collection(all), inactividades: new Collection() };
}
