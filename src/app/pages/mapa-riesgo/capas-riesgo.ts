import { boxOf, positionOf } from '@core/maps/coordinates';
import type { OpenMap } from '@core/maps/map-loader';
import { hasStyle } from '@core/maps/map-styles';
import type { ExpressionSpecification, GeoJSONSource, MapMouseEvent } from 'mapbox-gl';
import { globoEvento, globoSede } from './globos';
import { AZUL, encuadre, EventoRiesgo, fuenteDe, SedeRiesgo, VistaRiesgo } from './riesgo';

export interface CapasVisibles {
  sedes: boolean;
  eventos: boolean;
  calor: boolean;
  /** Schools are shown as pins, other sites as circles. */
  soloEducativas: boolean;
}

const PIN = 'mv-pin-sede';
const CLICABLES = ['sedes-pt', 'sedes-pin', 'eventos-pt'] as const;

/** From one value far out to another close by. */
const porZoom = (far: number, near: number): ExpressionSpecification => ['interpolate', ['linear'], ['zoom'], 4, far, 14, near];

const RAMPA: ExpressionSpecification = [
  ...['interpolate', ['linear'], ['heatmap-density']],
  ...[0, 'rgba(15, 42, 92, 0)', 0.2, 'rgba(59, 130, 246, 0.5)', 0.4, 'rgba(16, 185, 129, 0.6)'],
  ...[0.6, 'rgba(244, 196, 48, 0.75)', 0.8, 'rgba(249, 115, 22, 0.85)', 1, 'rgba(230, 57, 70, 0.95)'],
] as unknown as ExpressionSpecification;

/** The drawings of the risk map, and what a click on them tells. */
export class CapasRiesgo {
  private vista: VistaRiesgo | null = null;
  private visibles: CapasVisibles = { sedes: true, eventos: true, calor: false, soloEducativas: false };

  /** Clicks are taken once for the life of the map: a new style brings new layers, not new handlers. */
  constructor(private readonly open: OpenMap) {
    const { map } = open;
    for (const capa of CLICABLES) {
      map.on('click', capa, (event) => {
        this.abrirGlobo(capa, event);
      });
      map.on('mouseenter', capa, () => {
        map.getCanvas().style.cursor = 'pointer';
      });
      map.on('mouseleave', capa, () => {
        map.getCanvas().style.cursor = '';
      });
    }
  }

  /** After each style, which comes without them. */
  montar(): void {
    const { map } = this.open;
    const pin = map.hasImage(PIN) ? null : dibujarPin();
    if (pin) map.addImage(PIN, pin, { pixelRatio: 2 });
    if (!map.getSource('sedes')) {
      for (const id of ['sedes', 'eventos']) map.addSource(id, { type: 'geojson', data: puntos([]) });
      map.addLayer({
        id: 'calor',
        type: 'heatmap',
        source: 'eventos',
        maxzoom: 15,
        paint: {
          'heatmap-weight': 1,
          'heatmap-intensity': porZoom(1, 3),
          'heatmap-radius': porZoom(14, 44),
          'heatmap-opacity': 0.75,
          'heatmap-color': RAMPA,
        },
      });
      const borde = { 'circle-stroke-color': '#fff', 'circle-stroke-width': 1.4 };
      map.addLayer({
        id: 'sedes-pt',
        type: 'circle',
        source: 'sedes',
        paint: { ...borde, 'circle-radius': porZoom(3.4, 7), 'circle-color': AZUL, 'circle-opacity': 0.9 },
      });
      map.addLayer({
        id: 'eventos-pt',
        type: 'circle',
        source: 'eventos',
        paint: { ...borde, 'circle-radius': porZoom(4, 9), 'circle-color': ['get', 'color'], 'circle-opacity': 0.92 },
      });
      map.addLayer({
        id: 'sedes-pin',
        type: 'symbol',
        source: 'sedes',
        layout: { 'icon-image': PIN, 'icon-anchor': 'bottom', 'icon-allow-overlap': true, 'icon-ignore-placement': true },
      });
    }
    this.dibujar();
  }

  /** Replaces everything that is drawn, and frames it. */
  pintar(vista: VistaRiesgo | null): void {
    this.vista = vista;
    if (this.isMounted()) this.dibujar();
  }

  mostrar(visibles: CapasVisibles): void {
    this.visibles = visibles;
    if (this.isMounted()) this.aplicarVisibilidad();
  }

  /** Between two styles there is nothing to draw on: `montar` does it then. */
  private isMounted(): boolean {
    return hasStyle(this.open.map) && !!this.open.map.getSource('sedes');
  }

  private dibujar(): void {
    const { map } = this.open;
    const { vista } = this;
    const { sedes = [], eventos = [], porSede } = vista ?? {};
    map.getSource<GeoJSONSource>('sedes')?.setData(puntos(sedes.map((sede) => ({ ...sede, eventos: porSede?.get(sede._id) ?? 0 }))));
    map
      .getSource<GeoJSONSource>('eventos')
      ?.setData(puntos(eventos.map((evento) => ({ ...evento, color: fuenteDe(evento.fuente).color }))));
    const box = vista && boxOf(encuadre(vista, this.visibles.soloEducativas));
    if (box) map.fitBounds(box, { padding: 70, maxZoom: 14, duration: 600 });
    this.aplicarVisibilidad();
  }

  private aplicarVisibilidad(): void {
    const { map } = this.open;
    const { sedes, eventos, calor, soloEducativas } = this.visibles;
    const capas = { calor, 'sedes-pt': sedes && !soloEducativas, 'eventos-pt': eventos, 'sedes-pin': sedes && soloEducativas };
    for (const [id, isShown] of Object.entries(capas)) {
      map.setLayoutProperty(id, 'visibility', isShown ? 'visible' : 'none');
    }
  }

  irASede(sede: SedeRiesgo): void {
    const { map } = this.open;
    const center = positionOf(sede);
    if (!center) return;
    // A little below the middle, so that its balloon has room.
    map.flyTo({ center, zoom: 16, duration: 900, offset: [0, 60] });
    this.globo(center, globoSede(sede, this.vista?.porSede.get(sede._id) ?? 0), 42);
  }

  /** Points carry their whole record: whatever was filtered since, a balloon tells of the point that was pressed. */
  private abrirGlobo(capa: (typeof CLICABLES)[number], { features, lngLat }: MapMouseEvent): void {
    const record = features?.[0]?.properties;
    if (!record) return;
    const content =
      capa === 'eventos-pt' ? globoEvento(record as EventoRiesgo) : globoSede(record as SedeRiesgo, Number(record['eventos']));
    this.globo([lngLat.lng, lngLat.lat], content, capa === 'sedes-pin' ? 42 : 14);
  }

  private globo(at: [number, number], content: HTMLElement, offset: number): void {
    const { gl, map } = this.open;
    new gl.Popup({ closeButton: true, maxWidth: '300px', offset }).setLngLat(at).setDOMContent(content).addTo(map);
  }
}

/** What has no place can't be drawn. Empty fields stay at home: on their way through the renderer they would become texts. */
function puntos(records: readonly object[]) {
  const features = records.flatMap((record) => {
    const coordinates = positionOf(record);
    if (!coordinates) return [];
    const properties = Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null && value !== undefined));
    return [{ type: 'Feature' as const, properties, geometry: { type: 'Point' as const, coordinates } }];
  });
  return { type: 'FeatureCollection' as const, features };
}

/** A pin of 26 × 36 px, drawn twice as dense. */
function dibujarPin(): ImageData | null {
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [52, 72];
  const brush = canvas.getContext('2d');
  if (!brush) return null;
  brush.scale(2, 2);
  brush.beginPath();
  brush.arc(13, 13, 11, 0.85 * Math.PI, 0.15 * Math.PI);
  brush.lineTo(13, 34.5);
  brush.closePath();
  brush.fillStyle = AZUL;
  brush.fill();
  brush.strokeStyle = '#fff';
  brush.lineWidth = 2;
  brush.stroke();
  brush.beginPath();
  brush.arc(13, 13, 4, 0, 2 * Math.PI);
  brush.fillStyle = '#fff';
  brush.fill();
  return brush.getImageData(0, 0, 52, 72);
}
