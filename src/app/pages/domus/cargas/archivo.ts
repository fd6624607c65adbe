import { unaccented } from '@core/lists/word-filter';
import { CellValue, SheetRead, typedRows, typedText } from '@core/spreadsheets/workbook';

/*
 * What a client's spreadsheet says, however its columns are called. The first sheet counts.
 */

export interface FilaPersona {
  nombres: string;
  apellidos: string;
  cedula: string;
  unidad: string;
  email: string;
  telefono: string;
}

/** Lower case, without accents: "Cédula " → "cedula". */
export const normHeader = unaccented;

const ALIAS: Readonly<Record<keyof FilaPersona, readonly string[]>> = {
  nombres: ['nombres', 'nombre'],
  apellidos: ['apellidos', 'apellido'],
  cedula: ['documento', 'cedula', 'cc', 'identificacion'],
  unidad: ['unidad', 'oficina', 'apto', 'apartamento', 'casa', 'local'],
  email: ['correo', 'email', 'e-mail'],
  telefono: ['telefono', 'celular', 'movil'],
};
/** They also lie inside of other words: Dirección, Localidad. */
const WHOLE_WORDS = ['cc', 'casa', 'local'];
/** Some sheets call the column of names by what the people are. */
const QUIENES = ['propietario', 'residente', 'copropietario', 'arrendatario', 'inquilino', 'habitante', 'empleado', 'funcionario'];
/** "Teléfono casa" holds no unit, "Fecha expedición documento" no document, "Nombre conjunto" no person. */
const ABOUT = /telefono|celular|movil|correo|mail|direccion|fecha|lugar|ciudad(?!ani)|tipo|parqueadero|placa/;
/** "Tipo y número de documento" holds both. */
const TIPO_Y_NUMERO = /\btipo (y|e|-|\/) ?(numero|nro|num|no)\b|\b(numero|nro|num|no)\.? (y|-|\/) ?tipo\b/;
const ABOUT_PLACES = /conjunto|edificio|empresa|residencial/;

const words = (header: string): string[] => header.split(/[^a-z0-9]+/).filter(Boolean);
const names = (header: string, aliases: readonly string[]): boolean =>
  aliases.some((alias) => (WHOLE_WORDS.includes(alias) ? words(header).includes(alias) : header.includes(alias)));

const speaksOf = (header: string, field: keyof FilaPersona): boolean =>
  names(header, ALIAS[field]) &&
  (!['nombres', 'cedula', 'unidad'].includes(field) || !ABOUT.test(header.replace(TIPO_Y_NUMERO, ''))) &&
  !(field === 'nombres' && (ABOUT_PLACES.test(header) || names(header, ALIAS.unidad)));

const speaksOfPeople = (header: string, field: keyof FilaPersona): boolean =>
  field === 'nombres' && QUIENES.some((quien) => [quien, `${quien}s`].includes(words(header)[0] ?? '')) && !ABOUT.test(header);

/** "Unidad", "APTO.", "No. de apartamento": the header of a column of units, and no unit. */
const encabezaUnidades = (cell: string): boolean => {
  const said = words(normHeader(cell)).filter((word) => !['no', 'nro', 'num', 'numero', 'n', 'de', 'la', 'nombre'].includes(word));
  return said.length === 1 && ALIAS.unidad.some((alias) => [alias, `${alias}s`, `${alias}es`].includes(said[0] ?? ''));
};

const TORRES = ['torre', 'bloque', 'interior', 'manzana', 'etapa', 'edificio'];
/** "T1 501" and "T2 501" would become one unit with both families. */
export const TORRES_APARTE =
  'La torre y el número vienen en columnas separadas, y hay números repetidos. Escríbalos juntos en una sola columna, por ejemplo «T1-501».';

/** Whether a number comes twice, with another tower beside it. */
function repiteTorres(rows: readonly (readonly string[])[], unidad: number): boolean {
  const [headers = [], ...others] = rows;
  const torre = headers.findIndex((header, index) => index !== unidad && words(normHeader(header)).some((word) => TORRES.includes(word)));
  if (torre < 0) return false;
  const torres = new Map<string, string>();
  return others.some((row) => {
    const [numero = '', suya = ''] = [row[unidad]?.trim(), row[torre]?.trim()];
    const otra = torres.get(numero);
    if (numero && suya) torres.set(numero, suya);
    return !!numero && !!suya && !!otra && otra !== suya;
  });
}

/** Each label once, as the sheet displays it: 0101 keeps its zero, and 1101 gets no comma. */
export function unidadesDeHoja(sheet: Pick<SheetRead, 'texts' | 'values'>): string[] | 'torres' {
  const rows = typedRows(sheet);
  const cells = rows.map(([first = '']) => first.trim());
  const [headers = []] = rows;
  // The towers may stand first: their numbers are the next column's.
  const numeros = headers.findIndex((header) => encabezaUnidades(header));
  if (numeros >= 0 && repiteTorres(rows, numeros)) return 'torres';
  return [...new Set(cells.slice(encabezaUnidades(cells[0] ?? '') ? 1 : 0).filter(Boolean))];
}

/** The column of each field. A header that is exactly the field's goes first, and no column serves two fields. */
function columnas(headers: readonly string[]): Partial<Record<keyof FilaPersona, number>> {
  const found: Partial<Record<keyof FilaPersona, number>> = {};
  const fields = Object.keys(ALIAS) as (keyof FilaPersona)[];
  const take = (fits: (header: string, field: keyof FilaPersona) => boolean): void => {
    for (const field of fields.filter((name) => found[name] === undefined)) {
      const taken = Object.values(found);
      const index = headers.findIndex((header, place) => !taken.includes(place) && fits(header, field));
      if (index >= 0) found[field] = index;
    }
  };
  take((header, field) => ALIAS[field].includes(header));
  take(speaksOf);
  take(speaksOfPeople);
  return found;
}

/** "C.C. 1.144.038.217" → "1.144.038.217" */
const sinTipo = (documento: string): string =>
  documento.replace(/^(cc|ce|ti|pa|ppt|pep|nit|rc)[\s.:-]*(?=\d)|^(c\.\s?c|c\.\s?e|t\.\s?i)[\s.:-]*(?=\d)/i, '');

export interface PersonasLeidas {
  filas: FilaPersona[];
  /** Rows without a name or a document. */
  descartadas: number;
}

/** The people of a sheet, a row each, or what keeps it from being read. */
export function personasDeHoja({
  texts,
  values,
}: Pick<SheetRead, 'texts' | 'values'>): PersonasLeidas | 'vacio' | 'encabezados' | 'torres' {
  const [headers = [], ...rows] = texts;
  if (!rows.length) return 'vacio';
  const columns = columnas(headers.map((header) => normHeader(header).replace(/\bc\. ?c\b\.?/g, 'cc')));
  if (columns.nombres === undefined || columns.cedula === undefined) return 'encabezados';

  if (columns.unidad !== undefined && repiteTorres(texts, columns.unidad)) return 'torres';

  const text = (row: readonly string[], field: keyof FilaPersona): string => row[columns[field] ?? -1]?.trim() ?? '';
  /** A number as it is, whatever the sheet makes of it: 1,144,038,217 or 3.1E+9. */
  const digits = (index: number, field: keyof FilaPersona): string => {
    const value: CellValue | undefined = values[index + 1]?.[columns[field] ?? -1];
    return typeof value === 'number' ? String(value) : text(rows[index] ?? [], field);
  };
  const filled = rows.map((row, index) => ({ row, index })).filter(({ row }) => row.some((cell) => cell.trim()));
  const read = filled.map(({ row, index }) => ({
    nombres: text(row, 'nombres'),
    apellidos: text(row, 'apellidos'),
    cedula: sinTipo(digits(index, 'cedula')),
    unidad: typedText(text(row, 'unidad'), values[index + 1]?.[columns.unidad ?? -1]).trim(),
    email: text(row, 'email'),
    telefono: digits(index, 'telefono'),
  }));
  const filas = read.filter(({ nombres, cedula }) => nombres && cedula);
  return { filas, descartadas: read.length - filas.length };
}
