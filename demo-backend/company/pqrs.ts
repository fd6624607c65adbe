/*
 * Makes the sample cases, questionnaires, survey schedules and survey answers of the demo backend,
 * with dates counted from now. seedPqrs is the way in, and its order counts: schedules take their
 * definicion_id from the questionnaires, and answers are drawn from schedules that were already
 * sent. Cases need neither, just the units and cost centres in Around. Each seeder draws from a
 * Chance of its own, and many special cases hang on an item's index, so adding or reordering items
 * moves them. Cases and answers reach their collections as functions, the other two as finished
 * lists.
 */
import type { UnidadNegocio } from '@company/unidad-negocio';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import type { DefinicionEncuesta, PreguntaEncuesta } from '@pages/encuestas/definicion-encuesta';
import type { EncuestaProgramada } from '@pages/encuestas/encuesta-programada';
import type { RespuestaEncuesta, RespuestaPregunta } from '@pages/encuestas/respuesta-encuesta';
import { esperaRespuesta, Pqrs as Solicitud } from '@pages/pqrs/pqrs';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';
import { APELLIDOS, HOMBRES, MUJERES } from './names';
import { plazoPqrs } from './plazo-pqrs';

/** What only the backend knows of one: the token of its rating link, and those that no longer serve. */
export interface PqrsGuardada extends Solicitud {
  /**
   * The first three answered cases take theirs from ENLACES, others a random one cut to 40
   * characters.
   */
  encuesta_token?: string | null;
  encuesta_tokens_viejos?: readonly string[];
}

/** An answer with the questionnaire as it was asked: schedules change theirs, and questionnaires their questions. */
export interface RespuestaGuardada extends RespuestaEncuesta {
  /**
   * Ids such as "q1" stand for different questions in different questionnaires, so an answer can
   * be read only beside its own. The old samples go without it.
   */
  cuestionario?: DefinicionEncuesta;
}

/** Petitions, complaints and client surveys. */
export interface Pqrs {
  pqrs: Collection<PqrsGuardada>;
  definicionesEncuesta: Collection<DefinicionEncuesta>;
  encuestasProgramadas: Collection<EncuestaProgramada>;
  respuestasEncuesta: Collection<RespuestaGuardada>;
}

/** Who handles what, where nobody said so. */
export const AREA_POR_TIPO: Readonly<Record<string, string>> = {
  peticion: 'administrativa',
  queja: 'operaciones',
  reclamo: 'operaciones',
  sugerencia: 'gerencia',
  felicitacion: 'talento_humano',
  datos: 'administrativa',
};

/**
 * Five digits with leading zeros, so 7 in 2026 gives PQRS-2026-00007. A number above 99999 isn't
 * cut, it just makes a longer text.
 */
export const numeroRadicado = (year: string | number, number: number): string => `PQRS-${year}-${String(number).padStart(5, '0')}`;

/** Of the samples: always the same, so that the links can be tried. */
export const ENLACES = {
  abierta: 'encuesta-abierta-de-demostracion',
  vencida: 'encuesta-vencida-de-demostracion',
  respondida: 'encuesta-respondida-de-demostracion',
} as const;

/**
 * Read by position in seedCasosPqrs, so the order of the four texts matters, though the compiler
 * can't tell one string from another.
 */
type Caso = readonly [tipo: string, tema: string, descripcion: string, respuesta: string];

/**
 * Dealt out in turn by index, not at random: with 150 cases the first six entries come up 13 times
 * and the other six 12 times. The word "extra" in a tema and the tipo "datos" also steer who is
 * asking, so rewording a tema can change more than its text.
 */
const CASOS: readonly Caso[] = [
  [
    'queja',
    'Vigilante dormido en el turno de noche',
    'Anoche a las 2:40 a. m. llegué a la portería y el vigilante estaba dormido. Tuve que timbrar tres veces.\nSolicito que se revise el video y que se cambie al guarda de ese turno.',
    'Revisamos el video y hablamos con el guarda. Se le abrió proceso disciplinario y desde el lunes hay un relevo distinto en el turno de noche.',
  ],
  [
    'reclamo',
    'Daño a vehículo en el parqueadero',
    'El 12 encontré mi carro rayado en el parqueadero de visitantes. En la minuta no quedó anotado nada. Pido copia del video y que la empresa responda por el arreglo.',
    'El video muestra que el daño lo causó otro vehículo a las 6:15 p. m. Le enviamos la placa y la copia del video para su aseguradora.',
  ],
  [
    'peticion',
    'Certificado de los guardas del puesto',
    'Solicito copia de los certificados de curso vigentes de los guardas asignados a nuestra portería, para la auditoría de la copropiedad.',
    'Adjuntamos al correo los seis certificados vigentes. El de la señora Rentería vence en marzo y ya está programada su renovación.',
  ],
  [
    'felicitacion',
    'Rescate de una mascota',
    'Quiero felicitar al guarda de la portería 2, que sacó a mi perro de la piscina cuando no había nadie más. Una gran persona.',
    'Gracias por contarnos. Le leímos su mensaje al guarda delante de sus compañeros y quedó copia en su hoja de vida.',
  ],
  [
    'sugerencia',
    'Registro de domicilios',
    'Sugiero que los domiciliarios se registren con código QR: en las noches se forma una fila de veinte minutos en la portería.',
    'Presentamos su idea a la administración. Desde el próximo mes se hará una prueba con código en la portería principal.',
  ],
  [
    'datos',
    'Borrar mis datos de la hoja de vida',
    'Participé en un proceso de selección en marzo y no continué. Solicito que eliminen mi hoja de vida y mis exámenes de sus archivos.',
    'Eliminamos su hoja de vida y sus exámenes. Conservamos solo el registro de esta solicitud, como lo exige la ley.',
  ],
  [
    'queja',
    'Trato grosero en la entrada',
    'La guarda de la entrada peatonal le gritó a mi mamá, de 78 años, porque no encontraba la cédula. Exijo una disculpa.',
    'La supervisora llamó a su mamá y le ofreció disculpas. La guarda hará de nuevo el curso de servicio al cliente.',
  ],
  [
    'reclamo',
    'Paquete perdido en portería',
    'La transportadora entregó el paquete el martes y tiene la firma del guarda, pero en la portería nadie sabe dónde está.',
    'El paquete apareció en el cuarto de correspondencia, mal marcado. Ya se lo entregaron y cambiamos el formato de recibo.',
  ],
  [
    'peticion',
    'Pago de horas extra',
    'Trabajé en el puesto hasta noviembre y en la liquidación no aparecen las horas extra del último mes. Pido que la revisen.',
    'Nómina encontró 14 horas sin pagar. El ajuste de su liquidación se consignó el viernes en su cuenta.',
  ],
  [
    'queja',
    'Ronda que no se hace',
    'En la torre 4 no pasa la ronda desde hace una semana. Ya hubo un intento de hurto en el sótano y nadie responde en la central.',
    'Los puntos de la torre 4 quedaron sin marcar cinco noches. Se corrigió la ruta y el supervisor la revisa cada madrugada.',
  ],
  [
    'peticion',
    'Copia del video del ascensor',
    'Necesito la grabación del ascensor de la torre B del domingo entre las 4 y las 6 p. m., para presentarla en la fiscalía.',
    'Guardamos la grabación. La entregamos con la orden de la fiscalía, porque en ella aparecen otras personas.',
  ],
  [
    'sugerencia',
    'Luz en el costado norte',
    'El costado norte queda muy oscuro después de las 7. Sugiero un reflector o que el guarda haga presencia a esa hora.',
    'Avisamos a la administración sobre el reflector. Mientras lo instalan, el guarda se ubica allí de 7 a 10 p. m.',
  ],
];

const COMENTARIOS = [
  'Muy amables, respondieron rápido.',
  'Se demoraron, pero resolvieron.',
  '',
  'No me contestaron lo que pregunté.',
  'Excelente servicio.',
];

/** Some 150 in a year, two in five settled late or not yet. */
function seedCasosPqrs({ now, centrosCosto, unidades }: Around): PqrsGuardada[] {
  const chance = new Chance('pqrs');
  const centros = centrosCosto.all();
  // Each case takes its place from an active unit, and reads its name and city without a fallback,
  // so there has to be at least one.
  const sites = unidades.filter(({ estado }) => estado === 'activa');
  const count = 150;
  // Last number given in each year. Cases are made from the oldest to the newest, so numbers rise
  // with the date and begin again at 1 when the year changes.
  const numbers = new Map<string, number>();

  const make = (age: number, index: number): PqrsGuardada => {
    // The index wraps around the list, so the random pick is there for the type checker and isn't
    // reached while CASOS has entries.
    const [tipo, tema, descripcion, respuesta] = CASOS[index % CASOS.length] ?? chance.pick(CASOS);
    const created_at = hoursFrom(now, -age);
    const year = created_at.slice(0, 4);
    const number = (numbers.get(year) ?? 0) + 1;
    numbers.set(year, number);
    const vence = plazoPqrs(created_at);
    // Past the deadline, 5 percent are still open; of the other 95, 60 percent are closed, which
    // makes about 57 closed and 38 answered in a hundred. Within the deadline, a case under 72
    // hours old is just received, and of the rest about one in four is answered.
    const late = Date.parse(vence) < now.getTime();
    // The newest wait; of the older ones a few were forgotten.
    const estado = late
      ? chance.percent(5)
        ? 'en_tramite'
        : chance.percent(60)
          ? 'cerrada'
          : 'respondida'
      : age < 72
        ? 'recibida'
        : chance.pick(['recibida', 'en_tramite', 'en_tramite', 'respondida']);
    // Decides three fields together: respuesta, respondida_por and respondida_en are all filled or
    // all null, in step with estado.
    const answered = !esperaRespuesta(estado);
    const woman = chance.percent(55);
    const nombre = capitalizePersonName(`${chance.pick(woman ? MUJERES : HOMBRES)} ${chance.pick(APELLIDOS)} ${chance.pick(APELLIDOS)}`);
    const site = chance.pick(sites);
    // A former employee asking for overtime or an applicant asking about personal data. They write
    // for themselves, so empresa, lugar and un stay null, though a cost centre may still be set.
    const isOurs = tema.includes('extra') || tipo === 'datos';
    // Undefined in one case of five, and also where no cost centre bears the city of the unit as
    // its label.
    const centro = chance.percent(80) ? centros.find(({ label }) => label === site.ciudad_centro_trabajo) : undefined;
    // NFD splits an accented letter into the letter and its mark, and \W then drops the mark:
    // "José" becomes "jose". The index keeps two people of the same first name apart. Whoever gets
    // no mail here is sure to get a telefono below, so that responder_por names a channel that
    // exists.
    const correo = chance.percent(75)
      ? `${(nombre.split(' ')[0] ?? '').normalize('NFD').replace(/\W/g, '').toLowerCase()}.${index}@correo.example`
      : null;
    // Between 30 and 400 hours after filing, but at the latest an hour ago. A case filed 100 hours
    // ago that draws 400 counts as answered one hour ago, not in the future. That hour also leaves
    // room for a rating, which is dated one hour after its link was sent.
    const answeredAt = new Date(
      Math.min(now.getTime() - 3_600_000, Date.parse(created_at) + chance.whole(30, 400) * 3_600_000),
    ).toISOString();
    // Fields draw from chance in the order they are written, so moving or adding one changes which
    // draw the later ones get. Overtime goes to talento_humano, ahead of the area its tipo would
    // give. fecha_hecho, where there is one, is the day before filing, and reserva falls on
    // indexes 6, 15, 24 and so on.
    return {
      _id: chance.id(),
      radicado: numeroRadicado(year, number),
      tipo,
      relacion: isOurs
        ? tipo === 'datos'
          ? 'aspirante'
          : 'exempleado'
        : chance.pick(['cliente', 'usuario', 'usuario', 'visitante', 'ciudadano']),
      origen: chance.pick(['web', 'web', 'web', 'telefono', 'presencial', 'correo', 'whatsapp']),
      area: tema.includes('extra') ? 'talento_humano' : (AREA_POR_TIPO[tipo] ?? 'administrativa'),
      tema,
      nombre,
      documento: chance.percent(80) ? String(chance.whole(14_000_000, 99_999_999)) : null,
      correo,
      telefono: !correo || chance.percent(60) ? `31${chance.whole(0, 9)} ${chance.whole(200, 999)} ${chance.whole(1000, 9999)}` : null,
      empresa: isOurs ? null : capitalizeUnitName(site.nombre),
      lugar: isOurs ? null : chance.pick(['Portería principal', 'Parqueadero de visitantes', 'Torre 4', 'Entrada peatonal', 'Portería 2']),
      fecha_hecho: chance.percent(60) ? dayFrom(now, -age / 24 - 1).slice(0, 10) : null,
      descripcion,
      responder_por: correo ? 'correo' : 'telefono',
      reserva: index % 9 === 6,
      autoriza_datos: true,
      centro_costo_id: centro?._id ?? null,
      un: isOurs || !centro || chance.percent(60) ? null : site.nombre,
      estado,
      created_at,
      vence,
      respuesta: answered ? respuesta : null,
      respondida_por: answered
        ? chance.pick(['Héctor Fabio Arboleda Mina', 'Rosa del Pilar Duarte Rentería', 'Diana Carolina Mosquera de la Torre'])
        : null,
      respondida_en: answered ? answeredAt : null,
    };
  };
  const list = Array.from({ length: count }, (_, index) => {
    const back = count - index;
    // Age in hours, growing faster the further back. The newest case (back = 1) is 3.2 hours old;
    // the oldest (back = 150) is 3 + 3874 + 4500 = 8377 hours, some 349 days. Gaps run from about
    // 27 hours to about 86, so recent weeks are the busiest.
    return make(3 + (back - 1) * 26 + back ** 2 / 5, index);
  });

  // Rating links in each of their states: the newest answered ones still wait for a rating.
  const answered = list.filter(({ estado }) => !esperaRespuesta(estado)).reverse();
  // filter made a new array, so reversing it leaves list in its order, but the cases in it are the
  // same objects: what is assigned below shows up in list.
  for (const [index, one] of answered.entries()) {
    // The first three get a link without a draw, since they carry the fixed tokens; of the others,
    // 45 percent do.
    if (index > 2 && !chance.percent(45)) continue;
    // Links last 15 days. Index 0 was sent 20 hours ago and is still open; index 1 was sent 20
    // days ago and ran out 5 days ago; the rest went out at the moment of the answer.
    const sent = index < 2 ? hoursFrom(now, index ? -24 * 20 : -20) : (one.respondida_en ?? one.created_at);
    // Indexes 0 and 1 stay unrated, to be the open and the expired sample, and index 2 is the one
    // already rated. Beyond them it is 70 percent.
    const rated = index === 2 || (index > 2 && chance.percent(70));
    // Tokens are taken by position from ENLACES, so its keys must keep the order abierta, vencida,
    // respondida to match the dates and ratings set for indexes 0, 1 and 2.
    Object.assign(one, {
      encuesta_token: Object.values(ENLACES)[index] ?? `demo-${chance.id()}-${chance.id()}`.slice(0, 40),
      encuesta_enviada_en: sent,
      encuesta_vence: new Date(Date.parse(sent) + 15 * 86_400_000).toISOString(),
      ...(rated
        ? {
            encuesta_respondida_en: new Date(Date.parse(sent) + 3_600_000).toISOString(),
            encuesta_calificacion: chance.pick([5, 5, 4, 4, 3, 2, 1]),
            encuesta_comentario: chance.pick(COMENTARIOS),
          }
        : {}),
    } satisfies Partial<PqrsGuardada>);
  }
  return list;
}

/**
 * A question with weight 0 is optional and adds nothing to the score. Without options the key is
 * left out altogether, not set to undefined.
 */
const pregunta = (id: string, tipo: PreguntaEncuesta['tipo'], peso: number, texto: string, opciones?: string[]): PreguntaEncuesta => ({
  id,
  texto,
  tipo,
  peso,
  obligatoria: peso > 0,
  ...(opciones ? { opciones } : {}),
});

/** Two questionnaires in use, both beginning at "q1", and an old one. */
function seedDefiniciones(now: Date): DefinicionEncuesta[] {
  const ids = new Chance('encuestas');
  // seedProgramadas takes the first two by position, so new ones belong at the end. In each, the
  // weights add up to 100, which makes the result of scoreDe a score out of 100.
  return [
    {
      _id: ids.id(),
      nombre: 'Calidad del servicio',
      version: 3,
      activa: true,
      created_at: dayFrom(now, -420),
      preguntas: [
        pregunta('q1', 'rating', 30, '¿Cómo califica la presentación y el trato de los guardas?'),
        pregunta('q2', 'rating', 30, '¿Cómo califica la respuesta de la central ante una novedad?'),
        pregunta('q3', 'si_no', 20, '¿El supervisor visitó su puesto en el último mes?'),
        pregunta('q4', 'opciones', 20, '¿Recomendaría nuestro servicio?', ['Sí, sin duda', 'Tal vez', 'No']),
        pregunta('q6', 'multi', 0, '¿Qué servicios le interesaría ampliar?', [
          'Monitoreo de cámaras',
          'Control de acceso',
          'Escoltas',
          'Rondas motorizadas',
        ]),
        pregunta('q7', 'texto', 0, '¿Qué deberíamos mejorar?'),
      ],
    },
    {
      _id: ids.id(),
      nombre: 'Medios tecnológicos',
      version: 1,
      activa: true,
      created_at: dayFrom(now, -200),
      preguntas: [
        pregunta('q1', 'rating', 60, '¿Cómo califica el funcionamiento de las cámaras?'),
        pregunta('q2', 'si_no', 40, '¿El técnico llegó el mismo día que lo pidió?'),
        pregunta('q3', 'texto', 0, 'Observaciones sobre los equipos'),
      ],
    },
    {
      _id: ids.id(),
      nombre: 'Encuesta anual de clientes',
      version: 1,
      activa: false,
      created_at: dayFrom(now, -900),
      preguntas: [pregunta('satisfaccion_general', 'rating', 100, '¿Qué tan satisfecho está con Marovia?')],
    },
  ];
}

const MEJORAS = [
  'Que los relevos lleguen a tiempo los domingos.',
  'Todo bien, gracias.',
  '',
  'Más comunicación con el supervisor.',
  '=Ninguna',
  'El radio de la portería falla mucho.',
];

/**
 * One answer in the shape its question type calls for. The mood, from 1.8 to about 5, is shared by
 * a whole set of answers, so that a content client is content throughout.
 */
function valorDe({ tipo, opciones = [] }: PreguntaEncuesta, mood: number, chance: Chance): unknown {
  // Up to one point either way from the mood, then held between 1 and 5: mood 4.8 with a draw of
  // 0.9 gives 5.6, rounds to 6 and ends as 5.
  if (tipo === 'rating') return Math.min(5, Math.max(1, Math.round(mood + chance.next() * 2 - 1)));
  // Yes and no come both as booleans and as words; scoreDe accepts either.
  if (tipo === 'si_no') return chance.pick([mood > 3, mood > 3 ? 'Sí' : 'No']);
  // Counts on three options listed from best to worst. A mood of 3.2 takes the second.
  if (tipo === 'opciones') return opciones[mood > 3.5 ? 0 : mood > 2.5 ? 1 : 2];
  // Each option is drawn on its own, so the list may come out empty.
  if (tipo === 'multi') return opciones.filter(() => chance.percent(40));
  return chance.pick(MEJORAS);
}

/** By the weights of the questions that count. */
function scoreDe(preguntas: readonly PreguntaEncuesta[], respuestas: readonly RespuestaPregunta[]): number {
  const points = preguntas.map(({ id, tipo, peso, opciones = [] }) => {
    // Looked up by id, not by position. A rating question has to have its answer here, as
    // seedRespuestas sees to, because a missing one would turn the whole score into NaN.
    const valor = respuestas.find(({ pregunta_id }) => pregunta_id === id)?.valor;
    // From 0 to 1. A rating of 4 is 0.8; the first, second and third option are 1, 0.5 and 0,
    // which holds for lists of three. Types multi and texto end in the last branch as 0, in
    // keeping with their weight of 0.
    const share =
      tipo === 'rating'
        ? Number(valor) / 5
        : tipo === 'opciones'
          ? 1 - opciones.indexOf(String(valor)) / 2
          : Number(valor === true || valor === 'Sí');
    return (peso ?? 0) * share;
  });
  // For "Calidad del servicio", ratings of 4 and 5, a yes and "Tal vez" make 24 + 30 + 20 + 10 =
  // 84.
  return Math.round(points.reduce((sum, point) => sum + point, 0));
}

function seedProgramadas(now: Date, unidades: readonly UnidadNegocio[], definiciones: readonly DefinicionEncuesta[]): EncuestaProgramada[] {
  const chance = new Chance('encuestas-programadas');
  // By position: the inactive third questionnaire is left out, so no schedule uses it.
  const [calidad, medios] = definiciones;
  return unidades.map((unidad, index) => {
    const frecuencia_meses = chance.pick([3, 3, 3, 6, 12]);
    // Days since the last sending, kept below the whole period so that the next one lies ahead.
    // With 3 months and 60 days gone, it is due in 30 days.
    const since = chance.whole(1, frecuencia_meses * 30 - 1);
    // Not sent yet, so there is neither ultimo_envio nor token_actual, and seedRespuestas passes
    // it over.
    const isNew = index % 8 === 5;
    // A unit may have no external administrator. Name and phone then become null, while the email
    // gets a made-up one numbered by position.
    const { nombre, email, telefono } = unidad.administrador_externo ?? {};
    // Index 3 and each fifth after it use the technology questionnaire, and index 7 and each
    // eleventh after it are switched off.
    return {
      _id: chance.id(),
      un_id: unidad._id,
      definicion_id: (index % 5 === 3 ? medios : calidad)?._id,
      frecuencia_meses,
      // One has no day yet, and one is late.
      proximo_envio: index === 4 ? null : index === 2 ? dayFrom(now, -1) : dayFrom(now, frecuencia_meses * 30 - since),
      ultimo_envio: isNew ? null : hoursFrom(now, -24 * since),
      destinatario: { nombre: nombre ?? null, email: email ?? `administracion@un${index + 1}.example.com`, telefono: telefono ?? null },
      activa: index % 11 !== 7,
      token_actual: isNew ? null : `demo${chance.id()}${chance.id()}`,
      created_at: dayFrom(now, -chance.whole(200, 700)),
    };
  });
}

function seedRespuestas(
  now: Date,
  programadas: readonly EncuestaProgramada[],
  definiciones: readonly DefinicionEncuesta[],
): RespuestaGuardada[] {
  const chance = new Chance('encuestas-respuestas');
  // Nobody can have answered a survey that didn't go out. At least one schedule must have been
  // sent, as each answer picks one from here.
  const sent = programadas.filter(({ ultimo_envio }) => ultimo_envio);
  return Array.from({ length: 120 }, (_, index): RespuestaGuardada => {
    const programada = chance.pick(sent);
    const cuestionario = definiciones.find(({ _id }) => _id === programada.definicion_id);
    const preguntas = cuestionario?.preguntas ?? [];
    const mood = 1.8 + chance.next() * 3.2;
    // The oldest came from a form of which only the answers are left.
    const isOld = index > 100;
    // The ids of the old form match no question in the definitions, so these can't be scored by
    // weights. They are the last 19 of the 120.
    const respuestas: RespuestaPregunta[] = isOld
      ? [
          { pregunta_id: 'admin_nom', valor: programada.destinatario?.nombre ?? '' },
          { pregunta_id: 'score', valor: Math.round(mood) },
          { pregunta_id: 'nivel_de-servicio', valor: chance.pick(['Alto', 'Medio']) },
          { pregunta_id: 'fecha', valor: dayFrom(now, -index * 4).slice(0, 10) },
          { pregunta_id: 'observaciones', valor: chance.pick(MEJORAS) },
        ]
      : preguntas.map((one) => ({ pregunta_id: one.id, valor: valorDe(one, mood, chance) }));
    // Dates go back with the index, but not strictly: the step of 55 to 75 hours is drawn anew for
    // each, so neighbours may swap. An old answer has no score at odd indexes, and otherwise its
    // mood times 20: 3.4 gives 68. Every seventeenth, from index 9, has no respondent.
    return {
      _id: chance.id(),
      un_id: programada.un_id,
      respondedor: index % 17 === 9 ? null : { nombre: programada.destinatario?.nombre, email: programada.destinatario?.email },
      fecha: hoursFrom(now, -5 - index * chance.whole(55, 75)),
      score: isOld && index % 2 ? null : isOld ? Math.round(mood * 20) : scoreDe(preguntas, respuestas),
      respuestas,
      // Of some old ones the schedule is gone.
      programada_id: isOld ? 'programacion-borrada' : programada._id,
      ...(isOld ? {} : { cuestionario }),
    };
  });
}

export function seedPqrs(around: Around): Pqrs {
  const { now, unidades } = around;
  const definiciones = seedDefiniciones(now);
  // Filtered before it is handed over, so the indexes that pick the special schedules count active
  // units only.
  const programadas = seedProgramadas(
    now,
    unidades.filter(({ estado }) => estado === 'activa'),
    definiciones,
  );
  return {
    pqrs: new Collection(() => seedCasosPqrs(around)),
    definicionesEncuesta: new Collection(definiciones),
    encuestasProgramadas: new Collection(programadas),
    respuestasEncuesta: new Collection(() => seedRespuestas(now, programadas, definiciones)),
  };
}
