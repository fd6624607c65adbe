/*
 * Lays a form's changes over a stored record that someone else may have changed meanwhile, and
 * checks what comes out. Most cases hand `withChanges` three versions, the stored one, the form as
 * it was filled and the form as it is now, and compare the merged body; the tables differ in what
 * the merge is told about keys, groups and texts. The last block runs the same merge through
 * `saveWhole`, where reading comes before writing and a failed read must stop the write. Its
 * `write` mock is shared by those tests and cleared before each.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import { recordIn, saveWhole, withChanges } from './save-whole';

type Body = Record<string, unknown>;

describe('withChanges', () => {
  // Stands for the same reference as the bare text 'c1', so a form that reduced it to its
  // identifier has changed nothing and the stored 'c2' stays.
  const cargo = { _id: 'c1', nombre: 'Guarda' };
  const day = new Date('2026-03-05T05:00:00.000Z');

  // Each row holds a title, then stored, before, after and the expected body. A field counts as
  // changed only where before and after differ, whatever is stored: with stored b 1, before 1 and
  // after 2 the result is 2, while `a`, untouched here, keeps 'suyo'.
  it.each<[string, Body, Body, Body, Body]>([
    ['keeps what another person changed', { a: 'suyo', b: 1 }, { a: 'viejo', b: 1 }, { a: 'viejo', b: 2 }, { a: 'suyo', b: 2 }],
    ['lets this change win over theirs', { a: 'suyo' }, { a: 'viejo' }, { a: 'mío' }, { a: 'mío' }],
    ['takes an embedded record and its identifier as one', { cargo: 'c2' }, { cargo }, { cargo: 'c1' }, { cargo: 'c2' }],
    ['replaces a reference whole', { cargo }, { cargo }, { cargo: { _id: 'c2' } }, { cargo: { _id: 'c2' } }],
    [
      'sees the change inside a listed record',
      { f: [] },
      { f: [{ _id: '1', n: 'a' }] },
      { f: [{ _id: '1', n: 'b' }] },
      { f: [{ _id: '1', n: 'b' }] },
    ],
    ['sees nothing in an emptier nothing', { a: 'suyo' }, { a: null }, { a: '' }, { a: 'suyo' }],
    ['tells no from nothing', { a: 'suyo', n: 5 }, { a: null, n: null }, { a: false, n: 0 }, { a: false, n: 0 }],
    ['clears what was taken out', { a: 'x', b: 1 }, { a: 'x', b: 1 }, { b: 1 }, { a: null, b: 1 }],
    [
      'leaves out what was taken out inside a field, as its form does',
      { contacto: { nombre: 'Luz', telefono: '1', barrio: 'suyo' } },
      { contacto: { nombre: 'Luz', telefono: '1' } },
      { contacto: { nombre: 'Luz' } },
      { contacto: { nombre: 'Luz', barrio: 'suyo' } },
    ],
    [
      'goes into nested records',
      { d: { lunes: 9, martes: 9 } },
      { d: { lunes: 8, martes: 8 } },
      { d: { lunes: 8, martes: 7 } },
      { d: { lunes: 9, martes: 7 } },
    ],
    [
      'keeps what another person added to a list and took out of it, and a new first one first',
      { un: ['a', 'c', 'suya'], f: ['suyo'] },
      { un: ['a', 'b', 'c'] },
      { un: ['mía', 'b', 'c'], f: ['mío'] },
      { un: ['mía', 'c', 'suya'], f: ['mío', 'suyo'] },
    ],
    [
      'keeps the rows that another person changed, and both of one without key that both changed',
      { dias: [{ d: 1, h: 9 }, { d: 2 }], items: [{ n: 'suyo' }] },
      { dias: [{ d: 1, h: 8 }, { d: 2 }], items: [{ n: 'viejo' }] },
      {
        dias: [
          { d: 1, h: 8 },
          { d: 2, h: 7 },
        ],
        items: [{ n: 'mío' }],
      },
      {
        dias: [
          { d: 1, h: 9 },
          { d: 2, h: 7 },
        ],
        items: [{ n: 'mío' }, { n: 'suyo' }],
      },
    ],
    ['takes a date and its text as one', { f: 'suya' }, { f: day.toISOString() }, { f: day }, { f: 'suya' }],
  ])('%s', (_, stored, before, after, result) => {
    // `toEqual` takes an undefined property for a missing one, but not null. So a field taken out
    // at the top level must arrive as null, and one taken out inside `contacto` must not.
    expect(withChanges(stored, before, after)).toEqual(result);
  });
});

describe('withChanges, where two people change one list', () => {
  const ana = { _id: '1', n: 'Ana', tel: '300' };
  const luis = { _id: '2', n: 'Luis', tel: '310' };
  const eva = { _id: '3', n: 'Eva', tel: '320' };
  const norte = [
    { lat: 3, lng: -76 },
    { lat: 4, lng: -76 },
  ];

  // The last column lists the phone numbers in merged order. The stored order leads unless the
  // rows were moved here: with 1, 2, 3 stored and 1, 2 turned into 2, 1, the typed order leads and
  // row 3 goes in at its stored place, which gives 310, 300, 320.
  it.each<[string, unknown, unknown, unknown, unknown]>([
    ['different rows', [ana, { ...luis, tel: '311' }], [ana, luis], [{ ...ana, tel: '301' }, luis], ['301', '311']],
    ['different fields of one row', [{ ...ana, n: 'Ana María' }], [ana], [{ ...ana, tel: '301' }], ['Ana María 301']],
    ['the same field', [{ ...ana, tel: '999' }], [ana], [{ ...ana, tel: '301' }], ['301']],
    ['a row that only one of them took out', [ana], [ana, luis], [{ ...ana, tel: '301' }, luis], ['301']],
    ['a row that one took out and the other changed', [ana], [ana, luis], [ana, { ...luis, tel: '311' }], ['300', '311']],
    ['a row that both took out', [eva], [ana, luis, eva], [luis, eva], ['320']],
    ['rows that both added', [ana, luis], [ana], [ana, { n: 'Eva', tel: '320' }], ['300', '320', '310']],
    ['an order that was changed here', [ana, luis, eva], [ana, luis], [luis, ana], ['310', '300', '320']],
    ['an order that was changed there', [luis, ana], [ana, luis], [{ ...ana, tel: '301' }, luis], ['310', '301']],
  ])('%s', (_, stored, before, after, result) => {
    const { filas } = withChanges<Body>({ filas: stored }, { filas: before }, { filas: after }) as { filas: (typeof ana)[] };
    // Only the case where both changed one row shows the name too, as it has to prove that both
    // fields survived.
    expect(filas.map(({ n, tel }) => (n === 'Ana María' ? `${n} ${tel}` : tel))).toEqual(result);
  });

  it('tells rows apart by the key that is named, embedded or not', () => {
    const medio = (medio_id: unknown, valor: number, nota = '') => ({ medio_id, valor, nota });
    const radio = { _id: 'm1', nombre: 'Radio' };
    // Both versions of 'm1' must meet although one holds the embedded record. Only `valor` changed
    // here, from 1 to 3, so the stored `nota` and the embedded reference stay; 'm2' wasn't touched
    // here and keeps 5.
    expect(
      withChanges<Body>(
        { medios: [medio(radio, 1, 'suya'), medio('m2', 5)] },
        { medios: [medio('m1', 1), medio('m2', 2)] },
        { medios: [medio('m1', 3), medio('m2', 2)] },
        { keys: { medios: 'medio_id' } },
      ),
    ).toEqual({ medios: [medio(radio, 3, 'suya'), medio('m2', 5)] });
  });

  // A change to one member of a group takes the whole group from the form: `b` went from 14 to 18,
  // so `a` becomes 6 again although 7 is stored, while `n` outside the group keeps 'suya'. The
  // coordinates are in no group; a list that holds numbers is replaced whole by itself.
  it.each<[string, Body, Body, Body, Body]>([
    [
      'corners',
      { g: [...norte, { lat: 5, lng: -77 }] },
      { g: norte },
      { g: [norte[0], { lat: 9, lng: 9 }] },
      { g: [norte[0], { lat: 9, lng: 9 }] },
    ],
    ['start and end', { a: 7, b: 15, n: 'suya' }, { a: 6, b: 14, n: '' }, { a: 6, b: 18, n: '' }, { a: 6, b: 18, n: 'suya' }],
    [
      'a place',
      { p: { coordinates: [-76, 3] } },
      { p: { coordinates: [-75, 3] } },
      { p: { coordinates: [-75, 4] } },
      { p: { coordinates: [-75, 4] } },
    ],
  ])('takes what belongs together as one value: %s', (_, stored, before, after, result) => {
    expect(withChanges(stored, before, after, { together: [['g'], ['a', 'b']] })).toEqual(result);
  });

  it('takes a text that holds a list item by item', () => {
    // B is gone from the stored text and unchanged here, so it stays out. E is new here and goes
    // in at its typed place, the fourth, after D.
    const merged = withChanges<Body>({ c: 'A|C|D' }, { c: 'A|B|C' }, { c: 'A|B|C|E' }, { joined: { c: '|' } });
    expect(merged).toEqual({ c: 'A|C|D|E' });
  });

  // Columns are stored, before, after and result. An emptied text wins only if the stored one is
  // still as the form was filled; otherwise the other person's words stay.
  it.each([
    ['both wrote', 'Lente sucio', '', 'Sin señal', 'Lente sucio \nSin señal'],
    ['only here', 'Lente', 'Lente', 'Lente sucio', 'Lente sucio'],
    ['emptied here', 'Lente sucio', 'Lente', '', 'Lente sucio'],
    ['saved again after a lost answer', 'Lente sucio \nSin señal', '', 'Sin señal', 'Lente sucio \nSin señal'],
    ['emptied there', '', 'Lente', 'Lente sucio', 'Lente sucio'],
    ['both wrote on', 'Lente sucio. Limpio', 'Lente sucio.', 'Lente sucio. Sin señal', 'Lente sucio. Limpio \nSin señal'],
    ['a short one in a longer word', 'serial 123', '', 'serial 12', 'serial 123 \nserial 12'],
    ['a longer word over a short one', '12', '', '12.500', '12 \n12.500'],
    ['the same but for its point', 'Lente sucio. Limpio', '', 'Lente sucio', 'Lente sucio. Limpio'],
    ['the same again', 'Lente. Limpio \nSin señal', 'Lente.', 'Lente. Sin señal', 'Lente. Limpio \nSin señal'],
  ])('loses nobody’s words: %s', (_, stored, before, after, result) => {
    // The text sits in a row of a list, so `written` has to reach through the list and the row to
    // find it.
    const linea = (nota: string) => ({ lineas: [{ _id: 'l1', nota }] });
    expect(withChanges<Body>(linea(stored), linea(before), linea(after), { written: ['nota'] })).toEqual(linea(result));
  });
});

describe('withChanges, where rows have no key', () => {
  const [ana, luis, eva] = [
    { n: 'Ana', tel: '300', correo: 'a@x.co' },
    { n: 'Luis', tel: '310', correo: '' },
    { n: 'Eva', tel: '320', correo: '' },
  ];

  // With no key to go by, a row that both changed is merged only if they changed different fields.
  // If both changed the same one, two rows come out, the one from here first.
  it.each<[string, unknown[], unknown[], unknown[], unknown[]]>([
    ['two that both added, of the same words', [luis], [], [luis], [luis, luis]],
    ['equal ones, counted', [luis, luis, eva], [luis, luis], [luis], [luis, eva]],
    [
      'different fields of one',
      [{ ...ana, tel: '301' }],
      [ana],
      [{ ...ana, correo: 'b@x.co' }],
      [{ ...ana, tel: '301', correo: 'b@x.co' }],
    ],
    [
      'the same field of one',
      [{ ...ana, tel: '301' }],
      [ana],
      [{ ...ana, tel: '302' }],
      [
        { ...ana, tel: '302' },
        { ...ana, tel: '301' },
      ],
    ],
    ['one put in place of another', [luis], [ana], [{ ...ana, tel: '302' }], [{ ...ana, tel: '302' }, luis]],
    [
      'one that got its key and is corrected here',
      [{ ...ana, _id: '1' }, eva],
      [ana],
      [{ ...ana, tel: '302' }],
      [{ ...ana, tel: '302' }, eva],
    ],
    ['a blank one that both filled', [ana], [{}], [luis], [luis, ana]],
  ])('loses nobody’s row: %s', (_, stored, before, after, result) => {
    expect(withChanges<Body>({ f: stored }, { f: before }, { f: after })).toEqual({ f: result });
  });
});

describe('saveWhole', () => {
  // Answers with the body it was given, so the result of a save is what was sent.
  const write = vi.fn((body: Body) => of(body));
  // Clears the recorded calls but keeps the implementation; without it, the check that nothing was
  // written would depend on the order of the tests.
  beforeEach(() => write.mockClear());

  it('has failed when the stored record could not be read, and writes nothing', async () => {
    const read = () => throwError(() => new Error('caída'));
    await expect(firstValueFrom(saveWhole({ record: 'r1', read, before: {}, after: { a: 1 }, write }))).rejects.toThrow('caída');
    expect(write).not.toHaveBeenCalled();
  });

  it('reads from the list where there is no address, and fails when the record has gone', async () => {
    const roles = of({ items: [{ _id: 'r1', nombre: 'Otro nombre', permisos: ['sos.read'] }] });
    // The name is the same before and after, so the stored 'Otro nombre' has to survive, while the
    // permission taken out here goes.
    const save = (id: string) =>
      firstValueFrom(
        saveWhole({
          record: id,
          read: () => roles.pipe(recordIn(id)),
          before: { _id: id, nombre: 'Portería', permisos: ['sos.read'] },
          after: { _id: id, nombre: 'Portería', permisos: [] },
          write,
        }),
      );
    expect(await save('r1')).toEqual({ _id: 'r1', nombre: 'Otro nombre', permisos: [] });
    // 'r2' isn't in the list, so `recordIn` throws a 404 in place of a record and the save fails
    // with it.
    await expect(save('r2')).rejects.toMatchObject({ status: 404 });
    const notas = of({ items: [{ criterio: 'aseo', nota: 4 }] });
    expect(await firstValueFrom(notas.pipe(recordIn('aseo', 'criterio')))).toEqual({ criterio: 'aseo', nota: 4 });
  });
});
