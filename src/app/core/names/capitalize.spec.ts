/*
 * Pins how names are recased for persons and for units, and how rich text becomes one line. Both
 * name functions share one pass over the words; acronyms, Roman numerals and capitals without a
 * vowel are kept only for units.
 */
import { capitalizePersonName, capitalizeUnitName, htmlToText } from './capitalize';

describe('capitalizePersonName', () => {
  // "123" holds no letter, so the "DE" after it still counts as the first word and keeps its
  // capital; "3ER" holds letters, so its "de" goes small.
  it.each([
    ['ROSA DE LA CRUZ', 'Rosa de la Cruz'],
    ['PEDRO DE LOS RIOS', 'Pedro de los Rios'],
    ['LUIS Y LA SEÑORA', 'Luis y la Señora'],
    ['EL DE LA ESQUINA', 'El de la Esquina'],
    ['DE LOS RIOS', 'De los Rios'],
    ['TRANSPORTES XYZ S.A.S', 'Transportes Xyz S.A.S'],
    ['CARLOS III', 'Carlos Iii'],
    ['123 DE MAYO', '123 De Mayo'],
    ['3ER DE MAYO', '3ER de Mayo'],
    ['dos-de-mayo', 'Dos-de-Mayo'],
    ['j.p. morgan', 'J.P. Morgan'],
    ["(BOGOTÁ)  O'NEILL", "(Bogotá)  O'neill"],
    ['A\u0301LVARO', 'Álvaro'],
    ['   ', ''],
    [null, ''],
  ])('%s → %s', (typed, shown) => {
    expect(capitalizePersonName(typed)).toBe(shown);
  });
});

describe('capitalizeUnitName', () => {
  // XYZ has no vowel and stays; BBVA has one and is not in the acronym list.
  it.each([
    ['CONJUNTO RESIDENCIAL EL BOSQUE PH', 'Conjunto Residencial El Bosque PH'],
    ['CONJUNTO DE LOS ALPES II ETAPA', 'Conjunto de los Alpes II Etapa'],
    ['transportes XYZ s.a.s', 'Transportes XYZ S.A.S'],
    ['torre xxxix y torre mil', 'Torre XXXIX y Torre Mil'],
    ['BBVA', 'Bbva'],
    ['IE SANTA LIBRADA', 'IE Santa Librada'],
    ['CR 7 # 45-12', 'CR 7 # 45-12'],
    [undefined, ''],
  ])('%s → %s', (typed, shown) => {
    expect(capitalizeUnitName(typed)).toBe(shown);
  });
});

// Closing tags separate words: "uno" and "dos" don't run together.
it.each([
  ['<p>Ronda <b>nocturna</b><br>sin&nbsp;&nbsp;novedad</p><p>Fin</p>', 'Ronda nocturna sin novedad Fin'],
  ['<ul><li>uno</li><li>dos &amp; tres</li></ul>', 'uno dos & tres'],
  ['a < b', 'a < b'],
  [' \n ', ''],
  [402, '402'],
  [null, ''],
])('htmlToText of %s', (html, text) => {
  expect(htmlToText(html)).toBe(text);
});
