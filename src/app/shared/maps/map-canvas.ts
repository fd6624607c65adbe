import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { Position } from '@core/maps/coordinates';
import { MapLoader, OpenMap } from '@core/maps/map-loader';
import { MapStyle, styleOf } from '@core/maps/map-styles';
import { FailedPanel } from '@shared/page/failed-panel';
import { MapStyleToggle } from './map-style-toggle';

const TEXTS = {
  'NavigationControl.ZoomIn': 'Acercar',
  'NavigationControl.ZoomOut': 'Alejar',
  'NavigationControl.ResetBearing': 'Orientar al norte',
  'FullscreenControl.Enter': 'Pantalla completa',
  'FullscreenControl.Exit': 'Salir de pantalla completa',
  'AttributionControl.ToggleAttribution': 'Créditos del mapa',
  'Marker.Title': 'Marcador',
  'Popup.Close': 'Cerrar',
};

/**
 * The map on which every screen draws. It fills its box, follows its size and goes with the page:
 *
 *   <mv-map-canvas [center]="[-74.3, 4.6]" [zoom]="4.6" [styleSwitch]="true"
 *     (styled)="montarCapas($event)" (opened)="mapa.set($event)" />
 *
 * Centre, zoom and controls are those of the moment of opening; later moves go through the map itself.
 */
@Component({
  selector: 'mv-map-canvas',
  imports: [FailedPanel],
  template: `
    <div #box class="size-full"></div>
    @if (failed()) {
      <div class="absolute inset-0 grid place-items-center bg-surface-0 dark:bg-surface-900">
        <mv-failed-panel text="No fue posible cargar el mapa." (retry)="open()" />
      </div>
    }
  `,
  host: { class: 'relative block size-full overflow-hidden bg-surface-200 dark:bg-surface-800' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapCanvas {
  readonly center = input.required<Position>();
  readonly zoom = input.required<number>();
  /** Says which one, where a dialog with a map lies over another. */
  readonly label = input('Mapa');
  readonly base = input<MapStyle>('streets');
  /** The zoom buttons carry a compass. */
  readonly compass = input(false);
  /** The box that fills the screen, where more than the map is to be seen there. */
  readonly fullscreen = input<boolean | HTMLElement>(false);
  readonly styleSwitch = input(false);
  /** Brings the polygon tools along. */
  readonly drawing = input(false);

  /** Each time a base style is there, the first included: a new one comes without the page's own sources and layers. */
  readonly styled = output<OpenMap>();
  /** Once, when the map has loaded. */
  readonly opened = output<OpenMap>();

  protected readonly failed = signal(false);

  private readonly loader = inject(MapLoader);
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  private map: OpenMap['map'] | null = null;
  private alive = true;

  constructor() {
    const size = new ResizeObserver(() => this.map?.resize());
    afterNextRender(() => {
      size.observe(this.box().nativeElement);
      void this.open();
    });
    inject(DestroyRef).onDestroy(() => {
      this.alive = false;
      size.disconnect();
      this.close();
    });
  }

  protected async open(): Promise<void> {
    this.failed.set(false);
    this.close();
    try {
      const [gl, Drawing] = await Promise.all([this.loader.renderer(), this.drawing() ? this.loader.drawing() : null]);
      if (this.alive) this.show(gl, Drawing);
    } catch {
      this.failed.set(true);
    }
  }

  private show(gl: OpenMap['gl'], Drawing: OpenMap['Drawing']): void {
    const map = new gl.Map({
      container: this.box().nativeElement,
      style: styleOf(this.base()),
      center: this.center(),
      zoom: this.zoom(),
      locale: { ...TEXTS, 'Map.Title': this.label() },
      // Otherwise it would be blank on paper.
      preserveDrawingBuffer: true,
    });
    this.map = map;
    const open: OpenMap = { gl, map, Drawing };

    map.addControl(new gl.NavigationControl({ showCompass: this.compass() }), 'top-right');
    const full = this.fullscreen();
    if (full) map.addControl(new gl.FullscreenControl(full === true ? {} : { container: full }), 'top-right');
    if (this.styleSwitch()) map.addControl(new MapStyleToggle(), 'top-right');

    // Until a first style is there, an error means that there is no map. Later ones cost a tile at most.
    const noStyle = (): void => {
      this.failed.set(true);
    };
    map.once('error', noStyle);
    map.on('style.load', () => {
      map.off('error', noStyle);
      this.styled.emit(open);
    });
    map.once('load', () => {
      this.opened.emit(open);
    });
  }

  private close(): void {
    this.map?.remove();
    this.map = null;
  }
}
