/*
 * Renders the summary for partial employees and compares the labelled rows on the page with the
 * expected ones. The cases centre on missing, blank and unreadable values, and on dates with and
 * without an hour.
 */
import type { Empleado } from '@company/empleado';
import { OpenSection } from '@testing/open-section';
import { ResumenSection } from './resumen-section';

// "—" is a row shown without a value; undefined is a label that is not on the page at all. A date
// such as "ayer" can't be read, so the pension falls back to a plain "Sí".
it.each<[Partial<Empleado>, Record<string, string | undefined>]>([
  [{}, { Discapacidad: 'No', Pensionado: 'No', Centro: '—', Cargo: '—', Terminación: undefined, Salario: '—', Ciudad: '—' }],
  [
    { discapacidad: { tiene: 'si', cual: ' ' }, pensionado: { es: 'si', fecha: 'ayer' } },
    { Discapacidad: 'Sí', Pensionado: 'Sí' },
  ],
  [
    { discapacidad: { tiene: 'si', cual: 'Hipoacusia' }, pensionado: { es: 'si', fecha: '2024-05-03T05:00:00.000Z' } },
    { Discapacidad: 'Sí · Hipoacusia', Pensionado: 'Sí · desde 03/05/2024' },
  ],
  [
    { cargo_id: 'k', centro_costo_ciudad: 'c', salario: 0, fecha_terminacion: '2024-05-03T05:00:00.000Z' },
    { Cargo: '—', Centro: '—', Salario: '—', Terminación: '03 may 2024', Motivo: undefined },
  ],
  // A day without an hour is that day, in every time zone.
  [
    { fecha_nacimiento: '1990-05-10', fecha_ingreso: '2020-01-31' },
    { Nacimiento: '10 may 1990', Ingreso: '31 ene 2020' },
  ],
  [
    { afp: '', pension: 'Porvenir', ciudad_texto: 'Cali', salario: 1_423_500 },
    { 'AFP / Pensión': 'Porvenir', Ciudad: 'Cali', Salario: '$ 1.423.500' },
  ],
])('the summary of %j reads %j', (empleado, rows) => {
  new OpenSection(ResumenSection, empleado);
  // Runs of white space become one plain space, including the no-break space that a formatted
  // amount may contain.
  const shown = [...document.querySelectorAll('[mv-dato]')].map((row) =>
    ['dt', 'dd'].map((part) => row.querySelector(part)?.textContent.replace(/\s+/g, ' ').trim()),
  );
  const read = Object.fromEntries(shown) as typeof rows;
  // Compares only the labels that the case names, so a case needn't list the whole sheet.
  expect(Object.fromEntries(Object.keys(rows).map((label) => [label, read[label]]))).toEqual(rows);
});
