/*
 * Checks the plain functions behind the tabs on fixed input, with no page and no server. Each case
 * calls one or two of them directly and compares the result, so the tables double as a record of
 * their edge cases: missing notes, midnight in Colombia, pasted numbers in several notations,
 * folders without a record.
 */
import { cedulasDe, estadoDeCarpeta, filasDeArchivo } from './carpeta';
import { diaColombia } from './dotacion-pendiente';
import { Evaluacion, filasDeEvaluaciones, NotaEvaluacion, puntaje, semestreActual } from './evaluacion';
import { minutosDe, PreguntaPrueba, quitarOp } from './prueba';

const notas = (...lines: [nota: number | null, peso: number | null][]): NotaEvaluacion[] =>
  lines.map(([nota, peso]) => ({ criterio: '', nota, peso }));

// First case: (5·2 + 3·1) / 3 = 4.33, and (4.33 − 1) / 4 gives 83. A weight of 0 counts as 1, or
// the third case would give 0 and not 50. A null note drops out with its weight, and with no note
// left the score is null.
it.each([
  [notas([5, 2], [3, 1]), 83],
  [notas([1, 1]), 0],
  [notas([5, 0], [1, 1]), 50],
  [notas([5, 1], [null, 9]), 100],
  [notas([null, 1]), null],
  [[], null],
])('the score of %j is %s', (lines, score) => {
  expect(puntaje(lines)).toBe(score);
});

it('changes to the second half of the year by the Colombian clock', () => {
  // Colombia is five hours behind UTC: 04:30Z is still 23:30 on 30 June, and 05:10Z is 00:10 on 1
  // July.
  expect(['2026-07-01T04:30:00Z', '2026-07-01T05:10:00Z'].map((at) => semestreActual(Date.parse(at)))).toEqual(['2026-S1', '2026-S2']);
  expect([diaColombia('2026-03-01T03:00:00Z'), diaColombia(null)]).toEqual(['2026-02-28', '']);
});

it('a criterion named like a column puts its note there', () => {
  const evaluacion = {
    _id: 'e1',
    empleado: 'Ana',
    cargo: 'Guarda',
    periodo: '2026',
    estado: 'cerrada',
    notas: [{ criterio: 'Cargo', nota: 4 }],
  };
  // The note of 4 replaces the job "Guarda", as both claim the column "Cargo".
  expect(filasDeEvaluaciones([evaluacion as Evaluacion])[0]).toMatchObject({ Trabajador: 'Ana', Cargo: 4, Estado: 'cerrada' });
});

// Taking out an earlier option moves the mark down by one, a later one leaves it. If the right
// option itself goes, the mark keeps its number while that exists (2 of 4) and otherwise falls to
// 0 (2 of 3). Of two options none is taken out.
it.each([
  [3, 2, 2, 0],
  [4, 2, 0, 1],
  [4, 1, 3, 1],
  [4, 2, 2, 2],
  [2, 1, 0, 1],
])('of %i options with number %i right, taking out number %i leaves the mark at %i', (many, correcta, quitada, queda) => {
  const pregunta: PreguntaPrueba = { texto: '', opciones: Array.from({ length: many }, String), correcta };
  const buena = pregunta.opciones[correcta];
  quitarOp(pregunta, quitada);
  expect(pregunta.correcta).toBe(queda);
  if (quitada !== correcta) expect(pregunta.opciones[queda]).toBe(buena);
});

it('counts whole minutes of a finished test', () => {
  const envio = { _id: 'v1', prueba: '', iniciado_at: '2026-03-01T10:00:00Z' };
  // 12 minutes and 40 seconds become 13, and a test without an end gives a dash.
  expect([minutosDe({ ...envio, terminado_at: '2026-03-01T10:12:40Z' }), minutosDe(envio)]).toEqual([13, '—']);
});

it('finds document numbers in a pasted text, each once', () => {
  // "1234" is too short to count, and the repeated number comes back once, in its first place.
  expect(cedulasDe('1.144.038.217; 31874520\n1234 31874520, CC 94512873')).toEqual(['1144038217', '31874520', '94512873']);
  // Commas, apostrophes and spaces may group digits or part two numbers: the first run of commas
  // holds two of them.
  expect(cedulasDe("1,012,660,823,31,874,520 1'144.038.217\n94 512 873 16888102")).toEqual([
    '1012660823',
    '31874520',
    '1144038217',
    '94512873',
    '16888102',
  ]);
});

it('says who has a folder, and exports what was never registered', () => {
  // Ana's loan has a return date, so the folder is with Luis, whose loan is still open.
  const prestamos = [
    { salida: '', a: 'Ana', devuelta: '2026-01-01' },
    { salida: '', a: 'Luis' },
  ];
  expect(estadoDeCarpeta({ estado: 'prestada', prestamos }).label).toBe('Prestada a Luis');
  const filas = filasDeArchivo([
    { employee_id: 'e1', nombre: 'Ana', cedula: '1', estado_emp: 'activo' },
    {
      employee_id: 'e2',
      nombre: 'Eva',
      cedula: '2',
      estado_emp: 'inactivo',
      archivo: { folios: 0, digitalizada: true, estado: 'destruida' },
    },
  ]);
  // Somebody without `archivo` still gets a row, and 0 `folios` is exported as blank.
  expect(filas.map((fila) => [fila['Folios'], fila['Digitalizada'], fila['Estado carpeta']])).toEqual([
    ['', 'No', 'sin registrar'],
    ['', 'Sí', 'destruida'],
  ]);
});
