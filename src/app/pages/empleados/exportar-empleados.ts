/*
 * Writes the employees that match some criteria into a spreadsheet, one row each. `COLUMNAS` fixes
 * the order, headings and widths; a column without a formatter shows the field its key names, one
 * with a formatter works out the cell from the whole record. Where two sources exist, the linked
 * city or position comes before its typed text and `afp` before `pension`. `||` also passes over
 * an empty text there, while the `??` of the position passes over only a missing name.
 * `exportarEmpleados` joins this table to the caller's list function and leaves paging and saving
 * to `exportList`.
 */
import { ciudadLabel } from '@company/catalogos';
import { centroCostoLabel, docTipoLabel } from '@company/empleado';
import type { Empleado } from '@company/empleado';
import { ListAnswer, Query } from '@core/api/api-service';
import { recordOf } from '@core/names/references';
import { exportList } from '@core/spreadsheets/export-list';
import { datedName, formatDateDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import { Observable } from 'rxjs';

/**
 * Handed on as the `cap` of the export; at 200 rows a page, so many employees take 100 requests.
 */
const MOST = 20_000;

/** The file as it is kept: codes stay codes, names stay as they were typed. */
const COLUMNAS: readonly SheetColumn<Empleado>[] = [
  { key: 'doc_tipo', label: 'Tipo documento', width: 14, formatter: ({ doc_tipo }) => docTipoLabel(doc_tipo, 'label') },
  { key: 'cedula', label: 'Documento', width: 16 },
  { key: 'doc_lugar_exp', label: 'Lugar expedición', width: 22 },
  { key: 'nombres', label: 'Nombres', width: 22 },
  { key: 'apellidos', label: 'Apellidos', width: 22 },
  { key: 'fecha_nacimiento', label: 'Fecha nacimiento', width: 16, formatter: ({ fecha_nacimiento }) => formatDateDmy(fecha_nacimiento) },
  { key: 'genero', label: 'Género', width: 12 },
  { key: 'estado_civil', label: 'Estado civil', width: 14 },
  { key: 'celular', label: 'Celular', width: 16 },
  { key: 'telefono', label: 'Tel. fijo', width: 16 },
  { key: 'telefono_laboral', label: 'Tel. laboral', width: 16 },
  { key: 'email', label: 'Email', width: 28 },
  { key: 'direccion', label: 'Dirección', width: 30 },
  { key: 'barrio', label: 'Barrio', width: 18 },
  { key: 'ciudad_id', label: 'Ciudad', width: 22, formatter: (empleado) => ciudadLabel(empleado.ciudad_id) || empleado.ciudad_texto },
  { key: 'centro_costo_ciudad', label: 'Centro de costo', width: 26, formatter: centroCostoLabel },
  { key: 'cargo_id', label: 'Cargo', width: 26, formatter: ({ cargo_id, cargo_texto }) => recordOf(cargo_id)?.nombre ?? cargo_texto },
  { key: 'area_oficina', label: 'Área', width: 22 },
  { key: 'contrato_tipo', label: 'Tipo contrato', width: 22 },
  { key: 'fecha_ingreso', label: 'Fecha ingreso', width: 16, formatter: ({ fecha_ingreso }) => formatDateDmy(fecha_ingreso) },
  { key: 'fecha_terminacion', label: 'Fecha terminación', width: 16, formatter: (empleado) => formatDateDmy(empleado.fecha_terminacion) },
  { key: 'fecha_terminacion_motivo', label: 'Motivo terminación', width: 24 },
  { key: 'salario', label: 'Salario', width: 14, amount: true },
  { key: 'eps', label: 'EPS', width: 18 },
  { key: 'arl', label: 'ARL', width: 18 },
  { key: 'afp', label: 'AFP', width: 18, formatter: ({ afp, pension }) => afp || pension },
  { key: 'arl_nivel', label: 'Nivel ARL', width: 18 },
  { key: 'cesantias', label: 'Cesantías', width: 18 },
  { key: 'caja_compensacion', label: 'Caja compensación', width: 20 },
  { key: 'tipo_sangre', label: 'RH', width: 8 },
  { key: 'talla_camisa', label: 'Camisa', width: 8 },
  { key: 'talla_pantalon', label: 'Pantalón', width: 8 },
  { key: 'talla_calzado', label: 'Calzado', width: 8 },
  { key: 'contacto_nombre', label: 'Contacto emerg.', width: 22, formatter: ({ contacto_emergencia }) => contacto_emergencia?.nombre },
  { key: 'contacto_telefono', label: 'Tel. emerg.', width: 14, formatter: ({ contacto_emergencia }) => contacto_emergencia?.telefono },
  { key: 'estado', label: 'Estado', width: 12 },
  { key: 'contratos', label: '# Vinculaciones', width: 14, formatter: ({ contratos }) => contratos?.length ?? 0 },
  { key: 'notas', label: 'Notas', width: 40 },
];

/** Downloads every employee whom the criteria match, not just the page shown; gives their number. */
export function exportarEmpleados(list: (query: Query) => Observable<ListAnswer<Empleado>>, criteria: Query): Promise<number> {
  // Resolves to the number of employees written. When a page fails the promise rejects and no file
  // is saved; when nobody matches it gives 0, again without a file.
  return exportList({
    file: datedName('empleados'),
    sheet: 'Empleados',
    columns: COLUMNAS,
    // The paging is spread last so that it wins over a `page` or `limit` among the criteria, which
    // would otherwise make every request ask for the same page. `{ pensionado: 'si' }` becomes `{
    // pensionado: 'si', page: 2, limit: 200 }` for the second one.
    rows: (page) => list({ ...criteria, ...page }),
    cap: MOST,
  });
}
