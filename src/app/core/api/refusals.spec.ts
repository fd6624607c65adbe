import { refusalText } from './refusals';

it.each([
  [{ other: 'No se pudo.' }, 'No se pudo.'],
  [{ other: 'No se pudo.', reason: true }, 'Ya hay una ruta así.'],
  [{ other: 'No se pudo.', reason: true, codes: { duplicate: 'Está repetida.' } }, 'Está repetida.'],
])('tells a refusal as the screen asks for it: %o', (refusals, told) => {
  expect(refusalText(refusals, { status: 409, error: { code: 'duplicate', detail: 'Ya hay una ruta así.' } })).toBe(told);
});
