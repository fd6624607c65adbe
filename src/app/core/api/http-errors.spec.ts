/*
 * Pins down how a failed request becomes a text or a word for the user. Plain objects with
 * `status` and `error` stand in for Angular's error response, as the functions read just these two
 * fields. The tables pair a failure with the sentence, the raw detail, the refusal test or the
 * code word that must come of it.
 */
import { cleanErrorText, errorCode, errorDetailList, extractErrorDetail, friendlyHttpError, isRefusal } from './http-errors';

const failure = (status: number, error?: unknown): object => ({ status, error });

describe('friendlyHttpError', () => {
  const SIN_CONEXION = 'No hay conexión con el servidor. Revise su internet e intente de nuevo.';
  const DEMASIADAS = 'Se hicieron demasiadas solicitudes seguidas. Espere unos minutos e intente de nuevo.';
  const SIN_PERMISO = 'No tiene permiso para hacer esta acción.';

  // Status 0 and 413 decide before the body counts; 429, 403 and 404 let a fit text of the backend
  // go first. A text that is filtered out doesn't end the search: at 500 the `detail` with E11000
  // becomes empty, so `message` is tried next and 'Ya existe.' is shown.
  it.each([
    ['no answer, whatever the body', failure(0, { detail: 'Algo pasó.' }), SIN_CONEXION],
    ['too many requests', failure(429), DEMASIADAS],
    ['too many requests, with a reason', failure(429, { detail: { detalle: 'Espere 3 minutos.' } }), 'Espere 3 minutos.'],
    ['too large a file, whatever the body', failure(413, { detail: 'Payload' }), 'El archivo es demasiado grande para subirlo.'],
    ['forbidden with a reason', failure(403, { detail: 'El mes ya está cerrado.' }), 'El mes ya está cerrado.'],
    ['forbidden without', failure(403), SIN_PERMISO],
    ['forbidden with a technical word', failure(403, { detail: 'forbidden' }), SIN_PERMISO],
    ['not found', failure(404), 'No encontramos el registro. Puede que lo hayan borrado o que no esté a su cargo.'],
    ['a schema validator', failure(400, { detail: '"fecha_ingreso" is required' }), 'No se guardó.'],
    [
      'a list with one fit text',
      failure(422, { detail: { detalle: ['Falta la ciudad.', '', 'Cannot read properties'] } }),
      'Falta la ciudad.',
    ],
    ['a text further down', failure(409, { detail: { mensaje: ' Otra persona lo cambió. ' } }), 'Otra persona lo cambió.'],
    ['a reason one deeper', failure(409, { error: { code: 'conflict', detail: 'Ya tiene corte.' } }), 'Ya tiene corte.'],
    ['a reason on top of another', failure(409, { detail: 'La de arriba.', error: { detail: 'Otra.' } }), 'La de arriba.'],
    ['a text beside the detail', failure(500, { detail: 'E11000 duplicate key', message: 'Ya existe.' }), 'Ya existe.'],
    ['no request at all', new TypeError('x is undefined'), 'No se guardó.'],
    ['nothing', undefined, 'No se guardó.'],
  ])('%s', (_, error, sentence) => {
    expect(friendlyHttpError(error, 'No se guardó.')).toBe(sentence);
  });

  it('shows 400 characters and not one more', () => {
    // Too long a text is dropped whole, not cut, so that the caller falls back to its own
    // sentence.
    expect(cleanErrorText('a'.repeat(400))).toHaveLength(400);
    expect(cleanErrorText('a'.repeat(401))).toBe('');
  });

  it('itemises the reasons of a rejected form', () => {
    // Unfit entries vanish from the list instead of leaving gaps. A `detail` that is a plain text
    // has no `detalle`, which gives an empty list.
    expect(errorDetailList(failure(422, { detail: { detalle: ['Falta la ciudad.', '', 'Cannot read x'] } }))).toEqual(['Falta la ciudad.']);
    expect(errorDetailList(failure(422, { detail: 'Falta la ciudad.' }))).toEqual([]);
  });
});

describe('extractErrorDetail', () => {
  // An empty `detail` on top is skipped and `message` answers, but an empty one inside of `detail`
  // is returned as it is, and 'b' is never reached.
  it.each([
    [{ detail: 'a', message: 'b' }, 'a'],
    [{ detail: { detail: '' }, message: 'b' }, ''],
    [{ detail: '', message: 'b' }, 'b'],
    [{ detail: { otro: 1 } }, 'nada'],
    [null, 'nada'],
  ])('%j', (body, text) => {
    expect(extractErrorDetail(failure(400, body), 'nada')).toBe(text);
  });
});

// 408 and 429 lie within 400 to 499 and are left out by name; NaN fails each comparison. The 404
// beside them shows the contrast.
it.each([0, 408, 429, 500, 503, NaN])('a %d says nothing about what was asked', (status) => {
  expect([isRefusal(failure(status)), isRefusal(failure(404))]).toEqual([false, true]);
});

it('finds the word for a refusal under either name', () => {
  // An empty `code` gives way to `error`, and an `error` that is an object is no word itself: only
  // a `code` inside of it counts.
  const bodies = [{ code: 'a', error: 'b' }, { code: '', error: 'b' }, { error: { code: 'c' } }, { error: {} }, 'texto'];
  expect(bodies.map((body) => errorCode(failure(400, body)))).toEqual(['a', 'b', 'c', '', '']);
});
