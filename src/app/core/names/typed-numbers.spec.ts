/*
 * Tables of typed texts, each with the number or null that its reader must return. Readers differ
 * on the same text: "1.500" is 1500 for readMoney, while readDecimal would give 1.5.
 */
import { readAmount, readDecimal, readMoney } from './typed-numbers';

it.each([
  ['0.522', 0.522],
  ['0,522', 0.522],
  [',5', 0.5],
  ['72,', 72],
  ['1.500.000', 1500000],
  ['1.500,5', 1500.5],
  ['1,500.5', 1500.5],
  ['-3', -3],
  ['80 %', 80],
  ['', null],
  ['.', null],
  ['12 kg', null],
])('readDecimal of %s', (text, value) => {
  expect(readDecimal(text)).toBe(value);
});

// "COP 1.500-2" is stripped to "1.5002": four digits after the point are no cents, and a minus
// behind a digit doesn't negate, hence 15002.
it.each([
  ['$ 1.500.000', 1500000],
  ['1500000,00', 1500000],
  ['1500000.00', 1500000],
  ['COP 1,500,000.5', 1500000],
  ['1.500', 1500],
  ['-$ 1.500', -1500],
  ['COP 1.500-2', 15002],
  ['gratis', null],
])('readMoney of %s', (text, value) => {
  expect(readMoney(text)).toBe(value);
});

it.each([
  ['18.500', 18500],
  ['$ 18.500.000', 18500000],
  ['-18.500', -18500],
  ['18.500,25', 18500.25],
  ['18500.25', 18500.25],
  ['9,54 %', 9.54],
  ['9.5', 9.5],
  ['0.522', 0.522],
  [0.522, 0.522],
  ['por definir', null],
  [NaN, null],
  [null, null],
])('readAmount of %s', (typed, value) => {
  expect(readAmount(typed)).toBe(value);
});
