/*
 * Checks the pure functions behind the checklists and the figures of the operation pages, without
 * rendering a component. The cases follow a form from its design through its answers to the
 * exported sheets, and end with the percentages and plans of the analysis. One form serves several
 * of them, so no case may change it; the expectations carry worked values that show the edge
 * cases.
 */
import { alto, pct, planDe, puntosBajos } from './analisis-operacion';
import {
  camposDe,
  CampoFormulario,
  cuerpoFormulario,
  duplicado,
  enDiseno,
  FormularioOperacion,
  frecuencia,
  mostrar,
  movido,
  valoresAlCambiar,
} from './formulario-operacion';
import { hojasDeRespuestas } from './formularios/exportar-respuestas';

/**
 * The colon and the slash in the name matter to the sheet names below, and the photo question to
 * the columns left out.
 */
const FORM: FormularioOperacion = {
  _id: 'f',
  nombre: 'Revisión: turno/noche',
  aplica: 'todos',
  periodicidad: 'semanal',
  veces: 2,
  crea_caso: true,
  activo: true,
  campos: [
    { clave: 'p1', etiqueta: '¿Uniforme?', tipo: 'multiple', requerido: true, opciones: ['Gorra', 'Botas'] },
    { clave: 'p2', etiqueta: 'Foto', tipo: 'foto', requerido: false },
  ],
};

it('a form is designed on a copy, and its choices travel as a list without blanks', () => {
  const nuevo = enDiseno();
  // The first question has no `clave` yet, as the backend gives it on saving.
  expect(nuevo.campos).toEqual([{ etiqueta: '', tipo: 'si_no', requerido: true, alerta_si: 'No' }]);
  const copia = duplicado(FORM);
  expect([copia._id, copia.nombre, copia.campos[0]?.clave, copia.campos[0]?.opciones_txt]).toEqual([
    ...[undefined, 'Revisión: turno/noche (copia)', 'p1', 'Gorra\nBotas'],
  ]);
  // Only the edited text changes here; the old `opciones` stay on the copy until the body is built
  // from the lines.
  copia.campos[0]!.opciones_txt = ' Gorra \n\n Radio';
  expect(cuerpoFormulario(copia).campos[0]?.opciones).toEqual(['Gorra', 'Radio']);
  // Shows that neither the copying nor the building of the body reached the original.
  expect(FORM.campos[0]?.opciones).toEqual(['Gorra', 'Botas']);
  // Index 2 with step -1 swaps the last two. Index 0 with step -1 has no neighbour, so the list
  // comes back in its old order.
  expect([movido([1, 2, 3], 2, -1), movido([1, 2], 0, -1)]).toEqual([
    [1, 3, 2],
    [1, 2],
  ]);
  expect([frecuencia(FORM, 'Libre'), frecuencia({ periodicidad: 'libre' }, 'Cuando se necesite')]).toEqual([
    ...['2 por semana', 'Cuando se necesite'],
  ]);
});

it('answers show under their questions, or under their keys when the form is gone', () => {
  const respuesta = { formulario_id: 'gone', valores: { x: 0, y: '' } };
  // No form has the id 'gone' and the answer brings no questions of its own, so its keys serve as
  // labels, even where the value is 0 or empty.
  expect(camposDe(respuesta, [FORM]).map(({ etiqueta }) => etiqueta)).toEqual(['x', 'y']);
  // The form asks something else by now.
  const campos = [{ clave: 'p1', etiqueta: '¿Sin uniforme?', tipo: 'si_no' as const }];
  // `toBe` asks for the very same array: the answer's own questions win over those of the form
  // with that id.
  expect(camposDe({ formulario_id: 'f', campos }, [FORM])).toBe(campos);
  // Zero is an answer and must not turn into the dash for an empty one.
  expect([mostrar(0), mostrar(''), mostrar(['a', 'b'])]).toEqual(['0', '—', 'a, b']);
});

it('answers fill a sheet for each form, without pictures', () => {
  const common = { _id: 'r', formulario_nombre: FORM.nombre, at: '2026-03-05T23:30:00Z', un_nombre: 'CR Samanes', autor: 'Ana' };
  const sheets = hojasDeRespuestas(
    [
      { ...common, formulario_id: 'f', valores: { p1: ['Gorra'], p2: ['foto'] }, alertas: ['Uno', 'Dos'] },
      { ...common, formulario_id: 'x', formulario_nombre: '', valores: {} },
    ],
    [FORM],
  );
  // Each forbidden character became a space, which is why two stand after "Revisión". The time is
  // five hours behind UTC: 23:30 reads 18:30. Without a form name, the form's id names the sheet.
  expect(sheets).toMatchObject([
    {
      name: 'Revisión  turno noche',
      rows: [
        ['Fecha', 'Puesto', 'Autor', '¿Uniforme?', 'Hallazgos'],
        ['2026-03-05 18:30', 'CR Samanes', 'Ana', 'Gorra', 'Uno · Dos'],
      ],
    },
    {
      name: 'x',
      rows: [
        ['Fecha', 'Puesto', 'Autor', 'Hallazgos'],
        ['2026-03-05 18:30', 'CR Samanes', 'Ana', ''],
      ],
    },
  ]);
  // Even without answers there is one sheet with a message, not an empty list.
  expect(hojasDeRespuestas([], [])).toMatchObject([{ name: 'Respuestas', rows: [['Mensaje'], ['Sin respuestas']] }]);
});

it('a sheet has a column for each question as it was asked, and the same words have the same one', () => {
  const pregunta = (clave: string, etiqueta: string) => ({ clave, etiqueta, tipo: 'si_no' as const });
  const common = { _id: 'r', formulario_id: 'f', at: '' };
  const nuevas = [pregunta('p3', '¿Sin llave?'), pregunta('p4', '¿Luz?')];
  // p3 is worded differently than in `nuevas`, p2 shares its words with p4, and p5 repeats them
  // within the same answer.
  const viejas = [pregunta('p3', '¿Con llave?'), pregunta('p2', '¿Luz?'), pregunta('p5', '¿Luz?')];
  const [sheet] = hojasDeRespuestas(
    [
      { ...common, campos: nuevas, valores: { p3: 'No', p4: 'Sí' } },
      { ...common, campos: viejas, valores: { p3: 'Sí', p2: 'No' } },
    ],
    [FORM],
  );
  // The cut drops date, site and author in front and the findings at the end. One key with two
  // wordings gets two columns, two keys with one wording share one, and a repetition inside one
  // answer gets "(2)".
  expect(sheet?.rows.map((row) => row.slice(3, -1))).toEqual([
    ['¿Sin llave?', '¿Luz?', '¿Con llave?', '¿Luz? (2)'],
    ['No', 'Sí', '—', '—'],
    ['—', 'No', 'Sí', '—'],
  ]);
});

it('answers outlive a change of their questions, as far as they can still be given', () => {
  const campo = (clave: string, tipo: CampoFormulario['tipo'], opciones: string[] = []): CampoFormulario => {
    return { clave, tipo, opciones, etiqueta: clave, requerido: false };
  };
  const antes = [campo('a', 'texto'), campo('b', 'texto'), campo('c', 'seleccion', ['x']), campo('d', 'multiple', ['x', 'y'])];
  const ahora = [
    campo('a', 'texto'),
    campo('b', 'numero'),
    campo('c', 'seleccion', ['z']),
    campo('d', 'multiple', ['y']),
    campo('e', 'foto'),
  ];
  const valores = { a: 'uno', b: 'dos', c: 'x', d: ['x', 'y'] };
  // b changed its type and c lost its chosen option, so both are undefined, which `toEqual` treats
  // as absent. Of d only the option still on offer stays, and the new photo question starts as an
  // empty list.
  expect(valoresAlCambiar(ahora, { campos: antes, valores })).toEqual({ a: 'uno', d: ['y'], e: [] });
  expect(valoresAlCambiar(antes, null)).toEqual({ d: [] });
});

it('figures are drawn against the largest, and coverage against its plan', () => {
  // 5 of a largest 10 is 50; a largest of 0 gives 0 instead of a division by zero; 20 of 40 on a
  // height of 110 is 55.
  expect([pct(5, [{ n: 10 }, { n: 5 }]), pct(0, [{ n: 0 }]), alto(20, 40, 110)]).toEqual([50, 0, 55]);
  const fila = { un_id: 'u', nombre: 'CR', rondas: 0, completas: 0, dias_sin_ronda: 0, puntos: 0, puntos_cubiertos: 0 };
  expect(planDe(fila)).toEqual({ un_id: 'u', nombre: 'CR', rondas_dia: 3, franjas: '', puntos_pct: 100, activo: true });
  // Defaults fill only what is missing: a planned 0 or false has to survive them.
  expect(planDe({ ...fila, plan: { rondas_dia: 0, activo: false } })).toMatchObject({ rondas_dia: 0, activo: false });
  // 95 is low against the default of 100 but not against a plan of 90, and an unknown coverage
  // isn't reported as low.
  const low = [{ pct_puntos: 95 }, { pct_puntos: 95, plan: { puntos_pct: 90 } }, { pct_puntos: null }].map(puntosBajos);
  expect(low).toEqual([true, false, false]);
});
