import { CellValue, SheetRead, typedText } from '@core/spreadsheets/workbook';
import type { FilaImportada } from '../medios-tecnologicos-service';

/** The columns of the template, by which a filled one is read. */
export const COLUMNAS = [
  ...(['sistema', 'tipo_elemento', 'codigo', 'marca', 'modelo', 'serial', 'ubicacion', 'propiedad', 'propietario_nombre'] as const),
  ...(['fecha_instalacion', 'garantia_hasta', 'mantenimiento_intervalo_dias', 'observaciones'] as const),
];
type Columna = (typeof COLUMNAS)[number];

/** What a cell displays, and what it holds. */
interface Celda {
  texto: string;
  valor: CellValue;
}

/** A row ready to travel, and where it stands in the sheet. */
export interface FilaLeida {
  fila: FilaImportada;
  numero: number;
}

/**
 * A day as an instant, local midnight. Dates are taken as the cell holds them; of texts only those that begin with
 * the day (5/3/2025, 05-03-25) or are written 2025-03-05: whatever else the platform would read is a guess.
 */
export function aFecha({ texto, valor }: Celda): string | null {
  const dia = (year: number, month: number, day: number): string => new Date(year, month - 1, day).toISOString();
  if (valor instanceof Date) return dia(valor.getFullYear(), valor.getMonth() + 1, valor.getDate());
  if (typeof valor === 'number') return null;
  const [, day, month, year] = /^(\d{1,2})[/-](\d{1,2})[/-](\d{4}|\d{2})$/.exec(texto)?.map(Number) ?? [];
  if (day !== undefined && month !== undefined && year !== undefined) return dia(year < 100 ? year + 2000 : year, month, day);
  const [, iso, isoMonth, isoDay] = /^(\d{4})-(\d{2})-(\d{2})(?:[T ]|$)/.exec(texto)?.map(Number) ?? [];
  return iso !== undefined && isoMonth !== undefined && isoDay !== undefined ? dia(iso, isoMonth, isoDay) : null;
}

function normalizar(celda: (columna: Columna) => Celda): FilaImportada {
  /** As it was typed: a long number isn't shown as 7.70123E+12. */
  const texto = (columna: Columna): string => typedText(celda(columna).texto, celda(columna).valor);
  const { valor: intervalo } = celda('mantenimiento_intervalo_dias');
  return {
    sistema: texto('sistema').toLowerCase(),
    tipo_elemento: texto('tipo_elemento').toLowerCase(),
    codigo: texto('codigo'),
    marca: texto('marca'),
    modelo: texto('modelo'),
    serial: texto('serial'),
    ubicacion: texto('ubicacion'),
    propiedad: texto('propiedad').toLowerCase() === 'tercero' ? 'tercero' : 'propio',
    propietario_nombre: texto('propietario_nombre'),
    fecha_instalacion: aFecha(celda('fecha_instalacion')),
    garantia_hasta: aFecha(celda('garantia_hasta')),
    mantenimiento_intervalo_dias: typeof intervalo === 'number' ? intervalo : Number(texto('mantenimiento_intervalo_dias')) || 0,
    observaciones: texto('observaciones'),
  };
}

/** What couldn't be read in a row, in words: it is loaded without that, or not at all. */
function dudasDe(celda: (columna: Columna) => Celda, fila: FilaImportada): string[] {
  const dicho = (columna: Columna): string => celda(columna).texto;
  if (!fila.sistema || !fila.tipo_elemento) return COLUMNAS.some(dicho) ? ['no dice el sistema o el elemento: no se carga'] : [];
  const fechas = (['fecha_instalacion', 'garantia_hasta'] as const).filter((columna) => dicho(columna) && !fila[columna]);
  const intervalo = dicho('mantenimiento_intervalo_dias');
  return [
    ...fechas.map((columna) => `${columna}: «${dicho(columna)}» no se entiende como fecha`),
    ...(intervalo && intervalo !== '0' && !fila.mantenimiento_intervalo_dias
      ? [`mantenimiento_intervalo_dias: «${intervalo}» no es un número`]
      : []),
  ];
}

/** The rows of a sheet that name a system and an element. Titles count as in the template, or all in capitals. */
export const filasDe = (hoja: Pick<SheetRead, 'texts' | 'values'>): FilaLeida[] =>
  leerFilas(hoja).filter(({ fila }) => fila.sistema && fila.tipo_elemento);

/** Every row below the titles, with what couldn't be read in it. */
export function leerFilas({ texts, values }: Pick<SheetRead, 'texts' | 'values'>): (FilaLeida & { dudas: string[] })[] {
  const titulos = (texts[0] ?? []).map((titulo) => titulo.trim());
  const place = Object.fromEntries(
    COLUMNAS.map((columna) => [columna, titulos.includes(columna) ? titulos.indexOf(columna) : titulos.indexOf(columna.toUpperCase())]),
  ) as Record<Columna, number>;
  return texts
    .map((row, index) => {
      const celda = (columna: Columna): Celda => ({
        texto: (row[place[columna]] ?? '').trim(),
        valor: values[index]?.[place[columna]] ?? null,
      });
      const fila = normalizar(celda);
      return { fila, numero: index + 1, dudas: dudasDe(celda, fila) };
    })
    .slice(1);
}
