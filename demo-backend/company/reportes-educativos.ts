/*
 * Generates two years of school incident reports and the cases opened from them. Events are first
 * listed from oldest to newest, mixing random earlier ones with a fixed list of recent ones. Each
 * becomes a report whose priority is worked out against the reports already made, and some then
 * get a case that copies data from its report. The order of the loop therefore matters: report,
 * store, case, and last the link from the report back to the case.
 */
import type { Empleado } from '@company/empleado';
import type { InstitucionEducativa } from '@company/institucion-educativa';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import type { EventoCaso } from '@pages/educativa/caso-educativo';
import { estaTerminado } from '@pages/educativa/reporte-educativo';
import type { TipoHecho } from '@pages/educativa/tipo-hecho';
import { Chance } from './chance';
import { codigoDeCaso, newCode } from './codigos';
import type { Around } from './company';
import { hoursFrom } from './days';
import type { CasoGuardado, ReporteGuardado } from './educativa';
import { APELLIDOS, HOMBRES, lines, MUJERES } from './names';
import { DE_FABRICA, hechosIguales, horasDe, priorizar } from './riesgo-educativo';

/** How often of a hundred a type of event is reported, in the order of the types, and what people then tell. */
const RELATOS = lines(`
  3|Un estudiante mostró una navaja en el descanso y dijo que era para defenderse a la salida.
  2|Una compañera contó que un adulto le escribe mensajes que la hacen sentir mal y le pide fotos.
  10|Detrás de los baños del segundo piso están vendiendo cigarrillos y otras cosas a los de séptimo.
  15|Dos grupos de noveno se citaron para pelear a la salida, cerca de la portería principal.
  18|A un niño de sexto le quitan la lonchera todos los días y se burlan de él en el salón.
  6|En el grupo del curso amenazaron a un profesor por las notas del periodo.
  14|Se perdió un celular del salón mientras estábamos en educación física.
  12|Hay un señor en una moto que se parquea frente a la portería y toma fotos a los estudiantes.
  9|La reja de atrás está rota y por ahí entra gente que no es del colegio.
  3|Una estudiante se desmayó en el patio y no había nadie en la enfermería.
  4|Los carros no paran en el cruce de la entrada y ya casi atropellan a dos niños.
  3|En la ruta escolar llevan más niños de los que caben y van de pie.
  1|Volvieron a rayar la pared del coliseo con amenazas entre barras.
`);

const LUGARES = [
  'Patio principal',
  'Salón 302',
  'Entrada de bachillerato',
  'Baños del segundo piso',
  'Cancha',
  'Cafetería',
  'Ruta escolar',
];
const NOTAS = [
  'Se habló con la coordinación de convivencia y se revisan las cámaras de la portería.',
  'El guarda de turno quedó avisado y hace ronda en ese punto durante los descansos.',
  'La rectoría citó a las familias para esta semana.',
];
const ACUERDO = 'Se acordó un plan con la familia y la institución.';

/** The last days' reports: hours ago, type, school, and of those in an open case the hours left. One fight is told three times. */
const ULTIMOS = lines(`
  3|3|1
  5|4|0
  9|3|1
  20|2|0|3
  26|7|3|100
  31|0|0|-5
  40|3|1
  50|6|1
  54|5|3|-8
  60|7|3
  70|8|0
  110|4|1
  130|6|0
`);
/**
 * How many random events precede the fixed ones. Those that hit a missing type or school are
 * dropped, so fewer may remain.
 */
const ANTERIORES = 420;
const DOS_ANOS = 730 * 24;

interface Suceso {
  /** Hours ago. */
  hace: number;
  tipo: TipoHecho;
  relato: string;
  escuela: InstitucionEducativa;
  /**
   * Hours until the case is due, negative when it is overdue, as with -5. Undefined means that the
   * event asks for no open case; the checks compare with undefined, so that 0 would still count as
   * a deadline.
   */
  quedan: number | undefined;
}

/** What was reported in two years, in the order in which it came. */
function sucesos({ company: { tiposHecho, instituciones } }: Around, chance: Chance): Suceso[] {
  // The order of this list has to match the rows of RELATOS, because one index picks both the type
  // and its story.
  const tipos = tiposHecho.all();
  // The school numbers in ULTIMOS are positions in this filtered list, so a school without a start
  // date for its agreement takes up no number.
  const escuelas = instituciones.filter(({ convenio }) => !!convenio?.fecha_inicio);
  const anyType = (): number => {
    // A weighted draw: each share is taken off until nothing is left. With 20, the shares 3, 2, 10
    // and 15 leave 17, 15, 5 and -10, which picks index 3. The shares add up to 100; with a
    // smaller sum, high draws would find no row and their events would be dropped.
    let left = chance.whole(1, 100);
    return RELATOS.findIndex(([often]) => (left -= Number(often)) <= 0);
  };
  // The first schools are the largest.
  const anteriores = Array.from({ length: ANTERIORES }, () => [
    chance.whole(150, DOS_ANOS),
    anyType(),
    Math.floor(chance.next() ** 1.5 * 5),
  ]);
  // Rows with three cells leave quedan undefined further down. Sorting by hours ago, largest
  // first, puts the oldest in front, which the priorities need, since they look at earlier
  // reports.
  return [...anteriores, ...ULTIMOS.map((row) => row.map(Number))]
    .sort(([one = 0], [other = 0]) => other - one)
    .flatMap(([hace = 0, which = 0, where = 0, quedan]) => {
      // An index beyond the types or schools at hand drops the event instead of failing, so a
      // company with fewer than five schools gets fewer reports.
      const [tipo, escuela] = [tipos[which], escuelas[where]];
      return tipo && escuela ? [{ hace, tipo, relato: RELATOS[which]?.[1] ?? '', escuela, quedan }] : [];
    });
}

const nombreDe = ({ nombres, apellidos }: Empleado): string => capitalizePersonName(`${nombres} ${apellidos}`);

/** Two years of reports and cases. The older they are, the more of them are done with. */
export function seedReportes(around: Around): { reportes: ReporteGuardado[]; casos: CasoGuardado[] } {
  const chance = new Chance('reportes-educativos');
  const { now, company } = around;
  const personal = company.empleados.filter(({ estado }) => estado === 'activo').slice(0, 6);
  const reportes: ReporteGuardado[] = [];
  const casos: CasoGuardado[] = [];

  const estadoDe = ({ hace, quedan }: Suceso): ReporteGuardado['estado'] => {
    // Comes first, since an event with a deadline gets a case whatever its age.
    if (quedan !== undefined) return 'vinculado';
    if (hace < 24) return 'nuevo';
    // Naming atendido twice doubles its chance: half of the older reports end there, and a quarter
    // each as cerrado and descartado.
    return chance.pick(hace < 400 ? ['nuevo', 'en_revision', 'atendido'] : ['atendido', 'atendido', 'cerrado', 'descartado']);
  };

  const reportar = (suceso: Suceso): ReporteGuardado => {
    const { hace, tipo, relato, escuela } = suceso;
    const sedes = company.unidades.filter(({ institucion_id }) => idOf(institucion_id) === escuela._id);
    const agravantes = {
      involucra_menores: !!tipo.involucra_menores,
      hay_arma: tipo.nombre === 'Porte de arma',
      hay_lesionados: tipo.categoria === 'convivencia' && chance.percent(15),
      en_curso: tipo.categoria === 'entorno' && chance.percent(15),
    };
    // Shared by the comparison with earlier reports and by the report itself, so both see the same
    // school, type and time.
    const hecho = { institucion_id: escuela._id, tipo_hecho_id: tipo._id, created_at: hoursFrom(now, -hace) };
    // The report isn't in reportes yet, so it can't be counted as its own repetition. The fight
    // told 3 hours ago meets a list that already holds those of 40 and 9 hours ago.
    const { indice, prioridad, detalle } = priorizar(DE_FABRICA, tipo, agravantes, hechosIguales(reportes, hecho, DE_FABRICA));

    const anonimo = chance.percent(72);
    // Only anonymous reporters can be minors, so a minor's report carries no name or phone number.
    const es_menor = anonimo && chance.percent(60);
    const vecino = `${chance.pick(chance.percent(50) ? HOMBRES : MUJERES)} ${chance.pick(APELLIDOS)}`;
    // Drawn for each report, but added to it only when the reporter isn't anonymous.
    const contacto = { nombre: capitalizePersonName(vecino), celular: `31${chance.whole(0, 9)} 555 ${chance.whole(1000, 9999)}` };
    const estado = estadoDe(suceso);
    // Falls a little after the report: for one made 100 hours ago, 4 hours later. New and
    // discarded reports leave it out.
    const nota = {
      fecha: hoursFrom(now, -hace * 0.96),
      texto: chance.pick(NOTAS),
      publico: chance.percent(60),
      employee_nombre: nombreDe(chance.pick(personal)),
    };
    return {
      _id: chance.id(),
      codigo: `RC-${newCode(4, chance)}-${newCode(4, chance)}`,
      ...hecho,
      un_id: sedes.length ? chance.pick(sedes)._id : null,
      canal: chance.percent(78) ? 'web_publico' : chance.pick(['telefono', 'presencial', 'master']),
      descripcion: relato,
      lugar: chance.percent(70) ? chance.pick(LUGARES) : null,
      fecha_hecho: hoursFrom(now, -hace - chance.whole(0, 20)),
      ...agravantes,
      anonimo,
      reportante: {
        rol: es_menor ? 'estudiante' : chance.pick(['acudiente', 'docente', 'directivo', 'administrativo', 'vecino', null]),
        es_menor,
        ...(anonimo ? {} : contacto),
      },
      prioridad,
      indice_riesgo: indice,
      riesgo_detalle: detalle,
      estado,
      caso_id: null,
      es_duplicado: false,
      seguimiento: estado === 'nuevo' || estado === 'descartado' ? [] : [nota],
    };
  };

  /** Opened soon after the report, or so that the hours left are those asked for. */
  const abrirCaso = (reporte: ReporteGuardado, { hace, tipo, quedan }: Suceso): CasoGuardado => {
    const sla_horas = horasDe(tipo, reporte.prioridad, DE_FABRICA);
    // With a deadline, the opening is computed backwards so that opening plus allowed hours gives
    // now plus quedan. For quedan -5 and, say, 12 allowed hours, the case opened 17 hours ago and
    // fell due 5 hours ago. Without one, a report of 100 hours ago gets its case an hour later.
    const created_at = hoursFrom(now, quedan === undefined ? -hace * 0.99 : quedan - sla_horas);
    // Cases without a requested deadline are closed ones; this value being null is what marks a
    // case as open below.
    const cierre = quedan === undefined ? hoursFrom(now, -hace * 0.97) : null;
    const escalado = !cierre && reporte.prioridad === 'critica';
    const quien = chance.pick(personal);
    // Closed and escalated cases must have somebody in charge; of the others about 60 in 100 do,
    // and the rest stay abierto. quien signs the timeline even when nobody is in charge.
    const responsable = cierre || escalado || chance.percent(60) ? quien : null;
    const fecha = hoursFrom(now, -0.5);
    const evento = (fecha: string, tipo: string, accion: string, texto: string): EventoCaso => {
      return { fecha, tipo, accion, texto, detalle: texto, employee_nombre: nombreDe(quien) };
    };
    // The code takes its number from the cases stored so far, so each case must be pushed before
    // the next is made. The timeline lists opening, assignment, then escalation or closing, which
    // exclude each other.
    return {
      _id: chance.id(),
      codigo: codigoDeCaso(casos.length + 1),
      titulo: tipo.nombre,
      institucion_id: reporte.institucion_id,
      un_id: reporte.un_id,
      tipo_hecho_nombre: tipo.nombre,
      prioridad: reporte.prioridad,
      estado: cierre ? 'cerrado' : escalado ? 'escalado' : responsable ? 'en_atencion' : 'abierto',
      responsable_employee_id: responsable?._id ?? null,
      responsable_nombre: responsable ? nombreDe(responsable) : '',
      sla_horas,
      vence_at: hoursFrom(new Date(created_at), sla_horas),
      escalamientos: escalado
        ? [{ _id: chance.id(), destino: 'rector', motivo: 'Se encontró el arma.', medio: 'Llamada a la rectoría', fecha }]
        : [],
      timeline: [
        evento(created_at, 'abierto', 'Apertura', `Se abrió con el reporte ${reporte.codigo}.`),
        ...(responsable ? [evento(created_at, 'asignado', 'Responsable', `Queda a cargo de ${nombreDe(responsable)}.`)] : []),
        ...(escalado ? [evento(fecha, 'escalado', 'Escalamiento', 'Se escaló a Rector. Se encontró el arma.')] : []),
        ...(cierre ? [evento(cierre, 'cerrado', 'Cierre', `Atendido. ${ACUERDO}`)] : []),
      ],
      created_at,
      cerrado_at: cierre,
      cierre_motivo: cierre && 'atendido',
      cierre_nota: cierre && ACUERDO,
    };
  };

  for (const suceso of sucesos(around, chance)) {
    const reporte = reportar(suceso);
    reportes.push(reporte);
    // Finished reports of high priority get a case too, unless they were discarded.
    const attended = estaTerminado(reporte) && reporte.estado !== 'descartado' && ['critica', 'alta'].includes(reporte.prioridad);
    if (suceso.quedan === undefined && !attended) continue;
    const caso = abrirCaso(reporte, suceso);
    casos.push(caso);
    // Changes the object that is already in reportes, so the stored report gets the link as well.
    reporte.caso_id = caso._id;
  }
  return { reportes, casos };
}
