import { CellValue, SheetRead } from '@core/spreadsheets/workbook';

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
export const normHeader = (value: unknown): string =>
  (typeof value === 'string' || typeof value === 'number' ? String(value) : '')
    .trim()
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '');

/** Each label once, as the sheet displays it: 0101 keeps its zero. The first row may be the header of our own download. */
export function unidadesDeHoja({ texts }: Pick<SheetRead, 'texts'>): string[] {
  const cells = texts.map(([first = '']) => first.trim());
  const labels = normHeader(cells[0]) === 'unidad' ? cells.slice(1) : cells;
  return [...new Set(labels.filter(Boolean))];
}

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

const names = (header: string, aliases: readonly string[]): boolean =>
  aliases.some((alias) => (WHOLE_WORDS.includes(alias) ? header.split(/[^a-z0-9]+/).includes(alias) : header.includes(alias)));

/** "Tipo de documento" holds no document, "Nombre de la unidad" no person. */
const speaksOf = (header: string, field: keyof FilaPersona): boolean =>
  names(header, ALIAS[field]) &&
  !(field === 'cedula' && /\btipo\b/.test(header)) &&
  !(field === 'nombres' && names(header, ALIAS.unidad)) &&
  !(field === 'unidad' && /\btipo\b/.test(header));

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
  return found;
}

export interface PersonasLeidas {
  filas: FilaPersona[];
  /** Rows without a name or a document. */
  descartadas: number;
}

/** The people of a sheet, a row each, or what keeps it from being read. */
export function personasDeHoja({ texts, values }: Pick<SheetRead, 'texts' | 'values'>): PersonasLeidas | 'vacio' | 'encabezados' {
  const [headers = [], ...rows] = texts;
  if (!rows.length) return 'vacio';
  const columns = columnas(headers.map(normHeader));
  if (columns.nombres === undefined || columns.cedula === undefined) return 'encabezados';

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
    cedula: digits(index, 'cedula'),
    unidad: text(row, 'unidad'),
    email: text(row, 'email'),
    telefono: digits(index, 'telefono'),
  }));
  const filas = read.filter(({ nombres, cedula }) => nombres && cedula);
  return { filas, descartadas: read.length - filas.length };
}
