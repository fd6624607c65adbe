import { capitalizeUnitName } from '@core/names/capitalize';
import { recordOf } from '@core/names/references';
import { datedName, exportWorkbook, formatDateTimeDmy, SheetColumn, SheetSpec } from '@core/spreadsheets/export-workbook';
import type { DefinicionEncuesta, PreguntaEncuesta } from './definicion-encuesta';
import { definicionDe, RespuestaEncuesta } from './respuesta-encuesta';

type Columna<Row> = [label: string, width: number, value: (row: Row) => unknown];

/** Keys tell nothing here: a question may be called as one of the fixed columns. */
const columnas = <Row>(list: readonly Columna<Row>[]): SheetColumn<Row>[] =>
  list.map(([label, width, formatter], index) => ({ key: String(index), label, width, formatter }));

const comunes: readonly Columna<RespuestaEncuesta>[] = [
  ['Fecha', 18, ({ fecha }) => formatDateTimeDmy(fecha)],
  ['Unidad de Negocio', 32, ({ un_id }) => capitalizeUnitName(recordOf(un_id)?.nombre ?? '')],
  ['Respondedor', 28, ({ respondedor }) => respondedor?.nombre],
  ['Email', 30, ({ respondedor }) => respondedor?.email],
];

/** One column for each question, whichever questionnaires ask it, and for what was answered without being in any. */
function columnasDePreguntas(
  respuestas: readonly RespuestaEncuesta[],
  definiciones: readonly DefinicionEncuesta[],
): Columna<RespuestaEncuesta>[] {
  const titles = new Map<string, string>();
  for (const { id, texto } of definiciones.flatMap(({ preguntas = [] }) => preguntas)) if (!titles.has(id)) titles.set(id, texto || '');
  for (const { pregunta_id: id } of respuestas.flatMap((one) => one.respuestas ?? []))
    if (!titles.has(id)) titles.set(id, `Pregunta ${id}`);
  return Array.from(titles, ([id, title]) => [
    title,
    Math.min(40, Math.max(16, title.length)),
    ({ respuestas: answers }) => {
      const valor = answers?.find(({ pregunta_id }) => pregunta_id === id)?.valor;
      return typeof valor === 'object' && valor !== null ? JSON.stringify(valor) : valor;
    },
  ]);
}

const siNo = (value: boolean | undefined): string => (value ? 'Sí' : 'No');

interface Fila {
  definicion: DefinicionEncuesta;
  pregunta: PreguntaEncuesta;
  puesto: number;
}

export function hojasDeEncuestas(
  respuestas: readonly RespuestaEncuesta[],
  definiciones: readonly DefinicionEncuesta[],
): [SheetSpec<RespuestaEncuesta>, SheetSpec<RespuestaEncuesta>, ...SheetSpec<Fila>[]] {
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
  if (respuestas.length) await exportWorkbook(datedName('encuestas'), hojasDeEncuestas(respuestas, definiciones));
  return respuestas.length;
}
