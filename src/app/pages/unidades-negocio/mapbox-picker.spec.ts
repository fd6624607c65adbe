/*
 * Drives the picker against a fake map and checks what it draws, shows and emits. Each test opens
 * its own picker, which records both outputs in one list in the order they fire, and then acts
 * through the map, the inputs or the search box.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FakeMap, fakeMaps } from '@testing/fake-map';
import { MapboxPicker } from './mapbox-picker';

const BOGOTA = { lat: 4.711, lng: -74.072 };

describe('MapboxPicker', () => {
  let fixture: ComponentFixture<MapboxPicker>;
  let told: [string, unknown][];

  // Subscribes before the inputs are set, so that nothing emitted on the way up is missed.
  async function open(inputs: object): Promise<FakeMap> {
    TestBed.configureTestingModule({ providers: [fakeMaps()] });
    fixture = TestBed.createComponent(MapboxPicker);
    told = [];
    fixture.componentInstance.valueChange.subscribe((punto) => told.push(['value', punto]));
    fixture.componentInstance.placeChosen.subscribe((punto) => told.push(['place', punto]));
    // Tests look up the search box through document, so the host has to stand in the page.
    document.body.append(fixture.nativeElement as HTMLElement);
    await show(inputs);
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
  const text = (): string => (fixture.nativeElement as HTMLElement).querySelector('span.tabular')?.textContent.trim() ?? '';

  it('opens at the point, and stays there when the page hands it back', async () => {
    const map = await open({ value: BOGOTA });
    expect([map.options.center, map.options.zoom, text()]).toEqual([[-74.072, 4.711], 15, '4.711000 , -74.072000']);
    // The copy is a new object, so the picker's effect runs again; the count of jumps shows that
    // equal coordinates move nothing.
    const { length } = map.jumps;
    await show({ value: { ...BOGOTA } });
    expect(map.jumps).toHaveLength(length);
    await show({ value: null });
    expect([map.markers, text()]).toEqual([[], '']);
  });

  it('takes a press on the map and a dragged pin, and comes no further away', async () => {
    const map = await open({});
    map.fire('click', { lngLat: { lng: -76, lat: 3 } });
    map.zoom = 17;
    map.fire('click', { lngLat: { lng: -76, lat: 3.5 } });
    // The zoom is the larger of 15 and the map's own, so a map at 17 stays at 17.
    expect(map.flights.map(({ zoom }) => zoom)).toEqual([15, 17]);
    map.markers[0]!.drag([-75, 4]);
    expect(told.map(([, punto]) => punto)).toEqual([
      { lng: -76, lat: 3 },
      { lng: -76, lat: 3.5 },
      { lng: -75, lat: 4 },
    ]);
  });

  it('finds an address', async () => {
    const map = await open({});
    const box = document.querySelector('input')!;
    box.value = 'plaza';
    box.dispatchEvent(new Event('input'));
    const http = TestBed.inject(HttpTestingController);
    // expectOne throws while no request matches, and waitFor repeats it until the search has gone
    // out.
    await vi.waitFor(() =>
      http
        .expectOne(({ url }) => url.includes('plaza'))
        .flush({ features: [{ place_name: 'Plaza de Caycedo, Cali', center: [-76.53, 3.45], relevance: 1 }] }),
    );
    await fixture.whenStable();
    document.querySelector<HTMLElement>('[role=option]')!.click();
    await fixture.whenStable();
    const found = { lat: 3.45, lng: -76.53, direccion: 'Plaza de Caycedo, Cali' };
    // A found place is told twice, valueChange first, and the pin takes it with longitude first.
    expect([told, map.markers[0]!.at]).toEqual([
      [
        ['value', found],
        ['place', found],
      ],
      [-76.53, 3.45],
    ]);
  });

  it('only shows, where it is read-only', async () => {
    const map = await open({ value: BOGOTA, readonly: true });
    // No press is listened for when read-only, yet the pin is still drawn.
    map.fire('click', { lngLat: { lng: 0, lat: 0 } });
    expect([told, document.querySelector('input'), map.markers[0]!.look.draggable]).toEqual([[], null, false]);
  });
});
