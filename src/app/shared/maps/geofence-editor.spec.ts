/*
 * Runs the geofence editor against a fake map and a fake drawing tool. Tests act in two ways:
 * through the tool, as a person drawing would, or through the inputs, as the page would. What the
 * editor reports gathers in one list, so a test can see both what was told and that nothing was.
 * The map has to be opened and loaded before either way has an effect, which is what open() sees
 * to.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Position } from '@core/maps/coordinates';
import { FakeDraw, FakeMap, fakeMaps } from '@testing/fake-map';
import { GeofenceEditor } from './geofence-editor';

/**
 * Three corners, the fewest that make a geofence, longitude first and without the first one again.
 */
const RING: Position[] = [
  [-76.53, 3.45],
  [-76.52, 3.45],
  [-76.52, 3.46],
];
const CENTER = { lat: 3.45, lng: -76.53 };

describe('GeofenceEditor', () => {
  let fixture: ComponentFixture<GeofenceEditor>;
  let told: unknown[];

  async function open(inputs: object): Promise<FakeMap> {
    TestBed.configureTestingModule({ providers: [fakeMaps()] });
    fixture = TestBed.createComponent(GeofenceEditor);
    // Listening starts before the inputs are set, so a report caused by merely loading them would
    // show up here.
    told = [];
    fixture.componentInstance.coordinatesChange.subscribe((ring) => told.push(ring));
    await show(inputs);
    // The map is there only some time after the component, so the test waits for it before it
    // plays the load.
    await vi.waitFor(() => expect(FakeMap.opened.length).toBe(1));
    const map = FakeMap.opened[0]!;
    map.load();
    await fixture.whenStable();
    return map;
  }
  // Inputs that aren't named keep their value, so a test can move the centre alone and leave the
  // geofence as it is.
  async function show(inputs: object): Promise<void> {
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
  }
  const pill = () => (fixture.nativeElement as HTMLElement).querySelector('[role=status]')?.textContent.trim();
  const button = (name: string) => (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(`button[aria-label="${name}"]`);

  // A usable centre wins, then the first corner, then the fixed place. Zoom 16 needs a centre or
  // three corners: a single corner still says where, but opens at 12.
  it.each([
    [{}, [-76.532, 3.4516], 12],
    [{ center: { lat: 4.6, lng: -74 } }, [-74, 4.6], 16],
    [{ coordinates: RING }, RING[0], 16],
    [{ coordinates: RING.slice(0, 1) }, RING[0], 12],
    [{ center: { lat: null, lng: null } }, [-76.532, 3.4516], 12],
  ])('opens with %j at %j, zoom %i', async (inputs, center, zoom) => {
    expect((await open(inputs)).options).toMatchObject({ center, zoom });
  });

  it('reports what is drawn, moved and deleted, and knows its own ring when the page hands it back', async () => {
    const map = await open({ center: CENTER });
    FakeDraw.last.draw([1, 1], [2, 1], [2, 2], [1, 2]);
    const first = [
      [1, 1],
      [2, 1],
      [2, 2],
      [1, 2],
    ];
    expect(told).toEqual([first]);
    await show({ coordinates: told[0] });
    expect(pill()).toBe('Geocerca activa · 4 vértices');
    // tell() had kept the text of this ring, so follow() finds it unchanged. Taken for a new one,
    // it would have been fitted as the first geofence.
    expect(map.fits).toEqual([]);
    expect(FakeDraw.last.polygons.map(({ id }) => id)).toEqual(['p1']);

    FakeDraw.last.draw([5, 5], [6, 5], [6, 6]);
    expect(FakeDraw.last.polygons.map(({ id }) => id)).toEqual(['p2']);
    FakeDraw.last.moveFirst([4, 4]);
    // Moving one corner reports the whole ring again, not just the corner.
    expect(told.slice(1)).toEqual([
      [
        [5, 5],
        [6, 5],
        [6, 6],
      ],
      [
        [4, 4],
        [6, 5],
        [6, 6],
      ],
    ]);

    FakeDraw.last.pressTrash();
    await fixture.whenStable();
    expect(told.at(-1)).toBeNull();
    expect(pill()).toBeUndefined();
  });

  it('"Borrar geocerca" tells null, also when nothing was drawn, and gives up a polygon half drawn', async () => {
    await open({ coordinates: RING });
    button('Borrar geocerca')!.click();
    expect(FakeDraw.last.polygons).toEqual([]);
    FakeDraw.last.mode = 'draw_polygon';
    button('Borrar geocerca')!.click();
    expect(FakeDraw.last.mode).toBe('simple_select');
    // clearAll() reports without looking at what was there, so the second press tells null as
    // well.
    expect(told).toEqual([null, null]);
  });

  it('a polygon without its last click counts once the person presses something else', async () => {
    await open({ coordinates: RING });
    const outside = document.createElement('button');
    document.body.append(outside);
    const seen: unknown[] = [];
    // Notes what had been told by the time the button has its turn. The editor listens on the
    // document in the capture phase, so the ring has to be there already.
    outside.addEventListener('click', () => seen.push(told.at(-1)));
    FakeDraw.last.begin([1, 1], [2, 1], [2, 2]);
    // A click inside the editor is part of the drawing and ends nothing.
    (fixture.nativeElement as HTMLElement).click();
    expect(told).toEqual([]);
    outside.click();
    const drawn = [
      [1, 1],
      [2, 1],
      [2, 2],
    ];
    expect(seen).toEqual([drawn]);
  });

  it('tells of a polygon that was left with two corners, and lets the person go on with it or give it up', async () => {
    await open({ coordinates: RING });
    const left: boolean[] = [];
    fixture.componentInstance.unfinished.subscribe((is) => left.push(is));
    FakeDraw.last.begin([5, 5], [6, 5]);
    document.body.click();
    // By the tool's count two corners are four, with the pointer's and the first one again.
    // finish() takes that for too short: it reports true and leaves the mode alone.
    expect([left, FakeDraw.last.mode, told]).toEqual([[true], 'draw_polygon', []]);
    FakeDraw.last.trash();
    expect(left).toEqual([true, false]);
    // The tool was only chosen: there is nothing to go on with.
    FakeDraw.last.begin();
    document.body.click();
    expect([left.at(-1), FakeDraw.last.mode, told]).toEqual([false, 'simple_select', []]);
  });

  it('follows its inputs without telling anybody', async () => {
    const map = await open({ coordinates: [...RING, RING[0]], center: CENTER });
    expect(pill()).toBe('Geocerca activa · 4 vértices');
    expect(FakeDraw.last.polygons[0]!.ring).toHaveLength(4);
    expect(map.fits).toHaveLength(1);
    // begin() remembers the centre that the map opened with, so the first run of follow() sees no
    // move.
    expect(map.flights).toEqual([]);

    // The same again, under another identity, is nothing new.
    await show({ coordinates: [...RING, RING[0]], center: { ...CENTER } });
    await show({ center: { lat: 3.5, lng: -76.5 } });
    expect(map.flights).toEqual([{ center: [-76.5, 3.5], zoom: 16 }]);
    expect(FakeDraw.last.polygons.map(({ id }) => id)).toEqual(['p1']);

    // Together with a new geofence the centre moves nothing, and only the first geofence is fitted.
    await show({ center: CENTER, coordinates: RING });
    expect(map.flights).toHaveLength(1);
    expect(map.fits).toHaveLength(1);

    await show({ coordinates: RING.slice(0, 2) });
    expect(FakeDraw.last.polygons).toEqual([]);
    expect(pill()).toBeUndefined();
    // Changes that come through the inputs never pass through tell(), not even when the polygon is
    // taken away.
    expect(told).toEqual([]);
  });

  it('fits a geofence that came behind another tab when the map is looked at', async () => {
    const map = await open({ readonly: true, center: CENTER });
    map.resizeTo(0);
    await show({ coordinates: RING });
    // A resize that still leaves no width uses up the one-time listener, and fitToCoords() has to
    // wait anew.
    map.resizeTo(0);
    expect(map.fits).toEqual([]);
    map.resizeTo(800);
    map.resizeTo(900);
    // The resize to 800 fits and leaves no listener behind, so the one to 900 does nothing.
    expect(map.fits).toHaveLength(1);
  });

  it('read-only: no tools, the geofence outlives a change of style, the extra pin is framed with it', async () => {
    const map = await open({ readonly: true, coordinates: RING, extraPin: { lat: 3.4, lng: -76.6 } });
    const fence = ['mv-fence-readonly-fill', 'mv-fence-readonly-line'];
    expect(button('Borrar geocerca')).toBeNull();
    expect(map.layers).toEqual(fence);
    expect(map.markers.map((marker) => [marker.at, marker.text, marker.look.color])).toEqual([[[-76.6, 3.4], 'Ubicación', '#E63946']]);
    // West and south come from the pin, east and north from the ring: -76.6 and 3.4, then -76.52
    // and 3.46.
    expect(map.fits.at(-1)!.box).toEqual([
      [-76.6, 3.4],
      [-76.52, 3.46],
    ]);

    button('Satélite')!.click();
    // What changes between the two styles waits for the second.
    const moved: Position[] = RING.map(([lng, lat]) => [lng + 1, lat]);
    await show({ coordinates: moved });
    expect(map.layers).toEqual([]);
    map.fire('style.load');
    expect(map.layers).toEqual(fence);
    // The shape ends with its first corner again, though the input was open: polygonOf() closes
    // it.
    expect(map.shape('mv-fence-readonly')).toEqual([[...moved, moved[0]]]);

    await show({ coordinates: null, extraPin: { lat: 3.5, lng: -76.6, label: 'Aquí' } });
    expect(map.layers).toEqual([]);
    // Without a geofence there is nothing to frame the pin with, so the map flies to it.
    expect(map.flights).toEqual([{ center: [-76.6, 3.5], zoom: 16 }]);
    await show({ extraPin: null });
    expect(map.markers).toEqual([]);
  });
});
