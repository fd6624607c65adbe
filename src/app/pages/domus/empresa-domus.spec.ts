/*
 * Checks the rules behind the forms as plain functions, without a page or requests: addresses,
 * kinds of unit, cities, the body that is sent, calling codes and a person's units. The tests
 * share no state, so their order does not matter.
 */
import { emailErrorMessage, isValidEmail } from './correo';
import { ciudadesDe, conSede, cuerpoDe, datosDe, normalizeDistribuciones, sugerirDistribucion } from './empresa-domus';
import { INDICATIVOS } from './indicativos';
import { formaDe, unidadesDe } from './persona-domus';

it.each([
  ['', 'El correo es obligatorio.'],
  ['ana@correo,com', 'El correo tiene una coma. ¿Querías escribir un punto?'],
  ['ana gil@correo.com', 'El correo tiene un espacio.'],
  ['anacorreo', 'Al correo le falta la arroba.'],
  ['ana@gil@correo.com', 'El correo tiene más de una arroba.'],
  ['ana@correo', 'Al dominio del correo le falta el punto, por ejemplo .com'],
  ['ana@correo.c', 'El correo no tiene un formato válido.'],
  [`${'a'.repeat(250)}@b.co`, 'El correo no tiene un formato válido.'],
])('the address "%s" is refused: %s', (address, message) => {
  // Both functions are asked about the same address, so that they cannot drift apart.
  expect([isValidEmail(address), emailErrorMessage(address)]).toEqual([false, message]);
});

it('a good address may have blanks around it', () => {
  expect(isValidEmail('  Ana.Gil@correo.com.co ')).toBe(true);
});

it('kinds of unit are named once, and a new one is offered first', () => {
  // Runs of blanks shrink to one, the first letter is raised, "LOCAL" yields to the earlier
  // "Local", and the empty entry goes.
  expect(normalizeDistribuciones([' sala  de juntas', 'Local', 'LOCAL', ''])).toEqual(['Sala de juntas', 'Local']);
  expect(sugerirDistribucion('  bode  ga', 'UR', ['Local'])).toEqual(['Bode ga']);
  // "Local" contains "ca" as well, but has been chosen already; what was typed comes first, then
  // "Casa".
  expect(sugerirDistribucion('ca', 'UR', ['Local'])).toEqual(['Ca', 'Casa']);
  expect(sugerirDistribucion('local', 'UR', ['Local'])).toEqual([]);
  expect(sugerirDistribucion('a', 'UR', [])[0]).toBe('A');
  // Typing the name of a usual kind gives that kind once, not a new one beside it.
  expect(sugerirDistribucion('casa', 'UR', [])).toEqual(['Casa']);
});

it('the first active site of each city stands for it', () => {
  // The index serves as identifier: the second Cali (2) and the blank city (3) drop out, and
  // Ábrego sorts before Bogotá in spite of its accent.
  const sites = ['Cali', 'Bogotá', ' Cali ', '', 'Ábrego'].map((ciudad_centro_trabajo, index) => ({
    _id: `${index}`,
    ciudad_centro_trabajo,
  }));
  expect(ciudadesDe(sites).map(({ label, value }) => label + value)).toEqual(['Ábrego4', 'Bogotá1', 'Cali0']);
  const sede = (un_id: object) => conSede(ciudadesDe(sites), { _id: 'e', nombre: 'Lili', un_id } as never).map(({ value }) => value);
  // The organisation's own site, 2, takes the place of the 0 that stood for Cali. A site that is
  // not in the list, 9, is added at the end.
  expect(sede({ _id: '2', ciudad_centro_trabajo: 'Cali' })).toEqual(['4', '1', '2']);
  expect(sede({ _id: '9', nombre: 'CERRADA' })).toEqual(['4', '1', '0', '9']);
});

it('what is blank stays at home, but for the list of kinds', () => {
  // An empty list of kinds is sent on purpose: if it were left out, nothing would say that there
  // are none.
  expect(cuerpoDe({ ...datosDe({ nombre: ' Lili ', segmento: 'UR' }), distribuciones: [] })).toEqual({
    nombre: 'Lili',
    segmento: 'UR',
    color_primary: '#0F2A5C',
    distribuciones: [],
  });
});

it('the calling codes are ascending, each once', () => {
  const codes = INDICATIVOS.map(({ value }) => Number(value));
  expect(codes).toHaveLength(204);
  // Compared with a sorted copy free of repeats, so a code that is doubled or out of place fails.
  expect(codes).toEqual([...new Set(codes)].sort((a, b) => a - b));
  expect(INDICATIVOS.find(({ value }) => value === '+57')?.label).toBe('COLOMBIA (+57)');
});

it('a person’s units: all of them, or else the current one; bare identifiers have no name', () => {
  const [uno, dos] = [
    { _id: 'a', etiqueta: 'T1' },
    { _id: 'b', numero: '2' },
  ];
  // `office_id` marks the current unit, here "b"; "c" has no label and is not shown.
  expect(unidadesDe({ _id: 'p', office_ids: [uno, dos, 'c'], office_id: 'b' })).toEqual([
    { id: 'a', label: 'T1', active: false },
    { id: 'b', label: '2', active: true },
  ]);
  expect(unidadesDe({ _id: 'p', office_id: uno })).toEqual([{ id: 'a', label: 'T1', active: true }]);
  // The form does keep the nameless "c", since a save would otherwise take that unit away from the
  // person.
  expect(formaDe({ _id: 'p', office_ids: [uno, 'c'] }).office_ids).toEqual(['a', 'c']);
});
