import type { Incidencia } from '@shared/casos/incidencia';
import { duration, estadoRonda, incidenciasDeRondas, Ronda, ronderoName, ronderoRol } from './ronda';

const ronda = (more: Partial<Ronda>): Ronda => ({ _id: 'r', fecha_inicio: '2026-03-02T10:00:00Z', estado: 'completada', ...more });

it.each<[string, Partial<Ronda>]>([
  ['En curso', { estado: 'en_curso' }],
  ['—', { estado: 'incompleta' }],
  ['<1m', { fecha_fin: '2026-03-02T10:00:40Z' }],
  ['2h', { fecha_fin: '2026-03-02T12:00:00Z' }],
  ['1h 5m', { fecha_fin: '2026-03-02T11:05:00Z' }],
  ['18m', { fecha_fin: '2026-03-02T10:18:59Z' }],
  ['—', { fecha_fin: '2026-03-02T09:00:00Z' }],
])('lasted "%s"', (text, more) => {
  expect(duration(ronda(more))).toBe(text);
});

it('names guard and state as far as they are known', () => {
  const rol = { _id: 'x', slug: 'guarda_nocturno' } as never;
  expect(ronderoName({ rondero_employee_id: 'e1', rondero_legacy_hint: { nombre: 'Don Efraín' } })).toBe('Don Efraín');
  expect([ronderoName({}), ronderoRol({ rondero_employee_id: { role_id: rol } }), ronderoRol({ rondero_employee_id: 'e1' })]).toEqual([
    ...['—', 'Guarda_nocturno', ''],
  ]);
  expect([estadoRonda('cancelada').label, estadoRonda('perdida').label]).toEqual(['Descartada', 'Incompleta']);
});

it('finds the first incident at the site during each round, its ends included', () => {
  const incidencia = (_id: string, fecha: string, un_id = 'u1'): Incidencia => ({ _id, un_id, created_at: fecha });
  const rondas = [
    ronda({ _id: 'a', un_id: 'u1', fecha_fin: '2026-03-02T11:00:00Z' }),
    ronda({ _id: 'b', un_id: { _id: 'u2', nombre: 'B' } as never, estado: 'en_curso' }),
    ronda({ _id: 'c', un_id: null }),
  ];
  const incidencias = [
    incidencia('tarde', '2026-03-02T11:00:01Z'),
    incidencia('fin', '2026-03-02T11:00:00Z'),
    incidencia('inicio', '2026-03-02T10:00:00Z'),
    incidencia('en otra', '2026-03-02T12:00:00Z', 'u2'),
  ];
  const now = Date.parse('2026-03-02T12:00:00Z');
  const found = incidenciasDeRondas(rondas, incidencias, now);
  expect(Array.from(found, ([id, { _id }]) => `${id}: ${_id}`)).toEqual(['a: fin', 'b: en otra']);
});
