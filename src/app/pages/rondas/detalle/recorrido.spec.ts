/*
 * Checks how a round becomes a route, how the route becomes map layers, and how the map component
 * draws them on a fake map. The small builders below make rounds and scans, so each test states
 * only the values it is about.
 */
import { TestBed } from '@angular/core/testing';
import { FakeMap, fakeMaps } from '@testing/fake-map';
import type { PuntoRonda, Ronda } from '../ronda';
import { accuracyCircle, capasDe, coordenadas, hasGpsData, recorridoDe } from './recorrido';
import { RondaMapa } from './ronda-mapa';

/**
 * The minute is pasted after a zero, so it must be a single digit; null makes a scan without a
 * time.
 */
const punto = (nombre_punto: string, minute: number | null, lng: number, accuracy?: number): PuntoRonda => ({
  nombre_punto,
  timestamp: minute === null ? null : `2026-03-02T10:0${minute}:00Z`,
  gps: { lat: 3.4, lng, accuracy },
});
const ronda = (more: Partial<Ronda>): Ronda => ({ _id: 'r', fecha_inicio: '2026-03-02T10:00:00Z', estado: 'completada', ...more });
const RING = [
  [-76.5, 3.4],
  [-76.4, 3.4],
  [-76.4, 3.5],
  [-76.5, 3.4],
];
/**
 * A closed ring: its last position repeats the first.
 */
const un_id = { gps_coordenadas: { type: 'Polygon', coordinates: [RING] } } as never;

it('orders what was scanned by time, and leaves out what has no place', () => {
  // The scan at minute 0 would come first if its zero longitude didn't rule it out. The one
  // without a time sorts last.
  const puntos = [punto('sin hora', null, -76.1), punto('dos', 2, -76.2), punto('uno', 1, -76.3), { ...punto('sin lugar', 0, 0) }];
  const { escaneos } = recorridoDe(ronda({ puntos }));
  expect(escaneos.map(({ punto }) => punto.nombre_punto)).toEqual(['uno', 'dos', 'sin hora']);
  expect([punto('uno', 1, -76.3), { gps: {} as never }, {}].map(coordenadas)).toEqual(['3.40000, -76.30000', '', '']);
});

it('takes the backend’s own track, or else the round’s', () => {
  const own = ronda({
    track_gps: [
      { lat: 1, lng: 2 },
      { lat: 0, lng: 0 },
    ],
  });
  // Positions come out as longitude, latitude, and the fix of zeros is dropped.
  expect(recorridoDe(own).track).toEqual([[2, 1]]);
  const server = [
    { lat: 3, lng: 4, ts: '2026-03-02T10:02:00Z' },
    { lat: 5, lng: 6, ts: '2026-03-02T10:01:00Z' },
  ];
  // The backend's fixes win over the round's own, and are sorted by time: 10:01 comes before
  // 10:02.
  expect(recorridoDe(own, server).track).toEqual([
    [6, 5],
    [4, 3],
  ]);
  expect([hasGpsData(recorridoDe(ronda({}))), hasGpsData(recorridoDe(ronda({ un_id })))]).toEqual([false, true]);
});

it('draws the line through exact scans alone, and a circle around the others', () => {
  const ids = (...accuracies: number[]): string[] =>
    capasDe(recorridoDe(ronda({ puntos: accuracies.map((accuracy, index) => punto('p', index, -76.3 + index / 100, accuracy)) }))).map(
      ({ id }) => id,
    );
  // 75 m still counts as exact, so 75 and 10 make a line. With 75.4 one exact scan is left, too
  // few for a line, and only the circle remains. A single exact scan draws nothing.
  expect([ids(75, 10), ids(10, 75.4), ids(10)]).toEqual([['qr-route'], ['qr-imprecise'], []]);
  // The radius is one degree of latitude. At 60° north the cosine is 0.5, so the circle reaches
  // two degrees east, from -76.5 to -74.5. Point 12 of 48 is a quarter turn, which is due north at
  // 61; the 49th closes the ring.
  const circle = accuracyCircle([-76.5, 60], 111_320);
  expect(circle).toHaveLength(49);
  expect([circle[0]?.[0], circle[12]?.[1]].map((value) => value?.toFixed(3))).toEqual(['-74.500', '61.000']);
});

it('keeps its markers and draws its layers anew on another base style', async () => {
  TestBed.configureTestingModule({ providers: [fakeMaps()] });
  const fixture = TestBed.createComponent(RondaMapa);
  const puntos = [punto('PORTERÍA <b>', 1, -76.3, 5), punto('', 2, -76.2, 90.4)];
  fixture.componentRef.setInput('recorrido', recorridoDe(ronda({ puntos, un_id })));
  await fixture.whenStable();
  await vi.waitFor(() => expect(FakeMap.opened).toHaveLength(1));
  const [map] = FakeMap.opened;
  map!.load();
  const layers = [...map!.layers];
  // Only one scan is exact, so there is no route line between geofence and circle.
  expect(layers).toEqual(['un-geocerca-fill', 'un-geocerca-line', 'qr-imprecise-fill', 'qr-imprecise-line']);
  expect(map!.markers.map(({ text }) => text.split('\n'))).toEqual([
    ['Portería <B>', expect.any(String)],
    ['Punto 2', expect.any(String), 'ubicación aproximada ±90 m'],
  ]);
  map!.setStyle('otro', { diff: false });
  map!.fire('style.load');
  // The layers are back in the same order, while markers and the fit to the bounds were not
  // repeated.
  expect([map!.layers, map!.markers.length, map!.fits.length]).toEqual([layers, 2, 1]);
});
