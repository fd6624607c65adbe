/*
 * Puts small in-memory rows through the list, embedding and merging functions. The list cases
 * share three people and two lookups: a query passes through filtering, sorting and paging, and
 * the ids that come out are joined in order, so one string checks both choice and sequence. The
 * merge cases each lay a body over the same stored record.
 */
import { answerList, embed, merge, Query, since, until } from './records';

const ciudades = new Map([
  ['c1', { _id: 'c1', nombre: 'Cali' }],
  ['c2', { _id: 'c2', nombre: 'Bogotá' }],
]);
/**
 * The dotted key leads through the list `cursos` to the `curso_id` of its entries. A Map will do
 * as a lookup, since `get` is all it needs.
 */
const references = { ciudad_id: ciudades, 'cursos.curso_id': new Map([['k1', { _id: 'k1', nombre: 'Alturas' }]]) };

/**
 * In Colombia row 1 falls at 23:30 on 1 March, row 2 at midnight as 2 March begins, row 3 at 23:59
 * on 3 March. Ages 9 and 10 would change places if compared as text.
 */
const people = [
  {
    _id: '1',
    nombre: 'Zoila Peña',
    edad: 9,
    ciudad_id: 'c1',
    accesos: { master: true },
    cursos: [{ curso_id: 'k1' }],
    fecha: '2026-03-02T04:30:00Z',
  },
  { _id: '2', nombre: 'Ángel Ñúñez', edad: 10, ciudad_id: 'c2', accesos: {}, cursos: [], fecha: '2026-03-02T05:00:00Z' },
  { _id: '3', nombre: 'andrés muñoz', edad: null, ciudad_id: null, accesos: null, fecha: '2026-03-04T04:59:00Z' },
];

describe('answerList', () => {
  const options = {
    references,
    search: ['nombre', 'ciudad_id.nombre'],
    filters: { desde: since('fecha'), hasta: until('fecha') },
    sort: 'nombre',
  };
  it('the newest first: also of those stored at the same moment', () => {
    // The last two tie: the stable sort gives 0 1 2, and reversing that puts the later one first.
    const at = ['2026-03-02', '2026-03-03', '2026-03-03'].map((created_at, index) => ({ _id: String(index), created_at }));
    expect(answerList(at, {}, { sort: '-created_at' }).items.map(({ _id }) => _id)).toEqual(['2', '1', '0']);
  });

  // Unless the query sorts, `nombre` decides. Row 3 has no age and no city, so it stays last in
  // either direction. Page 9 cuts from 16 to 18, past the three rows.
  it.each<[Query, string]>([
    [{}, '3 2 1'],
    [{ sort: 'nombre', order: 'desc' }, '1 2 3'],
    [{ sort: 'edad' }, '1 2 3'],
    [{ sort: 'edad', order: 'desc' }, '2 1 3'],
    [{ sort: 'ciudad_id' }, '2 1 3'],
    [{ ciudad_id: 'c1' }, '1'],
    [{ _id: '1,3' }, '3 1'],
    [{ ciudad_id: '__none__' }, '3'],
    [{ 'ciudad_id.nombre': 'Bogotá' }, '2'],
    [{ 'accesos.master': 'true' }, '1'],
    [{ 'cursos.curso_id': 'k1' }, '1'],
    [{ search: 'nunez bogota' }, '2'],
    [{ search: 'cali', edad: '10' }, ''],
    // 2 March in Colombia begins at 05:00 UTC and ends a day later.
    [{ desde: '2026-03-02', hasta: '2026-03-03' }, '3 2'],
    [{ limit: '2', page: '2' }, '1'],
    [{ limit: '2', page: '9' }, ''],
  ])('%j', (query, ids) => {
    expect(
      answerList(people, query, options)
        .items.map(({ _id }) => _id)
        .join(' '),
    ).toBe(ids);
  });

  it('counts all rows, embeds the references of the page and can begin at page 0', () => {
    // Counted from 0, page 1 with one row each is the second row. Without a sort the stored order
    // holds.
    const { items, total } = answerList(people, { page: '1', limit: '1' }, { references, firstPage: 0 });
    expect(total).toBe(3);
    expect(items).toEqual([{ ...people[1], ciudad_id: { _id: 'c2', nombre: 'Bogotá' } }]);
  });
});

it('embeds references inside lists and leaves unknown ones as they are', () => {
  const record = { ciudad_id: 'gone', cursos: [{ curso_id: 'k1', horas: 8 }] };
  expect(embed(record, references)).toEqual({ ciudad_id: 'gone', cursos: [{ curso_id: { _id: 'k1', nombre: 'Alturas' }, horas: 8 }] });
});

describe('merge', () => {
  const stored = {
    _id: '1',
    nombre: 'Ana',
    ciudad_id: 'c1',
    tallas: { camisa: 'M', zapato: 38 },
    notas: 'x',
    estado: 'activo',
    cursos: [],
  };
  // The third value is what differs from `stored` afterwards; `{}` means nothing does.
  it.each<[string, object, object]>([
    ['keeps what is absent', { nombre: 'Eva' }, { nombre: 'Eva' }],
    ['clears with null and nothing', { notas: '', tallas: null }, { notas: null, tallas: null }],
    ['replaces nested records whole', { tallas: { camisa: 'L' } }, { tallas: { camisa: 'L' } }],
    [
      'stores references as identifiers',
      { ciudad_id: ciudades.get('c2'), cursos: [{ curso_id: { _id: 'k1' } }] },
      { ciudad_id: 'c2', cursos: [{ curso_id: 'k1' }] },
    ],
    ['ignores identity and fixed fields', { _id: '9', created_at: 'x', estado: 'inactivo' }, {}],
    ['survives a body that is no record', [1], {}],
  ])('%s', (_name, body, change) => {
    expect(merge(stored, body, { references, fixed: ['estado'] })).toEqual({ ...stored, ...change });
  });
});
