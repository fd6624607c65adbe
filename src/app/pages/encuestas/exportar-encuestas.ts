/*
 * Turns survey answers into a workbook: two sheets with one row for each answer, and a catalogue
 * of the questions if there are any. The question columns of the pivot sheet are worked out in one
 * pass before a cell is asked for. That pass collects the columns and stores the values of each
 * answer under the same keys, so that the formatters only have to look them up.
 */
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf, recordOf } from '@core/names/references';
import { datedName, exportWorkbook, formatDateTimeDmy, SheetColumn, SheetSpec } from '@core/spreadsheets/export-workbook';
import type { DefinicionEncuesta, PreguntaEncuesta } from './definicion-encuesta';
import { cuestionariosDe, definicionDe, RespuestaEncuesta } from './respuesta-encuesta';

type Columna<Row> = [label: string, width: number, value: (row: Row) => unknown];

/** Keys tell nothing here: a question may be called as one of the fixed columns. */
const columnas = <Row>(list: readonly Columna<Row>[]): SheetColumn<Row>[] =>
  list.map(([label, width, formatter], index) => ({ key: String(index), label, width, formatter }));

/**
 * The first four columns of both answer sheets; hojasDeEncuestas takes them apart by position.
 */
const comunes: readonly Columna<RespuestaEncuesta>[] = [
  ['Fecha', 18, ({ fecha }) => formatDateTimeDmy(fecha)],
  ['Unidad de Negocio', 32, ({ un_id }) => capitalizeUnitName(recordOf(un_id)?.nombre ?? '')],
  ['Respondedor', 28, ({ respondedor }) => respondedor?.nombre],
  ['Email', 30, ({ respondedor }) => respondedor?.email],
];

/**
 * One column for each question of each questionnaire, as every one of them begins at "q1", and for what was answered
 * without being in any. Where the words have changed since, those that were asked have a column of their own beside it.
 * Where several ask in the same words, their names tell them apart.
 */
function columnasDePreguntas(
  respuestas: readonly RespuestaEncuesta[],
  definiciones: readonly DefinicionEncuesta[],
): Columna<RespuestaEncuesta>[] {
  // One entry for each column, while places numbers the questions; all wordings of a question
  // share its number, by which the columns are sorted.
  const texts = new Map<string, { text: string; de?: string; place: number }>();
  const places = new Map<string, number>();
  // The default heading applies only where the text is undefined; an empty text stays an empty
  // heading.
  const columnOf = (definicion: string, id: string, text = `Pregunta ${id}`, de?: string): string => {
    // The wording is part of the key, so a question asked in other words gets another column but
    // keeps its place.
    const key = JSON.stringify([definicion, id, text]);
    const place = places.get(`${definicion} ${id}`) ?? places.size;
    places.set(`${definicion} ${id}`, place);
    if (!texts.has(key)) texts.set(key, { text, de, place });
    return key;
  };
  // Runs before the answers, so that today's wording comes first and a question has its column
  // even if nobody answered it.
  for (const { _id, nombre, preguntas = [] } of definiciones) for (const { id, texto } of preguntas) columnOf(_id, id, texto || '', nombre);

  // Keyed by the answer object itself, so the rows of the sheet must be these same objects, not
  // copies.
  const values = new Map<RespuestaEncuesta, Map<string, unknown>>();
  for (const respuesta of respuestas) {
    const own = definicionDe(respuesta);
    const cuestionarios = cuestionariosDe(respuesta, definiciones);
    const given = (respuesta.respuestas ?? []).map(({ pregunta_id: id, valor }) => {
      // Of an answer that doesn't tell its questionnaire, the only one that asks this will do.
      const asking = cuestionarios.filter(({ preguntas }) => preguntas?.some((one) => one.id === id));
      // With q1 in two questionnaires and nothing to tell which, this stays undefined, and the
      // value goes to a column "Pregunta q1" that belongs to neither.
      const de = asking.length === 1 ? asking[0] : undefined;
      const pregunta = de?.preguntas?.find((one) => one.id === id);
      // Gives undefined for a question not found, which brings in the default heading, but '' for
      // one found without text.
      const text = pregunta && (pregunta.texto || '');
      // The answer's own id comes first, so answers to a questionnaire that is gone from the list
      // still keep columns apart from the others.
      return [columnOf(idOf(own) ?? de?._id ?? '', id, text, recordOf(own)?.nombre ?? de?.nombre), valor] as const;
    });
    // Should an answer hold the same question twice, the later value stays.
    values.set(respuesta, new Map(given));
  }

  const all = [...texts.values()];
  // Sorting is stable, so the wordings of one question keep the order in which they were found.
  const columns = [...texts].sort(([, one], [, other]) => one.place - other.place);
  return columns.map(([key, { text, de }]) => {
    // Two empty texts become "(Calidad)" and "(Cierre)"; without the trim they would begin with a
    // blank.
    const title = de && all.filter((other) => other.text === text).length > 1 ? `${text} (${de})`.trim() : text;
    return [
      title,
      Math.min(40, Math.max(16, title.length)),
      (respuesta) => {
        // Lists and objects are written as JSON, so A and B give ["A","B"]; a question this answer
        // lacks gives undefined.
        const valor = values.get(respuesta)?.get(key);
        return typeof valor === 'object' && valor !== null ? JSON.stringify(valor) : valor;
      },
    ];
  });
}

const siNo = (value: boolean | undefined): string => (value ? 'Sí' : 'No');

interface Fila {
  definicion: DefinicionEncuesta;
  pregunta: PreguntaEncuesta;
  /**
   * Position within its own questionnaire, counted from 1.
   */
  puesto: number;
}

export function hojasDeEncuestas(
  respuestas: readonly RespuestaEncuesta[],
  definiciones: readonly DefinicionEncuesta[],
): [SheetSpec<RespuestaEncuesta>, SheetSpec<RespuestaEncuesta>, ...SheetSpec<Fila>[]] {
  // These names rest on the order in comunes: a column added or moved there has to be followed
  // here.
  const [fecha, un, respondedor, email] = comunes as [
    Columna<RespuestaEncuesta>,
    Columna<RespuestaEncuesta>,
    Columna<RespuestaEncuesta>,
    Columna<RespuestaEncuesta>,
  ];
  const preguntas = definiciones.flatMap((definicion) =>
    (definicion.preguntas ?? []).map((pregunta, index): Fila => ({ definicion, pregunta, puesto: index + 1 })),
  );
  const catalogo: SheetSpec<Fila> = {
    name: 'Preguntas catalogo',
    rows: preguntas,
    columns: columnas([
      ['Encuesta', 28, ({ definicion }) => definicion.nombre],
      ['Versión', 10, ({ definicion }) => definicion.version],
      ['Activa', 10, ({ definicion }) => siNo(definicion.activa)],
      ['#', 6, ({ puesto }) => puesto],
      ['ID pregunta', 24, ({ pregunta }) => pregunta.id],
      ['Pregunta', 50, ({ pregunta }) => pregunta.texto],
      ['Tipo', 14, ({ pregunta }) => pregunta.tipo],
      ['Peso', 8, ({ pregunta }) => pregunta.peso],
      ['Obligatoria', 12, ({ pregunta }) => siNo(pregunta.obligatoria)],
      ['Opciones', 40, ({ pregunta }) => pregunta.opciones?.join(' | ')],
    ]),
  };
  return [
    {
      name: 'Resultados',
      rows: respuestas,
      columns: columnas([
        ...comunes,
        ['Puntuación (/100)', 14, ({ score }) => score],
        ['Encuesta (definición)', 28, (respuesta) => recordOf(definicionDe(respuesta))?.nombre],
        ['ID respuesta', 28, ({ _id }) => _id],
      ]),
    },
    {
      name: 'Detalle pivot',
      rows: respuestas,
      columns: columnas([
        fecha,
        [un[0], 30, un[2]],
        [respondedor[0], 26, respondedor[2]],
        email,
        ['Score', 10, ({ score }) => score],
        ...columnasDePreguntas(respuestas, definiciones),
      ]),
    },
    ...(preguntas.length ? [catalogo] : []),
  ];
}

/** Gives the number of answers written. */
export async function exportarEncuestas(
  respuestas: readonly RespuestaEncuesta[],
  definiciones: readonly DefinicionEncuesta[],
): Promise<number> {
  // Without answers no workbook is made, even if there are questions to list, and the caller gets
  // 0.
  if (respuestas.length) await exportWorkbook(datedName('encuestas'), hojasDeEncuestas(respuestas, definiciones));
  return respuestas.length;
}
