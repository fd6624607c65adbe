/*
 * Checks the functions behind the reports: the merging of lists, the days left on a course, the
 * text of a cell, the limits of a period and the sentence about what is missing. The expected
 * values are in Colombian time, five hours behind UTC, so a day starts at 05:00Z.
 */
import { conDiasRestantes, formatCell, loQueFalta, periodoDe, REPORT_TYPES, unificarOperacion } from './informe-operativo';

it('merges the four lists, the newest first, and names people and places as far as they are known', () => {
  // Three lists share this instant, and rows that tie must keep the order of the lists.
  const fecha = '2026-03-10T10:00:00Z';
  const filas = unificarOperacion(
    [
      { _id: 'r', fecha_inicio: fecha, estado: 'completada', un_id: 'u1', rondero_employee_id: 'e1' },
      { _id: 'sin fecha', fecha_inicio: '', estado: 'completada', puntos: [{}, {}] },
    ],
    [{ _id: 's', fecha, supervisor_employee_id: 'e1', supervisor_nombre_legacy: 'Don Efraín', tipo: 'nocturna' }],
    [{ _id: 'i', fecha, reportante_employee_id: 'e1', created_by: { nombres: 'ANA', apellidos: 'RUIZ' }, descripcion: 'Humo' }],
    [{ _id: 'n', fecha: '2026-03-11T10:00:00Z', un_id: 'u1', un_nombre_legacy: 'NORTE', descripcion: 'Puerta' }],
  );
  // "u1" and "e1" are bare ids that name nobody: the legacy name or the creator steps in, or the
  // cell stays empty.
  expect(filas.map(({ tipo, un_nombre, responsable, detalle }) => [tipo, un_nombre, responsable, detalle])).toEqual([
    ['Novedad', 'NORTE', '', 'Puerta'],
    ['Ronda', '', '', '0 punto(s) escaneado(s)'],
    ['Supervisión', '', 'Don Efraín', 'nocturna'],
    ['Incidencia', '', 'ANA RUIZ', 'Humo'],
    ['Ronda', '', '', '2 punto(s) escaneado(s)'],
  ]);
});

it('counts the days until a course expires: none are left today, also late in the evening', () => {
  // Still 10 March at 22:00 in Colombia, though UTC is already on the 11th.
  const now = Date.parse('2026-03-11T03:00:00Z');
  const days = (iso: string | null) => conDiasRestantes([{ fecha_vencimiento: iso }], now)[0]?._diasRestantes;
  // Midnight of the 12th is two days away, the 10th is today, and 8 February was 30 days ago. What
  // holds no readable day gets no count.
  expect(['2026-03-12T05:00:00Z', '2026-03-10T05:00:00Z', '2026-02-08T10:00:00Z', '2026-03-11', null, 'ayer'].map(days)).toEqual([
    ...[2, 0, -30, 1, undefined, undefined],
  ]);
});

it.each([
  [undefined, undefined, '—'],
  ['', undefined, ''],
  [[], undefined, '—'],
  [['Fiebre', 'Tos'], undefined, 'Fiebre, Tos'],
  [36.5, 'number', '36.5'],
  [0, 'number', '0'],
  ['2026-03-10', 'date', '10 mar 2026'],
  ['2026-03-10T05:00:00.000Z', 'date', '10 mar 2026'],
  ['ayer', 'date', '—'],
  ['2026-03-10T15:04:05Z', 'datetime', '10/3/2026, 10:04:05 a. m.'],
  ['CR EL BOSQUE II', 'un', 'CR El Bosque II'],
] as const)('a cell with %j as %s reads "%s"', (a, format, text) => {
  // Intl may separate with no-break spaces and word a short month in more than one way, depending
  // on its locale data; both are evened out before comparing.
  const said = formatCell({ x: { a } }, { field: 'x.a', header: '', format }).replace(/\s/g, ' ');
  expect(said.replace(' de mar de ', ' mar ').replace('mar. ', 'mar ')).toBe(text);
});

it('asks for the last day whole, and for no end that wasn’t chosen', () => {
  const [operacion, , auditoria] = REPORT_TYPES;
  expect(periodoDe(operacion!.fuentes[0]!, { desde: '2026-03-01', hasta: '2026-03-31' })).toEqual({
    fecha_inicio_from: '2026-03-01T05:00:00.000Z',
    fecha_inicio_to: '2026-04-01T04:59:59.999Z',
  });
  // The audit list has an empty `periodo`, hence the bare names.
  expect(periodoDe(auditoria!.fuentes[0]!, { desde: null, hasta: '2026-03-31' })).toEqual({
    from: null,
    to: '2026-04-01T04:59:59.999Z',
  });
});

it('names what failed and what came in part', () => {
  const [operacion] = REPORT_TYPES;
  // The first list is whole, the second failed, the third is empty and gives no total, and the
  // fourth brought 1 of 7.
  expect(loQueFalta(operacion!, [{ items: [{}], total: 1 }, null, { items: [] }, { items: [{}], total: 7 }])).toBe(
    'No fue posible leer las supervisiones. De las 7 novedades del período solo vinieron 1.',
  );
});
