/*
 * Checks how the course matrix is built, shown and exported, all against one fixed instant so that
 * no result depends on the day of the run. Single cells are made through matrizDe and judged by
 * their state, label and tooltip. Then one small matrix goes through vistaDe, with and without a
 * state to filter by, and the filtered view goes on to filasDe.
 */
import { CursoAprobado, cellTooltip, filasDe, matrizDe, cellLabel, vistaDe } from './matriz';

const DAY = 86_400_000;
const NOW = Date.parse('2026-03-01T15:00:00Z');
const inDays = (days: number): string => new Date(NOW + days * DAY).toISOString();
const celda = (curso: Partial<CursoAprobado>) =>
  matrizDe([{ employee_id: 'e', curso_id: 'c', ...curso }], NOW)
    .get('e')!
    .get('c')!;

it.each<[Partial<CursoAprobado>, string]>([
  [{ fecha_vencimiento: inDays(31.2) }, 'ok'],
  [{ fecha_vencimiento: inDays(30.2) }, 'wn'],
  [{ fecha_vencimiento: inDays(0.1) }, 'wn'],
  [{ fecha_vencimiento: inDays(-0.1) }, 'dn'],
  [{ fecha_vencimiento: '2026-03-02' }, 'wn'],
  [{ fecha_vencimiento: '2026-03-01' }, 'dn'],
  [{}, 'ok'],
  [{ estado: 'vencido', fecha_vencimiento: inDays(90) }, 'dn'],
  [{ estado: 'vencido' }, 'dn'],
])('%o is %s', (curso, estado) => {
  expect(celda(curso).estado).toBe(estado);
});

it('shows a bare day as that day, wherever one is', () => {
  const marzo = celda({ fecha_vencimiento: '2026-03-01', source: 'estudio' });
  expect(cellLabel(marzo)).toBe('mar de 26');
  expect(cellTooltip(marzo)).toBe('Vencido · vence 1/3/2026 · registrado como estudio');
  expect([cellLabel(celda({ estado: 'vencido' })), cellTooltip(undefined)]).toEqual(['Aprobado', 'No tiene este curso']);
});

describe('the view', () => {
  const gente = ['ana', 'luis', 'eva', 'sin'].map((_id) => ({
    _id,
    nombres: _id,
    apellidos: 'Gil',
    cedula: '1',
    centro_costo_ciudad: 'x',
  }));
  // The employee is given as a bare id and the course as an object, so both forms of a reference
  // get resolved.
  const curso = (employee_id: string, curso_id: string, days: number | null): CursoAprobado => ({
    employee_id,
    curso_id: { _id: curso_id },
    fecha_vencimiento: days === null ? null : inDays(days),
  });
  // Ana has renewed hers: the last one counts.
  const matriz = matrizDe(
    [
      curso('ana', 'b', -5),
      curso('ana', 'b', 300),
      curso('luis', 'a', -5),
      curso('luis', 'b', 10),
      curso('eva', 'x', null),
      curso('ex', 'a', 1),
    ],
    NOW,
  );
  const catalogo = new Map([
    ['a', { _id: 'a', nombre: 'Zeta' }],
    ['b', { _id: 'b', nombre: 'Élite' }],
  ]);

  it('counts every course of whom it shows', () => {
    const vista = vistaDe(gente, matriz, catalogo, null);
    expect(vista.empleadosVisibles.map(({ _id }) => _id)).toEqual(['ana', 'luis', 'eva']);
    // Spanish collation puts É with E; by character code "Élite" would come after "Zeta".
    expect(vista.cursosVisibles.map(({ nombre }) => nombre)).toEqual(['Curso sin catálogo', 'Élite', 'Zeta']);
    expect(vista).toMatchObject({ sinCursos: 1, kpiVigentes: 2, celdas: { ok: 2, wn: 1, dn: 1 } });
  });

  it('keeps to one state, but exports what is true', () => {
    const vista = vistaDe(gente, matriz, catalogo, 'wn');
    // Luis is shown for his one "wn" cell, but both of his cells are counted, hence dn: 1.
    expect(vista).toMatchObject({ sinCursos: 1, kpiVigentes: 0, celdas: { ok: 0, wn: 1, dn: 1 } });
    expect(filasDe(vista, matriz)).toEqual([
      ['Cédula', 'Nombre', 'Centro de costo', 'Élite'],
      ['1', 'luis Gil', '', 'POR VENCER 11/3/2026'],
    ]);
  });
});
