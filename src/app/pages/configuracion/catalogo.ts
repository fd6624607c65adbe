import type { Query } from '@core/api/api-service';
import { alphabetically } from '@core/names/alphabet';
import type { Estado, Opcion } from '@core/names/words';

/* What one table and one dialog need to know of a reference list. */

export interface Fila {
  _id: string;
  nombre?: string;
  tipo?: string;
  activo?: boolean;
}

export interface Columna<Row> {
  titulo: string;
  texto: (row: Row) => string;
  /** `fuerte` is what an entry is known by; `codigo` is for machines, a `cifra` doesn't break. */
  aspecto?: 'fuerte' | 'codigo' | 'cifra';
  /** Old entries are written in capitals or without any. */
  mayusculas?: boolean;
  /** Small, under the text. */
  debajo?: (row: Row) => string | null | undefined;
  /** A red word, after a shield. */
  alerta?: (row: Row) => string;
  /** Class of an icon: before the text, or alone on a tile. */
  icono?: (row: Row) => string;
  /** Of the icon, or of a square where there is none. */
  color?: (row: Row) => string;
}

interface CampoComun<Row> {
  nombre: keyof Row & string;
  label: string;
  /** Takes the whole line. */
  ancho?: boolean;
  requerido?: boolean;
  ejemplo?: string;
  /** Whether a form has it; left out, each has. */
  si?: (form: Partial<Row>) => boolean;
}

export type Campo<Row> = CampoComun<Row> &
  (
    | { clase: 'texto' | 'area' | 'interruptor' | 'color' }
    | { clase: 'numero'; limites: readonly [number, number]; sufijo?: string }
    | { clase: 'opciones'; opciones: readonly Opcion[] }
    /** A switch that gives a right, with what that means. */
    | { clase: 'permiso'; ayuda: string }
    /** The value is only shown, between the label and what is said of it. */
    | { clase: 'fijo'; ayuda: string }
  );

/** A list that is shown in parts, by the value of one field. */
export interface Filtro {
  campo: string;
  label: string;
  inicial: string;
  opciones: readonly Opcion[];
}

export interface Catalogo<Row extends object = Fila> {
  path: string;
  limit: number;
  /** What is asked for in any case. */
  query?: Query;
  filtro?: Filtro;
  titulo: string;
  descripcion?: string;
  buscar?: string;
  /** Name of the button that adds an entry. */
  nuevo: string;
  /** Said of an empty list; `{filtro}` stands for what is chosen. */
  vacio: string;
  /** Fifty rows a page. */
  paginado?: boolean;
  /** Read once, and again after a change or a search. The others are read at each visit. */
  unaVez?: boolean;
  columnas: readonly Columna<Row>[];
  estado?: (row: Row) => Estado;
  orden: (one: Row, other: Row) => number;
  /** What an entry is called in the dialog's title. */
  palabra: string;
  campos: readonly Campo<Row>[];
  /** Said below the fields. */
  nota?: string;
  /** What a new entry starts with. */
  inicio: (filtro: string) => Partial<Row>;
  /** What a stored entry is edited as and sent as; left out, whole. */
  edicion?: (row: Row) => Partial<Row>;
  falta?: (form: Partial<Row>) => readonly [string, string] | null;
  /** What is asked before an entry goes, with `{filtro}` as above. Without a header it is the plain question, with its plain answers. */
  borrar: { header?: string; message: (row: Row) => string };
}

/** A missing text comes first. */
const orden = (one?: string | null, other?: string | null): number => alphabetically(one ?? '', other ?? '');

export const porNombre = (one: Fila, other: Fila): number => orden(one.nombre, other.nombre);
export const porOrden = (one: Fila & { orden?: number }, other: Fila & { orden?: number }): number =>
  (one.orden ?? 0) - (other.orden ?? 0) || porNombre(one, other);
/** By one field, then by the next. */
export const por =
  <Row>(...campos: readonly ((row: Row) => string | null | undefined)[]) =>
  (one: Row, other: Row): number =>
    campos.reduce((found, campo) => found || orden(campo(one), campo(other)), 0);

const tag = (activo: boolean, words: readonly [string, string]): Estado => ({
  label: activo ? words[0] : words[1],
  severity: activo ? 'success' : 'danger',
});
const ACTIVO = ['Activo', 'Inactivo'] as const;

/** In some lists an entry counts only when it says so, in the others until it says otherwise. */
export const activoSiLoDice = ({ activo }: Fila): Estado => tag(activo === true, ACTIVO);
export const activoSalvoQueNo = ({ activo }: Fila): Estado => tag(activo !== false, ACTIVO);
export const activaSalvoQueNo = ({ activo }: Fila): Estado => tag(activo !== false, ['Activa', 'Inactiva']);

/** The switch in the form says of an entry without a state what its line in such a list says. */
export const activaEnElFormulario = <Row extends Fila>(row: Row): Row => ({ ...row, activo: row.activo !== false });
