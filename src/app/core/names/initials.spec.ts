/*
 * Pins the initials drawn from name parts and what replaces missing ones.
 */
import { initialsOf, userInitials } from './initials';

it('takes the first letter of each part', () => {
  expect([initialsOf([' óscar iván', 'Ñáñez']), initialsOf(['Ana', null]), initialsOf(['', undefined]), initialsOf([], 'US')]).toEqual([
    'ÓÑ',
    'A',
    '?',
    'US',
  ]);
  // Only the blank surname takes its default letter.
  expect([userInitials({ nombres: 'ana  ', apellidos: '' }), userInitials(null)]).toEqual(['AV', 'MV']);
});
