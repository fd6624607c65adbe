/*
 * Checks what RutaMapa draws by running it against a fake map, which records markers, line shapes
 * and fitted boxes. The helper open creates the component, waits for its one map and fires the
 * load, since nothing is drawn before; show changes inputs afterwards, as a page would.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FakeMap, fakeMaps } from '@testing/fake-map';
import { PuntoRuta, RutaMapa } from './ruta-mapa';

/**
 * Three cases in one list: coordinates as strings with a passing time, no usable coordinates, and
 * plain numbers without a name.
 */
const PUNTOS: PuntoRuta[] = [
  { nombre: '<b>Bodega</b>', lat: '4.6', lng: '-74.1', pasado_at: '2026-03-02T13:10:00Z' },
  { nombre: 'Sin ubicación', lat: null, lng: '' },
  { lat: 5, lng: -74.5 },
];

describe('RutaMapa', () => {
  let fixture: ComponentFixture<RutaMapa>;

  async function open(inputs: object): Promise<FakeMap> {
    TestBed.configureTestingModule({ providers: [fakeMaps()] });
    fixture = TestBed.createComponent(RutaMapa);
    await show(inputs);
    // The canvas awaits its loader before it creates the map, so the map is not there at once.
    await vi.waitFor(() => expect(FakeMap.opened.length).toBe(1));
    const map = FakeMap.opened[0]!;
    map.load();
    await fixture.whenStable();
    return map;
  }
  async function show(inputs: object): Promise<void> {
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
  }
  const stops = (map: FakeMap) =>
    map.markers.map((marker) => [marker.getElement().textContent, marker.text, marker.getElement().classList.contains('is-pasado')]);

  // The second entry has no place and takes no number, so the third becomes stop 2 and is called
  // "Punto 2".
  it('numbers the stops that lie somewhere and tells their names as text', async () => {
    const map = await open({ puntos: PUNTOS });
    expect(stops(map)).toEqual([
      ['1', '<b>Bodega</b>', true],
      ['2', 'Punto 2', false],
    ]);
    expect(map.shape('plan')).toEqual([
      [-74.1, 4.6],
      [-74.5, 5],
    ]);
    expect(map.shape('rec')).toEqual([]);
    expect(map.fits).toEqual([
      {
        box: [
          [-74.5, 4.6],
          [-74.1, 5],
        ],
        options: { padding: 40, maxZoom: 15, duration: 0 },
      },
    ]);
  });

  it('stays where it is with nothing to draw', async () => {
    const map = await open({ puntos: [{ nombre: 'Sin ubicación' }] });
    expect(map.options).toMatchObject({ center: [-74.08, 4.61], zoom: 6 });
    expect(map.fits).toEqual([]);
    expect(map.markers).toEqual([]);
  });

  // The first frame spans the stop at -74.1, 4.6, the single path pair at -74.3, 4.4 and the
  // vehicle at -74.2, 4.7: west and south come from the path, east from the stop, north from the
  // vehicle.
  it('follows the vehicle: the old drawing goes, the view fits again, a line of one pair counts for the frame only', async () => {
    const map = await open({ puntos: [PUNTOS[0]], recorrido: [[-74.3, 4.4]], posicion: { lat: 4.7, lng: -74.2 } });
    expect(map.shape('plan')).toEqual([]);
    expect(map.shape('rec')).toEqual([]);
    expect(map.fits.at(-1)!.box).toEqual([
      [-74.3, 4.4],
      [-74.1, 4.7],
    ]);

    await show({ posicion: { lat: 4.9, lng: -74.2 } });
    expect(map.markers.map((marker) => marker.at)).toEqual([
      [-74.1, 4.6],
      [-74.2, 4.9],
    ]);
    // One fit from opening and one from the move.
    expect(map.fits).toHaveLength(2);

    fixture.destroy();
    expect(map.removed).toHaveBeenCalledOnce();
  });
});
