/*
 * Pins down the limits and fallbacks of the helpers that read a live report, against a fixed NOW
 * so that the real clock has no say.
 */
import { bateriaPct, isActive, isStale, kmh, personName, placeOf, relTime, roleKeyOf } from './persona-en-vivo';

const NOW = Date.parse('2026-03-02T12:00:00Z');
const ago = (seconds: number): string => new Date(NOW - seconds * 1000).toISOString();

it.each([
  ['SUPERVISOR DE RONDAS', 'supervisor'],
  ['Rondero nocturno', 'rondero'],
  ['portero', 'portero'],
  ['Escolta', 'otro'],
  [null, 'otro'],
])('the role %s is a %s', (role, key) => {
  expect(roleKeyOf(role)).toBe(key);
});

// The two windows overlap: at 240 seconds a person is both active and stale. Exactly 180 is not
// yet stale, and exactly 300 is still active.
it.each([
  [180, true, false],
  [240, true, true],
  [300, true, true],
  [301, false, true],
])('a fix %i s old: active %s, stale %s', (seconds, active, stale) => {
  expect([isActive({ ts: ago(seconds) }, NOW), isStale({ ts: ago(seconds) }, NOW)]).toEqual([active, stale]);
});

it('what a phone says, in words', () => {
  expect([1, 0.15, 87, null].map(bateriaPct)).toEqual([100, 15, 87, null]);
  expect([kmh({ speed: 5, is_moving: true }), kmh({ speed: 5 }), kmh({ speed: -1, is_moving: true })]).toEqual([18, null, null]);
  expect([59, 60, 3599, 3600, 7200].map((seconds) => relTime(ago(seconds), NOW))).toEqual([
    'hace segundos',
    'hace 1 min',
    'hace 59 min',
    'hace 1 hora',
    'hace 2 horas',
  ]);
  // A null `ts` has the age NaN, which fails both comparisons.
  expect([relTime('ayer', NOW), personName({}), isActive({ ts: null }, NOW), isStale({ ts: null }, NOW)]).toEqual([
    '—',
    'Sin Nombre',
    false,
    false,
  ]);
  // A lone `lat` is not enough, so the coordinates count, longitude first.
  expect(placeOf({ lat: 3, location: { coordinates: [-76, 4] } })).toEqual([-76, 4]);
});
