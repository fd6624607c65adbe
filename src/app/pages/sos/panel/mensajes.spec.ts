/*
 * Checks that a message's author is found in a bare or wrapped identifier, and that a missing or
 * blank sender name falls back to the role.
 */
import { autorDe, remitenteDe } from './mensajes';

it('who wrote a message, however the backend says it', () => {
  const authors = ['7', { _id: '7' }, { id: '7' }, { $oid: '7' }, null, undefined, {}].map((from_employee_id) =>
    autorDe({ from_employee_id }),
  );
  expect(authors).toEqual(['7', '7', '7', '7', '', '', '']);
  const senders = [{ from_nombre: ' Ana ' }, { from_rol: 'emisor' }, { from_nombre: ' ', from_rol: 'central' }, {}].map(remitenteDe);
  expect(senders).toEqual(['Ana', 'Emisor', 'Central', 'Central']);
});
