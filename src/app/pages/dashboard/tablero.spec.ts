/*
 * Checks the pure functions of the home screen with tables of input and expected output, chosen
 * mostly at the edges: the hours where the greeting changes, missing names, and references that
 * are a record, a bare identifier or nothing.
 */
import { firstName, greeting, pctOf, sosName, sosSev, unidadDe } from './tablero';

describe('tablero', () => {
  it.each([
    [0, 'Buenos días'],
    [11, 'Buenos días'],
    [12, 'Buenas tardes'],
    [18, 'Buenas tardes'],
    [19, 'Buenas noches'],
  ])('at %i h: %s', (hour, text) => expect(greeting(hour)).toBe(text));

  it.each([
    ['MARÍA JOSÉ', 'María'],
    ['ángela', 'Ángela'],
    [null, ''],
  ])('%s is called %s', (nombres, name) => expect(firstName(nombres)).toBe(name));

  // 7 of 30 is 23.3 and rounds to 23; 1 of 200 is 0.5 and rounds up to 1. A whole of 0 gives 0
  // instead of a division by zero.
  it.each([
    [7, 30, 23],
    [1, 200, 1],
    [40, 30, 100],
    [3, 0, 0],
    [undefined, 30, 0],
    ['x', 'y', 0],
  ])('%s of %s is %i %%', (part, whole, percent) => expect(pctOf(part, whole)).toBe(percent));

  it.each([
    [undefined, 'Anónimo'],
    ['', 'Anónimo'],
    ['e1', 'e1'],
    [{ _id: 'e1', nombres: 'ANA', apellidos: 'RUIZ' }, 'ANA RUIZ'],
    [{ _id: 'e1', nombres: '', apellidos: '', cedula: '1234' }, '1234'],
    [{ _id: 'e1' }, 'Anónimo'],
  ])('an alert of %j is by %s', (origen_employee_id, name) => expect(sosName({ origen_employee_id })).toBe(name));

  it('colours an alert by its state, and knows a site by its record only', () => {
    expect(['abierta', 'atendiendo', 'cerrada', 'otra'].map(sosSev)).toEqual(['danger', 'warn', 'success', 'success']);
    expect([{ un_id: { _id: 'u', nombre: 'EL BOSQUE' } }, { un_id: 'u' }, {}].map(unidadDe)).toEqual(['EL BOSQUE', 'Sin UN', 'Sin UN']);
  });
});
