import { MapLoader } from '@core/maps/map-loader';

/* A map without a screen: the test browser can't draw one. It keeps what a screen asked of it. */

type Handler = (event: object) => void;

export class FakeMap {
  readonly sources = new Map<string, unknown>();
  readonly layers: string[] = [];
  readonly markers: FakeMarker[] = [];
  readonly fits: { box: unknown; options: { maxZoom?: number; padding?: number } }[] = [];
  readonly flights: { center: unknown; zoom: number }[] = [];
  readonly jumps: { center: unknown; zoom: number }[] = [];
  readonly styles: unknown[] = [];
  readonly removed = vi.fn();
  private readonly handlers: { type: string; handler: Handler; once: boolean }[] = [];

  constructor(readonly options: { container: HTMLElement; center: unknown; zoom: number; style: unknown }) {
    FakeMap.opened.push(this);
    this.styles.push(options.style);
    Object.defineProperty(options.container, 'clientWidth', { configurable: true, get: () => this.width });
  }

  /** None behind a tab that isn't shown. */
  width = 800;
  resizeTo(width: number): void {
    this.width = width;
    this.fire('resize');
  }

  /** Every map of the running test, the newest last. */
  static opened: FakeMap[] = [];

  on(type: string, handler: Handler, once = false): this {
    this.handlers.push({ type, handler, once });
    return this;
  }
  once(type: string, handler: Handler): this {
    return this.on(type, handler, true);
  }
  off(type: string, handler: Handler): this {
    const index = this.handlers.findIndex((entry) => entry.type === type && entry.handler === handler);
    if (index >= 0) this.handlers.splice(index, 1);
    return this;
  }
  fire(type: string, event: object = {}): void {
    for (const entry of this.handlers.filter((one) => one.type === type)) {
      if (entry.once) this.off(type, entry.handler);
      entry.handler({ type, ...event });
    }
  }
  /** The first style, and with it the map, is there. */
  load(): void {
    this.fire('style.load');
    this.fire('load');
  }

  getContainer = (): HTMLElement => this.options.container;
  addControl(control: { onAdd?: (map: FakeMap) => HTMLElement }): void {
    const element = control.onAdd?.(this);
    if (element) this.getContainer().append(element);
  }
  addSource(id: string, source: { data: unknown }): void {
    if (this.sources.has(id)) throw new Error(`There is already a source "${id}"`);
    this.sources.set(id, source.data);
  }
  getSource(id: string): { setData: (data: unknown) => void } | undefined {
    return this.sources.has(id) ? { setData: (data) => this.sources.set(id, data) } : undefined;
  }
  removeSource = (id: string): boolean => this.sources.delete(id);
  addLayer = ({ id }: { id: string }): number => this.layers.push(id);
  getLayer = (id: string): string | undefined => this.layers.find((layer) => layer === id);
  removeLayer = (id: string): unknown => this.layers.splice(this.layers.indexOf(id), 1);
  /** As the renderer does: own sources and layers are gone until the screen adds them to the new style. */
  setStyle(style: unknown, options: { diff?: boolean }): void {
    expect(options).toEqual({ diff: false });
    this.styles.push(style);
    this.sources.clear();
    this.layers.length = 0;
  }
  fitBounds = (box: unknown, options: object): unknown => this.fits.push({ box, options });
  flyTo = (flight: { center: unknown; zoom: number }): unknown => this.flights.push(flight);
  zoom = 12;
  getZoom = (): number => this.zoom;
  jumpTo = (jump: { center: unknown; zoom: number }): unknown => this.jumps.push(jump);
  resize = vi.fn();
  remove = (): void => {
    this.removed();
  };

  /** The coordinates of a source's one shape. */
  shape(id: string): unknown {
    return (this.sources.get(id) as { geometry: { coordinates: unknown } } | undefined)?.geometry.coordinates;
  }
}

export class FakeMarker {
  at: unknown;
  text = '';
  private map: FakeMap | null = null;
  private dropped: () => void = () => undefined;
  private readonly element: HTMLElement;

  constructor(readonly look: { element?: HTMLElement; color?: string; draggable?: boolean } = {}) {
    this.element = look.element ?? document.createElement('div');
  }
  setLngLat(at: unknown): this {
    this.at = at;
    return this;
  }
  setPopup(popup: FakePopup): this {
    this.text = popup.text;
    return this;
  }
  addTo(map: FakeMap): this {
    this.map = map;
    map.markers.push(this);
    return this;
  }
  getLngLat(): { lng: number; lat: number } {
    const [lng, lat] = this.at as [number, number];
    return { lng, lat };
  }
  on(_type: 'dragend', handler: () => void): this {
    this.dropped = handler;
    return this;
  }
  /** The person drags it there. */
  drag(at: [number, number]): void {
    this.at = at;
    this.dropped();
  }
  getElement = (): HTMLElement => this.element;
  remove(): void {
    this.map?.markers.splice(this.map.markers.indexOf(this), 1);
  }
}

class FakePopup {
  text = '';
  setText(text: string): this {
    this.text = text;
    return this;
  }
  setDOMContent(element: HTMLElement): this {
    return this.setText(Array.from(element.children, (line) => line.textContent).join('\n'));
  }
  on(): this {
    return this;
  }
}

class FakeControl {
  onAdd = (): HTMLElement => document.createElement('div');
}

type Polygon = [number, number][];

/** The polygon tools, with the hand that draws. */
export class FakeDraw {
  static last: FakeDraw;
  polygons: { id: string; ring: Polygon }[] = [];
  mode = 'simple_select';
  private map!: FakeMap;
  private count = 0;

  constructor() {
    FakeDraw.last = this;
  }
  onAdd(map: FakeMap): HTMLElement {
    this.map = map;
    return document.createElement('div');
  }
  getMode = (): string => this.mode;
  trash(): void {
    this.mode = 'simple_select';
    this.corners = [];
    this.map.fire('draw.modechange');
  }
  /** As the tool does: what is enough for a polygon becomes one, the rest is given up. */
  changeMode(mode: string): void {
    const corners = this.corners;
    this.mode = mode;
    this.corners = [];
    if (corners.length >= 3) this.draw(...corners);
  }
  add(feature: { geometry: { coordinates: Polygon[] } }): void {
    this.polygons.push({ id: `p${++this.count}`, ring: feature.geometry.coordinates[0]! });
  }
  delete(ids: string[]): void {
    this.polygons = this.polygons.filter(({ id }) => !ids.includes(id));
  }
  deleteAll(): void {
    this.polygons = [];
  }
  /** Also the one that is being drawn, with the corner that follows the pointer, and closed. */
  getAll(): object {
    const [first] = this.corners;
    const begun = this.mode === 'draw_polygon' ? [{ id: 'begun', ring: [...this.corners, ...(first ? [first] : []), first] }] : [];
    return { features: [...this.polygons, ...begun].map(({ id, ring }) => ({ id, geometry: { type: 'Polygon', coordinates: [ring] } })) };
  }

  private corners: Polygon = [];
  /** The person sets corners, without the last click that ends the polygon. */
  begin(...corners: Polygon): void {
    this.mode = 'draw_polygon';
    this.corners = corners;
  }

  /** The person draws a polygon, closed as the tool closes it. */
  draw(...ring: Polygon): void {
    this.add({ geometry: { coordinates: [[...ring, ring[0]!]] } });
    this.map.fire('draw.create');
  }
  moveFirst(to: [number, number]): void {
    const { ring } = this.polygons.at(-1)!;
    ring[0] = to;
    ring[ring.length - 1] = to;
    this.map.fire('draw.update');
  }
  pressTrash(): void {
    this.deleteAll();
    this.map.fire('draw.delete');
  }
}

/** For the providers of a test; each call forgets the maps of the test before. */
export function fakeMaps(): { provide: typeof MapLoader; useValue: Pick<MapLoader, 'renderer' | 'drawing'> } {
  FakeMap.opened = [];
  const gl = { Map: FakeMap, Marker: FakeMarker, Popup: FakePopup, NavigationControl: FakeControl, FullscreenControl: FakeControl };
  return {
    provide: MapLoader,
    useValue: { renderer: () => Promise.resolve(gl as never), drawing: () => Promise.resolve(FakeDraw as never) },
  };
}
