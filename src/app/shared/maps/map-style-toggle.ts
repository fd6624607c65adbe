/*
 * Puts a group of style buttons on a Mapbox map and changes the base style when one is clicked.
 * The renderer calls onAdd, which builds the buttons and hangs them on the map's own container; a
 * click then goes through setStyleKey, which remembers the key, repaints the buttons and asks
 * changeStyle for the new style. The current key and the map of buttons are shared by these steps,
 * and onRemove undoes what onAdd built.
 */
import { changeStyle, MapStyle } from '@core/maps/map-styles';
import type { ControlPosition, IControl, Map as GlMap } from 'mapbox-gl';

export type MapStyleKey = Exclude<MapStyle, 'light'>;

/**
 * The order of the keys is the order of the buttons, as onAdd walks them with Object.keys.
 */
const BUTTONS: Readonly<Record<MapStyleKey, { label: string; icon: string }>> = {
  streets: { label: 'Mapa', icon: '🗺️' },
  hybrid: { label: 'Híbrido', icon: '🛰️' },
  satellite: { label: 'Satélite', icon: '🌍' },
};

/**
 * The switch between street map, satellite with streets, and satellite, at the top of a map. A new style
 * drops the page's own sources and layers: whoever has some adds them again on "style.load".
 */
export class MapStyleToggle implements IControl {
  private map: GlMap | null = null;
  private group: HTMLElement | null = null;
  private buttons = new Map<MapStyleKey, HTMLButtonElement>();

  /**
   * onAdd marks this key as active without touching the map, so it has to name the style with
   * which the map opens.
   */
  constructor(private currentStyle: MapStyleKey = 'streets') {}

  onAdd(map: GlMap): HTMLElement {
    this.map = map;
    this.group = document.createElement('div');
    this.group.className = 'mv-map-style-toggle';
    this.group.setAttribute('role', 'group');
    this.group.setAttribute('aria-label', 'Estilo del mapa');
    for (const key of Object.keys(BUTTONS) as MapStyleKey[]) this.group.append(this.button(key));
    map.getContainer().append(this.group);
    this.mark();

    // The renderer wants an element for its corner; the switch stands in the middle.
    const corner = document.createElement('div');
    corner.hidden = true;
    return corner;
  }

  onRemove(): void {
    // The group hangs outside the corner element that onAdd returned, so it has to be taken away
    // here.
    this.group?.remove();
    this.group = null;
    this.map = null;
    this.buttons.clear();
  }

  getDefaultPosition(): ControlPosition {
    return 'top-right';
  }

  setStyleKey(key: MapStyleKey): void {
    // Without a map the key is not even remembered, and the active style is not loaded a second
    // time, which would drop the page's layers for nothing.
    if (!this.map || key === this.currentStyle) return;
    this.currentStyle = key;
    this.mark();
    changeStyle(this.map, key);
  }

  private button(key: MapStyleKey): HTMLButtonElement {
    const { label, icon } = BUTTONS[key];
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'mv-map-style-btn';
    button.dataset['style'] = key;
    button.title = label;
    button.setAttribute('aria-label', label);
    button.append(part('mv-map-style-ico', icon), part('mv-map-style-lbl', label));
    button.addEventListener('click', (event) => {
      // Keeps the click from reaching the map container, in which the buttons lie.
      event.stopPropagation();
      this.setStyleKey(key);
    });
    this.buttons.set(key, button);
    return button;
  }

  private mark(): void {
    for (const [key, button] of this.buttons) {
      const active = key === this.currentStyle;
      button.classList.toggle('is-active', active);
      button.setAttribute('aria-pressed', String(active));
    }
  }
}

function part(name: string, text: string): HTMLElement {
  const element = document.createElement('span');
  element.className = name;
  element.textContent = text;
  return element;
}
