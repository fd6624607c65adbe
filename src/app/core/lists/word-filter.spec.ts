import { TestBed } from '@angular/core/testing';
import { FilterService } from 'primeng/api';
import { PALABRAS_FILTER, registerPalabrasFilter } from './word-filter';

it.each([
  ['Torre C - Apto 402', '402 torre c', true],
  ['Torre C - Apto 402', 'apartamento 402', true],
  ['Torre C - Apto 402', '402 torre d', false],
  ['Portería Norte', 'recepcion', true],
  ['Administración', 'ADMIN', true],
  ['Apto 1402', '402', true],
  ['Interior 5', 'int', true],
  [null, ' , ', true],
  [null, 'torre', false],
  ['', 'torre', false],
])('the rule mvPalabras: %s, asked for "%s"', (value, query, found) => {
  const filters = TestBed.inject(FilterService);
  registerPalabrasFilter(filters);
  expect(filters.filter([{ nombre: value }], ['nombre'], query, PALABRAS_FILTER)).toHaveLength(found ? 1 : 0);
});
