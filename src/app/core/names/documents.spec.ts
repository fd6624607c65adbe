/*
 * Pins how document numbers are grouped for display, stripped for storing and compared.
 */
import { documentoAgrupado, documentoSinPuntos, mismoDocumento } from './documents';

it.each([
  ['1234567', '1.234.567'],
  [31874520, '31.874.520'],
  [' 123 ', '123'],
  ['900123456-7', '900123456-7'],
  ['AB12345', 'AB12345'],
  [null, ''],
])('groups the digits of %s: %s', (documento, shown) => {
  expect(documentoAgrupado(documento)).toBe(shown);
});

// Marks go only where one to three digits are followed by groups of exactly three: "4510 123456"
// and "1.5" stay as typed.
it.each([
  ['31.874.520', '31874520'],
  ['1,012,660,823', '1012660823'],
  [' 1 144 038 217 ', '1144038217'],
  ['AB 123.456', 'AB 123.456'],
  ['900.123.456-7', '900.123.456-7'],
  ['4510 123456', '4510 123456'],
  ['1.5', '1.5'],
])('stores %s as %s', (typed, stored) => {
  expect(documentoSinPuntos(typed)).toBe(stored);
});

it('compares without marks and blanks', () => {
  expect([mismoDocumento(31874520, ' 31.874.520'), mismoDocumento('31874520', '31874521')]).toEqual([true, false]);
  // Dots go first, so the apostrophe then stands before nine digits, a multiple of three, and goes
  // too.
  expect([mismoDocumento('1,012,660,823', '1012660823'), mismoDocumento("1'012.660.823", 1012660823)]).toEqual([true, true]);
  // The comma in "1,5" has one digit after it and stays.
  expect([mismoDocumento('ax123456', 'AX123456'), mismoDocumento('1,5', '15')]).toEqual([true, false]);
});
