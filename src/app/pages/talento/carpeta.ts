import type { Cell } from '@core/spreadsheets/workbook';
import type { Estado } from '@core/names/words';

export interface PrestamoCarpeta {
  salida: string;
  /** To whom. */
  a: string;
  motivo?: string;
  devuelta?: string | null;
}

export type EstadoCarpeta = 'en_archivo' | 'prestada' | 'destruida';

/** Where the paper file of a person lies. */
export interface CarpetaArchivo {
  caja?: string | null;
  carpeta?: string | null;
  ubicacion?: string | null;
  folios?: number | null;
  digitalizada?: boolean;
  notas?: string | null;
  estado?: EstadoCarpeta;
  acta_destruccion?: string | null;
  /** The oldest first. */
  prestamos?: PrestamoCarpeta[];
}

export interface ArchivoFisico {
  employee_id: string;
  nombre: string;
  cedula: string;
  estado_emp: 'activo' | 'inactivo';
  retiro?: string | null;
  /** Missing until the folder was registered. */
  archivo?: CarpetaArchivo | null;
}

/** Who has the folder, if anybody. */
const ultimoPrestamo = ({ prestamos }: CarpetaArchivo): string => prestamos?.findLast(({ devuelta }) => !devuelta)?.a ?? '';

export function estadoDeCarpeta(carpeta: CarpetaArchivo): Estado {
  if (carpeta.estado === 'prestada') return { label: `Prestada a ${ultimoPrestamo(carpeta)}`, severity: 'warn' };
  return carpeta.estado === 'destruida' ? { label: 'Destruida', severity: 'contrast' } : { label: 'En archivo', severity: 'success' };
}

export const filasDeArchivo = (archivo: readonly ArchivoFisico[]): Record<string, Cell>[] =>
  archivo.map(({ nombre, cedula, estado_emp, archivo: carpeta }) => ({
    Trabajador: nombre,
    Cédula: cedula,
    Estado: estado_emp,
    Caja: carpeta?.caja ?? '',
    Carpeta: carpeta?.carpeta ?? '',
    Ubicación: carpeta?.ubicacion ?? '',
    Folios: carpeta?.folios || '',
    Digitalizada: carpeta?.digitalizada ? 'Sí' : 'No',
    'Estado carpeta': carpeta?.estado ?? 'sin registrar',
  }));

/** A number whose digits stand in groups of three: 1.012.660.823, 1,012,660,823, 1'012.660.823, 1 012 660 823. */
const AGRUPADO = /(?<!\d)\d{1,3}(?:(?:['’.]\d{3})+|(?:,\d{3})+|(?: \d{3})+)(?!\d)/g;

/** The document numbers in a pasted text; what is shorter than five digits is none. */
export function cedulasDe(texto: string): string[] {
  const partes = texto.replace(AGRUPADO, (numero) => numero.replace(/\D/g, '')).split(/[\s,;]+/);
  return [...new Set(partes.map((parte) => parte.replace(/\D/g, '')).filter((numero) => numero.length >= 5))];
}
