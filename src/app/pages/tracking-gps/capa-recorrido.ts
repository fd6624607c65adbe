/*
 * Draws one person's route on the map: a line in two layers, a marker at each end and numbered
 * markers at the visited sites. The line belongs to the map style, so its positions and colour are
 * kept here and mount builds it again from them. The markers are page elements outside the style
 * and are replaced by removing the old ones first. Call paintRoute before frame, which fits the
 * view to the positions stored there.
 */
import { boxOf, Position } from '@core/maps/coordinates';
import type { OpenMap } from '@core/maps/map-loader';
import { hasStyle } from '@core/maps/map-styles';
import type { GeoJSONSource, Marker } from 'mapbox-gl';
import { RoleMarkerStyle } from './persona-en-vivo';
import { estadiaLabel, UnidadVisitada } from './recorrido';

const FLAG =
  '<svg viewBox="0 0 24 24" width="14" height="14" aria-hidden="true"><path d="M6 21V4h12l-3 4 3 4H6" fill="currentColor" stroke="currentColor" stroke-width="2" stroke-linejoin="round"/></svg>';

/** Around what is to be seen. The panel lies over the left of the map, on a phone over its lower edge. */
export const margen = () =>
  window.innerWidth > 860 ? { top: 90, right: 90, bottom: 90, left: 420 } : { top: 90, right: 60, bottom: 90, left: 60 };

/** The way of one person, with its two ends and the sites on it. */
export class CapaRecorrido {
  private coords: readonly Position[] = [];
  /**
   * Used by mount until paintRoute has brought the colour of a role.
   */
  private color = '#0F2A5C';
  private ends: Marker[] = [];
  /**
   * By unId, so that goTo finds the marker of a site.
   */
  private readonly visits = new Map<string, Marker>();

  constructor(private readonly open: OpenMap) {}

  /** At each new style. The line lies under the people, who are added later. */
  mount(): void {
    const { map } = this.open;
    // Adding a source under an id that is taken is an error, so a second call for the same style
    // ends here.
    if (map.getSource('iso-route')) return;
    map.addSource('iso-route', { type: 'geojson', data: this.line() });
    const layout = { 'line-cap': 'round', 'line-join': 'round' } as const;
    // The white casing comes first and so lies beneath. At 8 px against 4.5 px it shows 1.75 px on
    // either side of the coloured line.
    map.addLayer({
      id: 'iso-route-casing',
      type: 'line',
      source: 'iso-route',
      layout,
      paint: { 'line-color': '#ffffff', 'line-width': 8, 'line-opacity': 0.9 },
    });
    map.addLayer({
      id: 'iso-route-line',
      type: 'line',
      source: 'iso-route',
      layout,
      paint: { 'line-color': this.color, 'line-width': 4.5, 'line-opacity': 0.95 },
    });
  }

  paintRoute(coords: readonly Position[], { color, fg }: RoleMarkerStyle): void {
    const { map } = this.open;
    this.coords = coords;
    this.color = color;
    // Before the style is there, storing the values is enough: mount will draw from them.
    if (hasStyle(map) && map.getSource('iso-route')) {
      map.getSource<GeoJSONSource>('iso-route')?.setData(this.line());
      map.setPaintProperty('iso-route-line', 'line-color', color);
    }
    for (const end of this.ends) end.remove();
    // A single position gets a start marker and no flag; none at all gets neither.
    const [start, end] = [coords[0], coords.length > 1 ? coords.at(-1) : undefined];
    this.ends = [
      ...(start ? [this.marker(start, 'ruta-inicio', color, fg)] : []),
      ...(end ? [this.marker(end, 'ruta-fin', color, fg, FLAG)] : []),
    ];
  }

  /** The whole way, and where the person is now. */
  frame(now: Position | null): void {
    const box = boxOf([...this.coords, ...(now ? [now] : [])]);
    // Without a route the view stays as it is, even if the person's present place is known. The
    // zoom limit keeps a very short route from filling the map.
    if (this.coords.length && box) this.open.map.fitBounds(box, { padding: margen(), maxZoom: 17, duration: 800 });
  }

  pintarUnidadesVisitadas(unidades: readonly UnidadVisitada[], { color, fg }: RoleMarkerStyle): void {
    // Has to be looked up before the markers go, since their popups go with them.
    const [open] = [...this.visits].find(([, visit]) => visit.getPopup()?.isOpen()) ?? [];
    for (const visit of this.visits.values()) visit.remove();
    this.visits.clear();
    for (const unidad of unidades) {
      // A site without a place gets no marker, but the others keep their own orden, so the numbers
      // on the map may have gaps.
      if (!unidad.ll) continue;
      const marker = this.marker(unidad.ll, 'ruta-visita', color, fg);
      const element = marker.getElement();
      element.textContent = String(unidad.orden);
      element.setAttribute('aria-label', unidad.nombre);
      const [title, stay] = [document.createElement('b'), document.createElement('div')];
      // Names are set as text, so characters such as < appear as written.
      title.textContent = `${unidad.orden}. ${unidad.nombre}`;
      stay.textContent = estadiaLabel(unidad);
      const balloon = document.createElement('div');
      balloon.append(title, stay);
      marker.setPopup(new this.open.gl.Popup({ offset: 16, closeButton: false }).setDOMContent(balloon));
      this.visits.set(unidad.unId, marker);
      // The same way, read again.
      if (unidad.unId === open) marker.togglePopup();
    }
  }

  goTo({ ll, unId }: UnidadVisitada): void {
    if (!ll) return;
    this.open.map.flyTo({ center: ll, zoom: 16.5, duration: 800 });
    // This toggles: going to a site whose popup is already open closes it.
    this.visits.get(unId)?.togglePopup();
  }

  end(): void {
    for (const marker of [...this.ends, ...this.visits.values()]) marker.remove();
  }

  /**
   * The colours are passed on as CSS variables for the class in name to use. The drawing is
   * inserted as markup; it is either empty or FLAG.
   */
  private marker(at: Position, name: string, color: string, fg: string, drawing = ''): Marker {
    const element = document.createElement('div');
    element.className = name;
    element.innerHTML = drawing;
    element.style.setProperty('--rol', color);
    element.style.setProperty('--rol-fg', fg);
    return new this.open.gl.Marker({ element }).setLngLat(at).addTo(this.open.map);
  }

  private line() {
    // A line needs at least two positions, so with fewer the source gets an empty one.
    const coordinates = this.coords.length > 1 ? [...this.coords] : [];
    return { type: 'Feature', properties: {}, geometry: { type: 'LineString', coordinates } } as const;
  }
}
