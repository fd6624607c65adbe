/*
 * Reads the rows of an imported spreadsheet as prospects. It first proposes which column holds
 * which field, by titles or by the look of the cells, then lets a mapping sent by the user replace
 * that proposal. Each row is cleaned, compared by NIT and phone with earlier bases and with the
 * rows above it, and flagged instead of dropped when it repeats. The preview is cut from the same
 * reading, so its counts cover the whole file.
 */
import { foldForMatch } from '@core/lists/word-filter';
import { capitalizePersonName } from '@core/names/capitalize';
import { DatosProspecto, ETIQUETAS_CAMPO, Filas, VistaPreviaBase } from '@pages/comercial/prospecto';

/** How other programs call the columns. The first field that fits takes a column. */
const TITULOS: Readonly<Record<string, RegExp>> = {
  nit: /^(nit|rut|identificacion|documento)\b/,
  telefono2: /(telefono|celular|movil|tel) ?(2|dos|alterno)|otro telefono/,
  telefono: /telefono|celular|movil|^tel\b|whatsapp/,
  correo: /correo|e ?mail/,
  cargo: /cargo|puesto|rol/,
  contacto2: /apellido/,
  empresa: /empresa|razon social|cliente|conjunto|copropiedad|compania|^nombre$|nombre (del|de la) (conjunto|empresa|copropiedad)/,
  contacto: /contacto|administrador|representante|^nombres?\b/,
  direccion: /direccion|domicilio/,
  ciudad: /ciudad|municipio/,
  sector: /sector|actividad|tipo/,
  notas: /nota|observacion|comentario|estado/,
};

/** What a cell looks like, where no title says what its column holds. */
const CONTENIDOS: Readonly<Record<string, RegExp>> = {
  correo: /^\S+@\S+\.\S+$/,
  nit: /^[89]\d{2}[.\s]?\d{3}[.\s]?\d{3}(\s?-\s?\d)?$/,
  telefono: /^\+?[\d\s().-]{7,18}$/,
  direccion: /^(cl|cll|calle|cra|cr|carrera|av|avenida|dg|diagonal|tv|transversal|km)\b.*\d/i,
};

/**
 * Tested on folded notes, so it is written in lower case and without accents.
 */
const DESCARTADO = /\b(no interesad[oa]|descartad[oa]|no llamar)\b/;
const MUESTRA = 8;

/**
 * Runs of white space become one space. An unmapped column, a short row or a value that is neither
 * text nor number reads as an empty cell.
 */
const cell = (row: readonly unknown[], column: number | null | undefined): string => {
  const value = typeof column === 'number' ? row[column] : undefined;
  return typeof value === 'string' || typeof value === 'number' ? String(value).replace(/\s+/g, ' ').trim() : '';
};

/** Which column holds which field, by the titles or else by what the cells look like. */
function proponer(filas: Filas): { mapeo: Record<string, number>; sin_titulos: boolean } {
  const mapeo: Record<string, number> = {};
  const [primera = []] = filas;
  const free = (column: number): boolean => !Object.values(mapeo).includes(column);
  const titulos = primera.map(foldForMatch);
  // The order of TITULOS matters: "Celular 2" fits telefono too, but telefono2 is tried first and
  // takes the column. In the same way a bare "Nombre" goes to empresa before contacto is tried.
  for (const [campo, pattern] of Object.entries(TITULOS)) {
    const column = titulos.findIndex((titulo, index) => free(index) && pattern.test(titulo));
    if (column >= 0) mapeo[campo] = column;
  }
  // A company called "Clientes del Norte" is no row of titles.
  const hasData = primera.some((_, column) => Object.values(CONTENIDOS).some((pattern) => pattern.test(cell(primera, column))));
  // Titles count only if a field was found and no cell of the first row looks like data.
  if (Object.keys(mapeo).length && !hasData) return { mapeo, sin_titulos: false };

  // What the titles suggested must go first, because free() looks at this same object and would
  // hold those columns back.
  for (const campo of Object.keys(mapeo)) Reflect.deleteProperty(mapeo, campo);
  const probe = filas.slice(0, 30);
  for (const [campo, pattern] of Object.entries(CONTENIDOS)) {
    // More than half of the probed rows must fit: with 30 rows, 15 are too few and 16 are enough.
    const column = primera.findIndex(
      (_, index) => free(index) && probe.filter((row) => pattern.test(cell(row, index))).length > probe.length / 2,
    );
    if (column >= 0) mapeo[campo] = column;
  }
  // From the columns left over, those with three letters in a row somewhere are taken from left to
  // right as company, contact and city.
  const texts = primera
    .map((_, column) => column)
    .filter((column) => free(column) && probe.some((row) => /\p{L}{3}/u.test(cell(row, column))));
  for (const [index, campo] of ['empresa', 'contacto', 'ciudad'].entries()) {
    const column = texts[index];
    if (column !== undefined) mapeo[campo] = column;
  }
  return { mapeo, sin_titulos: true };
}

export const digits = (text: string | null | undefined): string => (text ?? '').replace(/\D/g, '');

/** "310 123 4567 / 602 345 6789": two numbers in one cell. */
const telefonos = (text: string): string[] =>
  text
    .split(/\s*(?:\/|;|,|\by\b)\s*/i)
    .map((one) => one.replace(/^\+?57\s*(?=\d{3})/, '').trim())
    .filter((one) => digits(one).length >= 7);

export type Leido = DatosProspecto & { repetido: boolean; descartado: boolean };

export interface Lectura extends Omit<VistaPreviaBase, 'muestra'> {
  prospectos: Leido[];
}

/** By what a company is known again: its NIT, without the digit that checks it, and its phone. */
export const marcasDe = ({ nit, telefono }: Pick<DatosProspecto, 'nit' | 'telefono'>): string[] => {
  // Both "900.123.456-7" and "9001234567" end as 900123456: the first loses the digit after the
  // dash, the second is cut at nine. The prefixes keep a NIT from matching a phone with the same
  // digits.
  const number = digits((nit ?? '').replace(/-\s*\d\s*$/, ''));
  return [...(number ? [`nit ${number.slice(0, 9)}`] : []), ...(digits(telefono) ? [`tel ${digits(telefono)}`] : [])];
};

/** A file's rows as prospects. `conocidos` are the marks of those in earlier bases. */
export function leerFilas(filas: Filas, sent: Readonly<Record<string, unknown>> | undefined, conocidos: ReadonlySet<string>): Lectura {
  // Needed even when a mapping was sent, because it tells whether the first row is titles and must
  // be skipped.
  const propuesta = proponer(filas);
  const columns = Math.max(0, ...filas.slice(0, 50).map(({ length }) => length));
  // A sent mapping replaces the proposal whole, so a field left out of it stays unread. Only known
  // fields with a column inside the file's width are kept.
  const mapeo = sent
    ? Object.fromEntries(
        Object.entries(sent).filter(
          (entry): entry is [string, number] =>
            Object.hasOwn(ETIQUETAS_CAMPO, entry[0]) && Number.isInteger(entry[1]) && Number(entry[1]) >= 0 && Number(entry[1]) < columns,
        ),
      )
    : propuesta.mapeo;
  // A copy, so that marks of this file don't end up in the caller's set.
  const seen = new Set(conocidos);
  const prospectos: Leido[] = [];
  let sin_empresa = 0;
  for (const row of propuesta.sin_titulos ? filas : filas.slice(1)) {
    const at = (campo: string): string => cell(row, mapeo[campo]);
    if (!at('empresa')) {
      sin_empresa++;
      continue;
    }
    // Two numbers in the first cell fill both phones, and a third is dropped. "+57 310 555 1234 /
    // 602 345 6789" gives "310 555 1234" and "602 345 6789".
    const [telefono = '', telefono2 = ''] = [...telefonos(at('telefono')), ...telefonos(at('telefono2'))];
    const datos: DatosProspecto = {
      empresa: at('empresa'),
      nit: at('nit'),
      cargo: at('cargo'),
      telefono,
      telefono2,
      contacto: capitalizePersonName(`${at('contacto')} ${at('contacto2')}`.trim()),
      correo: at('correo').toLowerCase(),
      direccion: at('direccion'),
      ciudad: at('ciudad'),
      sector: at('sector'),
      notas: at('notas'),
    };
    const marcas = marcasDe(datos);
    // Must be asked before the row's own marks are added, or it would find itself.
    const repetido = marcas.some((marca) => seen.has(marca));
    for (const marca of marcas) seen.add(marca);
    prospectos.push({ ...datos, repetido, descartado: DESCARTADO.test(foldForMatch(datos.notas)) });
  }
  // The total leaves out rows without a company, but includes repeated and discarded ones.
  return {
    prospectos,
    mapeo,
    sin_empresa,
    sin_titulos: propuesta.sin_titulos,
    titulos: Array.from({ length: columns }, (_, column) => (propuesta.sin_titulos ? '' : cell(filas[0] ?? [], column))),
    campos: Object.keys(ETIQUETAS_CAMPO),
    total: prospectos.length,
    repetidos: prospectos.filter(({ repetido }) => repetido).length,
    sin_telefono: prospectos.filter(({ telefono }) => !telefono).length,
    descartados_antes: prospectos.filter(({ descartado }) => descartado).length,
  };
}

export const vistaPrevia = ({ prospectos, ...counted }: Lectura): VistaPreviaBase => ({
  ...counted,
  muestra: prospectos.slice(0, MUESTRA).map(({ empresa, contacto, telefono, correo, ciudad, sector }) => ({
    empresa,
    contacto,
    telefono,
    correo,
    ciudad,
    sector,
  })),
});
