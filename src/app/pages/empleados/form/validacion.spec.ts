/*
 * Feeds refusals of several shapes to explicarValidacion and compares the whole answer, sentence
 * and tab.
 */
import { explicarValidacion } from './validacion';

// The first row shows that key order decides the tab: talla_camisa comes before cedula, so it is
// 'tallas'. Nested fields come both as a dotted key and as an object.
it.each([
  [
    { talla_camisa: 'x', cedula: 'x' },
    'Hay 2 campos con valores que no son válidos: Talla de camisa, Documento. Está en la pestaña Tallas, te llevo allá.',
    'tallas',
  ],
  [
    { 'discapacidad.tiene': 'x' },
    'El campo "Discapacidad (sí / no)" tiene un valor que no es válido. Está en la pestaña Personal, te llevo allá.',
    'personal',
  ],
  [
    { pensionado: { es: 'x' } },
    'El campo "Pensionado (sí / no)" tiene un valor que no es válido. Está en la pestaña Personal, te llevo allá.',
    'personal',
  ],
  [{ otro_campo: 'x' }, 'El campo "otro_campo" tiene un valor que no es válido.', null],
  [{}, 'El servidor rechazó los datos y no dijo cuál campo. Avisa a sistemas.', null],
  ['texto', 'El servidor rechazó los datos y no dijo cuál campo. Avisa a sistemas.', null],
])('explains a rejected save: %j', (detail, text, tab) => {
  expect(explicarValidacion(detail)).toEqual({ text, tab });
});
