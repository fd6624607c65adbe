/*
 * Pins down how a conversation is read from the backend and shown: field names, contact names,
 * initials, colours and times.
 */
import { colorDe, horaCorta, horaLarga, iniciales, nombreDe, normalizar } from './conversacion';
import { Contacto } from './contacto';

it('reads the doubled fields of a conversation by either name', () => {
  const a = { id: 'a', estadoId: 'viejo', noLeidos: 4, ultimoMensajeEn: '2026-01-02', updatedAt: '2026-01-01' };
  // An unread count of 0 is a value and beats the older 4, while a null date falls through to the
  // next name.
  expect(normalizar({ ...a, currentStateId: 'nuevo', unreadCount: 0, lastMessageAt: null })).toMatchObject({
    estadoId: 'nuevo',
    noLeidos: 0,
    ultimoMensajeEn: '2026-01-02',
    asignadoA: null,
  });
  expect(normalizar({ id: 'b', agenteUserId: null, asignadoA: 'u1', updatedAt: '2026-01-01' })).toMatchObject({
    estadoId: null,
    noLeidos: 0,
    asignadoA: 'u1',
    ultimoMensajeEn: '2026-01-01',
  });
});

it.each<[Partial<Contacto> | null, string, string]>([
  [{ nombre: '  Ana María Gil ' }, 'Ana María Gil', 'AM'],
  [{ nombre: '  ', telefono: { celularCompleto: '573105550123' } }, '+573105550123', '57'],
  [{ bsuid: 'CO.1' }, 'Usuario de WhatsApp', 'UD'],
  [{ nombre: 'Ana' }, 'Ana', 'AN'],
  [null, 'Sin nombre', 'SN'],
])('names %o', (contacto, nombre, letras) => {
  // A null contact has to stay null here; spreading it would make a contact with an id.
  const mostrado = nombreDe({ contacto: contacto && { id: 'c', ...contacto } });
  expect([mostrado, iniciales(mostrado)]).toEqual([nombre, letras]);
});

it('colours a record always alike', () => {
  // The character codes of 'abc' add up to 294, and 294 % 7 = 0 gives the first colour; 'a1' gives
  // 146 % 7 = 6, the last.
  expect([colorDe('abc'), colorDe('a1'), colorDe('')]).toEqual(['#0F2A5C', '#1B4A9C', '#0F2A5C']);
  expect(iniciales('')).toBe('?');
});

it('writes days and months with two digits', () => {
  // Months count from 0, so this is 9 April. `ahora` is passed in to keep the test independent of
  // the day it runs.
  const ahora = new Date(2026, 3, 9, 15, 5);
  expect(horaCorta(ahora.toISOString(), ahora)).toMatch(/^03:05/);
  expect(horaCorta(new Date(2026, 2, 4, 15, 5).toISOString(), ahora)).toBe('04/03');
  expect(horaLarga(new Date(2026, 2, 4, 15, 5).toISOString())).toMatch(/^04\/03, 03:05/);
  expect(horaCorta(null)).toBe('');
});
