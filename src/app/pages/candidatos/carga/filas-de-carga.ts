import { GENEROS } from '@company/empleado';
import { mismoDocumento } from '@core/names/documents';
import { DOCUMENTOS_CANDIDATO } from '../candidato';

/** What a row of the file says of one candidate, as it was read. */
export interface BulkRow {
  /** Its place in the sheet; the headers are row 1. */
  row: number;
  doc_tipo: string;
  cedula: string;
  nombres: string;
  apellidos: string;
  email: string;
  telefono_inicial: string;
  genero: string | null;
  /** Why it can't be sent; none for a valid row. */
  errors: string[];
}

type Campo = Exclude<keyof BulkRow, 'row' | 'errors'>;

const HEADER_ALIASES: Readonly<Record<string, Campo>> = {
  tipo_documento: 'doc_tipo',
  doc_tipo: 'doc_tipo',
  tipo_doc: 'doc_tipo',
  cedula: 'cedula',
  numero_documento: 'cedula',
  documento: 'cedula',
  nombres: 'nombres',
  nombre: 'nombres',
  apellidos: 'apellidos',
  apellido: 'apellidos',
  email: 'email',
  correo: 'email',
  correo_electronico: 'email',
  telefono: 'telefono_inicial',
  celular: 'telefono_inicial',
  telefono_inicial: 'telefono_inicial',
  genero: 'genero',
  sexo: 'genero',
};

/** More are not read. */
export const MAX_FILAS = 200;

const SIN_TILDE: Readonly<Record<string, string>> = { á: 'a', é: 'e', í: 'i', ó: 'o', ú: 'u', ñ: 'n' };
const normalizeHeader = (header: string): string =>
  header
    .normalize('NFC')
    .toLowerCase()
    .trim()
    .replace(/\s+/g, '_')
    .replace(/[áéíóúñ]/g, (letter) => SIN_TILDE[letter] ?? letter);

/** Exactly one "@" with something before it, and a point inside what follows. */
function esCorreo(email: string): boolean {
  const [name, domain, more] = email.split('@');
  return more === undefined && !!name && !/\s/.test(email) && !!domain?.slice(1, -1).includes('.');
}

function validateRow({ cedula, nombres, apellidos, email, doc_tipo, genero }: Omit<BulkRow, 'errors'>): string[] {
  const errors = [
    !cedula ? 'cédula vacía' : !/^[0-9]{3,20}$/.test(cedula) && 'cédula solo dígitos',
    !nombres && 'nombres vacíos',
    !apellidos && 'apellidos vacíos',
    !email ? 'email vacío' : !esCorreo(email) && 'email inválido',
    !Object.hasOwn(DOCUMENTOS_CANDIDATO, doc_tipo) && `tipo_doc inválido (${doc_tipo})`,
    genero !== null && !Object.hasOwn(GENEROS, genero) && `género inválido (${genero})`,
  ];
  return errors.filter((error) => typeof error === 'string');
}

export interface HojaLeida {
  filas: BulkRow[];
  /** Rows beyond those that are read. */
  sobran: number;
}

/** The candidates of a sheet, by the names of its columns. Of two columns for one field the right one counts, even empty. */
export function leerHoja([headers = [], ...sheet]: readonly (readonly string[])[]): HojaLeida {
  const campos = headers.map((header) => {
    const name = normalizeHeader(header);
    return Object.hasOwn(HEADER_ALIASES, name) ? HEADER_ALIASES[name] : undefined;
  });
  const escritas = sheet.map((cells, index) => ({ cells, row: index + 2 })).filter(({ cells }) => cells.some((cell) => cell.trim()));
  const filas = escritas.slice(0, MAX_FILAS).map(({ cells, row }) => {
    const read: Partial<Record<Campo, string>> = {};
    for (const [column, campo] of campos.entries()) if (campo) read[campo] = (cells[column] ?? '').trim();
    const { doc_tipo, genero, cedula = '', nombres = '', apellidos = '', email = '', telefono_inicial = '' } = read;
    const fila = {
      row,
      cedula,
      nombres,
      apellidos,
      email,
      telefono_inicial,
      doc_tipo: doc_tipo?.toLowerCase() || 'cc',
      genero: genero?.toLowerCase() || null,
    };
    return { ...fila, errors: validateRow(fila) };
  });
  return { filas, sobran: escritas.length - filas.length };
}

/** A row as it is sent. */
export function candidatoDeFila({ doc_tipo, cedula, nombres, apellidos, email, telefono_inicial, genero }: BulkRow): object {
  return { doc_tipo, cedula, nombres, apellidos, email: email.toLowerCase(), telefono_inicial, genero };
}

/** A row that the backend refused. Its own count of them knows nothing of the sheet. */
export interface FilaRechazada {
  row?: number | string;
  cedula?: string;
  detail?: string;
}

/** The refused rows by their place in the sheet, which their document number tells. Of two with one number the later one was refused. */
export function enLaHoja(rechazadas: readonly FilaRechazada[], enviadas: readonly BulkRow[]): FilaRechazada[] {
  const quedan = [...enviadas];
  return rechazadas
    .toReversed()
    .map((rechazada) => {
      const place = quedan.findLastIndex(({ cedula }) => mismoDocumento(cedula, rechazada.cedula));
      const [fila] = place < 0 ? [] : quedan.splice(place, 1);
      return fila ? { ...rechazada, row: fila.row } : rechazada;
    })
    .reverse();
}
