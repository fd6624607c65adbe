/*
 * Pins down the password score, the name and initials, and the role labels, mainly at their edges.
 */
import { fullName, initials, roleLabel, strength } from './perfil';

describe('perfil', () => {
  // The space in 'abcd efgh' earns a point beside the length; 'ÁÑ' earns only that one, as neither
  // letter is in A-Z.
  it.each([
    ['', 0],
    ['abc', 0],
    ['abcdefgh', 1],
    ['abcd efgh', 2],
    ['Abcdefg1', 3],
    ['Abcdefg1ñ', 4],
    ['ÁÑ', 1],
  ])('"%s" scores %i', (password, score) => expect(strength(password)).toBe(score));

  it.each([
    [{ nombres: ' ana maría ', apellidos: 'ruiz' }, 'AR', 'Ana María Ruiz'],
    [{ nombres: 'ANA', apellidos: null }, 'A', 'Ana'],
    [{ nombres: '', apellidos: ' ', cedula: '1234567' }, '67', ''],
    [{ cedula: 1234567 }, '67', ''],
    [{}, 'U', ''],
  ])('%j shows %s', (perfil, letters, name) => {
    expect(initials(perfil)).toBe(letters);
    expect(fullName(perfil)).toBe(name);
  });

  // Every plain object inherits 'constructor', so a bare lookup would return a function.
  it('names the roles it knows', () => {
    expect(['rrhh', 'supervisor', 'constructor'].map(roleLabel)).toEqual(['RRHH', 'supervisor', 'constructor']);
  });
});
