/*
 * Checks the pure functions behind the window, the recovery and the attachments, without a page or
 * requests. Where time matters, a fixed moment is passed in as the present, so the results do not
 * depend on the day of the run. Many cases sit right at a limit, such as the second of expiry, the
 * last urgent second or one byte over the size allowed.
 */
import { MIMES, reparoDe, tipoDeMedio, TOPE_BYTES } from './adjunto';
import { precioDe, puedeRecuperar, restantesDe } from './recuperacion';
import { cuentaRegresiva, esUrgente, segundosRestantes, trasMensaje, ventanaAbierta } from './ventana';

/**
 * Months count from 0 here, so this is noon UTC in January. en() gives the ISO time so many
 * seconds after it, or before it for a negative number.
 */
const ahora = Date.UTC(2026, 0, 1, 12);
const en = (segundos: number): string => new Date(ahora + segundos * 1000).toISOString();

it('is open until it expires, or as the backend says where it names no hour', () => {
  const abierta = (ventana: object): boolean => ventanaAbierta({ ventana }, ahora);
  // The flags say the opposite of the expiry on purpose: one second ahead is open though abierta
  // is false, and the very second of expiry is closed though it is true.
  expect([abierta({ aplica: true, abierta: false, expiraEn: en(1) }), abierta({ aplica: true, abierta: true, expiraEn: en(0) })]).toEqual([
    true,
    false,
  ]);
  expect([abierta({ aplica: true, abierta: true }), abierta({ aplica: true, abierta: false }), abierta({ aplica: false })]).toEqual([
    true,
    false,
    true,
  ]);
  // The fraction is cut off, not rounded: 3600.9 seconds leave 3600.
  expect(segundosRestantes({ ventana: { aplica: true, expiraEn: en(3600.9) } }, ahora)).toBe(3600);
  expect([esUrgente(3600), esUrgente(3601), esUrgente(0)]).toEqual([true, false, false]);
  expect([cuentaRegresiva(86_399), cuentaRegresiva(0)]).toEqual(['23:59:59', '00:00:00']);
});

it('opens for 24 hours with each message of the contact, where it applies', () => {
  const cerrada = { aplica: true, abierta: false, expiraEn: en(-9) };
  // The window ended nine seconds ago, so the new end counts from the message: 0 + 86,400 seconds.
  expect(trasMensaje(cerrada, en(0))).toEqual({ aplica: true, abierta: true, expiraEn: en(86_400) });
  expect(trasMensaje({ aplica: false }, en(0))).toEqual({ aplica: false });
});

it('tells what a recovery costs and leaves', () => {
  expect([puedeRecuperar({ activa: true, tope: 1 }), puedeRecuperar({ activa: true }), puedeRecuperar(null)]).toEqual([true, false, false]);
  // Colombian format groups thousands with a point, and the currency falls back to COP. A price of
  // 0 gives no text at all.
  expect([precioDe({ precio: 1350 }), precioDe({ precio: 0 })]).toEqual(['1.350 COP', '']);
  expect([0, 1, 2, undefined].map((restantes) => restantesDe({ restantes }))).toEqual([
    'Fue el último intento con esta persona.',
    'Queda 1 intento más con esta persona.',
    'Quedan 2 intentos más con esta persona.',
    'Si la persona responde, se abren otras 24 horas.',
  ]);
});

// Each row holds name, MIME type, size, kind, the kinds the plan excludes or allows as reparoDe()
// takes them, and the title of the objection, undefined where the file may go.
it.each<[string, string, number, string, readonly string[], string | undefined]>([
  ['nota.webm', 'audio/webm;codecs=opus', 10, 'voz', [], undefined],
  ['foto.jpg', 'image/jpeg', TOPE_BYTES, 'imagen', [], undefined],
  ['foto.jpg', 'image/jpeg', TOPE_BYTES + 1, 'imagen', [], 'foto.jpg pesa demasiado'],
  ['leeme.md', '', 10, 'documento', [], undefined],
  ['juego.exe', 'application/x-msdownload', 10, 'documento', [], 'No se puede mandar juego.exe'],
  ['baile.gif', 'image/gif', 10, 'gif', ['imagen'], 'Tu plan no incluye este tipo'],
])('judges %s (%s, %i bytes)', (nombre, type, size, tipo, plan, reparo) => {
  // The file really holds one byte; its size is overridden so that the limit can be tried without
  // allocating that much.
  const archivo = Object.defineProperty(new File(['x'], nombre, { type }), 'size', { value: size });
  expect(reparoDe(archivo, tipo, plan)?.[0]).toBe(reparo);
});

it('knows what WhatsApp takes, and how it travels', () => {
  // Pins the number of accepted types, so adding or dropping one has to be done here too.
  expect(MIMES.size).toBe(32);
  expect(['image/gif', 'image/png', 'video/mp4', 'audio/mpeg', 'text/csv'].map((type) => tipoDeMedio(new Blob([], { type })))).toEqual([
    ...['gif', 'imagen', 'video', 'voz', 'documento'],
  ]);
});
