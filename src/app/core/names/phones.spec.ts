/*
 * Pins how a typed phone number is split into dial code and grouped national digits, how a chosen
 * code yields to a typed one, and how the picker's options are ordered.
 */
import { OPCIONES_INDICATIVO, phoneParts, typedPhone } from './phones';

// A dial code counts only when six digits or more follow it: "57 123456" is Colombia, "57 12345"
// has five left and no country. Without "+", 351 at the start is still read as Portugal.
it.each([
  ['+57 310 555 0123', 'Colombia', '🇨🇴', '310 555 0123', '+57 310 555 0123'],
  [573105550123, 'Colombia', '🇨🇴', '310 555 0123', '+57 310 555 0123'],
  ['310 555 0123', '', '🏳️', '310 555 0123', '+3105550123'],
  ['351 234 5678', 'Portugal', '🇵🇹', '2345678', '+351 2345678'],
  ['57 123456', 'Colombia', '🇨🇴', '123456', '+57 123456'],
  ['57 12345', '', '🏳️', '5712345', '+5712345'],
  ['+1 (305) 555-0199', 'Estados Unidos', '🇺🇸', '305 555 0199', '+1 305 555 0199'],
  ['+58 12345678', 'Venezuela', '🇻🇪', '1234 5678', '+58 1234 5678'],
  ['+56 123456789', 'Chile', '🇨🇱', '123 456 789', '+56 123 456 789'],
  ['+49 234567890123', 'Alemania', '🇩🇪', '234 567 890 123', '+49 234 567 890 123'],
  ['sin número', '', '', '', ''],
])('phoneParts of %s', (typed, pais, bandera, nacional, completo) => {
  expect(phoneParts(typed)).toMatchObject({ pais, bandera, nacional, completo, hay: completo !== '' });
});

// No listed code begins 212, so the code comes back empty and the national part keeps all the
// digits.
it.each([
  ['57', '310 555 0123', '57', '3105550123'],
  ['57', ' +57 310 555 0123', '57', '3105550123'],
  ['57', '+1 (305) 555-0199', '1', '3055550199'],
  ['57', '+212 612 345 678', '', '212612345678'],
])('typed beside +%s, %s is +%s %s', (chosen, typed, codigo, nacional) => {
  expect(typedPhone(chosen, typed)).toEqual({ codigo, nacional });
});

it('offers Colombia first, then the others by name', () => {
  const countries = OPCIONES_INDICATIVO.map(({ pais }) => pais);
  expect(countries.slice(0, 3)).toEqual(['Colombia', 'Alemania', 'Argentina']);
  expect(countries.slice(-2)).toEqual(['Uruguay', 'Venezuela']);
  expect(OPCIONES_INDICATIVO[0]).toMatchObject({ label: '🇨🇴  Colombia  +57', value: '57' });
});
