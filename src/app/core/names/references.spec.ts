/*
 * Pins how identifier, record, label and full name are read from a reference that may be a string,
 * an object or null.
 */
import { fullNameOf, idOf, labelOf, recordOf } from './references';

it('reads a reference whether the record is embedded or not', () => {
  const sede = { _id: 's1', nombre: '', label: 'Bodega' };
  expect([sede, 's1', '', null, {}].map(idOf)).toEqual(['s1', 's1', null, null, null]);
  expect([sede, 's1', null].map((ref) => recordOf<object>(ref))).toEqual([sede, null, null]);
  // The empty `nombre` is passed over for `label`.
  expect([sede, 's1', null].map((ref) => labelOf(ref, 'Sin sede'))).toEqual(['Bodega', 'Sin sede', 'Sin sede']);
  expect([{ nombres: ' Ana  María ', apellidos: null }, 'e1'].map((ref) => fullNameOf(ref))).toEqual(['Ana María', '—']);
});
