/*
 * Checks the texts that the two column lists yield for sample rows, without writing a workbook.
 * Each row passes through cells(), and the result is compared by column label, so renaming a label
 * breaks these tests as well.
 */
import type { SheetColumn } from '@core/spreadsheets/export-workbook';
import { COLUMNAS_ARMAS, COLUMNAS_ASIGNACIONES } from './exportar-armamento';

type Row = Readonly<Record<string, unknown>>;
/**
 * A formatter gets the whole row and wins over the plain field, which is read by key only where
 * there is none.
 */
const cells = (columns: readonly SheetColumn<never>[], row: Row): Row =>
  Object.fromEntries(columns.map(({ key, label, formatter }) => [label, formatter ? formatter(row as never) : row[key]]));

it('writes where a weapon is in the words of the file', () => {
  const arma = { clase: 'fusil', tipo_permiso: 'no_aplica', estado: 'baja', fotos: ['/1', '/2'], ubicacion_tipo: 'armerillo' };
  expect(cells(COLUMNAS_ARMAS, arma)).toMatchObject({
    Clase: 'Fusil',
    'Tipo permiso': 'No aplica',
    Estado: 'De baja',
    Ubicación: 'Armerillo',
    '# Fotos': 2,
    'URLs fotos': '/1 /2',
    '# Permisos': 0,
  });
  // The site's name is known only while the reference is embedded; as the bare id 'u' it leaves
  // "UN" and an empty name.
  const en = { ubicacion_tipo: 'un', ubicacion_un_id: { _id: 'u', nombre: 'CR GUAYACANES PH' } };
  expect(cells(COLUMNAS_ARMAS, en)).toMatchObject({ Ubicación: 'UN: CR Guayacanes PH', 'UN actual': 'CR Guayacanes PH' });
  expect(cells(COLUMNAS_ARMAS, { ...en, ubicacion_un_id: 'u' })).toMatchObject({ Ubicación: 'UN', 'UN actual': '' });
});

it('sums up the weapons of an acta, and signs with the first receiver', () => {
  const persona = (nombres: string, cedula: string) => ({ _id: cedula, nombres, apellidos: 'GIL', cedula });
  // Holds the awkward cases: a state without a word of its own stays as it is, and the bare ids
  // 'suelto' and 'c' have no text. Weapon 'c' still counts, giving 3 weapons and 6 + 0 + 2 = 8
  // rounds.
  const acta = {
    tipo: 'devolucion',
    estado: 'aprobacion_pendiente',
    aceptar_sin_firmas: true,
    recibe_employees: [persona('ANA', '1'), 'suelto', persona('LUZ', '2')],
    armas: [
      { arma_id: { _id: 'a', marca: 'Llama', serie: 'L1', calibre: '38' }, municion_cantidad: 6 },
      { arma_id: { _id: 'b', marca: 'Vigía', serie: 'T1' }, municion_cantidad: 0 },
      { arma_id: 'c', municion_cantidad: 2 },
    ],
    firmas: [
      { rol: 'recibe', firma_url: '/uno' },
      { rol: 'recibe', firma_url: '/dos' },
    ],
  };
  expect(cells(COLUMNAS_ASIGNACIONES, acta)).toMatchObject({
    Tipo: 'Devolución',
    Estado: 'aprobacion_pendiente',
    'Sin firmas (devolución)': 'Sí',
    '# Armas': 3,
    'Munición total': 8,
    'Recibe (empleados)': 'ANA GIL | LUZ GIL',
    'Cédulas recibe': '1 | 2',
    'Firma recibe URL': '/uno',
    'Armas (marca · serie · calibre · munición)': 'Llama serie L1 cal 38 · 6 mun | Vigía serie T1',
  });
});
