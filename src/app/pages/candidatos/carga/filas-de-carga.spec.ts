/*
 * Checks how sheets become candidates: the faults of a row, its number, the form in which it is
 * sent, and how refused rows are found again. `leer` puts `CABEZA` above the rows it is given, so
 * the first of them is row 2 of the sheet.
 */
import { candidatoDeFila, enLaHoja, leerHoja } from './filas-de-carga';

/**
 * Accents, capitals and outer spaces are mixed on purpose for the normalising: ' Apellidos ' has
 * to be found as `apellidos`. There is no column for the telephone.
 */
const CABEZA = ['Tipo documento', 'Cédula', 'NOMBRES', ' Apellidos ', 'Correo electrónico', 'sexo'];
const leer = (...filas: string[][]) => leerHoja([CABEZA, ...filas]).filas;
/**
 * A row dropped as blank gives an empty list too, just like a valid one.
 */
const errores = (...fila: string[]): string[] => leer(fila)[0]?.errors ?? [];

describe('the rows of a file', () => {
  it.each([
    [['CC', '1012345678', 'Ana', 'Gil', 'A@B.CO', ''], []],
    [
      ['C.C.', '1.012.345', 'Ana', 'Gil', 'a@b.co', 'F'],
      ['cédula solo dígitos', 'tipo_doc inválido (c.c.)', 'género inválido (f)'],
    ],
    [
      ['', '', 'Ana', 'Gil', 'a@b', ''],
      ['cédula vacía', 'email inválido'],
    ],
    [
      ['', '123', '', '', '', ''],
      ['nombres vacíos', 'apellidos vacíos', 'email vacío'],
    ],
    [['', '123', 'A', 'B', 'a@b.c@d.e', ''], ['email inválido']],
    [['', '123', 'A', 'B', 'a@.co', ''], ['email inválido']],
  ])('%o has the faults %o', (fila, faults) => {
    expect(errores(...fila)).toEqual(faults);
  });

  it('keep their numbers over blank ones, and end after 200, which is told', () => {
    const fila = ['', '123', 'A', 'B', 'a@b.co', ''];
    expect(leer(fila, ['', ' ', '', '', '', ''], fila).map(({ row }) => row)).toEqual([2, 4]);
    // The blank row at the end counts for nothing: 250 written rows less the 200 read leave 50.
    const { filas, sobran } = leerHoja([CABEZA, ...Array.from({ length: 250 }, () => fila), ['', ' ', '', '', '', '']]);
    expect([filas.length, sobran]).toEqual([200, 50]);
  });

  it('take the right one of two columns for a field, even when it is empty', () => {
    const { filas } = leerHoja([
      ['cedula', 'documento', 'Número de documento'],
      ['123', '', '456'],
    ]);
    // 'documento' stands to the right of 'cedula', so its empty cell replaces '123'. The third
    // header becomes `numero_de_documento`, which is no known name, and '456' is ignored.
    expect(filas[0]?.cedula).toBe('');
  });

  it('are sent without their number, the address in small letters', () => {
    expect(leer(['', '123', 'Ana', 'Gil', 'ANA@B.CO', '']).map(candidatoDeFila)).toEqual([
      { doc_tipo: 'cc', cedula: '123', nombres: 'Ana', apellidos: 'Gil', email: 'ana@b.co', telefono_inicial: '', genero: null },
    ]);
  });

  it('are found again by their document number when the backend refuses them', () => {
    const fila = (cedula: string) => ['', cedula, 'A', 'B', 'a@b.co', ''];
    // The five rows are 2 to 6; 'mal' in row 3 is faulty and isn't sent.
    const enviadas = leer(fila('111'), fila('mal'), fila('222'), fila('333'), fila('222')).filter(({ errors }) => !errors.length);
    const rechazadas = [
      { row: 1, cedula: '111' },
      { row: 4, cedula: '222' },
      { row: 9, detail: 'Otra' },
    ];
    // The backend's 1 and 4 become 2 and 6, the later of the two rows with '222'. The entry
    // without a document number keeps its 9.
    expect(enLaHoja(rechazadas, enviadas).map(({ row }) => row)).toEqual([2, 6, 9]);
  });
});
