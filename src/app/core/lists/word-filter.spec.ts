/*
 * Checks the two filter rules through PrimeNG's `FilterService`, by the names they are registered
 * under: one row is filtered by `nombre`, and whether it is kept is the answer.
 */
import { TestBed } from '@angular/core/testing';
import { FilterService } from 'primeng/api';
import { PALABRAS_FILTER, registerFilterRules } from './word-filter';

// "apartamento" finds "Apto" through the group of words that stand for each other; " , " folds to
// no word at all and so keeps even a null.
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
  registerFilterRules(filters);
  expect(filters.filter([{ nombre: value }], ['nombre'], query, PALABRAS_FILTER)).toHaveLength(found ? 1 : 0);
});

// "31.874.5" folds to "31874 5", since a point between digits vanishes only before exactly three
// of them; both parts occur in "31874520".
it.each([
  ['Popayán', 'popayan', true],
  ['Carlos Alberto Arboleda Ñáñez', 'ARBOLEDA carlos nanez', true],
  ['Carlos Alberto Arboleda', 'carlos gil', false],
  ['Claudia Ospina · 31874520', '31.874.520', true],
  ['Claudia Ospina · 31874520', 'ospina 31.874.5', true],
  ['Claudia Ospina · 31.874.520', '31874520', true],
  ['Claudia Ospina · 31874520', '31.874.521', false],
  ['Cali', ' – ', true],
  [null, 'cali', false],
])('the rule of every list of choices: %s, asked for "%s"', (value, query, found) => {
  const filters = TestBed.inject(FilterService);
  registerFilterRules(filters);
  expect(filters.filter([{ nombre: value }], ['nombre'], query, 'contains')).toHaveLength(found ? 1 : 0);
});
