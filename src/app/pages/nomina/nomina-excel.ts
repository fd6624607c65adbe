import { readWorkbook } from '@core/spreadsheets/workbook';
import { ConceptoNomina, LoteNomina, parseCantidad, periodoLabel, RegistroNomina } from './desprendible';

/** What the spreadsheet says of the run itself. */
export type LoteLeido = Pick<LoteNomina, 'empresa_nombre' | 'empresa_nit' | 'numero' | 'periodo_inicio' | 'periodo_fin' | 'periodo_label'>;
export type RegistroLeido = Omit<RegistroNomina, '_id' | 'employee_id'>;

export interface NominaExcelResult {
  batch: LoteLeido | null;
  registros: RegistroLeido[];
  error?: string;
}

const EMPRESA = 'MAROVIA LTDA';

/** The payroll sheet of K42, by its columns. Concepts come in pairs: the label, and the amount to its right. */
const COLUMNAS = {
  empresa: 'A',
  nit: 'B',
  periodo: 'C',
  nombre: 'E',
  cedula: 'F',
  cargo: 'G',
  sueldo: 'I',
  dias: 'K',
  devengado: 'AA',
  descuentos: 'AN',
  neto: 'AO',
} as const;
const DEVENGADOS = ['H', 'L', 'N', 'P', 'R', 'T', 'V', 'X'];
const DEDUCCIONES = ['AB', 'AD', 'AF', 'AH', 'AJ', 'AL'];

const placeOf = (column: string): number => Array.from(column).reduce((place, letter) => place * 26 + letter.charCodeAt(0) - 64, 0) - 1;

/** Whole pesos: commas group thousands, the point parts the cents. */
export function parsePesos(value: string | undefined): number {
  const digits = (value ?? '').replace(/[^\d.-]/g, '');
  return /^-?(\d+\.?\d*|\.\d+)$/.test(digits) ? Math.round(Number(digits)) || 0 : 0;
}

export function parsePeriodo(text: string): Pick<LoteLeido, 'numero' | 'periodo_inicio' | 'periodo_fin' | 'periodo_label'> {
  const numero = /#\s*(\d+)/.exec(text)?.[1] ?? '';
  const [inicio, fin] = Array.from(text.matchAll(/(\d{2})\/(\d{2})\/(\d{4})/g), ([, day, month, year]) => ({ day, month, year }));
  const iso = (date: typeof inicio): string | null => (date ? `${date.year}-${date.month}-${date.day}` : null);
  return {
    numero,
    periodo_inicio: iso(inicio),
    periodo_fin: iso(fin),
    periodo_label: inicio ? periodoLabel(inicio.year ?? '', inicio.month ?? '') : '',
  };
}

/** Rounded apart, the three amounts may differ by some pesos. */
const REDONDEO = 10;

/**
 * Whose pay can't be right: nothing or next to nothing is left, or it isn't what was earned less what was deducted. So
 * it is where amounts came as texts with points, and where a column was put in.
 */
export const sinCuadrar = (registros: readonly RegistroLeido[]): RegistroLeido[] =>
  registros.filter(
    ({ total_devengado, total_descuentos, neto_a_pagar }) =>
      neto_a_pagar < 1000 || Math.abs(total_devengado - total_descuentos - neto_a_pagar) > REDONDEO,
  );

/** Reads the spreadsheet of a K42 payroll run. What is wrong with the file is said in `error`; nothing is thrown. */
export async function parseNominaExcel(file: Blob): Promise<NominaExcelResult> {
  try {
    const [sheet] = await readWorkbook(file);
    if (!sheet) throw new Error('A workbook without sheets');
    return leerFilas(sheet.texts);
  } catch {
    return { batch: null, registros: [], error: 'No pudimos leer el archivo. Verifica que sea el Excel de nómina (.xls/.xlsx).' };
  }
}

function leerFilas([header, ...filas]: readonly (readonly string[])[]): NominaExcelResult {
  if (!header || !filas.length) return { batch: null, registros: [], error: 'El archivo no contiene registros de nómina.' };
  const llenas = filas.map(celdas).filter(({ vacia }) => !vacia);
  const batch = llenas[0] ? loteDe(llenas[0]) : null;
  // Totals and titles have no document number.
  const registros = llenas.filter((fila) => fila.texto('cedula')).map(registroDe);
  if (registros.length) return { batch, registros };
  return { batch, registros, error: 'No se encontraron empleados en el archivo. ¿Es el Excel de nómina K42?' };
}

interface Fila {
  vacia: boolean;
  texto: (columna: keyof typeof COLUMNAS) => string;
  conceptos: (columnas: readonly string[]) => ConceptoNomina[];
}

function celdas(fila: readonly string[]): Fila {
  const at = (place: number): string => (fila[place] ?? '').trim();
  return {
    vacia: fila.every((text) => !text.trim()),
    texto: (columna) => at(placeOf(COLUMNAS[columna])),
    conceptos: (columnas) =>
      columnas
        .map(placeOf)
        .map((place) => ({ etiqueta: at(place), valor: parsePesos(at(place + 1)) }))
        .filter(({ etiqueta }) => etiqueta),
  };
}

const loteDe = ({ texto }: Fila): LoteLeido => ({
  empresa_nombre: texto('empresa') || EMPRESA,
  empresa_nit: texto('nit'),
  ...parsePeriodo(texto('periodo')),
});

const registroDe = ({ texto, conceptos }: Fila): RegistroLeido => ({
  cedula: texto('cedula'),
  nombre: texto('nombre'),
  cargo: texto('cargo'),
  dias_trabajados: parseCantidad(texto('dias')),
  sueldo_basico: parsePesos(texto('sueldo')),
  devengados: conceptos(DEVENGADOS),
  deducciones: conceptos(DEDUCCIONES),
  total_devengado: parsePesos(texto('devengado')),
  total_descuentos: parsePesos(texto('descuentos')),
  neto_a_pagar: parsePesos(texto('neto')),
});
