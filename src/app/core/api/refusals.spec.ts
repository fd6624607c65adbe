/*
 * Checks which sentence wins when a refusal is told: the one for its code, the one for a lacking
 * permission, the backend's reason or the screen's general one. `refusalText` is tried with
 * different sets of sentences, `reasonOr` with different failures.
 */
import { reasonOr, refusalText } from './refusals';

it.each([
  [{ other: 'No se pudo.' }, 'No se pudo.'],
  [{ other: 'No se pudo.', reason: true }, 'Ya hay una ruta así.'],
  [{ other: 'No se pudo.', reason: true, codes: { duplicate: 'Está repetida.' } }, 'Está repetida.'],
])('tells a refusal as the screen asks for it: %o', (refusals, told) => {
  expect(refusalText(refusals, { status: 409, error: { code: 'duplicate', detail: 'Ya hay una ruta así.' } })).toBe(told);
});

it('says who lacks the permission, whatever the refusal is called, but where there is a sentence for it', () => {
  const refusals = {
    other: 'No se pudo.',
    forbidden: 'Pídelo al administrador.',
    codes: { duplicate: 'Está repetida.', no_2fa: 'Sin correo.' },
  };
  const told = (status: number, code: string): string => refusalText(refusals, { status, error: { code } });
  // The code is looked up before the status: 'no_2fa' has its own sentence and keeps it at 403,
  // while 'sin_rol' has none and falls to `forbidden`.
  expect([told(403, 'forbidden'), told(403, 'sin_rol'), told(403, 'no_2fa'), told(409, 'duplicate')]).toEqual([
    'Pídelo al administrador.',
    'Pídelo al administrador.',
    'Sin correo.',
    'Está repetida.',
  ]);
});

// The technical text at 500 is filtered out, so the screen's sentence stands alone. At status 0
// the cause is added to it.
it.each([
  [{ status: 409, error: { detail: 'Ya está.' } }, 'Ya está.'],
  [{ status: 409, error: { detail: { detail: 'Ya está.' } } }, 'Ya está.'],
  [{ status: 409, error: { details: { detail: 'Ya está.' } } }, 'Ya está.'],
  [{ status: 500, error: { detail: 'E11000 duplicate key' } }, 'Reintenta.'],
  [{ status: 403, error: null }, 'No tiene permiso para hacer esta acción.'],
  [{ status: 0 }, 'Reintenta. No hay conexión con el servidor. Revise su internet e intente de nuevo.'],
])('of %o it tells %s', (error, told) => {
  expect(reasonOr(error, 'Reintenta.')).toBe(told);
});
