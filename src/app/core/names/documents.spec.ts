import { documentoAgrupado } from './documents';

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
