/*
 * Builds 64 applicants, the newest first, together with the form that each has filled in. The
 * position in the list decides state, age, origin and reopening, while one shared Chance draws the
 * personal details. Anybody past the state 'creado' gets the fields of formularioDelPortal spread
 * into the record. A few applicants borrow name, gender and cedula from employees, so the
 * employees, cost centres, cities and entities must exist before this runs.
 */
import { ESTADOS_CIVILES, TIPOS_SANGRE } from '@company/empleado';
import { toIsoDay } from '@core/days/days';
import type { Candidato, EntradaCandidato, EstadoCandidato } from '@pages/candidatos/candidato';
import { LUGARES } from './catalogues';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';
import { APELLIDOS, BARRIOS, HOMBRES, MUJERES } from './names';

/** The records that the portal's form refers to. */
type Catalogos = Pick<Around, 'archivo' | 'ciudades' | 'entidades' | 'fotos' | 'now' | 'parentescos'>;

const EMPRESAS = ['Vigías del Pacífico Ltda', 'Supermercados La 14', 'Constructora Andina SAS', 'Transportes Farallones'];
/**
 * Applicants hand in a prefix of this list with at least three entries, so the first three are
 * there for everyone with a form and the later ones may be missing.
 */
const DOCUMENTOS = ['copia_cedula', 'antecedentes_judiciales', 'procuraduria', 'contraloria', 'hoja_vida'] as const;

/** The form of the portal as somebody fills it in: days without a time, files behind several names. */
export function formularioDelPortal(chance: Chance, catalogos: Catalogos, genero: Candidato['genero']): Partial<Candidato> {
  const { archivo, ciudades, entidades, fotos, now, parentescos } = catalogos;
  // Both bounds are days relative to now, negative for the past, with the earlier one first.
  // Ranges that belong together don't overlap: a course starts 400 to 300 days ago and ends 299 to
  // 200 days ago, so an end can't precede its start.
  const dia = (low: number, high: number): string => toIsoDay(dayFrom(now, chance.whole(low, high)));
  // Ten digits: a 3, two digits from 10 to 22 and seven more. Starting the last part at 1,000,000
  // keeps it seven digits long without padding, as in 3 15 1234567.
  const celular = (): string => `3${chance.whole(10, 22)}${chance.whole(1_000_000, 9_999_999)}`;
  const persona = (lista: readonly string[]): string => `${chance.pick(lista)} ${chance.pick(APELLIDOS)}`;
  // Looks up by slug, which the catalogue derives from the name with slugOf. A slug that no entry
  // has gives undefined, and the relative then carries no parentesco_id.
  const pariente = (slug: string): string | undefined => parentescos.find((one) => one.slug === slug)?._id;
  // Returns the name, not the identifier. Comparing with false lets entries that say nothing about
  // activo count as active, while the EPS marked as liquidada is left out.
  const entidad = (tipo: string): string => chance.pick(entidades.filter((one) => one.tipo === tipo && one.activo !== false)).nombre;
  // Made when first asked for: a city that somebody has just added holds nobody yet.
  const ciudad = (): string => chance.pick(ciudades.all().slice(0, LUGARES.length))._id;
  // Drawn once, before the record is built, because each answer decides the shape of a whole
  // block: the full details, or just tiene: false.
  const conHijos = chance.percent(55);
  const conPareja = chance.percent(45);
  // Similar things come in different shapes here, and readers have to cope with each: one child
  // has a date of birth and the other an age, and one study lists its file as a plain string while
  // the other wraps it in an object with url. The cantidad of 2 has to match the length of lista.
  return {
    foto_url: chance.percent(70) ? chance.pick(fotos.retrato) : null,
    fecha_nacimiento: dia(-50 * 365, -20 * 365),
    ciudad_nacimiento_id: ciudad(),
    doc_fecha_exp: dia(-20 * 365, -2 * 365),
    doc_ciudad_exp_id: ciudad(),
    estado_civil: chance.pick(Object.keys(ESTADOS_CIVILES) as (keyof typeof ESTADOS_CIVILES)[]),
    tipo_sangre: chance.pick(TIPOS_SANGRE),
    direccion: `Cra ${chance.whole(1, 98)} # ${chance.whole(1, 120)}-${chance.whole(1, 99)}`,
    barrio: chance.pick(BARRIOS),
    ciudad_id: ciudad(),
    celular: celular(),
    telefono: chance.percent(30) ? `602${chance.whole(2_000_000, 8_999_999)}` : null,
    contacto_emergencia: { nombre: persona(MUJERES), parentesco: 'Madre', telefono: celular() },
    conyuge: conPareja
      ? {
          tiene: true,
          nombre: persona(genero === 'femenino' ? HOMBRES : MUJERES),
          genero: genero === 'femenino' ? 'masculino' : 'femenino',
          fecha_nacimiento: dia(-48 * 365, -20 * 365),
          ocupacion: 'Independiente',
          telefono: celular(),
        }
      : { tiene: false },
    hijos: conHijos
      ? {
          tiene: true,
          cantidad: 2,
          lista: [
            { nombre: persona(MUJERES), fecha_nacimiento: dia(-15 * 365, -300), genero: 'femenino' },
            { nombre: persona(HOMBRES), edad: chance.whole(1, 17), genero: 'masculino' },
          ],
        }
      : { tiene: false },
    family: [{ nombre: persona(MUJERES), parentesco_id: pariente('madre'), ocupacion: 'Ama de casa', telefono: celular() }],
    studies: [
      {
        titulo: 'Bachiller académico',
        nivel: 'Bachiller',
        institucion: chance.pick(['IE La Merced', 'Colegio Antonio Nariño', 'IE Santa Librada']),
        fecha_fin: dia(-20 * 365, -3 * 365),
        estado: 'Terminado',
        archivos: [archivo],
      },
      {
        titulo: 'Fundamentación en vigilancia',
        nivel: 'Curso',
        institucion: 'Academia Escudo',
        fecha_inicio: dia(-400, -300),
        fecha_fin: dia(-299, -200),
        archivos: [{ url: archivo }],
      },
    ],
    work_history: [
      {
        cargo: 'Guarda de seguridad',
        empresa: chance.pick(EMPRESAS),
        fecha_inicio: dia(-1500, -900),
        fecha_fin: dia(-800, -60),
        salario: chance.whole(1_200, 1_900) * 1000,
        descripcion: 'Control de acceso y rondas nocturnas.\nManejo de minuta digital.',
        archivos: [],
      },
    ],
    references: [
      { nombre: persona(HOMBRES), tipo: 'personal', celular: celular(), relacion: 'Vecino', anios_conocido: chance.whole(2, 15) },
      { nombre: persona(MUJERES), tipo: 'familiar', celular: celular(), parentesco_id: pariente('hermana') },
      { nombre: persona(HOMBRES), tipo: 'comercial', celular: celular(), empresa: chance.pick(EMPRESAS), cargo: 'Supervisor' },
    ],
    documentos: DOCUMENTOS.slice(0, chance.whole(3, DOCUMENTOS.length)).map((tipo) => ({
      tipo,
      url: archivo,
      size: chance.whole(40_000, 2_400_000),
      created_at: hoursFrom(now, -chance.whole(1, 200)),
    })),
    talla_camisa: chance.pick(['s', 'm', 'l', 'xl']),
    talla_pantalon: String(chance.whole(14, 20) * 2),
    talla_calzado: String(chance.whole(36, 44)),
    seguridad_social: { eps: entidad('eps'), fondo_pension: entidad('afp'), fondo_cesantias: entidad('cesantias') },
  };
}

/**
 * Dealt out in turn by index % 7, so repeated entries make a state more frequent. Indices 3, 10,
 * 17 and so on up to 59 are approved, nine in all.
 */
const ESTADOS: readonly EstadoCandidato[] = ['enviado', 'creado', 'en_progreso', 'aprobado', 'enviado', 'rechazado', 'en_progreso'];

/** Two months of recruiting. Whoever was hired is in the employees' list, and some who apply have worked here before. */
export function seedCandidatos(around: Around): Candidato[] {
  const { now, centrosCosto, empleados } = around;
  const chance = new Chance('candidatos');
  const centros = centrosCosto.all();
  // Found by cedula. Without such an employee this is undefined, and the records simply name
  // nobody as creator or decider.
  const rrhh = empleados.find(({ cedula }) => cedula === '31874520')?._id;
  const otros = empleados.filter(({ accesos_apps }) => !accesos_apps?.master);
  // slice makes a copy, so taking people out with pop leaves the employees untouched and uses
  // nobody twice. Nine approved applicants and the one at index 6 need ten of these twelve; should
  // the list run dry, the applicant is invented instead.
  const contratados = otros.filter(({ estado }) => estado === 'activo').slice(-12);
  const retirados = otros.filter(({ estado }) => estado === 'inactivo').slice(0, 1);

  return Array.from({ length: 64 }, (_, index): Candidato => {
    const estado = ESTADOS[index % ESTADOS.length] ?? 'creado';
    // Hours since the application. The first is 20 hours old and the last, at index 63, is 20 + 63
    // × 22 = 1406, about 59 days.
    const age = 20 + index * 22;
    // Places a step between the application (0) and now (1). At index 3 the age is 86 hours, so
    // at(0.5) is 43 hours ago and at(0.9) 8.6 hours ago. Fractions that rise from step to step
    // keep the history in order whatever the age.
    const at = (fraction: number): string => hoursFrom(now, -age * (1 - fraction));
    // The first to decide about was a guard here until last year; another one has been hired without this desk.
    const known = index === 0 ? retirados[0] : estado === 'aprobado' || index === 6 ? contratados.pop() : undefined;
    // An employee's own gender wins over the draw, since it also decides which list of first names
    // is used and the gender of the spouse in the form.
    const genero = known?.genero ?? (chance.percent(30) ? 'femenino' : 'masculino');
    const bot = index % 11 === 4;
    // Somebody still in 'creado' has sent nothing that could be reopened, so index 29 is skipped
    // although 29 % 9 is 2.
    const reabierto = index % 9 === 2 && estado !== 'creado';
    const decided = estado === 'aprobado' || estado === 'rechazado';
    const nombres = known?.nombres ?? chance.pick(genero === 'femenino' ? MUJERES : HOMBRES);
    // With propia set, the author is null: the step was taken by the applicant or the bot, not by
    // the recruiting desk.
    const entrada = (titulo: string, fraction: number, contenido?: string, propia = false): EntradaCandidato => ({
      titulo,
      contenido,
      fecha: at(fraction),
      autor_nombre: propia ? null : 'Claudia Patricia Ospina Salazar',
    });
    const motivo = 'No superó el estudio de seguridad: las referencias laborales no se pudieron confirmar.';
    // Nobody has filled in anything yet in the state 'creado', so those records lack the form's
    // fields altogether.
    const formulario = estado === 'creado' ? {} : formularioDelPortal(chance, around, genero);
    // employee_id is set for approved applicants alone. The former guard at index 0 and the person
    // at index 6 are tied to their employee record just by sharing its cedula. Invented numbers
    // grow by 104,729 for each index, so no two of them are equal.
    return {
      _id: chance.id(),
      estado,
      origen: bot ? 'bot' : 'rrhh',
      doc_tipo: index % 17 === 5 ? 'ppt' : 'cc',
      cedula: known?.cedula ?? String(1_061_000_000 + index * 104_729),
      nombres,
      apellidos: known?.apellidos ?? `${chance.pick(APELLIDOS)} ${chance.pick(APELLIDOS)}`,
      email: `candidato${index}@correo.example`,
      telefono_inicial: `3${chance.whole(10, 22)}${chance.whole(1_000_000, 9_999_999)}`,
      genero,
      centro_costo_id: bot && index < 20 ? null : centros[chance.percent(50) ? 0 : chance.whole(0, centros.length - 1)]?._id,
      centros_costo_interes: chance.percent(25) ? centros.slice(1, chance.whole(2, 4)).map(({ _id }) => _id) : [],
      created_at: at(0),
      created_by: bot ? null : rrhh,
      updated_at: at(estado === 'creado' ? 0 : 0.8),
      fecha_envio: estado === 'enviado' || decided ? at(0.5) : null,
      ...(reabierto ? { fecha_reapertura: at(0.6), veces_reabierto: index === 2 ? 3 : 1, reabierto_por: rrhh } : {}),
      ...(decided ? { fecha_decision: at(0.9), decidido_por: rrhh } : {}),
      decision_motivo: estado === 'rechazado' ? motivo : null,
      employee_id: estado === 'aprobado' ? known?._id : null,
      ...formulario,
      historial: [
        entrada('Candidato creado', 0, bot ? 'Se registró por WhatsApp.' : undefined, bot),
        ...(estado === 'enviado' || decided ? [entrada('Formulario enviado', 0.5, undefined, true)] : []),
        ...(reabierto ? [entrada('Formulario reabierto', 0.6)] : []),
        ...(decided ? [entrada(estado === 'aprobado' ? 'Aprobado' : 'Rechazado', 0.9, estado === 'rechazado' ? motivo : undefined)] : []),
      ],
    };
  });
}
