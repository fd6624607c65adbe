/** An employee in service, as the report of ages lists everybody. */
export interface EmpleadoEdad {
  cargo?: string | null;
  nombres?: string | null;
  apellidos?: string | null;
  cedula?: string | null;
  /** By its name. */
  centro_costo?: string | null;
  email?: string | null;
  celular?: string | null;
  fecha_nacimiento?: string | null;
  edad?: number | null;
}

/** A child; what is told of the employee repeats on each of them. */
export interface HijoEmpleado {
  empleado_id: string;
  empleado_nombre?: string | null;
  empleado_cedula?: string | null;
  empleado_edad?: number | null;
  empleado_cargo?: string | null;
  empleado_email?: string | null;
  empleado_celular?: string | null;
  /** The cost centre, by its name. */
  empleado_cc?: string | null;
  empleado_fecha_ingreso?: string | null;
  hijo_nombre?: string | null;
  hijo_genero?: string | null;
  hijo_edad?: number | null;
  hijo_fecha_nacimiento?: string | null;
}

export interface Familia {
  empleado: HijoEmpleado;
  hijos: HijoEmpleado[];
}

/** The children of each employee together, in the order in which the first of them came. */
export function familias(hijos: readonly HijoEmpleado[]): Familia[] {
  const porEmpleado = new Map<string, Familia>();
  for (const hijo of hijos) {
    const id = hijo.empleado_id;
    const familia = porEmpleado.get(id);
    if (familia) familia.hijos.push(hijo);
    else porEmpleado.set(id, { empleado: hijo, hijos: [hijo] });
  }
  return [...porEmpleado.values()];
}

/** Every word with a capital, as the workbooks have it; on the screen particles stay small. */
export const cap = (texto: string | null | undefined): string =>
  (texto ?? '')
    .trim()
    .toLowerCase()
    .split(' ')
    .map((palabra) => palabra.charAt(0).toUpperCase() + palabra.slice(1))
    .join(' ');

export const genLabel = (genero: string | null | undefined): string => cap(genero) || '—';

const COLORES: Readonly<Record<string, string>> = {
  masculino: 'bg-sky-100 text-sky-800 dark:bg-sky-400/15 dark:text-sky-300',
  femenino: 'bg-pink-100 text-pink-800 dark:bg-pink-400/15 dark:text-pink-300',
};

export const genPillClass = (genero: string | null | undefined): string =>
  COLORES[genero ?? ''] ?? 'bg-surface-100 text-surface-700 dark:bg-surface-800 dark:text-surface-200';
