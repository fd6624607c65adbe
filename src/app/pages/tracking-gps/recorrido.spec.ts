/*
 * Pins down the labels for durations and distances, the distance over the globe, and the grouping
 * of stays by site.
 */
import { distanciaLabel, duracionLabel, estadiaLabel, haversineKm, PresenciaHistorica, unidadesVisitadas } from './recorrido';

it.each([
  [59, 'menos de 1 min'],
  [90, '2 min'],
  [3600, '1 h'],
  [3660, '1 h 1 min'],
  [7190, '2 h'],
])('%i s read %s', (seconds, label) => {
  expect(duracionLabel(seconds)).toBe(label);
});

it.each([
  [0.42, '420 m'],
  [0.9996, '1000 m'],
  [12.3, '12,30 km'],
  [1234.5, '1.234,50 km'],
])('%d km read %s', (kilometres, label) => {
  // The unit is chosen before rounding, so 0.9996 km stays in metres and reads 1000 m.
  expect(distanciaLabel(kilometres)).toBe(label);
});

it('measures over the globe', () => {
  expect(haversineKm([-76.53, 3.45], [-74.08, 4.65])).toBeCloseTo(303.2, 0);
});

it('the stays of a site count together, and the sites stand in the order of their first entry', () => {
  const stay = (un: string, from: string, to: string, more: Partial<PresenciaHistorica> = {}): PresenciaHistorica => ({
    un_id: { _id: un, nombre: `TORRE ${un} PH`, gps_punto: un === 'B' ? null : { coordinates: [-76, 3] } },
    recorte_desde: `2026-03-02T${from}:00Z`,
    recorte_hasta: `2026-03-02T${to}:00Z`,
    segundos_en_rango: 600,
    ...more,
  });
  // A comes first in the input, yet B was entered at 13:00 and gets number 1. The reference that
  // is only a string is dropped.
  const found = unidadesVisitadas([
    stay('A', '14:00', '14:10'),
    stay('B', '13:00', '13:10'),
    { un_id: 'sin datos' },
    stay('A', '15:00', '15:10', { sigue_abierta: true }),
  ]);
  expect(found).toMatchObject([
    { unId: 'B', orden: 1, nombre: 'Torre B PH', ll: null, ingresos: 1 },
    { unId: 'A', orden: 2, ll: [-76, 3], ingresos: 2, segundos: 1200, sigueAdentro: true, hasta: '2026-03-02T15:10:00Z' },
  ]);
  // 14:00 UTC is expected as 09:00, so this needs a run in a time zone five hours behind UTC.
  expect(estadiaLabel(found[1]!)).toMatch(/^09:00.a\. m\. — sigue adentro · 20 min · 2 ingresos$/);
});
