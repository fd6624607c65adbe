/*
 * Checks the rules of a site's records against one fixed clock, because whether a contract period
 * or security study is current depends on the day asked about. Plates, covers and map shapes need
 * no clock.
 */
import { instantOf, toIsoDay } from '@core/days/days';
import {
  conPortada,
  contratoEnEspejo,
  estudioVigente,
  geocercaDe,
  periodosContrato,
  periodoVigente,
  placaIntendencia,
  poligonoDe,
  ubicacionDe,
  type UnidadNegocio,
} from './unidad-negocio';

/**
 * Mid-afternoon in local time: a date at midnight today is already past as an instant, and counts
 * as current only because whole days are compared.
 */
const now = new Date(2026, 2, 10, 15).getTime();
const day = (offset: number): string => new Date(2026, 2, 10 + offset).toISOString();

// Padding to two digits cuts nothing, so 123 stays whole. An empty code drops out together with
// its hyphen.
it.each([
  ['UN-000', 1, 'UN-000-01'],
  ['UN-000', 123, 'UN-000-123'],
  [' ab-1 ', '3', 'ab-1-03'],
  ['', 7, '07'],
  ['UN-000', 0, ''],
  ['UN-000', undefined, ''],
])('the plate of %o and %o is %o', (codigo, consecutivo, placa) => {
  expect(placaIntendencia(codigo, consecutivo)).toBe(placa);
});

it('keeps a period current through its last day', () => {
  const ends = [day(0), day(-1), '2026-03-10', '2026-03-09', null];
  expect(ends.map((fecha_fin) => periodoVigente({ fecha_fin }, now))).toEqual([true, false, true, false, true]);
  expect(periodoVigente({ fecha_fin: null, cerrado: true }, now)).toBe(false);
});

it('repeats the first current period, else the one that began last', () => {
  const closed = { cerrado: true, fecha_inicio: day(-20) };
  const ended = { fecha_inicio: day(-900), fecha_fin: day(-1) };
  const current = { fecha_inicio: day(-500), archivos: [{ url: 'u', nombre: 'n' }] };
  // Two periods are current here. The one from day -500 wins by its place in the list, though the
  // one from day -3 began later.
  expect(contratoEnEspejo([closed, ended, current, { fecha_inicio: day(-3) }], now)).toEqual({
    fecha_inicio_contrato: day(-500),
    fecha_fin_contrato: null,
    contratos: [{ url: 'u', nombre: 'n' }],
  });
  // None is current, so the starts decide: a missing one counts as minus infinity, and day -20
  // beats day -900.
  expect(contratoEnEspejo([{ ...closed, fecha_inicio: null }, ended, closed], now).fecha_inicio_contrato).toBe(day(-20));
  const byDays = contratoEnEspejo([{ fecha_inicio: '2026-01-01', fecha_fin: '2026-12-31' }], now);
  expect([byDays.fecha_inicio_contrato, byDays.fecha_fin_contrato].map((iso) => toIsoDay(instantOf(iso)))).toEqual([
    '2026-01-01',
    '2026-12-31',
  ]);
  expect(contratoEnEspejo([], now)).toEqual({ fecha_inicio_contrato: null, fecha_fin_contrato: null, contratos: [] });
});

it('reads the one period of older records', () => {
  expect(periodosContrato({ contratos_periodos: [], fecha_inicio_contrato: day(-9) })).toMatchObject([
    { fecha_inicio: day(-9), fecha_fin: null, cerrado: false },
  ]);
  expect(periodosContrato({})).toEqual([]);
});

it('lets a security study hold for a year and its last day', () => {
  // A year on, 10 March 2025 lands on today and still holds, while 9 March lands on yesterday. A
  // study without a date doesn't hold.
  const studies = [new Date(2025, 2, 10), new Date(2025, 2, 9)].map((fecha) => ({ fecha: fecha.toISOString() }));
  const dayAlone = { fecha: '2025-03-10' };
  expect([...studies, dayAlone, {}].map((estudio) => estudioVigente(estudio, now))).toEqual([true, false, true, false]);
});

it('gives a gallery one cover', () => {
  const covers = (...marks: boolean[]) => conPortada(marks.map((principal) => ({ url: 'u', principal }))).map(({ principal }) => principal);
  // Without a mark the index -1 is raised to 0; of two marks the first wins.
  expect([covers(false, false), covers(false, true, true), covers()]).toEqual([[true, false], [false, true, false], []]);
});

it('closes a geofence for the backend and opens it for the screens', () => {
  const corners: [number, number][] = [
    [-76.5, 3.4],
    [-76.4, 3.4],
    [-76.4, 3.5],
  ];
  const gps_coordenadas = poligonoDe(corners);
  expect(gps_coordenadas?.coordinates[0]).toHaveLength(4);
  expect(geocercaDe({ gps_coordenadas })).toEqual(corners);
  // Two corners make no polygon, and a missing fence reads as no corners.
  expect([poligonoDe(corners.slice(1)), geocercaDe({})]).toEqual([null, []]);
});

it('takes a point without coordinates for none', () => {
  const puntos = [
    { type: 'Point', coordinates: [-76.532, 3.4516] },
    { type: 'Point', coordinates: [] },
    null,
  ] as UnidadNegocio['gps_punto'][];
  // Points are stored longitude first, hence the swap.
  expect(puntos.map((gps_punto) => ubicacionDe({ gps_punto }))).toEqual([{ lat: 3.4516, lng: -76.532 }, null, null]);
});
