/*
 * Checks the map component's base styles, its failures and its end, with a fake renderer in place
 * of the real one. create() takes the loader as a parameter, so that a test can let the renderer
 * fail or arrive late. From then on the tests play the map's events by hand and look at the maps
 * opened, the styles set and the text shown.
 */
import { TestBed } from '@angular/core/testing';
import { MapLoader } from '@core/maps/map-loader';
import { settings } from '@settings';
import { FakeMap, fakeMaps } from '@testing/fake-map';
import { MapCanvas } from './map-canvas';

describe('MapCanvas', () => {
  const fakes = fakeMaps();

  async function create(loader: Partial<MapLoader> = fakes.useValue) {
    // The list belongs to the class and outlives a test; emptied here, its counts start from zero.
    FakeMap.opened = [];
    TestBed.configureTestingModule({ providers: [{ provide: MapLoader, useValue: loader }] });
    const fixture = TestBed.createComponent(MapCanvas);
    fixture.componentRef.setInput('center', [-74, 4]);
    fixture.componentRef.setInput('zoom', 6);
    fixture.componentRef.setInput('styleSwitch', true);
    await fixture.whenStable();
    return fixture;
  }
  const styleButtons = (element: HTMLElement) => [...element.querySelectorAll<HTMLButtonElement>('.mv-map-style-btn')];

  it('switches the base style anew, once for each choice', async () => {
    const fixture = await create();
    const styled = vi.fn();
    fixture.componentInstance.styled.subscribe(styled);
    await vi.waitFor(() => expect(FakeMap.opened.length).toBe(1));
    const map = FakeMap.opened[0]!;
    map.load();

    const buttons = styleButtons(fixture.nativeElement);
    const active = () => buttons.filter((button) => button.classList.contains('is-active')).map((button) => button.title);
    expect(buttons.map((button) => button.title)).toEqual(['Mapa', 'Híbrido', 'Satélite']);
    expect(active()).toEqual(['Mapa']);

    (settings as { mapboxToken: string }).mapboxToken = 'pk.prueba';
    try {
      buttons[1]!.click();
      buttons[1]!.click();
    } finally {
      // The settings object is shared, so the token is reset even when a click throws.
      (settings as { mapboxToken: string }).mapboxToken = '';
    }
    expect(active()).toEqual(['Híbrido']);
    // Without the style it opened with, one entry is left for two presses of the same button.
    expect(map.styles.slice(1)).toEqual(['mapbox://styles/mapbox/satellite-streets-v12']);
    map.fire('style.load');
    // Once for the first style and once for the chosen one.
    expect(styled).toHaveBeenCalledTimes(2);
  });

  it('says when there is no map, and tries again', async () => {
    // Only the first call is refused; the next attempt gets the fake renderer.
    const renderer = vi.fn(fakes.useValue.renderer).mockRejectedValueOnce(new Error('offline'));
    const fixture = await create({ ...fakes.useValue, renderer });
    const text = () => (fixture.nativeElement as HTMLElement).textContent;
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(text()).toContain('No fue posible cargar el mapa.');
    });

    const again = async () => {
      fixture.nativeElement.querySelector('mv-failed-panel button').click();
      await fixture.whenStable();
    };
    await again();
    await vi.waitFor(() => expect(FakeMap.opened.length).toBe(1));
    expect(text()).not.toContain('No fue posible');

    // The renderer is there, its first style isn't.
    FakeMap.opened[0]!.fire('error');
    await fixture.whenStable();
    expect(text()).toContain('No fue posible cargar el mapa.');
    await again();
    await vi.waitFor(() => expect(FakeMap.opened.length).toBe(2));
    // The map whose style failed has to be removed when another takes its place, or both would
    // live on.
    expect(FakeMap.opened[0]!.removed).toHaveBeenCalledOnce();

    // Later on an error costs a tile, not the map.
    FakeMap.opened[1]!.load();
    FakeMap.opened[1]!.fire('error');
    await fixture.whenStable();
    expect(text()).not.toContain('No fue posible');
  });

  it('opens no map for a page that has gone', async () => {
    let arrives = (): void => undefined;
    // The executor runs at once, so arrives is the real resolve before anybody calls it, and the
    // test decides that the renderer comes after the component has gone.
    const slow = new Promise<void>((resolve) => (arrives = resolve)).then(fakes.useValue.renderer);
    const fixture = await create({ ...fakes.useValue, renderer: () => slow });
    fixture.destroy();
    arrives();
    await slow;
    // One more turn for whatever the component still has waiting on the renderer; without it the
    // count could be read too early.
    await Promise.resolve();
    expect(FakeMap.opened.length).toBe(0);
  });
});
