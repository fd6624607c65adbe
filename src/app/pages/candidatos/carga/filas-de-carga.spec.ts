import { candidatoDeFila, leerFilas } from './filas-de-carga';

const CABEZA = ['Tipo documento', 'Cédula', 'NOMBRES', ' Apellidos ', 'Correo electrónico', 'sexo'];
const leer = (...filas: string[][]) => leerFilas([CABEZA, ...filas]);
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

  it('keep their numbers over blank ones, and end after 200', () => {
    const fila = ['', '123', 'A', 'B', 'a@b.co', ''];
    expect(leer(fila, ['', ' ', '', '', '', ''], fila).map(({ row }) => row)).toEqual([2, 4]);
    expect(leer(...Array.from({ length: 250 }, () => fila))).toHaveLength(200);
  });

  it('take the right one of two columns for a field, even when it is empty', () => {
    const filas = leerFilas([
      ['cedula', 'documento', 'Número de documento'],
      ['123', '', '456'],
    ]);
    expect(filas[0]?.cedula).toBe('');
  });

  it('are sent without their number, the address in small letters', () => {
    expect(leer(['', '123', 'Ana', 'Gil', 'ANA@B.CO', '']).map(candidatoDeFila)).toEqual([
      { doc_tipo: 'cc', cedula: '123', nombres: 'Ana', apellidos: 'Gil', email: 'ana@b.co', telefono_inicial: '', genero: null },
    ]);
  });
});
