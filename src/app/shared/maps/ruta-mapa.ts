/*
 * Draws a route on a map canvas: a dashed line through the planned stops, a solid one for the path
 * travelled, numbered markers and a marker for the vehicle. The canvas hands over the loaded map
 * through the mapa signal, and an effect then paints it. Since pintar reads the inputs inside that
 * effect, a change to the stops, the path or the position paints everything again.
 */
import { ChangeDetectionStrategy, Component, effect, input, signal } from '@angular/core';
import { boxOf, drawable, Place, Position, positionOf } from '@core/maps/coordinates';
import type { OpenMap } from '@core/maps/map-loader';
import { textMarker } from '@core/maps/text-marker';
import type { GeoJSONSource, LineLayerSpecification, Marker } from 'mapbox-gl';
import { MapCanvas } from './map-canvas';

export interface PuntoRuta extends Place {
  nombre?: string | null;
  /** Set when the stop has been passed. */
  pasado_at?: string | null;
}

const PLAN: LineLayerSpecification['paint'] = { 'line-color': '#94a3b8', 'line-width': 3, 'line-dasharray': [2, 2] };
const RECORRIDO: LineLayerSpecification['paint'] = { 'line-color': '#0F2A5C', 'line-width': 4 };

/** The map of one route: its planned stops, the way travelled so far, and where the vehicle is. */
@Component({
  selector: 'mv-ruta-mapa',
  imports: [MapCanvas],
  template: `<mv-map-canvas [center]="[-74.08, 4.61]" [zoom]="6" (opened)="mapa.set($event)" />`,
  host: { class: 'block w-full overflow-hidden rounded-[10px]', '[style.height]': 'alto()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RutaMapa {
  readonly puntos = input<readonly PuntoRuta[]>([]);
  /** The travelled path, longitude first. */
  readonly recorrido = input<readonly (readonly [number, number])[]>([]);
  readonly posicion = input<Place | null>(null);
  readonly alto = input('360px');

  /**
   * Stays null until the canvas reports that the map has loaded; sources and layers can be added
   * from then on.
   */
  protected readonly mapa = signal<OpenMap | null>(null);
  /**
   * The markers of the last painting, kept because they have to be removed one by one before the
   * next.
   */
  private marcas: Marker[] = [];

  constructor() {
    effect(() => {
      const mapa = this.mapa();
      if (mapa) this.pintar(mapa);
    });
  }

  private pintar(mapa: OpenMap): void {
    const { gl, map } = mapa;
    for (const marca of this.marcas) marca.remove();
    // Stops without a usable place drop out before numbering, so the numbers on the map have no
    // gaps but may differ from the positions in the input.
    const puntos = this.puntos().flatMap((punto) => {
      const en = positionOf(punto);
      return en ? [{ punto, en }] : [];
    });
    const plan = puntos.map(({ en }) => en);
    const recorrido = drawable(this.recorrido());
    const posicion = positionOf(this.posicion());

    // The plan is added first, so the travelled path lies over it.
    drawLine(map, 'plan', plan, PLAN);
    drawLine(map, 'rec', recorrido, RECORRIDO);

    // The name falls back to the number when it is null, missing or empty.
    this.marcas = puntos.map(({ punto, en }, index) =>
      textMarker(mapa, en, punto.nombre || `Punto ${index + 1}`, { element: numbered(index + 1, !!punto.pasado_at) }, { offset: 12 }),
    );
    if (posicion) this.marcas.push(new gl.Marker({ color: '#E63946' }).setLngLat(posicion).addTo(map));

    const box = boxOf([...plan, ...recorrido, ...(posicion ? [posicion] : [])]);
    // With nothing to draw there is no box and the view stays put. The zoom limit matters for a
    // single point, whose box has no extent.
    if (box) map.fitBounds(box, { padding: 40, maxZoom: 15, duration: 0 });
  }
}

function drawLine(map: OpenMap['map'], id: string, line: Position[], paint: LineLayerSpecification['paint']): void {
  // A line needs two positions. A shorter one becomes an empty geometry, which also wipes what an
  // earlier painting left in the source.
  const data = { type: 'Feature', properties: {}, geometry: { type: 'LineString', coordinates: line.length > 1 ? line : [] } } as const;
  const source = map.getSource<GeoJSONSource>(id);
  if (source) {
    source.setData(data);
  } else {
    // The source has to exist before the layer that names it. Later paintings only replace the
    // data, so the paint given here stays.
    map.addSource(id, { type: 'geojson', data });
    map.addLayer({ id, type: 'line', source: id, layout: { 'line-join': 'round' }, paint });
  }
}

function numbered(number: number, passed: boolean): HTMLElement {
  const element = document.createElement('div');
  element.className = 'mv-ruta-punto';
  element.classList.toggle('is-pasado', passed);
  element.textContent = String(number);
  return element;
}
