/*
 * Pins down how the two sheet readers find their columns, clean their cells and refuse what they
 * can't read. Small tables of rows become sheets through a helper that formats numbers with
 * commas, so a test can tell whether a reader took the displayed text or the underlying value.
 * Refusals come back as words such as 'vacio' and are compared directly, while the tests that
 * expect people go through a second helper that throws on them.
 */
import { personasDeHoja, unidadesDeHoja } from './archivo';

/**
 * Texts and values must have the same shape, since the readers look up both by row and column.
 * 1101 becomes the text '1,101' beside the value 1101.
 */
const hoja = (rows: (string | number)[][]) => ({
  texts: rows.map((row) => row.map((cell) => (typeof cell === 'number' ? cell.toLocaleString('en-US') : cell))),
  values: rows,
});
/**
 * Throwing on a refusal narrows the type to the rows and puts the reason in the failed test's
 * message.
 */
const leida = (rows: (string | number)[][]) => {
  const personas = personasDeHoja(hoja(rows));
  if (typeof personas === 'string') throw new Error(personas);
  return personas;
};

describe('a sheet of units', () => {
  // Repeats are compared with their capitals, so 'T5B 550' and 't5b 550' both stay. The blank cell
  // goes, and the second column is never read.
  it('gives each label once, as it is displayed, without the header of our own download', () => {
    const texts = [['Unidad ', 'tipo'], ['0101', 'apartamento'], ['T5B 550'], [''], ['T5B 550'], ['t5b 550']];
    expect(unidadesDeHoja(hoja(texts))).toEqual(['0101', 'T5B 550', 't5b 550']);
  });

  // Filler words such as 'no' and 'de' are dropped first; what remains must be one single word for
  // a unit, plural or not.
  it.each(['Apto', 'APARTAMENTOS', 'No. de casa', 'Nombre de la unidad'])('knows %s for a header', (header) => {
    expect(unidadesDeHoja(hoja([[header], ['101']]))).toEqual(['101']);
  });

  // 'Casa 12' leaves two words and 'Portería' is no word for a unit, so the first row counts as
  // data.
  it.each(['Casa 12', 'Apto 101', 'Portería'])('takes %s for a unit', (label) => {
    expect(unidadesDeHoja(hoja([[label], ['101']]))).toEqual([label, '101']);
  });
});

describe('a sheet of people', () => {
  it.each([
    ['plain headers', ['nombres', 'apellidos', 'cedula', 'unidad', 'correo', 'telefono'], 'ANA·GIL·1·T1·a@b.co·3'],
    ['accents and capitals', ['Nombre completo', 'APELLIDO', 'Cédula', 'Apto', 'E-mail', 'Móvil'], 'ANA·GIL·1·T1·a@b.co·3'],
    [
      'words that hide others',
      ['Nombre', 'Dirección', 'No. de documento', 'Localidad', 'Correo electrónico', 'Celular'],
      'ANA··1··a@b.co·3',
    ],
    ['what only speaks of them', ['Nombre', 'Apellidos', 'Documento', 'Nombre de la unidad', 'Tipo de documento', 'Tel'], 'ANA·GIL·1·T1··'],
    [
      'things that only share a word',
      ['Nombre conjunto', 'Fecha expedición documento', 'C.C.', 'Teléfono casa', 'Correo apto', 'Residente'],
      '3··1··a@b.co·T1',
    ],
    [
      'what identity cards are called',
      ['Nombre', 'Apellidos', 'Cédula de ciudadanía', 'Unidad', 'Ciudad de la cédula', 'Celular'],
      'ANA·GIL·1·T1··3',
    ],
    [
      'kind and number in one',
      ['Nombre', 'Apellidos', 'Tipo y número de documento', 'Unidad', 'Tipo de documento', 'Celular'],
      'ANA·GIL·1·T1··3',
    ],
  ])('is read with %s', (_, headers, expected) => {
    // The data row never changes, so the joined result shows which column each field took: a '3'
    // in first place means the names came from the sixth column. An empty place means no column
    // was found.
    const { filas } = leida([headers, ['ANA', 'GIL', '1', 'T1', 'a@b.co', '3']]);
    const [{ nombres, apellidos, cedula, unidad, email, telefono }] = filas as [(typeof filas)[number]];
    expect([nombres, apellidos, cedula, unidad, email, telefono].join('·')).toBe(expected);
  });

  // Reading simply from left to right would take 'Nombre del propietario' for the names and give
  // LUIS.
  it('an exact header wins over one that stands before it', () => {
    const { filas } = leida([
      ['Tipo documento', 'Nombre del propietario', 'Nombres', 'Documento'],
      ['CC', 'LUIS', 'ANA', '52'],
    ]);
    expect(filas).toMatchObject([{ nombres: 'ANA', cedula: '52' }]);
  });

  // The sheet displays the document as '1,144,038,217'; only the value gives it without commas.
  // The unit is a text cell, so its leading zero survives.
  it('documents and telephones in number cells are read by value, units as displayed', () => {
    const { filas } = leida([
      ['nombre', 'cedula', 'unidad', 'celular'],
      ['ANA', 1144038217, '0101', 3104567890],
    ]);
    expect(filas).toMatchObject([{ cedula: '1144038217', unidad: '0101', telefono: '3104567890' }]);
  });

  // The prefix goes only when it is a known kind followed by a digit, so 'AB123' stays whole. Dots
  // inside the number are kept.
  it('the kind in front of a document is no part of its number', () => {
    const rows = ['CC 1.144.038.217', 'C.C. 52', 'TI: 1002', 'CE-77', 'AB123'].map((cedula) => ['ANA', cedula]);
    expect(leida([['Nombre', 'Tipo y No. de documento'], ...rows]).filas.map(({ cedula }) => cedula)).toEqual([
      ...['1.144.038.217', '52', '1002', '77', 'AB123'],
    ]);
  });

  // Two rows lack one of the two required fields and are counted; the last has no filled cell and
  // is left out before counting.
  it('rows without a name or document are counted, blank ones are not', () => {
    expect(
      leida([
        ['nombre', 'cc'],
        ['ANA', '1'],
        ['', '2'],
        ['LUIS', ''],
        ['', ''],
      ]),
    ).toMatchObject({ filas: [{ nombres: 'ANA' }], descartadas: 2 });
  });

  it('says what keeps it from being read', () => {
    expect([
      personasDeHoja(hoja([['nombre', 'cedula']])),
      personasDeHoja(
        hoja([
          ['Apto', 'Valor'],
          ['1', '2'],
        ]),
      ),
    ]).toEqual(['vacio', 'encabezados']);
  });
});

describe('towers in a column of their own', () => {
  // With '502' for the second person no number repeats, so the same tower column does no harm and
  // both rows are read.
  it('stop the load where a number comes twice, and only there', () => {
    const torres = [
      ['Torre', 'Apto'],
      ['T1', '501'],
      ['T2', '501'],
    ];
    expect(unidadesDeHoja(hoja(torres))).toBe('torres');
    const gente = (segundo: string) => [
      ['Nombre', 'Cédula', 'Torre', 'Apto'],
      ['ANA', '1', 'T1', '501'],
      ['LUZ', '2', 'T2', segundo],
    ];
    expect([personasDeHoja(hoja(gente('501'))), leida(gente('502')).filas.length]).toEqual(['torres', 2]);
  });

  it('numbers of units get no comma from the sheet', () => {
    expect(unidadesDeHoja(hoja([['Apto'], [1101], ['0101']]))).toEqual(['1101', '0101']);
  });
});
