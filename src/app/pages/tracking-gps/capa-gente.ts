import type { Position } from '@core/maps/coordinates';
import { hasStyle } from '@core/maps/map-styles';
import type { ExpressionSpecification, GeoJSONSource, Map as GlMap, MapMouseEvent } from 'mapbox-gl';
import { discoConFoto, discoDeRol } from './dibujos';
import { isStale, placeOf, PosicionEnVivo, ROLE_KEYS, ROLE_STYLES, RoleKey, roleKeyOf } from './persona-en-vivo';

const GLIDE_MS = 600;
const PULSE_MS = 1500;
/** Who has come to rest joins the others at most so often. */
const SETTLE_MS = 1000;
/** In degrees: further than this nobody glides. */
const JUMP = 0.05;
/** Each drawing costs the map a look at all its pictures: 30 a second are smooth enough. */
const FRAME_MS = 33;
/** With more people in view, the role says more than a face and draws faster. */
const MOST_PHOTOS = 150;

interface Figure {
  /** The map knows features by numbers. */
  id: number;
  person: PosicionEnVivo;
  rol: RoleKey;
  at: Position;
  /** On the way there since. */
  moving?: { from: Position; start: number };
}

type Features = { type: 'Feature'; id: number; properties: object; geometry: { type: 'Point'; coordinates: Position } }[];

const ROL_ICON: ExpressionSpecification = ['image', ['get', 'rol']];
const PHOTO_ICON: ExpressionSpecification = ['coalesce', ['image', ['get', 'foto']], ROL_ICON];

/**
 * Everybody on the map, as pictures in its own layers: so many elements would stand still while the map moves. Who has
 * just reported lies for a moment in a small source of its own, the only one that is written at each frame.
 */
export class CapaGente {
  private readonly figures = new Map<string, Figure>();
  /** Numbers of people, and people by their numbers. */
  private readonly ids = new Map<string, number>();
  private readonly names: string[] = [];
  private readonly photos = new Map<string, ImageData | null>();
  private visible: (person: PosicionEnVivo) => boolean = () => true;
  private now = Date.now();
  private frame = 0;
  private ending: ReturnType<typeof setTimeout> | undefined;
  private drawn = 0;
  private settled = 0;
  /** They rest, and the quiet source is about to show them there. */
  private leaving: Figure[] = [];
  private withPhotos = false;

  constructor(
    private readonly map: GlMap,
    on: { chosen: (id: string) => void; over: (id: string | null) => void },
  ) {
    /** What lies over the map, such as a site of the way, keeps the pointer from the people beneath. */
    const idOf = ({ features, originalEvent: { target } }: MapMouseEvent): string | null =>
      (target === map.getCanvas() && this.names[Number(features?.[0]?.id)]) || null;
    for (const layer of ['gente', 'vivos']) {
      map.on('click', layer, (event) => {
        const id = idOf(event);
        if (id) on.chosen(id);
      });
      map.on('mousemove', layer, (event) => {
        map.getCanvas().style.cursor = 'pointer';
        on.over(idOf(event));
      });
      map.on('mouseleave', layer, () => {
        map.getCanvas().style.cursor = '';
        on.over(null);
      });
    }
    map.on('moveend', () => {
      this.facePeople();
    });
  }

  /** At each new style, which knows nothing of what the last one showed. */
  mount(): void {
    const { map } = this;
    if (map.getSource('gente')) return;
    for (const key of ROLE_KEYS) map.addImage(key, discoDeRol(key), { pixelRatio: 2 });
    for (const [name, picture] of this.photos) if (picture) map.addImage(name, picture, { pixelRatio: 2 });
    const layout = {
      'icon-image': this.withPhotos ? PHOTO_ICON : ROL_ICON,
      'icon-allow-overlap': true,
      'icon-ignore-placement': true,
    } as const;
    const faint: ExpressionSpecification = ['case', ['get', 'vieja'], 0.45, 1];
    for (const id of ['gente', 'vivos']) map.addSource(id, { type: 'geojson', data: collection([]) });
    map.addLayer({
      id: 'pulso',
      type: 'circle',
      source: 'vivos',
      paint: { 'circle-color': ['get', 'color'], 'circle-radius': ['get', 'r'], 'circle-opacity': ['get', 'o'] },
    });
    const hidden: ExpressionSpecification = ['boolean', ['feature-state', 'vivo'], false];
    map.addLayer({ id: 'gente', type: 'symbol', source: 'gente', layout, paint: { 'icon-opacity': ['case', hidden, 0, faint] } });
    map.addLayer({ id: 'vivos', type: 'symbol', source: 'vivos', layout, paint: { 'icon-opacity': faint } });
    this.leaving = [];
    this.writeQuiet();
    for (const figure of this.figures.values()) if (figure.moving) this.mark(figure, true);
    this.run();
  }

  /** Everybody who is known, who of them shows, and the time against which they are silent. */
  sync(people: readonly PosicionEnVivo[], visible: (person: PosicionEnVivo) => boolean, now: number): void {
    this.visible = visible;
    this.now = now;
    const there = new Set<string>();
    for (const person of people) if (this.place(person)) there.add(person.employee_id);
    for (const id of this.figures.keys()) if (!there.has(id)) this.figures.delete(id);
    this.leaving = [];
    this.writeQuiet();
    this.facePeople();
    this.run();
  }

  /** A report: glides there and pulses once. */
  report(person: PosicionEnVivo): void {
    const from = this.figures.get(person.employee_id);
    const start = from && this.where(from);
    const figure = this.place(person);
    if (!figure) return;
    const far = !start || start.some((value, axis) => Math.abs(value - (figure.at[axis] ?? 0)) > JUMP);
    figure.moving = { from: far ? figure.at : start, start: performance.now() };
    this.leaving = this.leaving.filter((other) => other !== figure);
    this.mark(figure, true);
    this.run();
  }

  /** Where somebody is drawn at this moment. */
  whereIs(id: string): Position | null {
    const figure = this.figures.get(id);
    return figure ? this.where(figure) : null;
  }

  end(): void {
    cancelAnimationFrame(this.frame);
    clearTimeout(this.ending);
    this.figures.clear();
  }

  private place(person: PosicionEnVivo): Figure | null {
    const at = placeOf(person);
    if (!at) return null;
    let figure = this.figures.get(person.employee_id);
    if (!figure) {
      const id = this.ids.get(person.employee_id) ?? this.names.push(person.employee_id) - 1;
      this.ids.set(person.employee_id, id);
      figure = { id, person, rol: 'otro', at };
      this.figures.set(person.employee_id, figure);
    }
    Object.assign(figure, { person, at, rol: roleKeyOf(person.role) });
    return figure;
  }

  private where({ at, moving }: Figure): Position {
    if (!moving) return at;
    const share = Math.min(1, (performance.now() - moving.start) / GLIDE_MS);
    const eased = share < 0.5 ? 2 * share ** 2 : 1 - (2 - 2 * share) ** 2 / 2;
    return [moving.from[0] + (at[0] - moving.from[0]) * eased, moving.from[1] + (at[1] - moving.from[1]) * eased];
  }

  private run(): void {
    this.frame ||= requestAnimationFrame(() => {
      this.step();
    });
  }

  private step(): void {
    this.frame = 0;
    if (performance.now() - this.drawn < FRAME_MS - 4) {
      this.run();
      return;
    }
    this.drawn = performance.now();
    const moving = [...this.figures.values()].filter((figure) => figure.moving);
    if (hasStyle(this.map) && this.map.getSource('vivos')) {
      const time = performance.now();
      this.settle(moving, time);
      const features = moving.flatMap((figure) => {
        if (!figure.moving || !this.visible(figure.person)) return [];
        const share = Math.min(1, (time - figure.moving.start) / PULSE_MS);
        const pulse = { color: ROLE_STYLES[figure.rol].color, r: 22 * (0.6 + 1.4 * share), o: 0.45 * (1 - share) };
        return [this.feature(figure, this.where(figure), pulse)];
      });
      this.map.getSource<GeoJSONSource>('vivos')?.setData(collection(features));
    }
    clearTimeout(this.ending);
    if (moving.length) this.run();
    // The map service's renderer may lose the last of a quick series: a ghost would stay.
    else this.ending = setTimeout(() => this.map.getSource<GeoJSONSource>('vivos')?.setData(collection([])), 300);
  }

  /** Whoever has come to rest goes over to the quiet source: first it shows them, then the small one lets them go. */
  private settle(moving: readonly Figure[], time: number): void {
    if (this.leaving.length) {
      if (!this.map.isSourceLoaded('gente')) return;
      for (const figure of this.leaving) {
        figure.moving = undefined;
        this.mark(figure, false);
      }
      this.leaving = [];
      return;
    }
    const rested = moving.filter((figure) => figure.moving && time - figure.moving.start > PULSE_MS);
    if (!rested.length || time - this.settled < SETTLE_MS) return;
    this.writeQuiet();
    this.leaving = rested;
  }

  private writeQuiet(): void {
    if (!hasStyle(this.map)) return;
    this.settled = performance.now();
    const shown = [...this.figures.values()].filter(({ person }) => this.visible(person));
    this.map.getSource<GeoJSONSource>('gente')?.setData(collection(shown.map((figure) => this.feature(figure, figure.at))));
  }

  private mark({ id }: Figure, vivo: boolean): void {
    if (hasStyle(this.map) && this.map.getSource('gente')) this.map.setFeatureState({ source: 'gente', id }, { vivo });
  }

  private feature({ id, person, rol }: Figure, coordinates: Position, more: object = {}): Features[number] {
    const properties = { rol, foto: person.avatar_url ? faceOf(person.avatar_url, rol) : rol, vieja: isStale(person, this.now), ...more };
    return { type: 'Feature', id, properties, geometry: { type: 'Point', coordinates } };
  }

  /** Photos where there are few enough people to know them by their faces. */
  private facePeople(): void {
    const { map } = this;
    if (!hasStyle(map) || !map.getLayer('gente')) return;
    const view = map.getBounds();
    const inView = [...this.figures.values()].filter(({ at, person }) => this.visible(person) && view.contains(at));
    const few = inView.length <= MOST_PHOTOS;
    if (few !== this.withPhotos) {
      this.withPhotos = few;
      for (const layer of ['gente', 'vivos']) map.setLayoutProperty(layer, 'icon-image', few ? PHOTO_ICON : ROL_ICON);
    }
    if (few) for (const { person, rol } of inView) if (person.avatar_url) void this.fetchPhoto(person.avatar_url, rol);
  }

  private async fetchPhoto(url: string, rol: RoleKey): Promise<void> {
    const name = faceOf(url, rol);
    if (this.photos.has(name)) return;
    this.photos.set(name, null);
    try {
      const picture = await discoConFoto(url, rol);
      this.photos.set(name, picture);
      if (hasStyle(this.map) && !this.map.hasImage(name)) this.map.addImage(name, picture, { pixelRatio: 2 });
    } catch {
      // Without the photo the role's drawing stays.
    }
  }
}

/** Name of a photo in its role's ring. */
const faceOf = (url: string, rol: RoleKey): string => `${rol} ${url}`;

const collection = (features: Features) => ({ type: 'FeatureCollection' as const, features });
