/*
 * Checks how spreadsheet rows are read as prospects: columns found by title or by content, cells
 * cleaned, repeats and discarded ones counted.
 */
import { leerFilas, marcasDe } from './importar';

/**
 * The cast lets a test send a mapping with keys and columns that the reader must drop.
 */
const read = (filas: string[][], mapeo?: object, known: string[] = []) => leerFilas(filas, mapeo as never, new Set(known));

describe('leerFilas', () => {
  it('knows the columns by their titles, cleans what they hold, and counts what will not be called', () => {
    // The second company repeats the first by NIT and has no phone, the third row has no company
    // and is only counted, and the last repeats the first phone and carries a note against
    // calling.
    const { prospectos, ...counted } = read([
      ['Razón Social', 'NIT', 'Nombre contacto', 'Apellidos', 'Celular', 'Correo electrónico', 'Observaciones'],
      ['  Torres  & Cía ', '900.123.456-7', 'ANA', 'DE LA CRUZ', '+57 310 555 1234 / 602 345 6789', 'ANA@TORRES.CO', ''],
      ['Torres y Compañía', '900123456', 'Luis', '', '', '', ''],
      ['', '900.1', 'Sin empresa', '', '3001234567', '', ''],
      ['Otro teléfono igual', '', '', '', '3105551234', '', 'No interesado, no llamar'],
    ]);
    expect(prospectos[0]).toMatchObject({
      empresa: 'Torres & Cía',
      contacto: 'Ana de la Cruz',
      telefono: '310 555 1234',
      telefono2: '602 345 6789',
      correo: 'ana@torres.co',
    });
    expect(prospectos.map(({ repetido }) => repetido)).toEqual([false, true, true]);
    expect(counted).toMatchObject({ total: 3, repetidos: 2, sin_telefono: 1, descartados_antes: 1, sin_empresa: 1, sin_titulos: false });
  });

  it('guesses the columns of a file without titles, and reads no column that was taken out', () => {
    const filas = [
      ['Clientes del Norte', 'Luz Mina', '3105551234', 'Cali'],
      ['Bodegas Sur', 'Eva Gil', '3105551235', 'Palmira'],
    ];
    const guessed = read(filas);
    // "Clientes del Norte" looks like a title, but the phone beside it marks the row as data, so
    // both rows count.
    expect([guessed.mapeo, guessed.sin_titulos, guessed.total]).toEqual([{ telefono: 2, empresa: 0, contacto: 1, ciudad: 3 }, true, 2]);
    // Column 99 lies outside the four columns, and "constructor" is no field of its own, so only
    // empresa is left.
    expect(read(filas, { empresa: 0, contacto: 99, constructor: 1 }).mapeo).toEqual({ empresa: 0 });
  });

  it('knows companies of earlier bases again', () => {
    const known = marcasDe({ nit: '900.123.456-7', telefono: '' });
    expect(read([['Empresa', 'NIT'], ['Torres', '900123456']], undefined, known).repetidos).toBe(1); // prettier-ignore
  });
});
