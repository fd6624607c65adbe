/*
 * Holds the columns of two staff reports, the ages of employees and their children, and saves
 * either one as a dated workbook through `exportList`. The rows come in ready: formatters reword
 * names, documents, days and genders, and the other columns carry the field that their key names.
 * Both functions pass on the number that `exportList` gives.
 */
import { dayDmy } from '@core/days/days';
import { documentoAgrupado } from '@core/names/documents';
import { exportList } from '@core/spreadsheets/export-list';
import { datedName, SheetColumn } from '@core/spreadsheets/export-workbook';
import { cap, EmpleadoEdad, genLabel, HijoEmpleado } from './informe-personal';

/**
 * The name joins two fields. A missing one counts as empty text; without that the cell would say
 * "undefined" or "null".
 */
const EDADES: readonly SheetColumn<EmpleadoEdad>[] = [
  { key: 'cargo', label: 'Cargo', width: 26, formatter: ({ cargo }) => cap(cargo) },
  { key: 'nombre', label: 'Nombre', width: 30, formatter: ({ nombres, apellidos }) => cap(`${nombres ?? ''} ${apellidos ?? ''}`) },
  { key: 'cedula', label: 'Documento', width: 16, formatter: ({ cedula }) => documentoAgrupado(cedula) },
  { key: 'centro_costo', label: 'Centro de costo', width: 24 },
  { key: 'email', label: 'Email', width: 30 },
  { key: 'celular', label: 'Celular', width: 16 },
  { key: 'fecha_nacimiento', label: 'Fecha de nacimiento', width: 18, formatter: ({ fecha_nacimiento }) => dayDmy(fecha_nacimiento) },
  { key: 'edad', label: 'Edad', width: 8 },
];

/**
 * Each row pairs one child with the data of the employee. The keys `ingreso` and `nacimiento`
 * aren't fields of the row; their formatters read the longer names.
 */
const HIJOS: readonly SheetColumn<HijoEmpleado>[] = [
  { key: 'empleado_nombre', label: 'Empleado', width: 30, formatter: ({ empleado_nombre }) => cap(empleado_nombre) },
  { key: 'empleado_cedula', label: 'Documento', width: 16, formatter: ({ empleado_cedula }) => documentoAgrupado(empleado_cedula) },
  { key: 'empleado_edad', label: 'Edad empleado', width: 12 },
  { key: 'empleado_cargo', label: 'Cargo', width: 26, formatter: ({ empleado_cargo }) => cap(empleado_cargo) },
  { key: 'empleado_email', label: 'Email', width: 30 },
  { key: 'empleado_celular', label: 'Celular', width: 16 },
  { key: 'empleado_cc', label: 'Centro de costo', width: 24 },
  { key: 'ingreso', label: 'Fecha de ingreso', width: 18, formatter: ({ empleado_fecha_ingreso }) => dayDmy(empleado_fecha_ingreso) },
  { key: 'hijo_nombre', label: 'Hijo/a', width: 26, formatter: ({ hijo_nombre }) => cap(hijo_nombre) },
  { key: 'hijo_genero', label: 'Género', width: 12, formatter: ({ hijo_genero }) => genLabel(hijo_genero) },
  { key: 'hijo_edad', label: 'Edad hijo', width: 10 },
  { key: 'nacimiento', label: 'Nacimiento hijo', width: 18, formatter: ({ hijo_fecha_nacimiento }) => dayDmy(hijo_fecha_nacimiento) },
];

/** The file is named after the cost centre, if there is one: Bogotá D.C. → -bogotá_d_c_ */
export const exportEdadExcel = (rows: readonly EmpleadoEdad[], centro: string | null): Promise<number> => {
  // Each run of characters other than letters and the digits 0 to 9 becomes a single underscore,
  // which keeps slashes and the like out of the file name: "Cali / Norte" gives "-cali_norte".
  // `\p{L}` needs the `u` flag and keeps accented letters and ñ. Without a centre nothing is
  // added.
  const parte = centro ? `-${centro.replace(/[^\p{L}0-9]+/gu, '_').toLowerCase()}` : '';
  return exportList({ file: datedName(`informe-edad-empleados${parte}`), sheet: 'Edad empleados', columns: EDADES, rows });
};

/**
 * Not limited to a cost centre, so only the date varies in the file's name.
 */
export const exportHijosExcel = (rows: readonly HijoEmpleado[]): Promise<number> =>
  exportList({ file: datedName('informe-hijos-empleados'), sheet: 'Hijos de empleados', columns: HIJOS, rows });
