import type { Marker, MarkerOptions, PopupOptions } from 'mapbox-gl';
import type { Position } from './coordinates';
import type { OpenMap } from './map-loader';

/**
 * A marker that tells its name in a balloon, by pointer and by keyboard. Names are text, never markup: what takes
 * several lines comes as an element, with `textContent`.
 */
export function textMarker(
  { gl, map }: OpenMap,
  at: Position,
  text: string | HTMLElement,
  look: MarkerOptions,
  balloon: PopupOptions,
): Marker {
  // In this order: joining the map takes the keys away from a balloon that is already there.
  const popup = new gl.Popup(balloon);
  if (typeof text === 'string') popup.setText(text);
  else popup.setDOMContent(text);
  const marker = new gl.Marker(look).setLngLat(at).addTo(map).setPopup(popup);
  const element = marker.getElement();
  element.setAttribute('role', 'button');
  const name = typeof text === 'string' ? text : Array.from(text.children, (line) => line.textContent).join(', ');
  // Who speaks to the browser says the number that stands there.
  element.setAttribute('aria-label', [element.textContent.trim(), name].filter(Boolean).join(': '));
  // The balloon takes the focus while the key is still down: its close button would be pressed at once.
  element.addEventListener('keypress', (event) => {
    event.preventDefault();
  });
  // Escape closes the balloon, not the dialog around the map.
  const onKey = (event: KeyboardEvent): void => {
    if (event.key !== 'Escape' || !popup.isOpen()) return;
    event.stopPropagation();
    popup.remove();
  };
  element.addEventListener('keydown', onKey);
  popup.on('open', () => popup.getElement()?.addEventListener('keydown', onKey));
  popup.on('close', () => {
    if (document.activeElement === document.body) element.focus({ preventScroll: true });
  });
  return marker;
}
