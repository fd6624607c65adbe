/*
 * Checks the rules by which survey answers are read, titled, counted and laid out for a
 * spreadsheet, and by which new questions get their identifiers. Two small questionnaires, both
 * beginning at "q1", run through the title and sheet tests, because equal ids must be told apart
 * there. Where a rule depends on the time, a fixed now is handed in, so the outcome doesn't change
 * with the day of the run.
 */
import { conIdsLibres, DefinicionEncuesta, idLibre, nuevaPregunta } from './definicion-encuesta';
import { EncuestaProgramada, pendienteEnSemana } from './encuesta-programada';
import { hojasDeEncuestas } from './exportar-encuestas';
import {
  bandaDe,
  cuestionariosDe,
  formatValor,
  isYesValue,
  preguntaDe,
  ratingValue,
  RespuestaEncuesta,
  ultimos30Dias,
  valorAsArray,
} from './respuesta-encuesta';

/**
 * The empty text of q2 matters: a title then falls back to the id, while a sheet keeps an empty
 * heading.
 */
const CALIDAD: DefinicionEncuesta = {
  _id: 'd1',
  nombre: 'Calidad',
  version: 2,
  activa: true,
  preguntas: [
    { id: 'q1', texto: '¿El trato?', tipo: 'rating', peso: 60, obligatoria: true },
    { id: 'q2', texto: '', tipo: 'multi', opciones: ['A', 'B'] },
  ],
};
/**
 * Shares q1 with CALIDAD but has no q2, so an answer to q2 that doesn't tell its questionnaire can
 * only belong to CALIDAD.
 */
const CAMARAS: DefinicionEncuesta = {
  _id: 'd2',
  nombre: 'Cámaras',
  version: 1,
  activa: false,
  preguntas: [{ id: 'q1', texto: '¿Las cámaras?', tipo: 'si_no' }],
};

it('gives a new question an identifier that nothing else has', () => {
  const [q1, q2, q3] = ['q1', 'q2', 'q3'].map(nuevaPregunta) as [
    ReturnType<typeof nuevaPregunta>,
    ReturnType<typeof nuevaPregunta>,
    ReturnType<typeof nuevaPregunta>,
  ];
  // The gap at q2 is not filled: with q1 and q3 taken, q4 comes out. Ids in the second list count
  // as taken, too.
  expect([idLibre([]), idLibre([q1, q3]), idLibre([q1], ['q2', 'q3'])]).toEqual(['q1', 'q4', 'q4']);
  // A colleague has stored a third question, too.
  const mine = conIdsLibres([q1, { ...q2, texto: 'Otra' }, { ...q3, texto: 'Mía' }], [q1, q2], [q1, q2, q3]);
  // q2 was there before the edit and keeps its id with the new text; q3 was added here while
  // another q3 got stored, so this one moves on to q4.
  expect(mine.map(({ id, texto }) => id + texto)).toEqual(['q1', 'q2Otra', 'q4Mía']);
  // Clients have answered a question that was taken out since.
  expect(conIdsLibres([q1, q2], [q1], [q1], ['q1', 'q2', 'q3']).map(({ id }) => id)).toEqual(['q1', 'q4']);
});

// Scores are compared unrounded: 79.5 stays below 80 and 55.5 below 56, and a missing score counts
// as 0.
it.each([
  [80, 'Excelente'],
  [79.5, 'Aceptable'],
  [56, 'Aceptable'],
  [55.5, 'Crítico'],
  [null, 'Crítico'],
])('a score of %s is %s', (score, label) => {
  expect(bandaDe(score).label).toBe(label);
});

it('reads what was answered, however it was stored', () => {
  // Values are converted to a number, rounded and held within 0 to 5: '4.6' gives 5, 7 is cut to
  // 5, 2.5 rounds up to 3, and 'mucho' is no number and gives 0.
  expect(['4.6', 7, 'mucho', -1, 2.5, true, null, ''].map(ratingValue)).toEqual([5, 5, 0, 0, 3, 1, 0, 0]);
  expect(['Sí', ' si ', 'TRUE', 1, true, 'yes'].every(isYesValue)).toBe(true);
  expect(['no', 0, '2', null, false, undefined].some(isYesValue)).toBe(false);
  expect([['A', '', 'B'], 'A', null, '', 3].map(valorAsArray)).toEqual([['A', 'B'], ['A'], [], [], ['3']]);
  expect([null, true, ['A', 'B'], 0, { a: 1 }].map(formatValor)).toEqual(['—', 'Sí', 'A, B', '0', '{"a":1}']);
});

it('titles an answer by its own questionnaire alone, as it was asked, and by the others where nobody knows its own', () => {
  // Without a definicion_id the schedule is the bare id 'p', which leads to no questionnaire, so
  // all of them are searched in order.
  const title = (id: string, definicion_id?: unknown) => {
    const respuesta = { _id: 'r', fecha: '', programada_id: definicion_id ? { definicion_id } : 'p' } as RespuestaEncuesta;
    const { texto, tipo } = preguntaDe(id, cuestionariosDe(respuesta, [CALIDAD, CAMARAS]));
    return `${texto} ${tipo}`;
  };
  expect(title('q1')).toBe('¿El trato? rating');
  expect(title('q2')).toBe('Q2 multi');
  expect(title('observaciones')).toBe('Observaciones / comentarios libres texto');
  expect(title('nivel_de-servicio')).toBe('Nivel de servicio null');

  expect(title('q1', { ...CAMARAS, preguntas: [{ id: 'q1', texto: '¿Y las luces?', tipo: 'texto' }] })).toBe('¿Y las luces? texto');
  // A bare id and a record without questions must act alike: both look up d2 in the current list.
  for (const own of ['d2', { _id: 'd2', nombre: 'Cámaras' }]) {
    expect(title('q1', own)).toBe('¿Las cámaras? si_no');
    // Taken out of its questionnaire since: another one has a "q2", too.
    expect(title('q2', own)).toBe('Q2 null');
  }
  // An id that matches no questionnaire leaves nothing to search; falling back to the others would
  // title q1 with another survey's words.
  expect(title('q1', 'borrada')).toBe('Q1 null');
});

it('counts the last 30 days, and what is due within a week or late', () => {
  // Thirty days before this is 24 November at 12:00 UTC, so the answer from 11:00 that day is an
  // hour too old.
  const now = Date.parse('2026-12-24T12:00:00Z');
  const answer = (fecha: string, score?: number): RespuestaEncuesta => ({ _id: fecha, fecha, score });
  const recent = [answer('2026-12-01T00:00:00Z', 90), answer('2026-12-02T00:00:00Z', 71), answer('2026-12-03T00:00:00Z')];
  // (90 + 71) / 2 = 80.5 rounds to 81; the answer without a score counts in the total but not in
  // the mean.
  expect(ultimos30Dias([...recent, answer('2026-11-24T11:00:00Z', 10)], now)).toEqual({ total: 3, score: 81 });
  expect(ultimos30Dias([], now)).toEqual({ total: 0, score: 0 });
  const due = (proximo_envio: string | null, activa = true): boolean =>
    pendienteEnSemana({ _id: '', un_id: '', frecuencia_meses: 3, activa, proximo_envio }, now);
  // In order: late, within the week, nine days ahead, without a date, and inactive.
  expect([due('2026-12-23'), due('2026-12-31'), due('2027-01-02'), due(null), due('2026-12-25', false)]).toEqual([
    ...[true, true, false, false, false],
  ]);
});

it('lays the answers out for a spreadsheet: one column for each question of each questionnaire', () => {
  const de = (definicion: DefinicionEncuesta) => ({ programada_id: { _id: 'p', definicion_id: definicion } as EncuestaProgramada });
  const respuestas: RespuestaEncuesta[] = [
    {
      _id: 'r1',
      fecha: '2026-03-05T19:07:00Z',
      score: 80,
      un_id: { _id: 'u1', nombre: 'CC PLAZA NORTE' },
      respondedor: { nombre: 'Ana', email: 'a@b.co' },
      ...de(CALIDAD),
      respuestas: [
        { pregunta_id: 'q1', valor: 4 },
        { pregunta_id: 'q2', valor: ['A', 'B'] },
        { pregunta_id: 'fecha', valor: '=1+1' },
      ],
    },
    { _id: 'r2', fecha: '2026-03-06T19:07:00Z', respuestas: [{ pregunta_id: 'q1', valor: 5 }], ...de(CAMARAS) },
    // Of this one nobody knows which questionnaire it was.
    { _id: 'r3', fecha: '2026-03-07T19:07:00Z', respuestas: ['q1', 'q2'].map((pregunta_id) => ({ pregunta_id, valor: 1 })) },
  ];
  const sheets = hojasDeEncuestas(respuestas, [CALIDAD, CAMARAS]);
  const [results, pivot, catalogue] = sheets.map(({ name, rows, columns }) => ({
    name,
    labels: columns.map(({ label }) => label),
    first: columns.map(({ formatter }) => (formatter as (row: unknown) => unknown)(rows[0])),
    all: rows.map((row) => columns.slice(5).map(({ formatter }) => (formatter as (row: unknown) => unknown)(row))),
  }));
  expect(results).toMatchObject({
    name: 'Resultados',
    first: ['05/03/2026 14:07', 'CC Plaza Norte', 'Ana', 'a@b.co', 80, 'Calidad', 'r1'],
  });
  expect(pivot!.labels.slice(0, 5)).toEqual(['Fecha', 'Unidad de Negocio', 'Respondedor', 'Email', 'Score']);
  expect(pivot!.labels.slice(5)).toEqual(['¿El trato?', '', '¿Las cámaras?', 'Pregunta fecha', 'Pregunta q1']);
  // The last row shows both cases of an unknown questionnaire: q2 is asked by CALIDAD alone and
  // lands in its column, q1 is asked by two and gets a column of its own.
  expect(pivot!.all).toEqual([
    [4, '["A","B"]', undefined, '=1+1', undefined],
    [undefined, undefined, 5, undefined, undefined],
    [undefined, 1, undefined, undefined, 1],
  ]);

  // The first question was put in other words when this one was asked.
  const antes = { ...CALIDAD, preguntas: [{ id: 'q1', texto: '¿El saludo?', tipo: 'rating' as const }] };
  // Both wordings share the place of q1, so they stand side by side. q2 is absent from the
  // questionnaire as it was asked, so its answer goes to a new column beside the empty heading.
  const [, cambiada] = hojasDeEncuestas([{ ...respuestas[0]!, ...de(antes) }], [CALIDAD]);
  const columnas = cambiada.columns.slice(5).map(({ label, formatter }) => [label, formatter?.(cambiada.rows[0]!)]);
  expect(columnas).toEqual([
    ['¿El trato?', undefined],
    ['¿El saludo?', 4],
    ['', undefined],
    ['Pregunta q2', '["A","B"]'],
    ['Pregunta fecha', '=1+1'],
  ]);

  // A heading takes the questionnaire's name as soon as the same words occur twice, even with no
  // answers at all.
  const iguales = hojasDeEncuestas([], [CALIDAD, { ...CALIDAD, _id: 'd3', nombre: 'Cierre' }]);
  expect(iguales[1].columns.slice(5).map(({ label }) => label)).toEqual(
    expect.arrayContaining(['¿El trato? (Calidad)', '¿El trato? (Cierre)']),
  );
  expect(catalogue!.first).toEqual(['Calidad', 2, 'Sí', 1, 'q1', '¿El trato?', 'rating', 60, 'Sí', undefined]);
  // With no questions to list, the catalogue sheet is left out.
  expect(hojasDeEncuestas(respuestas, [])).toHaveLength(2);
});
