/*
 * Checks the functions that turn a candidate's record into words, from milestones and permitted
 * actions to the portal's documents, references and studies. `candidato` builds a minimal record
 * in 'en_progreso', and a test overrides just the fields it is about. `hitos` flattens milestones
 * to their label and count, so dates and names of people stay out of these expectations.
 */
import { hitosDe, permite, otrasSucursales } from './candidato';
import type { Candidato } from './candidato';
import { consolidado } from './comandos-candidato';
import { docHumano, humanSize } from './datos-del-portal';
import { estudiosDe, referenciasDe } from './ficha/registros-del-portal';

const candidato = (fields: Partial<Candidato>): Candidato => ({
  _id: 'c1',
  estado: 'en_progreso',
  created_at: '2026-03-05T10:00:00Z',
  ...fields,
});
const hitos = (fields: Partial<Candidato>): string[] =>
  hitosDe(candidato(fields)).map(({ label, veces }) => label + (veces ? ` x${veces}` : ''));

it('tells what has happened to a candidate', () => {
  // The edit has to come more than 60,000 ms after the creation: 30 seconds stay silent, two
  // minutes count. The default state matters too, as edits are told only in 'en_progreso'.
  expect(hitos({ updated_at: '2026-03-05T10:00:30Z' })).toEqual(['Creado']);
  expect(hitos({ updated_at: '2026-03-05T10:02:00Z' })).toEqual(['Creado', 'Última edición']);
  expect(hitos({ fecha_reapertura: '2026-03-06', veces_reabierto: 1 })).toEqual(['Creado', 'Reabierto']);
  // Turned down, and let in again.
  expect(hitos({ fecha_reapertura: '2026-03-06', veces_reabierto: 3, fecha_decision: '2026-03-06' })).toEqual([
    'Creado',
    'Reabierto x3',
    'Rechazado',
  ]);
  // The word for a decision hangs on the state: only 'aprobado' gives "Aprobado", which is why the
  // case above, still in 'en_progreso', reads "Rechazado".
  expect(hitos({ estado: 'aprobado', fecha_envio: '2026-03-05', fecha_decision: '2026-03-06' })).toEqual(['Creado', 'Enviado', 'Aprobado']);
});

it('allows nothing but deletion in a state that nobody knows', () => {
  // 'toString' is inherited by plain objects, so a lookup without the own-property check would
  // find a function there and fail on `includes`.
  expect([permite('archivado', 'eliminar'), permite('archivado', 'editar'), permite('toString', 'aprobar')]).toEqual([true, false, false]);
});

it('counts only named branches besides the own one', () => {
  // Cali drops out as the own branch, and 'x' because a bare identifier brings no label.
  const centros = [{ _id: 'cali', label: 'Cali' }, { _id: 'pasto', label: 'Pasto' }, 'x'];
  expect(otrasSucursales(candidato({ centro_costo_id: 'cali', centros_costo_interes: centros }))).toEqual(['Pasto']);
});

it.each([
  [
    { migrado: { familia: 2, estudios: 0, referencias: 0, documentos: 3 }, employee: { nombres: 'ANA', apellidos: 'GIL' } },
    'Se pasaron 5 registros a la hoja de vida de ANA GIL.',
  ],
  [
    { migrado: { familia: 1, estudios: 0, referencias: 0, documentos: 0 }, employee: { nombres: 'ANA' } },
    'Se pasaron 1 registro a la hoja de vida de ANA.',
  ],
  [{ employee: { nombres: 'ANA', apellidos: 'GIL' } }, 'El candidato quedó cerrado y vinculado a ANA GIL.'],
])('says what came of linking: %o', (answer, text) => {
  // The number is the sum of the kinds, 2 + 0 + 0 + 3 = 5; without `migrado` the sentence speaks
  // of the link alone.
  expect(consolidado(answer)).toBe(text);
});

it('names documents and sizes', () => {
  const named = [{ tipo: 'otro' }, { tipo: 'otro', nombre: 'Carné' }, { slug: 'procuraduria' }, { tipo: 'rut' }, 'https://a.co/x.pdf', {}];
  expect(named.map(docHumano)).toEqual(['Otro documento', 'Carné', 'Procuraduría', 'rut', 'Documento', 'Documento']);
  // Units step by 1024, so 1536 bytes are 1.5 KB, and a size of 0 gives no text.
  expect([0, 512, 1536, 1048576].map(humanSize)).toEqual(['', '512 B', '1.5 KB', '1.0 MB']);
});

it('shows a reference by its kind, and three files of a study at most', () => {
  const references = [
    { relacion: 'vecino', anios_conocido: 8 },
    { tipo: 'familiar' as const },
    { tipo: 'comercial' as const, empresa: 'la 14', cargo: 'JEFE' },
  ];
  const shown = referenciasDe(candidato({ references })).map(({ marca, detalles }) => [
    marca?.texto,
    ...detalles.map(({ texto }) => texto),
  ]);
  expect(shown).toEqual([
    ['Personal', 'Vecino', '8 años de conocerse'],
    ['Familiar', '—'],
    ['Comercial', 'La 14', 'Jefe'],
  ]);
  const studies = [
    { nivel: 'Bachiller', archivos: ['a', 'b', 'c', 'd'] },
    { archivos: [], documentos: ['a'] },
    { documentos: [{ href: 'a' }] },
  ];
  // An `archivos` that is present wins even when empty, so the second study shows nothing of its
  // `documentos`; the third has no `archivos` and falls back to them.
  expect(estudiosDe(candidato({ studies })).map(({ archivos }) => archivos)).toEqual([['a', 'b', 'c'], [], ['a']]);
});
