/*
 * Checks what a load would do, with no backend: rows and the present state go into the planning
 * functions, and the plan or its summary is compared. The units use a nearly full list, while the
 * people share one small organisation whose quotas are low enough to be reached with a few rows.
 * The cases for people differ mainly in the rows and in whether the load adds or replaces.
 */
import { FilaPersona } from './archivo';
import { Actualidad, planearPersonas, planearUnidades, resumir } from './plan';

describe('a load of units', () => {
  const existentes = Array.from({ length: 498 }, (_, index) => `U${index}`);

  it('adds as many as fit, and names the others', () => {
    // 500 less the 498 that exist leaves two places. U0 is known, so it counts as repeated and
    // takes neither.
    const plan = planearUnidades(['U0', 'a', 'b', 'c', 'd', 'e'], existentes, 500, 'agregar');
    expect(plan).toEqual({ entran: ['a', 'b'], fuera: ['c', 'd', 'e'], repetidas: 1, retiradas: 0 });
  });

  it('leaves the list as the file when it replaces, and pushes out nobody who stands in both', () => {
    // b and c are known and go first, which fills the quota of 2 and leaves a outside; x isn't in
    // the file and is the one retired.
    expect(planearUnidades(['a', 'b', 'c'], ['b', 'c', 'x'], 2, 'reemplazar')).toMatchObject({
      entran: ['b', 'c'],
      fuera: ['a'],
      retiradas: 1,
    });
  });
});

describe('a load of people', () => {
  const fila = (cedula: string, unidad = '', email = ''): FilaPersona => ({
    nombres: 'ANA',
    apellidos: '',
    cedula,
    unidad,
    email,
    telefono: '',
  });
  const vecinos = (unidad: string, count: number) =>
    Array.from({ length: count }, (_, index) => ({ cedula: `${unidad}-${index}`, esAdmin: false, unidades: [unidad] }));
  // Unit 101 is full with 10 of 10 people, and 3 of 4 units exist, so just one more can be
  // created.
  const actual: Actualidad = {
    personas: [
      ...vecinos('101', 10),
      { cedula: '1144038217', esAdmin: false, unidades: ['102', '103'] },
      { cedula: '7', esAdmin: true, unidades: [] },
    ],
    unidades: ['101', '102', '103'],
    topeUnidades: 4,
    topePersonas: 10,
  };
  const resumen = (filas: FilaPersona[], modo: 'agregar' | 'reemplazar' = 'agregar') => resumir(planearPersonas(filas, actual, modo));

  it('groups the rows of one document, with or without dots', () => {
    // Three rows become one person, hence 2 grouped, and the repeated 102 is asked for once.
    expect(resumen([fila('1.0', '102'), fila('10', '103'), fila('1 0', '102')])).toMatchObject({
      entran: 1,
      agrupadas: 2,
      unidadesNuevas: 0,
    });
  });

  it('an unchanged download announces nothing new', () => {
    expect(resumen([fila('1.144.038.217', '102'), fila('1144038217', '103')])).toMatchObject({
      entran: 0,
      repetidas: 1,
      sumados: 0,
      llenasTotal: 0,
    });
  });

  it('a full unit keeps a person out, unless another one has room', () => {
    // Person 1 asks only for 101 and stays out. Person 2 finds it full too but gets the new 104,
    // so 101 is listed as incomplete; person 3 names no unit and enters.
    const { entran, llenas, incompletas } = resumen([fila('1', '101'), fila('2', '101'), fila('2', '104'), fila('3')]);
    expect([entran, llenas, incompletas]).toEqual([2, [{ unidad: '101', personas: 1 }], ['101']]);
  });

  it('creates units up to the quota', () => {
    // 104 takes the fourth and last place, 105 finds none, and the third row goes into the 104
    // just planned.
    expect(resumen([fila('1', '104'), fila('2', '105'), fila('3', '104')])).toMatchObject({
      entran: 2,
      unidadesNuevas: 1,
      sinCupoUnidad: ['105'],
    });
  });

  it('tells wrong addresses, whose people enter all the same', () => {
    expect(resumen([fila('1', '', 'a@b,co'), fila('2', '', 'a@b.co')])).toMatchObject({
      entran: 2,
      conCorreo: 1,
      correosMalos: ['a@b,co'],
    });
  });

  it('when it replaces, everybody in the file enters, and only administrators keep their places', () => {
    // The ten neighbours and the administrator make 11. The administrator's units aren't touched,
    // so that row takes no place, and 1144038217 is retired because no row names them.
    const filas = [...vecinos('101', 10).map(({ cedula }) => fila(cedula, '101')), fila('7', '101'), fila('1', '101')];
    expect(resumen(filas, 'reemplazar')).toMatchObject({
      entran: 11,
      repetidas: 0,
      retiradas: 1,
      llenas: [{ unidad: '101', personas: 1 }],
    });
  });

  it('when it replaces, newcomers above them in the file take nobody’s place', () => {
    const filas = [fila('1', '101'), ...vecinos('101', 10).map(({ cedula }) => fila(cedula, '101'))];
    const { personas, retiradas } = planearPersonas(filas, actual, 'reemplazar');
    expect(personas.filter(({ destino }) => destino === 'fuera').map(({ datos }) => datos.cedula)).toEqual(['1']);
    expect(retiradas).toBe(1);
    // Somebody moves from one unit to another: the place is free for the next one.
    const [primero, ...otros] = filas.slice(1);
    // 101-0 now asks for 102, so nine places in 101 are kept and the newcomer becomes the tenth.
    expect(resumen([fila('1', '101'), { ...primero!, unidad: '102' }, ...otros], 'reemplazar')).toMatchObject({
      entran: 11,
      llenasTotal: 0,
    });
  });

  it('a sheet that speaks of no units takes nobody’s away, and keeps their places', () => {
    // An empty unit on a known person's row means no change, so all ten places in 101 stay taken
    // and newcomer 1 gets none.
    const { personas } = planearPersonas(
      [fila('1144038217'), ...vecinos('101', 10).map(({ cedula }) => fila(cedula)), fila('1', '101')],
      actual,
      'reemplazar',
    );
    expect(personas.map(({ unidades }) => unidades.join())).toEqual(['102,103', ...Array<string>(10).fill('101'), '']);
  });

  it('whoever is switched off gets no welcome', () => {
    const [antes] = vecinos('102', 1);
    // It replaces on purpose: when adding, a known person counts as repeated, and the summary
    // would leave their address out even if they were active.
    const plan = planearPersonas([fila('102-0', '', 'a@b.co')], { ...actual, personas: [{ ...antes!, inactiva: true }] }, 'reemplazar');
    expect(resumir(plan)).toMatchObject({ entran: 1, conCorreo: 0 });
  });
});
