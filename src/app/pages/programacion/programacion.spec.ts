/*
 * Checks the helpers behind the month's plan and the editing of a post's crew, with plain objects
 * in place of a backend and no component rendered. The first tests pass literals through labels,
 * summaries and the sheet export, and compare the whole result. Those on a post cover its
 * defaults, then drive an `EdicionPuesto` through loading, edits, saving and a second load. They
 * share only two factories, which build new objects on each call, so one test's edits don't reach
 * another.
 */
import { detalle, enLineas } from './ajustes';
import { EdicionPuesto } from './edicion-puesto';
import { estadoHor, novedadesDe, RegistroHorario } from './horario';
import { archivoDeMatriz, hojaDeMatriz } from './mes/matriz-excel';
import { estadoMes, MatrizMes, rutaTexto, tipo, turnoLabel } from './programacion';
import { configDe, MiembroCuadrilla, patronesPara, PuestoProgramacionDetalle } from './puesto';

it('names what it knows, and shows the rest as it comes', () => {
  // X is neither day nor night, so it falls through to the label of F.
  expect(['D', 'N', 'F', 'X'].map(turnoLabel)).toEqual(['Día', 'Noche', 'Fijo', 'Fijo']);
  // A type missing from the table comes back as its own label, with the neutral severity.
  expect(['relevante', 'otro', 'nuevo'].map(tipo)).toEqual([
    { label: 'Relevante', severity: 'warn' },
    { label: 'Otro', severity: 'secondary' },
    { label: 'nuevo', severity: 'secondary' },
  ]);
  expect(['sin_generar', 'cerrada'].map(estadoMes)).toEqual(['Sin generar', 'cerrada']);
  expect([rutaTexto([{ nombre: 'Norte' }, { nombre: 'Sur' }]), rutaTexto([])]).toEqual(['Norte → Sur', '']);
});

it('says how late somebody was, and where else', () => {
  // The cast lets a case give just the fields that its state needs. An unknown state keeps its
  // name too, but as `danger`, unlike an unknown type of person.
  const registro = (estado: string, more = {}) => estadoHor({ estado, ...more } as RegistroHorario);
  expect([registro('tarde', { minutos_tarde: 12 }), registro('otro_puesto', { otro_puesto: 'Sur' }), registro('raro')]).toEqual([
    { label: 'Tarde 12 min', severity: 'warn' },
    { label: 'En Sur', severity: 'danger' },
    { label: 'raro', severity: 'danger' },
  ]);
  const ana = { employee_id: 'a', nombre: 'Ana', sin_reporte: 1, tarde: 2 };
  // A count of zero leaves its part out instead of showing "0 salió antes".
  expect([novedadesDe({ ...ana, salio_antes: 0 }), novedadesDe({ ...ana, salio_antes: 3 })]).toEqual([
    'Ana: 1 sin reporte, 2 tarde',
    'Ana: 1 sin reporte, 2 tarde, 3 salió antes',
  ]);
});

it('lists the hours that there are, and a rotation on each line', () => {
  expect([detalle({ HED: 4, HEN: 0, RN: 12 }), detalle(null)]).toEqual(['HED: 4 h · RN: 12 h', '']);
  expect(enLineas({ patrones: 'a=2-2|b=3-3-2' }).patrones).toBe('a=2-2\nb=3-3-2');
});

it('writes a post’s month as a sheet', () => {
  // Both maps of days are sparse: Ana has nothing on x2, and x1 and x3 have no open shift. Those
  // gaps must become empty cells, or later columns would shift to the left.
  const matriz: MatrizMes = {
    puesto: { id: 'p', nombre: 'Bodega Ñ-3', texto: '24 horas' },
    periodo: '2026-12',
    nombre_mes: 'diciembre',
    totales: { turnos: 3, sin_cubrir: 1, adicionales: 0 },
    dias: [1, 2, 3].map((d) => ({ f: `x${d}`, d, dow: d + 1, festivo: false })),
    filas: [
      {
        employee_id: 'a',
        nombre: 'Ana',
        cedula: '7',
        tipo: 'titular',
        turnos: 2,
        celdas: { x1: [{ t: 'D' }, { t: 'N' }], x3: [{ t: 'D', nov: 'V' }] },
      },
    ],
    sin_cubrir: { x2: [{ id: 't', t: 'N' }] },
  };
  // Two entries on a day are joined, D/N, while a novelty takes the place of its shift: day 3
  // shows V, not D. The last column repeats the row's `turnos`, 2, and doesn't count the three
  // entries.
  expect(hojaDeMatriz(matriz).rows).toEqual([
    ['Bodega Ñ-3 · diciembre'],
    ['24 horas'],
    [],
    ['Persona', 'Cédula', 'Tipo', '1', '2', '3', 'Turnos'],
    ['Ana', '7', 'Titular', 'D/N', '', 'V', 2],
    ['Sin cubrir', '', '', '', 'N', '', ''],
  ]);
  // The run " Ñ-" between the two usable parts of the name shrinks to a single underscore.
  expect(archivoDeMatriz(matriz)).toBe('Programacion_2026-12_Bodega_3.xlsx');
});

describe('a post', () => {
  it('has all its fields, whatever was stored', () => {
    expect(configDe(null)).toEqual({
      esquema: 'rotativo',
      patron: null,
      franjas: 'DN',
      semana: 'LD',
      festivos: true,
      hora_inicio: 6,
      horas: 8,
      servicios: 1,
      desde: '',
      hasta: '',
    });
    // Zero is a real starting hour, midnight, so it stays, but zero guards become 1. Holidays are
    // off only with an explicit `false`, and the timestamp is cut to its day.
    expect(configDe({ hora_inicio: 0, servicios: 0, festivos: false, desde: '2026-12-05T05:00:00.000Z' })).toMatchObject({
      hora_inicio: 0,
      servicios: 1,
      festivos: false,
      desde: '2026-12-05',
    });
    const patrones = [
      { clave: 'a', nombre: 'a', tipo: '24h' as const },
      { clave: 'b', nombre: 'b', tipo: '12h' as const },
    ];
    // Empty hours count as DN and get the 24h rotation; day only or night only gets the 12h one.
    expect(['DN', '', 'D', 'N'].map((franjas) => patronesPara(franjas, patrones)[0]?.clave)).toEqual(['a', 'a', 'b', 'b']);
  });

  const persona = (employee_id: string, posicion: number | null = null): MiembroCuadrilla => ({
    tipo: 'titular',
    employee_id,
    nombre: employee_id,
    cedula: '',
    posicion,
  });
  // `more` replaces whole fields: a test that passes `config` loses the default rotation unless it
  // repeats it.
  const detalleDe = (more: Partial<PuestoProgramacionDetalle> = {}): PuestoProgramacionDetalle => ({
    puesto: { nombre: 'Norte' },
    config: { patron: '2-2-2' },
    personas: [persona('ana', 4), persona('luz', 0), { ...persona('eva'), tipo: 'relevante' }, { ...persona('x'), tipo: 'disponible' }],
    ciclo: 'DDNNXX'.split(''),
    ...more,
  });

  it('moves somebody from one list to the other, and takes nobody twice', () => {
    const edicion = new EdicionPuesto('p', '2026-12');
    edicion.tomar(detalleDe());
    // Eva starts as a reliever, so adding her as a holder must also take her off the other list.
    // The second call must change nothing.
    edicion.agregar('titulares', persona('eva'));
    edicion.agregar('titulares', persona('eva'));
    const { titulares, relevantes } = edicion.personal();
    expect([titulares.map(({ employee_id }) => employee_id), relevantes]).toEqual([['ana', 'luz', 'eva'], []]);
  });

  it('keeps an unsaved crew when the contract is saved, but for phases that the new cycle lacks', () => {
    const edicion = new EdicionPuesto('p', '2026-12');
    edicion.tomar(detalleDe());
    edicion.quitar('titulares', persona('luz'));
    edicion.agregar('titulares', persona('sol'));
    edicion.config().patron = '2-2';
    // The clone stands for what the backend stored. Handing over the edited object itself would
    // tie the saved state to later edits.
    edicion.guardado({ config: structuredClone(edicion.config()) });
    // Somebody else added Rey meanwhile.
    const personas = [persona('ana', 4), persona('luz', 0), persona('rey', 1)];
    edicion.tomar(detalleDe({ config: { patron: '2-2', franjas: 'D' }, personas, ciclo: 'DDXX'.split('') }));
    expect(edicion.config()).toMatchObject({ patron: '2-2', franjas: 'D' });
    // Phase 4 doesn't exist in a cycle of four days, 0 to 3, so Ana's becomes null. Luz stays
    // removed although the backend still lists her, Sol stays added, and Rey arrives with his
    // phase.
    expect(edicion.personal().titulares.map(({ employee_id, posicion }) => [employee_id, posicion])).toEqual([
      ['ana', null],
      ['sol', null],
      ['rey', 1],
    ]);
  });
});
